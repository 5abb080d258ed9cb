/*
 * Draws a finished Frame with OpenGL ES 3. Paint first renders the world views that widgets show
 * into canvases, then walks the frame's steps in order: neighbouring world steps share one canvas,
 * which is smoothed and shown on the target, while flat layers are painted straight onto it.
 * Meshes and textures go to the card at first use, keyed by identity, and again when their version
 * changes. The methods build on GL state that others leave behind: texture unit 0 is for pictures,
 * 1 for records, 2 for the shroud.
 */
#include "engine/GlPainter.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <cstring>
#include <unordered_map>

#include "engine/Frame.h"
#include "engine/GlProgram.h"

namespace engine {
namespace {

// OpenGL ES 3 promises textures at least 2048 wide, so this width is available on every device.
constexpr int RecordsAcross = 1024;   // numbers in groups of four, in one row of their texture
// The sweep itself runs once in as many frames, so an unused item lives for 600 to 1199 frames
// after its last use.
constexpr unsigned KeptFrames = 600;  // for what nobody draws any more

// One corner as the card reads it. The offsets in SendMesh follow this struct by themselves, but
// the number and type of components are written out there and must be changed together with it.
struct MeshVertex {
    Vector3 position;
    // `normal` is for light, `hull` for pushing the outline outwards. Four bytes each, though
    // three are used, keep the fields after them aligned.
    int8_t normal[4], hull[4];
    uint32_t paint;
    Vector2 uv;
    uint32_t bone;
};

// Plain names of GL objects without a destructor: whoever removes an entry calls Drop first. An
// `array` of 0 means that the mesh was never sent.
struct CardMesh {
    GLuint array = 0, vertices = 0, triangles = 0;
    GLsizei count = 0;
    unsigned version = 0, lastFrame = 0;
};

struct CardTexture {
    GLuint texture = 0;
    // The size of the storage on the card; a texture of another size needs new storage.
    int width = 0, height = 0;
    unsigned version = 0, lastFrame = 0;
};

/// Where a world camera draws: smooth edges in linear light, brought together into `seen`.
struct Canvas {
    // GL cannot sample from these buffers as textures, hence the second framebuffer, whose picture
    // can be shown.
    GLuint rough = 0, color = 0, depth = 0;  // with samples
    GLuint smooth = 0, seen = 0;
    int width = 0, height = 0;
    unsigned lastFrame = 0;
};

// From sRGB to linear light: 0.5 becomes about 0.214. Light is added and blended in linear values,
// and the canvases encode them again when they are written.
float Linear(float c) {
    return c <= 0.04045f ? c / 12.92f : std::pow((c + 0.055f) / 1.055f, 2.4f);
}
Vector3 Linear(Color c) {
    return {Linear(c.r), Linear(c.g), Linear(c.b)};
}

// The card reads these bytes back as -1 to 1. Without the clamp, a slightly too long normal would
// exceed 127 and wrap round to the opposite direction.
void Pack(Vector3 v, int8_t (&out)[4]) {
    out[0] = static_cast<int8_t>(RoundToInt(Clamp(v.x, -1.0f, 1.0f) * 127));
    out[1] = static_cast<int8_t>(RoundToInt(Clamp(v.y, -1.0f, 1.0f) * 127));
    out[2] = static_cast<int8_t>(RoundToInt(Clamp(v.z, -1.0f, 1.0f) * 127));
    out[3] = 0;
}

/// Normals without edges: corners at one place share the sum of theirs, so that an outline stays whole.
std::vector<Vector3> HullNormals(const MeshData& mesh) {
    struct Place {
        Vector3 at;
        int bone;
    };
    // Works on the bits of the coordinates while `same` compares values. Equal keys must have
    // equal hashes, which is why `key` does away with negative zero, equal to zero but different
    // in its bits.
    auto hash = [](const Place& p) {
        uint32_t bits[3];
        std::memcpy(bits, &p.at, sizeof bits);
        return (bits[0] * 73856093u ^ bits[1] * 19349663u ^ bits[2] * 83492791u) + static_cast<uint32_t>(p.bone);
    };
    auto same = [](const Place& a, const Place& b) {
        return a.at.x == b.at.x && a.at.y == b.at.y && a.at.z == b.at.z && a.bone == b.bone;
    };
    // The bone is part of the key: corners that touch but move with different bones keep separate
    // normals.
    std::unordered_map<Place, Vector3, decltype(hash), decltype(same)> sums(mesh.points.size(), hash, same);
    auto key = [&mesh](size_t i) {
        Vector3 p = mesh.points[i];  // adding 0 makes one of both zeros
        return Place{{p.x + 0.0f, p.y + 0.0f, p.z + 0.0f}, i < mesh.bones.size() ? mesh.bones[i] : 0};
    };
    for (size_t i = 0; i < mesh.points.size(); ++i) {
        Vector3& sum = sums.try_emplace(key(i), Zero).first->second;
        Vector3 normal = i < mesh.normals.size() ? mesh.normals[i] : Up;
        // A normal within about 8 degrees of the sum so far is skipped. Otherwise a flat side made
        // of two triangles would count twice at a shared corner and pull the outline towards
        // itself.
        if (Dot(sum.Normalized(), normal) < 0.99f) sum += normal;
    }
    std::vector<Vector3> hull;
    // Needs a second pass, because a sum is complete only after the last corner at its place was
    // seen.
    for (size_t i = 0; i < mesh.points.size(); ++i)
        hull.push_back(sums.at(key(i)).Normalized());
    return hull;
}

// Removes what was not used for KeptFrames frames, releasing the GL objects before the entry goes.
// The difference is unsigned, so it stays right even when the frame counter wraps round to 0.
template <class T>
void DropOld(std::unordered_map<uint64_t, T>& all, unsigned frame, void (*drop)(T&)) {
    for (auto i = all.begin(); i != all.end();) {
        if (frame - i->second.lastFrame < KeptFrames) {
            ++i;
            continue;
        }
        drop(i->second);
        i = all.erase(i);
    }
}

// GL ignores the name 0 when deleting, so an entry that was never filled can be dropped as well.
void Drop(CardMesh& mesh) {
    glDeleteVertexArrays(1, &mesh.array);
    glDeleteBuffers(1, &mesh.vertices);
    glDeleteBuffers(1, &mesh.triangles);
}
void Drop(CardTexture& texture) {
    glDeleteTextures(1, &texture.texture);
}
void Drop(Canvas& canvas) {
    glDeleteFramebuffers(1, &canvas.rough);
    glDeleteFramebuffers(1, &canvas.smooth);
    glDeleteRenderbuffers(1, &canvas.color);
    glDeleteRenderbuffers(1, &canvas.depth);
    glDeleteTextures(1, &canvas.seen);
}

}  // namespace

// Everything that lives on the card, with the scratch memory for filling it. Constructor,
// destructor and methods call GL directly and so need the context to be current.
struct GlPainter::State {
    // The values index the table of sources in Program; keep both in the same order.
    enum Source { Meshes, Quads, Show };

