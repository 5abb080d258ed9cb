#pragma once

#include <memory>

#include "account/states/EventStates.h"
#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

/// The attendance of the month: each day that the player comes gives the next gift in the row.
class UILobbyMonthlyEvent : public UILobbyPopup {
public:
    static constexpr int MAX_SLOT = 31;
    using CheckInType = MonthlyState::CheckInType;

    void Loaded() override;
    void Open() override;
    void Open(UILobbyItemSlot* slot);  // a day was tapped
    bool OnClickBack() override;

    void RequestCheckIn(std::shared_ptr<ItemInfo> c_item, CheckInType c_type);
    void OpenCheckInResult(const std::shared_ptr<ItemInfo>& gift);
    void CloseCheckInResult() { Entrance::Show(rewardPopup, false); }
    static engine::Task OpenRequireVIP(int level);  // he can have it for rubies

    void OnClickMakeUp();

    void OnClickHelpOpen() { Entrance::Show(HelpPopup, true); }
    void OnClickHelpClose() { Entrance::Show(HelpPopup, false); }

private:
    void Redraw() override;
    engine::Task MakeUp(std::shared_ptr<ItemInfo> gift);  // a day that was missed
    engine::Task CheckIn(std::shared_ptr<ItemInfo> gift, CheckInType type);
    engine::Ref<engine::Object> table, rewardPopup, HelpPopup, makeUp;
    engine::Ref<engine::Label> checkinLabel, VIPCheckinLabel;
    engine::Ref<UILobbyItemSlot> rewardSlot;
};

void RegisterUILobbyMonthlyEvent();
