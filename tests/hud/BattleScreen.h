#pragma once

#include "RegisterRooms.h"
#include "data/ResourceInfoManager.h"
#include "engine/Clock.h"
#include "engine/Template.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKUnitEntity.h"
#include "support/Screen.h"
#include "support/TestWorld.h"

/// A match with the local player's champion, and a screen for parts of the battle interface.
struct BattleScreen {
    explicit BattleScreen(std::unique_ptr<ZKGameMissionBase> mission = nullptr)
        : match(std::move(mission)), hero(match.Player()), scene(ZKScene_GamePlay::Singleton()) {
        RegisterRooms();
        scene->uiEvent = std::make_unique<ZKUIEvent_GamePlay>(*scene);
    }

    /// Makes a part from its template and shows it.
    template <class T>
    T* Open(const std::string& name) {
        engine::Object* part = engine::Instantiate("Base/UI/Prefabs/Battle/" + name, screen.root->object);
        part->SetVisible(true);
        screen.Frame();
        return part->Get<T>();
    }

    TestWorld match;
    Screen screen{match.app};
    ZKUnitEntity* hero;
    ZKScene_GamePlay* scene;
};
