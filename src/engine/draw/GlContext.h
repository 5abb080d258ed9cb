#pragma once

#include <memory>

namespace engine {

class GlPainter;

/// The painter of the window, or one that needs no window and stays until the process ends. Its context is current when
/// the call returns; null when this machine can't draw.
GlPainter* Painter();
/// The window tells when its context begins and ends.
void SetWindowPainter(std::unique_ptr<GlPainter> painter);

}  // namespace engine
