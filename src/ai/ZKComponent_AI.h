#pragma once

#include <memory>

#include "sim/ZKComponentBase.h"

class ZKHeroAI;
class ZKMonsterAI;
class ZKPlayerControlAI;
class ZKUnitBaseAI;

/// Owns the agents that decide for a unit, or obey its player.
class ZKComponent_AI : public ZKComponentBase {
public:
    enum class AIType { Invalid, Minion, Hero, Neutral, Player, Tower, IdleUnit, Kelberos };

    static constexpr float HELP_RADIUS = 5;  // within it others hear of a champion being hurt

    ZKComponent_AI();
    ~ZKComponent_AI() override;

    void SetType() override { type = AI; }
    bool Initialize() override { return true; }
    void UpdateStep(float fixedTime) override;
    void OnEvent(ZKEventObject& event) override;

    void SetAIType(AIType typeOfAI);               // new agents; a type without any changes nothing
    void SetAIType(AIType typeOfAI, bool forced);  // forced: also in place of the present ones
    void StopAI(bool stop) { isStop = stop; }      // they stand still and go on from there
    void ShowAggro();

    // The agent of the unit's role; null when it has another one.
    ZKUnitBaseAI* UnitAI() const;
    ZKHeroAI* HeroAI() const;
    ZKMonsterAI* MonsterAI() const;
    ZKPlayerControlAI* PlayerControlAI() const;

private:
    void OnDamage(int attacker);
    void OnDamageHero(ZKUnitEntity* shooter);
    void OnDamageNeutralMonster(ZKUnitEntity* shooter);

    std::unique_ptr<ZKUnitBaseAI> baseAI;  // the outer one
    bool isStop = false;
};
