/*
 * Shows the month's attendance as a row of days and lets the player take a day's gift, its second
 * gift for VIPs, or a missed day for rubies. The state lives in MonthlyState, whose events drive
 * this board: Refresh redraws it and Open reports a tapped day. Attendance, built from that state,
 * decides what is allowed. Each way of taking a gift ends in CheckIn, which asks the server first
 * and shows the gift only after success. Days count from 0, so curCnt is both the number taken and
 * the index of the next.
 */
#include "lobby/days/UILobbyMonthlyEvent.h"

#include <algorithm>
#include <ranges>

#include "account/Attendance.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/ServerClock.h"
#include "account/states/ShopStates.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/days/UILobbyMonthlySlot.h"
#include "net/Web.h"
#include "ui/MessageBox.h"

static MonthlyState& Month() {
    return *MonthlyState::Singleton();
}

void UILobbyMonthlyEvent::Loaded() {
    table = FindPart(object, "Board/Table");
    checkinLabel = FindPart<engine::Label>(object, "Board/Count");
    makeUp = FindPart(object, "Board/MakeUp");
    HelpPopup = FindPart(object, "Help");
    rewardPopup = FindPart(object, "RewardPopup");
    rewardSlot = FindPart<UILobbyItemSlot>(rewardPopup, "Board/Slot_Item");
    VIPCheckinLabel = FindPart<engine::Label>(rewardPopup, "Board/VIPCheckin");
    Month().Refresh.Listen(this, &UILobbyMonthlyEvent::Refresh);
    // Open has two overloads, and the typed pointer picks the one that takes a slot.
    void (UILobbyMonthlyEvent::*tapped)(UILobbyItemSlot*) = &UILobbyMonthlyEvent::Open;
    Month().Open.Listen(this, tapped);
}

// The board appears with the state already at hand, and the server is asked for the current one at
// each opening.
void UILobbyMonthlyEvent::Open() {
    UILobbyPopup::Open();
    Locked(Web().CheckinInfo());
}

// Closes one layer per press: the help, then the reward, and the board itself only when neither is
// there.
bool UILobbyMonthlyEvent::OnClickBack() {
    for (engine::Object* above : {HelpPopup.Get(), rewardPopup.Get()})
        if (Entrance::IsThere(above)) return Entrance::Show(above, false), true;
    return UILobbyPopup::OnClickBack();
}

// The days -----------------------------------------------------------------------------------------------------------

static Attendance Own() {
    // The day of the month comes from the server's clock, so a wrong clock on the device doesn't
    // shift the count of missed days.
    const engine::Date today = ServerClock::Morning(ServerClock::Now());
    return {Month().isCheck, Month().curCnt, today.Day(), Month().isVIPCheck};
}

// Hands out a copy of its own for slots and tasks to hold, or null where the day has no gift.
static std::shared_ptr<ItemInfo> GiftOf(int day) {
    const auto gift = Attendance::GiftOf(day, Month().monthlyChamp);
    return gift ? std::make_shared<ItemInfo>(*gift) : nullptr;
}

// With curCnt at 5, days 5 and later are open and 0 to 3 taken; day 4, the latest, is VipOpen as
// long as its second gift can still be had.
static int StateOf(int day) {
    const int count = Month().curCnt;
    if (day >= count) return UILobbyMonthlySlot::Open;
    return day == count - 1 && Own().PaysAgain() ? UILobbyMonthlySlot::VipOpen : UILobbyMonthlySlot::Taken;
}

void UILobbyMonthlyEvent::Redraw() {
    const MonthlyState& month = Month();
    // The server's count is held between 0 and 31, so an odd value can't ask for a negative or
    // endless row.
    FillRows(table, "Lobby/MonthlySlot", std::views::iota(0, std::clamp(month.maxCnt, 0, MAX_SLOT)),
             [&month](engine::Object* place, int day) {
                 const std::shared_ptr<ItemInfo> gift = GiftOf(day);
                 auto* slot = place->Get<UILobbyMonthlySlot>();
                 place->name = engine::Format("slot{0:00}", day);
                 slot->Init(gift, day, Attendance::VipOf(day), StateOf(day));
                 // Lights up the next day only while today's gift is still to be taken.
                 ShowPart(slot->HighLight, day == month.curCnt && !month.isCheck);
             });
    SetText(checkinLabel, engine::Format(ZKLocalization::getString("CheckinTotal"), month.curCnt));
    const int missed = Own().Missed();
    for (const char* part : {"Board/MakeUp", "Board/MakeUpText"})
        ShowPart(FindPart(object, part), missed > 0);
    if (missed > 0) SetPrice(makeUp, ItemInfo::Ruby, Prices::MissedCheckin(month.overCnt));
}

