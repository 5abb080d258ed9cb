#pragma once

#include <functional>
#include <memory>

#include "data/ItemInfo.h"
#include "engine/interface/Widgets.h"

/// An item as a row of a list, with its options and who wears it.
class UILobbyItemInfoSlot : public engine::Component {
public:
    enum Type : int { Normal, CheckList };  // the chosen row glows, or has a tick
    using CallbackOnClick = std::function<void(UILobbyItemInfoSlot*)>;

    void Init(std::shared_ptr<ItemInfo> next, Type kind = Normal);
    void SetCallback(CallbackOnClick callback) { callbackOnClick = std::move(callback); }
    void OnClick();
    void SetCheck(bool on);
    bool IsChecked() const { return isChecked; }

    std::shared_ptr<ItemInfo> item;

private:
    Type type = Normal;
    bool isChecked = false;
    CallbackOnClick callbackOnClick;
};
