// The arena: teams that defend themselves, and who stands above whom.

#include <algorithm>
#include <memory>

#include "account/ArenaInfo.h"
#include "account/InvenInfo.h"
#include "account/Prices.h"
#include "data/JsonRows.h"
#include "data/ServerValues.h"
#include "engine/base/Text.h"
#include "server/Career.h"
#include "server/Diary.h"
#include "server/Goods.h"
#include "server/Purchases.h"
#include "server/games/CampaignRecord.h"

using engine::Json;
using engine::ToText;

namespace {

/// Everybody who has a team has a rank of his own, from 1 without gaps.
struct Standing {
    static constexpr const char* Table = "arena";
    static constexpr int Keys = 1;
    static constexpr const char* Index = "rank";
    void Fields(Columns& row) {
        row("usn", usn);
        row("rank", rank);
        row("power", power);
        row("team", team);
        row("form", form);
        row("offers", offers);
    }

    uint32_t usn = 0;
    // A rank of 0 means no team yet: OwnStanding gives such a standing, and it must not be saved,
    // or the ranks would no longer run from 1.
    int rank = 0, power = 0;
    std::string team{};    // "2:2003,5:11"
    int form = 0;          // levels that his match is above his champions
    // ListOpponents writes it and StartFight checks against it.
    std::string offers{};  // whom he may fight: "101,1040,117,"
};

// One player's view of one fight, so each fight leaves two rows. Higher ids are newer, which is
// what the queries sort by.
struct Fight {
    static constexpr const char* Table = "fights";
    static constexpr int Keys = 1;
    static constexpr const char* Index = "usn";
    void Fields(Columns& row) {
        row("id", id);
        row("usn", usn);
        row("entry", entry);
    }

    uint32_t id = 0, usn = 0;
    std::string entry{};  // as clients read it
};

}  // namespace

// Teams --------------------------------------------------------------------------------------------------------------

/// A player's champions with what they wear, in that formation.
static ArenaInfo::Opponent SideOf(Database& database, uint32_t usn, const std::string& team) {
    // Works from what is saved, so items and champions must be in the database before this is
    // called. All champions share the one inventory of the side, which is filled before they are
    // updated, and the formation is set last.
    ArenaInfo::Opponent side;
    for (const Item& item : database.All<Item>("WHERE usn = ? AND isWorn", usn))
        side.Inven->InsertItem(std::make_shared<ItemInfo>(item.Tell()));
    for (const Champion& champion : database.All<Champion>("WHERE usn = ? AND grade > 0", usn)) {
        const auto record = side.getChamp(champion.id);
        record->inven = side.Inven;
        record->updateInfo(champion.Tell());
    }
    side.setFormation(team);
    return side;
}

/// Only own champions in own skins, each once, in open places.
static ArenaInfo::Opponent OwnSide(Command& command, const std::string& team) {
    ArenaInfo::Opponent side = SideOf(command.database, command.account.usn, team);
    std::vector<int> placed;
    for (size_t place = 0; place < side.formation.size(); ++place) {
        // A reference: the number is put right in the side itself, so what getFormation gives
        // later holds the corrected skins.
        int& there = side.formation[place];
        // One number holds both: the champion plus SkinFactor times the skin.
        const int champion = there % ArenaInfo::SkinFactor, skin = there / ArenaInfo::SkinFactor;
        there = champion + ArenaInfo::SkinFactor * OwnedSkin::Worn(command.database, command.account.usn,
                                                                   static_cast<uint32_t>(champion), skin);
        if (champion == 0) continue;
        // Bit 0 of the account's mask stands for the first place, as in OpenPlace.
        const bool isOpen = command.account.colosseumslot & (1 << place);
        // SideOf loads only champions with a grade above 0, so a grade of 0 tells that the player
        // doesn't own this one. A Refusal undoes the whole command, for WebServer::Handle commits
        // only after an answer of success.
        if (!isOpen || side.getChamp(static_cast<uint32_t>(champion))->grade == 0) throw Refusal{};
        // Compared without the skin, so the same champion in two skins is refused as well.
        if (std::find(placed.begin(), placed.end(), champion) != placed.end()) throw Refusal{};
        placed.push_back(champion);
    }
    if (placed.empty()) throw Refusal{};
    return side;
}

