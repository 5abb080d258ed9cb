/*
 * Checks how the player's account takes over the server's object and how it changes by itself with
 * time. UpdateInfo tests the whole object before it takes anything, and turns server times into
 * device times with the shift that the fixture sets. Energy and the daily counters move on only
 * when their check methods are called, one step per call.
 */
#include "account/MyInfo.h"

#include <gtest/gtest.h>

#include "account/ArenaInfo.h"
#include "account/ChampInfo.h"
#include "account/InvenInfo.h"
#include "account/Prices.h"
#include "engine/base/Clock.h"
#include "engine/scene/App.h"
#include "net/NetworkManager.h"
#include "net/WebServerRequest.h"
#include "support/AccountObjects.h"

using engine::Date;
using engine::Json;
using engine::TimeSpan;

struct MyInfoTest : testing::Test {
    engine::App app{{.headless = true}};
    MyInfo& me = *MyInfo::Singleton();
    WebServerRequest& web = *NetworkManager::Singleton()->webServer;

    // The device runs nine hours ahead, so a time that wasn't converted would be off by nine hours
    // and fail.
    MyInfoTest() { web.deltaTime = TimeSpan::Of(0, 9, 0, 0); }
};

TEST_F(MyInfoTest, ReadsTheServersObject) {
    EXPECT_TRUE(me.UpdateInfo(UserObject()));
    EXPECT_EQ(me.ruby, 80);
    EXPECT_EQ(me.user->level, 12);
    EXPECT_EQ(me.rankWin, 18);
    EXPECT_EQ(me.Inven->maxSize, 90);
    EXPECT_EQ(me.arena->recode, 21);
    EXPECT_EQ(me.arena->slot, 292);
    // Times of the server become those of this device; a subscription lasts until the next morning.
    EXPECT_EQ(me.recharge, Date(2020, 1, 31, 21));
    // 14:00 here is 5:00 on the server, the hour at which a subscription ends.
    EXPECT_EQ(me.dailyRubyTime1, Date(2020, 2, 1, 14));
    EXPECT_EQ(me.checkExpBoost(), TimeSpan());
    TimeSpan left;
    EXPECT_TRUE(me.checkFreeGachar(left, 0));

    Json later = UserObject();
    // Empty times are valid, so the update succeeds and the older values stay.
    later["recharge"] = later["jexplorertime"] = "";
    EXPECT_TRUE(me.UpdateInfo(later));
    EXPECT_EQ(me.recharge, Date(2020, 1, 31, 21)) << "an empty time leaves it";
    EXPECT_EQ(me.expeditionTime, Date(2020, 1, 31, 22));
    // A null object is no fault, although a null member in an object is one.
    EXPECT_TRUE(me.UpdateInfo(Json()));
}

TEST_F(MyInfoTest, KeepsNothingOfADamagedObject) {
    me.UpdateInfo(UserObject());
    const Json whole = UserObject();
    for (const Json::Member& member : whole.Members()) {
        // Each member in turn becomes null, a word and an object. A member that took any of these
        // would fail the test, so UserObject can't hold free text.
        for (const Json& wrong : {Json(), Json("yesterday"), Json::Object()}) {
            Json damaged = whole;
            // A sound change beside the damaged member: if parts were taken over before the fault
            // was found, coin would end as 7 and not 1200.
            damaged["coin"] = 7;
            damaged[member.name] = wrong;
            std::string fault;
            EXPECT_FALSE(me.UpdateInfo(damaged, &fault)) << member.name;
            EXPECT_EQ(fault, member.name);
        }
    }
    EXPECT_EQ(me.coin, 1200);
}

