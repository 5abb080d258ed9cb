/*
 * Leads a unit along a path of tiles, to a point or after another unit. An order stores its goal
 * and returns to PlanStep; UpdateStep then plans a path, follows it point by point, turns aside
 * for whoever stands in front, and finishes in ArrivedStep. Search copies each path out of
 * ZKAStar, whose result the next search overwrites. The unit's footprint is taken off the grid for
 * the walk and put back when it arrives or stops alive. While a forced move holds, ordinary orders
 * go into the waiting fields and are taken up afterwards.
 */
#include "map/ZKComponent_Pathfinder.h"

#include <cstdlib>
#include <limits>
#include <utility>

#include "ai/ZKComponent_AI.h"
#include "ai/ZKPlayerControlAI.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "data/ZKBasisBuffDefine.h"
#include "data/ZKUtility.h"
#include "engine/base/Log.h"
#include "engine/draw/Line.h"
#include "map/ZKAStar.h"
#include "map/ZKComponent_MoveControl.h"
#include "map/ZKComponent_SelfTileUpdator.h"
#include "map/ZKTileMapManager.h"
#include "sim/ZKUnitEntity.h"

using engine::Vector3;

namespace {

constexpr int PlanStep = 0, FollowStep = 2, ArrivedStep = 99;
constexpr float ReachedSqr = 0.04f;     // closer than 0.2
constexpr float SameTileSqr = 0.5625f;  // closer than a tile's edge
constexpr int AvoidReach = 2;           // tiles around the walker where others are obstacles
constexpr int MostDetours = 4;          // without coming nearer
constexpr int SteeredSteps = 12;        // at most, from one order of a held stick to the next: two turns

ZKPointInt2 TileOf(Vector3 position) {
    ZKPointInt2 tile;
    ZKTileLayer::GetTileIndexByRealPos(position, tile);
    return tile;
}

// A square of 5 by 5 tiles, less at the rim of the grid. The bounds are checked before the cast,
// since a negative index would turn into a huge one.
template <class Call>
void ForTilesAround(ZKPointInt2 center, Call call) {
    for (int x = center.x - AvoidReach; x <= center.x + AvoidReach; ++x)
        for (int y = center.y - AvoidReach; y <= center.y + AvoidReach; ++y)
            if (ZKTileLayer::ValidTile_X(x) && ZKTileLayer::ValidTile_Y(y))
                call(static_cast<size_t>(x), static_cast<size_t>(y));
}

}  // namespace

// Both lists have their full length from the start, because Search writes by index. Entries from
// totalAStarCount on are left over from older paths.
ZKComponent_Pathfinder::ZKComponent_Pathfinder() : savedAStarPointList(MAX_POINTS), savedAStarVectorList(MAX_POINTS) {}

// Orders -------------------------------------------------------------------------------------------------------------

void ZKComponent_Pathfinder::SetForced(bool forced) {
    // Forced moves may overlap, so they are counted: of the counts 1, 2, 1, 0 only the first 1
    // puts the current order aside, and only the 0 takes it up again.
    forcedBy += forced ? 1 : -1;
    if (forcedBy != (forced ? 1 : 0)) return;
    if (forced) {
        // Goal and target are put aside too, since the forced order overwrites them.
        waitingTask = std::exchange(currentTask, Task::Invalid);
        waitingDestination = destination;
        waitingTarget = target;
    } else if (waitingTask == Task::GoToDestination && unitEntity->IsAlive()) {
        SetGoToDestination(waitingDestination);
    } else if (waitingTask == Task::FollowTarget && unitEntity->IsAlive()) {
        SetChaseTarget(waitingTarget);
    } else {
        Stop();
    }
}

void ZKComponent_Pathfinder::SetGoToDestination(Vector3 point) {
    if (!IsForced()) return GoForced(point);
    // The latest order replaces the one that waits; the forced walk goes on untouched.
    waitingTask = Task::GoToDestination;
    waitingDestination = point;
}

