/*
 * Turns the fall of a unit into its consequences. Die marks the unit dead, takes it off the field,
 * runs the rules for its kind and then pays the reward; ForceDie only queues an event with the ids
 * of both units, and Vanish stops after the field has been left. The rules by kind change what
 * later play reads from the team infos and the world: open tiers, turret lists, minion kills and
 * living super minions. A fallen citadel starts the end of the game.
 */
#include <algorithm>

#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/BuffBlueEffect.h"
#include "combat/buffs/BuffRedEffect.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKGlobalData.h"
#include "data/ZKResInfo_Mission.h"
#include "data/ZKResInfo_TerrainMap.h"
#include "data/ZKUniqueCodeInfo.h"
#include "data/ZKUtility.h"
#include "engine/base/Log.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/battle/ZKUIEvent_GamePlay_InGameShop.h"
#include "hud/battle/ZKUILabel_PlayMessage.h"
#include "map/Component_Fog.h"
#include "map/ZKTerrainMap.h"
#include "match/ZKCoroutineManager.h"
#include "match/ZKEventUpdatorManager.h"
#include "match/ZKEventUpdator_SpawnMinion.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKMeshEffectContainer.h"
#include "ui/HeldEffect.h"
#include "ui/ZKSoundContainer.h"

using engine::Log;
using Define = ZKGameDataDefine;
using Event = ZKGameWorldEvent;

// Without these rules a hero's fall brings no resurrection, no entry in the records and no might,
// and no death pays a reward.
static bool HasKillRules() {
    return GameTerms::Current()->isLaneMatch();
}

static void ShowModel(const ZKUnitEntity& unit) {
    if (engine::Object* model = unit.object->Find(ZKGlobalData::GAMEOBJECTNAME_ANIMATIONMODEL)) model->SetVisible(true);
}

/// A summoned unit kills for its summoner.
static ZKUnitEntity* Credited(ZKUnitEntity* killer) {
    // Only one step is taken: if the summoner was itself summoned, the credit still stays with it.
    return killer && killer->Summoner ? killer->Summoner : killer;
}
// The summoner is tried first and the killer itself second, so a hero whose summoner is no hero
// still counts. Null when neither is one.
static ZKUnitEntity* CreditedHero(ZKUnitEntity* killer) {
    for (ZKUnitEntity* unit : {Credited(killer), killer})
        if (unit && unit->IsHero()) return unit;
    return nullptr;
}
static void CountKill(ZKUnitEntity* killer, ZKUnitEntity& victim) {
    if (killer && killer->IsHero()) killer->Achievement()->Kill(&victim);
}

// Might of the camps' lords ------------------------------------------------------------------------------------------

static constexpr float MightDuration = 80;  // seconds

static void GiveRedEffect(ZKUnitEntity& hero) {
    auto buff = std::make_shared<BuffRedEffect>();
    buff->totalDuration = MightDuration;
    hero.Buff()->ApplyBuff(buff, 1, &hero);
}
static void GiveBlueEffect(ZKUnitEntity& hero) {
    auto buff = std::make_shared<BuffBlueEffect>();
    buff->totalDuration = MightDuration;
    buff->manaRegenRate = 200;
    // Worked out from the level at this moment: 16.5 at level 1, 21 at level 10.
    buff->coolTimeRate = 16 + 0.5f * static_cast<float>(hero.level);
    hero.Buff()->ApplyBuff(buff, 1, &hero);
}

// By kind ------------------------------------------------------------------------------------------------------------

static void DieEntity_Hero(ZKUnitEntity& victim, ZKUnitEntity* killer) {
    HeldEffect::At(victim.Position(), "champDie", 2);
    ShowModel(victim);
    if (!HasKillRules()) return;

    ZKEventUpdatorManager::Singleton()->GenerateEventUpdator(
        ZKEventUpdatorBase::Type::ResurrectHero, {&victim, victim.Combat()->ResurrectTime(), victim.IsPlayer()});
    victim.Achievement()->Death(Credited(killer));

    // Might passes to the credited hero with a fresh 80 seconds, whatever the victim had left. The
    // victim is already marked dead here, so that change must leave its buffs in place for these
    // checks to find them.
    ZKUnitEntity* caster = CreditedHero(killer);
    if (!caster || caster->IsDead()) return;
    if (victim.Buff()->IsBuffActive(ZKBuffDefine::RedEffect)) GiveRedEffect(*caster);
    if (victim.Buff()->IsBuffActive(ZKBuffDefine::BlueEffect)) GiveBlueEffect(*caster);
}

static void DieEntity_Minion(ZKUnitEntity& victim, ZKUnitEntity* killer) {
    if (victim.formCode == Define::SuperMinion_Upo_Blue || victim.formCode == Define::SuperMinion_Upo_Red) {
        // The floor keeps the count from going negative should more of these minions fall than
        // DieEntking has added.
        int& alive = ZKGameWorld::Singleton()->aliveSuperMinionCount;
        alive = std::max(0, alive - 1);
    }
    if (!killer) return;
    CountKill(killer, victim);
    // Any killer adds to its side's count, a turret or another minion too, while CountKill above
    // takes only heroes.
    killer->TeamInfo()->AddKillCount_EnemyMinion();
}

