#pragma once

#include <string>

#include "engine/base/Math.h"
#include "engine/scene/Object.h"
#include "engine/system/Input.h"

// An interface as a finger finds it: by what lies under it, whoever that is.

/// The middle of a part, in pixels.
engine::Vector2 PixelOf(const engine::Object* part);

/// A short touch there, two frames long. False, and nothing is touched, when the part isn't there or is covered.
bool PressPart(const engine::Object* part);

/// A short stroke of a key.
void PressKey(engine::Key key);

/// The buttons of a screen that no finger can press, or that hold the list in which they lie. A line for each; empty
/// when all is well.
std::string TouchFaults(const engine::Object* screen);
