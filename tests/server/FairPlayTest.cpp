/*
 * Plays whole matches between a GameServer and web guests that share one database, then checks
 * what each end is worth in coins, energy and records. Play takes the players from login through
 * loading into a running match, on a clock that moves when Pass is called. A test then sends the
 * messages of the end and lets players report over the web. While a report waits, the server may
 * ask Judge, which answers from seen, playtime and isRefereeLost. Those three outlive Play, so a
 * test with several matches sets them anew where they matter.
 */
#include <deque>
#include <list>

#include "Guest.h"
#include "TestPlayer.h"
#include "account/Prices.h"
#include "engine/base/Text.h"
#include "net/game/stRoomAttr.h"
#include "server/Mail.h"
#include "server/games/GameRecord.h"
#include "server/games/GameServer.h"
#include "server/games/MatchResult.h"

namespace {

/// Players in a match, whose accounts are paid for the end that they report.
struct FairPlay : testing::Test {
    using Json = engine::Json;

    // One player with both his connections: line carries the packets of the match, guest the web
    // commands. The queue in others keeps pointers to members, so they live in a std::list, where
    // adding and sorting move no element.
    struct Member {
        Member(TestServer& server, int number) : guest(server, "device " + std::to_string(number)) {}

        TestPlayer line{};
        Guest guest;
    };

    // Hands the record to the game server at once. The clock stands still meanwhile, so what falls
    // due with time needs a Pass afterwards.
    template <class Record>
    void Say(Member& who, const Record& record) {
        games.Take(who.line, MakePacket(record));
    }
    // Moves the clock in a single leap, during which nobody says anything. PlayOn is the one to
    // use when the players must not seem silent.
    void Pass(int turns) { games.Pass(now += turns * games.turnLength); }
    void PlayOn(int turns) {
        // Whole steps of 100 turns are played, so a count is rounded up: PlayOn(250) passes 300
        // turns, with a ping from everyone after each hundred.
        for (constexpr int step = 100; turns > 0; turns -= step) {
            Pass(step);
            for (Member& one : members)
                Say(one, Msg_GamePing());
        }
    }

    /// What the referee says when he is asked, and can still see the match. Others may speak before that.
    Json Judge(const WebQuery& query) {
        const auto told = server.web.BattleOf(query);
        if (!told) return {};
        // Each entry leaves the queue before it is reported. That report may itself bring the
        // server back to Judge, and the nested call must not tell it again.
        for (; !others.empty();) {
            const auto [who, result] = others.front();
            others.pop_front();
            Report(*who, result);
        }
        // Looked up after the others have spoken, because their words may have settled the match
        // and removed its record.
        const auto fought = games.RecordOf(told->match);
        // When the words of the players already name a winner, or the record is gone, the referee
        // has nothing to decide. This return comes before judged is raised, so judged counts real
        // verdicts and not mere questions.
        if (HearPlayers(server.database, told->match).value_or(Game::Nobody) != Game::Nobody || !fought) return {};
        if (isRefereeLost) return {};
        ++judged;
        const Battle battle = Battle::Read(*Json::Parse(fought->battle));
        // With a winner in seen the verdict is that winner and the playtime. With Nobody it is the
        // recorded battle without its end.
        if (seen != Game::Nobody) return Json::Object({{"winner", seen}, {"playtime", playtime}});
        return battle.WithoutEnd();
    }

