#pragma once

#include <memory>

#include "lobby/UILobbyPanel.h"
#include "lobby/states/EventStates.h"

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
    void CheckinReceive(int result);
    void OpenCheckInResult();
    void CloseCheckInResult() { Entrance::Show(rewardPopup, false); }
    static void OpenRequireVIP(const UILobbyItemSlot* slot);

    static int MissedDays();  // that can be made up for today
    void OnClickMakeUp();
    void OpenRubyCheckinMessage(const std::shared_ptr<ItemInfo>& item);

    void OnClickHelpOpen() { Entrance::Show(HelpPopup, true); }
    void OnClickHelpClose() { Entrance::Show(HelpPopup, false); }

private:
    void Redraw() override;
    engine::Ref<engine::Object> table, rewardPopup, HelpPopup, makeUp;
    engine::Ref<engine::Label> checkinLabel, VIPCheckinLabel;
    engine::Ref<UILobbyItemSlot> rewardSlot;
    std::shared_ptr<ItemInfo> currentRewardInfo;  // of the day that is being taken
};

void RegisterUILobbyMonthlyEvent();
