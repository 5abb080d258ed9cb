#include "lobby/social/UILobbyUserIconPopup.h"

#include <vector>

#include "account/ChampInfo.h"
#include "account/FriendInfo.h"
#include "account/MyInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/states/SocialStates.h"
#include "net/Web.h"
#include "ui/UILobbyInfoMsg.h"

using engine::ToText;

static constexpr int IconOfChampions = Friend::IconOfChampions;

/// Why the player hasn't earned an icon yet; "" when he has.
static std::string LockOf(int icon) {
    const MyInfo& me = *MyInfo::Singleton();
    const int wins = me.pvpWin + me.rankWin;
    if (icon == 50) return wins < 100 ? ZKLocalization::getString("Popup07") : "";
    if (icon == 51) return wins < 1000 ? ZKLocalization::getString("Popup08") : "";
    if (icon <= IconOfChampions) return "";
    const auto id = static_cast<uint32_t>(icon - IconOfChampions);
    const auto champ = me.getChamp(id);
    if (champ && champ->win + champ->rwin >= 100) return "";
    return engine::Format(ZKLocalization::getString("Popup06"), ZKHeroDataDefine::HeroName(id));
}

void UILobbyUserIconPopup::Open() {
    curIcon = MyInfo::Singleton()->user->icon;
    UILobbyPopup::Open();
}

void UILobbyUserIconPopup::Redraw() {
    constexpr int grids = 3;
    std::vector<int> icons[grids]{{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}, {50, 51}, {}};
    for (int champ = 1; champ <= ZKGlobalData::Singleton()->maxChamp; ++champ)
        icons[2].push_back(IconOfChampions + champ);
    for (int i = 0; i < grids; ++i)
        FillRows(FindPart(object, "Board/Icons" + ToText(i)), "Lobby/Slot_Icon", icons[i],
                 [this](engine::Object* entry, int icon) {
                     constexpr float locked = 0.3f;
                     entry->name = ToText(icon);
                     if (auto* sprite = FindPart<engine::Sprite>(entry, "Icon")) {
                         sprite->sprite = entry->name;
                         sprite->color.a = LockOf(icon).empty() ? 1 : locked;
                     }
                     ShowPart(entry->Find("check"), icon == curIcon);
                 });
}

void UILobbyUserIconPopup::OnClickIcon(engine::Button* entry) {
    const int icon = engine::IntOr(entry->object->name);
    if (const std::string lock = LockOf(icon); !lock.empty()) return UILobbyInfoMsg::Popup(lock, 0);
    curIcon = icon;
    Refresh();
}

void UILobbyUserIconPopup::OnClickClose() {
    if (!IsOpen()) return;
    UILobbyPopup::OnClickClose();
    if (curIcon != MyInfo::Singleton()->user->icon) Locked(Web().MasterIcon(curIcon));
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyUserIconPopup() {
    engine::Describe<UILobbyUserIconPopup>("UILobbyUserIconPopup")
        .Base<UILobbyPopup>()
        .Operations<&UILobbyUserIconPopup::OnClickIcon>();
}
