#pragma once

#include <cstdint>

#include "engine/Math.h"

class ZKUnitEntity;

/// Puts a monster on the field for the summoner's side, one that has died before if there is any. Null when it cannot
/// be built.
ZKUnitEntity* SummonMonster(const ZKUnitEntity& summoner, uint8_t middleCode, engine::Vector3 position, int level);
