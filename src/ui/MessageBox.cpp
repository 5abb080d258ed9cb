/*
 * Runs the one message box in front, which serves as notice, question, purchase, match search,
 * room or lock depending on its ButtonMode. The Create functions get the box from Open, let Init
 * or BuyInit clear it and switch on what the mode needs, and set the callback last. Frame then
 * drives the timed modes and the Enter key. Answer ends a box: it takes it away, calls back with a
 * number, and lets a search that was set aside or a lock that is still held return. What has to
 * outlast a single box, such as that search and the count of holds, is kept in `place`.
 */
#include "ui/MessageBox.h"

#include <algorithm>
#include <utility>

#include "data/GameTerms.h"
#include "data/RoomInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/interface/Controls.h"
#include "engine/interface/Touches.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"
#include "engine/system/Input.h"
#include "ui/ScreenParts.h"

using engine::Clock;
using engine::ToText;

namespace {

constexpr float CloseAfter = 1;                 // seconds
constexpr float FirstWait = 30;                 // seconds that a search is expected to take,
constexpr float LongerWait = 20;                // and how much more when they are nearly over
constexpr int LongestSearch = 5;                // minutes
constexpr float RightBy = 350;                  // interface units, where the window is wide enough
constexpr float HalfWidth = 330;                // of the box with its close button
constexpr float RoomShiftAlone = 72;            // opponents are computers: their half of the row stays empty
constexpr engine::Vector2 HalfButton{180, 42};  // of two side by side

// Null is accepted here and in the overload below, so callers can pass the result of a Find
// without a check.
void Show(engine::Object* object, bool on = true) {
    if (object) object->SetVisible(on);
}
void Show(const engine::Component* component, bool on = true) {
    if (component) Show(component->object, on);
}

void SetSprite(engine::Sprite* sprite, std::string_view name) {
    if (sprite) sprite->sprite = name;
}

std::string Local(std::string_view key) {
    return ZKLocalization::getString(std::string(key));
}

std::string Number(int value) {
    return ToText(value, "N0");
}

// A price beyond what is owned gets a colour code in front: 500 with 300 owned becomes
// "[FF594D]500".
std::string Price(int price, int owned) {
    return (owned < price ? "[FF594D]" : "") + Number(price);
}

std::string TimeText(const char* key, float seconds) {
    // The fraction is cut off, not rounded: 75.9 seconds become "01" and "15". The localized text
    // needs two places to put them.
    const int whole = static_cast<int>(seconds);
    return engine::Format(Local(key), ToText(whole / 60, "00"), ToText(whole % 60, "00"));
}

/// The top of the scene's interface.
engine::Object* InterfaceRoot() {
    const std::vector<engine::Root*>& all = engine::Root::All();
    const auto isHere = [](const engine::Root* root) { return root->object->Scene() == engine::Scene::Current(); };
    // A root of the current scene comes first, then any root at all. With none the result is null
    // and Open makes no box.
    const auto found = std::ranges::find_if(all, isHere);
    if (found != all.end()) return (*found)->object;
    return all.empty() ? nullptr : all.front()->object;
}

}  // namespace

// The open box -------------------------------------------------------------------------------------------------------

MessageBox* MessageBox::Open(ButtonMode mode) {
    // These three modes replace a search for good, so one that was set aside is destroyed; a
    // search in front is simply filled anew. Any other mode just covers a search in front: it is
    // hidden and kept, and ShowSearch brings it back. As MB_WAITING drops the old one first, there
    // are never two searches.
    if (mode == MB_WAITING || mode == MB_YESNO_COUNT || mode == MB_ROOM) {
        DropSearch();
    } else if (Current() && Current()->buttonMode == MB_WAITING) {
        place->search = Current();
        Current()->object->SetVisible(false);
        *messageBox = nullptr;
    }
    // An open box is used again together with its callback. Whether that callback survives is
    // decided by ForgetQuestion.
    if (Current()) return Current();
    engine::Object* root = InterfaceRoot();
    if (!root) {
        engine::Log::Debug("Not found UIRoot");
        return nullptr;
    }
    const engine::Object* made = engine::Instantiate("MessageBox", root);
    *messageBox = made ? made->Get<MessageBox>() : nullptr;
    return Current();
}

