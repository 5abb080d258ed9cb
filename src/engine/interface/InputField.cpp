/*
 * Edits one line of text from the keyboard and shows the part of it around the caret. At most one
 * field is selected, and only that one takes the frame's strokes. They are applied to a copy of
 * the text, which `Take` commits through `Set`, so typing and code notify alike. The label gets a
 * stretch of the text that fits, moved just enough to keep the caret in sight. Places in the text
 * are byte offsets between whole UTF-8 characters.
 */
#include "engine/interface/InputField.h"

#include <algorithm>

#include "engine/base/Ref.h"
#include "engine/base/Text.h"
#include "engine/draw/TextLayout.h"
#include "engine/interface/Handlers.h"
#include "engine/interface/InterfaceTree.h"
#include "engine/interface/Widget.h"
#include "engine/system/Input.h"

namespace engine {

constexpr float hintShade = 0.6f;
constexpr float margin = 12;  // units that stay free on both sides

static Single<Ref<InputField>> selected;

InputField* InputField::Selected() {
    return *selected;
}

void InputField::Loaded() {
    UpdateLook();
}

void InputField::OnClick(const Notification&) {
    Select(true);
}

void InputField::Hidden() {
    // `Select(false)` would return early for it, so the keyboard is given back here, unless
    // another field is selected and still needs it.
    if (!Alive() && !Selected()) Input::SetKeyboardTaken(false);  // a destroyed one no longer counts as selected
    Select(false);
}

void InputField::Select(bool on) {
    if (on == (Selected() == this)) return;
    // The old field goes first: its deselecting frees the keyboard, which would undo the taking
    // below if it came later.
    if (on && Selected()) Selected()->Select(false);
    *selected = on ? this : nullptr;
    Input::SetKeyboardTaken(on);
    caret = text.size();
    on ? Tell(select, selectName) : Tell(deselect, deselectName);
}

void InputField::Tell(Handlers<InputField*>& handlers, const std::string& name) {
    CallHandler(this, name, nullptr, text);
    handlers.Run(this);
}

void InputField::Set(std::string next) {
    const std::string before = text;
    SetQuiet(std::move(next));
    // Compared after shortening, so text that only exceeds the limit isn't a change. Setting the
    // field from its own change handler doesn't tell again.
    if (text == before || !HasLoaded() || telling) return;
    telling = true;
    Tell(change, changeName);
    telling = false;
}

void InputField::SetQuiet(std::string next) {
    // The limit counts characters, not bytes.
    if (longest > 0 && CharCount(next) > longest) next = FirstChars(next, longest);
    text = std::move(next);
    caret = text.size();
    if (HasLoaded()) UpdateLook();
}

// Typing -------------------------------------------------------------------------------------------------------------

static size_t CharBefore(std::string_view text, size_t at) {
    // Bytes of the form 10xxxxxx continue a character. In "aé", three bytes long, going back from
    // 3 passes one of them and stops at 1.
    while (at > 0 && (static_cast<uint8_t>(text[--at]) & 0xC0) == 0x80) {
    }
    return at;
}

static size_t CharBehind(std::string_view text, size_t at) {
    if (at < text.size()) NextChar(text, at);
    return at;
}

void InputField::Frame() {
    if (Selected() == this) Type();
}

/// Changes a text, and where in it the caret stands.
static void Apply(const Input::Stroke& stroke, int longest, std::string& next, size_t& place) {
    std::string typed = stroke.text;
    // The cast keeps bytes from 128 up, which could be negative as `char` and would be dropped
    // with the control characters.
    std::erase_if(typed, [](char c) { return static_cast<uint8_t>(c) < ' ' || c == 127; });
    // With a limit of 5 and 3 characters present, 4 typed ones are cut to 2.
    if (longest > 0) typed = FirstChars(typed, std::max(longest - CharCount(next), 0));
    next.insert(place, typed);
    place += typed.size();
    if (stroke.key == Key::Backspace) {
        // At the start of the text both places are 0 and nothing is erased.
        const size_t from = CharBefore(next, place);
        next.erase(from, place - from);
        place = from;
    }
    if (stroke.key == Key::Delete) next.erase(place, CharBehind(next, place) - place);
    if (stroke.key == Key::Left) place = CharBefore(next, place);
    if (stroke.key == Key::Right) place = CharBehind(next, place);
    if (stroke.key == Key::Home) place = 0;
    if (stroke.key == Key::End) place = next.size();
}

void InputField::Take(const std::string& next, size_t place) {
    // `Set` moves the caret to the end, so it is put in place only afterwards.
    if (next != text) Set(next);
    if (next == text) caret = place;  // else a handler has put something else there
}

/// A player who types quickly, or on a slow device, ends one line and begins the next within a frame.
void InputField::Type() {
    const std::vector<Input::Stroke> typed = Input::Typed();
    std::string next = text;
    size_t place = std::min(caret, next.size());
    for (const Input::Stroke& stroke : typed) {
        Apply(stroke, longest, next, place);
        if (stroke.key != Key::Enter) continue;
        // Commits what came before Enter, so that the submit handler reads the finished line.
        Take(next, place);
        Select(false);
        Tell(submit, submitName);  // which may select it again
        // Strokes after Enter count only if a handler selected the field again, and then they
        // continue from the text that it left there.
        if (Selected() != this) return;
        next = text;
        place = caret;
    }
    Take(next, place);
}

// What the label shows -----------------------------------------------------------------------------------------------

Label* InputField::TextLabel() const {
    return label ? label->Get<Label>() : object->GetBelow<Label>();
}

const std::string& InputField::ShownText() const {
    if (Selected() != this || Input::Composing().empty()) return text;
    // Kept in a member so that a reference can be returned; it holds until the next call rebuilds
    // it.
    composed = text;
    return composed.insert(std::min(caret, text.size()), Input::Composing());
}

size_t InputField::ShownCaret() const {
    // Behind the composed part, or 0 when not selected, which brings the beginning of the text
    // back into view.
    return Selected() == this ? caret + Input::Composing().size() : 0;
}

/// Up to where the text fits into the room when it begins at `from`.
size_t InputField::Fitting(size_t from, float room) const {
    // Needs a label; `UpdateLook` checks for it first.
    const Label& shown = *TextLabel();
    const std::string& all = ShownText();
    size_t end = from;
    while (end < all.size()) {
        const size_t next = CharBehind(all, end);
        if (MeasureText(std::string_view(all).substr(from, next - from), shown.font, 0, shown.bold, false).x > room)
            break;
        end = next;
    }
    return end;
}

void InputField::UpdateLook() {
    Label* shown = TextLabel();
    if (!shown) return;
    const std::string& all = ShownText();
    shown->codes = false;  // as typed
    shown->shade = all.empty() ? hintShade : 1;
    const auto* frame = RoleOf<Widget>(object);
    // A frame 300 wide leaves 276. When the label is the field's own widget there is no frame to
    // fit into, and the text is shown whole.
    const float room = frame && frame != shown ? frame->size.x - 2 * margin : 0;
    if (all.empty() || room <= 0 || shown->wrap > 0) {
        shownFrom = 0;
        shown->text = all.empty() ? hint : all;
        laidOut.clear();
        return;
    }
    const size_t must = ShownCaret();  // what has to be seen
    // Nothing is measured again while the text is the same and the caret is within the shown part.
    if (laidOut == all && must >= shownFrom && must <= shownFrom + shown->text.size()) return;
    laidOut = all;
    shownFrom = std::min(shownFrom, must);
    size_t end = Fitting(shownFrom, room);
    // Drops characters in front until the caret fits: with ten equally wide ones, room for six and
    // the caret at 10, the start goes from 0 to 4. It ends at the latest when the start reaches
    // the caret.
    while (end < must) {
        shownFrom = CharBehind(all, shownFrom);
        end = Fitting(shownFrom, room);
    }
    shown->text = all.substr(shownFrom, end - shownFrom);
}

float InputField::CaretPlace() const {
    const Label* shown = TextLabel();
    const size_t end = ShownCaret();
    // The caret is measured from the first shown character, not from the start of the text.
    if (!shown || end <= shownFrom) return 0;
    return MeasureText(std::string_view(ShownText()).substr(shownFrom, end - shownFrom), shown->font, 0, shown->bold,
                       false)
        .x;
}

}  // namespace engine
