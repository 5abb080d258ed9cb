#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

class Component;
class Object;
class Renderer;
class Texture;
class View;
struct TextLayout;

/// A corner of a flat piece. Its colour multiplies the texture's; both hold straight, not multiplied, opacity.
struct DrawVertex {
    Vector3 position;  // in the world
    Vector2 uv;
    uint32_t color = 0xffffffff;  // as `ToRgba`
    uint32_t grey = 0;            // 255: in shades of grey
};

/// One step of drawing an interface.
struct DrawCommand {
    enum Kind {
        Quads,   // four vertices each, around the edge, with `texture`
        View,    // one quad that shows what `view`'s camera sees
        Effect,  // a renderer between the widgets, drawn by the interface's camera
    };
    Kind kind = Quads;
    int first = 0, count = 0;    // vertices; a multiple of four
    Texture* texture = nullptr;  // may have been written to since the last frame: see its version
    engine::View* view = nullptr;
    Renderer* effect = nullptr;
    bool clipped = false;  // quads are cut already; an effect must not leave `clip`
    Rect clip;             // in the world's x and y
};

/// How a widget is to be drawn.
struct Drawing {
    const Matrix& place;
    Color color;        // with all that multiplies into it
    float pixels = 1;   // of the screen for one unit of the widget,
    float resting = 1;  // or of the whole interface, whose widgets may grow and shrink
};

/// Everything that the interface shows in this frame, in drawing order, as plain data. Made anew every frame into the
/// same memory. It is drawn without depth test.
class DrawList {
public:
    std::vector<DrawVertex> vertices;
    std::vector<DrawCommand> commands;
    int height = 720;  // of the screen in pixels: letters and pictures are drawn to fit it

    void Clear();
    /// All that hangs under interface roots. `loose`: the shown renderers outside of any root that lie on one of the
    /// interface's layers; they follow after the panels of that layer.
    void AddInterface(std::span<Renderer* const> loose = {});
    /// Panels outside of any root, which stand in the world: drawn after it, by its camera.
    void AddWorldPanels();

    // Single pieces, for widgets and for whoever draws without them. `place` leads from the piece's units to the world.
    void AddQuad(Texture* texture, const Matrix& place, const Rect& area, const Rect& uv, Color color,
                 bool grey = false);
    void AddBox(const Matrix& place, const Rect& area, Color color);
    /// A sprite with its border; `cut` limits what is shown of it. `pixels`: of the screen for one unit.
    void AddSprite(std::string_view sprite, const Matrix& place, const Rect& area, const Rect& cut, Color color,
                   float pixels = 1, bool grey = false);
    /// The part of a picture that a hand leaves when it has swept clockwise from the top over all but a share of it.
    void AddRound(Texture* texture, const Matrix& place, const Rect& area, const Rect& uv, float share, Color color,
                  bool grey = false);
    /// `topLeft`: where the text begins; `pixels`: the size of its letters on the screen for one unit.
    void AddText(const TextLayout& text, const Matrix& place, Vector2 topLeft, Color color, float pixels = 1,
                 Color outline = {0, 0, 0, 0});
    void AddView(engine::View* view, const Matrix& place, const Rect& area, Color color);

private:
    /// A widget or effect with all that it takes from above; sorted by its place in the drawing order.
    struct Item {
        uint64_t order;
        Component* component;
        float alpha;
        int clip;  // in `clips`; -1: none
    };
    struct Above;
    struct Corner {
        Vector3 position;
        Vector2 uv;
    };
    void Collect(const Object* object, Above above);
    void CollectComponents(const Object* object, Above& above);
    void DrawItems(float pixelsHigh, bool flat);
    void AddCorners(Texture* texture, const Corner (&corners)[4], uint32_t color, bool grey);
    void AddCut(Texture* texture, const Corner (&corners)[4], uint32_t color, bool grey);
    DrawCommand& CommandFor(Texture* texture);
    enum class Seen { No, Partly, Whole };
    Seen InWindow(const Matrix& place, const Rect& area) const;

    std::vector<Item> items;
    std::vector<Rect> clips;
    std::vector<const Object*> apart;  // trees that a camera of their own draws
    struct Covering {
        size_t item;
        const Object* widget;
    };
    std::vector<Covering> coverings;
    uint64_t sequence = 0;
    int clip = -1;
    float pixel = 0;  // of the screen in the world's units, when pieces lie flat on it; else 0
};

/// Whether that layer belongs to interfaces: "UI", "Loading", "UIMessageBox" in drawing order, else -1.
int InterfaceLayer(std::string_view layer);

}  // namespace engine
