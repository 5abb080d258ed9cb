/*
 * Gives a mesh its vertices and material and adds it to a camera's world list. The data comes from
 * `ShapeData`, unless the shape is "none" and code has set it. A mesh joined to a skin keeps its
 * data but is not collected itself.
 */
#include "engine/draw/Mesh.h"

#include <algorithm>

#include "engine/draw/Shapes.h"
#include "engine/draw/WorldList.h"

namespace engine {

void MeshData::ComputeNormals() {
    normals.assign(points.size(), Zero);
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
        size_t a = static_cast<size_t>(triangles[i]), b = static_cast<size_t>(triangles[i + 1]),
               c = static_cast<size_t>(triangles[i + 2]);
        if (std::max({a, b, c}) >= points.size()) continue;
        // Adding these unscaled lets large triangles weigh more in the normal of a shared point.
        Vector3 across = Cross(points[b] - points[a], points[c] - points[a]);  // as long as the triangle is large
        for (size_t corner : {a, b, c})
            normals[corner] += across;
    }
    for (Vector3& normal : normals) {
        float length = normal.Length();  // of tiny triangles too
        normal = length > 0 ? normal / length : Up;
    }
}

Bounds MeshData::GetBounds() const {
    if (points.empty()) return {};
    Vector3 low = points[0], high = points[0];
    for (Vector3 p : points) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
    }
    return {(low + high) * 0.5f, (high - low) * 0.5f};
}

void Mesh::Loaded() {
    if (data) return;  // a skin above has asked for it already
    if (shape != "none") data = ShapeData(*this);
    if (materials.empty()) Paint();  // a copy has them
}

void Mesh::Build() {
    if (shape != "none") data = ShapeData(*this);
    if (!joined) Paint();  // else its colour is part of the skin
}

void Mesh::Paint() {
    Material* material = FirstMaterial();
    // A visible foot means that the colour is in the vertices already; setting it here too would
    // tint twice.
    if (color != Color{} && foot.a <= 0) material->colors["_Color"] = color;
    if (!look.empty()) material->SetLook(look);
    if (!texture.empty()) material->texture = Texture::Load(texture);
}

Bounds Mesh::WorldBounds() const {
    if (!data) return {object->Position(), {}};
    const Matrix& toWorld = object->ToWorld();
    // The kept bounds hold until the data's pointer or this sum differs. Code that moves points
    // has to call `Changed`, or the old bounds decide whether the mesh is seen.
    unsigned version = object->TransformVersion() + data->version;
    if (boundsOf == data.get() && boundsVersion == version) return bounds;
    boundsOf = data.get();
    boundsVersion = version;
    return bounds = Moved(data->GetBounds(), toWorld);
}

void Mesh::Collect(WorldList& into) {
    if (!data || joined) return;
    Bounds place = WorldBounds();
    if (!into.Sees(place)) return;
    into.AddMesh(*data, materials, into.AddMatrix(object->ToWorld()), place, IsMirrored(object->ToWorld()));
}

}  // namespace engine
