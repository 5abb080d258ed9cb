#pragma once

#include <functional>

#include "ai/ZKUnitBaseAI.h"

/// Carries out what the champion's player commands. The latest command before a tick wins.
///
/// An order comes as `newCommand`, and the behaviour tree takes it up as `currentActiveCommand`. What the champion was
/// about when a skill had to come nearer waits in `preservedCommand`, and comes back as a new one after the skill.
class ZKPlayerControlAI : public ZKUnitBaseAI {
public:
    enum class Command { Invalid, Move, ChaseTarget, GoToSkillArea, ChaseSkillTarget, TownPortal };
    using OnSkillRange = std::function<void()>;  // a skill is in range now

    explicit ZKPlayerControlAI(ZKUnitEntity* unit);
    Handlers FindHandlers(int id) const override;
    void OnUnitAliveProcess() override;
    void OnStunHealed() override { isNewLife = false; }

    void MoveCommand(engine::Vector3 destination);
    void MoveCommand(float x, float y, float z) { MoveCommand({x, y, z}); }
    void StopCommand();  // a move that hasn't begun is dropped too
    void ChaseTargetCommand(ZKUnitEntity* target);
    void TownPortalCommand() { newCommand = Command::TownPortal; }
    // Orders of skills: come into range, then call back.
    void SkillAreaCommand(engine::Vector3 destination, float range, OnSkillRange callback);
    void SkillChaseCommand(ZKUnitEntity* target, float range, OnSkillRange callback);
    void PushCurrentCommand();  // goes on with it afterwards
    // Skills that begin on the spot.
    void FightOn(ZKUnitEntity* target);  // attacks whom the skill is used on, unless he is walking
    void WalkOnLater();                  // the skill is about to stop his feet

    Command LatestCommand() const;
    static bool IsForSkill(Command command) {
        return command == Command::GoToSkillArea || command == Command::ChaseSkillTarget;
    }
    bool ComesForSkill() const { return IsForSkill(currentActiveCommand); }

    // The latest values that came with a command of their kind.
    engine::Vector3 commandDesValue;
    ZKUnitEntity* commandTargetValue = nullptr;
    float commandFloatValue = -1;
    OnSkillRange commandSkillDelegate;
    engine::Vector3 walkDestination;  // of the latest move

    Command preservedCommand = Command::Invalid;      // to go on with after a skill
    Command newCommand = Command::Invalid;            // not taken up yet
    Command currentActiveCommand = Command::Invalid;  // being carried out
    float skillRange = 0;
    OnSkillRange skillDelegate;
    ZKUnitEntity* lostInSmoke = nullptr;  // whom he was attacking

    Result TickIsNewCommandAcquiredAction(BehaviourTree&);
    Result TickSetTrueWhenNewCommandReceiveAction(BehaviourTree&);
    Result TickApplyNewCommandAction(BehaviourTree&);
    Result TickIsCommandMoveAction(BehaviourTree&);
    Result TickIsCommandChaseTargetToAttackAction(BehaviourTree&) {
        return SuccessIf(currentActiveCommand == Command::ChaseTarget);
    }
    Result TickIsCommandSkillAreaMoveAction(BehaviourTree&) {
        return SuccessIf(currentActiveCommand == Command::GoToSkillArea);
    }
    Result TickIsCommandSkillChaseAction(BehaviourTree&) {
        return SuccessIf(currentActiveCommand == Command::ChaseSkillTarget);
    }
    Result TickIsCommandTownPortalAction(BehaviourTree&) {
        return SuccessIf(currentActiveCommand == Command::TownPortal);
    }
    Result TickIsTargetEnemyAction(BehaviourTree&);
    Result TickIsTargetAliveAction(BehaviourTree&);
    Result TickSetTrueWhenTargetIsDeadAction(BehaviourTree&);
    Result TickSetIndicatorOnTargetAction(BehaviourTree&);
    Result TickIsAreaSkillOnRangeAction(BehaviourTree&);
    Result TickSetTrueWhenAreaSkillOnRangeAction(BehaviourTree&);
    Result TickIsTargetSkillOnRangeAction(BehaviourTree&);
    Result TickSetTrueWhenTargetSkillOnRangeAction(BehaviourTree&);
    Result TickReportBackSkillOnRangeAction(BehaviourTree&);
    Result TickCleanCommandAction(BehaviourTree&);

private:
    bool IsAreaInRange() const;
    bool IsTargetInRange() const;
    void SelectTarget() const;
    void LeaveFight() const;
    void FightOnAfterSmoke();

    bool isNewLife;         // what was ordered before it is forgotten
    bool isHalted = false;  // on his way to where he can use a skill
};
