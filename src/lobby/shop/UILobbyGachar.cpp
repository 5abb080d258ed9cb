/*
 * Lets the player pick one of four books, then one card or ten, and draws them from the server.
 * `step` leads through it: ChooseBook, then ChooseCount once the book has opened, then Drawn,
 * which also keeps choices shut while books move. `drawing` holds the task of a draw, and the
 * buttons of the result do nothing while it runs. Init returns to the start from any state. The
 * models stand in bookPanel, which is shown and hidden separately from the interface, and Frame
 * keeps the signs aligned with them.
 */
#include "lobby/shop/UILobbyGachar.h"

#include "account/AdmobManager.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/ServerClock.h"
#include "account/states/ShopStates.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"
#include "engine/system/Input.h"
#include "lobby/Fill.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/shop/GacharEffect.h"
#include "net/Web.h"
#include "tutorial/TutorialManager.h"
#include "ui/MessageBox.h"
#include "ui/ZKSoundContainer.h"

using engine::Clips;
using engine::Label;
using engine::Object;
using engine::Tween;
using engine::TweenKind;

std::string UILobbyGachar::GetTitle(int type) {
    static constexpr const char* keys[Books] = {"Rare Chests", "Epic Chests", "Weapon Chests", "Armor Chests"};
    // A type outside the four books gives an empty title instead of reading past the table.
    return type >= 0 && type < Books ? ZKLocalization::getString(keys[type]) : "";
}

void UILobbyGachar::Loaded() {
    selectBook = FindPart(object, "SelectBook");
    countStep = FindPart(object, "SelectCount");
    resultPanel = FindPart(object, "Result");
    tenRewards = FindPart(resultPanel, "TenRewards");
    oneReward = FindPart(resultPanel, "OneReward");
    hush = FindPart(resultPanel, "Hush");
    acceptButton = FindPart(resultPanel, "AcceptButton");
    oneMoreButton = FindPart(resultPanel, "OneMoreButton");
    champInfoButton = FindPart(resultPanel, "ChampInfoButton");
    for (int book = 0; book < Books; ++book)
        containers[book] = FindPart(selectBook, "Container" + engine::ToText(book + 1));
    // A tap on a card in the result counts as a tap to hurry. Without a result panel the loop runs
    // over an empty list.
    for (auto* slot : resultPanel ? resultPanel->GetAllBelow<UILobbyItemSlot>() : std::vector<UILobbyItemSlot*>())
        slot->onClickDelegate = [this](UILobbyItemSlot*) { OnClickHurry(); };
    // The badges follow the state of the free cards whenever it reports a change, not only when
    // the screen is built anew.
    GacharState::Singleton()->SetAlarm.Listen(this, &UILobbyGachar::SetAlarm);
}

// The books ----------------------------------------------------------------------------------------------------------

Object* UILobbyGachar::Model(int book) const {
    // The models go by letter: book 0 is MagicBookA, book 3 is MagicBookD.
    return FindPart(bookPanel, std::string("MagicBook") + static_cast<char>('A' + book));
}
Clips* UILobbyGachar::Moves(int book) const {
    const Object* model = Model(book);
    return model ? model->Get<Clips>() : nullptr;
}

static engine::Vector3 Place(int book) {
    // Four units apart and centred on 0: the books stand at x = -6, -2, 2 and 6.
    return {static_cast<float>(4 * book - 6), -0.5f, 0};
}
static constexpr engine::Vector3 Closed{3, 3, 3}, Opened{4, 4, 4}, OpenPlace{0, 0.5f, -1};
static constexpr engine::Vector3 Sunk{0, 9, 0};  // so far down a book is out of sight

/// Over all others, then it goes over into what comes after it.
float UILobbyGachar::Play(const char* clip, const char* then) const {
    Clips* moves = Moves(selectType);
    engine::ClipState* state = moves ? moves->State(clip) : nullptr;
    // With no such clip the length is 0, so callers that wait for it go on without a pause.
    if (!state) return 0;
    constexpr int above = 3;
    state->layer = above;
    // The following clip is started first and lies beneath, on a lower layer; the wanted one plays
    // over it and uncovers it when it ends.
    moves->CrossFade(then);
    moves->CrossFade(clip, 0.1f);
    return state->Length();
}

