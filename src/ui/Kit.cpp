/*
 * Small components for interface templates: boards that fade and slide, buttons that wake late,
 * press sounds, running numbers and a fit to narrow screens. The timed ones keep their progress in
 * `share` or `left`, which Advance moves on by the seconds passed before the result is written to
 * the object. Entrance::Show starts a board's exit by marking it as going, and Advance switches
 * the board off once the exit is over. RegisterKit describes the types to the engine by name.
 */
#include "ui/Kit.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/interface/InterfaceTree.h"
#include "engine/scene/Values.h"
#include "ui/ZKSoundContainer.h"

using engine::Object;
using engine::Vector3;

// Entrance -----------------------------------------------------------------------------------------------------------

void Entrance::Show(Object* object, bool on) {
    if (!object) return;
    auto* entrance = object->Get<Entrance>();
    // Only a board that can be seen has an exit to play; it stays visible here until Advance hides
    // it. Anything else is switched at once.
    const bool goes = !on && entrance && object->Shown();
    if (entrance) entrance->Go(goes);
    if (!goes) object->SetVisible(on);
}

/// What goes takes no more touches: whatever they would open or close comes too late.
void Entrance::Go(bool on) {
    isGoing = on;
    if (auto* panel = object->Get<engine::Panel>()) panel->touchable = !on;
}

bool Entrance::IsThere(const Object* object) {
    if (!object || !object->Shown()) return false;
    const auto* entrance = object->Get<Entrance>();
    return !entrance || !entrance->isGoing;
}

void Entrance::Loaded() {
    if (!board) board = object;
    place = board->LocalPosition();
    scale = board->LocalScale();
}

void Entrance::Shown() {
    Go(false);
    share = 0;
    Apply();
}

void Entrance::Hidden() {
    share = 1;
    Apply();
    // Read before Go, which clears the flag. Without the switch below, a board caught in its exit
    // would be back as soon as its parent is shown.
    const bool wasGoing = isGoing;
    Go(false);
    if (wasGoing) object->SetVisible(false);  // what it hangs under went first
}

void Entrance::Advance(float seconds) {
    if (!isGoing && share == 1) return;
    // With a Length of 0.2 a board comes in 0.2 seconds and, at twice the pace, goes in 0.1.
    share = std::clamp(share + seconds / Length() * (isGoing ? -2.0f : 1.0f), 0.0f, 1.0f);
    Apply();
    if (isGoing && share == 0) object->SetVisible(false);
}

void Entrance::Apply() {
    static constexpr float way = 120;  // units
    // Indexed by From, so the order has to match the enum.
    static constexpr Vector3 sides[] = {{0, 0, 0}, {-way, 0, 0}, {way, 0, 0}, {0, way, 0}, {0, -way, 0}};
    // Squared, so that a coming board starts fast and settles gently: at a share of 0.5 a quarter
    // is missing, which makes the alpha 0.75 and the shift 30 units.
    const float missing = (1 - share) * (1 - share);
    engine::SetAlpha(object, 1 - missing);
    if (!board) return;
    board->SetLocalPosition(place + sides[static_cast<int>(from)] * missing);
    if (from == From::Middle) board->SetLocalScale(scale * (1 - 0.06f * missing));
}

void OffAtFirst::Wait(float seconds) {
    left = seconds;
    if (auto* button = object->Get<engine::Button>()) button->usable = left <= 0;
}

void OffAtFirst::Advance(float seconds) {
    // Once the wait is over, `usable` is not written any more and others may set it.
    if (left > 0) Wait(left - seconds);
}

// Sounds and numbers -------------------------------------------------------------------------------------------------

void PressSound::OnPress(const engine::Notification&) {
    ZKSoundContainer::PlaySound(clip);
}

void Counter::Set(int next) {
    if (isSet && next == value) return;
    // A change in the middle of a count starts from the former target, not from the number on
    // show.
    from = isSet ? value : next;
    value = next;
    left = isSet && object->Shown() ? 0.5f : 0;
    isSet = true;
    Write();
}

void Counter::Advance(float seconds) {
    if (left <= 0) return;
    left = std::max(left - seconds, 0.0f);
    Write();
}

void Counter::Write() const {
    const double gone = static_cast<double>(value) - from;
    // From 100 to 200 with 0.25 seconds left: 200 - 100 * 0.25 * 2 = 150. At 0 left it is exactly
    // `value`.
    const double shown = value - gone * static_cast<double>(left) * 2;
    if (auto* label = object->Get<engine::Label>()) label->text = engine::ToText(static_cast<int>(shown), "N0");
}

void FitWidth::Frame() {
    const engine::Root* root = engine::SurroundingsOf(object).root;
    // A root 960 wide gives 960 / 1280 = 0.75; a wider one than `units` leaves the scale at 1.
    if (root && units > 0) object->SetLocalScale(engine::One * std::min(1.0f, root->Width() / units));
}

// --------------------------------------------------------------------------------------------------------------------

template <>
struct engine::EnumNames<Entrance::From> {
    static constexpr std::pair<std::string_view, Entrance::From> all[] = {{"middle", Entrance::From::Middle},
                                                                          {"left", Entrance::From::Left},
                                                                          {"right", Entrance::From::Right},
                                                                          {"top", Entrance::From::Top},
                                                                          {"bottom", Entrance::From::Bottom}};
};

void RegisterKit() {
    engine::Describe<Entrance>("Entrance").Fields<&Entrance::from, &Entrance::board>();
    engine::Describe<OffAtFirst>("OffAtFirst");
    engine::Describe<PressSound>("PressSound").Base<engine::TouchTarget>().Fields<&PressSound::clip>();
    engine::Describe<Counter>("Counter");
    engine::Describe<FitWidth>("FitWidth").Fields<&FitWidth::units>();
}
