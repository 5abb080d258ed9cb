/*
 * Draws a filled `Frame` into a framebuffer with OpenGL ES. `Paint` first renders the views that
 * widgets show, each into a canvas, then follows the steps: neighbouring worlds share one canvas
 * that is laid over the target, while layers go to the target directly. Last come the fade and one
 * trial draw that warms up a program. Between the methods much travels as state of OpenGL:
 * pictures are on texture unit 0, the records of instances on unit 1 and the shroud on unit 2, and
 * colours are blended with opacity already multiplied in.
 */
#include "engine/draw/GlPainter.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstddef>

#include "engine/draw/Frame.h"
#include "engine/draw/GlCard.h"

namespace engine {

// With a fixed width, group i sits at column i % 1024 of row i / 1024.
static constexpr int RecordsAcross = 1024;  // numbers in groups of four, in one row of their texture

static float Linear(float c) {
    // The curve of sRGB, undone: 0.5 becomes about 0.21. Near black it is a straight line.
    return c <= 0.04045f ? c / 12.92f : std::pow((c + 0.055f) / 1.055f, 2.4f);
}
static Vector3 Linear(Color c) {
    // Opacity is no light and stays out.
    return {Linear(c.r), Linear(c.g), Linear(c.b)};
}

namespace {
struct Trial;
}

struct GlPainter::State {
    GlCard card;
    // By index of a sight; filled for views alone, so other places mean nothing.
    std::vector<int> canvasOfSight;
    GLuint records = 0;
    // Rows the texture has room for, not those in use.
    int recordRows = 0;
    GLuint quadArray = 0, quadVertices = 0, quadTriangles = 0;        // of interfaces
    GLuint cornerArray = 0, cornerVertices = 0, cornerTriangles = 0;  // of the world
    // `knownQuads` tells for how many quads `quadTriangles` holds indices; `trials` counts the
    // draws made ahead.
    int knownQuads = 0, trials = 0;
    Frame::Sight tried;
    MeshData nothing[2];  // a triangle without area, on one and on both sides
    // Scratch space that `SendCorners` and `SendQuads` share; each clears it before use.
    std::vector<uint32_t> indices;

    State();
    ~State();
    void SendRecords(const std::vector<float>& numbers);
    void SendCorners(const WorldList& list);
    void SendQuads(const DrawVertex* vertices, size_t count);