TEST_F(MyInfoTest, EnergyComesBackPointByPoint) {
    const Date now = Date::Now();
    me.energy = me.energyMax = 50;
    me.recharge = now - TimeSpan::Of(1, 0, 0, 0);
    EXPECT_EQ(me.checkEnergyTime(), "Max");
    // At full energy the recharge time must stay untouched.
    EXPECT_EQ(me.recharge, now - TimeSpan::Of(1, 0, 0, 0));

    me.energy = 10;
    // The recharge time is when the next point is due, and the values fit a step of five minutes:
    // points were due 12, 7 and 2 minutes ago. Each call grants one, and the fourth is then about
    // 3 minutes ahead, shown as 2:59.
    me.recharge = now - TimeSpan::Of(0, 0, 12, 0);
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(me.checkEnergyTime(), "0:00");
    EXPECT_EQ(me.energy, 13);
    EXPECT_EQ(me.checkEnergyTime(), "2:59");
    EXPECT_EQ(me.energy, 13);
}

TEST_F(MyInfoTest, ANewDayBeginsOncePerDay) {
    EXPECT_FALSE(me.checkResetTime()) << "nobody has signed in";
    me.vip = 4;
    // Each reset moves the time on by one day: 36 hours ago, 12 hours ago, then 12 hours ahead.
    // Hence two new days and then none.
    me.resetTime = Date::Now() - TimeSpan::Of(1, 12, 0, 0);
    for (const bool isNew : {true, true, false}) {
        // Set before each call, so that a counter left alone stays at 1. The three counters fall
        // to 0, while the arena's count is refilled to 3.
        me.coinCounter = me.energyCounter = me.adPost = me.arena->count = 1;
        EXPECT_EQ(me.checkResetTime(), isNew);
        EXPECT_EQ(me.coinCounter + me.energyCounter + me.adPost, isNew ? 0 : 3);
        EXPECT_EQ(me.arena->count, isNew ? 3 : 1);
    }
    EXPECT_EQ(me.shopCounter, 10);
}

TEST_F(MyInfoTest, PricesAndLimits) {
    // From the third purchase on the price stays at 200.
    const std::pair<int, int> chances[] = {{0, 20}, {1, 50}, {2, 100}, {3, 200}, {7, 200}};
    for (const auto& [bought, rubies] : chances)
        EXPECT_EQ(MyInfo::GetEliteCampaignResetCost(bought), rubies) << bought;
    EXPECT_EQ(Prices::ExpeditionCoinsFor(2, 5), 160000);
    EXPECT_EQ(Prices::ExpeditionCoinsFor(2, 0), 100000);
    EXPECT_EQ(MyInfo::getVipBenefit(16, MyInfo::Coin), 200);
    // A level beyond the table gives no benefit instead of reading past it.
    EXPECT_EQ(MyInfo::getVipBenefit(99, MyInfo::Exp), 0);
    const std::pair<const char*, const char*> platforms[] = {
        {"google", "G"}, {"facebook", "F"}, {"gamecenter", "C"}, {"guest", "D"}, {"", "D"}};
    for (const auto& [name, letter] : platforms)
        EXPECT_EQ(MyInfo::GetPlatformID(name), letter) << name;
}

TEST_F(MyInfoTest, CountsChampions) {
    // Champion ids start at 1, so three places hold the ids 1 to 3, and id 4 is dropped.
    me.champs.assign(3, nullptr);
    for (uint32_t id : {1, 3, 4}) {
        auto champ = std::make_shared<ChampInfo>(id);
        champ->grade = static_cast<int>(id) - 1;
        me.setChamp(champ);
    }
    EXPECT_FALSE(me.getChamp(0) || me.getChamp(2) || me.getChamp(4));
    EXPECT_EQ(me.getChamp(3)->id, 3u);
    // Champion 1 has grade 0 and is held but not counted as owned; only champion 3 with grade 2
    // counts.
    EXPECT_EQ(me.ChampCount(), 1);
    EXPECT_EQ(me.getChampCountByStar(2), 1);
}

TEST_F(MyInfoTest, PlacesInRankings) {
    MyInfo::Rank rank;
    rank.Update(*Json::Parse(R"({"rank": 9, "champ": 2, "cnt": 4, "win": 3})"));
    EXPECT_FLOAT_EQ(rank.rate, 0.75f);
    EXPECT_EQ(rank.lose(), 1);
    // A null entry clears the rank instead of keeping the old one.
    rank.Update(Json());
    EXPECT_EQ(rank.rank + rank.count + rank.win, 0);
}
