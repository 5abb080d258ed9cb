#pragma once

#include "engine/base/Task.h"
#include "engine/scene/Object.h"

/// Fades the result board of a battle in, with its plate "Win" or "Lose", and leaves time to read it.
engine::Task ShowResultPlate(engine::Ref<engine::Object> board, bool isWon);
