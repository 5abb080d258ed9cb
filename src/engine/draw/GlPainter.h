#pragma once

#include <memory>

namespace engine {

class Frame;

/// Draws frames with OpenGL ES 3.0 and keeps what the graphics card holds: meshes, pictures, shaders. One for each
/// context; the context must be current in every call.
class GlPainter {
public:
    GlPainter();
    ~GlPainter();

    /// Into that frame buffer, which has colour, depth and stencil; 0 is the window.
    void Paint(const Frame& frame, unsigned target);

    /// How carefully worlds are drawn: at 0 with smooth edges, at 1 without, then more coarsely.
    void SetSharpness(int level);

private:
    struct State;
    std::unique_ptr<State> state;
};

}  // namespace engine
