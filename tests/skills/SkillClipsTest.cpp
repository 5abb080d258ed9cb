/*
 * Runs a list of champion skills twice, once at rest and once during a long walk, and then asks
 * which body clip is playing. A new world is built for every run, so no pose carries over from the
 * one before.
 */
#include <gtest/gtest.h>

#include "ai/ZKPlayerControlAI.h"
#include "combat/ZKComponent_Buff.h"
#include "engine/scene/Clips.h"
#include "skills/ChampionWorld.h"

/// Nobody glides on in the pose of his last skill, stands frozen or runs on the spot.
TEST(SkillClips, WalkOrRestShowsAgainAfterASkill) {
    constexpr std::pair<uint32_t, int> skills[] = {{3, 3},  {6, 2},  {7, 1},  {12, 2}, {14, 1}, {14, 4}, {15, 1},
                                                   {15, 3}, {16, 3}, {17, 1}, {19, 3}, {20, 3}, {20, 4}, {21, 2}};
    for (const auto& [champion, slot] : skills)
        for (const bool walks : {false, true}) {
            ChampionWorld world(champion);
            auto& skill = world.Skill<ZKSkillScriptBase>(slot);
            ZKUnitEntity* enemy = world.Enemy({3, 0, 0});
            world.Step(3);
            // The goal is so far off that he is still under way when the clips are read.
            if (walks) world.champion->PlayerAgent()->MoveCommand({0, 0, -30});
            world.Step(10);
            auto sign = std::make_shared<ZKBuffBase>(ZKBuffDefine::Hel_Sign);  // she reaps nobody without it
            sign->totalDuration = 1;
            enemy->Buff()->ApplyBuff(sign, 1, world.champion);
            EXPECT_TRUE(world.Use(slot, enemy));
            for (int step = 0; step < 140; ++step) {
                world.Step();
                // The simulation step alone isn't enough here: a frame of the same length follows
                // it, so that drawing and clips keep pace with the world.
                world.app.Frame(ZKFixedUpdator::currentStepDelta);
            }
            const engine::Clips& clips = *world.champion->Skill()->SelfAnimation();
            EXPECT_EQ(clips.Playing("Run"), walks) << skill.object->name;
            EXPECT_EQ(clips.Playing("Idle"), !walks) << skill.object->name;
        }
}
