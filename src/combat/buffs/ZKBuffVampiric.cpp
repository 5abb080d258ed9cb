/*
 * Adds the buff's rate to the unit's vampiric rate at the start and takes it off at the end.
 */
#include "combat/buffs/ZKBuffVampiric.h"

#include "combat/ZKComponent_Combat.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Animation.h"

void ZKBuffVampiric::OnBuffAffectStart() {
    ModifierBuff::OnBuffAffectStart();
    if (ZKComponent_Combat* combat = victim->Combat())
        combat->SetCurrentVampiric(combat->CurrentVampiric() + vampiricRate);
}

// Takes off what the start added, so vampiricRate must not change in between: with 10, a rate of 5
// rises to 15 and returns to 5.
void ZKBuffVampiric::OnBuffAffectEnd() {
    ModifierBuff::OnBuffAffectEnd();
    if (ZKComponent_Combat* combat = victim->Combat())
        combat->SetCurrentVampiric(combat->CurrentVampiric() - vampiricRate);
}

void ZKBuffVampiric::TellSpeedUp() const {
    if (victim->AnimComponent()) victim->AnimComponent()->object->Send("OnCustomTriggerWithValue", "SpeedUp");
}
