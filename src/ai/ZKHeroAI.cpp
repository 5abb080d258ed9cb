#include "ai/ZKHeroAI.h"

#include "combat/ZKComponent_Combat.h"
#include "data/AIFeature.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "data/ZKUniqueCodeInfo.h"
#include "match/ZKGameManager.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/Component_Feature.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"

using Result = ZKAIBase::Result;
using Form = ZKGameDataDefine::EntityForm;

static constexpr float Tick = ZKFixedUpdator::currentStepDelta;
static constexpr float LowLife = 0.25f, WeakBeforeTowers = 0.5f;

const ZKAIBase::Action* ZKHeroAI::FindAction(std::string_view name) const {
    using A = ZKHeroAI;
    static const Action actions[] = {
        {"IsHPBelow40", As(&A::IsHPBelow40)},
        {"SetTrueWhenHPBelow40", As(&A::WhenHPBelow40)},
        {"WaitForHPToBeFull", As(&A::WaitForHPToBeFull)},
        {"SetBaseAsDestination", As(&A::SetBaseAsDestination)},
        {"MoveToBase", As(&A::MoveToBase)},
        {"TryTownPortal", As(&A::TryTownPortal)},
        {"InDangerByTower", As(&A::InDangerByTower)},
        {"EscapeTowerRange", As(&A::EscapeTowerRange)},
        {"SetTrueWhenAttackByTower", As(&A::WhenAttackByTower)},
        {"DoHeroNeedToBuyItem", As(&A::DoHeroNeedToBuyItem)},
        {"BuyItemRelatedToHeroType", As(&A::Hook)},
        {"PickSkillPattern", As(&A::Hook)},
        {"UseSkillIfItsPossible", As(&A::WaitForSkill), As(&A::BeginSkill)},
        {"InitializeAttackCounter", As(&A::InitializeAttackCounter)},
        {"IncrementAttackCounter", As(&A::IncrementAttackCounter)},
    };
    const Action* found = FindIn(actions, name);
    return found ? found : ZKUnitBaseAI::FindAction(name);
}

static bool IsLaneMatch() {
    return GameInfo::Singleton()->mode >= GameInfo::Mode::NormalMatch;
}

// Learning -----------------------------------------------------------------------------------------------------------

void ZKHeroAI::UseUpAllSkillPoint() {
    static constexpr const char* slotsByLevel[] = {"",  "1", "12", "3", "1", "2", "4", "3",
                                                   "1", "2", "3",  "1", "4", "2", "3"};
    const int level = unitEntity->level;
    if (!IsLaneMatch() || level < 1 || level > 14 || !unitEntity->Skill()) return;
    for (const char* slot = slotsByLevel[level]; *slot; ++slot)
        unitEntity->Skill()->IncreaseSkillLevel(*slot - '0');
}

void ZKHeroAI::UseUpAllFeaturePoint() {
    constexpr int beginners = 10;
    if (!IsLaneMatch() || !unitEntity->Feature()) return;
    if (unitEntity->ForceCode() == GameInfo::Red && unitEntity->cLevel < beginners) return;
    const auto row = ResourceInfoManager::Singleton()->infoTable_UnitStatus->Find(unitEntity->entityCode);
    if (!row || !row->aiFeatureBuild) return;
    for (const auto& choice : row->aiFeatureBuild->featureList)
        if (choice.level == unitEntity->level) unitEntity->Feature()->SetFeature(choice.slot, 0, choice.feature);
}

// Skills -------------------------------------------------------------------------------------------------------------

bool ZKHeroAI::UseSkill(uint32_t heroMidCode, int attacks) {
    constexpr uint32_t SunWuKong = 8, Hel = 12;
    int drawn = ZKGameManager::Singleton()->RandomInt(0, 4);
    if (heroMidCode == Hel && drawn == 2) drawn = 1;
    if (heroMidCode == SunWuKong && drawn == 1) drawn = 0;
    ZKSkillScriptBase* skill = unitEntity->Skill()->GetSkillBySlotType(drawn + 1);
    if (!skill) return true;
    skill->target = onTargetUnit;
    if (attacks < 1) return false;
    const bool isReady = skill->CurrentSkillLevel() >= 1 && onTargetUnit && !onTargetUnit->IsStructure() &&
                         unitEntity->MagicPoint() >= skill->mpCost && skill->RemainingCoolTime() <= 0;
    if (isReady) TrySkill(drawn + 1);
    return true;
}

