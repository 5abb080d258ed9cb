/*
 * Keeps which skill an icon stands for and, on a tap, fills the shared view with the champion's
 * skills and shows it.
 */
#include "lobby/champions/UILobbySkillInfo.h"

#include "data/ZKHeroDataDefine.h"
#include "engine/scene/Values.h"
#include "ui/Kit.h"
#include "ui/ScreenParts.h"
#include "ui/SkillRows.h"

void UILobbySkillInfo::SetSkill(uint32_t c, uint32_t s) {
    champ = c;
    skill = s;
    if (auto* icon = FindPart<engine::Picture>(object, "Icon"))
        icon->texture = ZKHeroDataDefine::HeroSkillIcon(champ, static_cast<int>(skill));
}

void UILobbySkillInfo::OnClick() {
    // A champ of 0 means that SetSkill has not yet named one.
    if (!view || champ == 0) return;
    // Filled anew at each tap, since another champion's icon may have used the view before.
    FillSkillRows(FindPart(view, "Scroll View/List/Table"), champ);
    SetText(FindPart<engine::Label>(view, "Scroll View/Title"), ZKHeroDataDefine::HeroName(champ));
    Entrance::Show(view, true);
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