    /// A match of all of them has begun. The first one is Blue, the second one Red, and so on.
    void Play(int count, int32_t kind = Duel, int turns = 300) {
        // The server is told that the earlier lines are lost before clear() destroys them. Coins
        // and energy are in the database and the device names repeat, so tests with several
        // matches compare an account with its state before the report.
        for (Member& earlier : members)
            games.Lost(earlier.line);
        members.clear();
        judged = 0;
        // Each count but 2 asks for a room of four, so Play is meant for 2 or 4 players.
        const int32_t size = count == 2 ? stRoomAttr::ROOM_ATTR_USERCNT_2 : stRoomAttr::ROOM_ATTR_USERCNT_4;
        for (int i = 0; i < count; ++i) {
            Member& one = members.emplace_back(server, i);
            one.guest.referee = [this](const WebQuery& query) { return Judge(query); };
            // The web login comes first, since the game server wants the code that it hands out.
            const auto code = static_cast<int>(one.guest.Ask("login_game_login")["servercode"].Integer());
            Say(one, MsgCS_LoginReq{.m_lUSN = static_cast<uint32_t>(engine::IntOr(one.guest.usn)),
                                    .m_dwServerCode = code,
                                    .m_nCSN = -1,
                                    .m_nRSN = -1});
            Say(one, MsgCS_GameMatchReq{.m_nRoomAttrBit = kind | stRoomAttr::ROOM_ATTR_BRIDGE | size});
        }
        Pass(1);
        // CompanyTime is divided by the length of a turn because Pass counts in turns.
        Pass(static_cast<int>(Room::CompanyTime) / games.turnLength);
        for (Member& one : members)
            Say(one, MsgCS_GameMatchPlayReq{.isPlay = true});
        for (Member& one : members) {
            // Slots 0 and 1 take hero 1, slots 2 and 3 hero 2. Tests that look up a Champion work
            // out its number in the same way.
            Say(one, MsgCS_ChangeHeroReq{{.hero = SlotOf(one) / 2 + 1}});
            Say(one, MsgCS_GameReadyReq());
        }
        // From here on the order of members is that of the slots: even ones are Blue, odd ones
        // Red. Sorting a list relinks its nodes, so references and pointers to members stay good.
        members.sort([this](Member& a, Member& b) { return SlotOf(a) < SlotOf(b); });
        for (Member& one : members) {
            const auto notice = one.line.Hear<MsgSC_GameReadyNotify>();
            ASSERT_TRUE(notice);
            // All members hear of the same match. Its id is kept for Report, which sends whatever
            // game holds.
            game = static_cast<int>(notice->logid);
            EXPECT_EQ(one.guest.CodeOf("game_start_multi", {{"gameid", game}}), 200);
            Say(one, MsgCS_GameLoadingReq{.m_Loading = 100});
        }
        Pass(1);
        PlayOn(turns);
        for (Member& one : members)
            one.line.All();
    }
    static int SlotOf(const Member& one) { return one.line.room->SlotOf(one.line.user.usn); }
    // A report that earns nothing is answered with 200 as well, so the tests look at the account
    // to see what it was worth.
    void Report(Member& who, const char* result) {
        EXPECT_EQ(who.guest.CodeOf("game_finish", {{"gameid", game}, {"result", result}}), 200);
    }
    Account AccountOf(const Member& one) { return *server.database.Find<Account>(engine::IntOr(one.guest.usn)); }
    // Counted from the coins of a fresh Account, so it is the total over all matches of this
    // player, not the gain of the last one.
    int GainOf(const Member& one) { return AccountOf(one).coin - Account().coin; }
    int EnergyOf(const Member& one) { return AccountOf(one).energy; }
    // Reads the account anew before saving, for Save is given the whole account and older values
    // would go in with it.
    void SetEnergy(const Member& one, int energy) {
        Account account = AccountOf(one);
        account.energy = energy;
        server.database.Save(account);
    }

    static constexpr int32_t Duel = stRoomAttr::ROOM_ATTR_PVP | stRoomAttr::ROOM_ATTR_GENERAL;
    static constexpr int lost = 2000, won = 5000;  // coins
    TestServer server;
    // Built on the database of server, which therefore has to be declared before it.
    GameServer games{server.database};
    std::list<Member> members;
    // The pointers are good until the next Play, which clears members.
    std::deque<std::pair<Member*, const char*>> others;  // who speak while somebody waits for his result
    int64_t now = 1000;
    int game = 0;
    // Used by the test that sends checksums while a player plays on alone.
    int reached = 0;  // turn
    // Play sets judged back to 0 but leaves seen as it is.
    int seen = Game::Nobody, judged = 0;
    bool isRefereeLost = false;
    // Goes into the verdict together with seen, and tells the server who was still there at the
    // end.
    int playtime = 0;  // seconds
};

}  // namespace

