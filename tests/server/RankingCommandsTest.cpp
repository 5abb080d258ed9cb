/*
 * Checks what the web server makes of finished matches: coins, places in the ranking, profiles and
 * the mail for a month's place, and also coupons and resets. Matches are written straight into the
 * database, in the way the game server leaves them. The player's commands mostly go through the
 * real client, whose requests wait in a list until Talk carries them over, while the opponent is a
 * plain Guest who asks the server directly.
 */
#include "LobbyGuest.h"
#include "account/FriendInfo.h"
#include "account/MyInfo.h"
#include "account/PostData.h"
#include "account/states/EventStates.h"
#include "account/states/SocialStates.h"
#include "data/GameInfo.h"
#include "engine/base/Clock.h"
#include "net/game/stRoomAttr.h"
#include "server/games/GameRecord.h"

namespace {

struct RankingCommands : LobbyGuest {
    /// A match of these two, as the game server begins it.
    uint32_t Meet(Guest& red, Game game = {}) {
        // A winner passed in with `game` is kept, which stands for a match that is decided before
        // anybody reports.
        game.attributes = stRoomAttr::ROOM_ATTR_PVP | stRoomAttr::ROOM_ATTR_GENERAL;
        game.begun = engine::Date::Now() - engine::TimeSpan::Of(0, 0, 10, 0);
        // The game is saved first, because both parts refer to its id.
        server.database.Save(game);
        // The fixture's own player takes slot 0 and is Blue, the other takes slot 1 and is Red.
        int slot = 0;
        for (const Guest* player : {&guest, &red}) {
            GamePart part{.game = game.id,
                          .usn = static_cast<uint32_t>(engine::IntOr(player->usn)),
                          .slot = slot++,
                          .hero = 2,
                          .state = GamePart::Playing};
            server.database.Save(part);
        }
        return game.id;
    }
    int CoinsOf(const Guest& player) { return server.database.Find<Account>(engine::IntOr(player.usn))->coin; }
};

}  // namespace

TEST_F(RankingCommands, AVictoryIsWhatNobodyContradicts) {
    Guest red(server, "another device");
    red.loginKey = red.Ask("user_info_get")["loginkey"].Text();
    constexpr int lost = 2000, won = 5000;
    // Blue reports first in each row. A winner already known outweighs both words; otherwise
    // Blue's word decides. In the second row Blue's "W" is paid with 5000 at once, and Red's later
    // "W" gets 2000.
    const struct {
        const char* what;
        Game game;
        const char *blue, *red;  // the words, in this order
        int coinsOfBlue, coinsOfRed;
    } ends[] = {
        {"they agree", {}, "L", "W", lost, won},
        {"both have won, and the referee comes too late", {}, "W", "W", won, lost},
        {"the winner's word comes first", {}, "W", "L", won, lost},
        {"Red has given up", {.winner = Game::Blue}, "W", "W", won, lost},
        {"Red has given up and Blue is modest", {.winner = Game::Blue}, "L", "W", won, lost},
    };
    for (const auto& end : ends) {
        const int id = static_cast<int>(Meet(red, end.game)), blues = CoinsOf(guest), reds = CoinsOf(red);
        guest.loginKey = client.web.LoginKey;
        EXPECT_EQ(guest.CodeOf("game_finish", {{"gameid", id}, {"result", end.blue}}), 200);
        EXPECT_EQ(red.CodeOf("game_finish", {{"gameid", id}, {"result", end.red}}), 200);
        EXPECT_EQ(CoinsOf(guest) - blues, end.coinsOfBlue) << end.what;
        EXPECT_EQ(CoinsOf(red) - reds, end.coinsOfRed) << end.what;
    }
    // The first row is Blue's defeat, known from his own "L", and the last two are victories known
    // beforehand. In the second and third rows nobody had confirmed his "W" when he reported, so
    // they don't count here.
    const auto champion = server.database.Find<Champion>(account.usn, 2);
    EXPECT_EQ(std::pair(champion->win, champion->lose), std::pair(2, 1)) << "a result is written down when it is known";
}

