/*
 * Fills one day of the attendance row from values its caller has worked out; the slot itself
 * decides only whether the day is doubled for the player's VIP level.
 */
#include "lobby/days/UILobbyMonthlySlot.h"

#include "account/Attendance.h"
#include "account/MyInfo.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/UILobbyItemSlot.h"
#include "ui/ScreenParts.h"

void UILobbyMonthlySlot::Init(const std::shared_ptr<ItemInfo>& item, int slotNum, int vipLevel, int checkState) {
    if (itemSlot) itemSlot->InitWithMonthlyEvent(item, slotNum);
    SetText(dayLabel, engine::ToText(slotNum + 1));
    // Level 0 means that no VIP level doubles this day, so the badge is hidden.
    ShowPart(vip, vipLevel >= 1);
    SetText(VIPLv, engine::ToText(vipLevel));
    ShowPart(doubleBonus, Attendance::IsTwice(slotNum, MyInfo::Singleton()->vip));
    ShowPart(checked, checkState == Taken);
    if (!state) return;
    // An open day has no blind. VipOpen gets a blind of its own and no check mark.
    state->object->SetVisible(checkState != Open);
    state->sprite = checkState == VipOpen ? "Ui_BG_Blind_vip" : "Ui_BG_Blind";
}

void RegisterUILobbyMonthlySlot() {
    using Slot = UILobbyMonthlySlot;
    engine::Describe<Slot>("UILobbyMonthlySlot")
        .Fields<&Slot::itemSlot, &Slot::dayLabel, &Slot::VIPLv, &Slot::vip, &Slot::doubleBonus, &Slot::checked,
                &Slot::HighLight, &Slot::state>();
}
