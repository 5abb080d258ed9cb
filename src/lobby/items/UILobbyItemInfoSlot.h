#pragma once

#include <functional>
#include <memory>

#include "data/ItemInfo.h"
#include "engine/interface/Widgets.h"

class UILobbyItemSlot;

/// An item as a row of a list, with its options and who wears it.
class UILobbyItemInfoSlot : public engine::Component {
public:
    enum Type : int { Normal, CheckList };  // the chosen row glows, or has a tick
    using CallbackOnClick = std::function<void(UILobbyItemInfoSlot*)>;

    void Init(std::shared_ptr<ItemInfo> next, Type kind = Normal);
    void Compare(const ItemInfo* worn);  // an arrow says which one is stronger; none: no arrow
    void SetCallback(CallbackOnClick callback) { callbackOnClick = std::move(callback); }
    void OnClick();
    void SetCheck(bool on);
    bool IsChecked() const { return isChecked; }

    // From the layout.
    engine::Ref<engine::Label> nameLabel, optionLabel;
    engine::Ref<UILobbyItemSlot> itemSlot;
    engine::Ref<engine::Object> champObj, equipObj;  // whose it is, and that he wears it
    engine::Ref<engine::Object> checkIcon, glowObj;  // a tick in its box, a frame
    engine::Ref<engine::Object> better, worse;

    std::shared_ptr<ItemInfo> item;

private:
    Type type = Normal;
    bool isChecked = false;
    CallbackOnClick callbackOnClick;
};

void RegisterUILobbyItemInfoSlot();
