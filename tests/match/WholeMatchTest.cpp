#include <gtest/gtest.h>

#include <algorithm>

#include "RegisterRooms.h"
#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ZKGlobalData.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "match/TrialMatch.h"
#include "match/ZKGameManager.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKGameWorld.h"
#include "support/TestContent.h"

extern "C" size_t __sanitizer_get_current_allocated_bytes();

namespace {

constexpr float Minute = 60;

struct WholeMatchTest : testing::Test {
    engine::App app{{.headless = true}};
    std::vector<int> sums;  // of all units, by turn

    WholeMatchTest() { RegisterRooms(); }

    /// Sets a match up in place of the last one. Nothing has stepped yet.
    void Open(const TrialMatch& match) {
        match.Open();
        do
            app.Frame(0.2f);
        while (!ZKGameWorld::Singleton());
        sums.clear();
        ZKGameWorld::Singleton()->watchUpdate.push_back([this](float) {
            if (ZKFixedUpdator::Singleton()->CurrentStep() == 0) sums.push_back(ZKSlaveTurnClient::CheckSum());
        });
    }
    static bool IsPlaying() { return ZKGlobalData::Singleton()->gameState == ZKGlobalData::GameState::GamePlaying; }
    static void Play(float seconds) {
        while (IsPlaying() && ZKFixedUpdator::currentTime() < seconds)
            TrialMatch::Advance();
    }
    /// A short match: one blow fells each structure of either side.
    static void LeaveInRuins() {
        for (GameInfo::Team force : {GameInfo::Blue, GameInfo::Red})
            for (const ZKUnitEntity* unit : ZKGameWorld::Singleton()->GetTeamInfoByForce(force)->ourUnitList)
                if (unit->Is(ZKGameDataDefine::ENTITYTYPE_STRUCTURE)) unit->Combat()->SetCurrentLifePoint(1);
    }
    static int CountObjects(const std::vector<engine::Object*>& objects) {
        int count = 0;
        for (const engine::Object* object : objects)
            count += 1 + CountObjects(object->Children());
        return count;
    }
    static int CountObjects() {
        int count = 0;
        for (const engine::Scene* scene : engine::Scene::All())
            count += CountObjects(scene->Roots());
        return count;
    }
};

}  // namespace

TEST(WholeMatch, IsGivenUpWhenThereIsNoneToPlay) {
    const TestContent content{{"Scenes/Empty.xml", "<Scene/>"}};
    EXPECT_FALSE(TrialMatch::PlayUntil(Minute));
}

TEST(WholeMatch, IsComputedAlikeWhenNobodyWillEverSeeIt) {
    std::vector<int> sums;
    for (const bool unseen : {false, true}) {
        const engine::App app{{.headless = true, .unseen = unseen}};
        RegisterRooms();
        TrialMatch{}.Open();
        TrialMatch::PlayUntil(2 * Minute);
        sums.push_back(ZKSlaveTurnClient::CheckSum());
    }
    EXPECT_EQ(sums[0], sums[1]);
}

TEST_F(WholeMatchTest, IsComputedAlikeWhateverWasBeforeAndHoweverLongFramesAre) {
    const TrialMatch match{.champions = {3, 7, 12, 16, 9, 20}};
    Open(match);
    LeaveInRuins();
    Play(60 * Minute);
    EXPECT_FALSE(IsPlaying());
    EXPECT_NE(GameInfo::Singleton()->result.victory, -2);
    const std::vector<int> first = sums;

    ZKGameManager::Singleton()->InitializeRandomNumber(12345);
    Open(match);
    LeaveInRuins();
    TrialMatch::Advance();
    while (ZKFixedUpdator::currentTime() < Minute)
        app.Frame(0.07f);
    Play(60 * Minute);
    const auto [here, there] = std::mismatch(sums.begin(), sums.end(), first.begin(), first.end());
    EXPECT_TRUE(here == sums.end() && there == first.end()) << "differs from turn " << here - sums.begin();
}

/// What is still held at the end is told by the sanitizer, what piles up meanwhile by the counts.
TEST_F(WholeMatchTest, TenInOneRunLeaveNothingBehind) {
    constexpr size_t slack = 20'000;  // bytes
    int objects[2] = {};              // by map
    size_t memory[2] = {};
    for (int number = 0; number < 10; ++number) {
        Open({.map = number % 2 ? GameInfo::Arena : GameInfo::Bridge});
        if (number < 2) objects[number] = CountObjects();
        EXPECT_EQ(CountObjects(), objects[number % 2]) << "match " << number;
        const size_t used = __sanitizer_get_current_allocated_bytes();
        if (number < 4) memory[number % 2] = used;
        EXPECT_LT(used, memory[number % 2] + slack) << "match " << number;
        Play(Minute / 2);
    }
}
