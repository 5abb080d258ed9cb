#include "hud/battle/BattleButton.h"

#include <utility>

#include "account/MyInfo.h"
#include "ai/ZKUnitBaseAI.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKUtility.h"
#include "engine/base/Text.h"
#include "engine/interface/Widgets.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/ZKTouchMaster.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKMeshEffectContainer.h"
#include "skills/ZKMeshEffectWrapper.h"
#include "skills/ZKSkillScriptBase.h"
#include "ui/ZKSoundContainer.h"

static constexpr float lightSize = 100;  // of the button that it is drawn for

ZKUnitEntity* BattleButton::OwnHero() {
    return ZKScene_GamePlay::OwnHero();
}

engine::Object* BattleButton::OfSkill(int slot) {
    const ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen();
    return screen && screen->battleUI ? screen->battleUI->Find("Skillbuttons/SkillButton" + engine::ToText(slot))
                                      : nullptr;
}

static bool IsInReach(const ZKSkillScriptBase& skill, const ZKUnitEntity* unit) {
    return ZKUtility::CheckTargetIsInRange(skill.Unit(), unit, skill.AimReach());
}

ZKUnitEntity* BattleButton::NearestWithin(const ZKUnitEntity& hero, float reach, bool isForBlow) {
    const auto distance = [&](const ZKUnitEntity* unit) {
        const float afterEnemies = unit->IsNeutral() ? 2 * reach : 0;
        return engine::Distance(unit->Position(), hero.Position()) + afterEnemies;
    };
    ZKUnitEntity* nearest = nullptr;
    for (const auto& side : hero.GetEnemyList())
        for (ZKUnitEntity* unit : side) {
            const bool isOpen = unit->IsAlive() && unit->isUIVisible && !unit->IsStructure() &&
                                !unit->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Invincible) &&
                                !(isForBlow && ZKUnitBaseAI::IsOutOfBlows(*unit));
            if (isOpen && ZKUtility::CheckTargetIsInRange(&hero, unit, reach) &&
                (!nearest || distance(unit) < distance(nearest)))
                nearest = unit;
        }
    return nearest;
}

static bool IsForUnits(const ZKSkillScriptBase& skill) {
    return skill.useType == ZKSkillScriptDefine::SkillUseType::SingleTargeted;
}

/// A target that is far out of reach has fled: no champion runs after it past those beside him.
static bool HasFled(const ZKSkillScriptBase& skill, const ZKUnitEntity* unit) {
    constexpr float start = 3;
    return unit && !ZKUtility::CheckTargetIsInRange(skill.Unit(), unit, skill.AimReach() + start);
}

/// Skills aimed at a unit strike no turret, and whoever steers away from his target means those beside him.
static bool IsMeant(const ZKSkillScriptBase& skill, const ZKUnitEntity* unit, bool isLeaving) {
    if (IsForUnits(skill) && unit && unit->IsStructure()) return false;
    return !(isLeaving || HasFled(skill, unit)) || IsInReach(skill, unit);
}

ZKUnitEntity* BattleButton::TakeTarget(const ZKSkillScriptBase& skill, bool isLeaving) {
    ZKGameWorld* world = ZKGameWorld::Singleton();
    if (!world) return nullptr;
    isLeaving |= ZKTouchMaster::IsPadHeld();
    if (!IsMeant(skill, world->Target, isLeaving)) {
        const bool isNextMeant = world->TargetNext && IsMeant(skill, world->TargetNext, isLeaving);
        ZKUnitEntity* other =
            isNextMeant ? std::exchange(world->TargetNext, nullptr) : NearestWithin(*skill.Unit(), skill.AimReach());
        if (other || isLeaving) world->Target = other;
    }
    if (isLeaving) return world->Target;  // he walks on, and attacks nobody
    const bool takesNearest = MyInfo::Singleton()->VirtualPad();
    if (!world->Target && (world->TargetNext || takesNearest)) {
        world->AutoTarget |= takesNearest;
        ZKUnitEntity* nearest = world->TargetNext ? nullptr : NearestWithin(*skill.Unit(), skill.AimReach());
        // A turret may be nearer, and some are out of blows.
        const bool isMeant =
            nearest && (IsForUnits(skill) ? !nearest->IsNeutral() : ZKUnitBaseAI::IsOutOfBlows(*nearest));
        world->Attack(isMeant ? nearest : nullptr);
    }
    return world->Target;
}

float BattleButton::ExperienceShare(const ZKUnitEntity& unit) {
    if (unit.level >= ZKHeroDataDefine::MaxLevel) return 1;
    const ZKComponent_Combat& combat = *unit.Combat();
    return Share(static_cast<float>(combat.AccumulatedCurrentLevelExperience()),
                 static_cast<float>(combat.RequiredExperienceToNextLevel()));
}

static void ShowOn(engine::Object* button, const char* name) {
    ZKMeshEffectWrapper* effect = ZKMeshEffectContainer::GetMeshEffect(name);
    if (!effect) return;
    if (engine::Object* light = effect->meshEffect) {
        const auto* widget = button->Get<engine::Widget>();
        light->SetParent(button, false);
        light->SetLocalPosition({});
        light->SetLocalScale(engine::One * (widget ? widget->size.x / lightSize : 1));
    }
    effect->StartEffect(1);
}

static constexpr const char* noTarget = "BattleUINoTarget";

void BattleButton::ShowTouch(engine::Object* button) {
    const engine::Object* sign = button->Find(noTarget);
    if (!sign || !sign->Shown()) ShowOn(button, "BattleUITouch");
}

void BattleButton::ShowNoTarget(engine::Object* button) {
    ShowOn(button, noTarget);
    ZKSoundContainer::PlaySound("UI_NoTarget");
}
