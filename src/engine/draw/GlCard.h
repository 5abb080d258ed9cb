#pragma once

#include <GLES3/gl3.h>

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/draw/GlProgram.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Texture.h"

namespace engine {

/// A mesh on the graphics card.
struct CardMesh {
    GLuint array = 0, vertices = 0, triangles = 0;
    GLsizei count = 0;
    unsigned version = 0, lastFrame = 0;
    std::weak_ptr<const uint64_t> of;
};

/// A picture there.
struct CardTexture {
    GLuint texture = 0;
    int width = 0, height = 0;
    unsigned version = 0, lastFrame = 0;
    std::weak_ptr<const uint64_t> of;
};

/// Where a world camera draws: smooth edges in linear light, brought together into `seen`.
struct Canvas {
    GLuint rough = 0, color = 0, depth = 0;  // with samples
    GLuint smooth = 0, seen = 0;
    int width = 0, height = 0;
    GLint samples = 0;
    unsigned lastFrame = 0;
};

/// What the graphics card holds: shaders, meshes, pictures and canvases, made when first asked for and dropped when
/// nobody has asked for them in a while.
class GlCard {
public:
    enum Source { Meshes, Quads, Show };

    GlCard();
    ~GlCard();
    GlCard(const GlCard&) = delete;

    void BeginFrame();
    GlProgram& Use(Source source, const std::string& defines = "");
    GLuint TextureOf(const Texture* texture);  // a white one for none; may bind it on the way
    const CardMesh& MeshOf(const MeshData& mesh);
    int CanvasFor(int width, int height, bool smooth = true);  // that nothing else uses in this frame
    const Canvas& CanvasAt(int index) const { return canvases[static_cast<size_t>(index)]; }
    void SetSharpness(int level);  // see `GlPainter`

private:
    void SendPart(const Texture& texture, const Texture::Part& part);
    void SendMesh(CardMesh& card, const MeshData& mesh);

    std::map<std::string, std::unique_ptr<GlProgram>> programs;
    std::unordered_map<uint64_t, CardMesh> meshes;
    std::unordered_map<uint64_t, CardTexture> textures;
    std::vector<Canvas> canvases;
    GLuint white = 0;
    std::vector<uint32_t> pixels;
    unsigned frameNumber = 0;
    GLint samples = 0, mostSamples = 0;
    float detail = 1;  // size of a canvas as a share of what it is for
};

}  // namespace engine
