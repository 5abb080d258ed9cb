/*
 * Walks the object trees, notes each widget and renderer with a sort number, an opacity and a
 * window, then sorts them and draws them in that order. `AddInterface` does this once for all
 * roots together, `AddWorldPanels` once for each panel that stands in the world. `DrawItems` turns
 * renderers into effect commands and calls `Draw` on widgets, which hand their pieces back to the
 * list. `items`, `coverings` and `sequence` are shared by the passes and must be reset before
 * each; `clips` grows until `Clear`, since items refer to it by index.
 */
#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Effects.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/TextLayout.h"
#include "engine/interface/InputField.h"
#include "engine/interface/InterfaceTree.h"
#include "engine/interface/Widget.h"

namespace engine {

/// What an object takes from above.
struct DrawList::Above {
    // Handed down by value, so what one branch changes never reaches its siblings.
    uint64_t panel = 0;  // the place of the panel in the order
    float alpha = 1;
    int clip = -1;
    const Object* cover = nullptr;  // what effects from here on cover
};

namespace {

// The order is one number: layer, depth of the panel, depth of the widget, place in the tree.
constexpr int depthBits = 20, placeBits = 22;
// The highest depth there is. Effects take it and so follow the widgets of their panel, unless
// they cover a certain one.
constexpr uint64_t lastDepth = (1u << depthBits) - 1;

// Shifts signed depths so that they sort as unsigned numbers: -1 becomes 524287 and 0 becomes
// 524288. Depths beyond the range are held at its ends, or they would spill into the bits of the
// layer.
uint64_t DepthBits(int depth) {
    constexpr int half = 1 << (depthBits - 1);
    return static_cast<uint64_t>(Clamp(depth, -half, half - 1) + half);
}

// The layer starts at bit 62, which leaves room for the values 0 to 3. A layer that isn't one of
// the interface's counts as the first.
uint64_t PanelOrder(const Object* holder, int depth) {
    const auto layer = static_cast<uint64_t>(std::max(InterfaceLayer(holder->Layer()), 0));
    return (layer << depthBits | DepthBits(depth)) << (depthBits + placeBits);
}

// `place` must stay below 2^22, or it would run into the depth. As `sequence` grows by two, that
// is enough for about two million components in a pass.
uint64_t InPanel(uint64_t panel, uint64_t depth, uint64_t place) {
    return panel | depth << placeBits | place;
}

/// The part of the world's plane that a window leaves free inside of another one.
Rect Inside(const Matrix& place, const Rect& window, const Rect* outer) {
    // Two opposite corners suffice as long as the window isn't turned askew; taking the smaller
    // and larger of each also handles mirrored objects.
    const Vector3 a = place.Point({window.x, window.y, 0});
    const Vector3 b = place.Point({window.x + window.width, window.y + window.height, 0});
    float left = std::min(a.x, b.x), right = std::max(a.x, b.x), low = std::min(a.y, b.y), high = std::max(a.y, b.y);
    if (outer) {
        left = std::max(left, outer->x);
        right = std::min(right, outer->x + outer->width);
        low = std::max(low, outer->y);
        high = std::min(high, outer->y + outer->height);
    }
    // Windows that don't meet give a size of zero, not a negative one: 0 to 100 inside 150 to 200
    // has a width of 0, and `Collect` goes no deeper there.
    return {left, low, std::max(right - left, 0.0f), std::max(high - low, 0.0f)};
}

}  // namespace

/// Takes the object's own components into the list and what it changes for everything below.
void DrawList::CollectComponents(const Object* object, Above& above) {
    float widgetAlpha = -1;
    for (const Component* each : object->Components()) {  // what counts for all the others comes first
        const unsigned roles = each->KindInfo().roles;
        if (roles & RolePanel) {
            const auto* panel = static_cast<const Panel*>(each);
            // A panel inside another replaces its place in the order, while the opacities
            // multiply. A disabled panel sets the opacity to 0 and so hides all below it.
            above.panel = PanelOrder(object, panel->depth);
            above.alpha = panel->Enabled() ? above.alpha * panel->alpha : 0;
        }
        if (Rect window; WindowOf(each, window)) {
            // `Inside` returns a finished rectangle before the vector grows, so the pointer to the
            // outer window isn't used after the memory may have moved.
            clips.push_back(
                Inside(object->ToWorld(), window, above.clip < 0 ? nullptr : &clips[static_cast<size_t>(above.clip)]));
            above.clip = static_cast<int>(clips.size()) - 1;
        }
        if (roles & RoleCover && each->Enabled()) above.cover = static_cast<const Cover*>(each)->widget;
    }
    for (Component* each : object->Components()) {
        const unsigned roles = each->KindInfo().roles;
        sequence += 2;  // leaves room for what covers a widget
        if (roles & RoleWidget) {
            const auto* widget = static_cast<const Widget*>(each);
            // The first widget's opacity counts for the children, even if that widget is disabled.
            // It is applied only after the loop, because the widget's own colour already holds it
            // and would otherwise fade twice.
            if (widgetAlpha < 0) widgetAlpha = widget->color.a;
            if (each->Enabled() && above.alpha > 0)
                items.push_back(
                    {InPanel(above.panel, DepthBits(widget->depth), sequence), each, above.alpha, above.clip});
        } else if (roles & RoleRenderer && each->Enabled() && above.alpha > 0) {
            // Notes the index that the effect is about to get, so this must stand before the
            // `push_back`.
            if (above.cover) coverings.push_back({items.size(), above.cover});
            items.push_back({InPanel(above.panel, lastDepth, sequence), each, above.alpha, above.clip});
        }
    }
    if (widgetAlpha >= 0) above.alpha *= widgetAlpha;
}

void DrawList::Collect(const Object* object, Above above) {
    CollectComponents(object, above);
    // What can't be seen ends the walk here: no opacity, or below, a window without any area.
    if (above.alpha <= 0) return;
    if (above.clip >= 0 &&
        (clips[static_cast<size_t>(above.clip)].width <= 0 || clips[static_cast<size_t>(above.clip)].height <= 0))
        return;
    for (const Object* child : object->Children())
        if (child->Shown()) Collect(child, above);
}

void DrawList::AddInterface(std::span<Renderer* const> loose) {
    items.clear();
    coverings.clear();
    apart.clear();
    sequence = 0;
    // Collects the trees that some camera draws alone; `DrawItems` leaves out the renderers under
    // them.
    for (const Camera* camera : Camera::InOrder())
        if (camera->only) apart.push_back(camera->only);
    for (const Root* root : Root::All())
        Collect(root->object, {.panel = PanelOrder(root->object, 0)});
    for (Renderer* each : loose) {
        sequence += 2;
        const Cover* cover = nullptr;
        // Climbs from the renderer itself to the nearest `Cover`, as these objects weren't reached
        // by the walk that hands covers down.
        for (const Object* at = each->object; at && !cover; at = at->Parent())
            cover = RoleOf<Cover>(at);
        if (cover && cover->widget) coverings.push_back({items.size(), cover->widget});
        // This depth is above the range and is held at its top, which puts the renderer behind the
        // layer's ordinary panels in the order and so in front of them on the screen.
        items.push_back({InPanel(PanelOrder(each->object, 1 << depthBits), lastDepth, sequence), each, 1, -1});
    }
    // Must run before sorting, since `coverings` holds indices into the unsorted items. The
    // widget's number plus one is free because `sequence` goes up in twos. If the widget wasn't
    // collected, the effect keeps its place.
    for (const Covering& covering : coverings) {  // right after the widget
        uint64_t& order = items[covering.item].order;
        for (const Item& item : items)
            if (item.component->object == covering.widget && item.component->KindInfo().roles & RoleWidget)
                order = item.order + 1;
    }
    // The flat interface is two units high, so 720 pixels make one pixel 2/720. A value above 0
    // lets `AddText` round to whole pixels; it returns to 0 for pieces in the world.
    pixel = 2 / static_cast<float>(height);
    DrawItems(static_cast<float>(height), true);
    pixel = 0;
}

void DrawList::AddWorldPanels() {
    struct Standing {
        const Panel* panel;
        float alpha;
    };
    // Static to keep its memory between frames; calls must therefore not overlap.
    static std::vector<Standing> panels;
    panels.clear();
    for (const Panel* each : Panel::All()) {
        if (!each || !each->Active() || each->alpha <= 0) continue;
        const Surroundings around = SurroundingsOf(each->object);
        if (around.root || !around.drawn) continue;
        float alpha = 1;
        bool inner = false;
        for (const Object* at = each->object->Parent(); at; at = at->Parent()) {
            // A panel below another one is collected along with the outer one and would be drawn
            // twice if it were listed too.
            inner |= RoleOf<Panel>(at) != nullptr;
            // The walk starts at the panel, so the opacity of everything above it has to be
            // gathered here.
            alpha *= GetAlpha(at);
        }
        if (!inner && alpha > 0) panels.push_back({each, alpha});
    }
    // Stable, so panels of equal depth don't swap places from frame to frame while their listing
    // stays the same.
    std::stable_sort(panels.begin(), panels.end(),
                     [](const Standing& a, const Standing& b) { return a.panel->depth < b.panel->depth; });

    const Camera* camera = Camera::Main();
    for (const Standing& each : panels) {  // one after the other, or bars that overlap would mix
        float view = 2;                    // units of the world on the screen from top to bottom
        if (camera && camera->ortho > 0) view = 2 * camera->ortho;
        if (camera && camera->ortho <= 0) {
            // The panel's place as the camera sees it: z is the distance ahead, y the height above
            // the middle of the view.
            const Vector3 way =
                camera->object->Rotation().Inverse() * (each.panel->object->Position() - camera->object->Position());
            if (way.z < Camera::Near) continue;
            // The height that the camera sees at the panel's distance: 60 degrees at 10 units give
            // about 11.5 units.
            view = 2 * std::tan(camera->fov * DegreesToRadians / 2) * way.z;
            constexpr float largest = 6;                         // units from a panel's place to its end
            if (std::abs(way.y) > view / 2 + largest) continue;  // below the camera letters would be drawn huge
        }
        items.clear();
        coverings.clear();
        sequence = 0;
        Collect(each.panel->object, {.alpha = each.alpha});
        for (Item& item : items)
            item.clip = -1;  // windows are flat, the world isn't
        // With a height of 720 and a view of 10 units, two units take 144 pixels.
        DrawItems(2 * static_cast<float>(height) / view, false);
    }
}

/// `pixelsHigh`: what two units of the world take on the screen.
void DrawList::DrawItems(float pixelsHigh, bool flat) {
    std::sort(items.begin(), items.end(), [](const Item& a, const Item& b) { return a.order < b.order; });
    const Root* root = nullptr;
    float resting = 1;
    for (const Item& item : items) {
        if (item.component->KindInfo().roles & RoleRenderer) {
            const auto under = [&](const Object* tree) { return item.component->object->IsUnder(tree); };
            if (std::any_of(apart.begin(), apart.end(), under)) continue;
            commands.push_back({});
            commands.back().kind = DrawCommand::Effect;
            commands.back().effect = static_cast<Renderer*>(item.component);
            // An effect isn't made of quads that could be cut here, so it carries a copy of its
            // window along.
            commands.back().clipped = item.clip >= 0;
            if (item.clip >= 0) commands.back().clip = clips[static_cast<size_t>(item.clip)];
            continue;
        }
        const auto* widget = static_cast<const Widget*>(item.component);
        const Matrix& place = widget->object->ToWorld();
        const float* m = place.m;
        // The length of the matrix's second axis, which is the widget's scale in height even when
        // it is turned.
        const float scale = std::sqrt(m[4] * m[4] + m[5] * m[5] + m[6] * m[6]);
        if (scale <= 0) continue;
        const float pixels = scale * pixelsHigh / 2;
        if (!flat) {  // in steps, so that a camera that moves doesn't ask for new letters all the time
            // Rounds up to the next half power of two, so letters are never too coarse: 50 pixels
            // become 64, 40 become about 45.3.
            resting = std::exp2(std::ceil(2 * std::log2(pixels)) / 2);
        } else if (!root || !widget->object->IsUnder(root->object)) {
            // Looked up again only when a widget lies outside the last root. A root 1440 units
            // high on 720 pixels gives half a pixel per unit.
            root = SurroundingsOf(widget->object).root;
            if (root) resting = pixelsHigh / root->Height();
        }
        Color color = widget->color;
        color = {color.r * widget->shade, color.g * widget->shade, color.b * widget->shade, color.a * item.alpha};
        // Every piece that the widget adds in `Draw` is cut at this window.
        clip = item.clip;
        if (color.a > 0) widget->Draw(*this, {place, color, flat ? pixels : resting, resting});
    }
    clip = -1;
}

// Widgets ------------------------------------------------------------------------------------------------------------

void Label::Draw(DrawList& into, const Drawing& how) const {
    const TextLayout& text = Layout();
    const Rect rect = DrawnRect();
    into.AddText(text, how.place, {rect.x, rect.y + rect.height}, how.color, Pixels(how.pixels, how.resting), outline);

    const InputField* typing = InputField::Selected();
    // The caret shows only in the field being typed in, and there in the first half of each
    // second.
    if (!typing || typing->TextLabel() != this || std::fmod(Clock::Time(), 1.0f) > 0.5f) return;
    const float left = rect.x + typing->CaretPlace();
    // One line is 1.2 times the font high and placed by the pivot: with font 20 and pivot 0.5 the
    // caret reaches from -12 to 12.
    into.AddBox(how.place, {left, -pivot.y * font * 1.2f, 2, font * 1.2f}, how.color);
}

void Sprite::Draw(DrawList& into, const Drawing& how) const {
    const Rect area = LocalRect();
    const float share = Clamp01(fill);
    if (share <= 0) return;
    Matrix turned;
    // Multiplied on the right, the turn happens in the sprite's own units, about its own origin,
    // before it is placed.
    if (spin != 0)
        turned = how.place * Matrix::Of({}, Quaternion::About(Forward, std::fmod(Clock::Time() * spin, 360.0f)), One);
    const Matrix& place = spin != 0 ? turned : how.place;
    if (fillFrom == FillFrom::Round && share < 1) {
        const AtlasImage image = Atlas::Image(sprite, how.resting);
        return into.AddRound(image.page, place, area, image.uv, share, how.color, grey);
    }
    Rect cut = area;
    // Only `cut` shrinks while `area` stays whole, so the picture is uncovered and not squeezed.
    // With a width of 100 and a share of 0.25, `Left` shows 0 to 25 and `Right` shows 75 to 100.
    if (fillFrom == FillFrom::Left || fillFrom == FillFrom::Right) cut.width *= share;
    if (fillFrom == FillFrom::Right) cut.x += area.width - cut.width;
    if (fillFrom == FillFrom::Top || fillFrom == FillFrom::Bottom) cut.height *= share;
    if (fillFrom == FillFrom::Top) cut.y += area.height - cut.height;
    into.AddSprite(sprite, place, area, cut, how.color, how.resting, grey);
}

void Picture::Draw(DrawList& into, const Drawing& how) const {
    const Rect area = LocalRect();
    if (texture) return into.AddQuad(texture.get(), how.place, area, part, how.color, grey);
    const SpriteInfo* info = Atlas::FindPicture(picture);
    if (!info || part.width <= 0) return;
    // Asks for enough pixels for the whole picture when just a part fills the area: half of a
    // picture 100 wide, shown 200 wide, needs four times the resting scale.
    const AtlasImage image = Atlas::Picture(picture, how.resting * area.width / (info->size.x * part.width));
    // `part` is given in shares of the picture and has to be moved to where the picture lies on
    // its page.
    const Rect uv{image.uv.x + image.uv.width * part.x, image.uv.y + image.uv.height * part.y,
                  image.uv.width * part.width, image.uv.height * part.height};
    into.AddQuad(image.page, how.place, area, uv, how.color, grey);
}

void View::Draw(DrawList& into, const Drawing& how) const {
    // The command keeps only a pointer, so the view must outlive the use of the list.
    into.AddView(const_cast<View*>(this), how.place, LocalRect(), how.color);
}

}  // namespace engine