void UILobbyGachar::ShowEffect(int type) const {
    if (bookPanel)
        if (auto* effect = bookPanel->GetBelow<GacharEffect>()) effect->Init(type);
}

static void Rise(Object* model, int book, float way, float delay = 0) {
    // The model starts `way` below its place and eases up to it after the delay.
    const engine::Vector3 below = Place(book) - engine::Vector3{0, way, 0};
    Tween::RunFrom(model, TweenKind::Position, below, Place(book), 0.4f, delay, engine::Ease::Out);
}

void UILobbyGachar::Init() {
    // First of all, because an animation or draw still under way would otherwise set `step` or
    // show parts after the reset.
    engine::StopTasks(this);
    approach = 0;
    step = ChooseBook;
    ShowPart(selectBook, true);
    ShowPart(countStep, false);
    ShowPart(resultPanel, false);
    ShowPart(bookPanel, true);
    bookCamera = bookPanel ? bookPanel->GetBelow<engine::Camera>() : nullptr;
    ShowEffect(-1);
    ShowPart(FindPart(bookPanel, "Effects/Promise"), false);
    for (int book = 0; book < Books; ++book) {
        Object* model = Model(book);
        if (!model) continue;
        constexpr float apart = 0.07f;  // seconds from book to book
        model->SetVisible(true);
        model->SetLocalScale(Closed);
        // The books come up one after the other, with delays of 0, 0.07, 0.14 and 0.21 seconds.
        Rise(model, book, 1.4f, apart * static_cast<float>(book));
        if (Clips* moves = Moves(book)) {
            moves->Stop();
            moves->Play("Idle");
            moves->State("Idle")->time = static_cast<float>(book);  // each in its own time
        }
    }
    // Needs the camera and `step` set above, since signs are placed only while a book is being
    // chosen. Doing it here spares the first picture from showing them in old places.
    PlaceBooks();
    SetAlarm();
}

/// The interface follows the books, whatever the window's shape.
void UILobbyGachar::PlaceBooks() {
    const auto* root = object->GetAbove<engine::Root>();
    if (!bookCamera || !root) return;
    constexpr float narrow = 1.4f;
    const bool isNarrow = root->Width() / root->Height() < narrow;
    constexpr float way = 9;                                      // into the book
    const float smaller = root->Height() / root->DesignHeight();  // a window that is higher than wide shows all books
    // The distance grows with the window's height: a wide window at 1.2 times the design height
    // puts the camera 24 away, a narrow one at 1.5 times puts it 39 away.
    const float away = (isNarrow ? 26.0f : 20.0f) * smaller;
    // At an approach of 1 the camera is 9 nearer and half a unit higher. The square keeps the move
    // small at first: at 0.5 it is only 2.25 nearer.
    bookCamera->object->SetLocalPosition({0, 0.5f * approach, way * approach * approach - away});
    // In the other steps the signs are hidden and the tweens own the models' scale, which the loop
    // below would overwrite in every frame.
    if (step != ChooseBook) return;
    for (int book = 0; book < Books; ++book) {
        Object *model = Model(book), *sign = containers[book];
        if (!model || !sign) continue;
        const engine::Vector3 rest = bookCamera->ToScreen(bookPanel->ToWorldPoint(Place(book)));
        // How far the model is from its resting place on the screen, so the sign rises along with
        // its book.
        const float rise = bookCamera->ToScreen(model->Position()).y - rest.y;
        // Pixels become interface units, and half the width is taken off because the sign's x
        // counts from the middle.
        sign->SetLocalPosition({rest.x * root->UnitsPerPixel() - root->Width() / 2, rise * root->UnitsPerPixel(), 0});
        model->SetLocalScale(Closed * sign->LocalScale().x);  // larger while it is pressed
    }
}

static void TellLesson() {
    if (TutorialManager::isPlayTutorial()) TutorialManager::Singleton()->GacharResult();
}

void UILobbyGachar::SelectBook(int book) {
    // Drawn and ChooseCount are turned away here, so a second tap can't open another book while
    // one moves.
    if (step == ChooseBook && IsOpen()) engine::Start(this, OnClickBook(book));
}

