#pragma once

#include <string>

#include "engine/draw/Shot.h"  // whoever tests what players see looks at it too
#include "engine/scene/Object.h"

/// What a player would find wrong with an interface: pictures that don't exist, and texts without words in his
/// language, too small to read, cut off, outside the screen or lying over each other. A line for each; empty when all
/// is well.
std::string LayoutFaults(const engine::Object* interface);
