/*
 * Replaces the unit's sense range with a fixed value and writes the earlier reading back when the
 * buff ends.
 */
#include "combat/buffs/BuffChangeView.h"

#include "combat/ZKComponent_Combat.h"
#include "sim/ZKUnitEntity.h"

void BuffChangeView::OnBuffAffectStart() {
    ZKStatusData& status = *victim->Combat()->originalStatus;
    oldView = status.SenseEnemyRangeReal();
    status.SetSenseEnemyRange(0, newView);
}

void BuffChangeView::OnBuffAffectEnd() {
    victim->Combat()->originalStatus->SetSenseEnemyRange(0, oldView);
}