void MessageBox::Create(std::string_view title, std::string_view description, std::string_view alert, ButtonMode mode) {
    if (MessageBox* box = Open(mode)) box->Init(Local(title), Local(description), Local(alert), mode);
}

void MessageBox::Create(std::string_view title, std::string_view description, std::string_view alert, ButtonMode mode,
                        MessageBoxDelegate del) {
    Create(title, description, alert, mode);
    // Set after Init, which may clear the callback of a former question and would take this one
    // with it. If no box could be made, `del` is dropped uncalled.
    if (Current()) Current()->callBack = std::move(del);
}

void MessageBox::Create(std::string_view title, std::string_view description, std::string_view alert, ButtonMode mode,
                        std::string_view custom, MessageBoxDelegate del) {
    Create(title, description, alert, mode, std::move(del));
    // Has to follow Init, which writes the standard text on the same button.
    if (Current()) Current()->setButton(custom);
}

void MessageBox::CreateRefusal(int code) {
    Create("Error", "code : " + ToText(code), "refused", MB_OK);
}

void MessageBox::Create(std::string_view title, std::string_view description, std::string_view alert, int type,
                        int amount, int price, bool EnUp, ButtonMode mode, MessageBoxDelegate del) {
    CreateBuyMessage(title, description, alert, type, amount, price, EnUp, mode);
    if (Current()) Current()->callBack = std::move(del);
}

std::shared_ptr<engine::Reply<int>> MessageBox::AskToBuy(std::string_view title, std::string_view text, int price,
                                                         bool isInRubies) {
    // With an amount of 0, BuyInit shows the price alone and no goods, so the type does not
    // matter.
    return Ask(title, text, "", 0, 0, price, isInRubies, MB_BUY);
}

void MessageBox::CreateBuyMessage(std::string_view title, std::string_view description, std::string_view alert,
                                  int type, int amount, int price, bool EnUp, ButtonMode mode) {
    if (MessageBox* box = Open(mode))
        box->BuyInit(Local(title), Local(description), Local(alert), type, amount, price, EnUp, mode);
}

MessageBox::MessageBoxDelegate MessageBox::Tell(const std::shared_ptr<engine::Reply<int>>& reply) {
    // Runs when the last copy of the callback is gone. A box that is dropped or filled anew
    // without an answer thus cancels the reply, and whoever waits for it is not left hanging. The
    // captured `reply` keeps the object alive until then, as `asked` itself does not own it.
    const auto forgotten = [reply](engine::Reply<int>*) {
        if (!reply->Done()) reply->Cancel();
    };
    const std::shared_ptr<engine::Reply<int>> asked(reply.get(), forgotten);  // gone with the last copy of the callback
    return [asked](int button) { asked->Give(button); };
}

bool MessageBox::IsLock() {
    const MessageBox* box = Current();
    if (!box) return place->holds > 0;  // it has gone with its scene
    return box->buttonMode == MB_LOCK || box->buttonMode == MB_LOCKHIDDEN;
}

MessageBox::Hold::Hold(ButtonMode mode) {
    // Counted before ShowHold, which draws nothing while the count is 0. Holds may overlap: with
    // two of them, the end of the first leaves 1 and the lock stays. The mode shown is that of the
    // latest.
    ++place->holds;
    place->held = mode;
    engine::Touches::Renew();
    ShowHold();
}

MessageBox::Hold::~Hold() {
    if (--place->holds == 0) Unlock();
}

bool MessageBox::IsHeld() {
    return place->holds > 0 && IsLock();
}

bool MessageBox::IsFree() {
    // A lock or a search does not count as taken, since Open can fill the one anew and set the
    // other aside.
    return !Current() || IsLock() || Current()->buttonMode == MB_WAITING;
}

void MessageBox::DropSearch() {
    // Destroyed without Answer, so its callback is not called.
    if (place->search) place->search->object->Destroy();
    place->search = nullptr;
}

void MessageBox::ShowSearch() {
    // A box in front keeps its place; the search waits until that one is answered.
    if (Current() || !place->search) return;
    *messageBox = std::exchange(place->search, nullptr);
    Current()->object->SetVisible(true);
}

void MessageBox::EndSearch() {
    DropSearch();
    if (!Current() || Current()->buttonMode != MB_WAITING) return;
    // Cleared before closing, so that ending the search from here is not reported as the player's
    // answer.
    Current()->callBack = nullptr;
    Close();
}

