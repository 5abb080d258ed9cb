/*
 * Sends a server requests that are repeated, out of turn, oversized or made up, and checks both
 * the code it answers and what its database holds afterwards. The fixture signs a guest in to a
 * server in the same process. Tests bring the account into the state they need by writing to the
 * tables directly, then ask by command name and read the rows back. Further tests run the database
 * upgrade, finish matches to see which quests move, and set clocks forward, so that limits and
 * waiting times can be checked without waiting.
 */
#include "Guest.h"
#include "RegisterRooms.h"
#include "account/MyInfo.h"
#include "account/PostData.h"
#include "account/Prices.h"
#include "account/PurchaseManager.h"
#include "account/ServerClock.h"
#include "data/ResourceInfoManager.h"
#include "engine/base/Clock.h"
#include "engine/scene/App.h"
#include "server/Diary.h"
#include "server/Goods.h"
#include "server/Mail.h"
#include "server/Purchases.h"
#include "server/Upgrade.h"
#include "server/games/GameRecord.h"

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
    // Reads the row afresh at each call, so a copy taken earlier can be compared with the present
    // state. The account has to exist.
    Account Me() { return *server.database.Find<Account>(usn); }

    // The order of these members matters: the guest needs the server, and `usn` is read from the
    // guest. They are made before the constructor's body runs.
    engine::App app{{.headless = true}};
    TestServer server;
    Guest guest{server};
    const int usn = engine::IntOr(guest.usn);
};

}  // namespace

TEST_F(Cheats, ADayIsPaidOnce) {
    EXPECT_EQ(guest.CodeOf("user_checkin", {{"type", "D"}}), 200);
    const Account before = Me();
    // Once the day is paid, no other spelling of the type may open a second way to it.
    for (const char* type : {"D", "X", "", "d"})
        EXPECT_EQ(guest.CodeOf("user_checkin", {{"type", type}}), Refusal::Failed) << type;
    // Compares the whole account, so a refusal that still changed some field would be noticed.
    EXPECT_EQ(Me(), before);
}

TEST_F(Cheats, OneChampionIsGivenToBeginWith) {
    // Puts the account back to before the lesson, without the champions it was given at the start.
    server.database.Run("DELETE FROM champions");
    server.database.Run("UPDATE accounts SET tutorial = 0");
    const auto choose = [this](int id) {
        return guest.Ask("user_tutorial_choice", {{"champid", id}, {"tutorial", 1}})["champ"]["champid"].ToText();
    };
    // An unknown champion yields an answer without a number and doesn't use up the choice, since 5
    // is still granted next.
    EXPECT_EQ(choose(99), "");
    EXPECT_EQ(choose(5), "5");
    for (int id = 1; id <= 21; ++id)
        EXPECT_EQ(choose(id), "5") << "the lesson asks until it is answered";
    EXPECT_EQ(server.database.Number("SELECT COUNT(*) FROM champions"), 1);
}

TEST_F(Cheats, ABoostIsNotForEver) {
    // The limit is counted for each boost by itself: four purchases pass and the fifth is refused,
    // then the other boost again passes four times.
    for (const uint32_t boost : {Prices::ExpBoost, Prices::CoinBoost})
        for (const int expected : {200, 200, 200, 200, 400, 400})
            EXPECT_EQ(guest.CodeOf("item_buy", {{"pcode", boost}}), expected);
}

TEST_F(Cheats, OnlyTheFirstNameIsFree) {
    EXPECT_EQ(guest.CodeOf("login_name_change", {{"nickname", "Minerva"}}), 200);
    EXPECT_EQ(guest.CodeOf("login_name_change", {{"nickname", "Vesta"}}), Refusal::Failed);
    EXPECT_EQ(Me().nickname, "Minerva");

    // The paid way is refused as well while the rubies are missing. With exactly the price in the
    // purse it succeeds and leaves 0.
    EXPECT_EQ(guest.CodeOf("login_nickname_change", {{"nickname", "Vesta"}}), Refusal::Failed);
    constexpr int price = 2000;
    server.database.Run("UPDATE accounts SET ruby = ?", price);
    EXPECT_EQ(guest.CodeOf("login_nickname_change", {{"nickname", "Vesta"}}), 200);
    EXPECT_EQ(Me().ruby, 0);
    EXPECT_EQ(server.database.Find<Diary>(usn)->rubiesSpent, price) << "counts for the event, as all rubies do";
}

