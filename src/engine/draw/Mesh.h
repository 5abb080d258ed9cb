#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"

namespace engine {

class Skin;

/// Vertices and triangles. Coordinates may change every frame: change them, then call `Changed`.
class MeshData {
public:
    std::string name;
    std::vector<Vector3> points, normals;
    std::vector<Vector2> uv;
    std::vector<Color> colors;
    std::vector<int> triangles;
    std::vector<uint8_t> bones;  // of skinned meshes: the bone of each point
    void ComputeNormals();
    void Changed() { ++version; }
    Bounds GetBounds() const;
    bool closed = false;  // a solid whose inner side is never seen
    unsigned version = 0;
    const Identity identity;
};

/// A simple solid, an outline pulled to a height, a profile turned about y, or points set by code.
///
///     box, ball, capsule, cylinder, cone   fill `size` around the object's place
///     disc, ring                           lie flat with radius 1 times `size`; `arc` makes a fan, open to +z
///     plane                                lies flat, `size` x and z
///     extrude                              `outline` x and z, pulled to the height `size.y` around the place
///     lathe                                `outline`: distance from the axis, height
///     tube                                 bends along `path`, `size` x wide and y thick: horns, tails, ribbons, bows
class Mesh : public Renderer {
public:
    void Loaded() override;
    void Build();  // after the shape's values were changed by code

    std::string shape = "box";  // box ball capsule cylinder cone ring disc plane extrude lathe tube none
    Vector3 size = One;
    Color color;                     // taken into the first material when built
    std::string texture, look;       // likewise
    std::vector<Vector2> outline;    // of "extrude" and "lathe"
    float bevel = 0.12f;             // share of the smallest side that is rounded off
    int sides = 0;                   // around the axis; 0: as many as look round
    float arc = 360;                 // degrees of a disc or ring
    float band = 0.08f;              // width of a ring, share of its radius
    std::vector<Vector3> path;       // of "tube"
    float tip = 1;                   // thickness at the tube's end, share of that at its start
    Color foot{0, 0, 0, 0};          // colour of the lower end, or of a tube's start; clear: the same all over
    std::shared_ptr<MeshData> data;  // equal shapes share it
    Bounds WorldBounds() const override;
    void Collect(WorldList& into) override;

private:
    friend class Skin;
    void Paint();      // puts colour, texture and look into the first material
    Ref<Skin> joined;  // draws it in its place
    mutable Bounds bounds;
    mutable unsigned boundsVersion = 0;
    mutable const MeshData* boundsOf = nullptr;
};

}  // namespace engine
