#pragma once

#include <functional>
#include <memory>
#include <string>

#include "data/ItemInfo.h"
#include "engine/interface/Widgets.h"

/// The one icon of everything that an account holds or is given: picture, frame of its rank, count and marks.
class UILobbyItemSlot : public engine::Component {
public:
    /// Where it stands decides what a tap does.
    enum Type : int { None, GacharResult, UserInven, ChampionEquip, ItemInfo, MonthlyEvent, ExtendInven };
    using Item = std::shared_ptr<::ItemInfo>;
    using OnClickDelegate = std::function<void(UILobbyItemSlot*)>;

    static UILobbyItemSlot* GetInstance(engine::Object* parent = nullptr);

    void Init(Item next);              // none: an empty slot
    void InitWithItemInfo(Item next);  // a plain picture that takes no touches
    void InitWidthChampionEquip(Item next, int slot);
    void InitWithMonthlyEvent(Item next, int slotNum);  // -1: cannot be tapped
    void InitWithGacharResult(Item next);
    void Lock();  // a place that the inventory doesn't have yet

    void OnClick();
    void OnPress(bool pressed);
    void Press() { OnPress(true); }
    void Release() { OnPress(false); }
    void PlaceToolTip(engine::Object* tip) const;  // beside the slot, towards the middle of the screen

    // From the layout; a slot may lack the last ones.
    engine::Ref<engine::Sprite> gradeSprite;
    engine::Ref<engine::Picture> iconSprite;
    engine::Ref<engine::Label> nameLabel;  // never seen, but read by screens
    engine::Ref<engine::Label> infoLabel, countLabel;
    engine::Ref<engine::Object> option;  // the lock of a place that isn't there yet
    engine::Ref<engine::Object> selectMark, upgrade, newSprite;

    Item item;
    int slot = 0;  // of the equipment, or a day
    OnClickDelegate onClickDelegate;
    bool isToolTip = false;
    Type type = None;

private:
    void DrawItem();
    void DrawMarks();
};

void RegisterUILobbyItemSlot();