void ZKComponent_Pathfinder::GoForced(Vector3 point) {
    // Has to be read before the age is reset. Orders 12 steps apart or less count as steering; the
    // first after a longer gap does not.
    isSteered = orderAge <= SteeredSteps;
    orderAge = 0;
    destination = point;
    step = PlanStep;
    currentTask = Task::GoToDestination;
    ResetReserveNextTile();
}

void ZKComponent_Pathfinder::SetChaseTarget(ZKUnitEntity* unit) {
    // Without a unit the present order simply goes on.
    if (!unit) return;
    if (!IsForced()) return ChaseForced(unit);
    waitingTask = Task::FollowTarget;
    waitingTarget = unit;
}

void ZKComponent_Pathfinder::ChaseForced(ZKUnitEntity* unit) {
    target = unit;
    step = PlanStep;
    currentTask = Task::FollowTarget;
    ResetReserveNextTile();
}

void ZKComponent_Pathfinder::Stop() {
    // Only the waiting order is dropped: a forced walk cannot be stopped from here.
    if (IsForced()) {
        waitingTask = Task::Invalid;
        return;
    }
    ResetReserveNextTile();
    ResetUnitTile();
    TellMovingStopped();
    unitEntity->MoveControl()->Stop();
    step = PlanStep;
    currentTask = Task::Invalid;
}

// Walking ------------------------------------------------------------------------------------------------------------

void ZKComponent_Pathfinder::UpdateStep(float) {
    ++orderAge;
    if (currentTask == Task::Invalid) return;
    const bool chases = currentTask == Task::FollowTarget;
    if (step == PlanStep) {
        if (chases) {
            // The walk uses its own copy of the goal, which changes only when a new order brings
            // it back to PlanStep.
            sharedTarget = target;
            SaveTargetTile();
        } else {
            sharedDestination = destination;
            SaveDestinationTile();
        }
        Plan();
        TurnOffUnitTile();
        detours = 0;
        // With infinity the first detour counts as progress and sets the distance that later ones
        // are measured against.
        nearest = std::numeric_limits<float>::infinity();
        // Following begins in the same update, so no step is lost on planning.
        step = FollowStep;
    }
    if (step == FollowStep) {
        // A chase is planned anew only when the target has changed its tile, not for each small
        // move.
        if (chases && IsTargetMovedFromOriginalPosition()) {
            SaveTargetTile();
            Plan();
        }
        // A chase ends by distance to the path's last point, a walk to a point once that point has
        // been passed.
        bool arrived = chases ? IsNextTileDestinationTile() : IsNowAtDestinationTile();
        // The end of a cut path is not the goal, so the next stretch is planned from here.
        if (arrived && isPathCut) {
            Plan();
            arrived = false;
        }
        arrived = arrived || IsAtEdgeOfGiant();
        if (arrived) step = ArrivedStep;
        // A chaser that has arrived takes no further step. A walk to a point goes through both
        // once more before Arrive stops it in this same update.
        if (!arrived || !chases) {
            Avoid();
            Advance();
        }
    }
    if (step == ArrivedStep) Arrive();
}

/// Around buildings, unless it passes through everything, from the first step on: who turns aside only where he bumps
/// into one heads for it again, and so back, with every new order of a held stick.
void ZKComponent_Pathfinder::Plan() {
    const auto isBuilt = [](ZKPointInt2 tile) {
        return ZKTileUtil::GetTileValue(ZKTileMapManager::LAYER_STRUCTURE, tile);
    };
    const bool chasesBuilding = currentTask == Task::FollowTarget && isBuilt(savedDestinationTile);
    // Structures are left out of the search if the target or the unit itself stands on one: their
    // tiles would close the way in or out.
    if (PassesOthers() || chasesBuilding || isBuilt(TileOfUnit()))
        CalculateAStarPathOnlyLand();
    else
        SearchWithoutSelf(ZKTileMapManager::LAYER_TERRAIN_WALL | ZKTileMapManager::LAYER_STRUCTURE);
    // Point 0 is the tile that the unit stands on, so it heads for the next one.
    SetAStarIndexToOne();
    isDetour = false;
}

