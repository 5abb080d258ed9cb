#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

/// One finger in one frame.
struct Touch {
    int id = 0;        // small, reused, the lowest free one first
    Vector2 position;  // pixels from the bottom left
    Vector2 delta;     // since the frame before
    TouchPhase phase = TouchPhase::Began;
};

enum class Key {
    Escape,
    Enter,
    Space,
    Tab,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    Shift,
    Control,
    A,
    B,
    C,
    D,
    E,
    F,
    G,
    H,
    I,
    J,
    K,
    L,
    M,
    N,
    O,
    P,
    Q,
    R,
    S,
    T,
    U,
    V,
    W,
    X,
    Y,
    Z,
    Num0,
    Num1,
    Num2,
    Num3,
    Num4,
    Num5,
    Num6,
    Num7,
    Num8,
    Num9,
    F1,
    F2,
    F3,
    F4,
    F5,
    F6,
    F7,
    F8,
    F9,
    F10,
    F11,
    F12,
    BackQuote,
    Count
};

/// What fingers, mouse and keys do in this frame. The window or a test feeds it; a finger is never also a mouse.
class Input {
public:
    static const std::vector<Touch>& Touches();  // order kept while fingers stay down
    static const Touch* FindTouch(int id);
    static Vector2 MousePosition();         // pixels from the bottom left
    static bool MouseHeld(int button = 0);  // 0 left, 1 right, 2 middle
    static bool MouseDown(int button = 0);  // went down in this frame
    static bool MouseUp(int button = 0);
    static bool MouseLost();                 // is up because the window has lost it: no click
    static float Wheel();                    // 0.1 a notch
    static bool Pointer(Vector2& position);  // first touch, else the mouse while held; false when neither

    /// The first finger, or else the mouse with its left button.
    struct Pressing {
        Vector2 position;  // pixels from the bottom left
        bool down = false, held = false, up = false;
    };
    static Pressing Primary();

    // While an input field has the keyboard only Escape, the back key, is reported.
    static bool Held(Key key);
    static bool Down(Key key);
    static float Axis(std::string_view name);  // "Horizontal", "Vertical": -1 to 1

    // Fed before a frame, taken at its start. What goes down and up within one frame ends in the next.
    static void FeedTouchDown(int64_t finger, Vector2 position);
    static void FeedTouchMove(int64_t finger, Vector2 position);
    static void FeedTouchUp(int64_t finger, bool canceled = false);
    static void FeedMouseMove(Vector2 position);
    static void FeedMouseButton(int button, bool down);
    static void FeedMouseLost();  // with the focus of the window, which may not hear of the release
    static void FeedWheel(float notches);
    static void FeedKey(Key key, bool down);
    static void FeedText(std::string_view typed);            // finished text of the system's input method
    static void FeedComposing(std::string_view unfinished);  // what it is still putting together; "": nothing
    static void FeedGamepad(float horizontal, float vertical);

    /// One touch of the keyboard, as an input field takes it.
    struct Stroke {
        std::string text{};    // finished letters; empty for a key
        Key key = Key::Count;  // went down, or repeats while held
    };
    static const std::vector<Stroke>& Typed();  // since the last frame, in their order
    static std::string_view Composing();        // shown at the caret until it is finished
    static void SetKeyboardTaken(bool taken);   // by an input field
    static bool KeyboardTaken();
    static void BeginFrame();  // stage 1 of the frame: takes what was fed
    static void Reset();
};

}  // namespace engine
