#pragma once

#include "engine/Object.h"

/// The frame around all lobby screens.
class LobbyManager : public engine::Component {
public:
    static LobbyManager* Singleton() { return *current; }  // null outside the lobby

    void Loaded() override { *current = this; }
    void Pause() { isPause = true; }  // stops asking for answers, before another scene takes over

    bool isPause = false;

private:
    static inline engine::Single<engine::Ref<LobbyManager>> current;
};
