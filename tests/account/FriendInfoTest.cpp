/*
 * Feeds hand-written server lists to FriendInfo and Master and checks what they hold afterwards.
 * Friends and invitations are looked up by usn, rankings by position. The lists differ in what a
 * null Json does: it empties the friends but leaves the invitations alone, so the order of updates
 * within a test matters.
 */
#include "account/FriendInfo.h"

#include <gtest/gtest.h>

#include "engine/base/Json.h"
#include "engine/scene/App.h"

using engine::Date;
using engine::Json;

struct FriendInfoTest : testing::Test {
    engine::App app{{.headless = true}};
    FriendInfo friends;

    // The result is dereferenced without a check, so the text must be valid JSON.
    static Json Parse(std::string_view text) { return *Json::Parse(text); }
};

// Friend 4 sends its usn as text and still lands under the number 4. It has no sgp, so its server
// falls back to 1.
TEST_F(FriendInfoTest, ListsAreReplacedWhole) {
    friends.Update(Parse(R"([{"usn": 3, "nickname": "Aa", "lv": 4, "champ": 7, "sgp": 2},
                             {"usn": "4", "nickname": "Bb", "lv": 4, "iconid": 9, "champ": 7},
                             {"usn": 3, "nickname": "Cc", "lv": 5, "iconid": 1}])"));
    EXPECT_TRUE(friends.IsFriend(3) && friends.IsFriend(4));
    EXPECT_EQ(friends.friendlist[3]->nickname, "Cc") << "the last one counts";
    EXPECT_EQ(friends.friendlist[4]->icon, 9);
    EXPECT_EQ(friends.friendlist[4]->server, 1);
    friends.Update(Json());
    EXPECT_TRUE(friends.friendlist.empty());
    friends.UpdateRank(Parse(R"([{"usn": 1, "rank": 2, "cnt": 10, "win": 4}])"));
    // Losses aren't sent but worked out: 10 games less 4 won.
    EXPECT_EQ(friends.rankList[0]->lose, 6);
}

TEST_F(FriendInfoTest, OnlyNewerInvitationsReplaceOlderOnes) {
    const auto invite = [](int index, const char* time) {
        Json list = Json::List();
        list.Add(Parse(R"({"usn": 5, "nickname": "Dd", "lv": 1, "iconid": 1, "ip": "10.0.0.7:4401", "map": 2})"));
        Json entry = list.At(0);
        entry["idx"] = index;
        entry["time"] = time;
        return Json::List({entry});
    };
    // An invitation replaces the held one only with a higher index, whatever its time. Index 3 at
    // 12:00 is ignored and doesn't move the newest time either; index 6 at 09:00 is taken, yet the
    // newest time stays at 10:00 because it never goes back.
    const struct {
        int index;
        const char* time;
        int held;
        Date newest;
    } steps[] = {{4, "2020-01-01 10:00:00", 4, Date(2020, 1, 1, 10)},
                 {4, "2020-01-01 11:00:00", 4, Date(2020, 1, 1, 10)},
                 {3, "2020-01-01 12:00:00", 4, Date(2020, 1, 1, 10)},
                 {6, "2020-01-01 09:00:00", 6, Date(2020, 1, 1, 10)},
                 {7, "2020-01-01 13:00:00", 7, Date(2020, 1, 1, 13)}};
    for (const auto& step : steps) {
        friends.UpdateGameInvite(invite(step.index, step.time));
        EXPECT_EQ(friends.gameList[5]->index, step.held);
        EXPECT_EQ(friends.lastGameInvite, step.newest) << step.index;
    }
    // Null means no news and keeps the invitation, unlike the empty list below, which clears it.
    friends.UpdateGameInvite(Json());
    ASSERT_EQ(friends.gameList.size(), 1u);
    EXPECT_EQ(friends.gameList[5]->address, "10.0.0.7");
    EXPECT_EQ(friends.gameList[5]->port, 4401);
    friends.UpdateGameInvite(Json::List());
    EXPECT_TRUE(friends.gameList.empty()) << "the room has closed";
}

TEST_F(FriendInfoTest, AProfileHasRoomForThreeChampionsEach) {
    Master master;
    Json list = Json::List();
    for (int id = 1; id <= 5; ++id) {
        Json champ = Parse(R"({"grade": 2, "lv": 3, "play": 4, "win": 1, "kill": 2.6, "death": 1.5, "kda": "3.25"})");
        champ["champid"] = id;
        list.Add(champ);
    }
    // Part 1 fills places 3 to 5, so champions 4 and 5 of the list find no room. The null list for
    // part 0 must leave part 1 as it is.
    master.UpdateChamp(list, 1);
    master.UpdateChamp(Json(), 0);
    EXPECT_EQ(master.champ, (std::array<uint32_t, 6>{0, 0, 0, 1, 2, 3}));
    // Kills are rounded, 2.6 to 3, while kda keeps its fraction and may come as text.
    EXPECT_FLOAT_EQ(master.kill[3], 3);
    EXPECT_FLOAT_EQ(master.kda[5], 3.25f);
    master.UpdateRank("1,2,3,4,5,6,7");
    EXPECT_EQ(master.rank, (std::array{1, 2, 3, 4, 5}));
}
