/*
 * Drives the social screens of the lobby against a scripted web server: chat, friends, calls to a
 * match, profiles, rankings, mail, settings and coupons. Each test builds a SocialStand, which
 * enters the lobby, and then takes turns between pressing something and Answer, which empties the
 * queue of waiting requests with the JSON given for each command. Between a press and its answer a
 * test can look at requestList or Sent() to see what was asked, or that nothing was. The tests
 * also read and write singletons such as MyInfo, GameInfo and NetworkManager directly, so the
 * order of their steps matters: a state is set before the screen that shows it is opened or
 * refreshed.
 */
#include <cstdlib>
#include <map>

#include "account/AdmobManager.h"
#include "account/ChampInfo.h"
#include "account/FriendInfo.h"
#include "account/MyInfo.h"
#include "account/states/SocialStates.h"
#include "data/GameInfo.h"
#include "data/ServerValues.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/system/Services.h"
#include "engine/system/Settings.h"
#include "lobby/LobbyStand.h"
#include "lobby/UILobbyCommonRewardPopup.h"
#include "lobby/social/UILobbyChattingPopup.h"
#include "lobby/social/UILobbyCouponPopup.h"
#include "lobby/social/UILobbyFriendSlot.h"
#include "lobby/social/UILobbyPostPopup.h"
#include "lobby/social/UILobbyRankingPopup.h"
#include "lobby/social/UILobbySettingPopup.h"
#include "lobby/social/UILobbyUserIconPopup.h"
#include "lobby/social/UILobbyUserInfoPopup.h"
#include "net/GameServerRequest.h"
#include "support/AccountObjects.h"
#include "support/LayoutFaults.h"
#include "support/LoopbackServer.h"
#include "support/Press.h"
#include "support/WebServerStand.h"
#include "ui/MessageBox.h"
#include "ui/UILobbyInfoMsg.h"

using engine::ToText;
using Web = WebServerRequest;

namespace {

/// The lobby with a server that says what the test wants; 200 to everything else.
struct SocialStand : LobbyStand {
    // The members are built before this body runs, so the lobby has been entered already and the
    // player gets his number just before the requests from entering are answered. Chat lines with
    // usn 1234 are his own for that reason.
    SocialStand() : LobbyStand(Language()) {
        MyInfo::Singleton()->user->usn = 1234;
        Answer();
    }
    // Static because its result goes to the base constructor, before there are any members of the
    // stand.
    static ZKLocalization::Locale Language() {  // LOCALE=1 to 5, for looking at it
        const char* locale = std::getenv("LOCALE");
        return locale ? static_cast<ZKLocalization::Locale>(std::atoi(locale)) : ZKLocalization::English;
    }

    // Works from the front until the queue is empty, so requests that an answer sets off are
    // answered as well, from the same map. The frame after each answer has to take the packet off
    // the queue; otherwise the loop would meet it again and count it twice.
    void Answer(const std::map<int, std::string>& answers = {}) {
        while (!server.web.requestList.empty()) {
            const auto packet = server.web.requestList.front();
            const auto found = answers.find(packet->command);
            asked.push_back(packet->command);
            // A command that the test doesn't name gets a bare 200 without further fields, so the
            // screens also have to cope with answers that hold nothing.
            packet->response = *engine::Json::Parse(found == answers.end() ? R"({"code":200})" : found->second);
            packet->state = 1;
            app.Frame(0.02f);
        }
        Run(0.1f);
    }
    /// The next list of those who call the player, and of those who want to be his friends.
    void Hear(const std::string& calls, const std::string& friends = "") {
        // Puts the clock forward so that the next request for the list falls due without running
        // all the frames between. The first Run lets it be sent, the last one lets the notice
        // react to the answer.
        engine::Clock::SetTickTime(engine::Clock::TickTime() + 8.5f);
        Run(0.1f);
        Answer({{Web::game_invite_list, R"({"code":200,"invite":[)" + calls + R"(],"friends":[)" + friends + "]}"}});
        Run(0.3f);
    }
    /// How often that has been asked since the last time.
    int Asked(Web::Code command) { return static_cast<int>(std::erase(asked, command)); }

    // Paths start at the lobby's object. What hangs beside it, such as the open list of a Choice,
    // has to be sought from Root() instead.
    engine::Object* Part(const std::string& path) {
        engine::Object* part = lobby.object->Find(path);
        EXPECT_TRUE(part) << path;
        return part;
    }
    std::string Text(const std::string& path) { return Part(path)->Get<engine::Label>()->text; }
    void Press(const std::string& path) {
        EXPECT_TRUE(PressPart(Part(path))) << path;
        Run(0.1f);
    }
    // Takes the same steps as Press; the friends test uses it for its tabs.
    void Switch(const std::string& path) {
        EXPECT_TRUE(PressPart(Part(path))) << path;
        Run(0.1f);
    }
    void Type(const std::string& path, const std::string& text) { Part(path)->Get<engine::InputField>()->Set(text); }
    // Checks the layout in a wide and a narrow window, and writes pictures if SHOTS names a
    // folder. The window stays 960 wide afterwards, so whatever follows a Look runs at the narrow
    // size unless the test sets another.
    void Look(const std::string& name) {
        Run(0.5f);
        const char* folder = std::getenv("SHOTS");
        for (const int width : {1280, 960}) {
            app.SetSize(width, 720);
            Run(0.1f);
            EXPECT_EQ(LayoutFaults(lobby.object), "") << name << width;
            if (folder)
                engine::Shot(std::string(folder) + "/" + name + "-" + ZKLocalization::LocaleCode() + "-" +
                                 ToText(width) + ".png",
                             width, 720);
        }
    }

    // The order of these members counts: the server exists before Enter() runs, and the list of
    // asked commands is built last, so it may be filled from the constructor's body on.
    WebServerStand server;
    LobbyManager& lobby = Enter();
    std::vector<int> asked;
};

// One message as the server would send it. It goes through the JSON writer so that a line break in
// the text is escaped and the answer can be parsed.
std::string Line(int idx, int usn, const std::string& name, const std::string& text) {
    return engine::Json::Object({{"idx", idx}, {"usn", usn}, {"nickname", name}, {"msg", text}}).Write();
}
std::string Lines(const std::string& lines) {
    return R"({"code":200,"msgs":[)" + lines + "]}";
}

}  // namespace

// Chat ---------------------------------------------------------------------------------------------------------------

