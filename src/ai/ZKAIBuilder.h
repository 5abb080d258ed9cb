#pragma once

#include <memory>

class ZKUnitBaseAI;
class ZKUnitEntity;

/// Makes the agents of a unit: the outer one, which watches over its life, with the one of its role below it.
class ZKAIBuilder {
public:
    using Agents = std::unique_ptr<ZKUnitBaseAI>;

    static Agents CreateMinionAI(ZKUnitEntity* unit);
    static Agents CreateHeroAI(ZKUnitEntity* unit);
    static Agents CreateTowerAI(ZKUnitEntity* unit);
    static Agents CreateNeutralAI(ZKUnitEntity* unit);
    static Agents CreatePlayerControlAI(ZKUnitEntity* unit);
    static Agents CreateKelberosAI(ZKUnitEntity* unit);  // super minions
};
