/*
 * Puts units on the field that belong to one champion. CallServant first looks for a fallen
 * servant of the same summoner and code and builds a new one only if there is none; both then go
 * through the same steps to be placed, activated and given level and life. The Summoner pointer
 * set in Make is what lets a later call find the unit again.
 */
#include "skills/Servants.h"

#include "ai/ZKComponent_AI.h"
#include "combat/ZKComponent_Combat.h"
#include "data/UserInfo.h"
#include "data/ZKStatusData.h"
#include "data/ZKUniqueCodeInfo.h"
#include "data/ZKUtility.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/ZKGameWorld.h"
#include "ui/HeldEffect.h"

static bool IsChampion(uint32_t entityCode) {
    return ZKUniqueCodeInfo::GetHighCode(entityCode) == ZKUniqueCodeDefine::HighCode_Hero;
}

/// Only his own come back: any other unit that left the field belongs to a player, a wave or another champion.
static ZKUnitEntity* FindFallen(const ZKUnitEntity& summoner, uint32_t entityCode) {
    for (ZKUnitEntity* unit : summoner.TeamInfo()->ourUnitList)
        if (unit->Summoner == &summoner && unit->entityCode == entityCode &&
            unit->CurrentActivation() == ZKEntityObject::ActivationType::Deactivated)
            return unit;
    return nullptr;
}

// Only hero, skin and nickname are carried over, and the nickname just where the summoner has user
// data.
static ZKUnitEntity* MakeDouble(const ZKUnitEntity& summoner) {
    auto user = std::make_shared<UserInfo>();
    user->hero = ZKUniqueCodeInfo::GetMiddleCode(summoner.entityCode);
    user->skin = summoner.skin;
    if (summoner.linkedUserData) user->nickname = summoner.linkedUserData->nickname;
    return ZKGameWorld::Singleton()->CreateChampion(user, summoner.ForceCode());
}

// For a champion's code the double is built from the summoner's own code; entityCode only decides
// between the two kinds. Null if the world creates nothing, and then nothing has been entered.
static ZKUnitEntity* Make(ZKUnitEntity& summoner, uint32_t entityCode) {
    ZKGameWorld* world = ZKGameWorld::Singleton();
    ZKUnitEntity* unit = IsChampion(entityCode) ? MakeDouble(summoner)
                                                : world->CreateNonPlayerCharacter(entityCode, summoner.ForceCode());
    if (!unit) return nullptr;
    world->EntityManager()->AddEntity(unit->instanceID, unit);
    unit->Summoner = &summoner;
    if (!IsChampion(entityCode)) return unit;
    unit->isClone = true;
    // Trades the hero bit for the minion bit and leaves the other bits alone, so tests of the type
    // take the double for a minion.
    unit->typeCode = (unit->typeCode & ~ZKGameDataDefine::ENTITYTYPE_HERO) | ZKGameDataDefine::ENTITYTYPE_MINION;
    return unit;
}

// A reused unit still holds what it had when it fell: its opponents, its hiding and its experience
// would otherwise leak into the new life. For a new unit this changes nothing that matters.
static void ForgetLastLife(ZKUnitEntity& unit) {
    unit.AttackingMeEntity = unit.AttackingEntity = nullptr;
    unit.RoninSkill3_Hide = unit.isInSantuaryArea = false;
    unit.experience = 0;
}

/// Farther than minions see: they have no lane to follow when nobody is near.
static constexpr float Sight = 20;

ZKUnitEntity* CallServant(ZKUnitEntity& summoner, uint32_t entityCode, engine::Vector3 position, int level) {
    ZKUnitEntity* unit = FindFallen(summoner, entityCode);
    if (!unit) unit = Make(summoner, entityCode);
    if (!unit) return nullptr;
    ForgetLastLife(*unit);
    // The place is set before the unit is activated, so that it doesn't enter the field where it
    // last fell.
    unit->SetPosWithRenderer(ZKUtility::NearestOpenGround(position));
    unit->SetFacingDirectionImm(summoner.FacingDirection());
    ZKGameWorld::Singleton()->EntityManager()->ActivateEntity(unit);
    unit->UnhideEntity();
    unit->ChangeAliveState(true);
    unit->AI()->SetAIType(ZKComponent_AI::AIType::Minion, true);
    unit->level = static_cast<int8_t>(level);
    // The order counts: the status is computed from the level, and the life is filled to the
    // maximum that follows from that status.
    unit->Combat()->SetUnitStatus(unit->level);
    unit->Combat()->SetCurrentLifePoint(unit->LifePointMax());
    unit->Combat()->originalStatus->SetSenseEnemyRange(ZKStatusData::VALUETYPE_CONSTANT, Sight);
    return unit;
}

void DismissServant(ZKUnitEntity* servant) {
    if (!servant || servant->IsDead()) return;
    // The effect is tied to the place, not to the servant, so it can last its 2 seconds after the
    // unit has gone.
    HeldEffect::At(servant->Position(), "Hero_Sunwukong_Special", 2);
    ZKGameWorldEvent::Vanish(servant);
}