    void PaintSight(const Frame::Sight& sight, bool linear);
    void TryNext(unsigned target);
    void Try(const Trial& trial, bool linear);
    void UseMeshProgram(const Frame::Sight& sight, const WorldList::Step& step, bool linear, bool edge);
    void PaintMeshes(const Frame::Sight& sight, const WorldList::Step& step, bool linear, bool edge);
    void PaintCorners(const Frame::Sight& sight, const WorldList::Step& step, bool linear);
    int PaintWorld(const std::vector<const Frame::Sight*>& sights);
    void PaintLayer(const Frame& frame, const Frame::Layer& layer);
    void PaintEffect(const Frame& frame, const Frame::Layer& layer, const DrawCommand& command, int sight);
    void PaintFlat(const Texture* texture, const Matrix& toScreen, int first, int count);
    void ShowCanvas(int canvas, const Matrix& toScreen, float corners, int first, int count);
};

GlPainter::State::State() {
    glGenTextures(1, &records);
    for (GLuint* array : {&quadArray, &cornerArray})
        glGenVertexArrays(1, array);
    for (GLuint* buffer : {&quadVertices, &quadTriangles, &cornerVertices, &cornerTriangles})
        glGenBuffers(1, buffer);

    auto attribute = [](GLuint index, int size, GLenum type, size_t stride, size_t offset) {
        glEnableVertexAttribArray(index);
        // Bytes arrive as 0 to 1, floats unchanged.
        glVertexAttribPointer(index, size, type, type == GL_UNSIGNED_BYTE, static_cast<GLsizei>(stride),
                              reinterpret_cast<const void*>(offset));
    };
    // Two arrays, so that painting an effect in the middle of a layer leaves the layer's quads as
    // they were sent.
    glBindVertexArray(quadArray);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, quadTriangles);
    glBindBuffer(GL_ARRAY_BUFFER, quadVertices);
    attribute(0, 3, GL_FLOAT, sizeof(DrawVertex), offsetof(DrawVertex, position));
    attribute(1, 2, GL_FLOAT, sizeof(DrawVertex), offsetof(DrawVertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, sizeof(DrawVertex), offsetof(DrawVertex, color));
    attribute(3, 1, GL_UNSIGNED_BYTE, sizeof(DrawVertex), offsetof(DrawVertex, grey));
    glBindVertexArray(cornerArray);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, cornerTriangles);
    glBindBuffer(GL_ARRAY_BUFFER, cornerVertices);
    attribute(0, 3, GL_FLOAT, sizeof(WorldList::Corner), offsetof(WorldList::Corner, position));
    attribute(1, 2, GL_FLOAT, sizeof(WorldList::Corner), offsetof(WorldList::Corner, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, sizeof(WorldList::Corner), offsetof(WorldList::Corner, color));
    // Whoever binds a buffer of triangles next would otherwise change the last array.
    glBindVertexArray(0);
}

GlPainter::State::~State() {
    // The card is a member and cleans up after this body, so the context must stay current until
    // then.
    glDeleteTextures(1, &records);
    for (GLuint* array : {&quadArray, &cornerArray})
        glDeleteVertexArrays(1, array);
    for (GLuint* buffer : {&quadVertices, &quadTriangles, &cornerVertices, &cornerTriangles})
        glDeleteBuffers(1, buffer);
}

// The world ----------------------------------------------------------------------------------------------------------

static void SetColor(GLint place, Vector3 color) {
    glUniform3f(place, color.x, color.y, color.z);
}

static std::string MeshDefines(int shade, bool linear, bool edge, bool pictured, bool shrouded) {
    // The text is also the key under which the program is kept. Outlines ignore the shade, so
    // looks that differ in it share the program of their edge.
    std::string defines = "#define SHADE " + std::to_string(edge ? 0 : shade) + "\n";
    if (linear) defines += "#define LINEAR\n";
    if (edge) defines += "#define EDGE\n";
    if (pictured) defines += "#define PICTURE\n";
    if (shrouded) defines += "#define SHROUD\n";
    return defines;
}

void GlPainter::State::UseMeshProgram(const Frame::Sight& sight, const WorldList::Step& step, bool linear, bool edge) {
    const WorldList& list = sight.list;
    // An outline carries no picture, and plain looks stay out of the shroud.
    bool pictured = step.texture && !edge, shrouded = list.shroud.texture && step.look.shade != Look::Plain;
    if (pictured) glBindTexture(GL_TEXTURE_2D, card.TextureOf(step.texture));
    GlProgram& program = card.Use(GlCard::Meshes, MeshDefines(step.look.shade, linear, edge, pictured, shrouded));
    glUniform1i(program.At("records"), 1);
    // Matrices come first in the records, then parts of four groups each. If the parts begin at
    // group 3, part 2 begins at 3 + 2 * 4 = 11.
    glUniform1i(program.At("firstPart"), list.firstPart + step.first * 4);
    glUniformMatrix4fv(program.At("toScreen"), 1, GL_FALSE, list.toScreen.m);
    // The screen spans two units, so a pixel is 2 / width: a line of 1.5 at a width of 1920 is
    // about 0.0016.
    glUniform2f(program.At("line"), 2 * sight.line / static_cast<float>(sight.width),
                2 * sight.line / static_cast<float>(sight.height));
    SetColor(program.At("eye"), list.eye);
    SetColor(program.At("toLight"), sight.toLight);
    SetColor(program.At("light"), Linear(sight.light) * 1.12f);
    SetColor(program.At("ambient"), Linear(sight.ambient));
    Vector3 haze = Linear(sight.background);
    // The last number is zero without perspective.
    glUniform4f(program.At("haze"), haze.x, haze.y, haze.z, list.inPerspective ? 0.008f : 0);
    glUniform1f(program.At("grey"), sight.grey);
    glUniform1f(program.At("ground"), sight.ground);
    glUniform1f(program.At("opaque"), step.look.blend == Look::Solid);
    glUniform1f(program.At("glows"), step.look.blend == Look::Additive);
    if (!shrouded) return;
    const auto& shroud = list.shroud;
    glUniform1i(program.At("shroud"), 2);
    // Sends the reciprocal of the size: an area 50 wide gives 0.02.
    glUniform4f(program.At("shroudArea"), shroud.corner.x, shroud.corner.y, 1 / shroud.size.x, 1 / shroud.size.y);
}

void GlPainter::State::PaintMeshes(const Frame::Sight& sight, const WorldList::Step& step, bool linear, bool edge) {
    // Fetched before the array is bound below, since sending a mesh binds arrays itself.
    const CardMesh& mesh = card.MeshOf(*step.mesh);
    UseMeshProgram(sight, step, linear, edge);
    bool solid = step.look.blend == Look::Solid;
    // See-through, shaded and closed: such a figure is drawn twice, depth first.
    bool ghost = step.look.blend == Look::Alpha && step.look.shade != Look::Plain && step.mesh->closed;
    auto set = [](GLenum what, bool on) { on ? glEnable(what) : glDisable(what); };
    set(GL_BLEND, !solid);
    set(GL_CULL_FACE, edge || step.mesh->closed);
    // Mirroring reverses the order in which corners run, so the front must be redefined or the
    // figure would show its inside.
    glFrontFace(step.mirrored ? GL_CCW : GL_CW);
    // An outline keeps the faces turned away, so that its near side doesn't cover the figure.
    glCullFace(edge ? GL_FRONT : GL_BACK);
    glBindVertexArray(mesh.array);
    // One call for all instances of the step; their data are looked up in the records from
    // `firstPart` on.
    auto draw = [&] { glDrawElementsInstanced(GL_TRIANGLES, mesh.count, GL_UNSIGNED_INT, nullptr, step.count); };
    if (ghost) {  // its own far side must not shine through
        // Writes the nearest depth without colour. The draw below then passes where its depth
        // equals that, which needs the `GL_LEQUAL` set in `PaintSight`.
        glDepthMask(GL_TRUE);
        glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
        draw();
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    }
    // What lets light through must not hide what is drawn behind it later.
    glDepthMask(solid);
    set(GL_POLYGON_OFFSET_FILL, !solid && !ghost);  // marks on the ground lie on top of it
    set(GL_STENCIL_TEST, step.wideOutline);         // such a line runs only where the figure itself is not
    // The figure writes 1 wherever it is visible, and its outline is then drawn where there is no
    // 1. This is why the figure has to come first.
    glStencilFunc(edge ? GL_NOTEQUAL : GL_ALWAYS, 1, 255);
    glStencilOp(GL_KEEP, GL_KEEP, edge ? GL_KEEP : GL_REPLACE);
    draw();
    // Both would otherwise leak into the next step, as `PaintCorners` doesn't set them.
    glDisable(GL_STENCIL_TEST);
    glDisable(GL_POLYGON_OFFSET_FILL);
}

void GlPainter::State::PaintCorners(const Frame::Sight& sight, const WorldList::Step& step, bool linear) {
    glBindTexture(GL_TEXTURE_2D, card.TextureOf(step.texture));
    GlProgram& program = card.Use(GlCard::Quads, linear ? "#define LINEAR\n" : "");
    glUniformMatrix4fv(program.At("toScreen"), 1, GL_FALSE, sight.list.toScreen.m);
    glUniform1f(program.At("flatness"), 0);
    glUniform1f(program.At("grey"), sight.grey);
    glUniform1f(program.At("glows"), step.look.blend == Look::Additive);
    glEnable(GL_BLEND);
    // Meshes in front still hide these quads, but the quads don't hide one another.
    glDepthMask(GL_FALSE);
    glDisable(GL_CULL_FACE);
    glBindVertexArray(cornerArray);
    // The offset is in bytes: quad 10 starts at 10 * 6 * 4 = 240.
    glDrawElements(GL_TRIANGLES, step.count * 6, GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(static_cast<size_t>(step.first) * 6 * sizeof(uint32_t)));
}

void GlPainter::State::SendRecords(const std::vector<float>& numbers) {
    // Rounds up: 2500 groups take 3 rows.
    int groups = static_cast<int>(numbers.size() / 4), rows = (groups + RecordsAcross - 1) / RecordsAcross;
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, records);
    if (rows > recordRows) {
        // Grows to a power of two, 3 rows to 4, and doesn't shrink, so new storage is seldom
        // needed.
        recordRows = static_cast<int>(std::bit_ceil(static_cast<unsigned>(rows)));
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA32F, RecordsAcross, recordRows, 0, GL_RGBA, GL_FLOAT, nullptr);
        // These are numbers, not colours: mixing neighbours would spoil them, and float textures
        // can't be filtered without an extension.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    }
    // Full rows and the started one go separately, because one rectangle would read past the end
    // of the numbers. Of 2500 groups, 2 rows go first, then 452 groups into row 2.
    int whole = groups / RecordsAcross, rest = groups % RecordsAcross;
    if (whole) glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, RecordsAcross, whole, GL_RGBA, GL_FLOAT, numbers.data());
    if (rest)
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, whole, rest, 1, GL_RGBA, GL_FLOAT,
                        numbers.data() + static_cast<size_t>(whole) * RecordsAcross * 4);
}