engine::Task UILobbyGachar::OnClickBook(int book) {
    // Held until the task ends, through the whole opening.
    const MessageBox::Hold lock(MessageBox::MB_LOCKHIDDEN);
    step = Drawn;  // nothing can be chosen meanwhile
    ZKSoundContainer::PlaySound("UI_gacha_touchbook");
    ShowPart(selectBook, false);
    selectType = book;
    for (int other = 0; other < Books; ++other)
        if (other != book)
            Tween::Run(Model(other), TweenKind::Position, Place(other) - Sunk, 0.25f, 0, engine::Ease::In);
    const float length = Play("Open", "Idle_Open");
    // The book reaches its open place in half the clip's time and finishes opening there.
    Tween::Run(Model(book), TweenKind::Position, OpenPlace, length / 2, 0, engine::Ease::Out);
    Tween::Run(Model(book), TweenKind::Scale, Opened, length / 2, 0, engine::Ease::Out);
    co_await engine::WaitForSeconds{length};
    // Hidden only after the wait, so that the others can be seen sinking.
    for (int other = 0; other < Books; ++other)
        ShowPart(Model(other), other == book);
    // Sets `step` to ChooseCount, which ends the pause in choosing.
    ShowCount();
    TellLesson();
}

engine::Task UILobbyGachar::CloseBook() {
    const int book = selectType;
    step = Drawn;  // nothing can be chosen meanwhile
    ShowPart(countStep, false);
    ShowEffect(-1);
    // The book goes back during the first half of the clip; the others come up during the second.
    const float half = Play("Close", "Idle") / 2;
    Tween::Run(Model(book), TweenKind::Position, Place(book), half, 0, engine::Ease::Both);
    Tween::Run(Model(book), TweenKind::Scale, Closed, half, 0, engine::Ease::Both);
    co_await engine::WaitForSeconds{half};
    for (int other = 0; other < Books; ++other)
        if (Clips* moves = Moves(other); moves && other != book) {
            // Shown again before they rise, as they were hidden when this book opened. They start
            // as far down as they had sunk.
            ShowPart(Model(other), true);
            Rise(Model(other), other, Sunk.y);
            moves->Play("Idle");
        }
    co_await engine::WaitForSeconds{half};
    // Only now, so no book can be tapped before all have had time to return. PlaceBooks also
    // leaves the scale to the tween until this point.
    step = ChooseBook;
    ShowPart(selectBook, true);
}

// The count ----------------------------------------------------------------------------------------------------------

static bool IsHarvest() {
    // The end is given in the server's time and turned into the device's, so that both sides of
    // the comparison use the same clock.
    return engine::Date::Now() < ServerClock::ToDevice(engine::Date(2015, 10, 5));
}

/// The chosen book is open: one card or ten?
void UILobbyGachar::ShowCount() {
    // Reached after the opening and also after a failed draw, where it undoes Drawn and lets the
    // player choose again.
    step = ChooseCount;
    ShowPart(bookPanel, true);
    ShowPart(countStep, true);
    // An even number means a book standing open: book 0 asks for 0, book 3 for 6.
    ShowEffect(2 * selectType);
    SetText(FindPart<Label>(countStep, "Title"), GetTitle(selectType));
    SetText(FindPart<Label>(countStep, "Info/Label"),
            ZKLocalization::getString("gachaBonus" + engine::ToText(selectType)));
    ShowPart(FindPart(countStep, "10peroff"), selectType > 0);
    ShowPart(FindPart(countStep, "TGEvent"), selectType == 1 && IsHarvest());
    UpdatePrice();
}

// Book and button are separate arguments because the same price stands on the button for ten and
// on the one for ten more.
static void SetPriceOfTen(const Object* button, int type) {
    const Prices::Book& book = Prices::books[type];
    SetPrice(button, book.isRuby ? ItemInfo::Ruby : ItemInfo::Coin, book.price);
}

static std::string FreeText(engine::TimeSpan left, bool isFree) {
    if (isFree) return ZKLocalization::getString("ADFree");
    // Total hours, so a wait of a day and two hours reads 26 and not 2. The fraction is cut off:
    // less than a whole hour gives 0 and the shorter text.
    const int hours = static_cast<int>(left.TotalHours());
    if (hours == 0) return engine::Format(ZKLocalization::getString("LeftTime"), left.Minutes(), left.Seconds());
    return engine::Format(ZKLocalization::getString("LeftTimeHour"), hours, left.Minutes(), left.Seconds());
}

