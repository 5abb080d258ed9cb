/*
 * Checks the web commands around an account: sign-in, version check, notices, matchmaking address,
 * coupons, icon, profile and chat channel. A test calls a command on `web`, then either reads the
 * request from `server.Sent()` or hands a JSON reply to `server.Answer()`, which gives back the
 * result the handler came to. What the handler changed is then looked up in `me`, `web`, `global`,
 * `network` and `GameInfo`. The order of calls matters, because an answer belongs to a request
 * made before it and later steps build on the state left by earlier ones.
 */
#include "account/states/SocialStates.h"
#include "data/GameInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "net/GameServerRequest.h"
#include "net/Web.h"
#include "support/CommandsTest.h"
#include "support/LoopbackServer.h"
#include "support/Screen.h"
#include "ui/MessageBox.h"

using Result = WebServerRequest::Result;
using Event = NetworkManager::GS_Event;

namespace {

struct AccountCommandsTest : CommandsTest {
    Screen screen{app};
    ZKGlobalData& global = *ZKGlobalData::Singleton();
    NetworkManager& network = *NetworkManager::Singleton();

    // The expected texts below repeat this number as "usn":"1234", so changing it here means
    // changing them too.
    AccountCommandsTest() { web.USN = "1234"; }
};

}  // namespace

// Compares whole request texts, so the order of members counts, and so does the kind of each
// value: `AD` sends its type as the number 1, while most other numbers go out as quoted text.
TEST_F(AccountCommandsTest, TheServerIsToldInItsOwnWords) {
    me.user->nickname = "Ann";
    me.user->level = 7;
    me.gameServer = 3;
    web.chatChannel = 5;
    GameServerRequest& session = *network.gameServer;
    // These values come back in the friend invitation: servercode 9, channel 2, roomno 30, and the
    // `roomtime` 555 under the name "gameid".
    session.serverCode = 9, session.channel = 2, session.room = 30, session.roomtime = 555;
    GameInfo::Singleton()->mode = GameInfo::Mode::RankMatch;
    GameInfo::Singleton()->map = GameInfo::Bridge;
    ZKBuildOptionDefine::bundle = "30";

    // The commands are kept as callables and run one by one in the loop, so that `Sent()` is read
    // right after the request it belongs to. The last two rows differ only in the final flag of
    // `SendChatting`: with true the message goes out as usn 1 with an empty nickname instead of
    // the player's own.
    const struct {
        std::function<void()> ask;
        const char* text;
    } cases[] = {
        {[&] { web.RequestNotice(); }, R"({"market":"D","lang":""})"},
        {[&] { web.ConnectAccount("G-1", "G"); }, R"({"usn":"1234","udid":"G-1","platform":"G"})"},
        {[&] { web.MasterInfo(88); }, R"({"usn":"88"})"},
        {[&] { web.ServerChange(); }, R"({"usn":"1234","sgp":"3"})"},
        {[&] { web.AD(1, 0, "R_PvE"); }, R"({"usn":"1234","type":1,"code":0,"at":"R_PvE"})"},
        {[&] { web.FriendSelect(88, true); }, R"({"usn":"1234","fusn":"88","state":"0"})"},
        {[&] { web.FriendList(); }, R"({"usn":"1234","lv":"7"})"},
        {[&] { web.FriendGameInvite(88); },
         R"({"usn":"1234","fusn":"88","bundle":"30","servercode":"9","channel":"2","roomno":"30","gameid":"555",)"
         R"("type":"0","map":"2"})"},
        {[&] { web.ChattingList(40); }, R"({"usn":"1234","channel":"5","idx":"40"})"},
        {[&] { web.SendChatting(40, "hi", false); },
         R"({"usn":"1234","nickname":"Ann","channel":"5","idx":"40","chat":"hi"})"},
        {[&] { web.SendChatting(40, "hi", true); },
         R"({"usn":"1","nickname":"","channel":"5","idx":"40","chat":"hi"})"},
    };
    for (const auto& each : cases) {
        each.ask();
        EXPECT_EQ(server.Sent().Write(), each.text);
    }
    // Login stands outside the table because its udid has no fixed text to compare with; it only
    // must not be empty. The key is still empty, since no login has been answered yet.
    web.Login();
    EXPECT_TRUE(web.requestList.back()->useHTTPS);
    EXPECT_EQ(web.requestList.back()->key, "");
    EXPECT_NE(server.Sent()["udid"].Text(), "");
}