    std::map<std::string, std::unique_ptr<GlProgram>> programs;
    std::unordered_map<uint64_t, CardMesh> meshes;
    std::unordered_map<uint64_t, CardTexture> textures;
    // Canvases are referred to by index within a frame, so entries are replaced in place and never
    // moved.
    std::vector<Canvas> canvases;
    // From the number of a sight to the index of the canvas that shows it. Paint fills it anew
    // each frame, before any layer is painted; entries of sights that no view shows have no
    // meaning.
    std::vector<int> canvasOfSight;
    GLuint white = 0, records = 0;
    // Rows allocated in the texture of records. They only grow.
    int recordRows = 0;
    GLuint quadArray = 0, quadVertices = 0, quadTriangles = 0;        // of interfaces
    GLuint cornerArray = 0, cornerVertices = 0, cornerTriangles = 0;  // of the world
    // How many quads the indices in `quadTriangles` suffice for.
    int knownQuads = 0;
    // Scratch memory, as is `pixels`: kept between calls to save allocations, with no content that
    // outlives one.
    std::vector<uint32_t> indices;
    std::vector<uint32_t> pixels;
    // Goes up at the start of each Paint. Every `lastFrame` is compared with it.
    unsigned frameNumber = 0;
    // At most 4; 0 after Spare, which means one sample for each pixel.
    GLint samples = 0;
    float detail = 1;  // size of a canvas as a share of what it is for

    State();
    ~State();
    GlProgram& Program(Source source, const std::string& defines);
    GLuint TextureOf(const Texture* texture);
    const CardMesh& MeshOf(const MeshData& mesh);
    void SendMesh(CardMesh& card, const MeshData& mesh);
    int CanvasFor(int width, int height);

    void PaintSight(const Frame::Sight& sight, bool linear);
    void PaintMeshes(const Frame::Sight& sight, const WorldList::Step& step, bool linear, bool edge);
    int PaintWorld(const std::vector<const Frame::Sight*>& sights);
    void PaintLayer(const Frame& frame, const Frame::Layer& layer);
    void PaintFlat(GLuint texture, const Matrix& toScreen, int first, int count);
    void ShowCanvas(int canvas, const Matrix& toScreen, float corners, int first, int count);
    void Cover(Color color);
    void SendQuads(const DrawVertex* vertices, size_t count);
};

GlPainter::State::State() {
    glGetIntegerv(GL_MAX_SAMPLES, &samples);
    samples = std::min(samples, 4);
    uint32_t one = 0xffffffff;
    glGenTextures(1, &white);
    glBindTexture(GL_TEXTURE_2D, white);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, &one);
    // The default filter expects smaller levels. Without them the texture would count as
    // incomplete and be sampled as black.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glGenTextures(1, &records);
    for (GLuint* array : {&quadArray, &cornerArray})
        glGenVertexArrays(1, array);
    for (GLuint* buffer : {&quadVertices, &quadTriangles, &cornerVertices, &cornerTriangles})
        glGenBuffers(1, buffer);

