#pragma once

#include <array>
#include <memory>
#include <string>

#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

class ItemInfo;
class UILobbyItemSlot;

/// Draws the second or third option of an item anew, for coins, and takes the last draw back.
class UILobbyItemMagicPopup : public UILobbyPopup {
public:
    using UILobbyPopup::Open;

    void Loaded() override;
    void Open(std::shared_ptr<ItemInfo> next);
    void OnClickClose() override;
    void OnClickOption1() { Choose(1); }
    void OnClickOption2() { Choose(2); }
    void OnClickMagic();
    void OnClickUndo();

    std::shared_ptr<ItemInfo> item;
    int slot = 0;     // the chosen option, 1 or 2; 0: none
    int magicID = 0;  // what the server undoes; 0: nothing

private:
    void Redraw() override;
    void Choose(int option);
    void ShowOptions();
    void ShowChange();
    void ShowChances();
    engine::Task Draw();
    engine::Task Undo();
    void ShowNew(int next);

    std::string oldOption;  // before the last draw
    std::array<engine::Ref<engine::Toggle>, 2> checkButton;
    std::array<engine::Ref<engine::Label>, 3> optionLabel;
    engine::Ref<engine::Label> helpLabel, oldLabel, newLabel, nameLabel;
    engine::Ref<engine::Object> arrow, magicBtn, undoBtn, chances;
    engine::Ref<UILobbyItemSlot> itemSlot;
};

void RegisterUILobbyItemMagicPopup();