void UILobbyGachar::UpdatePrice() {
    SetPriceOfTen(FindPart(countStep, "TenButton"), selectType);
    engine::TimeSpan left;
    // Also fills `left`, which the label needs while the card isn't free yet.
    const bool isFree = MyInfo::Singleton()->checkFreeGachar(left, selectType);
    Object* button = FindPart(countStep, "OneButton");
    if (auto* label = FindPart<Label>(button, "Label")) {
        label->text = FreeText(left, isFree);
        label->color = isFree ? engine::Color{1, 1, 1, 1} : engine::Color{1, 0.55f, 0.5f, 1};
    }
    // A single card can't be paid for: the button works only while the card is free. Frame repeats
    // this, so it opens by itself when the time is up.
    if (auto* touch = button ? button->Get<engine::Button>() : nullptr) touch->usable = isFree;
}

void UILobbyGachar::SetAlarm() {
    for (int book = 0; book < Books; ++book) {
        engine::TimeSpan left;
        // The badge needs only the answer; the time that is left is dropped.
        ShowPart(FindPart(containers[book], "Plate/Badge"), MyInfo::Singleton()->checkFreeGachar(left, book));
    }
}

void UILobbyGachar::Frame() {
    UILobbyPanel::Frame();
    PlaceBooks();
    if (step == ChooseCount) UpdatePrice();
    AwaitCalm();
}

/// A finger that still hurries the cards would pay for ten more: that button comes right under it.
void UILobbyGachar::AwaitCalm() {
    constexpr float enough = 0.8f;
    // Once the calm is reached and no draw runs, the button is left alone. Otherwise pressing it
    // would itself reset the count and shut it under the finger.
    if (!drawing.Running() && calm >= enough) return;
    // Each press starts the count again, so 0.8 seconds must pass without a touch. It also runs
    // during a draw, so the button can already be open when the cards are done.
    calm = engine::Input::Primary().down ? 0 : calm + engine::Clock::FrameTime();
    if (auto* button = oneMoreButton ? oneMoreButton->Get<engine::Button>() : nullptr) button->usable = calm >= enough;
}

// Drawing ------------------------------------------------------------------------------------------------------------

void UILobbyGachar::OnClickOneButton() {
    selectCount = 1;
    OnClickGacharButton();
}
void UILobbyGachar::OnClickTenButton() {
    selectCount = 10;
    OnClickGacharButton();
}

bool UILobbyGachar::CanPayTen() const {
    MyInfo& me = *MyInfo::Singleton();
    const Prices::Book& book = Prices::books[selectType];
    // Space comes first; the currency is checked only if there is room for the cards.
    return me.isSpace() && (book.isRuby ? me.checkRuby(book.price) : me.checkCoin(book.price));
}

void UILobbyGachar::OnClickGacharButton() {
    if (step != ChooseCount || MessageBox::IsLock()) return;
    MyInfo& me = *MyInfo::Singleton();
    engine::TimeSpan left;
    // Ten cards are paid for, while a single one must be free and is drawn only after an advert.
    if (selectCount == 10 ? CanPayTen() : me.checkFreeGachar(left, selectType) && me.isSpace())
        drawing = engine::Start(this, selectCount == 10 ? Draw() : WatchAdvert());
}

engine::Task UILobbyGachar::WatchAdvert() {
    const bool isEarned = co_await AdmobManager::Singleton()->Watch("Gachar_" + engine::ToText(selectType));
    // Nothing has changed yet at this point: `step` is still ChooseCount, so the player simply
    // stays at the choice.
    if (!isEarned) co_return;
    co_await Draw();
}

engine::Task UILobbyGachar::Draw() {
    // Shuts the buttons for one and ten until the draw has failed or its result has been left.
    step = Drawn;
    const Prices::Book& book = Prices::books[selectType];
    // Kept in a variable because the answer is needed twice: awaited for the result, then read for
    // its items.
    const auto drawn = Web().ItemGachar(static_cast<int>(selectCount == 1 ? book.one : book.ten));
    const int result = co_await Locked(drawn);
    // After a failure there is nothing to show, so the choice between one and ten comes back.
    if (result != WebServerRequest::Success) co_return ShowCount();
    // The collection is brought up to date before the cards are shown, which may take a while or
    // be cut short.
    RefreshCollection();
    co_await ShowResult(drawn->items);
}

