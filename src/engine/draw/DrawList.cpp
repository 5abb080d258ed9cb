/*
 * Turns single pieces (quads, boxes, sprites, round pictures, views and texts) into world-space
 * vertices and the commands that point at them. A piece places its corners through its matrix and
 * hands them to `AddCorners`, which appends them at once or, while `clip` names a window, passes
 * them to `AddCut`. Both ask `CommandFor` for a command, so neighbours with one texture share it.
 * A command refers to its vertices only by `first` and `count`, so they must lie together and
 * nothing may be reordered afterwards. `clip` and `pixel` are set from outside around the drawing
 * of widgets and must be reset after it.
 */
#include "engine/draw/DrawList.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "engine/draw/Atlas.h"
#include "engine/draw/Font.h"
#include "engine/draw/TextLayout.h"
#include "engine/draw/Texture.h"
#include "engine/interface/Widget.h"

namespace engine {

// Emptying the vectors keeps their memory for the next frame. `clip` must go with `clips`, as it
// is an index into them. The lists used for collecting are emptied where a pass begins.
void DrawList::Clear() {
    vertices.clear();
    commands.clear();
    clips.clear();
    clip = -1;
    pixel = 0;
}

/// The command that vertices with this texture are added to from now on.
DrawCommand& DrawList::CommandFor(Texture* texture) {
    // Only the last command can grow, because drawing order must hold: textures A, A, B, A give
    // three commands. A view or an effect in between also ends the run.
    if (commands.empty() || commands.back().kind != DrawCommand::Quads || commands.back().texture != texture) {
        commands.push_back({});
        commands.back().first = static_cast<int>(vertices.size());
        commands.back().texture = texture;
    }
    return commands.back();
}

// Corners and their clipping -----------------------------------------------------------------------------------------

void DrawList::AddCorners(Texture* texture, const Corner (&corners)[4], uint32_t color, bool grey) {
    if (clip >= 0) return AddCut(texture, corners, color, grey);
    // Must come before the vertices grow: a new command takes the present size as its `first`.
    CommandFor(texture).count += 4;
    const size_t first = vertices.size();
    vertices.resize(first + 4);
    for (size_t i = 0; i < 4; ++i)
        vertices[first + i] = {corners[i].position, corners[i].uv, color, grey ? 255u : 0u};
}

/// How much of an area the present window leaves: most of a long list needs no further thought.
DrawList::Seen DrawList::InWindow(const Matrix& place, const Rect& area) const {
    // Measures the upright box around the placed area, so a turned piece may count as `Partly`
    // although it misses the window. That costs only time, since `AddCut` then leaves nothing of
    // it.
    if (clip < 0) return Seen::Whole;
    const Rect& window = clips[static_cast<size_t>(clip)];
    const Vector3 corner = place.Point({area.x, area.y, 0});
    const Vector3 across = place.Direction({area.width, 0, 0}), up = place.Direction({0, area.height, 0});
    // Each side adds just the steps that lead its way. With corner.x 5, across.x -3 and up.x 1,
    // `left` is 2 and `right` is 6.
    const float left = corner.x + std::min(across.x, 0.0f) + std::min(up.x, 0.0f);
    const float right = corner.x + std::max(across.x, 0.0f) + std::max(up.x, 0.0f);
    const float low = corner.y + std::min(across.y, 0.0f) + std::min(up.y, 0.0f);
    const float high = corner.y + std::max(across.y, 0.0f) + std::max(up.y, 0.0f);
    const float windowRight = window.x + window.width, windowTop = window.y + window.height;
    if (right <= window.x || left >= windowRight || high <= window.y || low >= windowTop) return Seen::No;
    return left >= window.x && right <= windowRight && low >= window.y && high <= windowTop ? Seen::Whole
                                                                                            : Seen::Partly;
}

/// Cuts the piece at the four sides of the window, one after the other.
void DrawList::AddCut(Texture* texture, const Corner (&corners)[4], uint32_t color, bool grey) {
    const Rect& window = clips[static_cast<size_t>(clip)];
    // A straight cut adds at most one corner to a convex piece, so four cuts make at most eight
    // out of four and twelve places suffice.
    std::array<Corner, 12> points, next;
    size_t count = 4;
    std::copy(std::begin(corners), std::end(corners), points.begin());
    const auto cut = [&](auto inside) {  // answers how far inside a point is
        size_t kept = 0;
        for (size_t i = 0; i < count; ++i) {
            const Corner &a = points[i], &b = points[(i + 1) % count];
            const float insideA = inside(a.position), insideB = inside(b.position);
            if (insideA >= 0) next[kept++] = a;
            // Past this line one end is inside and the other is not, so the division below can't
            // be by zero. With 3 inside and -1 outside, `share` is 3/4 of the way from a to b.
            if ((insideA >= 0) == (insideB >= 0)) continue;
            const float share = insideA / (insideA - insideB);
            next[kept++] = {a.position + (b.position - a.position) * share, a.uv + (b.uv - a.uv) * share};
        }
        points = next;
        count = kept;
    };
    cut([&](Vector3 p) { return p.x - window.x; });
    cut([&](Vector3 p) { return window.x + window.width - p.x; });
    cut([&](Vector3 p) { return p.y - window.y; });
    cut([&](Vector3 p) { return window.y + window.height - p.y; });
    // Splits what is left into quads that all start at point 0. Five points give 0 1 2 3 and 0 3 4
    // 4, where the repeated corner makes a triangle; fewer than three points give nothing.
    for (size_t i = 1; i + 1 < count; i += 2) {
        const size_t corner[] = {0, i, i + 1, std::min(i + 2, count - 1)};
        CommandFor(texture).count += 4;
        for (const size_t each : corner)
            vertices.push_back({points[each].position, points[each].uv, color, grey ? 255u : 0u});
    }
}

// Pieces -------------------------------------------------------------------------------------------------------------

void DrawList::AddQuad(Texture* texture, const Matrix& place, const Rect& area, const Rect& uv, Color color,
                       bool grey) {
    if (!texture || area.width <= 0 || area.height <= 0 || color.a <= 0) return;
    // The matrix keeps parallels parallel, so one point and two directions give all four corners.
    const Vector3 origin = place.Point({area.x, area.y, 0});
    const Vector3 across = place.Direction({area.width, 0, 0}), up = place.Direction({0, area.height, 0});
    const Corner corners[4] = {{origin, {uv.x, uv.y}},
                               {origin + across, {uv.x + uv.width, uv.y}},
                               {origin + across + up, {uv.x + uv.width, uv.y + uv.height}},
                               {origin + up, {uv.x, uv.y + uv.height}}};
    AddCorners(texture, corners, ToRgba(color), grey);
}

// A plain colour is a quad with the atlas's white image, so it can share a command with
// neighbouring sprites from the same page.
void DrawList::AddBox(const Matrix& place, const Rect& area, Color color) {
    const AtlasImage white = Atlas::White();
    AddQuad(white.page, place, area, white.uv, color);
}

void DrawList::AddSprite(std::string_view sprite, const Matrix& place, const Rect& area, const Rect& cut, Color color,
                         float pixels, bool grey) {
    // The window is tested before the atlas is asked, so a sprite that is scrolled out of sight
    // requests no image.
    if (area.width <= 0 || area.height <= 0 || color.a <= 0 || InWindow(place, area) == Seen::No) return;
    const SpriteInfo* info = Atlas::Find(sprite);
    if (!info) return;
    // Without a border the whole picture is stretched, so it is requested at the larger of both
    // scales: 100 by 50 in an area of 200 by 50 asks for twice the pixels. With a border the edge
    // parts keep their size, so the scale stays 1.
    const float stretch = info->HasBorder() ? 1 : std::max(area.width / info->size.x, area.height / info->size.y);
    const AtlasImage image = Atlas::Image(sprite, pixels * stretch);
    if (!image.page) return;

    // Lines between the parts, in units and on the picture: without a border there is one part.
    const auto lines = [](float start, float length, float low, float high, float natural, float uv, float uvLength,
                          std::array<float, 4>& at, std::array<float, 4>& uvAt) {
        // Borders that don't fit shrink together: 30 and 30 in a length of 40 become 20 and 20,
        // with nothing between them. Their share of the picture stays the same.
        const float share = low + high > length ? length / (low + high) : 1;
        at = {start, start + low * share, start + length - high * share, start + length};
        uvAt = {uv, uv + uvLength * low / natural, uv + uvLength * (1 - high / natural), uv + uvLength};
    };
    std::array<float, 4> x, y, u, v;
    lines(area.x, area.width, info->left, info->right, info->size.x, image.uv.x, image.uv.width, x, u);
    lines(area.y, area.height, info->bottom, info->top, info->size.y, image.uv.y, image.uv.height, y, v);
    const float right = cut.x + cut.width, top = cut.y + cut.height;
    for (size_t row = 0; row < 3; ++row)
        for (size_t column = 0; column < 3; ++column) {
            const float fromX = std::max(x[column], cut.x), toX = std::min(x[column + 1], right);
            const float fromY = std::max(y[row], cut.y), toY = std::min(y[row + 1], top);
            // Also skips parts without any width or height, which would be divided by just below.
            if (fromX >= toX || fromY >= toY) continue;
            const float uScale = (u[column + 1] - u[column]) / (x[column + 1] - x[column]);
            const float vScale = (v[row + 1] - v[row]) / (y[row + 1] - y[row]);
            // The texture's area is cut by the same amounts as the part, so `cut` hides some of
            // the picture and doesn't squeeze it.
            AddQuad(image.page, place, {fromX, fromY, toX - fromX, toY - fromY},
                    {u[column] + (fromX - x[column]) * uScale, v[row] + (fromY - y[row]) * vScale,
                     (toX - fromX) * uScale, (toY - fromY) * vScale},
                    color, grey);
        }
}

void DrawList::AddRound(Texture* texture, const Matrix& place, const Rect& area, const Rect& uv, float share,
                        Color color, bool grey) {
    // A full share needs no fan of triangles; one quad does.
    if (share >= 1) return AddQuad(texture, place, area, uv, color, grey);
    if (!texture || share <= 0 || area.width <= 0 || area.height <= 0 || color.a <= 0) return;
    const auto at = [&](float turn) {  // a point of the edge; a whole turn is 1, clockwise from the top
        // `reach` stretches the direction until it meets the edge of a square with sides of 1. At
        // an eighth of a turn x and y are both about 0.707, which leads to the corner (1, 1).
        const float x = Sin(turn * 2 * Pi), y = Cos(turn * 2 * Pi), reach = 0.5f / std::max(std::abs(x), std::abs(y));
        const Vector2 part{0.5f + x * reach, 0.5f + y * reach};
        return Corner{place.Point({area.x + area.width * part.x, area.y + area.height * part.y, 0}),
                      {uv.x + uv.width * part.x, uv.y + uv.height * part.y}};
    };
    const Corner middle{place.Point({area.x + area.width / 2, area.y + area.height / 2, 0}),
                        {uv.x + uv.width / 2, uv.y + uv.height / 2}};
    for (float turn = 1 - share; turn < 1;) {  // from the hand past each corner to the top
        // Corners lie at 0.125, 0.375, 0.625 and 0.875 of a turn. A share of 0.75 starts at 0.25
        // and stops at 0.375, 0.625, 0.875 and 1. The small addition steps past a corner just
        // reached; otherwise rounding could yield the same one again and the loop would not
        // advance.
        const float corner = std::min((std::floor((turn + 0.125f) * 4 + 0.001f) + 1) / 4 - 0.125f, 1.0f);
        // Commands count in fours, so the triangle repeats its last corner.
        const Corner corners[4] = {middle, at(turn), at(corner), at(corner)};
        AddCorners(texture, corners, ToRgba(color), grey);
        turn = corner;
    }
}

// Takes a command of its own for each view. `CommandFor` adds only to `Quads`, so later pieces
// can't slip into it.
void DrawList::AddView(engine::View* view, const Matrix& place, const Rect& area, Color color) {
    const Corner corners[4] = {{place.Point({area.x, area.y, 0}), {0, 0}},
                               {place.Point({area.x + area.width, area.y, 0}), {1, 0}},
                               {place.Point({area.x + area.width, area.y + area.height, 0}), {1, 1}},
                               {place.Point({area.x, area.y + area.height, 0}), {0, 1}}};
    commands.push_back({});
    commands.back().kind = DrawCommand::View;
    commands.back().first = static_cast<int>(vertices.size());
    commands.back().count = 4;
    commands.back().view = view;
    for (const Corner& corner : corners)
        vertices.push_back({corner.position, corner.uv, ToRgba(color), 0});
}

// Texts --------------------------------------------------------------------------------------------------------------

void DrawList::AddText(const TextLayout& text, const Matrix& place, Vector2 topLeft, Color color, float pixels,
                       Color outline) {
    constexpr float outlineWidth = 0.07f;  // of the font size
    if (text.glyphs.empty() || color.a <= 0 || pixels <= 0) return;
    const float over = text.style.font * 0.4f;  // so far letters and outlines may leave their lines
    const Seen seen = InWindow(
        place, {topLeft.x - over, topLeft.y - text.size.y - over, text.size.x + 2 * over, text.size.y + 2 * over});
    if (seen == Seen::No) return;
    // A text wholly inside its window is drawn with `clip` off, which spares the cutting of every
    // letter. The old value must be put back at the end, so nothing between here and there may
    // return.
    const int window = std::exchange(clip, seen == Seen::Whole ? -1 : clip);
    // Letters in their own size stand on whole pixels, or they would be blurred.
    const float* m = place.m;
    // True only for upright text in the flat interface whose scale matches its letters. At a
    // height of 720 `pixel` is 2/720, so letters made for 1 pixel per unit need m[5] near 0.00278.
    // A widget that is just growing fails this and moves smoothly.
    const bool flat = pixel > 0 && m[1] == 0 && m[4] == 0 && std::abs(m[5] - pixel * pixels) < 0.001f * m[5];
    const Vector3 origin = place.Point({topLeft.x, topLeft.y, 0});
    const Vector3 right = place.Direction(Right), up = place.Direction(Up);
    // Glyph images are measured in pixels of the letters; this brings them back to the text's
    // units.
    const float unit = 1 / pixels;
    const auto put = [&](const GlyphImage& image, const TextGlyph& glyph, uint32_t with) {
        if (!image.page) return;
        Vector3 pen = origin + right * glyph.pen.x + up * glyph.pen.y;
        if (flat) {
            // Rounds the pen and not the image's corner, so the letter keeps its own offset from
            // the pen. With a pixel of 0.00278, 0.0100 is 3.6 pixels and becomes 4, or 0.0111.
            pen.x = std::round(pen.x / pixel) * pixel;
            pen.y = std::round(pen.y / pixel) * pixel;
        }
        const Vector3 across = right * (image.place.width * unit), above = up * (image.place.height * unit);
        const Vector3 corner = pen + right * (image.place.x * unit) + up * (image.place.y * unit);
        const Rect& uv = image.uv;
        const Corner corners[4] = {{corner, {uv.x, uv.y}},
                                   {corner + across, {uv.x + uv.width, uv.y}},
                                   {corner + across + above, {uv.x + uv.width, uv.y + uv.height}},
                                   {corner + above, {uv.x, uv.y + uv.height}}};
        AddCorners(image.page, corners, with, false);
    };
    const float size = text.style.font * pixels;
    if (outline.a > 0) {
        // The outline fades together with its text.
        outline.a *= color.a;
        // The outline is never thinner than one pixel: letters of 30 pixels get 2.1, letters of 10
        // would get 0.7 and take 1.
        const auto& images = text.Outlines(size, std::max(size * outlineWidth, 1.0f));
        // All outlines come before the first letter, or the outline of one letter would cover its
        // neighbour. Images and glyphs are paired by index.
        for (size_t i = 0; i < images.size(); ++i)
            put(images[i], text.glyphs[i], ToRgba(outline));
    }
    const auto& images = text.Images(size);
    const uint32_t own = ToRgba(color);
    for (size_t i = 0; i < images.size(); ++i) {
        const TextGlyph& glyph = text.glyphs[i];
        // A coloured glyph keeps its own red, green and blue but takes the text's opacity, so it
        // still fades with the rest.
        put(images[i], glyph, glyph.colored ? ToRgba({glyph.color.r, glyph.color.g, glyph.color.b, color.a}) : own);
    }
    clip = window;
}

}  // namespace engine
