/*
 * Checks the arena commands: the player's teams, the opponents and their items, the count of
 * fights and the ranking. Answers are fed through `server.Answer()` and their effect is read from
 * `me.arena`, which the tests share with the handlers. Some handlers queue a further command when
 * they are done, so a single call can start a chain, and `Waiting()` shows how far it has come.
 */
#include "account/ArenaInfo.h"
#include "account/FriendInfo.h"
#include "account/states/ModeStates.h"
#include "net/Web.h"
#include "support/CommandsTest.h"
#include "support/Screen.h"

using engine::Json;

struct ArenaCommandsTest : CommandsTest {
    ArenaInfo& arena = *me.arena;

    // A grade above 0 is what makes a champion available for the team that `ArenaMyInfo` puts
    // together.
    void Own(std::initializer_list<uint32_t> champions) {
        for (const uint32_t id : champions)
            me.getChamp(id)->grade = 1;
    }
    /// The commands that wait, oldest first.
    std::vector<int> Waiting() const {
        std::vector<int> commands;
        for (const auto& packet : web.requestList)
            commands.push_back(packet->command);
        return commands;
    }
};

TEST_F(ArenaCommandsTest, WhoeverComesForTheFirstTimeGetsATeam) {
    Own({2, 5, 9, 12});
    web.ArenaMyInfo();
    // Without a "slot" in the answer a team is made up: the first three owned champions, 2, 5 and
    // 9, go to the places 2, 5 and 8, and 12 is left over. It serves for defence and attack.
    server.Answer(Ok({{"rank", 700}}));
    EXPECT_EQ(arena.getFormation(ArenaInfo::Defence), "2:2,5:5,8:9");
    EXPECT_EQ(arena.getFormation(ArenaInfo::Attack), "2:2,5:5,8:9");
    EXPECT_EQ(arena.formationCount, (std::array{3, 3}));
    EXPECT_EQ(arena.rank, 700);
    EXPECT_EQ(server.Sent()["team"].Text(), "2:2,5:5,8:9");
    // The new defence is sent first. The list of opponents is asked for only when that has been
    // answered.
    EXPECT_EQ(Waiting(), (std::vector<int>{WebServerRequest::colosseum_def_set}));
    server.Answer(Ok());
    EXPECT_EQ(Waiting(), (std::vector<int>{WebServerRequest::colosseum_list}));
    server.Answer(R"({"code": 200, "rank": 699, "colosseum": [{"usn": 5, "fp": 900}, {"usn": 6}]})");
    EXPECT_EQ(arena.opponents[1].usn, 6u);

    // The next time he has one, and the attack stays his own.
    arena.setFormation(ArenaInfo::Attack, "1:12");
    web.ArenaMyInfo();
    // With a "slot" nothing has to be sent, so the list follows directly.
    server.Answer(Ok({{"slot", "3:5"}}));
    EXPECT_EQ(Waiting(), (std::vector<int>{WebServerRequest::colosseum_list}));
    EXPECT_EQ(arena.getFormation(ArenaInfo::Attack), "1:12");
    // The list request still waiting is removed, so that the next check sees only what the answer
    // to the new team adds.
    web.requestList.clear();
    web.ArenaSetfomation();
    server.Answer(Ok());
    EXPECT_TRUE(web.requestList.empty()) << "the opponents are known";
}

TEST_F(ArenaCommandsTest, ASmallTeamCountsItsMembers) {
    Own({7});
    web.ArenaMyInfo();
    server.Answer(Ok());
    EXPECT_EQ(arena.formationCount, (std::array{1, 1}));
    EXPECT_EQ(arena.getFormation(ArenaInfo::Defence), "2:7");
}

TEST_F(ArenaCommandsTest, OpponentsWearTheirOwnItems) {
    // `index` picks the opponent that `ArenaInfo` asks about, so the request carries his usn 77
    // and not the player's.
    arena.opponents[1].usn = 77;
    arena.index = 1;
    web.ArenaInfo();
    EXPECT_EQ(server.Sent().Write(), R"({"usn":"77"})");
    // The item has the key 70, which is also the last value of the champion below; that ties the
    // two together.
    Json sword = ItemObject(70, 1203);
    sword["p1"] = 1;
    sword["p1v"] = 1000;
    server.Answer(
        Ok({{"relic", Json::List({sword})}, {"champ", Json::List({ChampObject(4, 2, 70)})}, {"slot", "5:4"}}));
    const ArenaInfo::Opponent& opponent = arena.getOpponent();
    // The opponent's things must not end up with the player: his inventory stays empty and his own
    // champion 4 keeps grade 0.
    EXPECT_TRUE(me.Inven->items.empty());
    EXPECT_EQ(me.getChamp(4)->grade, 0);
    EXPECT_GE(opponent.power, 100);
    EXPECT_EQ(opponent.getFormation(), "5:4");
    web.ArenaInfo();
    server.Answer(Ok({{"slot", "5:4"}}));
    EXPECT_EQ(opponent.Inven->items.size(), 1u) << "without a list he keeps them";
}

TEST_F(ArenaCommandsTest, FightsAreCountedWhenTheyStart) {
    // The game ids "-1" and "-2" come with a successful answer but start no fight, so the count
    // stays at 3. Only "a9" brings it down to 2.
    const struct {
        const char* game;
        int left;
    } cases[] = {{"-1", 3}, {"-2", 3}, {"a9", 2}};
    arena.count = 3;
    for (const auto& each : cases) {
        web.ArenaStart();
        EXPECT_EQ(server.Answer(Ok({{"gameid", each.game}})), WebServerRequest::Success);
        EXPECT_EQ(arena.count, each.left);
    }
    // The game id "a9" was remembered from the last start.
    web.ArenaFinish(1, 61, "1,0,1", "0,0");
    EXPECT_EQ(Asked(), R"({"gameid":"a9","clear":"1","team":"1,0,1","defteam":"0,0","playtime":"61"})");
    server.Answer(Ok({{"rank", 12}}));
    EXPECT_EQ(arena.rank, 12);
    web.ArenaInit();
    server.Answer(Ok());
    EXPECT_EQ(arena.count, 3);
}

TEST_F(ArenaCommandsTest, TheRankingTellsTheOwnPlace) {
    web.ArenaRanking();
    server.Answer(R"({"code": 200, "top50": [{"usn": 3, "rank": 1, "fp": 9000}], "myrank": {"rank": 55, "fp": 1200}})");
    EXPECT_EQ(me.Friends->rankList3.at(0)->power, 9000);
    EXPECT_EQ(me.rank[2].rank, 55);
    // The player's own "fp" is stored in `win`, whereas for the others in the list it becomes
    // `power`.
    EXPECT_EQ(me.rank[2].win, 1200);
}