TEST_F(FairPlay, WhatARestartHasEndedCostsNothing) {
    Play(2);
    const uint32_t usn = members.front().line.user.usn;
    // A part of match 77, for which no Game is saved here. It has to come through both restarts
    // unchanged.
    GamePart alone{.game = 77, .usn = usn, .state = GamePart::Playing};
    server.database.Save(alone);
    EXPECT_EQ(server.database.Find<Account>(usn)->energy, 55);
    for (int restart = 0; restart < 2; ++restart) {
        // Building a second GameServer on the same database stands for a restart. The first gives
        // the energy back, from 55 to 60, and the second must not add to it again.
        const GameServer next(server.database);
        EXPECT_EQ(server.database.Find<Account>(usn)->energy, 60);
    }
    // The start between the two finishes shows that a match which was ended cannot be opened again
    // and then won.
    for (const char* command : {"game_finish", "game_start_multi", "game_finish"})  // nor does it bring anything
        EXPECT_EQ(members.front().guest.CodeOf(command, {{"gameid", game}, {"result", "W"}}), Refusal::Failed);
    EXPECT_EQ(server.database.Find<GamePart>(77, usn)->state, GamePart::Playing);
}

/// Whatever a client of one's own calls it.
TEST_F(FairPlay, AMatchAgainstTheComputerIsOne) {
    // Asked for as a custom room with a personal rank, yet the checks below expect practice: the
    // lower price, the smaller reward, and no count for pvp or ranked wins.
    Play(2, stRoomAttr::ROOM_ATTR_CUSTOM | stRoomAttr::ROOM_ATTR_MIDDLE | stRoomAttr::ROOM_ATTR_RANK_PERSONAL);
    seen = Game::Blue;
    for (Member& one : members) {
        const auto before = *server.database.Find<Account>(one.line.user.usn);
        EXPECT_EQ(before.energy, 60 - Prices::MatchAlone);
        // Both report a victory and both are paid, though they sit in slots 0 and 1: against the
        // computer they are on the same side.
        Report(one, "W");
        const auto after = *server.database.Find<Account>(one.line.user.usn);
        EXPECT_EQ(after.coin - before.coin, 2500);
        EXPECT_EQ(std::tuple(after.practice, after.pvp, after.gwin, after.rwin), std::tuple(1, 0, 0, 0));
        const auto champion = *server.database.Find<Champion>(after.usn, SlotOf(one) / 2 + 1);
        EXPECT_EQ(std::pair(champion.win, champion.rwin), std::pair(1, 0));
    }
    // The verdict given for the first report is used for the second one.
    EXPECT_EQ(judged, 1) << "for both";
    EXPECT_EQ(members.front().guest.Ask("user_info_get")["matchgifts"], Json::List({0, 1}));
    EXPECT_TRUE(server.database.Find<Game>(game)->attributes & stRoomAttr::ROOM_ATTR_TRAINING) << "for the day's gift";
}

