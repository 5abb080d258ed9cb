/*
 * Sends players through the real screens, from the title over the lobby and a match back to the
 * lobby, against a running server. A Traveller owns a headless App and moves on in one way only:
 * Until draws frames until a condition holds, and any unexpected message box, refused command or
 * long wait throws. Tests with two players start this same executable once for each of them, and
 * the child finds its orders through IsPlayer and turns a fault into a failed test. Each process
 * keeps the checksums of its turns in its own folder, where the parent can compare them.
 */
#include <arpa/inet.h>
#include <sys/socket.h>

#include <algorithm>
#include <array>

#include "Checksums.h"
#include "Grown.h"
#include "Players.h"
#include "RegisterRooms.h"
#include "account/ChampInfo.h"
#include "account/FriendInfo.h"
#include "account/MyInfo.h"
#include "combat/ZKComponent_Combat.h"
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/draw/Shot.h"
#include "engine/interface/InterfaceTree.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "engine/system/Http.h"
#include "engine/system/Input.h"
#include "engine/system/Phone.h"
#include "engine/system/Settings.h"
#include "lobby/LobbyManager.h"
#include "lobby/MatchRoom.h"
#include "lobby/Title.h"
#include "lobby/modes/UILobbyQuickMatch.h"
#include "lobby/social/UILobbyChattingPopup.h"
#include "lobby/social/UILobbyFriendSlot.h"
#include "match/TrialMatch.h"
#include "match/ZKGameManager.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "net/GameServerRequest.h"
#include "net/HomeServer.h"
#include "net/NetworkManager.h"
#include "net/WSRequest.h"
#include "server/Database.h"
#include "sim/ZKGameWorld.h"
#include "support/LoopbackServer.h"
#include "support/Press.h"
#include "support/WalkToCitadel.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/MessageBox.h"

using engine::Object;

namespace {

/// A player who goes through the game's screens with a finger. Whatever he doesn't expect ends his way.
class Traveller {
public:
    struct Wish {
        std::string folder{}, nickname{}, server{};  // the server's folder
        int web = 0;                                 // port
        std::string task{};
    };

    // The address is set and the server met before the title opens, and the frame of length zero
    // lets the scene come up without time passing.
    explicit Traveller(const Wish& wish) : wish(wish), app({.headless = true, .dataFolder = wish.folder}) {
        engine::Host::Set().locale = "ko_KR";
        RegisterRooms();
        engine::SetWebPatience(300);  // seconds: on a busy machine the referee takes his time
        const std::string address = "127.0.0.1:" + std::to_string(wish.web);
        ZKGlobalData::SetWebServer(address);
        Require(HomeServer::Meet(address), "no server");
        engine::LoadScene("Title");
        app.Frame(0);
    }

    // Time ----------------------------------------------------------------------------------------------------------

