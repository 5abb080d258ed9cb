#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

class UILobbyProductSlot;

/// The shop with its three faces: rubies for money, the goods of the day, and those of the goblin while he is there.
class UILobbyShopPopup : public UILobbyPopup {
public:
    enum TYPE : int { Ruby, Item, Event };

    void Loaded() override;
    void Frame() override;
    void Open() override { Open(Ruby); }
    void Open(TYPE face);
    bool OnClickBack() override;
    void OnClickClose() override { CloseShopPopup(); }
    void CloseShopPopup();

    void ShopRefreshClick();  // other goods for rubies
    void UpdateRubyEvent();

    /// What a pack gives in all, before it is paid.
    void OpenBuyRubyPopup(UILobbyProductSlot* productSlot);
    void OnClickBuyRuby();
    void OnClickCloseBuyRuby();

    TYPE type = Ruby;

private:
    struct Line {
        std::string caption, amount;
    };

    void Redraw() override;
    void OpenFace(int face) { Open(static_cast<TYPE>(face)); }
    void AskForGoods();
    engine::Task ShopRefresh();
    engine::Task BuyRuby(uint32_t code);  // a pack, for real money
    void ShowTime();
    std::vector<Line> LinesOfPack(std::string& total) const;
    std::vector<Line> LinesOfDays() const;
    void ShowLines(const std::vector<Line>& lines);

    engine::Ref<engine::Object> rubyGrid, itemsGrid, changing;
    engine::Ref<engine::Label> resetLabel, closeLabel, timeLabel, VIPLabel;
    engine::Ref<engine::Object> VIPButton, RefreshButton, buyRubyPopup;
    engine::Ref<UILobbyProductSlot> buyRubyPopupProduct;
};

void RegisterUILobbyShopPopup();
