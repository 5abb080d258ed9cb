// Quests of the day, their chests, and achievements.

#include <algorithm>

#include "account/AchieveProgress.h"
#include "account/Limits.h"
#include "account/Meals.h"
#include "account/Prices.h"
#include "account/VipGifts.h"
#include "server/Diary.h"
#include "server/Goods.h"
#include "server/games/CampaignRecord.h"

using engine::Json;

// Quests -------------------------------------------------------------------------------------------------------------

/// What a client tells of steps is none of its business: they are counted where they are taken.
static void NoteStep(Command&) {}

// A meal quest is due while one of its meals is served at the given hour, and for nobody below
// LevelOfMeals.
static bool IsMeal(const Account& account, int id, int hour) {
    return account.level >= LevelOfMeals && std::any_of(std::begin(Meals), std::end(Meals), [&](const Meal& meal) {
               return meal.quest == id && meal.IsServed(hour);
           });
}

// The ends stand in the order of the packages: GiveProduct in the shop lists the same three dates
// in the same order, by the index from PackageOf.
static VipGifts GiftsOf(const Account& account) {
    return {
        account.vip,
        {VipGifts::EndOf(account.dailyRuby), VipGifts::EndOf(account.dailyRuby2), VipGifts::EndOf(account.dailyRuby3)}};
}

/// Gifts need no steps, but a reason.
static bool IsDone(const Command& command, const QuestData& quest, int steps) {
    const Account& account = command.account;
    // Meals and daily gifts ignore the counted steps and depend on the hour, the VIP level or a
    // package; the other quests compare steps with their goal.
    switch (quest.id) {
        case QuestData::EnergyTime1:
        case QuestData::EnergyTime2:
        case QuestData::EnergyTime3:
        case QuestData::EnergyTime4:
            return IsMeal(account, quest.id, command.now.Hour());
        case QuestData::DailyTicket:
        case QuestData::DailyRuby1:
        case QuestData::DailyRuby2:
        case QuestData::DailyRuby3:
            return GiftsOf(account).IsDue(quest.id, command.now);
        default:
            return steps >= quest.goal;
    }
}

// Pays a quest once a day. The step count doubles as the mark of payment: one above the goal means
// that the reward has been taken.
static void RewardQuest(Command& command) {
    const int id = command.Int("mid");
    const QuestData* quest = FindQuest(id);
    // Past this test the id is one that FindQuest knows, and it can serve as an index into steps.
    if (!quest) throw Refusal{Refusal::Failed};
    Diary diary = Diary::Today(command);
    int& steps = diary.steps.at(static_cast<size_t>(id));
    // With a goal of 3, steps of 2 are refused, 3 is paid and becomes 4, and 4 is refused from
    // then on. A gift may be paid at 0 steps, but it too jumps to goal + 1, so it is not given
    // twice while it is due.
    if (steps > quest->goal || !IsDone(command, *quest, steps)) throw Refusal{Refusal::Failed};
    steps = quest->goal + 1;
    diary.keys += quest->keys;
    command.database.Save(diary);

    Goods goods(command);
    // The lists reward and rtype run in parallel: entry i of one is the amount, of the other the
    // kind.
    for (size_t i = 0; i < quest->reward.size(); ++i) {
        const bool isTicket = id == QuestData::DailyTicket;
        // The number of daily tickets follows the VIP level, not the quest's table.
        const int amount = isTicket ? Limits::OfVip(command.account.vip, Limits::Ticket) : quest->reward[i];
        ItemInfo gift;
        gift.code = QuestData::RewardCode(quest->rtype[i]);
        gift.count = amount;
        goods.Give(gift);
    }
    // He gets either stones or experience: experience is earned only where Stones gives 0 for his
    // level.
    if (const int stones = quest->Stones(command.account.level))
        goods.GiveItem(ItemInfo::EnchantStone, stones);
    else
        command.account.Earn(quest->exp, 0);
    command.answer["mission"] = id;
    // The lesson shows what a new level brings.
    if (command.lesson == TutorialStep::Quest && command.account.level == 2)
        command.account.Earn(command.account.NextExperience() - command.account.exp, 0);
    command.answer["key"] = diary.keys;
    // Several goods are told as a list, while one or none uses the short form.
    goods.items.size() > 1 ? goods.Tell() : goods.TellOne();
}

