#pragma once

#include <cstdint>

#include "engine/base/Math.h"

class ZKUnitEntity;

// Units that a champion calls to the field for a while. They fight like minions of his side, and what they kill is
// his. Whoever calls them keeps them: each use of a skill knows its own, and dismisses those.

/// One of a kind; in a wall it appears beside it. The code of the champion himself makes a double of him, whose death
/// concerns nobody. Null when it cannot be built.
ZKUnitEntity* CallServant(ZKUnitEntity& summoner, uint32_t entityCode, engine::Vector3 position, int level);

/// The servant vanishes, and nobody has killed it. Nothing happens when there is none or it has died before.
void DismissServant(ZKUnitEntity* servant);
