/*
 * Checks the arena's data: formations written as text, the power of a team, the list of opponents
 * and the history of fights. Each test feeds text or JSON to the account's own ArenaInfo and reads
 * back its fields, with malformed and surplus entries among the input. Champion 11 is given to the
 * account beforehand, since skins and power depend on what it owns.
 */
#include "account/ArenaInfo.h"

#include <gtest/gtest.h>

#include "account/ChampSkinManager.h"
#include "account/MyInfo.h"
#include "account/RegisterAccount.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Json.h"
#include "engine/scene/App.h"

using engine::Json;

struct ArenaInfoTest : testing::Test {
    engine::App app{{.headless = true}};
    // Declared after app, so that Arena() sets up the account when the app already exists.
    ArenaInfo& arena = Arena();

    static ArenaInfo& Arena() {
        RegisterAccount();
        ZKGlobalData::Singleton()->maxChamp = 21;
        MyInfo::Singleton()->setChamp(std::make_shared<ChampInfo>(11));
        return *MyInfo::Singleton()->arena;
    }
    static Json Parse(const char* text) { return *Json::Parse(text); }
};

TEST_F(ArenaInfoTest, FormationsAreTextsWithSkins) {
    ChampSkinManager::Singleton()->selectSkinDic[11] = 2;
    // Each entry is place:champion, with the skin in thousands: skin 2, chosen above for champion
    // 11, turns 5:11 into 5:2011, while 5:1011 keeps its skin 1. The result is sorted by place.
    // Places run from 1 to 9, so 0 and 10 are dropped, as are entries that lack a valid number on
    // either side.
    const struct {
        const char* text;
        const char* written;
        int count;
    } cases[] = {{"", "", 0},
                 {"5:11", "5:2011", 1},
                 {"5:1011,1:3", "1:3,5:1011", 2},                            // the skin that it brings along
                 {"1:1,2:2,3:3,4:4,5:5,6:6,2:7", "1:1,2:2,3:3,4:4,5:5", 5},  // a sixth one has no place
                 {"9:4,0:5,10:6,x:7,8,3:,4:-2,:1", "9:4", 1}};
    for (const auto& each : cases) {
        arena.setFormation(ArenaInfo::Attack, each.text);
        EXPECT_EQ(arena.getFormation(ArenaInfo::Attack), each.written) << each.text;
        EXPECT_EQ(arena.formationCount[ArenaInfo::Attack], each.count) << each.text;
    }
    // Saves 9:4, which the last case left behind.
    arena.saveFomation();
    arena.setFormation(ArenaInfo::Attack, "");
    arena.loadFomation();
    EXPECT_EQ(arena.getFormation(ArenaInfo::Attack), "9:4");
    MyInfo::Singleton()->user->usn = 5;  // somebody else on this device
    arena.setFormation(ArenaInfo::Attack, "1:3");
    // Nothing was saved under this usn, so loading leaves the formation as it is.
    arena.loadFomation();
    EXPECT_EQ(arena.getFormation(ArenaInfo::Attack), "1:3");
}

TEST_F(ArenaInfoTest, PowerIsTheSumOfWhatCounts) {
    ZKStatusData& stats = *MyInfo::Singleton()->getChamp(11)->finalStatus;
    stats.SetLife(0, 10000);
    stats.SetMagic(0, 300);
    stats.SetPhysicalDamage(0, 100.9f);
    stats.SetMagicalDamage(0, 20);
    stats.SetPhysicalDefence(0, 3);
    stats.SetMagicalDefence(0, 4);
    stats.SetMoveSpeed(0, 5);
    arena.setFormation(ArenaInfo::Defence, "1:11,2:12");
    // 10000 / 10 + 300 / 10 + 100.9 + 20 + 3 + 4 is 1157.9, and the fraction is dropped. Move
    // speed doesn't count, nor does champion 12, which the account wasn't given.
    EXPECT_EQ(arena.power[ArenaInfo::Defence], 1157);
    arena.setFormation(ArenaInfo::Defence, "");
    EXPECT_EQ(arena.power[ArenaInfo::Defence], 0);
}

TEST_F(ArenaInfoTest, AnotherOpponentBringsHisOwnChampions) {
    arena.Update(Parse(R"([{"usn": 5, "nickname": "A", "fp": 10}, {"usn": 6}, {"usn": 7}, {"usn": 8}])"));
    // The grade serves as a mark: it survives an update with the same usn in this place, even
    // under a new name, and goes when usn 9 takes the place over.
    arena.opponents[0].getChamp(3)->grade = 4;
    arena.Update(Parse(R"([{"usn": 5, "nickname": "B"}, {"usn": 9}])"));
    EXPECT_EQ(arena.opponents[0].name, "B");
    EXPECT_EQ(arena.opponents[0].getChamp(3)->grade, 4);
    EXPECT_EQ(arena.opponents[2].usn, 0u);
    arena.Update(Parse(R"([{"usn": 9}])"));
    EXPECT_TRUE(arena.opponents[0].champs.empty());
    arena.Update(Json());
    EXPECT_EQ(arena.opponents[0].usn, 0u);
}

TEST_F(ArenaInfoTest, PastFightsShowBothSides) {
    // Teams keep the order of the text without places and skins, so 2:2003 becomes champion 3.
    // Short lists are filled up with 0, and a sixth entry is cut off. The empty record still
    // counts as a fight.
    arena.UpdateHistory(Parse(R"([{"type": 1, "result": 1, "fp": 900, "targetfp": 800, "team": "2:2003,5:11",
        "survive": "1,0", "targetteam": "1:1,2:2,3:3,4:4,5:5,6:6", "targetsurvive": "0,0,0,0,0,1", "playtime": 61,
        "nickname": "A", "gtime": "2024-05-06 18:00:00"}, {}])"));
    ASSERT_EQ(arena.historyList.size(), 2u);
    const ArenaInfo::History& fight = arena.historyList[0];
    EXPECT_EQ(fight.team[0], (std::array{3, 11, 0, 0, 0}));
    EXPECT_EQ(fight.team[1], (std::array{1, 2, 3, 4, 5}));
    EXPECT_EQ(fight.alive[0], (std::array{1, 0, 0, 0, 0}));
    EXPECT_EQ(fight.power, (std::array{900, 800}));
    EXPECT_EQ(fight.time, engine::Date(2024, 5, 6, 18));
    // A missing answer keeps the old list, whereas an empty list clears it.
    arena.UpdateHistory(Json());
    EXPECT_EQ(arena.historyList.size(), 2u);
    arena.UpdateHistory(Json::List());
    EXPECT_TRUE(arena.historyList.empty());
}
