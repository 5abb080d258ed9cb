/*
 * Checks that the debug controls answer the mouse and keep it from the widgets beneath them. Each
 * control is called anew while frames run and returns its state, so the panel stores the results
 * and a click needs one frame for the press and one for the release.
 */
#include <gtest/gtest.h>

#include "engine/interface/Controls.h"
#include "engine/interface/DebugGui.h"
#include "support/Screen.h"

using namespace engine;

namespace {

/// One of each control, as a developer's panel has them.
class DebugPanel : public Component {
public:
    void DebugGui() override {
        gui::Label("Speed");
        gui::BeginRow();
        clicks += gui::Button("Slower", 100);
        fast = gui::Toggle(fast, "Fast");
        gui::EndRow();
        value = gui::Slider({10, 200, 212, 30}, value, 0, 10);
        // Its button adds 100 where the one outside adds 1, so the sum tells which was hit. The
        // rectangle returned is kept, as it moves when the window is dragged.
        window = gui::Window(1, window, "Units", [this] { clicks += 100 * gui::Button("Kill", 100); });
    }
    int clicks = 0;
    bool fast = false;
    float value = 0;
    Rect window{400, 100, 200, 150};
};

}  // namespace

TEST(DebugGui, ControlsTakeThePointerBeforeWidgets) {
    Screen screen;
    auto* panel = Object::Make("Debug")->Add<DebugPanel>();
    Object* below = screen.Box("Below", {0, 0}, {1280, 720});
    int presses = 0;
    below->Add<Button>()->press.Add([&](Button*) { ++presses; });
    screen.Frame();

    // The controls count y from the top, the mouse from the bottom, hence 720 - y. Who has the
    // pointer is asked while the button is still down.
    const auto click = [&](Vector2 fromTopLeft) {
        Input::FeedMouseMove({fromTopLeft.x, 720 - fromTopLeft.y});
        Input::FeedMouseButton(0, true);
        screen.Frame();
        const bool has = gui::HasPointer();
        Input::FeedMouseButton(0, false);
        screen.Frame();
        return has;
    };
    EXPECT_TRUE(click({40, 40}));
    EXPECT_EQ(panel->clicks, 1);
    EXPECT_TRUE(click({130, 40}));
    EXPECT_TRUE(panel->fast);
    // 116 is the middle of the slider, 10 + 212 / 2, and so gives half of 10.
    EXPECT_TRUE(click({116, 215}));
    EXPECT_NEAR(panel->value, 5, 0.01f);
    EXPECT_TRUE(click({420, 140}));
    EXPECT_EQ(panel->clicks, 101);
    EXPECT_EQ(presses, 0);
    // Nothing of the panel is here, so the button below gets its first press.
    EXPECT_FALSE(click({900, 600}));
    EXPECT_EQ(presses, 1);

    Input::FeedMouseMove({450, 720 - 110});  // the window is dragged by its title
    Input::FeedMouseButton(0, true);
    screen.Frame();
    Input::FeedMouseMove({500, 720 - 140});
    screen.Frame();
    // The window moves as far as the mouse did, 50 right and 30 down.
    EXPECT_EQ(panel->window.x, 450);
    EXPECT_EQ(panel->window.y, 130);
}
