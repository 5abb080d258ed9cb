/*
 * Puts the sign at the place that `Outside` gives for the unit above the mover's attached point.
 * This is looked up every late frame; if a link is missing, the sign stays where it was.
 */
#include "skills/BarSign.h"

#include "engine/scene/Values.h"
#include "match/Outside.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKTransformMover.h"

void BarSign::LateFrame() {
    const auto* mover = Get<ZKTransformMover>();
    const engine::Object* point = mover ? mover->attachedTarget.Get() : nullptr;
    auto* unit = point ? point->GetAbove<ZKUnitEntity>() : nullptr;
    engine::Vector3 place;
    if (sign && unit && Outside::TakePlaceOfSign(*unit, place)) sign->SetPosition(place);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterBarSign() {
    engine::Describe<BarSign>("BarSign").Fields<&BarSign::sign>();
}
