/*
 * Turns device events, which may come at any moment of a frame, into a state that the game reads
 * once per frame. The Feed functions mostly queue, `BeginFrame` moves the queues into the state,
 * and the reading functions look at the result. A press and a release of the same thing are not
 * merged into one frame: what does not fit stays in its queue for the next, in order. Mouse
 * buttons pass through the mouse queue first, which ties them to a position, and then share the
 * switch queue with the keys. All of it is one global state without a lock, so calls must not
 * overlap.
 */
#include "engine/system/Input.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <string>
#include <utility>

namespace engine {

namespace {

struct TouchEvent {
    enum Kind { Down, Move, Up, Cancel } kind;
    int64_t finger;
    Vector2 position;
    bool kept;  // for the next frame
};

struct Finger {
    int64_t finger;
    int id;
};

// Keys take the indices from 0 and mouse buttons follow: button 1 is at `Count` + 1.
constexpr int Buttons = 3, Switches = static_cast<int>(Key::Count) + Buttons;  // keys, then mouse buttons

struct Switch {
    bool held = false, down = false, up = false;
    bool waits = false;  // changes more than once in this frame: the rest is for the next one
};
struct SwitchEvent {
    int index;
    bool down;
};

struct MouseEvent {
    int button;  // -1: only moved
    bool down;
    Vector2 position;
    bool lost = false;
};

struct State {
    std::vector<Touch> touches;
    std::vector<Finger> fingers;  // of the touches, in the same order
    std::vector<TouchEvent> touchEvents;

    std::array<Switch, Switches> switches;
    std::vector<SwitchEvent> switchEvents;
    std::vector<MouseEvent> mouseEvents;
    bool mouseLost = false;  // by the event of this frame

