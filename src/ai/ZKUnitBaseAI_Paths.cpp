// How a unit walks: to a place, and along its lane.

#include <algorithm>

#include "ai/ZKUnitBaseAI.h"
#include "combat/ZKComponent_Buff.h"
#include "data/GameTerms.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/scene/Clips.h"
#include "map/ZKComponent_Pathfinder.h"
#include "map/ZKPassageManager.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/ZKComponent_Animation.h"

using engine::Vector3;
using Result = ZKAIBase::Result;

// Movement -----------------------------------------------------------------------------------------------------------

void ZKUnitBaseAI::PathfindingControlMachine::FollowTarget(ZKUnitEntity* target, bool isInit) {
    // Only the first call hands the target to the pathfinder. Later ones, with isInit false, just
    // renew the request for this tick.
    if (isInit && pathfinder) pathfinder->SetChaseTarget(target);
    currentState = State::Active;
}

void ZKUnitBaseAI::PathfindingControlMachine::GoToPosition(Vector3 destination, bool isInit) {
    if (isInit && pathfinder) pathfinder->SetGoToDestination(destination);
    currentState = State::Active;
}

// Each call lowers the state by one step: Active becomes NotActive, NotActive becomes Idle. A
// request in every tick lifts it back to Active in between, so nothing stops. In the first tick
// without one it is still NotActive here, and the feet are halted once; from Idle nothing happens.
bool ZKUnitBaseAI::PathfindingControlMachine::CalculateOut() {
    const bool stops = currentState == State::NotActive && pathfinder;
    if (stops) pathfinder->Stop();
    currentState = currentState == State::Active ? State::NotActive : State::Idle;
    return stops && !pathfinder->IsGoToDestination() && !pathfinder->IsFollowTarget();  // fear drives it on
}

void ZKUnitBaseAI::AutoMovingStopInit() {
    // As its own target the unit is on its own side, so ZKPlayerControlAI::TickIsTargetEnemyAction
    // doesn't take it for an enemy. The old target is forgotten with it.
    onTargetUnit = unitEntity;
    isMoving = false;
}

void ZKUnitBaseAI::PlayRun() const {
    const std::string_view own = unitEntity->Buff()->LookOfWalk().clip;
    // A buff may bring its own clip for walking. That one is put on layer 0 first, and unless it
    // is "Run" itself, PlayClip ends no blows for it.
    if (own.empty()) return PlayClip("Run");
    engine::Clips* clips = ClipsOf(unitEntity);
    if (engine::ClipState* state = clips ? clips->State(own) : nullptr) state->layer = 0;
    PlayClip(own);
}

void ZKUnitBaseAI::BeginMove() {
    pathfindingControlMachine.GoToPosition(onMoveDestination, true);
    // Set after the pathfinder has its goal: a MovingStoppedEvent for the previous walk, should it
    // come during that call, can't end the new one.
    isMoving = true;
    PlayRun();
}

Result ZKUnitBaseAI::InitMoveToDestinationAction(BehaviourTree&) {
    BeginMove();
    // Setting out breaks off a town portal. BeginMove alone doesn't.
    InterruptTownPortal();
    return Success;
}

Result ZKUnitBaseAI::TickMoveToDestinationAction(BehaviourTree&) {
    if (isMoving) {
        // Keeps the control machine Active; without it CalculateOut would stop the feet in
        // mid-walk. A changed onMoveDestination doesn't reach the pathfinder from here, only
        // through BeginMove.
        pathfindingControlMachine.GoToPosition(onMoveDestination, false);
        return Running;
    }
    PlayStand();
    return Success;
}

void ZKUnitBaseAI::PlayStand() const {
    if (!unitEntity->Buff()->LookOfWalk().goesOn) PlayClip("Idle");
}

