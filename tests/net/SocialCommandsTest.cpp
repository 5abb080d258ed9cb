#include "account/FriendInfo.h"
#include "lobby/states/SocialStates.h"
#include "support/CommandsTest.h"
#include "support/Screen.h"
#include "ui/MessageBox.h"

namespace {

/// A screen of the lobby that writes down what it is told.
struct Listener : engine::Component {
    std::string told;

    void Loaded() override {
        ChattingState& chat = *ChattingState::Singleton();
        chat.Refresh.Listen(this, &Listener::Refresh);
        chat.FriendActionResult.Listen(this, &Listener::Result);
        chat.SetChannel.Listen(this, &Listener::Channel);
        chat.UpdateChat.Listen(this, &Listener::Chat);
        UserInfoState::Singleton()->FriendInvite.Listen(this, &Listener::Result);
        UserInfoState::Singleton()->FriendDelete.Listen(this, &Listener::Delete);
    }
    void Refresh() { told += "refresh "; }
    void Result(int code) { told += "result " + std::to_string(code) + " "; }
    void Channel(int channel, int newest) {
        told += "channel " + std::to_string(channel) + " " + std::to_string(newest) + " ";
    }
    void Chat(const engine::Json& lines) { told += lines.Write() + " "; }
    void Delete() { told += "delete "; }
};

struct SocialCommandsTest : CommandsTest {
    Screen screen{app};
    FriendInfo& friends = *me.Friends;
};

}  // namespace

TEST_F(SocialCommandsTest, AnswersReachWhoIsThere) {
    web.chatChannel = 5;
    UserInfoState::Singleton()->master.usn = 8;
    constexpr const char* two = R"({"code":200,"friends":[{"usn":8,"nickname":"Bob"},{"usn":9}]})";
    const struct {
        std::function<void()> ask;
        const char *answer, *told;
        bool releases;  // the lock that the screen took
    } cases[] = {
        {[&] { web.FriendSearch("Bob"); }, R"({"code":200,"friend":{"usn":8,"nickname":"Bob"}})", "refresh ", false},
        {[&] { web.FriendSearch("Eve"); }, R"({"code":404})", "refresh ", false},
        {[&] { web.FriendRequest(8); }, R"({"code":352})", "result 352 ", true},
        {[&] { web.FriendSelect(8, true); }, two, "result 200 ", true},
        {[&] { web.FriendSelect(8, true); }, R"({"code":500})", "result 500 ", true},
        {[&] { web.FriendDelete(8); }, R"({"code":500})", "", true},
        {[&] { web.FriendDelete(8); }, R"({"code":200})", "delete refresh ", true},
        {[&] { web.FriendInviteList(); }, two, "refresh ", false},
        {[&] { web.GameInviteList(); }, R"({"code":200,"invite":[{"usn":8,"idx":1,"ip":"h:1"}]})", "refresh ", false},
        {[&] { web.ChattingEnter(); }, R"({"code":200,"idx":"70"})", "channel 5 70 ", false},
        {[&] { web.ChattingList(70); }, R"({"code":200,"msgs":[{"idx":71}]})", R"([{"idx":71}] )", false},
        {[&] { web.SendChatting(71, "hi", false); }, R"({"code":200})", "null ", false},
        {[&] { web.SendChatting(71, "hi", false); }, R"({"code":500,"msgs":[]})", "", false},
    };
    for (const bool isThere : {true, false}) {  // without the lobby all of it is kept just the same
        Listener* listener = isThere ? engine::Object::Make("Chat", screen.root->object)->Add<Listener>() : nullptr;
        friends = {};
        for (const auto& each : cases) {
            MessageBox::Lock();
            each.ask();
            server.Answer(each.answer);
            EXPECT_EQ(MessageBox::IsLock(), !each.releases) << each.answer;
            if (!listener) continue;
            EXPECT_EQ(listener->told, each.told) << each.answer;
            listener->told.clear();
        }
        EXPECT_EQ(friends.friendlist.size(), 1u) << "Bob is none any more";
        EXPECT_EQ(friends.inviteList.size(), 2u);
        EXPECT_EQ(friends.gameList.size(), 1u);
        if (listener) listener->object->Destroy();
        screen.Frame();
    }
    EXPECT_EQ(ChattingState::Singleton()->FindFriend.size(), 2u);
}

TEST_F(SocialCommandsTest, TheRankingComesWithTheOwnPlaces) {
    MessageBox::Lock();
    web.Ranking();
    server.Answer(R"({"code":200,"NRank":[{"usn":1,"rank":1,"cnt":10,"win":4}],"PRank":[{"usn":1},{"usn":2}],
                      "myNRank":{"rank":40,"cnt":8,"win":2}})");
    EXPECT_FALSE(MessageBox::IsLock());
    EXPECT_EQ(friends.rankList.at(0)->lose, 6);
    EXPECT_EQ(friends.rankList2.size(), 2u);
    EXPECT_EQ(me.rank[0].rank, 40);
    EXPECT_EQ(me.rank[1].rank, 0);
}