    auto attribute = [](GLuint index, int size, GLenum type, size_t stride, size_t offset) {
        glEnableVertexAttribArray(index);
        // Bytes are scaled to 0 to 1, so 255 arrives in the shader as 1; floats pass unchanged.
        glVertexAttribPointer(index, size, type, type == GL_UNSIGNED_BYTE, static_cast<GLsizei>(stride),
                              reinterpret_cast<const void*>(offset));
    };
    glBindVertexArray(quadArray);
    // The binding of the triangles is stored in the vertex array bound at the moment, so the array
    // has to be bound first. The vertex buffer is instead remembered by each attribute call.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, quadTriangles);
    glBindBuffer(GL_ARRAY_BUFFER, quadVertices);
    attribute(0, 3, GL_FLOAT, sizeof(DrawVertex), offsetof(DrawVertex, position));
    attribute(1, 2, GL_FLOAT, sizeof(DrawVertex), offsetof(DrawVertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, sizeof(DrawVertex), offsetof(DrawVertex, color));
    // One byte of the four, the lowest one on a little-endian machine; it holds the whole range
    // from 0 to 255.
    attribute(3, 1, GL_UNSIGNED_BYTE, sizeof(DrawVertex), offsetof(DrawVertex, grey));
    glBindVertexArray(cornerArray);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, cornerTriangles);
    glBindBuffer(GL_ARRAY_BUFFER, cornerVertices);
    attribute(0, 3, GL_FLOAT, sizeof(WorldList::Corner), offsetof(WorldList::Corner, position));
    attribute(1, 2, GL_FLOAT, sizeof(WorldList::Corner), offsetof(WorldList::Corner, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, sizeof(WorldList::Corner), offsetof(WorldList::Corner, color));
    // With no array bound, a later binding of triangles cannot change one of these two by
    // accident.
    glBindVertexArray(0);
}

GlPainter::State::~State() {
    for (auto& [id, mesh] : meshes)
        Drop(mesh);
    for (auto& [id, texture] : textures)
        Drop(texture);
    for (Canvas& canvas : canvases)
        Drop(canvas);
    glDeleteTextures(1, &white);
    glDeleteTextures(1, &records);
    for (GLuint* array : {&quadArray, &cornerArray})
        glDeleteVertexArrays(1, array);
    for (GLuint* buffer : {&quadVertices, &quadTriangles, &cornerVertices, &cornerTriangles})
        glDeleteBuffers(1, buffer);
}

// What the card holds ------------------------------------------------------------------------------------------------

GlProgram& GlPainter::State::Program(Source source, const std::string& defines) {
    // The key is the number of the source followed by the defines, so each combination is built
    // once, at first use. The same defines in another order would make a second program.
    auto& program = programs[std::to_string(source) + defines];
    if (!program) {
        const char* const texts[][2] = {{MeshVertexSource, MeshFragmentSource},
                                        {QuadVertexSource, QuadFragmentSource},
                                        {ShowVertexSource, ShowFragmentSource}};
        program = std::make_unique<GlProgram>(texts[source][0], texts[source][1], defines);
    }
    // Uniforms set after this call go to this program, so callers fetch it first and then set
    // theirs.
    program->Use();
    return *program;
}

/// Opacity is multiplied in on the way, so that edges blend cleanly.
GLuint GlPainter::State::TextureOf(const Texture* texture) {
    glActiveTexture(GL_TEXTURE0);  // the records stay where they are
    // Without a picture the plain white texture is used, which leaves the vertex colours as they
    // are.
    if (!texture || texture->pixels.empty()) return white;
    CardTexture& card = textures[texture->identity.value];
    card.lastFrame = frameNumber;
    // True for the first upload and after a change of size, when storage must be made anew.
    // Otherwise an equal version means that there is nothing to send.
    bool whole = !card.texture || card.width != texture->width || card.height != texture->height;
    if (!whole && card.version == texture->version) return card.texture;
    if (!card.texture) glGenTextures(1, &card.texture);
    glBindTexture(GL_TEXTURE_2D, card.texture);
    int first = texture->firstRow, end = texture->endRow;
    // No marked rows, but a new version: send everything. With rows 10 to 14 marked in a texture
    // 256 wide, only 4 rows or 1024 pixels are converted and sent.
    if (whole || first >= end) {
        first = 0;
        end = texture->height;
    }
    auto across = static_cast<size_t>(texture->width);
    pixels.resize(across * static_cast<size_t>(end - first));
    const uint32_t* from = texture->pixels.data() + across * static_cast<size_t>(first);
    for (size_t i = 0; i < pixels.size(); ++i) {
        uint32_t p = from[i], alpha = p >> 24;
        if (alpha == 255) {
            pixels[i] = p;
            continue;
        }
        // Adding 127 before the division by 255 rounds to the nearest: 200 at opacity 128 gives
        // 25727 / 255 = 100.
        uint32_t red = (p & 255) * alpha + 127, green = (p >> 8 & 255) * alpha + 127,
                 blue = (p >> 16 & 255) * alpha + 127;
        pixels[i] = red / 255 | green / 255 << 8 | blue / 255 << 16 | alpha << 24;
    }
    if (whole) {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture->width, texture->height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     pixels.data());
        // Wrapping and filter are taken from the texture only here, when its storage is made.
        GLint edge = texture->repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, texture->levels ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    } else {
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, texture->width, end - first, GL_RGBA, GL_UNSIGNED_BYTE,
                        pixels.data());
    }
    // The smaller levels derive from the first one, so a change of even a few rows has to renew
    // them.
    if (texture->levels) glGenerateMipmap(GL_TEXTURE_2D);
    // Clears the marks, so that the next upload covers only rows changed after this one.
    texture->firstRow = texture->endRow = 0;
    card.width = texture->width;
    card.height = texture->height;
    card.version = texture->version;
    return card.texture;
}

