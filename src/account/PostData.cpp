/*
 * Turns the server's JSON for mails, notices and lobby events into plain records. Both
 * constructors read the simple fields first and then hand the reward texts to `ReadItems`, which
 * fills a fixed number of places. Times are converted to the device's clock on the way, so screens
 * can compare them with the present directly.
 */
#include "account/PostData.h"

#include "account/ServerClock.h"
#include "data/ItemInfo.h"
#include "data/ServerValues.h"
#include "engine/base/Text.h"

using engine::Json;

/// Rewards take the places in order; a text that makes no sense leaves its place empty.
template <size_t Size>
static void ReadItems(std::array<std::shared_ptr<ItemInfo>, Size>& items, const std::string& rewards) {
    if (rewards.empty()) return;
    const std::vector<std::string> texts = engine::Split(rewards, ',');
    // Texts beyond the last place are dropped: a mail keeps five items, a step of an event four.
    for (size_t i = 0; i < Size && i < texts.size(); ++i) {
        auto item = std::make_shared<ItemInfo>();
        if (item->update(texts[i])) items[i] = std::move(item);
    }
}

/// A moment of the server's, on this device's clock; a day alone begins at midnight.
static engine::Date ReadMoment(const Json& record, const char* name) {
    // A missing or unreadable moment becomes a default date instead of an error.
    return ServerClock::ToDevice(engine::Date::ReadAny(GetStringValue(record, name)).value_or(engine::Date()));
}

PostData::PostData(const Json& post, int tabType)
    : id(GetIntValue(post, "idx")),
      title(GetStringValue(post, "title")),
      text(GetStringValue(post, "msg")),
      sender(GetStringValue(post, "sender")),
      date(ServerClock::Read(GetStringValue(post, "starttime")).value_or(engine::Date())),
      tabType(tabType) {
    ReadItems(items, GetStringValue(post, "reward"));
    isLesson = title.starts_with(LessonMark);
    // The mark is for the program, not the player: "#tHello" is shown as "Hello".
    if (isLesson) title.erase(0, std::string_view(LessonMark).size());
}

bool PostData::IsSummonPost() const {
    // Only the first place counts; a scroll further back doesn't make it a summon post.
    return items[0] && IsSummon(*items[0]);
}
bool PostData::IsSummon(const ItemInfo& item) {
    return item.code >= 10011 && item.code <= 10015;
}

EventData::EventData(const Json& event)
    : id(GetIntValue(event, "id")),
      title(GetStringValue(event, "title")),
      startTime(ReadMoment(event, "starttime")),
      endTime(ReadMoment(event, "endtime")),
      data(GetIntValue(event, "data")) {
    for (const Json& row : event["reward"].Elements()) {
        RewardData& step = rewardList.emplace_back();
        step.id = id;
        step.goal = GetIntValue(row, "goal");
        step.rubyCost = GetIntValue(row, "rubycost");
        // Whatever isn't exactly "0" counts as taken.
        step.reward = GetStringValue(row, "reward") != "0";
        ReadItems(step.items, GetStringValue(row, "item"));
    }
}
