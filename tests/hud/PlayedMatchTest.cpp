#include <gtest/gtest.h>

#include "hud/PlayedMatch.h"
#include "hud/input/ZKCameraManager.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"

using engine::Vector3;

TEST(PlayedMatchTest, TapsWalkAndAimedSkillsAreCast) {
    constexpr uint32_t Agni = 2;
    PlayedMatch match({.champions = {Agni, 1, 3, 4, 5, 6}});
    EXPECT_EQ(ZKCameraManager::Singleton()->object->Position(), match.hero->position) << "the camera begins there";
    const Vector3 goal = match.hero->position + Vector3{5, 0, 1};
    match.Tap(goal);
    match.Run(2.5f);
    EXPECT_LT(engine::Distance(match.hero->position, goal), 0.8f);

    ZKComponent_Skill* skills = match.hero->Skill();
    for (const int slot : {3, 4}) {  // a place, a direction
        const ZKSkillScriptBase* skill = skills->GetSkillBySlotType(slot);
        skills->IncreaseSkillLevel(slot);
        ASSERT_TRUE(skills->TryUsingSkill(slot, false)) << slot;
        match.Down(match.PixelOf(match.hero->position + Vector3{1, 0, 0}));
        match.Move(match.PixelOf(match.hero->position + Vector3{3, 0, 2}));
        match.Run(0.1f);
        EXPECT_EQ(skill->RemainingCoolTime(), 0) << slot;
        match.Up();
        match.Run(0.1f);
        EXPECT_GT(skill->RemainingCoolTime(), 0) << slot;
        match.Run(3);
    }
}
