/*
 * Turns a row of points into a band of blended width and colour, handed to the world list if its
 * bounds are seen.
 */
#include "engine/Renderer.h"
#include "engine/WorldList.h"

namespace engine {

void Line::Collect(WorldList& into) {
    // The share below divides by the count less one, which a single point would make zero.
    if (points.size() < 2) return;
    std::vector<WorldList::BandPoint> band;
    Bounds around{world ? points[0] : object->ToWorldPoint(points[0]), {}};
    for (size_t i = 0; i < points.size(); ++i) {
        float share = static_cast<float>(i) / static_cast<float>(points.size() - 1);
        Vector3 place = world ? points[i] : object->ToWorldPoint(points[i]);
        Color color = Lerp(startColor, endColor, share);
        if (!materials.empty() && materials[0])
            color = color * materials[0]->GetColor("_Color") * materials[0]->GetColor("_TintColor");
        band.push_back({place, Lerp(startWidth, endWidth, share), ToRgba(color), share});
        around.Include(place);
    }
    // Up to here the bounds hold bare points, so the widths are added as a margin.
    if (!into.Sees({around.center, around.extents + One * (startWidth + endWidth)})) return;
    into.BeginQuads(materials, around.center);
    into.AddBand(band);
}

}  // namespace engine
