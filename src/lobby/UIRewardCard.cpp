#include "lobby/UIRewardCard.h"

#include <algorithm>

#include "engine/scene/Values.h"
#include "lobby/UILobbyItemSlot.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

void UIRewardCard::Loaded() {
    backCard = FindPart(object, "BackCard");
    itemCard = FindPart(object, "Item");
    goldSlot = FindPart(itemCard, "SlotGold");
}

void UIRewardCard::Lay(float back, float face) {
    if (backCard) backCard->SetLocalScale({back, 1, 1});
    if (itemCard) itemCard->SetLocalScale({face, 1, 1});
    ShowPart(backCard, back > 0);
    ShowPart(itemCard, face > 0);
}

void UIRewardCard::Ready() {
    isEnd = true;
    Lay(1, 0);
}

void UIRewardCard::Init(float delay, std::shared_ptr<ItemInfo> item) {
    curTime = 0;
    delayTime = delay;
    isEnd = false;
    constexpr int strong = 3;
    ShowPart(goldSlot, item && item->EpicTier() == strong);
    if (auto* slot = itemCard ? itemCard->Get<UILobbyItemSlot>() : nullptr) slot->InitWithGacharResult(std::move(item));
    Lay(1, 0);
}

void UIRewardCard::Advance(float seconds) {
    if (isEnd) return;
    if (delayTime > 0) {
        delayTime -= seconds;
        return;
    }
    if (curTime == 0) ZKSoundContainer::PlaySound("UI_gacha_get_01");
    curTime += seconds;
    constexpr float half = maxTime / 2;
    if (curTime < half) return Lay(1 - curTime / half, 0);
    Lay(0, std::min((curTime - half) / half, 1.0f));
    isEnd = curTime >= maxTime;
}

void RegisterUIRewardCard() {
    engine::Describe<UIRewardCard>("UIRewardCard");
}