void UILobbyGachar::OnClickGachaOneMore() {
    // The same checks as for the first ten, except that the step must be Drawn. That alone isn't
    // enough, as it also holds while a draw runs.
    if (drawing.Running() || step != Drawn || MessageBox::IsLock() || !CanPayTen()) return;
    selectCount = 10;
    drawing = engine::Start(this, Draw());
    ShowPart(resultPanel, false);
    ShowPart(bookPanel, true);
    ShowEffect(2 * selectType);
}

// After the cards ----------------------------------------------------------------------------------------------------

void UILobbyGachar::ShowButtons() {
    const bool isMore = selectCount == 10;
    ShowPart(oneMoreButton, isMore);
    SetPriceOfTen(oneMoreButton, selectType);
    const bool isTaught = TutorialManager::isPlayTutorial();
    // After a single card the two buttons stand at 145 and -145. After ten, accept stands at 0 and
    // the champion button at -290. In the lesson accept stands alone at 0.
    const float side = isMore || isTaught ? 0 : 145;  // one or two buttons stand in the middle, too
    if (acceptButton) acceptButton->SetLocalPosition({side, acceptButton->LocalPosition().y, 0});
    if (champInfoButton) champInfoButton->SetLocalPosition({side - 290, champInfoButton->LocalPosition().y, 0});
    ShowPart(acceptButton, true);
    ShowPart(champInfoButton, !isTaught);
}

void UILobbyGachar::OnClickGachaAccept() {
    if (drawing.Running() || MessageBox::IsLock()) return;
    // The lesson hears of it before Init clears the result away.
    TellLesson();
    Init();
}

void UILobbyGachar::OnClickChampInfo() {
    // The books would otherwise stay in view behind the screen that opens next.
    ShowPart(bookPanel, false);
    if (LobbyManager* lobby = LobbyManager::Singleton()) lobby->LeftMenuChampClick();
}

// Leaving ------------------------------------------------------------------------------------------------------------

bool UILobbyGachar::ClosePanel(bool all) {
    // Read before anything below can hide the result.
    const bool isSeen = resultPanel && resultPanel->Shown();
    if (!all) {
        // Going back one step at a time: a running draw can't be left, an open book closes, and a
        // result returns to the books. True means that the wish was dealt with here and the screen
        // stays. With `all` these steps are skipped.
        if (drawing.Running()) return true;
        if (step == ChooseCount) return engine::Start(this, CloseBook()), true;
        if (isSeen) return TellLesson(), Init(), true;
        if (step == Drawn) return true;  // the book is closing
    }
    // Reached with a visible result only when everything is closed at once; the lesson still has
    // to hear that the cards were seen.
    if (isSeen) TellLesson();
    ShowPart(bookPanel, false);
    ShowPart(resultPanel, false);
    return false;
}

bool UILobbyGachar::IsDeep() const {
    // True where ClosePanel has a step to go back to within the screen: from the count, or from a
    // finished result.
    return !drawing.Running() && (step == ChooseCount || (resultPanel && resultPanel->Shown()));
}

/// The screen's tasks have ended, wherever they were.
void UILobbyGachar::Hidden() {
    ShowPart(bookPanel, false);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyGachar() {
    using G = UILobbyGachar;
    // Registered along with the screen, so RegisterUILobbyGachar covers both types.
    RegisterGacharEffect();
    engine::Describe<G>("UILobbyGachar")
        .Base<UILobbyPanel>()
        .Fields<&G::bookPanel>()
        .Operations<&G::OnClickSelectCoinBook, &G::OnClickSelectRubyBook, &G::OnClickSelectWeaponBook,
                    &G::OnClickSelectArmorBook, &G::OnClickOneButton, &G::OnClickTenButton, &G::OnClickGachaAccept,
                    &G::OnClickGachaOneMore, &G::OnClickChampInfo, &G::OnClickHurry>();
}
