// How an account grows: three kinds of players go through thirty days by the server's own rules, free of charge.
// For each day: what they have in the evening, what they did and what was new. Stages, challenges and fights of the
// arena are played; how they went stands at the end.
//     build/play/month [DAYS] [SEED]
// Without a day, the first eight stages with every squad that somebody new can have.
//     build/play/month 0 [SEED]

#include <algorithm>
#include <array>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "HomeClient.h"
#include "Trial.h"
#include "account/ChampInfo.h"
#include "account/CraftManager.h"
#include "account/Prices.h"
#include "account/ServerClock.h"
#include "data/GameTerms.h"
#include "data/ItemManager.h"
#include "data/ZKHeroDataDefine.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "match/DungeonManager.h"
#include "server/Diary.h"
#include "server/Goods.h"
#include "server/WebServer.h"
#include "server/games/CampaignRecord.h"
#include "server/games/GameRecord.h"

using engine::Date;
using engine::Json;
using engine::TimeSpan;
using engine::ToText;

namespace {

/// When a player comes, and for how long.
struct Habit {
    const char* name;
    int minutes;                             // each time
    std::vector<std::pair<int, int>> times;  // hour and minute
    bool likesMatches = true;                // else he goes there when nothing else is left
};

// Seconds, the way included.
constexpr int match = 11 * 60, way = 30, advert = 30, button = 4;

// Plays one account against a server in the same process. Requests go through client, while the
// database is read directly to decide what comes next. Time is simulated: now moves with the
// requests, waits and battles, so thirty days pass without any real waiting.
class Gamer {
public:
    Gamer(WebServer& server, Database& database, Date now) : client(server, "Month"), database(database), now(now) {}

    // Plays one day, visit by visit. The times of a habit have to ascend and lie further apart
    // than a visit lasts, because now is simply set to each of them.
    void Live(const Habit& habit, int day, Date midnight) {
        likesMatches = habit.likesMatches;
        done.clear();
        news.clear();
        idle = 0;
        for (const auto& [hour, minute] : habit.times) {
            now = midnight + TimeSpan::Of(0, hour, minute, 0);
            end = now + TimeSpan::Of(0, 0, habit.minutes, 0);
            // A new visit gives the stages lost in the last one another try.
            defeats = 0;
            lostElites.clear();
            Come();
            // The end is checked only before something is begun, so the last battle may run past
            // it.
            while (now < end && Play()) {
            }
            // Rewards are collected before Grow, which spends them.
            Collect();
            Grow();
            SendExplorer();
            // Whole minutes only: with 6 minutes and 40 seconds left, idle grows by 6.
            if (now < end) idle += static_cast<int>((end - now).ticks / TimeSpan::PerSecond / 60);
        }
        Print(day);
    }

    /// What his first books have brought, with champions who have just come: how many of the first stages they win
    /// while his own one, the first, stands still, and with him.
    void TryFirstStages(const std::vector<uint32_t>& squad, Outcomes& all) {
        // Come collects the first gifts, and their items stay. The champions it called are then
        // removed and the gear is taken off, so that each squad starts with fresh champions of
        // grade 1.
        Come();
        database.Run("DELETE FROM champions WHERE usn = ?", usn);
        database.Run("UPDATE items SET isWorn = 0 WHERE usn = ?", usn);
        std::string names;
        for (const uint32_t id : squad) {
            Champion champion{.usn = usn, .id = id, .grade = 1};
            database.Save(champion);
            names += ZKHeroDataDefine::HeroName(id) + " ";
        }
        // The gear has to be on before Look below, whose answer the battle is given.
        Wear(squad);
        std::printf("%-24s", names.c_str());
        Battle battle{.squad = squad, .answers = {Look()}};
        for (battle.stage = 0; battle.stage < 8; ++battle.stage) {
            ++battle.number;
            // The printed word tells how the allies did alone; the percentage belongs to the
            // battle in which he takes part.
            const Outcome alone = PlayApart(battle, false), led = PlayApart(battle);
            std::printf(" %s %3.0f%%", alone.isWon ? "won " : "lost", static_cast<double>(100 * led.life));
            all.Add(engine::Format("stage {0}, allies alone", battle.stage + 1), alone);
            all.Add(engine::Format("stage {0}", battle.stage + 1), led);
        }
        std::puts("");
    }

    Outcomes outcomes;

private:
    // The server ------------------------------------------------------------------------------------------------------

