/*
 * Holds the shader sources as text and builds programs from them at run time. A GlProgram sets the
 * version line, the caller's defines and the shared colour functions before a vertex and a
 * fragment source, compiles both and links them; failures are logged, not thrown. Both stages get
 * the same defines, so one name can switch them together. Uniform places are looked up by name and
 * remembered. Constructor, lookup and destructor all need a current OpenGL context.
 */
#include "engine/draw/GlProgram.h"

#include "engine/base/Log.h"

namespace engine {

// Goes in front of both stages. The factors of ToLinearFast add up to 1, as do those of
// ToScreenColor, so white stays white both ways; change them only as a set. Close to black the
// ToScreenColor formula dips below 0, which its outer clamp catches.
static const char* const Common = R"(
vec3 ToLinear(vec3 c) {
    return mix(c / 12.92, pow((c + 0.055) / 1.055, vec3(2.4)), step(vec3(0.04045), c));
}
// For every pixel: closer than the steps of a screen, and without powers.
vec3 ToLinearFast(vec3 c) { return c * (c * (c * 0.305306011 + 0.682171111) + 0.012522878); }
vec3 ToScreenColor(vec3 c) {
    vec3 root = sqrt(clamp(c, 0.0, 1.0)), fourth = sqrt(root);
    return clamp(0.662002687 * root + 0.684122060 * fourth - 0.323583601 * sqrt(fourth) - 0.0225411470 * c, 0.0, 1.0);
}
float Brightness(vec3 c) { return dot(c, vec3(0.2126, 0.7152, 0.0722)); }
)";

// Instance data comes from a texture 1024 texels wide: record 1030 is column 6 of row 1. Each
// instance takes four records: first matrix and outline width, tint, outline colour, picture scale
// and offset. A matrix is three records, one per row. The cross products turn normals rightly
// under uneven scaling, and their sign undoes mirroring. With EDGE the corner moves along its
// projected normal; multiplying by w cancels the later division, so the width on the screen
// doesn't shrink with distance. EDGE leaves facing unwritten, so it needs a fragment variant that
// doesn't read it, as SHADE 0.
const char* const MeshVertexSource = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec3 hull;  // the normal without edges, for the outline
layout(location = 3) in vec4 paint;
layout(location = 4) in vec2 uv;
layout(location = 5) in uint bone;

uniform highp sampler2D records;
uniform int firstPart;
uniform mat4 toScreen;
uniform vec2 line;  // a width of 1 on the screen

out vec4 color;
out vec2 place;
out vec3 facing;
out vec3 world;

vec4 Record(int index) { return texelFetch(records, ivec2(index & 1023, index >> 10), 0); }

void main() {
    int part = firstPart + gl_InstanceID * 4;
    vec4 head = Record(part), tint = Record(part + 1), map = Record(part + 3);
    int matrix = (int(head.x) + int(bone)) * 3;
    vec4 x = Record(matrix), y = Record(matrix + 1), z = Record(matrix + 2);
    vec4 at = vec4(position, 1.0);
    world = vec3(dot(x, at), dot(y, at), dot(z, at));
    // Normals keep square to surfaces that are stretched.
    vec3 nx = cross(y.xyz, z.xyz), ny = cross(z.xyz, x.xyz), nz = cross(x.xyz, y.xyz);
    float turned = sign(dot(x.xyz, nx));
    gl_Position = toScreen * vec4(world, 1.0);
#ifdef EDGE
    vec3 outward = turned * vec3(dot(nx, hull), dot(ny, hull), dot(nz, hull));
    vec4 way = toScreen * vec4(outward, 0.0);
    vec2 aside = (way.xy * gl_Position.w - gl_Position.xy * way.w) / line;
    gl_Position.xy += normalize(aside + vec2(1e-9)) * line * head.y * gl_Position.w;
    vec4 edge = Record(part + 2);
    color = vec4(ToLinear(edge.rgb), edge.a * tint.a);
#else
    facing = turned * vec3(dot(nx, normal), dot(ny, normal), dot(nz, normal));
    color = vec4(ToLinear(paint.rgb) * ToLinear(tint.rgb), paint.a * tint.a);
#endif
    place = uv * map.xy + map.zw;
}
)";

