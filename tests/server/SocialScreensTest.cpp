/*
 * Plays the real game headless against a server on this machine, pressing the buttons of the
 * lobby's screens and running frames until the answers show. PlayerAtHome signs a player in, waits
 * for the lobby and offers the steps that the tests are made of. The game keeps its state in
 * singletons, so a process holds one player: for the test with two, Anna plays in a second process
 * and Berta in this one. They wait for each other through what their own games show, so PlayAnna
 * and PlayBerta must be changed together.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <functional>
#include <thread>

#include "Grown.h"
#include "OwnServer.h"
#include "RegisterRooms.h"
#include "account/FriendInfo.h"
#include "account/MyInfo.h"
#include "account/states/EventStates.h"
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/draw/Shot.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "lobby/LobbyManager.h"
#include "lobby/MatchRoom.h"
#include "lobby/UILobbyCommonRewardPopup.h"
#include "lobby/social/UILobbyChattingPopup.h"
#include "lobby/social/UILobbyCouponPopup.h"
#include "lobby/social/UILobbyPostPopup.h"
#include "lobby/social/UILobbyRankingPopup.h"
#include "lobby/social/UILobbyUserInfoPopup.h"
#include "match/TrialMatch.h"
#include "net/HomeServer.h"
#include "net/NetworkManager.h"
#include "net/WebServerRequest.h"
#include "support/LayoutFaults.h"
#include "support/OtherProcess.h"
#include "ui/MessageBox.h"

namespace {

constexpr const char *Port = "FRIENDS_SERVER", *Folder = "FRIENDS_FOLDER";  // tell the other player's process

/// A player with a game of his own, from the sign-in on.
struct PlayerAtHome {
    PlayerAtHome(const std::string& nickname, int port) : app({.headless = true, .dataFolder = device.path}) {
        RegisterRooms();
        TrialMatch().PrepareAccount();
        ZKBuildOptionDefine::Config();
        const std::string address = "127.0.0.1:" + engine::ToText(port);
        ZKGlobalData::SetWebServer(address);
        EXPECT_TRUE(HomeServer::Meet(address));
        MyInfo::Singleton()->loginPlatform = "guest";
        // No lobby runs yet to collect answers, so each request is followed by Answer, which does
        // it by hand before the next one goes out.
        web.Version(), Answer();
        web.Login(), Answer();
        web.Nickname(nickname), Answer();
        // Needs the nickname, so it comes after Nickname has been answered. Anna's process is told
        // the folder of Berta's server; without the variable it is this process's own.
        GrowUp(std::getenv(Folder) ? std::getenv(Folder) : OwnServerFolder(), nickname);
        web.UserInfo(), Answer();
        engine::LoadScene("Lobby2020");
        Until("a lobby", [] { return LobbyManager::GetChattingPopup() && LobbyManager::Singleton()->curPanel; });
    }

    // Runs frames until happens() is true, which is asked before each frame and may itself press
    // something. 30,000 rounds with a sleep of 1 ms last at least 30 seconds, in which the game
    // lives through 1500 of its own. Then it throws, which ends the test instead of letting it
    // hang.
    void Until(const char* what, const std::function<bool()>& happens) {
        constexpr int patience = 30'000;
        for (int i = 0; i < patience; ++i) {
            if (happens()) return;
            app.Frame(0.05f);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        throw std::runtime_error(std::string("in vain: ") + what);
    }
    void Look(const std::string& name) {
        // Half a second of game time for the screen to settle.
        app.Run(10, 0.05f);
        EXPECT_EQ(LayoutFaults(LobbyManager::Singleton()->object), "") << name;
        if (const char* folder = std::getenv("SHOTS"))
            engine::Shot(std::string(folder) + "/" + name + ".png", 1280, 720);
    }
    void Answer() {
        Until("an answer", [this] { return web.isResponse() > 0; });
        web.ReceivePacket();
    }

    static engine::Object* Part(const std::string& path) {
        return LobbyManager::Singleton()->object->Find("Chatting/Side/Slider/Frame/" + path);
    }
    /// The first player of the friends' list that has this number.
    void SeeInList(int tab) {
        LobbyManager::GetChattingPopup()->OnClickFriend();
        Part("Friends/Tab" + engine::ToText(tab))->Get<engine::Toggle>()->Set(true);
        Until("somebody in the list", [this, tab] {
            const engine::Object* row = Part("Friends/View/List")->Child(0);
            if (row && row->Visible()) return true;
            // The other process may not have given Berta her name yet, so the search is repeated,
            // but not while a request is still under way.
            if (tab == 4 && web.requestList.empty()) Find("Berta");
            return false;
        });
    }
    static void Find(const std::string& name) {
        Part("Friends/Find/Input")->Get<engine::InputField>()->Set(name);
        LobbyManager::GetChattingPopup()->OnClickFind();
    }
    // Needs a first row, so SeeInList has to come before it.
    static void PressRow(const char* button) {
        Part("Friends/View/List")->Child(0)->Find(button)->Get<engine::Button>()->OnClick({});
    }
    void Say(const std::string& text) {
        LobbyManager::GetChattingPopup()->OnClickChatting();
        // An empty field is the sign that the line was taken. As long as it isn't, the text is set
        // and sent again.
        Until("a way to say it", [&] {
            auto* input = Part("Chat/Input")->Get<engine::InputField>();
            input->Set(text);
            LobbyManager::GetChattingPopup()->OnClickSend();
            return input->Text().empty();
        });
    }
    void Hear(const std::string& text) {
        LobbyManager::GetChattingPopup()->OnClickChatting();
        // Searches the whole text of the chat, so a line that came before the call is found too.
        Until(text.c_str(),
              [&] { return Part("Chat/View/List/Text")->Get<engine::Label>()->text.find(text) != std::string::npos; });
    }
    void Befriend() {
        Until("a friend", [] { return !MyInfo::Singleton()->Friends->friendlist.empty(); });
    }
    void MeetInRoom() {
        Until("two in the room", [] {
            // The scene's MatchRoom and the room's data may not be there at the same moment, so
            // both are checked before the users are counted.
            return MatchRoom::Singleton() && GameInfo::Singleton()->room &&
                   GameInfo::Singleton()->room->userCount() == 2;
        });
    }

    // app is constructed with this folder's path and web is taken from network, so the order of
    // these members matters.
    const TemporaryFolder device;
    engine::App app;
    NetworkManager& network = *NetworkManager::Singleton();
    WebServerRequest& web = *network.webServer;
};

void PlayAnna() {
    PlayerAtHome anna("Anna", std::atoi(std::getenv(Port)));
    anna.SeeInList(4);
    PlayerAtHome::PressRow("Action");
    anna.Until("his profile", [&] { return anna.web.requestList.empty(); });
    LobbyManager::GetUserInfoPopup()->OnClickFriend();
    LobbyManager::GetUserInfoPopup()->OnClickClose();
    LobbyManager::GetChattingPopup()->OnClickFriend();
    anna.Befriend();
    // Anna speaks first and then listens, Berta the other way round. If both listened first, both
    // would wait in vain.
    anna.Say("Hello Berta");
    anna.Hear("Berta : Hello Anna");

    GameInfo& game = *GameInfo::Singleton();
    game.mode = GameInfo::Mode::RankMatch;
    game.rule = GameInfo::Normal;
    // Berta checks for this map once she is in the room.
    game.map = GameInfo::Bridge;
    game.match = GameInfo::Three;
    game.isCustom = true;
    game.mission = ZKGlobalData::ConvertGameModeToMission();
    anna.network.CreateRoom();
    anna.Until("a room", [] { return MatchRoom::Singleton() != nullptr; });
    anna.web.FriendGameInvite(MyInfo::Singleton()->Friends->friendlist.begin()->first);
    anna.MeetInRoom();
    // Keeps the room alive until Berta has seen it and disconnected, which brings the count from
    // two back to one.
    anna.Until("his leaving", [&] { return game.room->userCount() == 1; });
}

void PlayBerta() {
    PlayerAtHome berta("Berta", OwnServer());
    // Tab 2 lists who asks for friendship, tab 3 in the second half the friends themselves.
    berta.SeeInList(2);
    PlayerAtHome::PressRow("Accept");
    berta.Befriend();
    berta.Hear("Anna : Hello Berta");
    berta.Say("Hello Anna");
    berta.SeeInList(3);
    PlayerAtHome::PressRow("Action");
    berta.MeetInRoom();
    EXPECT_EQ(GameInfo::Singleton()->map, GameInfo::Bridge);
    berta.network.Disconnect();
}

}  // namespace

/// However often one taps.
TEST(SocialScreensOnline, GiftsOfMailAndCouponsAreTakenOnce) {
    PlayerAtHome player("Carla", OwnServer());
    const MyInfo& me = *MyInfo::Singleton();
    // Waits until no request is under way, so that the checks after it see the outcome.
    const auto rest = [&] { player.Until("peace", [&] { return player.web.requestList.empty(); }); };
    rest();
    UILobbyPostPopup& mail = *LobbyManager::GetPostPopup();
    const auto& mails = PostState::Singleton()->PostList;
    const auto gift = std::ranges::find_if(mails, [](const auto& each) { return each->items[0] != nullptr; });
    // The iterator is dereferenced below, so a mailbox without a gift must end the test here.
    ASSERT_NE(gift, mails.end());
    const size_t count = mails.size();
    mail.Open();
    mail.OnClickPost(*gift);
    // The second tap comes before any frame has run, so the first can't have been answered yet.
    // Still just one mail may go.
    for (int i = 0; i < 2; ++i)
        mail.OnClickAccept();
    rest();
    EXPECT_EQ(mails.size(), count - 1);
    UILobbyPopup* reward = LobbyManager::Singleton()->commonRewardtPopup.Get();
    player.app.Run(60, 0.05f);  // a scroll calls its item first
    EXPECT_TRUE(reward->OnClickBack());
    mail.OnClickClose();
    // An open box would spoil the first round below, which expects none.
    MessageBox::Close();

    UILobbyCouponPopup& coupon = *LobbyManager::GetCouponPopup();
    coupon.Open();
    auto* code = LobbyManager::Singleton()->object->Find("Coupon/Board/Code")->Get<engine::InputField>();
    const int rubies = me.ruby;
    // The first round redeems the code, despite the space before it; the second must bring up a
    // message. Rubies are compared with the number before both rounds, so the check holds in the
    // second as well.
    for (const bool isNew : {true, false}) {
        code->Set(" TeamBattle");
        coupon.SendCoupon();
        rest();
        EXPECT_EQ(MessageBox::Current() == nullptr, isNew);
        EXPECT_GT(me.ruby, rubies);
        coupon.CloseRewardPopup();
    }
    EXPECT_EQ(MessageBox::Current()->descLabel->text, ZKLocalization::getString("CouponNoReceiveDesc321"));

    UILobbyRankingPopup& ranking = *LobbyManager::GetRankingPopup();
    MessageBox::Close();
    ranking.Open();
    rest();
    player.Look("RankingReal");
    auto* best = LobbyManager::Singleton()->object->Find("Ranking/Board/View/List")->Child(0);
    best->Find("View")->Get<engine::Button>()->OnClick({});
    rest();
    player.Look("ProfileReal");
}

TEST(SocialScreensOnline, TwoPlayersBefriendEachOtherChatAndMeetInARoom) {
    const std::vector<std::string> done{"done"};
    // The second process runs this same test, plays Anna and leaves before it could start a
    // process of its own.
    if (OtherProcess::IsThis()) {
        PlayAnna();
        OtherProcess::Leave(done);
        return;
    }
    // Set before Start, for a process gets its environment when it begins.
    setenv(Port, engine::ToText(OwnServer()).c_str(), 1);
    setenv(Folder, OwnServerFolder().c_str(), 1);
    auto anna = OtherProcess::Start();
    PlayBerta();
    // Holds the word that Anna's process leaves after its last step, so it shows that she got to
    // the end.
    EXPECT_EQ(anna.get(), done);
}
