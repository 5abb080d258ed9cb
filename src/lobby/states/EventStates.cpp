/*
 * Looks up an event by its id and gives null for an unknown one or one whose end has come, which
 * also leaves the list.
 */
#include "lobby/states/EventStates.h"

#include <algorithm>

#include "account/ServerClock.h"

std::shared_ptr<EventData> EventState::getEvent(int id) {
    const auto found = std::ranges::find_if(EventList, [id](const auto& event) { return event->id == id; });
    if (found == EventList.end()) return nullptr;
    if ((*found)->endTime > ServerClock::Now()) return *found;
    EventList.erase(found);
    UpdateData();
    return nullptr;
}