TEST(SocialScreens, ChatShowsWhatIsNewAndNothingThatPretendsToBeTheGame) {
    SocialStand stand;
    UILobbyChattingPopup& chat = *LobbyManager::GetChattingPopup();
    const std::string list = "Chatting/Side/Slider/Frame/Chat/";
    // A reference to the label's own text, so every later check sees what is shown at that moment.
    // The copy taken further down keeps the earlier state to compare with.
    const std::string& text = stand.Part(list + "View/List/Text")->Get<engine::Label>()->text;
    // The second number is the last message already known: of the answer below, 10 is left out and
    // 11, 12 and 13 are new.
    chat.SetChannel(7, 10);
    EXPECT_EQ(stand.Text(list + "Channel/Label"), ZKLocalization::getString("ChatWorld") + " 7");
    chat.Open(true);
    stand.asked.clear();
    const std::string before = text;
    stand.Run(0.1f);
    stand.Answer({{Web::chat_list, Lines(Line(10, 5, "Old", "seen") + "," + Line(11, 1234, "You", "Hello") + "," +
                                         Line(12, 5, "[FF0000]Ann", "[b]hi\nthere") + "," +
                                         Line(13, 1, "", "[FFC94D]A champion![-]"))}});
    EXPECT_EQ(text.find("seen"), std::string::npos);
    // The player's own line has another colour than those of the others, and it is his because its
    // usn is 1234, whatever the nickname says.
    EXPECT_TRUE(text.starts_with(before + "\n[FFAE00]You : Hello[-]\n[E2E2E2]")) << text;
    EXPECT_EQ(text.find("[FF0000]"), std::string::npos) << "colours are the game's";
    EXPECT_EQ(text.find("[b]"), std::string::npos);
    // The line from usn 1 has no name and keeps its colour markup, unlike the one that a player
    // has typed.
    EXPECT_TRUE(text.ends_with("\n[FFC94D]A champion![-]"));
    std::string talk;
    // 26 messages from three speakers: i % 3 gives usn 5, 1234 or 2463, so every third line is the
    // player's own. With 60 characters of text and 14 of name each, they come to 1924 before
    // separators and markup, enough to pass 2000 in a single answer.
    for (int i = 14; i < 40; ++i)
        talk += (talk.empty() ? "" : ",") + Line(i, 5 + i % 3 * 1229, "Robin the Bold",
                                                 "We need one more for a match on the bridge. Who comes along?");
    EXPECT_EQ(stand.Asked(Web::chat_list), 1);
    // Long enough for the chat to ask again by itself; the count below shows that it does so once
    // in that time.
    stand.Run(11);
    stand.Answer({{Web::chat_list, Lines(talk)}});
    EXPECT_EQ(stand.Asked(Web::chat_list), 1);
    // The limit of 2000 characters doesn't cut into what has just arrived: the batch stays whole
    // and the older lines make room, which is why the former beginning is gone.
    EXPECT_GT(engine::CharCount(text), 2000) << "all that is new stays";
    EXPECT_NE(text.substr(0, before.size()), before);
    // Twenty small batches with the numbers 40 to 99, handed over without the server. None is long
    // by itself, so the limit holds again at the end.
    for (int i = 40; i < 100; i += 3)
        chat.UpdateChat(*engine::Json::Parse("[" + Line(i, 5, "Ann", "Who is still here?") + "," +
                                             Line(i + 1, 6, "Bo", "I am") + "," + Line(i + 2, 7, "Cy", "Me too") +
                                             "]"));
    EXPECT_LE(engine::CharCount(text), 2000) << "however much is said";
    stand.Look("ChatFull");
    chat.OnClickClose();
    stand.Look("ChatClosed");
}

TEST(SocialScreens, ChatFindsItsWayBackIntoAChannel) {
    SocialStand stand;
    UILobbyChattingPopup& chat = *LobbyManager::GetChattingPopup();
    const std::string view = "Chatting/Side/Slider/Frame/Chat/";
    chat.OnClickChatting();
    // Channel 2 is shown under the name of its language instead of a number, as the label below
    // proves. It is also the channel to which each refused change has to return.
    stand.server.web.chatChannel = 2;
    stand.server.web.ChattingEnter();
    stand.Answer({{Web::chat_enter, R"({"code":200,"idx":3})"}});
    EXPECT_EQ(stand.Text(view + "Channel/Label"), ZKLocalization::getString("ChatWorldENG"));

    // What is typed ends up between 1 and 100: 250 becomes 100, while 0, letters and an empty
    // field become 1.
    const struct {
        const char* typed;
        int channel;
    } cases[] = {{"abc", 1}, {"0", 1}, {"250", 100}, {"", 1}, {"7", 7}};
    for (const auto& each : cases) {
        // The first click opens the field for the number and the second one sends what has been
        // typed, so the text has to be set between them.
        chat.OnClickChannel();
        stand.Type(view + "Number", each.typed);
        chat.OnClickChannel();
        // The new channel is taken over at once, before the server has agreed. That is why a
        // refusal has to put the old one back.
        EXPECT_EQ(stand.server.web.chatChannel, each.channel) << each.typed;
        EXPECT_EQ(stand.server.web.requestList.size(), 1u);
        chat.OnClickSend();
        // The change itself is refused but entering works, so the chat can get back into channel
        // 2.
        stand.Answer({{Web::user_channel_change, R"({"code":400})"}, {Web::chat_enter, R"({"code":200,"idx":3})"}});
        MessageBox::Close();
        EXPECT_EQ(stand.server.web.chatChannel, 2) << "refused";
    }
    // Called for its side effect: the entries of the rounds above must not count towards the two
    // expected below.
    stand.Asked(Web::chat_enter);
    // The field still holds the 7 of the last case. This time the change is allowed and entering
    // fails, which shows no box and is tried again some seconds later.
    chat.OnClickChannel();
    chat.OnClickChannel();
    stand.Answer({{Web::chat_enter, R"({"code":400})"}});
    EXPECT_FALSE(MessageBox::Current());
    stand.Run(11);
    stand.Answer({{Web::chat_enter, R"({"code":200,"idx":3})"}});
    EXPECT_EQ(stand.Asked(Web::chat_enter), 2) << "tried again";
    EXPECT_EQ(stand.Text(view + "Channel/Label"), ZKLocalization::getString("ChatWorld") + " 7");

    // Typed into the chat, this opens the coupon window.
    stand.Type(view + "Input", "#coupon");
    chat.OnClickSend();
    stand.Run(0.1f);
    EXPECT_TRUE(LobbyManager::GetCouponPopup()->IsOpen());
    LobbyManager::GetCouponPopup()->OnClickClose();
    stand.Type(view + "Input", "Hello");
    chat.OnClickSend();
    stand.Answer({{Web::chat_msg, R"({"code":400})"}});
    EXPECT_TRUE(stand.Text(view + "View/List/Text").ends_with(ZKLocalization::getString("refused")));
    // One day from now, so the block is in force while the next message is sent.
    MyInfo::Singleton()->chatBlock = engine::Date::Now() + engine::TimeSpan::Of(1, 0, 0, 0);
    stand.Type(view + "Input", "Hello");
    chat.OnClickSend();
    EXPECT_TRUE(stand.server.web.requestList.empty()) << "blocked";
}