    static void Require(bool holds, const std::string& what) {
        // Throws without a picture. Fail is for faults on which the screen can throw light.
        if (!holds) throw std::runtime_error(what);
    }
    /// Every box that says something is a surprise, unless the condition has waited for it. He is patient for so many
    /// frames: whom he waits for is as slow as he on a busy machine.
    void Until(const std::string& what, const std::function<bool()>& happens, float frame = 0.02f) {
        // Counted in frames and not in seconds. With the pauses below that is at least 30 seconds,
        // or 450 while he waits for the server or sits in a match room.
        constexpr int patience = 30'000;
        for (int frames = 0; !happens(); ++frames) {
            app.Frame(frame);
            // Has to happen in each frame, since an answered request leaves the list.
            NoteCommands();
            // Time flies, but not while others choose too: they have half a minute. Nor does who waits for the server
            // take the machine from it and its referee.
            const bool waits = MatchRoom::Singleton() || !NetworkManager::Singleton()->webServer->requestList.empty();
            std::this_thread::sleep_for(std::chrono::milliseconds(waits ? 15 : 1));
            // Asked again before the box is looked at: the box he is waiting for fulfils the
            // condition and must not count as a surprise.
            if (happens()) return;
            const MessageBox* box = MessageBox::Current();
            if (box && !MessageBox::IsLock() && !isBoxExpected)
                Fail(what + ", but a box says: " + box->titleLabel->text + " / " + box->descLabel->text);
            if (frames > patience) Fail("in vain: " + what);
        }
    }
    [[noreturn]] void Fail(const std::string& what) const {
        // The picture is taken before the exception unwinds and the app goes down with the
        // Traveller.
        Keep("Fault-" + wish.nickname);
        const engine::Scene* scene = engine::Scene::Current();
        throw std::runtime_error(what + ", in " + (scene ? scene->name : "no scene") +
                                 (MessageBox::IsLock() ? ", locked" : ""));
    }
    void Rest(float seconds) {
        const float end = engine::Clock::Time() + seconds;
        // Goes through Until, so that a box appearing during a rest is noticed as well.
        Until("rest", [end] { return engine::Clock::Time() >= end; });
    }
    void NoteCommands() {
        const auto& list = NetworkManager::Singleton()->webServer->requestList;
        // Looks only at the front of the list and skips it while it is still the one noted last.
        // The shared pointer keeps the packet, and with it the response, after the list has
        // dropped it.
        if (!list.empty() && (asked.empty() || asked.back() != list.front())) asked.push_back(list.front());
    }
    /// Everything that has been asked for since the last time has been granted.
    void CheckCommands() {
        // The codes can be read only when the answers are in, so the list has to run empty first.
        Until("all answers", [] { return NetworkManager::Singleton()->webServer->requestList.empty(); });
        for (const auto& packet : asked) {
            const auto code = packet->response["code"].Integer();
            Require(code == 200, engine::Format("command {0} was refused with {1}", packet->command, code));
        }
        asked.clear();
    }
    static void Keep(const std::string& name) {
        // Pictures are taken only if the environment variable SHOTS names a folder.
        if (const char* folder = std::getenv("SHOTS")) engine::Shot(std::string(folder) + "/Road-" + name + ".png");
    }

    // The finger ----------------------------------------------------------------------------------------------------

    static Object* Find(const std::string& root, const std::string& path) {
        Object* top = engine::FindObject(root);
        Object* part = top ? top->Find(path) : nullptr;
        // Null unless the part exists, is shown and has arrived in its place. So a call can serve
        // directly as a condition for Until.
        return part && part->Shown() && Entrance::IsThere(part) ? part : nullptr;
    }
    void Tap(const Object* part) {
        engine::Input::FeedMouseMove(PixelOf(part));
        // Down and up are fed in different frames. Within one frame the screen might see no press.
        for (const bool down : {true, false}) {
            app.Frame(0.02f);
            engine::Input::FeedMouseButton(0, down);
        }
        app.Frame(0.02f);
        NoteCommands();
    }
    /// Once it is there and nothing locks the screen.
    void Press(const std::string& root, const std::string& path) {
        Until(path, [&] {
            const Object* part = Find(root, path);
            const auto* button = part ? part->Get<engine::Button>() : nullptr;
            // A part without a button can be tapped too; a button must be usable besides.
            return part && (!button || button->usable) && !MessageBox::IsLock();
        });
        Rest(0.4f);  // it has come in
        // Looked up again, because the part may have changed during the rest.
        Tap(Find(root, path));
    }
    // Waits for a box of this kind, whatever its text says. The first argument only names the wait
    // in an error.
    void Answer(const std::string& what, MessageBox::ButtonMode mode) {
        Until(what, [mode] { return MessageBox::Current() && MessageBox::Current()->buttonMode == mode; });
        Rest(0.4f, true);  // he reads it
        Tap(MessageBox::Current()->button2->object);
    }
    void Rest(float seconds, bool expectBox) {
        // Sets the flag back to false and not to its former value. Whoever wants to go on
        // expecting boxes after an Answer has to set it again.
        isBoxExpected = expectBox;
        Rest(seconds);
        isBoxExpected = false;
    }

    // The way -------------------------------------------------------------------------------------------------------

