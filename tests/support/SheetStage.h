#pragma once

#include "engine/scene/Object.h"

/// Ground, light and a camera over it, as in a match, for pictures that show many things side by side.
struct SheetStage {
    float width = 10, depth = 10;  // of what the camera sees, in units
    int strips = 1;                // grass and stone in turn, from left to right
    float pitch = 50;              // degrees that the camera looks down
};
void MakeStage(const SheetStage& stage);

/// A simple solid. Without a parent it stands by itself.
engine::Object* MakePart(engine::Object* parent, engine::Vector3 place, engine::Vector3 size, engine::Color color,
                         const char* shape = "capsule");