/// What a computer player is said to have done, with three of his champions: "812:467", played and won.
static void MakeCareer(Database& database, uint32_t usn, int kind, const std::string& matches,
                       const ArenaInfo::Opponent& side) {
    // The first champions get the larger shares and the third takes what is left, so that the sums
    // come out exactly. From "812:467" the first has 812 / 3 + 812 / 6 = 405 matches and 467 * 405
    // / 812 = 232 victories, the second 270 and 155, the third 137 and 80. Text without exactly
    // two parts makes no career.
    const std::vector<std::string> numbers = engine::Split(matches, ':');
    if (numbers.size() != 2) return;
    int played = engine::IntOr(numbers[0]), won = engine::IntOr(numbers[1]), left = 3;
    for (const int place : side.formation) {
        if (place == 0 || left == 0) continue;
        // Victories are divided by the matches that remain, not by all of them, so rounding is
        // made up for by the next champion. The maximum keeps a career of no matches from dividing
        // by zero.
        const int share = played / left + (left > 1 ? played / 6 : 0), victories = won * share / std::max(played, 1);
        // Draws are in tenths, so a match brings about 4 to 8 kills. Multiplying by the share
        // before dividing keeps the fraction.
        if (share > 0)
            Add(database, {.usn = usn,
                           .kind = kind,
                           .champion = static_cast<uint32_t>(place),
                           .played = share,
                           .won = victories,
                           .kills = share * Draw(40, 80) / 10,
                           .deaths = share * Draw(30, 70) / 10,
                           .assists = share * Draw(40, 90) / 10,
                           .gold = int64_t{share} * Draw(5000, 9000)});
        played -= share;
        won -= victories;
        --left;
    }
}

/// Computer players come with few champions who can take much, so that a fight lasts.
static void WearArmor(Database& database, Champion& champion, int champions) {
    constexpr uint32_t plate = 2301;
    // The fewer champions, the more life for each: 340 / 3 gives 113 per level, so 2260 at level
    // 20. The caller counts the places of the team, this champion's among them, so the divisor is
    // at least 1.
    const int lifePerLevel = 340 / champions;
    Item armor{.usn = champion.usn, .code = plate, .isWorn = true};
    armor.stats[0] = ZKStatusData::STATUSTYPEINDEX_LIFE + 1;
    armor.values[0] = lifePerLevel * champion.level;
    // Saved first, because the champion's slot refers to the armor by its id. The champion itself
    // is left for the caller to save, or the slot would be lost.
    database.Save(armor);
    champion.slots[ItemInfo::Armor] = armor.id;
}

namespace {

/// A computer player as the table has him.
struct Rival {
    Account account;
    int grade = 0;
    // The team is written as in Standing, the two careers as "played:won".
    std::string team, normal, ranked;
};

}  // namespace

static std::vector<Rival> ReadRivals() {
    std::vector<Rival> rivals;
    ReadJsonRows("RivalData", "rival", [&rivals](RequiredValues& row) {
        Rival rival{.account = {.usn = row.Uint("usn"),
                                .nickname = row.Text("nickname"),
                                .icon = row.Int("icon"),
                                .level = row.Int("lv")},
                    .grade = row.Int("grade"),
                    .team = row.Text("team"),
                    .normal = row.Text("normal"),
                    .ranked = row.Text("ranked")};
        // The fault can be judged only after all values have been read. A row with one is left out
        // whole, and the others still count.
        if (row.fault.empty()) rivals.push_back(std::move(rival));
    });
    return rivals;
}