TEST_F(FairPlay, OnlyWhoStaysDefeatsTheComputer) {
    // Measures the coins around a single report, so what earlier rounds brought does not matter.
    const auto coinsFor = [this](Member& who, const char* result) {
        const int before = GainOf(who);
        Report(who, result);
        return GainOf(who) - before;
    };
    constexpr int32_t training = stRoomAttr::ROOM_ATTR_TRAINING | stRoomAttr::ROOM_ATTR_MIDDLE;
    constexpr int wonPractice = 2500;
    // seen is still Nobody here, so the verdict names no winner, and neither the one who left nor
    // the one who stayed is paid.
    Play(2, training);
    Say(members.front(), MsgCS_LogoutReq());
    Say(members.back(), MsgCS_GameResultReq());
    Pass(1);
    EXPECT_EQ(coinsFor(members.front(), "W"), 0) << "nor is he paid for a defeat";
    EXPECT_EQ(coinsFor(members.back(), "W"), 0) << "the referee has seen no end";

    for (const int minutes : {1, 10}) {
        Play(2, training);
        seen = Game::Blue;
        // The first player leaves after about 300 turns in both rounds. With an end after 60
        // seconds he was there to see it and is paid; with one after 600 seconds he had gone long
        // before, and gets nothing.
        playtime = 60 * minutes;
        Say(members.front(), MsgCS_GameResultReq());  // "it is over"
        Say(members.front(), MsgCS_LogoutReq());
        Pass(1);
        EXPECT_EQ(coinsFor(members.back(), "W"), wonPractice);
        EXPECT_EQ(coinsFor(members.front(), "W"), minutes == 1 ? wonPractice : 0) << minutes;
    }
    seen = Game::Nobody;
    // The loop leaves 600 behind, which would be the length of the next match as well.
    playtime = 0;

    Play(2, training);
    seen = Game::Blue;
    Say(members.front(), MsgCS_LogoutReq());
    EXPECT_EQ(coinsFor(members.front(), "L"), 0);
    Pass(200);
    // Pass sends no pings, so the one who stays speaks up himself between the two waits. PlayOn
    // would let the one who has left ping too.
    Say(members.back(), Msg_GamePing());
    Pass(100);
    EXPECT_EQ(coinsFor(members.back(), "W"), wonPractice) << "alone";
    Say(members.back(), MsgCS_GameResultReq());
    Say(members.back(), MsgCS_LogoutReq());
    Pass(1);
    // His victory stays written down although he says that it is over, and leaves, after he was
    // paid.
    EXPECT_TRUE(
        server.database.Find<GamePart>(game, static_cast<uint32_t>(engine::IntOr(members.back().guest.usn)))->hasWon);
}

TEST_F(FairPlay, NoMatchEndsWithinAMinuteUnlessTheOthersHaveGone) {
    // 200 turns instead of the usual 300 keep this match below the minute, so even two players who
    // agree about the winner earn nothing.
    Play(2, Duel, 200);
    for (Member& one : members)
        Say(one, MsgCS_GameResultReq());
    Pass(1);
    others = {{&members.back(), "L"}};
    Report(members.front(), "W");
    for (const Member& one : members)
        EXPECT_EQ(GainOf(one), 0);
    Play(2);
    const int before = GainOf(members.front());
    // Now the opponent logs out, and the victory is paid although nobody has sent a GameResultReq.
    Say(members.back(), MsgCS_LogoutReq());
    Report(members.front(), "W");
    EXPECT_EQ(GainOf(members.front()) - before, won);

    Game alone{.attributes = stRoomAttr::ROOM_ATTR_TRAINING, .begun = engine::Date::Now()};
    // Saved before the part is made, because the part needs the id of the game.
    server.database.Save(alone);
    GamePart part{.game = alone.id, .usn = members.front().line.user.usn, .state = GamePart::Playing};
    server.database.Save(part);
    // Report sends the id in game, so it is pointed at the match made by hand. That one has begun
    // just now, and a victory told at once forfeits it.
    game = static_cast<int>(alone.id);
    Report(members.front(), "W");
    EXPECT_EQ(server.database.Find<GamePart>(alone.id, part.usn)->state, GamePart::Forfeited) << "against the computer";
}

TEST_F(FairPlay, ABadLoserTakesNobodysVictory) {
    // Both claim the victory while the referee has seen Blue win. The order of the claims must not
    // change who is paid, so each of them comes first once.
    for (const bool isLiarFirst : {false, true}) {
        Play(2);
        seen = Game::Blue;
        Member &winner = members.front(), &liar = members.back();
        const int before = GainOf(winner), others = GainOf(liar);
        for (Member* one : {&winner, &liar})
            Say(*one, MsgCS_GameResultReq());
        Pass(1);
        // A new GameServer knows only what is in the database, so finding the record there proves
        // that it was stored and not merely kept in memory.
        EXPECT_TRUE(GameServer(server.database).RecordOf(static_cast<uint32_t>(game))) << "after a restart too";
        Report(isLiarFirst ? liar : winner, "W");
        Report(isLiarFirst ? winner : liar, "W");
        EXPECT_EQ(GainOf(winner) - before, won);
        EXPECT_EQ(GainOf(liar) - others, lost);
        // Two reports that contradict each other still cost one verdict, which the second report
        // finds ready.
        EXPECT_EQ(judged, 1);
        EXPECT_FALSE(games.RecordOf(static_cast<uint32_t>(game))) << "the result is known";
    }
}

