#include "hud/battle/ZKUILabel_PlayMessage.h"

#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "match/ZKScene_GamePlay.h"

void ZKUILabel_PlayMessage::Announce(Type type, const std::vector<ZKUnitEntity*>& units) {
    const ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton();
    const ZKUIEvent_GamePlay* screen = scene ? scene->uiEvent.get() : nullptr;
    if (screen && screen->playMessageView) screen->playMessageView->PlayMessage(type, units);
}
