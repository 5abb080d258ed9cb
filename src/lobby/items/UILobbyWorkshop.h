#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"
#include "net/WebServerRequest.h"

class ItemInfo;
class UILobbyItemInfoSlot;
class UILobbyItemListPopup;

/// Takes equipment apart and makes it: a hall with two doors, and a view behind each.
class UILobbyWorkshop : public UILobbyPanel {
public:
    void Loaded() override;
    void Frame() override;
    void Open() override;
    bool ClosePanel(bool all) override;
    bool IsDeep() const override { return current && !work.Running(); }
    bool OnClickBack();  // from a view to the doors
    void OnCheckDitchable();
    void CloseResultPopup();

    // Alchemy.
    void OnClickSelectArchemy();
    void OnClickSelectFiveItem();  // fills up to ten
    void OnClickStartExtract();

    // Crafting.
    void OnClickSelectCraft();
    void OnClickStartCraft();

    int curCost = 0;  // coins
    uint32_t craftItemCode = 0;
    bool isEnableCraft = false;
    std::vector<uint32_t> selectedRecipeItem;  // what a craft would use up

private:
    using Item = std::shared_ptr<ItemInfo>;
    /// One of the two: its parts have the same names.
    struct View {
        engine::Ref<engine::Object> root, rightPanel, result, idle, run;
        engine::Ref<UILobbyItemListPopup> list;
        engine::Ref<engine::Toggle> ditchable;  // spares what the player has cared for
        engine::Ref<engine::Label> cost;
    };
    static constexpr int MaterialCount = 4;

    View FindView(const char* name) const;
    void Redraw() override { ShowTitle(); }
    void Enter(View& view);
    void ShowTitle();  // of the view
    engine::Task Work(WebServerRequest::GainsAnswer made);
    void ShowResult(const std::vector<Item>& items, const char* text, std::string what);

    void ShowTicks();
    engine::Task Extract();
    void ExtractDone(const std::vector<Item>& gained);

    std::vector<Item> GetCraftItemList() const;
    void OnSelectCraftItemChange(UILobbyItemInfoSlot* row);
    void ShowCraftUI(bool on);
    void ShowRecipe(const ItemInfo& target);
    bool ShowMaterial(int index, uint32_t code, int need);
    void MoveMaterials(float share);  // of the way to what is made of them
    void CraftDone(const std::vector<Item>& items);

    engine::Ref<engine::Object> selectMenu, endAlchemy, endBlue, endGreen;
    engine::Ref<engine::Label> count;
    View alchemy, craft;
    View* current = nullptr;  // null: before the doors

    engine::TaskHandle work;
    float resultTimer = 0;  // seconds until the result closes itself

    int oldCoin = 0;  // when the recipe was drawn
    std::array<engine::Ref<engine::Object>, MaterialCount> materials;
    std::array<engine::Vector3, MaterialCount> craftRecipePosition;
};

void RegisterUILobbyWorkshop();