void GlPainter::State::SendCorners(const WorldList& list) {
    indices.clear();
    // The list gives the first corner of each quad; 8 becomes 8, 9, 10 and 8, 10, 11. Its order is
    // the order of drawing.
    for (uint32_t first : list.quads)
        indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    // The upload of triangles below goes to the buffer of this array.
    glBindVertexArray(cornerArray);
    glBindBuffer(GL_ARRAY_BUFFER, cornerVertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(list.corners.size() * sizeof(WorldList::Corner)),
                 list.corners.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(uint32_t)), indices.data(),
                 GL_STREAM_DRAW);
}

void GlPainter::State::PaintSight(const Frame::Sight& sight, bool linear) {
    const WorldList& list = sight.list;
    // Returns before any state is touched.
    if (list.steps.empty()) return;
    SendRecords(list.records);
    if (!list.quads.empty()) SendCorners(list);
    if (list.shroud.texture) {
        // Asked for before unit 2 is chosen, because `TextureOf` switches to unit 0.
        GLuint texture = card.TextureOf(list.shroud.texture);
        glActiveTexture(GL_TEXTURE2);
        glBindTexture(GL_TEXTURE_2D, texture);
    }
    // `SendRecords` leaves unit 1 active; a picture bound there would replace the records.
    glActiveTexture(GL_TEXTURE0);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    // Pulls what is drawn with an offset slightly nearer, so it doesn't flicker on the surface it
    // lies on.
    glPolygonOffset(-1, -2);
    for (const WorldList::Step& step : list.steps) {
        if (!step.mesh) {
            PaintCorners(sight, step, linear);
            continue;
        }
        PaintMeshes(sight, step, linear, false);
        // After the figure, whose stencil and depth it relies on.
        if (step.look.outline) PaintMeshes(sight, step, linear, true);
    }
    // Clearing the depth obeys this mask, so it must be on again before the next clear.
    glDepthMask(GL_TRUE);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
}

