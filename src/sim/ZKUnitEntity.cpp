/*
 * Builds a unit, holds its components and drives them through each simulation step. Every
 * component set here is kept twice: in a table by type, which serves calls meant for all of them,
 * and in a typed slot, which serves direct calls; `SetComponent` writes both. `Initialize` has to
 * run before the first `UpdateStep`, which uses most slots without a test. The values of the unit
 * are not stored here but read from the combat component at each call.
 */
#include "sim/ZKUnitEntity.h"

#include "ai/ZKComponent_AI.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/GameTerms.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKResInfo_UnitFeature.h"
#include "engine/base/Log.h"
#include "engine/scene/Physics.h"
#include "map/Component_Fog.h"
#include "map/ZKComponent_MoveControl.h"
#include "map/ZKComponent_Pathfinder.h"
#include "map/ZKComponent_SelfTileUpdator.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/Component_Feature.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKFixedUpdator.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKComponent_SocketBone.h"
#include "skills/ZKComponent_VisualMoveControl.h"

using engine::Vector3;
using Base = ZKComponentBase;

// The order matters: the art data sets the model scale that the collider is sized by, and all
// components are added before the first is initialized, so that one can find another. The unit is
// appended to its team's list without a look for duplicates, so this should run once per unit.
bool ZKUnitEntity::Initialize() {
    TakeArtData();
    AddCollider();
    SetupComponents();
    InitializeComponents();
    TeamInfo()->ourUnitList.push_back(this);
    initialized = true;
    isClone = false;
    isUIVisible = true;
    Summoner = nullptr;
    isInSantuaryArea = false;
    return true;
}

void ZKUnitEntity::TakeArtData() {
    const auto row = ResourceInfoManager::Singleton()->infoTable_UnitFeature->Find(entityCode);
    // Without a row the defaults of the header stay, such as a model scale of 1 and so a radius of
    // 0.5. `entityCode` must be set before this.
    if (!row) return engine::Log::Debug("Cannot find property data : {0}", entityCode);
    const ZKResInfo_UnitFeature::Art& art = row->artData;
    projectileImpactY = art.projectileImpact_Y;
    projectileFirePos = art.posProjectileLaunch;
    tileModelScale = art.modelScale;
    indicatorScale = art.indicatorScale;
    shadowScale = art.shadowScale;
    infoUIHeight = art.statusInfoUIHeight;
}

void ZKUnitEntity::AddCollider() {
    selfCollider = object->Add<engine::CapsuleCollider>();
    // The centre is raised by the radius: a model scale of 3 gives a radius of 1.5 and a centre
    // 1.5 above the unit's origin. The height stays 2 at any scale.
    selfCollider->center = {0, ModelRadius(), 0};
    selfCollider->radius = ModelRadius();
    selfCollider->height = 2;
}

// Animation, inventory and skill are not added here, so code that uses those slots has to allow
// for null.
void ZKUnitEntity::SetupComponents() {
    object->Add<ZKComponent_SocketBone>();
    object->Add<ZKComponent_MoveControl>();
    object->Add<ZKComponent_VisualMoveControl>();
    object->Add<ZKComponent_Combat>();
    object->Add<ZKComponent_Pathfinder>();
    object->Add<ZKComponent_SelfTileUpdator>();
    object->Add<ZKComponent_BasisBuff>();
    object->Add<ZKComponent_Buff>();
    object->Add<ZKComponent_AI>();
    object->Add<Component_Fog>();
    if (!IsHero()) return;
    object->Add<ZKComponent_Achievement>();
    object->Add<Component_Feature>();
}

void ZKUnitEntity::InitializeComponents() {
    for (Base* component : componentList)
        if (component) component->Initialize();
}

void ZKUnitEntity::SetComponent(int type, Base* component) {
    // `type` is used as an index unchecked, so it must lie below `COMPONENT_MAX_COUNT`.
    componentList[type] = component;
    // Takes the class from the slot it is given. A null component clears the slot, and so does one
    // of another class, although the table still holds that one. A type without a case below is
    // kept in the table alone.
    auto keep = [&]<class T>(T*& slot) { slot = dynamic_cast<T*>(component); };
    switch (type) {
        case Base::ANIMATION:
            return keep(slots.animation);
        case Base::INVENTORY:
            return keep(slots.inventory);
        case Base::ACHIEVEMENT:
            return keep(slots.achievement);
        case Base::SELF_TILE_UPDATOR:
            return keep(slots.selfTileUpdator);
        case Base::SOCKET_BONE:
            return keep(slots.socketBone);
        case Base::COMBAT:
            return keep(slots.combat);
        case Base::SKILL:
            return keep(slots.skill);
        case Base::BASIS_BUFF:
            return keep(slots.basisBuff);
        case Base::BUFF:
            return keep(slots.buff);
        case Base::AI:
            return keep(slots.ai);
        case Base::PATHFINDING:
            return keep(slots.pathfinder);
        case Base::MOVE_CONTROL:
            return keep(slots.moveControl);
        case Base::VISUAL_MOVE_CONTROL:
            return keep(slots.visualMoveControl);
        case Base::FEATURE:
            return keep(slots.feature);
        case Base::FOG:
            return keep(slots.fog);
    }
}

