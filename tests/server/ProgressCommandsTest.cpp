/*
 * Asks the server for a player's progress and hands its answers to the game's own reader, then
 * compares what the client shows with what the database holds. A test first lets client.web make
 * its request and then reads the server's answer to the same command. Energy, rewards, lessons and
 * sessions are covered; the last two tests work on an Account alone, without a command.
 */
#include <set>

#include "Guest.h"
#include "RegisterRooms.h"
#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "data/GameInfo.h"
#include "data/ResourceInfoManager.h"
#include "data/TutorialStep.h"
#include "engine/scene/App.h"
#include "server/Mail.h"
#include "support/WebServerStand.h"

using engine::Json;

namespace {

/// The server and the game's own reader of what it says.
struct ProgressCommands : testing::Test {
    ProgressCommands() {
        RegisterRooms();
        ResourceInfoManager::Singleton()->Initialize();
        ResourceInfoManager::Singleton()->StartLoadResourceInfo();
    }
    /// What the game makes of that answer.
    int Read(const Json& answer) { return client.Answer(answer.Write()); }

    // Members are built in this order, and guest needs a finished server. The constructor's body,
    // which loads the resources, runs after all of them.
    engine::App app{{.headless = true}};
    TestServer server;
    Guest guest{server};
    WebServerStand client;
    MyInfo& me = *MyInfo::Singleton();
};

}  // namespace

TEST_F(ProgressCommands, ANewPlayerCanBegin) {
    guest.Rise(1);
    client.web.UserInfo();
    EXPECT_EQ(Read(guest.Ask("user_info_get")), 200);
    EXPECT_EQ(me.ChampCount(), 4);
    EXPECT_EQ(me.getChamp(5)->grade, 1);
    EXPECT_EQ(me.tutorial, TutorialStep::Done);
    EXPECT_EQ(me.energy, me.energyMax);
    EXPECT_FALSE(client.web.LoginKey.empty());

    // Another look at the account, from elsewhere, ends this session.
    guest.loginKey = client.web.LoginKey;
    // This guest keeps its key while newer ones are given out. One newer key leaves the old one
    // usable, but the next, given to `elsewhere`, makes it expire.
    EXPECT_EQ(guest.CodeOf("login_game_login"), 200);
    guest.Ask("user_info_get");
    EXPECT_EQ(guest.CodeOf("login_game_login"), 200) << "was under way before the new key came";
    Guest elsewhere(server);
    elsewhere.Ask("user_info_get");
    EXPECT_EQ(guest.CodeOf("login_game_login"), Refusal::Expired);
}

TEST_F(ProgressCommands, AGameCostsEnergyAndIsRewardedOnce) {
    client.web.UserInfo();
    Read(guest.Ask("user_info_get"));
    const int energy = me.energy, coins = me.coin;
    const auto with = [](int champion) {
        return Json::Entries{
            {"champid", champion}, {"champs", Json::List({champion, 4})}, {"enemies", Json::List({1, 2})}};
    };
    EXPECT_EQ(guest.CodeOf("game_start", with(7)), Refusal::Failed) << "not his champion";
    GameInfo& game = *GameInfo::Singleton();
    game.mode = GameInfo::Mode::NormalMatch;
    client.web.GameStart();
    Read(guest.Ask("game_start", with(2)));
    EXPECT_EQ(me.energy, energy - 3);
    // A set drops duplicates, so six entries mean that no two of the players share a name.
    EXPECT_EQ(std::set<std::string>(game.names.begin(), game.names.end()).size(), 6u) << "everybody has a name";
    EXPECT_LT(me.recharge - engine::Date::Now(), engine::TimeSpan::Of(0, 0, 5, 2)) << "both clocks round";

    // Moves the start far into the past, since the victory below would otherwise come moments
    // after it.
    server.database.Run("UPDATE games SET begun = 0");
    const Json::Entries end{{"gameid", client.web.GameID}, {"result", "W"}, {"upo", "3"}};
    client.web.GameFinish();
    EXPECT_EQ(Read(guest.Ask("game_finish", end)), 200);
    EXPECT_GT(me.coin, coins);
    EXPECT_EQ(me.upoai, 3) << "the great minions count for an achievement";
    // The same message a second time is refused, and the champion's count of victories stays at 1.
    EXPECT_EQ(guest.CodeOf("game_finish", end), Refusal::Failed);
    EXPECT_EQ(server.database.Find<Champion>(std::stoi(guest.usn), 2)->win, 1);
}

