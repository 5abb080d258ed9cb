// Profiles, and who has won most matches.

#include <algorithm>
#include <span>
#include <utility>

#include "account/Prices.h"
#include "account/ServerClock.h"
#include "engine/base/Text.h"
#include "server/Career.h"
#include "server/Diary.h"
#include "server/Mail.h"

using engine::Json;

// Champion 0 stands for the total over all champions. Without a row the result is an empty career
// that carries the right keys, so it can be added to and saved at once.
static Career CareerOf(Database& database, uint32_t usn, int kind, uint32_t champion = 0) {
    return database.Find<Career>(usn, kind, champion).value_or(Career{.usn = usn, .kind = kind, .champion = champion});
}

// Books results twice: in the player's total and in the row of the champion played. One win with
// champion 7 raises both row 0 and row 7 by one. The champion must not be 0 here, or the total
// would grow twice.
void Add(Database& database, const Career& more) {
    for (const uint32_t champion : {0u, more.champion}) {
        Career career = CareerOf(database, more.usn, more.kind, champion);
        career.played += more.played;
        career.won += more.won;
        career.kills += more.kills;
        career.deaths += more.deaths;
        career.assists += more.assists;
        career.gold += more.gold;
        database.Save(career);
    }
}

// Rankings -----------------------------------------------------------------------------------------------------------

/// The player who has won most comes first, and among equals the one who has lost least. 0 for who has not played.
static int64_t PlaceOf(Database& database, const Career& own) {
    if (own.played == 0) return 0;
    // Counts those ahead and adds one. With 10 wins in 15 matches, rivals with 12 in 30 and 10 in
    // 14 are ahead and one with 10 in 20 is behind, which makes place 3. At equal wins, fewer
    // matches mean fewer losses. The usn settles full ties, so no two players share a place.
    return 1 + database.Number(
                   "SELECT COUNT(*) FROM careers WHERE champion = 0 AND kind = ?1 AND (won > ?2 OR (won = ?2 AND "
                   "(played < ?3 OR (played = ?3 AND usn < ?4))))",
                   own.kind, own.won, own.played, own.usn);
}

static Json TellPlace(const Career& career, int64_t place) {
    return Json::Object({{"rank", place}, {"cnt", career.played}, {"win", career.won}});
}

static void TellOwnPlaces(Command& command) {
    MakeRivals(command);
    for (const auto& [name, kind] : {std::pair{"myNRank", Career::Normal}, {"myPRank", Career::Ranked}}) {
        const Career own = CareerOf(command.database, command.account.usn, kind);
        command.answer[name] = TellPlace(own, PlaceOf(command.database, own));
    }
}

// The player's own places come first, and the call also makes the rivals before the lists are
// read.
static void TellRankings(Command& command) {
    TellOwnPlaces(command);
    for (const auto& [name, kind] : {std::pair{"NRank", Career::Normal}, {"PRank", Career::Ranked}}) {
        Json list = Json::List();
        int place = 0;
        // This order must stay the same as the comparison in PlaceOf; otherwise a player's own
        // place would differ from his line in the list.
        for (const Career& career : command.database.All<Career>(
                 "WHERE champion = 0 AND kind = ? ORDER BY won DESC, played, usn LIMIT 50", kind)) {
            // A career whose account is missing still takes up a line, so the places below it stay
            // right.
            const Account player = command.database.Find<Account>(career.usn).value_or(Account());
            Json entry = TellPlace(career, ++place);
            entry["usn"] = player.usn;
            entry["nickname"] = player.nickname;
            entry["lv"] = player.level;
            entry["iconid"] = player.icon;
            // The total in row 0 is kept out, or it would always win. Equal counts go to the lower
            // id.
            const auto most = command.database.All<Career>(
                "WHERE usn = ? AND kind = ? AND champion > 0 ORDER BY played DESC, champion LIMIT 1", career.usn, kind);
            entry["champ"] = most.empty() ? 0 : most[0].champion;
            list.Add(std::move(entry));
        }
        command.answer[name] = std::move(list);
    }
}

// Seasons ------------------------------------------------------------------------------------------------------------

namespace {

// One row for each player, with the last month that has been settled for him.
struct PaidSeason {
    static constexpr const char* Table = "seasons";
    static constexpr int Keys = 1;
    void Fields(Columns& row) {
        row("usn", usn);
        row("month", month);
    }

    uint32_t usn = 0;
    int month = 0;  // since the year 0
};

}  // namespace

static void Pay(Command& command, std::span<const Prices::Season> places, int64_t place) {
    // The first row that reaches the place wins, so the rows must rise by last. With rows that end
    // at 1, 3 and 10, place 2 takes the second.
    const auto reward = std::find_if(places.begin(), places.end(), [&](const auto& row) { return place <= row.last; });
    // Place 0, for a player without matches, would fit the first row and has to be turned away
    // here.
    if (place < 1 || reward == places.end()) return;
    std::string text = engine::Format("R:0:{0},C:0:{1}", reward->rubies, reward->coins);
    if (reward->stones > 0) text += engine::Format(",I:1:{0}", reward->stones);
    Mail::Send(command, "season", text);
}