    void SignUp() {
        Press("TitleScreen", "Terms/Frame/Agree1");
        Press("TitleScreen", "Terms/Frame/Agree2");
        Press("TitleScreen", "Terms/Frame/OkButton");
        Press("TitleScreen", "Login/Guest");
        Answer("a word about guests", MessageBox::MB_OK);
        Until("a name", [] { return Find("TitleScreen", "Nickname/Board/Create"); });
        // The name goes straight into the field; no keys are typed.
        Title::Instance()->fieldNickName->Set(wish.nickname);
        Press("TitleScreen", "Nickname/Board/Create");
    }
    /// The first look at the lobby: everything that it asks the server for is granted, and it can be used.
    void Arrive() {
        Until("the lobby", [] { return LobbyManager::Singleton(); });
        // What was noted on the way here is dropped. Requests that are still open are noted again
        // by the next frame.
        asked.clear();
        Rest(1);
        CheckCommands();
        Until("a free lobby", [] { return !MessageBox::IsLock(); });
        // Escape closes one popup at a time, with key down and up in different frames. After five
        // he goes on, even if one is still open.
        for (int popups = 0; popups < 5 && OpenPopup(); ++popups) {  // greetings of the day
            engine::Input::FeedKey(engine::Key::Escape, true);
            app.Frame(0.02f);
            engine::Input::FeedKey(engine::Key::Escape, false);
            Rest(0.4f);
        }
    }
    static bool OpenPopup() {
        const auto popups = LobbyManager::Singleton()->object->GetAllBelow<UILobbyPopup>();
        return std::ranges::any_of(popups, [](const UILobbyPopup* popup) {
            // The chat doesn't count: it may stay open without being in the way.
            return popup->IsOpen() && popup != LobbyManager::Singleton()->chattingPopup.Get();
        });
    }

    void ChooseQuickMatch() {
        const LobbyManager& lobby = *LobbyManager::Singleton();
        // Back from a match the panel may be open already, and then the menu isn't touched.
        if (lobby.curPanel != lobby.quickMatchPanel.Get()) Press("LobbyManager", "Main/Menu1");
        Press("LobbyManager", "QuickMatch/1vs1");
    }
    void ChooseChampion(uint32_t wanted) {
        Until("the match room", [] { return MatchRoom::Singleton(); });
        const auto& champs = MyInfo::Singleton()->champs;
        std::vector<uint32_t> own;
        for (const auto& champ : champs)
            if (champ && champ->grade > 0) own.push_back(champ->id);
        Require(!own.empty(), "no champion");
        // The number goes round among the champions he owns, those with a grade above 0. With
        // three of them, 0 picks the first, 1 the second and 3 the first again.
        const uint32_t id = own[wanted % own.size()];
        Press("MatchRoom", "Room/Champions/List/" + std::to_string(id));
        Press("MatchRoom", "Room/Ready");
    }
    static void LeaveInRuins() {
        for (const GameInfo::Team force : {GameInfo::Blue, GameInfo::Red})
            for (const ZKUnitEntity* unit : ZKGameWorld::Singleton()->GetTeamInfoByForce(force)->ourUnitList)
                if (unit->Is(ZKGameDataDefine::ENTITYTYPE_STRUCTURE)) unit->Combat()->SetCurrentLifePoint(1);
    }
    /// Up to the first turn: whoever comes back begins with the same battlefield.
    void Enter() {
        Until("a battlefield", [] {
            // A scene alone isn't enough: the ruins need the units, and the checksums need the
            // updator of the turns.
            const ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton();
            return scene && scene->myCharacter && scene->FixedUpdator();
        });
        // Both sides of the match with the broken line skip the ruins, each by its own task. If
        // only one did, their checksums would part.
        if (!LosesLine() && !WaitsForOther()) LeaveInRuins();
        Checksums::Keep(wish.folder);
    }
    /// Nobody knows how long the way back takes. So the battlefield stays whole in their match, and it ends when she
    /// has seen what was played without her: she gives up.
    bool LosesLine() const { return wish.task == "lost"; }
    bool WaitsForOther() const { return wish.task == "waits"; }
    void GiveUpAfterReturn() {
        constexpr int late = 310;  // turn: no match is over sooner
        // Called in each frame, also while there is no battlefield, so the updator may be null.
        // The flag makes sure that the message goes out once.
        const ZKFixedUpdator* updator = ZKFixedUpdator::Singleton();
        if (hasGivenUp || !updator || updator->CurrentTurn() < late) return;
        hasGivenUp = true;
        NetworkManager::Singleton()->gameServer->SendGiveUp();
    }
    /// From the loading screen to the result and back to the lobby.
    void Play() {
        const GameInfo::Mode mode = GameInfo::Singleton()->mode;
        const bool isAlone = mode == GameInfo::Mode::NormalMatch;
        // After LoseTheLine this is the second time: the battlefield that he came back to gets its
        // checksums kept as well.
        Enter();
        Until("a battle", ZKScene_GamePlay::LoadingIsComplete);
        Rest(0.5f);
        Keep("Battle-" + wish.nickname);
        int frames = 0;
        Until(
            "an end",
            [&] {
                // The result is looked for first, because once it is there the battle must not be
                // driven any further.
                const engine::Scene* scene = engine::Scene::Current();
                if (scene && scene->name == "Result") return true;
                // Alone he can push time ahead himself. She who has lost the line gives up, and
                // the others walk to the citadel, with new orders in every eighth frame.
                if (isAlone)
                    TrialMatch::Advance();
                else if (LosesLine())
                    GiveUpAfterReturn();
                else if (++frames % 8 == 0 && ZKScene_GamePlay::Singleton())
                    WalkToCitadel();
                return false;
            },
            0.1f);
        Rest(1);
        Keep("Result-" + wish.nickname);
        const GameInfo::Result& result = GameInfo::Singleton()->result;
        const bool isCheckedByReferee = isAlone || mode == GameInfo::Mode::PvE;  // who sees no ruins
        // A referee plays the battle from the record, without the ruins, and so may not see the
        // victory. Experience is demanded only where no referee decides.
        Require(isCheckedByReferee || result.rewardExp > 0, "no reward");
        Require(isAlone || GameInfo::Singleton()->room->sync, "the players have seen different battles");
        // The popup has to be closed before the way home can be pressed.
        if (result.isLevelup) {
            Until("a new level", [] { return Find("ResultRoot", "LevelUpPopup/Frame/OKButton"); });
            Press("ResultRoot", "LevelUpPopup/Frame/OKButton");
        }
        Press("ResultRoot", "Result/All/Gain/Home");
        Arrive();
        Keep("Lobby-" + wish.nickname);
    }