TEST_F(ProgressCommands, TheFirstMatchesOfADayAgainstTheComputerBringMore) {
    const auto mails = [&] {
        return server.database.Number("SELECT COUNT(*) FROM mails WHERE usn = ? AND message LIKE '%computer%'",
                                      engine::IntOr(guest.usn));
    };
    server.database.Know<Mail>();
    guest.Ask("user_info_get");
    // On the Arena the first three matches bring a mail each and the fourth brings none, so the
    // count stays at 3. The fifth is on the Bridge and is paid again, which shows that maps are
    // counted apart. All five are lost: a defeat is enough.
    for (const int expected : {1, 2, 3, 3, 4}) {
        const int map = expected == 4 ? GameInfo::Bridge : GameInfo::Arena;
        const Json::Entries wish{
            {"champid", 2}, {"map", map}, {"champs", Json::List({2})}, {"enemies", Json::List({1})}};
        const auto game = guest.Ask("game_start", wish)["gameid"].Text();
        guest.Ask("game_finish", {{"gameid", game}, {"result", "L"}});
        EXPECT_EQ(mails(), expected);
    }
    const auto first = server.database.All<Mail>("WHERE usn = ? ORDER BY id", engine::IntOr(guest.usn));
    EXPECT_EQ(first.front().reward, "C:0:50000");
}

TEST_F(ProgressCommands, TheFirstMatchOfALifePaysOnce) {
    server.database.Know<Mail>();
    const uint32_t usn = engine::IntOr(guest.usn);
    // Starts from a state the server knows, claims another one twice and gives the rewards of all
    // mails in one string. A second payment would show as "C:0:2500C:0:2500".
    const auto pays = [&](int known, int claimed) {
        auto account = *server.database.Find<Account>(usn);
        account.tutorial = known;
        server.database.Save(account);
        server.database.Run("DELETE FROM mails");
        for (int times = 0; times < 2; ++times)
            guest.Ask("user_tutorial_state_update", {{"state", claimed}});
        std::string rewards;
        for (const Mail& mail : server.database.All<Mail>("WHERE usn = ?", usn))
            rewards += mail.reward;
        return rewards;
    };
    // Money comes when a claim goes from before Practice to Practice or beyond. RubyBook to
    // Practice and None to Done cross that point; CoinBook to RubyBook stops short of it, and the
    // other two start at or after it.
    EXPECT_EQ(pays(TutorialStep::CoinBook, TutorialStep::RubyBook), "");
    EXPECT_EQ(pays(TutorialStep::RubyBook, TutorialStep::Practice), "C:0:2500");
    EXPECT_EQ(pays(TutorialStep::None, TutorialStep::Done), "C:0:2500") << "who skips the lessons gets no more";
    EXPECT_EQ(pays(TutorialStep::Practice, TutorialStep::Campaign), "");
    EXPECT_EQ(pays(TutorialStep::Done, TutorialStep::Practice), "") << "long ago";
}

TEST_F(ProgressCommands, ALevelBringsTheEnergyThatItsPopupPromises) {
    Account account{.level = 10, .energy = 3};
    EXPECT_TRUE(account.Earn(account.NextExperience(), 0));
    // MaxEnergy is asked after Earn and so belongs to level 11. The 3 points left are filled up to
    // that maximum, and the 50 for the level come on top, beyond it.
    EXPECT_EQ(account.energy, account.MaxEnergy() + Prices::EnergyForLevel(11));
    EXPECT_EQ(Prices::EnergyForLevel(11), 50);
}

TEST_F(ProgressCommands, EnergyAndTriesComeBackWithTime) {
    using engine::Date;
    const Date evening(2026, 3, 1, 23, 0, 0);
    Account account{.energy = 50, .recharge = evening, .arenaLeft = 0};
    account.Refresh(evening + engine::TimeSpan::Of(0, 0, 12, 0));
    // `recharge` is when the next point is due, and points follow five minutes apart: by 23:12
    // those of 23:00, 23:05 and 23:10 have come, so 50 becomes 53.
    EXPECT_EQ(account.energy, 53);
    // Emptied again because the first Refresh may have filled the tries. They must stay at 0 until
    // 04:59 and return at 05:00, when the new day begins, while energy stops at its maximum.
    account.arenaLeft = 0;
    account.Refresh(Date(2026, 3, 2, 4, 59, 0));
    EXPECT_EQ(account.arenaLeft, 0);
    EXPECT_EQ(account.energy, account.MaxEnergy());
    account.Refresh(Date(2026, 3, 2, 5, 0, 0));
    EXPECT_GT(account.arenaLeft, 0);
}