/// Halted feet don't run on the spot. A blow or a stance that has begun meanwhile takes the run's place by itself.
void ZKUnitBaseAI::EndRun() const {
    engine::Clips* clips = unitEntity->AnimComponent() ? unitEntity->AnimComponent()->selfAnimation.Get() : nullptr;
    const engine::ClipState* run = clips ? clips->State("Run") : nullptr;
    // A run that is already fading out has fadeTo 0 and is left alone, so that standing doesn't
    // cut into the clip that replaces it.
    if (run && run->enabled && run->fadeTo > 0) PlayStand();
}

// Lanes --------------------------------------------------------------------------------------------------------------

namespace {

/// The lanes of the present battlefield, in both directions. Blue walks from left to right.
struct Lanes {
    ZKUnitBaseAI::Lane upperLeftToRightPath, upperRightToLeftPath, bottomLeftToRightPath, bottomRightToLeftPath;
};
engine::Single<Lanes> lanes;

}  // namespace

ZKUnitBaseAI::Lane ZKUnitBaseAI::CalculateDistancePrecachePath(const std::vector<engine::Object*>& points,
                                                               bool reverse) {
    Lane lane;
    for (const engine::Object* point : points)
        lane.push_back({point->Position(), 0});
    if (reverse) std::reverse(lane.begin(), lane.end());
    // Sums up the squared distances from the first point, then mirrors the sums so that they fall
    // towards the end. Points at 0, 10 and 20 give 0, 100 and 400, summed 0, 100 and 500, mirrored
    // 500, 100 and 0. With an odd count the middle point keeps its sum.
    float total = 0;
    for (ListOfPath& point : lane) {
        total += (lane.front().position - point.position).SqrLength();
        point.distance = total;
    }
    for (size_t i = 0; i < lane.size() / 2; ++i)
        std::swap(lane[i].distance, lane[lane.size() - 1 - i].distance);
    return lane;
}

void ZKUnitBaseAI::PrecachePath() {
    if (ZKPassageManager::isPathSearched()) return;
    const ZKPassageManager* manager = ZKPassageManager::Singleton();
    // The mark isn't set yet, so the next new life tries again.
    if (!manager) return engine::Log::Debug("PassageManager가 없습니다. 중요한 경로가 다 거기있는데....");
    const auto tagged = [manager](std::string_view tag) {
        std::vector<engine::Object*> points;
        // Points tagged "SinglePassage" belong to both lanes. The order of the children is the
        // order of the lane, from left to right.
        for (engine::Object* child : manager->object->Children())
            if (child->Tag() == "SinglePassage" || child->Tag() == tag) points.push_back(child);
        return points;
    };
    const auto upper = tagged("UpperPassage"), bottom = tagged("BottomPassage");
    ZKPassageManager::isPathSearched() = true;
    lanes->upperLeftToRightPath = CalculateDistancePrecachePath(upper, false);
    lanes->upperRightToLeftPath = CalculateDistancePrecachePath(upper, true);
    lanes->bottomLeftToRightPath = CalculateDistancePrecachePath(bottom, false);
    lanes->bottomRightToLeftPath = CalculateDistancePrecachePath(bottom, true);
}

// The roles' listOfPath pointers lead into these lanes. They are emptied in place, and LaneEnd
// then answers null for them.
void ZKUnitBaseAI::ForgetPaths() {
    *lanes = {};
    ZKPassageManager::isPathSearched() = false;
}

void ZKUnitBaseAI::OnUnitAliveProcess() {
    // A role has no agent below it, so its own call of this base method ends here. The rest is
    // done by the outer agent, which writes into the role.
    if (!subAITree) return;
    ZKUnitBaseAI& role = *subAITree;
    role.OnUnitAliveProcess();
    PrecachePath();
    const GameTerms::Team force = unitEntity->ForceCode();
    const bool isBlue = force == GameTerms::Blue;
    if (isBlue || force == GameTerms::Red) {
        // With any other direction, or a force that is neither blue nor red, listOfPath stays as
        // it was.
        if (role.currentRouteDirection == North)
            role.listOfPath = isBlue ? &lanes->upperLeftToRightPath : &lanes->upperRightToLeftPath;
        if (role.currentRouteDirection == South)
            role.listOfPath = isBlue ? &lanes->bottomLeftToRightPath : &lanes->bottomRightToLeftPath;
    }
    role.currentPathIndex = 1;  // the lane begins at 0
}

