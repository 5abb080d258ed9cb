#include "ai/ZKUnitBaseAI.h"

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/ZKBuffTownPortal.h"
#include "engine/Log.h"
#include "map/ZKTerrainMap.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"

using Result = ZKAIBase::Result;
using Basis = ZKBasisBuffDefine;

ZKUnitBaseAI::ZKUnitBaseAI(ZKUnitEntity* unit) : unitEntity(unit) {
    pathfindingControlMachine.pathfinder = unit->PathAISystem();
}
ZKUnitBaseAI::~ZKUnitBaseAI() = default;

void ZKUnitBaseAI::Process() {
    ZKAIBase::Process();
    if (subAITree) subAITree->pathfindingControlMachine.CalculateOut();
}

const ZKAIBase::Action* ZKUnitBaseAI::FindAction(std::string_view name) const {
    using A = ZKUnitBaseAI;
    static const Action actions[] = {
        // Searching and watching.
        {"CheckEnemyOnSight_All", As(&A::CheckSightAll)},
        {"CheckEnemyOnAttackRange_All", As(&A::CheckAttackRangeAll)},
        {"CheckEnemyOnSight_HeroLast", As(&A::CheckSightHeroLast)},
        {"CheckEnemyOnAttackRange_HeroLast", As(&A::CheckAttackRangeHeroLast)},
        {"CheckEnemyOnSightStructure", As(&A::CheckSightStructure)},
        {"SetTrueWhenEnemyOnSight_HeroLast", As(&A::WhenSightHeroLast), As(&A::ResetRangeCounter)},
        {"SetTrueWhenEnemyOnSightStructure", As(&A::WhenSightStructure), As(&A::ResetRangeCounter)},
        {"WhileEnemyNotOnAttackRange_HeroLast", As(&A::WhileNobodyOnAttackRange)},
        {"IsTargetAlive", As(&A::IsTargetAlive)},
        {"IsTargetOnAttackRange", As(&A::IsTargetOnAttackRange)},
        {"SetTrueWhenTargetOnAttackRange", As(&A::WhenTargetOnAttackRange), As(&A::ResetAttackCounter)},
        {"IsTargetOnSightRange", As(&A::IsTargetOnSightRange)},
        {"SetTrueWhenTargetOutOfSightRange", As(&A::WhenTargetOutOfSight), As(&A::ResetSightCounter)},
        {"SetTrueWhenTargetIsDead", As(&A::WhenTargetIsDead)},
        // Fighting.
        {"NormalAttack", As(&A::NormalAttack), As(&A::BeginAttack)},
        {"IsSelfAttackAvailable", As(&A::IsSelfAttackAvailable)},
        {"SetTrueWhenSelfAttackAvailable", As(&A::WhenSelfAttackAvailable)},
        {"SetTrueWhenSelfAttackNotAvailable", As(&A::WhenSelfAttackNotAvailable)},
        {"IsNearHeroAbused", As(&A::IsNearHeroAbused)},
        {"SetTrueWhenNearHeroBeenAbused", As(&A::WhenNearHeroAbused)},
        {"WhileHeroNotAbused", As(&A::WhileHeroNotAbused)},
        {"SetAbusingHeroAsTarget", As(&A::SetAbusingHeroAsTarget)},
        {"FinishHelpingHero", As(&A::FinishHelpingHero)},
        // Living.
        {"IsGameActive", As(&A::Always)},
        {"WhileGameActive", As(&A::Forever)},
        {"SuperChecker", As(&A::Always)},
        {"IsUnitAlive", As(&A::IsUnitAlive)},
        {"IsUnitActive", As(&A::IsUnitActive)},
        {"IsUnitAliveAndActive", As(&A::IsUnitAliveAndActive)},
        {"SetFalseWhenAlive", As(&A::FailWhenAlive)},
        {"SetFalseWhenNotAlive", As(&A::FailWhenNotAlive)},
        {"SetFalseWhenActive", As(&A::FailWhenActive)},
        {"SetFalseWhenNotActive", As(&A::FailWhenNotActive)},
        {"SetFalseWhenAliveAndActive", As(&A::FailWhenAliveAndActive)},
        {"SetFalseWhenNotAliveOrNotActive", As(&A::FailWhenNotAliveOrNotActive)},
        {"IsOnStun", As(&A::IsOnStun)},
        {"WaitForStunToHeal", As(&A::WaitForStunToHeal)},
        {"OnNotStunned", As(&A::OnNotStunned)},
        {"OnUnitAliveProcess", As(&A::TellAlive)},
        {"ProcessUnitTree", As(&A::ProcessRole), As(&A::RestartRole)},
        {"SetTrueWhenSpecialSkillIsNotInProcess", As(&A::WhenNoSpecialSkill)},
        {"SetTrueWhenSpecialSkillIsInProcess", As(&A::WhenSpecialSkill)},
        {"PlayAnim", As(&A::PlayAnim)},
        {"UseTownPortal", As(&A::UseTownPortal)},
        {"IsCurrentUnitCloseToBase", As(&A::IsCloseToBase)},
        // Walking.
        {"ChaseTarget", As(&A::Chase), As(&A::BeginChase)},
        {"MoveToDestination", As(&A::MoveToDestination), As(&A::BeginMoveToDestination)},
        {"PathIndexToZero", As(&A::PathIndexToZero)},
        {"IsOnFinalPath", As(&A::IsOnFinalPath)},
        {"SetTrueWhenOnFinalPath", As(&A::WhenOnFinalPath)},
        {"SetNextPathToFastestPath", As(&A::SetNextPathToFastestPath)},
        {"SetNextPath", As(&A::SetNextPath)},
        {"IncrementPathIndex", As(&A::IncrementPathIndex)},
    };
    const Action* found = FindIn(actions, name);
    return found ? found : ZKAIBase::FindAction(name);
}

