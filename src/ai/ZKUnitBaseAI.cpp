/*
 * Answers the behaviour tree's questions about a unit's life, stun, casting and way home, and
 * carries out the clips and the town portal that the tree asks for. The outer agent ticks the
 * role's tree as one step of its own, and tells the role when a stun has healed. Both agents act
 * on the same unit, but each keeps its own target, destination and movement state. After its own
 * processing, the outer agent settles the role's feet.
 */
#include "ai/ZKUnitBaseAI.h"

#include "ai/BehaviourTree.h"
#include "ai/HandlersByName.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/ZKBuffTownPortal.h"
#include "engine/base/Log.h"
#include "engine/scene/Clips.h"
#include "map/ZKTerrainMap.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"

using Result = ZKAIBase::Result;
using Basis = ZKBasisBuffDefine;

// The pathfinder is fetched once, so the unit must have it before the agent is made. With null,
// the control machine still changes its states but moves nothing.
ZKUnitBaseAI::ZKUnitBaseAI(ZKUnitEntity* unit) : unitEntity(unit) {
    pathfindingControlMachine.pathfinder = unit->PathAISystem();
}
ZKUnitBaseAI::~ZKUnitBaseAI() = default;

void ZKUnitBaseAI::Process() {
    ZKAIBase::Process();
    // Comes after the processing above, so that a movement asked for in this tick still counts and
    // the feet go on.
    if (subAITree && subAITree->pathfindingControlMachine.CalculateOut()) subAITree->EndRun();
}

// The handlers aren't virtual. A role that hides some of them, as ZKPlayerControlAI does with
// TickIsTargetAliveAction, has to override this with its own class.
ZKAIBase::Handlers ZKUnitBaseAI::FindHandlers(int id) const {
    return HandlersByName<ZKUnitBaseAI>(id);
}

// Living -------------------------------------------------------------------------------------------------------------

static bool IsActive(const ZKUnitEntity* unit) {
    return unit->CurrentActivation() == ZKEntityObject::ActivationType::Activated;
}
// A unit without basis buffs counts as never stunned.
bool ZKUnitBaseAI::IsStunned() const {
    return unitEntity->BasisBuff() && unitEntity->BasisBuff()->IsBuffActive(Basis::Stunned);
}

Result ZKUnitBaseAI::TickIsUnitAliveAction(BehaviourTree&) {
    return SuccessIf(unitEntity->IsAlive());
}
Result ZKUnitBaseAI::TickIsUnitActiveAction(BehaviourTree&) {
    return SuccessIf(IsActive(unitEntity));
}
Result ZKUnitBaseAI::TickIsUnitAliveAndActiveAction(BehaviourTree&) {
    return SuccessIf(unitEntity->IsAlive() && IsActive(unitEntity));
}
Result ZKUnitBaseAI::TickSetFalseWhenAliveAction(BehaviourTree&) {
    return FailureWhen(unitEntity->IsAlive());
}
Result ZKUnitBaseAI::TickSetFalseWhenNotAliveAction(BehaviourTree&) {
    return FailureWhen(!unitEntity->IsAlive());
}
Result ZKUnitBaseAI::TickSetFalseWhenActiveAction(BehaviourTree&) {
    return FailureWhen(IsActive(unitEntity));
}
Result ZKUnitBaseAI::TickSetFalseWhenNotActiveAction(BehaviourTree&) {
    return FailureWhen(!IsActive(unitEntity));
}
Result ZKUnitBaseAI::TickSetFalseWhenAliveAndActiveAction(BehaviourTree&) {
    return FailureWhen(unitEntity->IsAlive() && IsActive(unitEntity));
}
Result ZKUnitBaseAI::TickSetFalseWhenNotAliveOrNotActiveAction(BehaviourTree&) {
    return FailureWhen(!unitEntity->IsAlive() || !IsActive(unitEntity));
}
Result ZKUnitBaseAI::TickIsOnStunAction(BehaviourTree&) {
    return SuccessIf(IsStunned());
}
Result ZKUnitBaseAI::TickWaitForStunToHealAction(BehaviourTree&) {
    if (IsStunned()) return Running;
    // Only a living unit goes on with the same life. ZKPlayerControlAI then keeps its orders at
    // the next OnUnitAliveProcess; after a death in the stun it drops them.
    if (subAITree && unitEntity->IsAlive()) subAITree->OnStunHealed();
    return Success;
}
Result ZKUnitBaseAI::TickOnNotStunnedDecorator(BehaviourTree&) {
    return FailureWhen(IsStunned());
}

