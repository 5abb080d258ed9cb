/*
 * Lists the stored fields of players, champions and sign-ins, turns players and champions into
 * JSON for clients, and keeps the rules for levels, lessons, waits and the daily limits.
 * UserFields is the link between storing and telling: Account::Fields runs it over database
 * columns and Account::Tell over a collector of JSON, so a field added there reaches both. Refresh
 * brings an account up to date and has to come before a command looks at energy or daily counts.
 * The rules change only the object in memory; saving it is up to the caller.
 */
#include "server/Account.h"

#include <algorithm>

#include "account/Limits.h"
#include "account/Prices.h"
#include "account/ServerClock.h"

using engine::Date;
using engine::Json;
using engine::TimeSpan;

// The last argument of Of is seconds; the second, used in ShortenWaits, is hours.
static constexpr TimeSpan EnergyPause = TimeSpan::Of(0, 0, 0, Prices::EnergyPause);

// Fields -------------------------------------------------------------------------------------------------------------

/// What clients know under the same names.
template <class Row, class Record>
static void UserFields(Row& row, Record& account) {
    // The record is a template parameter too, because Fields passes an account that can be changed
    // and Tell a const one.
    row("coin", account.coin);
    row("ruby", account.ruby);
    row("exp", account.exp);
    row("vip", account.vip);
    row("vipexp", account.vipexp);
    row("energy", account.energy);
    row("tutorial", account.tutorial);
    row("checkin7", account.checkin7);
    row("promotion", account.promotion);
    row("ad", account.ad);
    row("enchant1", account.enchant1);
    row("enchant2", account.enchant2);
    row("enchant3", account.enchant3);
    row("enchant4", account.enchant4);
    row("enchant5", account.enchant5);
    row("grantmagic", account.grantmagic);
    row("extract", account.extract);
    row("produce", account.produce);
    row("gachar", account.gachar);
    row("practice", account.practice);
    row("glory", account.glory);
    row("cave", account.cave);
    row("upoai", account.upoai);
    row("upopvp", account.upopvp);
    row("explorer", account.explorer);
    row("pvp", account.pvp);
    row("gwin", account.gwin);
    row("rwin", account.rwin);
    row("colosseum", account.colosseum);
    row("spin", account.spin);
    row("inven", account.inven);
    row("jexplorer", account.jexplorer);
    row("maxcrank", account.maxcrank);
    row("colosseumslot", account.colosseumslot);
    row("recharge", account.recharge);
    row("exptime", account.exptime);
    row("cointime", account.cointime);
    row("spintime", account.spintime);
    row("cgacharTime", account.cgacharTime);
    row("rgachar", account.rgachar);
    row("ggstime", account.ggstime);
    row("rgstime", account.rgstime);
    row("jexplorertime", account.jexplorertime);
    row("dodgetime", account.dodgetime);
}

void Account::Fields(Columns& row) {
    row("usn", usn);
    row("nickname", nickname);
    row("icon", icon);
    // The keys are listed here and not in UserFields, because whatever stands there is also told
    // to the client.
    row("loginKey", loginKey);
    row("gameKey", gameKey);
    row("channel", channel);
    row("created", created);
    row("seen", seen);
    row("bundle", bundle);
    row("level", level);
    UserFields(row, *this);
    row("dailyRuby", dailyRuby);
    row("dailyRuby2", dailyRuby2);
    row("dailyRuby3", dailyRuby3);
    row("morning", morning);
    row("energyBought", energyBought);
    row("coinsBought", coinsBought);
    row("manyCoinsBought", manyCoinsBought);
    row("advertMails", advertMails);
    row("gloryLeft", gloryLeft);
    row("caveLeft", caveLeft);
    row("arenaLeft", arenaLeft);
    row("maxstg", maxstg);
    row("news", news);
}

void Champion::Fields(Columns& row) {
    row("usn", usn);
    row("id", id);
    row("grade", grade);
    row("level", level);
    row("exp", exp);
    row("win", win);
    row("lose", lose);
    row("rwin", rwin);
    row("rlose", rlose);
    row("slot", slots);
    row("stones", stones);
}

void SignIn::Fields(Columns& row) {
    row("token", token);
    row("key", key);
    row("usn", usn);
    row("tables", tables);
    row("lastNumber", lastNumber);
    row("lastAnswer", lastAnswer);
}

// For clients --------------------------------------------------------------------------------------------------------

static std::string TimeText(Date time, std::string_view pattern = "yyyy-MM-dd HH:mm:ss") {
    // A time that was never set is told as an empty text, not as some early date.
    return time.Never() ? "" : time.ToText(pattern);
}

namespace {

struct UserObject {
    void operator()(const char* name, int value) { user[name] = value; }
    void operator()(const char* name, Date value) { user[name] = TimeText(value); }
    Json user = Json::Object();
};

}  // namespace