TEST(SocialScreens, OnlyWhoIsLookedAtAsksForNewsAndNobodyTwice) {
    SocialStand stand;
    UILobbyChattingPopup& chat = *LobbyManager::GetChattingPopup();
    chat.SetChannel(0, 1);
    chat.OnClickFriend();
    // Much longer than the chat waits between two requests. Since nothing is answered, a request
    // that is repeated while the first one still waits would show up twice in the queue.
    stand.Run(40);  // nobody answers
    std::map<int, int> waiting;
    for (const auto& packet : stand.server.web.requestList)
        EXPECT_EQ(++waiting[packet->command], 1) << Web::NameOf(Web::Code(packet->command));
    EXPECT_TRUE(waiting.contains(Web::login_friend_list));
    EXPECT_FALSE(waiting.contains(Web::chat_list));
    // Closing and answering empties the queue, so that what is found after the next 40 seconds was
    // asked from the other panel.
    chat.OnClickClose();
    stand.Answer();
    stand.lobby.OnClickQuickMatch();
    stand.Run(40);
    ASSERT_EQ(stand.server.web.requestList.size(), 1u) << "the chat is hidden";
    EXPECT_EQ(stand.server.web.requestList.front()->command, Web::game_invite_list);

    // Stands for the box that is shown while opponents are sought. In the wide window the chat
    // opens beside it, even though this isn't the main panel.
    MessageBox::Create("", "", "", MessageBox::MB_WAITING, [](int) {});
    chat.Matching(true);
    stand.Run(0.5f);
    EXPECT_TRUE(chat.IsOpen());
    // During the search neither closing nor going back hides the frame; it goes when the search is
    // over.
    chat.OnClickClose();
    stand.Look("ChatMatching");
    EXPECT_TRUE(chat.OnClickBack()) << "stays while opponents are looked for";
    EXPECT_TRUE(stand.Part("Chatting/Side/Slider/Frame")->Visible());
    MessageBox::Close();
    chat.Matching(false);
    stand.Run(0.5f);
    EXPECT_FALSE(stand.Part("Chatting/Side/Slider/Frame")->Visible());
    EXPECT_FALSE(chat.IsOpen()) << "it belongs to the main panel";

    stand.app.SetSize(960, 720);
    stand.Run(0.1f);
    MessageBox::Create("", "", "", MessageBox::MB_WAITING, [](int) {});
    chat.Matching(true);
    stand.Run(0.5f);
    EXPECT_FALSE(stand.Part("Chatting/Side/Slider/Frame")->Visible()) << "would cover the box";
    // In the narrow window the chat stays away by itself, but the player may still open it, and
    // closing it then really hides it.
    chat.OnClickChatting();
    chat.OnClickClose();
    stand.Run(0.5f);
    EXPECT_FALSE(stand.Part("Chatting/Side/Slider/Frame")->Visible()) << "gives the box free again";
}

// Friends ------------------------------------------------------------------------------------------------------------