void MessageBox::ShowHold() {
    // A box of another kind is left alone, and the lock is not drawn while it stands. Answer calls
    // this again once that box is gone.
    if (IsHeld()) Create({}, {}, {}, place->held);
}

void MessageBox::Lock() {
    Create({}, {}, {}, MB_LOCK);
}

void MessageBox::LockHidden() {
    Create({}, {}, {}, MB_LOCKHIDDEN);
}

void MessageBox::Unlock() {
    // With no holds left, IsLock is true only if there is a box, so Current() is not null below.
    if (!IsLock() || place->holds > 0) return;
    // Close leaves a locked box alone, so the mode has to change first.
    Current()->buttonMode = MB_OK;
    Close();
}

bool MessageBox::Close() {
    if (!Current()) return false;
    // A locked box stays, yet the result is true: it tells that there was a box, not that it has
    // closed.
    if (!IsLock()) Current()->OnClickClose();
    return true;
}

bool MessageBox::OnClickBack() {
    // The room cannot be left this way: true is returned without closing anything.
    return Current() && Current()->buttonMode == MB_ROOM ? true : Close();
}

void MessageBox::ShiftRight(bool on) {
    // Read by Init, so a box that is already open stays where it is until it is filled again.
    place->isRight = on;
}

void MessageBox::SetCloseButton(bool isShow) {
    if (Current()) Show(Current()->close, isShow);
}

/// The callback may open another box, so this one is out of the way before.
void MessageBox::Answer(int result) {
    // An answered box is destroyed, so a second answer to it, such as a press just after its time
    // ran out, goes nowhere.
    if (!Alive()) return;
    if (Current() == this) *messageBox = nullptr;
    // Taken out of the box before it is destroyed, as the call comes after that.
    const MessageBoxDelegate call = std::move(callBack);
    object->Destroy();
    if (call) call(result);
    // In this order, and after the callback: a box opened by the callback keeps the search
    // waiting, and a search that returns keeps the lock from being drawn over it.
    ShowSearch();
    ShowHold();
}

// What it shows ------------------------------------------------------------------------------------------------------

void MessageBox::Loaded() {
    _panel = Get<engine::Panel>();
    background = Get<engine::Sprite>();
    // Places and size as the template has them. Init, ShowQuestion and ShowLock change them, and
    // Clear needs these to put them back.
    descPlace = descLabel->object->LocalPosition();
    waitingPlace = waiting->object->LocalPosition();
    buttonPlace = button2->object->LocalPosition();
    buttonSize = button2->Get<engine::Widget>()->size;
}

/// An empty board with its texts. What a former use of the box has shown is gone.
void MessageBox::Clear(const std::string& title, const std::string& description, const std::string& alert) {
    // Makes Frame ignore Enter once, so the key press that led to this box does not answer it as
    // well.
    isFresh = true;
    background->SetEnabled(true);
    object->SetLocalScale(engine::One);
    SetText(titleLabel, title);
    SetText(descLabel, description);
    SetText(alertLabel, alert);
    descLabel->object->SetLocalPosition(descPlace);
    waiting->object->SetLocalPosition(waitingPlace);
    button2->object->SetLocalPosition(buttonPlace);
    button2->Get<engine::Widget>()->size = buttonSize;

    // Everything that belongs to single modes goes off here and what most share goes on below, so
    // each mode has to name just its differences. A new part that is switched on by one mode must
    // be added here, or it stays on in the next.
    for (const engine::Component* each : std::initializer_list<const engine::Component*>{
             button1, button2, button3, waiting, waitTime, counting, close, target, CoinOne, CoinLarge})
        Show(each, false);
    for (engine::Object* each : {banner[1].Get(), panelRoom.Get(), BtnOne.Get(), BtnLarge.Get(), cntArea.Get(),
                                 object->Find("Field"), object->Find("Waiting/Disc")})
        Show(each, false);
    for (const engine::Label* each : {titleLabel.Get(), descLabel.Get(), alertLabel.Get()})
        Show(each);
    for (engine::Object* each : {banner[0].Get(), blackPanel.Get(), object->Find("Banner2")})
        Show(each);
}

