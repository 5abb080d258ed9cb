#pragma once

#include <GLES3/gl3.h>

#include <map>
#include <string>

namespace engine {

/// A shader for the graphics card. Variants are made by names that are defined in front of the same source.
class GlProgram {
public:
    GlProgram(const char* vertex, const char* fragment, const std::string& defines);
    ~GlProgram();
    GlProgram(const GlProgram&) = delete;

    void Use() const { glUseProgram(program); }
    GLint At(const char* uniform);  // its place; -1 when the variant does without it

private:
    GLuint program = 0;
    std::map<std::string, GLint, std::less<>> places;
};

// The sources. Colours are worked with in linear light and come out encoded unless LINEAR is defined; opacity is
// multiplied in, so one blending rule serves clear and glowing things.

/// Meshes of the world. SHADE: 0 plain, 1 lit, 2 softly lit, 3 with a glowing rim, 4 turned to stone; EDGE draws the
/// outline.
extern const char* const MeshVertexSource;
extern const char* const MeshFragmentSource;
/// Quads with a picture, in the world and in interfaces.
extern const char* const QuadVertexSource;
extern const char* const QuadFragmentSource;
/// Brings what a camera has seen to the screen.
extern const char* const ShowVertexSource;
extern const char* const ShowFragmentSource;

}  // namespace engine
