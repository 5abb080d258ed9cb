/*
 * Shows the gifts of the first seven days and collects today's as the board opens. Loaded finds
 * the parts and sets the pictures once; Check redraws what changes, from two values in MyInfo:
 * checkin7, the days taken so far, and ischeckin, which is 0 while today's gift is due. Opening
 * starts TakeGift, which asks the server, draws the days again and shows what was given.
 */
#include "lobby/days/UILobbySevenDaysPopup.h"

#include "account/MyInfo.h"
#include "account/PostData.h"
#include "account/states/EventStates.h"
#include "account/states/ShopStates.h"
#include "data/ItemManager.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/days/Gift.h"
#include "net/Web.h"

void UILobbySevenDaysPopup::Loaded() {
    for (int i = 0; i < Days; ++i) {
        // The layout names its slots from 1, while the arrays and the gift table count from 0:
        // slot_day1 belongs to index 0.
        const engine::Object* slot = FindPart(object, "Board/Slots/slot_day" + engine::ToText(i + 1));
        const auto day = static_cast<size_t>(i);
        checkedIn[day] = FindPart(slot, "Checked");
        highLight[day] = FindPart(slot, "highlight");
        dayLabel[day] = FindPart<engine::Label>(slot, "Header/Title");
        const ItemInfo* gift = ItemManager::Singleton()->GetSevenDaysItem(i);
        if (gift) SetGiftPicture(FindPart<engine::Picture>(slot, "Icon"), *gift);
    }
}

// Takes the day from 1, as the text keys do: day 3 reads entry 2 of the table and the text
// SevenCheckItem3, and a summon adds SevenCheckItem3_1.
static void NameGift(const engine::Object* slot, int day) {
    const ItemInfo* gift = ItemManager::Singleton()->GetSevenDaysItem(day - 1);
    if (!gift) return;
    const std::string key = "SevenCheckItem" + engine::ToText(day);
    SetText(FindPart<engine::Label>(slot, "Count"),
            engine::Format(ZKLocalization::getString(key), engine::ToText(gift->count, "N0")));
    if (PostData::IsSummon(*gift))
        SetText(FindPart<engine::Label>(slot, "SummonLabel"), ZKLocalization::getString(key + "_1"));
}

void UILobbySevenDaysPopup::Open() {
    UILobbyPopup::Open();
    const MyInfo& me = *MyInfo::Singleton();
    // Nothing is asked of the server once today's gift or all seven have been taken.
    if (me.ischeckin == 0 && me.checkin7 < Days) LobbyManager::Run(TakeGift());
}

engine::Task UILobbySevenDaysPopup::TakeGift() {
    // Kept in a variable because the items are read from it after the wait.
    const auto given = Web().UserCheckin7();
    const int result = co_await Locked(given);
    RefreshCollection();
    if (result != WebServerRequest::Success) co_return;
    Check();
    // Relies on checkin7 already counting the day just taken: at 3 it is the gift of day 3 that is
    // shown.
    OpenRewardPopup(MyInfo::Singleton()->checkin7, given->items.empty() ? nullptr : given->items.front());
}

void UILobbySevenDaysPopup::Check() {
    const MyInfo& me = *MyInfo::Singleton();
    for (int i = 0; i < Days; ++i) {
        const auto day = static_cast<size_t>(i);
        // With checkin7 at 3 the indices 0 to 2 are taken, and index 3 is the next, lit only while
        // today's gift is due.
        const bool isTaken = i < me.checkin7;
        ShowPart(checkedIn[day], isTaken);
        ShowPart(highLight[day], i == me.checkin7 && me.ischeckin == 0);
        SetText(dayLabel[day], isTaken ? ZKLocalization::getString("SevenCheck07")
                                       : engine::Format(ZKLocalization::getString("SevenCheck04"), i + 1));
        NameGift(FindPart(object, "Board/Slots/slot_day" + engine::ToText(i + 1)), i + 1);
    }
}

void UILobbySevenDaysPopup::OpenRewardPopup(int day, const std::shared_ptr<ItemInfo>& called) {
    if (const ItemInfo* gift = ItemManager::Singleton()->GetSevenDaysItem(day - 1)) ShowGift(*gift, called);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbySevenDaysPopup() {
    engine::Describe<UILobbySevenDaysPopup>("UILobbySevenDaysPopup").Base<UILobbyPopup>();
}
