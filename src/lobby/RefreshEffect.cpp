/*
 * Places a short-lived effect at an object's position, as a child of the lobby, and destroys it
 * after 1.5 seconds. Without a lobby or a place nothing happens.
 */
#include "lobby/RefreshEffect.h"

#include "engine/interface/Widgets.h"
#include "engine/scene/Scene.h"
#include "lobby/LobbyManager.h"

static engine::Task Gleam(engine::Ref<engine::Object> effect) {
    co_await engine::WaitForSeconds{1.5f};
    // The reference is tested after the wait, since the effect may have been destroyed by then.
    if (effect) effect->Destroy();
}

void ShowRefreshEffect(const engine::Object* place) {
    LobbyManager* lobby = LobbyManager::Singleton();
    engine::Object* effect = lobby && place ? engine::Instantiate("Lobby/Ui_Inforefresh_Fx", lobby->object) : nullptr;
    if (!effect) return;
    effect->SetPosition(place->Position());
    if (auto* panel = effect->Get<engine::Panel>()) panel->depth = 600;  // over any popup
    engine::Start(lobby, Gleam(effect));
}