bool ZKComponent_Pathfinder::PassesOthers() const {
    return unitEntity->BasisBuff() && unitEntity->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::AvoidColliding);
}

void ZKComponent_Pathfinder::Avoid() {
    // A giant in front is not walked around; IsAtEdgeOfGiant decides where to halt.
    if (PassesOthers() || !IsNextTileBlockedByUnit() || GiantOn(TileItFaces())) return;
    if (IsOnTakenTile()) {  // from here every way around others is closed: straight out
        // Plan clears isDetour, so this happens once and the following steps keep to the new path.
        if (isDetour) Plan();
        return;
    }
    isDetour = true;
    // Who only minds what is near may walk to and fro between two groups for ever: in the end it looks further.
    if (IsHeldUp())
        CalculateAStarPathAroundAll();
    else
        CalculateAStarPathWithNextBlockedPoint();
    SetAStarIndexToOne();
}

// The footprint is a diamond: scale 1 covers the centre alone, scale 2 also its four direct
// neighbours, 5 tiles in all.
static bool Covers(const ZKUnitEntity& unit, ZKPointInt2 tile) {
    const ZKPointInt2 center = unit.SelfTileUpdator()->GetCurrentTile();
    return std::abs(tile.x - center.x) + std::abs(tile.y - center.y) < unit.tileModelScale;
}

/// The large enemy of a champion who stands on the tile, and on where the path leads. Whoever steers with the stick
/// means to get past him.
const ZKUnitEntity* ZKComponent_Pathfinder::GiantOn(ZKPointInt2 tile) const {
    const bool isPassing = isSteered && currentTask == Task::GoToDestination;
    // The look at the grid comes before the enemy lists, which are searched only if some unit's
    // footprint is on the tile.
    if (!unitEntity->IsHero() || isPassing || !ZKTileUtil::GetTileValue(ZKTileMapManager::LAYER_UNIT, tile))
        return nullptr;
    for (const auto& side : unitEntity->GetEnemyList())
        for (const ZKUnitEntity* unit : side)
            if (unit->tileModelScale > 1 && !unit->IsStructure() && unit->SelfTileUpdator()->isMarkAsBlockOn &&
                Covers(*unit, tile) && Covers(*unit, savedDestinationTile))
                return unit;
    return nullptr;
}

/// No champion steps into a giant to stand there. He goes on as far as his blow, or the skill that he comes for, needs.
bool ZKComponent_Pathfinder::IsAtEdgeOfGiant() const {
    constexpr float stride = 0.25f;
    const ZKPlayerControlAI* agent = unitEntity->PlayerAgent();
    // The index is checked first, because behind the path's end lie points of older paths.
    if (astarIndex >= totalAStarCount || PassesOthers() || (agent && agent->ComesForSkill())) return false;
    const Vector3 position = unitEntity->Position();
    // Looks a quarter of a unit ahead along the path, so the halt comes before the edge is
    // crossed.
    const ZKUnitEntity* giant = GiantOn(TileOf(position + (Point(astarIndex) - position).Normalized() * stride));
    // Whoever already stands inside the giant is not held there.
    if (!giant || Covers(*giant, TileOfUnit())) return false;
    // A chaser goes on into the giant until its attack reaches; a walk to a point halts at the
    // edge.
    return currentTask != Task::FollowTarget ||
           ZKUtility::CheckTargetIsInRange(unitEntity, sharedTarget, unitEntity->AttackRange());
}

/// Only others' footprints count: a unit's own is off the grid while it walks.
bool ZKComponent_Pathfinder::IsOnTakenTile() const {
    return ZKTileUtil::GetTileValue(ZKTileMapManager::LAYER_UNIT | ZKTileMapManager::LAYER_STRUCTURE, TileOfUnit());
}

