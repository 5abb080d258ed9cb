#pragma once

#include <array>
#include <memory>

#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

class ItemInfo;

/// A gift for each of the first seven days that a player comes; today's is taken as soon as the board opens.
class UILobbySevenDaysPopup : public UILobbyPopup {
public:
    static constexpr int Days = 7;

    void Loaded() override;
    void Open() override;
    void Check();                                                                   // draws the days
    static void OpenRewardPopup(int day, const std::shared_ptr<ItemInfo>& called);  // from 1

    std::array<engine::Ref<engine::Object>, Days> checkedIn, highLight;
    std::array<engine::Ref<engine::Label>, Days> dayLabel;

private:
    void Redraw() override { Check(); }
    engine::Task TakeGift();
};

void RegisterUILobbySevenDaysPopup();
