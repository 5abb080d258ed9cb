/*
 * Turns presses, drags and clicks into the state that a button, toggle or slider shows, and tells
 * handlers about it. Setters called from code and from touches share one path: the state changes
 * first, and handlers run only if it differs; the quiet setters change and show without telling.
 * Before loading, a set value is merely stored. All toggles stand in one shared roster, through
 * which turning one on turns off the others of its group.
 */
#include "engine/interface/Controls.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/interface/InterfaceTree.h"
#include "engine/scene/Roster.h"

namespace engine {

constexpr float grownScale = 1.05f, growSeconds = 0.1f;
constexpr float disabledShade = 0.5f;

// Button -------------------------------------------------------------------------------------------------------------

void Button::OnPress(const Notification&) {
    // A press while unusable isn't counted, so its release finds no finger and is ignored too.
    // With two fingers down, the first lift leaves 1 and stays silent; the second one releases.
    if (!usable || fingers++ > 0) return;
    CallHandler(this, pressName, bound, text);
    press.Run(this);
}

void Button::OnRelease(const Notification&) {
    if (fingers == 0 || --fingers > 0) return;
    CallHandler(this, releaseName, bound, text);
    release.Run(this);
}

void Button::OnClick(const Notification&) {
    if (!usable) return;
    CallHandler(this, clickName, bound, text);
    click.Run(this);
}

void Button::Hidden() {
    hovered = false;
    // Puts the scale back at once instead of leaving the shrinking to `Advance`.
    if (grown > 0) object->SetLocalScale(restingScale);
    grown = 0;
}

void Button::Advance(float seconds) {
    const bool grows = grow && fingers > 0 && usable;
    if (grown == (grows ? 1.0f : 0.0f)) return;
    // At rest the present scale becomes the one to return to; while grown it must not be read,
    // since it already includes the growth.
    if (grown == 0) restingScale = object->LocalScale();
    grown = Clamp01(grown + (grows ? seconds : -seconds) / growSeconds);
    // After 0.05 s `grown` is 0.5 and the scale 1.025. The end uses the constant itself, free of
    // rounding.
    const float scale = grown == 1 ? grownScale : 1 + (grownScale - 1) * grown;
    object->SetLocalScale({restingScale.x * scale, restingScale.y * scale, restingScale.z});
}

void Button::UpdateLook() {
    for (Component* each : object->Components())
        if (each->KindInfo().roles & RoleWidget)
            static_cast<Widget*>(each)->shade = !usable && disabled.empty() ? disabledShade : 1;
    auto* sprite = object->Get<Sprite>();
    if (!sprite) return;
    // Disabled goes before pressed, pressed before hover; a state without a name falls back to the
    // normal sprite.
    const std::string& special = !usable ? disabled : fingers > 0 ? pressed : hovered ? hover : normal;
    const std::string& wanted = special.empty() ? normal : special;
    if (!wanted.empty()) {
        // Without a normal name the sprite's own one is kept for later: showing "a" with only
        // `pressed` = "b", a press saves "a" and shows "b", and the release puts "a" back.
        if (normal.empty() && !replaced) restingSprite = sprite->sprite;
        replaced = normal.empty();
        if (sprite->sprite != wanted) sprite->sprite = wanted;
    } else if (replaced) {
        sprite->sprite = restingSprite;
        replaced = false;
    }
}

// Toggle -------------------------------------------------------------------------------------------------------------

static Roster<Toggle>& Toggles() {
    static Roster<Toggle> all;
    return all;
}

Toggle::Toggle() {
    Toggles().Add(this);
}
Toggle::~Toggle() {
    Toggles().Remove(this);
}

// Of several in a group that start on, the last one loaded stays on. Nobody is told, because the
// answer of `Change` is dropped.
void Toggle::Loaded() {
    if (on) Change(true);  // the others of its group, now that the group is known
    Show(on);
}

void Toggle::OnClick(const Notification&) {
    const auto* button = object->Get<Button>();
    if (!usable || (button && !button->usable)) return;
    // In a group a tap can't turn off the one that is on, only another one can; `click` runs all
    // the same.
    if (group == 0 || !on) Set(!on);
    click.Run(this);
}

void Toggle::Show(bool next) {
    on = next;
    if (mark) mark->SetVisible(on);
}

// Shows the new states of the whole group before anyone is told, so handlers see it settled. The
// answer holds `Ref`s because a handler may destroy a toggle that is still to be told.
std::vector<Ref<Toggle>> Toggle::Change(bool next) {
    std::vector<Ref<Toggle>> changed;
    for (Toggle* each : Toggles().All()) {
        if (!next || group == 0) break;
        if (!each || each == this || each->group != group || !each->on || !each->HasLoaded()) continue;
        each->Show(false);
        changed.emplace_back(each);
    }
    if (next != on) changed.emplace_back(this);
    Show(next);
    return changed;
}

void Toggle::Set(bool next) {
    if (!HasLoaded()) {
        on = next;
        return;
    }
    if (next == on) return;
    for (const Ref<Toggle>& each : Change(next))
        if (each) each->Tell();
}

void Toggle::SetQuiet(bool next) {
    if (HasLoaded())
        Change(next);
    else
        on = next;
}

void Toggle::Tell() {
    // A handler that sets this toggle again changes it without a nested call.
    if (telling) return;
    telling = true;
    CallHandler(this, changeName, bound, on ? "true" : "false");
    change.Run(this, on);
    telling = false;
}

Toggle* Toggle::ActiveOf(int group) {
    for (Toggle* each : Toggles().All())
        if (each && each->group == group && each->on && each->Active()) return each;
    return nullptr;
}

// Bar ----------------------------------------------------------------------------------------------------------------

void Bar::Loaded() {
    Show();
}

void Bar::OnPress(const Notification& now) {
    Follow(now);
}
void Bar::OnDrag(const Notification& now, Vector2) {
    Follow(now);
}

/// Sets the value that lies under the finger.
void Bar::Follow(const Notification& now) {
    const Object* filled = front ? front.Get() : object;
    const auto* sprite = filled->Get<Sprite>();
    const auto* widget = sprite ? sprite : RoleOf<Widget>(filled);
    Vector2 place;
    if (!drag || !widget || !ToFlatLocal(filled, {now.worldPoint.x, now.worldPoint.y}, place)) return;
    const Rect rect = widget->LocalRect();
    const FillFrom from = sprite ? sprite->fillFrom : FillFrom::Left;
    // As a share of the rectangle: with x from -50 and width 100, a finger at 25 gives 0.75, or
    // 0.25 when filled from the right. Values beyond the ends are clamped by `Set`.
    const float x = (place.x - rect.x) / std::max(rect.width, 1.0f),
                y = (place.y - rect.y) / std::max(rect.height, 1.0f);
    Set(from == FillFrom::Right ? 1 - x : from == FillFrom::Top ? 1 - y : from == FillFrom::Bottom ? y : x);
}

void Bar::Set(float next) {
    const float before = value;
    SetQuiet(next);
    // Compared after clamping, so dragging on past a full bar tells nothing more.
    if (value == before || !HasLoaded() || telling) return;
    telling = true;
    CallHandler(this, changeName, nullptr, ToText(value));
    change.Run(this, value);
    telling = false;
}

void Bar::SetQuiet(float next) {
    next = next >= 0 ? std::min(next, 1.0f) : 0;  // also when it is no number
    if (next == value) return;
    value = next;
    Show();
}

void Bar::Show() {
    const Object* filled = front ? front.Get() : object;
    auto* sprite = filled ? filled->Get<Sprite>() : nullptr;
    if (!sprite) return;
    sprite->fill = value;
    if (!thumb) return;
    const Rect rect = sprite->LocalRect();
    const FillFrom from = sprite->fillFrom;
    const bool stands = from == FillFrom::Top || from == FillFrom::Bottom;
    // The thumb stands where the fill ends: a quarter filled from the right ends at 0.75 of the
    // width.
    const float share = from == FillFrom::Right || from == FillFrom::Top ? 1 - value : value;
    const Vector3 end = filled->ToWorldPoint(
        {rect.x + rect.width * (stands ? 0.5f : share), rect.y + rect.height * (stands ? share : 0.5f), 0});
    thumb->SetPosition({end.x, end.y, thumb->Position().z});
}

}  // namespace engine