/// Counts detours; one that has brought the unit a tile nearer to where it goes begins the count anew.
bool ZKComponent_Pathfinder::IsHeldUp() {
    // After the first detour, five more without progress bring the count to 5, and the next call
    // answers true. From then on only a new PlanStep resets it.
    if (detours > MostDetours) return true;  // for the rest of the way
    Vector3 goal;
    ZKTileLayer::GetCenterOfTile(savedDestinationTile, goal);
    const float distance = engine::Distance(goal, unitEntity->Position());
    ++detours;
    if (distance < nearest - ZKTileLayer::SINGLE_TILE_SIZE) {
        nearest = distance;
        detours = 0;
    }
    return false;
}

void ZKComponent_Pathfinder::Advance() {
    MoveWithPath();
    if (!SetTrueWhenAtNextTile()) return;
    // The index may go one past the last point, which is how IsNowAtDestinationTile sees that the
    // point was reached. A full list has no index left for that.
    if (astarIndex < MAX_POINTS - 1)
        ++astarIndex;
    else
        Plan();  // the path has no more room, so the way may go on
}

void ZKComponent_Pathfinder::Arrive() {
    if (unitEntity->IsAlive()) TurnOnUnitTile();  // the dead leave no footprint
    // Cleared before the agent is told, so that an order given during the event is kept for the
    // next update.
    currentTask = Task::Invalid;
    TellMovingStopped();
    unitEntity->MoveControl()->Stop();
}

void ZKComponent_Pathfinder::TellMovingStopped() {
    if (IsForced()) return;  // the agent's own way goes on afterwards
    ZKUnitBaseAI* agent = unitEntity->AI() ? unitEntity->AI()->UnitAI() : nullptr;
    if (agent) agent->MovingStoppedEvent();
}

void ZKComponent_Pathfinder::MoveWithPath() {
    ZKComponent_MoveControl* control = unitEntity->MoveControl();
    // A paused control would drop the Move below.
    if (IsForced()) control->Pause(false);  // for this step
    if (astarIndex < totalAStarCount)
        control->Move(Point(astarIndex) - unitEntity->Position());
    else if (control->CurrentStatus() == ZKComponent_MoveControl::Status::Move)
        control->Stop();  // hemmed in: what stands behind the path's end belongs to an older one
}

void ZKComponent_Pathfinder::InitActualMoveToDirection() {
    // Straight at the destination, without regard to the path.
    unitEntity->MoveControl()->Move(sharedDestination - unitEntity->Position());
}

// Planning -----------------------------------------------------------------------------------------------------------

ZKPointInt2 ZKComponent_Pathfinder::TileOfUnit() const {
    return TileOf(unitEntity->Position());
}

void ZKComponent_Pathfinder::SaveDestinationTile() {
    savedDestinationTile = TileOf(sharedDestination);
}

void ZKComponent_Pathfinder::SaveTargetTile() {
    // Once the target is gone, the tile where it was last seen remains the goal.
    if (sharedTarget) savedDestinationTile = TileOf(sharedTarget->Position());
}

bool ZKComponent_Pathfinder::IsTargetMovedFromOriginalPosition() const {
    return sharedTarget && !(TileOf(sharedTarget->Position()) == savedDestinationTile);
}

