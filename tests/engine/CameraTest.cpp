/*
 * Pins down how a camera maps the world to the screen and back, which camera is the main one, the
 * order cameras draw in, and the screen's fade. The tests pose their cameras through Make and then
 * compare numbers, with nothing drawn, as the app is headless. Its screen is 800 by 400, so the
 * middle is at (400, 200), and y grows upwards.
 */
#include "engine/draw/Camera.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/scene/App.h"

using namespace engine;

class CameraTest : public testing::Test {
protected:
    Camera* Make(Vector3 place, Vector3 turn) {
        Object* object = Object::Make("Camera");
        object->SetPosition(place);
        object->SetLocalEuler(turn);
        return object->Add<Camera>();
    }

    App app{{.headless = true, .width = 800, .height = 400}};
};

TEST_F(CameraTest, WorldToScreenAndBack) {
    for (float ortho : {0.0f, 5.0f}) {
        Camera* camera = Make({3, 12, -8}, {50, 20, 0});
        camera->ortho = ortho;
        Vector3 ahead = camera->object->Position() + camera->object->Forward() * 10;
        Vector3 middle = camera->ToScreen(ahead);
        EXPECT_NEAR(middle.x, 400, 0.01f);
        EXPECT_NEAR(middle.y, 200, 0.01f);
        EXPECT_NEAR(middle.z, 10, 0.001f);
        for (Vector2 pixel : {Vector2{0, 0}, Vector2{799, 10}, Vector2{-300, 900}}) {  // outside the screen too
            // The 7 is a depth along the view direction, not a length along the ray, so it comes
            // back as z for pixels far off the middle too.
            Vector3 point = camera->ToWorld(pixel, 7);
            Vector3 seen = camera->ToScreen(point);
            EXPECT_NEAR(seen.x, pixel.x, 0.1f);
            EXPECT_NEAR(seen.y, pixel.y, 0.1f);
            EXPECT_NEAR(seen.z, 7, 0.001f);
            Ray ray = camera->ThroughScreen(pixel);
            EXPECT_NEAR(ray.direction.Length(), 1, 0.0001f);
            // With a direction of length 1, the length of this cross product is the distance of
            // the point from the ray's line.
            EXPECT_NEAR(Cross(point - ray.origin, ray.direction).Length(), 0, 0.001f);
        }
    }
}

TEST_F(CameraTest, UpIsUpAndRightIsRight) {
    Camera* camera = Make({0, 0, -10}, Zero);
    EXPECT_GT(camera->ToScreen({1, 0, 0}).x, 400);
    EXPECT_GT(camera->ToScreen({0, 1, 0}).y, 200);
    // Half of the 60 degrees is Pi / 6, so a point 10 ahead and 10 * tan(30°) = 5.77 up lies on
    // the upper edge, at 400.
    EXPECT_NEAR(camera->ToScreen({0, 10 * std::tan(Pi / 6), 0}).y, 400, 0.1f);  // 60 degrees from edge to edge
}

TEST_F(CameraTest, PointsBehindAreFarOutside) {
    Camera* camera = Make(Zero, Zero);
    // Dividing by a negative depth would mirror the point. It must keep its side, right and down
    // here, and land at least ten screen widths away.
    Vector3 behind = camera->ToScreen({0.1f, -0.1f, -5});
    EXPECT_GT(behind.x, 8000);
    EXPECT_LT(behind.y, -8000);
    EXPECT_LT(behind.z, 0);
    EXPECT_FALSE(camera->Sees({{0, 0, -5}, One}));
    EXPECT_TRUE(camera->Sees({{0, 0, 5}, One}));
    // At distance 10 the view reaches 5.77 * 2 = 11.5 to the right. The centre at 12.4 is outside,
    // so the box's own extent must count.
    EXPECT_TRUE(camera->Sees({{12.4f, 0, 10}, One}));  // reaches in from the right
    EXPECT_FALSE(camera->Sees({{16, 0, 10}, One}));
}

TEST_F(CameraTest, FoundByTagWhileShown) {
    EXPECT_EQ(Camera::Main(), nullptr);
    Camera *first = Make(Zero, Zero), *second = Make(Zero, Zero);
    first->object->SetTag("MainCamera");
    second->object->SetTag("MainCamera");
    EXPECT_EQ(Camera::Main(), first);
    first->object->SetVisible(false);
    EXPECT_EQ(Camera::Main(), second);
    second->SetEnabled(false);
    EXPECT_EQ(Camera::Main(), nullptr);
}

TEST_F(CameraTest, LowDepthDrawsFirstThenTheOlder) {
    Camera *a = Make(Zero, Zero), *b = Make(Zero, Zero), *c = Make(Zero, Zero);
    a->depth = 1;
    EXPECT_EQ(Camera::InOrder(), (std::vector<Camera*>{b, c, a}));
}

TEST_F(CameraTest, ScreenFadesAfterItsDelay) {
    Clock::SetTime(10);
    // Both times are half a second: full until 10.5, half at 10.75, gone from 11 on.
    FadeScreen({0, 0, 0, 1}, 1, 0, 0.5f, 0.5f);
    EXPECT_FLOAT_EQ(FadeNow().a, 1);
    Clock::SetTime(10.75);
    EXPECT_NEAR(FadeNow().a, 0.5f, 0.001f);
    Clock::SetTime(11.1);
    EXPECT_FLOAT_EQ(FadeNow().a, 0);
}
