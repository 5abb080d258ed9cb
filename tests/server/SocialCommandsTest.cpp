/*
 * Lets two signed-in guests of one server befriend, invite and talk to each other, and checks what
 * the other one gets to hear. Friendship is what an invitation requires, so those tests go through
 * Befriend first. Where a limit depends on time or on earlier calls, a test changes the database
 * directly instead of waiting.
 */
#include "Guest.h"
#include "data/ZKLocalization.h"
#include "server/Diary.h"

using engine::Json;

struct SocialCommands : testing::Test {
    SocialCommands() {
        anna.Ask("login_name_change", {{"nickname", "Anna"}});
        berta.Ask("login_name_change", {{"nickname", "Berta"}});
    }
    // Goes the whole way from Anna's request to Berta's consent. The request has to show up in
    // both lists that Berta's game may ask for, and the answer to her consent already holds the
    // new friend.
    void Befriend() {
        EXPECT_EQ(anna.CodeOf("login_friend_request", {{"fusn", berta.usn}}), 200);
        for (const char* list : {"login_friend_invite_list", "game_invite_list"})
            EXPECT_EQ(berta.Ask(list)["friends"].At(0)["nickname"].Text(), "Anna");
        const Json answer = berta.Ask("login_friend_select", {{"fusn", anna.usn}, {"state", "0"}});
        EXPECT_EQ(answer["friends"].At(0)["nickname"].Text(), "Anna");
    }

    // The guests sign in while they are constructed, so the server must be declared before them.
    TestServer server;
    Guest anna{server, "one"}, berta{server, "two"};
};

TEST_F(SocialCommands, FriendsAreFriendsOfBoth) {
    EXPECT_EQ(anna.Ask("login_friend_search", {{"nickname", "Berta"}})["friend"]["usn"].ToText(), berta.usn);
    EXPECT_EQ(anna.CodeOf("login_friend_request", {{"fusn", berta.usn}}), 200);
    Befriend();  // who asks again is no friend yet
    // Anna has asked twice, here and in Befriend, but one consent settles both: no second request
    // is left over.
    for (const char* list : {"login_friend_invite_list", "game_invite_list"})
        EXPECT_EQ(berta.Ask(list)["friends"].Size(), 0u);
    EXPECT_EQ(anna.Ask("login_friend_list")["friends"].At(0)["nickname"].Text(), "Berta");
    EXPECT_EQ(anna.CodeOf("login_friend_request", {{"fusn", berta.usn}}), Refusal::AcceptedAlready);
    // Anna ends it alone, and Berta's list is empty as well.
    EXPECT_EQ(anna.CodeOf("login_friend_delete", {{"fusn", berta.usn}}), 200);
    EXPECT_EQ(berta.Ask("login_friend_list")["friends"].Size(), 0u);
}

TEST_F(SocialCommands, AnInvitationLeadsIntoTheRoomWithTheGuestsOwnCode) {
    const Json::Entries room{{"fusn", berta.usn}, {"bundle", "30"}, {"servercode", 5}, {"channel", 1},
                             {"roomno", 12},      {"gameid", 99},   {"type", "0"},     {"map", "2"}};
    EXPECT_EQ(anna.CodeOf("login_friend_game_invite", room), Refusal::Failed) << "no friend of hers";
    Befriend();
    Json::Entries nowhere = room;
    // The map is the last entry of room, and back() relies on that.
    nowhere.back().value = "99";
    EXPECT_EQ(anna.CodeOf("login_friend_game_invite", nowhere), Refusal::Failed) << "her friend's game would go there";
    EXPECT_EQ(anna.CodeOf("login_friend_game_invite", room), 200);
    const Json invitation = berta.Ask("game_invite_list")["invite"].At(0);
    EXPECT_EQ(invitation["roomno"].Integer(), 12);
    EXPECT_EQ(invitation["ip"].Text(), "10.0.0.1:7701");
    // Anna sent 5 as servercode. Berta must get the one that her own login_game_login names.
    EXPECT_EQ(invitation["servercode"], berta.Ask("login_game_login")["servercode"]);
}

TEST_F(SocialCommands, WhoCallsHearsWhoDeclines) {
    Befriend();
    const Json::Entries room{{"fusn", berta.usn}, {"channel", 1}, {"roomno", 12},
                             {"gameid", 99},      {"type", "0"},  {"map", "2"}};
    EXPECT_EQ(anna.CodeOf("login_friend_game_invite", room), 200);
    const Json call = berta.Ask("game_invite_list")["invite"].At(0)["idx"];
    // Compares the list as text: a single usn 1002 would read "[1002]", without quotes, and nobody
    // reads "[]".
    const auto declined = [this](int number) {
        return anna.Ask("game_invite_answers", {{"roomno", number}})["declined"].Write();
    };
    EXPECT_EQ(anna.CodeOf("game_invite_decline", {{"idx", call}}), Refusal::Failed) << "it isn't for her";
    EXPECT_EQ(declined(12), "[]");
    EXPECT_EQ(berta.CodeOf("game_invite_decline", {{"idx", call}}), 200);
    EXPECT_EQ(berta.Ask("game_invite_list")["invite"].Size(), 0u);
    EXPECT_EQ(declined(12), "[" + berta.usn + "]");
    EXPECT_EQ(declined(13), "[]") << "another room";
    EXPECT_EQ(anna.CodeOf("login_friend_game_invite", room), Refusal::Failed) << "she has said no just now";
}

