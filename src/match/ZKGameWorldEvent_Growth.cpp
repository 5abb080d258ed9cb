/*
 * Raises levels, sells and resets features, shows pings and gives developers shortcuts. Both forms
 * of LevelUp climb through LevelUpOneStep, so status, event and effects come once for each level
 * and none is jumped over. An upgrade is checked against slot, table and purse, then paid, then
 * set, and the screen follows only for the player's own hero. Pings are shown for the player's own
 * team alone.
 */
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/FeatureInfo.h"
#include "data/GameTerms.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKUtility.h"
#include "engine/base/Log.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/Component_Feature.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKGameWorld.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKComponent_Skill.h"
#include "ui/HeldEffect.h"
#include "ui/ZKSoundContainer.h"

using engine::Log;
using Event = ZKGameWorldEvent;

static constexpr int8_t MaxLevel = ZKHeroDataDefine::MaxLevel;

// Levels -------------------------------------------------------------------------------------------------------------

static void LevelUpOneStep(ZKUnitEntity& unit) {
    ZKSoundContainer::PlaySound("BattleHeroLevelUp", &unit);
    // The level rises first because status, combat and the event all take the new one. The passive
    // skill is told last, when the status already fits the level.
    ++unit.level;
    unit.Combat()->SetUnitStatus(unit.level);
    unit.Combat()->SetLevel(unit.level);

    ZKEventManager::Singleton()->SendToSelf(&unit, ZKEventDefine::LevelUp, {unit.level});
    if (!unit.IsHero()) return;
    Event::DisplayEffectLevelUp(&unit);
    if (unit.Skill() && unit.Skill()->passiveSkill) unit.Skill()->passiveSkill->OnLevelUp();
}

void Event::LevelUp(ZKUnitEntity* hero) {
    if (!hero || hero->IsDead() || !hero->IsHero()) return;
    // Experience is a running total and is not spent here, so one large gain can bring several
    // steps: a hero of level 3 with enough for level 5 climbs twice. At MaxLevel the first test
    // ends the loop before a requirement beyond it is asked for.
    while (hero->level < MaxLevel && hero->experience >= ZKHeroDataDefine::GetRequiredExperience(hero->level + 1))
        LevelUpOneStep(*hero);
}

void Event::LevelUp(ZKUnitEntity* unit, int8_t targetLevel) {
    // A target above MaxLevel is refused outright, not cut down to it, and one at or below the
    // present level changes nothing. Experience is left as it is, and the dead are raised too.
    if (!unit || targetLevel > MaxLevel) return;
    while (unit->level < targetLevel)
        LevelUpOneStep(*unit);
}

void Event::DisplayEffectLevelUp(ZKUnitEntity* unit) {
    if (!unit) return Log::Debug("DisplayEffectLevelUp - Target is NULL!");
    // The effect would give away where a hidden enemy stands; hidden members of the own team still
    // show it.
    if (!unit->IsMyTeam() && unit->Buff()->IsBuffActive(ZKBuffDefine::Hide))
        return Log::Debug("DisplayEffectLevelUp - Target is hiding!");
    HeldEffect::On(unit, unit->GetRenderingTransform(), "Global_LevelUpEffect", 2);
}

// Upgrades -----------------------------------------------------------------------------------------------------------

static void ShowFeature(const ZKUnitEntity& hero, int slotNumber) {
    ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen();
    if (screen && hero.IsPlayer()) screen->UpdateFeatureSlot(slotNumber);
}

