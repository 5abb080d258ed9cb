#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "account/ItemRules.h"
#include "lobby/UILobbyPanel.h"
#include "lobby/items/UILobbyItemInfoSlot.h"

class ChampInfo;

/// A list of items to choose from: what a champion can wear, what can be melted down, what can be made.
class UILobbyItemListPopup : public UILobbyPopup {
public:
    enum Type : int { Normal, CheckList, SelectOnly };  // a row opens its item, many are ticked, one is chosen
    enum DataType : int { Inventory, Custom };
    enum Filter : int {
        None = 0,
        GradeNormal = 1,
        GradeRare = 2,
        GradeEpic = 4,
        PartsWeapon = 8,
        PartsArmor = 16,
        PartsShoes = 32,
        PartsGloves = 64,
        PartsAccessary = 128,
        PartsCharm = 256,
        PartsMaterial = 512,
        Champ = 1024,
        EquipmentOnly = 2048,
        Unequipment = 4096,
        Ditchable = 8192,
    };
    static constexpr int AllParts = 1016;
    static constexpr size_t MostTicks = ItemRules::MostExtracted;
    using Item = std::shared_ptr<ItemInfo>;
    using CallbackSelectChange = std::function<void(UILobbyItemInfoSlot*)>;  // none: nothing is chosen any more

    void Loaded() override;
    void Frame() override;
    void Open() override { Open(Normal); }
    void Open(Type kind, int filters = None, std::shared_ptr<ChampInfo> champion = nullptr,
              std::vector<int> exceptCodes = {});
    void OpenNormal(int filters);  // for the champion who is being looked at
    void OnClickClose() override;
    void ChangeFilter(int filters, std::shared_ptr<ChampInfo> champion = nullptr, std::vector<int> exceptCodes = {});
    void OnClickFilterButton(engine::Button* button);
    bool CloseFilter();               // the open choice of grades; false when it isn't
    void ChangeFiltering(int grade);  // 0 all, 1 to 3 one of them, -1 the same as before
    void SetCallbackSelectChange(CallbackSelectChange callback) { callbackSelectChange = std::move(callback); }
    bool IsDitchable() const { return ditchableToggle; }
    void SetDitchable(bool on);  // nothing that its owner has cared for
    void ClearSelectedSlot();
    int GetItemListMaxSize() const { return maxSize; }
    static Filter GetPartsToFilter(ItemInfo::Parts part);
    static bool HasPart(int filters, ItemInfo::Parts part);  // also when they name no part

    DataType dataType = Inventory;
    std::vector<Item> customItems, selectedItemList;
    engine::Ref<UILobbyItemInfoSlot> selectSlot;

    // From the layout.
    engine::Ref<engine::ScrollList> itemTable;
    engine::Ref<engine::Toggle> filterToggle;  // opens the choice of grades

private:
    void Redraw() override;
    std::vector<Item> Choose(int filters) const;
    bool Filtering(const ItemInfo& held, int filters) const;  // true: left out
    void ExplainEmptiness();
    void Mark(UILobbyItemInfoSlot& row, const Item& chosen);
    void OnClickItem(UILobbyItemInfoSlot* row);
    void Select(UILobbyItemInfoSlot* row);
    void ScrollToChosen();

    Type type = Normal;
    int filter = None;
    int currentGrade = 0;  // as in `ChangeFiltering`
    std::shared_ptr<ChampInfo> filterChamp;
    std::vector<int> exceptItemFilter;
    int maxSize = 0;
    bool ditchableToggle = false, isOwnList = false;
    CallbackSelectChange callbackSelectChange;
};

void RegisterUILobbyItemListPopup();
