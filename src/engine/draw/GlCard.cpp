/*
 * Keeps copies of meshes and pictures on the graphics card and brings them up to date when their
 * version differs from the one sent last. Records are found by identity and stamped with the frame
 * they were last asked for; a sweep in `BeginFrame` deletes those whose owner is gone or that
 * stood idle too long. Canvases are lent for one frame each and reused by size and samples.
 * Everything here, the destructor too, needs the context to be current.
 */
#include "engine/draw/GlCard.h"

#include <algorithm>
#include <cstddef>
#include <cstring>

#include "engine/draw/Sharpness.h"

namespace engine {
namespace {

constexpr unsigned SweptFrames = 60;    // until what has ended goes
// Five minutes at 60 frames a second.
constexpr unsigned KeptFrames = 18000;  // for what nobody draws any more

// The layout is told to the card in `MakeArray`; a field added here needs an attribute there.
struct MeshVertex {
    Vector3 position;
    int8_t normal[4], hull[4];
    uint32_t paint;
    Vector2 uv;
    uint32_t bone;
};

void Pack(Vector3 v, int8_t (&out)[4]) {
    // Maps 1 to 127 and -1 to -127, the range that the card reads back as -1 to 1. The clamp keeps
    // longer vectors from overflowing the byte.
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
    // Hashes the bits of the numbers, so places that compare equal must also have equal bits;
    // `key` sees to that.
    auto hash = [](const Place& p) {
        uint32_t bits[3];
        std::memcpy(bits, &p.at, sizeof bits);
        return (bits[0] * 73856093u ^ bits[1] * 19349663u ^ bits[2] * 83492791u) + static_cast<uint32_t>(p.bone);
    };
    auto same = [](const Place& a, const Place& b) {
        return a.at.x == b.at.x && a.at.y == b.at.y && a.at.z == b.at.z && a.bone == b.bone;
    };
    std::unordered_map<Place, Vector3, decltype(hash), decltype(same)> sums(mesh.points.size(), hash, same);
    auto key = [&mesh](size_t i) {
        // Otherwise 0 and -0 would be equal but hash differently, and one corner could become two
        // places.
        Vector3 p = mesh.points[i];  // adding 0 makes one of both zeros
        // The bone is part of the place: points that different bones move may drift apart and
        // aren't joined.
        return Place{{p.x + 0.0f, p.y + 0.0f, p.z + 0.0f}, i < mesh.bones.size() ? mesh.bones[i] : 0};
    };
    for (size_t i = 0; i < mesh.points.size(); ++i) {
        Vector3& sum = sums.try_emplace(key(i), Zero).first->second;
        Vector3 normal = i < mesh.normals.size() ? mesh.normals[i] : Up;
        // A normal that already points along the sum is left out, so a flat side cut into several
        // triangles doesn't weigh more. Normals X, X and Y give (1, 1, 0), not (2, 1, 0).
        if (Dot(sum.Normalized(), normal) < 0.99f) sum += normal;
    }
    std::vector<Vector3> hull;
    for (size_t i = 0; i < mesh.points.size(); ++i)
        hull.push_back(sums.at(key(i)).Normalized());
    return hull;
}

template <class T>
void DropOld(std::unordered_map<uint64_t, T>& all, unsigned frame, void (*drop)(T&)) {
    for (auto i = all.begin(); i != all.end();) {
        // The difference of unsigned numbers stays right even when the frame number wraps around
        // to 0.
        if (!i->second.of.expired() && frame - i->second.lastFrame < KeptFrames) {
            ++i;
            continue;
        }
        // The record holds the only names of these objects, so they are deleted before it is
        // erased.
        drop(i->second);
        i = all.erase(i);
    }
}

void Drop(CardMesh& mesh) {
    glDeleteVertexArrays(1, &mesh.array);
    glDeleteBuffers(1, &mesh.vertices);
    glDeleteBuffers(1, &mesh.triangles);
}
void Drop(CardTexture& texture) {
    glDeleteTextures(1, &texture.texture);
}
void Drop(Canvas& canvas) {
    // The names stay in the record, so whoever calls this must erase or overwrite it.
    glDeleteFramebuffers(1, &canvas.rough);
    glDeleteFramebuffers(1, &canvas.smooth);
    glDeleteRenderbuffers(1, &canvas.color);
    glDeleteRenderbuffers(1, &canvas.depth);
    glDeleteTextures(1, &canvas.seen);
}

}  // namespace

GlCard::GlCard() {
    glGetIntegerv(GL_MAX_SAMPLES, &mostSamples);
    // At most four samples, fewer if the card offers fewer.
    samples = mostSamples = std::min(mostSamples, 4);
    uint32_t one = 0xffffffff;
    glGenTextures(1, &white);
    glBindTexture(GL_TEXTURE_2D, white);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, &one);
    // The default filter expects smaller levels; without them the texture would be incomplete and
    // read as black.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);  // as for other pictures, see `TextureOf`
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

GlCard::~GlCard() {
    for (auto& [id, mesh] : meshes)
        Drop(mesh);
    for (auto& [id, texture] : textures)
        Drop(texture);
    for (Canvas& canvas : canvases)
        Drop(canvas);
    glDeleteTextures(1, &white);
}

void GlCard::BeginFrame() {
    // Sweeps at frame 60, 120 and so on, not each time, since it walks through all records.
    if (++frameNumber % SweptFrames != 0) return;
    DropOld<CardMesh>(meshes, frameNumber, Drop);
    DropOld<CardTexture>(textures, frameNumber, Drop);
}

void GlCard::SetSharpness(int level) {
    // Level 0 has samples at full size, level 1 drops the samples, and the later ones shrink the
    // canvas as well, down to half at level 4. The level is used as an index unchecked.
    static constexpr float details[Sharpness::Levels] = {1, 1, 0.8f, 0.64f, 0.5f};
    samples = level == 0 ? mostSamples : 0;
    detail = details[level];
    // Existing canvases have the old size or samples. Indices from `CanvasFor` end here.
    for (Canvas& canvas : canvases)
        Drop(canvas);
    canvases.clear();
}

GlProgram& GlCard::Use(Source source, const std::string& defines) {
    // The defines are part of the key, so each combination is compiled once. Their order counts:
    // the same lines in another order would make a second program.
    auto& program = programs[std::to_string(source) + defines];
    if (!program) {
        // Rows in the order of `Source`, which picks one by number.
        const char* const texts[][2] = {{MeshVertexSource, MeshFragmentSource},
                                        {QuadVertexSource, QuadFragmentSource},
                                        {ShowVertexSource, ShowFragmentSource}};
        program = std::make_unique<GlProgram>(texts[source][0], texts[source][1], defines);
    }
    program->Use();
    return *program;
}

/// Multiplies opacity in, so that edges blend cleanly.
static uint32_t Multiplied(uint32_t pixel) {
    const uint32_t alpha = pixel >> 24;
    if (alpha == 255) return pixel;
    // Adding 127 before dividing by 255 rounds to the nearest: 255 at alpha 128 gives 32767 / 255,
    // thus 128.
    const uint32_t red = (pixel & 255) * alpha + 127, green = (pixel >> 8 & 255) * alpha + 127,
                   blue = (pixel >> 16 & 255) * alpha + 127;
    return red / 255 | green / 255 << 8 | blue / 255 << 16 | alpha << 24;
}

/// Into the texture that is bound.
void GlCard::SendPart(const Texture& texture, const Texture::Part& part) {
    // Rows are packed without gaps, as the upload expects; the buffer is kept to save allocations.
    // The part must lie inside the picture, which isn't checked here.
    pixels.resize(static_cast<size_t>(part.width) * part.height);
    uint32_t* to = pixels.data();
    for (int row = part.y; row < part.y + part.height; ++row) {
        const uint32_t* from = texture.pixels.data() + static_cast<size_t>(row) * texture.width + part.x;
        to = std::transform(from, from + part.width, to, Multiplied);
    }
    glTexSubImage2D(GL_TEXTURE_2D, 0, part.x, part.y, part.width, part.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    pixels.data());
}

GLuint GlCard::TextureOf(const Texture* texture) {
    glActiveTexture(GL_TEXTURE0);  // the records stay where they are
    if (!texture || texture->pixels.empty()) return white;
    CardTexture& card = textures[texture->identity.value];
    card.lastFrame = frameNumber;
    // A new size needs new storage, and with it the old content is lost.
    const bool whole = !card.texture || card.width != texture->width || card.height != texture->height;
    // Returns without binding, so callers bind the result themselves.
    if (!whole && card.version == texture->version) return card.texture;
    if (!card.texture) glGenTextures(1, &card.texture);
    glBindTexture(GL_TEXTURE_2D, card.texture);
    if (whole) {
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture->width, texture->height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     nullptr);
        const GLint edge = texture->repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, texture->levels ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    }
    // Parts tell what changed since the last upload. They don't suffice when storage was made anew
    // for a picture sent before, and there are none when a version changed without naming any;
    // both cases send everything.
    if ((whole && texture->wasSent) || texture->toSend.empty()) {  // of a new one the rest is still empty
        // Whole rows only: 10 pixels at a width of 4 give 2 rows, and the started third is left
        // out, as reading it would run past the end.
        const int rows = static_cast<int>(texture->pixels.size()) / texture->width;  // the last ones may be missing
        texture->toSend = {{0, 0, texture->width, rows}};
    }
    for (const Texture::Part& part : texture->toSend)
        SendPart(*texture, part);
    // After the last part, because the smaller levels are computed from the full picture.
    if (texture->levels) glGenerateMipmap(GL_TEXTURE_2D);
    texture->toSend.clear();
    texture->wasSent = true;
    card.width = texture->width;
    card.height = texture->height;
    card.version = texture->version;
    // A weak pointer: it doesn't keep the picture alive but lets the sweep notice its end.
    card.of = texture->identity.life;
    return card.texture;
}

