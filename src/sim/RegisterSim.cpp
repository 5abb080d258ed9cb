#include "sim/RegisterSim.h"

#include "engine/Values.h"
#include "sim/ZKUnitEntity.h"

void RegisterSim() {
    engine::Describe<ZKUnitEntity>("ZKUnitEntity").Operation<&ZKUnitEntity::ResetDestructable>("ResetDestructable");
}