// The client names a chest by its bit. The diary keeps the opened ones as a mask: with chest 1
// open, opening the one with bit 2 makes it 3.
static void OpenChest(Command& command) {
    const int bit = command.Int("reward");
    const auto chest = std::find_if(std::begin(Prices::chests), std::end(Prices::chests),
                                    [bit](const Prices::Chest& one) { return one.bit == bit; });
    Diary diary = Diary::Today(command);
    // The search result is compared with the end first, since there is no chest to ask behind it.
    // An unknown bit therefore never gets into the mask.
    if (chest == std::end(Prices::chests) || !chest->IsWaiting(diary.keys, diary.chests))
        throw Refusal{Refusal::Failed};
    diary.chests |= bit;
    command.database.Save(diary);
    command.account.coin += chest->coins;
    command.answer["mkreward"] = diary.chests;
    // The coins were added to the account directly, so this Goods holds no items and serves just
    // to write the answer.
    Goods(command).TellOne();
}

// Achievements -------------------------------------------------------------------------------------------------------

namespace {

/// How far a player is in a chain of achievements.
struct Chain {
    // The first two fields named in Fields are the key, which is why Find takes the player and
    // then the type.
    static constexpr const char* Table = "achievements";
    static constexpr int Keys = 2;
    void Fields(Columns& row) {
        row("usn", usn);
        row("type", type);
        row("taken", taken);
    }

    uint32_t usn = 0;
    int type = 0;
    // Also the index of the next goal within the chain, counted from 0.
    int taken = 0;  // rewards
};

}  // namespace

/// The goal that is next in its chain; null behind the last one.
static const AchieveData* NextGoal(Command& command, int type) {
    const auto chain = command.database.Find<Chain>(command.account.usn, type);
    // The order of achieveData makes the chain. With 2 rewards taken, the first two goals of this
    // type are passed over and the third is returned. The count goes down at goals of this type
    // alone, because && stops before it at others.
    int skipped = chain ? chain->taken : 0;
    for (const AchieveData& goal : AchieveManager::Singleton()->achieveData)
        if (goal.atype == type && skipped-- == 0) return &goal;
    return nullptr;
}

// Collects what the other Progress needs to judge a goal. The two lookups are handed over as
// functions, so the database is asked only when one of them is called.
static int Progress(const Command& command, const AchieveData& goal) {
    const Account& account = command.account;
    Database& database = command.database;
    const auto champions = [&](int stars) {
        database.Know<Champion>();
        return static_cast<int>(
            database.Number("SELECT COUNT(*) FROM champions WHERE usn = ? AND grade >= ?", account.usn, stars));
    };
    const auto isEliteBeaten = [&](int id) {
        // A stage without a record is judged by a default StageRecord.
        return database.Find<StageRecord>(account.usn, id).value_or(StageRecord()).elite > 0;
    };
    return Progress(goal, account, {account.level, account.maxstg, champions, isEliteBeaten});
}

static void ListAchievements(Command& command) {
    Json& list = command.answer["quest"] = Json::List();
    // The types must be consecutive numbers from BestPlayer to Arena. A finished chain adds
    // nothing to the list. Goals are listed whether reached or not; RewardAchievement does the
    // judging.
    for (int type = AchieveData::BestPlayer; type <= AchieveData::Arena; ++type)
        if (const AchieveData* goal = NextGoal(command, type)) list.Add(Json::Object({{"id", goal->id}}));
}

static void RewardAchievement(Command& command) {
    const int id = command.Int("id");
    const AchieveData* goal = AchieveManager::Singleton()->GetAchieveData(id);
    // Addresses are compared, so both pointers must lead to the same row of the manager. This
    // refuses goals that were already rewarded and goals further on in the chain, and it keeps the
    // order of rewards.
    if (!goal || NextGoal(command, goal->atype) != goal || command.account.level < goal->openLv) throw Refusal{};
    if (Progress(command, *goal) < goal->goal) throw Refusal{};
    // A chain without a row starts at 0 rewards; the first one saves it with 1.
    Chain chain = command.database.Find<Chain>(command.account.usn, goal->atype)
                      .value_or(Chain{.usn = command.account.usn, .type = goal->atype});
    ++chain.taken;
    command.database.Save(chain);
    Goods goods(command);
    goods.Give(goal->items);
    goods.TellOne();
}

// --------------------------------------------------------------------------------------------------------------------

std::span<const CommandRow> QuestCommands() {
    // Taking an achievement's reward is tied to an opened system, while listing achievements is
    // not.
    static constexpr CommandRow rows[] = {
        {WebServerRequest::user_mission_update, NoteStep},
        {WebServerRequest::user_mission_reward, RewardQuest},
        {WebServerRequest::user_mission_key_reward, OpenChest},
        {WebServerRequest::user_quest_list, ListAchievements},
        {WebServerRequest::user_quest_reward, RewardAchievement, OpenSystem::Achievement},
    };
    return rows;
}
