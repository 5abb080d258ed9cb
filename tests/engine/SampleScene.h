#pragma once

#include "engine/scene/Object.h"

/// A figure out of simple solids, joined to one mesh.
engine::Object* MakePuppet(engine::Vector3 place, float facing, engine::Color coat, engine::Color hat);

/// A bit of everything that can be seen: figures in all looks, scenery, effects, status bars, texts, a portrait.
void MakeSampleScene();
