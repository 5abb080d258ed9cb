/*
 * Greys the button while the champion is dead and turns a tap into the order that takes him home.
 * A tap does nothing without a champion, during a rejoin, or while the portal's buff is already on
 * him.
 */
#include "hud/battle/ZKUIButton_TownPortal.h"

#include "combat/ZKComponent_Buff.h"
#include "data/ZKGlobalData.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Values.h"
#include "hud/battle/BattleButton.h"
#include "hud/input/PlayerOrder.h"
#include "sim/ZKGameWorld.h"

void ZKUIButton_TownPortal::Frame() {
    const ZKUnitEntity* hero = BattleButton::OwnHero();
    if (auto* sprite = Get<engine::Sprite>()) sprite->grey = hero && hero->IsDead();
}

void ZKUIButton_TownPortal::OnClick() {
    const ZKUnitEntity* hero = BattleButton::OwnHero();
    ZKGameWorld* world = ZKGameWorld::Singleton();
    if (!hero || !world || ZKGlobalData::Singleton()->isRejoining) return;
    if (hero->Buff() && hero->Buff()->IsBuffActive(ZKBuffDefine::TownPortalBuff)) return;

    // The present target and the next one are dropped before the order is given, so that neither
    // is left to pursue on the way home.
    world->Target = world->TargetNext = nullptr;
    PlayerOrder(*hero, ZKTurnEventDefine::TownPortalButtonPressed).Give();
    BattleButton::ShowTouch(object);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKUIButton_TownPortal() {
    engine::Describe<ZKUIButton_TownPortal>("ZKUIButton_TownPortal").Operations<&ZKUIButton_TownPortal::OnClick>();
}
