/*
 * Joins the plain meshes below an object into one mesh and hands it to the drawing list with a
 * matrix for each bone. Loaded calls Build while there is no data; Build picks the pieces, gives
 * them one material and looks the joined mesh up in joinedMeshes by its key, or has Join make it.
 * Collect adds the mesh and its bones to a WorldList if the bounds are seen, while Bake applies
 * the same matrices to a copy of the points. Scenery has its points moved once, when joined, and
 * needs a single bone.
 */
#include "engine/draw/Skin.h"

#include <algorithm>
#include <string>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/WorldList.h"
#include "engine/scene/App.h"

namespace engine {
namespace {

Single<std::unordered_map<std::string, std::weak_ptr<MeshData>>> joinedMeshes;  // shared by models of equal parts

constexpr size_t MostBones = 256;

void Append(MeshData& to, const MeshData& part, const Matrix& place, Color color, uint8_t bone, bool turned) {
    int first = static_cast<int>(to.points.size());
    for (size_t i = 0; i < part.points.size(); ++i) {
        to.points.push_back(place.Point(part.points[i]));
        to.normals.push_back(place.Direction(i < part.normals.size() ? part.normals[i] : Up).Normalized());
        to.uv.push_back(i < part.uv.size() ? part.uv[i] : Vector2{});
        to.colors.push_back(i < part.colors.size() ? part.colors[i] * color : color);
        to.bones.push_back(bone);
    }
    // Corners count from the part's own first point: with 4 points already there, the triangle 0 1
    // 2 becomes 4 5 6. A mirrored part gets 4 6 5, since mirroring reverses the way the corners
    // run round the face.
    for (size_t i = 0; i + 2 < part.triangles.size(); i += 3) {
        int a = part.triangles[i], b = part.triangles[i + 1], c = part.triangles[i + 2];
        if (turned) std::swap(b, c);
        for (const int corner : {a, b, c})
            to.triangles.push_back(first + corner);
    }
}

}  // namespace

void DropUnusedSkins() {
    std::erase_if(*joinedMeshes, [](const auto& entry) { return entry.second.expired(); });
}

void Skin::Loaded() {
    if (!data) Build();
}

/// What has a picture or a look of its own stays by itself. A model inside a model joins its own parts; scenery inside
/// scenery becomes one piece.
static bool Joins(const Mesh& mesh, const Skin& skin) {
    const Skin* nearest = mesh.object->GetAbove<Skin>();
    if (nearest != &skin && !(nearest->still && skin.still)) return false;
    const Material* material = mesh.materials.empty() ? nullptr : mesh.materials[0].get();
    bool plain = mesh.texture.empty() && (mesh.look.empty() || mesh.look == "Diffuse");
    return mesh.data && plain && !(material && material->texture);
}

static Color PaintOf(const Mesh& mesh) {  // with a colour for its foot, both are in its points
    return mesh.foot.a > 0 ? Color() : mesh.color;
}

namespace {

struct Piece {
    Mesh* mesh;
    Matrix place;  // in the skin's space
    bool turned;
};

/// Everything that the joined mesh is made of.
std::string KeyOf(const std::vector<Piece>& pieces, bool still) {
    std::string key(1, still ? 's' : 'm');
    auto add = [&key](auto value) { key.append(reinterpret_cast<const char*>(&value), sizeof value); };
    for (const Piece& piece : pieces) {
        add(piece.mesh->data->identity.value);
        add(piece.mesh->data->version);
        add(ToRgba(PaintOf(*piece.mesh)));
        add(piece.turned);
        // Scenery's points are moved by these matrices, so they belong to the key. A moving
        // model's points stay in their meshes' own space, so models of equal parts can share one
        // mesh in different poses.
        if (still) add(piece.place);
    }
    return key;
}

std::shared_ptr<MeshData> Join(const std::vector<Piece>& pieces, bool still) {
    auto data = std::make_shared<MeshData>();
    data->closed = true;
    size_t points = 0, corners = 0;
    for (const Piece& piece : pieces) {
        points += piece.mesh->data->points.size();
        corners += piece.mesh->data->triangles.size();
    }
    data->points.reserve(points);
    data->normals.reserve(points);
    data->uv.reserve(points);
    data->colors.reserve(points);
    data->bones.reserve(points);
    data->triangles.reserve(corners);
    uint8_t bone = 0;
    for (const Piece& piece : pieces) {
        Append(*data, *piece.mesh->data, still ? piece.place : Matrix(), PaintOf(*piece.mesh), bone, piece.turned);
        data->closed &= piece.mesh->data->closed;
        if (!still) ++bone;
    }
    return data;
}

}  // namespace

void Skin::Build() {
    if (App::Unseen()) return;
    std::vector<Piece> pieces;
    Matrix toSkin = object->ToWorld().Inverse();
    for (Mesh* mesh : object->GetAllBelow<Mesh>()) {
        mesh->Loaded();  // which may still be to come
        if ((mesh->joined && mesh->joined != this) || !Joins(*mesh, *this)) continue;
        // Append keeps the bone in a uint8_t, so 0 to 255 is all that fits. Scenery has one bone
        // and no such limit.
        if (!still && pieces.size() == MostBones) {
            Log::Error("Model {0} has more than {1} parts", object->name, MostBones);
            break;
        }
        Matrix place = toSkin * mesh->object->ToWorld();
        pieces.push_back({mesh, place, IsMirrored(place)});
    }
    bones.clear();
    bindings.clear();
    parts.clear();
    data = nullptr;
    if (pieces.empty()) return;
    Material* material = FirstMaterial();
    if (material->look == "Diffuse") material->SetLook(look);
    for (const Piece& piece : pieces) {
        piece.mesh->joined = this;
        piece.mesh->materials = {materials[0]};
        if (still) continue;
        bones.emplace_back(piece.mesh->object);
        parts.emplace_back(piece.mesh);
    }
    if (still) bones.emplace_back(object);
    bindings.resize(bones.size());

    auto& known = (*joinedMeshes)[KeyOf(pieces, still)];
    // This gives null both for a new key and for an entry whose mesh has expired; either way it is
    // joined afresh.
    data = known.lock();
    if (!data) {
        known = data = Join(pieces, still);
        data->name = object->name;
    }
    if (still) stillBounds = data->GetBounds();
    reach = 0;
    for (const Piece& piece : pieces) {
        Bounds place = Moved(piece.mesh->data->GetBounds(), piece.place);
        // The centre's distance plus the length of the extents covers the whole box: 2 and 0.5
        // give 2.5. That holds however the object is turned.
        reach = std::max(reach, place.center.Length() + place.extents.Length());
    }
}

/// A part that is gone or hidden shrinks to nothing.
Matrix Skin::BoneMatrix(size_t bone) const {
    const Object* place = bones[bone];
    bool shows = place && place->Shown() && (bone >= parts.size() || (parts[bone] && parts[bone]->Enabled()));
    // A scale of zero puts all points of the part in one spot. The bone can't be left out, as the
    // bone numbers in the mesh count on its slot.
    if (!shows) return Matrix::Of(object->Position(), {}, Zero);
    return bone < bindings.size() ? place->ToWorld() * bindings[bone] : place->ToWorld();
}

Bounds Skin::WorldBounds() const {
    const Matrix& m = object->ToWorld();
    if (still && data) return Moved(stillBounds, m);
    // The largest of the three scales counts: a reach of 2 at scale 1.5 gives 2 * 1.5 * 1.2 = 3.6
    // to each side. Without a reach, 3 stands in for it.
    float scale = std::max({m.Direction(Right).Length(), m.Direction(Up).Length(), m.Direction(Forward).Length()});
    float size = (reach > 0 ? reach : 3) * scale * 1.2f;  // a stretched arm may leave the pose that it was built in
    return {object->Position(), One * size};
}

void Skin::Collect(WorldList& into) {
    if (!data || bones.empty()) return;
    Bounds place = WorldBounds();
    if (!into.Sees(place)) return;
    // Only this first index goes to AddMesh, so the other bones must follow directly and in order.
    int first = into.AddMatrix(BoneMatrix(0));
    for (size_t bone = 1; bone < bones.size(); ++bone)
        into.AddMatrix(BoneMatrix(bone));
    into.AddMesh(*data, materials, first, place, IsMirrored(object->ToWorld()));
}

std::shared_ptr<MeshData> Skin::Bake() const {
    if (!data) return std::make_shared<MeshData>();
    auto still = std::make_shared<MeshData>(*data);
    still->bones.clear();
    // Only the object's own scale is undone here; a scale from its parents stays in the baked
    // points.
    Matrix back = Matrix::Of(object->Position(), object->Rotation(), object->LocalScale()).Inverse();
    std::vector<Matrix> pose;
    for (size_t bone = 0; bone < bones.size(); ++bone)
        pose.push_back(back * BoneMatrix(bone));
    for (size_t i = 0; i < still->points.size(); ++i) {
        // The copy has lost its bone numbers, so they come from the joined data. A point without
        // one follows bone 0; one whose bone has no matrix stays as it is.
        size_t bone = i < data->bones.size() ? data->bones[i] : 0;
        if (bone >= pose.size()) continue;
        still->points[i] = pose[bone].Point(still->points[i]);
        if (i < still->normals.size()) still->normals[i] = pose[bone].Direction(still->normals[i]).Normalized();
    }
    return still;
}

}  // namespace engine
