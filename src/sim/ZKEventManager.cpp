/*
 * Queues pooled messages and hands them to units, components and listeners. A sender takes an
 * object from the pool, fills it and sends it, which puts its pointer on the air. UpdateStep later
 * passes the due ones to ProcessEvent, which routes by receiverID to one unit, to all units or to
 * the global listeners. After delivery the object is wiped, and that frees it for the next sender.
 */
#include "sim/ZKEventManager.h"

#include <algorithm>

#include "data/EnumNames.h"
#include "engine/base/Log.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"

using Events = ZKEventDefine;

ZKEventManager* ZKEventManager::Singleton() {
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    return world ? world->EventManager() : nullptr;
}

ZKEventManager::ZKEventManager() : cachedEvents(POOL_SIZE) {
    for (auto& event : cachedEvents)
        event = std::make_unique<ZKEventObject>();
    onAirEvents.reserve(POOL_SIZE);
}

ZKEventObject* ZKEventManager::GetEventObject() {
    // Whether an object is free is read from isTrashed, which SendEvent clears. Two calls without
    // a send between them therefore return the same object.
    for (auto& event : cachedEvents)
        if (event->isTrashed) return event.get();
    // With all objects in use the pool grows by one and keeps it. Pointers handed out earlier stay
    // valid, as a growing vector moves the owning pointers and not the events.
    return cachedEvents.emplace_back(std::make_unique<ZKEventObject>()).get();
}

void ZKEventManager::SendEvent(ZKEventObject* event) {
    event->isTrashed = false;
    event->isPostponedEvent = false;
    onAirEvents.push_back(event);
}

void ZKEventManager::SendToSelf(const ZKEntityObject* unit, Events::Type type, std::initializer_list<int> values,
                                int component) {
    ZKEventObject* event = GetEventObject();
    event->eventType = type;
    // A null unit leaves both IDs invalid, and ProcessEvent then drops the event when it falls
    // due.
    event->SendingSelf(unit);
    event->receiverComponent = component;
    std::ranges::copy(values, event->intArg.begin());
    event->SetReceivingTimeAsNow();
    SendEvent(event);
}

void ZKEventManager::UpdateStep(float) {
    for (size_t i = 0; i < onAirEvents.size();) {  // listeners send more
        ZKEventObject& event = *onAirEvents[i];
        // Strictly earlier: an event sent in this step without delay carries the current clock
        // reading and stays until the clock has moved on. Otherwise listeners that answer an event
        // with another could keep this loop going forever.
        if (!(event.arrivalTime < ZKFixedUpdator::currentTime())) {
            ++i;
            continue;
        }
        ProcessEvent(event);
        // Whatever listeners sent meanwhile was appended behind, so i still marks the delivered
        // event.
        onAirEvents.erase(onAirEvents.begin() + static_cast<std::ptrdiff_t>(i));
        // Wiped only now, because the wipe sets isTrashed: any earlier, a listener asking for a
        // new event could be given the very one it is reading. A postponed event stays out of the
        // pool until its holder calls Initialize or Dispose.
        if (!event.isPostponedEvent) event.Initialize();
    }
}

void ZKEventManager::AddToGlobalEventListener(ZKIEventListener* listener) {
    auto& all = globalEventListeners;
    if (std::find(all.begin(), all.end(), listener) == all.end()) all.push_back(listener);
}
void ZKEventManager::AddToSpecificEventListener(Events::Type type, ZKIEventListener* listener) {
    // Duplicates are kept here, unlike in the global list: a listener added twice for a type is
    // told twice and needs two removals.
    specificEventListeners[type].push_back(listener);
}

static void RemoveFirst(std::vector<ZKIEventListener*>& listeners, ZKIEventListener* listener) {
    auto found = std::find(listeners.begin(), listeners.end(), listener);
    if (found != listeners.end()) listeners.erase(found);
}
void ZKEventManager::RemoveFromGlobalEventListener(ZKIEventListener* listener) {
    RemoveFirst(globalEventListeners, listener);
}
void ZKEventManager::RemoveFromSpecificEventListener(Events::Type type, ZKIEventListener* listener) {
    RemoveFirst(specificEventListeners[type], listener);
}

void ZKEventManager::ProcessEvent(ZKEventObject& event) {
    if (!event.IsValid()) {
        engine::Log::Debug("Invalid EventType is sending. Abort sending event");
        if (event.receiverID != Events::TO_ALL_UNIT && event.receiverID != Events::GLOBAL_EVENT)
            engine::Log::Debug("EventType={0} EventDesc={1}", NameOf(event.eventType), event.description);
        return;
    }
    if (event.receiverID == Events::TO_ALL_UNIT) return ProcessTotalUnitEvent(event);
    if (event.receiverID == Events::GLOBAL_EVENT) return ProcessGlobalEvent(event);
    ProcessUnitEvent(event);
}

static void Tell(const std::vector<ZKIEventListener*>& listeners, ZKEventObject& event) {
    // Goes by index and reads the size anew each time, because a listener may add others while it
    // is told, and iterators would not survive the growth.
    for (size_t i = 0; i < listeners.size(); ++i)
        listeners[i]->OnEvent(event);
}
// Listeners for the type come first. The event is passed by reference, so the general ones get it
// with any changes made before them.
void ZKEventManager::ProcessGlobalEvent(ZKEventObject& event) {
    auto specific = specificEventListeners.find(event.eventType);
    if (specific != specificEventListeners.end()) Tell(specific->second, event);
    Tell(globalEventListeners, event);
}

static void TellComponents(ZKUnitEntity& unit, ZKEventObject& event) {
    if (event.IsSendingToAllComponent()) return unit.OnEvent(event);
    const int slot = event.receiverComponent;
    // The slot is a plain number chosen by the sender, so its range is checked before it is used
    // as an index.
    const bool exists = slot >= 0 && slot < ZKComponentBase::COMPONENT_MAX_COUNT;
    ZKComponentBase* component = exists ? unit.ComponentList()[slot] : nullptr;
    if (!component) return engine::Log::Debug("Cannot find component");
    component->OnEvent(event);
}

void ZKEventManager::ProcessUnitEvent(ZKEventObject& event) {
    auto* unit = ZKEntityManager::Singleton()->GetEntityByID<ZKUnitEntity>(event.receiverID);
    if (!unit) return engine::Log::Debug("Failed to send message");
    if (event.receiverComponent == Events::INVALID_COMPONENT)
        return engine::Log::Debug("Cannot send Invalid Event={0}", NameOf(event.eventType));
    TellComponents(*unit, event);
}

void ZKEventManager::ProcessTotalUnitEvent(ZKEventObject& event) {
    const auto& entities = ZKEntityManager::Singleton()->contEntityList;
    // Entities that are not units fail the cast and are passed over.
    for (size_t i = 0; i < entities.size(); ++i)
        if (auto* unit = dynamic_cast<ZKUnitEntity*>(entities[i])) TellComponents(*unit, event);
}
