#pragma once

#include "hud/input/PlayerOrder.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"

/// The player's champion sets out for the end of the match, unless he is dead.
inline void AttackCitadel() {
    const ZKUnitEntity* hero = ZKScene_GamePlay::OwnHero();
    if (!hero || hero->IsDead()) return;
    PlayerOrder order(*hero, ZKTurnEventDefine::AttackToDestination);
    order.destnation = ZKGameWorld::Singleton()->EnemyInfo()->citadel->Position();
    order.Give();
}
