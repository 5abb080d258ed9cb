/*
 * Shows the effect handed in by the stunner if there is one, otherwise the base's, and idles the
 * carrier.
 */
#include "combat/buffs/BuffStun.h"

#include "skills/ZKMeshEffectWrapper.h"

void BuffStun::OnBuffVisualStart() {
    if (customEffect) {
        customEffect->StartEffect();
        buffEffect = customEffect;
    } else {
        ModifierBuff::OnBuffVisualStart();
    }
    PlayIdle();
}
