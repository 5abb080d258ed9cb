#include "Guest.h"
#include "RegisterRooms.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "data/ResourceInfoManager.h"
#include "engine/base/Clock.h"
#include "engine/scene/App.h"
#include "server/Mail.h"
#include "server/Purchases.h"
#include "server/Upgrade.h"

using engine::Date;
using engine::Json;
using engine::TimeSpan;

namespace {

/// What somebody tries who writes his own client.
struct Cheats : testing::Test {
    Cheats() {
        RegisterRooms();
        ResourceInfoManager::Singleton()->Initialize();
        ResourceInfoManager::Singleton()->StartLoadResourceInfo();
    }
    Account Me() { return *server.database.Find<Account>(usn); }

    engine::App app{{.headless = true}};
    TestServer server;
    Guest guest{server};
    const int usn = engine::IntOr(guest.usn);
};

}  // namespace

TEST_F(Cheats, ADayIsPaidOnce) {
    EXPECT_EQ(guest.CodeOf("user_checkin", {{"type", "D"}}), 200);
    const Account before = Me();
    for (const char* type : {"D", "X", "", "d"})
        EXPECT_EQ(guest.CodeOf("user_checkin", {{"type", type}}), Refusal::Failed) << type;
    EXPECT_EQ(Me(), before);
}

TEST_F(Cheats, OneChampionIsGivenToBeginWith) {
    server.database.Run("DELETE FROM champions");
    server.database.Run("UPDATE accounts SET tutorial = 0");
    const auto choose = [this](int id) {
        return guest.Ask("user_tutorial_choice", {{"champid", id}, {"tutorial", 1}})["champ"]["champid"].ToText();
    };
    EXPECT_EQ(choose(99), "");
    EXPECT_EQ(choose(5), "5");
    for (int id = 1; id <= 21; ++id)
        EXPECT_EQ(choose(id), "5") << "the lesson asks until it is answered";
    EXPECT_EQ(server.database.Number("SELECT COUNT(*) FROM champions"), 1);
}

TEST_F(Cheats, ABoostIsNotForEver) {
    for (const uint32_t boost : {Prices::ExpBoost, Prices::CoinBoost})
        for (const int expected : {200, 200, 200, 200, 400, 400})
            EXPECT_EQ(guest.CodeOf("item_buy", {{"pcode", boost}}), expected);
}

TEST_F(Cheats, OnlyTheFirstNameIsFree) {
    EXPECT_EQ(guest.CodeOf("login_name_change", {{"nickname", "Minerva"}}), 200);
    EXPECT_EQ(guest.CodeOf("login_name_change", {{"nickname", "Vesta"}}), Refusal::Failed);
    EXPECT_EQ(Me().nickname, "Minerva");
}

TEST_F(Cheats, ATeamWearsWhatItOwns) {
    OwnedSkin skin{.usn = static_cast<uint32_t>(usn), .champion = 2, .skin = 1};
    server.database.Save(skin);
    EXPECT_EQ(guest.CodeOf("colosseum_def_set", {{"team", "2:99001,5:1002,8:1003"}}), 200);
    EXPECT_EQ(guest.Ask("colosseum_myinfo")["slot"].Text(), "2:1,5:1002,8:3");
}

TEST_F(Cheats, IconsAreEarned) {
    Account account = Me();
    account.gwin = 60;
    account.rwin = 40;
    server.database.Save(account);
    Champion champion{.usn = account.usn, .id = 5, .grade = 1, .win = 99, .rwin = 1};
    server.database.Save(champion);
    for (const auto& [icon, code] : {std::pair{12, 200},
                                     {50, 200},
                                     {105, 200},
                                     {51, 400},
                                     {104, 400},
                                     {13, 400},
                                     {0, 400},
                                     {-5, 400},
                                     {1000, 400}})
        EXPECT_EQ(guest.CodeOf("login_icon_change", {{"iconid", icon}}), code) << icon;
    EXPECT_EQ(Me().icon, 105);
}

// Mended databases ---------------------------------------------------------------------------------------------------

