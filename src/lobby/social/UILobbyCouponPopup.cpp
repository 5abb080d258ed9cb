/*
 * Redeems a coupon code and shows what it brought. SendCoupon starts Redeem, which waits for the
 * server and then either hands the items to OpenRewardPopup or explains the refusal in a message
 * box. Open and OnClickClose share isSettingPopup, so settings that were open make way for this
 * popup and return after it.
 */
#include "lobby/social/UILobbyCouponPopup.h"

#include <algorithm>

#include "account/states/ShopStates.h"
#include "account/states/SocialStates.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/social/UILobbySettingPopup.h"
#include "net/Web.h"
#include "ui/MessageBox.h"

using engine::ToText;

void UILobbyCouponPopup::Loaded() {
    input = FindPart<engine::InputField>(object, "Board/Code");
    rewardPopup = FindPart(object, "Reward");
    slots = FindPart(rewardPopup, "Board/Slots");
    for (size_t i = 0; i < itemSlot.size(); ++i)
        itemSlot[i] = FindPart<UILobbyItemSlot>(slots, ToText(i));
}

void UILobbyCouponPopup::Open() {
    auto* settings = LobbyManager::GetSettingPopup();
    // Has to be read before the settings are closed, since OnClickClose depends on it to bring
    // them back.
    isSettingPopup = settings && settings->IsOpen();
    if (isSettingPopup) settings->OnClickClose();
    if (input) input->hint = ZKLocalization::getString("coupon_hint");
    UILobbyPopup::Open();
    if (input) input->Select(true);
}

void UILobbyCouponPopup::OnClickClose() {
    // Without this check a second close would open the settings again, because isSettingPopup
    // keeps its value until the next Open.
    if (!IsOpen()) return;
    CloseRewardPopup();
    UILobbyPopup::OnClickClose();
    if (auto* settings = LobbyManager::GetSettingPopup(); settings && isSettingPopup) settings->Open();
}

void UILobbyCouponPopup::SendCoupon() {
    if (!input || input->Text().empty())
        return MessageBox::Create("CouponMsgTitle", "CouponMsgDesc", "", MessageBox::MB_OK);
    LobbyManager::Run(Redeem(input->Text()));
}

// The code is taken by value, so the coroutine holds its own copy while it waits.
engine::Task UILobbyCouponPopup::Redeem(std::string code) {
    const auto gift = Web().UserCoupon(code);
    const int result = co_await Locked(gift);
    RefreshCollection();
    if (result == WebServerRequest::Success) {
        input->Set("");
        co_return OpenRewardPopup(gift->items);
    }
    // A result of 404 looks for "CouponNoReceiveDesc404"; a result without its own text falls back
    // to the 400 one.
    const std::string reason = "CouponNoReceiveDesc" + ToText(result);
    MessageBox::Create("CouponReceiveTitle", ZKLocalization::Contains(reason) ? reason : "CouponNoReceiveDesc400", "",
                       MessageBox::MB_OK);
}

/// Slots that show stand around the middle.
void UILobbyCouponPopup::OpenRewardPopup(const std::vector<std::shared_ptr<ItemInfo>>& items) {
    constexpr float pitch = 124;
    // Items beyond the four slots are not drawn.
    const size_t count = std::min(items.size(), itemSlot.size());
    for (size_t i = 0; i < itemSlot.size(); ++i) {
        if (!itemSlot[i]) continue;
        itemSlot[i]->object->SetVisible(i < count);
        if (i < count) itemSlot[i]->InitWithItemInfo(items[i]);
    }
    if (slots) {
        const engine::Vector3 place = slots->LocalPosition();
        // Moves the row left by half a pitch for each slot after the first: one item gives 0,
        // three give -124. The max keeps the unsigned subtraction from wrapping when there are no
        // items.
        slots->SetLocalPosition({-pitch / 2 * static_cast<float>(std::max<size_t>(count, 1) - 1), place.y, place.z});
    }
    Entrance::Show(rewardPopup, true);
}

void UILobbyCouponPopup::CloseRewardPopup() {
    Entrance::Show(rewardPopup, false);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyCouponPopup() {
    using Popup = UILobbyCouponPopup;
    engine::Describe<Popup>("UILobbyCouponPopup")
        .Base<UILobbyPopup>()
        .Operations<&Popup::SendCoupon, &Popup::CloseRewardPopup>();
}
