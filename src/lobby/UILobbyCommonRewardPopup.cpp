/*
 * Shows what the player has received, either as one large piece of equipment or as a list of slots
 * with a line of text for each item. Open goes straight to the board, while OpenSummonResult plays
 * an effect first and reaches the same board two seconds later. Both store the items and the
 * delegate, which is called once the popup has been closed. The visible effect marks the time in
 * which closing is refused.
 */
#include "lobby/UILobbyCommonRewardPopup.h"

#include <algorithm>

#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "engine/system/Input.h"
#include "lobby/Fill.h"
#include "lobby/UILobbyItemSlot.h"
#include "ui/MessageBox.h"
#include "ui/ZKSoundContainer.h"

void UILobbyCommonRewardPopup::Loaded() {
    rewardPopup = FindPart(object, "Board");
    effect = FindPart(object, "Effect");
    slots = FindPart(rewardPopup, "Slots");
    rewardDetails = FindPart<engine::Label>(rewardPopup, "RewardDetails");
    itemName = FindPart<engine::Label>(rewardPopup, "ItemName");
    itemSlot = FindPart<UILobbyItemSlot>(rewardPopup, "Slot_Item");
}

void UILobbyCommonRewardPopup::Frame() {
    UILobbyPopup::Frame();
    const bool isOther = engine::Input::KeyboardTaken() || MessageBox::Current();
    // Enter counts only when neither this frame nor the one before had a message box or a keyboard
    // in use. The first frame after opening is skipped as well, so the press that opened the popup
    // or closed a box doesn't close this too.
    const bool isMeant = !std::exchange(isFresh, isOther) && !isOther;
    if (isMeant && engine::Input::Down(engine::Key::Enter)) OnClickCloseRewardPopup();
}

void UILobbyCommonRewardPopup::Open(const std::vector<Item>& items, CloseDelegate del) {
    rewardItems = items;
    // Empty entries go before the count is taken: a null and one sword leave a single item, which
    // is shown large.
    std::erase(rewardItems, nullptr);
    closeDelegate = std::move(del);
    // Null means the list. Two pieces of equipment, or a single stone, are listed.
    resultItemInfo = rewardItems.size() == 1 && rewardItems[0]->type == ItemInfo::Equipment ? rewardItems[0] : nullptr;
    ShowBoard();
}

void UILobbyCommonRewardPopup::ShowBoard() {
    isFresh = true;
    Entrance::Show(object, true);
    ShowPart(effect, false);
    ShowPart(rewardPopup, true);
    const bool isLarge = resultItemInfo != nullptr;
    if (itemName) itemName->object->SetVisible(isLarge);
    if (itemSlot) itemSlot->object->SetVisible(isLarge);
    if (rewardDetails) rewardDetails->object->SetVisible(!isLarge);
    ShowPart(slots, !isLarge);
    isLarge ? ShowLarge() : ShowList();
    ZKSoundContainer::PlaySound("UI_Reward");
}

void UILobbyCommonRewardPopup::ShowLarge() {
    SetText(itemName, GetItemInfoString(*resultItemInfo));
    if (!itemSlot) return;
    itemSlot->isToolTip = true;
    itemSlot->Init(resultItemInfo);
    if (itemSlot->countLabel) itemSlot->countLabel->object->SetVisible(false);
}

void UILobbyCommonRewardPopup::ShowList() {
    std::string lines;
    for (const Item& item : rewardItems)
        lines += (lines.empty() ? "" : "\n") + GetItemInfoString(*item);
    SetText(rewardDetails, lines);
    FillRows(slots, "Lobby/Slot_Item", rewardItems,
             [](engine::Object* slot, const Item& item) { slot->Get<UILobbyItemSlot>()->InitWithItemInfo(item); });
    if (!slots) return;
    constexpr float pitch = 124, room = 600;
    // At least 1, so an empty list doesn't divide by zero.
    const float count = std::max(static_cast<float>(rewardItems.size()), 1.0f);
    // Four slots take 496 and keep their size; five would take 620, so they shrink to 600/620,
    // about 0.97.
    const float scale = std::min(1.0f, room / (count * pitch));
    slots->SetLocalScale({scale, scale, 1});
    const engine::Vector3 place = slots->LocalPosition();
    // Moves the start left by half the distance between the first and last slot, which centres the
    // row: -186 for four slots, -240 for five.
    slots->SetLocalPosition({-(count - 1) / 2 * pitch * scale, place.y, place.z});
}

// The type decides first, and for Misc the code. Texts get the name as {0} and the count as {1}; a
// type or code not listed gives an empty string.
std::string UILobbyCommonRewardPopup::GetItemInfoString(const ItemInfo& item) {
    const auto text = [&item](const char* key) {
        return engine::Format(ZKLocalization::getString(key), item.name(), engine::ToText(item.count, "N0"));
    };
    switch (item.type) {
        case ItemInfo::Equipment:
            return item.IsStack() ? text("Reward00") : item.ToString(0);
        case ItemInfo::Stone:
            return text("Reward00");
        case ItemInfo::Misc:
            break;
        default:
            return "";
    }
    switch (item.code) {
        case 1:
        case 2:
        case 3:
        case 4:
        case ItemInfo::Coin:
        case ItemInfo::Ruby:
        case ItemInfo::Energy:
        case ItemInfo::Key:
            return text("Reward00");
        case ItemInfo::Ticket:
            return text("Reward01");
        case ItemInfo::Experience:
            // Experience has no name in its text, so the count is {0} here.
            return engine::Format(ZKLocalization::getString("Reward02"), engine::ToText(item.count, "N0"));
        default:
            return "";
    }
}

// Called by a scroll --------------------------------------------------------------------------------------------------

void UILobbyCommonRewardPopup::OpenSummonResult(Item item, CloseDelegate del) {
    if (!item) return;
    // The list takes its copy before the item is moved away in the next line.
    rewardItems = {item};
    resultItemInfo = std::move(item);
    closeDelegate = std::move(del);
    Entrance::Show(object, true);
    ShowPart(rewardPopup, false);
    ShowPart(effect, true);
    engine::Start(this, ShowSummoned());
}

engine::Task UILobbyCommonRewardPopup::ShowSummoned() {
    ZKSoundContainer::PlaySound("UI_SummonTicket");
    co_await engine::WaitForSeconds{2};
    // If Open has shown a board in the meantime, the effect is hidden and this late step does
    // nothing.
    if (effect && effect->Visible()) ShowBoard();
}

// --------------------------------------------------------------------------------------------------------------------

void UILobbyCommonRewardPopup::OnClickCloseRewardPopup() {
    // Also keeps a second press from calling the delegate twice.
    if (!IsOpen() || (effect && effect->Visible())) return;
    Entrance::Show(object, false);
    // Called on a copy and after hiding, because the delegate may open this popup again and so
    // replace closeDelegate while it runs.
    if (const CloseDelegate done = closeDelegate) done();
}

bool UILobbyCommonRewardPopup::OnClickBack() {
    if (!IsOpen()) return false;
    OnClickCloseRewardPopup();
    // True even when the effect has kept the popup open, so the key goes no further.
    return true;
}

void RegisterUILobbyCommonRewardPopup() {
    engine::Describe<UILobbyCommonRewardPopup>("UILobbyCommonRewardPopup")
        .Base<UILobbyPopup>()
        .Operations<&UILobbyCommonRewardPopup::OnClickCloseRewardPopup>();
}
