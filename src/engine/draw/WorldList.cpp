/*
 * Gathers what one camera draws in a frame and turns it into an ordered list of steps with their
 * numbers. Begin empties the list and works out the view, against which Sees tests boxes. Then
 * matrices, meshes, quads and bands are added: solid meshes go straight into groups of equals,
 * clear things wait in a list of their own. Finish, called once after all adding, writes the solid
 * groups first and then the clear things in sorted order, joining equal neighbours into one step.
 */
#include "engine/draw/WorldList.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/draw/Camera.h"

namespace engine {

// Looks --------------------------------------------------------------------------------------------------------------

static Look ReadLook(const std::string& name) {
    static const std::pair<std::string_view, Look> known[] = {
        {"Diffuse", {Look::Solid, Look::Lit, false}},
        {"Transparent/Diffuse", {Look::Alpha, Look::Lit, false}},
        {"Outlined/Silhouetted Diffuse", {Look::Solid, Look::Lit, true}},
        {"Custom/HalfLambertDiffuse", {Look::Solid, Look::SoftLit, true}},
        {"Custom/ChiwooRim", {Look::Solid, Look::Rim, true}},
        {"Custom/Stone", {Look::Solid, Look::Stone, true}},
        {"Unlit", {Look::Solid, Look::Plain, false}},
        {"Shroud", {Look::Alpha, Look::Shroud, false}},
    };
    for (const auto& [each, look] : known)
        if (each == name) return look;
    // The order of these tests decides when several words occur: a name with both "Additive" and
    // "Alpha" is additive.
    auto has = [&name](std::string_view part) { return name.find(part) != name.npos; };
    if (has("Additive")) return {Look::Additive, Look::Plain, false};
    if (has("Alpha")) return {Look::Alpha, Look::Plain, false};
    if (has("Transparent")) return {Look::Alpha, has("Diffuse") ? Look::Lit : Look::Plain, false};
    Log::Warning("There is no look \"{0}\"; drawn as \"Diffuse\"", name);
    return {};
}

// Each name is read once and then remembered. The reference stays good when more names come in,
// because an unordered_map doesn't move its entries as it grows.
const Look& Look::Named(const std::string& name) {
    static Single<std::unordered_map<std::string, Look>> looks;
    auto& known = *looks;
    auto found = known.find(name);
    return found != known.end() ? found->second : known.emplace(name, ReadLook(name)).first->second;
}

// Seeing -------------------------------------------------------------------------------------------------------------

Bounds Moved(const Bounds& box, const Matrix& matrix) {
    // Each new half size adds up what the three old ones contribute along that axis, signs
    // dropped. Extents (2, 1, 1) after a quarter turn about z become (1, 2, 1).
    const float* m = matrix.m;
    Vector3 e = box.extents;
    return {matrix.Point(box.center),
            {std::abs(m[0]) * e.x + std::abs(m[4]) * e.y + std::abs(m[8]) * e.z,
             std::abs(m[1]) * e.x + std::abs(m[5]) * e.y + std::abs(m[9]) * e.z,
             std::abs(m[2]) * e.x + std::abs(m[6]) * e.y + std::abs(m[10]) * e.z}};
}

// The triple product of the moved axes changes its sign with each flipped axis: a scale of (-1, 1,
// 1) mirrors, (-1, -1, 1) doesn't.
bool IsMirrored(const Matrix& matrix) {
    return Dot(matrix.Direction(Right), Cross(matrix.Direction(Up), matrix.Direction(Forward))) < 0;
}

void WorldList::Begin(const Camera& camera, float aspect) {
    records.clear();
    steps.clear();
    corners.clear();
    quads.clear();
    clears.clear();
    shroud = {};
    // Only the parts are emptied; the groups stay, so that their memory serves the next frame.
    // This must come before `usedGroups` is reset, which says how many there are to empty.
    for (size_t i = 0; i < usedGroups; ++i)
        groups[i].parts.clear();
    usedGroups = 0;
    std::fill(groupTable.begin(), groupTable.end(), 0);

    Matrix projection = camera.Projection(aspect);
    toScreen = projection * camera.ViewMatrix();
    Quaternion turn = camera.object->Rotation();
    eye = camera.object->Position();
    right = turn * Right;
    up = turn * Up;
    forward = turn * Forward;
    inPerspective = camera.ortho <= 0;
    // At a viewing angle of 90 degrees m[5] is 1 and the view is 2 units high at distance 1.
    pixel = 2 / projection.m[5];
    // A point is inside when it is not beyond any of the four sides.
    for (int i = 0; i < 4; ++i) {
        Vector3 axis = (i < 2 ? right : up) * (i % 2 ? -1.0f : 1.0f);
        float scale = projection.m[i < 2 ? 0 : 5];
        // In perspective the four sides meet in the eye, so the offset is just the eye's own.
        // Otherwise they are parallel in pairs, each 1 / scale away from the eye.
        sides[i] = inPerspective ? (axis * scale + forward).Normalized() : axis;
        sideOffsets[i] = Dot(sides[i], eye) - (inPerspective ? 0 : 1 / scale);
    }
}

bool WorldList::Sees(const Bounds& bounds) const {
    Vector3 e = bounds.extents;
    for (int i = 0; i < 4; ++i) {
        // How far the box stretches along the side's normal. With normal (1, 0, 0) and offset -5,
        // a box centred at x = -6 is seen with reach 2 (-4) but not with reach 0.5 (-5.5). A box
        // beyond no single side counts as seen, even if it misses the view near a corner.
        float reach = std::abs(sides[i].x) * e.x + std::abs(sides[i].y) * e.y + std::abs(sides[i].z) * e.z;
        if (Dot(sides[i], bounds.center) + reach < sideOffsets[i]) return false;
    }
    return true;
}

// Collecting ---------------------------------------------------------------------------------------------------------

int WorldList::AddMatrix(const Matrix& matrix) {
    const float* m = matrix.m;
    size_t at = records.size();
    // Matrices lie column by column, the records want rows; the fourth row is left out. The number
    // is right only while `records` holds nothing but matrices, so all of them must come before
    // Finish. The third one starts at 24 and gets number 2.
    records.resize(at + 12);
    float* rows = &records[at];
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 4; ++column)
            rows[row * 4 + column] = m[column * 4 + row];
    return static_cast<int>(at / 12);
}

