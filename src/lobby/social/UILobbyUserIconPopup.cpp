/*
 * Shows three grids of icons and lets the player pick one that he has earned. LockOf decides for
 * drawing and clicking alike whether an icon is locked; a click merely moves curIcon, and the
 * server hears of the choice when the popup closes.
 */
#include "lobby/social/UILobbyUserIconPopup.h"

#include <vector>

#include "account/ChampInfo.h"
#include "account/Icons.h"
#include "account/MyInfo.h"
#include "account/states/SocialStates.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "net/Web.h"
#include "ui/UILobbyInfoMsg.h"

using engine::ToText;

/// Why the player hasn't earned an icon yet; "" when he has.
static std::string LockOf(int icon) {
    const MyInfo& me = *MyInfo::Singleton();
    // Without a champion's id, pvpWin and rankWin count together; otherwise the champion's own
    // victories do, or 0 if the player has no entry for him. At a price of 40, a champion with 25
    // and 10 victories reaches 35, and the icon stays locked.
    const auto [victories, id] = Icons::PriceOf(icon);
    const auto champ = me.getChamp(id);
    const int won = !id ? me.pvpWin + me.rankWin : champ ? champ->win + champ->rwin : 0;
    if (won >= victories) return "";
    if (!id) return ZKLocalization::getString(icon == Icons::Victor ? "Popup07" : "Popup08");
    return engine::Format(ZKLocalization::getString("Popup06"), ZKHeroDataDefine::HeroName(id));
}

void UILobbyUserIconPopup::Open() {
    // Set before the base opens, so that the mark starts at the icon in use and not at a choice
    // left from last time.
    curIcon = MyInfo::Singleton()->user->icon;
    UILobbyPopup::Open();
}

void UILobbyUserIconPopup::Redraw() {
    constexpr int grids = 3;
    std::vector<int> icons[grids]{{}, {Icons::Victor, Icons::Hero}, {}};
    for (int icon = 1; icon <= Icons::Plain; ++icon)
        icons[0].push_back(icon);
    for (int champ = 1; champ <= ZKGlobalData::Singleton()->maxChamp; ++champ)
        icons[2].push_back(Icons::OfChampions + champ);
    for (int i = 0; i < grids; ++i)
        FillRows(FindPart(object, "Board/Icons" + ToText(i)), "Lobby/Slot_Icon", icons[i],
                 [this](engine::Object* entry, int icon) {
                     constexpr float locked = 0.3f;
                     // The number in the name is the sprite's name and also what OnClickIcon reads
                     // back.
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
    // A second close would otherwise send the request again while the first may still be under
    // way.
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