// Brings the separate arrays of a mesh into one buffer of vertices. Arrays that are too short are
// made up for: normals point up, colour is white, uv and bone are 0.
void GlPainter::State::SendMesh(CardMesh& card, const MeshData& mesh) {
    bool painted = false;  // colours that were never filled in are all clear
    for (Color color : mesh.colors)
        painted |= color.r + color.g + color.b + color.a > 0;
    // Only closed meshes get joined normals; the others use their own for both purposes.
    std::vector<Vector3> hull = mesh.closed ? HullNormals(mesh) : mesh.normals;
    std::vector<MeshVertex> vertices(mesh.points.size());
    for (size_t i = 0; i < vertices.size(); ++i) {
        MeshVertex& vertex = vertices[i];
        vertex.position = mesh.points[i];
        Pack(i < mesh.normals.size() ? mesh.normals[i] : Up, vertex.normal);
        Pack(i < hull.size() ? hull[i] : Up, vertex.hull);
        vertex.paint = painted && i < mesh.colors.size() ? ToRgba(mesh.colors[i]) : 0xffffffff;
        vertex.uv = i < mesh.uv.size() ? mesh.uv[i] : Vector2{};
        vertex.bone = i < mesh.bones.size() ? mesh.bones[i] : 0;
    }
    std::vector<uint32_t> triangles;
    // A rest of one or two indices is ignored: 7 of them make two triangles.
    for (size_t i = 0; i + 2 < mesh.triangles.size(); i += 3) {
        bool sound = true;  // code may set them
        for (size_t corner = i; corner < i + 3; ++corner)
            sound &= mesh.triangles[corner] >= 0 && static_cast<size_t>(mesh.triangles[corner]) < vertices.size();
        for (size_t corner = i; sound && corner < i + 3; ++corner)
            triangles.push_back(static_cast<uint32_t>(mesh.triangles[corner]));
    }
    // The layout is set up once. Later uploads replace the contents of the same buffers, so the
    // array stays valid.
    if (!card.array) {
        glGenVertexArrays(1, &card.array);
        glGenBuffers(1, &card.vertices);
        glGenBuffers(1, &card.triangles);
        glBindVertexArray(card.array);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, card.triangles);
        glBindBuffer(GL_ARRAY_BUFFER, card.vertices);
        auto attribute = [](GLuint index, int size, GLenum type, size_t offset) {
            glEnableVertexAttribArray(index);
            glVertexAttribPointer(index, size, type, type != GL_FLOAT, sizeof(MeshVertex),
                                  reinterpret_cast<const void*>(offset));
        };
        attribute(0, 3, GL_FLOAT, offsetof(MeshVertex, position));
        attribute(1, 4, GL_BYTE, offsetof(MeshVertex, normal));
        attribute(2, 4, GL_BYTE, offsetof(MeshVertex, hull));
        attribute(3, 4, GL_UNSIGNED_BYTE, offsetof(MeshVertex, paint));
        attribute(4, 2, GL_FLOAT, offsetof(MeshVertex, uv));
        glEnableVertexAttribArray(5);
        glVertexAttribIPointer(5, 1, GL_UNSIGNED_INT, sizeof(MeshVertex),
                               reinterpret_cast<const void*>(offsetof(MeshVertex, bone)));
    }
    // This also brings back the mesh's own triangle buffer, into which the second upload below
    // goes.
    glBindVertexArray(card.array);
    glBindBuffer(GL_ARRAY_BUFFER, card.vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(MeshVertex)), vertices.data(),
                 GL_STATIC_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(triangles.size() * sizeof(uint32_t)),
                 triangles.data(), GL_STATIC_DRAW);
    // Counts indices, not triangles, as the draw call wants it.
    card.count = static_cast<GLsizei>(triangles.size());
    card.version = mesh.version;
}

// Sends the mesh if it is new or changed. The reference stays good while other meshes are added,
// because an unordered_map does not move its elements; entries are removed only at the start of
// Paint.
const CardMesh& GlPainter::State::MeshOf(const MeshData& mesh) {
    CardMesh& card = meshes[mesh.identity.value];
    card.lastFrame = frameNumber;
    if (!card.array || card.version != mesh.version) SendMesh(card, mesh);
    return card;
}

/// A canvas of that size that nothing else uses in this frame.
int GlPainter::State::CanvasFor(int width, int height) {
    for (size_t i = 0; i < canvases.size(); ++i) {
        Canvas& canvas = canvases[i];
        // A canvas taken in this frame is passed over even if its size fits: its picture may still
        // be waiting to be shown.
        if (canvas.width != width || canvas.height != height || canvas.lastFrame == frameNumber) continue;
        canvas.lastFrame = frameNumber;
        return static_cast<int>(i);
    }
    Canvas canvas;
    canvas.width = width;
    canvas.height = height;
    canvas.lastFrame = frameNumber;
    glGenFramebuffers(1, &canvas.rough);
    glGenRenderbuffers(1, &canvas.color);
    glGenRenderbuffers(1, &canvas.depth);
    glBindRenderbuffer(GL_RENDERBUFFER, canvas.color);
    // The sRGB format makes the card encode linear colours on writing and decode them for
    // blending. With `samples` at 0 this is ordinary storage with one sample.
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_SRGB8_ALPHA8, width, height);
    glBindRenderbuffer(GL_RENDERBUFFER, canvas.depth);
    // The stencil part serves wide outlines, see PaintMeshes.
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_DEPTH24_STENCIL8, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, canvas.rough);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, canvas.color);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, canvas.depth);
    glGenFramebuffers(1, &canvas.smooth);
    glGenTextures(1, &canvas.seen);
    // Binds on whatever texture unit is active; PaintSight binds its own textures afterwards.
    glBindTexture(GL_TEXTURE_2D, canvas.seen);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_SRGB8_ALPHA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glBindFramebuffer(GL_FRAMEBUFFER, canvas.smooth);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, canvas.seen, 0);
    for (size_t i = 0; i < canvases.size(); ++i) {  // a window that is being resized leaves many behind
        // One that was idle for 60 frames gives its slot to the new canvas. Dropping it first
        // releases its buffers, and reusing the slot leaves the indices of the other canvases as
        // they were.
        if (canvases[i].lastFrame + 60 > frameNumber) continue;
        Drop(canvases[i]);
        canvases[i] = canvas;
        return static_cast<int>(i);
    }
    canvases.push_back(canvas);
    return static_cast<int>(canvases.size()) - 1;
}