/// The champions of a computer player as they defend him.
static ArenaInfo::Opponent SetUp(Database& database, const Rival& rival, Standing& standing) {
    // Fills in the team and its power and saves the standing, but leaves rank, form and offers as
    // the caller has them. So MakeRivals can hand in a new rank, and RenewRivals keeps the one
    // that was fought for.
    const uint32_t usn = standing.usn = rival.account.usn;
    const std::vector<std::string> places = engine::Split(rival.team, ',');
    for (const std::string& place : places) {
        Champion champion{.usn = usn, .grade = rival.grade, .level = rival.account.level};
        // What follows the colon is taken as the champion's id as it stands, so teams in the table
        // must name champions without a skin.
        engine::ReadInt(place.substr(place.find(':') + 1), champion.id);
        // Before the champion is saved, since this sets its armor slot.
        WearArmor(database, champion, static_cast<int>(places.size()));
        database.Save(champion);
    }
    // Reads back the rows that the loop has just saved; any earlier, the power would be that of a
    // team without them.
    ArenaInfo::Opponent side = SideOf(database, usn, rival.team);
    standing.team = rival.team;
    standing.power = side.power;
    database.Save(standing);
    return side;
}

// Fills an empty arena with the computer players, in the order of their table. OwnStanding calls
// it each time, so it has to be cheap and harmless once the arena has anybody in it.
void MakeRivals(Command& command) {
    Database& database = command.database;
    database.Know<Standing>();
    database.Know<Item>();
    // A single standing is enough to end here. So this must run before the first player gets a
    // rank, or the computer players would never come in.
    if (database.Number("SELECT COUNT(*) FROM arena") > 0) return;
    int rank = 0;
    for (Rival& rival : ReadRivals()) {
        const uint32_t usn = rival.account.usn;
        // A number that is already taken is passed over before the rank is counted up, which
        // leaves no gap in the ranks.
        if (database.Find<Account>(usn)) continue;
        rival.account.created = command.now;
        database.Save(rival.account);
        Standing standing{.rank = ++rank};
        const ArenaInfo::Opponent side = SetUp(database, rival, standing);
        MakeCareer(database, usn, Career::Normal, rival.normal, side);
        MakeCareer(database, usn, Career::Ranked, rival.ranked, side);
    }
}

// Builds the champions and armor of the computer players anew from the table. Accounts, careers,
// ranks and forms stay. Where MakeRivals has not run yet there are no standings, and nothing
// happens.
void RenewRivals(Database& database) {
    database.Know<Item>();
    database.Know<Champion>();
    for (const Rival& rival : ReadRivals()) {
        auto standing = database.Find<Standing>(rival.account.usn);
        if (!standing) continue;
        // The old rows go first: SetUp adds new armor each time, and SideOf would count all that
        // is worn.
        database.Run("DELETE FROM items WHERE usn = ?", standing->usn);
        database.Run("DELETE FROM champions WHERE usn = ?", standing->usn);
        SetUp(database, rival, *standing);
    }
}

// The player's standing, or one of rank 0 that is not in the database. It makes sure that the
// computer players are there, so call it before counting or listing the arena.
static Standing OwnStanding(Command& command) {
    MakeRivals(command);
    return command.database.Find<Standing>(command.account.usn).value_or(Standing{.usn = command.account.usn});
}

static void TellOwnTeam(Command& command) {
    const Standing own = OwnStanding(command);
    command.answer["slot"] = own.team;
    command.answer["rank"] = own.rank;
}

static void SetDefence(Command& command) {
    // Checks the team before anything is changed, and stores the checked formation instead of the
    // client's own text.
    const ArenaInfo::Opponent side = OwnSide(command, command.Text("team"));
    Standing own = OwnStanding(command);
    // A newcomer goes to the end: with 200 teams he gets rank 201. The computer players are
    // counted too, since OwnStanding has brought them in. Whoever has a rank keeps it when he
    // changes his team.
    if (own.rank == 0) own.rank = static_cast<int>(command.database.Number("SELECT COUNT(*) + 1 FROM arena"));
    own.team = side.getFormation();
    own.power = side.power;
    command.database.Save(own);
}

