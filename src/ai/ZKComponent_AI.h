#pragma once

#include "sim/ZKComponentBase.h"

class ZKHeroAI;
class ZKMonsterAI;
class ZKPlayerControlAI;
class ZKUnitBaseAI;

/// Owns the agents that decide for a unit, or obey its player.
class ZKComponent_AI : public ZKComponentBase {
public:
    enum class AIType { Invalid, Minion, Hero, Neutral, Player, Tower, IdleUnit, Kelberos };

    void SetType() override { type = AI; }

    void SetAIType(AIType) {}
    void SetAIType(AIType, bool) {}  // forced: also in place of the present agents

    // The agent of the unit's role; null when it has another one.
    ZKUnitBaseAI* UnitAI() const { return nullptr; }
    ZKHeroAI* HeroAI() const { return nullptr; }
    ZKMonsterAI* MonsterAI() const { return nullptr; }
    ZKPlayerControlAI* PlayerControlAI() const { return nullptr; }
};