TEST_F(Cheats, ATeamWearsWhatItOwns) {
    OwnedSkin skin{.usn = static_cast<uint32_t>(usn), .champion = 2, .skin = 1};
    server.database.Save(skin);
    EXPECT_EQ(guest.CodeOf("colosseum_def_set", {{"team", "2:99001,5:1002,8:1003"}}), 200);
    // The team is accepted but not taken at its word: 99001 comes back as 1 and 1003 as 3, while
    // 1002 stays as it was sent.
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
    // The last of the three accepted icons is still worn after six refusals.
    EXPECT_EQ(Me().icon, 105);
}

TEST_F(Cheats, TheFirstLetterComesOnce) {
    server.database.Run("UPDATE accounts SET tutorial = ?", int{TutorialStep::Quest});
    int letters = 0;
    // The box is opened three times, as a letter that was accepted must not be written again by
    // the next look.
    for (int look = 0; look < 3; ++look) {
        const Json box = guest.Ask("user_postbox_list")["postbox"];
        for (const Json& mail : box.Elements()) {
            if (!mail["title"].Text().starts_with(PostData::LessonMark)) continue;
            EXPECT_EQ(guest.CodeOf("user_postbox_accept", {{"postbox", mail["idx"]}}), 200);  // which names no lesson
            ++letters;
        }
    }
    EXPECT_EQ(letters, 1);
}

TEST_F(Cheats, AnOptionStaysWithItsPiece) {
    server.database.Run("UPDATE accounts SET coin = 1000000");
    // Returns the number that saving gave to the piece; a new piece is made at each call.
    const auto make = [this] {
        Item armor{.usn = static_cast<uint32_t>(usn), .code = 2101, .stats = {1, 5, 0}};
        server.database.Save(armor);
        return armor.id;
    };
    const uint32_t sold = make();
    // The answer's `gmid` is what a later undo has to present, so it is kept past the sale of the
    // piece.
    const Json before = guest.Ask("item_relic_grantmagic", {{"itemid", sold}, {"slot", 1}})["gmid"];
    EXPECT_EQ(guest.CodeOf("item_relic_sell", {{"relic", sold}, {"cnt", 1}}), 200);
    // Without the reused number the last check would prove nothing: the undo has to fail although
    // a piece with that number exists again.
    EXPECT_EQ(make(), sold) << "the next one gets its number";
    EXPECT_EQ(guest.CodeOf("item_relic_grantmagic_undo", {{"gmid", before}}), Refusal::Failed);
}