// Others -------------------------------------------------------------------------------------------------------------

static Json TellStanding(Database& database, const Standing& standing) {
    const Account player = database.Find<Account>(standing.usn).value_or(Account());
    return Json::Object({{"usn", standing.usn},
                         {"nickname", player.nickname},
                         {"lv", player.level},
                         {"iconid", player.icon},
                         {"rank", standing.rank},
                         {"fp", standing.power}});
}

/// The level of the computer players whom this player beats two times in three.
static int MatchingLevel(Database& database, const Standing& own) {
    // Always divided by three, so a smaller team counts as weaker: levels 20, 22 and 25 with a
    // form of 4 give 67 / 3 + 4 = 26, but two champions of level 30 without form only 20.
    constexpr int usual = 3;  // champions in a formation
    ArenaInfo::Opponent side = SideOf(database, own.usn, own.team);
    int levels = 0;
    for (const int there : side.formation)
        if (there) levels += side.getChamp(static_cast<uint32_t>(there % ArenaInfo::SkinFactor))->level;
    return levels / usual + own.form;
}

/// The level of a player's match stays where it is at two victories for each defeat. Victories over weaker ones and
/// defeats by stronger ones prove nothing.
static void LearnFrom(Database& database, Standing& own, uint32_t other, bool isWon) {
    // Changes the standing in memory only; the caller saves it.
    constexpr int worst = -20, best = 30;
    // Only fights with computer players teach anything, those whose numbers are below FirstPlayer.
    if (other >= FirstPlayer) return;
    const int above = database.Find<Account>(other).value_or(Account()).level - MatchingLevel(database, own);
    // One step up for a victory and two down for a defeat cancel out at two to one. At a matching
    // level of 26, beating level 25 still counts and beating level 24 does not; a defeat by level
    // 27 counts, one by level 28 does not.
    if (isWon ? above >= -1 : above <= 1) own.form = std::clamp(own.form + (isWon ? 1 : -2), worst, best);
}

/// The rank of somebody who matches this player; 0: he has no team yet.
static int FindMatch(Database& database, const Standing& own) {
    if (own.rank == 0) return 0;
    // Takes the three computer players whose level is nearest, the better rank first among equals,
    // and draws one of them, so that the match differs from one list to the next.
    constexpr std::string_view oneOfTheNearest =
        "SELECT rank FROM (SELECT rank FROM arena JOIN accounts USING (usn) WHERE usn < ? "
        "ORDER BY ABS(level - ?), rank LIMIT 3) ORDER BY RANDOM() LIMIT 1";
    return static_cast<int>(database.Number(oneOfTheNearest, FirstPlayer, MatchingLevel(database, own)));
}

/// Three opponents on offer: a match, and two near the player or near that one, whoever is better; most of them above.
static void ListOpponents(Command& command) {
    constexpr int offered = 3;
    Standing own = OwnStanding(command);
    Database& database = command.database;
    const auto last = static_cast<int>(database.Number("SELECT COUNT(*) FROM arena"));
    // Without a team there is neither rank nor match, so the search starts from behind the last
    // one.
    const int match = FindMatch(database, own), rank = match > 0 ? std::min(own.rank, match) : last + 1;
    // Reaches up by a quarter of the rank, by three places at least, but not past the first, and
    // leaves enough places below it at the end of the list. With 200 teams, own rank 100 and a
    // match at 80, it is 80 - 20 = 60.
    const int highest = std::max(1, std::min(rank - std::max(rank / 4, 3), last - offered));
    std::vector<int> near;
    // In that example these are the places 60 to 81 without 80. For the first of all the range is
    // stretched down to rank 4, so that there is still somebody to offer.
    for (int place = highest; place <= std::min(last, std::max(rank + 1, highest + offered)); ++place)
        if (place != own.rank && place != match) near.push_back(place);
    // Drops places at random until there is room for the match, or down to three when there is
    // none.
    while (near.size() > static_cast<size_t>(match > 0 ? offered - 1 : offered))
        near.erase(near.begin() + Draw(0, static_cast<int>(near.size()) - 1));
    // Put in by its rank, so its position in the list doesn't give it away.
    if (match > 0) near.insert(std::ranges::lower_bound(near, match), match);
    command.answer["rank"] = own.rank;
    Json& list = command.answer["colosseum"] = Json::List();
    // A new list replaces the old offers; whoever was only on the former one can't be fought any
    // more.
    own.offers.clear();
    for (const int place : near)
        for (const Standing& standing : database.All<Standing>("WHERE rank = ?", place)) {
            list.Add(TellStanding(database, standing));
            own.offers += ToText(standing.usn) + ",";
        }
    // A player without a team sees opponents, but his standing of rank 0 must stay out of the
    // table.
    if (own.rank > 0) database.Save(own);
}