    void PlayAlone() {
        Arrive();
        // Read after the arrival, when what the lobby brings is in, and compared after the way
        // back.
        const int coins = MyInfo::Singleton()->coin;
        ChooseQuickMatch();
        Press("LobbyManager", "QuickMatch/Start");
        ChooseChampion(0);
        Play();
        Require(MyInfo::Singleton()->coin == coins, "coins for a match that he has cut short by himself");
    }

    /// The lobby speaks to him before he has touched anything.
    void BeginToLearn() {
        Until("the first words", [] {
            const UITutorialPopup* popup = UITutorialPopup::Instance();
            return popup && popup->touchIcon->Shown();
        });
        Keep("Taught");
        const auto isOwn = [](const auto& champion) { return champion && champion->grade > 0; };
        // A grade of 0 means that a champion isn't his yet.
        Require(std::ranges::none_of(MyInfo::Singleton()->champs, isOwn), "he has champions already");
        Require(!OpenPopup(), "something covers the lobby");
    }

    // Level 20 ------------------------------------------------------------------------------------------------------

    Database Accounts() const { return Database(wish.server + "/accounts.db"); }
    /// Has played for weeks. He signs in once more.
    void GrowUp() {
        // The account has to exist before it can be changed, so he arrives once as a beginner. The
        // change happens in the server's database, and only the restart and the second sign-in
        // bring it to the client. The terms and the name aren't asked for again.
        Arrive();
        ::GrowUp(wish.server, wish.nickname);
        ZKGameManager::Singleton()->Restart();
        Until("the title", [] { return Title::Instance(); });
        Arrive();
        Require(MyInfo::Singleton()->user->level == 20, "a low level");
    }
    void AcceptMatch() {
        Answer("an opponent", MessageBox::MB_YESNO_COUNT);
        // Needed even if the caller has set it, since Answer has just cleared it. The box stays
        // until the others have accepted too.
        isBoxExpected = true;  // who has accepted
        Until("his yes",
              [] { return MatchRoom::Singleton() && MatchRoom::Singleton()->state == MatchRoom::State::ChampSelect; });
        isBoxExpected = false;
    }
    void MeetAnOpponent() {
        GrowUp();
        ChooseQuickMatch();
        Press("LobbyManager", "QuickMatch/Online");
        Press("LobbyManager", "QuickMatch/Start");
        isBoxExpected = true;  // the search
        AcceptMatch();
        // Two different numbers, so that two players with the same champions don't both take the
        // first.
        ChooseChampion(wish.nickname == "Anna" ? 0 : 1);
        if (LosesLine()) LoseTheLine();
        Play();
    }
    /// In the middle of the battle, and the first way back is blocked as well.
    void LoseTheLine() {
        // The battle is entered here already, since the line can break only inside it. Play enters
        // again after the return.
        Enter();
        Until("some turns", [] { return ZKFixedUpdator::Singleton()->CurrentTurn() > 50; });
        // Noted while the connection stands, because it is needed twice: to find the line and to
        // restore the setting.
        const int port = NetworkManager::Singleton()->gameServer->port;
        BreakLines(port);
        Answer("the loss", MessageBox::MB_OK);
        // The port is changed before he agrees to go back, so the first try finds nobody there.
        // The right one returns before he agrees to the second try.
        engine::Settings::SetInt(ZKGlobalData::PREFKEY_GAMEROOM_PORT, ClosedPort());
        Answer("whether he goes back", MessageBox::MB_YESNO);
        engine::Settings::SetInt(ZKGlobalData::PREFKEY_GAMEROOM_PORT, port);
        Answer("whether he tries again", MessageBox::MB_YESNO);
    }
    static void BreakLines(int port) {
        // Goes through the process's open files above the three standard ones. getpeername fails
        // for whatever isn't a connected socket, and the port of the far end tells the game
        // server's line from the others. shutdown ends the talk but leaves the descriptor to its
        // owner, who notices the loss as with a real one.
        for (int file = 3; file < 1024; ++file) {
            sockaddr_in other{};
            socklen_t size = sizeof other;
            const bool isLine = getpeername(file, reinterpret_cast<sockaddr*>(&other), &size) == 0;
            if (isLine && ntohs(other.sin_port) == port) shutdown(file, SHUT_RDWR);
        }
    }