// Two days react to a tap: the next one, if today's gift is due, and the latest taken one, if it
// pays again. In the second case a VIP level that is too low leads to the offer of the ruby shop
// instead of a request.
void UILobbyMonthlyEvent::Open(UILobbyItemSlot* slot) {
    const MonthlyState& month = Month();
    const int day = slot->slot, vip = MyInfo::Singleton()->vip;
    if (day == month.curCnt && Own().Allows("D", vip)) return RequestCheckIn(slot->item, MonthlyState::Daily);
    if (day != month.curCnt - 1 || !Own().PaysAgain()) return;
    if (!Own().Allows("V", vip)) return LobbyManager::Run(OpenRequireVIP(slot->item->level));
    RequestCheckIn(slot->item, MonthlyState::VIP);
}

engine::Task UILobbyMonthlyEvent::OpenRequireVIP(int level) {
    const std::string text = engine::Format(ZKLocalization::getString("CheckinVIPLevelUpMsg"), level);
    const int yes = co_await MessageBox::Ask("CheckinAlreadyBonus", text, "", MessageBox::MB_YESNO);
    if (yes == 1) LobbyManager::Singleton()->OnClickShopRuby();
}

// Days that were missed ----------------------------------------------------------------------------------------------

void UILobbyMonthlyEvent::OnClickMakeUp() {
    // The gift is that of the next day in the row, as missed days are made up in order and not
    // picked by date.
    if (const auto gift = GiftOf(Month().curCnt); gift && Own().Missed() > 0) LobbyManager::Run(MakeUp(gift));
}

engine::Task UILobbyMonthlyEvent::MakeUp(std::shared_ptr<ItemInfo> gift) {
    const int price = Prices::MissedCheckin(Month().overCnt);
    const std::string text = engine::Format(ZKLocalization::getString("Checkin1"), price);
    const int yes = co_await MessageBox::AskToBuy("", text, price);
    // Asked again after the box, since the state may have changed while it stood open. The price
    // was fixed before the question, so the player pays what he was shown.
    const bool isMorning = Own().Missed() == 0;  // and its own day comes first
    if (yes != 1 || isMorning || !MyInfo::Singleton()->checkRuby(price)) co_return;
    co_await CheckIn(gift, MonthlyState::Ruby);
}

// What a day has given -----------------------------------------------------------------------------------------------

void UILobbyMonthlyEvent::RequestCheckIn(std::shared_ptr<ItemInfo> c_item, CheckInType c_type) {
    LobbyManager::Run(CheckIn(std::move(c_item), c_type));
}

// The task holds its own share of the gift, which therefore outlives the wait even if the row is
// filled anew meanwhile.
engine::Task UILobbyMonthlyEvent::CheckIn(std::shared_ptr<ItemInfo> gift, CheckInType type) {
    const int result = co_await Locked(Web().Checkin(type));
    // Runs whatever the answer was; the lines after it need a success.
    RefreshCollection();
    if (result != WebServerRequest::Success) co_return;
    OpenCheckInResult(gift);
    Refresh();
}

void UILobbyMonthlyEvent::OpenCheckInResult(const std::shared_ptr<ItemInfo>& gift) {
    // No day belongs to this slot, hence -1.
    if (rewardSlot) rewardSlot->InitWithMonthlyEvent(gift, -1);
    const std::string bonus = "[FD7800](" + ZKLocalization::getString("VipCheckin") + ")\n\nX2";
    // The empty text matters: it clears the bonus line left by an earlier gift.
    SetText(VIPCheckinLabel, Month().DoubleCheckin ? bonus : "");
    Entrance::Show(rewardPopup, true);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyMonthlyEvent() {
    using Board = UILobbyMonthlyEvent;
    engine::Describe<Board>("UILobbyMonthlyEvent")
        .Base<UILobbyPopup>()
        .Operations<&Board::OnClickHelpOpen, &Board::OnClickHelpClose, &Board::CloseCheckInResult,
                    &Board::OnClickMakeUp>();
}
