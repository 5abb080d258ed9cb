/*
 * Builds the points and triangles of a mesh's shape and shares them between meshes with equal
 * values. `ShapeData` looks up the shape's function in a table, returns living data under the same
 * key, or has the function fill a new `Builder`. Ball, capsule, cylinder, cone and lathe describe
 * levels that `Turn` sweeps about y; the others place their points themselves. Points come before
 * the triangles that use them, since the winding is taken from their normals.
 */
#include "engine/draw/Shapes.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "engine/base/Log.h"

namespace engine {
namespace {

/// Collects points and triangles. A triangle is turned so that it faces along the normals of its corners.
class Builder {
public:
    // Returns the index for `Triangle` and `Quad`. The normal may have any length but has to look
    // outward, as it decides which way the triangles face. A sharp edge needs its points twice,
    // with a normal for either side.
    int Point(Vector3 point, Vector3 normal, Vector2 uv) {
        data->points.push_back(point);
        data->normals.push_back(normal.Normalized());
        data->uv.push_back(uv);
        return static_cast<int>(data->points.size()) - 1;
    }
    void Triangle(int a, int b, int c) {
        const auto& p = data->points;
        const auto& n = data->normals;
        auto at = [](const std::vector<Vector3>& list, int i) { return list[static_cast<size_t>(i)]; };
        Vector3 across = Cross(at(p, b) - at(p, a), at(p, c) - at(p, a));
        // `across` is twice as long as the area, so triangles below about 5e-9 are dropped.
        // Callers rely on this where points fall together: at the poles of a ball or the middle of
        // a disc, one half of a quad has no area.
        if (across.SqrLength() < 1e-16f) return;
        if (Dot(across, at(n, a) + at(n, b) + at(n, c)) < 0) std::swap(b, c);
        data->triangles.insert(data->triangles.end(), {a, b, c});
    }
    void Quad(int a, int b, int c, int d) {  // corners in a circle
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    std::shared_ptr<MeshData> data = std::make_shared<MeshData>();
};

/// One level of a turned shape: distance from the axis, height, and the normal in that half plane.
struct Level {
    float radius, height;
    Vector2 normal;
    bool ends = false;  // no surface between this level and the next
};

// A count from 3 up is taken as given, to at most 64. Below that the width decides: 0.5 gets 12
// sides, 1 gets 24.
int SidesFor(const Mesh& mesh, float across) {
    if (mesh.sides >= 3) return std::min(mesh.sides, 64);
    return across < 0.12f ? 6 : across < 0.3f ? 8 : across < 0.55f ? 12 : across < 0.9f ? 16 : 24;
}

/// Turns levels, from bottom to top, about y. `stretch` is the depth as a share of the width.
void Turn(Builder& out, const Mesh& mesh, const std::vector<Level>& levels, float stretch) {
    float across = 0, low = 1e9f, high = -1e9f;
    for (const Level& level : levels) {
        across = std::max(across, level.radius * 2);
        low = std::min(low, level.height);
        high = std::max(high, level.height);
    }
    int sides = SidesFor(mesh, across);
    // Facets need a chosen count. A small shape that gets 6 or 8 sides from its width is still
    // shaded round.
    bool facets = sides <= 8 && mesh.sides >= 3;  // few sides are meant to be seen
    float tall = std::max(high - low, 0.0001f);
    // `place` is where the point stands and `facing` where its normal looks, both counted in
    // sides. They differ for facets: the first of 6 sides spans 0 to 60 degrees, and its four
    // normals look to 30.
    auto point = [&](const Level& level, float place, float facing) {
        float a = place / static_cast<float>(sides) * 2 * Pi, f = facing / static_cast<float>(sides) * 2 * Pi;
        // Squeezing a surface in z tilts its normals toward z, hence the division: at a stretch of
        // 0.5 that part doubles before the normal is brought to length 1.
        Vector3 normal{Sin(f) * level.normal.x, level.normal.y, Cos(f) * level.normal.x / std::max(stretch, 0.001f)};
        return out.Point({Sin(a) * level.radius, level.height, Cos(a) * level.radius * stretch}, normal,
                         {place / static_cast<float>(sides), (level.height - low) / tall});
    };
    for (size_t i = 0; i + 1 < levels.size(); ++i) {
        if (levels[i].ends) continue;
        int previousLow = 0, previousHigh = 0;
        // Runs one past the last side: the seam has two sets of points at one place, with u 0 and
        // u 1. With a shared set the texture would run backward across the last side.
        for (int side = 0; side <= sides; ++side) {
            auto at = static_cast<float>(side);
            if (facets && side > 0) {
                int a = point(levels[i], at - 1, at - 0.5f), b = point(levels[i + 1], at - 1, at - 0.5f);
                int c = point(levels[i + 1], at, at - 0.5f), d = point(levels[i], at, at - 0.5f);
                out.Quad(a, b, c, d);
            }
            if (facets) continue;
            int a = point(levels[i], at, at), b = point(levels[i + 1], at, at);
            if (side > 0) out.Quad(previousLow, previousHigh, b, a);
            previousLow = a;
            previousHigh = b;
        }
    }
}

float DepthOf(const Mesh& mesh) {  // as a share of the width
    return mesh.size.x > 0 ? mesh.size.z / mesh.size.x : 1;
}

/// Rounds off by `bevel` of the smallest side, at most down to a ball.
float RoundingOf(const Mesh& mesh, float smallest) {
    return Clamp(mesh.bevel, 0.0f, 0.5f) * smallest;
}

/// Every corner of a box is an eighth of a ball. Its points lie in rows: `steps - row` steps from the x axis, `column`
/// from y.
struct RoundBox {
    Builder& out;
    const Mesh& mesh;
    float rounding;
    int steps;

