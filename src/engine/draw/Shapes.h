#pragma once

#include <memory>

#include "engine/draw/Mesh.h"

namespace engine {

/// The points of a mesh's shape. Meshes with equal values get the same data; null for "none".
std::shared_ptr<MeshData> ShapeData(const Mesh& mesh);

}  // namespace engine