void Event::UpgradeFeature(ZKUnitEntity* hero, int slotNumber, int index) {
    Component_Feature* features = hero && hero->Inventory() ? hero->Feature() : nullptr;
    const auto& table = ResourceInfoManager::Singleton()->featureInfo;
    const auto* slot = features ? features->GetSlot(slotNumber) : nullptr;
    if (!slot || !table || slot->step3 != -1) return;  // a full slot takes no more
    // What the next step offers depends on the slot's step1 as well as on the index, so both go
    // into the lookup.
    const int step = features->GetStep(slotNumber) + 1;
    const FeatureInfo::Item* item = table->GetItem(step, slot->step1, index);
    if (!item || !features->CanTake(step, *item) || hero->Inventory()->Money() < item->cost) return;
    // Paid before the feature is set, so a refused payment leaves the slot as it was.
    if (!hero->Inventory()->ConsumeMoney(static_cast<float>(item->cost))) return;
    features->SetFeature(slotNumber, 0, index);
    ShowFeature(*hero, slotNumber);
}

void Event::ResetFeature(ZKUnitEntity* hero, int slotNumber) {
    if (!hero || !hero->Inventory() || !hero->Feature()) return;
    hero->Feature()->ResetFeature(slotNumber);
    ShowFeature(*hero, slotNumber);
}

// Pings --------------------------------------------------------------------------------------------------------------

void Event::Ping(ZKUnitEntity* sender, ZKUnitEntity* target, int type) {
    // The same number picks a name here and a TYPE below, so the two orders must agree. The range
    // check keeps it between 0 and 2.
    static constexpr const char* Names[] = {"Ping_Warning", "Ping_Help", "Ping_Upo"};
    const bool isKnown = type >= 0 && type < static_cast<int>(std::size(Names));
    if (!sender || !target || !isKnown || !sender->IsMyTeam()) return;
    const auto ping = static_cast<UIButtonPing::TYPE>(type);
    if (ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen()) {
        // With five Blue champions, Red's sender 7 gets panel 2. A number too small for the
        // subtraction would wrap round to a huge one, which the size check then turns away.
        size_t panel = static_cast<size_t>(sender->instanceID);
        if (sender->ForceCode() == GameTerms::Red)  // numbers run on from Blue's champions
            panel -= ZKGameWorld::Singleton()->GetTeamInfoByForce(GameTerms::Blue)->contHero.size();
        if (panel < screen->PlayerInfo.size() && screen->PlayerInfo[panel])
            screen->PlayerInfo[panel]->Ping(target, ping);
        screen->PingMiniMap(target, ping);
    }
    // This kind is shown at the world's origin, wherever the target stands; the other two mark the
    // target's place.
    const engine::Vector3 place = ping == UIButtonPing::Upo ? engine::Zero : target->Position();
    if (HeldEffect::At(place, Names[type], 5)) ZKSoundContainer::PlaySound(Names[type]);
}

// For developers -----------------------------------------------------------------------------------------------------

static void GainOneLevel(ZKUnitEntity& hero) {
    if (hero.level < 1 || hero.level >= MaxLevel) return;
    // Set to just what the next level asks for, so that LevelUp has its one step to take. A dead
    // hero keeps the experience but does not rise until a later call finds it alive.
    hero.experience = ZKHeroDataDefine::GetRequiredExperience(hero.level + 1);
    Event::LevelUp(&hero);
}

static ZKUnitEntity* OwnHero() {
    ZKUnitEntity* hero = ZKScene_GamePlay::OwnHero();
    if (!hero) Log::Debug("There is no hero of the player");
    return hero;
}

void Event::ConsoleLevelUp() {
    if (ZKUnitEntity* hero = OwnHero()) GainOneLevel(*hero);
}

void Event::ConsoleEnemyLevelUp() {
    const auto& enemies = ZKGameWorld::Singleton()->EnemyInfo()->contHero;
    if (!enemies.empty()) GainOneLevel(*enemies.back());
}

void Event::ResetMySkill() {
    const ZKUnitEntity* hero = OwnHero();
    if (!hero) return;
    for (ZKSkillScriptBase* skill : hero->Skill()->specialAttack) {
        if (!skill) continue;
        // Besides ending the present wait, this cuts the full wait and the cost to 1, so later
        // casts profit as well for as long as nothing sets them anew.
        skill->remainingCoolTime = 0;
        skill->totalCoolTime = 1;
        skill->mpCost = 1;
    }
}
