/*
 * Plays whole matches between champions led by the computer and checks that they can be repeated:
 * the same match must give the same checksum for each turn, whatever the frame length, the matches
 * before it or the player's own view. Begin opens a match and waits for its world, and KeepSums
 * then hangs a watcher on that world, so it has to be called anew for every match. Other tests
 * look at the lanes walked and at what ten matches in one run leave in memory.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

#include "RegisterRooms.h"
#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "combat/ZKComponent_Combat.h"
#include "data/GameInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Text.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "match/TrialMatch.h"
#include "match/ZKGameManager.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"
#include "support/OtherProcess.h"
#include "support/TestContent.h"

// Belongs to the sanitizer's runtime and tells how many bytes are allocated now. Without a
// sanitizer that offers it, the program does not link.
extern "C" size_t __sanitizer_get_current_allocated_bytes();

namespace {

constexpr float Minute = 60;

/// Sets a match up in place of the last one. Nothing has stepped yet.
void Begin(const TrialMatch& match) {
    // Opening alone does not give a world yet; it appears while frames run. At least one frame
    // runs before the first look, because the world found until then may be that of the last
    // match.
    match.Open();
    do
        engine::App::Current()->Frame(0.2f);
    while (!ZKGameWorld::Singleton());
}
/// Adds the checksum of each turn.
void KeepSums(std::vector<int>& sums) {
    // The watcher keeps a reference to sums, so the vector has to live as long as the world is
    // updated. Only step 0 of a turn adds a value, which makes the index in sums the number of the
    // turn.
    ZKGameWorld::Singleton()->watchUpdate.push_back([&sums](float) {
        if (ZKFixedUpdator::Singleton()->CurrentStep() == 0) sums.push_back(ZKSlaveTurnClient::CheckSum());
    });
}

/// What only one player's screen knows changes all the time: whom he aims at, and how far off he finds everybody.
void AimAtAnybody() {
    // The counter lives in the watcher and grows by 7 for each choice, so the three aims wander
    // through all kinds of entities. With 10 entities the first call takes numbers 7, 4 and 1.
    ZKGameWorld::Singleton()->watchUpdate.push_back([number = 0u](float) mutable {
        ZKGameWorld& world = *ZKGameWorld::Singleton();
        const auto anybody = [&] {
            const auto& all = world.EntityManager()->contEntityList;
            return dynamic_cast<ZKUnitEntity*>(all[(number += 7) % all.size()]);
        };
        // Works on the fields of the world through their addresses. An entity that is no unit
        // makes the cast give null, and then the aim is empty and no distance is written.
        for (ZKUnitEntity** aim : {&world.Target, &world.TargetNext, &world.SkillTarget})
            if ((*aim = anybody())) (*aim)->distance = static_cast<float>(number % 100);
        world.AutoTarget = !world.AutoTarget;
        world.lastTargetChange = static_cast<float>(number);
    });
}

struct WholeMatchTest : testing::Test {
    engine::App app{{.headless = true}};
    std::vector<int> sums;  // of all units, by turn

    WholeMatchTest() { RegisterRooms(); }

    void Open(const TrialMatch& match) {
        Begin(match);
        // Cleared only after Begin, whose frames may still update the last match and its watcher.
        sums.clear();
        KeepSums(sums);
    }
    static bool IsPlaying() { return ZKGlobalData::Singleton()->gameState == ZKGlobalData::GameState::GamePlaying; }
    // The limit is a time on the clock of the match, not a duration, and the end of the match
    // stops it earlier.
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
    // Counts each object together with everything below it; the other overload starts from the
    // roots of all scenes.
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
    // With nothing but an empty scene no match can start, and PlayUntil has to say so instead of
    // waiting.
    const TestContent content{{"Scenes/Empty.xml", "<Scene/>"}};
    EXPECT_FALSE(TrialMatch::PlayUntil(Minute));
}

/// Every champion takes part in one of the matches, with all his skills from the start; two are played on either map.
TEST(WholeMatch, IsComputedAlikeByAnOpponentWhoAimsElsewhereAndSeesNothing) {
    std::future<std::vector<std::string>> other;
    // The other process runs this same test, and IsThis tells which of the two we are in. It is
    // started first, so that both compute at the same time.
    if (!OtherProcess::IsThis()) other = OtherProcess::Start();
    std::vector<std::string> history;
    for (const uint32_t first : {1, 7, 13, 16}) {
        // Made anew for each match and gone at the end of the round. Only the other process runs
        // it unseen.
        const engine::App app{{.headless = true, .unseen = OtherProcess::IsThis()}};
        RegisterRooms();
        TrialMatch match{.map = first == 7 || first == 16 ? GameInfo::Bridge : GameInfo::Arena};
        // Consecutive numbers from first on, so the four starts together reach all champions.
        std::iota(match.champions.begin(), match.champions.end(), first);
        Begin(match);
        for (const GameInfo::Team force : {GameInfo::Blue, GameInfo::Red})
            for (ZKUnitEntity* hero : ZKGameWorld::Singleton()->GetTeamInfoByForce(force)->contHero) {
                ZKGameWorldEvent::RewardExperience(hero, 20'000);
                for (ZKSkillScriptBase* skill : hero->Skill()->specialAttack)
                    if (skill) skill->Learn(2);
            }
        std::vector<int> sums;
        KeepSums(sums);
        // Both processes have done exactly the same up to here. What follows changes only the view
        // of the other one: its player belongs to Red, has another champion and keeps changing his
        // aim.
        TrialMatch::Advance();
        if (OtherProcess::IsThis()) {
            GameInfo::Singleton()->team = GameInfo::Red;
            ZKScene_GamePlay::Singleton()->myCharacter = ZKGameWorld::Singleton()->TeamInfo()->contHero[0];
            AimAtAnybody();
        }
        TrialMatch::PlayUntil(2 * Minute);
        for (const int sum : sums)
            history.push_back(engine::Format("{0}: {1}", first, sum));
    }
    // The other process hands its history over and ends here; it has no valid future, so it must
    // not reach get(). This one goes on and waits for the lines to compare, which also have to be
    // equal in number.
    if (OtherProcess::Leave(history)) return;
    EXPECT_EQ(other.get(), history);
}

TEST_F(WholeMatchTest, IsComputedAlikeWhateverWasBeforeAndHoweverLongFramesAre) {
    const TrialMatch match{.champions = {3, 7, 12, 16, 9, 20}};
    Open(match);
    // Structures with one point of life bring the end within the time limit.
    LeaveInRuins();
    Play(60 * Minute);
    EXPECT_FALSE(IsPlaying());
    // Once a match has been decided, victory no longer holds -2.
    EXPECT_NE(GameInfo::Singleton()->result.victory, -2);
    // A copy, since the next Open clears sums.
    const std::vector<int> first = sums;

    // Upsets the random numbers on purpose: opening a match has to set them up again, or the sums
    // would differ.
    ZKGameManager::Singleton()->InitializeRandomNumber(12345);
    Open(match);
    LeaveInRuins();
    TrialMatch::Advance();
    while (ZKFixedUpdator::currentTime() < Minute)
        app.Frame(0.07f);
    Play(60 * Minute);
    // Stops at the first difference or at the end of the shorter list. Both iterators must be at
    // their ends, so a match that merely lasts longer fails too, and the distance to the beginning
    // names the turn.
    const auto [here, there] = std::mismatch(sums.begin(), sums.end(), first.begin(), first.end());
    EXPECT_TRUE(here == sums.end() && there == first.end()) << "differs from turn " << here - sums.begin();
}

/// With the same lanes in all of them, measured matches once told that one side is weaker.
TEST_F(WholeMatchTest, ChampionsWalkTheLanesOfItsNumber) {
    constexpr int number = 5;
    // By side and champion: Blue's three all go north, of Red's only the middle one.
    constexpr bool isNorth[2][3] = {{true, true, true}, {false, true, false}};
    TrialMatch{}.Open();
    ASSERT_TRUE(TrialMatch::BeginWith(number));
    Play(15);
    for (const int side : {0, 1}) {
        const auto& heroes = ZKGameWorld::Singleton()->GetTeamInfoByForce(side == 0 ? GameInfo::Blue : GameInfo::Red);
        // South is turned round by the sign, so z = -12 counts as 12 and one comparison serves
        // both directions.
        for (size_t i = 0; i < 3; ++i)
            EXPECT_GT(heroes->contHero[i]->Position().z * (isNorth[side][i] ? 1.0f : -1.0f), 10) << side << " " << i;
    }
}

/// What is still held at the end is told by the sanitizer, what piles up meanwhile by the counts.
TEST_F(WholeMatchTest, TenInOneRunLeaveNothingBehind) {
    constexpr size_t slack = 20'000;  // bytes
    int objects[2] = {};              // by map
    size_t memory[2] = {};
    for (int number = 0; number < 10; ++number) {
        Open({.map = number % 2 ? GameInfo::Arena : GameInfo::Bridge});
        // The first match on each map sets the count that all later ones on it have to meet
        // exactly.
        if (number < 2) objects[number] = CountObjects();
        EXPECT_EQ(CountObjects(), objects[number % 2]) << "match " << number;
        const size_t used = __sanitizer_get_current_allocated_bytes();
        // Matches 2 and 3 overwrite the values of 0 and 1, so what is allocated once on first use
        // does not count as growth. The check below therefore says something only from match 4 on:
        // match 6, on the Bridge, is held against match 2.
        if (number < 4) memory[number % 2] = used;
        EXPECT_LT(used, memory[number % 2] + slack) << "match " << number;
        // Played after the measuring, so each match is measured with all that the ones before it
        // have left.
        Play(Minute / 2);
    }
}
