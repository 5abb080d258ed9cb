#pragma once

#include "engine/Object.h"
#include "engine/Task.h"

/// Fades the result board of a battle in, with its plate "Win" or "Lose", and leaves time to read it.
engine::Task ShowResultPlate(engine::Ref<engine::Object> board, bool isWon);