/// Draws what several cameras see one over the other, then smooths the edges. Answers the canvas that holds it.
int GlPainter::State::PaintWorld(const std::vector<const Frame::Sight*>& sights) {
    // The first sight sets the size for all; there must be at least one.
    int index = card.CanvasFor(sights[0]->width, sights[0]->height);
    const Canvas canvas = card.CanvasAt(index);
    glBindFramebuffer(GL_FRAMEBUFFER, canvas.rough);
    glViewport(0, 0, canvas.width, canvas.height);
    for (const Frame::Sight* sight : sights) {
        bool first = sight == sights[0], filled = sight->clear == Clear::Color;
        // A camera that doesn't fill the background clears to full transparency, so whatever lies
        // below the canvas shows through.
        float cover = filled ? sight->background.a : 0;
        // Multiplied by the cover, as blending expects of each colour here.
        Vector3 color = Linear(sight->background) * cover;
        glClearColor(color.x, color.y, color.z, cover);
        // The first camera clears everything, since a reused canvas still holds an old picture.
        // Later ones wipe the colour if they fill, and the depth unless they clear nothing, in
        // which case their things mix with those before.
        glClear((first || filled ? GL_COLOR_BUFFER_BIT : 0u) |
                (first || sight->clear != Clear::None ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0u));
        PaintSight(*sight, true);
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, canvas.rough);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, canvas.smooth);
    // Merges the samples of each pixel. With samples, OpenGL ES demands equal rectangles on both
    // sides.
    glBlitFramebuffer(0, 0, canvas.width, canvas.height, 0, 0, canvas.width, canvas.height, GL_COLOR_BUFFER_BIT,
                      GL_NEAREST);
    return index;
}

