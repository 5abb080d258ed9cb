#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "account/QuestManager.h"
#include "server/Commands.h"

/// What a player has done today, this month and in his first week.
struct Diary {
    static constexpr const char* Table = "diaries";
    static constexpr int Keys = 1;
    void Fields(Columns& row);

    /// With a new page when a new day has begun.
    static Diary Today(Command& command);

    engine::Json TellMatchGifts() const { return engine::Json::List({matchGifts[0], matchGifts[1]}); }

    uint32_t usn = 0;
    engine::Date day{};               // its morning
    std::array<int, 32> steps{};      // of the quests, by id; the goal + 1: rewarded
    int keys = 0, chests = 0;         // bits of the opened ones
    std::array<int, 2> matchGifts{};  // paid for matches with the computer, on the Arena and on the Bridge

    engine::Date week{};                  // the last of the first seven days that he came
    engine::Date month{}, monthTwice{};   // the last day that he came, and that was paid twice
    int attended = 0, madeUp = 0;         // days of this month
    int rubiesSpent = 0, moneySpent = 0;  // in all
    int rubiesBought = 0;                 // today, for money
    int stages = 0;                       // of the campaign, since the goblin was here
    std::string language{};
    int mails = 0, news = 0;  // of those for everybody, how many he has got
};

// Quests of the day. The server counts them itself, but for matches.
void CountQuest(Command& command, int quest, int steps = 1);
const QuestData* FindQuest(int id);
