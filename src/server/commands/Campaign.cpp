// The campaign, challenges and expeditions.

#include <algorithm>
#include <map>
#include <set>
#include <utility>

#include "account/CampaignRules.h"
#include "account/Limits.h"
#include "account/Prices.h"
#include "account/ServerClock.h"
#include "data/ItemManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "match/DungeonManager.h"
#include "server/Diary.h"
#include "server/Goods.h"
#include "server/games/CampaignRecord.h"

using engine::Json;
using engine::TimeSpan;

// Replaces whatever play the account had open, so a battle left unfinished can no longer be
// claimed once another begins. Play and battle come by value and are completed here; the caller
// supplies only what sets this battle apart.
void Play::Begin(Command& command, Play play, Battle battle) {
    play.usn = command.account.usn;
    command.database.Know<Play>();
    command.database.Run("DELETE FROM plays WHERE usn = ?", play.usn);
    play.id = static_cast<uint32_t>(Draw(1, 1'000'000'000));  // the next number would be that of the last one
    // The draw ends at 1'000'000'000, below the largest 32-bit int, so the cast back keeps the
    // number intact.
    battle.number = static_cast<int>(play.id);
    battle.begun = engine::Clock::Milliseconds();
    // The battle is written out after its number and start time are set; written earlier, the
    // stored text would lack both.
    play.battle = battle.Write().Write();
    command.database.Save(play);
    command.answer["gameid"] = engine::ToText(play.id);
}

// Hands a play back once: the row is deleted before it is returned, so a second finish with the
// same gameid finds nothing and is refused. The kind must match too, or a campaign play could be
// finished as a challenge.
Play Play::End(Command& command, Kind kind) {
    const auto play = command.database.Find<Play>(command.Int("gameid"));
    if (!play || play->usn != command.account.usn || play->kind != kind) throw Refusal{};
    command.database.Run("DELETE FROM plays WHERE id = ?", play->id);
    return *play;
}

static void PayEnergy(Command& command, int price) {
    // A price equal to the energy left is accepted and leaves 0.
    if (command.account.energy < price) throw Refusal{};
    command.account.energy -= price;
}

// Stages -------------------------------------------------------------------------------------------------------------

using enum CampaignRules::Level;

/// The stars that a player has won.
static CampaignRules::Stars StarsOf(const Command& command) {
    // Records number stages from 1, while the returned function counts from 0: stage 1 is kept
    // under key 0.
    std::map<int, StageRecord> records;
    for (const StageRecord& record : command.database.All<StageRecord>("WHERE usn = ?", command.account.usn))
        records[record.stage - 1] = record;
    // The function owns its map and a copy of maxstg, so it outlives this call but does not notice
    // stars won later.
    return [records = std::move(records), done = command.account.maxstg](int stage, int level) {
        const auto found = records.find(stage);
        const int stars = found == records.end() ? 0 : level == Elite ? found->second.elite : found->second.normal;
        // Normal stages below maxstg count for at least one star even without a record: with
        // maxstg 5, that is 0 to 4, the ids 1 to 5. Elite stages get no such minimum.
        return level == Normal && stage < done ? std::max(stars, 1) : stars;
    };
}

namespace {

/// A stage that its player can enter, at a difficulty.
struct OpenStage {
    // All checks run during construction, so an OpenStage that exists is one the player may enter,
    // and its stage pointer is not null. Any mode other than "E" means Normal.
    explicit OpenStage(Command& command)
        : id(command.Int("stgid")), level(command.Text("mode") == "E" ? Elite : Normal) {
        // Ids start at 1, so one is taken off before dividing. With ten stages to a dungeon, id 10
        // would still fall in area 0 and id 11 in area 1.
        const int area = (id - 1) / DungeonManager::StagesPerDungeon;
        stage = DungeonManager::Singleton()->FindStage(id);
        if (!stage || area > DungeonManager::FirstBattle) throw Refusal{};
        isFirstBattle = area == DungeonManager::FirstBattle;
        // The first battle ignores stars: it is open on Normal alone, and just until the tutorial
        // is done. All other stages follow MayEnter, which also counts from 0.
        const bool isOpen = isFirstBattle ? level == Normal && command.account.tutorial < TutorialStep::Done
                                          : CampaignRules::MayEnter(id - 1, level, StarsOf(command));
        if (!isOpen) throw Refusal{};
        record = RecordOf(command, id);
    }

    /// Elite plays are counted anew every morning.
    static StageRecord RecordOf(Command& command, int id) {
        // Returns a record brought up to today without saving it, so a caller that changes it must
        // save it. A stage never played yields a fresh record.
        const uint32_t usn = command.account.usn;
        StageRecord record = command.database.Find<StageRecord>(usn, id).value_or(StageRecord{.usn = usn, .stage = id});
        const engine::Date morning = ServerClock::Morning(command.now);
        // Stars outlast the day; just the plays and the paid renewals go back to 0.
        if (record.day != morning) record.plays = record.renewed = 0;
        record.day = morning;
        return record;
    }

    int id, level;
    const StageData* stage = nullptr;
    bool isFirstBattle = false;
    StageRecord record;
};

}  // namespace

// An elite play started by hand is counted when it is won, not when it begins, so a lost one
// leaves this number as it was.
static int Rest(const StageRecord& record) {
    return Prices::ElitePlays - record.plays;
}

/// The champion whose soul stone a stage leaves behind; none every other time.
static uint32_t DrawStone(const StageData& stage, int level) {
    // 0 means no stone, and callers test for it before giving any.
    return level == Elite && IsDrawn(50) ? stage.getChampStone() : 0;
}

/// What else a won stage leaves behind, beside experience and coins.
static void Loot(Goods& goods, const StageData& stage, int level) {
    // Luck raises both amounts and chances: at level 0 a stack holds 1 to 3 items, at level 1 it
    // holds 2, 4 or 6.
    const int luck = level + 1;
    std::vector<uint32_t> materials, gear;
    // Stackable codes are drawn for one by one. The rest are first sorted into two lists, from
    // which at most one material and one piece of gear are given.
    for (const uint32_t code : stage.getDrops()) {
        if (code <= ItemInfo::LastStackable) {
            if (IsDrawn(50)) goods.GiveItem(code, Draw(1, 3) * luck);
            continue;
        }
        const ItemData* row = ItemManager::Singleton()->item(code);
        if (row) (row->parts == ItemInfo::Material ? materials : gear).push_back(code);
    }
    // With luck 2 the chance reaches 100, so a material is certain, while gear rises from 10 to
    // 20. The lists are tested first because there is nothing to draw from an empty one.
    if (!materials.empty() && IsDrawn(50 * luck)) goods.GiveItem(DrawOne(materials));
    if (!gear.empty() && IsDrawn(10 * luck)) goods.GiveItem(DrawOne(gear));
}

/// Own champions, each once; somebody must come. A free place is 0.
static void CheckSquad(Command& command, const std::vector<uint32_t>& squad) {
    const Goods goods(command);
    std::set<uint32_t> seen;
    // Places 5, 0, 0 pass if champion 5 is owned; 5, 0, 5 fail because the second insert reports a
    // duplicate.
    for (const uint32_t champion : squad)
        if (champion && (goods.OwnChampion(champion).grade == 0 || !seen.insert(champion).second)) throw Refusal{};
    // Free places never enter the set, so it stays empty when all places are 0.
    if (seen.empty()) throw Refusal{};
}

static void StartStage(Command& command) {
    const OpenStage open(command);
    if (open.level == Elite && Rest(open.record) <= 0) throw Refusal{};
    std::vector<uint32_t> squad;
    // Negative numbers become 0, a free place, before the cast would turn them into huge champion
    // codes.
    for (const char* slot : {"slot1", "slot2", "slot3"})
        squad.push_back(static_cast<uint32_t>(std::max(command.Int(slot), 0)));
    if (!open.isFirstBattle) CheckSquad(command, squad);
    PayEnergy(command, CampaignRules::Energy(*open.stage, open.level));
    // The stone is drawn now and stored in the play, so that FinishStage gives the very champion
    // announced in this answer.
    const uint32_t champion = DrawStone(*open.stage, open.level);
    Play::Begin(command, {.kind = Play::Campaign, .stage = open.id, .level = open.level, .champion = champion},
                {.mode = GameTerms::Mode::Campaign,
                 .dungeon = (open.id - 1) / DungeonManager::StagesPerDungeon,
                 .stage = (open.id - 1) % DungeonManager::StagesPerDungeon,
                 .difficulty = open.level,
                 .squad = squad,
                 .answers = {{WebServerRequest::user_info_get, TellFighters(command, squad)}}});
    command.answer["champ"] = champion;
    Goods(command).TellAccount();
}

/// The goblin visits players who play the campaign a lot.
static void CountStages(Command& command, int level, int stages) {
    CountQuest(command, level == Elite ? QuestData::CampaignElite : QuestData::CampaignNormal, stages);
    Diary diary = Diary::Today(command);
    // Below the goblin's level the diary is still saved and told, but its count stands still.
    if (command.account.level >= CampaignRules::LevelOfGoblin) diary.stages += stages;
    command.database.Save(diary);
    command.answer["goblinstages"] = diary.stages;
}

/// The next lessons are about equipment and levels.
static void PrepareGrowth(Command& command, Goods& goods) {
    constexpr uint32_t armor = 2101;
    constexpr int coins = 1000;
    Account& account = command.account;
    goods.GiveItem(armor);
    // Tops up rather than adds: 300 coins become 1000, while 1500 stay 1500.
    account.coin = std::max(account.coin, coins);
    // Earns exactly the experience missing to the next level, and nothing for a player who is
    // already past level 1.
    if (account.level == 1) account.Earn(account.NextExperience() - account.exp, 0);
}

static void FinishStage(Command& command) {
    // The play is used up before anything is given, so one battle cannot pay twice. Stage, level
    // and champion come from the stored play; from the client comes the result.
    const Play play = Play::End(command, Play::Campaign);
    const int stars = std::clamp(command.Reported("clear"), 0, 3);
    command.answer["clear"] = stars;
    const StageData& stage = *DungeonManager::Singleton()->FindStage(play.stage);
    Goods goods(command);
    // A lost battle is worth 0 times the stage's experience and coins, a won one level + 1 times.
    const int worth = stars > 0 ? play.level + 1 : 0;
    Reward(command, stage.exp * worth, stage.coin * worth);
    if (stars > 0) {
        // The record is read afresh, so a battle that runs past the morning counts towards the new
        // day's plays.
        StageRecord record = OpenStage::RecordOf(command, play.stage);
        int& best = play.level == Elite ? record.elite : record.normal;
        best = std::max(best, stars);
        if (play.level == Elite) ++record.plays;
        command.database.Save(record);
        // Stages past the regular areas must not raise maxstg, because StarsOf credits all Normal
        // stages below it with a star.
        const bool isCampaign = play.stage <= DungeonManager::Areas * DungeonManager::StagesPerDungeon;
        if (isCampaign) command.account.maxstg = std::max(command.account.maxstg, play.stage);
        Loot(goods, stage, play.level);
        if (play.champion) goods.GiveStones(play.champion, 1);
    }
    // The stage counts whenever there is a report, even for a lost battle; without one it counts
    // as 0.
    CountStages(command, play.level, command.report.IsNone() ? 0 : 1);
    if (command.lesson == TutorialStep::Campaign) PrepareGrowth(command, goods);
    goods.Tell();
}

/// Bosses that were beaten with three stars are beaten again without a fight.
static void SweepStage(Command& command) {
    const OpenStage open(command);
    const int times = command.Int("loot"), stars = open.level == Elite ? open.record.elite : open.record.normal;
    // The stars must be those of the difficulty being swept. Tickets and energy are touched only
    // after this check has passed.
    const auto sweep =
        CampaignRules::CheckSweep(*open.stage, open.level, stars, Rest(open.record), times, command.account.vip);
    if (sweep != CampaignRules::Sweep::Allowed) throw Refusal{};
    PayEnergy(command, CampaignRules::Energy(*open.stage, open.level) * times);
    Goods goods(command);
    goods.Use(ItemInfo::Ticket, times);
    Json& drop = command.answer["drop"] = Json::List();
    for (int i = 0; i < times; ++i) {
        // Every run collects into its own Goods, so that the answer can list its finds separately;
        // they are then kept in the shared one, which is told at the end.
        Goods run(command);
        Loot(run, *open.stage, open.level);
        const uint32_t champion = DrawStone(*open.stage, open.level);
        if (champion) goods.GiveStones(champion, 1);
        Json relics = Json::List();
        for (const Item& item : run.items) {
            relics.Add(item.Tell());
            goods.Keep(item);
        }
        drop.Add(Json::Object({{"champ", champion}, {"relic", std::move(relics)}}));
    }
    // Sweeping wins no new stars, so a Normal sweep has nothing to record.
    if (open.level == Elite) {
        StageRecord record = open.record;
        record.plays += times;
        command.database.Save(record);
    }
    Reward(command, open.stage->exp * (open.level + 1) * times, open.stage->coin * (open.level + 1) * times);
    CountStages(command, open.level, times);
    goods.Tell();
}

static void RenewStage(Command& command) {
    StageRecord record = OpenStage::RecordOf(command, command.Int("stgid"));
    // Renewing is refused while plays are left. That also covers a stage without a record, whose
    // plays are all still unused.
    if (Rest(record) > 0 || Limits::LeftToday(Limits::Campaign, command.account.vip, record.renewed) == 0)
        throw Refusal{};
    Goods goods(command);
    // The price follows the renewals already made today, so it is taken before the count goes up:
    // the first one costs EliteReset(0).
    goods.PayRubies(Prices::EliteReset(record.renewed));
    record.plays = 0;
    ++record.renewed;
    command.database.Save(record);
    command.answer["rest"] = Rest(record);
    command.answer["init"] = record.renewed;
    goods.TellAccount();
}

void TellCampaign(Command& command) {
    Json& list = command.answer["campaign"] = Json::List();
    for (const StageRecord& kept : command.database.All<StageRecord>("WHERE usn = ?", command.account.usn)) {
        // Going through RecordOf shows yesterday's plays as 0, though the stored row is not
        // updated until something saves it.
        const StageRecord record = OpenStage::RecordOf(command, kept.stage);
        list.Add(Json::Object({{"stgid", record.stage},
                               {"normal", record.normal},
                               {"elite", record.elite},
                               {"rest", Rest(record)},
                               {"init", record.renewed}}));
    }
}

// Challenges ---------------------------------------------------------------------------------------------------------

static bool IsOpenToday(const Command& command, int challenge) {
    constexpr int everyDay = 7;
    const DungeonData* dungeon = DungeonManager::Singleton()->getDungeon(DungeonManager::FirstChallenge + challenge);
    // Adding 6 moves the week's start: Monday goes from 1 to 7 % 7 = 0, and Sunday from 0 to 6.
    const int today = (ServerClock::Morning(command.now).DayOfWeek() + 6) % 7;  // Monday is 0
    return dungeon && (dungeon->day == everyDay || dungeon->day == today);
}

static void TellChallenges(Command& command) {
    // A sum of bits, 1 for the first challenge and 2 for the second, so 3 means that both are
    // open.
    command.answer["open"] = (IsOpenToday(command, 0) ? 1 : 0) + (IsOpenToday(command, 1) ? 2 : 0);
    command.answer["event"] = 0;
}

// Returns a reference so that FinishChallenge can count down the account's own field. Any number
// but 0 means the cave, so callers check the range beforehand.
static int& TriesLeft(Account& account, int challenge) {
    return challenge == 0 ? account.gloryLeft : account.caveLeft;
}

/// The waves' shares are drawn before they are fought for, and so is what they are worth.
static void StartChallenge(Command& command) {
    constexpr int waves = 3;
    const int challenge = command.Int("dungeon") - 1, level = command.Int("lv") - 1;
    const auto& worth = DungeonManager::Singleton()->challengeDungeonReward;
    // The sign is tested before the cast, since a negative number would become a huge index.
    const bool exists = challenge >= 0 && challenge <= 1 && static_cast<size_t>(challenge) < worth.size();
    if (!exists || !IsOpenToday(command, challenge)) throw Refusal{};
    const int tries = TriesLeft(command.account, challenge);
    // This is the one check on level before it serves as an index into the prices, bonuses and
    // rewards below, so it has to stay ahead of them.
    if (CampaignRules::CheckChallenge(level, command.account.level, tries) != CampaignRules::Challenge::Allowed)
        throw Refusal{};
    std::vector<uint32_t> squad;
    for (const Json& champion : command.List("champ"))
        squad.push_back(static_cast<uint32_t>(champion.Integer()));
    CheckSquad(command, squad);
    PayEnergy(command, Prices::challenges[level].energy);

    const ChallengeDungeonRewardData& values = worth[static_cast<size_t>(challenge)];
    // Starts from the level's bonus and adds each wave's shares. With a bonus of 10, a reward of 5
    // and shares 2, 4 and 3, the total is 10 + 45 = 55 and the client is told "2,4,3,1".
    int all = values.bonus[static_cast<size_t>(level)];
    std::string drop;
    for (int wave = 0; wave < waves; ++wave) {
        const int shares = Draw(2, 4);
        all += shares * values.reward[static_cast<size_t>(level)];
        drop += engine::ToText(shares) + ",";
    }
    command.answer["drop"] = drop + "1";  // the last one is the boss's
    // The total is stored with the play, so FinishChallenge pays this sum whatever the client
    // reports beyond having won.
    Play::Begin(command, {.kind = Play::Challenge, .stage = challenge, .level = level, .worth = all},
                {.mode = GameTerms::Mode::Challenge,
                 .dungeon = DungeonManager::FirstChallenge + challenge,
                 .stage = level,
                 .squad = squad,
                 .answers = {{WebServerRequest::user_info_get, TellFighters(command, squad)}}});
    Goods(command).TellAccount();
}

static void FinishChallenge(Command& command) {
    const Play play = Play::End(command, Play::Challenge);
    // A lost challenge costs its energy but no try, because tries are taken further down, after a
    // win.
    if (command.Reported("clear") <= 0) return Goods(command).TellAccount();
    Goods goods(command);
    // Challenge 0 pays its worth in coins, the other one the same number in enchant stones.
    const bool isForCoins = play.stage == 0;
    Reward(command, 0, isForCoins ? play.worth : 0);
    command.answer["es"] = isForCoins ? 0 : play.worth;
    if (!isForCoins) goods.GiveItem(ItemInfo::EnchantStone, play.worth);
    --TriesLeft(command.account, play.stage);
    ++(isForCoins ? command.account.glory : command.account.cave);
    CountQuest(command, QuestData::Challenge);
    goods.TellOne();
}

// Expeditions --------------------------------------------------------------------------------------------------------

static void StartExpedition(Command& command) {
    Account& account = command.account;
    const int area = command.Int("grade");
    // A jexplorer of 0 means that nobody is away, so one expedition runs at a time. Areas count
    // from 1 here and from 0 in the price tables.
    if (area < 1 || area > 3 || account.jexplorer != 0) throw Refusal{};
    account.jexplorer = area;
    account.jexplorertime = command.now + TimeSpan::Of(0, Prices::ExpeditionHours[area - 1], 0, 0);
    command.answer["grade"] = area;
    command.answer["complete"] = account.jexplorertime.ToText();
}

/// An advert brings the explorer home at once, but not again within a day.
static void FinishExpedition(Command& command) {
    Account& account = command.account;
    const bool isAdvert = command.Int("ad") != 0;
    // With an advert the return time is not looked at, only the advert's own waiting time. A time
    // equal to now has already come.
    if (account.jexplorer == 0 || (isAdvert ? account.dodgetime : account.jexplorertime) > command.now) throw Refusal{};
    if (isAdvert) account.dodgetime = command.now + TimeSpan::Of(0, Prices::ExpeditionAdvertHours, 0, 0);
    // Clears the expedition, which lets the next one start, and turns its area into an index. The
    // check above has ruled out 0, which would give -1.
    const int area = std::exchange(account.jexplorer, 0) - 1;
    const int coins = Prices::ExpeditionCoinsFor(area, account.vip), rubies = Prices::ExpeditionRubies[area];
    account.coin += coins;
    account.ruby += rubies;
    ++account.explorer;
    CountQuest(command, QuestData::Expedition, 2);
    command.answer["coin"] = coins;
    command.answer["ruby"] = rubies;
    Goods(command).TellAccount();
}

// --------------------------------------------------------------------------------------------------------------------

std::span<const CommandRow> CampaignCommands() {
    // Static, because the returned span merely points at these rows and must remain valid after
    // the call.
    static constexpr CommandRow rows[] = {
        {WebServerRequest::game_campaign_start, StartStage},
        {WebServerRequest::game_campaign_finish, FinishStage},
        {WebServerRequest::game_campaign_loot, SweepStage},
        {WebServerRequest::game_campaign_init, RenewStage},
        {WebServerRequest::game_explorer_start, StartExpedition, OpenSystem::TreasureHunt},
        {WebServerRequest::game_explorer_complete, FinishExpedition},
        {WebServerRequest::game_chmode_info, TellChallenges, OpenSystem::Challenge},
        {WebServerRequest::game_chmode_start, StartChallenge, OpenSystem::Challenge},
        {WebServerRequest::game_chmode_finish, FinishChallenge},
    };
    return rows;
}