// The world ----------------------------------------------------------------------------------------------------------

static void SetColor(GLint place, Vector3 color) {
    glUniform3f(place, color.x, color.y, color.z);
}

// Draws all instances of one step: the figures or, with `edge`, their outline from the same mesh.
// `linear` is true for canvases and false for effects that go straight to the target.
void GlPainter::State::PaintMeshes(const Frame::Sight& sight, const WorldList::Step& step, bool linear, bool edge) {
    // Outlines use shade 0 whatever the look, so that they share programs.
    std::string defines = "#define SHADE " + std::to_string(edge ? 0 : step.look.shade) + "\n";
    if (linear) defines += "#define LINEAR\n";
    if (edge) defines += "#define EDGE\n";
    if (step.texture && !edge) defines += "#define PICTURE\n";
    bool shrouded = sight.list.shroud.texture && step.look.shade != Look::Plain;
    if (shrouded) defines += "#define SHROUD\n";
    const CardMesh& card = MeshOf(*step.mesh);
    if (step.texture && !edge) {
        // TextureOf runs before the binding and leaves unit 0 active. That matters, as PaintSight
        // may have left unit 1 or 2 active, and the picture would take the place of the records or
        // the shroud.
        glBindTexture(GL_TEXTURE_2D, TextureOf(step.texture));
    }
    GlProgram& program = Program(Meshes, defines);
    const WorldList& list = sight.list;
    glUniform1i(program.At("records"), 1);
    // Each instance takes four groups of records. The instance number in the shader starts at 0
    // for every draw, so the start has to be passed along: a step whose `first` is 2 begins 8
    // groups further on.
    glUniform1i(program.At("firstPart"), list.firstPart + step.first * 4);
    glUniformMatrix4fv(program.At("toScreen"), 1, GL_FALSE, list.toScreen.m);
    float aspect = static_cast<float>(sight.width) / static_cast<float>(sight.height);
    // The screen spans 2 units each way, so 2 / 720 is one pixel at a height of 720. Dividing by
    // the aspect keeps lines equally wide in both directions: at 16 to 9 it gives 2 / 1280.
    glUniform2f(program.At("line"), 2 / 720.0f / aspect, 2 / 720.0f);
    SetColor(program.At("eye"), list.eye);
    SetColor(program.At("toLight"), sight.toLight);
    SetColor(program.At("light"), Linear(sight.light) * 1.12f);
    SetColor(program.At("ambient"), Linear(sight.ambient));
    Vector3 haze = Linear(sight.background);
    // The last number is the strength of the haze; without perspective there is none.
    glUniform4f(program.At("haze"), haze.x, haze.y, haze.z, list.inPerspective ? 0.008f : 0);
    glUniform1f(program.At("grey"), sight.grey);
    glUniform1f(program.At("ground"), sight.ground);
    if (shrouded) {
        const auto& shroud = list.shroud;
        glUniform1i(program.At("shroud"), 2);
        // Passes the size as reciprocals, so it must not be 0.
        glUniform4f(program.At("shroudArea"), shroud.corner.x, shroud.corner.y, 1 / shroud.size.x, 1 / shroud.size.y);
    }
    glUniform1f(program.At("opaque"), step.look.blend == Look::Solid);
    glUniform1f(program.At("glows"), step.look.blend == Look::Additive);

    bool solid = step.look.blend == Look::Solid;
    // See-through closed bodies. Plain ones, additive ones and open meshes are drawn in a single
    // pass.
    bool ghost = step.look.blend == Look::Alpha && step.look.shade != Look::Plain && step.mesh->closed;
    // Mirroring turns the winding of triangles round, so the meaning of front has to turn with it,
    // or culling would remove the wrong side.
    glFrontFace(step.mirrored ? GL_CCW : GL_CW);
    if (edge || step.mesh->closed) {
        glEnable(GL_CULL_FACE);
        // Of the outline only the far side is kept, so it shows around the figure and does not
        // cover it. Open meshes are visible from both sides and are not culled.
        glCullFace(edge ? GL_FRONT : GL_BACK);
    } else
        glDisable(GL_CULL_FACE);
    glBindVertexArray(card.array);
    auto draw = [&] { glDrawElementsInstanced(GL_TRIANGLES, card.count, GL_UNSIGNED_INT, nullptr, step.count); };
    if (ghost) {  // its own far side must not shine through
        // First pass of two: only depth is written. In the second pass just the nearest surface
        // matches that depth, which works because PaintSight sets GL_LEQUAL.
        glDepthMask(GL_TRUE);
        glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
        draw();
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    }
    // What can be seen through leaves no depth here, so that things drawn later behind it still
    // appear.
    glDepthMask(solid);
    if (!solid && !ghost) glEnable(GL_POLYGON_OFFSET_FILL);  // marks on the ground lie on top of it
    if (step.wideOutline) {                                  // only where the figure itself is not
        glEnable(GL_STENCIL_TEST);
        // The figure marks its pixels with 1, and the outline then draws only where there is no
        // mark. The figure must therefore come first, as it does in PaintSight.
        glStencilFunc(edge ? GL_NOTEQUAL : GL_ALWAYS, 1, 255);
        glStencilOp(GL_KEEP, GL_KEEP, edge ? GL_KEEP : GL_REPLACE);
    }
    draw();
    glDisable(GL_STENCIL_TEST);
    glDisable(GL_POLYGON_OFFSET_FILL);
}

