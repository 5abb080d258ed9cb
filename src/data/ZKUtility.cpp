#include "data/ZKUtility.h"

#include <algorithm>

#include "combat/ZKComponent_BasisBuff.h"
#include "data/ZKGlobalData.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_SocketBone.h"

using engine::Vector3;
using Basis = ZKBasisBuffDefine;

static constexpr float RadiusOfTile = 0.375f;  // of a unit, for each tile of its footprint

static constexpr std::string_view RouletteNames[] = {
    "Random",
    "LinearRepeat_Increase",
    "LinearRepeat_Decrease",
    "LinearClamp_Increase",
    "LinearClamp_Decrease",
    "LinearReverse_Increase",
    "LinearReverse_Decrease",
};

ZKUtility::RouletteType ZKUtility::ToRouletteType(std::string_view name) {
    for (int i = 0; i < static_cast<int>(std::size(RouletteNames)); ++i)
        if (RouletteNames[i] == name) return RouletteType(i);
    return RouletteType::Invalid;
}

std::string_view ZKUtility::ToString(RouletteType type) {
    auto index = static_cast<size_t>(type);
    return index < std::size(RouletteNames) ? RouletteNames[index] : "InvalidRoulette";
}

// Ranges and attacks -------------------------------------------------------------------------------------------------

bool ZKUtility::CheckTargetIsInRange(const ZKUnitEntity* a, const ZKUnitEntity* b, float range) {
    float edgeDistance;
    return a && b && CheckTargetIsInRange(a, b, range, edgeDistance);
}

bool ZKUtility::CheckTargetIsInRange(const ZKUnitEntity* a, const ZKUnitEntity* b, float range, float& edgeDistance) {
    auto footprints = static_cast<float>(a->tileModelScale + b->tileModelScale);
    edgeDistance = engine::Distance(a->position, b->position) - RadiusOfTile * footprints;
    return edgeDistance <= range;
}

bool ZKUtility::CheckTargetIsInSqrRange(const ZKUnitEntity* a, const ZKUnitEntity* b, float sqrRange,
                                        float& sqrResult) {
    float radiusA = a->ModelScale(), radiusB = b->ModelScale();
    sqrResult = (a->position - b->position).SqrLength() - (radiusA * radiusA + radiusB * radiusB);
    return sqrResult <= sqrRange;
}

static bool IsOpenTo(const ZKUnitEntity* unit, Basis::Type immunity) {
    return unit->IsAlive() && !unit->BasisBuff()->IsBuffActive(Basis::Type::Invincible) &&
           !unit->BasisBuff()->IsBuffActive(immunity);
}
bool ZKUtility::IsNormalPhysicalAttackEffective(const ZKUnitEntity* unit) {
    return IsOpenTo(unit, Basis::Type::ImmuneToPhysicalDamage);
}
bool ZKUtility::IsSpecialPhysicalAttackEffective(const ZKUnitEntity* unit) {
    return !unit->IsStructure() && IsNormalPhysicalAttackEffective(unit);
}
bool ZKUtility::IsNormalMagicalAttackEffective(const ZKUnitEntity* unit) {
    return IsOpenTo(unit, Basis::Type::ImmuneToMagicalDamage);
}
bool ZKUtility::IsSpecialMagicalAttackEffective(const ZKUnitEntity* unit) {
    return !unit->IsStructure() && IsNormalMagicalAttackEffective(unit);
}
bool ZKUtility::IsTargetDead(const ZKUnitEntity* unit) {
    return unit->IsDead();
}

void ZKUtility::IterateUnitChecking(GameInfo::Team team, const UnitCheckCondition& condition,
                                    const UnitCheckExecution& execution) {
    if (!condition || !execution) {
        engine::Log::Debug(condition ? "Execution cannot be null" : "Condition cannot be null");
        return;
    }
    auto& units = ZKGameWorld::Singleton()->GetTeamInfoByForce(team)->ourUnitList;
    for (size_t i = 0; i < units.size(); ++i)  // an execution may add units
        if (condition(units[i])) execution(units[i]);
}

engine::Object* ZKUtility::GetSocketBone(const ZKUnitEntity* unit, ZKGameDataDefine::SocketBoneType type) {
    const auto& bones = unit->SocketBone()->contSocketBone;
    auto found = bones.find(type);
    if (found != bones.end()) return found->second;
    engine::Log::Debug("Not found Socket {0}", static_cast<int>(type));
    return nullptr;
}

// Numbers ------------------------------------------------------------------------------------------------------------

std::string ZKUtility::BuildDemicalString(std::string_view number, char point, char group, int size) {
    std::string text(number);
    size_t whole = std::min(text.find('.'), text.size());
    if (whole < text.size()) text[whole] = point;
    if (size <= 0) return text;
    size_t first = text.starts_with('-') ? 1 : 0;  // no group mark right behind the sign
    for (size_t at = whole; at > first + static_cast<size_t>(size);)
        text.insert(at -= size, 1, group);
    return text;
}

float ZKUtility::ConvertDirectionToAngleAxisY(int direction8) {
    static constexpr float Angles[] = {0, 180, 270, 90, 315, 45, 225, 135};
    return direction8 >= Forward && direction8 < Max ? Angles[direction8] : 0;
}

// Geometry -----------------------------------------------------------------------------------------------------------

void ZKUtility::CalculateTwoDParabola(Vector3 start, Vector3 end, float gravity, float speed, float& arrivalTime,
                                      Vector3& initialSpeed) {
    Vector3 way{end.x - start.x, 0, end.z - start.z};
    arrivalTime = way.Length() / speed;
    initialSpeed = way.Normalized() * speed;
    if (!(arrivalTime > 0) || IsInfinity(arrivalTime)) {  // straight above each other, or nothing moves
        arrivalTime = 0;
        initialSpeed = {};
        return;
    }
    initialSpeed.y = (end.y - start.y + 0.5f * gravity * (arrivalTime * arrivalTime)) / arrivalTime;
}

// Camera and scene ---------------------------------------------------------------------------------------------------

bool ZKUtility::IsPositionVisibleToCamera(Vector3 position) {
    const engine::Camera* camera = engine::Camera::Main();
    if (!camera || ZKGlobalData::Singleton()->isRejoining) return false;
    return (camera->object->Position() - position).SqrLength() < SQRT_CAM_VISIBLE_SIGHT_TOLERANCE;
}

Vector3 ZKUtility::TowardsCamera(Vector3 position, float distance) {
    const engine::Camera* camera = engine::Camera::Main();
    return camera ? position + (camera->object->Position() - position).Normalized() * distance : position;
}

engine::Object* ZKUtility::GetWorldUITransform() {
    static engine::Single<engine::Ref<engine::Object>> container;
    if (!*container) *container = engine::FindWithTag("WorldUIContainer");
    return *container;
}

engine::Object* ZKUtility::FindTransform(const engine::Object* tree, std::string_view name) {
    return tree->FindDeep(name);
}

void ZKUtility::ChangeLayersRecursively(engine::Object* tree, std::string_view layer) {
    tree->SetLayer(std::string(layer), true);
}
