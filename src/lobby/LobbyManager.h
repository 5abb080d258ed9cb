#pragma once

#include "engine/scene/Object.h"
#include "lobby/champions/UILobbyChampPopup.h"
#include "ui/UILobbyInfoMsg.h"

/// The frame around all lobby screens.
class LobbyManager : public engine::Component {
public:
    static LobbyManager* Singleton() { return *current; }  // null outside the lobby

    void Loaded() override { *current = this; }
    void Pause() { isPause = true; }  // stops asking for answers, before another scene takes over

    static UILobbyInfoMsg* GetInfoMsg() { return Singleton() ? Singleton()->infoMsg.Get() : nullptr; }

    bool isPause = false;
    engine::Ref<UILobbyInfoMsg> infoMsg;
    engine::Ref<UILobbyChampPopup> champPanel;

private:
    static inline engine::Single<engine::Ref<LobbyManager>> current;
};
