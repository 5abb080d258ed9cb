#include "ai/ZKComponent_AI.h"

#include "ai/BLUnitAI.h"
#include "ai/MonsterGroupManager.h"
#include "ai/ZKKelberosAI.h"
#include "ai/ZKMonsterAI.h"
#include "ai/ZKPlayerControlAI.h"
#include "data/HeldEffect.h"
#include "data/ZKUtility.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKGameWorld.h"

ZKComponent_AI::ZKComponent_AI() = default;
ZKComponent_AI::~ZKComponent_AI() = default;

void ZKComponent_AI::UpdateStep(float) {
    if (baseAI && !isStop) baseAI->Process();
}

// Agents -------------------------------------------------------------------------------------------------------------

template <class Agent>
static std::unique_ptr<ZKUnitBaseAI> MakeAgent(ZKUnitEntity* unit, BLUnitAI::TreeType tree) {
    auto agent = std::make_unique<Agent>(unit);
    agent->SetTree(BLUnitAI::InstantiateTree(tree, agent.get()));
    return agent;
}

static std::unique_ptr<ZKUnitBaseAI> MakeRole(ZKUnitEntity* unit, ZKComponent_AI::AIType type) {
    using Type = ZKComponent_AI::AIType;
    switch (type) {
        case Type::Minion:
            return MakeAgent<ZKKelberosAI>(unit, BLUnitAI::AICollection_Minion);
        case Type::Hero:
            return MakeAgent<ZKKelberosAI>(unit, BLUnitAI::AICollection_Hero);
        case Type::Kelberos:
            return MakeAgent<ZKKelberosAI>(unit, BLUnitAI::AICollection_Kelberos);
        case Type::Neutral:
            return MakeAgent<ZKMonsterAI>(unit, BLUnitAI::AICollection_Monster);
        case Type::Player:
            return MakeAgent<ZKPlayerControlAI>(unit, BLUnitAI::AICollection_PlayerControl);
        case Type::Tower:
            return MakeAgent<ZKUnitBaseAI>(unit, BLUnitAI::AICollection_Tower);
        default:
            return nullptr;
    }
}

void ZKComponent_AI::SetAIType(AIType typeOfAI) {
    auto role = MakeRole(unitEntity, typeOfAI);
    if (!role) return;
    if (UnitAI()) role->currentRouteDirection = UnitAI()->currentRouteDirection;  // it stays on its lane
    baseAI = MakeAgent<ZKUnitBaseAI>(unitEntity, BLUnitAI::AICollection_UnitBase);
    baseAI->SetUnitTree(std::move(role));
}

void ZKComponent_AI::SetAIType(AIType typeOfAI, bool forced) {
    if (forced || !baseAI) SetAIType(typeOfAI);
}

ZKUnitBaseAI* ZKComponent_AI::UnitAI() const {
    return baseAI ? baseAI->GetSubTree() : nullptr;
}
ZKHeroAI* ZKComponent_AI::HeroAI() const {
    return dynamic_cast<ZKHeroAI*>(UnitAI());
}
ZKMonsterAI* ZKComponent_AI::MonsterAI() const {
    return dynamic_cast<ZKMonsterAI*>(UnitAI());
}
ZKPlayerControlAI* ZKComponent_AI::PlayerControlAI() const {
    return dynamic_cast<ZKPlayerControlAI*>(UnitAI());
}

// Events -------------------------------------------------------------------------------------------------------------

void ZKComponent_AI::OnEvent(ZKEventObject& event) {
    ZKHeroAI* hero = HeroAI();
    switch (event.eventType) {
        case ZKEventDefine::LevelUp:
            if (!hero) break;
            hero->UseUpAllSkillPoint();
            hero->UseUpAllFeaturePoint();
            break;
        case ZKEventDefine::OnPhysicalDamage:
        case ZKEventDefine::OnSkillDamage:
            OnDamage(event.intArg[0]);
            break;
        case ZKEventDefine::ReturnComplete:
            if (hero && event.senderID == unitEntity->instanceID) hero->SetRetrunComplete(true);
            break;
        default:
            break;
    }
}

void ZKComponent_AI::OnDamage(int attacker) {
    auto* shooter = dynamic_cast<ZKUnitEntity*>(ZKGameWorld::Singleton()->EntityManager()->GetEntityByID(attacker));
    if (!shooter) return;
    if (unitEntity->IsHero())
        OnDamageHero(shooter);
    else if (unitEntity->IsNeutral())
        OnDamageNeutralMonster(shooter);
}

void ZKComponent_AI::OnDamageHero(ZKUnitEntity* shooter) {
    const ZKGamePlay_TeamInfo* team = unitEntity->TeamInfo();
    if (shooter->IsHero() && team)
        for (ZKUnitEntity* ally : team->ourUnitList) {
            if (ally == unitEntity || !ZKUtility::CheckTargetIsInRange(unitEntity, ally, HELP_RADIUS)) continue;
            if (ZKUnitBaseAI* agent = ally->AI() ? ally->AI()->UnitAI() : nullptr) agent->HeroAbused(shooter);
        }
    if (shooter->IsStructure() && !shooter->IsMinion() && HeroAI()) HeroAI()->SetAttackByTower();
}

void ZKComponent_AI::OnDamageNeutralMonster(ZKUnitEntity* shooter) {
    if (!shooter->IsHero() && !shooter->Summoner) return;
    if (unitEntity->group >= 1) return MonsterGroupManager::SingleTon()->SetAttackTarget(unitEntity->group, shooter);
    if (MonsterAI()) MonsterAI()->HittingGolem(shooter);
}

void ZKComponent_AI::ShowAggro() {
    if (!unitEntity->IsMyTeam()) HeldEffect::On(nullptr, unitEntity->Top(), "Minion_Aggro", 2);
}