// The app is 1.37 with patch 12. A server that names client 1.40 or 2.0 asks for an update, even
// with the data in the app, while 0.50 or 1.37 lets the player in. Patch 13 at the same client
// version leads to `Patch` only when the data isn't in the app. The last row would be an update
// too, but skipping the check makes it `Ok`.
TEST_F(AccountCommandsTest, TheVersionCheckLetsInWhoIsRecentEnough) {
    ZKBuildOptionDefine::version = "1.37";
    const struct {
        const char *client, *patch;
        bool hasDataInApp;
        int result;
        bool isUnchecked = false;
    } cases[] = {
        {"1.40", "13", false, Result::Update},  {"2.0", "13", true, Result::Update},
        {"0.50", "12", false, Result::Ok},      {"1.37", "12", false, Result::Ok},
        {"1.37", "13", true, Result::Ok},       {"1.37", "13", false, Result::Patch},
        {"2.0", "13", false, Result::Ok, true},
    };
    for (const auto& each : cases) {
        ZKBuildOptionDefine::useGameDataInApp = each.hasDataInApp;
        ZKBuildOptionDefine::skipVersionChecking = each.isUnchecked;
        // Both are set anew in each pass: the `Patch` row raises the patch to 13, and an address
        // left by an earlier row would hide that `Update` stores none.
        global.SetPatch(12);
        global.LoginServerIP.clear();
        web.Version();
        const std::string answer =
            std::string(R"({"code":200,"web":"a/1","chat":"b/2","updateurl":"http://store","client":")") + each.client +
            R"(","patch":)" + each.patch + "}";
        EXPECT_EQ(server.Answer(answer), each.result) << answer;
        EXPECT_EQ(global.LoginServerIP, each.result == Result::Update ? "" : "a/1");
        // The new patch number is taken over only with the result `Patch`. In the first row the
        // server also says 13, but the stored number stays 12.
        EXPECT_EQ(global.Patch(), each.result == Result::Patch ? 13 : 12);
    }
    // The options are static and outlive this test, so the ones switched in the loop are put back,
    // this one here and `useGameDataInApp` at the end.
    ZKBuildOptionDefine::skipVersionChecking = false;
    EXPECT_EQ(web.updateURL, "http://store");
    // Client 1.0 and patch 1 would pass the check, but the answer has no "web" address, and that
    // alone makes it an error.
    web.Version();
    EXPECT_EQ(server.Answer(R"({"code":200,"client":"1.0","patch":1})"), Result::Error) << "nobody to sign in to";
    ZKBuildOptionDefine::useGameDataInApp = true;
}

TEST_F(AccountCommandsTest, NoticesCountWhateverTheCode) {
    web.RequestNotice();
    // The code 500 is handed back unchanged, yet the list is read. An id may be a number or text,
    // as 1 and "2" show, and a notice may come without content.
    EXPECT_EQ(server.Answer(R"({"code":500,"notices":[{"id":1,"type":"C","content":"Closed"},{"id":"2","type":"N"}]})"),
              500);
    ASSERT_EQ(network.notices.size(), 2u);
    EXPECT_EQ(network.notices[0]->content, "Closed");
    EXPECT_EQ(network.notices[1]->ID, 2);
}

