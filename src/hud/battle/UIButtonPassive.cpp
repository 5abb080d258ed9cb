#include "hud/battle/UIButtonPassive.h"

#include "data/ZKHeroDataDefine.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "hud/battle/BattleButton.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKComponent_Skill.h"
#include "ui/ScreenParts.h"

using engine::Label;
using engine::Object;
using engine::Picture;

static constexpr int skillCount = 5;  // the passive first

static void SetIcon(const Object* parent, uint32_t champ, int index) {
    if (auto* picture = FindPart<Picture>(parent, "Icon"))
        picture->texture = ZKHeroDataDefine::HeroSkillIcon(champ, index);
}

void UIButtonPassive::Loaded() {
    foregroundObject = sprForeground ? sprForeground->object : nullptr;
    ShowPart(foregroundObject, false);
}

bool UIButtonPassive::Initialize() {
    const ZKUnitEntity* hero = BattleButton::OwnHero();
    if (!hero || !hero->Skill()) return false;
    const uint32_t champ = ZKUniqueCodeInfo::GetMiddleCode(hero->entityCode);
    SetIcon(object, champ, 0);
    skillData = dynamic_cast<SkillPassiveDefault*>(hero->Skill()->GetSkillBySlotType(ZKSkillScriptDefine::PASSIVE));
    if (!skillData) return false;
    FillInfo(champ);
    return isInitialize = true;
}

void UIButtonPassive::FillInfo(uint32_t champ) {
    if (!InfoView) return;
    for (int i = 0; i < skillCount; ++i) {
        const Object* row = FindPart(InfoView, "Scroll View/Table/Slot" + engine::ToText(i));
        if (!row) continue;
        SetIcon(row, champ, i);
        SetText(FindPart<Label>(row, "Label - Name"), ZKHeroDataDefine::HeroSkillName(champ, i));
        SetText(FindPart<Label>(row, "Label - Desc"), ZKHeroDataDefine::HeroSkillDesc(champ, i));
    }
}

void UIButtonPassive::Frame() {
    if (!isInitialize && !Initialize()) return;
    if (!skillData || !sprForeground || skillData->triggerType != SkillPassiveDefault::Trigger::CoolTime) return;
    const float elapsed = skillData->ElapsedCoolTime();
    const ZKUnitEntity* hero = BattleButton::OwnHero();
    foregroundObject->SetVisible(elapsed > 0 && (!hero || hero->IsAlive()));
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
