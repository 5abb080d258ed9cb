#pragma once

#include <memory>

#include "engine/interface/Widgets.h"
#include "lobby/UILobbyPanel.h"

class ItemInfo;
class UILobbyItemPopup;
class UILobbyItemSlot;

/// The player's bag: all that nobody wears, with the chosen item beside it.
class UILobbyInven : public UILobbyPopup {
public:
    void Loaded() override;
    void Open() override;
    void OnClickClose() override;
    bool OnClickBack() override;
    void OnSelectItemSlot(UILobbyItemSlot* slot);
    void ShowSold(const ItemInfo& item);  // the next one is chosen when nothing is left of it
    void OnClickExpand();

    void OnClickAll();
    void OnClickWeapon();
    void OnClickArmor();
    void OnClickShose();
    void OnClickGloves();
    void OnClickRing();
    void OnClickNeckLace();
    void OnClickStone();

    // From the layout.
    engine::Ref<UILobbyItemPopup> itemtip;
    engine::Ref<engine::ScrollList> itemTable;
    engine::Ref<engine::Label> labelSlotNum;
    engine::Ref<engine::Object> filterMark;  // on the chosen part

    engine::Ref<UILobbyItemSlot> curSelectItem;

private:
    void Redraw() override;
    void ShowParts(int parts, const char* button);
    void Select(UILobbyItemSlot* slot);
    void ShowChosen();

    int filter = 0;  // of `UILobbyItemListPopup`
};

void RegisterUILobbyInven();