    // The `next` values gather what is fed until `BeginFrame` takes it; the stick has none and
    // changes at once.
    Vector2 mouse, nextMouse, stick;
    float wheel = 0, nextWheel = 0;
    std::vector<Input::Stroke> typed, nextTyped;
    std::string composing, nextComposing;
    bool taken = false;
};

State state;

}  // namespace

// Reading ------------------------------------------------------------------------------------------------------------

static bool IsOver(const Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
}

static const Switch& Button(int button) {
    static const Switch none;
    return button >= 0 && button < Buttons ? state.switches[static_cast<size_t>(Key::Count) + button] : none;
}

// While the keyboard is taken, keys read as released, except Escape; mouse buttons do not come
// through here.
static const Switch& Reported(Key key) {
    static const Switch none;
    return state.taken && key != Key::Escape ? none : state.switches[static_cast<size_t>(key)];
}

const std::vector<Touch>& Input::Touches() {
    return state.touches;
}

// The pointer is good until the next `BeginFrame` or `Reset`, which change the list.
const Touch* Input::FindTouch(int id) {
    for (const Touch& touch : state.touches)
        if (touch.id == id) return &touch;
    return nullptr;
}

Vector2 Input::MousePosition() {
    return state.mouse;
}
bool Input::MouseHeld(int button) {
    return Button(button).held;
}
bool Input::MouseDown(int button) {
    return Button(button).down;
}
bool Input::MouseUp(int button) {
    return Button(button).up;
}
bool Input::MouseLost() {
    return state.mouseLost;
}
float Input::Wheel() {
    return state.wheel;
}

bool Input::Pointer(Vector2& position) {
    if (state.touches.empty() && !MouseHeld()) return false;
    position = state.touches.empty() ? state.mouse : state.touches.front().position;
    return true;
}

Input::Pressing Input::Primary() {
    // The first touch goes before the mouse; in the frame where it ends it still counts here, with
    // the last field set.
    if (state.touches.empty()) return {state.mouse, MouseDown(), MouseHeld(), MouseUp()};
    const Touch& touch = state.touches.front();
    const bool up = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
    return {touch.position, touch.phase == TouchPhase::Began, !up, up};
}

bool Input::Held(Key key) {
    return Reported(key).held;
}
bool Input::Down(Key key) {
    return Reported(key).down;
}

float Input::Axis(std::string_view name) {
    // Opposite keys cancel out, and stick and keys add up: a stick at 0.4 with the right key gives
    // 1.4, clamped to 1.
    auto axis = [](float stick, Key low, Key otherLow, Key high, Key otherHigh) {
        float keys =
            static_cast<float>(Held(high) || Held(otherHigh)) - static_cast<float>(Held(low) || Held(otherLow));
        return Clamp(stick + keys, -1.0f, 1.0f);
    };
    if (name == "Horizontal") return axis(state.stick.x, Key::Left, Key::A, Key::Right, Key::D);
    if (name == "Vertical") return axis(state.stick.y, Key::Down, Key::S, Key::Up, Key::W);
    return 0;
}

const std::vector<Input::Stroke>& Input::Typed() {
    return state.typed;
}
std::string_view Input::Composing() {
    return state.composing;
}
void Input::SetKeyboardTaken(bool taken) {
    state.taken = taken;
    state.composing.clear();
    state.nextComposing.clear();
}
bool Input::KeyboardTaken() {
    return state.taken;
}

// Feeding ------------------------------------------------------------------------------------------------------------

void Input::FeedTouchDown(int64_t finger, Vector2 position) {
    state.touchEvents.push_back({TouchEvent::Down, finger, position, false});
}
void Input::FeedTouchMove(int64_t finger, Vector2 position) {
    state.touchEvents.push_back({TouchEvent::Move, finger, position, false});
}
void Input::FeedTouchUp(int64_t finger, bool canceled) {
    state.touchEvents.push_back({canceled ? TouchEvent::Cancel : TouchEvent::Up, finger, {}, false});
}
void Input::FeedMouseMove(Vector2 position) {
    state.nextMouse = position;
    state.mouseEvents.push_back({-1, false, position});
}
/// Each press and each release takes a frame. The oldest click that waits on a slow machine is forgotten: the latest
/// one says what is wanted now.
void Input::FeedMouseButton(int button, bool down) {
    constexpr int most = 6;  // presses and releases that wait
    if (button < 0 || button >= Buttons) return;
    auto& events = state.mouseEvents;
    events.push_back({button, down, state.nextMouse});
    const auto waiting = std::ranges::count_if(events, [](const MouseEvent& event) { return event.button >= 0; });
    const auto next = [&](auto from, bool pressed) {
        return std::find_if(from, events.end(),
                            [=](const MouseEvent& event) { return event.button == button && event.down == pressed; });
    };
    // Looks for the oldest press of this button and the release after it. When a seventh change is
    // queued both go together, so that the rest still alternate; the release is erased first,
    // because that leaves the iterator to the earlier press valid. Without a full pair nothing is
    // dropped.
    const auto press = next(events.begin(), true), release = next(press, false);
    if (waiting <= most || release == events.end()) return;
    events.erase(release);
    events.erase(press);
}
void Input::FeedMouseLost() {
    // Each release is taken in a frame of its own; one for a button that is not held changes no
    // switch.
    for (int button = 0; button < Buttons; ++button)
        state.mouseEvents.push_back({button, false, state.nextMouse, true});
}
void Input::FeedWheel(float notches) {
    state.nextWheel += notches * 0.1f;
}
void Input::FeedKey(Key key, bool down) {
    state.switchEvents.push_back({static_cast<int>(key), down});
    // A press fed again while the key is held adds another stroke here but no second `Down`.
    if (down) state.nextTyped.push_back({.key = key});
}
void Input::FeedText(std::string_view typed) {
    state.nextTyped.push_back({.text = std::string(typed)});
}
void Input::FeedComposing(std::string_view unfinished) {
    state.nextComposing = unfinished;
}
void Input::FeedGamepad(float horizontal, float vertical) {
    state.stick = {horizontal, vertical};
}

// The start of a frame -----------------------------------------------------------------------------------------------

static int FreeId() {
    // Gives the lowest free number: with 0 and 2 in use, 1. A touch that has just ended keeps its
    // number until it is erased in the next frame.
    int id = 0;
    while (Input::FindTouch(id))
        ++id;
    return id;
}

/// False when it has to wait for the next frame, because the finger has come or gone in this one.
static bool Take(const TouchEvent& event) {
    auto& fingers = state.fingers;
    auto same = [&](const Finger& each) { return each.finger == event.finger; };
    auto found = std::find_if(fingers.begin(), fingers.end(), same);
    if (found == fingers.end()) {
        // A move or release without a known finger is dropped: true means that the event is used
        // up.
        if (event.kind != TouchEvent::Down) return true;
        Touch touch;
        touch.id = FreeId();
        touch.position = event.position;
        fingers.push_back({event.finger, touch.id});
        state.touches.push_back(touch);
        return true;
    }
    Touch& touch = state.touches[static_cast<size_t>(found - fingers.begin())];
    bool began = touch.phase == TouchPhase::Began;
    // The finger is already gone in this frame: a new press waits, anything else is dropped.
    if (IsOver(touch)) return event.kind != TouchEvent::Down;
    if (event.kind == TouchEvent::Up || event.kind == TouchEvent::Cancel) {
        // A quick tap shows as began in one frame and ended in the next.
        if (began) return false;
        touch.phase = event.kind == TouchEvent::Up ? TouchPhase::Ended : TouchPhase::Canceled;
        return true;
    }
    if (began) return false;  // it is pressed where it came down, however long the frame
    touch.delta += event.position - touch.position;
    touch.phase = TouchPhase::Moved;
    touch.position = event.position;
    return true;
}

static void TakeTouches() {
    // Ended touches were readable for one frame and go now; backwards, so that erasing does not
    // shift those still to be visited.
    for (size_t i = state.touches.size(); i-- > 0;) {
        Touch& touch = state.touches[i];
        if (IsOver(touch)) {
            state.touches.erase(state.touches.begin() + static_cast<long>(i));
            state.fingers.erase(state.fingers.begin() + static_cast<long>(i));
        } else {
            touch.phase = TouchPhase::Stationary;
            touch.delta = {};
        }
    }
    auto& events = state.touchEvents;
    for (size_t i = 0; i < events.size(); ++i) {
        auto waits = [&](const TouchEvent& earlier) { return earlier.kept && earlier.finger == events[i].finger; };
        // Once an event waits, later ones of the same finger wait without being tried, which keeps
        // their order. Down, Up, Down fed together take three frames: began, ended, began.
        events[i].kept = std::any_of(events.begin(), events.begin() + static_cast<long>(i), waits) || !Take(events[i]);
    }
    std::erase_if(events, [](const TouchEvent& event) { return !event.kept; });
    for (TouchEvent& event : events)
        event.kept = false;
}

/// A button changes where the mouse was at that moment: what follows is for the next frame.
static void TakeMouse() {
    auto& events = state.mouseEvents;
    size_t taken = 0;
    state.mouseLost = false;
    while (taken < events.size()) {
        // Fed a move to A, a press and a move to B, this frame has the press at A and the next one
        // has the mouse at B.
        const MouseEvent& event = events[taken++];
        state.mouse = event.position;
        if (event.button < 0) continue;
        state.switchEvents.push_back({static_cast<int>(Key::Count) + event.button, event.down});
        state.mouseLost = event.lost;
        break;
    }
    events.erase(events.begin(), events.begin() + static_cast<long>(taken));
}

static void TakeSwitches() {
    for (Switch& each : state.switches)
        each.down = each.up = each.waits = false;
    std::erase_if(state.switchEvents, [](const SwitchEvent& event) {
        Switch& changed = state.switches[static_cast<size_t>(event.index)];
        if (changed.waits) return false;
        if (changed.held == event.down) return true;
        // The comma sets the mark and keeps the event: the same switch takes no more changes in
        // this frame. Down, up, down fed at once take three frames.
        if (changed.down || changed.up) return changed.waits = true, false;
        changed.held = event.down;
        (event.down ? changed.down : changed.up) = true;
        return true;
    });
}

void Input::BeginFrame() {
    TakeTouches();
    // The mouse goes before the switches, because it puts its button change into their queue.
    TakeMouse();
    TakeSwitches();
    state.wheel = std::exchange(state.nextWheel, 0.0f);
    state.typed = std::exchange(state.nextTyped, {});
    // Copied and not emptied, so unfinished text stays until other text replaces it or the
    // keyboard is taken or given back.
    state.composing = state.nextComposing;
}

void Input::Reset() {
    // Waiting events and the taken keyboard go too, and held keys end without an `up`.
    state = {};
}

}  // namespace engine
