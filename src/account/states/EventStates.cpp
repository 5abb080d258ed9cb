/*
 * Answers from the event list and the player's own data which events run, which are unseen and
 * which goals are reached.
 */
#include "account/states/EventStates.h"

#include <algorithm>

#include "account/MyInfo.h"

std::shared_ptr<EventData> EventState::getEvent(int id) const {
    const auto found = std::ranges::find_if(EventList, [id, now = engine::Date::Now()](const auto& event) {
        // An event past its end may still be in the list, but it is treated as absent.
        return event->id == id && event->endTime > now;
    });
    return found == EventList.end() ? nullptr : *found;
}

bool EventState::HasNews() const {
    return std::ranges::any_of(EventList,
                               [](const auto& event) { return !MyInfo::Singleton()->seenEvents.contains(event->id); });
}

int EventState::Progress(const EventData& event) {
    return event.id == EventData::VipSet ? MyInfo::Singleton()->vip : event.data;
}

bool EventState::IsReached(const RewardData& goal) const {
    const auto event = getEvent(goal.id);
    // The event is tested before it is dereferenced, since `getEvent` gives null for one that has
    // ended.
    return !goal.reward && event && Progress(*event) >= goal.goal;
}