// Draws one camera's list into the framebuffer and viewport that the caller has set and cleared.
// Afterwards depth test and culling are off and blending is on, as the flat drawing expects.
void GlPainter::State::PaintSight(const Frame::Sight& sight, bool linear) {
    const WorldList& list = sight.list;
    if (list.steps.empty()) return;
    // Rows are rounded up: 2500 groups need 3, two whole ones and 452 groups of the third.
    int groups = static_cast<int>(list.records.size() / 4), rows = (groups + RecordsAcross - 1) / RecordsAcross;
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, records);
    if (rows > recordRows) {
        // At least doubling keeps new allocations rare while a scene grows.
        recordRows = std::max(rows, recordRows * 2);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA32F, RecordsAcross, recordRows, 0, GL_RGBA, GL_FLOAT, nullptr);
        // Textures of 32-bit floats cannot be filtered in OpenGL ES 3, and a mix of neighbouring
        // records would be useless anyway.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    }
    int whole = groups / RecordsAcross, rest = groups % RecordsAcross;
    if (whole) glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, RecordsAcross, whole, GL_RGBA, GL_FLOAT, list.records.data());
    // The last row is sent only as far as it is filled; a whole one would read past the end of the
    // records.
    if (rest)
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, whole, rest, 1, GL_RGBA, GL_FLOAT,
                        list.records.data() + static_cast<size_t>(whole) * RecordsAcross * 4);
    if (list.shroud.texture) {
        // Fetched before unit 2 is made active, because TextureOf switches to unit 0 and may bind
        // there.
        GLuint texture = TextureOf(list.shroud.texture);
        glActiveTexture(GL_TEXTURE2);
        glBindTexture(GL_TEXTURE_2D, texture);
    }
    if (!list.quads.empty()) {
        indices.clear();
        // Quads name their first corner, so the indices follow the order of `quads`, not of
        // `corners`. Each is split into the triangles 0-1-2 and 0-2-3.
        for (uint32_t first : list.quads)
            indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
        glBindVertexArray(cornerArray);
        glBindBuffer(GL_ARRAY_BUFFER, cornerVertices);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(list.corners.size() * sizeof(WorldList::Corner)),
                     list.corners.data(), GL_STREAM_DRAW);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(uint32_t)),
                     indices.data(), GL_STREAM_DRAW);
    }
    glEnable(GL_DEPTH_TEST);
    // Equal depth has to pass for the second pass of see-through bodies.
    glDepthFunc(GL_LEQUAL);
    // Takes effect only where PaintMeshes enables it, and draws surfaces slightly nearer to the
    // eye.
    glPolygonOffset(-1, -2);
    // The order of the list is kept, since blended steps depend on what is already there.
    for (const WorldList::Step& step : list.steps) {
        if (step.mesh) {
            if (step.look.blend == Look::Solid)
                glDisable(GL_BLEND);
            else
                glEnable(GL_BLEND);
            PaintMeshes(sight, step, linear, false);
            // Comes after the figure, whose depth and stencil marks hold the outline back.
            if (step.look.outline) PaintMeshes(sight, step, linear, true);
            continue;
        }
        glBindTexture(GL_TEXTURE_2D, TextureOf(step.texture));
        GlProgram& program = Program(Quads, linear ? "#define LINEAR\n" : "");
        glUniformMatrix4fv(program.At("toScreen"), 1, GL_FALSE, list.toScreen.m);
        glUniform1f(program.At("flatness"), 0);
        glUniform1f(program.At("grey"), sight.grey);
        glUniform1f(program.At("glows"), step.look.blend == Look::Additive);
        glEnable(GL_BLEND);
        glDepthMask(GL_FALSE);
        glDisable(GL_CULL_FACE);
        glBindVertexArray(cornerArray);
        // The offset is in bytes: quad 10 starts at 10 * 6 * 4 = 240.
        glDrawElements(GL_TRIANGLES, step.count * 6, GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(static_cast<size_t>(step.first) * 6 * sizeof(uint32_t)));
    }
    // Clearing depth obeys this mask, so leaving it off would keep the old depth at the next
    // glClear.
    glDepthMask(GL_TRUE);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
}