// Trials -------------------------------------------------------------------------------------------------------------

namespace {

constexpr Look Figure{Look::Solid, Look::Lit, true}, Hero{Look::Solid, Look::SoftLit, true},
    Petrified{Look::Solid, Look::Stone, true}, Furious{Look::Solid, Look::Rim, true},
    Unlit{Look::Solid, Look::Plain, false}, Effect{Look::Alpha, Look::Plain, false},
    Shadow{Look::Alpha, Look::Lit, false}, Corners{Look::Alpha, Look::Shroud, false};  // which no mesh has

/// What matches draw, in its different ways. `special`: with a wide outline, or as a ghost.
constexpr struct Trial {
    Look look;
    bool pictured = false, shrouded = false, special = false;
} Trials[] = {
    {Effect},
    {Effect, true},
    {Corners},
    {Corners, true},  // up to here interfaces show them too
    {Figure},
    {Figure, false, true},
    {Hero},
    {Hero, false, true},
    {Unlit},
    {Shadow, true},
    {Shadow, true, true},
    {Figure, false, false, true},
    {Figure, false, true, true},
    {Shadow, false, false, true},
    {Shadow, false, true, true},
    {Petrified},
    {Petrified, false, true},
    {Furious},
    {Furious, false, true},
};
// The first four rows are also tried for interfaces, so new rows for the world alone belong below
// them.
constexpr int TrialCount = static_cast<int>(std::size(Trials)), InterfaceTrials = 4;

}  // namespace

/// Draws a thing without area.
void GlPainter::State::Try(const Trial& trial, bool linear) {
    // One picture without smaller levels and one with them, made once and kept until the process
    // ends.
    static const std::shared_ptr<Texture> plain = Texture::Make(3, 3), levelled = Texture::Make(4, 4);
    levelled->levels = true;
    for (MeshData& mesh : nothing) {
        mesh.points.resize(3);
        // Valid indices, or `SoundTriangles` would drop them and nothing would be drawn. All three
        // points are the same, so no pixel is touched.
        mesh.triangles = {0, 1, 2};
    }
    nothing[1].closed = true;
    const bool isMesh = trial.look.shade != Look::Shroud, isSolid = trial.look.blend == Look::Solid;
    WorldList& list = tried.list;
    // Seven groups of four: three for the matrix, four for the part. Hence the parts start at 3.
    list.records.assign(28, 0);  // one matrix and one part
    list.firstPart = 3;
    list.corners.resize(4);
    list.quads = {0};
    list.shroud.texture = trial.shrouded ? plain.get() : nullptr;
    // What `special` means depends on the look: a solid one gets a wide outline, a see-through one
    // the closed mesh, which makes it a ghost.
    list.steps = {{isMesh ? &nothing[trial.special && !isSolid] : nullptr, trial.pictured ? levelled.get() : nullptr,
                   trial.look, false, trial.special && isSolid, 0, 1}};
    // Lines are divided by the size, which must not be zero.
    tried.width = tried.height = 1;
    PaintSight(tried, linear);
}

/// A driver finishes a program when it is first drawn with, and anew for another way of blending or smoothing: a fight
/// would wait for its effects. So all of them are tried before, one a frame from the beginning.
void GlPainter::State::TryNext(unsigned target) {
    // With 19 rows, numbers 0 to 18 run with samples, 19 to 37 without, and 38 to 41 as
    // interfaces; after these 42 frames nothing is left to do.
    if (trials >= 2 * TrialCount + InterfaceTrials) return;
    const int number = trials++, inInterface = number - 2 * TrialCount;
    // Drawn into the target itself, which is still bound, since that is where effects of
    // interfaces go.
    if (inInterface >= 0) return Try(Trials[inInterface], false);
    const bool isSmooth = number < TrialCount;
    // A canvas of one pixel suffices, as the kind of framebuffer matters and not its size.
    glBindFramebuffer(GL_FRAMEBUFFER, card.CanvasAt(card.CanvasFor(1, 1, isSmooth)).rough);
    Try(Trials[number % TrialCount], true);
    glBindFramebuffer(GL_FRAMEBUFFER, target);
}

