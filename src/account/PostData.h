#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Date.h"

class ItemInfo;
namespace engine {
class Json;
}

/// A notice, or a mail with gifts.
struct PostData {
    static constexpr int Notice = 0, Mail = 1;
    static constexpr const char* LessonMark = "#t";  // before the title of what belongs to the tutorial

    PostData() = default;
    PostData(const engine::Json& post, int tabType);  // the server's object

    bool IsSummonPost() const;                   // calls an item with a show
    static bool IsSummon(const ItemInfo& item);  // a scroll that does so

    int id = 0;
    std::string title, text, sender;
    engine::Date date;
    std::array<std::shared_ptr<ItemInfo>, 5> items;  // null where there is none
    int tabType = Notice;
    bool isLesson = false;  // belongs to the tutorial
};

/// One step of an event, and what it gives.
struct RewardData {
    int id = 0;  // of its event
    int goal = 0;
    bool reward = false;  // taken
    int rubyCost = 0;
    std::array<std::shared_ptr<ItemInfo>, 4> items;  // null where there is none
};

/// An event of the lobby.
struct EventData {
    enum EventId : int {
        FirstPay = 1,
        PayTotal,
        DailyPay,
        UseRuby,
        VipSet,
        DoubleRuby,
        NewCommutation,
        SkinNChamp,
        ChristmasSkin,
        OnePlueOne,
        NewChamp,
        SummonTicket,
        PowerPackage,
        Max,
    };

    EventData() = default;
    explicit EventData(const engine::Json& event);  // the server's object

    int id = 0;  // EventId
    std::string title;
    engine::Date startTime, endTime;
    int data = 0;  // how far the player is
    std::vector<RewardData> rewardList;
};
