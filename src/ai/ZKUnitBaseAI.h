#pragma once

#include <array>
#include <memory>
#include <vector>

#include "ai/ZKAIBase.h"
#include "data/SkillInfo.h"
#include "engine/base/Math.h"

class ZKComponent_Pathfinder;
class ZKSkillScriptBase;
class ZKUnitEntity;
namespace engine {
class Object;
}

/// What all agents can do: find targets, attack, walk. Every unit has two: an outer one that watches over its life, and
/// below it the one of its role.
class ZKUnitBaseAI : public ZKAIBase {
public:
    /// Which lane a unit walks.
    enum RouteDirection : int { Invalid, North, South, Middle };

    /// A point of a lane. `distance` falls towards its end.
    struct ListOfPath {
        engine::Vector3 position;
        float distance = 0;
    };
    using Lane = std::vector<ListOfPath>;

    /// Stops the unit's feet one tick after its tree has ceased to ask for movement.
    struct PathfindingControlMachine {
        enum class State { Idle, Active, NotActive };

        void FollowTarget(ZKUnitEntity* target, bool isInit);
        void GoToPosition(engine::Vector3 destination, bool isInit);
        bool CalculateOut();  // true when it has stopped them

        State currentState = State::Idle;
        ZKComponent_Pathfinder* pathfinder = nullptr;
    };

    explicit ZKUnitBaseAI(ZKUnitEntity* unit);
    ~ZKUnitBaseAI() override;

    void Process() override;
    virtual void OnUnitAliveProcess();  // a new life begins
    virtual void OnStunHealed() {}      // the same life goes on
    void ForgetLastLife();              // before the next one begins
    Handlers FindHandlers(int id) const override;

    void SetUnitTree(std::unique_ptr<ZKUnitBaseAI> role) { subAITree = std::move(role); }
    ZKUnitBaseAI* GetSubTree() const { return subAITree.get(); }

    // Searches: the nearest in the order of the lists. Distances run from edge to edge.
    ZKUnitEntity* GetAll(float distance);
    ZKUnitEntity* GetHeroLast(float distance);       // champions only when there is nobody else
    ZKUnitEntity* GetStructureOnly(float distance);  // that may be struck by now
    /// The enemy that the attack button aims at. Reads the screen: for the local player's input alone. While he looks
    /// at another place, only those beside the champion.
    ZKUnitEntity* GetNearest();
    static constexpr float FewSteps = 3;                 // from a champion's reach to whoever is beside him
    static bool IsOutOfBlows(const ZKUnitEntity& unit);  // in smoke or at home, where only skills find it

    void HeroAbused(ZKUnitEntity* shooter);  // an enemy champion has hurt one of the own side nearby
    void InterruptTownPortal();
    void MovingStoppedEvent() { isMoving = false; }  // by the pathfinder: arrived, or stopped
    void AutoMovingStopInit();                       // the unit is about to be put elsewhere
    void SetCurrentPathIndex(int index) { reservedPathIndex = index; }

    static void PrecachePath();  // the lanes of the present battlefield, once
    static void ForgetPaths();   // the match is over
    static Lane CalculateDistancePrecachePath(const std::vector<engine::Object*>& points, bool reverse);

    ZKUnitEntity* unitEntity;
    PathfindingControlMachine pathfindingControlMachine;
    RouteDirection currentRouteDirection = Invalid;
    ZKUnitEntity* onTargetUnit = nullptr;  // whom it fights
    engine::Vector3 onMoveDestination;
    bool isMoving = false;
    bool sparesHeroes = true;                // it strikes a champion only when there is nobody else
    int normalAttackCount = 0;               // blows since its special skill
    bool isChampAggravation = false;         // it pursues a champion
    float champAggravationTime = 0;          // match clock
    ZKUnitEntity* abusedAllyHero = nullptr;  // the enemy champion that hurt one of the own side
    const Lane* listOfPath = nullptr;
    int reservedPathIndex = -1, currentPathIndex = -1;

    // Searching and watching.
    Result TickCheckEnemyOnSight_AllAction(BehaviourTree&);
    Result TickCheckEnemyOnAttackRange_AllAction(BehaviourTree&);
    Result TickCheckEnemyOnSight_HeroLastAction(BehaviourTree&);
    Result TickCheckEnemyOnAttackRange_HeroLastAction(BehaviourTree&);
    Result TickCheckEnemyOnSightStructureAction(BehaviourTree&);
    Result InitSetTrueWhenEnemyOnSight_HeroLastAction(BehaviourTree&);
    Result TickSetTrueWhenEnemyOnSight_HeroLastAction(BehaviourTree&);
    Result InitSetTrueWhenEnemyOnSightStructureAction(BehaviourTree&);
    Result TickSetTrueWhenEnemyOnSightStructureAction(BehaviourTree&);
    Result TickWhileEnemyNotOnAttackRange_HeroLastDecorator(BehaviourTree&);
    Result TickIsTargetAliveAction(BehaviourTree&);
    Result TickIsTargetOnAttackRangeAction(BehaviourTree&);
    Result InitSetTrueWhenTargetOnAttackRangeAction(BehaviourTree&);
    Result TickSetTrueWhenTargetOnAttackRangeAction(BehaviourTree&);
    Result TickIsTargetOnSightRangeAction(BehaviourTree&);
    Result InitSetTrueWhenTargetOutOfSightRangeAction(BehaviourTree&);
    Result TickSetTrueWhenTargetOutOfSightRangeAction(BehaviourTree&);
    Result TickSetTrueWhenTargetIsDeadAction(BehaviourTree&);