TEST(SocialScreens, FriendsRequestsAndCallsLeadOn) {
    SocialStand stand;
    UILobbyChattingPopup& chat = *LobbyManager::GetChattingPopup();
    const std::string view = "Chatting/Side/Slider/Frame/Friends/";
    FriendInfo& friends = *MyInfo::Singleton()->Friends;
    // Puts an entry into any of the three lists; the type of the entry is taken from what the
    // map's pointers point to. The age in seconds is subtracted from now, and usn % 12 + 1 keeps
    // the icon between 1 and 12, so usn 2000 gets icon 9.
    const auto add = [](auto& list, uint32_t usn, int level, const char* name, int age = 0) {
        auto one = std::make_shared<typename std::decay_t<decltype(list)>::mapped_type::element_type>();
        one->usn = usn, one->level = level, one->nickname = name, one->icon = static_cast<int>(usn % 12 + 1);
        one->time = engine::Date::Now() - engine::TimeSpan::Of(0, 0, 0, age);
        list[usn] = one;
        return one;
    };
    const char* names[] = {"WWWWWWWWWWWWWWWW", "[b]Ann", "가나다라마바사아", "Robin the Bold"};
    for (uint32_t i = 0; i < 12; ++i)
        add(friends.friendlist, 2000 - i, static_cast<int>(60 - i), names[i % 4]);
    // The ages are 0, 1 and 2 seconds, so usn 3000 is the newest request and has to stand in the
    // first row.
    for (uint32_t i = 0; i < 3; ++i)
        add(friends.inviteList, 3000 + i, 12, names[i], static_cast<int>(i));
    // The two calls lie on either side of the age limit: 181 seconds is too old, 170 is not. Three
    // requests and one open call make the 4 on the badge.
    add(friends.gameList, 10, 30, "Old", 181);
    const auto call = add(friends.gameList, 11, 30, names[0], 170);
    call->map = GameInfo::Bridge;
    // Takes the connection and sends nothing, so that joining stays under way until the test
    // itself reports a failure.
    LoopbackServer silent([](LoopbackServer::Client& client) { client.Read(1); });
    call->address = "127.0.0.1";
    call->port = silent.Port();

    // Rows that aren't needed stay in the list and are hidden, so the number of children would say
    // nothing.
    const auto shown = [&] {
        int rows = 0;
        for (const engine::Object* row : stand.Part(view + "View/List")->Children())
            rows += row->Visible();
        return rows;
    };
    chat.OnClickFriend();
    stand.Run(0.1f);
    EXPECT_EQ(shown(), 12);
    EXPECT_EQ(stand.Text(view + "Tab1/Count/Label"), "12/50");
    EXPECT_EQ(stand.Text("Chatting/Side/Slider/Tab2/Badge/Label"), "4") << "one is too old";
    stand.Look("Friends");
    stand.Switch(view + "Tab2");
    EXPECT_EQ(shown(), 3);
    stand.Look("FriendRequests");
    // This pointer is used across answers and tabs. The first row is filled anew with whatever
    // comes first, so after each answer or switch it stands for someone else.
    engine::Object* first = stand.Part(view + "View/List")->Child(0);
    EXPECT_TRUE(PressPart(first->Find("Accept")));
    EXPECT_EQ(stand.server.Sent()["fusn"].Text(), "3000") << "the newest one";
    stand.Answer({{Web::login_friend_select, R"({"code":400})"}});
    // Even a refused request leaves the list, and the player is told by name why.
    EXPECT_EQ(LobbyManager::GetInfoMsg()->msg->text,
              engine::Format(ZKLocalization::getString("Friend400"), "WWWWWWWWWWWWWWWW"));
    EXPECT_EQ(shown(), 2);
    // The row now stands for the second request, whose name begins with a markup tag.
    EXPECT_TRUE(PressPart(first->Find("Action")));
    stand.Answer({{Web::login_friend_select, R"({"code":200})"}});
    const std::string& told = LobbyManager::GetInfoMsg()->msg->text;
    EXPECT_NE(told.find("b]Ann"), std::string::npos);
    // The tag has to be broken up without dropping the name, so the rest of it is still looked for
    // above.
    EXPECT_EQ(told.find("[b]"), std::string::npos) << "a name changes no letters";

    stand.Switch(view + "Tab3");
    EXPECT_EQ(shown(), 1) << "one is too old";
    stand.Look("FriendCalls");
    EXPECT_TRUE(PressPart(first->Find("Action")));
    EXPECT_TRUE(MessageBox::IsLock());
    // The call is marked as being followed and its map is taken over before there is any
    // connection.
    EXPECT_EQ(call->join, 1);
    EXPECT_EQ(GameInfo::Singleton()->map, GameInfo::Bridge);
    MessageBox::Create("Notice", "help28", "", MessageBox::MB_OK, nullptr);  // something else to read on the way
    stand.Run(0.1f);
    // Clears events that have come up so far, so that the failure set next is the one that gets
    // handled.
    NetworkManager::Singleton()->clearEvent();
    NetworkManager::Singleton()->setEvent(NetworkManager::GS_Event::Fail);
    stand.Run(0.1f);
    EXPECT_FALSE(MessageBox::IsLock());
    EXPECT_EQ(MessageBox::Current()->descLabel->text, ZKLocalization::getString("MessageInfoTips4"));
    MessageBox::Close();
    EXPECT_EQ(call->join, 0) << "can be followed again";
    // Ends the attempt at the silent server and removes its events and boxes, so that nothing of
    // it reaches the search below.
    NetworkManager::Singleton()->gameServer->Reset();
    stand.Run(0.1f);
    NetworkManager::Singleton()->clearEvent();
    MessageBox::Close();

    stand.Switch(view + "Tab4");
    EXPECT_EQ(stand.Part(view + "View/Empty")->Get<engine::Label>()->text, ZKLocalization::getString("social_find"));
    stand.Look("FriendToFind");
    stand.Type(view + "Find/Input", "An");
    chat.OnClickFind();
    stand.Answer({{Web::login_friend_search, R"({"code":200})"}});
    EXPECT_EQ(stand.Part(view + "View/Empty")->Get<engine::Label>()->text, ZKLocalization::getString("FriendMsg3"));
    chat.OnClickFind();
    stand.Type(view + "Find/Input", "Ann");
    chat.OnClickFind();
    stand.Answer(
        {{Web::login_friend_search, R"({"code":200,"friend":{"usn":77,"nickname":"Ann","lv":9,"iconid":3}})"}});
    EXPECT_EQ(shown(), 1);
    stand.Look("FriendSearch");
}

// A call as the list from the server holds it. Its time is now, so it is never too old at first,
// and the usn is 7 in each, which is also the key under which gameList keeps it.
static std::string Call(int idx, int port = 1) {
    return R"({"idx":)" + ToText(idx) + R"(,"usn":7,"nickname":"WWWWWWWWWWWWWWWW","lv":60,"iconid":3,"time":")" +
           engine::Date::Now().ToText() + R"(","ip":"127.0.0.1:)" + ToText(port) + R"(","type":1,"map":2})";
}

TEST(SocialScreens, WhoCallsThePlayerIsToldOnEveryScreenUntilHeHasAnswered) {
    SocialStand stand;
    const std::string slot = "CallNotice/Board/Slot/";
    const auto isTold = [&] { return stand.Part("CallNotice/Board")->Visible(); };
    const std::string ann = R"({"usn":8,"nickname":"[b]Ann","lv":9,"iconid":4})";
    // Three places away from the main panel. The notice has to appear over each of them.
    const std::function<void()> screens[] = {
        [&] { stand.lobby.OnClickModeSelectCampaign(); },
        [&] { stand.lobby.LeftMenuShopClick(); },
        [&] { stand.lobby.OnClickPost(); },
    };
    stand.Hear("");
    EXPECT_FALSE(isTold());
    int idx = 0;
    for (const auto& open : screens) {
        open();
        // Each round brings a higher number from the same caller, so having declined the last call
        // doesn't silence the next one.
        stand.Hear(Call(++idx));
        EXPECT_TRUE(isTold());
        stand.Look("Call" + ToText(idx));
        stand.Press(slot + "Action");
        EXPECT_FALSE(isTold()) << "declined";
        EXPECT_EQ(stand.server.Sent()["idx"].Text(), ToText(idx)) << "and who has called hears it";
    }
    // A call and a friend request arrive together, and the call comes first in the notice.
    stand.Hear(Call(++idx), ann);
    EXPECT_EQ(stand.Text(slot + "Name"), "Lv.60 WWWWWWWWWWWWWWWW") << "who calls doesn't wait for long";
    stand.Press(slot + "Accept");
    EXPECT_EQ(GameInfo::Singleton()->mode, GameInfo::Mode::PvE);
    NetworkManager::Singleton()->setEvent(NetworkManager::GS_Event::Fail);
    stand.Run(0.1f);
    MessageBox::Close();
    EXPECT_EQ(stand.Text(slot + "Name"), "Lv.60 WWWWWWWWWWWWWWWW") << "he can be followed again";
    // Three minutes and one second, just past the age at which a call lapses. The friend request
    // that came with it then takes its place.
    MyInfo::Singleton()->Friends->gameList[7]->time = engine::Date::Now() - engine::TimeSpan::Of(0, 0, 3, 1);
    stand.Run(0.3f);
    EXPECT_EQ(stand.Text(slot + "Message"), ZKLocalization::getString("FriendInvite"));
    stand.Look("CallFriend");
    stand.asked.clear();
    stand.Press(slot + "Accept");
    EXPECT_EQ(stand.server.Sent()["state"].Text(), "0");
    // The server may have written this list before it heard that Ann was accepted. It still names
    // her, and she must not be shown a second time.
    stand.Answer({{Web::game_invite_list, R"({"code":200,"friends":[)" + ann + "]}"}});
    EXPECT_FALSE(isTold()) << "the list was under way";

    stand.Hear("", R"({"usn":9,"nickname":"Robin","lv":9,"iconid":4})");
    EXPECT_TRUE(isTold());
    // Four more lists move the clock on by at least 34 seconds. The notice goes away in that time,
    // but the request is kept, and once only although five lists have named it.
    for (int i = 0; i < 4; ++i)
        stand.Hear("", R"({"usn":9,"nickname":"Robin","lv":9,"iconid":4})");
    EXPECT_FALSE(isTold()) << "he waits among the friends";
    EXPECT_EQ(MyInfo::Singleton()->Friends->inviteList.size(), 1u);
}

