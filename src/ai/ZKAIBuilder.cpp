/*
 * Builds the two layers of agents that a unit needs, each with its own tree. Every public function
 * picks a role's agent class and its tree, and MakePair hangs that agent below a ZKUnitBaseAI that
 * runs the common unit tree. The caller owns the outer agent.
 */
#include "ai/ZKAIBuilder.h"

#include "ai/BLUnitAI.h"
#include "ai/ZKKelberosAI.h"
#include "ai/ZKMonsterAI.h"
#include "ai/ZKPlayerControlAI.h"
#include "engine/base/Log.h"

using Agents = ZKAIBuilder::Agents;

template <class Agent>
static Agents Make(ZKUnitEntity* unit, BLUnitAI::TreeType tree) {
    auto agent = std::make_unique<Agent>(unit);
    // The agent has to exist first, because the tree is made with its address; afterwards the
    // agent owns the tree.
    agent->SetTree(BLUnitAI::InstantiateTree(tree, agent.get()));
    return agent;
}

template <class Role>
static Agents MakePair(ZKUnitEntity* unit, BLUnitAI::TreeType tree) {
    Agents outer = Make<ZKUnitBaseAI>(unit, BLUnitAI::AICollection_UnitBase);
    outer->SetUnitTree(Make<Role>(unit, tree));
    return outer;
}

Agents ZKAIBuilder::CreateMinionAI(ZKUnitEntity* unit) {
    // Minions, champions and super minions share one agent class and differ only in their trees.
    return MakePair<ZKKelberosAI>(unit, BLUnitAI::AICollection_Minion);
}
Agents ZKAIBuilder::CreateHeroAI(ZKUnitEntity* unit) {
    return MakePair<ZKKelberosAI>(unit, BLUnitAI::AICollection_Hero);
}
Agents ZKAIBuilder::CreateTowerAI(ZKUnitEntity* unit) {
    return MakePair<ZKUnitBaseAI>(unit, BLUnitAI::AICollection_Tower);
}
Agents ZKAIBuilder::CreateNeutralAI(ZKUnitEntity* unit) {
    return MakePair<ZKMonsterAI>(unit, BLUnitAI::AICollection_Monster);
}
Agents ZKAIBuilder::CreatePlayerControlAI(ZKUnitEntity* unit) {
    return MakePair<ZKPlayerControlAI>(unit, BLUnitAI::AICollection_PlayerControl);
}
Agents ZKAIBuilder::CreateKelberosAI(ZKUnitEntity* unit) {
    engine::Log::Debug("A super minion decides for itself");
    return MakePair<ZKKelberosAI>(unit, BLUnitAI::AICollection_Kelberos);
}