    // A room of friends ---------------------------------------------------------------------------------------------

    void BefriendGuest(const std::string& nickname) {
        Database accounts = Accounts();
        const auto find = [&](const std::string& name) {
            // Finds a player only after GrowUp has raised the account, so that the two processes
            // don't get in each other's way. Zero means not yet.
            return accounts.Number("SELECT usn FROM accounts WHERE nickname = ? AND level = 20 AND bundle > 0", name);
        };
        Until(nickname, [&] { return find(nickname) != 0; });
        const int64_t me = find(wish.nickname), other = find(nickname);
        // A friendship is two rows, one in each direction, both accepted already.
        for (const auto& [one, two] : {std::pair(me, other), std::pair(other, me)})
            accounts.Run("INSERT INTO friendships (usn, other, isAccepted, since) VALUES (?, ?, 1, 0)", one, two);
        ZKGameManager::Singleton()->Restart();  // the lobby asks for friends when it opens
        Until("the title", [] { return Title::Instance(); });
        Arrive();
    }
    void InviteIntoRoom() {
        const bool isTogether = wish.task == "ally";  // against the computer, or else against each other
        GrowUp();
        BefriendGuest("Dora");
        ChooseQuickMatch();
        Press("LobbyManager", isTogether ? "QuickMatch/Normal" : "QuickMatch/Online");
        Press("LobbyManager", "QuickMatch/More");
        // Only the match against the computer has a difficulty to choose.
        if (isTogether) Press("LobbyManager", "GameMode/DivineBridge/AI/Hard");
        Press("LobbyManager", "GameMode/CreateRoomButton");
        Press("MatchRoom", "Room/Invite");
        Until("a friend", [] { return Find("MatchRoom", "Room/Friends/View/List/Slot_Friend"); });
        Rest(0.2f);
        Keep("Friends");
        Tap(Find("MatchRoom", "Room/Friends/View/List/Slot_Friend")->Get<UILobbyFriendSlot>()->rightButton->object);
        Press("MatchRoom", "Room/Invite");
        MeetInRoom("Hello Dora");
        if (!isTogether) {
            Press("MatchRoom", "Room/Slot2/Move");  // to the other side
            Press("MatchRoom", "Room/Slot1");
            // The move goes through the server, and Ready must not be pressed before the room
            // shows somebody at the place with index 1.
            Until("an opponent", [] { return GameInfo::Singleton()->room->GetUser(1) != nullptr; });
        }
        Press("MatchRoom", "Room/Ready");
        BeginWithFriend();
        ChooseChampion(0);
        Play();
    }
    void FollowInvitation() {
        GrowUp();
        // He waits in the lobby, where the call appears once the host has opened the room and
        // invited him.
        Until("an invitation", [] { return Find("LobbyManager", "CallNotice/Board/Slot/Accept"); });
        Rest(0.3f);
        Keep("Invitation");
        Press("LobbyManager", "CallNotice/Board/Slot/Accept");
        MeetInRoom("Hello Clara");
        BeginWithFriend();
        ChooseChampion(1);
        Play();
    }
    void BeginWithFriend() {
        // Decided by the mode and not by the task, since the guest has the same task in both kinds
        // of room.
        if (GameInfo::Singleton()->mode == GameInfo::Mode::PvE) AcceptMatch();  // nobody else has come
        Until("a choice", [] { return MatchRoom::Singleton()->state == MatchRoom::State::ChampSelect; });
        Rest(0.3f);
        Keep("Choice-" + wish.nickname);
    }
    void MeetInRoom(const std::string& greeting) {
        Until("a friend in the room",
              [] { return MatchRoom::Singleton() && GameInfo::Singleton()->room->userCount() == 2; });
        MatchRoom::Singleton()->object->Find("Room/Chat/Input")->Get<engine::InputField>()->Set(greeting);
        Press("MatchRoom", "Room/Chat/Send");
        // The lines are joined into one text, so it doesn't matter who spoke first. Either player
        // waits for both greetings, which shows that the chat works in both directions.
        Until("both greetings", [] {
            std::string said;
            for (const auto* line :
                 MatchRoom::Singleton()->object->Find("Room/Chat/Scroll/Lines")->GetAllBelow<engine::Label>())
                said += line->text;
            return said.find("Hello Dora") != said.npos && said.find("Hello Clara") != said.npos;
        });
        Keep("Room-" + wish.nickname);
    }