Result ZKUnitBaseAI::TickOnUnitAliveProcessAction(BehaviourTree&) {
    OnUnitAliveProcess();
    return Success;
}

Result ZKUnitBaseAI::InitProcessUnitTreeAction(BehaviourTree&) {
    if (subAITree) subAITree->ResetTree();
    return Success;
}

// The result of the role's tree becomes the result of this step. Without a role the step succeeds,
// so the outer tree isn't held up.
Result ZKUnitBaseAI::TickProcessUnitTreeAction(BehaviourTree&) {
    if (subAITree) return subAITree->TickTree();
    engine::Log::Debug("Unit Tree is not Setted");
    return Success;
}

static bool IsCasting(const ZKUnitEntity* unit) {
    return unit->Skill() && unit->Skill()->IsSkillInProcess();
}
Result ZKUnitBaseAI::TickSetTrueWhenSpecialSkillIsNotInProcessAction(BehaviourTree&) {
    return SuccessWhen(!IsCasting(unitEntity));
}
Result ZKUnitBaseAI::TickSetTrueWhenSpecialSkillIsInProcessAction(BehaviourTree&) {
    return SuccessWhen(IsCasting(unitEntity));
}

/// A blow that has just begun ends when its unit turns away: played over the run, it would have it glide.
static void EndBlows(engine::Clips& clips) {
    for (const engine::ClipState& state : clips.States())
        if (state.enabled && state.layer == ZKComponent_Animation::BlowLayer) clips.Stop(state.Name());
}

void ZKUnitBaseAI::PlayClip(std::string_view clip) const {
    ZKComponent_Animation* animation = unitEntity->AnimComponent();
    if (!animation) return;
    if (clip == "Run" && animation->selfAnimation) EndBlows(*animation->selfAnimation);
    animation->PlayAnimation(clip);
}

Result ZKUnitBaseAI::TickPlayAnimAction(BehaviourTree& sender) {
    const std::string_view clip = sender.activeString;
    if (clip == "Die" && unitEntity->IsAlive()) return Success;  // the tree comes by after each stun
    // Translated before PlayClip sees it, so "Walk" also ends blows there, as "Run" does.
    PlayClip(clip == "Stand" ? "Idle" : clip == "Walk" ? "Run" : clip);
    return Success;
}

// Home ---------------------------------------------------------------------------------------------------------------

void ZKUnitBaseAI::StartTownPortal() const {
    unitEntity->Buff()->ApplyBuff(std::make_shared<ZKBuffTownPortal>(), 1, nullptr);
}

Result ZKUnitBaseAI::TickUseTownPortalAction(BehaviourTree&) {
    // The tree may tick this again while the portal is under way; a second buff isn't applied
    // then.
    if (!unitEntity->Buff()->IsBuffActive(ZKBuffDefine::TownPortalBuff)) StartTownPortal();
    return Success;
}

void ZKUnitBaseAI::InterruptTownPortal() {
    unitEntity->Buff()->RemoveBuff(ZKBuffDefine::TownPortalBuff);
}

engine::Vector3 ZKUnitBaseAI::HomePoint() const {
    const ZKTerrainMap::Base* base = ZKTerrainMap::CurrentBase(unitEntity->ForceCode());
    // Without a base the unit's own position stands in, so the distance to home is 0 and
    // TickIsCurrentUnitCloseToBaseAction succeeds wherever the unit is.
    return base ? base->posHero[0] : unitEntity->Position();
}

Result ZKUnitBaseAI::TickIsCurrentUnitCloseToBaseAction(BehaviourTree&) {
    // Squared: 0.6 off on two axes gives 0.72 and is close, 0.8 on both gives 1.28 and isn't.
    return SuccessIf((HomePoint() - unitEntity->Position()).SqrLength() < 1);
}

float ZKUnitBaseAI::SenseRange() const {
    return unitEntity->Combat() ? unitEntity->Combat()->originalStatus->SenseEnemyRangeReal() : 0;
}

// Unlike IsStunned, this needs a unit that has basis buffs.
bool ZKUnitBaseAI::IsSilenced() const {
    return unitEntity->BasisBuff()->IsBuffActive(Basis::Silence);
}
