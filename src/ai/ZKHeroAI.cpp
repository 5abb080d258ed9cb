#include "ai/ZKHeroAI.h"

#include <algorithm>

#include "ai/HandlersByName.h"
#include "ai/ZKComponent_AI.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/AIFeature.h"
#include "data/GameTerms.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "data/ZKUtility.h"
#include "match/ZKGameManager.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/Component_Feature.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"

using Result = ZKAIBase::Result;
using Form = ZKGameDataDefine::EntityForm;

static constexpr float StepTime = ZKFixedUpdator::currentStepDelta;
static constexpr float LowLife = 0.25f, WeakBeforeTowers = 0.5f;

ZKAIBase::Handlers ZKHeroAI::FindHandlers(int id) const {
    return HandlersByName<ZKHeroAI>(id);
}

// Learning -----------------------------------------------------------------------------------------------------------

void ZKHeroAI::UseUpAllSkillPoint() {
    static constexpr const char* slotsByLevel[] = {"",  "1", "12", "3", "1", "2", "4", "3",
                                                   "1", "2", "3",  "1", "4", "2", "3"};
    const int level = unitEntity->level;
    if (!GameTerms::Current()->isLaneMatch() || level < 1 || level > 14 || !unitEntity->Skill()) return;
    for (const char* slot = slotsByLevel[level]; *slot; ++slot)
        unitEntity->Skill()->IncreaseSkillLevel(*slot - '0');
}

void ZKHeroAI::UseUpAllFeaturePoint() {
    constexpr int beginners = 10;
    if (!GameTerms::Current()->isLaneMatch() || !unitEntity->Feature()) return;
    if (unitEntity->ForceCode() == GameTerms::Red && unitEntity->cLevel < beginners) return;
    const auto row = ResourceInfoManager::Singleton()->infoTable_UnitStatus->Find(unitEntity->entityCode);
    if (!row || !row->aiFeatureBuild) return;
    for (const auto& choice : row->aiFeatureBuild->featureList)
        if (choice.level == unitEntity->level) unitEntity->Feature()->SetFeature(choice.slot, 0, choice.feature);
}

// Skills -------------------------------------------------------------------------------------------------------------

bool ZKHeroAI::UseSkill(int attacks) {
    const ZKComponent_Skill& skills = *unitEntity->Skill();
    int slot = 1 + ZKGameManager::Singleton()->RandomInt(0, 4);
    ZKSkillScriptBase* skill = skills.GetSkillBySlotType(slot);
    if (skill && skill->IsOnlyForPlayers()) skill = skills.GetSkillBySlotType(--slot);
    if (!skill) return true;
    skill->target = onTargetUnit;
    if (attacks < 1) return false;
    if (!onTargetUnit || onTargetUnit->IsStructure()) return true;
    if (!skills.IsSkillUsable(slot) || skill->RemainingCoolTime() > 0) return true;
    // Its blows may go to minions, but a skill is for the rival beside them.
    ZKUnitEntity* rival = onTargetUnit->IsHero() ? nullptr : GetHero(skill->AimReach());
    Aim(*skill, *(rival ? rival : onTargetUnit));
    if (skill->MakesSenseNow()) skill->StartSkillProcessing();
    return true;
}

Result ZKHeroAI::InitUseSkillIfItsPossibleAction(BehaviourTree&) {
    return SuccessIf(UseSkill(attackCounter));
}
Result ZKHeroAI::TickUseSkillIfItsPossibleAction(BehaviourTree&) {
    return SuccessWhen(!unitEntity->Skill()->IsSkillInProcess());
}

/// A target that a fight has lost is forgotten. Found again a moment later, when a blinding is over, it would be struck
/// once more and then be taken for beaten: the unit would stand beside it.
Result ZKHeroAI::TickEndLoopAction(BehaviourTree& sender) {
    onTargetUnit = nullptr;
    return ZKUnitBaseAI::TickEndLoopAction(sender);
}

Result ZKHeroAI::TickInitializeAttackCounterAction(BehaviourTree&) {
    attackCounter = 0;
    return Success;
}
Result ZKHeroAI::TickIncrementAttackCounterAction(BehaviourTree&) {
    ++attackCounter;
    return Success;
}

Result ZKHeroAI::TickDoHeroNeedToBuyItemAction(BehaviourTree&) {
    return SuccessIf(currentAILevel != unitEntity->level);
}

