/*
 * Feeds touches, keys, mouse and wheel events into the engine's input and checks what the
 * following frames report. Fed events are collected and take effect when BeginFrame is called, so
 * a test feeds first, calls Frame and then asks. Changes of one button or finger that come too
 * fast for a single frame are spread over the next ones. The input state is shared by the whole
 * program, hence the reset before and after each test.
 */
#include "engine/system/Input.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>

using namespace engine;

namespace {

struct InputTest : testing::Test {
    InputTest() { Input::Reset(); }
    ~InputTest() override { Input::Reset(); }

    /// All touches after the next frame has begun: "0 began 10,20".
    static std::string Frame() {
        // Indexed by the number of the phase, so the order has to match that of the enumeration.
        static const char* phases[] = {"began", "moved", "still", "ended", "canceled"};
        Input::BeginFrame();
        std::string text;
        // Only x is written, cut to a whole number, so the steps below feed y as 0.
        for (const Touch& touch : Input::Touches())
            text += (text.empty() ? "" : ", ") + std::to_string(touch.id) + " " +
                    phases[static_cast<int>(touch.phase)] + " " + std::to_string(static_cast<int>(touch.position.x));
        return text;
    }
    // Each word ends with a blank, so the expected texts do too, as in "held down ".
    static std::string Of(bool held, bool down, bool up) {
        return std::string(held ? "held " : "") + (down ? "down " : "") + (up ? "up " : "");
    }
};

}  // namespace

TEST_F(InputTest, TouchesFrameByFrame) {
    auto down = [](int finger, float x) { Input::FeedTouchDown(finger, {x, 0}); };
    auto move = [](int finger, float x) { Input::FeedTouchMove(finger, {x, 0}); };
    auto up = [](int finger) { Input::FeedTouchUp(finger); };
    struct Step {
        std::function<void()> feed;
        const char* touches;
    };
    // Each step goes on from the state the one before has left. Fingers 900 and 700 get the ids 0
    // and 1 in the order they touched, and of two moves in one frame only the last position is
    // seen. An ended touch is reported once and then gone; events of an unknown finger such as 123
    // are ignored.
    const Step steps[] = {
        {[&] { down(900, 1), down(700, 2); }, "0 began 1, 1 began 2"},
        {[&] { move(700, 3), move(700, 4); }, "0 still 1, 1 moved 4"},
        {[&] { up(900); }, "0 ended 1, 1 still 4"},
        {[&] { down(800, 5); }, "1 still 4, 0 began 5"},  // the free id is used again, the order stays
        {[&] { Input::FeedTouchUp(700, true), up(800), up(123), move(123, 9); }, "1 canceled 4, 0 ended 5"},
        {[] {}, ""},
        {[&] { down(1, 6), up(1), down(1, 7), up(1); }, "0 began 6"},  // two taps within one frame
        {[] {}, "0 ended 6"},
        {[] {}, "0 began 7"},
        {[] {}, "0 ended 7"},
        {[] {}, ""},
        {[&] { down(1, 1), move(1, 5), move(1, 9); }, "0 began 1"},  // a drag that begins within one frame
        {[] {}, "0 moved 9"},
    };
    for (const Step& step : steps) {
        step.feed();
        EXPECT_EQ(Frame(), step.touches);
    }
}

TEST_F(InputTest, ButtonsAndKeysChangeOnceAFrame) {
    auto key = [] { return Of(Input::Held(Key::Space), Input::Down(Key::Space), false); };
    auto mouse = [] { return Of(Input::MouseHeld(1), Input::MouseDown(1), Input::MouseUp(1)); };
    // Pressed, let go and pressed again before any frame runs. Each change then gets a frame of
    // its own, and the fourth frame shows the button merely held.
    for (bool down : {true, false, true}) {
        Input::FeedKey(Key::Space, down);
        Input::FeedMouseButton(1, down);
    }
    for (const char* expected : {"held down ", "up ", "held down ", "held "}) {
        Frame();
        // The text for the key has no word for a release, so it is empty where the mouse says "up
        // ".
        EXPECT_EQ(key(), expected == std::string("up ") ? "" : expected);
        EXPECT_EQ(mouse(), expected);
    }
    EXPECT_FALSE(Input::MouseHeld(0) || Input::MouseHeld(7));
}

TEST_F(InputTest, AnInputFieldLeavesTheBackKeyOnly) {
    Input::FeedKey(Key::A, true);
    Input::FeedKey(Key::Escape, true);
    Frame();
    EXPECT_EQ(Input::Axis("Horizontal"), -1);
    // Works at once, without another frame: A vanishes from Held, Down and the axis, while Escape
    // is still reported.
    Input::SetKeyboardTaken(true);
    EXPECT_FALSE(Input::Held(Key::A) || Input::Down(Key::A) || Input::Axis("Horizontal") != 0);
    EXPECT_TRUE(Input::Down(Key::Escape));
}

