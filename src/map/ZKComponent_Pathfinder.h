#pragma once

#include <vector>

#include "data/ZKPointInt2.h"
#include "sim/ZKComponentBase.h"

/// Walks a unit along a path of tiles, to a point or after another unit.
class ZKComponent_Pathfinder : public ZKComponentBase {
public:
    static constexpr int MAX_POINTS = 300;

    enum class Task { Invalid, GoToDestination, FollowTarget };

    ZKComponent_Pathfinder();
    void SetType() override { type = PATHFINDING; }
    void UpdateStep(float fixedTime) override;
    void Reset() override { currentTask = Task::Invalid; }

    void SetGoToDestination(engine::Vector3 destination);
    void SetChaseTarget(ZKUnitEntity* target);
    void Stop();
    /// While something drives the unit, as fear does, a pause doesn't hold it and its last order waits. Called in
    /// pairs.
    void SetForced(bool forced);
    bool IsForced() const { return forcedBy > 0; }
    void GoForced(engine::Vector3 destination);
    void ChaseForced(ZKUnitEntity* target);
    bool IsGoToDestination() const { return currentTask == Task::GoToDestination; }
    bool IsFollowTarget() const { return currentTask == Task::FollowTarget; }

    void SaveDestinationTile();
    void SaveTargetTile();
    bool IsTargetMovedFromOriginalPosition() const;
    void CalculateAStarPathOnlyLand();
    void CalculateAStarPathWithNextBlockedPoint();
    void CalculateAStarPathAroundAll();
    void SetAStarIndexToOne() { astarIndex = 1; }
    void TurnOffUnitTile();
    void TurnOnUnitTile();
    void ResetUnitTile();
    bool IsNowAtDestinationTile() const;
    bool IsNextTileDestinationTile() const;
    bool IsNextTileBlockedByUnit() const;
    void MoveWithPath();
    bool SetTrueWhenAtNextTile() const;

    void InitActualMoveToDirection();
    void MoveWithLastPath() { InitActualMoveToDirection(); }
    void ReserveNextTile();
    void ResetReserveNextTile();

    void OnDrawGizmos() const;  // the path, for developers

    int step = 0;  // 0 plan, 2 follow, 99 arrived
    Task currentTask = Task::Invalid;
    ZKUnitEntity* target = nullptr;
    engine::Vector3 destination;
    engine::Vector3 sharedDestination;  // of the present plan
    ZKUnitEntity* sharedTarget = nullptr;
    bool isTileReserved = false;
    ZKPointInt2 reservedTileValue;
    bool isUnitTileOff = true;  // the footprint is off the grid
    ZKPointInt2 savedDestinationTile;
    int astarIndex = -1;                                // the point it walks to
    int totalAStarCount = -1;                           // points in the path
    std::vector<ZKPointInt2> savedAStarPointList;       // start first
    std::vector<engine::Vector3> savedAStarVectorList;  // their centres
    int forcedBy = 0;                                   // how many drive the unit
    Task waitingTask = Task::Invalid;                   // of the order that waits
    engine::Vector3 waitingDestination;
    ZKUnitEntity* waitingTarget = nullptr;
    bool isPathCut = false;  // the way goes on behind the path: it is planned again there
    bool isDetour = false;   // the path leads around others
    int detours = 0;         // around others, since it last came nearer to its destination
    float nearest = 0;       // distance then
    int orderAge = 1000;     // steps since it was last sent to a point
    bool isSteered = false;  // a held stick sends it on turn by turn

private:
    void Plan();
    void Avoid();
    bool PassesOthers() const;
    bool IsHeldUp();
    bool IsOnTakenTile() const;
    bool IsAtEdgeOfGiant() const;
    const ZKUnitEntity* GiantOn(ZKPointInt2 tile) const;
    void Advance();
    void Arrive();
    void Search(int layers);
    void SearchWithoutSelf(int layers);
    ZKPointInt2 TileOfUnit() const;
    ZKPointInt2 TileAhead() const;
    ZKPointInt2 TileItFaces() const;
    engine::Vector3 Point(int index) const { return savedAStarVectorList[static_cast<size_t>(index)]; }
    bool HasPath() const;
    void TellMovingStopped();
};
