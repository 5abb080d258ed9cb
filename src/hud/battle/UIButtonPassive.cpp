/*
 * Puts the icon of the own champion's passive skill on a battle button and, for a passive that
 * triggers by cool time, a foreground that shrinks as the time goes by. Frame calls Initialize
 * until it succeeds; until then neither the foreground nor the click does anything. What
 * Initialize finds stays in skillData, which Frame reads from then on.
 */
#include "hud/battle/UIButtonPassive.h"

#include "data/ZKHeroDataDefine.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/scene/Values.h"
#include "hud/battle/BattleButton.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKComponent_Skill.h"
#include "ui/ScreenParts.h"
#include "ui/SkillRows.h"

void UIButtonPassive::Loaded() {
    foregroundObject = sprForeground ? sprForeground->object : nullptr;
    ShowPart(foregroundObject, false);
}

bool UIButtonPassive::Initialize() {
    const ZKUnitEntity* hero = BattleButton::OwnHero();
    if (!hero || !hero->Skill()) return false;
    const uint32_t champ = ZKUniqueCodeInfo::GetMiddleCode(hero->entityCode);
    if (auto* icon = FindPart<engine::Picture>(object, "Icon"))
        icon->texture = ZKHeroDataDefine::HeroSkillIcon(champ, 0);
    // The cast gives null for an empty slot and for a passive of another class. The icon is set by
    // then, but isInitialize stays false, so OnClick leaves the panel alone and Frame tries again.
    skillData = dynamic_cast<SkillPassiveDefault*>(hero->Skill()->GetSkillBySlotType(ZKSkillScriptDefine::PASSIVE));
    if (!skillData) return false;
    if (InfoView) FillSkillRows(FindPart(InfoView, "Scroll View/Table"), champ);
    return isInitialize = true;
}

void UIButtonPassive::Frame() {
    if (!isInitialize && !Initialize()) return;
    if (!skillData || !sprForeground || skillData->triggerType != SkillPassiveDefault::Trigger::CoolTime) return;
    const float elapsed = skillData->ElapsedCoolTime();
    const ZKUnitEntity* hero = BattleButton::OwnHero();
    foregroundObject->SetVisible(elapsed > 0 && (!hero || hero->IsAlive()));
    // Counts down, not up: with a share of 0.25 elapsed the fill is 0.75.
    sprForeground->fill = 1 - BattleButton::Share(elapsed, skillData->triggerConditionValue);
}

void UIButtonPassive::OnClick() {
    if (isInitialize && InfoView) InfoView->SetVisible(!InfoView->Visible());
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUIButtonPassive() {
    engine::Describe<UIButtonPassive>("UIButtonPassive")
        .Fields<&UIButtonPassive::InfoView, &UIButtonPassive::sprForeground>()
        .Operations<&UIButtonPassive::OnClick>();
}
