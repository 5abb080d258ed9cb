/*
 * Draws one goal of an event as a row and passes its clicks on. Init copies the goal and then sets
 * title, price, gifts and button from that copy, turning each part on or off explicitly so that a
 * row can be filled again with another goal. ShowStep compares the goal with EventState to decide
 * what the player can do next. A claim goes out through the callback, whereas the way to the shop
 * goes straight to the lobby.
 */
#include "lobby/days/UILobbyEventSlot.h"

#include "account/states/EventStates.h"
#include "data/ItemInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/days/UILobbyEventPopup.h"
#include "ui/ScreenParts.h"

using engine::ToText;

// The slots are numbered from 1 in the layout, so itemSlots[0] is "Slot1". `Slots` must be set
// before this runs.
void UILobbyEventSlot::Loaded() {
    for (size_t i = 0; i < itemSlots.size(); ++i)
        itemSlots[i] = FindPart<UILobbyItemSlot>(Slots, "Slot" + ToText(i + 1));
}

void UILobbyEventSlot::Init(const RewardData& data) {
    rewardData = data;
    const bool isVip = data.id == EventData::VipSet;
    // The text is chosen by the event's id and the goal is put into it with separators: id 3 and
    // goal 10000 give "EventTitleSub3" with "10,000".
    SetText(titleLabel,
            engine::Format(ZKLocalization::getString("EventTitleSub" + ToText(data.id)), ToText(data.goal, "N0")));
    if (titleLabel) {  // a VIP's level and price stand below it
        const engine::Vector3 place = titleLabel->object->LocalPosition();
        titleLabel->object->SetLocalPosition({place.x, isVip ? 18.0f : 0.0f, place.z});
    }
    SetText(VIPLevel, ToText(data.goal));
    if (VIPLevel) ShowPart(VIPLevel->object->Parent(), isVip);
    SetText(RubyCost, ToText(data.rubyCost, "N0"));
    // The price disappears once the gift is taken, and a free level shows none.
    ShowPart(Ruby, isVip && data.rubyCost > 0 && !data.reward);
    ShowItems();
    ShowStep();
}

void UILobbyEventSlot::ShowItems() {
    int count = 0;
    for (size_t i = 0; i < itemSlots.size(); ++i) {
        // Read for each of the four slots, so `items` needs an entry for each, even if it is null.
        const auto& item = rewardData.items[i];
        if (!itemSlots[i]) continue;
        itemSlots[i]->object->SetVisible(item && item->code > 0);
        if (!item || item->code == 0) continue;
        itemSlots[i]->InitWithItemInfo(item);
        // Holds the position of the last filled slot, not how many are filled: gifts in the first
        // and third slots give 3.
        if (item->count > 0) count = static_cast<int>(i) + 1;
    }
    auto* table = Slots ? Slots->Get<engine::Table>() : nullptr;
    if (!table || count == 0) return;
    // The shift to the left that centres the row, by count from 1 to 4. Two gifts put the table at
    // x = -84; a count of 0 has returned above and would index before the array.
    static constexpr float half[] = {40.5f, 84, 127, 157};
    const engine::Vector3 place = Slots->LocalPosition();
    Slots->SetLocalPosition({-half[count - 1], place.y, place.z});
    table->spacing.x = count == 4 ? 0.0f : 3.0f;
    table->LayOut();
}

/// A word, the way to the reward or the way to the shop: one of them.
void UILobbyEventSlot::ShowStep() {
    const EventState& events = *EventState::Singleton();
    const auto event = events.getEvent(rewardData.id);
    const bool isVip = rewardData.id == EventData::VipSet, isFirst = rewardData.id == EventData::FirstPay;
    const bool isReached = events.IsReached(rewardData);
    // A first payment is judged by progress as well: once it is 1 or more, the shop button is no
    // longer offered even if the goal does not count as reached, and the word appears instead.
    const bool isUnpaid = !rewardData.reward && event && !isReached && (!isFirst || EventState::Progress(*event) < 1);
    const char* word = isFirst ? (rewardData.reward ? "EventMessageInfoAlready" : "EventMessageNoCondition")
                       : isVip ? "EventRewardOverVIP"
                               : "EventRewardOver";
    SetText(InfoMsg, ZKLocalization::getString(word));
    // isUnpaid already excludes a reached goal, so word, claim button and shop button rule each
    // other out.
    if (InfoMsg) InfoMsg->object->SetVisible(!isReached && !isUnpaid);
    ShowPart(PaymentBtn, isUnpaid);
    SetText(FindPart<engine::Label>(PaymentBtn, "Label"),
            ZKLocalization::getString(rewardData.id == EventData::UseRuby ? "lobby_shop" : "event_rubyshop"));
    if (auto* frame = Get<engine::Sprite>()) frame->sprite = rewardData.reward ? "Ui_board_popup_sub_1" : "Ui_row";
    if (!RewardBtn) return;
    RewardBtn->object->SetVisible(isReached);
    if (auto* face = RewardBtn->Get<engine::Sprite>()) face->sprite = isVip ? "Ui_button_5_0" : "Ui_button_4_0";
    SetText(FindPart<engine::Label>(RewardBtn->object, "Label"),
            ZKLocalization::getString(isVip ? "EventRewardInfoVIP" : "EventRewardInfo"));
}

// For FirstPay this click does nothing, though ClickReward itself still works.
void UILobbyEventSlot::OnClick() {
    if (rewardData.id != EventData::FirstPay) ClickReward();
}
void UILobbyEventSlot::ClickReward() {
    // An empty std::function would throw when called, so a row without a callback ignores the
    // click.
    if (callbackOnClick) callbackOnClick(rewardData);
}
void UILobbyEventSlot::ClickRechargeRuby() {
    LobbyManager* lobby = LobbyManager::Singleton();
    if (!lobby) return;
    if (lobby->eventPopup) lobby->eventPopup->OnClickClose();
    // UseRuby is about spending, so it leads to the general shop and the other events to the
    // rubies. The label set in ShowStep makes the same distinction, and the two must agree.
    rewardData.id == EventData::UseRuby ? lobby->LeftMenuShopClick() : lobby->OnClickShopRuby();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyEventSlot() {
    using Row = UILobbyEventSlot;
    engine::Describe<Row>("UILobbyEventSlot")
        .Fields<&Row::titleLabel, &Row::InfoMsg, &Row::Slots, &Row::Ruby, &Row::RubyCost, &Row::VIPLevel,
                &Row::RewardBtn, &Row::PaymentBtn>()
        .Operations<&Row::OnClick, &Row::ClickReward, &Row::ClickRechargeRuby>();
}