    // Fighting.
    Result InitNormalAttackAction(BehaviourTree&);
    Result TickNormalAttackAction(BehaviourTree&);
    Result TickIsSelfAttackAvailableAction(BehaviourTree&);
    Result TickSetTrueWhenSelfAttackAvailableAction(BehaviourTree&);
    Result TickSetTrueWhenSelfAttackNotAvailableAction(BehaviourTree&);
    Result TickIsNearHeroAbusedAction(BehaviourTree&);
    Result TickSetTrueWhenNearHeroBeenAbusedAction(BehaviourTree&);
    Result TickWhileHeroNotAbusedDecorator(BehaviourTree&);
    Result TickSetAbusingHeroAsTargetAction(BehaviourTree&);
    Result TickFinishHelpingHeroAction(BehaviourTree&);

    // Living.
    Result TickIsGameActiveAction(BehaviourTree&) { return Success; }
    Result TickWhileGameActiveDecorator(BehaviourTree&) { return Running; }
    Result TickSuperCheckerAction(BehaviourTree&) { return Success; }
    Result TickIsUnitAliveAction(BehaviourTree&);
    Result TickIsUnitActiveAction(BehaviourTree&);
    Result TickIsUnitAliveAndActiveAction(BehaviourTree&);
    Result TickSetFalseWhenAliveAction(BehaviourTree&);
    Result TickSetFalseWhenNotAliveAction(BehaviourTree&);
    Result TickSetFalseWhenActiveAction(BehaviourTree&);
    Result TickSetFalseWhenNotActiveAction(BehaviourTree&);
    Result TickSetFalseWhenAliveAndActiveAction(BehaviourTree&);
    Result TickSetFalseWhenNotAliveOrNotActiveAction(BehaviourTree&);
    Result TickIsOnStunAction(BehaviourTree&);
    Result TickWaitForStunToHealAction(BehaviourTree&);
    Result TickOnNotStunnedDecorator(BehaviourTree&);
    Result TickOnUnitAliveProcessAction(BehaviourTree&);
    Result InitProcessUnitTreeAction(BehaviourTree&);
    Result TickProcessUnitTreeAction(BehaviourTree&);
    Result TickSetTrueWhenSpecialSkillIsNotInProcessAction(BehaviourTree&);
    Result TickSetTrueWhenSpecialSkillIsInProcessAction(BehaviourTree&);
    Result TickPlayAnimAction(BehaviourTree& sender);
    Result TickUseTownPortalAction(BehaviourTree&);
    Result TickIsCurrentUnitCloseToBaseAction(BehaviourTree&);

    // Walking.
    Result InitChaseTargetAction(BehaviourTree&);
    Result TickChaseTargetAction(BehaviourTree&);
    Result InitMoveToDestinationAction(BehaviourTree&);
    Result TickMoveToDestinationAction(BehaviourTree&);
    Result TickPathIndexToZeroAction(BehaviourTree&);
    Result TickIsOnFinalPathAction(BehaviourTree&);
    Result TickSetTrueWhenOnFinalPathAction(BehaviourTree&);
    Result TickSetNextPathToFastestPathAction(BehaviourTree&);
    Result TickSetNextPathAction(BehaviourTree&);
    Result TickIncrementPathIndexAction(BehaviourTree&);

protected:
    bool WalksLane() const;  // and not to any other place
    float SenseRange() const;
    bool IsSilenced() const;
    bool IsStunned() const;
    void PlayClip(std::string_view clip) const;
    void PlayRun() const;
    void PlayStand() const;
    void EndRun() const;
    void StartTownPortal() const;
    void BeginMove();
    engine::Vector3 HomePoint() const;  // where the own champions come to the field
    void Aim(ZKSkillScriptBase& skill, ZKUnitEntity& victim) const;
    ZKUnitEntity* GetHero(float distance) const;  // the nearest enemy champion that is seen
    /// Whether an enemy is worth going to now; nobody else counts in searches.
    virtual bool Dares(const ZKUnitEntity&) const { return true; }

private:
    template <class Allowed>
    ZKUnitEntity* Nearest(const std::vector<ZKUnitEntity*>& units, float distance, float& nearest,
                          Allowed allowed) const;
    bool IsAvailableMonsterSkill();
    bool IsAvailableNeutralSkill();
    bool HasCome(SkillInfo::Occasion usual);
    void BeginAggro(bool again);
    void EndAggro();
    const ListOfPath* LaneEnd() const;
    float ToLaneEnd() const;  // squared
    Result Found(ZKUnitEntity* unit, Result otherwise);
    static bool IsDue(int& counter);

    std::unique_ptr<ZKUnitBaseAI> subAITree;  // the role's agent
    int rangeCheckUpdateCounter = 0, targetAttackRangeCheckCounter = 0, targetSightRangeCheckCounter = 0;
    bool skillAttackBoolean = false, normalAttackingBoolean = false;  // what the present attack is
};