Result ZKHeroAI::BeginSkill(const BTParameters&) {
    return SuccessIf(UseSkill(ZKUniqueCodeInfo::GetMiddleCode(unitEntity->entityCode), attackCounter));
}
Result ZKHeroAI::WaitForSkill(const BTParameters&) {
    return SuccessWhen(!unitEntity->Skill()->IsSkillInProcess());
}

Result ZKHeroAI::InitializeAttackCounter(const BTParameters&) {
    attackCounter = 0;
    return Success;
}
Result ZKHeroAI::IncrementAttackCounter(const BTParameters&) {
    ++attackCounter;
    return Success;
}

Result ZKHeroAI::DoHeroNeedToBuyItem(const BTParameters&) {
    return SuccessIf(currentAILevel != unitEntity->level);
}

// Going home ---------------------------------------------------------------------------------------------------------

float ZKHeroAI::LifeShare() const {
    return unitEntity->LifePointMax() > 0 ? unitEntity->LifePoint() / unitEntity->LifePointMax() : 0;
}

Result ZKHeroAI::IsHPBelow40(const BTParameters&) {
    return SuccessIf(IsLaneMatch() && LifeShare() < LowLife);
}
Result ZKHeroAI::WhenHPBelow40(const BTParameters&) {
    return SuccessWhen(LifeShare() < LowLife);
}
Result ZKHeroAI::WaitForHPToBeFull(const BTParameters&) {
    return SuccessWhen(unitEntity->LifePoint() >= unitEntity->LifePointMax());
}

bool ZKHeroAI::CheckAroundEnemy() {
    checkAroundEnemyTime += Tick;
    if (checkAroundEnemyTime < 1) return false;
    checkAroundEnemyTime = 0;
    onTargetUnit = GetAll(SenseRange());
    return onTargetUnit != nullptr;
}

Result ZKHeroAI::SetBaseAsDestination(const BTParameters&) {
    onMoveDestination = HomePoint();
    BeginMove();
    checkAroundEnemyTime = noEnemeyTime = 0;
    return Success;
}

/// Walks while enemies are near; after three seconds without any it gives up, and the recall is tried.
Result ZKHeroAI::MoveToBase(const BTParameters&) {
    if (!isMoving) return Success;
    if (CheckAroundEnemy()) {
        noEnemeyTime = 0;
    } else if ((noEnemeyTime += Tick) >= 3) {
        noEnemeyTime = 0;
        MovingStoppedEvent();
        isReturnComplete = false;
        return Failure;
    }
    pathfindingControlMachine.GoToPosition(onMoveDestination, false);
    return Running;
}

Result ZKHeroAI::TryTownPortal(const BTParameters&) {
    if (CheckAroundEnemy()) {
        isTownPortal = false;
        InterruptTownPortal();
        return Failure;
    }
    if (isReturnComplete) {
        isTownPortal = false;
        return Success;
    }
    if (isTownPortal) return Running;
    StartTownPortal();
    isTownPortal = true;
    PlayClip("Idle");
    return Running;
}

// Turrets ------------------------------------------------------------------------------------------------------------

Result ZKHeroAI::InDangerByTower(const BTParameters&) {
    if (!attackByTower || LifeShare() >= WeakBeforeTowers) return Failure;
    opponentTower = nullptr;
    const ZKGamePlay_TeamInfo* enemies = unitEntity->EnemyInfo();
    if (!enemies) return Failure;
    for (ZKUnitEntity* turret : enemies->contTurret) {
        if (turret->formCode != Form::Structure_Turret_Blue && turret->formCode != Form::Structure_Turret_Red) continue;
        if (engine::Distance(turret->Position(), unitEntity->Position()) > turret->AttackRange() + 1) continue;
        opponentTower = turret;
        return Success;
    }
    return Failure;
}

Result ZKHeroAI::EscapeTowerRange(const BTParameters&) {
    if (isMoving && opponentTower && attackByTower &&
        engine::Distance(opponentTower->Position(), unitEntity->Position()) < opponentTower->AttackRange() + 2) {
        pathfindingControlMachine.GoToPosition(onMoveDestination, false);
        return Running;
    }
    opponentTower = nullptr;
    attackByTower = false;
    return Success;
}

Result ZKHeroAI::WhenAttackByTower(const BTParameters&) {
    if (attackByTower && LifeShare() < WeakBeforeTowers) return Success;
    attackByTower = false;  // strong enough not to mind
    return Running;
}