/// The panel that looks for opponents hears of lines that are lost, too.
TEST(SocialScreens, ACallThatLedNowhereCanBeFollowedAgainFromWhereMatchesBegin) {
    SocialStand stand;
    stand.lobby.OnClickQuickMatch();
    stand.Run(0.5f);
    // Holds the connection open without a word, so the failure comes from the event below and at a
    // known moment.
    LoopbackServer silent([](LoopbackServer::Client& client) { client.Read(1000); });
    stand.Hear(Call(1, silent.Port()));
    stand.Press("CallNotice/Board/Slot/Accept");
    EXPECT_FALSE(stand.Part("CallNotice/Board")->Visible());
    NetworkManager::Singleton()->setEvent(NetworkManager::GS_Event::Fail);
    stand.Run(0.1f);
    EXPECT_EQ(MessageBox::Current()->descLabel->text, ZKLocalization::getString("MessageInfoTips4"));
    MessageBox::Close();
    stand.Run(0.3f);
    EXPECT_TRUE(stand.Part("CallNotice/Board")->Visible());
}

TEST(SocialScreens, AFriendsCallEndsTheSearchForStrangers) {
    SocialStand stand;
    stand.lobby.OnClickQuickMatch();
    stand.Run(0.5f);
    LoopbackServer silent([](LoopbackServer::Client& client) { client.Read(1000); });
    // The search for strangers goes to this address. It has to reach something that stays silent,
    // or the waiting box would be gone before the call arrives.
    GameServerRequest& games = *NetworkManager::Singleton()->gameServer;
    games.address = "127.0.0.1";
    games.port = silent.Port();
    stand.Press("QuickMatch/Online");
    stand.Press("QuickMatch/Start");
    stand.Hear(Call(1, silent.Port()));  // a closed port would be refused at once
    stand.Look("CallMatching");
    ASSERT_EQ(MessageBox::Current()->buttonMode, MessageBox::MB_WAITING);
    EXPECT_FALSE(GameInfo::Singleton()->isCustom);
    stand.Press("CallNotice/Board/Slot/Accept");
    EXPECT_TRUE(GameInfo::Singleton()->isCustom) << "a friend comes before strangers";
    const MessageBox* box = MessageBox::Current();  // a lock, until the way to his room proves closed
    EXPECT_FALSE(box && box->buttonMode == MessageBox::MB_WAITING);
}

// Differs from the test above in that a notice now lies over the waiting box, so the current box
// no longer tells that a search is going on. The call has to end it all the same.
TEST(SocialScreens, AFriendsCallEndsASearchThatANoticeCovers) {
    SocialStand stand;
    stand.lobby.OnClickQuickMatch();
    stand.Run(0.5f);
    stand.Press("QuickMatch/Online");
    stand.Press("QuickMatch/Start");
    stand.Hear(Call(1, 1));
    MessageBox::Create("Error", "msg11", "", MessageBox::MB_OK);
    const auto calls = MyInfo::Singleton()->Friends->OpenCalls();
    // Stops here if there is no open call, since front() must not be used on an empty list.
    ASSERT_FALSE(calls.empty());
    LobbyManager::GetChattingPopup()->OnClickFriendAction(calls.front(), UILobbyFriendSlot::Join);
    stand.Run(0.2f);
    EXPECT_TRUE(GameInfo::Singleton()->isCustom);
}

// Profiles -----------------------------------------------------------------------------------------------------------

