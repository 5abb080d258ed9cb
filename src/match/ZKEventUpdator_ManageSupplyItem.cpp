/*
 * Lays out a supply item again some time after the last one was taken. Process puts it into a slot
 * of the world and stops the wait; the event that names this slot lets OnEvent start it again. The
 * first item also comes only after the interval, since Initialize starts the wait from 0.
 */
#include "match/ZKEventUpdator_ManageSupplyItem.h"

#include "data/ZKDebugTracer.h"
#include "sim/ZKGameWorld.h"

static constexpr auto Taken = ZKEventDefine::Global_OnGettingSupplyItem;

ZKEventUpdator_ManageSupplyItem::~ZKEventUpdator_ManageSupplyItem() {
    if (ZKEventManager* events = ZKEventManager::Singleton()) events->RemoveFromSpecificEventListener(Taken, this);
}

void ZKEventUpdator_ManageSupplyItem::Initialize(const Parameters& parameters) {
    lastDeadTime = currElapsedTime = 0;
    id = -1;
    const auto values = Read<float, float, engine::Vector3>(parameters);
    if (!values) return;
    std::tie(duration, respawnTimeInterval, spawnPosition) = *values;
    ZKEventManager* events = ZKEventManager::Singleton();
    events->RemoveFromSpecificEventListener(Taken, this);
    events->AddToSpecificEventListener(Taken, this);
    allowedCheckRespawn = true;
    Activate();
}

void ZKEventUpdator_ManageSupplyItem::OnEvent(ZKEventObject& event) {
    if (event.eventType != Taken || event.intArg[0] != id) return;
    id = -1;
    allowedCheckRespawn = true;
    lastDeadTime = currElapsedTime;
}

void ZKEventUpdator_ManageSupplyItem::Process() {
    UpdateTime();
    if (!ValidUpdate() || !allowedCheckRespawn || currElapsedTime < lastDeadTime + respawnTimeInterval) return;
    // Stops the wait, so no second item is laid out until this one has been taken.
    allowedCheckRespawn = false;
    lastDeadTime = 0;
    // The sign of z picks the slot: -5 gives 1, while 0 and above give 0. Two processes on the
    // same side would overwrite each other's item.
    id = spawnPosition.z < 0 ? 1 : 0;
    const HeldEffect potion = HeldEffect::At(spawnPosition, "SupplyItemPotion");
    ZKGameWorld::Singleton()->supplyItems[static_cast<size_t>(id)] = {potion, spawnPosition};
    ZKDebugTracer::Trace("\nSupply Item : Respawn!");
}
