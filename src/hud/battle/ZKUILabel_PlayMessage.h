#pragma once

#include <vector>

#include "engine/Object.h"

class ZKUnitEntity;

/// The banner that announces kills, waves and fallen towers, one after another.
class ZKUILabel_PlayMessage : public engine::Component {
public:
    enum class Type {
        Start,
        SpawnMinion,
        SpawnSuperMinion,
        AwakeEntking,
        TowerDestroyed,
        ChampionKill,
        Thwarted,
        Custom
    };

    /// Units by kind: the tower's killer, or a champion's killer and the victim; else none.
    void PlayMessage(Type, const std::vector<ZKUnitEntity*>& = {}) {}
    static void Announce(Type type, const std::vector<ZKUnitEntity*>& units = {});  // in the match that is on screen
};
