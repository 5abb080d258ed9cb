#pragma once

#include "hud/input/PlayerOrder.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"

/// The player's champion sets out for the opponents' base, into all that fights there, unless he is dead.
inline void WalkToCitadel() {
    const ZKUnitEntity* hero = ZKScene_GamePlay::OwnHero();
    if (!hero || hero->IsDead()) return;
    PlayerOrder order(*hero, ZKTurnEventDefine::MoveToDestination);
    order.destnation = ZKGameWorld::Singleton()->EnemyInfo()->citadel->Position();
    order.Give();
}
