/*
 * Gathers complaints about an interface into one string, a line for each. Missing pictures come
 * first, then a single pass over the active labels judges words, size and place. Labels that pass
 * the filters are kept as `Text` records, whose rectangles are already in the root's units, and a
 * second pass compares these in pairs. The records hold plain pointers into the interface, so they
 * last no longer than the call.
 */
#include "support/LayoutFaults.h"

#include <algorithm>
#include <set>

#include "data/LocalText.h"
#include "engine/base/Text.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/TextLayout.h"
#include "engine/interface/InterfaceTree.h"

using engine::Label;
using engine::Object;
using engine::Rect;

namespace {

std::string PathOf(const engine::Component* widget) {
    std::string path;
    for (const Object* each = widget->object; each; each = each->Parent())
        if (!each->Get<engine::Root>()) path = "/" + each->name + path;
    return path;
}

struct Text {
    const Label* label;
    Rect place;  // in units of the interface
    const engine::Panel* panel;
    std::string Name() const { return PathOf(label) + " \"" + label->text + "\""; }
};

/// Those that code has given them, too.
std::string MissingPictures(const Object* interface) {
    std::string faults;
    for (const auto* each : interface->GetAllBelow<engine::Sprite>())
        if (each->Active() && !each->sprite.empty() && !engine::Atlas::Find(each->sprite))
            faults += PathOf(each) + " shows " + each->sprite + ", which isn't there\n";
    for (const auto* each : interface->GetAllBelow<engine::Picture>())
        if (each->Active() && !each->picture.empty() && !engine::Atlas::FindPicture(each->picture))
            faults += PathOf(each) + " shows " + each->picture + ", which isn't there\n";
    return faults;
}

// Carries two opposite corners into the world and back through the inverse of the root's
// transform. Rectangles from differently placed and scaled parents can then be compared with each
// other and with the screen.
Rect ToRoot(const engine::Root& root, const Object& object, const Rect& rect) {
    const engine::Matrix toRoot = root.object->ToWorld().Inverse();
    const auto low = toRoot.Point(object.ToWorldPoint({rect.x, rect.y, 0}));
    const auto high = toRoot.Point(object.ToWorldPoint({rect.x + rect.width, rect.y + rect.height, 0}));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool IsClipped(const Text& text) {
    // Starts at the label's own object and climbs to the top, so a clipping panel at any height
    // counts, not just the nearest.
    for (const Object* each = text.label->object; each; each = each->Parent())
        if (const auto* panel = each->Get<engine::Panel>(); panel && panel->clip) return true;
    return false;
}

// Length that two spans share: 0 to 10 and 6 to 16 give 10 - 6 = 4. Spans that are apart give a
// negative number, as 0 to 10 and 12 to 17 give -2.
float Common(float a, float aLength, float b, float bLength) {
    return std::min(a + aLength, b + bLength) - std::max(a, b);
}

}  // namespace

std::string LayoutFaults(const Object* interface) {
    constexpr float smallest = 16, smallestName = 12;  // units; a long name may shrink further
    std::string faults = MissingPictures(interface);
    std::vector<Text> texts;
    for (const Label* label : interface->GetAllBelow<Label>()) {
        if (!label->Active() || label->text.empty()) continue;
        const engine::Surroundings around = engine::SurroundingsOf(label->object);
        if (!around.root) continue;
        const Text text{label, ToRoot(*around.root, *label->object, label->DrawnRect()), around.panel};
        // An underscore left in a localised label is taken for a key that found no translation.
        if (label->object->Get<LocalText>() && label->text.find('_') != std::string::npos)
            faults += text.Name() + " has no words\n";
        // Height scale relative to the root: a font of 20 at half the root's scale counts as 10
        // and is reported.
        const float scale = label->object->Scale().y / around.root->object->Scale().y;
        const float size = label->Layout().style.font * scale;
        const bool isWrittenByPlayer = !label->codes;
        if (size < (isWrittenByPlayer ? smallestName : smallest) - 0.01f)
            faults += text.Name() + " is too small to read: " + engine::ToText(size) + "\n";
        // A clipped text may rightly reach beyond the screen or under its neighbours, so it skips
        // both checks of place.
        if (IsClipped(text)) continue;
        // The root's origin is its middle, so the limits are half its size either way, with one
        // unit to spare.
        const float width = around.root->Width() / 2 + 1, height = around.root->Height() / 2 + 1;
        if (text.place.x < -width || text.place.x + text.place.width > width || text.place.y < -height ||
            text.place.y + text.place.height > height)
            faults += text.Name() + " leaves the screen\n";
        texts.push_back(text);
    }
    constexpr float touching = 5;  // lines have air above and below
    for (size_t i = 0; i < texts.size(); ++i)
        for (size_t j = i + 1; j < texts.size(); ++j) {
            const Rect &a = texts[i].place, &b = texts[j].place;
            // Texts on different panels may cover each other. On one panel the overlap must exceed
            // the limit in both directions, so neighbours in a row or column pass.
            if (texts[i].panel == texts[j].panel && Common(a.x, a.width, b.x, b.width) > touching &&
                Common(a.y, a.height, b.y, b.height) > touching)
                faults += texts[i].Name() + " lies over " + texts[j].Name() + "\n";
        }
    return faults;
}
