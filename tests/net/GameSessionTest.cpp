/*
 * Tests the client's side of a game session in two ways. Some tests connect over loopback to a
 * LoopbackServer, whose script answers in a thread of its own while Comes runs the client's frames
 * until an event shows up. The others need no connection: Hear packs records into bytes and hands
 * them to the session's Dispatch, and then the room, the game or the events are compared. Network,
 * session and game are singletons, so whatever a test needs beyond the fixture's settings has to
 * be set before it connects or dispatches.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <random>
#include <set>
#include <thread>

#include "account/MyInfo.h"
#include "account/RegisterAccount.h"
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKStatusData.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "net/GamePeer.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/RoomScreen.h"
#include "net/game/stRoomAttr.h"
#include "sim/CTCTurnData.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKSlaveTurnClient.h"
#include "sim/ZKTurnEvaluator.h"
#include "support/TestContent.h"

using Event = NetworkManager::GS_Event;
using SessionMode = GameServerRequest::Mode;
using Row = MsgSC_GameRoomUserTableAns;
using Client = LoopbackServer::Client;

using Bytes = std::vector<uint8_t>;

namespace {

constexpr uint32_t own = 77;

struct GameSessionTest : testing::Test {
    GameSessionTest() {
        // The members below are initialised before this body runs, so game already refers to the
        // singleton here.
        RegisterAccount();
        // The scripts begin with the sign-in and send no key first, so the packets have to travel
        // as they are.
        ZKBuildOptionDefine::useEncrypt = false;
        // The highest champion that a packet may name: hero 23 is refused further down, and the
        // random packets must leave nobody with more than 22.
        ZKGlobalData::Singleton()->maxChamp = 22;
        MyInfo::Singleton()->user->usn = own;
        MyInfo::Singleton()->user->nickname = "Kim";
        game.match = GameInfo::Two;
        game.map = GameInfo::Bridge;
    }
    void Connect(SessionMode mode, int port) {
        session.address = "127.0.0.1";
        session.port = port;
        session.mode = mode;
        session.Connect();
    }
    /// Frames of a tenth of a second until that happens.
    bool Comes(Event event) {
        // Frame time runs faster than real time: 5000 passes make 500 seconds of frames but take
        // little more than five real ones. The sleep gives the server's thread time to answer.
        engine::Clock::SetFrameTime(0.1f);
        for (int i = 0; i < 5000; ++i) {
            // Asked before the update, so an event that is already waiting is found without
            // another frame.
            if (network.isEvent(event)) return true;
            network.Update();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    }
    // The comma fold dispatches the records from left to right. Tests rely on that when a later
    // record changes what an earlier one has set up.
    template <class... Records>
    void Hear(const Records&... records) {
        (session.Dispatch(MakePacket(records)), ...);
    }
    /// The numbers of who is in the room, by slot.
    std::string Members() const {
        // An empty slot gives a dash, so the place in the text is the slot: 77 and 78 in the first
        // two of six read "77 78 - - - - ".
        std::string members;
        for (const RoomInfo::User& user : game.room->userList)
            members += user ? std::to_string(user->usn) + " " : "- ";
        return members;
    }

    // Declared before the singletons, as members are initialised in this order and the content
    // should be there first. Tests count on these entries: skin 1 of hero 3 is kept, while skin 9
    // becomes 0.
    TestContent content{{"Base/DataScript/ChampSkinData.xml",  // two of champion 3
                         R"(<ArrayOfChampSkinData><ChampSkinData><code>67305472</code></ChampSkinData>
                              <ChampSkinData><code>67305473</code></ChampSkinData></ArrayOfChampSkinData>)"}};
    NetworkManager& network = *NetworkManager::Singleton();
    GameServerRequest& session = *network.gameServer;
    GameInfo& game = *GameInfo::Singleton();
};

// Room 5 in channel 2. With own as its creator the player is the master of the room.
RoomData RoomOf(uint32_t creator) {
    return {.m_nRSN = 5, .m_nCSN = 2, .m_lCreatorUSN = static_cast<int32_t>(creator), .m_nDateTime = 9};
}

// One row of the table of users. Each row takes effect by itself: TellRoom frames them with Begin
// and End, but tests that dispatch bare rows see the members as well.
Row Member(int slot, uint32_t usn, HeroData champ = {}) {
    return {.m_dwOpcode = Row::Member, .slot = slot, .champ = champ, .user = {.usn = usn, .name = "Someone"}};
}

void TellRoom(GamePeer& peer) {
    peer.Say(MsgSC_GameJoinAns{.m_stRoomData = RoomOf(own)});
    peer.Say(Row{.m_dwOpcode = Row::Begin});
    peer.Say(Member(0, own));
    peer.Say(Member(1, 78, {.hero = 3, .skin = 1}));
    peer.Say(Row{.m_dwOpcode = Row::End});
}

}  // namespace

// Ways in ------------------------------------------------------------------------------------------------------------

TEST_F(GameSessionTest, MakesARoomAndEntersIt) {
    // The script is the whole conversation in its order: sign in, create, join, table of users,
    // sign out. Each Hear names the request that has to come next.
    LoopbackServer server([](Client& client) {
        GamePeer peer(client);
        const auto login = peer.Hear<MsgCS_LoginReq>();
        // Name and number are joined so that one comparison covers both.
        EXPECT_EQ(login.m_szUserNickname + std::to_string(login.m_lUSN), "Kim77");
        peer.Say(MsgSC_LoginAns{.m_nServerCode = 1, .m_nCSN = 2});
        const auto create = peer.Hear<MsgCS_GameCreateReq>();
        // The channel is the one that the answer to the sign-in has just given.
        EXPECT_EQ(create.m_nReqChannel, 2);
        // Composed from the game's settings: isCustom, two against two, which makes four users,
        // and the map Bridge.
        EXPECT_EQ(create.m_nRoomAttrBit, stRoomAttr::ROOM_ATTR_CUSTOM | stRoomAttr::ROOM_ATTR_GENERAL |
                                             stRoomAttr::ROOM_ATTR_USERCNT_4 | stRoomAttr::ROOM_ATTR_BRIDGE);
        peer.Say(MsgSC_GameCreateAns{.m_stRoomData = RoomOf(own)});
        // The number comes from the room in the answer before, so the client joins what it has
        // created.
        EXPECT_EQ(peer.Hear<MsgCS_GameJoinReq>().m_nRSN, 5);
        TellRoom(peer);
        // Keeps the line open until the client signs out. Returning earlier would close it, and
        // the client would see a lost connection.
        peer.Hear<MsgCS_LogoutReq>();
    });
    game.isCustom = true;
    Connect(SessionMode::Create, server.Port());
    ASSERT_TRUE(Comes(Event::EnterRoom));
    EXPECT_EQ(Members(), "77 78 - - - - ");
    EXPECT_TRUE(game.room->isMaster);
    EXPECT_EQ(game.room->GetUser(0), MyInfo::Singleton()->user);
    // Hero 3 with skin 1 gives 3 * 10 + 1.
    EXPECT_EQ(game.room->GetUser(1)->hero * 10 + game.room->GetUser(1)->skin, 31u);

    // Comes has already taken the first event, so it is raised again to have one waiting when the
    // line is closed. Disconnect must drop it along with the address.
    network.setEvent(Event::EnterRoom);
    network.Disconnect();
    EXPECT_FALSE(session.isConnect);
    EXPECT_EQ(session.address, "");
    EXPECT_FALSE(network.isEvent(Event::EnterRoom)) << "the room would open later";
}

/// A room of friends that was looking for opponents, too.
TEST_F(GameSessionTest, GoesToTheServerOfTheMatch) {
    // Declared before the finder, whose script needs this server's port for its answer.
    LoopbackServer host([](Client& client) {
        GamePeer peer(client);
        const auto login = peer.Hear<MsgCS_LoginReq>();
        // Channel 4 and room 6 from the finder's answer, as 4 * 10 + 6. The sign-in here already
        // carries them.
        EXPECT_EQ(login.m_nCSN * 10 + login.m_nRSN, 46);
        // With m_byComeBack set the script tells the room at once, without hearing a request to
        // join.
        peer.Say(MsgSC_LoginAns{.m_byComeBack = 1, .m_nServerCode = 9, .m_nCSN = 4});
        TellRoom(peer);
        peer.Hear<MsgCS_LogoutReq>();
    });
    LoopbackServer finder([&](Client& client) {
        GamePeer peer(client);
        peer.Hear<MsgCS_LoginReq>();
        peer.Say(MsgSC_LoginAns{.m_nServerCode = 1});
        EXPECT_TRUE(peer.Hear<MsgCS_GameMatchReq>().m_bMatch);
        // Sends the client on to the host. Code, channel and room return in what the host hears
        // and tells, and the number of players decides the kind of match.
        peer.Say(MsgSC_GameMatchAns{.adrress = "127.0.0.1",
                                    .port = host.Port(),
                                    .code = 9,
                                    .channel = 4,
                                    .room = 6,
                                    .players = stRoomAttr::ROOM_ATTR_USERCNT_2});
        EXPECT_TRUE(peer.Hear<MsgCS_GameMatchPlayReq>().isPlay);
        peer.Say(MsgSC_GameMatchPlayAns{.isPlay = true});
        // The client has to sign out here before it goes on to the other server.
        peer.Hear<MsgCS_LogoutReq>();
    });
    game.isCustom = true;
    Connect(SessionMode::Matching, finder.Port());
    ASSERT_TRUE(Comes(Event::MatchingConfirm));
    // Two players mean one against one. This replaces the Two of the fixture as soon as the match
    // is offered, before anybody accepts it.
    EXPECT_EQ(game.match, GameInfo::One);
    session.SendGameMatchPlay(true);
    ASSERT_TRUE(Comes(Event::Countdown));
    // The way leads straight to the choice of heroes. An EnterRoom besides would open the room a
    // second time.
    EXPECT_EQ(game.room->state, RoomInfo::SelectHero);
    EXPECT_FALSE(network.isEvent(Event::EnterRoom));
    EXPECT_EQ(session.serverCode, 9);
    network.Disconnect();
}

// Whatever goes wrong on the way in, the screen must hear an event that ends its waiting, and the
// session must be ready for the next Connect. The cases share one session, so one that left
// something behind would disturb those after it.
TEST_F(GameSessionTest, NoScreenWaitsForAServerThatRefuses) {
    std::atomic<int> connections = 0;
    // Returning at once closes the line before the sign-in is answered.
    LoopbackServer leaves([&](Client&) { ++connections; });
    LoopbackServer refuses([](Client& client) {
        GamePeer peer(client);
        peer.Hear<MsgCS_LoginReq>();
        peer.Say(MsgSC_LoginAns{.m_dwErrCode = 3});
        peer.Hear<MsgCS_LogoutReq>();
    });
    LoopbackServer isFull([](Client& client) {
        GamePeer peer(client);
        peer.Hear<MsgCS_LoginReq>();
        peer.Say(MsgSC_LoginAns());
        // Waits for the request without reading its type, because this script serves both the case
        // that creates and the one that joins. Both get the same refusal; the session's mode
        // decides between Fail and ReJoinFail.
        client.Read(1);
        peer.Say(MsgSC_GameCreateAns{.m_dwErrCode = 1});
        // Reads on instead of returning, so that the refusal is what ends the attempt and not a
        // closed line.
        client.Read(100);
    });
    const int closed = ClosedPort();
    const struct {
        const char* what;
        SessionMode mode;
        int port;
        Event heard;
    } cases[] = {{"nobody there", SessionMode::Matching, closed, Event::Fail},
                 {"nobody there", SessionMode::Join, closed, Event::Fail},
                 {"closes", SessionMode::Create, leaves.Port(), Event::Fail},
                 {"sign-in refused", SessionMode::Matching, refuses.Port(), Event::Fail},
                 {"room refused", SessionMode::Create, isFull.Port(), Event::Fail},
                 {"room gone", SessionMode::Join, isFull.Port(), Event::ReJoinFail}};
    for (const auto& each : cases) {
        Connect(each.mode, each.port);
        EXPECT_TRUE(Comes(each.heard)) << each.what;
        EXPECT_EQ(session.mode, SessionMode::None) << each.what;
        EXPECT_FALSE(session.isConnect) << each.what;
        // Comes returns as soon as isEvent says yes, so zero means that asking took the event away
        // and that no second one was raised with it.
        EXPECT_EQ(network.eventMask, 0u) << each.what;
    }
    // A single case goes to this server, so a line that closes during the sign-in is tried three
    // times before Fail.
    EXPECT_EQ(connections, 3);
}

TEST_F(GameSessionTest, ALostLineIsToldDuringAMatchOnly) {
    std::atomic<bool> leaves = false;
    LoopbackServer server([&](Client& client) {
        GamePeer peer(client);
        peer.Hear<MsgCS_LoginReq>();
        peer.Say(MsgSC_GameStartNotify());
        // Holds the line until the test has seen the match begin. Otherwise the loss could come
        // before StartTurn and be treated as a failed sign-in.
        while (!leaves)
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
    });
    Connect(SessionMode::None, server.Port());
    ASSERT_TRUE(Comes(Event::StartTurn));
    leaves = true;
    EXPECT_TRUE(Comes(Event::Disconnect));
    // The room is paused and not left, and the event is Disconnect where a failed way in gives
    // Fail.
    EXPECT_EQ(game.room->state, RoomInfo::GamePause);
}

/// It may look sound: something on the way takes everything and passes nothing on.
TEST_F(GameSessionTest, ALineThatCarriesNothingAnyMoreIsLost) {
    std::atomic<int> connections = 0;
    // First the server signs the client in and then falls silent; with greets off it is silent
    // from the start.
    std::atomic<bool> greets = true, isOver = false;
    LoopbackServer server([&](Client& client) {
        ++connections;
        if (greets) {
            GamePeer peer(client);
            peer.Hear<MsgCS_LoginReq>();
            peer.Say(MsgSC_GameStartNotify());
        }
        // Takes all that comes without an answer. An empty read means that the client has closed
        // the line.
        while (!isOver && !client.Read(1).empty())
            ;
    });
    // Short enough for Comes: three waits of 400 milliseconds are 1.2 seconds, and Comes goes on
    // for at least five.
    session.patience = std::chrono::milliseconds(400);
    Connect(SessionMode::None, server.Port());
    EXPECT_TRUE(Comes(Event::StartTurn));
    EXPECT_TRUE(Comes(Event::Disconnect));
    EXPECT_FALSE(session.isConnect);

    // Set before connecting, since the script looks at it when a connection begins.
    greets = false;
    Connect(SessionMode::Matching, server.Port());
    EXPECT_TRUE(Comes(Event::Fail));
    // One connection for the match and three for the sign-in that nobody answered.
    EXPECT_EQ(connections, 4) << "three tries to sign in";
    isOver = true;
}

// In the room --------------------------------------------------------------------------------------------------------

TEST_F(GameSessionTest, ShowsTheRoomAsTheServerTellsIt) {
    // Two rows are good. The others are refused one by one: slots 6 and -1 lie outside the six,
    // hero 23 is above maxChamp, hero -1 is below the range, and user 0 is nobody. Slot 1 must
    // therefore stay empty.
    Hear(MsgSC_GameJoinAns{.m_stRoomData = RoomOf(78)}, Member(3, own), Member(0, 78, {.hero = 3, .skin = 9}),
         Member(6, 80), Member(-1, 80), Member(1, 80, {.hero = 23}), Member(1, 80, {.hero = -1}), Member(1, 0));
    EXPECT_EQ(Members(), "78 - - 77 - - ");
    // The side follows from the own slot, here slot 3.
    EXPECT_EQ(game.team, GameInfo::Red);
    EXPECT_EQ(game.room->GetUser(0)->skin, 0) << "not known here";

    Hear(MsgSC_GamePlayerJoinNotify{.slot = 2, .user = {.usn = 79}});
    EXPECT_EQ(game.room->userCount(), 3);
    // The first moves 79 from slot 2 to the empty slot 5. The second names slot 6, which does not
    // exist, so 78 stays where he is.
    Hear(MsgSC_ChangeTeamPosAns{.slot1 = 2, .slot2 = 5}, MsgSC_ChangeTeamPosAns{.slot1 = 0, .slot2 = 6});
    EXPECT_EQ(Members(), "78 - - 77 - 79 ");
    // The list gives the user of each slot. 77 and 78 change places, 999 is not in the room and is
    // passed over, and 79, whom the list leaves out, keeps slot 5.
    Hear(MsgSC_ChangeTeamPosNotify{{77, -1, 999, 78, -1, -1}});
    EXPECT_EQ(Members(), "77 - - 78 - 79 ");
    EXPECT_TRUE(network.isEvent(Event::UpdateRoom));

    // Hero 99 is refused as a whole, so hero 3 with level 30 remains, 3 * 1000 + 30 below. That
    // refusal concerns somebody else and must not raise SelectFail.
    Hear(MsgSC_ChangeHeroAns{.usn = 79, .champ = {.hero = 3, .skin = 1, .grade = 4, .level = 30}},
         MsgSC_ChangeHeroAns{.usn = 79, .champ = {.hero = 99}}, MsgSC_GameReadyAns{.usn = 79, .isReady = true});
    const RoomInfo::User other = game.room->GetUser(5);
    EXPECT_EQ(other->hero * 1000 + other->cLevel, 3030u);
    EXPECT_TRUE(other->status);
    EXPECT_EQ(other->state, UserInfo::Ready);
    EXPECT_FALSE(network.isEvent(Event::SelectFail));
    Hear(MsgSC_ChangeHeroAns{.usn = own, .m_nCode = 1});
    EXPECT_TRUE(network.isEvent(Event::SelectFail));

    Hear(MsgSC_GamePlayerLeaveNotify{.m_stUserData = {.usn = 79}});
    EXPECT_EQ(Members(), "77 - - 78 - - ");
    // From here on a leaver keeps his slot, whereas in the waiting room it was emptied just
    // before.
    game.room->state = RoomInfo::Loading;
    for (const int32_t reason : {0, MsgSC_GamePlayerLeaveNotify::LineLost}) {
        Hear(MsgSC_GamePlayerLeaveNotify{.m_dwReason = reason, .m_stUserData = {.usn = 78}});
        EXPECT_EQ(Members(), "77 - - 78 - - ");
        EXPECT_FALSE(game.room->GetUser(3)->IsThere());
        // Both reasons mark him as not there. Only reason 0 also sets his state to None; after a
        // lost line it must be another one.
        EXPECT_EQ(game.room->GetUser(3)->state == UserInfo::None, reason == 0) << "else he is waited for";
        // Brings him back into the same slot, so the second round begins with a member who is
        // there.
        Hear(MsgSC_GamePlayerJoinNotify{.slot = 3, .user = {.usn = 78}});
        EXPECT_TRUE(game.room->GetUser(3)->IsThere()) << "came back";
    }
}

/// Without that one's champion he would see another match.
TEST_F(GameSessionTest, WhoComesBackMissesNobodyWhoseLineBreaksMeanwhile) {
    // In this mode the notice of a lost line must not empty the slot, even while the room is still
    // being told.
    session.mode = SessionMode::ReJoin;
    Hear(MsgSC_GameJoinAns{.m_stRoomData = RoomOf(78)}, Member(3, own), Member(0, 78),
         MsgSC_GamePlayerLeaveNotify{.m_dwReason = MsgSC_GamePlayerLeaveNotify::LineLost, .m_stUserData = {.usn = 78}});
    EXPECT_EQ(Members(), "78 - - 77 - - ");
}

// Each client draws the enemies for itself, so the draw must depend on nothing but what the room's
// data and maxChamp give to everybody. The same room twice has to give the same list.
TEST_F(GameSessionTest, EveryMemberGetsTheSameEnemiesOfTheComputer) {
    game.mode = GameInfo::Mode::PvE;
    game.match = GameInfo::Three;
    std::array<uint32_t, 5> first{};
    for (const int maxChamp : {22, 22, 3, 0}) {
        ZKGlobalData::Singleton()->maxChamp = maxChamp;
        // Cleared so that the comparison cannot succeed with the list of the round before.
        game.enemy = {};
        // Each number fits into 32 signed bits, but their sum of 4'000'000'000 does not.
        Hear(MsgSC_GameJoinAns{.m_stRoomData = {.m_lCreatorUSN = 2'000'000'000, .m_nDateTime = 2'000'000'000}});
        const std::set<uint32_t> enemies(game.enemy.begin(), game.enemy.begin() + 3);
        // Three against three needs three different champions. With maxChamp 0 there is nothing to
        // choose from, and all three are 0.
        EXPECT_EQ(enemies.size(), maxChamp == 0 ? 1u : 3u);
        EXPECT_LE(*enemies.rbegin(), static_cast<uint32_t>(maxChamp));
        // Zero marks that nothing is kept yet, so this happens in the first round.
        if (first[0] == 0) first = game.enemy;
        if (maxChamp != 22) continue;
        EXPECT_EQ(game.enemy, first);
    }
    ZKGlobalData::Singleton()->maxChamp = 22;
    // Four users make two against two: two of the five places are filled and three stay 0.
    Hear(MsgSC_GameJoinAns{.m_stRoomData = {.m_RoomAttrBit = stRoomAttr::ROOM_ATTR_USERCNT_4}});
    EXPECT_EQ(game.match, GameInfo::Two);
    EXPECT_EQ(std::count(game.enemy.begin(), game.enemy.end(), 0u), 3) << "as many as players";
}

namespace {

// Writes down each call as a word, so that one comparison checks which calls came, with what
// values and in what order. Enter makes it the screen that the session tells.
struct HeardRoom : RoomScreen {
    HeardRoom() { Enter(); }
    void UpdateChat(int slot, const std::string& text) override { seen += std::to_string(slot) + text + " "; }
    void AddMessage(const std::string& text) override { seen += text + " "; }
    void Matching(bool on) override { seen += on ? "matching " : "cancelled "; }
    void Countdown() override { seen += "countdown "; }
    void HasLeft(const std::string& nickname) override { seen += nickname + " left "; }
    void KickOut(int slot) override { seen += "kick" + std::to_string(slot) + " "; }
    void DestroyRoom() override { seen += "destroy "; }
    std::string seen;
};

}  // namespace

TEST_F(GameSessionTest, MembersTellEachOtherWhatTheyDo) {
    // On the heap, so that it can be destroyed halfway through the test.
    auto screen = std::make_unique<HeardRoom>();
    game.mode = GameInfo::Mode::RankMatch;
    using What = Msg_GameCustom;
    // The length is given because the text starts with a zero, which must not show in the chat.
    // Four kinds of message are passed over: slots 6 and 7, which do not exist, a Matching with
    // two bytes where four are needed, and the unknown type 99.
    Hear(What{What::Chat, 2, engine::ToUtf16(std::string("\0Hi", 3))}, What{What::Chat, 6, engine::ToUtf16("Hi")},
         What{What::Matching, 1, {1, 2}}, What{What::Matching, 1, {1, 2, 0, 0}}, What{What::Cancel},
         What{What::Rule, 1}, What{What::Kick, 3}, What{What::Kick, 7}, What{What::Countdown, 1}, What{What::Destroy},
         What{99});
    EXPECT_EQ(screen->seen, "2Hi matching cancelled Match29 kick3 countdown destroy ");
    // The four bytes 1, 2, 0, 0 are read lowest first: 1 + 2 * 256 is 0x201.
    EXPECT_EQ(session.roomInfo, 0x201);
    EXPECT_EQ(game.match, GameInfo::One);
    EXPECT_EQ(game.mode, GameInfo::Mode::Custom);
    EXPECT_EQ(game.rule, GameInfo::RankSolo);

    screen->seen.clear();
    for (const int32_t reason : {0, MsgSC_GamePlayerLeaveNotify::SentAway})
        Hear(MsgSC_GamePlayerLeaveNotify{.m_dwReason = reason, .m_stUserData = {.usn = 78, .name = "Bo"}});
    EXPECT_EQ(screen->seen, "Bo left ") << "who is sent away has been told of";

    // From here no screen is open. Messages must still be taken in, and what concerns the session
    // is kept, as roomInfo shows.
    screen.reset();
    Hear(What{What::Matching, 0, {5, 0, 0, 0}}, What{What::Chat, 2, engine::ToUtf16("Hi")}, What{What::Destroy});
    EXPECT_EQ(session.roomInfo, 5);
    EXPECT_EQ(game.match, GameInfo::One) << "the server has not chosen yet";
}

// The match ----------------------------------------------------------------------------------------------------------

TEST_F(GameSessionTest, HandsOverEveryTurnWithWhatCanBeReadOfIt) {
    ZKFixedUpdator updator;
    updator.Initialize();
    ZKSlaveTurnClient client;
    client.Initialize();
    CTCTurnData stop;
    stop.SetEvent(ZKTurnEventDefine::StopMoving);
    stop.ToBytes();
    // An item is one byte of length and then that many bytes, so 255 is the most that it can hold.
    Bytes item{static_cast<uint8_t>(stop.byteData.size())};
    item.insert(item.end(), stop.byteData.begin(), stop.byteData.end());
    const auto times = [&item](int count) {
        Bytes items;
        for (; count > 0; --count)
            items.insert(items.end(), item.begin(), item.end());
        return items;
    };
    // Two items, the second one byte short. The first can still be read, so turn 2 arrives with
    // one item.
    Bytes broken = times(2);
    broken.pop_back();

    // Outside of GamePlaying a turn is dropped and not even counted.
    Hear(Msg_GameTurnMsg{.turn = 0, .data = times(1)});
    EXPECT_EQ(client.receivedTurnMax, -1) << "nobody plays";
    ZKGlobalData::Singleton()->gameState = ZKGlobalData::GameState::GamePlaying;
    // Turn 0 is empty: it counts as received but gets no entry in the list. The 300 items of turn
    // 1 are more than one byte could count.
    Hear(Msg_GameTurnMsg{.turn = 0, .data = {}}, Msg_GameTurnMsg{.turn = 1, .data = times(300)},
         Msg_GameTurnMsg{.turn = 2, .data = broken});
    EXPECT_EQ(client.receivedTurnMax, 2);
    const auto& turns = client.Evaluator()->turnContainedList;
    EXPECT_FALSE(turns.contains(0));
    ASSERT_TRUE(turns.contains(1) && turns.contains(2));
    EXPECT_EQ(turns.at(1).size(), 300u);
    EXPECT_EQ(turns.at(2).size(), 1u);

    // A sync that was lost once stays lost, though the next answer is good.
    Hear(MsgSC_GameSyncAns{.m_bSync = false}, MsgSC_GameSyncAns{.m_bSync = true});
    EXPECT_FALSE(game.room->sync);
    Hear(MsgSC_StorageAns{.m_bStart = true, .m_nLastTurn = 9});
    EXPECT_TRUE(network.isEvent(Event::StartTurn));
    // Afterwards the client counts up to turn 9, although no packet brought a turn above 2.
    Hear(MsgSC_StorageAns{.m_nLastTurn = 9});
    EXPECT_EQ(client.receivedTurnMax, 9);
}

/// Nothing that a broken server says ends the game.
TEST_F(GameSessionTest, RandomPacketsAreSurvived) {
    // A fixed seed gives each run of the program the same packets. Being static, it can also be
    // used in the lambda below without a capture.
    static std::mt19937 random(3);  // goes on when the test is repeated
    std::vector<uint16_t> ids;
// The list is included with this macro in place, which leaves just the numbers of the packets.
#define ID(name, number) ids.push_back(number);
#include "net/game/PacketIds.def"
#undef ID
    // With a screen, a client and a match being played, the packets get past the first checks.
    HeardRoom screen;
    ZKFixedUpdator updator;
    updator.Initialize();
    ZKSlaveTurnClient client;
    client.Initialize();
    ZKGlobalData::Singleton()->gameState = ZKGlobalData::GameState::GamePlaying;
    const auto small = [](int end) { return static_cast<uint16_t>(random() % end); };
    for (int i = 0; i < 20'000; ++i) {
        Bytes packet(small(300));
        // Two bytes out of three lie between 0 and 6, so that slots, types and counts are often
        // valid and the code behind the checks is reached.
        for (uint8_t& byte : packet)
            byte = static_cast<uint8_t>(small(3) ? small(7) : random());
        // One packet in eight is a well-formed message with random contents. Types and values go
        // from 0 to 8, which includes slots on both sides of the limit.
        if (i % 8 == 0) {
            packet = MakePacket(Msg_GameCustom{small(9), small(9), packet});
        } else if (packet.size() > 1) {
            // The rest get a known number, low byte first, while their size and contents stay
            // random. Packets of less than two bytes have no room for one and go in as they are.
            const uint16_t id = ids[random() % ids.size()];
            packet[0] = static_cast<uint8_t>(id), packet[1] = static_cast<uint8_t>(id >> 8);
        }
        session.Dispatch(packet);
    }
    // Had nothing reached the screen, the packets would have been too wild to prove anything.
    EXPECT_FALSE(screen.seen.empty());
    for (const RoomInfo::User& user : game.room->userList)
        EXPECT_TRUE(!user || user->hero <= 22u);
}
