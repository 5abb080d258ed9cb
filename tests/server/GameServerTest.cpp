/*
 * Drives a GameServer through sign-in, search, friends' rooms, choosing and playing, by handing it
 * packets from test players and then reading what each of them hears. The steps of a match build
 * on each other: signing in, searching, accepting, choosing and loading have to come in that
 * order, and the longer helpers call the shorter ones. Time stands still until a test moves it on,
 * so limits are tried just below and just above their value. What a player has heard is used up by
 * reading it, so many tests empty it before the step that matters. The number of the match begun
 * last is kept for later looks into the database.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "TestPlayer.h"
#include "account/OpenSystem.h"
#include "account/Prices.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKTurnEventDefine.h"
#include "engine/base/Clock.h"
#include "net/game/stRoomAttr.h"
#include "server/Account.h"
#include "server/games/GameRecord.h"
#include "server/games/GameServer.h"
#include "server/games/Invitation.h"
#include "support/TemporaryFolder.h"
#include "support/TestContent.h"

namespace {

// The sizes count both sides together, so One is a room for two users. They are bits of their own
// and are added to a kind of match; PvP | One | Three means that either size will do.
constexpr int32_t PvP = stRoomAttr::ROOM_ATTR_PVP | stRoomAttr::ROOM_ATTR_GENERAL | stRoomAttr::ROOM_ATTR_BRIDGE,
                  One = stRoomAttr::ROOM_ATTR_USERCNT_2, Two = stRoomAttr::ROOM_ATTR_USERCNT_4,
                  Three = stRoomAttr::ROOM_ATTR_USERCNT_6;
// Names no size, so a search with it alone leaves open how many will play.
constexpr int32_t PvE = stRoomAttr::ROOM_ATTR_TRAINING | stRoomAttr::ROOM_ATTR_MIDDLE | stRoomAttr::ROOM_ATTR_ARENA;
// Three is already in it. For another size it has to be taken out first, as in (Friends & ~Three)
// | Two, or both sizes would be set.
constexpr int32_t Friends =
    stRoomAttr::ROOM_ATTR_CUSTOM | stRoomAttr::ROOM_ATTR_GENERAL | stRoomAttr::ROOM_ATTR_BRIDGE | Three;

// Each test gets a fixture of its own, with an empty database, so account numbers begin at 1 again
// and tests may rely on them.
struct GameServerTest : testing::Test {
    // An SQLite database in memory belongs to one connection alone. Who needs a second connection
    // to the same accounts has to give a path.
    explicit GameServerTest(const std::string& accounts = ":memory:") : database(accounts) {}
    // The server's time in milliseconds only moves here: Pass(0.1) adds 100. It is apart from
    // engine::Date::Now(), by which calls are dated, so passing time here does not make a call
    // older.
    void Pass(double seconds) { games.Pass(now += static_cast<int64_t>(seconds * 1000)); }
    template <class Record>
    void Say(TestPlayer& player, const Record& record) {
        games.Take(player, MakePacket(record));
    }
    // Saves the account anew at each sign-in, with the present level and the key 1000 + usn, so
    // account 2 has the key 1002. A test that has changed the account in the database and wants to
    // keep that must send its login itself.
    void SignIn(TestPlayer& player, uint32_t usn, MsgCS_LoginReq login = {.m_nCSN = -1, .m_nRSN = -1}) {
        Account account{
            .usn = usn, .nickname = "Player" + std::to_string(usn), .gameKey = 1000 + int(usn), .level = level};
        // Has to be asked before the account is saved, since afterwards it would always be found.
        // A new account owns the champions 1 to 6 at grade 1 and level 4; tests count on 7 not
        // being among them.
        if (!database.Find<Account>(usn))
            for (const uint32_t id : {1, 2, 3, 4, 5, 6}) {
                Champion champion{.usn = usn, .id = id, .grade = 1, .level = 4};
                database.Save(champion);
            }
        database.Save(account);
        // Number and key are filled in here whatever the caller has given, so callers only need to
        // name the room or the match they want to get into.
        login.m_lUSN = usn;
        login.m_dwServerCode = account.gameKey;
        Say(player, login);
        EXPECT_EQ(player.Hear<MsgSC_LoginAns>()->m_dwErrCode, 0);
    }
    /// Signs them in and lets them look for the same match.
    void Search(std::span<TestPlayer> players, int32_t attributes) {
        for (TestPlayer& player : players) {
            // The lowest number without an account. Two new players in an empty database become 1
            // and 2; who has signed in before has a user.usn other than 0 and keeps it.
            uint32_t usn = 1;
            while (database.Find<Account>(usn))
                ++usn;
            if (player.user.usn == 0) SignIn(player, usn);
            Say(player, MsgCS_GameMatchReq{.m_nRoomAttrBit = attributes});
        }
        // Gives the server time to bring the searchers together before the caller reads the
        // offers.
        Pass(0.1);
    }
    void Accept(std::span<TestPlayer> players) {
        for (TestPlayer& player : players)
            Say(player, MsgCS_GameMatchPlayReq{.isPlay = true});
    }
    // Everybody takes another champion, by his place in the span: the first 1, the second 2. Two
    // of a team could not have the same one. As a new account owns six, no more than six players
    // can choose this way.
    void Choose(std::span<TestPlayer> players) {
        int32_t champion = 0;
        for (TestPlayer& player : players)
            Say(player, MsgCS_ChangeHeroReq{{.hero = ++champion}});
    }
    /// From the choice of champions to the first turn.
    void Begin(std::span<TestPlayer> players) {
        Choose(players);
        // The match gets its number only when all have said that they are ready, so the notices
        // are read in a loop of their own after this one.
        for (TestPlayer& player : players)
            Say(player, MsgCS_GameReadyReq());
        for (TestPlayer& player : players) {
            const auto notice = player.Hear<MsgSC_GameReadyNotify>();
            // A failed ASSERT leaves only this helper. The test that has called it goes on, with
            // the game number it had before.
            ASSERT_TRUE(notice);
            game = notice->logid;
        }
        // The match starts when everybody has loaded. With one report missing, the server would
        // wait about a minute for it.
        for (TestPlayer& player : players)
            Say(player, MsgCS_GameLoadingReq{.m_Loading = 100});
        Pass(0.1);
        for (TestPlayer& player : players)
            EXPECT_TRUE(player.Hears<MsgSC_GameStartNotify>());
    }
    void Play(std::span<TestPlayer> players, int32_t attributes) {
        Search(players, attributes);
        Accept(players);
        Begin(players);
    }
    // The owner is always account 1, the same number that Call takes as host unless told
    // otherwise. Players who are signed in by Search afterwards get the numbers from 2 on.
    RoomData MakeRoom(TestPlayer& owner, int32_t attributes) {
        SignIn(owner, 1);
        Say(owner, MsgCS_GameCreateReq{.m_nRoomAttrBit = attributes});
        return owner.Hear<MsgSC_GameCreateAns>()->m_stRoomData;
    }
    // It takes the room's number and its time together to get in. SignIn adds who is coming; who
    // sends this login without it has to set number and key himself.
    static MsgCS_LoginReq Into(const RoomData& room) {
        return {.m_nRSN = room.m_nRSN, .m_nDataTime = room.m_nDateTime};
    }
    // Writes the call straight into the database, past the server. The call belongs to one room by
    // number and time of making, so it does not hold for a later room with the same number.
    void Call(uint32_t usn, const RoomData& room, uint32_t host = 1) {
        Invitation call{.usn = usn, .host = host, .room = room.m_nRSN, .made = room.m_nDateTime};
        call.time = engine::Date::Now();
        database.Save(call);
    }
    // Looks into the record that the server keeps of the match, so the winner can be read although
    // no end has been noted in the database.
    int WinnerWithoutEnd() { return Battle::Read(*engine::Json::Parse(games.RecordOf(game)->battle)).winner; }
    size_t CallsFor(uint32_t usn) { return Invitation::Open(database, usn, engine::Date::Now()).size(); }
    // The three bytes are what is ordered, for which unit, and a zero. In a turn they come back
    // with their length in front: Order(1, 4) becomes 3, 4, 1, 0.
    static MsgCS_TurnMsgReq Order(uint8_t unit, uint8_t what = 3) { return {{what, unit, 0}}; }

    // Must stand before games, which is built upon it: members are made in this order and
    // destroyed in the reverse one, so the server never outlives its database.
    Database database;
    GameServer games{database};
    int64_t now = 1000;
    uint32_t game = 0;
    int level = 40;  // of who signs in
};

// For what happens while another connection writes. TemporaryFolder has to be the first base: its
// path is needed to build the fixture, and it goes only after both databases are closed.
struct SharedAccountsTest : TemporaryFolder, GameServerTest {
    // Without patience, a database locked by the other connection gives up at once. Waiting would
    // be in vain here, since the same thread holds the lock and can't let go of it meanwhile.
    SharedAccountsTest() : GameServerTest((path / "accounts.db").string()) { database.SetPatience(0); }
    Database other{(path / "accounts.db").string()};  // another program's
};

}  // namespace

// Meeting ------------------------------------------------------------------------------------------------------------

TEST_F(GameServerTest, NobodySignsInWithAnothersNumber) {
    // Written by hand to have a key that the login then misses by one. Whoever fails to sign in
    // gets no answer to his next request either.
    Account account{.usn = 7, .gameKey = 1234};
    database.Save(account);
    TestPlayer player;
    Say(player, MsgCS_LoginReq{.m_lUSN = 7, .m_dwServerCode = 1235});
    EXPECT_NE(player.Hear<MsgSC_LoginAns>()->m_dwErrCode, 0);
    Say(player, MsgCS_GameCreateReq());
    EXPECT_EQ(player.All(), "");
}

TEST_F(GameServerTest, WhoMeetsAPlayerCannotTakeHisPlace) {
    // Four different bytes that are none of them zero, so they hardly turn up in a packet by
    // chance. A key from SignIn, such as 1001, has two zero bytes and could be found where it
    // isn't meant.
    static constexpr int32_t key = 0x5A17C3D9;
    Account account{.usn = 1, .gameKey = key, .level = level};
    database.Save(account);
    TestPlayer players[2];
    // He signs in without SignIn because that would give him the key 1001. Search then leaves him
    // as he is and signs in only the other one, as 2.
    Say(players[0], MsgCS_LoginReq{.m_lUSN = 1, .m_dwServerCode = key, .m_nCSN = -1, .m_nRSN = -1});
    Search(players, PvP | One);
    Accept(players);
    const auto hears = [](const TestPlayer& player) {
        const auto* bytes = reinterpret_cast<const uint8_t*>(&key);
        // Looks through the raw bytes of whole packets at any position, so the key is found in
        // whichever field it may be.
        return std::ranges::any_of(player.heard, [&](const std::vector<uint8_t>& packet) {
            return std::search(packet.begin(), packet.end(), bytes, bytes + sizeof key) != packet.end();
        });
    };
    // Shows that the search can find the key at all. Without this the next expectation would also
    // hold if the search were broken; the last one shows that the other player did hear of the
    // match.
    EXPECT_TRUE(hears(players[0]));
    EXPECT_FALSE(hears(players[1]));
    EXPECT_TRUE(players[1].Hears<MsgSC_GameMatchAns>());
}

TEST_F(GameServerTest, TwoWhoSearchMeetWhenBothTakeTheMatch) {
    std::array<TestPlayer, 2> players;
    // Both would play in either size. Two are enough for one against one, so that is what they are
    // offered.
    Search(players, PvP | One | Three);
    for (TestPlayer& player : players) {
        const auto found = player.Hear<MsgSC_GameMatchAns>();
        ASSERT_TRUE(found);
        EXPECT_EQ(found->code, player.code) << "else the client looks for another server";
        EXPECT_EQ(found->players, One);
        EXPECT_EQ(player.Hear<MsgSC_GameJoinAns>()->m_stRoomData.m_iCurrentPlayerCnt, 2);
        // Names everything still unread, each name followed by a space, so one packet more or less
        // makes this fail.
        EXPECT_EQ(player.All(),
                  "MsgSC_GameRoomUserTableAns_Tag MsgSC_GameRoomUserTableAns_Tag MsgSC_GameRoomUserTableAns_Tag "
                  "MsgSC_GameRoomUserTableAns_Tag ");
    }
    Say(players[0], MsgCS_GameMatchPlayReq{.isPlay = true});
    EXPECT_EQ(players[1].Hear<MsgSC_GameMatchPlayAns>()->usn, players[0].user.usn);
    Say(players[1], MsgCS_GameMatchPlayReq{.isPlay = true});
    // His own yes and the other's come first, each under the number of who has spoken. Only the
    // third answer tells what has become of the offer.
    players[0].Hear<MsgSC_GameMatchPlayAns>();
    players[0].Hear<MsgSC_GameMatchPlayAns>();
    const auto outcome = players[0].Hear<MsgSC_GameMatchPlayAns>();
    ASSERT_TRUE(outcome);
    EXPECT_TRUE(outcome->isPlay && outcome->usn == MsgSC_GameMatchPlayAns::Everybody);
    Begin(players);
}

TEST_F(GameServerTest, WhoIsRefusedGoesOnSearching) {
    std::array<TestPlayer, 3> players;
    Search(std::span(players).first(2), PvP | One);
    // One yes and one no: the player who agreed stays in the search without asking again, and the
    // next one who comes is offered to him.
    Say(players[0], MsgCS_GameMatchPlayReq{.isPlay = true});
    Say(players[1], MsgCS_GameMatchPlayReq{.isPlay = false});
    Pass(1);
    // Passes over the two single answers to get to the outcome, which is sent in the name of
    // Everybody.
    players[0].Hear<MsgSC_GameMatchPlayAns>();
    players[0].Hear<MsgSC_GameMatchPlayAns>();
    EXPECT_EQ(players[0].Hear<MsgSC_GameMatchPlayAns>()->usn, MsgSC_GameMatchPlayAns::Everybody);
    SignIn(players[2], 3);
    Say(players[2], MsgCS_GameMatchReq{.m_nRoomAttrBit = PvP | One});
    Pass(1);
    EXPECT_TRUE(players[0].Hears<MsgSC_GameMatchAns>());
    EXPECT_TRUE(players[2].Hears<MsgSC_GameMatchAns>());

    // Nobody says anything: both searches end.
    Pass(30);
    // The offers were already read above, so these are new answers, and their error codes say that
    // the search is over.
    EXPECT_NE(players[0].Hear<MsgSC_GameMatchAns>()->m_dwErrCode, 0);
    EXPECT_NE(players[2].Hear<MsgSC_GameMatchAns>()->m_dwErrCode, 0);
}

TEST_F(GameServerTest, PlayersAgainstTheComputerAreAllBlue) {
    std::array<TestPlayer, 3> players;
    Search(players, PvE | Three);
    std::set<int> slots;
    for (TestPlayer& player : players)
        slots.insert(player.Hear<MsgSC_GameJoinAns>()->m_iPlayerIdx);
    // Even slots are Blue and odd ones Red. Three players against the computer therefore sit in 0,
    // 2 and 4, and not in 0, 1 and 2.
    EXPECT_EQ(slots, (std::set{0, 2, 4}));
    Accept(players);
    Begin(players);
}

TEST_F(GameServerTest, TwoAgainstTheComputerAreEnoughWhenNobodyElseComes) {
    std::array<TestPlayer, 4> players;
    Search(std::span(players).first(1), PvE);
    // Even a whole minute brings no offer to somebody alone; the shorter wait further below is
    // only for those who are already two.
    Pass(60);
    EXPECT_FALSE(players[0].Hears<MsgSC_GameMatchAns>()) << "nobody plays alone here";
    Say(players[0], MsgCS_LogoutReq());

    // PvE without the mark for training: in a room of friends these bits alone say that the
    // computer is the opponent.
    constexpr int32_t against = stRoomAttr::ROOM_ATTR_MIDDLE | stRoomAttr::ROOM_ATTR_ARENA;
    SignIn(players[0], 1);
    Say(players[0], MsgCS_GameCreateReq{.m_nRoomAttrBit = against | Three});
    const RoomData room = players[0].Hear<MsgSC_GameCreateAns>()->m_stRoomData;
    SignIn(players[1], 2, {.m_nRSN = room.m_nRSN, .m_nDataTime = room.m_nDateTime});
    const auto search = [&] {
        Say(players[0], MsgCS_GameMatchReq{.m_nRoomAttrBit = stRoomAttr::ROOM_ATTR_CUSTOM | against | Three});
    };
    search();
    // Still too short for the two to be offered a match without a third. Together with the 0.1
    // seconds in Search and the second after the refusal it makes 15.1, and then they are enough.
    Pass(14);
    EXPECT_FALSE(players[0].Hears<MsgSC_GameMatchAns>());
    Search(std::span(players).subspan(2, 1), PvE);
    EXPECT_EQ(players[0].Hear<MsgSC_GameMatchAns>()->players, Three) << "somebody has come";
    players[1].All();
    // With the third one gone, the friends are left with each other. The next offer is therefore
    // for Two, which is the size of four users with the computer as Red.
    Say(players[2], MsgCS_GameMatchPlayReq{.isPlay = false});
    Pass(1);
    for (TestPlayer& player : std::span(players).first(2)) {
        EXPECT_EQ(player.Hear<MsgSC_GameMatchAns>()->players, Two);
        const MsgSC_GameJoinAns joined = *player.Hear<MsgSC_GameJoinAns>();
        EXPECT_EQ(joined.m_iPlayerIdx % 2, 0) << "Red is the computer";
        EXPECT_TRUE(joined.m_stRoomData.m_RoomAttrBit & Two);
    }
    Accept(std::span(players).first(2));
    Begin(std::span(players).first(2));
    // Only people get a part in the database; the computer's side leaves none.
    EXPECT_EQ(database.Number("SELECT COUNT(*) FROM gameparts WHERE game = ?", game), 2);
}

// The first no takes that player out. The others' come 0.1 seconds apart and were meant for the
// same old offer; by then the two who are left may have a new one, which these must not turn down.
TEST_F(GameServerTest, ALateNoDoesNotCountForTheNextOffer) {
    std::array<TestPlayer, 3> players;
    Search(players, PvE);
    Pass(20);  // all of them are away from their screens
    for (TestPlayer& player : players) {
        // Empties what was heard so far, so that an offer found at the end must have come after
        // this.
        player.All();
        Say(player, MsgCS_GameMatchPlayReq{.isPlay = false});
        Pass(0.1);
    }
    Pass(2);
    for (TestPlayer& player : std::span(players).subspan(1))
        EXPECT_TRUE(player.Hears<MsgSC_GameMatchAns>()) << "the two others still search";
}

TEST_F(GameServerTest, FriendsAgainstTheComputerAreAsManyAsTheyAreMeantToBe) {
    constexpr int32_t against = stRoomAttr::ROOM_ATTR_MIDDLE | stRoomAttr::ROOM_ATTR_ARENA;
    std::array<TestPlayer, 3> players;
    TestPlayer& owner = players[0];
    const RoomData room = MakeRoom(owner, against | One);
    EXPECT_EQ(room.m_RoomAttrBit & stRoomAttr::ROOM_ATTR_USERCNT_MASK, Three) << "not three against one";
    // The countdown reaches the guests only if the room has let the start happen, so hearing it
    // stands for a match that begins. Both packets are needed, in this order.
    const auto begins = [&] {
        Say(owner, MsgCS_GameRoomStartReq());
        Say(owner, Msg_GameCustom{.type = Msg_GameCustom::Countdown});
        return players[1].Hears<Msg_GameCustom>();
    };
    SignIn(players[1], 2, Into(room));
    EXPECT_FALSE(begins()) << "they look for a third one first";
    Say(owner, MsgCS_GameMatchReq{.m_nRoomAttrBit = PvP | Three});
    Say(owner, Msg_GameCustom{.type = Msg_GameCustom::Matching});
    EXPECT_FALSE(players[1].Hears<Msg_GameCustom>()) << "nobody has come for that";
    SignIn(players[2], 3, Into(room));
    EXPECT_TRUE(begins());
    // With one of the three gone two are left, and the room stays open. When the second goes as
    // well, the owner would be alone, and the room is closed under him.
    games.Lost(players[1]);
    EXPECT_NE(owner.room, nullptr);
    games.Lost(players[2]);
    EXPECT_EQ(owner.room, nullptr) << "nobody plays alone here";
}

TEST_F(GameServerTest, NobodyIsSureToMeetHisOwnKind) {
    constexpr int32_t map = stRoomAttr::ROOM_ATTR_MAP_MASK, arena = stRoomAttr::ROOM_ATTR_ARENA;
    TestPlayer players[2];
    // The mask takes the battlefield out of PvP, so this player asks for none, while the next one
    // asks for the arena. They must still be brought together.
    Search(std::span(players).first(1), (PvP & ~map) | One);
    Search(std::span(players).last(1), (PvP & ~map) | arena | One);
    EXPECT_TRUE(players[1].Hears<MsgSC_GameMatchAns>()) << "who names no battlefield meets the others";
}

TEST_F(GameServerTest, EachKindOfMatchOpensWithTheLevelOfWhoBeginsIt) {
    constexpr int32_t ranked = PvP | stRoomAttr::ROOM_ATTR_RANK_PERSONAL;
    const struct {
        int32_t attributes;
        int level;
    } cases[] = {{PvE, LevelOfStrongComputers}, {PvP, LevelOfOnline}, {ranked, OpenLevel(OpenSystem::RankGame)}};
    for (const auto& each : cases)
        for (const bool isOpen : {false, true}) {
            // Tries each limit one level below it and exactly on it: !isOpen counts as 1. SignIn
            // takes the level from this member, so it has to be set before.
            level = each.level - !isOpen;
            TestPlayer player;
            SignIn(player, 1);
            Say(player, MsgCS_GameMatchReq{.m_nRoomAttrBit = each.attributes | One});
            // Who searches is already in a room, even while he is alone in it. So a room shows
            // that the search was accepted.
            EXPECT_EQ(player.room != nullptr, isOpen) << level;
            // No time has passed, so an answer at this point can only be a refusal; a search that
            // was accepted is silent until somebody is found.
            EXPECT_EQ(player.Hears<MsgSC_GameMatchAns>(), !isOpen) << "he is told";
            Say(player, MsgCS_GameCreateReq{.m_nRoomAttrBit = each.attributes | Three});
            EXPECT_EQ(player.Hear<MsgSC_GameCreateAns>()->m_dwErrCode == 0, isOpen) << level;
            // Ends his session, so that account 1 can sign in with another level in the next
            // round.
            games.Lost(player);
        }

    TestPlayer owner, guest;
    const RoomData room = MakeRoom(owner, Friends);
    // Set only after the owner has signed in: he has level 40, and his guest has level 1. A guest
    // below the limit may come and be taken along into an online search, but not into a ranked
    // one.
    level = 1;
    SignIn(guest, 2, Into(room));
    ASSERT_TRUE(guest.Hears<MsgSC_GameJoinAns>()) << "a friend has called him";
    owner.All();
    Say(owner, MsgCS_GameMatchReq{.m_nRoomAttrBit = ranked | Two});
    EXPECT_NE(owner.Hear<MsgSC_GameMatchAns>()->m_dwErrCode, 0) << "but not for the ranking";
    Say(owner, MsgCS_GameMatchReq{.m_nRoomAttrBit = PvP | Two});
    EXPECT_EQ(owner.room->phase, Room::Phase::Searching);
}

TEST_F(GameServerTest, WhoHasNoEnergyLeftBeginsNoMatch) {
    TestPlayer owner;
    const RoomData room = MakeRoom(owner, Friends);
    for (const auto& [attributes, price] : {std::pair{PvE, Prices::MatchAlone}, {PvP, Prices::MatchOnline}})
        for (const int energy : {price - 1, price}) {
            const bool isEnough = energy == price;
            TestPlayer player;
            SignIn(player, 2);
            // Changed after he has signed in, so the server has to look into the database at the
            // request and can't rely on what it read at the sign-in.
            database.Run("UPDATE accounts SET energy = ? WHERE usn = 2", energy);
            Say(player, MsgCS_GameMatchReq{.m_nRoomAttrBit = attributes | One});
            EXPECT_EQ(player.Hears<MsgSC_GameMatchAns>(), !isEnough) << energy;
            Say(player, MsgCS_GameCreateReq{.m_nRoomAttrBit = attributes | Three});
            EXPECT_EQ(player.Hear<MsgSC_GameCreateAns>()->m_dwErrCode == 0, isEnough) << energy;
            Say(player, MsgCS_LogoutReq());
            player.All();
            // Sent without SignIn, which would save a new account over the energy set above.
            MsgCS_LoginReq called = Into(room);
            called.m_lUSN = 2;
            called.m_dwServerCode = database.Find<Account>(2)->gameKey;
            Say(player, called);
            // The price of an online match counts here even in the rounds for PvE, because the
            // room he is called into is for playing against others.
            EXPECT_EQ(player.room != nullptr, energy >= Prices::MatchOnline) << "his friends play others";
            games.Lost(player);
        }
}

// Friends ------------------------------------------------------------------------------------------------------------

TEST_F(GameServerTest, WhomTheHostHasSilencedIsNotHeardInRooms) {
    const TestContent content{{"Base/DataScript/BlockData.txt",
                               R"({"block": [{"usn": 2, "what": "chat", "until": "2211-01-01 00:00:00"}]})"}};
    // Lets the table above be read as plain text. The switch is global, as is the clock, so both
    // are set back at the end; otherwise later tests would run with them.
    ZKBuildOptionDefine::useEncrypt = false;
    TestPlayer player;
    const auto isHeard = [&](uint32_t usn, int year) {
        engine::Clock::SetNow(engine::Date(year, 1, 1).ticks);  // the table is read anew
        SignIn(player, usn);
        Say(player, MsgCS_GameCreateReq{.m_nRoomAttrBit = Friends});
        player.All();
        // The value is the slot of who speaks. The owner of a new room sits in 0, and as he hears
        // his own words too, no second player is needed to see whether the chat gets through.
        Say(player, Msg_GameCustom{.type = Msg_GameCustom::Chat, .value = 0});
        const bool isTold = player.Hears<Msg_GameCustom>();
        Say(player, MsgCS_LogoutReq());
        player.All();
        return isTold;
    };
    EXPECT_FALSE(isHeard(2, 2210));
    EXPECT_TRUE(isHeard(3, 2210));
    EXPECT_TRUE(isHeard(2, 2212)) << "his time is over";
    engine::Clock::Reset();
    ZKBuildOptionDefine::useEncrypt = true;
}

TEST_F(GameServerTest, FriendsMeetInARoomOfTheirOwn) {
    std::array<TestPlayer, 2> players;
    auto& [owner, guest] = players;
    SignIn(owner, 1);
    Say(owner, MsgCS_GameCreateReq{.m_nRoomAttrBit = Friends});
    const RoomData room = owner.Hear<MsgSC_GameCreateAns>()->m_stRoomData;
    // Asking to join the room he already owns is answered as well and does no harm to it.
    Say(owner, MsgCS_GameJoinReq{.m_nRSN = room.m_nRSN});
    EXPECT_TRUE(owner.Hears<MsgSC_GameJoinAns>());
    SignIn(guest, 2, {.m_nRSN = room.m_nRSN, .m_nDataTime = room.m_nDateTime});
    // Friends come in on the owner's side: 0 is his, so the guest gets 2 and both are Blue. That
    // is why the match can't begin until one of them is moved to slot 1.
    EXPECT_EQ(guest.Hear<MsgSC_GameJoinAns>()->m_iPlayerIdx, 2);
    EXPECT_EQ(owner.Hear<MsgSC_GamePlayerJoinNotify>()->user.name, "Player2");

    // What only the owner may, and chat in somebody else's name.
    guest.All();
    for (const uint16_t type : {Msg_GameCustom::Matching, Msg_GameCustom::Kick, Msg_GameCustom::Destroy})
        Say(guest, Msg_GameCustom{.type = type, .data = {0, 0, 0, 0}});
    Say(guest, Msg_GameCustom{.type = Msg_GameCustom::Chat, .value = 0});
    // Moving people is the owner's right too, even if a guest only wants to move himself. The same
    // request from the owner works further below.
    Say(guest, MsgCS_ChangeTeamPosReq{.m_nUsn1 = 2, .m_nSlot1 = 2, .m_nSlot2 = 1});
    EXPECT_EQ(owner.All() + guest.All(), "");
    // Slot 2 is really his, so this time both hear it.
    Say(guest, Msg_GameCustom{.type = Msg_GameCustom::Chat, .value = 2});
    EXPECT_TRUE(owner.Hears<Msg_GameCustom>() && guest.Hears<Msg_GameCustom>());

    Say(owner, MsgCS_GameRoomStartReq());
    Say(owner, Msg_GameCustom{.type = Msg_GameCustom::Countdown});
    EXPECT_EQ(guest.All(), "") << "nobody is Red";
    Say(owner, MsgCS_ChangeTeamPosReq{.m_nUsn1 = 2, .m_nSlot1 = 2, .m_nSlot2 = 1});
    EXPECT_TRUE(guest.Hears<MsgSC_ChangeTeamPosAns>());
    Say(owner, MsgCS_GameRoomStartReq());
    Say(owner, Msg_GameCustom{.type = Msg_GameCustom::Countdown});
    EXPECT_TRUE(guest.Hears<Msg_GameCustom>());

    TestPlayer late;  // comes too late
    // SignIn would read the login's answer itself, and the answer is what is looked at here. The
    // login succeeds, but it does not bring him into a match that has begun to form.
    Account account{.usn = 3, .gameKey = 3};
    database.Save(account);
    Say(late, MsgCS_LoginReq{.m_lUSN = 3, .m_dwServerCode = 3, .m_nRSN = room.m_nRSN, .m_nDataTime = room.m_nDateTime});
    EXPECT_EQ(late.Hear<MsgSC_LoginAns>()->m_byComeBack, 0);
    Begin(players);
}

TEST_F(GameServerTest, NobodyComesUninvitedOrStaysWhenHeIsSentAway) {
    std::array<TestPlayer, 2> players;
    auto& [owner, guest] = players;
    SignIn(owner, 1);
    Say(owner, MsgCS_GameCreateReq{.m_nRoomAttrBit = Friends});
    const RoomData room = owner.Hear<MsgSC_GameCreateAns>()->m_stRoomData;
    // The present time in seconds, cut to 31 bits as the room's field has no more. The room's time
    // works like a password, so it must not lie near the moment when the room was made.
    const int64_t today = engine::Date::Now().ticks / engine::TimeSpan::PerSecond;
    EXPECT_GT(std::abs(room.m_nDateTime - (today & 0x7FFFFFFF)), 5) << "the time would be guessed";
    SignIn(guest, 2, {.m_nRSN = room.m_nRSN, .m_nDataTime = room.m_nDateTime});
    Say(owner, Msg_GameCustom{.type = Msg_GameCustom::Kick, .value = 2});
    EXPECT_TRUE(guest.Hears<Msg_GameCustom>());
    EXPECT_EQ(owner.Hear<MsgSC_GamePlayerLeaveNotify>()->m_dwReason, MsgSC_GamePlayerLeaveNotify::SentAway);
    EXPECT_EQ(guest.room, nullptr);
    // He is in no room any more, yet his request to leave still gets its answer.
    Say(guest, MsgCS_GameLeaveReq());
    EXPECT_TRUE(guest.Hears<MsgSC_GameLeaveAns>()) << "as a kind client does then";
}

/// Their clients would leave, and he would have won.
TEST_F(GameServerTest, NobodySendsHisOpponentsOutOfTheMatch) {
    std::array<TestPlayer, 2> players;
    auto& [owner, guest] = players;
    const RoomData room = MakeRoom(owner, Friends);
    SignIn(guest, 2, Into(room));
    // Puts the guest on Red, since a match of friends does not start with one side empty.
    Say(owner, MsgCS_ChangeTeamPosReq{.m_nUsn1 = 2, .m_nUsn2 = -1, .m_nSlot1 = 2, .m_nSlot2 = 1});
    Say(owner, MsgCS_GameRoomStartReq());
    // Friends have no offer to accept: after the start they go straight on to choosing.
    Begin(players);
    // All of these are rights of an owner before the match. Once it is played, they must neither
    // reach the guest nor take him out of his room.
    for (const auto type : {Msg_GameCustom::Kick, Msg_GameCustom::Destroy, Msg_GameCustom::Cancel})
        Say(owner, Msg_GameCustom{.type = type, .value = 1});
    EXPECT_EQ(guest.All(), "");
    EXPECT_TRUE(guest.room);
}

TEST_F(GameServerTest, ACallLastsAsLongAsItLeadsSomewhere) {
    TestPlayer owner, guest;
    RoomData room = MakeRoom(owner, Friends);
    Call(2, room);
    Call(3, room);
    SignIn(guest, 2, Into(room));
    EXPECT_EQ(CallsFor(2), 0u) << "he has come";
    EXPECT_EQ(CallsFor(3), 1u);

    Say(owner, Msg_GameCustom{.type = Msg_GameCustom::Kick, .value = 2});
    Say(guest, MsgCS_LogoutReq());
    // The login itself succeeds either way, so only the room tells whether he got in. If not, he
    // signs out again, so that the next try begins from the same state.
    const auto comesIn = [&] {
        SignIn(guest, 2, Into(room));
        const bool isIn = guest.room;
        if (!isIn) Say(guest, MsgCS_LogoutReq());
        return isIn;
    };
    EXPECT_FALSE(comesIn()) << "he was sent away";
    // The caller 9 is not in the room. Only a call from somebody inside takes back that he was
    // sent away.
    Call(2, room, 9);
    EXPECT_FALSE(comesIn()) << "a friend outside can't let him in";
    Call(2, room);
    EXPECT_TRUE(comesIn());

    Say(owner, Msg_GameCustom{.type = Msg_GameCustom::Destroy});
    // Calls into a closed room disappear as time passes, not already with the packet that closes
    // it.
    Pass(0.1);
    EXPECT_EQ(CallsFor(3), 0u);
    Say(owner, MsgCS_LogoutReq());
    owner.All();
    room = MakeRoom(owner, Friends);
    Call(3, room);
    Pass(0.1);
    // Makes sure that the passing of time alone doesn't remove calls: this room is still open.
    // After that the owner's line breaks, which has to end the call just as closing the room does.
    EXPECT_EQ(CallsFor(3), 1u);
    games.Lost(owner);
    Pass(0.1);
    EXPECT_EQ(CallsFor(3), 0u);
}

TEST_F(GameServerTest, FriendsStayTogetherInASearch) {
    std::array<TestPlayer, 4> players;
    SignIn(players[0], 1);
    Say(players[0], MsgCS_GameCreateReq{.m_nRoomAttrBit = Friends});
    const RoomData room = players[0].Hear<MsgSC_GameCreateAns>()->m_stRoomData;
    SignIn(players[1], 2, {.m_nRSN = room.m_nRSN, .m_nDataTime = room.m_nDateTime});
    // Three has to be taken out, or the search would be for both sizes.
    Say(players[0], MsgCS_GameMatchReq{.m_nRoomAttrBit = (Friends & ~Three) | Two});
    Search(std::span(players).subspan(2), PvP | Two);
    EXPECT_EQ(players[0].Hear<MsgSC_GameMatchAns>().has_value(), true);
    const int first = players[0].Hear<MsgSC_GameJoinAns>()->m_iPlayerIdx;
    EXPECT_EQ(players[1].Hear<MsgSC_GameMatchAns>().has_value(), true);
    // Slots that are both even or both odd belong to the same team, whichever team it is.
    EXPECT_EQ(players[1].Hear<MsgSC_GameJoinAns>()->m_iPlayerIdx % 2, first % 2);

    // Somebody else doesn't want it: they are in their own room again, and still search.
    players[0].All();
    Say(players[3], MsgCS_GameMatchPlayReq{.isPlay = false});
    const auto again = players[0].Hear<MsgSC_GameJoinAns>();
    ASSERT_TRUE(again);
    // The number of the room they had before the offer: being refused by a stranger neither splits
    // them up nor gives them a new room.
    EXPECT_EQ(again->m_stRoomData.m_nRSN, room.m_nRSN);

    games.Lost(players[0]);
    const auto closed = players[1].Hear<Msg_GameCustom>();
    ASSERT_TRUE(closed);
    EXPECT_EQ(closed->type, Msg_GameCustom::Destroy);
}

// Choosing -----------------------------------------------------------------------------------------------------------

TEST_F(GameServerTest, AChampionBelongsToOneOfATeam) {
    std::array<TestPlayer, 4> players;  // 1 and 3 are Blue
    Search(players, PvP | Two);
    Accept(players);
    for (TestPlayer& player : players)
        player.All();
    // All three want champion 5. The first and the third are on the same team, so the later of
    // them is refused, while the second is an opponent and may have it: one refusal in all.
    for (const int chooser : {0, 1, 2})
        Say(players[static_cast<size_t>(chooser)], MsgCS_ChangeHeroReq{{.hero = 5}});
    int refused = 0;
    for (TestPlayer& player : players)
        while (const auto answer = player.Hear<MsgSC_ChangeHeroAns>()) {
            if (answer->m_nCode == 0) continue;
            ++refused;
            EXPECT_EQ(answer->usn, player.user.usn) << "only who has asked hears of it";
        }
    EXPECT_EQ(refused, 1);

    // How strong he is, the account knows.
    players[3].All();
    // Only the champion's number is taken from what he asks. Skin, grade and level come from the
    // account, where SignIn has put grade 1 and level 4.
    Say(players[3], MsgCS_ChangeHeroReq{{.hero = 6, .skin = 1, .grade = 5, .level = 60}});
    const HeroData champ = players[3].Hear<MsgSC_ChangeHeroAns>()->champ;
    EXPECT_EQ(std::tuple(champ.hero, champ.skin, champ.grade, champ.level), std::tuple(6, 0, 1, 4));
    Say(players[3], MsgCS_ChangeHeroReq{{.hero = 7, .grade = 1, .level = 1}});
    EXPECT_NE(players[3].Hear<MsgSC_ChangeHeroAns>()->m_nCode, 0) << "he doesn't own that one";

    // Without all of them there is no match.
    Say(players[3], MsgCS_LogoutReq());
    // During the choosing, one who leaves ends it for everybody: the others are cut off and not
    // left waiting.
    EXPECT_TRUE(players[0].isCut && players[1].isCut && players[2].isCut);
}

// Playing ------------------------------------------------------------------------------------------------------------

TEST_F(GameServerTest, CommandsComeBackInTurns) {
    std::array<TestPlayer, 2> players;
    Play(players, PvP | One);
    for (TestPlayer& player : players)
        player.All();
    // Of these four orders only the first two may come back. The third is for the other player's
    // unit, and the last, with its 200 bytes, is too long.
    Say(players[0], Order(0, 3));
    Say(players[1], Order(1, 4));
    Say(players[1], Order(0, 5));  // not his champion
    MsgCS_TurnMsgReq endless = Order(1);
    endless.data.resize(200);
    Say(players[1], endless);  // leaves no room for others
    Pass(0.2);
    for (TestPlayer& player : players) {
        const auto turn = player.Hear<Msg_GameTurnMsg>();
        ASSERT_TRUE(turn);
        // Byte 0 is the length and byte 1 is what was ordered. Which player's order comes first in
        // the turn is not laid down, so both ways are allowed.
        const bool isFirstFirst = turn->data.at(1) == 3;
        EXPECT_EQ(turn->data, isFirstFirst ? (std::vector<uint8_t>{3, 3, 0, 0, 3, 4, 1, 0})
                                           : (std::vector<uint8_t>{3, 4, 1, 0, 3, 3, 0, 0}));
    }
    players[1].All();
    // Each order takes 4 bytes in a turn, so 70 make 280. The first turn holds 63 of them, which
    // is 252 bytes, and the other 7 follow as 28 bytes.
    for (int i = 0; i < 70; ++i)
        Say(players[0], Order(0));
    Pass(0.4);
    EXPECT_EQ(players[1].Hear<Msg_GameTurnMsg>()->data.size(), 252u) << "of a line that had stuttered";
    EXPECT_EQ(players[1].Hear<Msg_GameTurnMsg>()->data.size(), 28u) << "what is too much for a turn comes in the next";
}

TEST_F(GameServerTest, WhoOrdersWithoutEndKeepsNobodyWaiting) {
    std::array<TestPlayer, 2> players;
    Play(players, PvP | One);
    // Eleven bytes and one for the length: 12 in the turn, three times as much as a plain order,
    // so that the flood fills turns sooner.
    MsgCS_TurnMsgReq walk = Order(0);
    walk.data.resize(11);
    // The first player sends 20'000 orders in all. At most 200 * 3 + 100 = 700 of them may get
    // through: some at once, then a few for each turn.
    constexpr int turns = 200, inTheLongRun = 3, atOnce = 100;
    int arrived = 0, walks = 0;
    for (int turn = 0; turn < turns; ++turn) {
        for (int i = 0; i < 100; ++i)
            Say(players[0], walk);
        // The turn's number serves as what is ordered, so an order that arrives a turn late can be
        // told from one that is on time. 200 turns still fit into one byte.
        Say(players[1], Order(1, static_cast<uint8_t>(turn)));
        players[1].All();
        Pass(0.2);
        const auto heard = players[1].Hear<Msg_GameTurnMsg>();
        ASSERT_TRUE(heard);
        // Goes from order to order by their lengths. Byte at + 2 is the unit: 1 is the second
        // player's order, which counts only in its own turn; everything else is one of the walks.
        for (size_t at = 0; at < heard->data.size(); at += 1 + size_t{heard->data[at]})
            heard->data[at + 2] == 1 ? arrived += heard->data[at + 1] == turn : ++walks;
    }
    EXPECT_EQ(arrived, turns);
    EXPECT_LE(walks, turns * inTheLongRun + atOnce);
}

TEST_F(GameServerTest, NobodyCallsHisTeamWithoutEnd) {
    std::array<TestPlayer, 2> players;
    Play(players, PvP | One);
    size_t heard = 0;
    // 50 turns of 0.2 seconds are 10 seconds, in which 250 calls are sent. One for each two
    // seconds makes 5, with up to two more allowed at the edges.
    for (int turn = 0; turn < 50; ++turn) {
        for (int i = 0; i < 5; ++i)
            Say(players[0], Order(0, ZKTurnEventDefine::Ping));
        Pass(0.2);
        while (const auto orders = players[1].Hear<Msg_GameTurnMsg>())
            heard += orders->data.size() / 4;
    }
    EXPECT_GE(heard, 5u) << "one each two seconds";
    EXPECT_LE(heard, 7u);
}

TEST_F(GameServerTest, WhoComesBackMissesNoTurn) {
    std::array<TestPlayer, 2> players;
    Play(players, PvP | One);
    // Read before anybody leaves. Who comes back needs the number of the room as well as that of
    // the match.
    const RoomData room = players[0].room->Data();
    Say(players[0], Order(0));
    Pass(1);
    games.Lost(players[1]);
    Say(players[0], Order(0, 4));
    Pass(1);

    TestPlayer again;
    SignIn(again, 2, {.m_nRSN = room.m_nRSN, .m_nLogId = game});
    // The second player had chosen champion 2, and he gets it back with his place.
    EXPECT_EQ(again.Hear<MsgSC_GameJoinAns>()->champ.hero, 2);
    Pass(1);
    EXPECT_FALSE(again.Hears<Msg_GameTurnMsg>()) << "he is still loading";
    // Says that he has loaded. Only then does the server send what he missed, and from then on the
    // turns as they happen.
    Say(again, MsgCS_StorageReq());
    Pass(0.2);
    const auto stored = again.Hear<MsgSC_StorageAns>();
    ASSERT_TRUE(stored && stored->m_bStart);
    // Between the two marks of the storage come the turns with orders, in their old sequence:
    // first 3, from before his line broke, then 4, from after it. Turns in which nothing was
    // ordered are not among them.
    EXPECT_EQ(again.Hear<Msg_GameTurnMsg>()->data[1], 3);
    EXPECT_EQ(again.Hear<Msg_GameTurnMsg>()->data[1], 4);
    EXPECT_FALSE(again.Hear<MsgSC_StorageAns>()->m_bStart);
    // The first live turn follows right after the last stored one. A gap or a repeated turn would
    // make his battle differ from the others'.
    EXPECT_EQ(again.Hear<Msg_GameTurnMsg>()->turn, static_cast<int>(stored->m_nLastTurn) + 1);
}

TEST_F(GameServerTest, NoMatchIsForEver) {
    std::array<TestPlayer, 2> players;
    Play(players, PvP | One);
    for (int minute = 0; minute < 300 && games.IsUsed() && players[0].room; ++minute) {
        // Just short of the minute after which a silent player is put out, so that the match ends
        // by its own limit and not because nobody spoke.
        Pass(55);
        for (TestPlayer& player : players) {
            Say(player, Msg_GamePing());
            player.heard.clear();
        }
    }
    EXPECT_FALSE(players[0].room);
    EXPECT_TRUE(players[0].isCut && players[1].isCut);
    EXPECT_EQ(database.Find<Game>(game)->winner, Game::Nobody);
    EXPECT_FALSE(database.Find<Game>(game)->isRunning);
}

TEST_F(GameServerTest, AMatchGoesOnWhileNothingCanBeWritten) {
    std::array<TestPlayer, 2> players;
    Play(players, PvP | One);
    // SQLite refuses every write on this connection from here on, and the server uses the same
    // one. Reading still works.
    database.Run("PRAGMA query_only = 1");
    games.Lost(players[0]);
    players[1].All();
    Pass(1);
    EXPECT_TRUE(players[1].Hears<Msg_GameTurnMsg>());
    Say(players[1], MsgCS_GameResultReq());
    games.Lost(players[1]);
    // The end can't be written, however much time passes. The server has to keep it and try again,
    // which it manages within ten seconds once writing is allowed.
    Pass(1000);
    database.Run("PRAGMA query_only = 0");
    EXPECT_TRUE(database.Find<Game>(game)->isRunning);
    Pass(10);
    EXPECT_FALSE(database.Find<Game>(game)->isRunning);
    EXPECT_TRUE(database.Find<FoughtMatch>(game)) << "the referee can still play it again";
}

TEST_F(GameServerTest, NobodyWaitsForAMatchThatCannotBeNoted) {
    std::array<TestPlayer, 2> players;
    Search(players, PvP | One);
    Accept(players);
    Choose(players);
    // Set just before they are ready, since this is when the match is written down. A match
    // without a note can't begin, so both are cut off instead of waiting.
    database.Run("PRAGMA query_only = 1");
    for (TestPlayer& player : players)
        Say(player, MsgCS_GameReadyReq());
    for (const TestPlayer& player : players)
        EXPECT_TRUE(player.isCut && !player.room);
}

TEST_F(SharedAccountsTest, AMatchBeginsAsSoonAsNobodyElseWrites) {
    std::array<TestPlayer, 2> players;
    Search(players, PvP | One);
    Accept(players);
    Choose(players);
    {
        // The other connection holds the database for this block. Unlike a database that refuses
        // writes altogether, this is expected to pass: the players are neither told anything nor
        // cut off, and the match begins soon after the block.
        const Database::Transaction writing(other);
        for (TestPlayer& player : players)
            Say(player, MsgCS_GameReadyReq());
        Pass(2);
        EXPECT_FALSE(players[0].Hears<MsgSC_GameReadyNotify>());
        EXPECT_FALSE(players[0].isCut);
    }
    Pass(0.1);
    EXPECT_TRUE(players[0].Hears<MsgSC_GameReadyNotify>());
}

TEST_F(SharedAccountsTest, AFriendComesInWhileSomebodyElseWrites) {
    TestPlayer host, guest;
    const RoomData room = MakeRoom(host, Friends);
    // Signs in once beforehand because SignIn writes the account and its champions, which is
    // impossible while the other connection writes. The call has to be saved before that, too.
    SignIn(guest, 2);
    Say(guest, MsgCS_LogoutReq());
    Call(2, room);
    const Database::Transaction writing(other);
    MsgCS_LoginReq login = Into(room);
    login.m_lUSN = 2;
    // The key that SignIn has given to account 2.
    login.m_dwServerCode = 1002;
    Say(guest, login);
    EXPECT_TRUE(guest.room);
}

/// Else the players' words would come before it, and the referee would have to play the match again.
TEST_F(SharedAccountsTest, EndsAreNotedAsSoonAsNobodyElseWrites) {
    TestPlayer host;
    const RoomData room = MakeRoom(host, Friends);
    std::array<TestPlayer, 2> players;
    Play(players, PvP | One);
    Call(9, room);
    {
        const Database::Transaction writing(other);
        // Both ends have to wait for the other writer: that of the match and that of the host's
        // room with its calls. The short pass inside the block lets the server try in vain.
        for (TestPlayer& player : players)
            Say(player, MsgCS_GameResultReq());
        Say(host, MsgCS_GameLeaveReq());
        Pass(0.1);
    }
    // Much shorter than the usual wait for another try, so what was held back has to be written
    // nearly at once.
    Pass(0.02);
    for (const GamePart& part : database.All<GamePart>("WHERE game = ?", game))
        EXPECT_LT(part.last, GamePart::Still);
    EXPECT_EQ(CallsFor(9), 0u) << "into a room that is closed";
}

/// Somebody may begin many matches against the computer meanwhile.
TEST_F(GameServerTest, AMatchIsRememberedForADay) {
    std::array<TestPlayer, 4> players;
    Play(std::span(players).first(2), PvP | One);
    const uint32_t first = game;
    // The old match began two days ago and the other one only pushes the numbers far ahead. If
    // matches were dropped by their number, the first one, played just now, would be lost as well.
    Game old{.id = 90'000, .begun = engine::Date::Now() - engine::TimeSpan::Of(2, 0, 0, 0)}, latest{.id = 200'000};
    GamePart part{.game = old.id, .usn = 1};
    database.Save(old);
    database.Save(latest);
    database.Save(part);
    // Beginning another match is what clears away the old ones, together with their parts.
    Play(std::span(players).last(2), PvP | One);
    EXPECT_TRUE(database.Find<Game>(first));
    EXPECT_TRUE(database.Find<GamePart>(first, players[0].user.usn));
    EXPECT_FALSE(database.Find<Game>(old.id) || database.Find<GamePart>(old.id, 1));
}

TEST_F(GameServerTest, TheOthersHearWhoHasGone) {
    std::array<TestPlayer, 6> players;
    Play(players, PvP | Three);
    for (TestPlayer& player : players)
        player.All();
    // One whose line has broken, and one who just says nothing any more.
    const auto wait = [&](double seconds) {
        Pass(seconds);
        for (const int there : {0, 2, 3, 5})
            Say(players[static_cast<size_t>(there)], Msg_GamePing());
    };
    const auto left = [&] {
        const auto notice = players[0].Hear<MsgSC_GamePlayerLeaveNotify>();
        return notice ? std::pair(notice->m_stUserData.usn, notice->m_dwReason) : std::pair(0u, -1);
    };
    // From here the seconds add up: the line breaks at 20. At 59 nobody is out yet, at 61 the
    // silent one is, as he has said nothing for a minute.
    wait(20);
    const uint32_t lost = players[1].user.usn, silent = players[4].user.usn;
    games.Lost(players[1]);
    EXPECT_EQ(left(), std::pair(lost, MsgSC_GamePlayerLeaveNotify::LineLost));
    wait(39);
    EXPECT_FALSE(players[0].Hears<MsgSC_GamePlayerLeaveNotify>());
    wait(2);
    EXPECT_EQ(left(), std::pair(silent, 0));
    EXPECT_TRUE(players[4].isCut);
    // The broken line is 99 seconds old after this and 101 after the next wait, so its player gets
    // longer to come back than a silent one before he is given up.
    wait(58);
    EXPECT_FALSE(players[0].Hears<MsgSC_GamePlayerLeaveNotify>());
    wait(2);
    EXPECT_EQ(left(), std::pair(lost, 0));
    Say(players[2], MsgCS_LogoutReq());
    EXPECT_TRUE(players[0].Hears<MsgSC_GamePlayerLeaveNotify>()) << "he wanted to";
    // Who has reported the result first may go without the others being told that he left.
    Say(players[3], MsgCS_GameResultReq());
    Say(players[3], MsgCS_LogoutReq());
    EXPECT_FALSE(players[0].Hears<MsgSC_GamePlayerLeaveNotify>()) << "he has seen the end";
}

TEST_F(GameServerTest, TheMatchBeginsWithoutWhoLoadsForever) {
    std::array<TestPlayer, 4> players;
    Search(players, PvP | Two);
    Accept(players);
    // Written out because Begin would report everybody as loaded, and the fourth has to stay
    // behind.
    int32_t champion = 0;
    for (TestPlayer& player : players) {
        Say(player, MsgCS_ChangeHeroReq{{.hero = ++champion}});
        Say(player, MsgCS_GameReadyReq());
    }
    for (TestPlayer& player : std::span(players).first(3))
        Say(player, MsgCS_GameLoadingReq{.m_Loading = 100});
    // The limit for loading lies between 59 and 61 seconds. Then the fourth is cut off, the others
    // hear that he left, and they begin.
    Pass(59);
    EXPECT_FALSE(players[0].Hears<MsgSC_GameStartNotify>());
    Pass(2);
    EXPECT_TRUE(players[0].Hears<MsgSC_GamePlayerLeaveNotify>());
    EXPECT_TRUE(players[0].Hears<MsgSC_GameStartNotify>());
    EXPECT_TRUE(players[3].isCut);
}

TEST_F(GameServerTest, ATeamDecidesForItselfWhetherItGivesUp) {
    std::array<TestPlayer, 4> players;
    Play(players, PvP | Two);
    std::vector<TestPlayer*> red, blue;
    for (TestPlayer& player : players) {
        player.All();
        (player.room->SlotOf(player.user.usn) % 2 ? red : blue).push_back(&player);
    }
    Say(*red[0], MsgCS_GiveUpReq());
    EXPECT_TRUE(red[1]->Hears<MsgSC_GiveUpAns>());
    Say(*red[0], MsgCS_GiveUpVoteReq{.m_bGiveUp = true});
    // Blue was not asked, so its vote changes nothing and it hears nothing of Red's question.
    Say(*blue[0], MsgCS_GiveUpVoteReq{.m_bGiveUp = true});
    EXPECT_EQ(blue[0]->All(), "");
    Pass(21);
    // This one is the yes of the first player. The next is the outcome, sent when the time for
    // voting is over.
    red[1]->Hear<MsgSC_GiveUpVoteAns>();
    const auto late = red[1]->Hear<MsgSC_GiveUpVoteAns>();
    ASSERT_TRUE(late);
    EXPECT_FALSE(late->m_bGiveUp) << "one of two is no majority";

    Say(*red[0], MsgCS_GiveUpReq());
    EXPECT_FALSE(red[1]->Hears<MsgSC_GiveUpAns>()) << "the question covers the battle";
    // The question can be asked again after a pause. The attempt just before came too soon and was
    // passed over in silence.
    Pass(30);
    Say(*red[0], MsgCS_GiveUpReq());
    for (TestPlayer* player : red)
        Say(*player, MsgCS_GiveUpVoteReq{.m_bGiveUp = true});
    // Blue heard nothing of the single votes, so the first thing it hears is the outcome.
    const auto outcome = blue[0]->Hear<MsgSC_GiveUpVoteAns>();
    ASSERT_TRUE(outcome);
    EXPECT_TRUE(outcome->m_bGiveUp && outcome->m_bRed && outcome->m_nUsn == MsgSC_GiveUpVoteAns::Outcome);
    EXPECT_EQ(WinnerWithoutEnd(), Game::Blue);
}

TEST_F(GameServerTest, ChecksumsAreCompared) {
    std::array<TestPlayer, 2> players;
    Play(players, PvP | One);
    const bool firstIsBlue = players[0].room->SlotOf(players[0].user.usn) == 0;
    // 30 seconds are 150 turns, so turns 50 and 51, for which checksums are sent, have been
    // played.
    Pass(30);
    for (const int difference : {0, 1}) {
        // In the first round both send 0 for turn 50. In the second the first player sends 1 and
        // the other 0 for turn 51, so the answer has to say that they differ.
        for (TestPlayer& player : players)
            Say(player, MsgCS_GameSyncReq{.m_nTurn = 50 + difference,
                                          .m_nCheckSum = &player == players.data() ? difference : 0});
        const auto answer = players[0].Hear<MsgSC_GameSyncAns>();
        ASSERT_TRUE(answer);
        EXPECT_EQ(answer->m_bSync, difference == 0);
    }
    Say(players[0], MsgCS_LogoutReq());
    EXPECT_EQ(WinnerWithoutEnd(), firstIsBlue ? Game::Red : Game::Blue) << "the other one has gone";
}

// Nonsense -----------------------------------------------------------------------------------------------------------

TEST_F(GameServerTest, SurvivesWhateverClientsSay) {
    // The list of packets is included with ID defined to keep only the number, so a packet added
    // there is tried here without further work.
    static constexpr uint16_t numbers[] = {
#define ID(name, number) number,
#include "net/game/PacketIds.def"
#undef ID
    };
    // A fixed seed gives the same sequence on each run, so a failure can be repeated.
    std::mt19937 random(5);
    // Gives 0 up to most - 1. It must not be called with 0, which would divide by zero.
    const auto any = [&random](int most) { return static_cast<int32_t>(random() % static_cast<uint32_t>(most)); };
    std::array<TestPlayer, 8> players;
    // What gets players into matches, so that nonsense meets them there too.
    const auto next = [&](const TestPlayer& player) {
        if (player.offer) return 1;
        if (!player.room) return any(20) ? 0 : 6;
        return player.room->phase == Room::Phase::Choosing ? 2 + any(2) : 4 + any(2);
    };
    const auto saySense = [&](TestPlayer& player) {
        // Nineteen times in twenty the step that fits; otherwise any of the seven, so that
        // sensible packets also come at the wrong moment.
        switch (any(20) ? next(player) : any(7)) {
            case 0:
                return Say(player, MsgCS_GameMatchReq{.m_nRoomAttrBit = PvP | One});
            case 1:
                return Say(player, MsgCS_GameMatchPlayReq{.isPlay = true});
            case 2:
                return Say(player, MsgCS_ChangeHeroReq{{.hero = any(5)}});
            case 3:
                return Say(player, MsgCS_GameReadyReq());
            case 4:
                return Say(player, MsgCS_GameLoadingReq{.m_Loading = 100});
            case 5:
                return Say(player, Order(static_cast<uint8_t>(any(3))));
            default:
                return Say(player, MsgCS_GameCreateReq{.m_nRoomAttrBit = Friends});
        }
    };
    const auto sayNonsense = [&](TestPlayer& player) {
        std::vector<uint8_t> packet(static_cast<size_t>(4 + any(40)));
        // Two bytes in three are 0, 1 or 2, as slots and small counts would be, so that many
        // packets get past the first checks. The others may be anything.
        for (uint8_t& byte : packet)
            byte = static_cast<uint8_t>(any(3) ? any(3) : any(256));
        const uint16_t number = numbers[any(std::size(numbers))];
        // The number goes over the first two bytes, low byte first, so each packet is of a known
        // kind and only its contents are nonsense.
        packet[0] = static_cast<uint8_t>(number);
        packet[1] = static_cast<uint8_t>(number >> 8);
        games.Take(player, packet);
    };
    for (int i = 0; i < 1'000'000; ++i) {
        const auto who = static_cast<size_t>(any(players.size()));
        TestPlayer& player = players[who];
        player.heard.clear();
        // Whoever the server has cut off is reported as lost, as is one in a thousand others, and
        // then comes back like a new connection.
        if (player.isCut || any(1000) == 0) {
            games.Lost(player);
            player.isCut = false;
        }
        // The account follows from the place in the array, so nobody takes another's. Room and
        // match are guessed among the first twenty numbers, and the sign-in must succeed all the
        // same.
        if (player.user.usn == 0)
            SignIn(player, static_cast<uint32_t>(who) + 1,
                   {.m_nRSN = any(20), .m_nLogId = static_cast<uint32_t>(any(20))});
        any(4) ? saySense(player) : sayNonsense(player);
        // Time moves by up to 0.9 seconds, or not at all, so packets also come many at a time
        // between two steps.
        if (i % 16 == 0) Pass(any(10) / 10.0);
    }
    // Shows that the players did get into matches. Otherwise the nonsense would only have met a
    // server where nothing goes on.
    EXPECT_GT(database.Number("SELECT COUNT(*) FROM games"), 100);
}
