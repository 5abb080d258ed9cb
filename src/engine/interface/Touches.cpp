/*
 * Turns fingers and the mouse into presses, drags, releases, clicks and hovering for the controls
 * of the interface. Dispatch goes through the frame's input; a press finds the topmost object and
 * records a Finger with the controls it told, and later moves and the release go to those same
 * controls, wherever the finger is by then. A finger may also drag a scroll list, which costs it
 * the click. Handlers can change the tree and the list of fingers, so notifications work on copies
 * and references are checked again before each call. CallHandler passes control events on to named
 * operations of other objects.
 */
#include "engine/interface/Touches.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/draw/Camera.h"
#include "engine/interface/DebugGui.h"
#include "engine/interface/InputField.h"
#include "engine/interface/InterfaceTree.h"
#include "engine/interface/ScrollList.h"
#include "engine/interface/Widget.h"
#include "engine/scene/App.h"
#include "engine/scene/Roster.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Stages.h"
#include "engine/system/Input.h"

namespace engine {

namespace {

// The mouse shares the list of fingers with the touches under this id.
constexpr int mouse = -1;
constexpr float dragsFrom = 10;  // units: a list that moves takes the click away
constexpr float hurried = 0.3f;  // seconds, and
constexpr float nearby = 20;     // units: a second tap was meant for what the first one has hit

/// One finger, or the mouse, from its press to its release.
struct Finger {
    int id = 0;
    Ref<Object> object;                  // that got the press
    std::vector<Ref<TouchTarget>> told;  // its controls
    Vector2 start, last;                 // pixels
    Ref<ScrollList> list;                // that it may drag
    bool drags = false;
};

struct State {
    std::vector<Finger> fingers;
    Notification now;
    Ref<Camera> camera;
    Ref<Object> hovered;  // by the mouse,
    Vector2 pointed;      // which stood there
    Ref<Object> clicked;  // last,
    Vector2 clickedAt;    // there
    // Makes the time since the last click long enough from the start, so that a press at time 0
    // isn't taken for a second tap.
    float clickTime = -hurried;
    bool isRenewed = false;  // since then
};
Single<State> state;

Roster<TouchTarget>& Targets() {
    // Created at first use, so that it exists when the first target is constructed.
    static Roster<TouchTarget> all;
    return all;
}

/// Where a screen point lies on the plane of the interface.
Vector3 OnInterface(Vector2 screen) {
    if (const Camera* camera = Camera::Interface()) {
        const Ray ray = camera->ThroughScreen(screen);
        float distance = 0;
        // A ray that misses the plane falls back to its own origin.
        return Plane{Forward, 0}.Hit(ray, distance) ? ray.At(distance) : Vector3{ray.origin.x, ray.origin.y, 0};
    }
    const App* app = App::Current();
    const Vector2 size =
        app ? Vector2{static_cast<float>(app->Width()), static_cast<float>(app->Height())} : Vector2{1280, 720};
    // Without a camera the screen's height spans -1 to 1 and x uses the same scale. At 1280 by
    // 720, the middle gives (0, 0) and the corner (1280, 720) gives about (1.78, 1).
    return {(screen.x * 2 - size.x) / size.y, screen.y * 2 / size.y - 1, 0};
}

// Goes through every registered target and keeps the best so far. The target must be active,
// contain the point, hang under a root with no panel above that is off or lets touches through,
// and not be cut off by a window there.
Object* Topmost(Vector2 point) {
    Object* top = nullptr;
    DrawOrder topOrder;
    for (const TouchTarget* each : Targets().All()) {
        if (!each || !each->areaEnabled || !each->Active()) continue;
        Vector2 local;
        if (!ToFlatLocal(each->object, point, local) || !each->TouchRect().Contains(local)) continue;
        const Surroundings around = SurroundingsOf(each->object);
        if (!around.root || !around.drawn || !around.touchable || !InAllWindows(each->object, point)) continue;
        const auto* widget = RoleOf<Widget>(each->object);
        // A target without a widget takes part with depth 0.
        const DrawOrder order = OrderOf(around, widget ? widget->depth : 0);
        // On equal draw order the one later in the tree wins, as it lies on top of its parents.
        if (top && (order < topOrder || (order == topOrder && !TreeBefore(top, each->object)))) continue;
        top = each->object;
        topOrder = order;
    }
    return top;
}

/// The list that a finger on this object drags.
ScrollList* DraggedBy(const Object* object) {
    ScrollList* list = object->Get<ScrollList>();
    // An enabled handle overrides the object's own list. Without a handle, a child of a list
    // doesn't drag it.
    if (const auto* handle = object->Get<DragList>(); handle && handle->drag && handle->Enabled())
        list = handle->list ? handle->list.Get() : object->GetAbove<ScrollList>();
    return list && list->drag ? list : nullptr;
}

// Callers pass a finger of their own and not one inside the state, because a handler may add or
// erase fingers while this loop runs.
template <class Call>
void Tell(const Finger& finger, Vector2 position, bool canceled, Call call) {
    for (const Ref<TouchTarget>& target : finger.told) {
        Stages::FirstFrames();  // of what the notifications before it have made
        // Looked at only now, since the calls before may have removed the target.
        if (!target) continue;
        state->camera = Camera::Interface();
        state->now = {finger.id, position, canceled, target, OnInterface(position)};
        // A copy, because a handler that sets off further notifications overwrites the shared one.
        const Notification now = state->now;
        Guarded([&] { call(*target, now); });
    }
}

/// The second tap of a finger is still meant for what the first one has hit, whatever has come there since. On a button
/// that is for something else now, fingers needn't meet the same place.
bool IsMeantForWhatWasThere(const Object* object, Vector2 position) {
    // After a click at 1.0 seconds, a press at 1.2 is still examined and one at 1.35 is accepted
    // as it is.
    if (Clock::Time() - state->clickTime >= hurried) return false;
    // Quick taps on the same object count, unless Renew was called since the click.
    if (state->clicked == object) return state->isRenewed;
    // Another object within 20 units gets nothing from this tap. Empty ground passes, so that the
    // press can still end typing.
    return object && Vector2::SqrLength(Touches::InUnits(object, position - state->clickedAt)) < nearby * nearby;
}

void Press(int id, Vector2 position) {
    if (gui::Covers(position)) return;  // controls for developers lie on top of everything
    Object* object = Touches::ObjectUnder(position);
    if (IsMeantForWhatWasThere(object, position)) return;
    InputField* typing = InputField::Selected();
    // Comes before the check for an object, so a press beside everything also ends typing.
    if (typing && typing->object != object) typing->Select(false);
    if (!object) return;
    Finger finger{id, object, {}, position, position, DraggedBy(object), false};
    // Several controls on one object all get the press; those that are off now stay out until the
    // release.
    for (Component* each : object->Components())
        if (each->KindInfo().roles & RoleTouch && each->Active() && static_cast<TouchTarget*>(each)->areaEnabled)
            finger.told.emplace_back(static_cast<TouchTarget*>(each));
    // Recorded before the handlers run, so that a Renew called by one of them also reaches this
    // finger.
    state->fingers.push_back(finger);
    Tell(finger, position, false, [](TouchTarget& target, const Notification& now) { target.OnPress(now); });
}

void Move(Finger& finger, Vector2 position) {
    const Vector2 way = position - finger.last;
    if (way.x == 0 && way.y == 0) return;
    finger.last = position;
    if (ScrollList* list = finger.list; list && !list->drag) finger.list = nullptr;  // switched off meanwhile
    if (ScrollList* list = finger.list) {
        const Vector2 all = Touches::InUnits(list->object, position - finger.start);
        // Only the way along the list's axis counts: a sideways move on a vertical list begins no
        // drag and leaves the click alive.
        const float along = list->axis == Axis::Horizontal ? std::abs(all.x)
                            : list->axis == Axis::Vertical ? std::abs(all.y)
                                                           : std::sqrt(Vector2::SqrLength(all));
        const bool begins = !finger.drags && along > dragsFrom;
        finger.drags |= begins;
        // The first drag hands over the whole way since the press, so the content catches up with
        // the finger. Two steps of 6 units give nothing, then 12; from there on each step counts
        // by itself.
        if (finger.drags) list->Drag(begins ? all : Touches::InUnits(list->object, way));
    }
    const Finger now = finger;  // a handler may begin or end other touches
    const Vector2 units = now.object ? Touches::InUnits(now.object, way) : Vector2();
    Tell(now, position, false, [&](TouchTarget& target, const Notification& told) { target.OnDrag(told, units); });
}

void Release(int id, Vector2 position, bool canceled) {
    const auto found =
        std::find_if(state->fingers.begin(), state->fingers.end(), [&](const Finger& f) { return f.id == id; });
    if (found == state->fingers.end()) return;
    // Copied and erased before any handler runs, so the touch is over for whatever they do.
    const Finger finger = *found;
    state->fingers.erase(found);
    // Decided before the release handlers, which may change what lies under the point. After Renew
    // the finger has no object, so it can't click.
    const bool clicks = !canceled && !finger.drags && finger.object && Touches::ObjectUnder(position) == finger.object;
    if (finger.drags && finger.list) finger.list->EndDrag();
    Tell(finger, position, canceled, [](TouchTarget& target, const Notification& now) { target.OnRelease(now); });
    if (!clicks) return;
    state->clicked = finger.object;
    state->clickedAt = position;
    state->clickTime = Clock::Time();
    // Reset before the click handlers: a Renew called by one of them has to remain set.
    state->isRenewed = false;
    Tell(finger, position, false, [](TouchTarget& target, const Notification& now) {
        // Asked again, because the release may have switched the control off.
        if (target.Active() && target.areaEnabled) target.OnClick(now);
    });
}

void Follow(int id, Vector2 position) {
    for (size_t i = 0; i < state->fingers.size(); ++i)
        if (state->fingers[i].id == id) return Move(state->fingers[i], position);
}

/// The mouse also points without being pressed, and turns its wheel.
void Hover() {
    const Vector2 position = Input::MousePosition();
    const float wheel = Input::Wheel();
    // A still mouse over a living object needs no new search. With nothing hovered the search goes
    // on, so an object that appears under a resting mouse is noticed.
    if (position == state->pointed && wheel == 0 && state->hovered) return;
    state->pointed = position;
    // While fingers touch the screen the mouse points at nothing, and the last hovered object is
    // told so.
    Object* object = Input::Touches().empty() && !gui::Covers(position) ? Touches::ObjectUnder(position) : nullptr;
    if (object != state->hovered) {
        const auto tell = [](const Object* to, bool on) {
            if (!to) return;
            for (Component* each : to->Components())
                if (each->KindInfo().roles & RoleTouch) static_cast<TouchTarget*>(each)->OnHover(on);
        };
        tell(state->hovered, false);
        state->hovered = object;
        tell(object, true);
    }
    if (wheel == 0 || !object) return;
    if (auto* list = object->GetAbove<ScrollList>(); list && list->drag) list->Turn(wheel);
}

}  // namespace

// What can be touched ------------------------------------------------------------------------------------------------

TouchTarget::TouchTarget() {
    // Registered for its whole life; whether it is active is asked at each search.
    Targets().Add(this);
}
TouchTarget::~TouchTarget() {
    Targets().Remove(this);
}

Rect TouchTarget::TouchRect() const {
    // One positive side is enough for the own area to replace the widget's. An area of 100 by 40
    // around 0 begins at (-50, -20).
    if (area.x > 0 || area.y > 0) return {areaCenter.x - area.x / 2, areaCenter.y - area.y / 2, area.x, area.y};
    const auto* widget = RoleOf<Widget>(object);
    if (!widget) return {};
    Rect rect = widget->LocalRect();
    // Without an area of its own, the centre shifts the widget's rectangle. With no widget either,
    // the rectangle is empty.
    rect.x += areaCenter.x;
    rect.y += areaCenter.y;
    return rect;
}

// Here and in the two below, the named handler comes first, then the callbacks attached in code.
void TouchArea::OnPress(const Notification&) {
    CallHandler(this, pressName, bound);
    press.Run(this);
}
void TouchArea::OnRelease(const Notification&) {
    CallHandler(this, releaseName, bound);
    release.Run(this);
}
void TouchArea::OnClick(const Notification&) {
    CallHandler(this, clickName, bound);
    click.Run(this);
}

static bool Offers(const Object* object, std::string_view operation) {
    return std::any_of(object->Components().begin(), object->Components().end(), [&](Component* each) {
        void* self = each->KindInfo().fromComponent(each);
        return each->KindInfo().FindOperation(operation, self) != nullptr;
    });
}

// The last dot divides the name: "Menu.Shop.Open" calls Open on the object "Menu.Shop". A named
// object must offer the operation itself; without a dot the search climbs from the control to the
// first parent that does. An empty name does nothing.
void CallHandler(Component* control, const std::string& handler, Object* bound, std::string_view text) {
    if (handler.empty()) return;
    const size_t dot = handler.rfind('.');
    const std::string_view operation = std::string_view(handler).substr(dot == handler.npos ? 0 : dot + 1);
    Object* receiver = control->object;
    if (dot != handler.npos) {
        receiver = FindObject(std::string_view(handler).substr(0, dot));
        if (receiver && !Offers(receiver, operation)) receiver = nullptr;
    } else {
        while (receiver && !Offers(receiver, operation))
            receiver = receiver->Parent();
    }
    if (!receiver) return Log::Warning("\"{0}\" calls {1}, which nobody offers", control->object->name, handler);
    // Without a bound object the receiver gets the control's own.
    receiver->Send(operation, {text, bound ? bound : control->object, control});
}

// Touches ------------------------------------------------------------------------------------------------------------

const Notification& Touches::Now() {
    // The reference shows the latest notification and changes with the next one.
    return state->now;
}

Camera* Touches::LastCamera() {
    return state->camera ? state->camera.Get() : Camera::Interface();
}

Object* Touches::ObjectUnder(Vector2 screen) {
    const Vector3 point = OnInterface(screen);
    return Topmost({point.x, point.y});
}

// Tests only the middle of the target's rectangle. Climbing from what is hit there means that a
// child lying on top still counts as reaching the target.
bool Touches::Reach(const TouchTarget& target) {
    const Rect rect = target.TouchRect();
    const Vector3 middle = target.object->ToWorldPoint({rect.x + rect.width / 2, rect.y + rect.height / 2, 0});
    const Object* touched = Topmost({middle.x, middle.y});
    while (touched && touched != target.object)
        touched = touched->Parent();
    return touched != nullptr;
}

Vector2 Touches::InUnits(const Object* object, Vector2 pixels) {
    const Root* root = SurroundingsOf(object).root;
    // Outside any root a pixel counts as one unit.
    return pixels * (root ? root->UnitsPerPixel() : 1);
}

bool Touches::Find(int touch, Vector2& position) {
    const Touch* finger = Input::FindTouch(touch);
    if (!finger && touch != mouse) return false;
    // For the mouse the position is filled in even when the result is false, which Under relies on
    // to look below a mouse that isn't pressed.
    position = finger ? finger->position : Input::MousePosition();
    return finger || Input::MouseHeld() || Input::MouseUp();
}

Component* Touches::Under(int touch) {
    Vector2 position;
    if (!Find(touch, position) && touch != mouse) return nullptr;
    const Object* object = ObjectUnder(position);
    return object ? object->Get<TouchTarget>() : nullptr;
}

// Fingers that are down lose their object: their release is still told but makes no click, and
// their drags report no way. A quick second tap on the object clicked last is ignored too.
void Touches::Renew() {
    state->isRenewed = true;
    for (Finger& finger : state->fingers)
        finger.object = nullptr;
}

void Touches::Dispatch() {
    for (const Touch& touch : Input::Touches()) {  // stay as they are for the whole frame
        Stages::FirstFrames();                     // also of what the touch before this one has opened
        switch (touch.phase) {
            case TouchPhase::Began:
                Press(touch.id, touch.position);
                break;
            case TouchPhase::Moved:
                Follow(touch.id, touch.position);
                break;
            case TouchPhase::Stationary:
                break;
            case TouchPhase::Ended:
            case TouchPhase::Canceled:
                // The last step comes first, so a drag takes in the whole way before it ends.
                Follow(touch.id, touch.position);
                Release(touch.id, touch.position, touch.phase == TouchPhase::Canceled);
                break;
        }
    }
    Stages::FirstFrames();
    const Vector2 position = Input::MousePosition();
    // Press, move and release are checked in this order, so a click that begins and ends within
    // one frame is complete.
    if (Input::MouseDown()) Press(mouse, position);
    if (Input::MouseHeld() || Input::MouseUp()) Follow(mouse, position);
    // A lost mouse counts as canceled and doesn't click.
    if (Input::MouseUp()) Release(mouse, position, Input::MouseLost());
    Hover();
}

}  // namespace engine
