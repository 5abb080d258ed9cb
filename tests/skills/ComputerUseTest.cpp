/*
 * Asks champions' skills whether the computer should use them, without starting any. Each test
 * builds a world around one champion and sets the scene with targets, turrets, buffs, life or cool
 * times. Then `MakesSenseNow` has to change its answer when the scene changes; the first test asks
 * `IsOnlyForPlayers` instead. No test steps the world, so whatever a skill judges by has to be put
 * in place by hand.
 */
#include <gtest/gtest.h>

#include "combat/buffs/ZKBuffBaseBurns.h"
#include "skills/ChampionWorld.h"

// What the computer does with champions' skills, and leaves.

TEST(ComputerUse, LeavesSkillsThatOnlyPlayersCanHandle) {
    struct Case {
        uint32_t champion;
        int slot;  // a cloud that gives up all blows; a way under the floor that has to be ended
    };
    for (const Case& each : {Case{8, 2}, Case{12, 3}}) {
        const ChampionWorld world(each.champion);
        for (int slot = 1; slot <= 4; ++slot)
            if (const ZKSkillScriptBase* skill = world.champion->Skill()->GetSkillBySlotType(slot)) {
                // Checked both ways: the slot of the case is for players only, and the champion's
                // other slots are not. Slots without a skill are passed over.
                EXPECT_EQ(skill->IsOnlyForPlayers(), slot == each.slot) << each.champion << ": " << slot;
            }
    }
}

TEST(ComputerUse, KeepsGreatSkillsForChampions) {
    constexpr std::pair<uint32_t, int> skills[] = {{1, 4},  {2, 4},  {3, 2},  {3, 4},  {5, 4},  {6, 4},
                                                   {7, 4},  {9, 4},  {10, 4}, {11, 4}, {12, 4}, {13, 4},
                                                   {14, 3}, {15, 2}, {17, 2}, {17, 4}, {18, 4}, {20, 4}};
    for (const auto& [champion, slot] : skills) {
        ChampionWorld world(champion);
        auto& skill = world.Skill<ZKSkillScriptBase>(slot);
        // The minion is asked about before an enemy champion is placed, so nobody else can make
        // the skill worth its while.
        skill.target = world.Enemy({2, 0, 0}, ZKGameDataDefine::ENTITYTYPE_MINION);
        EXPECT_FALSE(skill.MakesSenseNow()) << skill.object->name;
        skill.target = world.Enemy({2, 0, 1});
        EXPECT_TRUE(skill.MakesSenseNow()) << skill.object->name;
    }
}

TEST(ComputerUse, LandsUnderNoTurret) {
    constexpr std::pair<uint32_t, int> skills[] = {{5, 3}, {5, 4}, {13, 3}, {17, 4}, {20, 2}, {21, 2}};
    for (const auto& [champion, slot] : skills) {
        ChampionWorld world(champion);
        ZKUnitEntity* turret = world.Enemy({20, 0, 0}, ZKGameDataDefine::ENTITYTYPE_STRUCTURE);
        // Entered by hand, as no step is run that could find it. It stands 15 from the target at
        // first and 1 from it after the move, so its place alone turns the answer.
        world.champion->EnemyInfo()->contTurret.push_back(turret);
        auto& skill = world.Skill<ZKSkillScriptBase>(slot);
        skill.target = world.Enemy({5, 0, 0});
        EXPECT_TRUE(skill.MakesSenseNow()) << skill.object->name;
        turret->SetPosition({6, 0, 0});
        EXPECT_FALSE(skill.MakesSenseNow()) << skill.object->name;
    }
}

TEST(ComputerUse, ExplodesOnlyWhoBurns) {
    ChampionWorld world(2);
    ZKUnitEntity* enemy = world.Enemy({1, 0, 0});
    const auto& detonation = world.Skill<ZKSkillScriptBase>(2);
    EXPECT_FALSE(detonation.MakesSenseNow());
    // The enemy stood just as near when the answer was no, so the burning alone makes the
    // difference.
    enemy->Buff()->ApplyBuff(std::make_shared<ZKBuffBaseBurns>(), 1, world.champion);
    EXPECT_TRUE(detonation.MakesSenseNow());
}

TEST(ComputerUse, HealsOnlyWhoIsHurt) {
    struct Case {
        uint32_t champion;
        int slot;
        bool healsOthers;
    };
    for (const Case& each : {Case{4, 2, true}, Case{9, 3, false}, Case{15, 1, true}}) {
        ChampionWorld world(each.champion);
        // A healer of others gets a companion 3 away and stays unhurt himself, so the yes below
        // can only be for the companion.
        const ZKUnitEntity* patient = each.healsOthers ? world.Champion(3, GameTerms::Blue, {3, 0, 0}) : world.champion;
        const auto& heal = world.Skill<ZKSkillScriptBase>(each.slot);
        EXPECT_FALSE(heal.MakesSenseNow()) << each.champion;
        patient->Combat()->SetCurrentLifePoint(patient->LifePointMax() / 2);
        EXPECT_TRUE(heal.MakesSenseNow()) << each.champion;
    }
}

TEST(ComputerUse, KeepsTheAuroraForASkillThatIsReady) {
    ChampionWorld world(4);
    const auto& aurora = world.Skill<ZKSkillScriptBase>(4);
    EXPECT_TRUE(aurora.MakesSenseNow());
    // Checks the two ends, with all three other skills ready and with none. What one ready skill
    // would do is left open.
    for (int slot = 1; slot <= 3; ++slot)
        world.Skill<ZKSkillScriptBase>(slot).SetRemainingCoolTime(5);
    EXPECT_FALSE(aurora.MakesSenseNow());
}