TEST_F(FairPlay, ALateWordChangesNothingForOthers) {
    seen = Game::Red;
    for (const bool isKnown : {true, false}) {
        Play(2);
        Member &other = members.front(), &late = members.back();
        const int before = GainOf(other), others = GainOf(late);
        for (Member& one : members)
            Say(one, MsgCS_GameResultReq());
        Pass(1);
        // In the first round this report brings the verdict for Red before the record goes, so the
        // late player is paid for it. In the second the record goes first, and his word alone
        // earns nothing for him and takes nothing from the other.
        if (isKnown) Report(other, "L");
        server.database.Run("DELETE FROM foughtmatches");
        Report(late, "W");
        EXPECT_EQ(GainOf(other) - before, isKnown ? lost : 0);
        EXPECT_EQ(GainOf(late) - others, isKnown ? won : 0);
    }
}

/// Nor does it when the other's line is lost for a moment.
TEST_F(FairPlay, AFalseChecksumTakesNobodysVictory) {
    seen = Game::Blue;
    // The checksums for turn 50 differ, and with two players there is no majority to tell who is
    // wrong. In the second round the winner's line is lost before the loser sends his.
    for (const bool isLost : {false, true}) {
        Play(2);
        Member &winner = members.front(), &loser = members.back();
        const int before = GainOf(winner);
        Say(winner, MsgCS_GameSyncReq{.m_nTurn = 50, .m_nCheckSum = 7});
        if (isLost) games.Lost(winner.line);
        Say(loser, MsgCS_GameSyncReq{.m_nTurn = 50, .m_nCheckSum = 8});
        const auto answer = loser.line.Hear<MsgSC_GameSyncAns>();
        ASSERT_TRUE(answer);
        EXPECT_FALSE(answer->m_bSync);
        // The quarrel about the checksum is no verdict. The referee, who has seen Blue win,
        // decides about the coins.
        Report(winner, "W");
        EXPECT_EQ(GainOf(winner) - before, won);
    }
}

TEST_F(FairPlay, WhoseChecksumsAreNotThoseOfMostCannotClaimToHaveWon) {
    seen = Game::Red;
    Play(4);
    int32_t checksum = 0;
    // The first member sends 8, as checksum is still 0, and the other three send 7. So the player
    // in slot 0 stands against the majority.
    for (Member& one : members)
        Say(one, MsgCS_GameSyncReq{.m_nTurn = 50, .m_nCheckSum = checksum++ ? 7 : 8});
    for (Member& one : members) {
        Report(one, "W");
        // Looked at after each report, since the claims that follow must not change what the first
        // player was paid.
        EXPECT_EQ(GainOf(members.front()), lost);
    }
    // All four claimed to have won. Red, in the odd slots, is paid for a victory, and Blue for a
    // defeat.
    for (Member& one : members)
        EXPECT_EQ(GainOf(one), SlotOf(one) % 2 ? won : lost);
}

