#pragma once

#include <array>
#include <memory>

#include "account/ItemRules.h"
#include "data/ItemInfo.h"
#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

class ChampInfo;
class UILobbyItemSlot;

/// Shows one item, and equips, raises or sells it.
class UILobbyItemPopup : public UILobbyPopup {
public:
    enum Menu : int { ChampionEquip, UserInven, ToolTip = 3 };

    /// What is being sold, shared with the box that asks how many.
    struct Sale {
        std::shared_ptr<ItemInfo> curItem;
        int curMaxCnt = 1, curSellCnt = 1;
    };
    static inline engine::Single<Sale> sale;

    using UILobbyPopup::Open;

    void Loaded() override;
    void Frame() override;
    void Hidden() override;
    void Open(std::shared_ptr<ItemInfo> next, Menu mode);
    void OnClickClose() override;
    bool OnClickBack() override;
    void OnClickUpgrade();
    void OnClickMagic();
    void OnClickEquip();  // or takes off, or sells
    bool IsAutoUpgrading() const { return tempItemInfo != nullptr; }
    void FinishUpgrade();  // sends what has been tapped, and keeps everything locked until it is answered
    /// Tells beside a slot what it holds, as long as it is pressed; in any scene.
    static void ShowToolTip(const UILobbyItemSlot* held, bool on);

    std::shared_ptr<ItemInfo> item;

    // From the layout; the tooltip has fewer of them.
    engine::Ref<engine::Button> upgradeBtn, magicBtn, actionBtn;
    engine::Ref<UILobbyItemSlot> slot;
    engine::Ref<engine::Label> nameLabel, descLabel;
    engine::Ref<engine::Label> partLabel;                            // where it is worn
    engine::Ref<engine::Label> subject1, option1, option2, option3;  // what it gives
    engine::Ref<engine::Label> subject2, effectLabel;                // compared with what is worn
    engine::Ref<engine::Label> estoneLabel, buttonLabel, priceLabel;
    engine::Ref<engine::Object> upgradeBtnBlind;  // over what has to wait until the taps are sent
    engine::Ref<engine::Object> bindChamp, equipObj, closeButton;
    bool isInventPanel = false, isToolTip = false;

private:
    void Redraw() override;
    void ShowItem();
    void ShowTexts();
    void ShowOptions(const ItemInfo* shown);
    void ShowActions();
    void ShowLocks(bool on) const;
    void ShowStones(const ItemInfo& grown, int stones);
    void OpenFor(std::shared_ptr<ItemInfo> next, int mode) { Open(std::move(next), static_cast<Menu>(mode)); }
    void OnHold(UILobbyItemSlot* held, bool on) { ShowToolTip(held, on); }
    void Equip();
    void Unequip();
    void Sell();
    void SendUpgrade();
    engine::Task Raise();
    engine::Task Bind();
    engine::Task Wear(std::shared_ptr<ChampInfo> wearer, bool on);
    engine::Task SellNow();
    bool CanGrow() const;
    ItemRules::Raise CheckRaise(const ItemInfo& now) const;
    std::shared_ptr<ItemInfo> Worn() const;  // in the item's place

    Menu menu = ChampionEquip;
    std::shared_ptr<ChampInfo> champ;  // who would wear it

    // Taps that the server hasn't answered: the item grows here, one command says how far.
    std::shared_ptr<ItemInfo> tempItemInfo;
    int tempStoneCount = 0;
    float checkUpTime = 0;  // seconds until they are sent
    bool isSending = false;
    std::shared_ptr<const void> lock;
};

void RegisterUILobbyItemPopup();