/// Draws what several cameras see one over the other, then smooths the edges. Answers the canvas that holds it.
int GlPainter::State::PaintWorld(const std::vector<const Frame::Sight*>& sights) {
    // At a detail of 0.8 a width of 1280 becomes 1024. At least one pixel remains, as storage of
    // size 0 could not be drawn to.
    auto size = [this](int whole) { return std::max(static_cast<int>(static_cast<float>(whole) * detail), 1); };
    // The first sight sets the size for all, so `sights` must not be empty.
    int index = CanvasFor(size(sights[0]->width), size(sights[0]->height));
    const Canvas canvas = canvases[static_cast<size_t>(index)];
    glBindFramebuffer(GL_FRAMEBUFFER, canvas.rough);
    glViewport(0, 0, canvas.width, canvas.height);
    for (const Frame::Sight* sight : sights) {
        bool first = sight == sights[0], filled = sight->clear == Clear::Color;
        float cover = filled ? sight->background.a : 0;
        // The cleared colour has its opacity multiplied in, like everything that is blended over
        // it. A sight that clears no colour starts from fully clear.
        Vector3 color = Linear(sight->background) * cover;
        glClearColor(color.x, color.y, color.z, cover);
        // The first camera clears everything, because the canvas still holds an older picture.
        // Later ones keep the colours beneath them unless they clear with a colour, and keep the
        // depth only with Clear::None.
        glClear((first || filled ? GL_COLOR_BUFFER_BIT : 0u) |
                (first || sight->clear != Clear::None ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0u));
        PaintSight(*sight, true);
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, canvas.rough);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, canvas.smooth);
    // Brings the samples together, for which GL wants equal rectangles. The canvas's framebuffers
    // stay bound, so the caller must bind its own target again.
    glBlitFramebuffer(0, 0, canvas.width, canvas.height, 0, 0, canvas.width, canvas.height, GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
    return index;
}

// Flat things --------------------------------------------------------------------------------------------------------

void GlPainter::State::SendQuads(const DrawVertex* vertices, size_t count) {
    // Bound first because the indices further down go into the triangle buffer of this array. Each
    // call replaces the vertices of the one before.
    glBindVertexArray(quadArray);
    glBindBuffer(GL_ARRAY_BUFFER, quadVertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(count * sizeof(DrawVertex)), vertices, GL_STREAM_DRAW);
    int needed = static_cast<int>(count / 4);
    // The pattern of indices is the same for any quads, so it is rewritten only when more are
    // needed than ever before.
    if (needed <= knownQuads) return;
    // With 1024 known and 1500 needed, 2048 are prepared.
    knownQuads = std::max(needed, std::max(1024, knownQuads * 2));
    indices.clear();
    for (uint32_t first = 0; first < static_cast<uint32_t>(knownQuads) * 4; first += 4)
        indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(uint32_t)), indices.data(),
                 GL_STATIC_DRAW);
}

// These draw quads out of those that were sent last.

static const void* QuadAt(int firstVertex) {
    // From a vertex to the byte where its quad's indices begin: vertex 8 is quad 2, index 12, byte
    // 48.
    return reinterpret_cast<const void*>(static_cast<size_t>(firstVertex) / 4 * 6 * sizeof(uint32_t));
}

void GlPainter::State::PaintFlat(GLuint texture, const Matrix& toScreen, int first, int count) {
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, texture);
    GlProgram& program = Program(Quads, "");
    glUniformMatrix4fv(program.At("toScreen"), 1, GL_FALSE, toScreen.m);
    // `toScreen` may leave any depth, so flat drawing tells the shader apart from the quads of the
    // world, which pass 0.
    glUniform1f(program.At("flatness"), 1);
    glUniform1f(program.At("grey"), 0);
    glUniform1f(program.At("glows"), 0);
    glBindVertexArray(quadArray);
    glDrawElements(GL_TRIANGLES, count / 4 * 6, GL_UNSIGNED_INT, QuadAt(first));
}

void GlPainter::State::ShowCanvas(int canvas, const Matrix& toScreen, float corners, int first, int count) {
    glActiveTexture(GL_TEXTURE0);
    // Shows the smoothed picture, so PaintWorld must have finished with this canvas.
    glBindTexture(GL_TEXTURE_2D, canvases[static_cast<size_t>(canvas)].seen);
    GlProgram& program = Program(Show, "");
    glUniformMatrix4fv(program.At("toScreen"), 1, GL_FALSE, toScreen.m);
    glUniform1f(program.At("corners"), corners);
    glBindVertexArray(quadArray);
    glDrawElements(GL_TRIANGLES, count / 4 * 6, GL_UNSIGNED_INT, QuadAt(first));
}

// The corners lie in the screen's own range of -1 to 1 and need no matrix. The array is shared and
// recoloured by each call, so it has to be sent before the next one.
static const DrawVertex* WholeScreen(Color color) {
    static DrawVertex corners[4] = {
        {{-1, -1, 0}, {0, 0}}, {{-1, 1, 0}, {0, 1}}, {{1, 1, 0}, {1, 1}}, {{1, -1, 0}, {1, 0}}};
    for (DrawVertex& corner : corners)
        corner.color = ToRgba(color);
    return corners;
}

void GlPainter::State::Cover(Color color) {
    // Overwrites the quads of the last layer, so it may only come when that layer is done.
    SendQuads(WholeScreen(color), 4);
    PaintFlat(white, {}, 0, 4);
}