TEST_F(InputTest, WhatIsTypedWithinOneFrameKeepsItsOrder) {
    const auto typed = [this] {
        Frame();
        std::string all;
        // Enter becomes | and Backspace becomes <, so that the order of keys and text can be read
        // from one string.
        for (const Input::Stroke& stroke : Input::Typed())
            all += stroke.key == Key::Enter ? "|" : stroke.key == Key::Backspace ? "<" : stroke.text;
        return all;
    };
    Input::FeedText("a");
    // Three of the five are presses, the second a repeat without a release before it. Each press
    // gives a stroke and a release gives none, hence three bars, all within one frame instead of
    // spread over several.
    for (const bool isDown : {true, true, false, true, false})  // held until it repeats, then pressed again
        Input::FeedKey(Key::Enter, isDown);
    Input::FeedText("b");
    Input::FeedKey(Key::Backspace, true);
    Input::FeedText("c");
    EXPECT_EQ(typed(), "a|||b<c");
    EXPECT_EQ(typed(), "");
}

TEST_F(InputTest, AClickWithinOneFrameStaysWhereItWas) {
    Input::FeedMouseMove({10, 0});
    Input::FeedMouseButton(0, true);
    Input::FeedMouseMove({20, 0});
    Input::FeedMouseButton(0, false);
    Input::FeedMouseMove({90, 0});
    // Each button change is reported with the position it had then: pressed at 10, let go at 20.
    // The move to 90 has to wait for the third frame, or the click would land elsewhere.
    const std::pair<float, const char*> frames[] = {{10, "held down "}, {20, "up "}, {90, ""}};
    for (const auto& [x, button] : frames) {
        Frame();
        EXPECT_EQ(Input::MousePosition().x, x);
        EXPECT_EQ(Of(Input::MouseHeld(), Input::MouseDown(), Input::MouseUp()), button);
    }
}

TEST_F(InputTest, ClicksThatASlowMachineCannotFollowAreForgottenWhole) {
    Input::FeedMouseButton(1, true);
    // Fifty clicks are a hundred changes, far more than ten frames can show at one each. Three
    // presses and three releases arrive; the rest is dropped in pairs, so no press is left without
    // its release.
    for (int i = 0; i < 50; ++i)
        for (const bool down : {true, false}) {
            Input::FeedMouseMove({static_cast<float>(i), 0});
            // Falls between the last press and its release, and has to survive although clicks of
            // the other button are dropped.
            if (i == 49 && !down) Input::FeedMouseButton(1, false);
            Input::FeedMouseButton(0, down);
        }
    int presses = 0, releases = 0;
    float latest = 0;
    for (int i = 0; i < 10; ++i) {
        Frame();
        presses += Input::MouseDown(), releases += Input::MouseUp();
        if (Input::MouseDown()) latest = Input::MousePosition().x;
    }
    EXPECT_EQ(presses, 3);
    EXPECT_EQ(releases, 3);
    EXPECT_EQ(latest, 49) << "what the player wants now";
    EXPECT_FALSE(Input::MouseHeld(1)) << "the other button was let go meanwhile";
    Input::FeedMouseButton(0, true);
    Frame();
    EXPECT_TRUE(Input::MouseDown()) << "the next one counts at once";
}

TEST_F(InputTest, PointerWheelAndStick) {
    Vector2 position;
    Input::FeedMouseMove({5, 6});
    Frame();
    // With no finger down and no button held there is no pointer, wherever the mouse is.
    EXPECT_FALSE(Input::Pointer(position));
    Input::FeedMouseButton(0, true);
    Input::FeedWheel(2);
    Input::FeedWheel(1);
    Input::FeedGamepad(0.5f, 1);
    Input::FeedKey(Key::W, true);
    Frame();
    EXPECT_TRUE(Input::Pointer(position) && position == Vector2(5, 6));
    // 2 and 1 add up within the frame, and each unit counts as a tenth.
    EXPECT_FLOAT_EQ(Input::Wheel(), 0.3f);
    EXPECT_EQ(Input::Axis("Horizontal"), 0.5f);
    // The stick at 1 together with W still gives 1.
    EXPECT_EQ(Input::Axis("Vertical"), 1);
    Input::FeedTouchDown(1, {7, 8});
    Frame();
    // A touch goes before the mouse, whose button is still held.
    EXPECT_TRUE(Input::Pointer(position) && position == Vector2(7, 8));
    EXPECT_EQ(Input::Wheel(), 0);
}
