/*
 * Answers combat questions about units: whether a target is in range, whether a kind of attack can
 * affect it, and where its sockets are. The attack checks rest on IsOpenTo, and the special ones
 * also rule out structures. IterateUnitChecking runs a condition and an action over the unit list
 * of one team.
 */
#include "combat/ZKComponent_BasisBuff.h"
#include "data/EnumNames.h"
#include "data/GameTerms.h"
#include "data/ZKUtility.h"
#include "engine/base/Log.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_SocketBone.h"

using Basis = ZKBasisBuffDefine;

static constexpr float RadiusOfTile = 0.375f;  // of a unit, for each tile of its footprint

// Null units are out of range here; the overload with `edgeDistance` needs both.
bool ZKUtility::CheckTargetIsInRange(const ZKUnitEntity* a, const ZKUnitEntity* b, float range) {
    float edgeDistance;
    return a && b && CheckTargetIsInRange(a, b, range, edgeDistance);
}

bool ZKUtility::CheckTargetIsInRange(const ZKUnitEntity* a, const ZKUnitEntity* b, float range, float& edgeDistance) {
    auto footprints = static_cast<float>(a->tileModelScale + b->tileModelScale);
    // Scales 1 and 3 at distance 5 leave 5 - 0.375 * 4 = 3.5. Overlapping footprints give a
    // negative distance.
    edgeDistance = engine::Distance(a->position, b->position) - RadiusOfTile * footprints;
    return edgeDistance <= range;
}

bool ZKUtility::CheckTargetIsInSqrRange(const ZKUnitEntity* a, const ZKUnitEntity* b, float sqrRange,
                                        float& sqrResult) {
    float radiusA = a->ModelScale(), radiusB = b->ModelScale();
    // Both squared scales come off the squared distance: scales 1 and 2 at distance 4 give 16 - 5
    // = 11.
    sqrResult = (a->position - b->position).SqrLength() - (radiusA * radiusA + radiusB * radiusB);
    return sqrResult <= sqrRange;
}

// Invincible shuts out both kinds of damage, `immunity` only its own; a dead unit is open to
// neither.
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

void ZKUtility::IterateUnitChecking(GameTerms::Team team, const UnitCheckCondition& condition,
                                    const UnitCheckExecution& execution) {
    if (!condition || !execution) {
        engine::Log::Debug(condition ? "Execution cannot be null" : "Condition cannot be null");
        return;
    }
    auto& units = ZKGameWorld::Singleton()->GetTeamInfoByForce(team)->ourUnitList;
    // The size is read anew each round, so units appended on the way are visited as well.
    for (size_t i = 0; i < units.size(); ++i)  // an execution may add units
        if (condition(units[i])) execution(units[i]);
}

engine::Object* ZKUtility::GetSocketBone(const ZKUnitEntity* unit, ZKGameDataDefine::SocketBoneType type) {
    const auto& bones = unit->SocketBone()->contSocketBone;
    auto found = bones.find(type);
    if (found != bones.end()) return found->second;
    // A missing socket is reported only while debug lines are on; the caller gets null either way.
    if (engine::Log::DebugLines()) engine::Log::Error("Not found Socket {0}", NameOf(type));
    return nullptr;
}