TEST_F(AccountCommandsTest, WhoHasNoNameIsAskedForOneButSignedIn) {
    web.Login();
    // Code 200 isn't enough: a usn that is no number turns the answer into an error. The code 300
    // below is passed on as it is, and neither answer leaves its key behind.
    EXPECT_EQ(server.Answer(R"({"code":200,"usn":"none","key":"k"})"), Result::Error);
    web.Login();
    EXPECT_EQ(server.Answer(R"({"code":300,"usn":"77","key":"k"})"), 300);
    EXPECT_EQ(web.AuthKey, "");

    // Switched off first, so that the check after the answer shows that this login switched it on.
    me.SetVirtualPad(false);
    web.Login();
    // An empty nickname changes the result to `Nickname`, but the rest of the answer is still
    // stored. The key in particular is needed, because the request that sets the name carries it.
    EXPECT_EQ(
        server.Answer(R"({"code":200,"usn":"77","nickname":"","iconid":4,"key":"k","ip":"u/3","notice":"Hi","sgp":2})"),
        Result::Nickname);
    EXPECT_TRUE(me.VirtualPad());
    EXPECT_EQ(web.AuthKey + web.USN, "k77");
    EXPECT_EQ(global.UserServerIP, "u/3");
    EXPECT_EQ(GameInfo::Singleton()->notice, "Hi");
    EXPECT_EQ(me.gameServer, 2);
    web.Nickname("Ann");
    EXPECT_EQ(web.requestList.back()->key, "k");
    EXPECT_EQ(server.Answer(R"({"code":200,"nickname":"Ann"})"), Result::Ok);
    EXPECT_EQ(me.user->nickname, "Ann");
    // The icon came with the login; the answer to `Nickname` doesn't mention one and must not
    // reset it.
    EXPECT_EQ(me.user->icon, 4);
}

TEST_F(AccountCommandsTest, TheGameServerIsAskedForOnce) {
    // Counted in the server's handler and read by the waiting test, hence atomic.
    std::atomic<int> visitors = 0;
    LoopbackServer door([&](LoopbackServer::Client& client) {
        ++visitors;
        // Waiting for input keeps the handler from returning, which would end the connection.
        client.Read(1000);
    });
    const std::string place = "127.0.0.1:" + std::to_string(door.Port());
    // A refusal, an address without a port, and one without a host whose port 90000 is above the
    // highest possible 65535. None of them can be connected to, so each has to raise `Fail`.
    for (const std::string answer :
         {R"({"code":500})", R"({"code":200,"ip":"nowhere"})", R"({"code":200,"ip":":90000"})"}) {
        network.Matching();
        EXPECT_NE(server.Answer(answer), Result::Ok);
        EXPECT_TRUE(network.isEvent(Event::Fail)) << answer << ": a screen waits";
        // Asking for an event also takes it away, so the second question finds nothing.
        EXPECT_FALSE(network.isEvent(Event::Fail));
    }
    network.Matching();
    EXPECT_EQ(server.Answer(R"({"code":200,"servercode":4,"ip":")" + place + "\"}"), Result::Ok);
    // Runs `Update` until enough visitors have come and the connection stands, for about four
    // seconds at most (2000 rounds of 2 ms). The final comparison is exact, so one visitor too
    // many fails as well.
    const auto comes = [&](int count) {
        for (int i = 0; i < 2000 && (visitors < count || !network.gameServer->isConnect); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            network.Update();
        }
        return visitors == count && network.gameServer->isConnect;
    };
    ASSERT_TRUE(comes(1));
    EXPECT_EQ(network.gameServer->serverCode, 4);
    network.CreateRoom();  // the open connection gives way
    EXPECT_TRUE(comes(2));
    EXPECT_EQ(network.gameServer->mode, GameServerRequest::Mode::Create);
    // `CreateRoom` reached the same server a second time without a new web request: the address
    // from `Matching` was used again.
    EXPECT_TRUE(web.requestList.empty());

    network.gameServer->mode = GameServerRequest::Mode::None;
    web.ServerChange();
    // A successful change of group drops the connection and the known address, so the next
    // `Matching` has to ask the web server again.
    server.Answer(R"({"code":200})");
    EXPECT_FALSE(MessageBox::IsLock());
    EXPECT_FALSE(network.gameServer->isConnect);
    network.Matching();
    EXPECT_EQ(web.requestList.back()->command, WebServerRequest::login_game_login) << "the new group has other servers";
}