TEST(SocialScreens, AProfileTellsOfPlacesAndChampions) {
    SocialStand stand;
    UILobbyUserInfoPopup& profile = *LobbyManager::GetUserInfoPopup();
    // The deaths are passed as text so that they can be a whole number, a fraction or zero; zero
    // is the case in which no ratio can be worked out.
    const auto champ = [](int id, int win, const char* death) {
        return R"({"champid":)" + ToText(id) + R"(,"grade":5,"lv":60,"play":1250,"win":)" + ToText(win) +
               R"(,"kill":12,"death":)" + death + R"(,"assist":13.5,"gold":12450,"winrate":64.25,"kda":3.456})";
    };
    // The rank field holds five places in the order of the points on the board, and 0 means that
    // there is none.
    const std::string answer = R"({"code":200,"rank":"1520,0,40,1200,3","champs":[)" + champ(1, 1100, "0") + "," +
                               champ(7, 20, "2.5") + "," + champ(13, 0, "11") + R"(],"rchamps":[]})";
    profile.Open();
    EXPECT_TRUE(MessageBox::IsLock());
    stand.Answer({{Web::user_master_info_get, answer}});
    EXPECT_FALSE(MessageBox::IsLock());
    const auto height = [&](int i) {
        return stand.Part("UserInfo/Board/Places/" + ToText(i) + "/Point")->LocalPosition().y;
    };
    // A better place stands higher: place 3 reaches the top at 49, while 1520 lies at the bottom
    // at -41, level with the point that has no place. An empty label tells those two apart.
    EXPECT_NEAR(height(4), 49, 0.1f) << "the best one";
    EXPECT_NEAR(height(0), -41, 0.1f);
    EXPECT_EQ(height(0), height(1)) << "without a place";
    EXPECT_EQ(stand.Text("UserInfo/Board/Places/1/Point/Label"), "");
    // No deaths give a word instead of a number; otherwise the ratio is rounded to one decimal,
    // 3.456 to 3.5.
    EXPECT_EQ(stand.Text("UserInfo/Board/Champions0/0/KDA"), "Perfect");
    EXPECT_EQ(stand.Text("UserInfo/Board/Champions0/1/KDA"), "3.5");
    stand.Look("ProfileOwn");

    auto other = std::make_shared<Friend>();
    other->usn = 5, other->level = 60, other->nickname = "WWWWWWWWWWWWWWWW", other->icon = 51;
    profile.Open(other);
    // The answer holds neither ranks nor champions, and the profile has to be laid out without
    // them.
    stand.Answer();
    stand.Look("ProfileOther");
    profile.OnClickFriend();
    stand.Answer({{Web::login_friend_request, R"({"code":352})"}});
    EXPECT_FALSE(MessageBox::Current()) << "a short word is enough";
    EXPECT_EQ(LobbyManager::GetInfoMsg()->msg->text,
              engine::Format(ZKLocalization::getString("Friend352"), other->nickname));
    // Makes him a friend behind the screen's back, hence the Refresh. The same button then leads
    // to a question first, and he is removed after its second button.
    MyInfo::Singleton()->Friends->friendlist[5] = other;
    profile.Refresh();
    stand.Run(0.1f);
    profile.OnClickFriend();
    MessageBox::Current()->OnClickButton2();
    stand.Run(0.1f);
    stand.Answer();
    EXPECT_FALSE(MyInfo::Singleton()->Friends->IsFriend(5));
}

TEST(SocialScreens, AnotherNameAndIconAreTakenWhenTheyAreAllowed) {
    SocialStand stand;
    MyInfo& me = *MyInfo::Singleton();
    UILobbyUserInfoPopup& profile = *LobbyManager::GetUserInfoPopup();
    profile.Open();
    stand.Answer();
    // Without rubies a name that costs something can't be sent, so the requests below prove that
    // this change is free.
    me.ruby = 0;
    me.user->nickname = "User#1234";
    profile.OnClickOpenChangeNickName();
    const std::string field = "UserInfo/NickName/Board/TextField";
    EXPECT_EQ(stand.Text("UserInfo/NickName/Board/ChangeButton/Label"), "0");
    stand.Look("ProfileName");
    // Nine syllables are typed and eight stay.
    stand.Type(field, "가나다라마바사아자");
    EXPECT_EQ(stand.Part(field)->Get<engine::InputField>()->Text(), "가나다라마바사아");
    // The cases fit a count in which a Hangul syllable weighs two and four are needed: two
    // syllables pass, three letters don't, and the spaces around "ab" don't help.
    const struct {
        const char* name;
        bool isSent;
    } cases[] = {{"abc", false}, {"", false}, {"  ab ", false}, {"가나", true}, {"abcd", true}};
    for (const auto& each : cases) {
        stand.Type(field, each.name);
        profile.OnClickChangeNickName();
        EXPECT_EQ(!stand.server.web.requestList.empty(), each.isSent) << each.name;
        stand.Answer({{Web::login_nickname_change, R"({"code":302})"}});
        EXPECT_FALSE(MessageBox::Current()) << each.name;
    }
    EXPECT_TRUE(stand.Part(field + "/Info2")->Visible()) << "another one has it";
    stand.Type(field, "Robin");
    profile.OnClickChangeNickName();
    stand.Answer({{Web::login_nickname_change, R"({"code":200,"nickname":"Robin"})"}});
    EXPECT_FALSE(MessageBox::IsLock());
    EXPECT_EQ(stand.Text("UserInfo/Board/Name"), "Lv.20 Robin");
    // The same window again, but the free change is used up and there are still no rubies, so
    // nothing may be sent.
    profile.OnClickOpenChangeNickName();
    stand.Type(field, "Robin2");
    profile.OnClickChangeNickName();
    EXPECT_TRUE(stand.server.web.requestList.empty()) << "the next one has a price";
    MessageBox::Close();
    EXPECT_TRUE(profile.OnClickBack());
    EXPECT_TRUE(profile.IsOpen());

    // The wins have to be set before the icons are opened. Champion 3 has 60 and 40, which makes
    // 100 together.
    me.pvpWin = 900, me.rankWin = 99;
    me.getChamp(3)->win = 60, me.getChamp(3)->rwin = 40;
    profile.OnClickUserIcon();
    stand.Run(0.1f);
    // Four icons are pressed one after the other, and the last one, 103, is the one that has to
    // reach the server.
    for (const char* icon : {"Icons1/51", "Icons2/104", "Icons1/50", "Icons2/103"})
        stand.Press(std::string("UserIcon/Board/") + icon);
    stand.Look("ProfileIcons");
    stand.lobby.OnClickBack();  // closes the icons, which lie on top
    EXPECT_EQ(stand.server.Sent()["iconid"].Text(), "103");
    stand.Answer();
    EXPECT_EQ(me.user->icon, 103);
    EXPECT_TRUE(profile.IsOpen());
}

// Rankings -----------------------------------------------------------------------------------------------------------