TEST_F(FairPlay, WhoVanishesWithTheWordThatItIsOverHasLeft) {
    // When the vanishing player reports his victory. Both late cases come last, so that claim >=
    // Late covers them.
    enum { Never, AtOnce, Late, LateWithoutReferee };
    for (const int claim : {Never, AtOnce, Late, LateWithoutReferee}) {
        isRefereeLost = claim == LateWithoutReferee;
        Play(2);
        Member &stays = members.front(), &vanishes = members.back();
        const int before = GainOf(stays), others = GainOf(vanishes);
        // seen is Nobody throughout, so no verdict names a winner. What counts is that he left and
        // the other one played on.
        if (claim == AtOnce) Report(vanishes, "W");
        Say(vanishes, MsgCS_GameResultReq());
        Say(vanishes, MsgCS_LogoutReq());
        // Moves on by 50 turns at a time and sends a checksum after each step, which shows the
        // server that the remaining player's match goes on.
        const auto playOn = [&](int turns) {
            for (; turns > 0; turns -= 50) {
                Pass(50);
                Say(stays, MsgCS_GameSyncReq{.m_nTurn = reached += 50, .m_nCheckSum = 7});
            }
        };
        // The first call sends the turns 290, 340 and 390, and nobody is reported to have left
        // yet. The second sends 440 and 490, and by then the notice has to be there.
        reached = 240;
        playOn(150);
        EXPECT_FALSE(stays.line.Hears<MsgSC_GamePlayerLeaveNotify>()) << "he may have seen the end";
        playOn(100);
        EXPECT_TRUE(stays.line.Hears<MsgSC_GamePlayerLeaveNotify>());
        if (claim >= Late) Report(vanishes, "W");
        Report(stays, "W");
        EXPECT_EQ(GainOf(stays) - before, won) << claim;
        EXPECT_EQ(GainOf(vanishes) - others, 0) << claim;
    }
}

TEST_F(FairPlay, ASlowClientSeesTheSameEnd) {
    Play(2);
    Member &fast = members.front(), &slow = members.back();
    for (Member* one : {&fast, &slow}) {
        // Both send the same checksum for turn 300 and then say that it is over, but the slow one
        // does so 200 turns after the other.
        Say(*one, MsgCS_GameSyncReq{.m_nTurn = 300, .m_nCheckSum = 7});
        Say(*one, MsgCS_GameResultReq());
        PlayOn(200);
    }
    // The slow player's word arrives while the fast one waits for his answer. The two agree, so
    // Judge returns before it counts a verdict.
    others = {{&slow, "L"}};
    Report(fast, "W");
    EXPECT_EQ(GainOf(fast), won);
    EXPECT_EQ(GainOf(slow), lost);
    EXPECT_EQ(judged, 0);
}

TEST_F(FairPlay, WhoIsFarBehindWhenTheOthersGiveUpHasWon) {
    Play(2);
    Member &slow = members.front(), &other = members.back();
    // The slow client has got no further than turn 50 when the other one gives up, in a match that
    // has run for 300 turns. seen stays Nobody, so the victory has to follow from the surrender.
    Say(slow, MsgCS_GameSyncReq{.m_nTurn = 50, .m_nCheckSum = 7});
    Say(other, MsgCS_GiveUpReq());
    Say(other, MsgCS_GiveUpVoteReq{.m_bGiveUp = true});
    for (Member& one : members)
        Say(one, MsgCS_GameResultReq());
    Pass(1);
    Report(slow, "W");
    EXPECT_EQ(GainOf(slow), won);
}

TEST_F(FairPlay, TheRefereeIsAskedInDoubtAlone) {
    // How many verdicts each pair of reports needs, and what both players gain from it. Blue has
    // won in all rows, whatever they tell.
    const struct {
        const char* what;
        const char *blue, *red;  // what they tell; null: nothing
        int judged, gainOfBlue, gainOfRed;
    } matches[] = {
        {"they agree", "W", "L", 0, won, lost},
        {"Red wants to have won, too", "W", "W", 1, won, lost},
        {"Blue is modest", "L", "L", 1, won, lost},
        {"Red has lost and goes", "W", nullptr, 1, won, 0},
    };
    seen = Game::Blue;
    int played = 0;
    for (const auto& match : matches) {
        Play(2);
        Member &blue = members.front(), &red = members.back();
        const int before = GainOf(blue), others = GainOf(red);
        for (Member* one : {&blue, &red})
            Say(*one, MsgCS_GameResultReq());
        Pass(1);
        // Queued rather than sent, so that Red speaks while Blue's report is being answered. The
        // local number called others hides the queue, hence this->.
        if (match.red) this->others = {{&red, match.red}};
        Report(blue, match.blue);
        EXPECT_EQ(GainOf(blue) - before, match.gainOfBlue) << match.what;
        EXPECT_EQ(GainOf(red) - others, match.gainOfRed) << match.what;
        EXPECT_EQ(judged, match.judged) << match.what;
        // In the last row Red reports nothing and gets no coins, yet his defeat is counted like
        // the others.
        ++played;  // and written down for both, whoever tells of it
        EXPECT_EQ(server.database.Number("SELECT SUM(win) FROM champions"), played) << match.what;
        EXPECT_EQ(server.database.Number("SELECT SUM(lose) FROM champions"), played) << match.what;
    }
}

