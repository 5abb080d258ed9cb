/*
 * Checks the shared record of the current match: how many players a match size means, what Reset
 * clears, and how the slots of the computer's players get names and champions. The record works
 * together with MyInfo, which supplies the player's own nickname, hero and champions.
 */
#include "data/GameInfo.h"

#include <gtest/gtest.h>

#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Json.h"
#include "engine/base/Ref.h"

struct GameInfoTest : testing::Test {
    // Drops the singletons after each test, so that no slot, name or champion reaches the next
    // one.
    ~GameInfoTest() override { engine::DropSingles(); }
    GameInfo& game = *GameInfo::Singleton();
};

TEST_F(GameInfoTest, CountsPlayersOfASingleSizeOnly) {
    EXPECT_TRUE(game.isMultiPlay());
    // A match value is a single bit: 4 means three players, whereas 3 and 7 mix several sizes and
    // give 0.
    for (auto [match, players] : {std::pair(0, 0), {1, 1}, {2, 2}, {3, 0}, {4, 3}, {7, 0}}) {
        game.match = GameInfo::Match(match);
        EXPECT_EQ(game.players(), players) << match;
    }
    game.mode = GameInfo::Mode::NormalMatch;
    EXPECT_FALSE(game.isMultiPlay());
}

TEST_F(GameInfoTest, ResetKeepsTheModeAndTheLastTwoSlots) {
    game.mode = GameInfo::Mode::PvE;
    game.champs = {5, 6, 7, 8, 9};
    game.enemy = {1, 2, 3, 4, 5};
    game.result.victory = GameInfo::Result::Win;
    game.result.rewardGold = 30;
    game.result.killCount = 4;
    MyInfo::Singleton()->user->hero = 5;
    game.Reset();
    EXPECT_EQ(game.champs, (std::array<uint32_t, 5>{0, 0, 0, 8, 9}));
    EXPECT_EQ(game.enemy, (std::array<uint32_t, 5>{0, 0, 0, 4, 5}));
    EXPECT_EQ(game.result.victory, -2);
    EXPECT_EQ(game.result.rewardGold, 0);
    // Reset clears the outcome and the gold but leaves the kills as they were.
    EXPECT_EQ(game.result.killCount, 4);
    EXPECT_EQ(game.mode, GameInfo::Mode::PvE);
    EXPECT_EQ(MyInfo::Singleton()->user->hero, 0u);
}

TEST_F(GameInfoTest, NamesTheComputersPlayersWithoutRepeats) {
    MyInfo::Singleton()->user->nickname = "Me";
    game.names[4] = "old";
    game.SetOthers({});
    EXPECT_EQ(game.names[0], "");
    game.SetOthers(*engine::Json::Parse(R"(["A", "Me", "B", "A", "C"])"));
    // The own name takes slot 0. "Me" and the second "A" are skipped, so A, B and C fill slots 1
    // to 3 and slot 4 keeps its former name.
    EXPECT_EQ(game.names, (std::array<std::string, 6>{"Me", "A", "B", "C", "old", ""}));
    for (int slot : {1, 2, 3}) {
        EXPECT_TRUE(game.icons[slot] >= 1 && game.icons[slot] <= 11);
        EXPECT_TRUE(game.skins[slot] == 0 || game.skins[slot] == 1);
    }
    game.SetOthers(*engine::Json::Parse(R"(["1", "2", "3", "4", "5", "6"])"));
    // Five slots remain beside the player's own, so the sixth name finds no place.
    EXPECT_EQ(game.names[5], "5");
}

TEST_F(GameInfoTest, DrawsAChampionForAnEmptySlotIfThereIsOne) {
    ZKGlobalData::Singleton()->maxChamp = 3;
    game.enemy[1] = 2;
    EXPECT_EQ(game.GetChamp(1, 1)->id, 2u);
    EXPECT_EQ(game.GetChamp(0, 0), nullptr);
    MyInfo::Singleton()->setChamp(std::make_shared<ChampInfo>(3));
    EXPECT_EQ(game.GetChamp(0, 0), MyInfo::Singleton()->getChamp(3));
}
