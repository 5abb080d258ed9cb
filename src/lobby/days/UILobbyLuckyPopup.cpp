/*
 * Runs a wheel of nine gifts that is turned free, after an advert or for rubies, and cleared for
 * rubies. A tap checks the wheel's rules and starts a task; the purchase goes to the server, whose
 * answer names the spot, and the turn only acts that out. isLock is taken for the request and
 * again for the turn: it switches the buttons off, refuses the close button and holds back the
 * marks. The won spots are bits in MyInfo's spin, so the board keeps no list of its own.
 */
#include "lobby/days/UILobbyLuckyPopup.h"

#include <algorithm>
#include <cmath>

#include "account/AdmobManager.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/states/EventStates.h"
#include "data/ItemManager.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "lobby/Fill.h"
#include "lobby/days/Gift.h"
#include "net/Web.h"
#include "ui/MessageBox.h"
#include "ui/ZKSoundContainer.h"

// Nine spots share the circle, so each takes 40 degrees.
static constexpr float SpotAngle = 360.0f / UILobbyLuckyPopup::Spots;

static Wheel Own() {
    return {MyInfo::Singleton()->spin, MyInfo::Singleton()->spinTime};
}

// The order of children in the layout matters: child 0 of a spot is its won mark, which UpdateSpin
// shows, and child 1 the label of the amount. A spot without a gift in the table stays as the
// layout drew it.
void UILobbyLuckyPopup::Loaded() {
    for (int i = 0; i < Spots; ++i) {
        const engine::Object* spot = spin ? spin->Child(i) : nullptr;
        const ItemInfo* gift = ItemManager::Singleton()->GetSpinItem(i);
        if (!spot || !gift) continue;
        const bool isStone = gift->type == ItemInfo::Stone;  // of a champion that only the turn decides
        ShowPart(spot->Find("Stone"), isStone);
        ShowPart(spot->Find("Icon"), !isStone);
        if (!isStone) SetGiftPicture(FindPart<engine::Picture>(spot, "Icon"), *gift);
        if (gift->count > 1) SetText(spot->Child(1)->Get<engine::Label>(), engine::ToText(gift->count, "N0"));
    }
}

void UILobbyLuckyPopup::OnClickClose() {
    if (!isLock) UILobbyPopup::OnClickClose();
}

// What can be done ---------------------------------------------------------------------------------------------------

void UILobbyLuckyPopup::UpdateSpin() {
    if (!spinButton || !spinByADButton || !spinByRubyButton || !resetButton) return;
    // Under the lock all four go off and nothing else is touched; without it they go on here, and
    // the lines below narrow that down.
    for (const auto& button : {spinButton, spinByADButton, spinByRubyButton, resetButton})
        button->usable = !isLock;
    if (isLock) return;  // the won spot isn't marked before the wheel has shown it
    const int won = MyInfo::Singleton()->spin;
    for (int i = 0; spin && i < std::min(Spots, spin->ChildCount()); ++i) {
        engine::Object* mark = spin->Child(i)->Child(0);
        // Bit i belongs to spot i: a spin of 5, binary 101, marks the first and the third.
        mark->SetVisible(won & (1 << i));
        if (engine::Object* sign = mark->Child(0)) sign->SetEuler({});  // upright, however the wheel rests
    }
    spinButton->object->SetVisible(won == 0);
    spinByADButton->object->SetVisible(won != 0);
    // Only the wheel's rules count here; whether the rubies suffice is asked by checkRuby at the
    // tap.
    spinByRubyButton->usable = CanBuy(Prices::RubySpin);
    resetButton->usable = CanBuy(Prices::SpinReset);
    SetPrice(spinByRubyButton->object, ItemInfo::Ruby, Prices::Spin);
    SetPrice(resetButton->object, ItemInfo::Ruby, Prices::ResetOfSpins);
}

bool UILobbyLuckyPopup::CanBuy(uint32_t product) {
    return Own().Allows(product, engine::Date::Now());
}

void UILobbyLuckyPopup::Frame() {
    UILobbyPopup::Frame();
    // Without this the next frame could switch the advert button on again in the middle of a turn.
    if (isLock) return;
    const int won = MyInfo::Singleton()->spin;
    // Rounded up, so that 89.2 seconds read 1:30 and the last fraction of a second still reads
    // 0:01 instead of 0:00.
    const int left = static_cast<int>(std::ceil(Own().Wait(engine::Date::Now()).TotalSeconds()));
    if (spinByADButton) spinByADButton->usable = CanBuy(Prices::FreeSpin);
    SetText(timeLabel, won == 0 || won == AllWon ? "" : engine::Format("{0:0}:{1:00}", left / 60, left % 60));
}

void UILobbyLuckyPopup::Lock() {
    isLock = true;
    UpdateSpin();
}

