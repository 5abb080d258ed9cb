#include "hud/battle/ZKUIButton_TownPortal.h"

#include "ai/ZKPlayerControlAI.h"
#include "combat/ZKComponent_Buff.h"
#include "data/GameInfo.h"
#include "data/ZKGlobalData.h"
#include "hud/battle/BattleButton.h"
#include "sim/CTCTurnData.h"
#include "sim/ZKGameWorld.h"

void ZKUIButton_TownPortal::OnClick() {
    const ZKUnitEntity* hero = BattleButton::OwnHero();
    ZKGameWorld* world = ZKGameWorld::Singleton();
    if (!hero || !world || ZKGlobalData::Singleton()->isRejoining) return;
    if (hero->Buff() && hero->Buff()->IsBuffActive(ZKBuffDefine::TownPortalBuff)) return;

    world->Target = world->TargetNext = nullptr;
    if (GameInfo::Singleton()->isMultiPlay()) {
        CTCTurnData event;
        event.SetEvent(ZKTurnEventDefine::TownPortalButtonPressed);
        BattleButton::Send(event);
    } else if (ZKPlayerControlAI* agent = hero->PlayerAgent()) {
        agent->TownPortalCommand();
    }
    BattleButton::ShowTouch(object);
}