// Going home ---------------------------------------------------------------------------------------------------------

float ZKHeroAI::LifeShare() const {
    return unitEntity->LifePointMax() > 0 ? unitEntity->LifePoint() / unitEntity->LifePointMax() : 0;
}

Result ZKHeroAI::TickIsHPBelow40Action(BehaviourTree&) {
    return SuccessIf(GameTerms::Current()->isLaneMatch() && LifeShare() < LowLife);
}
Result ZKHeroAI::TickSetTrueWhenHPBelow40Action(BehaviourTree&) {
    return SuccessWhen(LifeShare() < LowLife);
}
Result ZKHeroAI::TickWaitForHPToBeFullAction(BehaviourTree&) {
    return SuccessWhen(unitEntity->LifePoint() >= unitEntity->LifePointMax());
}

bool ZKHeroAI::CheckAroundEnemy() {
    checkAroundEnemyTime += StepTime;
    if (checkAroundEnemyTime < 1) return false;
    checkAroundEnemyTime = 0;
    onTargetUnit = GetAll(SenseRange());
    return onTargetUnit != nullptr;
}

Result ZKHeroAI::TickSetBaseAsDestinationAction(BehaviourTree&) {
    onMoveDestination = HomePoint();
    BeginMove();
    checkAroundEnemyTime = noEnemeyTime = 0;
    return Success;
}

bool ZKHeroAI::IsHome() const {
    constexpr float near = 3;  // others may rest on the very place
    return engine::Distance(unitEntity->Position(), HomePoint()) < near;
}

/// Walks while enemies are near; after three seconds without any it gives up, and the recall is tried.
Result ZKHeroAI::TickMoveToBaseAction(BehaviourTree&) {
    if (!isMoving) {
        if (IsHome()) return Success;
        BeginMove();  // hemmed in or driven off: whoever took that for home would rest among enemies
    }
    if (CheckAroundEnemy()) {
        noEnemeyTime = 0;
    } else if ((noEnemeyTime += StepTime) >= 3) {
        noEnemeyTime = 0;
        MovingStoppedEvent();
        isReturnComplete = false;
        return Failure;
    }
    pathfindingControlMachine.GoToPosition(onMoveDestination, false);
    return Running;
}

Result ZKHeroAI::TickTryTownPortalAction(BehaviourTree&) {
    if (CheckAroundEnemy()) {
        isTownPortal = false;
        InterruptTownPortal();
        return Failure;
    }
    if (isReturnComplete) {
        isTownPortal = false;
        return Success;
    }
    if (isTownPortal) {
        isTownPortal = unitEntity->Buff()->IsBuffActive(ZKBuffDefine::TownPortalBuff);
        if (isTownPortal) return Running;
        return SuccessIf(IsHome());  // else it is broken: it walks on, and tries again
    }
    StartTownPortal();
    isTownPortal = true;
    PlayClip("Idle");
    return Running;
}

/// The weak don't wait in the lane for the next enemy: the tree begins anew and sends them home. So it does after a
/// turret's hit, which then is escaped or forgotten.
Result ZKHeroAI::TickSetTrueWhenOnFinalPathAction(BehaviourTree& sender) {
    const bool isWeak = LifeShare() < LowLife || MindsTurrets();
    if (isWeak && unitEntity->IsHero() && GameTerms::Current()->isLaneMatch()) return Success;
    return ZKUnitBaseAI::TickSetTrueWhenOnFinalPathAction(sender);
}

// Turrets ------------------------------------------------------------------------------------------------------------

// Ranges run from edge to edge: so much farther away from its middle a turret reaches a champion, and there he is safe.
static constexpr float Edges = 1.5f, Safe = 2;

/// An enemy turret near the point that could shoot at nobody but champions: none of their minions is in its range.
const ZKUnitEntity* ZKHeroAI::LoneTurretNear(engine::Vector3 point, float margin) const {
    const ZKGamePlay_TeamInfo* enemies = unitEntity->EnemyInfo();
    if (!unitEntity->IsHero() || !enemies) return nullptr;
    const auto& own = unitEntity->TeamInfo()->ourUnitList;
    const auto isLone = [&](const ZKUnitEntity* turret) {
        return engine::Distance(turret->Position(), point) <= turret->AttackRange() + margin &&
               std::ranges::none_of(own, [turret](const ZKUnitEntity* unit) {
                   return unit->IsMinion() && unit->IsAlive() &&
                          ZKUtility::CheckTargetIsInRange(turret, unit, turret->AttackRange());
               });
    };
    const auto found = std::ranges::find_if(enemies->contTurret, isLone);
    return found == enemies->contTurret.end() ? nullptr : *found;
}