// Flat things --------------------------------------------------------------------------------------------------------

void GlPainter::State::SendQuads(const DrawVertex* vertices, size_t count) {
    // Replaces the quads sent before, so whatever draws from those must be done.
    glBindVertexArray(quadArray);
    glBindBuffer(GL_ARRAY_BUFFER, quadVertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(count * sizeof(DrawVertex)), vertices, GL_STREAM_DRAW);
    int needed = static_cast<int>(count / 4);
    // The indices are the same for any quads, so they are sent again only when there are more than
    // ever before.
    if (needed <= knownQuads) return;
    // At least doubles: 1500 quads after 1024 make room for 2048.
    knownQuads = std::max(needed, std::max(1024, knownQuads * 2));
    indices.clear();
    for (uint32_t first = 0; first < static_cast<uint32_t>(knownQuads) * 4; first += 4)
        indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(uint32_t)), indices.data(),
                 GL_STATIC_DRAW);
}

// These draw quads out of those that were sent last.

static const void* QuadAt(int firstVertex) {
    // Four vertices have six indices of four bytes: vertex 8 begins quad 2, at byte 48.
    return reinterpret_cast<const void*>(static_cast<size_t>(firstVertex) / 4 * 6 * sizeof(uint32_t));
}

void GlPainter::State::PaintFlat(const Texture* texture, const Matrix& toScreen, int first, int count) {
    glActiveTexture(GL_TEXTURE0);
    // No picture gives the white one, which leaves the colours of the vertices.
    glBindTexture(GL_TEXTURE_2D, card.TextureOf(texture));
    GlProgram& program = card.Use(GlCard::Quads);
    glUniformMatrix4fv(program.At("toScreen"), 1, GL_FALSE, toScreen.m);
    glUniform1f(program.At("flatness"), 1);
    glUniform1f(program.At("grey"), 0);
    glUniform1f(program.At("glows"), 0);
    glBindVertexArray(quadArray);
    // The count is in vertices: 8 of them are 2 quads, thus 12 indices.
    glDrawElements(GL_TRIANGLES, count / 4 * 6, GL_UNSIGNED_INT, QuadAt(first));
}

void GlPainter::State::ShowCanvas(int canvas, const Matrix& toScreen, float corners, int first, int count) {
    glActiveTexture(GL_TEXTURE0);
    // Stretched over the quad, so a canvas with less detail still fills its place.
    glBindTexture(GL_TEXTURE_2D, card.CanvasAt(canvas).seen);
    GlProgram& program = card.Use(GlCard::Show);
    glUniformMatrix4fv(program.At("toScreen"), 1, GL_FALSE, toScreen.m);
    glUniform1f(program.At("corners"), corners);
    glBindVertexArray(quadArray);
    glDrawElements(GL_TRIANGLES, count / 4 * 6, GL_UNSIGNED_INT, QuadAt(first));
}

static const DrawVertex* WholeScreen(Color color) {
    // Shared by all calls: send the corners before asking for another colour. They need no matrix,
    // being in screen units already.
    static DrawVertex corners[4] = {
        {{-1, -1, 0}, {0, 0}}, {{-1, 1, 0}, {0, 1}}, {{1, 1, 0}, {1, 1}}, {{1, -1, 0}, {1, 0}}};
    for (DrawVertex& corner : corners)
        corner.color = ToRgba(color);
    return corners;
}

void GlPainter::State::PaintEffect(const Frame& frame, const Frame::Layer& layer, const DrawCommand& command,
                                   int sight) {
    if (command.clipped) {
        const Rect& clip = command.clip;
        // The clip is in units of the layer, while the scissor wants pixels from the bottom left.
        Vector3 low = layer.toScreen.Point({clip.x, clip.y, 0});
        Vector3 high = layer.toScreen.Point({clip.x + clip.width, clip.y + clip.height, 0});
        auto pixel = [](float share, int size) {
            // Maps -1 to 1 onto 0 to the size: 0.5 at 1280 pixels gives 960. Clamping keeps a clip
            // that reaches outside within the frame.
            return RoundToInt((Clamp(share, -1.0f, 1.0f) + 1) / 2 * static_cast<float>(size));
        };
        int x = pixel(low.x, frame.width), y = pixel(low.y, frame.height);
        glEnable(GL_SCISSOR_TEST);
        // A negative size would be an error in OpenGL; 0 lets nothing through.
        glScissor(x, y, std::max(pixel(high.x, frame.width) - x, 0), std::max(pixel(high.y, frame.height) - y, 0));
    }
    // Gives each effect a fresh depth, so that an earlier one can't hide it. With a clip, the
    // clear is confined to it as well.
    glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    // Not linear, because it goes straight to the target and not through a canvas.
    PaintSight(frame.SightAt(sight), false);
    glDisable(GL_SCISSOR_TEST);
}

