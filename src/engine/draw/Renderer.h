#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Object.h"

namespace engine {

class Skin;
struct WorldList;

/// A number that nothing else in the run has; a copy gets its own. The graphics card's copies are found by it.
struct Identity {
    Identity();
    Identity(const Identity&) : Identity() {}
    Identity& operator=(const Identity&) { return *this; }
    uint64_t value;
};

/// A picture in memory, from a file or filled by code. Lives without a graphics context; drawn when there is one.
class Texture {
public:
    static std::shared_ptr<Texture> Load(const std::string& path);  // null when there is no such picture
    static std::shared_ptr<Texture> Make(int width, int height);    // four 8-bit channels, edges clamped

    int width = 0, height = 0;
    std::string name;
    std::vector<uint32_t> pixels;         // rows from the bottom; empty for a picture that only the graphics card holds
    void Send() { SendRows(0, height); }  // what was written to `pixels` shows from now on
    void SendRows(int from, int end) {    // the same when only some rows changed
        if (firstRow >= endRow) firstRow = from, endRow = end;
        if (from < firstRow) firstRow = from;
        if (end > endRow) endRow = end;
        ++version;
    }
    void Fill(Color color);
    unsigned version = 0;
    mutable int firstRow = 0, endRow = 0;  // rows that the graphics card lacks; whoever hands them over sets both to 0
    mutable bool wasSent = false;          // once, to any card
    bool repeat = false;
    bool levels = false;  // smaller levels for being seen from afar; pictures from files have them
    const Identity identity;
};

/// How a surface looks: a look by name and named properties. Each renderer has its own.
struct Material {
    std::string look = "Diffuse";
    std::map<std::string, Color, std::less<>> colors;   // "_Color", "_TintColor", "_OutlineColor"
    std::map<std::string, float, std::less<>> numbers;  // "_Outline"
    std::shared_ptr<Texture> texture;                   // "_MainTex"
    Vector2 textureScale{1, 1}, textureShift;

    Color GetColor(std::string_view name) const;   // white; "_OutlineColor" black
    float GetNumber(std::string_view name) const;  // "_Outline" 0.00075
    void SetLook(std::string_view name) { look = name; }
};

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

/// Base of what draws something in the world.
class Renderer : public Component {
public:
    static constexpr unsigned Roles = RoleRenderer;
    Renderer();
    ~Renderer() override;
    static const std::vector<Renderer*>& All();  // the older first, hidden ones too; gaps are null

    std::vector<std::shared_ptr<Material>> materials;  // own and in order; slots may be empty
    Material* FirstMaterial();                         // made when there is none
    virtual Bounds WorldBounds() const { return {object->Position(), {}}; }
    virtual void Collect(WorldList&) {}  // adds what a camera sees of it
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
    MeshData& OwnData();             // of this mesh alone, to be changed
    Bounds WorldBounds() const override;
    void Collect(WorldList& into) override;

private:
    friend class Skin;
    void Paint();                      // puts colour, texture and look into the first material
    std::shared_ptr<MeshData> shared;  // what `data` was when the shape was built
    Ref<Skin> joined;                  // draws it in its place
    mutable Bounds bounds;
    mutable unsigned boundsVersion = 0;
    mutable const MeshData* boundsOf = nullptr;
};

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

/// A band through points.
class Line : public Renderer {
public:
    std::vector<Vector3> points;
    bool world = true;  // points are in the world, not in the parent's space
    float startWidth = 0.1f, endWidth = 0.1f;
    Color startColor, endColor;
    void Collect(WorldList& into) override;
};

void DrawDebugLine(Vector3 from, Vector3 to, Color color);  // for one frame
void DrawDebugBox(const Bounds& box, Color color);

/// Draws the present frame off-screen and writes it to a PNG or JPG file; needs no window. False when that isn't
/// possible.
bool Shot(const std::string& file, int width = 1280, int height = 720);

/// The size of a sprite of the atlas in whole pixels, known without a graphics context; 0,0 for an unknown name.
Vector2 SpriteSize(std::string_view name);

// Text as plain data.
int CodeLength(std::string_view text, size_t at);  // of the colour code that begins there, else 0
std::string PlainText(std::string_view foreign);   // codes show as typed, line breaks become blanks
Vector2 MeasureText(std::string_view text, float font, float wrap = 0, bool bold = false, bool codes = true);

}  // namespace engine