const ZKUnitBaseAI::ListOfPath* ZKUnitBaseAI::LaneEnd() const {
    return listOfPath && !listOfPath->empty() ? &listOfPath->back() : nullptr;
}

// Needs a lane: callers check LaneEnd first.
float ZKUnitBaseAI::ToLaneEnd() const {
    return (LaneEnd()->position - unitEntity->Position()).SqrLength();
}

Result ZKUnitBaseAI::TickPathIndexToZeroAction(BehaviourTree&) {
    // A reserved index is used up by one call. With 3 reserved, this gives 3, and 1 the next time.
    currentPathIndex = reservedPathIndex == -1 ? 1 : std::exchange(reservedPathIndex, -1);
    return Success;
}

Result ZKUnitBaseAI::TickIsOnFinalPathAction(BehaviourTree&) {
    // The index has to pass the last point: in a lane of five, 4 is still being walked to and 5 is
    // the end. A unit without a lane counts as being there.
    return SuccessIf(!LaneEnd() || currentPathIndex >= static_cast<int>(listOfPath->size()));
}
Result ZKUnitBaseAI::TickSetTrueWhenOnFinalPathAction(BehaviourTree&) {
    return SuccessWhen(!LaneEnd() || currentPathIndex >= static_cast<int>(listOfPath->size()));
}

Result ZKUnitBaseAI::TickSetNextPathToFastestPathAction(BehaviourTree&) {
    if (!LaneEnd()) return Success;
    const float own = ToLaneEnd();
    // Takes the first point that lies nearer to the lane's end than the unit does.
    // currentPathIndex isn't touched, and when no point is nearer the destination stays.
    for (const ListOfPath& point : *listOfPath) {
        if ((LaneEnd()->position - point.position).SqrLength() >= own) continue;
        onMoveDestination = point.position;
        break;
    }
    return Success;
}

Result ZKUnitBaseAI::TickSetNextPathAction(BehaviourTree&) {
    if (!LaneEnd() || currentPathIndex < 0 || currentPathIndex >= static_cast<int>(listOfPath->size())) return Success;
    const float own = ToLaneEnd();
    const auto begin = listOfPath->begin() + currentPathIndex;
    // Skips points already passed, but never goes back before the current index. In the lane 500,
    // 100, 0 from above, a unit at 12 is 64 from the end, squared, so index 1 is skipped for 2. If
    // nothing is found, the current point is aimed at again.
    const auto next = std::find_if(begin, listOfPath->end(), [own](const ListOfPath& p) { return p.distance < own; });
    if (next != listOfPath->end()) currentPathIndex = static_cast<int>(next - listOfPath->begin());
    onMoveDestination = (*listOfPath)[static_cast<size_t>(currentPathIndex)].position;
    return Success;
}

bool ZKUnitBaseAI::WalksLane() const {
    // The exact comparison works because TickSetNextPathAction copies the destination from this
    // very point.
    return LaneEnd() && currentPathIndex >= 0 && currentPathIndex < static_cast<int>(listOfPath->size()) &&
           (*listOfPath)[static_cast<size_t>(currentPathIndex)].position == onMoveDestination;
}

/// A unit that was held up still has the point before it: past the last one it would stand for good, wherever it is.
Result ZKUnitBaseAI::TickIncrementPathIndexAction(BehaviourTree&) {
    constexpr float near = 6;  // lanes end below a citadel, in a crowd
    // One point at most for each call. Past the last one, the index equals the lane's size and
    // TickIsOnFinalPathAction succeeds.
    if (engine::Distance(unitEntity->Position(), onMoveDestination) < near) ++currentPathIndex;
    return Success;
}
