#include <list>

#include "Guest.h"
#include "TestPlayer.h"
#include "account/Prices.h"
#include "engine/base/Text.h"
#include "net/game/stRoomAttr.h"
#include "server/games/GameRecord.h"
#include "server/games/GameServer.h"

namespace {

/// Players in a match, whose accounts are paid for the end that they report.
struct FairPlay : testing::Test {
    using Json = engine::Json;

    struct Member {
        Member(TestServer& server, int number) : guest(server, "device " + std::to_string(number)) {}

        TestPlayer line{};
        Guest guest;
    };

    template <class Record>
    void Say(Member& who, const Record& record) {
        games.Take(who.line, MakePacket(record));
    }
    void Pass(int turns) { games.Pass(now += turns * games.turnLength); }

    /// What the referee says when he is asked, and can still see the match.
    Json Judge(const WebQuery& query) {
        const auto fought = server.web.BattleOf(query);
        if (!fought || !games.RecordOf(fought->match)) return {};
        ++judged;
        return Json::Object({{"winner", seen}, {"playtime", playtime}});
    }

    /// A match of all of them has begun. The first one is Blue, the second one Red, and so on.
    void Play(int count, int32_t kind = stRoomAttr::ROOM_ATTR_PVP | stRoomAttr::ROOM_ATTR_GENERAL) {
        for (Member& earlier : members)
            games.Lost(earlier.line);
        members.clear();
        judged = 0;
        const int32_t size = count == 2 ? stRoomAttr::ROOM_ATTR_USERCNT_2 : stRoomAttr::ROOM_ATTR_USERCNT_4;
        for (int i = 0; i < count; ++i) {
            Member& one = members.emplace_back(server, i);
            one.guest.referee = [this](const WebQuery& query) { return Judge(query); };
            const auto code = static_cast<int>(one.guest.Ask("login_game_login")["servercode"].Integer());
            Say(one, MsgCS_LoginReq{.m_lUSN = static_cast<uint32_t>(engine::IntOr(one.guest.usn)),
                                    .m_dwServerCode = code,
                                    .m_nCSN = -1,
                                    .m_nRSN = -1});
            Say(one, MsgCS_GameMatchReq{.m_nRoomAttrBit = kind | stRoomAttr::ROOM_ATTR_BRIDGE | size});
        }
        Pass(1);
        Pass(static_cast<int>(Room::CompanyTime) / games.turnLength);
        for (Member& one : members)
            Say(one, MsgCS_GameMatchPlayReq{.isPlay = true});
        for (Member& one : members) {
            Say(one, MsgCS_ChangeHeroReq{{.hero = SlotOf(one) / 2 + 1}});
            Say(one, MsgCS_GameReadyReq());
        }
        members.sort([this](Member& a, Member& b) { return SlotOf(a) < SlotOf(b); });
        for (Member& one : members) {
            const auto notice = one.line.Hear<MsgSC_GameReadyNotify>();
            ASSERT_TRUE(notice);
            game = static_cast<int>(notice->logid);
            EXPECT_EQ(one.guest.CodeOf("game_start_multi", {{"gameid", game}}), 200);
            Say(one, MsgCS_GameLoadingReq{.m_Loading = 100});
        }
        Pass(1);
        for (int part = 0; part < 3; ++part) {
            Pass(100);
            for (Member& one : members)
                Say(one, Msg_GamePing());
        }
        server.database.Run("UPDATE games SET begun = 0");
        for (Member& one : members)
            one.line.All();
    }
    static int SlotOf(const Member& one) { return one.line.room->SlotOf(one.line.user.usn); }
    void Report(Member& who, const char* result) {
        EXPECT_EQ(who.guest.CodeOf("game_finish", {{"gameid", game}, {"result", result}}), 200);
    }
    int GainOf(const Member& one) {
        return server.database.Find<Account>(engine::IntOr(one.guest.usn))->coin - Account().coin;
    }

    static constexpr int lost = 2000, won = 5000;  // coins
    TestServer server;
    GameServer games{server.database};
    std::list<Member> members;
    int64_t now = 1000;
    int game = 0;
    int reached = 0;  // turn
    int seen = Game::Nobody, judged = 0;
    int playtime = 0;  // seconds
};

}  // namespace

TEST_F(FairPlay, WhatARestartHasEndedCostsNothing) {
    Play(2);
    const uint32_t usn = members.front().line.user.usn;
    GamePart alone{.game = 77, .usn = usn, .state = GamePart::Playing};
    server.database.Save(alone);
    EXPECT_EQ(server.database.Find<Account>(usn)->energy, 55);
    for (int restart = 0; restart < 2; ++restart) {
        const GameServer next(server.database);
        EXPECT_EQ(server.database.Find<Account>(usn)->energy, 60);
    }
    for (const char* command : {"game_finish", "game_start_multi", "game_finish"})  // nor does it bring anything
        EXPECT_EQ(members.front().guest.CodeOf(command, {{"gameid", game}, {"result", "W"}}), Refusal::Failed);
    EXPECT_EQ(server.database.Find<GamePart>(77, usn)->state, GamePart::Playing);
}

