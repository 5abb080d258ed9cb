/*
 * Aims skills with simulated touches and checks what the aiming shapes hand to their callbacks. A
 * test opens a shape for the hero, feeds finger events and frames, and then looks at the answer,
 * the shape's state and whether an order was sent. The same finger gives orders when no shape is
 * open, so it matters whether a touch comes before, during or after the aiming. Shapes are made
 * once and reused, and what belongs to one aiming is therefore set anew on each opening.
 */
#include <gtest/gtest.h>

#include <optional>

#include "engine/draw/Renderer.h"
#include "hud/TouchedField.h"
#include "hud/input/ZKAreaSkillTouch.h"
#include "hud/input/ZKFlareCurtainTouch.h"
#include "hud/input/ZKSkillUIManager.h"
#include "map/ZKTileMapManager.h"

using engine::Object;
using engine::Vector3;
using Shape = ZKSkillUIManager::TypeOfUI;

namespace {

/// Aims with the shapes of the match scene.
struct AimTest : testing::Test, TouchedField {
    // Lies 5 from the origin, inside the default size of 6, and is no unit vector, so an answered
    // place can't pass for an answered direction.
    const Vector3 place{4, 0, 3};
    // Empty until a callback has come, which tells "no answer yet" from an answer at the origin.
    std::optional<Vector3> answer;
    bool isCancelled = false;

    AimTest() {
        Object* aims = Object::Make("Aims");
        auto* manager = aims->Add<ZKSkillUIManager>();
        for (const char* name :
             {"GlobalArea", "GlobalUnitSelect", "GlobalDirection", "FlareCurtain", "FanShaped", "Quadrangle"})
            manager->templates.push_back(std::string("Match/Aims/") + name);
    }

    // Starts an aiming whose answer lands in the fields above. The old answer is cleared first, so
    // a value found later belongs to this opening; isCancelled is written by the area shape alone.
    ZKSkillUIBase* Open(Shape shape, float size = 6, bool wallsCount = false) {
        ZKSkillUIBase* aim = ZKSkillUIManager::GetSkillUI(shape);
        const auto take = [this](Vector3 given) { answer = given; };
        const auto takeArea = [this](Vector3 given, bool cancelled) {
            answer = given;
            isCancelled = cancelled;
        };
        answer.reset();
        switch (shape) {
            case Shape::GlobalArea:
                aim->GetAreaForSkill(hero, takeArea, size, 2, wallsCount);
                break;
            case Shape::GlobalDirection:
                aim->GetDirectionForSkill(hero, take, size);
                break;
            case Shape::FanShaped:
                aim->GetFanShapedDirectionForSkill(hero, take, size);
                break;
            case Shape::Quadrangle:
                aim->GetQuadrangleDirectionForSkill(hero, take, size);
                break;
            // The cast holds for FlareCurtain and for no other shape. GlobalUnitSelect must not
            // come here: it answers with a unit and is opened directly by its own test.
            default:
                static_cast<ZKFlareCurtainTouch*>(aim)->GetInfoForSkill(hero, take, size, 3);
        }
        return aim;
    }
    // Touches down beside the hero and moves afterwards, so a shape that kept the first touch
    // would answer with the wrong place.
    void DragTo(Vector3 to) {
        Down(PixelOf({1, 0, 0}));
        Move(PixelOf(to));
        Up();
    }
};

}  // namespace

TEST_F(AimTest, TheFingerAimsAndItsReleaseAnswers) {
    struct Case {
        Shape shape;
        Vector3 answer;
    };
    // Direction shapes answer with a vector of length 1: (4, 0, 3) becomes (0.8, 0, 0.6).
    const Vector3 way = place.Normalized();
    const Case cases[] = {{Shape::GlobalArea, place},
                          {Shape::FlareCurtain, place},
                          {Shape::GlobalDirection, way},
                          {Shape::FanShaped, way},
                          {Shape::Quadrangle, way}};
    for (const Case& each : cases) {
        const auto name = static_cast<int>(each.shape);
        const ZKSkillUIBase* aim = Open(each.shape);
        Frames(2);
        EXPECT_TRUE(aim->isUIActive) << name;
        EXPECT_FALSE(answer) << name;
        DragTo(place);
        ASSERT_TRUE(answer) << name;
        EXPECT_NEAR(engine::Distance(*answer, each.answer), 0, 0.01f) << name;
        EXPECT_FALSE(aim->isUIActive) << name;
        // Asking again has to return the same object, not a second copy from the template.
        EXPECT_EQ(ZKSkillUIManager::GetSkillUI(each.shape), aim) << "made once";
    }
    EXPECT_FALSE(WasSent()) << "while aiming nobody walks";
    Frames(2);
    Tap(place);
    EXPECT_TRUE(WasSent()) << "afterwards touches are orders again";
}

TEST_F(AimTest, ATapAimsToo) {
    Open(Shape::GlobalArea);
    Frames(2);
    Tap(place);
    ASSERT_TRUE(answer);
    EXPECT_NEAR(engine::Distance(*answer, place), 0, 0.01f);
    EXPECT_FALSE(WasSent()) << "the same tap is no order";
}

