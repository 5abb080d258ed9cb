/*
 * Leads the match room through its life: choosing a champion, inviting friends, searching, the
 * countdown, and leaving for the loading screen or the lobby. The stand fills in the game's
 * settings and the list of members, loads the scene and presses parts by their path, while a stand
 * for the web server supplies the answers. Members and settings live in the GameInfo singleton, so
 * they can be set before the room exists and changed while it is open. Pictures are taken on the
 * way if SHOTS names a folder.
 */
#include "lobby/MatchRoom.h"

#include <cstdlib>
#include <set>

#include "account/ChampInfo.h"
#include "account/FriendInfo.h"
#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Renderer.h"
#include "engine/interface/Widgets.h"
#include "lobby/LobbyStand.h"
#include "lobby/social/UILobbyFriendSlot.h"
#include "support/LayoutFaults.h"
#include "support/Press.h"
#include "support/WebServerStand.h"
#include "ui/MessageBox.h"

namespace {

/// A match room, entered with a game that has been set up.
struct MatchRoomStand : LobbyStand {
    using LobbyStand::LobbyStand;

    // The game has to be set up before the scene is loaded, because the room is built from it. Map
    // and match get fixed values, so a test that wants another match size sets it after this call.
    MatchRoom& EnterRoom(GameInfo::Mode mode, bool isCustom = false) {
        GameInfo& game = *GameInfo::Singleton();
        game.mode = mode;
        game.map = GameInfo::Bridge;
        game.match = GameInfo::Three;
        game.isCustom = isCustom;
        engine::LoadScene("MatchRoom");
        Run(0.1f);
        return *MatchRoom::Singleton();
    }
    void Press(const std::string& path) {
        EXPECT_TRUE(PressPart(Part(path))) << path;
        Run(0.1f);
    }
    /// Members of an online room by their slots; the player is "Me".
    void Fill(std::initializer_list<std::pair<int, const char*>> members) {
        RoomInfo& room = *GameInfo::Singleton()->room;
        // Starts from empty places, so whoever isn't named in this call has left.
        room.userList.assign(RoomInfo::Slots, nullptr);
        uint32_t usn = 1000;
        for (const auto& [slot, name] : members)
            room.userList[static_cast<size_t>(slot)] =
                name == std::string("Me") ? MyInfo::Singleton()->user : std::make_shared<UserInfo>(++usn, name);
        // Without a room yet, only the list is filled, and the room finds it when it is entered.
        if (MatchRoom* screen = MatchRoom::Singleton()) screen->Refresh(), Run(0.1f);
    }
    engine::Object* Part(const std::string& path) { return MatchRoom::Singleton()->object->Find("Room/" + path); }
    void Look(const std::string& name) {
        const std::string place = name + "-" + ZKLocalization::LocaleCode();
        const char* folder = std::getenv("SHOTS");
        // The window is left 960 wide afterwards, and what a test presses next is pressed in that
        // shape.
        for (const int width : {1280, 960}) {
            app.SetSize(width, 720);
            Run(0.1f);
            EXPECT_EQ(LayoutFaults(MatchRoom::Singleton()->object), "") << place << width;
            if (folder)
                engine::Shot(std::string(folder) + "/" + place + "-" + std::to_string(width) + ".png", width, 720);
        }
    }
};

}  // namespace

TEST(MatchRoom, LooksWellInAllLanguages) {
    std::string missing;
    for (int language = ZKLocalization::Korean; language <= ZKLocalization::Japanease; ++language) {
        MatchRoomStand stand(static_cast<ZKLocalization::Locale>(language));
        // Each language has its own stand, and the hook is taken off before that stand goes, since
        // it refers to a local text.
        engine::Log::SetHook([&missing](const engine::LogEntry& entry) {
            if (entry.level <= engine::LogLevel::Warning) missing += entry.text + "\n";
        });
        stand.EnterRoom(GameInfo::Mode::NormalMatch);
        stand.Look("RoomSolo");
        stand.Press("Champions/List/4");
        stand.Look("RoomSoloAbsent");  // he isn't his
        stand.Press("Champions/List/2");
        stand.Look("RoomSoloChosen");
        stand.Press("Info/Skill1");
        stand.Run(0.2f);
        stand.Look("RoomSkills");
        // With the view of the skills open, going back closes just that view; the room has to
        // survive it.
        MatchRoom::Singleton()->OnClickBack();
        EXPECT_TRUE(MatchRoom::Singleton()) << "closes the view only";
        engine::Log::SetHook({});
    }
    EXPECT_EQ(missing, "");
}

