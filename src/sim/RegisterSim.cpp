/*
 * Describes the unit class to the engine, with `ResetDestructable` as its named operation.
 */
#include "sim/RegisterSim.h"

#include "engine/scene/Values.h"
#include "sim/ZKUnitEntity.h"

void RegisterSim() {
    engine::Describe<ZKUnitEntity>("ZKUnitEntity").Operations<&ZKUnitEntity::ResetDestructable>();
}
