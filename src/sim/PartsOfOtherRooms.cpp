// What units need to link while the rooms of their parts are being filled. Whoever lands one of these classes deletes
// its lines here; the linker names what is defined twice.

#include "match/ZKGameWorldEvent.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKUnitEntity.h"

// ZKGameWorldEvent

void ZKGameWorldEvent::RewardInPlayMoney(ZKUnitEntity*, ZKUnitEntity* receiver, int gold) {
    if (receiver->Inventory()) receiver->Inventory()->AddMoney(static_cast<float>(gold));
}

engine::Task ZKGameWorldEvent::OnGameCompletedResult(GameInfo::Team, ResultSubType) {
    co_return;
}