/// Whatever a client of one's own calls it.
TEST_F(FairPlay, AMatchAgainstTheComputerIsOne) {
    Play(2, stRoomAttr::ROOM_ATTR_CUSTOM | stRoomAttr::ROOM_ATTR_MIDDLE | stRoomAttr::ROOM_ATTR_RANK_PERSONAL);
    seen = Game::Blue;
    for (Member& one : members) {
        const auto before = *server.database.Find<Account>(one.line.user.usn);
        EXPECT_EQ(before.energy, 60 - Prices::MatchAlone);
        Report(one, "W");
        const auto after = *server.database.Find<Account>(one.line.user.usn);
        EXPECT_EQ(after.coin - before.coin, 2500);
        EXPECT_EQ(std::tuple(after.practice, after.pvp, after.gwin, after.rwin), std::tuple(1, 0, 0, 0));
        const auto champion = *server.database.Find<Champion>(after.usn, SlotOf(one) / 2 + 1);
        EXPECT_EQ(std::pair(champion.win, champion.rwin), std::pair(1, 0));
    }
    EXPECT_EQ(judged, 1) << "for both";
    EXPECT_EQ(members.front().guest.Ask("user_info_get")["matchgifts"], Json::List({0, 1}));
    EXPECT_TRUE(server.database.Find<Game>(game)->attributes & stRoomAttr::ROOM_ATTR_TRAINING) << "for the day's gift";
}

TEST_F(FairPlay, OnlyWhoStaysDefeatsTheComputer) {
    const auto coinsFor = [this](Member& who, const char* result) {
        const int before = GainOf(who);
        Report(who, result);
        return GainOf(who) - before;
    };
    constexpr int32_t training = stRoomAttr::ROOM_ATTR_TRAINING | stRoomAttr::ROOM_ATTR_MIDDLE;
    constexpr int lostPractice = 1000, wonPractice = 2500;
    Play(2, training);
    Say(members.front(), MsgCS_LogoutReq());
    Say(members.back(), MsgCS_GameResultReq());
    Pass(1);
    EXPECT_EQ(coinsFor(members.front(), "W"), 0) << "nor is he paid for a defeat";
    EXPECT_EQ(coinsFor(members.back(), "W"), lostPractice);

    Play(2, training);
    EXPECT_EQ(coinsFor(members.back(), "W"), lostPractice) << "the referee has seen no end";

    for (const int minutes : {1, 10}) {
        Play(2, training);
        seen = Game::Blue;
        playtime = 60 * minutes;
        Say(members.front(), MsgCS_GameResultReq());  // "it is over"
        Say(members.front(), MsgCS_LogoutReq());
        Pass(1);
        EXPECT_EQ(coinsFor(members.back(), "W"), wonPractice);
        EXPECT_EQ(coinsFor(members.front(), "W"), minutes == 1 ? wonPractice : lostPractice) << minutes;
    }
    seen = Game::Nobody;
    playtime = 0;

    Play(2, training);
    seen = Game::Blue;
    Say(members.front(), MsgCS_LogoutReq());
    EXPECT_EQ(coinsFor(members.front(), "L"), 0);
    Pass(200);
    Say(members.back(), Msg_GamePing());
    Pass(100);
    EXPECT_EQ(coinsFor(members.back(), "W"), wonPractice) << "alone";
    Say(members.back(), MsgCS_GameResultReq());
    Say(members.back(), MsgCS_LogoutReq());
    Pass(1);
    EXPECT_TRUE(
        server.database.Find<GamePart>(game, static_cast<uint32_t>(engine::IntOr(members.back().guest.usn)))->hasWon);
}

TEST_F(FairPlay, NoMatchEndsWithinAMinuteUnlessTheOthersHaveGone) {
    const auto hurry = [this] { server.database.Run("UPDATE games SET begun = ?", engine::Date::Now()); };
    Play(2);
    hurry();
    Report(members.front(), "W");
    Report(members.back(), "L");
    for (const Member& one : members)
        EXPECT_EQ(GainOf(one), 0);
    Play(2);
    hurry();
    const int before = GainOf(members.front());
    Say(members.back(), MsgCS_LogoutReq());
    Report(members.front(), "W");
    EXPECT_EQ(GainOf(members.front()) - before, won);

    Game alone{.attributes = stRoomAttr::ROOM_ATTR_TRAINING, .begun = engine::Date::Now()};
    server.database.Save(alone);
    GamePart part{.game = alone.id, .usn = members.front().line.user.usn, .state = GamePart::Playing};
    server.database.Save(part);
    game = static_cast<int>(alone.id);
    Report(members.front(), "W");
    EXPECT_FALSE(server.database.Find<GamePart>(alone.id, part.usn)) << "against the computer";
}