void ZKComponent_Pathfinder::Search(int layers) {
    const ZKPointInt2 start = TileOfUnit();
    if (!ZKAStar::AStarSearchLayer(start.x, start.y, savedDestinationTile.x, savedDestinationTile.y, layers,
                                   ZKTileLayer::TILE_COLUMN_COUNT, ZKTileLayer::TILE_ROW_COUNT))
        return engine::Log::Debug("Failed To Find Path!!!!!!");
    // What is cut off is the far end; UpdateStep plans on from where the shortened path stops.
    isPathCut = ZKAStar::totalLength > MAX_POINTS;
    totalAStarCount = isPathCut ? MAX_POINTS : ZKAStar::totalLength;
    for (int i = 0; i < totalAStarCount; ++i) {
        const auto at = static_cast<size_t>(i);
        // Turned round, since ZKAStar lists the end first: of 5 points, point 0 comes from index
        // 4, the start.
        savedAStarPointList[at] = ZKAStar::pathList[static_cast<size_t>(ZKAStar::totalLength - 1 - i)];
        ZKTileLayer::GetCenterOfTile(savedAStarPointList[at], savedAStarVectorList[at]);
    }
}

void ZKComponent_Pathfinder::SearchWithoutSelf(int layers) {
    // Otherwise the unit's own footprint would stand in its way.
    unitEntity->SelfTileUpdator()->SetMarkAsWallTemporary(false);
    Search(layers);
    unitEntity->SelfTileUpdator()->SetMarkAsWallTemporary(true);
}

void ZKComponent_Pathfinder::CalculateAStarPathOnlyLand() {
    SearchWithoutSelf(ZKTileMapManager::LAYER_TERRAIN_WALL);
}

void ZKComponent_Pathfinder::CalculateAStarPathAroundAll() {
    SearchWithoutSelf(ZKTileMapManager::LAYER_TERRAIN_WALL | ZKTileMapManager::LAYER_UNIT |
                      ZKTileMapManager::LAYER_STRUCTURE);
}

void ZKComponent_Pathfinder::CalculateAStarPathWithNextBlockedPoint() {
    const ZKTileMapManager* manager = ZKTileMapManager::Singleton();
    if (!manager) return;
    const auto layer = [&](int bit) -> auto& {
        return manager->GetTileMapByLayer(bit)->map;
    };
    // A scratch layer, empty between searches. What stands near is copied into it, so that
    // obstacles farther off do not count, structures included. Reserved tiles, which a search
    // ignores in their own layer, do count this way.
    auto& obstacles = layer(ZKTileMapManager::LAYER_TEMPMAP);
    const ZKPointInt2 start = TileOfUnit();

    // Before the copying, or the unit would become an obstacle to itself.
    unitEntity->SelfTileUpdator()->SetMarkAsWallTemporary(false);
    ForTilesAround(start, [&](size_t x, size_t y) {
        obstacles[x][y] = static_cast<int8_t>(obstacles[x][y] + layer(ZKTileMapManager::LAYER_UNIT)[x][y] +
                                              layer(ZKTileMapManager::LAYER_RESERVED)[x][y] +
                                              layer(ZKTileMapManager::LAYER_STRUCTURE)[x][y]);
    });
    Search(ZKTileMapManager::LAYER_TERRAIN_WALL | ZKTileMapManager::LAYER_TEMPMAP);
    // The same tiles around the same start; any left filled would block later searches.
    ForTilesAround(start, [&](size_t x, size_t y) { obstacles[x][y] = 0; });
    unitEntity->SelfTileUpdator()->SetMarkAsWallTemporary(true);
}

// Footprint ----------------------------------------------------------------------------------------------------------

void ZKComponent_Pathfinder::TurnOffUnitTile() {
    // Remembered so that ResetUnitTile restores the footprint only after a walk has taken it off.
    isUnitTileOff = true;
    unitEntity->SelfTileUpdator()->SetMarkAsWall(false);
}

void ZKComponent_Pathfinder::TurnOnUnitTile() {
    unitEntity->SelfTileUpdator()->SetMarkAsWall(true);
}

void ZKComponent_Pathfinder::ResetUnitTile() {
    if (!isUnitTileOff) return;
    isUnitTileOff = false;
    if (unitEntity->IsAlive()) TurnOnUnitTile();
}

// Where on the path --------------------------------------------------------------------------------------------------