static void DieNeutralMonster(ZKUnitEntity& victim, ZKUnitEntity* killer) {
    ZKUnitEntity* caster = CreditedHero(killer);
    CountKill(caster, victim);
    // The kill is counted before this check, so a hero that died before its last blow landed has
    // it on record but gets no might.
    if (!caster || caster->IsDead()) return;
    if (victim.formCode == Define::Neutral_RedDevil) GiveRedEffect(*caster);
    if (victim.formCode == Define::Neutral_Elemental) GiveBlueEffect(*caster);
}

/// The side that breaks a structure of the strongest open tier may attack the next one.
static void OpenNextTier(ZKUnitEntity& victim, ZKUnitEntity* killer) {
    if (killer) {
        CountKill(killer, victim);
        ZKGamePlay_TeamInfo& attackers = *killer->TeamInfo();
        // With the side at tier 1, the first structure of tier 1 to fall opens tier 2, and a
        // second one of tier 1 leaves it at 2. One of tier 2 that falls while the side is still at
        // 1 opens nothing.
        if (attackers.DestructableTier() == victim.DestructableTier())
            attackers.IncreaseDestrctableTier();
        else if (attackers.DestructableTier() < victim.DestructableTier() && Log::DebugLines())
            Log::Error("{0} fell before its tier {1} was open", victim.object->name, victim.DestructableTier());
    }
    // This half runs without a killer too. The fallen turret is still listed when the message goes
    // out and gets it as well; after the erase it gets no more. A citadel matches nothing in the
    // list, and its pointer is kept, because the end of the game needs it to find the place of the
    // ruins.
    ZKGamePlay_TeamInfo& defenders = *victim.TeamInfo();
    defenders.SendMessageToStructure("ResetDestructable");
    std::erase(defenders.contTurret, &victim);
}

static void DieEntity_Citadel(ZKUnitEntity& victim, ZKUnitEntity* killer) {
    OpenNextTier(victim, killer);
    // A neutral citadel has no opposing side that could win. Otherwise the winner follows from
    // whose citadel fell, so the game ends even when nobody is named as killer.
    if (victim.ForceCode() == GameTerms::Neutral) return;
    const GameTerms::Team winner = ZKGlobalData::GetEnemyForce(victim.ForceCode());
    ZKCoroutineManager::PlayCoroutine(Event::OnGameCompletedResult(winner, Event::ResultSubType::Normal));
}

static void ShowTurretExplosion(ZKUnitEntity& turret) {
    const engine::Vector3 point = turret.ProjectileHitPos();
    // Out of the camera's sight the sound is left out along with the blast.
    if (!ZKUtility::IsPositionVisibleToCamera(point)) return;
    ZKSoundContainer::PlaySound("Tower_Destruction", point);
    const bool isBlue = turret.ForceCode() == GameTerms::Blue;
    ZKMeshEffectWrapper* effect =
        ZKMeshEffectContainer::GetMeshEffect(isBlue ? "TurretExplosion_Blue" : "TurretExplosion_Red");
    engine::Object* socket = turret.GetSocket(Define::SocketBoneType::AttackEffect);
    if (!effect || !socket) return;
    effect->SetToAttachOnTarget(socket, 0.5f);
    effect->StartEffect(4);
}

static void DieEntity_Turret(ZKUnitEntity& victim, ZKUnitEntity* killer) {
    ShowTurretExplosion(victim);
    OpenNextTier(victim, killer);
    ZKUILabel_PlayMessage::Announce(ZKUILabel_PlayMessage::Type::TowerDestroyed, {killer});
}

/// The side that kills the Entking gets super minions; once they are gone the next one may come.
static void DieEntking(ZKUnitEntity& victim, ZKUnitEntity* killer) {
    ZKGameWorld* world = ZKGameWorld::Singleton();
    // Set before the killer is looked at, so a death without one allows super minions as well.
    world->allowSpawnSuperMinion = true;
    if (!killer) return;
    CountKill(killer, victim);
    if (killer->IsPlayer()) ++killer->Achievement()->KillCountUpo;

    const GameTerms::Team force = killer->ForceCode();
    const auto mission = world->Mission() ? world->Mission()->linkedInformation : nullptr;
    if (!mission) return;
    const auto map = world->TerrainMap() ? world->TerrainMap()->mapInformation : nullptr;
    int& count = killer->TeamInfo()->spawnningCount_SuperMinion;
    // Routes times super minions per turn: 2 routes with 3 each make 6, and without a map it is 0.
    // The result replaces what was left from an earlier kill, and the two spawned below are not
    // taken off it.
    count = (map ? map->GetRouteSize(force) : 0) * mission->GetSpawningInfo(force).spawningCountPerTurn_SuperMinion;
    Log::Debug("Super minions : {0}", count);
    ZKUILabel_PlayMessage::Announce(ZKUILabel_PlayMessage::Type::SpawnSuperMinion);
    // Only those that really appeared are counted as alive, since a point the base lacks gives
    // null. DieEntity_Minion takes them off again.
    for (int point : {0, 1})
        if (Event::SpawnSuperMinion(force, point)) ++world->aliveSuperMinionCount;
}

