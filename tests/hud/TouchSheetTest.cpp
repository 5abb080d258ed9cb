/*
 * Plays a short match and saves pictures of the tap mark, the next target's mark and five skill
 * aims into the folder that SHOTS names, or skips when it is unset. The pictures are judged by
 * eye. The code itself checks only that each file was written, that an aim exists for the shape
 * and that the aim closes on release.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/draw/Shot.h"
#include "hud/PlayedMatch.h"
#include "hud/input/ZKSkillUIManager.h"
#include "sim/ZKGameWorld.h"

using engine::Vector3;
using Shape = ZKSkillUIManager::TypeOfUI;

/// Pictures of a match with marks and aims, for looking at: SHOTS=folder.
TEST(TouchSheet, MarksAndAims) {
    const char* folder = std::getenv("SHOTS");
    if (!folder) GTEST_SKIP() << "SHOTS names no folder";
    PlayedMatch match;
    const auto keep = [&](const std::string& name) {
        EXPECT_TRUE(engine::Shot(std::string(folder) + "/" + name + ".png"));
    };
    match.Run(1);
    keep("Start");
    match.Tap(match.hero->Position() + Vector3{5, 0, 1});
    match.Run(0.1f);
    keep("Tap1");
    // The same mark a second time, now 0.25 seconds after the tap instead of 0.1.
    match.Run(0.15f);
    keep("Tap2");
    match.Run(2);
    ZKGameWorld::Singleton()->TargetNext = match.hero;
    match.Run(0.5f);
    keep("NextTarget");
    ZKGameWorld::Singleton()->TargetNext = nullptr;

    const auto aimed = [&](Shape shape, const char* name, auto open) {
        ZKSkillUIBase* aim = ZKSkillUIManager::GetSkillUI(shape);
        // A failed assertion leaves only this lambda, so the shapes after it still get their
        // pictures.
        ASSERT_NE(aim, nullptr) << name;
        open(*aim);
        match.Down(match.PixelOf(match.hero->Position() + Vector3{1, 0, 1}));
        match.Move(match.PixelOf(match.hero->Position() + Vector3{4, 0, 2}));
        match.Run(0.05f);
        // Taken while the finger is still down, as lifting it ends the aim.
        keep(name);
        match.Up();
        match.Run(0.05f);
        EXPECT_FALSE(aim->isUIActive) << name;
    };
    aimed(Shape::GlobalArea, "Area", [&](ZKSkillUIBase& aim) { aim.GetAreaForSkill(match.hero, {}, 7, 2, true); });
    aimed(Shape::GlobalUnitSelect, "Unit", [&](ZKSkillUIBase& aim) { aim.GetUnitForSkill(match.hero, {}, 6); });
    aimed(Shape::GlobalDirection, "Direction",
          [&](ZKSkillUIBase& aim) { aim.GetDirectionForSkill(match.hero, {}, 1); });
    aimed(Shape::FanShaped, "Fan", [&](ZKSkillUIBase& aim) { aim.GetFanShapedDirectionForSkill(match.hero, {}, 7); });
    aimed(Shape::Quadrangle, "Rectangle",
          [&](ZKSkillUIBase& aim) { aim.GetQuadrangleDirectionForSkill(match.hero, {}, 10); });
}