ZKPlayerControlAI* ZKUnitEntity::PlayerAgent() const {
    return slots.ai ? slots.ai->PlayerControlAI() : nullptr;
}

void ZKUnitEntity::UpdateStep(float fixedTime) {
    if (currentActivation == ActivationType::Deactivated) {
        // A deactivated unit still steps its skills, but nothing else.
        if (slots.skill) slots.skill->UpdateStep(fixedTime);
        return;
    }
    // The slots used without a test are those that `SetupComponents` fills for every unit; one
    // that becomes optional there needs a test here.
    slots.moveControl->UpdateStep(fixedTime);
    slots.selfTileUpdator->UpdateStep(fixedTime);
    // All but champions think twice a turn.
    if (IsHero() || ZKFixedUpdator::Singleton()->CurrentStep() % 3 == 1) slots.ai->UpdateStep(fixedTime);
    slots.pathfinder->UpdateStep(fixedTime);
    slots.combat->UpdateStep(fixedTime);
    if (slots.skill) slots.skill->UpdateStep(fixedTime);
    slots.buff->UpdateStep(fixedTime);
    slots.fog->UpdateStep(fixedTime);
    // Comes last because it reads the buffs and the fog, which have both been stepped by now.
    UpdateVisible();
}

void ZKUnitEntity::OnEvent(ZKEventObject& event) {
    for (Base* component : componentList)
        if (component) component->OnEvent(event);
}

void ZKUnitEntity::Activate(ActivationType type) {
    // When this refuses, neither the components nor the activation change.
    if (!ShowFor(type)) return;
    // The components are reset while `currentActivation` still holds the old value.
    if (type == ActivationType::Activated) ResetObject();
    currentActivation = type;
}

void ZKUnitEntity::ResetObject() {
    for (Base* component : componentList)
        if (component) component->Reset();
}

// Values -------------------------------------------------------------------------------------------------------------

// clang-format off
#define VALUE(Name, CombatName) \
    float ZKUnitEntity::Name() const { return slots.combat ? slots.combat->CombatName() : 0; }
// clang-format on
VALUE(LifePoint, CurrentLifePoint)
VALUE(LifePointMax, CurrentLifePointMax)
VALUE(RegenerateLifeRate, CurrentRegenerateLife)
VALUE(MagicPoint, CurrentMagicPoint)
VALUE(MagicPointMax, CurrentMagicPointMax)
VALUE(RegenerateMagicRate, CurrentRegenerateMagic)
VALUE(PhysicalDamage, CurrentPhysicalDamage)
VALUE(PhysicalDefence, CurrentPhysicalDefence)
VALUE(PhysicalPenetration, CurrentPhysicalPenetration)
VALUE(MagicalDamage, CurrentMagicalDamage)
VALUE(MagicalDefence, CurrentMagicalDefence)
VALUE(MagicalPenetration, CurrentMagicalPenetration)
VALUE(CriticalStrikeRate, CurrentCriticalStrikeRate)
VALUE(MoveSpeed, CurrentMoveSpeed)
VALUE(AttackSpeedRate, CurrentAttackSpeedRate)
VALUE(SkillSpeedRate, CurrentSkillSpeedRate)
VALUE(ReduceCooldownTimeRate, CurrentSkillCooldownTimeRate)
VALUE(HPSteal, CurrentHPSteal)
VALUE(SkillVamp, CurrentSkillVamp)
VALUE(AttackRange, CurrentAttackRealRange)
#undef VALUE

Vector3 ZKUnitEntity::WorldProjectileFirePos() const {
    // The launch point is stored for a unit that looks along `engine::Forward`, so it is turned to
    // the present facing before the position is added.
    return position + engine::Quaternion::FromTo(engine::Forward, FacingDirection()) * projectileFirePos;
}
Vector3 ZKUnitEntity::GetLookAtToTargetDirection(int direction8) const {
    return slots.moveControl ? slots.moveControl->GetLookAtToTargetDirection(direction8) : Vector3();
}

std::vector<ZKUnitEntity*> ZKUnitEntity::FindTargetEntity(ZKGameDataDefine::TargetType type) {
    // Shooter is the only type answered; others give an empty list.
    if (type == ZKGameDataDefine::TargetType::Shooter) return {this};
    return {};
}
bool ZKUnitEntity::IsMyTeam() const {
    // Depends on the local player, so it suits what is drawn and not what the simulation decides.
    return forceCode == GameTerms::Current()->team;
}
