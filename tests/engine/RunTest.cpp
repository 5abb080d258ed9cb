/*
 * Plays a short piece of a game, from a scene with a popup to the scene after it. Lobby starts a
 * task that opens the popup and waits; a touch on the popup's button calls OnClickOk, which lets
 * the task close the popup and load the next scene. The test runs a few frames between these
 * steps, so what it expects depends on their number and length.
 */
#include <gtest/gtest.h>

#include "engine/base/Task.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "engine/system/Input.h"
#include "support/TestContent.h"

using namespace engine;

namespace {

/// A small screen: opens a popup from a template, waits for its button, then goes on to the next scene.
class Lobby : public Component {
public:
    void FirstFrame() override { Start(this, Greet()); }
    void OnClickOk() { accepted = true; }

    Task Greet() {
        Ref<Object> popup = Instantiate("Popup", object);
        popup->FindDeep("Text")->Get<Label>()->text = "Hello";
        // Lives in the coroutine's frame, so it is still there while the task is suspended.
        auto clicked = [this] { return accepted; };
        co_await WaitUntil(clicked);
        popup->Destroy();
        co_await WaitForSeconds{0.1f};
        LoadScene("Match");
    }
    bool accepted = false;
};

}  // namespace

TEST(RunTest, AClickLeadsFromOneSceneToTheNext) {
    Describe<Lobby>("Lobby").Operations<&Lobby::OnClickOk>();
    TestContent content{{"Scenes/Lobby.xml", R"(<Scene><Root name="UI Root" layer="UI"><Lobby/></Root></Scene>)"},
                        {"Scenes/Match.xml", R"(<Scene><Object name="Map"/></Scene>)"},
                        {"Popup.xml", R"(<Panel name="Popup"><Label name="Text"/>
                            <Sprite name="OkButton" pos="100,-100" size="180,42"><Button click="OnClickOk"/></Sprite>
                            </Panel>)"}};
    App& app = content.app;
    LoadScene("Lobby");
    app.Run(2, 0.05f);
    Ref<Object> popup = FindObject("UI Root/Popup");
    ASSERT_TRUE(popup);
    // The middle of the screen plus the button's pos: (640 + 100, 360 - 100) = (740, 260).
    const Vector2 button{1280 / 2 + 100, 720 / 2 - 100};
    Input::FeedTouchDown(1, button);
    Input::FeedTouchUp(1);
    app.Run(2, 0.05f);
    EXPECT_FALSE(popup);
    // The popup is gone, but the wait of 0.1 seconds needs two more frames of 0.05.
    EXPECT_EQ(Scene::Current()->name, "Lobby");
    app.Run(2, 0.05f);
    EXPECT_EQ(Scene::Current()->name, "Match");
    EXPECT_EQ(FindObject("UI Root"), nullptr);
    EXPECT_NE(FindObject("Map"), nullptr);
    EXPECT_TRUE(TemplateProblems().empty());
}
