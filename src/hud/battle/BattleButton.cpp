/*
 * Helpers that the buttons of the battle screen share: finding the own hero and the skill buttons,
 * filling in a hero's face and experience, and playing light effects on a button. The effects go
 * through `ShowOn`, which hangs the light of a named effect under the button and starts it.
 */
#include "hud/battle/BattleButton.h"

#include "account/ChampSkinManager.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Text.h"
#include "engine/interface/Widgets.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKMeshEffectContainer.h"
#include "skills/ZKMeshEffectWrapper.h"
#include "ui/ZKSoundContainer.h"

static constexpr float lightSize = 100;  // of the button that it is drawn for

ZKUnitEntity* BattleButton::OwnHero() {
    return ZKScene_GamePlay::OwnHero();
}

engine::Object* BattleButton::OfSkill(int slot) {
    // Null while there is no screen or it has no battle interface; callers must check. Slot 2
    // looks for "Skillbuttons/SkillButton2".
    const ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen();
    return screen && screen->battleUI ? screen->battleUI->Find("Skillbuttons/SkillButton" + engine::ToText(slot))
                                      : nullptr;
}

void BattleButton::ShowFace(engine::Picture& portrait, const ZKUnitEntity& hero) {
    constexpr float width = 0.144f, height = 0.2875f, aside = 0.074f;  // a square in the middle of the illustrated face
    const uint32_t champion = ZKUniqueCodeInfo::GetMiddleCode(hero.entityCode);
    // Skin 0 means none and is not looked up. Without skin data the portrait is used instead of
    // the illustration. With an `illustPos` of (0.1, 0.2) the part starts at (0.174, 0.2).
    const auto look = hero.skin ? ChampSkinManager::Singleton()->GetSkinData(champion, hero.skin) : nullptr;
    if (look) portrait.part = {look->illustPos.x + aside, look->illustPos.y, width, height};
    portrait.texture = look ? ZKHeroDataDefine::HeroIllust(champion, hero.skin) : ZKHeroDataDefine::HeroPortrait(&hero);
}

float BattleButton::ExperienceShare(const ZKUnitEntity& unit) {
    // At the highest level the bar is full, and the combat component is not touched; below it the
    // unit must have one.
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
        // The light is moved here, not copied, so it leaves the button it was on. Its place and
        // scale are set anew for this one.
        light->SetParent(button, false);
        light->SetLocalPosition({});
        // A button 150 wide gets a scale of 1.5; without a widget it stays 1.
        light->SetLocalScale(engine::One * (widget ? widget->size.x / lightSize : 1));
    }
    effect->StartEffect(1);
}

static constexpr const char* noTarget = "BattleUINoTarget";

void BattleButton::ShowTouch(engine::Object* button) {
    const engine::Object* sign = button->Find(noTarget);
    // The touch light is left out while the sign for a missing target shows on the same button.
    if (!sign || !sign->Shown()) ShowOn(button, "BattleUITouch");
}

void BattleButton::ShowNoTarget(engine::Object* button) {
    ShowOn(button, noTarget);
    // Sounds even when the effect is not found, as `ShowOn` then just returns.
    ZKSoundContainer::PlaySound("UI_NoTarget");
}
