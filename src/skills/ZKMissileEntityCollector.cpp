/*
 * Finds out in each pass which units of the chosen teams are within the missile's radius, and
 * compares them with those held from the pass before. `Collect` sorts one team into entered,
 * exited and present units; `WorkProcess` then makes the present ones the held ones and tells the
 * listener if anything changed.
 */
#include "skills/ZKMissileEntityCollector.h"

#include <algorithm>

#include "data/GameTerms.h"
#include "data/ZKUtility.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKMissileObject.h"

static void Clear(ZKMissileEntityCollector::UnitsByForce& lists) {
    for (auto& list : lists)
        list.clear();
}

void ZKMissileEntityCollector::Init() {
    Stop();
    listOfCollectingForce.clear();
    ClearRecentUnitStorage();
    ClearCurrentStorage();
}

void ZKMissileEntityCollector::AddForceThatYouWantToCheck(GameTerms::Team force) {
    // A team listed twice would be collected twice in a pass, and its units would be reported as
    // entering twice.
    if (std::ranges::find(listOfCollectingForce, force) == listOfCollectingForce.end())
        listOfCollectingForce.push_back(force);
}

void ZKMissileEntityCollector::ClearRecentUnitStorage() {
    Clear(recentEnteredList);
    Clear(recentExitedList);
    Clear(tempStoreList);
}

void ZKMissileEntityCollector::ClearCurrentStorage() {
    Clear(currentStoredList);
}

bool ZKMissileEntityCollector::Collect(GameTerms::Team force) {
    const ZKGamePlay_TeamInfo* team = ZKGameWorld::Singleton()->GetTeamInfoByForce(force);
    if (!team) return false;
    const Units& held = currentStoredList[force];
    Units &entered = recentEnteredList[force], &exited = recentExitedList[force];
    for (ZKUnitEntity* unit : team->ourUnitList) {
        const bool wasHeld = std::ranges::find(held, unit) != held.end();
        // Both sides are squares, so no root is needed. With a radius of 3 the limit is 9, and a
        // unit at exactly 9 is already outside.
        if (ZKUtility::SqrMagnitudeByGround(unit->Position(), selfMissile->Position()) >= GetRadiusSqrt()) {
            if (wasHeld) exited.push_back(unit);
            continue;
        }
        if (listener && !listener->CheckCollectableCondition(unit)) continue;
        if (!wasHeld) entered.push_back(unit);
        tempStoreList[force].push_back(unit);
    }
    return !entered.empty() || !exited.empty();
}

void ZKMissileEntityCollector::WorkProcess() {
    if (!isActive) return;
    ClearRecentUnitStorage();
    bool changed = false;
    // `|=` still calls `Collect` for the later teams once one has changed; `||` would skip them
    // and leave their lists empty.
    for (GameTerms::Team force : listOfCollectingForce)
        changed |= Collect(force);
    // Comes before the listener is told, so that it finds this pass's units in
    // `currentStoredList`.
    currentStoredList = tempStoreList;
    if (changed && listener) listener->UnitCollectorHasChanged(*this);
}