const char* const MeshFragmentSource = R"(
in vec4 color;
in vec2 place;
in vec3 facing;
in vec3 world;

uniform sampler2D picture;
uniform vec3 eye;
uniform vec3 toLight;
uniform vec3 light;
uniform vec3 ambient;
uniform vec4 haze;  // colour and thickness of the air
uniform float grey;
uniform float ground;  // 1: it lies at height 0
#ifdef SHROUD
uniform sampler2D shroud;
uniform vec4 shroudArea;  // corner, and 1 / size
#endif
uniform float opaque;  // 1: solid, 0: clear
uniform float glows;   // 1: adds to what is behind

out vec4 result;

vec3 Lit(vec3 paint, vec3 normal, vec3 toEye) {
    float slope = dot(normal, toLight);
    float around = slope * 0.5 + 0.5;
#if SHADE == 2
    float sun = around * around;
#else
    float sun = mix(around * around, max(slope, 0.0), 0.6);
#endif
    // Cool from the sky, warm from the ground, and little of both where things meet the ground.
    vec3 shade = ambient * mix(vec3(0.56, 0.48, 0.58), vec3(0.80, 0.94, 1.22), normal.y * 0.5 + 0.5);
    float lifted = mix(smoothstep(-0.1, 1.1, world.y) * 0.45 + 0.55, 1.0, max(max(normal.y, 0.0), 1.0 - ground));
    shade *= lifted;
    sun *= lifted * 0.5 + 0.5;
    float sheen = max(dot(normalize(toLight + toEye), normal), 0.0);
    sheen *= sheen;
    sheen *= sheen;
    sheen *= sheen;
    sheen *= sheen;
    sheen *= sheen * 0.10;
    return paint * (light * sun + shade) + light * sheen;
}

void main() {
    vec4 paint = color;
#ifdef PICTURE
    vec4 texel = texture(picture, place);
    paint *= vec4(ToLinearFast(texel.rgb / max(texel.a, 0.004)), texel.a);
#endif
    vec3 way = eye - world;
    vec3 c = paint.rgb;
#if SHADE > 0
    vec3 normal = normalize(gl_FrontFacing ? facing : -facing);
    vec3 toEye = normalize(way);
#if SHADE == 4
    c = vec3(0.36, 0.37, 0.40) * (0.55 + 0.9 * Brightness(c));
#endif
    c = Lit(c, normal, toEye);
#if SHADE == 3
    c += vec3(0.25, 0.62, 1.0) * pow(1.0 - max(dot(normal, toEye), 0.0), 2.2) * 1.2;
#endif
    // Light beyond white bends off softly.
    vec3 over = max(c - 0.8, 0.0);
    c = min(c, 0.8) + 0.2 * over / (over + 0.2);
#endif
#ifdef SHROUD
    float seen = smoothstep(0.0, 1.0, texture(shroud, (world.xz - shroudArea.xy) * shroudArea.zw).r);
    c = mix(mix(vec3(Brightness(c)), c, 0.55) * vec3(0.30, 0.34, 0.46), c, seen);
#endif
    float far = max(length(way) - 18.0, 0.0) * haze.a;
    c = mix(c, haze.rgb, far / (far + 1.0) * (1.0 - glows));
    c = mix(c, vec3(Brightness(c)), grey);
#ifndef LINEAR
    c = ToScreenColor(c);
#endif
    float cover = max(paint.a, opaque);
    result = vec4(c * cover, cover * (1.0 - glows));
}
)";

// With flatness 1, z becomes 0 before the division by w, so the near and far planes can't cut the
// quad.
const char* const QuadVertexSource = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 paint;
layout(location = 3) in float drained;

uniform mat4 toScreen;
uniform float flatness;  // 1: at no depth, as interfaces are

out vec4 color;
out vec2 place;
out float drain;