TEST_F(AimTest, AReleaseInItsFirstFrameOnlyArms) {
    Down(PixelOf(place));
    // Fed straight to the input, so the release is still waiting when the shape opens and falls
    // into its first frame. It belongs to the touch that came before the aiming and must not
    // answer it.
    engine::Input::FeedTouchUp(0);
    Open(Shape::GlobalDirection);
    Frames(1);
    EXPECT_FALSE(answer);
    Frames(2);
    EXPECT_FALSE(answer);
    Tap(place);
    EXPECT_TRUE(answer);
}

TEST_F(AimTest, LocksOntoAUnitBeforeTheFinger) {
    ZKUnitEntity* enemy = Hero(GameTerms::Red, {-5, 0, 0});
    // Lifted off the ground to show that the answer takes the unit's x and z but a height of 0.
    enemy->position.y = 1;
    Open(Shape::GlobalArea);
    Down(PixelOf(place));
    Frames();
    // The target appears while the finger is down at another place, and it wins over the finger.
    // The answer uses it up, hence the null below.
    world.SkillTarget = enemy;
    Up();
    ASSERT_TRUE(answer);
    EXPECT_TRUE(*answer == Vector3(-5, 0, 0)) << "on the ground";
    EXPECT_EQ(world.SkillTarget, nullptr);
}

TEST_F(AimTest, WallsAndStructuresTurnAnAreaRed) {
    auto* aim = static_cast<ZKAreaSkillTouch*>(Open(Shape::GlobalArea, 6, true));
    const auto tint = [&] {
        return aim->area->Find("SomePlane")->Get<engine::Renderer>()->FirstMaterial()->GetColor("_TintColor");
    };
    ZKPointInt2 tile;
    ZKTileMapBase::GetTileIndexByRealPos(place, tile);
    struct Case {
        int layer;
        bool isBlocked;
    };
    for (const Case& each : {Case{ZKTileMapManager::LAYER_TERRAIN_WALL, true},
                             {ZKTileMapManager::LAYER_STRUCTURE, true},
                             {ZKTileMapManager::LAYER_UNIT, false},
                             {ZKTileMapManager::LAYER_TEMPMAP, false}}) {
        ZKTileLayer& layer = *world.TileMapManager()->GetTileMapByLayer(each.layer);
        // Occupies the tile under the aimed place in one layer at a time. The count is taken back
        // at the end of the round, or the next layer would be judged with this one still blocked.
        ZKTileUtil::IncrementPersonCountOnTile(layer, tile.x, tile.y);
        Open(Shape::GlobalArea, 6, true);
        Down(PixelOf({1, 0, 0}));
        Move(PixelOf(place));
        // Has to be read while the finger is down, since the release ends the aiming.
        EXPECT_EQ(tint(), each.isBlocked ? aim->cancelColor : aim->normalColor) << each.layer;
        Up();
        EXPECT_EQ(isCancelled, each.isBlocked) << each.layer;
        // The tile is still occupied, so the missing cancellation comes from the last argument
        // alone.
        Open(Shape::GlobalArea, 6, false);
        DragTo(place);
        EXPECT_FALSE(isCancelled) << "where walls don't count";
        ZKTileUtil::DecrementPersonCountOnTile(layer, tile.x, tile.y);
    }
}

TEST_F(AimTest, PicksTheUnitUnderTheRelease) {
    ZKUnitEntity* enemy = Minion(GameTerms::Red, place);
    ZKSkillUIBase* aim = ZKSkillUIManager::GetSkillUI(Shape::GlobalUnitSelect);
    // Keeps three outcomes apart: no answer, a unit, and an answer of null for empty ground.
    std::optional<ZKUnitEntity*> picked;
    const auto take = [&](ZKUnitEntity* unit) { picked = unit; };
    aim->GetUnitForSkill(hero, take, 6);
    // Half a unit above the feet, so that the finger is on the body and not on the ground before
    // it.
    DragTo(enemy->position + Vector3{0, 0.5f, 0});
    ASSERT_TRUE(picked);
    EXPECT_EQ(*picked, enemy);
    EXPECT_EQ(world.Target, nullptr) << "that was no order to attack";

    aim->GetUnitForSkill(hero, take, 6);
    // The enemy of the first round is still stored here, so null proves that a second answer has
    // come.
    DragTo({-3, 0, 0});
    EXPECT_EQ(*picked, nullptr) << "empty ground";
}

TEST_F(AimTest, ClosesWithoutAnAnswer) {
    ZKSkillUIBase* aim = Open(Shape::FanShaped, 4);
    Frames();
    const Object* fan = aim->object->Find("Fan");
    // The size of 4 becomes the fan's length along z.
    EXPECT_TRUE(fan->LocalScale() == Vector3(6.8f, 1, 4));
    // Turning off moves the fan out of view and drops the callback, so the next tap counts as an
    // order again.
    ZKSkillUIManager::TurnOffAll();
    EXPECT_TRUE(fan->Position() == ZKClickLandAndMove::OUT_OF_VIEW);
    Tap(place);
    EXPECT_FALSE(answer);
    EXPECT_TRUE(WasSent());
}