static Json TellTeam(Database& database, const Standing& opponent) {
    return Json::Object({{"relic", TellAll<Item>(database, "WHERE usn = ? AND isWorn", opponent.usn)},
                         {"champ", TellAll<Champion>(database, "WHERE usn = ? AND grade > 0", opponent.usn)},
                         {"slot", opponent.team}});
}

static void TellOpponent(Command& command) {
    const auto opponent = command.database.Find<Standing>(command.Int("usn"));
    if (!opponent) throw Refusal{};
    command.answer = TellTeam(command.database, *opponent);
}

static void TellRanking(Command& command) {
    // Comes before the query, since it may be what fills the arena.
    const Standing own = OwnStanding(command);
    Json& best = command.answer["top50"] = Json::List();
    for (const Standing& standing : command.database.All<Standing>("ORDER BY rank LIMIT 50"))
        best.Add(TellStanding(command.database, standing));
    command.answer["myrank"] = Json::Object({{"rank", own.rank}, {"fp", own.power}});
}

static constexpr int FightsKept = 20;  // of each player

static void TellFights(Command& command) {
    Json& list = command.answer["history"] = Json::List();
    // Newest first; an entry that can't be parsed is left out.
    for (const Fight& fight :
         command.database.All<Fight>("WHERE usn = ? ORDER BY id DESC LIMIT ?", command.account.usn, FightsKept))
        if (const auto entry = Json::Parse(fight.entry)) list.Add(*entry);
}

// Fights -------------------------------------------------------------------------------------------------------------

/// A fight begins only with one of those on offer: nobody picks his place. It counts as lost until its victory is told.
static void StartFight(Command& command) {
    constexpr const char* hasChanged = "-2";
    Account& account = command.account;
    // All checks come before the first change.
    if (account.arenaLeft <= 0) throw Refusal{};
    const ArenaInfo::Opponent side = OwnSide(command, command.Text("team"));
    const auto opponent = command.database.Find<Standing>(command.Int("fusn"));
    Standing own = OwnStanding(command);
    if (!opponent || own.rank == 0) throw Refusal{};
    const std::vector<std::string> offers = engine::Split(own.offers, ',');
    const bool isOffered = std::ranges::find(offers, ToText(opponent->usn)) != offers.end();
    // The defence that the client has seen must still be the one in force. If it isn't, or the
    // opponent is not on offer, the client gets a game number that says so, and no fight of the
    // day is used up.
    if (!isOffered || opponent->team != command.Text("defteam")) {
        command.answer["gameid"] = hasChanged;
        return;
    }
    --account.arenaLeft;
    // Kept from before the defeat that is entered next, for FinishFight to go back to.
    const int form = own.form;
    // Whoever breaks off a fight is left with the defeat. From a form of 4 it leads to 2, and a
    // victory told later makes it 4 + 1 = 5, not 3.
    LearnFrom(command.database, own, opponent->usn, false);
    command.database.Save(own);
    std::vector<uint32_t> squad;
    for (const int there : side.formation)
        if (there) squad.push_back(static_cast<uint32_t>(there % ArenaInfo::SkinFactor));
    const Json list = Json::Object({{"colosseum", Json::List({TellStanding(command.database, *opponent)})}});
    const Json team = TellTeam(command.database, *opponent);
    for (const Json::Member& member : team.Members())  // what he has seen of the other one may be old by now
        command.answer[member.name] = member.value;
    // The play remembers power, formation and defence as they are now. Either player may set
    // another team before the fight ends, and NoteFight has to tell of the ones that fought.
    Play::Begin(command,
                {.kind = Play::Arena,
                 .worth = side.power,
                 .opponent = opponent->usn,
                 .form = form,
                 .team = side.getFormation(),
                 .defence = opponent->team},
                {.mode = GameTerms::Mode::Arena,
                 .formation = side.getFormation(),
                 .answers = {{WebServerRequest::user_info_get, TellFighters(command, squad)},
                             {WebServerRequest::colosseum_list, list},
                             {WebServerRequest::colosseum_info, team}}});
    Goods(command).TellAccount();
}

