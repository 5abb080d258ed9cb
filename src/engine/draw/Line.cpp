/*
 * Adds bands to a camera's world list: those of line objects, and thin ones for developers' lines.
 * The latter wait in one shared list stamped with a frame number. The first line drawn in another
 * frame empties that list, and `CollectDebugLines` passes over a list with an old stamp. A line
 * must therefore be drawn before the collecting of the same frame to be seen.
 */
#include "engine/draw/Line.h"

#include "engine/base/Clock.h"
#include "engine/base/Ref.h"
#include "engine/draw/WorldList.h"

namespace engine {

void Line::Collect(WorldList& into) {
    if (points.size() < 2) return;
    std::vector<WorldList::BandPoint> band;
    Bounds around{world ? points[0] : object->ToWorldPoint(points[0]), {}};
    for (size_t i = 0; i < points.size(); ++i) {
        // Counts points, not length: of three points the middle one gets 0.5 wherever it lies. At
        // least two points keep the divisor above 0.
        float share = static_cast<float>(i) / static_cast<float>(points.size() - 1);
        Vector3 place = world ? points[i] : object->ToWorldPoint(points[i]);
        Color color = Lerp(startColor, endColor, share);
        if (!materials.empty() && materials[0])
            color = color * materials[0]->GetColor("_Color") * materials[0]->GetColor("_TintColor");
        band.push_back({place, Lerp(startWidth, endWidth, share), ToRgba(color), share});
        around.Include(place);
    }
    // The bounds hold the bare points, so they grow by the widths to cover the band's sides too.
    if (!into.Sees({around.center, around.extents + One * (startWidth + endWidth)})) return;
    into.BeginQuads(materials, around.center);
    into.AddBand(band);
}

// For developers, in one frame ---------------------------------------------------------------------------------------

struct DebugLines {
    struct Entry {
        Vector3 from, to;
        uint32_t color;
    };
    std::vector<Entry> lines;
    int64_t frame = -1;
};
static Single<DebugLines> debug;

void DrawDebugLine(Vector3 from, Vector3 to, Color color) {
    if (debug->frame != Clock::FrameCount()) debug->lines.clear();
    debug->frame = Clock::FrameCount();
    debug->lines.push_back({from, to, ToRgba(color)});
}

void DrawDebugBox(const Bounds& box, Color color) {
    auto corner = [&box](int which) {
        Vector3 side{which & 1 ? 1.0f : -1.0f, which & 2 ? 1.0f : -1.0f, which & 4 ? 1.0f : -1.0f};
        return box.center + Scaled(box.extents, side);
    };
    // The ends of an edge differ in one bit. Starting where that bit is clear gives each of the 12
    // edges once: corner 0 goes to 1, 2 and 4, corner 7 to none.
    for (int from = 0; from < 8; ++from)
        for (int axis : {1, 2, 4})
            if (!(from & axis)) DrawDebugLine(corner(from), corner(from | axis), color);
}

void CollectDebugLines(WorldList& into) {
    if (!debug.Made() || debug->frame != Clock::FrameCount()) return;
    for (const DebugLines::Entry& line : debug->lines) {
        Vector3 middle = (line.from + line.to) * 0.5f;
        if (!into.Sees({middle, One * (Distance(line.from, line.to) * 0.5f)})) continue;
        float width = into.pixel / 360;  // two pixels of a screen with 720 lines
        if (into.inPerspective) width *= Distance(middle, into.eye);
        into.BeginQuads({}, middle);
        into.AddBand({{line.from, width, line.color, 0}, {line.to, width, line.color, 1}});
    }
}

}  // namespace engine
