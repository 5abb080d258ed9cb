#include "lobby/champions/UILobbySkillInfo.h"

#include "data/ZKHeroDataDefine.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "ui/Kit.h"
#include "ui/ScreenParts.h"

static constexpr int SkillsOfChampion = 5;

void UILobbySkillInfo::SetSkill(uint32_t c, uint32_t s) {
    champ = c;
    skill = s;
    if (auto* icon = FindPart<engine::Picture>(object, "Icon"))
        icon->texture = ZKHeroDataDefine::HeroSkillIcon(champ, static_cast<int>(skill));
}

void UILobbySkillInfo::OnClick() {
    if (!view || champ == 0) return;
    for (int i = 0; i < SkillsOfChampion; ++i) {
        engine::Object* row = FindPart(view, "Scroll View/Table/Slot" + engine::ToText(i));
        if (auto* icon = FindPart<engine::Picture>(row, "Icon"))
            icon->texture = ZKHeroDataDefine::HeroSkillIcon(champ, i);
        SetText(FindPart<engine::Label>(row, "Label - Name"), ZKHeroDataDefine::HeroSkillName(champ, i));
        SetText(FindPart<engine::Label>(row, "Label - Desc"), ZKHeroDataDefine::HeroSkillDesc(champ, i));
    }
    SetText(FindPart<engine::Label>(view, "Scroll View/Title"), ZKHeroDataDefine::HeroName(champ));
    Entrance::Show(view, true);
    if (auto* table = FindPart<engine::Table>(view, "Scroll View/Table")) table->AskLayOut();
}

void UILobbySkillInfo::OnClickClose() {
    Entrance::Show(view, false);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbySkillInfo() {
    engine::Describe<UILobbySkillInfo>("UILobbySkillInfo")
        .Fields<&UILobbySkillInfo::view>()
        .Operations<&UILobbySkillInfo::OnClick, &UILobbySkillInfo::OnClickClose>();
}
