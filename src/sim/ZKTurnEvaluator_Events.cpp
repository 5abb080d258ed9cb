/*
 * Carries out one command of a turn on the units that it names. The event code picks a row of a
 * table, the sender and, where the row asks for it, the target are looked up by number, and the
 * row's function runs with both in a `Command`. Each function checks what it still needs and hands
 * the work to the unit's player agent, a skill script or a world event. A command that fails a
 * check is dropped, and the caller gets no result.
 */
#include <iterator>

#include "ai/ZKComponent_AI.h"
#include "ai/ZKPlayerControlAI.h"
#include "combat/ZKComponent_Buff.h"
#include "data/FeatureInfo.h"
#include "data/ZKDebugTracer.h"
#include "engine/base/Log.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/Component_Feature.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKEntityManager.h"
#include "sim/ZKTurnEvaluator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"

using engine::Vector3;

namespace {

/// A command with the units that it names.
struct Command {
    // Both references are borrowed for the length of one call, so a handler must not keep the
    // command.
    const CTCTurnData& event;
    ZKUnitEntity& unit;
    ZKUnitEntity* target;  // only of commands that need one

    const std::string& Name() const { return unit.object->name; }
    ZKPlayerControlAI* Agent() const { return unit.PlayerAgent(); }
    // Null without a skill component or when the lookup finds none, so each skill handler tests it
    // before use.
    ZKSkillScriptBase* Skill() const { return unit.Skill() ? unit.Skill()->GetSkillBySlotType(event.skill) : nullptr; }
    // Asks for the inventory as well as the feature component; `SetupComponents` adds the latter
    // for heroes only.
    bool HasUpgradeSlot() const { return unit.Inventory() && unit.Feature() && unit.Feature()->GetSlot(event.slot); }
};

void TurnEvent_MoveToDestination(const Command& command) {
    const Vector3 from = command.unit.Position(), to = command.event.destnation;
    ZKDebugTracer::Trace("\nTurnEvent - MoveToDestination : \nTarget : {0}\nCurrentCoord : ({1}, {2}) => ( {3}, {4} )",
                         command.Name(), from.x, from.z, to.x, to.z);
    if (command.Agent()) command.Agent()->MoveCommand(to.x, to.y, to.z);
    // Runs even when no agent took the move, since the skill component hears of the walk on its
    // own.
    if (command.unit.Skill()) command.unit.Skill()->WalkAway();
}

void TurnEvent_StopMoving(const Command& command) {
    const Vector3 at = command.unit.Position();
    ZKDebugTracer::Trace("\nTurnEvent - StopMoving : \nTarget : {0}\nCurrentCoord : ({1}, {2})", command.Name(), at.x,
                         at.z);
    if (command.Agent()) command.Agent()->StopCommand();
}

void TurnEvent_AttackTarget(const Command& command) {
    ZKDebugTracer::Trace("\nTurnEvent - AttackTarget : \n{0} >> {1}", command.Name(), command.target->object->name);
    // The target needs no test here, because this row of the table sets `needsTarget`.
    if (command.Agent()) command.Agent()->ChaseTargetCommand(command.target);
}

void TurnEvent_UseSkillOnSelf(const Command& command) {
    ZKSkillScriptBase* skill = command.Skill();
    if (!skill) return;
    ZKDebugTracer::Trace("\nTurnEvent - UseSkillOnSelf \nUser : {0}\nSkill : {1}", command.Name(), skill->object->name);
    skill->SkillPerfectlyPreparedWithPrimaryCheck();
}

void TurnEvent_UseSkillOnTarget(const Command& command) {
    ZKSkillScriptBase* skill = command.Skill();
    if (!skill) return;
    ZKDebugTracer::Trace("\nTurnEvent - UseSkillOnTarget\nUser : {0}\nSkill : {1}\nTarget : {2}", command.Name(),
                         skill->object->name, command.target->object->name);
    // Stands after the trace, so a refused command still shows there, and before the assignment,
    // so an ally or a structure never replaces the script's earlier target.
    if (!command.unit.IsEnemy(command.target) || command.target->IsStructure()) return;  // no aim offers them
    // The call below takes no arguments, so the aim has to be in the script's fields before it.
    skill->target = command.target;
    skill->SkillPerfectlyPreparedWithPrimaryCheck();
}

void TurnEvent_UseSkillOnGround(const Command& command) {
    ZKSkillScriptBase* skill = command.Skill();
    if (!skill) return;
    const Vector3 to = command.event.destnation;
    ZKDebugTracer::Trace("\nTurnEvent - UseSkillOnGround \nUser : {0}\nSkill : {1}\nDestination : ({2}, {3}, {4})",
                         command.Name(), skill->object->name, to.x, to.y, to.z);
    // Without this, a unit aimed at by an earlier UseSkillOnTarget would stay in the script beside
    // the new place.
    skill->target = nullptr;  // it is for the place alone
    skill->areaPos = to;
    skill->SkillPerfectlyPreparedWithPrimaryCheck();
}

void TurnEvent_UseSkillToDirection(const Command& command) {
    ZKSkillScriptBase* skill = command.Skill();
    if (!skill) return;
    const Vector3 to = command.event.direction;
    ZKDebugTracer::Trace("\nTurnEvent - UseSkillToDirection\nUser : {0}\nSkill : {1}\nDirection : ({2}, {3}, {4})",
                         command.Name(), skill->object->name, to.x, to.y, to.z);
    skill->dir = to;
    skill->SkillPerfectlyPreparedWithPrimaryCheck();
}

void TurnEvent_SkillUpButtonPressed(const Command& command) {
    const ZKSkillScriptBase* skill = command.Skill();
    if (!skill) return;
    // A skill was found, which proves that the unit has a skill component, so this one is not
    // tested again.
    command.unit.Skill()->RequestSkillUp(command.event.skill);
    ZKDebugTracer::Trace("\nTurnEvent - SkillUpButtonPressed\nUser : {0}\nSkill : {1}", command.Name(),
                         skill->object->name);
}

void TurnEvent_TownPortalButtonPressed(const Command& command) {
    ZKDebugTracer::Trace("\nTurnEvent - TownPortalButtonPressed User : {0}", command.Name());
    // While the portal buff runs, a further press ends here and does not reach the agent. A unit
    // without a buff component passes.
    if (command.unit.Buff() && command.unit.Buff()->IsBuffActive(ZKBuffDefine::TownPortalBuff)) return;
    if (command.Agent()) command.Agent()->TownPortalCommand();
}

void TurnEvent_UpgradeFeatue(const Command& command) {
    const int slot = command.event.slot, feature = command.event.feature;
    ZKDebugTracer::Trace("\nTurnEvent - TurnEvent_UpgradeFeatue\nSlot : {0} Feature : {1}", slot, feature);
    if (command.HasUpgradeSlot() && feature < FeatureInfo::MAX_TYPE)
        ZKGameWorldEvent::UpgradeFeature(&command.unit, slot, feature);
}

void TurnEvent_ResetFeature(const Command& command) {
    ZKDebugTracer::Trace("\nTurnEvent - TurnEvent_ResetFeature\nSlot : {0}", command.event.slot);
    if (command.HasUpgradeSlot()) ZKGameWorldEvent::ResetFeature(&command.unit, command.event.slot);
}

// The slot field carries the kind of ping here, not an upgrade slot. The row asks for a target, so
// a ping whose target number finds no unit does not get this far.
void TurnEvent_Ping(const Command& command) {
    constexpr int kinds = 3;
    if (command.unit.IsHero() && command.event.slot < kinds)
        ZKGameWorldEvent::Ping(&command.unit, command.target, command.event.slot);
}

// A row that gives only a name leaves `run` null, and its command is then ignored.
struct Handler {
    const char* name;  // in error lines
    void (*run)(const Command& command) = nullptr;
    bool needsTarget = false;
};
// The event code is the index, so the order of the rows is part of the command format: code 3 is
// StopMoving, code 5 AttackTarget, code 16 Ping. Taking out or moving a row would shift the codes
// after it; a command that is no longer wanted keeps its row without a function.
constexpr Handler handlers[] = {
    {"DoingNothing"},
    {"TranlateToDestination"},  // no client sends it, and it would move any unit anywhere
    {"TurnEvent_MoveToDestination :", TurnEvent_MoveToDestination},
    {"TurnEvent_StopMoving :", TurnEvent_StopMoving},
    {"AttackToDestination"},
    {"TurnEvent_AttackTarget :", TurnEvent_AttackTarget, true},
    {"UseSkillOnSelf", TurnEvent_UseSkillOnSelf},
    {"UseSkillOnTarget", TurnEvent_UseSkillOnTarget, true},
    {"UseSkillOnGround", TurnEvent_UseSkillOnGround},
    {"UseSkillToDirection", TurnEvent_UseSkillToDirection},
    {"SkillUpButtonPressed", TurnEvent_SkillUpButtonPressed},
    {"TownPortalButtonPressed", TurnEvent_TownPortalButtonPressed},
    {"ForceKill"},
    {"GameEndedDueToVote"},
    {"UpgradeFeature", TurnEvent_UpgradeFeatue},
    {"ResetFeature", TurnEvent_ResetFeature},
    {"Ping", TurnEvent_Ping, true},
};

/// The unit of that number; without one an error line of the trace builds.
ZKUnitEntity* FindUnit(int id, const char* name, const char* role) {
    ZKUnitEntity* unit = ZKEntityManager::Singleton()->GetEntityByID(id);
    if (!unit && ZKBuildOptionDefine::useDebugTracer)
        engine::Log::Error("{0} Error! - {1} is Null : {2}", name, role, id);
    return unit;
}

}  // namespace

void ZKTurnEvaluator::PerformTurnEvent(const CTCTurnData& event) {
    // With 17 rows the codes 0 to 16 pass. The size is cast to int so that the comparison stays
    // signed.
    if (event.eventCode < 0 || event.eventCode >= static_cast<int>(std::size(handlers))) return;
    const Handler& handler = handlers[event.eventCode];
    // Comes before the lookups, so an ignored command logs no missing unit.
    if (!handler.run) return;
    ZKUnitEntity* unit = FindUnit(event.sender, handler.name, "Shooter");
    if (!unit) return;
    // Other commands get null here whatever their target field holds, and no error is logged for
    // it.
    ZKUnitEntity* target = handler.needsTarget ? FindUnit(event.target, handler.name, "Target") : nullptr;
    if (target || !handler.needsTarget) handler.run({event, *unit, target});
}