static std::vector<MeshVertex> VerticesOf(const MeshData& mesh) {
    bool painted = false;  // colours that were never filled in are all clear
    for (Color color : mesh.colors)
        painted |= color.r + color.g + color.b + color.a > 0;
    // Closed meshes get joined normals for their outline; others use their own.
    std::vector<Vector3> hull = mesh.closed ? HullNormals(mesh) : mesh.normals;
    std::vector<MeshVertex> vertices(mesh.points.size());
    for (size_t i = 0; i < vertices.size(); ++i) {
        MeshVertex& vertex = vertices[i];
        vertex.position = mesh.points[i];
        // Lists may be shorter than the points: missing normals point up, missing colours are
        // white, and missing bones are 0.
        Pack(i < mesh.normals.size() ? mesh.normals[i] : Up, vertex.normal);
        Pack(i < hull.size() ? hull[i] : Up, vertex.hull);
        vertex.paint = painted && i < mesh.colors.size() ? ToRgba(mesh.colors[i]) : 0xffffffff;
        vertex.uv = i < mesh.uv.size() ? mesh.uv[i] : Vector2{};
        vertex.bone = i < mesh.bones.size() ? mesh.bones[i] : 0;
    }
    return vertices;
}

/// The triangles whose points exist: code may set them.
static std::vector<uint32_t> SoundTriangles(const MeshData& mesh) {
    std::vector<uint32_t> triangles;
    // One or two indices left over at the end are ignored, and an empty list gives no triangles.
    for (size_t i = 0; i + 2 < mesh.triangles.size(); i += 3) {
        bool sound = true;
        // The sign is tested before the cast, which would turn a negative index into a huge one.
        for (size_t corner = i; corner < i + 3; ++corner)
            sound &= mesh.triangles[corner] >= 0 && static_cast<size_t>(mesh.triangles[corner]) < mesh.points.size();
        for (size_t corner = i; sound && corner < i + 3; ++corner)
            triangles.push_back(static_cast<uint32_t>(mesh.triangles[corner]));
    }
    return triangles;
}