TEST(SocialScreens, RankingsAreAskedForUntilTheyAreThere) {
    SocialStand stand;
    std::string players, fighters;
    for (int i = 1; i <= 20; ++i) {
        // Left open at the end, because the two lists go on with different fields. Every third
        // name is a long one, to try the width of the rows.
        const std::string who = R"({"usn":)" + ToText(i) + R"(,"nickname":")" + (i % 3 ? "Robin" : "WWWWWWWWWWWWWWWW") +
                                R"(","lv":60,"rank":)" + ToText(i);
        players += (i > 1 ? "," : "") + who + R"(,"champ":)" + ToText(i) + R"(,"cnt":12500,"win":9000})";
        fighters += (i > 1 ? "," : "") + who + R"(,"iconid":)" + ToText(i % 12 + 1) + R"(,"fp":1250000})";
    }
    UILobbyRankingPopup& ranking = *LobbyManager::GetRankingPopup();
    ranking.Open();
    // One list is refused and the other arrives, so the two have to be kept apart: the player's
    // own place shows dashes in the first.
    stand.Answer(
        {{Web::rank_pvp, R"({"code":400})"},
         {Web::colosseum_rank, R"({"code":200,"myrank":{"rank":212,"fp":45000},"top50":[)" + fighters + "]}"}});
    MessageBox::Close();
    EXPECT_EQ(stand.Text("Ranking/Board/Own/Rank"), "--");
    stand.Asked(Web::colosseum_rank), stand.Asked(Web::rank_pvp);
    // The refused list is asked for at the first opening and is there at the second, so it counts
    // once in two rounds. The list that had arrived isn't asked for again.
    for (int i = 0; i < 2; ++i) {
        ranking.OnClickClose();
        ranking.Open();
        stand.Answer({{Web::rank_pvp, R"({"code":200,"myNRank":{"rank":1234,"cnt":100,"win":60},"NRank":[)" + players +
                                          R"(],"PRank":[]})"}});
    }
    EXPECT_EQ(stand.Asked(Web::colosseum_rank), 0);
    EXPECT_EQ(stand.Asked(Web::rank_pvp), 1);
    EXPECT_EQ(stand.Text("Ranking/Board/Own/Rank"), "1234");
    stand.Look("RankingNormal");
    ranking.SetTab(UILobbyRankingPopup::Arena);
    stand.Run(0.1f);
    EXPECT_FALSE(stand.Part("Ranking/Board/Rewards/Low")->Visible());
    EXPECT_EQ(stand.Text("Ranking/Board/Rewards/5/Ruby"), "164");
    stand.Look("RankingArena");
    stand.Part("Ranking/Board/View/List")->Child(0)->Find("View");
    ranking.SetTab(UILobbyRankingPopup::Normal);
    stand.Run(0.1f);
    // The second row belongs to the player with usn 2, whose profile has to be asked for.
    EXPECT_TRUE(PressPart(stand.Part("Ranking/Board/View/List")->Child(1)->Find("View")));
    EXPECT_TRUE(LobbyManager::GetUserInfoPopup()->IsOpen());
    EXPECT_EQ(stand.server.Sent()["usn"].Text(), "2");
}

// Mail ---------------------------------------------------------------------------------------------------------------

TEST(SocialScreens, MailIsReadOnceAndItsGiftsAreTaken) {
    SocialStand stand;
    // Numbers of notices already read, with an empty entry among them. 70 must not pass for 7, and
    // whatever is no longer in the list is dropped.
    engine::Settings::SetText("readedPosts", "3,,7,70");
    // Starts with a comma and has no closing brace, so that it fits between the number of a mail
    // and its reward, if it has one.
    const std::string text =
        R"(,"sender":"The gardeners","starttime":"2026-12-23 11:00:00","title":"A present for you",)"
        R"("msg":"The lanterns are lit, the pond glitters: come and celebrate with us. )"
        R"(Whoever plays a match today finds something under the old tree.")";
    std::string mails;
    // Six gifts with the numbers 9 to 14. Number 11 holds a single scroll, the others five rewards
    // each, separated by commas.
    for (int id = 9; id < 15; ++id)
        mails += (id > 9 ? "," : "") + (R"({"idx":)" + ToText(id)) + text + R"(,"reward":")" +
                 (id == 11 ? "I:10012:1" : "R:0:100,C:0:250000,I:1:20,I:5:3,I:1301:1") + R"("})";
    const std::string list =
        R"({"code":200,"alert":[{"idx":7)" + text + R"(},{"idx":8)" + text + R"(}],"postbox":[)" + mails + "]}";
    UILobbyPostPopup& mail = *LobbyManager::GetPostPopup();
    stand.server.web.PostboxList();
    stand.Answer({{Web::user_postbox_list, list}});
    mail.Open();
    EXPECT_EQ(engine::Settings::Text("readedPosts"), "7,") << "the others are no more";
    stand.Run(0.1f);
    // Of the notices 7 and 8 the first has been read, which leaves one.
    EXPECT_EQ(stand.Text("Post/Board/Tab0/Count/Label"), "1");
    // The second round reads the same notice again; the count must stay away and accepting must
    // still send nothing.
    for (int i = 0; i < 2; ++i) {
        stand.Press("Post/Board/Postbox/View/08");
        EXPECT_FALSE(stand.Part("Post/Board/Tab0/Count")->Visible());
        stand.Look("MailNews");
        mail.OnClickAccept();
    }
    EXPECT_TRUE(stand.server.web.requestList.empty()) << "nothing to take";

    mail.OnClickClose();
    stand.Run(0.2f);
    mail.Open();
    EXPECT_TRUE(stand.Part("Post/Board/Tab1")->Get<engine::Toggle>()->On()) << "it opens where gifts wait";
    stand.Look("MailGifts");
    stand.Press("Post/Board/Postbox/View/10");
    stand.Look("MailGift");
    mail.OnClickAccept();
    EXPECT_EQ(stand.server.Sent()["postbox"].Text(), "10");
    // Every entry becomes a new object, so the mail being accepted can't be found again by its
    // pointer but has to be recognised by what it holds.
    for (auto& post : PostState::Singleton()->PostList)
        post = std::make_shared<PostData>(*post);  // the list is read anew meanwhile
    PostState::Singleton()->PostList[0]->id = 10;  // a notice may have the same number
    stand.Answer();
    // The notice that now has number 10 is still there, while gift 11 has moved up behind notice 8
    // and gift 9: the gift was removed, not its namesake.
    EXPECT_EQ(stand.Part("Post/Board/Postbox/View")->Child(1)->name, "10");
    EXPECT_EQ(stand.Part("Post/Board/Postbox/View")->Child(4)->name, "11") << "it has gone";
    const UILobbyCommonRewardPopup& reward = *LobbyManager::GetCommonRewardPopup();
    EXPECT_EQ(reward.rewardItems.size(), 5u);
    stand.lobby.OnClickBack();

    stand.Press("Post/Board/Postbox/View/11");
    mail.OnClickAccept();
    // The answer carries the item that came out of the scroll, and the reward window has to show
    // that one.
    stand.Answer({{Web::user_postbox_accept, R"({"code":200,"relic":[)" + ItemObject(99, 302).Write() + "]}"}});
    ASSERT_TRUE(reward.resultItemInfo) << "a scroll calls its item";
    EXPECT_EQ(reward.resultItemInfo->code, 302u);
    stand.Run(4);
    stand.lobby.OnClickBack();

    // No advertisement has been requested in this test yet. However many have been watched, the
    // button must not leave the screen locked.
    for (int watched = 0; watched < 4; ++watched) {
        MyInfo::Singleton()->adPost = watched;
        mail.OnClickAD();
        stand.Answer();
        EXPECT_FALSE(MessageBox::IsLock());
    }
    AdmobManager::Singleton()->Request();
    MyInfo::Singleton()->adPost = 0;
    mail.OnClickAD();
    // Gives the advertisement time to run before the request that follows it is answered.
    stand.Run(0.5f);
    stand.Answer();
    ASSERT_EQ(reward.rewardItems.size(), 1u);
    EXPECT_EQ(reward.rewardItems[0]->code, uint32_t{ItemInfo::Ruby});
    EXPECT_EQ(reward.rewardItems[0]->count, 100);
}

