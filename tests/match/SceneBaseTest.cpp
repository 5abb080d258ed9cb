/*
 * Checks the scene base through a small probe scene: the design height for a screen's shape, the
 * splitting of interface events and the frame rate counters.
 */
#include "match/ZKSceneBase.h"

#include <gtest/gtest.h>

#include "engine/scene/App.h"
#include "match/ZKGameManager.h"

namespace {

class ProbeScene : public ZKSceneBase {
public:
    // Joins with commas, so an empty parameter still leaves its comma and can be told from having
    // none.
    void OnUIEvent(const std::string& name, const std::vector<std::string>& parameters) override {
        heard = name;
        for (const std::string& parameter : parameters)
            heard += "," + parameter;
    }
    void Frame() override { UpdateFPS(); }

    std::string heard;
};

}  // namespace

TEST(SceneBase, InterfacesAreHigherOnNarrowScreens) {
    const struct {
        float width, height, design;
    } Screens[] = {{1280, 720, 720}, {1024, 768, 760}, {1600, 1000, 710}, {1680, 1000, 680}};
    for (const auto& screen : Screens)
        EXPECT_EQ(ZKSceneBase::DesignHeight(screen.width / screen.height, 720), screen.design);
}

TEST(SceneBase, SplitsEventsOfTheInterface) {
    engine::App app({.headless = true});
    auto* scene = engine::Object::Make("SceneRoot")->Add<ProbeScene>();
    EXPECT_EQ(ZKGameManager::Singleton()->currScene, scene);
    // The colon ends the name and the caret parts the parameters. A colon with nothing behind it
    // gives one empty parameter.
    const std::pair<const char*, const char*> events[] = {
        {"Shop:12^A", "Shop,12,A"}, {"Shop:", "Shop,"}, {"Shop", "Shop"}};
    for (const auto& [event, heard] : events) {
        scene->RegisterUIEvent(event);
        EXPECT_EQ(scene->heard, heard);
    }
}

TEST(SceneBase, CountsFramesAfterAWarmUp) {
    engine::App app({.headless = true});
    auto* scene = engine::Object::Make("SceneRoot")->Add<ProbeScene>();
    scene->InitializeFPS();
    // Frames of 0.125 seconds are 8 a second. After 20 the average is known, but the extremes are
    // not yet kept.
    app.Run(20, 0.125f);
    EXPECT_EQ(scene->averageFPS, 8);
    EXPECT_EQ(scene->FPSMax, 0);
    app.Run(70, 0.125f);
    // One frame of double length counts as 4 a second and must lower the minimum alone.
    app.Run(1, 0.25f);
    EXPECT_EQ(scene->FPSMin, 4);
    EXPECT_EQ(scene->FPSMax, 8);
}