// Living -------------------------------------------------------------------------------------------------------------

static bool IsActive(const ZKUnitEntity* unit) {
    return unit->CurrentActivation() == ZKEntityObject::ActivationType::Activated;
}
static bool IsStunned(const ZKUnitEntity* unit) {
    return unit->BasisBuff()->IsBuffActive(Basis::Stunned);
}

Result ZKUnitBaseAI::IsUnitAlive(const BTParameters&) {
    return SuccessIf(unitEntity->IsAlive());
}
Result ZKUnitBaseAI::IsUnitActive(const BTParameters&) {
    return SuccessIf(IsActive(unitEntity));
}
Result ZKUnitBaseAI::IsUnitAliveAndActive(const BTParameters&) {
    return SuccessIf(unitEntity->IsAlive() && IsActive(unitEntity));
}
Result ZKUnitBaseAI::FailWhenAlive(const BTParameters&) {
    return FailureWhen(unitEntity->IsAlive());
}
Result ZKUnitBaseAI::FailWhenNotAlive(const BTParameters&) {
    return FailureWhen(!unitEntity->IsAlive());
}
Result ZKUnitBaseAI::FailWhenActive(const BTParameters&) {
    return FailureWhen(IsActive(unitEntity));
}
Result ZKUnitBaseAI::FailWhenNotActive(const BTParameters&) {
    return FailureWhen(!IsActive(unitEntity));
}
Result ZKUnitBaseAI::FailWhenAliveAndActive(const BTParameters&) {
    return FailureWhen(unitEntity->IsAlive() && IsActive(unitEntity));
}
Result ZKUnitBaseAI::FailWhenNotAliveOrNotActive(const BTParameters&) {
    return FailureWhen(!unitEntity->IsAlive() || !IsActive(unitEntity));
}
Result ZKUnitBaseAI::IsOnStun(const BTParameters&) {
    return SuccessIf(IsStunned(unitEntity));
}
Result ZKUnitBaseAI::WaitForStunToHeal(const BTParameters&) {
    return SuccessWhen(!IsStunned(unitEntity));
}
Result ZKUnitBaseAI::OnNotStunned(const BTParameters&) {
    return FailureWhen(IsStunned(unitEntity));
}

Result ZKUnitBaseAI::TellAlive(const BTParameters&) {
    OnUnitAliveProcess();
    return Success;
}

Result ZKUnitBaseAI::RestartRole(const BTParameters&) {
    if (subAITree) subAITree->ResetTree();
    return Success;
}

Result ZKUnitBaseAI::ProcessRole(const BTParameters&) {
    if (subAITree) return subAITree->TickTree();
    engine::Log::Debug("Unit Tree is not Setted");
    return Success;
}

static bool IsCasting(const ZKUnitEntity* unit) {
    return unit->Skill() && unit->Skill()->IsSkillInProcess();
}
Result ZKUnitBaseAI::WhenNoSpecialSkill(const BTParameters&) {
    return SuccessWhen(!IsCasting(unitEntity));
}
Result ZKUnitBaseAI::WhenSpecialSkill(const BTParameters&) {
    return SuccessWhen(IsCasting(unitEntity));
}

void ZKUnitBaseAI::PlayClip(std::string_view clip) const {
    if (unitEntity->AnimComponent()) unitEntity->AnimComponent()->PlayAnimation(clip);
}

Result ZKUnitBaseAI::PlayAnim(const BTParameters& clip) {
    PlayClip(clip.text == "Stand" ? "Idle" : clip.text == "Walk" ? "Run" : clip.text);
    return Success;
}

// Home ---------------------------------------------------------------------------------------------------------------

void ZKUnitBaseAI::StartTownPortal() const {
    unitEntity->Buff()->ApplyBuff(std::make_shared<ZKBuffTownPortal>(), 1, nullptr);
}

Result ZKUnitBaseAI::UseTownPortal(const BTParameters&) {
    if (!unitEntity->Buff()->IsBuffActive(ZKBuffDefine::TownPortalBuff)) StartTownPortal();
    return Success;
}

void ZKUnitBaseAI::InterruptTownPortal() {
    unitEntity->Buff()->RemoveBuff(ZKBuffDefine::TownPortalBuff);
}

engine::Vector3 ZKUnitBaseAI::HomePoint() const {
    const ZKTerrainMap* terrain = ZKGameWorld::Singleton()->TerrainMap();
    const auto* base = terrain ? terrain->GetBaseInfo(unitEntity->ForceCode()) : nullptr;
    return base ? base->posHero[0] : unitEntity->Position();
}

Result ZKUnitBaseAI::IsCloseToBase(const BTParameters&) {
    return SuccessIf((HomePoint() - unitEntity->Position()).SqrLength() < 1);
}

float ZKUnitBaseAI::SenseRange() const {
    return unitEntity->Combat() ? unitEntity->Combat()->originalStatus->SenseEnemyRangeReal() : 0;
}

bool ZKUnitBaseAI::IsSilenced() const {
    return unitEntity->BasisBuff()->IsBuffActive(Basis::Silence);
}
