#pragma once

#include "engine/base/Math.h"

namespace engine {
class Object;
}

/// Moves a part of the interface to a point of the screen, in pixels; its depth stays.
void MoveToPixel(engine::Object* part, engine::Vector2 pixels);