/// Else he could have it played without end.
TEST_F(FairPlay, NoMatchIsPlayedAgainForACommandThatIsRefused) {
    Play(2);
    Guest& guest = members.front().guest;
    const Json::Entries end{{"gameid", game}, {"result", "W"}};
    const int64_t answered = guest.lastNumber;
    // The number before the last one answered is out of date, and the command is refused for it.
    EXPECT_EQ(guest.Ask("game_finish", end, answered - 1)["code"].Integer(), Refusal::BadMessage);
    // Repeats the number of the last command. Its answer is not looked at; the checks at the end
    // show that it neither called for a verdict nor left a word in the player's part.
    guest.Ask("game_finish", end, answered);
    guest.loginKey = "of another device";
    EXPECT_EQ(guest.CodeOf("game_finish", end), Refusal::Expired);
    EXPECT_EQ(judged, 0);
    EXPECT_EQ(server.database.Find<GamePart>(game, members.front().line.user.usn)->told, Game::Nobody);
}

TEST_F(FairPlay, WhoLeavesEarlyIsNotPaidForTheVictoryOfHisTeam) {
    Play(4);
    Member& early = members.front();
    Say(early, MsgCS_GameResultReq());
    PlayOn(500);
    int slot = 0;
    for (Member& one : members) {
        Say(one, MsgCS_GameResultReq());
        // slot has already been raised when the word is chosen: the player in slot 1 sees 2 and
        // tells "L", slot 2 sees 3 and tells "W", slot 3 tells "L". Slot 0 is left out, as he
        // reports himself below.
        if (slot++ > 0) others.emplace_back(&one, slot % 2 ? "W" : "L");
    }
    Pass(1);
    seen = Game::Blue;
    playtime = 160;
    Report(early, "W");
    slot = 0;
    // Slots 1 and 3 are paid for the defeat and slot 2 for the victory. Slot 0 is of the winning
    // team too, but had said 500 turns earlier that it was over.
    for (const Member& one : members)
        EXPECT_EQ(GainOf(one), slot++ % 2 ? lost : &one == &early ? 0 : won);
    const auto champion = server.database.Find<Champion>(engine::IntOr(early.guest.usn), 1);
    EXPECT_EQ(std::pair(champion->win, champion->lose), std::pair(0, 1)) << "it counts as a defeat";
}

/// Who stays long after the end could say that the others had left before it.
TEST_F(FairPlay, NobodyMovesTheEnd) {
    Play(4);
    for (const bool isLate : {false, true}) {
        for (Member& one : members)
            if ((SlotOf(one) >= 2) == isLate) Say(one, MsgCS_GameResultReq());
        if (!isLate) PlayOn(200);
    }
    Pass(1);
    seen = Game::Blue;
    playtime = 60;
    // Both who stayed longer say that Red has won: slot 2, a Blue player, by telling of a defeat,
    // and slot 3 by claiming the victory. The verdict for Blue has to prevail over the two.
    others = {{&*std::next(members.begin(), 2), "L"}};
    Report(members.back(), "W");
    EXPECT_EQ(judged, 1);
    EXPECT_EQ(server.database.Find<Game>(game)->winner, Game::Blue);
    Report(members.front(), "W");
    EXPECT_EQ(GainOf(members.front()), won);
}

/// The server of a home ends when nobody uses it.
TEST_F(FairPlay, AHomeWaitsForReportsOfGuestsWhoseLinesBreak) {
    Play(2);
    for (Member& one : members) {
        Say(one, MsgCS_GameResultReq());
        Say(one, MsgCS_LogoutReq());
    }
    Pass(1);
    // Nobody is connected any more, but neither player has reported, so the server counts as used.
    // After 500 more turns without a report it stops waiting.
    EXPECT_TRUE(games.IsUsed());
    Pass(500);
    EXPECT_FALSE(games.IsUsed());
}

