#pragma once

#include <array>
#include <cstdint>

#include "account/QuestManager.h"
#include "engine/base/Date.h"

/// What VIP players get every day: tickets, and rubies from up to three packages that last for a month. These quests
/// ask for no steps; the list that opens them asks here, and so does the server.
struct VipGifts {
    static constexpr QuestData::TYPE Quests[] = {QuestData::DailyTicket, QuestData::DailyRuby1, QuestData::DailyRuby2,
                                                 QuestData::DailyRuby3};
    static VipGifts Own();                            // of the signed-in player
    static size_t PackageOf(uint32_t product);        // its place among the three
    static engine::Date EndOf(engine::Date lastDay);  // days last until the next morning

    bool IsDue(int quest, engine::Date now) const;

    int vip = 0;
    std::array<engine::Date, 3> ends{};  // of the packages
};