static const Material& FirstOf(const std::vector<std::shared_ptr<Material>>& materials) {
    static const Material none;
    for (const auto& material : materials)
        if (material) return *material;
    return none;
}

static bool LiesFlat(const Bounds& place) {
    // Extents of (4, 0.4, 5) are flat, as 3.2 < 4; with a height of 0.5 they no longer are.
    return place.extents.y * 8 < std::min(place.extents.x, place.extents.z);
}

/// Clear things that lie flat are seen from above: the low ones come before all others, the high ones after them.
static int LayerOf(bool flat, float height) {
    return !flat ? 0 : height < 0.5f ? -1 : 1;
}

void WorldList::AddMesh(const MeshData& mesh, const std::vector<std::shared_ptr<Material>>& materials, int matrix,
                        const Bounds& place, bool mirrored) {
    const Material& material = FirstOf(materials);
    const Look& look = Look::Named(material.look);
    if (look.shade == Look::Shroud) {
        // A shroud isn't drawn as a mesh; its picture and its place on the ground are kept for the
        // whole view. If several come, the last with a real area counts.
        Vector3 corner = place.Min(), size = place.extents * 2;
        if (size.x > 0 && size.z > 0) shroud = {material.texture.get(), {corner.x, corner.z}, {size.x, size.z}};
        return;
    }
    Color color = material.GetColor("_Color");
    if (look.shade == Look::Plain) color = color * material.GetColor("_TintColor");
    // Alpha 0 hides clear things, additive ones included, but not solid ones.
    if (look.blend != Look::Solid && color.a <= 0) return;
    Color edge{0, 0, 0, 1};
    float outline = 0;
    if (look.outline) {
        edge = material.GetColor("_OutlineColor");
        outline = material.GetNumber("_Outline") / 0.00075f;
    }
    Vector2 scale = material.textureScale, shift = material.textureShift;
    Part part{{static_cast<float>(matrix), outline, 0, 0, color.r, color.g, color.b, color.a, edge.r, edge.g, edge.b,
               edge.a, scale.x, scale.y, shift.x, shift.y}};
    // The step holds bare pointers, so mesh and texture must live until the list has been used. An
    // "_Outline" of 0.0015 gives 2 and counts as wide, 0.00075 gives 1 and doesn't.
    Step step{&mesh, material.texture.get(), look, mirrored, outline > 1.5f, 0, 0};
    if (look.blend == Look::Solid) {
        GroupOf(step).parts.push_back(part);
        return;
    }
    int layer = LayerOf(LiesFlat(place), place.center.y);
    // Larger distances are drawn first. In the flat layers the negated height takes that role:
    // heights 1 and 3 become -1 and -3, so the lower one comes first. Other things count by depth
    // along the view, not by their straight distance to the eye.
    clears.push_back({step, part, layer, layer ? -place.center.y : Dot(place.center - eye, forward)});
}

static bool Same(const WorldList::Step& a, const WorldList::Step& b) {
    return a.mesh == b.mesh && a.texture == b.texture && a.look.blend == b.look.blend && a.look.shade == b.look.shade &&
           a.look.outline == b.look.outline && a.mirrored == b.mirrored && a.wideOutline == b.wideOutline;
}