/// A notice that has taken a question's place is no answer to it.
void MessageBox::ForgetQuestion(bool asksAnother) {
    // Only callbacks of questions are dropped. That of a search, for example, stays when the same
    // box turns into MB_YESNO_COUNT, unless the caller sets a new one.
    if (isQuestion) callBack = nullptr;
    isQuestion = asksAnother;
}

/// The battlefield of the game that was found.
static void ShowField(engine::Picture* field) {
    if (!field) return;
    field->picture = GameTerms::Current()->map == GameTerms::Bridge ? "Lobby/Fields/Bridge" : "Lobby/Fields/Arena";
    field->object->SetVisible(true);
}

/// How far a box may stand to the right and still be closed by its corner.
static float ShiftIn(const engine::Object& box) {
    const auto* root = box.GetAbove<engine::Root>();
    // Half the root minus half the box: a width of 1280 gives 640 - 330 = 310, one of 1400 is
    // capped at 350, and one below 660 gives 0.
    return root ? std::clamp(root->Width() / 2 - HalfWidth, 0.0f, RightBy) : RightBy;
}

void MessageBox::Init(const std::string& title, const std::string& description, const std::string& alert,
                      ButtonMode mode) {
    Clear(title, description, alert);
    object->SetLocalPosition({place->isRight ? ShiftIn(*object) : 0, 0, 0});
    Show(camera, !place->isRight);
    // Without an alert line the description moves to the middle.
    if (alert.empty()) descLabel->object->SetLocalPosition({0, 6, 0});
    const bool isLock = mode == MB_LOCK || mode == MB_LOCKHIDDEN;
    // A lock is no notice: it leaves the callback and `isQuestion` as they were.
    if (!isLock) ForgetQuestion(mode == MB_YESNO || mode == MB_OK_CNT);
    buttonMode = mode;
    switch (mode) {
        case MB_OK_CNT:
            Show(cntArea);
            // At least 1 even with nothing to sell, so that the count has a number to wrap to. A
            // count left from before is cut to the new maximum.
            maxCount = std::max(1, MostToSell());
            curCount = std::min(curCount, maxCount);
            ShowCount();
            // The count is a notice with an OK button and a row more.
            [[fallthrough]];
        case MB_OK:
            return ShowMain("OK");
        case MB_YESNO:
            return ShowQuestion();
        case MB_WAITING:
            Show(banner[0], false);
            Show(banner[1]);
            Show(waiting);
            Show(waitTime);
            Show(close);
            waitBegan = Clock::Time();
            waitTimeRemain = FirstWait;
            waitTiemCurrent = 0;
            return ShowWaitTime();
        case MB_YESNO_COUNT:
            // Frame compares this with the same clock and empties the ring from 1 to 0 over
            // TIME_COUNT, then answers 0.
            endTime = Clock::TickTime() + TIME_COUNT;
            counting->fill = 1;
            Show(counting);
            ShowField(FindPart<engine::Picture>(object, "Field"));
            return ShowMain("ACCEPT");
        case MB_ROOM:
            Show(blackPanel, false);
            Show(panelRoom);
            ShowField(FindPart<engine::Picture>(object, "Field"));
            panelRoom->SetLocalPosition(
                {GameTerms::Current()->mode == GameTerms::Mode::PvE ? RoomShiftAlone : 0, 0, 0});
            return ShowRoom();
        case MB_LOCK:
        case MB_LOCKHIDDEN:
            return ShowLock();
        default:
            return;  // texts only
    }
}

void MessageBox::BuyInit(const std::string& title, const std::string& description, const std::string& alert, int type,
                         int amount, int price, bool byRube, ButtonMode mode) {
    Clear(title, description, alert);
    object->SetLocalPosition(engine::Zero);
    ForgetQuestion(true);
    // Set before the calls below, since ShowOffers looks at it.
    buttonMode = mode;
    Show(close);
    if (mode == MB_COIN_BUY) return ShowCoinPacks();
    if (mode == MB_LEVELUP) return ShowLevels();
    ShowPrice(price, byRube);
    // Without an amount there is just the price button.
    if (amount < 1) return;
    SetText(target, Number(amount));
    SetSprite(targetIcon, type == 1 ? "Ui_icon_Coin" : "Ui_icon_Energy");
    Show(target);
}

void MessageBox::setButton(std::string_view custom) {
    SetText(FindPart<engine::Label>(button2, "Label"), Local(custom));
}

