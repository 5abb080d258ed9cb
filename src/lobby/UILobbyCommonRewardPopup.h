#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/ItemInfo.h"
#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

class UILobbyItemSlot;

/// Shows what the player has been given: one thing large, or several side by side, after an effect if it was called.
class UILobbyCommonRewardPopup : public UILobbyPopup {
public:
    using Item = std::shared_ptr<ItemInfo>;
    using CloseDelegate = std::function<void()>;

    void Loaded() override;
    void Frame() override;
    using UILobbyPopup::Open;
    void Open(const std::vector<Item>& items, CloseDelegate del);
    void OpenSummonResult(Item item, CloseDelegate del);
    void OnClickCloseRewardPopup();
    bool OnClickBack() override;  // the effect cannot be left
    void OnClickClose() override { OnClickCloseRewardPopup(); }

    static std::string GetItemInfoString(const ItemInfo& item);

    std::vector<Item> rewardItems;
    Item resultItemInfo;
    CloseDelegate closeDelegate;

private:
    void ShowBoard();
    void ShowList();
    void ShowLarge();
    engine::Task ShowSummoned();

    bool isFresh = true;  // the key that has led to it doesn't answer it, too
    engine::Ref<engine::Object> rewardPopup, effect, slots;
    engine::Ref<engine::Label> rewardDetails, itemName;
    engine::Ref<UILobbyItemSlot> itemSlot;
};

void RegisterUILobbyCommonRewardPopup();