TEST_F(AccountCommandsTest, ACouponGivesWhatItNames) {
    for (uint32_t id : {3u, 4u})
        me.getChamp(id)->stone = 9;
    // The returned gift is empty at first and is filled when the answer is read. The reward has
    // five entries, R, CS and three times C, and becomes five items; those of the same kind aren't
    // merged.
    const auto gift = web.UserCoupon("GIFT");
    EXPECT_EQ(server.Answer(R"({"code":200,"reward":"R:0:20,CS:3:5,C:0:1,C:0:2,C:0:3","champstone":{"cp3":14}})"),
              Result::Ok);
    EXPECT_EQ(gift->items.size(), 5u);
    EXPECT_EQ(me.getChamp(3)->stone, 14);
    // Both champions had 9 stones. "champstone" names only cp3, which gets 14, and a champion
    // missing from that list falls to -1.
    EXPECT_EQ(me.getChamp(4)->stone, -1);
    const auto refused = web.UserCoupon("GIFT");
    EXPECT_EQ(server.Answer(R"({"code":352,"reward":"R:0:20"})"), 352);
    // The refused answer names a reward too, but it isn't read.
    EXPECT_TRUE(refused->items.empty());
}

TEST_F(AccountCommandsTest, AnIconCountsWhenTheServerAgrees) {
    // The refusal comes first, while the icon is still 1. The other way round it would already be
    // 7, and the check would prove nothing.
    for (const int code : {500, 200}) {
        Locked(web.MasterIcon(7));
        EXPECT_EQ(server.Answer(R"({"code":)" + std::to_string(code) + "}"), code);
        EXPECT_EQ(me.user->icon, code == 200 ? 7 : 1);
        EXPECT_FALSE(MessageBox::IsLock());
    }
}

TEST_F(AccountCommandsTest, AProfileShowsNothingOfTheOneBefore) {
    Master& master = UserInfoState::Singleton()->master;
    master.nickname = "Bob";
    web.MasterInfo(5);
    server.Answer(R"({"code":200,"champs":[{"champid":3},{"champid":4}],"rank":"1,2,3,4,5,6"})");
    // Only five ranks are kept; the sixth number of the text is dropped.
    EXPECT_EQ(master.rank, (std::array{1, 2, 3, 4, 5}));
    web.MasterInfo(6);
    server.Answer(R"({"code":200,"rchamps":[{"champid":7,"kda":1.5}]})");
    // "champs" fill the array from index 0 and "rchamps" from index 3. The second answer has only
    // the latter, so the 3 and 4 of the profile before are back to 0. The nickname stays, as
    // neither answer gives one.
    EXPECT_EQ(master.champ, (std::array<uint32_t, 6>{0, 0, 0, 7}));
    EXPECT_EQ(master.rank[0], 0);
    EXPECT_EQ(master.nickname, "Bob");
}

TEST_F(AccountCommandsTest, AChannelIsEnteredOnceItIsChanged) {
    web.ChannelChange(8);
    EXPECT_EQ(server.Answer(R"({"code":500})"), 500);
    EXPECT_EQ(web.chatChannel, 0) << "back to the old one";
    server.Answer(R"({"code":200,"idx":3})");
    web.ChannelChange(9);
    server.Answer(R"({"code":200})");
    // Entering the channel is a request of its own, queued only after the change has succeeded.
    EXPECT_EQ(web.requestList.back()->command, WebServerRequest::chat_enter);
}
