/*
 * Writes three columns of text: the names of the champion's values, the values now, and those that
 * the chosen item would change. The champion comes from the detail popup and the item from the
 * item list at each redraw, so nothing is kept here. All columns get the same number of line
 * breaks, which keeps their rows level. Without a champion the labels stay as they are.
 */
#include "lobby/champions/UILobbyChampState.h"

#include <algorithm>

#include "account/ChampInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/LobbyManager.h"
#include "lobby/champions/UILobbyChampPopup.h"
#include "lobby/items/UILobbyItemListPopup.h"
#include "ui/ScreenParts.h"

/// The champion's values with the item in the place of the one that he wears there.
static ZKStatusData With(const ItemInfo& item, const ChampInfo& champ) {
    // The item is added first and the worn one taken off after: 200 in all, with 50 new and 30
    // worn, gives 220. A part outside the slots has nothing to take off.
    ZKStatusData status = *champ.finalStatus + item.status;
    const auto worn = item.parts() < ChampInfo::SlotMax ? champ.getEquip(item.parts()) : nullptr;
    return worn ? status - worn->status : status;
}

void UILobbyChampState::Redraw() {
    // A blank line goes before the values with these indexes, in all three columns.
    static constexpr int apart[] = {4, 8, 12, 17};
    const UILobbyChampPopup* detail = LobbyManager::GetChampPanel();
    const auto champ = detail ? detail->champ : nullptr;
    if (!champ) return;
    const UILobbyItemListPopup* items = LobbyManager::GetItemListPopup();
    const auto item = items && items->selectSlot ? items->selectSlot->item : nullptr;
    ZKStatusData now = *champ->finalStatus, next = item ? With(*item, *champ) : now;

    std::string names = "[ffd339]", values = "[FFFFFF]", compared;
    for (int i = 0; i <= ZKStatusData::STATUSTYPEINDEX_RECALL; ++i) {
        if (i == ZKStatusData::STATUSTYPEINDEX_SENSE_ENEMY_RANGE) continue;
        if (std::ranges::find(apart, i) != std::end(apart))
            for (std::string* column : {&names, &values, &compared})
                *column += "\n";
        names += ZKLocalization::getString("status" + engine::ToText(i)) + "\n";
        values += now.GetStringForChamp(i) + "\n";
        const float before = now.GetStatusReal(i), after = next.GetStatusReal(i);
        // The texts are compared, not the numbers, so a change too small to be seen is left out.
        // The colour goes by the numbers: red for a loss, green otherwise.
        if (const std::string text = next.GetStringForChamp(i); text != now.GetStringForChamp(i))
            compared += (before > after ? "[FF0000]" : "[00FF00]") + text;
        compared += "\n";
    }
    for (std::string* column : {&names, &values, &compared})
        column->pop_back();  // nothing follows, and the board is full
    SetText(desc1, names);
    SetText(desc2, values);
    SetText(desc3, compared);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyChampState() {
    using S = UILobbyChampState;
    engine::Describe<S>("UILobbyChampState").Base<UILobbyPopup>().Fields<&S::desc1, &S::desc2, &S::desc3>();
}