// Adds a fight to the past ones of `own`, with `other` described as he is at this moment.
static void Keep(Command& command, const Standing& own, const Standing& other, Json entry) {
    const Account player = command.database.Find<Account>(other.usn).value_or(Account());
    entry["iconid"] = player.icon;
    entry["lv"] = player.level;
    entry["nickname"] = player.nickname;
    entry["playtime"] = command.Reported("playtime");
    entry["gtime"] = command.now.ToText();
    Fight fight{.usn = own.usn, .entry = entry.Write()};
    command.database.Save(fight);
    // The new fight is saved already, so the offset of 20 finds the 21st newest, and it goes with
    // all older ones. With 20 or fewer the inner query gives NULL, the comparison is never true,
    // and nothing is deleted.
    command.database.Run(
        "DELETE FROM fights WHERE usn = ?1 AND id <= (SELECT id FROM fights WHERE usn = ?1 ORDER BY id DESC LIMIT 1 "
        "OFFSET ?2)",
        own.usn, FightsKept);
}

/// Both players find the fight among their past ones, each as his own side saw it.
static void NoteFight(Command& command, const Play& play, const Standing& own, const Standing& other, bool isWon,
                      int climbed) {
    struct Side {
        int power;
        std::string team, alive;
    };
    // Who was left alive on either side comes from the referee's report, not from the client.
    const Side attack{play.worth, play.team, command.report["team"].Text()},
        defence{other.power, play.defence, command.report["defteam"].Text()};
    // Type 0 is an attack and 1 a defence.
    const auto seenBy = [](const Side& side, const Side& target, bool isAttack, bool hasWon, int places) {
        return Json::Object({{"type", isAttack ? 0 : 1},
                             {"result", hasWon ? 1 : 0},
                             {"rank", places},
                             {"fp", side.power},
                             {"targetfp", target.power},
                             {"team", side.team},
                             {"survive", side.alive},
                             {"targetteam", target.team},
                             {"targetsurvive", target.alive}});
    };
    Keep(command, own, other, seenBy(attack, defence, true, isWon, climbed));
    // The same fight mirrored: a climb from rank 100 to 80 is 20 places for the attacker and -20
    // for the defender.
    Keep(command, other, own, seenBy(defence, attack, false, !isWon, -climbed));
}

/// A player who beats somebody above him takes his place. Gives how many places he has climbed.
static int Climb(Database& database, Standing& own, Standing& other) {
    // Ranks count downwards, so beating somebody below gives a negative number, which is made 0
    // and moves nobody.
    const int climbed = std::max(own.rank - other.rank, 0);
    if (climbed == 0) return 0;
    // Swapping keeps every rank taken exactly once. Only the other standing is saved here; the
    // caller has to save the player's own, or two players would share a rank.
    std::swap(own.rank, other.rank);
    database.Save(other);
    return climbed;
}