/// Champions leave alone whom they could only strike from below such a turret.
bool ZKHeroAI::Dares(const ZKUnitEntity& enemy) const {
    engine::Vector3 stand = unitEntity->Position();
    float distance;
    if (!ZKUtility::CheckTargetIsInRange(unitEntity, &enemy, unitEntity->AttackRange(), distance))
        stand = engine::MoveTowards(stand, enemy.Position(), distance - unitEntity->AttackRange());
    return !LoneTurretNear(stand, Edges);
}

/// The nearest minion of their own that walks the same lane.
const ZKUnitEntity* ZKHeroAI::NearestOfWave() const {
    const ZKUnitEntity* found = nullptr;
    for (const ZKUnitEntity* unit : unitEntity->TeamInfo()->ourUnitList) {
        const ZKUnitBaseAI* agent = unit->IsMinion() && unit->IsAlive() && unit->AI() ? unit->AI()->UnitAI() : nullptr;
        const auto distance = [this](const ZKUnitEntity* each) {
            return (each->Position() - unitEntity->Position()).SqrLength();
        };
        if (agent && agent->listOfPath == listOfPath && (!found || distance(unit) < distance(found))) found = unit;
    }
    return found;
}

Result ZKHeroAI::InitMoveToDestinationAction(BehaviourTree& sender) {
    meetsWave = false;
    return ZKUnitBaseAI::InitMoveToDestinationAction(sender);
}

bool ZKHeroAI::IsBarred() const {
    const engine::Vector3 own = unitEntity->Position();
    const ZKUnitEntity* turret = WalksLane() ? LoneTurretNear(own, Safe) : nullptr;
    return turret && Dot(turret->Position() - own, onMoveDestination - own) > 0;
}

/// Champions wait before a turret on their lane until a wave has gone in. They go to meet one that is still far.
Result ZKHeroAI::TickMoveToDestinationAction(BehaviourTree& sender) {
    constexpr float far = 8, met = 3;
    const bool isBarred = !meetsWave && IsBarred();
    const ZKUnitEntity* wave = meetsWave || isBarred ? NearestOfWave() : nullptr;
    const float distance = wave ? engine::Distance(unitEntity->Position(), wave->Position()) : 0;
    if (meetsWave && (!isMoving || distance < met)) return Failure;  // it begins its way along the lane anew
    if (isBarred) {
        if (distance < far) return Running;  // the feet stop
        meetsWave = true;
        onMoveDestination = wave->Position();
        BeginMove();
    }
    return ZKUnitBaseAI::TickMoveToDestinationAction(sender);
}

/// Champions leave a turret's reach when nobody else stands there, and weak ones after each of its hits.
bool ZKHeroAI::MindsTurrets() const {
    return (attackByTower && LifeShare() < WeakBeforeTowers) || LoneTurretNear(unitEntity->Position(), Edges);
}

Result ZKHeroAI::TickInDangerByTowerAction(BehaviourTree&) {
    if (!MindsTurrets()) return Failure;
    opponentTower = EnemyTurretNear(*unitEntity, unitEntity->Position(), Safe);
    attackByTower = opponentTower != nullptr;  // out of reach, out of mind
    return SuccessIf(attackByTower);
}

Result ZKHeroAI::TickEscapeTowerRangeAction(BehaviourTree&) {
    if (isMoving && opponentTower && attackByTower &&
        engine::Distance(opponentTower->Position(), unitEntity->Position()) < opponentTower->AttackRange() + Safe) {
        pathfindingControlMachine.GoToPosition(onMoveDestination, false);
        return Running;
    }
    opponentTower = nullptr;
    attackByTower = false;
    return Success;
}

Result ZKHeroAI::TickSetTrueWhenAttackByTowerAction(BehaviourTree&) {
    if (MindsTurrets()) return Success;
    attackByTower = false;  // strong enough not to mind
    return Running;
}