bool ZKComponent_Pathfinder::HasPath() const {
    // Guards the reads of both lists. The index is held against the room in the list, not the
    // path's length, since it may stand one past the last point.
    if (totalAStarCount < 1 || totalAStarCount > MAX_POINTS) {
        engine::Log::Debug("전체 A* 목록은 300를 넘을 수 없다. 현재 {0}개", totalAStarCount);
        return false;
    }
    if (astarIndex < 0 || astarIndex >= MAX_POINTS) {
        engine::Log::Debug("유효하지 않은 A* 경로 인덱스에 대한 참조 : {0}", astarIndex);
        return false;
    }
    return true;
}

bool ZKComponent_Pathfinder::IsNowAtDestinationTile() const {
    // With 4 points this holds at index 4, where point 3 has been passed. A path whose start is
    // its end has two equal points, so it holds at index 1 at once.
    return HasPath() && astarIndex > 0 &&
           savedAStarPointList[static_cast<size_t>(astarIndex - 1)] ==
               savedAStarPointList[static_cast<size_t>(totalAStarCount - 1)];
}

bool ZKComponent_Pathfinder::IsNextTileDestinationTile() const {
    // Measured to the last point of the path, wherever the index is: nearer than 0.75 units.
    return HasPath() && (Point(totalAStarCount - 1) - unitEntity->Position()).SqrLength() < SameTileSqr;
}

bool ZKComponent_Pathfinder::SetTrueWhenAtNextTile() const {
    return astarIndex >= 0 && astarIndex < totalAStarCount &&
           (Point(astarIndex) - unitEntity->Position()).SqrLength() < ReachedSqr;
}

bool ZKComponent_Pathfinder::IsNextTileBlockedByUnit() const {
    return ZKTileUtil::GetTileValue(ZKTileMapManager::LAYER_UNIT | ZKTileMapManager::LAYER_STRUCTURE, TileItFaces());
}

ZKPointInt2 ZKComponent_Pathfinder::TileItFaces() const {
    // One tile ahead in the direction the unit faces, which may differ from where the path leads.
    return TileOf(unitEntity->Position() + unitEntity->FacingDirection() * ZKTileLayer::SINGLE_TILE_SIZE);
}

// Reserved tiles -----------------------------------------------------------------------------------------------------

ZKPointInt2 ZKComponent_Pathfinder::TileAhead() const {
    const Vector3 position = unitEntity->Position();
    // One unit ahead towards the next point; the path has to be checked before, as ReserveNextTile
    // does.
    return TileOf(position + (Point(astarIndex) - position).Normalized());
}

static void AddReservation(ZKPointInt2 tile, int value) {
    // Reservations are added up, so a tile that two units have reserved stays so when one of them
    // lets go.
    if (ZKTileMapManager* manager = ZKTileMapManager::Singleton())
        ZKTileUtil::AddValueToTile(*manager->GetTileMapByLayer(ZKTileMapManager::LAYER_RESERVED), tile.x, tile.y,
                                   value);
}

void ZKComponent_Pathfinder::ReserveNextTile() {
    if (isTileReserved || !HasPath()) return;
    // The tile is remembered because the unit has moved by the time it is released, and TileAhead
    // would then name another.
    reservedTileValue = TileAhead();
    AddReservation(reservedTileValue, 1);
    isTileReserved = true;
}

void ZKComponent_Pathfinder::ResetReserveNextTile() {
    if (!isTileReserved) return;
    AddReservation(reservedTileValue, -1);
    isTileReserved = false;
}

void ZKComponent_Pathfinder::OnDrawGizmos() const {
    // Lifted by one unit of height; red is the part already walked, magenta what lies ahead.
    for (int i = 0; i + 1 < totalAStarCount; ++i)
        engine::DrawDebugLine(Point(i) + engine::Up, Point(i + 1) + engine::Up,
                              i < astarIndex ? engine::Color{1, 0, 0, 1} : engine::Color{1, 0, 1, 1});
}
