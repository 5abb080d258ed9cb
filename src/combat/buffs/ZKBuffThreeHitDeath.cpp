/*
 * Counts damage events on the crystal and kills it at the last one, whatever the damage was.
 */
#include "combat/buffs/ZKBuffThreeHitDeath.h"

#include "combat/ZKComponent_Buff.h"
#include "engine/base/Log.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/ZKGameWorld.h"

void ZKBuffThreeHitDeath::OnBuffVisualStart() {
    buffEffect = HeldEffect::At(victim->Position() + engine::Up, "Crystal_Idle_Mesh_Effect");
}

void ZKBuffThreeHitDeath::OnEvent(ZKEventObject& event) {
    if (event.eventType != ZKEventDefine::OnPhysicalDamage && event.eventType != ZKEventDefine::OnSkillDamage) return;
    // Starting from 9, eight hits leave 1 and return; the ninth reaches 0 and kills. The first
    // test keeps later events from counting below 0 and killing again.
    if (remainingHitCount < 1 || --remainingHitCount > 0) return;
    ZKEntityObject* killer = ZKGameWorld::Singleton()->EntityManager()->GetEntityByID(event.intArg[0]);
    // The killer is null when the entity is gone or is not a unit.
    ZKGameWorldEvent::ForceKill(victim, dynamic_cast<ZKUnitEntity*>(killer));
    parent->BuffEnded(buffCode);
}

void ZKBuffThreeHitDeath::ResultCallback(ZKUnitEntity*, ZKUnitEntity*, uint32_t, float) {
    engine::Log::Debug("끄아아악 (크리스탈 죽는소리)");
}