void main() {
    gl_Position = toScreen * vec4(position, 1.0);
    gl_Position.z *= 1.0 - flatness;
    color = paint;
    place = uv;
    drain = drained;
}
)";

// The picture's colours already hold its opacity. LINEAR therefore divides it out before the
// curve, which holds for plain colours only, and multiplies it back in as part of cover; otherwise
// only the opacity of the vertex colour is still missing. Grey counts for the whole draw and drain
// for each vertex, and the stronger wins.
const char* const QuadFragmentSource = R"(
in vec4 color;
in vec2 place;
in float drain;

uniform sampler2D picture;
uniform float grey;
uniform float glows;

out vec4 result;

void main() {
    vec4 texel = texture(picture, place);
    float cover = texel.a * color.a;
#ifdef LINEAR
    vec3 c = ToLinearFast(texel.rgb / max(texel.a, 0.004)) * ToLinearFast(color.rgb) * cover;
#else
    vec3 c = texel.rgb * color.rgb * color.a;
#endif
    c = mix(c, vec3(Brightness(c)), max(grey, drain));
    result = vec4(c, cover * (1.0 - glows));
}
)";

const char* const ShowVertexSource = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 paint;

uniform mat4 toScreen;

out vec4 color;
out vec2 place;

void main() {
    gl_Position = toScreen * vec4(position, 1.0);
    gl_Position.z = 0.0;
    color = paint;
    place = uv;
}
)";

// Expects linear colours and encodes them here, after the darkening; the tint is applied to the
// encoded result. The bright spot lies off the middle at 0.46, 0.56, yet all four corners reach
// the full effect: with corners at 0.2 red falls to 0.79 there and blue only to 0.84.
const char* const ShowFragmentSource = R"(
in vec4 color;
in vec2 place;

uniform sampler2D picture;
uniform float corners;  // how much darker they are than the middle: the board lies in lamp light

out vec4 result;

void main() {
    vec4 seen = texture(picture, place);
    vec2 aside = place - vec2(0.46, 0.56);
    vec3 c = seen.rgb / max(seen.a, 0.004) * (1.0 - corners * vec3(1.05, 1.0, 0.8) * smoothstep(0.1, 0.62, dot(aside, aside) * 1.6));
    result = vec4(ToScreenColor(c) * color.rgb * seen.a, seen.a) * color.a;
}
)";

// Returns the shader even when it doesn't compile; linking then fails as well and logs a second
// message.
static GLuint Compile(GLenum kind, const std::string& source) {
    GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint fine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
    if (!fine) {
        char log[1024] = {};
        glGetShaderInfoLog(shader, sizeof log, nullptr, log);
        Log::Error("Shader does not compile: {0}", log);
    }
    return shader;
}

GlProgram::GlProgram(const char* vertex, const char* fragment, const std::string& defines) {
    // The version has to be the very first line, and the defines must stand before any source that
    // tests them. Several defines need line breaks between them.
    std::string head = "#version 300 es\nprecision highp float;\nprecision highp int;\n" + defines + Common;
    GLuint shaders[] = {Compile(GL_VERTEX_SHADER, head + vertex), Compile(GL_FRAGMENT_SHADER, head + fragment)};
    program = glCreateProgram();
    for (GLuint shader : shaders)
        glAttachShader(program, shader);
    glLinkProgram(program);
    // Attached shaders are only marked here; OpenGL frees them together with the program.
    for (GLuint shader : shaders)
        glDeleteShader(shader);
    GLint fine = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &fine);
    if (!fine) {
        char log[1024] = {};
        glGetProgramInfoLog(program, sizeof log, nullptr, log);
        Log::Error("Shader does not link: {0}", log);
    }
}

GlProgram::~GlProgram() {
    glDeleteProgram(program);
}

GLint GlProgram::At(const char* uniform) {
    auto found = places.find(uniform);
    // The answer -1 is remembered too, so a uniform that a variant lacks is asked for once; OpenGL
    // ignores values set at -1.
    if (found == places.end()) found = places.emplace(uniform, glGetUniformLocation(program, uniform)).first;
    return found->second;
}

}  // namespace engine
