/*
 * Checks that answers about friends, chat and ranking are stored in the account and told to a
 * screen when there is one. Listener stands for that screen: it hooks itself to three events of
 * ChattingState and writes them down as text. The first test runs one sequence of commands twice,
 * with and without it, and expects the same lists both times.
 */
#include "account/FriendInfo.h"
#include "account/states/SocialStates.h"
#include "net/Web.h"
#include "support/CommandsTest.h"
#include "support/Screen.h"
#include "ui/MessageBox.h"

namespace {

/// A screen of the lobby that writes down what it is told.
struct Listener : engine::Component {
    // Each event ends with a space, so two refreshes for one answer would show as "refresh refresh
    // " and fail the comparison.
    std::string told;

    void Loaded() override {
        ChattingState& chat = *ChattingState::Singleton();
        chat.Refresh.Listen(this, &Listener::Refresh);
        chat.SetChannel.Listen(this, &Listener::Channel);
        chat.UpdateChat.Listen(this, &Listener::Chat);
    }
    void Refresh() { told += "refresh "; }
    void Channel(int channel, int newest) {
        told += "channel " + std::to_string(channel) + " " + std::to_string(newest) + " ";
    }
    // An answer without "msgs" still calls this, with a null that is written as "null".
    void Chat(const engine::Json& lines) { told += lines.Write() + " "; }
};

struct SocialCommandsTest : CommandsTest {
    Screen screen{app};
    FriendInfo& friends = *me.Friends;
};

}  // namespace

TEST_F(SocialCommandsTest, AnswersReachWhoIsThere) {
    web.chatChannel = 5;
    constexpr const char* two = R"({"code":200,"friends":[{"usn":8,"nickname":"Bob"},{"usn":9}]})";
    // The rows build on each other: two friends arrive, the refused deletion keeps both, the next
    // one removes Bob. A search that finds nobody (404) still refreshes, while the failures with
    // 500 tell nothing.
    const struct {
        std::function<void()> ask;
        const char *answer, *told;
    } cases[] = {
        {[&] { web.FriendSearch("Bob"); }, R"({"code":200,"friend":{"usn":8,"nickname":"Bob"}})", "refresh "},
        {[&] { web.FriendSearch("Eve"); }, R"({"code":404})", "refresh "},
        {[&] { web.FriendSelect(8, true); }, two, "refresh "},
        {[&] { web.FriendSelect(8, true); }, R"({"code":500})", ""},
        {[&] { web.FriendDelete(8); }, R"({"code":500})", ""},
        {[&] { web.FriendDelete(8); }, R"({"code":200})", "refresh "},
        {[&] { web.FriendInviteList(); }, two, "refresh "},
        {[&] { web.GameInviteList(); }, R"({"code":200,"invite":[{"usn":8,"idx":1,"ip":"h:1"}]})", "refresh "},
        {[&] { web.ChattingEnter(); }, R"({"code":200,"idx":"70"})", "channel 5 70 "},
        {[&] { web.ChattingList(70); }, R"({"code":200,"msgs":[{"idx":71}]})", R"([{"idx":71}] )"},
        {[&] { web.SendChatting(71, "hi", false); }, R"({"code":200})", "null "},
        {[&] { web.SendChatting(71, "hi", false); }, R"({"code":500,"msgs":[]})", ""},
    };
    for (const bool isThere : {true, false}) {  // without the lobby all of it is kept just the same
        // Added before the commands are asked, since Loaded is what hooks it to the events.
        Listener* listener = isThere ? engine::Object::Make("Chat", screen.root->object)->Add<Listener>() : nullptr;
        // Emptied first, so the second round cannot pass on what the first one stored.
        friends = {};
        for (const auto& each : cases) {
            each.ask();
            server.Answer(each.answer);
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
    // This list is not emptied between the rounds, so a size of 2 shows that a new answer replaces
    // the old one and does not add to it.
    EXPECT_EQ(ChattingState::Singleton()->FindFriend.size(), 2u);
}

TEST_F(SocialCommandsTest, TheRankingComesWithTheOwnPlaces) {
    Locked(web.Ranking());
    server.Answer(R"({"code":200,"NRank":[{"usn":1,"rank":1,"cnt":10,"win":4}],"PRank":[{"usn":1},{"usn":2}],
                      "myNRank":{"rank":40,"cnt":8,"win":2}})");
    EXPECT_FALSE(MessageBox::IsLock());
    // The answer has no losses; they are worked out as 10 matches - 4 wins = 6.
    EXPECT_EQ(friends.rankList.at(0)->lose, 6);
    EXPECT_EQ(friends.rankList2.size(), 2u);
    EXPECT_EQ(me.rank[0].rank, 40);
    // The answer brings no own place for the second ranking, which then reads as 0.
    EXPECT_EQ(me.rank[1].rank, 0);
}
