#pragma once

namespace engine {

/// Memory of the graphics card to paint frames into, in place of the window. Needs the context of `Painter`, and goes
/// before it.
class Offscreen {
public:
    Offscreen(int width, int height);
    ~Offscreen();
    Offscreen(const Offscreen&) = delete;
    Offscreen& operator=(const Offscreen&) = delete;

    unsigned Target() const { return target; }  // for `GlPainter::Paint`

private:
    unsigned target = 0, buffers[2] = {};
};

}  // namespace engine
