/*
 * Pays experience and gold for a kill and shows the coins. RewardForKill takes the amounts from
 * the victim's row in the status table and decides who gets how much; RewardExperience and
 * RewardInPlayMoney then apply the receiver's own extras and book the result. Experience leads
 * straight on to LevelUp. Whose coins are seen depends on the local player, but what is booked
 * does not.
 */
#include <algorithm>

#include "combat/ZKComponent_Combat.h"
#include "data/GameTerms.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKGlobalData.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "engine/base/Log.h"
#include "engine/interface/Widgets.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKGameWorld.h"
#include "ui/HeldEffect.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using Event = ZKGameWorldEvent;

/// Living heroes that took part, or were near enough.
static std::vector<ZKUnitEntity*> HeroesPresent(const ZKUnitEntity& victim, const ZKUnitEntity& killer) {
    // Compared with a squared length, so the setting has to hold a square: a range of 10 is
    // written as 100. The killer needs no range, only to be alive and among its side's heroes.
    const float range = ZKGlobalData::Singleton()->gameData->settings.enableGetExperienceLengthForMinionSQR2;
    std::vector<ZKUnitEntity*> present;
    for (ZKUnitEntity* hero : killer.TeamInfo()->contHero)
        if (hero && hero->IsAlive() && (hero == &killer || (hero->Position() - victim.Position()).SqrLength() < range))
            present.push_back(hero);
    return present;
}

void Event::RewardForKill(ZKUnitEntity* victim, ZKUnitEntity* killer) {
    if (!victim || !killer || victim->IsHero() || victim->ForceCode() == killer->ForceCode()) return;
    const auto row = ResourceInfoManager::Singleton()->infoTable_UnitStatus->Find(victim->entityCode);
    if (!row) return;
    int experience = row->compensationExperience;
    const int gold = row->compensationMoney;
    if (victim->IsStructure()) {  // the whole side is paid, dead heroes too
        // Each hero gets the full gold and no experience; empty entries are passed over by
        // RewardInPlayMoney.
        for (ZKUnitEntity* hero : killer->TeamInfo()->contHero)
            RewardInPlayMoney(victim, hero, gold);
        return;
    }
    // On the arena those present share it; on the bridge everybody gets all of it.
    const std::vector<ZKUnitEntity*> present = HeroesPresent(*victim, *killer);
    int shares = 1;
    if (GameTerms::Current()->map == GameTerms::Arena) {
        // For 100 experience and 50 gold with three present, experience grows to 120 and each gets
        // 40, while gold stays at 50 and each gets 16; the division drops the last 2. One hero
        // alone gets the plain 100 and 50.
        shares = std::max(1, static_cast<int>(present.size()));
        if (shares >= 2) experience = engine::ToInt(static_cast<float>(experience) * 1.2f);
    }
    for (ZKUnitEntity* hero : present) {
        RewardExperience(hero, experience / shares);
        RewardInPlayMoney(victim, hero, gold / shares);
    }
}

void Event::RewardExperience(ZKUnitEntity* receiver, int experience) {
    ZKComponent_Combat& combat = *receiver->Combat();
    const int gained = combat.finalStatus->ExtraExperienceInt(experience);
    if (gained == 0) return;
    // Both totals rise by the same amount, and before LevelUp, which goes by this one.
    receiver->experience += gained;
    combat.SetAccumulatedCurrentLevelExperience(combat.AccumulatedCurrentLevelExperience() + gained);
    LevelUp(receiver);
}

void Event::RewardInPlayMoney(ZKUnitEntity* victim, ZKUnitEntity* receiver, int gold) {
    if (!receiver || !receiver->Inventory()) return;
    // The extras are worked in before the label is shown, so the number over the hero is the one
    // that is booked.
    const auto money = static_cast<float>(receiver->Combat()->finalStatus->ExtraInPlayMoney(gold));
    if (receiver->IsMyTeam()) CoinRewardEffect(victim);
    if (receiver->IsPlayer()) CoinRewardlabelAni(money);
    receiver->Inventory()->AddMoney(money);
}

// Shown --------------------------------------------------------------------------------------------------------------

void Event::CoinRewardEffect(ZKUnitEntity* unit) {
    if (!unit) return engine::Log::Debug("DisplayEffect_AcquireCoin - Target is NULL!");
    // Structures pay gold but throw no coins.
    if (unit->IsStructure()) return;
    HeldEffect::On(nullptr, unit->Top(), "Coin", 1);
    ZKSoundContainer::PlaySound("CoinSound", unit);
}

void Event::CoinRewardlabelAni(float amount) {
    ZKUnitEntity* hero = ZKScene_GamePlay::OwnHero();
    if (!hero) return;
    const HeldEffect effect = HeldEffect::On(nullptr, hero->Top(), "CoinLabel", 1);
    // The label is filled only if the effect came up.
    if (effect) SetText(FindPart<engine::Label>(effect.Object(), "Panel/Label"), engine::Format("{0}", amount));
}

static void ShowReward(ZKUnitEntity* unit, const std::string& heap, const std::string& spark) {
    constexpr float shown = 2;
    if (!unit) return;
    // Each effect needs its own anchor, so a unit without a center still shows the spark at its
    // top.
    if (const engine::Object* center = unit->Center()) HeldEffect::At(center->Position(), heap, shown);
    if (const engine::Object* top = unit->Top()) HeldEffect::At(top->Position(), spark, shown);
}
void Event::ChallengeCoinEffect(ZKUnitEntity* unit) {
    ShowReward(unit, "GoldDungeon_Gold_Fx", "GoldDungeon_Spark_Fx");
}
void Event::ChallengeStoneEffect(ZKUnitEntity* unit) {
    ShowReward(unit, "UpstoneDungeon_Upstone_Fx", "UpstoneDungeon_Spark_Fx");
}
