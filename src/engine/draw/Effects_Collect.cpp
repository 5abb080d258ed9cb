/*
 * Turns live particles into quads that face the viewer, and trail points into a tapering band.
 * Both methods gather bounds first, leave when the view doesn't see them, and open a batch with
 * BeginQuads before they add to it. They change nothing in the effects: ages and positions come
 * from Advance.
 */
#include <algorithm>

#include "engine/draw/Effects.h"
#include "engine/draw/WorldList.h"

namespace engine {

// Blends between the pairs around the share: {0, 1} and {1, 3} give 1.5 at 0.25. Outside the pairs
// the nearest end holds.
static float SizeAt(const std::vector<Vector2>& sizes, float share) {
    if (sizes.empty()) return 0.3f;
    size_t next = 0;
    while (next < sizes.size() && sizes[next].x <= share)
        ++next;
    if (next == 0) return sizes.front().y;
    if (next == sizes.size()) return sizes.back().y;
    Vector2 a = sizes[next - 1], b = sizes[next];
    return Lerp(a.y, b.y, (share - a.x) / (b.x - a.x));
}

static Color ColorAt(const std::vector<Color>& colors, float share) {
    if (colors.empty()) return {};
    // Three colours at a share of 0.75 give place 1.5, halfway between the second and the third. A
    // single colour gives 0 and is returned by the check below.
    float place = share * static_cast<float>(colors.size() - 1);
    auto before = static_cast<size_t>(place);
    if (before + 1 >= colors.size()) return colors.back();
    return Lerp(colors[before], colors[before + 1], place - static_cast<float>(before));
}

// In this file the function's name hides the class Tint.
static Color Tint(const std::vector<std::shared_ptr<Material>>& materials) {
    if (materials.empty() || !materials[0]) return {};
    return materials[0]->GetColor("_Color") * materials[0]->GetColor("_TintColor");
}

/// A petal that drifts past the camera would cover the whole picture.
static float ShareSeen(const WorldList& view, Vector3 point) {
    constexpr float gone = 1, whole = 2;  // units from the eye
    return view.inPerspective ? Clamp((Distance(point, view.eye) - gone) / (whole - gone), 0.0f, 1.0f) : 1;
}

void Particles::Collect(WorldList& into) {
    if (alive.empty()) return;
    const Matrix& toWorld = object->ToWorld();
    float scale = std::max(toWorld.Direction(Right).Length(), toWorld.Direction(Up).Length());
    auto place = [&](const Particle& particle) {
        Vector3 point = local ? toWorld.Point(particle.position) : particle.position;
        if (nearer == 0) return point;
        return point + (into.inPerspective ? (into.eye - point).Normalized() : -into.forward) * (nearer * scale);
    };
    // Starts at a particle, since a box begun at the origin would stretch from there to the
    // effect.
    Bounds around{place(alive[0]), {}};
    for (const Particle& particle : alive)
        around.Include(place(particle));
    // The box holds just the centres so far; the margin makes room for the quads around them.
    around.extents += One * scale;
    if (!into.Sees(around)) return;
    into.BeginQuads(materials, around.center);
    Color tint = Tint(materials);
    for (const Particle& particle : alive) {
        float share = particle.age / particle.life, half = SizeAt(size, share) * scale / 2;
        Vector3 center = place(particle), across = into.right, along = into.up;
        Color shown = ColorAt(this->color, share) * tint;
        shown.a *= ShareSeen(into, center);
        uint32_t color = ToRgba(shown);
        if (stretch) {
            Vector3 way = local ? toWorld.Direction(particle.velocity) : particle.velocity;
            Vector3 toEye = into.inPerspective ? into.eye - center : -into.forward;
            along = way.Normalized();
            across = Cross(along, toEye).Normalized();
            // After the scaling by half below, the quad reaches half + 0.06 * speed each way: a
            // half of 0.5 at speed 5 gives 0.8. The floor prevents a division by zero for a size
            // of 0.
            along = along * (1 + way.Length() * 0.06f / std::max(half, 0.001f));
        } else if (particle.angle != 0) {
            float sine = Sin(particle.angle * DegreesToRadians), cosine = Cos(particle.angle * DegreesToRadians);
            across = into.right * cosine + into.up * sine;
            along = into.up * cosine - into.right * sine;
        }
        across = across * half;
        along = along * half;
        into.AddQuad({center - across - along, {0, 0}, color}, {center - across + along, {0, 1}, color},
                     {center + across + along, {1, 1}, color}, {center + across - along, {1, 0}, color});
    }
}

void Trail::Collect(WorldList& into) {
    if (points.empty()) return;
    std::vector<WorldList::BandPoint> band;
    Bounds around{object->Position(), {}};
    Color tint = color * Tint(materials);
    auto add = [&](Vector3 position, float age) {
        // Falls from 1 at the object to 0 at the end: with 0.4 seconds, a point aged 0.1 keeps
        // 0.75 of its width and alpha.
        float left = 1 - age / seconds;
        Color faded = tint;
        faded.a *= left;
        band.push_back({position, width * left, ToRgba(faded), 1 - left});
        around.Include(position);
    };
    add(object->Position(), 0);  // the band begins at the object itself, however far apart the points are
    // Goes from the newest point to the oldest. Points almost on top of the one before are
    // skipped, as the newest often is at the object itself.
    for (size_t i = points.size(); i-- > 0;)
        if (Distance(points[i].position, band.back().position) > 0.001f) add(points[i].position, points[i].age);
    if (band.size() < 2 || !into.Sees({around.center, around.extents + One * width})) return;
    into.BeginQuads(materials, around.center);
    into.AddBand(band);
}

}  // namespace engine
