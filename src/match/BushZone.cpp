/*
 * Tracks which units stand in one bush and tells a unit when it goes in or out. UpdateStep walks
 * both teams, and Update compares a unit's position with the box measured in Initialize, acting
 * only when that disagrees with the bush number the unit carries.
 */
#include "match/BushZone.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/Physics.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKGameWorld.h"

void BushZone::Initialize(engine::Object* bush, int number) {
    selfTransform = bush;
    bushZone = bush ? bush->Get<engine::BoxCollider>() : nullptr;
    if (bushZone) bushBounds = bushZone->WorldBounds();
    id = number;
    includedUnits.clear();
}

bool BushZone::IsInBushArea(engine::Vector3 point) const {
    return bushZone && bushBounds.Contains(point);
}

void BushZone::UpdateStep(float) {
    // -1 marks a unit in no bush. A unit held by another bush is passed over, so where two overlap
    // the first keeps it until it steps out.
    for (GameTerms::Team force : {GameTerms::Blue, GameTerms::Red})
        for (ZKUnitEntity* unit : ZKGameWorld::Singleton()->GetTeamInfoByForce(force)->ourUnitList)
            if (unit && unit->IsAlive() && (unit->BushNumber() == -1 || unit->BushNumber() == id)) Update(*unit);
}

void BushZone::Update(ZKUnitEntity& unit) {
    const bool isInside = IsInBushArea(unit.Position()), wasInside = unit.BushNumber() == id;
    if (isInside == wasInside) return;
    if (!isInside) {
        RemoveUnit(&unit);
        unit.ExitBush();
        return;
    }
    unit.EnterBush(id);
    if (std::find(includedUnits.begin(), includedUnits.end(), &unit) == includedUnits.end())
        includedUnits.push_back(&unit);
    else
        engine::Log::Debug("{0} is in bush {1} already", unit.object->name, id);
}