    const Wish wish;
    engine::App app;
    bool isBoxExpected = false;
    bool hasGivenUp = false;
    std::vector<std::shared_ptr<WSRequest>> asked;
};

struct RoadTest : PlayersTest {
    using PlayersTest::PlayersTest;
    // The process runs one journey, or several one after the other. An exception ends the journey
    // as a test failure, which makes the child's exit code differ from 0. The Traveller lives
    // inside the try block, so his app is gone before the setting is put back.
    static void Travel(const Traveller::Wish& wish) {
        try {
            ZKBuildOptionDefine::useTutorial = wish.task == "taught";
            Traveller player(wish);
            // The task "known" relies on the folder of an earlier journey, in which he has signed
            // up.
            if (wish.task != "known") player.SignUp();
            if (wish.task == "online" || wish.task == "waits" || wish.task == "lost")
                player.MeetAnOpponent();
            else if (wish.task == "host" || wish.task == "ally")
                player.InviteIntoRoom();
            else if (wish.task == "guest")
                player.FollowInvitation();
            else if (wish.task == "taught")
                player.BeginToLearn();
            else
                player.PlayAlone();
        } catch (const std::exception& fault) {
            ADD_FAILURE() << wish.nickname << ": " << fault.what();
        }
        ZKBuildOptionDefine::useTutorial = false;
    }
    static bool IsPlayer() {
        // Without orders this is the parent, which goes on to start the players. A child plays its
        // journey here, and its test must return at once, or it would start players of its own.
        if (!OrdersOfThis()) return false;
        std::istringstream orders(OrdersOfThis());
        Traveller::Wish wish;
        // The same five words in the same order as Start writes them. They are split at white
        // space, so neither a path nor a name may contain any.
        orders >> wish.folder >> wish.nickname >> wish.server >> wish.web >> wish.task;
        Travel(wish);
        return true;
    }
    Traveller::Wish Make(const std::string& nickname, const std::string& task) const {
        return {FolderOf(nickname), nickname, folder.path / "server", web, task};
    }
    std::unique_ptr<Process> Start(const std::string& nickname, const std::string& task) const {
        const Traveller::Wish wish = Make(nickname, task);
        return StartPlayer(nickname, engine::Format("{0} {1} {2} {3} {4}", wish.folder, wish.nickname, wish.server,
                                                    wish.web, wish.task));
    }
};

/// Who sees the end a moment later than the other is hundreds of quick turns behind, and then the referee is asked.
struct SteadyRoadTest : RoadTest {
    SteadyRoadTest() : RoadTest(50) {}
};

}  // namespace

