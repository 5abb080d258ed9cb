#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Object.h"

namespace engine {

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
    int firstRow = 0, endRow = 0;  // rows that the graphics card lacks; whoever hands them over sets both to 0
    bool repeat = false;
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
    unsigned version = 0;
};

/// Base of what draws something in the world.
class Renderer : public Component {
public:
    std::vector<std::shared_ptr<Material>> materials;  // own and in order; slots may be empty
    Material* FirstMaterial();                         // made when there is none
    virtual Bounds WorldBounds() const { return {object->Position(), {}}; }
};

/// A simple solid, an outline pulled to a height, a profile turned about y, or points set by code.
class Mesh : public Renderer {
public:
    void Loaded() override;
    void Build();  // after the shape's values were changed by code

    std::string shape = "box";  // box ball capsule cylinder cone ring disc plane extrude lathe none
    Vector3 size = One;
    Color color;
    std::string texture, look;     // taken into the first material when loaded
    std::vector<Vector2> outline;  // of "extrude" and "lathe"
    float bevel = 0;               // share of the smallest side that is rounded off
    std::shared_ptr<MeshData> data;
    Bounds WorldBounds() const override;
};

/// Joins the meshes below it into one mesh whose parts are firm on their bones. Sits on a model's root.
class Skin : public Renderer {
public:
    void FirstShown() override;
    void Build();                            // joins what hangs below now
    std::shared_ptr<MeshData> Bake() const;  // the present pose as a still mesh

    std::shared_ptr<MeshData> data;
    std::vector<Ref<Object>> bones;  // some may be missing
    std::vector<Matrix> bindings;    // from the mesh to each bone's space
    Bounds WorldBounds() const override;
};

/// A band through points.
class Line : public Renderer {
public:
    std::vector<Vector3> points;
    bool world = true;  // points are in the world, not in the parent's space
    float startWidth = 0.1f, endWidth = 0.1f;
    Color startColor, endColor;
};

void DrawDebugLine(Vector3 from, Vector3 to, Color color);  // for one frame
void DrawDebugBox(const Bounds& box, Color color);

/// Draws the present frame off-screen and writes it as a PNG; needs no window. False when that isn't possible.
bool Shot(const std::string& file, int width = 1280, int height = 720);

/// The size of a sprite of the atlas in whole pixels, known without a graphics context; 0,0 for an unknown name.
Vector2 SpriteSize(std::string_view name);

// Text as plain data.
int CodeLength(std::string_view text, size_t at);  // of the colour code that begins there, else 0
std::string PlainText(std::string_view foreign);   // codes show as typed, line breaks become blanks
Vector2 MeasureText(std::string_view text, float font, float wrap = 0, bool bold = false, bool codes = true);

}  // namespace engine