/// Who has paid nothing can buy without end.
TEST_F(Cheats, NoSumPassesTheLastNumber) {
    // Just 647 below the largest 32-bit number, 2'147'483'647, so nearly any gain would run over
    // it.
    server.database.Run("UPDATE accounts SET coin = ?1, ruby = ?1, vipexp = ?1, vip = 16", 2'147'483'000);
    Diary diary{.usn = static_cast<uint32_t>(usn), .rubiesSpent = 2'147'483'000, .moneySpent = 2'147'483'000};
    server.database.Save(diary);
    Item stones{.usn = diary.usn, .code = ItemInfo::EnchantStone, .count = 2'000'000'000};
    server.database.Save(stones);
    constexpr int largestPack = 407;
    EXPECT_EQ(guest.CodeOf("item_ruby_buy", {{"pcode", largestPack}}), 200);
    EXPECT_EQ(guest.CodeOf("item_gachar", {{"pcode", 705}}), 200);
    EXPECT_EQ(guest.CodeOf("item_relic_sell", {{"relic", stones.id}, {"cnt", 1'900'000'000}}), 200);
    const Account me = Me();
    // The braces make `minmax` return copies, so the two values outlive the list they were taken
    // from.
    const auto [least, most] =
        std::minmax({me.coin, me.ruby, me.vipexp, Diary(*server.database.Find<Diary>(usn)).moneySpent});
    // Both ends are needed: a sum that wrapped round would be negative and fail here, and one that
    // grew without a limit would fail the next check. The amounts have to end up near a billion,
    // even those that began above it.
    EXPECT_GT(least, 900'000'000);
    EXPECT_LT(most, 1'100'000'000);
}

TEST_F(Cheats, NoTwoNamesLookAlike) {
    for (const char* name :
         {"Anna ", " Anna", "\u3000Anna", "An\nna", "An\u200Bna", "\u202EannA", "Anna\uFEFF", "ᅠᅠᅠ"})
        EXPECT_EQ(guest.CodeOf("login_name_change", {{"nickname", name}}), Refusal::Failed) << name;
    // The rule must not shut out too much: blanks within a name, brackets and Korean letters are
    // still allowed.
    EXPECT_EQ(guest.CodeOf("login_name_change", {{"nickname", "An [b] 안나"}}), 200);
}

TEST_F(Cheats, NobodyTakesANameInOtherLetters) {
    const Guest other(server, "other");
    // Writes the name past the server's own checks, which is how two names that differ in case
    // alone can be set up here.
    const auto call = [&](const std::string& who, const char* name) {
        server.database.Run("UPDATE accounts SET nickname = ? WHERE usn = ?", name, engine::IntOr(who));
    };
    const auto found = [&](const char* name) {
        return guest.Ask("login_friend_search", {{"nickname", name}})["friend"]["nickname"].Text();
    };
    call(guest.usn, "");
    call(other.usn, "Bravotwo");
    EXPECT_EQ(guest.CodeOf("login_name_change", {{"nickname", "bravoTWO"}}), Refusal::SameNickname);
    EXPECT_EQ(found("BRAVOTWO"), "Bravotwo");
    const Guest older(server, "older");  // these two were told apart
    call(older.usn, "bravotwo");
    // Where both spellings exist, the exact one wins; a name in other letters is taken when there
    // is no exact match, as in the search for BRAVOTWO above.
    EXPECT_EQ(found("Bravotwo"), "Bravotwo");
    EXPECT_EQ(found("bravotwo"), "bravotwo");
    call(guest.usn, "BravoTwo");
    EXPECT_EQ(found("BRAVOtwo"), "Bravotwo") << "and not himself";
}

// What everybody pays for ---------------------------------------------------------------------------------------------

TEST_F(Cheats, NobodyFillsTheDatabase) {
    const std::string endless(10'000, 'x');
    // Goes to the web layer directly, because a guest object has signed in already and this
    // request is itself a sign-in.
    const auto signIn = server.web.Answer(
        {.path = "/vrw/login/login", .body = R"({"platform":"D","udid":")" + endless + R"("})", .host = "here"});
    EXPECT_EQ(signIn, R"({"code":500})");
    // The receipt names the right product, so its endless tail is what sets it apart.
    const std::string product = PurchaseManager::StoreProducts().at(402);
    EXPECT_EQ(guest.CodeOf("item_ruby_buy", {{"pcode", 402}, {"receipt", "desktop:" + product + ":" + endless}}),
              Refusal::Failed);
    int ways = 0;
    // The loop ends by itself at 100, which the second check then reports. The exact limit is left
    // open: it has to lie above 3 and below 100.
    while (ways < 100 && guest.CodeOf("login_connect", {{"platform", "G"}, {"udid", ways}}) == 200)
        ++ways;
    EXPECT_GT(ways, 3);
    EXPECT_LT(ways, 100);

    Mail mail{.usn = static_cast<uint32_t>(usn), .reward = "S:3:2"};
    // Clearing the number after each save makes the next one a new row; otherwise the same letter
    // would be written a thousand times. The armor below is multiplied in the same way.
    for (int i = 0; i < 1000; ++i, mail.id = 0)
        server.database.Save(mail);
    EXPECT_EQ(guest.CodeOf("item_ruby_buy", {{"pcode", 407}}), Refusal::Failed) << "more would come";
    const Json scroll = guest.Ask("user_postbox_list")["postbox"].At(0)["idx"];
    const auto take = [&] { return guest.CodeOf("user_postbox_accept", {{"postbox", scroll}}); };
    Item armor{.usn = mail.usn, .code = 2101};
    for (int i = 0; i < 1000; ++i, armor.id = 0)
        server.database.Save(armor);
    EXPECT_EQ(take(), Refusal::Failed) << "each look at the account tells of them all";
    // Makes room among the items. That the same letter can now be taken shows that the refusal
    // before didn't use it up.
    server.database.Run("DELETE FROM items WHERE id > 500");
    EXPECT_EQ(take(), 200);
}

/// Each element is looked up, and matches stand still meanwhile.
TEST_F(Cheats, NoListIsEndless) {
    server.database.Run("UPDATE accounts SET coin = 1000000");
    Json keys = Json::List();
    // Together these five stacks are what the recipe needs, as the last call proves; 7103 stands
    // there as two separate items.
    for (const auto& [code, count] : {std::pair{7103u, 1}, {7103u, 1}, {7104u, 1}, {3u, 5}, {1u, 10}}) {
        Item item{.usn = static_cast<uint32_t>(usn), .code = code, .count = count};
        server.database.Save(item);
        keys.Add(engine::ToText(item.id));
    }
    Json many = keys;
    // Repeats the first key until there are 1000, so the list holds everything that is needed and
    // is merely too long.
    while (many.Size() < 1000)
        many.Add(keys.At(0));
    EXPECT_EQ(guest.CodeOf("item_craft", {{"recipe", 1101}, {"materials", many}}), Refusal::BadMessage);
    // Succeeds with the very same items, so the refused request can't have consumed any of them.
    EXPECT_EQ(guest.CodeOf("item_craft", {{"recipe", 1101}, {"materials", keys}}), 200);
}

// Mended databases ---------------------------------------------------------------------------------------------------

TEST_F(Cheats, KeysThatOthersHaveHeardAreChangedOnce) {
    const int heard = Me().gameKey;
    Upgrade(server.database);
    // The first upgrade replaces the key with one that isn't 0. A second run over the same
    // database has to leave it alone.
    const int own = Me().gameKey;
    EXPECT_NE(own, heard);
    EXPECT_NE(own, 0);
    Upgrade(server.database);
    EXPECT_EQ(Me().gameKey, own) << "a running match and invitations carry it";
}

TEST_F(Cheats, NoMailGetsTheNumberOfAnother) {
    // Empties the box and returns the highest number seen in it, or 0 if there was no letter.
    const auto take = [this] {
        int64_t latest = 0;
        const Json box = guest.Ask("user_postbox_list")["postbox"];
        for (const Json& mail : box.Elements()) {
            latest = std::max(latest, mail["idx"].Integer());
            EXPECT_EQ(guest.CodeOf("user_postbox_accept", {{"postbox", mail["idx"]}}), 200);
        }
        return latest;
    };
    // Resets what the diary remembers of the mails, so that the letters are sent once more.
    const auto sendAll = [this] { server.database.Run("UPDATE diaries SET mails = 0"); };
    const int64_t first = take();
    sendAll();
    const int64_t second = take();
    EXPECT_GT(second, first);
    // With the rows gone, the table no longer shows which numbers were given out. The upgrade has
    // to leave a gap, so the next letter must come more than 1000 after the last one.
    server.database.Run("DELETE FROM mails");  // as an earlier server did
    Upgrade(server.database);
    sendAll();
    EXPECT_GT(take(), second + 1000);
}

// Sharing ------------------------------------------------------------------------------------------------------------

TEST_F(Cheats, BattlesThatNobodyFoughtCountForNothing) {
    // Gives an empty verdict for every battle, so the claims of victory below have nothing to
    // support them.
    guest.referee = [](const WebQuery&) { return Json(); };  // none of them comes to an end
    const Json::Entries wish{{"champid", 2}, {"champs", Json::List({2})}, {"enemies", Json::List({1})}};
    for (int i = 0; i < 3; ++i)
        guest.Ask("game_finish", {{"gameid", guest.Ask("game_start", wish)["gameid"]}, {"result", "W"}});
    EXPECT_EQ(guest.CodeOf("colosseum_def_set", {{"team", "5:2"}}), 200);
    const Json opponent = guest.Ask("colosseum_list")["colosseum"].At(0)["usn"];
    const Json defence = guest.Ask("colosseum_info", {{"fusn", 0}, {"usn", opponent}})["slot"];
    const Json fight =
        guest.Ask("game_colosseum_start", {{"team", "5:2"}, {"fusn", opponent.ToText()}, {"defteam", defence}});
    // Makes sure that the battle really began; otherwise the finish below would say nothing about
    // an unfought one.
    ASSERT_GT(engine::IntOr(fight["gameid"].Text()), 0);
    // The server answers 200 here and to the quest updates, so the code alone doesn't tell whether
    // anything was credited. The checks on the diary, the colosseum and the mails do.
    EXPECT_EQ(guest.CodeOf("game_colosseum_finish", {{"gameid", fight["gameid"]}, {"clear", "1"}}), 200);
    for (int quest = 0; quest < 32; ++quest)
        EXPECT_EQ(guest.CodeOf("user_mission_update", {{"mid", quest}, {"cnt", 1}}), 200);
    const auto diary = server.database.Find<Diary>(usn);
    // There may be no diary at all yet, which is as good as an untouched one.
    EXPECT_EQ(diary.value_or(Diary()).steps, Diary().steps);
    EXPECT_EQ(Me().colosseum, 0);
    server.database.Know<Mail>();
    EXPECT_EQ(server.database.Number("SELECT COUNT(*) FROM mails WHERE reward = 'C:0:50000'"), 0);
}

/// One match is a step of the quests for its kind and its map, and counts on the day that it ends.
TEST_F(Cheats, AMatchCountsForItsOwnQuests) {
    using enum QuestData::TYPE;
    constexpr int32_t arena = stRoomAttr::ROOM_ATTR_ARENA, bridge = stRoomAttr::ROOM_ATTR_BRIDGE,
                      training = stRoomAttr::ROOM_ATTR_TRAINING, three = stRoomAttr::ROOM_ATTR_USERCNT_6,
                      ladder = stRoomAttr::ROOM_ATTR_PVP | stRoomAttr::ROOM_ATTR_RANK_PERSONAL | three,
                      friends = stRoomAttr::ROOM_ATTR_CUSTOM | three;
    // Each case names the quests that must move by one step. The kind of match decides as much as
    // the map: training in the arena counts for one quest, but for none once `three` is added.
    const struct {
        int32_t attributes;
        std::set<int> quests;
        int level = 40;
    } cases[] = {{training | arena, {NormalMatchArena}},
                 {training | bridge, {NormalMatchBridge}},
                 {training | three | arena, {}},
                 {ladder | arena, {RankMatchArena, FirstVictory}},
                 {ladder | arena, {}, 39},  // not open yet: they would stand in his list all the same
                 {friends | bridge, {RankMatchBridge, FirstVictory}}};
    // Five minutes before the present day began, so the match starts on one day and is finished on
    // the next.
    const Date yesterday = ServerClock::Morning(Date::Now()) - TimeSpan::Of(0, 0, 5, 0);
    server.database.Know<GamePart>();
    server.database.Know<Diary>();
    for (const auto& [attributes, quests, level] : cases) {
        server.database.Run("DELETE FROM gameparts");
        server.database.Run("DELETE FROM diaries");
        server.database.Run("UPDATE accounts SET level = ?", level);
        // The winner is already entered, so the outcome doesn't hang on what the client claims.
        Game game{.attributes = attributes, .begun = yesterday, .winner = Game::Blue};
        server.database.Save(game);
        GamePart part{.game = game.id, .usn = static_cast<uint32_t>(usn), .state = GamePart::Playing};
        server.database.Save(part);
        // Reports the same end twice; the second report must not add another step.
        for (int repeat = 0; repeat < 2; ++repeat)
            guest.Ask("game_finish", {{"gameid", game.id}, {"result", "W"}});
        // The client claims five steps for each quest, and none of that may show in the diary.
        for (int quest = 0; quest < 32; ++quest)
            guest.Ask("user_mission_update", {{"mid", quest}, {"cnt", 5}});
        const auto steps = server.database.Find<Diary>(usn).value_or(Diary()).steps;
        for (int quest = 0; quest < 32; ++quest)
            EXPECT_EQ(steps.at(static_cast<size_t>(quest)), quests.contains(quest))
                << attributes << " " << level << " " << quest;
    }
}

TEST(Share, KeepsNobodyElseWaiting) {
    using namespace std::chrono_literals;
    Share share;
    // The time is handed in rather than read from a clock, so the test needs no real waiting.
    const Share::Clock::time_point now{1h};
    EXPECT_EQ(share.Wait("greedy", now), 0s);
    share.Count("greedy", now, 1s);
    // One second of use costs four seconds of waiting, which are over at now + 4s. Another name
    // isn't held up by it.
    EXPECT_EQ(share.Wait("greedy", now), 4s);
    EXPECT_EQ(share.Wait("greedy", now + 4s), 0s);
    EXPECT_EQ(share.Wait("modest", now), 0s);
}

// Clocks -------------------------------------------------------------------------------------------------------------

TEST_F(Cheats, NobodyWaitsForAClockThatWasAhead) {
    // The server's clock is taken to have run 400 days ahead, and the ends of all waiting times
    // were written by it.
    const Date now(2026, 3, 1, 12, 0, 0), wrong = now + TimeSpan::Of(400, 0, 0, 0);
    Account account{.energy = 5, .jexplorer = 2};
    for (Date* end : {&account.recharge, &account.spintime, &account.dodgetime, &account.jexplorertime,
                      &account.cgacharTime, &account.rgachar, &account.exptime, &account.dailyRuby})
        *end = wrong;
    // An end that lies too far off is drawn back to a wait counted from now, such as 5 minutes for
    // `recharge` or 6 hours for `jexplorertime`. The last two are left as they are, since
    // shortening bought time would take something from the player.
    account.Refresh(now);
    EXPECT_EQ(account.recharge, now + TimeSpan::Of(0, 0, 5, 0));
    EXPECT_EQ(account.spintime, now);
    EXPECT_EQ(account.dodgetime, now + TimeSpan::Of(1, 0, 0, 0));
    EXPECT_EQ(account.jexplorertime, now + TimeSpan::Of(0, 6, 0, 0));
    EXPECT_EQ(account.cgacharTime, now + TimeSpan::Of(0, 2, 0, 0));
    EXPECT_EQ(account.rgachar, now + TimeSpan::Of(0, 48, 0, 0));
    EXPECT_EQ(account.exptime, wrong) << "bought";
    EXPECT_EQ(account.dailyRuby, wrong);
    EXPECT_EQ(ShopPage{.closes = wrong}.End(now), now + TimeSpan::Of(0, 1, 0, 0));
}

/// Clients hear of whole seconds.
TEST_F(Cheats, WhatClientsTakeForReadyIsReady) {
    // Starts nine tenths into a second. The time told to the client has no fraction, so an end
    // kept with its fraction would come later than the client expects.
    engine::Clock::SetNow(Date(2027, 3, 4, 12).ticks + TimeSpan::PerSecond * 9 / 10);
    const Json answer = guest.Ask("game_explorer_start", {{"grade", 1}});
    const auto back = Date::Read(answer["complete"].Text());
    ASSERT_TRUE(back);
    // One tick before the announced second it is still too early; at that second itself the
    // explorer has to be back.
    engine::Clock::SetNow(back->ticks - 1);
    EXPECT_EQ(guest.CodeOf("game_explorer_complete", {{"ad", 0}}), Refusal::Failed);
    engine::Clock::SetNow(back->ticks);
    EXPECT_EQ(guest.CodeOf("game_explorer_complete", {{"ad", 0}}), 200);
    // The set time holds for the whole process, so it is given up before other tests run.
    engine::Clock::Reset();
}