    Json Ask(const std::string& command, Json::Entries members = {}) {
        // Each request costs the time of a button, even a refused one. The engine's clock is set
        // before the request, so that whatever asks it meanwhile gets the simulated time.
        now = now + TimeSpan::Of(0, 0, 0, button);
        engine::Clock::SetNow(now.ticks);
        return client.Ask(command, std::move(members));
    }
    // A refusal is an ordinary result here: many callers just try and let the server decide.
    bool Do(const std::string& command, Json::Entries members = {}) {
        return Ask(command, std::move(members))["code"].Integer() == 200;
    }

    // A fresh copy, brought up to now. What Refresh changes stays in the copy unless it is saved,
    // and the copy is outdated after the next request, so callers ask again rather than keep it.
    Account Me() const {
        Account me = *database.Find<Account>(usn);
        me.Refresh(now);
        return me;
    }
    std::vector<Champion> Champions() const {  // the strongest first
        // Grade 0 is left out: such a row can hold stones of a champion who has not been called
        // yet. A grade weighs as much as four levels: level 10 with grade 2 makes 18 and comes
        // before level 13 with grade 1, which makes 17.
        return database.All<Champion>("WHERE usn = ? AND grade > 0 ORDER BY level + 4 * grade DESC, id", usn);
    }
    void Wait(int seconds) { now = now + TimeSpan::Of(0, 0, 0, seconds); }
    // Reports a thing once in the whole run: news is emptied each day, known is not.
    void New(const std::string& what) {
        if (known.insert(what).second) news.push_back(what);
    }

    // Gifts -----------------------------------------------------------------------------------------------------------

    void Come() {
        Look();
        // The levels are those in the table of Print: 7 for the month's gifts, 8 for the week's.
        if (Me().level >= 7) Do("user_checkin", {{"type", "D"}});
        if (Me().level >= 8) Do("user_checkin7");
        // Goes on until the server refuses; each success costs the advert on top of the button.
        while (Do("user_postbox_ad"))
            Wait(advert);
        if (Do("item_buy", {{"pcode", ToText(Prices::FreeSpin)}})) Wait(advert);
        // Each card is tried once per visit, and a refused one costs only the button.
        for (const char* card : {"700", "704", "710", "712"})
            if (Do("item_gachar", {{"pcode", card}})) {
                Wait(advert);
                ++done["cards"];
            }
        Collect();
        Grow();
        SendExplorer();
    }

    void Collect() {
        const Json box = Ask("user_postbox_list");
        for (const Json& mail : box["postbox"].Elements())
            Do("user_postbox_accept", {{"postbox", mail["idx"].ToText()}});
        // Read after the mail, so that what it brought already counts. A level gained by the
        // rewards below counts at the next call.
        const Account me = Me();
        // Quest numbers run from 1 without a gap; the first that FindQuest does not know ends the
        // loop.
        for (int id = 1; const QuestData* quest = FindQuest(id); ++id) {
            // The energy gifts are tried at every call, whatever their steps, and are not counted
            // as quests.
            const bool isGift = id >= QuestData::EnergyTime1 && id <= QuestData::EnergyTime4;
            // Other quests are asked for only while their steps equal the goal: with a goal of 3,
            // neither 2 nor 4 will do. CampaignElite is tried without regard to its opening level.
            if (isGift || (quest->openLv <= me.level && StepsOf(id) >= quest->goal && StepsOf(id) <= quest->goal) ||
                (id == QuestData::CampaignElite && StepsOf(id) == quest->goal))
                if (Do("user_mission_reward", {{"mid", ToText(id)}}) && !isGift) ++done["quests"];
        }
        // The diary is read anew for each chest. Whether a chest has been taken already is left to
        // the server.
        for (const Prices::Chest& chest : Prices::chests)
            if (database.Find<Diary>(usn)->keys >= chest.keys)
                Do("user_mission_key_reward", {{"reward", ToText(chest.bit)}});
        if (me.level < 4) return;
        // The list is fetched again after each pass that brought something, so that goals which
        // appear after a reward are taken too. A pass without success ends it.
        for (bool goesOn = true; goesOn;) {
            goesOn = false;
            const Json goals = Ask("user_quest_list");
            for (const Json& goal : goals["quest"].Elements())
                if (Do("user_quest_reward", {{"id", goal["id"].ToText()}})) goesOn = true;
        }
    }
    int StepsOf(int quest) const {
        // Without a diary the count is 0.
        const auto diary = database.Find<Diary>(usn);
        return diary ? diary->steps[static_cast<size_t>(quest)] : 0;
    }

