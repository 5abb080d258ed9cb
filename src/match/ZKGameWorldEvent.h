#pragma once

#include "data/GameInfo.h"
#include "engine/Task.h"

class ZKUnitEntity;

/// The rules of deaths, rewards, level-ups and upgrades.
class ZKGameWorldEvent {
public:
    enum class ResultSubType { Normal, Disconnect, Surrender };

    static void ForceKill(ZKUnitEntity* victim, ZKUnitEntity* killer) { Die(victim, killer); }
    static void Die(ZKUnitEntity*, ZKUnitEntity*) {}  // victim, killer; each may be null
    static void RewardInPlayMoney(ZKUnitEntity* victim, ZKUnitEntity* receiver, int gold);

    // Commands of players.
    static void UpgradeFeature(ZKUnitEntity*, int, int) {}  // slot, choice
    static void ResetFeature(ZKUnitEntity*, int) {}         // slot
    static void Ping(ZKUnitEntity*, ZKUnitEntity*, int) {}  // sender, target, kind

    static engine::Task OnGameCompletedResult(GameInfo::Team winner, ResultSubType kind);
};