// Pays a player once for each new month in which this is called. The places are those of the
// moment of payment, not of the month's end.
void PaySeason(Command& command) {
    Database& database = command.database;
    const uint32_t usn = command.account.usn;
    const engine::Date today = ServerClock::Morning(command.now);
    PaidSeason paid = database.Find<PaidSeason>(usn).value_or(PaidSeason{.usn = usn});
    // Counting months through makes neighbours differ by one across a new year: month 12 of the
    // year 2000 is 24012, and month 1 of 2001 is 24013.
    const int month = today.Year() * 12 + today.Month(), before = paid.month;
    // When the clock was ahead, the next month has been paid for already, but none after it.
    paid.month = std::clamp(before, month, month + 1);
    // Say that this month is 100. A paid 98 becomes 100 and goes on; 100 and 101 stay as they are
    // and end here; 105 is pulled back to 101 and saved, but not paid.
    if (before == paid.month) return;
    // Saved before any mail goes out, so that a later call in this month ends above.
    database.Save(paid);
    if (before == 0 || before > month) return;  // 0: his first one
    MakeRivals(command);
    for (const int kind : {Career::Normal, Career::Ranked})
        Pay(command, Prices::seasons, PlaceOf(database, CareerOf(database, usn, kind)));
    Pay(command, Prices::seasonsOfArena, database.Number("SELECT rank FROM arena WHERE usn = ?", usn));
}

// Profiles -----------------------------------------------------------------------------------------------------------

namespace {

/// Where a player stood among those who play normal matches, on a day on which somebody looked.
struct PastPlace {
    // The player and the day are the key, so a second look on the same day replaces that day's
    // place.
    static constexpr const char* Table = "places";
    static constexpr int Keys = 2;
    void Fields(Columns& row) {
        row("usn", usn);
        row("day", day);
        row("place", place);
    }

    uint32_t usn = 0;
    engine::Date day{};
    int64_t place = 0;
};

}  // namespace

// Gives the places of the last five days on which somebody looked, the oldest first, as one text.
// The look itself records today's place of the player who is looked at.
static std::string PlacesOf(Command& command, uint32_t usn) {
    Database& database = command.database;
    constexpr int shown = 5;
    PastPlace today{.usn = usn,
                    .day = ServerClock::Morning(command.now),
                    .place = PlaceOf(database, CareerOf(database, usn, Career::Normal))};
    // Saved before the query, which has to find today's row too.
    database.Save(today);
    std::string places;
    int count = 0;
    // Rows come newest first, and each is put in front of the text. Places 3 today, then 5, then 8
    // build "3", "5,3" and "8,5,3".
    for (const PastPlace& past : database.All<PastPlace>("WHERE usn = ? ORDER BY day DESC LIMIT ?", usn, shown))
        places = engine::ToText(past.place) + (count++ ? "," : "") + places;
    // Missing days are filled on the old side: "8,5,3" becomes "0,0,8,5,3". A real place is at
    // least 1 for anyone who has played.
    for (; count < shown; ++count)
        places = "0," + places;
    return places;
}

/// The champions that he plays most.
static Json TellChampions(Database& database, uint32_t usn, int kind) {
    Json list = Json::List();
    for (const Career& career : database.All<Career>(
             "WHERE usn = ? AND kind = ? AND champion > 0 ORDER BY played DESC, champion LIMIT 3", usn, kind)) {
        const Champion champion = database.Find<Champion>(usn, career.champion).value_or(Champion());
        // Average per match, with the divisor held at 1 or more. Three wins in four matches give
        // 0.75, and a win rate of 75. The ratio of kills and assists to deaths is guarded
        // likewise: 5 kills, 4 assists and no death give 9.
        const auto each = [&](int64_t sum) { return static_cast<double>(sum) / std::max(career.played, 1); };
        list.Add(Json::Object(
            {{"champid", career.champion},
             {"grade", champion.grade},
             {"lv", champion.level},
             {"play", career.played},
             {"win", career.won},
             {"kill", each(career.kills)},
             {"death", each(career.deaths)},
             {"assist", each(career.assists)},
             {"gold", each(career.gold)},
             {"winrate", 100 * each(career.won)},
             {"kda", static_cast<double>(career.kills + career.assists) / std::max(career.deaths, int64_t{1})}}));
    }
    return list;
}

static void TellProfile(Command& command) {
    // The profile is that of the player named in the message, not of the one who asks.
    const auto player = command.database.Find<Account>(command.Int("usn"));
    if (!player) throw Refusal{};
    command.answer["champs"] = TellChampions(command.database, player->usn, Career::Normal);
    command.answer["rchamps"] = TellChampions(command.database, player->usn, Career::Ranked);
    command.answer["rank"] = PlacesOf(command, player->usn);
}

// --------------------------------------------------------------------------------------------------------------------

std::span<const CommandRow> RankingCommands() {
    // Both requests for a profile share one answer.
    static constexpr CommandRow rows[] = {
        {WebServerRequest::rank_pvp, TellRankings},
        {WebServerRequest::rank_myrank, TellOwnPlaces},
        {WebServerRequest::login_master_info_get, TellProfile},
        {WebServerRequest::user_master_info_get, TellProfile},
    };
    return rows;
}