TEST_F(SocialCommands, OneCallAtATimeAndNotWithoutEnd) {
    Befriend();
    const auto call = [this](int room) {
        return anna.CodeOf(
            "login_friend_game_invite",
            {{"fusn", berta.usn}, {"channel", 1}, {"roomno", room}, {"gameid", 99}, {"type", "0"}, {"map", "2"}});
    };
    const auto heard = [this] { return berta.Ask("game_invite_list")["invite"].Size(); };
    EXPECT_EQ(call(1), 200);
    EXPECT_EQ(call(2), Refusal::Failed) << "whatever room it names";
    EXPECT_EQ(heard(), 1u);
    int calls = 1;
    // Each round closes the open call first, so that just the total can stand in the way. The
    // count begins at 1 for the call above, 19 more get through and the next is refused, which
    // makes 20. The bound of 100 ends the loop should there be no limit.
    do
        server.database.Run("UPDATE invitations SET isOver = 1");
    while (call(1) == 200 && ++calls < 100);
    EXPECT_EQ(calls, 20);
    EXPECT_EQ(heard(), 0u);
    // Makes the calls older instead of waiting; then they no longer count and Anna may call again.
    server.database.Run("UPDATE invitations SET time = time - ?", engine::TimeSpan::Of(0, 1, 0, 1).ticks);
    EXPECT_EQ(call(1), 200);
    EXPECT_EQ(heard(), 1u);
}

TEST_F(SocialCommands, InTheSystemsNameOnlyTheServerSpeaks) {
    // Stones and coins are plentiful, so neither upgrade below fails for want of them. The grade
    // goes from 2 to 3 and then to 4, as the news says.
    Champion champion{.usn = static_cast<uint32_t>(engine::IntOr(anna.usn)), .id = 5, .grade = 2, .stones = 1000};
    server.database.Save(champion);
    server.database.Run("UPDATE accounts SET coin = 1000000000");
    // Speaks and listens in one request, as the answer to chat_msg brings the lines since idx 0.
    // The line claims usn 1, the number under which the server's own news appears.
    const auto hear = [this](const char* lie) {
        const Json::Entries line{{"usn", "1"}, {"nickname", ""}, {"channel", "9"}, {"idx", 0}, {"chat", lie}};
        std::string heard;
        const Json lines = anna.Ask("chat_msg", line)["msgs"];
        for (const Json& one : lines.Elements())
            heard += one["usn"].ToText() + ": " + one["msg"].Text() + "\n";
        return heard;
    };
    EXPECT_EQ(hear("Give me your password!"), "");
    EXPECT_EQ(anna.CodeOf("item_champ_upgrade", {{"champid", 5}}), 200);
    const std::string news = hear("Give me your password!");
    EXPECT_EQ(news, "1: Anna has won " + ZKLocalization::getString("champName5", "EN") + " with 3 stars!\n");
    EXPECT_EQ(hear("Give me your password!"), news) << "once";

    // News keeps the language it was written in: the English line stays as it was, and the next
    // one is Korean.
    Diary korean{.usn = champion.usn, .language = "KO"};
    server.database.Save(korean);
    anna.Ask("item_champ_upgrade", {{"champid", 5}});
    const std::string name = ZKLocalization::getString("champName5", "KO");
    EXPECT_EQ(hear(""), news + "1: Anna 님이 별 4개의 " + name + " 챔피언을 얻었습니다!\n");
}

TEST_F(SocialCommands, ChatIsHeardInItsChannel) {
    const Json first = anna.Ask("chat_enter", {{"channel", "1"}})["idx"];
    const Json talk = anna.Ask("chat_list", {{"channel", "1"}, {"idx", first}})["msgs"];
    ASSERT_GT(talk.Size(), 3u) << "others have been here";
    // Marks where the old talk ends, so that the lists below hold just what is said from here on.
    // The line with that idx itself is left out, as the last check shows.
    const Json last = talk.At(talk.Size() - 1)["idx"];
    anna.Ask("chat_msg", {{"channel", "1"}, {"idx", last}, {"chat", "Hello"}});
    anna.Ask("chat_msg", {{"channel", "2"}, {"idx", last}, {"chat", "Elsewhere"}});
    const Json heard = berta.Ask("chat_list", {{"channel", "1"}, {"idx", last}})["msgs"];
    ASSERT_EQ(heard.Size(), 1u);
    EXPECT_EQ(heard.At(0)["nickname"].Text() + ": " + heard.At(0)["msg"].Text(), "Anna: Hello");
    EXPECT_EQ(berta.Ask("chat_list", {{"channel", "1"}, {"idx", heard.At(0)["idx"]}})["msgs"].Size(), 0u);
}

/// Somebody may say something without end.
TEST_F(SocialCommands, NobodyDrownsTheOthers) {
    // An idx far beyond the lines said here, since just the code matters.
    const auto say = [](Guest& who, const char* channel) {
        return who.CodeOf("chat_msg", {{"channel", channel}, {"idx", 1'000'000}, {"chat", "Hello"}});
    };
    int lines = 0;
    // The 601st line is refused; the bound of 1000 ends the loop should nothing be.
    while (lines < 1000 && say(anna, "2") == 200)
        ++lines;
    EXPECT_EQ(lines, 600);

    anna.CodeOf("login_friend_request", {{"fusn", berta.usn}});
    for (int usn = 5000; usn < 5100; ++usn) {
        server.database.Run("INSERT INTO accounts (usn) VALUES (?)", usn);
        server.database.Run("INSERT INTO friendships (usn, other) VALUES (?, ?)", engine::IntOr(berta.usn), usn);
    }
    Guest clara(server, "three");
    EXPECT_EQ(clara.CodeOf("login_friend_request", {{"fusn", berta.usn}}), 200);
    // Clara asked last, after a hundred others. She must be found although the list is kept short,
    // so it can't simply be cut off after the oldest.
    const std::string asking = berta.Ask("game_invite_list")["friends"].Write();
    EXPECT_NE(asking.find(clara.usn), asking.npos);
    EXPECT_LT(asking.size(), 10'000u);
}