/// His reports fail, and he comes back when the match is over.
TEST_F(FairPlay, WhoseLineBreaksAtTheEndHasSeenIt) {
    seen = Game::Blue;
    for (const int minutes : {1, 10}) {
        Play(2);
        Member &away = members.front(), &other = members.back();
        const int before = GainOf(away);
        games.Lost(away.line);
        Pass(1);
        // In the second round the match goes on for 3000 turns without him, and the verdict puts
        // its end at 600 seconds instead of 60.
        if (minutes > 1) PlayOn(3000);
        Say(other, MsgCS_GameResultReq());
        Pass(1000);
        playtime = 60 * minutes;
        Report(away, "W");
        EXPECT_EQ(GainOf(away) - before, minutes == 1 ? won : 0) << "he was away for most of it";
    }
}

/// Nobody knows who else has seen the end. If he hasn't, his game tells nothing, and the match has cost him nothing.
TEST_F(FairPlay, AServerThatDiesAtTheEndTakesNobodysVictory) {
    seen = Game::Blue;
    for (const auto& [isOnePaid, hasSpent] : {std::pair(false, false), {true, false}, {true, true}}) {
        Play(2);
        Member &winner = members.front(), &loser = members.back();
        const int before = GainOf(winner), energy = EnergyOf(winner), energyOfLoser = EnergyOf(loser);
        Say(loser, MsgCS_GameResultReq());
        Pass(1);
        // In two of the rounds the loser is paid before the restart. His match is then settled, so
        // he gets no energy back, while the winner does.
        if (isOnePaid) Report(loser, "L");
        for (int restart = 0; restart < 2; ++restart) {
            const GameServer next(server.database);
            EXPECT_EQ(EnergyOf(winner), energy + Prices::MatchOnline);
            EXPECT_EQ(EnergyOf(loser), energyOfLoser + (isOnePaid ? 0 : Prices::MatchOnline));
        }
        // The energy that was given back is the price of the reward. If it is spent, the late
        // report earns nothing; otherwise it is taken again and the energy is what it was before
        // the restart.
        if (hasSpent) SetEnergy(winner, 0);
        Report(winner, "W");
        EXPECT_EQ(GainOf(winner) - before, hasSpent ? 0 : won);
        EXPECT_EQ(EnergyOf(winner), hasSpent ? 0 : energy) << "a reward has its price";
    }
}

/// Three friends who do nothing for a minute would get them all.
TEST_F(FairPlay, TheDaysGiftsAreForMatchesWithAnEnd) {
    constexpr int32_t training = stRoomAttr::ROOM_ATTR_TRAINING | stRoomAttr::ROOM_ATTR_MIDDLE;
    enum { Idle, GivenUp, Lost };
    for (const int end : {Idle, GivenUp, Lost}) {
        Play(2, training);
        // Giving up needs no verdict with a winner, so seen is set to Red for a real defeat alone.
        seen = end == Lost ? Game::Red : Game::Nobody;
        Member& one = members.front();
        const int before = GainOf(one);
        if (end == GivenUp) Say(one, MsgCS_GiveUpReq());
        for (Member& member : members) {
            if (end == GivenUp) Say(member, MsgCS_GiveUpVoteReq{.m_bGiveUp = true});
            Say(member, MsgCS_GameResultReq());
        }
        Pass(1);
        Report(one, "L");
        // A match that was given up pays the 1000 coins of a lost practice, just like a defeat,
        // but the next check allows it no gift.
        EXPECT_EQ(GainOf(one) - before, end == Idle ? 0 : 1000) << end;
        server.database.Know<Mail>();
        // Counts the mails of all rounds so far: none after Idle and GivenUp, and exactly one
        // after Lost.
        EXPECT_EQ(server.database.Number("SELECT COUNT(*) FROM mails WHERE reward = 'C:0:50000'"), end == Lost) << end;
    }
}
