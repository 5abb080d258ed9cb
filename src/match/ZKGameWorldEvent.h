#pragma once

class ZKUnitEntity;

/// The rules of deaths, rewards, level-ups and upgrades.
class ZKGameWorldEvent {
public:
    static void Die(ZKUnitEntity*, ZKUnitEntity*) {}  // victim, killer; each may be null
    static void RewardInPlayMoney(ZKUnitEntity* victim, ZKUnitEntity* receiver, int gold);
};
