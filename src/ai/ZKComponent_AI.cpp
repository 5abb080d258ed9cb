/*
 * Keeps a unit's agents, ticks them at each step and turns game events into hints for them.
 * SetAIType builds the pair of agents; UpdateStep drives the outer one, while events go to the
 * role's agent below it. Damage is sorted by who was hurt: champions call allies for help and
 * remember turrets, neutral monsters turn on the attacker, alone or as a camp.
 */
#include "ai/ZKComponent_AI.h"

#include "ai/MonsterGroupManager.h"
#include "ai/ZKAIBuilder.h"
#include "ai/ZKHeroAI.h"
#include "ai/ZKMonsterAI.h"
#include "ai/ZKPlayerControlAI.h"
#include "data/ZKUtility.h"
#include "map/ZKComponent_Pathfinder.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKGameWorld.h"
#include "ui/HeldEffect.h"

ZKComponent_AI::ZKComponent_AI() = default;
ZKComponent_AI::~ZKComponent_AI() = default;

void ZKComponent_AI::UpdateStep(float) {
    // Stopping only skips the ticks. The agents stay, and events still reach them meanwhile.
    if (baseAI && !isStop) baseAI->Process();
}

// Agents -------------------------------------------------------------------------------------------------------------

void ZKComponent_AI::SetAIType(AIType typeOfAI) {
    // Invalid and IdleUnit have no row here, so no agents are built for them.
    static constexpr struct {
        AIType type;
        ZKAIBuilder::Agents (*create)(ZKUnitEntity*);
    } builders[] = {
        {AIType::Minion, ZKAIBuilder::CreateMinionAI},        {AIType::Hero, ZKAIBuilder::CreateHeroAI},
        {AIType::Neutral, ZKAIBuilder::CreateNeutralAI},      {AIType::Tower, ZKAIBuilder::CreateTowerAI},
        {AIType::Player, ZKAIBuilder::CreatePlayerControlAI}, {AIType::Kelberos, ZKAIBuilder::CreateKelberosAI},
    };
    if (baseAI && unitEntity->PathAISystem()) unitEntity->PathAISystem()->Stop();  // the old agent's walk is over
    // The new agents are complete before the assignment destroys the old ones.
    for (const auto& builder : builders)
        if (builder.type == typeOfAI) baseAI = builder.create(unitEntity);
}

void ZKComponent_AI::SetAIType(AIType typeOfAI, bool forced) {
    // Without force this only fills an empty place, so agents chosen earlier survive.
    if (forced || !baseAI) SetAIType(typeOfAI);
}

ZKUnitBaseAI* ZKComponent_AI::UnitAI() const {
    // Null before the first SetAIType; the casts below then give null as well.
    return baseAI ? baseAI->GetSubTree() : nullptr;
}
ZKHeroAI* ZKComponent_AI::HeroAI() const {
    // ZKKelberosAI derives from ZKHeroAI, so minions and super minions pass this cast too. Whoever
    // needs a real champion must also ask the unit.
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
            // The recall of another unit must not count as this one's.
            if (hero && event.senderID == unitEntity->instanceID) hero->SetRetrunComplete(true);
            break;
        default:
            break;
    }
}

void ZKComponent_AI::OnDamage(int attacker) {
    // The attacker may be gone or be no unit; the cast gives null for both, and the hit is
    // ignored.
    auto* shooter = dynamic_cast<ZKUnitEntity*>(ZKGameWorld::Singleton()->EntityManager()->GetEntityByID(attacker));
    if (!shooter) return;
    // Minions and towers that are neither hero nor neutral don't react to damage here.
    if (unitEntity->IsHero())
        OnDamageHero(shooter);
    else if (unitEntity->IsNeutral())
        OnDamageNeutralMonster(shooter);
}

void ZKComponent_AI::OnDamageHero(ZKUnitEntity* shooter) {
    const ZKGamePlay_TeamInfo* team = unitEntity->TeamInfo();
    // Only a champion's attack calls for help; hits by minions or turrets alarm nobody.
    if (shooter->IsHero() && team)
        for (ZKUnitEntity* ally : team->ourUnitList) {
            // The victim is in its own team's list and has to be left out.
            if (ally == unitEntity || !ZKUtility::CheckTargetIsInRange(unitEntity, ally, HELP_RADIUS)) continue;
            if (ZKUnitBaseAI* agent = ally->AI() ? ally->AI()->UnitAI() : nullptr) agent->HeroAbused(shooter);
        }
    // The flag outlasts the hit: the hero agent acts on it below half of its life and clears it
    // once it is out of reach or strong enough.
    if (shooter->IsStructure() && !shooter->IsMinion() && HeroAI()) HeroAI()->SetAttackByTower();
}

void ZKComponent_AI::OnDamageNeutralMonster(ZKUnitEntity* shooter) {
    // Damage from a unit that is neither a champion nor summoned provokes no monster.
    if (!shooter->IsHero() && !shooter->Summoner) return;
    // Groups count from 1. A monster with group 0 belongs to no camp and answers for itself.
    if (unitEntity->group >= 1) return MonsterGroupManager::SingleTon()->SetAttackTarget(unitEntity->group, shooter);
    if (MonsterAI()) MonsterAI()->HittingGolem(shooter);
}

void ZKComponent_AI::ShowAggro() {
    if (!unitEntity->IsMyTeam()) HeldEffect::On(nullptr, unitEntity->Top(), "Minion_Aggro", 2);
}