void MessageBox::ShowMain(const char* text) {
    setButton(text);
    Show(button2);
    Show(close);
}

void MessageBox::ShowPrice(int price, bool byRuby) {
    SetSprite(FindPart<engine::Sprite>(button3, "Sprite"), byRuby ? "Ui_icon_Ruby" : "Ui_icon_Coin");
    SetText(FindPart<engine::Label>(button3, "Label"), Number(price));
    Show(button3);
}

void MessageBox::ShowQuestion() {
    SetText(FindPart<engine::Label>(button1, "Label"), Local("NO"));
    setButton("YES");
    // The buttons are 180 wide and 200 apart, which leaves 20 between them. Clear gives button2
    // its own place and size back for the modes where it stands alone.
    for (const auto& [button, x] : {std::pair{button1.Get(), -100.0f}, {button2.Get(), 100.0f}}) {
        Show(button);
        button->object->SetLocalPosition({x, -100, 0});
        button->Get<engine::Widget>()->size = HalfButton;
    }
}

/// Only what turns stays, in the middle. The board itself is switched off: its opacity would count for all below it.
void MessageBox::ShowLock() {
    background->SetEnabled(false);
    for (const engine::Label* each : {titleLabel.Get(), descLabel.Get(), alertLabel.Get()})
        Show(each, false);
    for (engine::Object* each : {banner[0].Get(), blackPanel.Get(), object->Find("Banner2")})
        Show(each, false);
    waiting->object->SetLocalPosition(engine::Zero);
    // MB_LOCKHIDDEN locks just the same but shows nothing that turns.
    Show(waiting, buttonMode == MB_LOCK);
    Show(waiting->object->Find("Disc"));
    // The picture fades in between 0.3 and 0.5 seconds, so a short lock does not flicker.
    constexpr float delay = 0.3f;  // most answers are there before
    engine::Tween::RunFrom(waiting->object, engine::TweenKind::Alpha, {0, 0, 0}, {1, 0, 0}, 0.2f, delay);
}

void MessageBox::ShowOffers(const char* icon, int owned, const Offer& one, const Offer& large) {
    const auto show = [&](engine::Object* button, engine::Label* text, const Offer& offer) {
        Show(button);
        SetSprite(FindPart<engine::Sprite>(button, "icon"), icon);
        SetText(FindPart<engine::Label>(button, "Label"), Price(offer.price, owned));
        SetText(text, offer.text);
        Show(text);
        // The picture beside the text belongs to coin offers alone; other offers made through here
        // show the text without it.
        Show(FindPart<engine::Sprite>(text, "Sprite"), buttonMode == MB_COIN_BUY);
    };
    show(BtnOne, CoinOne, one);
    show(BtnLarge, CoinLarge, large);
}

void MessageBox::ShowWaitTime() {
    SetText(waitTime, TimeText("WaitTimeRemain", waitTimeRemain) + "\n" + TimeText("WaitTimeCurrent", waitTiemCurrent));
}

void MessageBox::ShowRoom() {
    // Fetched anew on each call, and Frame calls this every frame, so the icons follow who comes
    // and goes. Without a room all of them are hidden.
    const RoomInfo* room = GameTerms::Current()->room.get();
    for (int slot = 0; slot < static_cast<int>(iconUser.size()); ++slot) {
        const RoomInfo::User user = room ? room->GetUser(slot) : nullptr;
        engine::Sprite* icon = iconUser[static_cast<size_t>(slot)];
        Show(icon, user != nullptr);
        if (user) SetSprite(icon, "user" + ToText(user->play));
    }
}

// Time ---------------------------------------------------------------------------------------------------------------