/// Alone against the computer: from the choice of a champion to the loading screen, once the server agrees.
TEST(MatchRoom, LeadsIntoAMatchAgainstTheComputer) {
    MatchRoomStand stand;
    WebServerStand server;
    MatchRoom& room = stand.EnterRoom(GameInfo::Mode::NormalMatch);
    const GameInfo& game = *GameInfo::Singleton();
    // A set drops duplicates, so a size of 3 means three different opponents.
    EXPECT_EQ(std::set<uint32_t>(game.enemy.begin(), game.enemy.begin() + 3).size(), 3u);

    // Neither this press nor the choice of a champion that isn't owned may reach the server; the
    // empty list of requests below shows both.
    stand.Press("Ready");  // without a champion
    stand.Press("Champions/List/21");
    ASSERT_EQ(MyInfo::Singleton()->getChamp(21)->grade, 0);
    EXPECT_EQ(game.champs[0], 0u);  // not his
    EXPECT_TRUE(server.web.requestList.empty());

    // Keeps its own hold on the request, then marks it as answered and gives the room two frames
    // to react. A request must be waiting.
    const auto answer = [&](const char* text) {
        const auto packet = server.web.requestList.front();
        packet->response = *engine::Json::Parse(text);
        packet->state = 1;
        stand.Run(0.1f);
    };
    stand.Press("Champions/List/2");
    stand.Press("Ready");
    // The player chose only the first champion. The other two places are filled without him, and
    // without a champion twice.
    EXPECT_EQ(std::set<uint32_t>(game.champs.begin(), game.champs.begin() + 3).size(), 3u);
    EXPECT_TRUE(MessageBox::IsLock());
    // A refusal must leave the room usable: the lock ends, a message says why, and the choice of
    // champions goes on.
    answer(R"({"code": 321})");
    EXPECT_FALSE(MessageBox::IsLock());
    EXPECT_TRUE(MessageBox::Close());  // says why
    EXPECT_EQ(room.state, MatchRoom::State::ChampSelect);

    stand.Run(0.3f);
    stand.Press("Ready");
    answer(R"({"code": 600})");
    EXPECT_EQ(MessageBox::Current()->descLabel->text, ZKLocalization::getString("login38")) << "nothing covers it";
    // Closing the box would run this callback and leave the room. It is removed, and the state is
    // set back by hand, so that the same room can go on to the last answer.
    MessageBox::Current()->callBack = nullptr;  // leads to the title
    MessageBox::Close();
    room.state = MatchRoom::State::ChampSelect;
    room.Refresh();
    stand.Run(0.3f);
    stand.Press("Ready");
    answer(R"({"code": 200, "gameid": "7"})");
    EXPECT_EQ(engine::Scene::Current()->name, "Loading");
    EXPECT_FALSE(MatchRoom::Singleton());
}