static void MakeArray(CardMesh& card) {
    glGenVertexArrays(1, &card.array);
    glGenBuffers(1, &card.vertices);
    glGenBuffers(1, &card.triangles);
    glBindVertexArray(card.array);
    // The array remembers this binding, so binding the array later brings its triangles along. It
    // doesn't remember the buffer of vertices; each attribute does.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, card.triangles);
    glBindBuffer(GL_ARRAY_BUFFER, card.vertices);
    auto attribute = [](GLuint index, int size, GLenum type, size_t offset) {
        glEnableVertexAttribArray(index);
        // Bytes are scaled to -1 to 1 or 0 to 1, floats are passed as they are.
        glVertexAttribPointer(index, size, type, type != GL_FLOAT, sizeof(MeshVertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 3, GL_FLOAT, offsetof(MeshVertex, position));
    attribute(1, 4, GL_BYTE, offsetof(MeshVertex, normal));
    attribute(2, 4, GL_BYTE, offsetof(MeshVertex, hull));
    attribute(3, 4, GL_UNSIGNED_BYTE, offsetof(MeshVertex, paint));
    attribute(4, 2, GL_FLOAT, offsetof(MeshVertex, uv));
    glEnableVertexAttribArray(5);
    // The variant for integers: a bone is an index and must not become a float.
    glVertexAttribIPointer(5, 1, GL_UNSIGNED_INT, sizeof(MeshVertex),
                           reinterpret_cast<const void*>(offsetof(MeshVertex, bone)));
}

void GlCard::SendMesh(CardMesh& card, const MeshData& mesh) {
    const std::vector<MeshVertex> vertices = VerticesOf(mesh);
    const std::vector<uint32_t> triangles = SoundTriangles(mesh);
    if (!card.array) MakeArray(card);
    // Before the upload of the triangles, which goes to whatever array is bound.
    glBindVertexArray(card.array);
    glBindBuffer(GL_ARRAY_BUFFER, card.vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size() * sizeof(MeshVertex)), vertices.data(),
                 GL_STATIC_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(triangles.size() * sizeof(uint32_t)),
                 triangles.data(), GL_STATIC_DRAW);
    // Counts what `SoundTriangles` kept, not what the mesh lists.
    card.count = static_cast<GLsizei>(triangles.size());
    card.version = mesh.version;
    card.of = mesh.identity.life;
}

const CardMesh& GlCard::MeshOf(const MeshData& mesh) {
    // An unknown identity makes an empty record, whose missing array leads to `SendMesh`. The
    // reference survives further insertions but not the sweep.
    CardMesh& card = meshes[mesh.identity.value];
    card.lastFrame = frameNumber;
    if (!card.array || card.version != mesh.version) SendMesh(card, mesh);
    return card;
}

int GlCard::CanvasFor(int width, int height, bool smooth) {
    const GLint wanted = smooth ? samples : 0;
    // At a detail of 0.8, 1280 pixels become 1024. At least one remains, since an empty canvas
    // couldn't be drawn into.
    width = std::max(static_cast<int>(static_cast<float>(width) * detail), 1);
    height = std::max(static_cast<int>(static_cast<float>(height) * detail), 1);
    for (size_t i = 0; i < canvases.size(); ++i) {
        Canvas& canvas = canvases[i];
        if (canvas.width != width || canvas.height != height || canvas.samples != wanted) continue;
        // Taken in this frame already: its picture may still be waiting to be shown.
        if (canvas.lastFrame == frameNumber) continue;
        canvas.lastFrame = frameNumber;
        return static_cast<int>(i);
    }
    Canvas canvas;
    canvas.width = width;
    canvas.height = height;
    canvas.samples = wanted;
    canvas.lastFrame = frameNumber;
    glGenFramebuffers(1, &canvas.rough);
    glGenRenderbuffers(1, &canvas.color);
    glGenRenderbuffers(1, &canvas.depth);
    glBindRenderbuffer(GL_RENDERBUFFER, canvas.color);
    // Written in linear light, stored as sRGB: the card converts. Zero samples give plain storage.
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, wanted, GL_SRGB8_ALPHA8, width, height);
    glBindRenderbuffer(GL_RENDERBUFFER, canvas.depth);
    // The stencil is needed for wide outlines, see `PaintMeshes`.
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, wanted, GL_DEPTH24_STENCIL8, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, canvas.rough);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, canvas.color);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, canvas.depth);
    glGenFramebuffers(1, &canvas.smooth);
    glGenTextures(1, &canvas.seen);
    glBindTexture(GL_TEXTURE_2D, canvas.seen);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_SRGB8_ALPHA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glBindFramebuffer(GL_FRAMEBUFFER, canvas.smooth);
    // The texture hangs on a framebuffer of its own, because samples must be merged by a blit
    // before they can be read as a picture.
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, canvas.seen, 0);
    for (size_t i = 0; i < canvases.size(); ++i) {  // a window that is being resized leaves many behind
        // Replaces one idle for 60 frames in its place, so the indices of the others still hold.
        if (canvases[i].lastFrame + 60 > frameNumber) continue;
        Drop(canvases[i]);
        canvases[i] = canvas;
        return static_cast<int>(i);
    }
    canvases.push_back(canvas);
    return static_cast<int>(canvases.size()) - 1;
}

}  // namespace engine