static void FinishFight(Command& command) {
    const Play play = Play::End(command, Play::Arena);
    // Both standings are read anew: ranks may have moved since the fight began, and places are
    // exchanged as they are now.
    Standing own = OwnStanding(command);
    auto other = command.database.Find<Standing>(play.opponent);
    if (!other) throw Refusal{};
    const bool isWon = command.Reported("clear") > 0;
    const int climbed = isWon ? Climb(command.database, own, *other) : 0;
    if (isWon) {
        // Must come before LearnFrom, which measures the opponent against this form. After a
        // defeat nothing is left to do, as StartFight has entered it.
        own.form = play.form;  // from before the fight, which has counted as lost so far
        LearnFrom(command.database, own, other->usn, true);
    }
    command.database.Save(own);
    NoteFight(command, play, own, *other, isWon, climbed);
    Account& account = command.account;
    // Only such a fight counts for the account's total and for quests; one that was given up still
    // gets its place in the history.
    if (!command.report.IsNone()) {  // it was fought to its end
        ++account.colosseum;
        CountQuest(command, QuestData::Arena);
    }
    // The best rank so far is the smallest, and 0 means none yet. It is taken after the climb, so
    // the new place counts.
    account.maxcrank = account.maxcrank == 0 ? own.rank : std::min(account.maxcrank, own.rank);
    command.answer["rank"] = own.rank;
    Goods(command).TellAccount();
}

/// The fights of the day begin anew after an advert.
static void RenewFights(Command& command) {
    // Only when all are used up, so the fights that are left can't be topped up or lost.
    if (command.account.arenaLeft > 0) throw Refusal{};
    command.account.arenaLeft = Prices::ArenaFights;
}

/// Nobody has to wait between two fights, so there is nothing to pay for.
static void EndWaiting(Command& command) {
    Goods(command).TellAccount();
}

static void OpenPlace(Command& command) {
    // Clients count places from 1, the mask from bit 0.
    const int place = command.Int("slot") - 1;
    int& open = command.account.colosseumslot;
    // Checked before the payment, so nobody pays for a place that is open already or doesn't
    // exist.
    if (place < 0 || place >= 9 || (open & (1 << place))) throw Refusal{};
    Goods goods(command);
    goods.PayRubies(Prices::ArenaSlot);
    open |= 1 << place;
    // Told last, so that the client sees both the rubies that are left and the new place.
    goods.TellAccount();
}

// --------------------------------------------------------------------------------------------------------------------

std::span<const CommandRow> ArenaCommands() {
    // The third value is the system that the player's level must have opened before WebServer::Run
    // calls the handler. The end of a fight names none. The rows are static because the span that
    // is returned only points to them.
    static constexpr CommandRow rows[] = {
        {WebServerRequest::colosseum_myinfo, TellOwnTeam, OpenSystem::Arena},
        {WebServerRequest::colosseum_def_set, SetDefence, OpenSystem::Arena},
        {WebServerRequest::colosseum_list, ListOpponents, OpenSystem::Arena},
        {WebServerRequest::colosseum_info, TellOpponent, OpenSystem::Arena},
        {WebServerRequest::colosseum_rank, TellRanking},
        {WebServerRequest::colosseum_history, TellFights, OpenSystem::Arena},
        {WebServerRequest::game_colosseum_start, StartFight, OpenSystem::Arena},
        {WebServerRequest::game_colosseum_finish, FinishFight},
        {WebServerRequest::game_colosseum_init, RenewFights, OpenSystem::Arena},
        {WebServerRequest::game_colosseum_slot_buy, OpenPlace, OpenSystem::Arena},
        {WebServerRequest::game_colosseum_reset, EndWaiting, OpenSystem::Arena},
        {WebServerRequest::game_chmode_reset, EndWaiting, OpenSystem::Challenge},
    };
    return rows;
}