TEST(MatchRoom, IsArrangedByItsOwner) {
    MatchRoomStand stand;
    WebServerStand server;
    stand.Fill({{0, "Me"}});
    const auto befriend = [](uint32_t usn, int level, const char* name) {
        auto one = std::make_shared<Friend>();
        one->usn = usn, one->level = level, one->nickname = name, one->server = MyInfo::Singleton()->gameServer;
        // A friend's bundle is a number while the build option is a text, hence the conversion.
        // Server and bundle match the player's own, so they don't keep anyone out of the list of
        // friends.
        one->bundle = engine::IntOr(ZKBuildOptionDefine::bundle);
        MyInfo::Singleton()->Friends->friendlist[usn] = one;
    };
    // Level 9 is too low to be invited, so two of the three appear below. The wide name tries the
    // room for text, and "[b]" tries whether a name is taken for markup.
    befriend(7, 9, "TooYoung");
    befriend(8, 60, "WWWWWWWWWWWWWWWW");
    befriend(9, 12, "[b]Ann");
    MatchRoom& room = stand.EnterRoom(GameInfo::Mode::RankMatch, true);
    const auto* ready = stand.Part("Ready")->Get<engine::Button>();
    EXPECT_FALSE(ready->usable);
    EXPECT_EQ(stand.Part("Help/Label")->Get<engine::Label>()->text, ZKLocalization::getString("room_alone"));
    stand.Look("RoomAlone");

    // 5 differs from the friends' numbers, 7 to 10, and from those that Fill gives out, so nobody
    // is mistaken for the player.
    MyInfo::Singleton()->user->usn = 5;
    const auto* title = stand.Part("Title")->Get<engine::Label>();
    // Slot 0 belongs to the owner. With Robin there the player is a guest; with the player back in
    // it the title changes and the match can be started.
    stand.Fill({{0, "Robin"}, {1, "Me"}});
    EXPECT_EQ(title->text, ZKLocalization::getString("room_guest"));
    stand.Fill({{0, "Me"}, {1, "Robin"}, {2, "[FF0000]Ann"}});
    EXPECT_EQ(title->text, ZKLocalization::getString("room_title"));
    EXPECT_TRUE(ready->usable);
    EXPECT_FALSE(stand.Part("Help")->Visible());
    EXPECT_TRUE(stand.Part("Rule")->Visible());
    for (int i = 0; i < 12; ++i)
        room.UpdateChat(i % 3, "Shall we begin? [b]I take the upper lane, and you the lower one, as the last time.");
    // Slot 4 is empty, so this line must be dropped: twelve lines and the one about the arrival
    // make 13.
    room.UpdateChat(4, "nobody says this");
    EXPECT_EQ(stand.Part("Chat/Scroll/Lines")->ChildCount(), 13);  // with the line that he is here
    stand.Run(1);
    stand.Press("Rule");
    stand.Look("RoomCustom");
    stand.Press("Slot1/Move");
    stand.Look("RoomMove");
    // Ends the moving of a member and stays in the room.
    room.OnClickBack();
    EXPECT_EQ(room.moveUser, 0);
    stand.Press("Invite");
    engine::Object* friends = stand.Part("Friends/View/List");
    ASSERT_EQ(friends->ChildCount(), 2);
    // The server's list has friend 10, whom the account didn't know when the room was made, so the
    // two entries become three.
    engine::Json list = engine::Json::List();
    for (const auto& [usn, level, name] : {std::tuple{8, 60, "WWWWWWWWWWWWWWWW"}, {9, 12, "[b]Ann"}, {10, 70, "Late"}})
        list.Add(engine::Json::Object({{"usn", usn},
                                       {"iconid", 1},
                                       {"lv", level},
                                       {"nickname", name},
                                       {"sgp", MyInfo::Singleton()->gameServer},
                                       {"bundle", ZKBuildOptionDefine::bundle}}));
    ASSERT_EQ(server.web.requestList.size(), 1u);
    server.Give(engine::Json::Object({{"code", 200}, {"friends", std::move(list)}}));
    stand.Run(0.1f);
    EXPECT_EQ(friends->ChildCount(), 3) << "somebody has become a friend since the room was made";
    const size_t before = server.web.requestList.size();
    // The second press falls into a call that is still open and must not send another. The number
    // 9 sent to the server shows that the first entry is Ann.
    for (int i = 0; i < 2; ++i)
        stand.Press("Friends/View/List/" + friends->Child(0)->name + "/Action");
    EXPECT_EQ(server.web.requestList.size(), before + 1) << "one call is enough";
    EXPECT_EQ(server.Sent()["fusn"].Text(), "9");
    const auto* lines = stand.Part("Chat/Scroll/Lines");
    // Counted before the server reports the refusal. Two rounds with the same declined number may
    // add only one line.
    const int told = lines->ChildCount();
    for (int i = 0; i < 2; ++i) {
        stand.Run(5);
        while (!server.web.requestList.empty())
            server.Answer(R"({"code":200,"declined":[9]})");
    }
    EXPECT_EQ(lines->ChildCount(), told + 1) << "he can't come, and that is said once";
    stand.Look("RoomInvite");
    const engine::Button* again = friends->Child(0)->Get<UILobbyFriendSlot>()->rightButton;
    stand.Fill({{0, "Me"}, {1, "Robin"}});
    // Changed without a Refresh, unlike in Fill: the room has to notice by itself, in its next
    // frames, that the called friend has come, and later that he has gone.
    GameInfo::Singleton()->room->userList[2] = std::make_shared<UserInfo>(9, "Ann");
    stand.Run(0.1f);
    EXPECT_FALSE(again->usable) << "he is here";
    GameInfo::Singleton()->room->userList[2] = nullptr;
    stand.Run(0.1f);
    EXPECT_TRUE(again->usable) << "he has left";
    stand.Press("Friends/View/List/" + friends->Child(0)->name + "/Action");
    // Moves the clock instead of running thousands of frames. After 179 seconds the call still
    // holds the button, and 2 seconds later it has run out.
    engine::Clock::SetTickTime(engine::Clock::TickTime() + 179);
    stand.Run(0.1f);
    EXPECT_FALSE(again->usable);
    engine::Clock::SetTickTime(engine::Clock::TickTime() + 2);
    stand.Run(0.1f);
    EXPECT_TRUE(again->usable) << "the call is over";
    // Empties the list, so that the answer 400 below goes to the new call and not to an older
    // request.
    while (!server.web.requestList.empty())
        server.Answer(R"({"code":200})");
    // Taken before the press, so the two lines expected below are all that the call and its
    // failure write together.
    const int written = lines->ChildCount();
    stand.Press("Friends/View/List/" + friends->Child(0)->name + "/Action");
    server.Answer(R"({"code":400})");
    stand.Run(0.1f);
    EXPECT_TRUE(again->usable) << "nobody has called him";
    EXPECT_EQ(lines->ChildCount(), written + 2) << "and the owner hears of it";

    room.Matching(true);
    stand.Run(0.1f);
    stand.Look("RoomMatching");
    EXPECT_TRUE(ready->usable);  // to stop
    room.Matching(false);

    // From here on Ready is closed to the owner. After about 31 seconds without a choice a
    // champion is picked for him, and ten seconds later the room gives up and tells him to leave.
    room.Countdown();
    stand.Run(0.1f);
    EXPECT_FALSE(ready->usable);
    stand.Look("RoomCountdown");
    stand.Run(31);  // a champion is picked for him
    EXPECT_NE(room.selectChamp, 0u);
    stand.Run(10);
    EXPECT_EQ(room.state, MatchRoom::State::Exit);
    EXPECT_TRUE(MessageBox::Current());  // says that he has to leave
}

