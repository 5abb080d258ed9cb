#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Renderer.h"

namespace engine {

class Mesh;
class MeshData;

/// Joins the meshes below it into one mesh whose parts are firm on their bones, the meshes' objects. Sits on a model's
/// root. The parts then share its material: a change to one of them shows on the whole model; their colours stay. Parts
/// with a texture or a look of their own are drawn by themselves and follow their bones all the same.
class Skin : public Renderer {
public:
    void Loaded() override;
    void Build();  // joins what hangs below now
    /// The present pose as a still mesh, for an object with the place, the turn and the own scale of this one.
    std::shared_ptr<MeshData> Bake() const;

    std::string look = "Outlined/Silhouetted Diffuse";
    bool still = false;  // scenery: its parts never move against each other, so there may be any number of them
    std::shared_ptr<MeshData> data;
    std::vector<Ref<Object>> bones;  // some may be missing
    std::vector<Matrix> bindings;    // from the mesh to each bone's space
    Bounds WorldBounds() const override;
    void Collect(WorldList& into) override;

private:
    Matrix BoneMatrix(size_t bone) const;
    std::vector<Ref<Mesh>> parts;  // of each bone: hidden or disabled ones don't show
    float reach = 0;               // of the furthest point from this object, as a share of its scale
    Bounds stillBounds;            // of scenery, in its own space
};
void DropUnusedSkins();  // the joined meshes of models that are gone

}  // namespace engine
