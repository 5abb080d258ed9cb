/*
 * Plays the entrance of each boss in its own area, with a camera that the test sets up like the
 * one of a match. While the entrance runs as a task, the loop advances the app and notes the
 * banner and the narrowest view. Afterwards the banner must be gone and the camera must be back as
 * it was.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

#include "RegisterRooms.h"
#include "data/ZKLocalization.h"
#include "engine/base/Task.h"
#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Shot.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "match/bosses/BossScene.h"

using namespace engine;

namespace {

struct Entrance {
    const char *scene, *banner;
    float seconds;
};

class BossSceneTest : public testing::TestWithParam<Entrance> {
protected:
    BossSceneTest() {
        RegisterRooms();
        // One expected banner ends in -EN, so the language must not depend on what ran before.
        ZKLocalization::SetLanguage(ZKLocalization::English);
    }

    /// SHOTS=folder takes a picture every SHOT_EVERY (0.5) seconds.
    void Photograph(float time) {
        const char *folder = std::getenv("SHOTS"), *every = std::getenv("SHOT_EVERY");
        // The number of pictures taken also tells when the next is due: with 0.5 seconds, the
        // fifth waits for 2.0.
        if (!folder || time < shots * (every ? std::stof(every) : 0.5f)) return;
        // Starting at 100 keeps the numbers at three digits, so the files sort in order.
        Shot(Format("{0}/{1}{2}.png", folder, GetParam().scene, 100 + static_cast<int>(shots++)), 640, 360);
    }

    App app{{.headless = true}};
    float shots = 0;
};

}  // namespace

TEST_P(BossSceneTest, ShowsTheBossAndGivesTheCameraBack) {
    LoadScene(GetParam().scene);
    app.Frame(0.01f);
    Object* rig = Object::Make("Rig");
    // Away from the origin, so that the camera's place in the rig differs from its place in the
    // world.
    rig->SetPosition({3, 0, 2});
    Object* camera = Object::Make("Camera", rig);
    camera->SetTag("MainCamera");
    // A reference into the camera, so the loop below sees each change of the view.
    float& fov = camera->Add<Camera>()->fov;
    fov = 36;
    // 16.85 / 14.14 is the tangent of 50 degrees: the camera looks straight at the middle of the
    // rig.
    const Vector3 place{0, 16.85f, -14.14f};
    camera->SetLocalPosition(place);
    camera->SetLocalEuler({50, 0, 0});
    Object::Make("Sun")->Add<Light>();
    app.Frame(0.01f);

    auto* scene = FindObject("BossScene")->Get<BossScene>();
    const TaskHandle entrance = Start(scene, scene->StartIntro());
    std::string banner;
    float time = 0, narrowest = fov;
    // An entrance that never ends is given up after 20 seconds and then fails the check of its
    // length.
    for (; entrance.Running() && time < 20; time += 0.05f) {
        app.Frame(0.05f);
        Photograph(time);
        narrowest = std::min(narrowest, fov);
        // The banner is there for a part of the time only, so the last sprite seen is kept.
        if (const Object* name = FindObject("BossName")) banner = name->Find("Name")->Get<Sprite>()->sprite;
    }
    EXPECT_NEAR(time, GetParam().seconds, 0.5f);
    EXPECT_EQ(banner, GetParam().banner);
    EXPECT_FALSE(FindObject("BossName"));
    EXPECT_EQ(camera->LocalPosition(), place);
    EXPECT_NEAR(camera->LocalEuler().x, 50, 0.01f);
    EXPECT_LT(narrowest, 30) << "the boss is a speck";
    EXPECT_EQ(fov, 36);
}

INSTANTIATE_TEST_SUITE_P(, BossSceneTest,
                         testing::Values(Entrance{"AreaAbaddon", "boss_Abaddon-EN", 6.8f},
                                         Entrance{"AreaGargoyle", "boss_Gargoyle", 10.1f},
                                         Entrance{"AreaKhazhad", "boss_Khazhad", 7.4f}),
                         [](const auto& each) { return std::string(each.param.scene); });