// Finds the group of equal steps or starts one. Use the reference before the next call, since a
// new group may move the others.
WorldList::Group& WorldList::GroupOf(const Step& step) {
    // Keeps the table under half full, so the searches below always meet a free slot and end. 256
    // slots do for 96 groups; with 97 the table doubles and all are entered anew.
    if (groupTable.size() < usedGroups * 2 + 64) {
        groupTable.assign(std::max<size_t>(256, groupTable.size() * 2), 0);
        for (size_t i = 0; i < usedGroups; ++i) {
            size_t at = reinterpret_cast<uintptr_t>(groups[i].step.mesh) / 64 % groupTable.size();
            while (groupTable[at])
                at = (at + 1) % groupTable.size();
            groupTable[at] = static_cast<uint32_t>(i) + 1;
        }
    }
    // Only the mesh decides where the search begins; groups with the same mesh but another look or
    // picture follow in later slots.
    size_t at = reinterpret_cast<uintptr_t>(step.mesh) / 64 % groupTable.size();
    for (; groupTable[at]; at = (at + 1) % groupTable.size())
        if (Group& group = groups[groupTable[at] - 1]; Same(group.step, step)) return group;
    groupTable[at] = static_cast<uint32_t>(++usedGroups);
    if (groups.size() < usedGroups) groups.emplace_back();
    groups[usedGroups - 1].step = step;
    return groups[usedGroups - 1];
}

void WorldList::BeginQuads(const std::vector<std::shared_ptr<Material>>& materials, Vector3 center, bool flat) {
    const Material& material = FirstOf(materials);
    Look look = Look::Named(material.look);
    // Quads are sorted among the clear things, so a solid look is turned into a blended one.
    if (look.blend == Look::Solid) look.blend = Look::Alpha;
    look.shade = Look::Plain;
    look.outline = false;
    int layer = LayerOf(flat, center.y);
    Step step{nullptr, material.texture.get(), look, false, false, static_cast<int>(corners.size() / 4), 0};
    clears.push_back({step, {}, layer, layer ? -center.y : Dot(center - eye, forward)});
}

void WorldList::AddQuad(const Corner& a, const Corner& b, const Corner& c, const Corner& d) {
    corners.insert(corners.end(), {a, b, c, d});
    // Counts for the latest clear thing, so BeginQuads must come first and no clear mesh may be
    // added in between.
    ++clears.back().step.count;
}

void WorldList::AddBand(const std::vector<BandPoint>& points) {
    Corner left, right;
    for (size_t i = 0; i < points.size(); ++i) {
        const BandPoint& point = points[i];
        // The direction at a point runs from its predecessor to its successor; the ends use
        // themselves for the missing one. Neighbouring quads share their corners, so n points give
        // n - 1 quads without gaps, and a single point gives none.
        Vector3 way = points[std::min(i + 1, points.size() - 1)].position - points[i ? i - 1 : 0].position;
        Vector3 look = inPerspective ? point.position - eye : forward;
        Vector3 side = Cross(way, look).Normalized() * (point.width / 2);
        Corner nextLeft{point.position - side, {point.share, 0}, point.color};
        Corner nextRight{point.position + side, {point.share, 1}, point.color};
        if (i) AddQuad(left, right, nextRight, nextLeft);
        left = nextLeft;
        right = nextRight;
    }
}

// Ordering -----------------------------------------------------------------------------------------------------------

void WorldList::Finish() {
    // Fixed before the first part is appended: three matrices take 36 numbers, so the parts begin
    // at 9.
    firstPart = static_cast<int>(records.size() / 4);
    int parts = 0;
    auto add = [&](const Part& part) {
        records.insert(records.end(), std::begin(part.numbers), std::end(part.numbers));
        ++parts;
    };
    for (size_t i = 0; i < usedGroups; ++i) {
        Step& step = groups[i].step;
        step.first = parts;
        step.count = static_cast<int>(groups[i].parts.size());
        for (const Part& part : groups[i].parts)
            add(part);
        steps.push_back(step);
    }
    clearOrder.resize(clears.size());
    for (size_t i = 0; i < clears.size(); ++i)
        clearOrder[i] = static_cast<uint32_t>(i);
    // Sorts numbers instead of the bulky entries. Equal distances keep the order in which they
    // were added.
    std::stable_sort(clearOrder.begin(), clearOrder.end(), [this](uint32_t a, uint32_t b) {
        if (clears[a].layer != clears[b].layer) return clears[a].layer < clears[b].layer;
        return clears[a].distance > clears[b].distance;
    });
    for (uint32_t each : clearOrder) {
        const Clear& clear = clears[each];
        // Only direct neighbours join, or the order from back to front would break: A, A, B, A
        // gives three steps. Solid steps never match here, as their blend differs.
        bool joins = !steps.empty() && Same(steps.back(), clear.step);
        if (!clear.step.mesh && !clear.step.count) continue;
        if (!joins) {
            steps.push_back(clear.step);
            steps.back().first = clear.step.mesh ? parts : static_cast<int>(quads.size());
            steps.back().count = 0;
        }
        steps.back().count += clear.step.mesh ? 1 : clear.step.count;
        if (clear.step.mesh) add(clear.part);
        for (int i = 0; i < (clear.step.mesh ? 0 : clear.step.count); ++i)
            quads.push_back(static_cast<uint32_t>(clear.step.first + i) * 4);
    }
}

}  // namespace engine