TEST_F(FairPlay, ABadLoserTakesNobodysVictory) {
    for (const bool isLiarFirst : {false, true}) {
        Play(2);
        seen = Game::Blue;
        Member &winner = members.front(), &liar = members.back();
        const int before = GainOf(winner), others = GainOf(liar);
        for (Member* one : {&winner, &liar})
            Say(*one, MsgCS_GameResultReq());
        Pass(1);
        Report(isLiarFirst ? liar : winner, "W");
        EXPECT_TRUE(GameServer(server.database).RecordOf(static_cast<uint32_t>(game))) << "after a restart too";
        Report(isLiarFirst ? winner : liar, "W");
        EXPECT_EQ(GainOf(winner) - before, won);
        EXPECT_EQ(GainOf(liar) - others, lost);
        EXPECT_EQ(judged, 1);
        EXPECT_FALSE(games.RecordOf(static_cast<uint32_t>(game))) << "all have spoken";
    }
}

TEST_F(FairPlay, ALateWordChangesNothingForOthers) {
    seen = Game::Red;
    for (const char* word : {"W", "L", ""}) {
        Play(2);
        Member &other = members.front(), &late = members.back();
        const int before = GainOf(other), others = GainOf(late);
        for (Member& one : members)
            Say(one, MsgCS_GameResultReq());
        Pass(1);
        if (*word) Report(other, word);
        server.database.Run("UPDATE games SET ended = ended - ?", 2 * FoughtMatch::Life.ticks);
        Report(late, "W");
        EXPECT_EQ(GainOf(other) - before, *word == 'W' ? won : *word ? lost : 0);
        EXPECT_EQ(GainOf(late) - others, *word == 'L' ? won : lost) << "unless he is believed already: " << word;
        EXPECT_EQ(judged, 0);
    }
}

TEST_F(FairPlay, AFalseChecksumTakesNobodysVictory) {
    Play(2);
    Member &winner = members.front(), &loser = members.back();
    Say(winner, MsgCS_GameSyncReq{.m_nTurn = 50, .m_nCheckSum = 7});
    Say(loser, MsgCS_GameSyncReq{.m_nTurn = 50, .m_nCheckSum = 8});
    const auto answer = winner.line.Hear<MsgSC_GameSyncAns>();
    ASSERT_TRUE(answer);
    EXPECT_FALSE(answer->m_bSync);
    Report(winner, "W");
    EXPECT_EQ(GainOf(winner), won);
}

TEST_F(FairPlay, WhoseChecksumsAreNotThoseOfMostCannotClaimToHaveWon) {
    Play(4);
    int32_t checksum = 0;
    for (Member& one : members)
        Say(one, MsgCS_GameSyncReq{.m_nTurn = 50, .m_nCheckSum = checksum++ ? 7 : 8});
    for (Member& one : members) {
        Report(one, "W");
        EXPECT_EQ(GainOf(members.front()), lost);
    }
    for (Member& one : members)
        EXPECT_EQ(GainOf(one), SlotOf(one) % 2 ? won : lost);
}

TEST_F(FairPlay, WhoVanishesWithTheWordThatItIsOverHasLeft) {
    for (const bool isClaimed : {false, true}) {
        Play(2);
        Member &stays = members.front(), &vanishes = members.back();
        const int before = GainOf(stays), others = GainOf(vanishes);
        if (isClaimed) Report(vanishes, "W");
        Say(vanishes, MsgCS_GameResultReq());
        Say(vanishes, MsgCS_LogoutReq());
        const auto playOn = [&](int turns) {
            for (; turns > 0; turns -= 50) {
                Pass(50);
                Say(stays, MsgCS_GameSyncReq{.m_nTurn = reached += 50, .m_nCheckSum = 7});
            }
        };
        reached = 240;
        playOn(150);
        EXPECT_FALSE(stays.line.Hears<MsgSC_GamePlayerLeaveNotify>()) << "he may have seen the end";
        playOn(100);
        EXPECT_TRUE(stays.line.Hears<MsgSC_GamePlayerLeaveNotify>());
        EXPECT_EQ(GainOf(vanishes) - others, isClaimed ? won : 0) << "until the referee has seen it";
        Report(stays, "W");
        EXPECT_EQ(GainOf(stays) - before, won);
        EXPECT_EQ(GainOf(vanishes) - others, isClaimed ? lost : 0);
    }
}
