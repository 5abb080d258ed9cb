/*
 * Keeps a player's counters by day and month, and counts quest steps in them. Today only turns the
 * page in memory; whoever changes the diary has to save it, as CountQuest does.
 */
#include "server/Diary.h"

#include <algorithm>

#include "account/ServerClock.h"

void Diary::Fields(Columns& row) {
    // The key comes first, since Keys is 1. An array takes several columns, step1 to step32 here.
    row("usn", usn);
    row("day", day);
    row("step", steps);
    row("keys", keys);
    row("chests", chests);
    row("matchGift", matchGifts);
    row("week", week);
    row("month", month);
    row("monthTwice", monthTwice);
    row("attended", attended);
    row("madeUp", madeUp);
    row("rubiesSpent", rubiesSpent);
    row("moneySpent", moneySpent);
    row("rubiesBought", rubiesBought);
    row("stages", stages);
    row("language", language);
    row("mails", mails);
    row("news", news);
}

Diary Diary::Today(Command& command) {
    const uint32_t usn = command.account.usn;
    Diary diary = command.database.Find<Diary>(usn).value_or(Diary{.usn = usn});
    for (int* sum : {&diary.rubiesSpent, &diary.moneySpent, &diary.rubiesBought})
        *sum = std::min(*sum, Account::Most);
    const engine::Date morning = ServerClock::Morning(command.now);
    if (diary.day == morning) return diary;
    // Compared before `day` is overwritten. The year counts too, or the same month a year later
    // would keep the old sums.
    if (diary.day.Month() != morning.Month() || diary.day.Year() != morning.Year()) diary.attended = diary.madeUp = 0;
    diary.day = morning;
    diary.steps = {};
    diary.keys = diary.chests = diary.rubiesBought = 0;
    diary.matchGifts = {};
    return diary;
}

const QuestData* FindQuest(int id) {
    const auto& quests = QuestManager::Singleton()->dailyQuest;
    return id > 0 && id < static_cast<int>(quests.size()) ? &quests[static_cast<size_t>(id)] : nullptr;
}

void CountQuest(Command& command, int id, int steps) {
    const QuestData* quest = FindQuest(id);
    if (!quest) return;
    Diary diary = Diary::Today(command);
    int& done = diary.steps.at(static_cast<size_t>(id));
    // This also spares rewarded quests: with a goal of 3 they hold 4, which the min below would
    // set back to 3.
    if (done >= quest->goal) return;
    done = std::min(done + steps, quest->goal);
    command.database.Save(diary);
}