ZKUnitEntity* Event::SpawnSuperMinion(GameTerms::Team force, int point) {
    constexpr uint8_t SuperMinion = 200;
    // Any force but Blue gets the code of side 1.
    const uint16_t side = force == GameTerms::Blue ? 0 : 1;
    const uint32_t code = ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Minion, SuperMinion, side);
    return ZKEventUpdator_SpawnMinion::SpawnSpecificMinion(code, force, point);
}

// Deaths -------------------------------------------------------------------------------------------------------------

static void DieByKind(ZKUnitEntity& victim, ZKUnitEntity* killer) {
    // The order decides: a hero or minion is settled by that alone, whatever its form. A neutral
    // SoulEnt and a structure of the Entking form both end in DieEntking, and a structure of any
    // other form falls without a rule of its own.
    const auto form = victim.formCode;
    if (victim.IsHero()) return DieEntity_Hero(victim, killer);
    if (victim.IsMinion()) return DieEntity_Minion(victim, killer);
    if (victim.IsNeutral())
        return form == Define::Neutral_SoulEnt ? DieEntking(victim, killer) : DieNeutralMonster(victim, killer);
    if (!victim.IsStructure()) return;
    if (form == Define::Structure_Citadel_Blue || form == Define::Structure_Citadel_Red)
        return DieEntity_Citadel(victim, killer);
    if (form == Define::Structure_Turret_Blue || form == Define::Structure_Turret_Red)
        return DieEntity_Turret(victim, killer);
    if (form == Define::Entking) DieEntking(victim, killer);
}

/// The fallen hide in no bush and see nothing.
static void LeaveField(ZKUnitEntity& victim) {
    ShowModel(victim);
    // -1 stands for no bush. The world is told before ExitBush, as it needs the number of the bush
    // the unit was in.
    if (victim.BushNumber() != -1) {
        ZKGameWorld::Singleton()->RemoveUnitOnBush(victim.BushNumber(), &victim);
        victim.ExitBush();
    }
    victim.Fog()->StopRevealer();
}

static void DieEntity(ZKUnitEntity& victim, ZKUnitEntity* killer) {
    LeaveField(victim);
    // A clone leaves the field but skips the rules of its kind, so a copied hero is neither
    // resurrected nor entered as a death.
    if (victim.isClone) return;
    DieByKind(victim, killer);
    const ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton();
    if (victim.IsHero() && scene && scene->uiEvent) scene->uiEvent->UpdateHeroKillCount();
    if (scene && scene->uiShopEvent) scene->uiShopEvent->UpdateScore();
}

void Event::Die(ZKUnitEntity* victim, ZKUnitEntity* killer) {
    if (!victim || victim->IsDead()) return;
    ZKDebugTracer::Trace("\nDie : {0} by {1}", victim->object->name, ZKBuffBase::NameOfUnit(killer));
    // The state changes before any rule runs, so a further call for the same unit, even one set
    // off by those rules, returns at the check above. The reward comes last and goes to the
    // summoner, while the rules by kind get the killer as it is and look for the summoner
    // themselves.
    victim->ChangeAliveState(false);
    DieEntity(*victim, killer);
    if (HasKillRules()) RewardForKill(victim, Credited(killer));
}

// Leaves the field as in a death but runs no rule by kind, so no tier, record, score or reward
// changes.
void Event::Vanish(ZKUnitEntity* unit) {
    if (!unit || unit->IsDead()) return;
    unit->ChangeAliveState(false);
    LeaveField(*unit);
    unit->visibleState = ZKUnitEntity::VisibleState::Normal;  // else it would be shown again as a body
    unit->HideEntity();
}

void Event::ForceDie(ZKUnitEntity* victim, ZKUnitEntity* killer) {
    if (!victim) return;
    ZKEventObject* event = ZKEventManager::Singleton()->GetEventObject();
    event->eventType = ZKEventDefine::Global_OnUnitDeath;
    // Ids travel with the event, not pointers, and a missing killer becomes INVALID_ID. The victim
    // is untouched when this returns.
    event->senderID = victim->instanceID;
    event->receiverID = ZKEventDefine::GLOBAL_EVENT;
    event->intArg[ZKEventDefine::VICTIM] = victim->instanceID;
    event->intArg[ZKEventDefine::KILLER] = killer ? killer->instanceID : ZKEventDefine::INVALID_ID;
    event->SetReceivingTimeAsNow();
    ZKEventManager::Singleton()->SendEvent(event);
}
