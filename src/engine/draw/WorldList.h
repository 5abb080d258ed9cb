#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Texture.h"

namespace engine {

class Camera;

/// How a look is drawn.
struct Look {
    enum Blend : uint8_t { Solid, Alpha, Additive };
    enum Shade : uint8_t { Plain, Lit, SoftLit, Rim, Stone, Shroud };
    Blend blend = Solid;
    Shade shade = Lit;
    bool outline = false;

    static const Look& Named(const std::string& name);  // an unknown one looks like "Diffuse" and is logged once
};

/// What one camera sees in this frame, as plain data, ordered so that equal parts go out together.
///
/// Renderers add themselves in any order; `Finish` sorts. Solid parts are grouped by mesh, look and picture; clear ones
/// go from back to front. `records` holds, in groups of four numbers, first all matrices as three rows each, then for
/// every drawn part: matrix, outline width, 0, 0; colour; outline colour; scale and shift of the picture.
struct WorldList {
    struct Corner {
        Vector3 position;  // in the world
        Vector2 uv;
        uint32_t color = 0xffffffff;
    };
    struct Step {
        const MeshData* mesh = nullptr;  // null: corners, four for each quad
        const Texture* texture = nullptr;
        Look look;
        bool mirrored = false;
        bool wideOutline = false;  // it goes round the whole figure and leaves its inside free
        int first = 0, count = 0;  // parts from `firstPart`, or quads out of `quads`
    };

    void Begin(const Camera& camera, float aspect);  // empties the list and remembers how the camera sees
    void Finish();

    bool Sees(const Bounds& bounds) const;
    int AddMatrix(const Matrix& matrix);  // answers its number
    void AddMesh(const MeshData& mesh, const std::vector<std::shared_ptr<Material>>& materials, int matrix,
                 const Bounds& place, bool mirrored);
    /// Quads that follow belong together and lie around `center`.
    void BeginQuads(const std::vector<std::shared_ptr<Material>>& materials, Vector3 center, bool flat = false);
    void AddQuad(const Corner& a, const Corner& b, const Corner& c, const Corner& d);  // in a circle
    /// A band from point to point that turns its broad side to the camera.
    struct BandPoint {
        Vector3 position;
        float width;
        uint32_t color;
        float share;  // of the picture's length
    };
    void AddBand(const std::vector<BandPoint>& points);

    // How the camera sees.
    Matrix toScreen;
    Vector3 eye, right, up, forward;
    float pixel = 0;  // the height of the view in units at distance 1, or of the whole view if it is an `ortho` one
    bool inPerspective = true;

    /// What nobody has in sight: a picture that lies over the world and is bright where it is seen.
    struct {
        const Texture* texture = nullptr;
        Vector2 corner, size;  // x and z
    } shroud;

    // The outcome.
    std::vector<float> records;
    int firstPart = 0;  // where the parts begin in `records`, in groups of four numbers
    std::vector<Step> steps;
    std::vector<Corner> corners;
    std::vector<uint32_t> quads;  // each names the first of its four corners, in drawing order

private:
    struct Part {
        float numbers[16];
    };
    struct Group {  // equal solid parts
        Step step;
        std::vector<Part> parts;
    };
    struct Clear {  // one clear thing, or a run of quads
        Step step;
        Part part;
        int layer = 0;  // -1: low and flat, 1: high and flat
        float distance = 0;
    };
    Group& GroupOf(const Step& step);

    std::vector<Group> groups;
    size_t usedGroups = 0;
    std::vector<uint32_t> groupTable;  // open addressing: number of the group + 1
    std::vector<Clear> clears;
    std::vector<uint32_t> clearOrder;
    Vector3 sides[4];  // inward normals of the view's sides
    float sideOffsets[4] = {};
};

void CollectDebugLines(WorldList& into);  // those of this frame

Bounds Moved(const Bounds& box, const Matrix& matrix);  // the box around the moved one
bool IsMirrored(const Matrix& matrix);

}  // namespace engine