    // Row 0 has one point, row 1 two, and so on, so rows start at 0, 1, 3, 6. `RowStart(steps +
    // 1)` is also the number of points in a corner.
    static int RowStart(int row) { return row * (row + 1) / 2; }
    // Must match the order in which `AddPoints` adds them, with the eight corners added first and
    // in turn. With 2 steps a corner has 6 points: `Corner(1, 1, 0)` is 6 + 1 + 1 = 8, the point
    // one step toward x and one toward z.
    int Corner(int which, int x, int y) const {  // steps toward x, toward y; the rest toward z
        const int row = steps - x;
        return which * RowStart(steps + 1) + RowStart(row) + (row - y);
    }
    // The z steps are not passed on, as `Corner` takes them for the rest. With `axis` equal to
    // `other` the steps cancel out, which gives the point that looks straight along that axis.
    int Toward(int which, int axis, int other, int step) const {  // from `axis` to `other` along a corner's rim
        int along[3] = {0, 0, 0};
        along[axis] += steps - step;
        along[other] += step;
        return Corner(which, along[0], along[1]);
    }

    void AddPoints(int which) const;
    void AddFaces(int axis) const;
    void AddEdges(int axis) const;
    void AddCorner(int which) const;
};

void RoundBox::AddPoints(int which) const {
    // The centre of the corner's ball, before the signs: half the size less the rounding. Without
    // rounding a corner's points share one place and differ in their normals, which gives a box
    // with sharp edges.
    const Vector3 inner = mesh.size * 0.5f - One * rounding;
    const Vector3 sign{which & 1 ? 1.0f : -1.0f, which & 2 ? 1.0f : -1.0f, which & 4 ? 1.0f : -1.0f};
    // The sine spaces the points evenly along a rim. Of 2 steps the middle one gives 0.707 on both
    // axes, which is 45 degrees.
    auto bent = [&](int share) { return Sin(static_cast<float>(share) / static_cast<float>(steps) * Pi / 2); };
    for (int row = 0; row <= steps; ++row)
        for (int column = 0; column <= row; ++column) {
            int x = steps - row, y = row - column, z = column;
            Vector3 normal = Scaled(Vector3{bent(x), bent(y), bent(z)}.Normalized(), sign);
            Vector3 point = Scaled(inner, sign) + normal * rounding;
            Vector3 share = Scaled(point, {1 / std::max(mesh.size.x, 0.0001f), 1 / std::max(mesh.size.y, 0.0001f),
                                           1 / std::max(mesh.size.z, 0.0001f)}) +
                            One * 0.5f;
            // The axis with the most steps picks the side whose picture the point belongs to, with
            // y first on a tie. The flips make u run the same way round the four upright sides.
            Vector2 uv = y >= x && y >= z ? Vector2{share.x, share.z}
                         : x >= z         ? Vector2{sign.x > 0 ? share.z : 1 - share.z, share.y}
                                          : Vector2{sign.z > 0 ? 1 - share.x : share.x, share.y};
            out.Point(point, normal, uv);
        }
}

// The corners are numbered by bits, one for each axis, so setting u, then v, then clearing u goes
// round the face in a circle. The points used look straight along `axis`, which keeps the face
// flat in its shading.
void RoundBox::AddFaces(int axis) const {  // the two flat ones across that axis
    const int u = 1 << (axis + 1) % 3, v = 1 << (axis + 2) % 3;
    for (int side : {0, 1 << axis})
        out.Quad(Toward(side, axis, axis, 0), Toward(side | u, axis, axis, 0), Toward(side | u | v, axis, axis, 0),
                 Toward(side | v, axis, axis, 0));
}

// Joins the rims of two corners that differ in the bit of `axis`, by a strip of `steps` quads that
// bends from one neighbouring face to the other.
void RoundBox::AddEdges(int axis) const {  // the four along it
    const int next = (axis + 1) % 3, last = (axis + 2) % 3, own = 1 << axis;
    for (int a : {0, 1 << next})
        for (int b : {0, 1 << last})
            for (int step = 0; step < steps; ++step)
                out.Quad(Toward(a | b, next, last, step), Toward(a | b, next, last, step + 1),
                         Toward(a | b | own, next, last, step + 1), Toward(a | b | own, next, last, step));
}

void RoundBox::AddCorner(int which) const {
    for (int x = 0; x < steps; ++x)
        for (int y = 0; x + y < steps; ++y) {
            out.Triangle(Corner(which, x, y), Corner(which, x + 1, y), Corner(which, x, y + 1));
            // Between the triangles that point one way lie others that point back, except in the
            // outermost row. Of 2 steps that makes 3 + 1 = 4 triangles.
            if (x + y + 1 < steps)
                out.Triangle(Corner(which, x + 1, y), Corner(which, x + 1, y + 1), Corner(which, x, y + 1));
        }
}

void Box(Builder& out, const Mesh& mesh) {
    const float rounding = RoundingOf(mesh, std::min({mesh.size.x, mesh.size.y, mesh.size.z}));
    // A bevel of 0.12 makes one flat step with soft shading, 0.25 two steps and 0.4 three. The
    // faces and edges join points of different corners by index, so the points of all eight have
    // to be there first.
    const RoundBox box{out, mesh, rounding, mesh.bevel > 0.3f ? 3 : mesh.bevel > 0.2f ? 2 : 1};
    for (int which = 0; which < 8; ++which)
        box.AddPoints(which);
    for (int axis = 0; axis < 3; ++axis) {
        box.AddFaces(axis);
        if (rounding > 0) box.AddEdges(axis);
    }
    for (int which = 0; which < 8 && rounding > 0; ++which)
        box.AddCorner(which);
}

void Ball(Builder& out, const Mesh& mesh) {
    float radius = mesh.size.x / 2, tall = mesh.size.y / 2;
    int rows = std::max(4, SidesFor(mesh, std::max(mesh.size.x, mesh.size.y)) / 2);
    std::vector<Level> levels;
    for (int row = 0; row <= rows; ++row) {
        float angle = (static_cast<float>(row) / static_cast<float>(rows) - 0.5f) * Pi;
        // The poles get a radius of exactly 0, as the cosine of 90 degrees in floats need not be.
        // The normal divides by the half sizes because the ball may be stretched: a flat one then
        // looks mostly up.
        levels.push_back(
            {row % rows ? Cos(angle) * radius : 0, Sin(angle) * tall, {Cos(angle) / radius, Sin(angle) / tall}});
    }
    Turn(out, mesh, levels, DepthOf(mesh));
}

void Capsule(Builder& out, const Mesh& mesh) {
    // Half the length of the straight part. The halves meet in two levels at the equator, and the
    // strip between them is the wall. Where the height is no more than the width this is 0 and the
    // strip vanishes, so the result is as high as it is wide.
    float radius = mesh.size.x / 2, straight = std::max(mesh.size.y / 2 - radius, 0.0f);
    int rows = std::max(2, SidesFor(mesh, mesh.size.x) / 4);
    std::vector<Level> levels;
    for (int half = 0; half < 2; ++half)
        for (int row = 0; row <= rows; ++row) {
            float angle = (static_cast<float>(row) / static_cast<float>(rows) - 1 + static_cast<float>(half)) * Pi / 2;
            bool pole = half ? row == rows : row == 0;
            levels.push_back({pole ? 0 : Cos(angle) * radius,
                              Sin(angle) * radius + (half ? straight : -straight),
                              {Cos(angle), Sin(angle)}});
        }
    Turn(out, mesh, levels, DepthOf(mesh));
}

/// `top`: radius of the upper end as a share of the lower one's.
void Cylinder(Builder& out, const Mesh& mesh, float top) {
    float radius = mesh.size.x / 2, half = mesh.size.y / 2;
    float rounding = RoundingOf(mesh, std::min(mesh.size.x, mesh.size.y));
    float low = -half + rounding, high = top > 0 ? half - rounding : half;
    // Square to the slope in the half plane. A cone 1 wide and 1 high without bevel gives 1, 0.5,
    // so its side looks a little upward; for a cylinder the second part is 0.
    Vector2 side{std::max(high - low, 0.0001f), radius * (1 - top)};
    side = side / std::sqrt(Vector2::SqrLength(side));
    std::vector<Level> levels{{0, -half, {0, -1}}, {radius - rounding, -half, {0, -1}}};
    // Without rounding the rim of the lid and the foot of the wall are at the same place with
    // different normals. Ending the surface here keeps the edge sharp; with rounding the strip
    // between them is the bevel.
    if (rounding <= 0) levels.back().ends = true;
    levels.push_back({radius, low, side});
    levels.push_back({radius * top, high, side});
    if (top > 0) {
        if (rounding <= 0) levels.back().ends = true;
        levels.push_back({std::max(radius * top - rounding, 0.0f), half, {0, 1}});
        levels.push_back({0, half, {0, 1}});
    }
    Turn(out, mesh, levels, DepthOf(mesh));
}

/// A profile drawn by hand: bends up to 50 degrees are smooth, sharper ones are edges. Of two smooth neighbours the
/// much longer one keeps its own shading, as a flat face beside a rounded edge should.
void Lathe(Builder& out, const Mesh& mesh) {
    std::vector<Vector2> profile;
    for (Vector2 p : mesh.outline)
        profile.push_back({std::max(p.x, 0.0f) * mesh.size.x, p.y * mesh.size.y});
    if (profile.size() < 2) return;
    float turned = 0;  // below 0: drawn from top to bottom
    for (size_t i = 0; i + 1 < profile.size(); ++i)
        turned += (profile[i].x + profile[i + 1].x) * (profile[i + 1].y - profile[i].y);
    if (turned < 0) std::reverse(profile.begin(), profile.end());
    // A profile that starts and ends on the axis leaves no opening, so this replaces the value
    // from the table.
    out.data->closed = profile.front().x <= 0 && profile.back().x <= 0;
    std::vector<Vector2> normals;
    std::vector<float> lengths;
    for (size_t i = 0; i + 1 < profile.size(); ++i) {
        Vector2 way = profile[i + 1] - profile[i];
        lengths.push_back(std::max(std::sqrt(Vector2::SqrLength(way)), 0.00001f));
        normals.push_back(Vector2{way.y, -way.x} / lengths.back());
    }
    std::vector<Level> levels{{profile[0].x, profile[0].y, normals[0]}};
    for (size_t i = 1; i + 1 < profile.size(); ++i) {
        Vector2 before = normals[i - 1], after = normals[i];
        if (before.x * after.x + before.y * after.y > 0.64f) {
            // A piece 1 long beside one of 0.3 keeps its own normal, as 1 is more than 0.75;
            // beside one of 0.5 the two are mixed.
            bool keepBefore = lengths[i - 1] > lengths[i] * 2.5f, keepAfter = lengths[i] > lengths[i - 1] * 2.5f;
            Vector2 normal = keepBefore ? before : keepAfter ? after : before + after;
            levels.push_back({profile[i].x, profile[i].y, normal / std::sqrt(Vector2::SqrLength(normal))});
        } else {
            // At a sharp bend two levels share the place. The first closes the piece below with
            // that piece's normal, the second starts the next one.
            levels.push_back({profile[i].x, profile[i].y, before, true});
            levels.push_back({profile[i].x, profile[i].y, after});
        }
    }
    levels.push_back({profile.back().x, profile.back().y, normals.back()});
    Turn(out, mesh, levels, DepthOf(mesh));
}

void Flat(Builder& out, const Mesh& mesh, float inner) {
    // A full circle gets 48 sides and a fan of 90 degrees 12; a chosen count is spread over the
    // arc, whatever its angle.
    int sides = std::max(3, mesh.sides >= 3 ? mesh.sides : static_cast<int>(48 * Clamp(mesh.arc, 1.0f, 360.0f) / 360));
    float arc = Clamp(mesh.arc, 0.0f, 360.0f) * DegreesToRadians;
    int before[2] = {};
    for (int side = 0; side <= sides; ++side) {
        // Half of the arc lies on either side of +z: 90 degrees run from -45 to 45. The texture is
        // laid on by position, not bent round the ring.
        float angle = (static_cast<float>(side) / static_cast<float>(sides) - 0.5f) * arc;
        int now[2];
        for (int rim = 0; rim < 2; ++rim) {
            float radius = rim ? 1.0f : inner;
            Vector2 at{Sin(angle) * radius, Cos(angle) * radius};
            now[rim] =
                out.Point({at.x * mesh.size.x, 0, at.y * mesh.size.z}, Up, {at.x * 0.5f + 0.5f, at.y * 0.5f + 0.5f});
        }
        if (side > 0) out.Quad(before[0], before[1], now[1], now[0]);
        before[0] = now[0];
        before[1] = now[1];
    }
}

void Plane(Builder& out, const Mesh& mesh) {
    int corners[4];
    const Vector2 places[4] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    for (int i = 0; i < 4; ++i)
        corners[i] =
            out.Point({(places[i].x - 0.5f) * mesh.size.x, 0, (places[i].y - 0.5f) * mesh.size.z}, Up, places[i]);
    out.Quad(corners[0], corners[1], corners[2], corners[3]);
}

float Turned(Vector2 a, Vector2 b, Vector2 c) {  // above 0: a, b, c go round against the clock
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

/// Cuts a polygon that runs against the clock into triangles, ear by ear.
std::vector<int> CutPolygon(const std::vector<Vector2>& points) {
    std::vector<int> left, triangles;
    for (size_t i = 0; i < points.size(); ++i)
        left.push_back(static_cast<int>(i));
    auto at = [&](int i) { return points[static_cast<size_t>(i)]; };
    while (left.size() > 2) {
        // Stays 0 when no ear is found, as in an outline that crosses itself. The first corner is
        // then cut regardless, so each round removes one point and the loop ends, with two
        // triangles fewer than there were points.
        size_t ear = 0;
        for (size_t i = 0; i < left.size(); ++i) {
            int a = left[(i + left.size() - 1) % left.size()], b = left[i], c = left[(i + 1) % left.size()];
            if (Turned(at(a), at(b), at(c)) <= 0) continue;
            bool free = true;
            // A point is out of the way when it lies strictly outside one of the three sides. One
            // on the border blocks the ear as well.
            for (int other : left)
                free &= other == a || other == b || other == c || Turned(at(a), at(b), at(other)) < 0 ||
                        Turned(at(b), at(c), at(other)) < 0 || Turned(at(c), at(a), at(other)) < 0;
            if (!free) continue;
            ear = i;
            break;
        }
        triangles.insert(triangles.end(),
                         {left[(ear + left.size() - 1) % left.size()], left[ear], left[(ear + 1) % left.size()]});
        left.erase(left.begin() + static_cast<long>(ear));
    }
    return triangles;
}

/// The outline moved inward by that much, or by less where it is too narrow: no edge may turn round.
std::vector<Vector2> DrawnIn(const std::vector<Vector2>& outline, const std::vector<Vector2>& outward, float& inward) {
    size_t count = outline.size();
    // Tries again with a fifth less, and with 0 once it is tiny. At 0 the outline is returned
    // unmoved, which ends the loop.
    for (;; inward = inward > 0.001f ? inward * 0.8f : 0) {
        std::vector<Vector2> inner;
        for (size_t i = 0; i < count; ++i) {
            Vector2 before = outward[(i + count - 1) % count], after = outward[i];
            float cosine = before.x * after.x + before.y * after.y;
            // Moves the corner so that both edges shift by `inward`. On a straight run the sum of
            // the normals is 2 long and is divided by 2; at a right angle the corner moves 1.41
            // times as far. The 0.4 keeps very pointed corners from shooting off.
            inner.push_back(outline[i] - (before + after) * (inward / std::max(1 + cosine, 0.4f)));
        }
        bool sound = true;
        for (size_t i = 0; i < count; ++i) {
            Vector2 was = outline[(i + 1) % count] - outline[i], is = inner[(i + 1) % count] - inner[i];
            sound &= was.x * is.x + was.y * is.y >= 0;
        }
        if (sound || inward <= 0) return inner;
    }
}

/// The normal of each edge of an outline, away from its inside.
std::vector<Vector2> EdgeNormals(const std::vector<Vector2>& outline) {
    std::vector<Vector2> outward;
    for (size_t i = 0; i < outline.size(); ++i) {
        Vector2 way = outline[(i + 1) % outline.size()] - outline[i];
        outward.push_back(Vector2{way.y, -way.x} / std::max(std::sqrt(Vector2::SqrLength(way)), 0.00001f));
    }
    return outward;
}

/// The normal of each smooth corner; zero where the corner is an edge.
std::vector<Vector2> CornerNormals(const std::vector<Vector2>& outward) {
    std::vector<Vector2> soft;
    for (size_t i = 0; i < outward.size(); ++i) {
        Vector2 sum = outward[(i + outward.size() - 1) % outward.size()] + outward[i];
        float length = std::sqrt(Vector2::SqrLength(sum));  // 2 where the outline runs straight on
        // The sum is 2 times the cosine of half the bend, so 1.81 stands for about 50 degrees.
        soft.push_back(length > 1.81f ? sum / length : Vector2{});
    }
    return soft;
}

void Extrude(Builder& out, const Mesh& mesh) {
    std::vector<Vector2> outline;
    for (Vector2 p : mesh.outline)
        outline.push_back({p.x * mesh.size.x, p.y * mesh.size.z});
    size_t count = outline.size();
    if (count < 3) return;
    float area = 0;
    Vector2 low = outline[0], high = outline[0];
    for (size_t i = 0; i < count; ++i) {
        area += Turned({}, outline[i], outline[(i + 1) % count]);
        low = {std::min(low.x, outline[i].x), std::min(low.y, outline[i].y)};
        high = {std::max(high.x, outline[i].x), std::max(high.y, outline[i].y)};
    }
    // `EdgeNormals` and `CutPolygon` both need the outline against the clock, so this comes before
    // them.
    if (area < 0) std::reverse(outline.begin(), outline.end());
    float half = mesh.size.y / 2;
    float rounding = RoundingOf(mesh, std::min({mesh.size.y, high.x - low.x, high.y - low.y}));
    Vector2 span{std::max(high.x - low.x, 0.0001f), std::max(high.y - low.y, 0.0001f)};
    auto uv = [&](Vector2 p) { return Vector2{(p.x - low.x) / span.x, (p.y - low.y) / span.y}; };

    const std::vector<Vector2> outward = EdgeNormals(outline), soft = CornerNormals(outward);
    // May lower `rounding`; the walls below have to use the new value to meet this face. The lower
    // face keeps the full outline, so just the upper edge is rounded.
    std::vector<Vector2> inner = DrawnIn(outline, outward, rounding);  // the upper face
    std::vector<int> top, bottom;
    for (size_t i = 0; i < count; ++i) {
        top.push_back(out.Point({inner[i].x, half, inner[i].y}, Up, uv(inner[i])));
        bottom.push_back(out.Point({outline[i].x, -half, outline[i].y}, -Up, uv(outline[i])));
    }
    // Cut once for both faces, as a moved point keeps its index. `Triangle` turns the lower ones
    // round by their normals.
    auto cut = CutPolygon(outline);
    for (size_t i = 0; i + 2 < cut.size(); i += 3)
        for (const auto& face : {top, bottom})
            out.Triangle(face[static_cast<size_t>(cut[i])], face[static_cast<size_t>(cut[i + 1])],
                         face[static_cast<size_t>(cut[i + 2])]);
    for (size_t i = 0; i < count; ++i) {
        size_t next = (i + 1) % count;
        int foot[2], head[2];
        for (int end = 0; end < 2; ++end) {
            size_t at = end ? next : i;
            // Walls have points of their own for each edge, so a sharp corner can show two
            // normals. At a smooth corner both neighbours get the same one and the edge
            // disappears.
            Vector2 facing = soft[at] == Vector2{} ? outward[i] : soft[at];
            Vector3 normal{facing.x, 0, facing.y};
            Vector2 p = outline[at];
            foot[end] = out.Point({p.x, -half, p.y}, normal, {static_cast<float>(end), 0});
            head[end] = out.Point({p.x, half - rounding, p.y}, normal, {static_cast<float>(end), 1});
        }
        out.Quad(foot[0], head[0], head[1], foot[1]);
        if (rounding > 0) out.Quad(head[0], top[i], top[next], head[1]);
    }
}

// A Catmull-Rom spline; the whole part of `at` picks the piece. It needs two points or more.
// Beyond the ends a neighbour is made by mirroring, and `at` may go slightly past them, as `Tube`
// does to find the direction.
Vector3 OnCurve(const std::vector<Vector3>& path, float at) {  // a smooth way through all points
    auto last = static_cast<int>(path.size()) - 1;
    int from = std::min(static_cast<int>(at), last - 1);
    float t = at - static_cast<float>(from);
    auto point = [&](int i) {
        if (i < 0) return path[0] * 2 - path[1];
        if (i > last) return path[static_cast<size_t>(last)] * 2 - path[static_cast<size_t>(last) - 1];
        return path[static_cast<size_t>(i)];
    };
    Vector3 a = point(from - 1), b = point(from), c = point(from + 1), d = point(from + 2);
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) * 0.5f;
}

void Tube(Builder& out, const Mesh& mesh) {
    if (mesh.path.size() < 2) return;
    int sides = mesh.sides >= 3 ? mesh.sides : mesh.size.x < 0.15f ? 6 : 8;
    // One straight piece needs no rings between its ends, a bent path gets three steps for each
    // piece: 4 points make 9 steps and 10 rings.
    int pieces = static_cast<int>(mesh.path.size()) - 1, steps = pieces * (pieces == 1 ? 1 : 3);
    Vector3 across;
    std::vector<int> before;
    for (int step = 0; step <= steps; ++step) {
        float share = static_cast<float>(step) / static_cast<float>(steps), at = share * static_cast<float>(pieces);
        Vector3 center = OnCurve(mesh.path, at);
        Vector3 way = (OnCurve(mesh.path, at + 0.05f) - OnCurve(mesh.path, at - 0.05f)).Normalized();
        // A level start for the width. Along a nearly upright path the cross product with `Up`
        // would shrink toward zero, so x is taken instead.
        if (step == 0) across = std::abs(way.y) > 0.9f ? Right : Cross(Up, way);
        // Carries the last ring's direction on, less what lies along the new way. Choosing it
        // afresh at each ring could twist the tube.
        across = (across - way * Dot(across, way)).Normalized();  // turns no more than it must
        Vector3 up = Cross(way, across);
        float thick = Lerp(1.0f, mesh.tip, share), wide = mesh.size.x / 2 * thick, high = mesh.size.y / 2 * thick;
        std::vector<int> ring;
        for (int side = 0; side <= sides; ++side) {
            float around = static_cast<float>(side) / static_cast<float>(sides), angle = around * 2 * Pi;
            // An ellipse's normal weighs each axis by the other's size: a wide, thin ribbon looks
            // mostly up and down.
            Vector3 normal = across * (Cos(angle) * mesh.size.y) + up * (Sin(angle) * mesh.size.x);
            ring.push_back(
                out.Point(center + across * (Cos(angle) * wide) + up * (Sin(angle) * high), normal, {around, share}));
        }
        for (size_t side = 1; side < ring.size() && step; ++side)
            out.Quad(before[side - 1], ring[side - 1], ring[side], before[side]);
        // A tip of 0 runs out to a point and needs no lid. Lids copy the ring's points, as their
        // normals look along the path.
        if (step == 0 || (step == steps && mesh.tip > 0)) {  // the ends are closed
            Vector3 end = step ? way : -way;
            int middle = out.Point(center, end, {0.5f, share});
            std::vector<int> rim;
            for (int corner : ring)
                rim.push_back(out.Point(out.data->points[static_cast<size_t>(corner)], end, {0.5f, share}));
            for (size_t side = 1; side < rim.size(); ++side)
                out.Triangle(middle, rim[side - 1], rim[side]);
        }
        before = ring;
    }
}

/// The lower end, or the beginning of a tube, in a colour of its own.
void Paint(MeshData& data, const Mesh& mesh) {
    Bounds box = data.GetBounds();
    for (size_t i = 0; i < data.points.size(); ++i) {
        float height = (data.points[i].y - box.Min().y) / std::max(box.extents.y * 2, 0.0001f);
        // The share is 0 at the foot's colour and 1 at the mesh's own. For a tube it is the v that
        // `Tube` stored, the way along the path, so bends do not matter.
        data.colors.push_back(Lerp(mesh.foot, mesh.color, mesh.shape == "tube" ? data.uv[i].y : height));
    }
}

struct ShapeKind {
    std::string_view name;
    void (*build)(Builder& out, const Mesh& mesh);
    bool closed;
};
constexpr ShapeKind Kinds[] = {
    {"box", Box, true},
    {"ball", Ball, true},
    {"capsule", Capsule, true},
    {"cylinder", [](Builder& out, const Mesh& mesh) { Cylinder(out, mesh, 1); }, true},
    {"cone", [](Builder& out, const Mesh& mesh) { Cylinder(out, mesh, 0); }, true},
    {"disc", [](Builder& out, const Mesh& mesh) { Flat(out, mesh, 0); }, false},
    {"ring", [](Builder& out, const Mesh& mesh) { Flat(out, mesh, 1 - Clamp(mesh.band, 0.0f, 1.0f)); }, false},
    {"plane", Plane, false},
    {"extrude", Extrude, true},
    {"lathe", Lathe, false},
    {"tube", Tube, true},
};

Single<std::unordered_map<std::string, std::weak_ptr<MeshData>>> shapes;

// A value that a shape's function reads has to be in this key, or unlike meshes would share data.
// The colours count just with a visible foot, when they are put into the vertices; otherwise
// meshes of different colours share one shape.
std::string KeyOf(const Mesh& mesh) {
    std::string key = mesh.shape;
    auto add = [&key](auto value) { key.append(reinterpret_cast<const char*>(&value), sizeof value); };
    key += '\0';
    for (float value : {mesh.size.x, mesh.size.y, mesh.size.z, mesh.bevel, mesh.arc, mesh.band})
        add(value);
    add(mesh.sides);
    for (Vector2 p : mesh.outline) {
        add(p.x);
        add(p.y);
    }
    for (Vector3 p : mesh.path)
        for (float value : {p.x, p.y, p.z})
            add(value);
    if (mesh.shape == "tube") add(mesh.tip);
    if (mesh.foot.a > 0) {
        add(ToRgba(mesh.foot));
        add(ToRgba(mesh.color));
    }
    return key;
}

}  // namespace

std::shared_ptr<MeshData> ShapeData(const Mesh& mesh) {
    if (mesh.shape == "none") return nullptr;
    auto kind =
        std::find_if(std::begin(Kinds), std::end(Kinds), [&](const ShapeKind& k) { return k.name == mesh.shape; });
    if (kind == std::end(Kinds)) {
        Log::Error("\"{0}\" is no shape of a mesh", mesh.shape);
        return nullptr;
    }
    auto& known = (*shapes)[KeyOf(mesh)];
    // The map holds the data weakly: it goes with its last user, and the next request fills the
    // entry again. Since equal meshes share it, moving its points changes them all.
    if (auto data = known.lock()) return data;
    Builder builder;
    builder.data->name = mesh.shape;
    // Set before the shape's function runs, because `Lathe` puts its own answer there.
    builder.data->closed = kind->closed;
    kind->build(builder, mesh);
    if (mesh.foot.a > 0) Paint(*builder.data, mesh);
    known = builder.data;
    return builder.data;
}

}  // namespace engine