    /// Where he is back in time for the next visit.
    void SendExplorer() {
        if (Me().level < 6) return;
        // An explorer still on the way makes the server refuse. The account is then read again, so
        // a new expedition starts only if none is running.
        if (Me().jexplorer != 0 && Do("game_explorer_complete", {{"ad", 0}})) ++done["expeditions"];
        // A visit at 12:30 sends him out with grade 2, one at 20:30 with grade 3, for the night.
        if (Me().jexplorer == 0) Do("game_explorer_start", {{"grade", now.Hour() >= 20 || now.Hour() < 8 ? "3" : "2"}});
    }

    // Growing ---------------------------------------------------------------------------------------------------------

    void Grow() {
        // The order matters: champions are called before they are raised, and raised before they
        // are dressed, because a piece must not have a higher level than its wearer.
        CallChampions();
        RaiseChampions();
        WearBest();
        // Craft comes before TendItems, which takes spare pieces apart and sells materials that a
        // recipe could use.
        if (Me().level >= 16) Craft();
        if (Me().level >= 9) TendItems();
        // Ten cards at a time, as long as more than 250,000 coins are there. The reserve remains
        // for levels and gear.
        while (Me().coin > 250'000 && Do("item_gachar", {{"pcode", "701"}}))
            done["cards"] += 10;
        // The cards may have brought stones or better gear, so both steps are repeated.
        CallChampions();
        WearBest();
        const std::vector<Champion> champions = Champions();
        // All champions are named each time; New drops those already reported.
        for (const Champion& champion : champions) {
            New(ZKHeroDataDefine::HeroName(champion.id));
            if (champion.grade > 1)
                New(engine::Format("{0} {1}*", ZKHeroDataDefine::HeroName(champion.id), champion.grade));
        }
    }

    void CallChampions() {
        // Includes rows of grade 0, which only hold stones. They come first, so new champions are
        // called before others rise.
        for (const Champion& champion : database.All<Champion>("WHERE usn = ? AND stones > 0 ORDER BY grade, id", usn))
            if (champion.stones >= ChampInfo::StonesForGrade(champion.grade))
                Do("item_champ_upgrade", {{"champid", ToText(champion.id)}});
        // Rubies are saved until they suffice for a champion of grade 1.
        if (Me().ruby < Prices::Champion(1)) return;
        // Buys the first champion who is missing, one per call. A missing row counts like a
        // default Champion.
        for (uint32_t id = 1; id <= 21; ++id)
            if (database.Find<Champion>(usn, id).value_or(Champion()).grade == 0) {
                // Collect empties the postbox before the champion is called, in case the purchase
                // arrives there.
                if (Do("item_buy", {{"pcode", ToText(Prices::ChampionCode(id, 1))}})) Collect();
                Do("item_champ_upgrade", {{"champid", ToText(id)}});
                return;
            }
        // Reached only when none of the 21 is missing; then the rubies go into cards.
        if (Do("item_gachar", {{"pcode", "705"}})) done["cards"] += 10;
    }

    // Raises the five strongest, none above the level of the account.
    void RaiseChampions() {
        const std::vector<Champion> all = Champions();
        for (size_t i = 0; i < std::min<size_t>(all.size(), 5); ++i) {
            // Counted here, since the list was read before the raises and does not follow them.
            int level = all[i].level;
            // The first three may spend nearly everything, the other two only when four times the
            // price is there. If a level costs 1,000 and 3,000 coins are left, the third champion
            // rises and the fourth does not.
            while (level < Me().level && ChampInfo::CoinsForLevel(level) * (i < 3 ? 1 : 4) < Me().coin &&
                   Do("item_champ_lvup", {{"champid", ToText(all[i].id)}}))
                ++level;
        }
    }

    void WearBest() { Wear(Team(3)); }
    // Goes through the squad in order, so the first champion has the first choice of the spare
    // pieces.
    void Wear(const std::vector<uint32_t>& squad) {
        for (const uint32_t id : squad)
            for (int slot = 0; slot < 6; ++slot) {
                // Read again for each slot, because the piece put on before has changed the row.
                const Champion champion = *database.Find<Champion>(usn, id);
                const uint32_t worn = champion.slots[static_cast<size_t>(slot)];
                // Starts with the grade of the worn piece, or 0 for an empty slot. Only a higher
                // grade replaces it; a higher level of the same grade does not.
                int grade = worn ? database.Find<Item>(worn)->Grade() : 0;
                uint32_t best = 0;
                for (const Item& item : database.All<Item>("WHERE usn = ? AND NOT isWorn AND code > 1000", usn)) {
                    const bool fits = item.Parts() == slot && item.Grade() > grade && item.level <= champion.level &&
                                      (item.bind == 0 || item.bind == id);
                    // The grade rises with each hit, so the loop ends with the best one, and the
                    // first found among equals.
                    if (fits) grade = item.Grade(), best = item.id;
                }
                if (best &&
                    Do("item_relic_equip", {{"champid", ToText(id)}, {"slot", slot}, {"relic", ToText(best)}})) {
                    static constexpr const char* names[] = {"", "normal gear", "rare gear", "epic gear"};
                    // The clamp keeps the index within the four names.
                    New(names[std::clamp(grade, 0, 3)]);
                }
            }
    }

    void Craft() {
        // Finds the lowest grade among the worn pieces; only recipes above it are worth their
        // price. Worn grades of 2, 1 and 3 give 1, so a recipe for grade 2 is considered. With
        // nothing worn it stays 3.
        int grade = 3;
        for (const Item& item : database.All<Item>("WHERE usn = ? AND isWorn", usn))
            grade = std::min<int>(grade, item.Grade());
        for (const RecipeInfo* recipe : CraftManager::Singleton()->GetRecipes()) {
            const ItemData* made = ItemManager::Singleton()->item(recipe->itemId);
            if (!made || made->grade <= grade || recipe->price > static_cast<uint32_t>(Me().coin)) continue;
            Json materials = Json::List();
            bool isThere = true;
            for (const RecipeInfo::Material& material : recipe->materials) {
                // Whole rows are handed over until the need is met. For 5 pieces with rows of 3
                // and 4, left goes from 5 to 2 to -2 and both rows are named.
                int left = static_cast<int>(material.count);
                for (const Item& item :
                     database.All<Item>("WHERE usn = ? AND code = ? AND NOT isWorn", usn, material.id)) {
                    if (left <= 0) break;
                    materials.Add(ToText(item.id));
                    left -= item.count;
                }
                // One material that falls short rules the recipe out.
                isThere = isThere && left <= 0;
            }
            if (isThere &&
                Do("item_craft", {{"recipe", ToText(recipe->itemId)}, {"materials", std::move(materials)}})) {
                ++done["crafted"];
                New("first crafted piece");
                // One piece per call. It is put on at once, since what is not worn may be taken
                // apart by TendItems.
                return WearBest();
            }
        }
    }

    /// Worn pieces are raised, others are taken apart.
    void TendItems() {
        std::string junk;
        int count = 0;
        // At most ten spare pieces below grade 3, their numbers joined by commas. Fewer than five
        // are left for a later visit.
        for (const Item& item : database.All<Item>("WHERE usn = ? AND NOT isWorn AND code > 1000 ORDER BY id", usn))
            if (item.Parts() != ItemInfo::Material && count < 10 && item.Grade() < 3)
                junk += (count++ ? "," : "") + ToText(item.id);
        if (count >= 5 && Me().coin > 30'000 && Do("item_extract", {{"item", junk}})) done["taken apart"] += count;
        constexpr int kept = 6;  // of each material
        std::map<uint32_t, int> held;
        // Rows are counted, not the pieces in them. The six with the lowest numbers stay; from the
        // seventh on, one piece of each row is offered for sale.
        for (const Item& item : database.All<Item>("WHERE usn = ? AND code > 7000 ORDER BY id", usn))
            if (++held[item.code] > kept) Do("item_relic_sell", {{"relic", ToText(item.id)}, {"cnt", "1"}});
        // The lowest levels come first, so whatever the raises cost goes to the pieces furthest
        // behind. Each piece is raised by one level per call; what cannot be paid is left to the
        // server's refusal.
        for (const Item& item : database.All<Item>("WHERE usn = ? AND isWorn ORDER BY level", usn))
            if (item.level < 50)
                Do("item_relic_enchant",
                   {{"relic", ToText(item.id)}, {"enchantid", "1"}, {"lv", ToText(item.level + 1)}});
    }

    // Playing ---------------------------------------------------------------------------------------------------------

    std::vector<uint32_t> Team(size_t size) const {
        // May hold fewer than size champions, the strongest first.
        std::vector<uint32_t> team;
        for (const Champion& champion : Champions())
            if (team.size() < size) team.push_back(champion.id);
        return team;
    }
    /// What his client knows of the account.
    Battle::Answer Look() { return {WebServerRequest::user_info_get, client.Look()}; }
    /// The battle takes the player's time.
    Outcome Play(const Battle& battle, const std::string& kind) {
        const Outcome outcome = PlayApart(battle);
        outcomes.Add(kind, outcome);
        // A battle of 90 seconds takes 120 out of the visit. PlayApart alone takes none, so it
        // also serves for comparisons.
        Spend(way + static_cast<int>(outcome.seconds));
        return outcome;
    }

    // Picks one thing to do and returns whether something was done; false ends the visit. A
    // refused start takes only a few seconds and leads on to the next choice.
    bool Play() {
        const Account me = Me();
        const int minutes = static_cast<int>((end - now).ticks / TimeSpan::PerSecond / 60);
        if (me.level >= 13 && me.arenaLeft > 0 && Arena()) return true;
        if (likesMatches && minutes >= 10 && me.energy >= 5 && done["matches"] * match < played / 2 + match / 2 &&
            Match())
            return true;
        // Half of the time the challenge is passed over, so that the campaign gets its turn.
        if (me.level >= 15 && engine::Random::Fraction() < 0.5f && Challenge()) return true;
        if (Campaign()) return true;
        // The last resort, also for those who do not care for matches.
        if (minutes >= 10 && me.energy >= 5 && Match()) return true;
        return false;
    }
    // Unlike Wait, this also counts as played; adverts and buttons do not.
    void Spend(int seconds) {
        Wait(seconds);
        played += seconds;
    }

    // The match itself is not simulated: it takes its fixed time, and chance decides who wins.
    bool Match() {
        const std::vector<Champion> champions = Champions();
        // Has to be read before the count goes up below. The first match of a day is not online.
        const bool isOnline = done["matches"] % 2 == 1;  // every second one is played against others
        const Json game = Ask(
            "game_start",
            {{"champid", champions[0].id}, {"champs", Json::List({champions[0].id})}, {"enemies", Json::List({1})}});
        if (game["code"].Integer() != 200) return false;
        Spend(match);
        ++done["matches"];
        // No second player is there, so the match is started like the others and its record is
        // changed in the database before the finish is reported.
        if (isOnline) {
            auto record = *database.Find<Game>(engine::IntOr(game["gameid"].Text()));
            record.attributes = 0x40000 | 16;
            record.battle.clear();
            database.Save(record);
            // Me has already added what was regained until now, and saving stores that along with
            // the higher price.
            Account account = Me();
            account.energy -= 2;  // it costs more
            database.Save(account);
        }
        const bool isWon = engine::Random::Fraction() < (isOnline ? 0.5f : 0.65f);
        Do("game_finish", {{"gameid", game["gameid"].Text()}, {"result", isWon ? "W" : "L"}});
        Do("user_mission_update", {{"mid", ToText(int{QuestData::NormalMatchArena})}, {"cnt", "1"}});
        New("first match");
        return true;
    }

    // Turns a number that runs from 1 through all areas into an area and a place in it, both from
    // 0. With 15 stages to an area, 15 is the last stage of the first and 16 the first of the
    // second.
    static const StageData& StageOf(int number) {
        constexpr int count = DungeonManager::StagesPerDungeon;
        return DungeonManager::Singleton()
            ->getDungeon((number - 1) / count)
            ->stageList[static_cast<size_t>((number - 1) % count)];
    }

    /// The next stage, then soul stones, then the best boss again.
    bool Campaign() {
        const Account me = Me();
        const int last = 6 * DungeonManager::StagesPerDungeon;
        // After two defeats in one visit he stops trying to get further and gathers strength
        // instead.
        if (defeats < 2 && me.maxstg < last && Fight(me.maxstg + 1, "N")) return true;
        // Rounds down to areas won as a whole: with 15 stages to an area, 37 becomes 30.
        const int eliteEnd = me.maxstg / DungeonManager::StagesPerDungeon * DungeonManager::StagesPerDungeon;
        int boss = 0, elite = 0, stars = 9;
        bool isOpen = true;  // the elite stage: those before it are won
        for (int number = 1; number <= me.maxstg; ++number) {
            const StageData& stage = StageOf(number);
            if (!stage.isBoss) continue;
            boss = number;
            const auto record = database.Find<StageRecord>(usn, number);
            // Something is left for today if there is no record, if it is from another day, or if
            // its plays have not reached the limit.
            const bool isFresh =
                !record || record->day != ServerClock::Morning(now) || record->plays < Prices::ElitePlays;
            const int grade = database.Find<Champion>(usn, stage.getChampStone()).value_or(Champion()).grade;
            isOpen = isOpen && number <= eliteEnd;
            // Among the open ones, the boss whose champion has the lowest grade is chosen; the
            // earlier one wins a tie.
            if (isOpen && isFresh && !lostElites.contains(number) && grade < stars) elite = number, stars = grade;
            // Has to follow the choice above: the first elite stage not yet won may be tried,
            // those after it may not.
            isOpen = isOpen && record && record->elite > 0;
        }
        // A sweep costs hardly any time, so it is tried before the fight.
        if (elite && (Sweep(elite, "E") || Fight(elite, "E"))) return true;
        // Before the first boss is won, the last stage won is repeated, or the first stage if
        // there is none.
        return boss > 0 ? Sweep(boss, "N") || Fight(boss, "N") : Fight(std::max(1, me.maxstg), "N");
    }

    bool Sweep(int number, const char* mode) {
        const bool isDone = Do("game_campaign_loot", {{"stgid", number}, {"mode", mode}, {"loot", 1}});
        // Adds 1 or 0. A refusal can leave an entry of 0, which Print passes over.
        done["sweeps"] += isDone;
        return isDone;
    }

    bool Fight(int stage, const char* mode) {
        const std::vector<uint32_t> team = Team(3);
        const bool isElite = *mode == 'E';
        // Empty places in the squad are sent as 0. At least one champion has to be there.
        const Json game = Ask("game_campaign_start", {{"stgid", stage},
                                                      {"mode", mode},
                                                      {"slot1", team[0]},
                                                      {"slot2", team.size() > 1 ? team[1] : 0},
                                                      {"slot3", team.size() > 2 ? team[2] : 0}});
        if (game["code"].Integer() != 200) return false;
        const Battle battle{.dungeon = (stage - 1) / DungeonManager::StagesPerDungeon,
                            .stage = (stage - 1) % DungeonManager::StagesPerDungeon,
                            .difficulty = isElite,
                            .squad = team,
                            .answers = {Look()},
                            .number = static_cast<int>(client.number)};
        // The groups serve only the statistics at the end.
        std::string kind = stage <= 8 ? "stages 01 to 08" : stage <= 15 ? "stages 09 to 15" : "stages 16 to 90";
        if (isElite) kind = triedElites.insert(stage).second ? "elite stages, first tries" : "elite stages";
        // The first try of a stage is also played by the allies alone, which costs no time. Stage
        // 7 thus counts under "stages 01 to 08, allies alone" and "stages 01 to 08, first tries",
        // later tries under "stages 01 to 08".
        if (!isElite && stage > farthestTried) {
            farthestTried = stage;
            outcomes.Add(kind + ", allies alone", PlayApart(battle, false));
            kind += ", first tries";
        }
        const bool isWon = Play(battle, kind).isWon;
        Do("game_campaign_finish", {{"gameid", game["gameid"].Text()}, {"clear", isWon ? "3" : "0"}});
        ++done[isElite ? "elites" : "stages"];
        if (!isWon) ++done["defeats"];
        // A lost elite stage is left alone for the rest of the visit, while other defeats count
        // towards the limit in Campaign.
        if (isElite && !isWon) lostElites.insert(stage);
        if (!isElite && !isWon) ++defeats;
        if (isWon && stage % DungeonManager::StagesPerDungeon == 0)
            New(engine::Format(isElite ? "elite area {0} won" : "area {0} won",
                               stage / DungeonManager::StagesPerDungeon));
        return true;
    }

    /// The weakest of those on offer.
    bool Arena() {
        std::string team;
        // The places are 2, 5 and 8: champions 5, 6 and 2 become "2:5,5:6,8:2".
        for (int place = 2; const uint32_t champion : Team(3)) {
            team += engine::Format("{0}{1}:{2}", team.empty() ? "" : ",", place, champion);
            place += 3;
        }
        Do("colosseum_def_set", {{"team", team}});
        const Json offers = Ask("colosseum_list");
        size_t chosen = 0;
        const auto powerOf = [&](size_t place) { return offers["colosseum"].At(place)["fp"].Integer(); };
        // Among equals the first on the list stays chosen.
        for (size_t i = 1; i < offers["colosseum"].Size(); ++i)
            if (powerOf(i) < powerOf(chosen)) chosen = i;
        const Json& other = offers["colosseum"].At(chosen);
        const Json defence = Ask("colosseum_info", {{"usn", other["usn"].Integer()}});
        const Json game = Ask("game_colosseum_start",
                              {{"team", team}, {"fusn", other["usn"].ToText()}, {"defteam", defence["slot"].Text()}});
        if (game["code"].Integer() != 200) return false;
        // The battle gets the very answers the choice was made from, because opponent is a place
        // in that list.
        const Outcome outcome = Play({.mode = GameTerms::Mode::Arena,
                                      .formation = team,
                                      .opponent = static_cast<int>(chosen),
                                      .answers = {Look(),
                                                  {WebServerRequest::colosseum_list, offers},
                                                  {WebServerRequest::colosseum_info, defence}},
                                      .number = static_cast<int>(client.number)},
                                     "arena");
        // The reported playtime is fixed; the visit has been charged with the real length in Play.
        Do("game_colosseum_finish", {{"gameid", game["gameid"].Text()},
                                     {"clear", outcome.isWon ? "1" : "0"},
                                     {"playtime", "60"},
                                     {"team", "1"},
                                     {"defteam", "0"}});
        ++done["arena"];
        New("first arena");
        return true;
    }

    /// At the highest difficulty that is open.
    bool Challenge() {
        const std::vector<uint32_t> team = Team(5);
        int level = 0;
        // Stops at the last difficulty whose level the account has reached. The index starts at 0,
        // while the server is told level + 1.
        while (level + 1 < static_cast<int>(std::size(Prices::challenges)) &&
               Prices::challenges[level + 1].level <= Me().level)
            ++level;
        Json champions = Json::List();
        for (const uint32_t champion : team)
            champions.Add(champion);
        for (const int dungeon : {1, 2}) {
            const Json game =
                Ask("game_chmode_start", {{"dungeon", ToText(dungeon)}, {"lv", level + 1}, {"champ", champions}});
            // If the first challenge is refused, the second is tried. One call plays at most one.
            if (game["code"].Integer() != 200) continue;
            const Outcome outcome = Play({.mode = GameTerms::Mode::Challenge,
                                          .dungeon = DungeonManager::FirstChallenge + dungeon - 1,
                                          .stage = level,
                                          .squad = team,
                                          .answers = {Look()},
                                          .number = static_cast<int>(client.number)},
                                         engine::Format("challenge {0}, difficulty {1}", dungeon, level + 1));
            Do("game_chmode_finish", {{"gameid", game["gameid"].Text()}, {"clear", outcome.isWon ? "3" : "0"}});
            ++done["challenges"];
            New("first challenge");
            return true;
        }
        return false;
    }

    // ------------------------------------------------------------------------------------------------------------------

    void Print(int day) {
        const Account me = Me();
        for (const auto& [level, what] : std::map<int, const char*>{{4, "achievements"},
                                                                    {6, "expeditions"},
                                                                    {7, "month's gifts"},
                                                                    {8, "week's gifts"},
                                                                    {9, "workshop"},
                                                                    {11, "ranking"},
                                                                    {16, "crafting"},
                                                                    {18, "magic"},
                                                                    {30, "soul shop"},
                                                                    {40, "ranked"}})
            if (me.level >= level) New(what);
        int grade = 0, level = 0;
        // Finds the best worn piece, the grade before the level: grade 2 at level 10 makes 210 and
        // beats grade 1 at level 50 with 150.
        for (const Item& item : database.All<Item>("WHERE usn = ? AND isWorn", usn))
            if (item.Grade() * 100 + item.level > grade * 100 + level) grade = item.Grade(), level = item.level;
        std::printf("%3d  %3d %8d %6d %4d  %2zu  %d+%-2d  %3d  %3d  ", day, me.level, me.coin, me.ruby, me.energy,
                    Champions().size(), grade, level, me.maxstg, idle);
        for (const auto& [what, count] : done)
            if (count) std::printf("%d %s, ", count, what.c_str());
        std::printf("| ");
        // A new stage is news only on a day that brought nothing else. It is compared with the day
        // before, since farthest is set every day.
        if (news.empty() && me.maxstg > farthest) news.push_back(engine::Format("stage {0}", me.maxstg));
        farthest = me.maxstg;
        for (const std::string& what : news)
            std::printf("%s, ", what.c_str());
        std::puts("");
    }

    HomeClient client;
    // Taken from client, which therefore has to be declared before it.
    const uint32_t usn = client.usn;
    Database& database;
    Date now, end;
    std::map<std::string, int> done;  // today
    std::vector<std::string> news;
    std::set<std::string> known;  // what was new once
    int played = 0;               // seconds
    int idle = 0;                 // minutes of today in which there was nothing left to do
    bool likesMatches = true;
    int defeats = 0;           // of this visit
    std::set<int> lostElites;  // likewise
    // The stage reached at the last Print, and the highest ordinary stage ever fought.
    int farthest = 0, farthestTried = 0;
    std::set<int> triedElites;
};

/// Everybody learns with Zhaoyun, and two books bring a champion each; who skips the lessons gets four.
void TryFirstStages(uint32_t seed) {
    constexpr uint32_t squads[][3] = {{5, 6, 2}, {5, 6, 19}, {5, 14, 2}, {5, 14, 19}, {1, 2, 3}, {5, 1, 2}, {2, 3, 5}};
    Outcomes all;
    for (const auto& squad : squads) {
        // Each squad has its own seed and its own empty database, so none profits from the one
        // before.
        engine::Random::Seed(seed++);
        Database database(":memory:");
        WebServer server(database, 1);
        Gamer gamer(server, database, Date(2027, 1, 1));
        gamer.TryFirstStages({std::begin(squad), std::end(squad)}, all);
    }
    all.Print();
}

void Live(const Habit& habit, int days, uint32_t seed) {
    // The same seed gives the same random numbers again, so that runs can be compared.
    engine::Random::Seed(seed);
    Database database(":memory:");
    WebServer server(database, 1);
    Date midnight(2027, 1, 1);
    // Set before the Gamer is made, so that his client starts in simulated time as well.
    engine::Clock::SetNow(midnight.ticks);
    Gamer gamer(server, database, midnight);
    std::printf("%s\nday level  coins rubies energy champions gear stage idle\n", habit.name);
    for (int day = 1; day <= days; ++day, midnight = midnight + TimeSpan::Of(1, 0, 0, 0))
        gamer.Live(habit, day, midnight);
    gamer.outcomes.Print();
    std::puts("");
}

}  // namespace

int main(int count, char** arguments) {
    // A word that is no number counts as 0, and 0 days means the first stages.
    const int days = count > 1 ? std::atoi(arguments[1]) : 30, seed = count > 2 ? std::atoi(arguments[2]) : 1;
    if (days < 0 || seed < 0) {
        std::fputs("usage: month [DAYS] [SEED]\n", stderr);
        return 2;
    }
    // Loaded before the processes split, so each of them has the rules.
    LoadRules();
    if (days == 0) {
        TryFirstStages(static_cast<uint32_t>(seed));
        return 0;
    }
    const Habit habits[] = {{"casual, 30 minutes a day", 15, {{12, 30}, {20, 30}}},
                            {"keen, two hours a day", 30, {{9, 15}, {12, 30}, {18, 30}, {21, 15}}},
                            {"campaign, an hour a day", 30, {{12, 30}, {20, 30}}, false}};
    std::vector<std::FILE*> diaries;
    for (const Habit& habit : habits) {
        // Each habit runs in a process of its own, since clock and random numbers are shared
        // within one. Its output goes to a file of its own and does not mix with the others.
        diaries.push_back(std::tmpfile());
        if (fork() != 0) continue;
        dup2(fileno(diaries.back()), STDOUT_FILENO);
        Live(habit, days, static_cast<uint32_t>(seed));
        // Needed because _exit does not write out what is still buffered.
        std::fflush(stdout);
        _exit(0);
    }
    while (wait(nullptr) > 0) {
    }
    // Printed in the order of the habits, whichever was ready first.
    for (std::FILE* diary : diaries) {
        // The child wrote through the same file position, which now stands at the end.
        std::rewind(diary);
        for (int letter; (letter = std::fgetc(diary)) != EOF;)
            std::putchar(letter);
    }
    return 0;
}