void MessageBox::Frame() {
    // Whoever types below the box ends his line with Return: that buys and accepts nothing.
    const bool isMeant = !std::exchange(isFresh, engine::Input::KeyboardTaken());
    if (isMeant && engine::Input::Down(engine::Key::Enter))
        for (const auto& main : {button2, button3})
            if (main && main->object->Visible()) return Answer(1);
    if (buttonMode == MB_CLOSE_COUNT) {
        CloseTime += Clock::FrameTime();
        if (CloseTime > CloseAfter) Answer(0);
    } else if (buttonMode == MB_WAITING) {
        // Measured from the beginning instead of summed up, so the time a search spent hidden
        // behind another box counts too.
        waitTiemCurrent = Clock::Time() - waitBegan;
        // The estimate grows 5 seconds before it is reached: from 30 to 50 at second 25, to 70 at
        // second 45. After a gap up to second 60 the loop takes both steps at once.
        while (waitTiemCurrent >= waitTimeRemain - 5)
            waitTimeRemain += LongerWait;
        ShowWaitTime();
        // Whole minutes, so the search gives up at second 300 and not before. 99 tells the
        // callback that time ran out, apart from the 0 and 1 used elsewhere in this function.
        if (static_cast<int>(waitTiemCurrent) / 60 >= LongestSearch) Answer(99);
    } else if (buttonMode == MB_ROOM) {
        ShowRoom();
    } else if (buttonMode == MB_YESNO_COUNT) {
        counting->fill = (endTime - Clock::TickTime()) / TIME_COUNT;
        if (counting->fill <= 0) Answer(0);
    }
}

// The count ----------------------------------------------------------------------------------------------------------

void MessageBox::OnClickPrev() {
    engine::Log::Debug("OnPressPrev");
    PressCount(false);
}
void MessageBox::OnClickNext() {
    PressCount(true);
}
void MessageBox::OnReleasePrev() {
    engine::Log::Debug("OnReleasePrev");
    countButtonReleased = true;
}
void MessageBox::OnReleaseNext() {
    countButtonReleased = true;
}

void MessageBox::IncreaseCount() {
    // Wraps around: with a maximum of 5, next goes from 5 to 1, and DecreaseCount goes from 1 to
    // 5.
    curCount = curCount < maxCount ? curCount + 1 : 1;
}
void MessageBox::DecreaseCount() {
    curCount = curCount >= 2 ? curCount - 1 : maxCount;
}

void MessageBox::PressCount(bool next) {
    countButtonReleased = false;
    countButtonPressedTime = 0;
    // The former run may still be in its wait. Since the released flag was just reset, it would
    // wake and count along with the new one.
    oldCountProcess.Stop();
    oldCountProcess = engine::Start(this, CountButtonProcess(next));
}

engine::Task MessageBox::CountButtonProcess(bool next) {
    // The first step comes at once and the second after half a second, so a short tap changes the
    // count by one.
    float wait = 0.5f;
    countButtonPressedTime = Clock::Time();
    while (!countButtonReleased) {
        next ? IncreaseCount() : DecreaseCount();
        ShowCount();
        const float held = Clock::Time() - countButtonPressedTime;
        // Held longer, it speeds up: a wait of 0.105 seconds after 1 second, and 0.01 from 1.5
        // seconds on, where the min stops it from falling further.
        if (held > 0.5f) wait = 0.2f - 0.19f * std::min(held - 0.5f, 1.0f);
        co_await engine::WaitForSeconds{wait};
    }
}

void MessageBox::ShowCount() {
    SetText(curCnt, ToText(curCount));
    // The description follows the count with the text that Sell returns for it; an empty one
    // leaves the description as it is.
    if (const std::string question = Sell(curCount); !question.empty()) SetText(descLabel, question);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterMessageBox() {
    engine::Describe<MessageBox>("MessageBox")
        .Fields<&MessageBox::camera, &MessageBox::banner, &MessageBox::titleLabel, &MessageBox::descLabel,
                &MessageBox::alertLabel, &MessageBox::button1, &MessageBox::button2, &MessageBox::button3,
                &MessageBox::waiting, &MessageBox::waitTime, &MessageBox::counting, &MessageBox::target,
                &MessageBox::targetIcon, &MessageBox::blackPanel, &MessageBox::close, &MessageBox::panelRoom,
                &MessageBox::iconUser, &MessageBox::BtnOne, &MessageBox::BtnLarge, &MessageBox::CoinOne,
                &MessageBox::CoinLarge, &MessageBox::cntArea, &MessageBox::curCnt>()
        .Operations<&MessageBox::OnClickButton1, &MessageBox::OnClickButton2, &MessageBox::OnClickButton3,
                    &MessageBox::OnClickCoinOne, &MessageBox::OnClickCoinLarge, &MessageBox::OnClickClose,
                    &MessageBox::OnClickPrev, &MessageBox::OnReleasePrev, &MessageBox::OnClickNext,
                    &MessageBox::OnReleaseNext>();
}