TEST_F(RoadTest, LeadsFromTheTitleThroughAMatchAndBack) {
    Travel(Make("Anna", "new"));
    // Same name and so the same folder: the second journey gets by without signing up only if the
    // first one left its sign-in there. After a failure it would tell nothing new.
    if (!HasFailure()) Travel(Make("Anna", "known"));
}

TEST_F(RoadTest, ANewPlayerIsTaughtFromTheTitleOn) {
    Travel(Make("Emma", "taught"));
}

TEST_F(RoadTest, TwoPlayersMeetInTheQuickMatch) {
    if (IsPlayer()) return;
    // Both run before the first Wait, because neither can get far without the other.
    const auto anna = Start("Anna", "online"), berta = Start("Berta", "online");
    EXPECT_EQ(anna->Wait(), 0) << LogOf("Anna");
    EXPECT_EQ(berta->Wait(), 0) << LogOf("Berta");
}

TEST_F(SteadyRoadTest, ALostLineLeadsBackIntoTheMatch) {
    if (IsPlayer()) return;
    const auto anna = Start("Anna", "waits"), berta = Start("Berta", "lost");
    EXPECT_EQ(anna->Wait(), 0) << LogOf("Anna");
    EXPECT_EQ(berta->Wait(), 0) << LogOf("Berta");
    const auto first = Checksums::Of(folder.path / "Anna"), second = Checksums::Of(folder.path / "Berta");
    // The line broke soon after turn 50, so more than 300 sums can only come from turns after the
    // return. She gives up from turn 310 on, which leaves enough of them.
    EXPECT_GT(second.size(), 300u);
    for (const auto& [turn, sum] : second)
        ASSERT_TRUE(!first.contains(turn) || first.at(turn) == sum) << turn;
}

TEST_F(RoadTest, AFriendFollowsACallIntoTheRoom) {
    if (IsPlayer()) return;
    const auto clara = Start("Clara", "host"), dora = Start("Dora", "guest");
    EXPECT_EQ(clara->Wait(), 0) << LogOf("Clara");
    EXPECT_EQ(dora->Wait(), 0) << LogOf("Dora");
}

TEST_F(RoadTest, TwoFriendsPlayTogetherAgainstTheComputer) {
    if (IsPlayer()) return;
    const auto clara = Start("Clara", "ally"), dora = Start("Dora", "guest");
    EXPECT_EQ(clara->Wait(), 0) << LogOf("Clara");
    EXPECT_EQ(dora->Wait(), 0) << LogOf("Dora");
    const auto first = Checksums::Of(folder.path / "Clara"), second = Checksums::Of(folder.path / "Dora");
    // Two empty lists would be equal as well, so there must be a battle of some length.
    EXPECT_GT(first.size(), 50u);
    // Nobody lost the line here, so the turns themselves must match and not only the sums of those
    // in common.
    EXPECT_EQ(first, second);
}