Json Account::Tell() const {
    UserObject object;
    UserFields(object, *this);
    Json& user = object.user;
    // Clients know the level as lv while its column is called level, so it can't come from
    // UserFields. The next two are computed and not stored.
    user["lv"] = level;
    user["nexp"] = NextExperience();
    user["maxenergy"] = MaxEnergy();
    // Only the day counts for these three, so they are told without a time, unlike the dates in
    // UserFields.
    user["dailyRuby"] = TimeText(dailyRuby, "yyyy-MM-dd");
    user["dailyRuby2"] = TimeText(dailyRuby2, "yyyy-MM-dd");
    user["dailyRuby3"] = TimeText(dailyRuby3, "yyyy-MM-dd");
    // The name refers to a member of object, so a plain return would copy the whole JSON value.
    return std::move(user);
}

Json Champion::Tell() const {
    Json champion = Json::Object({{"champid", id},
                                  {"grade", grade},
                                  {"lv", level},
                                  {"exp", exp},
                                  {"win", win},
                                  {"lose", lose},
                                  {"rwin", rwin},
                                  {"rlose", rlose}});
    // The one stored column becomes six members, slot0 to slot5.
    for (size_t slot = 0; slot < slots.size(); ++slot)
        champion["slot" + std::to_string(slot)] = slots[slot];
    return champion;
}

// Rules --------------------------------------------------------------------------------------------------------------

int Account::NextExperience() const {
    const int beyond = std::max(level - 20, 0);  // the first twenty come in days, the last ones in months
    // Level 1 needs 100 and level 20 needs 860; at level 25 it is 100 + 960 + 250 = 1310. The 0 at
    // the highest level is what ends the loop in Earn.
    return level >= Limits::PlayerLevel ? 0 : 100 + 40 * (level - 1) + 10 * beyond * beyond;
}

bool Account::Earn(int experience, int coins) {
    const int before = level;
    coin += coins;
    exp += experience;
    // One gain may reach several levels. With 250 at level 1, 100 are spent for level 2 and 140
    // for level 3, and 10 remain.
    while (NextExperience() != 0 && exp >= NextExperience()) {
        exp -= NextExperience();
        ++level;
        // The level has been raised already, so this fills up to the new maximum before the bonus
        // is added. At level 2 that is 61, while a player who has 80 keeps them and gets the bonus
        // on top.
        energy = std::max(energy, MaxEnergy()) + Prices::EnergyForLevel(level);
    }
    // No experience piles up at the highest level.
    if (NextExperience() == 0) exp = 0;
    return level > before;
}

bool Account::Learn(int lesson) {
    if (tutorial >= lesson) return false;
    // From the Mail lesson on, the tutorial counts as done. A lesson at or below the stored one
    // has returned before this, so progress never goes back.
    tutorial = lesson >= TutorialStep::Mail ? int{TutorialStep::Done} : lesson;
    return true;
}

Date& Account::FreeCard(size_t book) {
    // The order has to match Prices::books, since ShortenWaits uses one index for both. The book
    // must be 0 to 3.
    Date* const times[] = {&cgacharTime, &rgachar, &ggstime, &rgstime};
    return *times[book];
}

/// When the clock was ahead for a moment, he waits from now on, and not until then.
void Account::ShortenWaits(Date now) {
    // The minimum can only bring an end nearer, so a wait that is within its usual length stays
    // untouched.
    const auto shorten = [now](Date& end, int hours) { end = std::min(end, now + TimeSpan::Of(0, hours, 0, 0)); };
    recharge = std::min(recharge, now + EnergyPause);
    shorten(spintime, 0);  // when he turned it
    shorten(dodgetime, Prices::ExpeditionAdvertHours);
    // Grades count from 1 and the array from 0. Without an expedition the grade is 0, which would
    // give an index of -1.
    if (jexplorer > 0) shorten(jexplorertime, Prices::ExpeditionHours[jexplorer - 1]);
    for (size_t book = 0; book < std::size(Prices::books); ++book)
        shorten(FreeCard(book), Prices::books[book].hours);
}

std::vector<Account> Account::Named(Database& database, const std::string& nickname) {
    // The comparison in the order is 0 for the exact spelling and 1 for another one, so the exact
    // name comes first and the lower usn decides among the rest.
    return database.All<Account>("WHERE nickname = ?1 COLLATE NOCASE ORDER BY nickname <> ?1, usn", nickname);
}

void Account::Refresh(Date now) {
    // Two sums of at most a billion still fit into an int, so a capped sum can take a further gain
    // of that size.
    for (int* sum : {&coin, &ruby, &energy, &vipexp})
        *sum = std::min(*sum, Most);
    ShortenWaits(now);
    if (energy < MaxEnergy() && recharge.Never()) recharge = now + EnergyPause;
    // The condition does the work: each call that returns true has given back energy, and the loop
    // goes on until all the pauses that have passed are made up for.
    while (Limits::RegainEnergy(energy, MaxEnergy(), recharge, now)) {
    }
    // Full energy stops the clock, so that the first pause after spending some starts from then.
    if (energy >= MaxEnergy()) recharge = {};

    const Date next = ServerClock::Next(now, ServerClock::NewDay);
    // The field holds the coming morning, not the last one. While it is still the next one, the
    // day is the same and the counts stay; a new account has no date yet and gets its plays on the
    // first call.
    if (morning == next) return;
    morning = next;
    energyBought = coinsBought = manyCoinsBought = advertMails = 0;
    arenaLeft = Prices::ArenaFights;
    gloryLeft = caveLeft = Prices::ChallengeTries;
}
