/*
 * Measures an interface on demand: the size of a root in its window, the box that a tree of
 * widgets covers, the place that anchors give a widget and the room that a label's text takes.
 * Roots and panels enter a shared roster when built and leave it when destroyed. DrawnRect feeds
 * both the boxes and the anchors, so a label counts there by its text and not by its size field.
 * Laid-out text stays in the label until one of its inputs changes.
 */
#include "engine/interface/Widget.h"

#include <algorithm>

#include "engine/draw/Atlas.h"
#include "engine/draw/Font.h"
#include "engine/draw/TextLayout.h"
#include "engine/draw/Texture.h"
#include "engine/interface/InterfaceTree.h"
#include "engine/interface/ScrollList.h"
#include "engine/scene/App.h"
#include "engine/scene/Roster.h"

namespace engine {

static Roster<Root>& Roots() {
    static Roster<Root> all;
    return all;
}
static Roster<Panel>& Panels() {
    static Roster<Panel> all;
    return all;
}

// Root and panels ----------------------------------------------------------------------------------------------------

Root::Root() {
    Roots().Add(this);
}
Root::~Root() {
    Roots().Remove(this);
}

void Root::Loaded() {
    // Sends the loaded height through the lower bound of 1; with 0, Fit would divide by zero.
    SetHeight(height);
}

void Root::SetHeight(float units) {
    height = std::max(units, 1.0f);
    Fit();
}

// Below 4:3 the height grows so that the width stays at 4/3 of the design height: 600 x 800 pixels
// and 720 units give 720 * 3200 / 1800 = 1280, and Width() is then 960.
float Root::Height() const {
    const App* app = App::Current();
    const int across = app ? app->Width() * 3 : 4, up = app ? app->Height() * 4 : 4;
    return across >= up ? height : height * static_cast<float>(up) / static_cast<float>(across);
}

void Root::Fit() {
    const float scale = 2 / Height();  // the screen is two units of the world high
    if (object && object->LocalScale().x != scale) object->SetLocalScale({scale, scale, scale});
}

float Root::Width() const {
    const App* app = App::Current();
    return app ? Height() * static_cast<float>(app->Width()) / static_cast<float>(app->Height()) : height * 16 / 9;
}

float Root::UnitsPerPixel() const {
    const App* app = App::Current();
    return Height() / (app ? static_cast<float>(app->Height()) : 720);
}

const std::vector<Root*>& Root::All() {
    // `fresh` is rebuilt by every call, `shown` is what callers hold. A root that appears, goes or
    // moves in the order still changes `shown` under a running loop.
    static std::vector<Root*> shown, fresh;
    fresh.clear();
    for (Root* each : Roots().All())
        if (each && each->Active()) fresh.push_back(each);
    std::sort(fresh.begin(), fresh.end(), [](Root* a, Root* b) { return TreeBefore(a->object, b->object); });
    if (shown != fresh) shown = fresh;  // whoever goes through the list may ask for it again
    return shown;
}

Panel::Panel() {
    Panels().Add(this);
}
Panel::~Panel() {
    Panels().Remove(this);
}
const std::vector<Panel*>& Panel::All() {
    return Panels().All();
}

// Widgets ------------------------------------------------------------------------------------------------------------

Rect Widget::LocalRect() const {
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

/// Widens the box by a rectangle that was moved by the matrix.
static void Include(Bounds& box, bool& any, const Matrix& place, const Rect& rect) {
    // All four corners, since in a turned rectangle any of them may be the outermost.
    for (const Vector2 corner :
         {Vector2{rect.x, rect.y}, Vector2{rect.x + rect.width, rect.y}, Vector2{rect.x, rect.y + rect.height},
          Vector2{rect.x + rect.width, rect.y + rect.height}}) {
        const Vector3 point = place.Point({corner.x, corner.y, 0});
        if (!any) box = {point, {}};
        any = true;
        box.Include(point);
    }
}

static void IncludeTree(Bounds& box, bool& any, const Matrix& place, const Object* tree);

// Visibility is tested on the children, not on the top of the tree. Each level adds its local
// transform, so the result stays in the units of the object where the walk began.
static void IncludeChildren(Bounds& box, bool& any, const Matrix& place, const Object* tree) {
    for (const Object* child : tree->Children())
        if (child->Visible())
            IncludeTree(box, any,
                        place * Matrix::Of(child->LocalPosition(), child->LocalRotation(), child->LocalScale()), child);
}

static void IncludeTree(Bounds& box, bool& any, const Matrix& place, const Object* tree) {
    for (const Component* each : tree->Components()) {
        const unsigned roles = each->KindInfo().roles;
        // The return leaves out the children of a scroll list, however far its contents reach
        // beyond the window.
        if (roles & RoleScrollList) return Include(box, any, place, static_cast<const ScrollList*>(each)->Window());
        if (!(roles & RoleWidget) || !each->Enabled()) continue;
        const Rect rect = static_cast<const Widget*>(each)->DrawnRect();
        if (rect.width > 0 && rect.height > 0) Include(box, any, place, rect);
    }
    IncludeChildren(box, any, place, tree);
}

Bounds WidgetBounds(const Object* tree) {
    Bounds box;
    bool any = false;
    IncludeTree(box, any, {}, tree);
    return box;
}

// Begins at the children: from its own object IncludeTree would meet the list and stop at the
// window.
Bounds ScrollList::Content() const {
    Bounds box;
    bool any = false;
    IncludeChildren(box, any, {}, object);
    return box;
}

void SetAlpha(Object* object, float alpha) {
    if (auto* panel = RoleOf<Panel>(object)) {
        panel->alpha = alpha;
        return;
    }
    bool any = false;
    for (Component* each : object->Components())
        if (each->KindInfo().roles & RoleWidget) {
            static_cast<Widget*>(each)->color.a = alpha;
            any = true;
        }
    if (any) return;
    // Size zero instead of the default 100 x 100 keeps it out of WidgetBounds. The next call finds
    // it as a widget and adds no second one.
    auto* blank = object->Add<Blank>();
    blank->size = {};
    blank->color.a = alpha;
}

float GetAlpha(const Object* object) {
    if (const auto* panel = RoleOf<Panel>(object)) return panel->alpha;
    const auto* widget = RoleOf<Widget>(object);
    return widget ? widget->color.a : 1;
}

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
    // Goes through the world, since target and parent may hang in different branches with
    // different scales.
    const Matrix& place = target->ToWorld();
    const Vector3 low = place.Point({rect.x, rect.y, 0}),
                  high = place.Point({rect.x + rect.width, rect.y + rect.height, 0});
    Vector2 from, to;
    const Object* parent = widget.object->Parent();
    if (!parent || !ToFlatLocal(parent, {low.x, low.y}, from) || !ToFlatLocal(parent, {high.x, high.y}, to))
        return false;
    rect = {from.x, from.y, to.x - from.x, to.y - from.y};
    return true;
}

/// Puts one axis of a widget between its anchors: with one it keeps its size, with two it fills the room.
static void Tie(const Anchor& low, const Anchor& high, float start, float length, float scale, float pivot,
                float& place, float& size) {
    // With only the high side set, share 1 and offset -10 on an axis from -640 to 640, `to` is
    // 630; a size of 100 with pivot 0.5 and scale 1 then stands at 630 - 50 = 580.
    if (!low.set && !high.set) return;
    const float from = start + length * low.share + static_cast<float>(low.offset);
    const float to = start + length * high.share + static_cast<float>(high.offset);
    if (low.set && high.set && scale != 0) size = std::max(to - from, 0.0f) / scale;
    place = low.set ? from + pivot * size * scale : to - (1 - pivot) * size * scale;
}

void Widget::UpdateAnchors() {
    if (tying || !(left.set || right.set || top.set || bottom.set)) return;
    tying = true;  // two may be tied to each other
    // The target comes first, so that its rectangle is current. In a ring the widget that is
    // already being tied returns at once and is used as it stands.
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

// Labels and pictures ------------------------------------------------------------------------------------------------

struct Label::Laid {
    std::string text;
    // The style before shrinking; with the shrunken one here, the comparison in Layout would miss
    // and lay out anew at each call.
    TextStyle asked;
    Vector2 room;  // 0: as much as the text needs
    unsigned fonts = 0;
    TextLayout layout;

    float seen = 0, pixels = 0;  // in the last drawing
};

const TextLayout& Label::Layout() const {
    const TextStyle style{font, wrap, bold, codes, static_cast<int>(align) - 1};
    // Without shrink the size has no say in the layout, so changing it must not cost a new one.
    const Vector2 room = shrink ? size : Vector2();
    const unsigned fonts = Fonts::Version();
    if (laid && laid->asked == style && laid->room == room && laid->fonts == fonts && laid->text == text)
        return laid->layout;
    if (!laid) laid = std::make_shared<Laid>();
    laid->fonts = fonts;
    laid->text = text;
    laid->asked = style;
    laid->room = room;
    laid->layout = LayOutText(text, style);
    // Measures the latest layout: text of 200 x 30 in a room of 100 x 30 gives 0.5.
    const auto share = [&] {
        const Vector2 needs = laid->layout.size;
        return std::min({1.0f, room.x / std::max(needs.x, 1.0f), room.y / std::max(needs.y, 1.0f)});
    };
    // With font 24, a cut word makes the text smaller until the font is at most 14.4.
    constexpr float mostForWord = 0.6f;  // of the font; a longer word is cut after all
    const auto cutsWord = [&](float size) { return laid->layout.cutsWord && size > font * mostForWord; };
    if (room.x <= 0 || room.y <= 0 || (share() >= 1 && !cutsWord(font))) return laid->layout;
    TextStyle smaller = style;
    if (wrap <= 0) {
        smaller.font = font * share();
        laid->layout = LayOutText(text, smaller);
    }
    // Unwrapped text comes here already scaled and rarely needs more; wrapped text goes down from
    // the full font by 5% a step: 24, 22.8, 21.66. The limit of 0.999 forgives rounding, and
    // fitting is given up at font 1.
    while ((share() < 0.999f && smaller.font > 1) ||
           cutsWord(smaller.font)) {  // lines break elsewhere in a smaller font
        smaller.font *= 0.95f;
        laid->layout = LayOutText(text, smaller);
    }
    return laid->layout;
}

Vector2 Label::TextSize() const {
    return Layout().size;
}

// Text 60 wide in a centred label of width 100 and pivot 0.5 starts at -50 + 40 * 0.5 = -30.
Rect Label::DrawnRect() const {
    const Vector2 needs = TextSize();
    const Rect room = LocalRect();
    const float share = align == Align::Left ? 0 : align == Align::Center ? 0.5f : 1;
    return {room.x + (room.width - needs.x) * share, -pivot.y * needs.y, needs.x, needs.y};
}

float Label::Pixels(float now, float resting) const {
    Layout();
    if (laid->seen == now) laid->pixels = now;
    if (laid->pixels <= 0) laid->pixels = resting;
    laid->seen = now;
    return laid->pixels;
}

Vector2 Sprite::NaturalSize() const {
    return SpriteSize(sprite);
}

Vector2 Picture::NaturalSize() const {
    if (texture) return {static_cast<float>(texture->width), static_cast<float>(texture->height)};
    // An unknown name ends as a zero size, which TakeNaturalSize would write into the widget.
    const SpriteInfo* info = Atlas::FindPicture(picture);
    return info ? info->size : Vector2();
}

}  // namespace engine
