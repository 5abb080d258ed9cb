#pragma once

#include <memory>

#include "match/ZKSceneBase.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKSlaveTurnClient.h"

class ZKInputEvent_GamePlay;
class ZKUIEvent_GamePlay;
class ZKUnitEntity;

/// The match scene: sets a match up and drives it.
class ZKScene_GamePlay : public ZKSceneBase {
public:
    static ZKScene_GamePlay* Singleton() { return *current; }  // null outside a match scene

    void Loaded() override {
        ZKSceneBase::Loaded();
        *current = this;
    }

    ZKFixedUpdator* FixedUpdator() const { return ZKFixedUpdator::Singleton(); }
    ZKSlaveTurnClient* SlaveTurnClient() const { return ZKSlaveTurnClient::Singleton(); }  // null in single play

    void spawnDataInit() {}  // lets the scene's own settings decide when minions come

    ZKUnitEntity* myCharacter = nullptr;  // the local player's hero
    engine::Ref<ZKUIEvent_GamePlay> uiEvent;
    std::shared_ptr<ZKInputEvent_GamePlay> inputEvent;  // null until the match is set up
    int route = 0;                                      // lanes that waves have been sent along, in turn

private:
    static inline engine::Single<engine::Ref<ZKScene_GamePlay>> current;
};
