#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "engine/Math.h"

namespace engine {

class Renderer;
class Texture;
class View;
struct SpriteInfo;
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

/// Everything that the interface shows in this frame, in drawing order, as plain data. Made anew every frame into the
/// same memory. It is drawn without depth test.
class DrawList {
public:
    std::vector<DrawVertex> vertices;
    std::vector<DrawCommand> commands;

    void Clear();
    /// All that hangs under interface roots. `loose`: the shown renderers outside of any root that lie on one of the
    /// interface's layers; they follow after the panels of that layer.
    void AddInterface(std::span<Renderer* const> loose = {});
    /// Panels outside of any root, which stand in the world: drawn after it, by its camera.
    void AddWorldPanels();

    // Single pieces, for whoever draws without widgets. `place` leads from the piece's units to the world.
    void AddQuad(Texture* texture, const Matrix& place, const Rect& area, const Rect& uv, Color color,
                 bool grey = false);
    void AddBox(const Matrix& place, const Rect& area, Color color);
    void AddSprite(std::string_view sprite, const Matrix& place, const Rect& area, Color color, float pixels = 1);
    /// `topLeft`: where the text begins; `pixels`: of the screen for one unit.
    void AddText(const TextLayout& text, const Matrix& place, Vector2 topLeft, Color color, float pixels = 1);
};

/// Whether that layer belongs to interfaces: "UI", "Loading", "UIMessageBox" in drawing order, else -1.
int InterfaceLayer(std::string_view layer);

}  // namespace engine