TEST_F(Cheats, KeysThatOthersHaveHeardAreChangedOnce) {
    const int heard = Me().gameKey;
    Upgrade(server.database);
    const int own = Me().gameKey;
    EXPECT_NE(own, heard);
    EXPECT_NE(own, 0);
    Upgrade(server.database);
    EXPECT_EQ(Me().gameKey, own) << "a running match and invitations carry it";
}

TEST_F(Cheats, NoMailGetsTheNumberOfAnother) {
    const auto take = [this] {
        int64_t latest = 0;
        const Json box = guest.Ask("user_postbox_list")["postbox"];
        for (const Json& mail : box.Elements()) {
            latest = std::max(latest, mail["idx"].Integer());
            EXPECT_EQ(guest.CodeOf("user_postbox_accept", {{"postbox", mail["idx"]}}), 200);
        }
        return latest;
    };
    const auto sendAll = [this] { server.database.Run("UPDATE diaries SET mails = 0"); };
    const int64_t first = take();
    sendAll();
    const int64_t second = take();
    EXPECT_GT(second, first);
    server.database.Run("DELETE FROM mails");  // as an earlier server did
    Upgrade(server.database);
    sendAll();
    EXPECT_GT(take(), second + 1000);
}

// Sharing ------------------------------------------------------------------------------------------------------------

TEST(Share, KeepsNobodyElseWaiting) {
    using namespace std::chrono_literals;
    Share share;
    const Share::Clock::time_point now{1h};
    EXPECT_EQ(share.Wait("greedy", now), 0s);
    share.Count("greedy", now, 1s);
    EXPECT_EQ(share.Wait("greedy", now), 4s);
    EXPECT_EQ(share.Wait("greedy", now + 4s), 0s);
    EXPECT_EQ(share.Wait("modest", now), 0s);
}

// Clocks -------------------------------------------------------------------------------------------------------------

TEST_F(Cheats, NobodyWaitsForAClockThatWasAhead) {
    const Date now(2026, 3, 1, 12, 0, 0), wrong = now + TimeSpan::Of(400, 0, 0, 0);
    Account account{.energy = 5, .jexplorer = 2};
    for (Date* end : {&account.recharge, &account.spintime, &account.dodgetime, &account.jexplorertime,
                      &account.cgacharTime, &account.rgachar, &account.exptime, &account.dailyRuby})
        *end = wrong;
    account.Refresh(now);
    EXPECT_EQ(account.recharge, now + TimeSpan::Of(0, 0, 5, 0));
    EXPECT_EQ(account.spintime, now);
    EXPECT_EQ(account.dodgetime, now + TimeSpan::Of(0, 1, 0, 0));
    EXPECT_EQ(account.jexplorertime, now + TimeSpan::Of(0, 6, 0, 0));
    EXPECT_EQ(account.cgacharTime, now + TimeSpan::Of(0, 2, 0, 0));
    EXPECT_EQ(account.rgachar, now + TimeSpan::Of(0, 48, 0, 0));
    EXPECT_EQ(account.exptime, wrong) << "bought";
    EXPECT_EQ(account.dailyRuby, wrong);
    EXPECT_EQ(ShopPage{.closes = wrong}.End(now), now + TimeSpan::Of(0, 1, 0, 0));
}

/// Clients hear of whole seconds.
TEST_F(Cheats, WhatClientsTakeForReadyIsReady) {
    engine::Clock::SetNow(Date(2027, 3, 4, 12).ticks + TimeSpan::PerSecond * 9 / 10);
    const Json answer = guest.Ask("game_explorer_start", {{"grade", 1}});
    const auto back = Date::Read(answer["complete"].Text());
    ASSERT_TRUE(back);
    engine::Clock::SetNow(back->ticks - 1);
    EXPECT_EQ(guest.CodeOf("game_explorer_complete", {{"ad", 0}}), Refusal::Failed);
    engine::Clock::SetNow(back->ticks);
    EXPECT_EQ(guest.CodeOf("game_explorer_complete", {{"ad", 0}}), 200);
    engine::Clock::Reset();
}
