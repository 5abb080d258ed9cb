#pragma once

#include <memory>

#include "data/ItemInfo.h"
#include "lobby/UILobbyPanel.h"

class ChampInfo;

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
    void Open(std::shared_ptr<ItemInfo> next, Menu mode);
    void OnClickClose() override;
    bool OnClickBack() override;
    void ItemRelicSellResult(int result);
    bool IsAutoUpgrading() const;
    static UILobbyItemPopup* GetToolTip();

    std::shared_ptr<ItemInfo> item;
    engine::Ref<engine::Button> upgradeBtn, magicBtn;

private:
    void Redraw() override;

    Menu menu = ChampionEquip;
    std::shared_ptr<ChampInfo> champ;  // who would wear it
};
