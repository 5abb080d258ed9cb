/*
 * Checks the helpers of ZKUtility that work on units, in a small TestWorld that creates heroes,
 * minions and structures. They measure ranges between units, decide which attacks take effect,
 * look up socket bones and visit the units of one team. The tests change a unit's position, scale
 * or states directly and ask again.
 */
#include <gtest/gtest.h>

#include "combat/ZKComponent_BasisBuff.h"
#include "data/GameTerms.h"
#include "data/ZKUtility.h"
#include "engine/base/Log.h"
#include "skills/ZKComponent_SocketBone.h"
#include "support/TestWorld.h"

TEST(UtilityUnits, RangesRunFromEdgeToEdge) {
    TestWorld world;
    ZKUnitEntity* a = world.Hero(GameTerms::Blue);
    ZKUnitEntity* b = world.Minion(GameTerms::Red, {1.75f, 0, 0});
    // Each unit reaches 0.375 from its centre, so range 1 covers centres up to 1 + 0.375 + 0.375 =
    // 1.75 apart. The 1.76 below is just outside until the doubled scale widens the target.
    EXPECT_TRUE(ZKUtility::CheckTargetIsInRange(a, b, 1));
    b->SetPosition({0, 0, 1.76f});
    EXPECT_FALSE(ZKUtility::CheckTargetIsInRange(a, b, 1));
    b->tileModelScale = 2;
    EXPECT_TRUE(ZKUtility::CheckTargetIsInRange(a, b, 1));
    EXPECT_FALSE(ZKUtility::CheckTargetIsInRange(a, nullptr, 1));

    b->tileModelScale = 1;
    b->SetPosition({2, 0, 0});
    float result = 0;
    EXPECT_TRUE(ZKUtility::CheckTargetIsInSqrRange(a, b, 4, result));
    // The squared form takes the square of each radius from the squared distance: 4 - 2 * 0.140625
    // = 3.71875. This is not the square of the gap between the edges, so the two checks can
    // disagree near the limit.
    EXPECT_EQ(result, 3.71875f);
}

TEST(UtilityUnits, ImmunitiesAndStructuresShutAttacksOut) {
    using Basis = ZKBasisBuffDefine;
    TestWorld world;
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    auto effective = [](const ZKUnitEntity* unit) {  // physical and magical: default attacks, skills
        return std::vector{
            ZKUtility::IsNormalPhysicalAttackEffective(unit), ZKUtility::IsSpecialPhysicalAttackEffective(unit),
            ZKUtility::IsNormalMagicalAttackEffective(unit), ZKUtility::IsSpecialMagicalAttackEffective(unit)};
    };
    EXPECT_EQ(effective(hero), (std::vector{true, true, true, true}));
    // Structures take default attacks of both sorts but no skills.
    EXPECT_EQ(effective(world.Structure(GameTerms::Red)), (std::vector{true, false, true, false}));
    // A reference into the hero's own buffs, so writing to it changes what the checks see.
    auto& states = hero->BasisBuff()->unitStateArray;
    for (const auto& [state, expected] :
         {std::pair(Basis::ImmuneToPhysicalDamage, std::vector{false, false, true, true}),
          {Basis::ImmuneToMagicalDamage, {true, true, false, false}},
          {Basis::Invincible, {false, false, false, false}}}) {
        // Clearing first leaves one state set at a time, so the result belongs to that state
        // alone.
        states = {};
        states[state] = 1;
        EXPECT_EQ(effective(hero), expected) << state;
    }
    // With no state left, death alone has to shut out all four attacks.
    states = {};
    hero->ChangeAliveState(false);
    EXPECT_EQ(effective(hero), std::vector(4, false));
}

TEST(UtilityUnits, FindsTheBoneOfASocket) {
    TestWorld world;
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    // The socket has to hang under the hero before Initialize(), so that it is there to be found.
    engine::Object* top = engine::Object::Make("Socket_Top", hero->object);
    hero->SocketBone()->Initialize();
    EXPECT_EQ(ZKUtility::GetSocketBone(hero, ZKGameDataDefine::SocketBoneType::Top), top);

    std::string line;
    // The message about a missing socket is a debug line and would not be sure to reach the hook
    // otherwise.
    engine::Log::SetDebugLines(true);
    engine::Log::SetHook([&](const engine::LogEntry& entry) { line = entry.text; });
    EXPECT_EQ(ZKUtility::GetSocketBone(hero, ZKGameDataDefine::SocketBoneType::Weapon1), nullptr);
    EXPECT_EQ(line, "Not found Socket Weapon1");
    // The hook refers to a local variable and has to go before that does.
    engine::Log::SetHook(nullptr);
}

TEST(UtilityUnits, ChecksTheUnitsOfOneTeam) {
    TestWorld world;
    ZKUnitEntity* first = world.Hero(GameTerms::Red);
    world.Hero(GameTerms::Blue);
    ZKUnitEntity* second = world.Minion(GameTerms::Red);
    std::vector<ZKUnitEntity*> met;
    auto meet = [&](ZKUnitEntity* unit) { met.push_back(unit); };
    ZKUtility::IterateUnitChecking(
        GameTerms::Red, [](ZKUnitEntity*) { return true; }, meet);
    // The units come in the order in which they were made, without the Blue hero between them.
    EXPECT_EQ(met, (std::vector{first, second}));
    ZKUtility::IterateUnitChecking(
        GameTerms::Red, [](ZKUnitEntity* unit) { return unit->IsMinion(); }, meet);
    // The list is not emptied between the calls, so the minion is appended a second time.
    EXPECT_EQ(met, (std::vector{first, second, second}));
    // Without a check no unit is visited, rather than all of them; the count stays 3.
    ZKUtility::IterateUnitChecking(GameTerms::Red, nullptr, meet);
    EXPECT_EQ(met.size(), 3u);
}