TEST(MatchRoom, LetsItsOwnerGoWhenEveryLineIsLost) {
    MatchRoomStand stand;
    WebServerStand server;
    ZKGlobalData::Singleton()->isStartedFromIntro = true;  // there is a lobby
    stand.Fill({{0, "Me"}});
    stand.EnterRoom(GameInfo::Mode::RankMatch, true);
    // Both ways out are cut: the game server by this event, the web server by a request that has
    // failed and has used up its tries.
    NetworkManager::Singleton()->setEvent(NetworkManager::GS_Event::Disconnect);
    server.web.FriendList();
    server.web.requestList.front()->retry = 100;  // the client's own tries are over
    server.web.requestList.front()->state = -1;
    stand.Run(0.2f);
    EXPECT_EQ(MessageBox::Current()->descLabel->text, ZKLocalization::getString("Match15"));
    EXPECT_TRUE(PressPart(MessageBox::Current()->button2->object));
    stand.Run(0.3f);
    EXPECT_EQ(engine::Scene::Current()->name, "Lobby2020");
    EXPECT_EQ(MessageBox::Current()->descLabel->text, ZKLocalization::getString("msg11")) << "the next question";

    // Drops the failed request and the open question, so that the second visit starts without
    // them.
    server.web.requestList.clear();
    MessageBox::Close();
    stand.EnterRoom(GameInfo::Mode::RankMatch, true);
    stand.Press("Exit");
    // Confirms the question about leaving. The lobby has to appear although no request is
    // answered.
    EXPECT_TRUE(PressPart(MessageBox::Current()->button2->object));
    stand.Run(0.3f);
    EXPECT_EQ(engine::Scene::Current()->name, "Lobby2020") << "no server has to agree";
}

/// Friends see who plays with them and against them, and nobody else's place.
TEST(MatchRoom, ShowsAPlaceForEachWhoPlays) {
    // In places a "#" is a slot that is shown during the countdown and a "." one that is hidden,
    // from slot 0 on. The friend sits in slot 2 in the first case and in slot 1 in the second.
    const struct {
        GameInfo::Mode mode;
        GameInfo::Match match;
        int friendsPlace;
        const char* places;
    } cases[] = {{GameInfo::Mode::PvE, GameInfo::Two, 2, "####.."},
                 {GameInfo::Mode::Custom, GameInfo::Three, 1, "##...."}};
    for (const auto& [mode, match, friendsPlace, places] : cases) {
        MatchRoomStand stand;
        // Done before the room is entered, so the friend is there from its first frame.
        stand.Fill({{0, "Me"}, {friendsPlace, "Robin"}});
        MatchRoom& room = stand.EnterRoom(mode, true);
        const std::string name = mode == GameInfo::Mode::PvE ? "RoomTogether" : "RoomDuel";
        room.HasLeft("Ann");
        EXPECT_EQ(stand.Part("Chat/Scroll/Lines")->ChildCount(), 2);
        stand.Look(name);
        // In the PvE case this and the next call add one line together, in the Custom case two.
        room.Matching(true);
        room.HasLeft("Bo");
        EXPECT_EQ(stand.Part("Chat/Scroll/Lines")->ChildCount(), mode == GameInfo::Mode::PvE ? 3 : 4);
        stand.Look(name + "Search");

        // Replaces the match size that EnterRoom has set, and must be in place before the
        // countdown arranges the slots.
        GameInfo::Singleton()->match = match;
        GameInfo::Singleton()->enemy = {5, 6};
        room.Countdown();
        stand.Run(0.1f);
        // Collected into one text, so that a failure shows the whole row of slots at once.
        std::string shown;
        for (int slot = 0; slot < RoomInfo::Slots; ++slot)
            shown += stand.Part("Slot" + engine::ToText(slot))->Visible() ? "#" : ".";
        EXPECT_EQ(shown, places);
        EXPECT_EQ(stand.Part("Slot" + engine::ToText(friendsPlace) + "/Name")->Get<engine::Label>()->text, "Robin");
        stand.Look(name + "Choice");
    }
}
