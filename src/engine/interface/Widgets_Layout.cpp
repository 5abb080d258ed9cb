/*
 * Puts widgets and list children in their places before a frame is drawn. Lists queue themselves
 * in a shared vector; LayOutInterface empties it, lays those lists out from the innermost outward,
 * then walks the shown roots to update anchors and the looks of touch controls. Lists come before
 * anchors so that the anchors see the children where they now stand. A list also remembers the
 * order of its children, so that one that was taken away can return to its old position.
 */
#include <algorithm>
#include <cctype>

#include "engine/base/Ref.h"
#include "engine/interface/InterfaceTree.h"

namespace engine {

// Anchors ------------------------------------------------------------------------------------------------------------

/// What a widget's sides are tied to, in the units of its parent.
static bool AnchorRect(const Widget& widget, Rect& rect) {
    const Object* target = widget.anchorTo;
    if (target) {
        const auto* other = RoleOf<Widget>(target);
        rect = other ? other->DrawnRect() : Rect();
    } else {
        const Root* root = SurroundingsOf(widget.object).root;
        if (!root) return false;
        target = root->object;
        rect = {-root->Width() / 2, -root->Height() / 2, root->Width(), root->Height()};
    }
    const Matrix& place = target->ToWorld();
    const Vector3 low = place.Point({rect.x, rect.y, 0}),
                  high = place.Point({rect.x + rect.width, rect.y + rect.height, 0});
    Vector2 from, to;
    // A missing parent or a failed conversion returns false, and the widget then keeps its place
    // and size.
    const Object* parent = widget.object->Parent();
    if (!parent || !ToFlatLocal(parent, {low.x, low.y}, from) || !ToFlatLocal(parent, {high.x, high.y}, to))
        return false;
    rect = {from.x, from.y, to.x - from.x, to.y - from.y};
    return true;
}

/// Puts one axis of a widget between its anchors: with one it keeps its size, with two it fills the room.
static void Tie(const Anchor& low, const Anchor& high, float start, float length, float scale, float pivot,
                float& place, float& size) {
    // With both sides set, shares 0 and 1 and offsets 10 and -10 on an axis from -640 to 640, the
    // room goes from -630 to 630: size 1260 at scale 1, place 0 at pivot 0.5.
    if (!low.set && !high.set) return;
    const float from = start + length * low.share + static_cast<float>(low.offset);
    const float to = start + length * high.share + static_cast<float>(high.offset);
    // Size is in the widget's own units, hence the division. Sides that cross give 0, and at scale
    // 0 the old size stays.
    if (low.set && high.set && scale != 0) size = std::max(to - from, 0.0f) / scale;
    place = low.set ? from + pivot * size * scale : to - (1 - pivot) * size * scale;
}

void Widget::UpdateAnchors() {
    if (tying || !(left.set || right.set || top.set || bottom.set)) return;
    tying = true;  // two may be tied to each other
    if (anchorTo)
        if (auto* other = RoleOf<Widget>(anchorTo)) other->UpdateAnchors();
    Rect rect;
    if (AnchorRect(*this, rect)) {
        Vector3 place = object->LocalPosition();
        const Vector3 scale = object->LocalScale();
        Tie(left, right, rect.x, rect.width, scale.x, pivot.x, place.x, size.x);
        Tie(bottom, top, rect.y, rect.height, scale.y, pivot.y, place.y, size.y);
        if (!(place == object->LocalPosition())) object->SetLocalPosition(place);
    }
    tying = false;
}

// Lists --------------------------------------------------------------------------------------------------------------

bool NameBefore(std::string_view a, std::string_view b) {
    // Works sign by sign and ignores case: "item10" comes before "item2", while "Item" and "item"
    // are equal and keep their child order in the stable sort. The cast matters because isdigit
    // and isalpha must not get negative values.
    const auto rank = [](char c) {
        const auto letter = static_cast<unsigned char>(c);
        if (letter == '_') return 0;
        if (std::isdigit(letter)) return letter + 0x100;
        if (std::isalpha(letter)) return std::tolower(letter) + 0x200;
        return letter < 0x80 ? letter + 1 : letter + 0x300;  // other signs first, other scripts last
    };
    return std::lexicographical_compare(a.begin(), a.end(), b.begin(), b.end(),
                                        [&](char x, char y) { return rank(x) < rank(y); });
}

static std::vector<Object*> ShownChildren(const Object* object, ListOrder order) {
    std::vector<Object*> shown;
    for (Object* child : object->Children())
        if (child->Visible()) shown.push_back(child);
    if (order == ListOrder::Name)
        std::stable_sort(shown.begin(), shown.end(), [](Object* a, Object* b) { return NameBefore(a->name, b->name); });
    return shown;
}

std::vector<Object*> List::Ordered() const {
    return ShownChildren(object, order);
}

std::vector<Object*> List::Arranged() {
    // A child that comes back stands last, behind others that it used to precede.
    while (order == ListOrder::Child && object->ChildCount() > 0) {
        // If B left A, B, C and came back, the children are A, C, B. The memory has C after B, so
        // B takes C's place; then C is last with nothing remembered behind it, and the loop ends.
        // A child that is not in the memory stays last.
        Object* last = object->Children().back();
        auto each = std::find(places.begin(), places.end(), last);
        while (each != places.end() && (*each == last || !*each || (*each)->Parent() != object))
            ++each;
        if (each == places.end()) break;
        last->SetPlace((*each)->Place());
    }
    // Those that are away keep their place in the memory.
    std::vector<Ref<Object>> next(object->Children().begin(), object->Children().end());
    // Goes upward, so that a missing child finds its predecessor already in `next`, even if that
    // one is away too. Without one it goes to the front; entries that have become null are
    // dropped.
    for (size_t i = 0; i < places.size(); ++i) {
        Object* away = places[i];
        if (!away || away->Parent() == object) continue;
        const auto before = i > 0 ? std::find(next.begin(), next.end(), places[i - 1]) : next.end();
        next.insert(before == next.end() ? next.begin() : before + 1, away);
    }
    places = std::move(next);
    return Ordered();
}

static Single<std::vector<Ref<List>>> asking;

void List::AskLayOut() {
    // One entry in the queue is enough, however often a list asks before the next layout.
    if (asked) return;
    asked = true;
    asking->push_back(this);
}

void List::Shown() {
    if (laidOut) return;
    laidOut = true;
    LayOut();
    AskLayOut();  // again when its contents have their texts
}

void Grid::LayOut() {
    int index = 0;
    for (Object* child : Arranged()) {
        // With 3 columns, index 4 lands in row 1, column 1. Without columns all stand in one row.
        const int row = columns > 0 ? index / columns : 0, column = columns > 0 ? index % columns : index;
        child->SetLocalPosition(
            {static_cast<float>(column) * cell.x, -static_cast<float>(row) * cell.y, child->LocalPosition().z});
        ++index;
    }
}

void Table::LayOut() {
    const std::vector<Object*> children = Arranged();
    // At least 1, as an empty list would otherwise give a column count of 0.
    const size_t across = columns > 0 ? static_cast<size_t>(columns) : std::max<size_t>(children.size(), 1);
    std::vector<Bounds> boxes;
    std::vector<float> widths(across), heights;
    for (size_t i = 0; i < children.size(); ++i) {
        Bounds box = WidgetBounds(children[i]);
        // WidgetBounds leaves out the child's own scale, but the cells are measured in the list's
        // units.
        const Vector3 scale = children[i]->LocalScale();
        box.center = Scaled(box.center, scale);
        box.extents = Scaled(box.extents, scale);
        if (i % across == 0) heights.push_back(0);
        widths[i % across] = std::max(widths[i % across], box.extents.x * 2 + spacing.x * 2);
        heights.back() = std::max(heights.back(), box.extents.y * 2 + spacing.y * 2);
        boxes.push_back(box);
    }
    // A second pass, since the width of a column is known only after its last row.
    float x = 0, y = 0;
    for (size_t i = 0; i < children.size(); ++i) {
        if (i > 0 && i % across == 0) {
            x = 0;
            y -= heights[i / across - 1];
        }
        const Bounds& box = boxes[i];
        // Lines up the edge of the box, not the object's origin: with x 0, spacing 5, extent 50
        // and centre 10 the child goes to 45, and its box starts at 45 + 10 - 50 = 5.
        children[i]->SetLocalPosition({x + spacing.x + box.extents.x - box.center.x,
                                       y - spacing.y - box.extents.y - box.center.y, children[i]->LocalPosition().z});
        x += widths[i % across];
    }
}

// Before drawing -----------------------------------------------------------------------------------------------------

static void UpdateTree(const Object* object) {
    // An object is done before its children, whose anchors are converted into its units. Disabled
    // widgets still follow their anchors, but disabled touch controls get no UpdateLook.
    const auto& components = object->Components();
    for (size_t i = 0; i < components.size(); ++i) {
        const unsigned roles = components[i]->KindInfo().roles;
        if (roles & RoleWidget) static_cast<Widget*>(components[i])->UpdateAnchors();
        if (roles & RoleTouch && components[i]->Enabled()) static_cast<TouchTarget*>(components[i])->UpdateLook();
    }
    const auto& children = object->Children();
    for (size_t i = 0; i < children.size(); ++i)
        if (children[i]->Shown()) UpdateTree(children[i]);
}

void LayOutInterface() {
    if (!asking->empty()) {
        std::vector<Ref<List>> lists;
        // Emptied before the work starts: a list that asks during LayOut goes into the queue for
        // the next call and doesn't disturb this loop. For the same reason `asked` is cleared
        // before LayOut.
        lists.swap(*asking);
        std::erase_if(lists, [](const Ref<List>& list) { return !list; });
        std::sort(lists.begin(), lists.end(),
                  [](const Ref<List>& a, const Ref<List>& b) { return TreeBefore(b->object, a->object); });
        for (const Ref<List>& list : lists) {  // inner ones first: the outer ones need their sizes
            list->asked = false;
            list->LayOut();
        }
    }
    for (const Root* root : Root::All())
        UpdateTree(root->object);
}

}  // namespace engine