// Settings and coupons -----------------------------------------------------------------------------------------------

TEST(SocialScreens, SettingsHoldAndARefusedOneGoesBack) {
    SocialStand stand;
    MyInfo& me = *MyInfo::Singleton();
    UILobbySettingPopup& settings = *LobbyManager::GetSettingPopup();
    settings.Open();
    // The two switches are two sides of one setting: the first turns it over and the second brings
    // it back.
    const bool pad = me.VirtualPad();
    stand.Press("Setting/Board/Joypad/Switch");
    EXPECT_NE(me.VirtualPad(), pad);
    stand.Press("Setting/Board/Touch/Switch");
    EXPECT_EQ(me.VirtualPad(), pad);
    std::string log;
    engine::Log::SetDebugLines(true);
    // Notifications can be seen here in the debug lines of the log. The hook holds a reference to
    // the local text, so it has to be taken off before the test ends.
    engine::Log::SetHook([&log](const engine::LogEntry& entry) { log += entry.text + "\n"; });
    me.expedition = 1;
    // The first press turns the alarm off and the second on again. The log isn't emptied in
    // between, so the silent round has to come first. The return is two seconds away, and the run
    // of 2.5 goes past it.
    for (const bool isOn : {false, true}) {
        me.expeditionTime = engine::Date::Now() + engine::TimeSpan::Of(0, 0, 0, 2);
        stand.Press("Setting/Board/Alarm/Switch");
        stand.Run(2.5f);
        EXPECT_EQ(log.find("Notification") != log.npos, isOn) << "the explorer's return";
    }
    engine::Log::SetHook({});
    engine::Log::SetDebugLines(false);
    auto* server = stand.Part("Setting/Board/Server/Choice")->Get<engine::Choice>();
    // This choice goes back at once, without an answer from the server; the next one is sent and
    // goes back when it is refused.
    server->Set("Server3");
    EXPECT_EQ(server->Chosen(), "Server1");
    server->Set("Server2");
    EXPECT_EQ(stand.server.Sent()["sgp"].Text(), "2");
    stand.Answer({{Web::login_sgp_change, R"({"code":400})"}});
    MessageBox::Close();
    EXPECT_EQ(me.gameServer, 1);
    EXPECT_EQ(server->Chosen(), "Server1");

    auto* language = stand.Part("Setting/Board/Language/Choice")->Get<engine::Choice>();
    // Kept so that the language from before can be set again; the row looked for below is another
    // one than the chosen.
    const std::string own = language->Chosen();
    language->Set("日本語");
    EXPECT_EQ(ZKLocalization::CurrentLocale(), ZKLocalization::Japanease);
    EXPECT_EQ(stand.Text("LeftSide/LeftMenu/TabButton1/Label"), ZKLocalization::getString("lobby_champions"));
    language->Set(own);
    stand.Press("Setting/Board/Language/Choice");
    // The open list hangs on the root, beside the lobby's object, so Part wouldn't find it.
    const engine::Object* row = stand.lobby.object->Root()->Find("Choice list/Sheet/Rows/日本語");
    EXPECT_TRUE(row && row->Shown());
    PressKey(engine::Key::Escape);
    EXPECT_FALSE(stand.lobby.object->Root()->Find("Choice list"));
    EXPECT_TRUE(settings.IsOpen()) << "the back key has closed the list alone";
    settings.OnClickLink();
    stand.Look("SettingLink");
    // First a refusal, then success: the player must count as signed in after the second answer
    // and not after the first.
    for (const char* answer : {R"({"code":351})", R"({"code":200})"}) {
        settings.OnClickAccount();
        stand.Run(0.1f);
        if (stand.server.web.requestList.empty()) break;
        stand.Answer({{Web::login_connect, answer}});
        EXPECT_EQ(engine::GameService::SignedIn(), std::string(answer).find("200") != std::string::npos);
        MessageBox::Close();
    }
    EXPECT_EQ(engine::Settings::Text("LoginPlatform"), "google");
}

TEST(SocialScreens, ACouponStandsInThePlaceOfTheSettings) {
    SocialStand stand;
    UILobbySettingPopup& settings = *LobbyManager::GetSettingPopup();
    UILobbyCouponPopup& coupon = *LobbyManager::GetCouponPopup();
    settings.Open();
    settings.OnClickCoupon();
    stand.Run(0.1f);
    EXPECT_FALSE(settings.IsOpen());
    // An empty field brings up a box and sends nothing.
    coupon.SendCoupon();
    EXPECT_TRUE(stand.server.web.requestList.empty());
    MessageBox::Close();
    stand.Type("Coupon/Board/Code", "LANTERN");
    coupon.SendCoupon();
    // After a refusal the code stays in its field, so it can be sent again without typing.
    stand.Answer({{Web::login_coupon, R"({"code":400})"}});
    EXPECT_EQ(MessageBox::Current()->descLabel->text, ZKLocalization::getString("CouponNoReceiveDesc400"));
    MessageBox::Close();
    EXPECT_EQ(stand.Part("Coupon/Board/Code")->Get<engine::InputField>()->Text(), "LANTERN");
    coupon.SendCoupon();
    stand.Answer({{Web::login_coupon, R"({"code":200,"reward":"R:0:100,C:0:5000"})"}});
    stand.Look("CouponReward");
    // Two rewards use the slots 0 and 1. Slot 2 is hidden and the row is shifted to suit the
    // smaller number.
    EXPECT_EQ(stand.Part("Coupon/Reward/Board/Slots")->LocalPosition().x, -62);
    EXPECT_FALSE(stand.Part("Coupon/Reward/Board/Slots/2")->Visible());
    // The settings were closed when the coupon opened and have to come back when it closes.
    coupon.OnClickClose();
    stand.Run(0.1f);
    EXPECT_TRUE(settings.IsOpen());
}
