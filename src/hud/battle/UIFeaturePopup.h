#pragma once

#include <array>

#include "data/FeatureInfo.h"
#include "engine/interface/Widgets.h"

class ZKComponent_Inventory;

/// The choice of upgrades for one slot: the first tap selects one, the second buys it.
class UIFeaturePopup : public engine::Component {
public:
    static constexpr int MAX_LIST = FeatureInfo::MAX_TYPE;

    struct FeaturePopupList {
        engine::Ref<engine::Object> transform;
        engine::Ref<engine::Sprite> icon;
        engine::Ref<engine::Label> descrition, cost;
        FeatureInfo::Item item;
    };

    void Loaded() override;
    void Frame() override;
    void Hidden() override { StopObserving(); }

    bool IsOpened() const { return object->Visible(); }
    void OpenWithInitList(int slotNum, int firstIndex, int step);  // `firstIndex`: what the slot's first step has
    void ClosePopup();
    void OnChangedMoney(const ZKComponent_Inventory& inventory);

    void OnClickList(int index);
    void OnClickList1() { OnClickList(0); }
    void OnClickList2() { OnClickList(1); }
    void OnClickList3() { OnClickList(2); }
    void OnClickList4() { OnClickList(3); }
    void OnClickList5() { OnClickList(4); }
    void OnClickReset();
    void OnClickClose();

    engine::Ref<engine::Object> selectedEffect, buyButton, arrowEffect;  // from the layout
    int selectedIndex = -1;
    int selectedSlotNum = -1;
    int selectedStep = -1;  // 1 to 4: all three steps are taken
    std::array<FeaturePopupList, MAX_LIST> list;

private:
    void Fill(FeaturePopupList& row, const FeatureInfo::Item& item) const;
    void ShowBuyButton(int money);
    void ShowTooDear(bool on) const;
    void ObserveMoney();
    void StopObserving();

    engine::Ref<ZKComponent_Inventory> observed;  // the champion's, while open
    int observer = 0;
};

void RegisterUIFeaturePopup();