TEST_F(RankingCommands, WhoPlaysIsRankedAndHasAProfile) {
    WebServerRequest& web = client.web;
    MyInfo& me = *MyInfo::Singleton();
    web.Ranking();
    EXPECT_EQ(Talk(), 200);
    EXPECT_EQ(me.rank[0].rank, 0);
    EXPECT_EQ(me.Friends->rankList.size(), 50u);
    EXPECT_GE(me.Friends->rankList[0]->win, me.Friends->rankList[1]->win);
    EXPECT_FALSE(me.Friends->rankList2.empty());
    EXPECT_GT(me.Friends->rankList[0]->champ, 0u);

    Guest red(server, "another device");
    // The match didn't come from the client's own GameStart, so its id has to be set by hand.
    web.GameID = engine::ToText(Meet(red));
    GameInfo::Result& result = GameInfo::Singleton()->result;
    result.victory = GameInfo::Result::Win;
    result.killCount = 7;
    result.deathCount = 2;
    result.assistCount = 3;
    web.GameFinish();
    // Asked after GameFinish and carried over in that order, so this ranking already includes the
    // match.
    web.Ranking();
    EXPECT_EQ(Talk(), 200);
    // The list shows 50 players, and one victory isn't enough to get among them.
    EXPECT_GT(me.rank[0].rank, 50);
    EXPECT_EQ(me.rank[0].win, 1);

    Master& master = UserInfoState::Singleton()->master;
    web.MasterInfo(account.usn);
    EXPECT_EQ(Talk(), 200);
    // Champion 2 comes from Meet, one match has been played, and (7 kills + 3 assists) / 2 deaths
    // gives 5.0.
    EXPECT_EQ(std::tuple(master.champ[0], master.play[0], master.kda[0]), std::tuple(2u, 1, 5.0f));
    EXPECT_EQ(master.rank, (std::array{0, 0, 0, 0, me.rank[0].rank}));
    web.MasterInfo(me.Friends->rankList[0]->usn);
    EXPECT_EQ(Talk(), 200);
    EXPECT_GT(master.win[2], 0);
    EXPECT_GT(master.kda[3], 0) << "and his ranked matches";
}

TEST_F(RankingCommands, ACouponCountsOnceForAnAccount) {
    const int rubies = MyInfo::Singleton()->ruby;
    // Spaces around a coupon and the size of its letters don't matter, so the second text is the
    // first coupon again and is refused as used.
    const std::pair<const char*, int> typed[] = {{" TeamBattle ", 200},
                                                 {"TEAMBATTLE", Refusal::CouponUsed},
                                                 {"firstbattles", Refusal::CouponOver},
                                                 {"anything", Refusal::Failed}};
    for (const auto& [text, code] : typed) {
        // The gift is filled when the answer arrives, so its items are counted after Talk.
        const auto gift = client.web.UserCoupon(text);
        EXPECT_EQ(Talk(), code) << text;
        EXPECT_EQ(gift->items.size(), code == 200 ? 3u : 0u);
    }
    EXPECT_EQ(MyInfo::Singleton()->ruby, rubies + 100);
}

TEST_F(RankingCommands, APlaceIsPaidForWhenTheMonthIsOver) {
    WebServerRequest& web = client.web;
    web.PostboxList();
    Guest red(server, "another device");
    web.GameID = engine::ToText(Meet(red));
    web.GameFinish();
    EXPECT_EQ(Talk(), 200);
    const size_t mails = PostState::Singleton()->PostList.size();
    // 32 days are longer than any month, so the clock surely lands in a later one. The second
    // visit must find no further mail.
    engine::Clock::SetNow((engine::Date::Now() + engine::TimeSpan::Of(32, 0, 0, 0)).ticks);
    for (int visit = 0; visit < 2; ++visit) {
        web.PostboxList();
        Talk();
        ASSERT_EQ(PostState::Singleton()->PostList.size(), mails + 1);
    }
    EXPECT_EQ(PostState::Singleton()->PostList[1]->items[0]->code, ItemInfo::Ruby);
    // Counts the mails that one visit adds in the middle of that month. The calls below build on
    // each other, as the account remembers what earlier ones have paid, so their order matters.
    const auto paid = [&](int month) {
        engine::Clock::SetNow(engine::Date(2060, month, 15).ticks);
        const size_t before = PostState::Singleton()->PostList.size();
        web.PostboxList();
        Talk();
        return PostState::Singleton()->PostList.size() - before;
    };
    EXPECT_EQ(paid(1), 1u);
    EXPECT_EQ(paid(3), 1u) << "the clock is ahead";
    EXPECT_EQ(paid(1), 0u);
    EXPECT_EQ(paid(2), 0u) << "it has been paid for already";
    EXPECT_EQ(paid(3), 1u);
    // The clock is shared by the whole process, and later tests would go on in 2060 without this.
    engine::Clock::Reset();
}

TEST_F(RankingCommands, WhereNobodyWaitsNothingIsPaidForIt) {
    const int rubies = MyInfo::Singleton()->ruby;
    client.web.ArenaReset();
    client.web.ChallengeModeReset();
    // Talk gives the code of the first command and itself expects 200 for the second, so both
    // resets are checked.
    EXPECT_EQ(Talk(), 200);
    EXPECT_EQ(MyInfo::Singleton()->ruby, rubies);
}