engine::Task UILobbyLuckyPopup::Buy(uint32_t product) {
    Lock();
    const auto won = Web().ItemBuy(product);
    const int result = co_await WebServerRequest::Answer(won);
    // Released before the result is looked at, so a failed purchase leaves the board usable;
    // Result takes the lock again if there is a turn to show.
    isLock = false;
    Refresh();
    if (result != WebServerRequest::Success) co_return;
    const auto prize = won->items.empty() ? nullptr : won->items.back();
    // The champion's code is passed on only for soul stones; for other prizes it is 0 and the item
    // itself says what was won.
    Result(won->number, prize && prize->type == ItemInfo::Stone ? prize->code : 0, prize);
}

engine::Task UILobbyLuckyPopup::WatchAdvert() {
    const bool isEarned = co_await AdmobManager::Singleton()->Watch("Spin");
    if (!isEarned) co_return;
    co_await Buy(Prices::FreeSpin);
}

void UILobbyLuckyPopup::OnClickSpin() {
    if (!isLock && MyInfo::Singleton()->spin == 0) engine::Start(this, Buy(Prices::FreeSpin));
}

void UILobbyLuckyPopup::OnClickSpinByAD() {
    if (!isLock && CanBuy(Prices::FreeSpin)) engine::Start(this, WatchAdvert());
}

void UILobbyLuckyPopup::OnClickSpinByRuby() {
    if (!isLock && CanBuy(Prices::RubySpin) && MyInfo::Singleton()->checkRuby(Prices::Spin))
        engine::Start(this, Buy(Prices::RubySpin));
}

void UILobbyLuckyPopup::OnClickReset() {
    if (!isLock && CanBuy(Prices::SpinReset) && MyInfo::Singleton()->checkRuby(Prices::ResetOfSpins))
        engine::Start(this, Reset());
}

engine::Task UILobbyLuckyPopup::Reset() {
    const std::string text = engine::Format(ZKLocalization::getString("msgReset"), Prices::ResetOfSpins);
    const int yes = co_await MessageBox::Ask("RightMenu7", text, "", MessageBox::MB_YESNO);
    // The question may stand open for a while, so the lock is looked at again before anything is
    // bought.
    if (yes == 1 && !isLock) co_await Buy(Prices::SpinReset);
}

// The turn -----------------------------------------------------------------------------------------------------------

void UILobbyLuckyPopup::Result(int spot, uint32_t champid, std::shared_ptr<ItemInfo> called) {
    // The server counts spots from 1. Any number outside 1 to 9 turns nothing, and a turn that is
    // still running is not joined by a second one.
    if (!IsOpen() || spot < 1 || spot > Spots || turning.Running()) return;
    Lock();
    turning = engine::Start(this, SpinProcess(spot - 1, champid, std::move(called)));
}

/// Fast at first, then slower and slower; the won spot comes to rest under the pointer.
engine::Task UILobbyLuckyPopup::SpinProcess(int slot, uint32_t champ, std::shared_ptr<ItemInfo> called) {
    constexpr float rounds = 5 * 360, slowness = 50;
    // Five full rounds, then the middle of the spot. Slot 2 gives 80 + 1800 + 20 = 1900 degrees.
    const float end = static_cast<float>(slot) * SpotAngle + rounds + SpotAngle / 2;
    isHurried = false;
    for (float turned = angle; turned < end;) {
        co_await engine::NextFrame{};
        const float before = turned, speed = isHurried ? 6.0f : 0.6f;
        // Each frame covers a share of the way to a point 50 degrees past the end. Aiming at the
        // end itself would make the last degrees creep on; this way the wheel still does about 30
        // degrees a second when the next line stops it. From 0 towards 1900, a frame of 0.02
        // seconds turns 1950 * 0.012 = 23.4 degrees, or ten times that when hurried.
        turned += (end + slowness - turned) * std::min(1.0f, engine::Clock::FrameTime() * speed);
        turned = std::min(turned, end);
        if (spin) spin->SetLocalEuler({0, 0, -turned});
        // A click for each frame in which an edge between two spots is passed, however many edges
        // that frame passes.
        if (std::floor(turned / SpotAngle) > std::floor(before / SpotAngle)) ZKSoundContainer::PlaySound("UI_Press");
    }
    // The next turn starts from here without a jump: 1900 leaves 100.
    angle = std::fmod(end, 360.0f);
    isLock = false;
    UpdateSpin();
    const ItemInfo* gift = ItemManager::Singleton()->GetSpinItem(slot);
    if (!gift) co_return;
    if (gift->type == ItemInfo::Stone) {
        // A copy, because the gift belongs to the shared table and the champion only to this turn.
        called = std::make_shared<ItemInfo>(*gift);
        called->code = champ;
    }
    ShowGift(*gift, called);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyLuckyPopup() {
    using Board = UILobbyLuckyPopup;
    engine::Describe<Board>("UILobbyLuckyPopup")
        .Base<UILobbyPopup>()
        .Fields<&Board::spin, &Board::spinButton, &Board::spinByADButton, &Board::spinByRubyButton, &Board::resetButton,
                &Board::timeLabel>()
        .Operations<&Board::OnClickSpin, &Board::OnClickSpinByAD, &Board::OnClickSpinByRuby, &Board::OnClickReset,
                    &Board::OnClickHurry>();
}