// Paints the commands of one layer in their order. `sights` runs parallel to `commands`; a
// negative number means that there is nothing to show for that command.
void GlPainter::State::PaintLayer(const Frame& frame, const Frame::Layer& layer) {
    const DrawList& list = layer.list;
    if (list.commands.empty()) return;
    // Sent once for all commands. Effects in between use other buffers, so the quads stay in
    // place.
    if (!list.vertices.empty()) SendQuads(list.vertices.data(), list.vertices.size());
    for (size_t i = 0; i < list.commands.size(); ++i) {
        const DrawCommand& command = list.commands[i];
        int sight = layer.sights[i];
        if (command.kind == DrawCommand::Effect) {
            if (sight < 0) continue;
            if (command.clipped) {
                Vector3 low = layer.toScreen.Point({command.clip.x, command.clip.y, 0});
                Vector3 high = layer.toScreen.Point(
                    {command.clip.x + command.clip.width, command.clip.y + command.clip.height, 0});
                auto pixel = [](float share, int size) {
                    // Turns -1 to 1 into pixels: 0.5 on a width of 1280 gives 960. Clamping keeps
                    // the cut within the frame.
                    return RoundToInt((Clamp(share, -1.0f, 1.0f) + 1) / 2 * static_cast<float>(size));
                };
                int x = pixel(low.x, frame.width), y = pixel(low.y, frame.height);
                glEnable(GL_SCISSOR_TEST);
                // GL refuses a negative width or height, which a clip with its corners reversed
                // would give.
                glScissor(x, y, std::max(pixel(high.x, frame.width) - x, 0),
                          std::max(pixel(high.y, frame.height) - y, 0));
            }
            // Lets an effect start without the depth of earlier ones. It comes after the scissor
            // is set, which limits clearing too.
            glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
            PaintSight(frame.SightAt(sight), false);
            glDisable(GL_SCISSOR_TEST);
            continue;
        }
        // Less than one quad draws nothing.
        if (command.count < 4) continue;
        if (command.kind == DrawCommand::Quads)
            PaintFlat(TextureOf(command.texture), layer.toScreen, command.first, command.count);
        else if (sight >= 0)
            ShowCanvas(canvasOfSight[static_cast<size_t>(sight)], layer.toScreen, 0, command.first, command.count);
    }
}

// The frame ----------------------------------------------------------------------------------------------------------

GlPainter::GlPainter() : state(std::make_unique<State>()) {}
// Defined here, where State is complete; the unique_ptr could not delete it otherwise.
GlPainter::~GlPainter() = default;

// Makes drawing cheaper, one step for each call: first the smooth edges go, then the detail falls
// to 0.8, 0.64, 0.512 and at last 0.5. The canvases were made for the former settings, so
// CanvasFor has to make new ones. Call it between frames, as indices of canvases become void.
void GlPainter::Spare() {
    if (state->samples > 0)
        state->samples = 0;
    else
        state->detail = std::max(state->detail * 0.8f, 0.5f);
    for (Canvas& canvas : state->canvases)
        Drop(canvas);
    state->canvases.clear();
}

void GlPainter::Paint(const Frame& frame, unsigned target) {
    State& s = *state;
    // Sweeping before anything is drawn means that no reference from MeshOf is in use.
    if (++s.frameNumber % KeptFrames == 0) {
        DropOld<CardMesh>(s.meshes, s.frameNumber, Drop);
        DropOld<CardTexture>(s.textures, s.frameNumber, Drop);
    }
    glEnable(GL_BLEND);
    // Fits colours with opacity multiplied in, which is why TextureOf and PaintWorld prepare them
    // that way.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    s.canvasOfSight.clear();
    for (const Frame::Step& step : frame.steps) {  // what widgets show is drawn before them
        if (step.kind != Frame::Step::Flat) continue;
        const Frame::Layer& layer = frame.LayerAt(step.index);
        for (size_t i = 0; i < layer.sights.size(); ++i) {
            if (layer.sights[i] < 0 || layer.list.commands[i].kind != DrawCommand::View) continue;
            auto sight = static_cast<size_t>(layer.sights[i]);
            // Only ever grows within a frame, so a smaller number after a larger one cuts nothing
            // off.
            s.canvasOfSight.resize(std::max(s.canvasOfSight.size(), sight + 1));
            s.canvasOfSight[sight] = s.PaintWorld({&frame.SightAt(layer.sights[i])});
        }
    }
    auto begin = [&] {
        // PaintWorld leaves its own framebuffer and viewport behind, so this is needed again after
        // each canvas.
        glBindFramebuffer(GL_FRAMEBUFFER, target);
        glViewport(0, 0, frame.width, frame.height);
    };
    begin();
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    for (size_t i = 0; i < frame.steps.size(); ++i) {
        if (frame.steps[i].kind == Frame::Step::Flat) {
            s.PaintLayer(frame, frame.LayerAt(frame.steps[i].index));
            continue;
        }
        std::vector<const Frame::Sight*> sights{&frame.SightAt(frame.steps[i].index)};
        // Takes in the world steps that follow directly and moves `i` past them. World, World,
        // Flat makes one canvas with two cameras, then a layer on top.
        for (; i + 1 < frame.steps.size() && frame.steps[i + 1].kind == Frame::Step::World; ++i)
            sights.push_back(&frame.SightAt(frame.steps[i + 1].index));
        int canvas = s.PaintWorld(sights);
        begin();
        // Replaces the vertices sent last, which is harmless because each layer sends its own
        // before painting.
        s.SendQuads(WholeScreen({}), 4);
        s.ShowCanvas(canvas, {}, sights[0]->list.inPerspective ? 0.3f : 0, 0, 4);
    }
    // Comes last, so that it lies over the world and all layers.
    if (frame.fade.a > 0) s.Cover(frame.fade);
    glBindVertexArray(0);
}

}  // namespace engine
