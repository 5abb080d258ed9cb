/*
 * Places the children of lists by local position and, before drawing, brings the interface up to
 * date. Lists that want a layout wait in one shared queue; LayOutInterface empties it, inner lists
 * first, then fits the roots and walks their trees to tie anchors and refresh controls. Grid and
 * Table take their children from Arranged, which first puts returned children back where the list
 * remembers them.
 */
#include "engine/interface/Lists.h"

#include <algorithm>
#include <cctype>

#include "engine/base/Ref.h"
#include "engine/interface/InterfaceTree.h"
#include "engine/interface/Touches.h"

namespace engine {

// Compares sign by sign through ranks and not by number value: "Item10" comes before "Item2",
// because "1" ranks below "2" at the first difference.
bool NameBefore(std::string_view a, std::string_view b) {
    const auto rank = [](char c) {
        // The character functions need a value that is not negative, and a plain char may be
        // negative beyond 0x7F.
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
    // Stable, so names that rank alike, such as "a" and "A", keep the order of the children.
    if (order == ListOrder::Name)
        std::stable_sort(shown.begin(), shown.end(), [](Object* a, Object* b) { return NameBefore(a->name, b->name); });
    return shown;
}

std::vector<Object*> List::Ordered() const {
    return ShownChildren(object, order);
}

// Places is the remembered order, including children that now hang elsewhere. With A B C
// remembered and A put back last, the children are B C A; A moves before B, then C is last with
// nothing remembered after it, and the loop ends.
std::vector<Object*> List::Arranged() {
    // A child that comes back stands last, behind others that it used to precede.
    while (order == ListOrder::Child && object->ChildCount() > 0) {
        Object* last = object->Children().back();
        auto each = std::find(places.begin(), places.end(), last);
        // Looks for the next remembered neighbour that still hangs here; the child itself, empty
        // references and lifted ones can't serve as a mark.
        while (each != places.end() && (*each == last || !*each || (*each)->Parent() != object))
            ++each;
        // Either the last child is new to the list or nothing present belongs after it, so the
        // order stands.
        if (each == places.end()) break;
        last->SetPlace((*each)->Place());
    }
    // Those that are away keep their place in the memory.
    std::vector<Ref<Object>> next(object->Children().begin(), object->Children().end());
    for (size_t i = 0; i < places.size(); ++i) {
        Object* away = places[i];
        if (!away || away->Parent() == object) continue;
        // An absent child goes right after its remembered predecessor, which may itself be absent
        // but was inserted a step earlier. With none to follow, it goes to the front.
        const auto before = i > 0 ? std::find(next.begin(), next.end(), places[i - 1]) : next.end();
        next.insert(before == next.end() ? next.begin() : before + 1, away);
    }
    places = std::move(next);
    return Ordered();
}

static Single<std::vector<Ref<List>>> asking;

void List::AskLayOut() {
    // The flag keeps a list in the queue just once, however often it asks.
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

// The vertical axis points up, so rows go to negative y. With 3 columns and cells of 100 by 100,
// index 4 is row 1, column 1 and stands at (100, -100).
void Grid::LayOut() {
    int index = 0;
    for (Object* child : Arranged()) {
        const int row = columns > 0 ? index / columns : 0, column = columns > 0 ? index % columns : index;
        child->SetLocalPosition(
            {static_cast<float>(column) * cell.x, -static_cast<float>(row) * cell.y, child->LocalPosition().z});
        ++index;
    }
}

void Table::LayOut() {
    const std::vector<Object*> children = Arranged();
    // At least 1 even without children, as the column is found by a division by it.
    const size_t across = columns > 0 ? static_cast<size_t>(columns) : std::max<size_t>(children.size(), 1);
    std::vector<Bounds> boxes;
    std::vector<float> widths(across), heights;
    for (size_t i = 0; i < children.size(); ++i) {
        Bounds box = WidgetBounds(children[i]);
        const Vector3 scale = children[i]->LocalScale();
        // Bounds are in the child's own units, while columns and rows are measured in the table's.
        box.center = Scaled(box.center, scale);
        box.extents = Scaled(box.extents, scale);
        if (i % across == 0) heights.push_back(0);
        widths[i % across] = std::max(widths[i % across], box.extents.x * 2 + spacing.x * 2);
        heights.back() = std::max(heights.back(), box.extents.y * 2 + spacing.y * 2);
        boxes.push_back(box);
    }
    float x = 0, y = 0;
    for (size_t i = 0; i < children.size(); ++i) {
        if (i > 0 && i % across == 0) {
            x = 0;
            y -= heights[i / across - 1];
        }
        const Bounds& box = boxes[i];
        // Subtracting the centre lines up the box and not the child's origin. With extents (50,
        // 20), spacing (10, 5) and a centre of 0, the first child lands at (60, -25) and the next
        // column begins at x 120.
        children[i]->SetLocalPosition({x + spacing.x + box.extents.x - box.center.x,
                                       y - spacing.y - box.extents.y - box.center.y, children[i]->LocalPosition().z});
        x += widths[i % across];
    }
}

// Before drawing -----------------------------------------------------------------------------------------------------

static void UpdateTree(const Object* object) {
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
        // Emptied before any layout runs, so a list that asks during this pass waits for the next
        // one.
        lists.swap(*asking);
        std::erase_if(lists, [](const Ref<List>& list) { return !list; });
        std::sort(lists.begin(), lists.end(),
                  [](const Ref<List>& a, const Ref<List>& b) { return TreeBefore(b->object, a->object); });
        for (const Ref<List>& list : lists) {  // inner ones first: the outer ones need their sizes
            // Cleared before the layout, or a request made from inside it would be dropped.
            list->asked = false;
            list->LayOut();
        }
    }
    for (Root* root : Root::All()) {
        root->Fit();
        UpdateTree(root->object);
    }
}

}  // namespace engine