void GlPainter::State::PaintLayer(const Frame& frame, const Frame::Layer& layer) {
    const DrawList& list = layer.list;
    // All quads of the layer are sent at once; commands pick theirs by first vertex and count.
    if (!list.vertices.empty()) SendQuads(list.vertices.data(), list.vertices.size());
    for (size_t i = 0; i < list.commands.size(); ++i) {
        const DrawCommand& command = list.commands[i];
        // Commands and sights match by index. A view or effect with -1 is skipped.
        int sight = layer.sights[i];
        if (command.kind == DrawCommand::Quads)
            PaintFlat(command.texture, layer.toScreen, command.first, command.count);
        else if (command.kind == DrawCommand::Effect && sight >= 0)
            PaintEffect(frame, layer, command, sight);
        else if (sight >= 0)
            ShowCanvas(canvasOfSight[static_cast<size_t>(sight)], layer.toScreen, 0, command.first, command.count);
    }
}

// The frame ----------------------------------------------------------------------------------------------------------

GlPainter::GlPainter() : state(std::make_unique<State>()) {}
// Defined here, where `State` is complete; a `unique_ptr` can't delete it otherwise.
GlPainter::~GlPainter() = default;

void GlPainter::SetSharpness(int level) {
    // Discards the canvases, so it belongs between two calls of `Paint`.
    state->card.SetSharpness(level);
}

void GlPainter::Paint(const Frame& frame, unsigned target) {
    State& s = *state;
    // Advances the frame number first, which frees the canvases of the last frame for reuse.
    s.card.BeginFrame();
    glEnable(GL_BLEND);
    // Colours already contain their opacity, so the source is added whole.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    s.canvasOfSight.clear();
    for (const Frame::Step& step : frame.steps) {  // what widgets show is drawn before them
        if (step.kind != Frame::Step::Flat) continue;
        const Frame::Layer& layer = frame.LayerAt(step.index);
        for (size_t i = 0; i < layer.sights.size(); ++i) {
            // Effects are left out: `PaintLayer` draws them in their place among the quads.
            if (layer.sights[i] < 0 || layer.list.commands[i].kind != DrawCommand::View) continue;
            auto sight = static_cast<size_t>(layer.sights[i]);
            s.canvasOfSight.resize(std::max(s.canvasOfSight.size(), sight + 1));
            s.canvasOfSight[sight] = s.PaintWorld({&frame.SightAt(layer.sights[i])});
        }
    }
    // Needed again after each `PaintWorld`, which leaves its canvas bound and the viewport at its
    // size.
    auto begin = [&] {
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
        // Takes in all worlds that follow directly and moves `i` past them. World, World, Flat,
        // World makes two canvases: one for the first two, one for the last.
        for (; i + 1 < frame.steps.size() && frame.steps[i + 1].kind == Frame::Step::World; ++i)
            sights.push_back(&frame.SightAt(frame.steps[i + 1].index));
        int canvas = s.PaintWorld(sights);
        begin();
        // Sent anew each time, as a layer in between may have replaced the quads.
        s.SendQuads(WholeScreen({}), 4);
        s.ShowCanvas(canvas, {}, sights[0]->list.inPerspective ? 0.3f : 0, 0, 4);
    }
    if (frame.fade.a > 0) {
        s.SendQuads(WholeScreen(frame.fade), 4);
        s.PaintFlat(nullptr, {}, 0, 4);
    }
    // At the very end, when its changes of state can no longer disturb the picture.
    s.TryNext(target);
    glBindVertexArray(0);
}

}  // namespace engine
