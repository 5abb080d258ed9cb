/*
 * Offers a champion package when the player enters the lobby, and carries out the purchase. The
 * entry event records whether the last game was lost and counts the visit; then the conditions are
 * checked and a window is created if they hold. The window knows only its parent and sends it
 * words, which close the offer or start the purchase. A successful purchase ends in the champion's
 * celebration.
 */
#include "lobby/shop/UILobbyLimitEventPopup.h"

#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "account/PurchaseManager.h"
#include "account/states/ShopStates.h"
#include "data/GameInfo.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "lobby/LobbyManager.h"
#include "lobby/shop/StorePurchase.h"
#include "lobby/shop/UILobbyGetChampEffectPopup.h"
#include "lobby/shop/UILobbyProductSlot.h"
#include "net/WebServerRequest.h"
#include "tutorial/TutorialManager.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"

static constexpr uint32_t Miho = 17, MihoPackage = ProductData::MihoPackage;

static LimitEventState& Offer() {
    return *LimitEventState::Singleton();
}
static bool IsOwned() {
    const auto champion = MyInfo::Singleton()->getChamp(Miho);
    // A record alone is not enough: with grade 0 the champion does not count as owned.
    return champion && champion->grade > 0;
}

// The window ---------------------------------------------------------------------------------------------------------

void UILobbyLimitEvent::Init(UILobbyLimitEventPopup* popup) {
    parent = popup;
    object->SetParent(popup->object, false);
    object->SetLocalPosition(engine::Zero);
    object->SetLocalScale(engine::One);
}

void UILobbyLimitEvent::Say(const std::string& word) {
    if (parent) parent->CallBackChild(word);
}

// The offers ---------------------------------------------------------------------------------------------------------

void UILobbyLimitEventPopup::Loaded() {
    Offer().Enter.Listen(this, &UILobbyLimitEventPopup::Enter);
}

void UILobbyLimitEventPopup::Enter() {
    // The defeat and the count must both be stored before Open, because LoadPopupUI decides by
    // them.
    Offer().defeatGame = GameInfo::Singleton()->result.victory == GameInfo::Result::Lose;
    Init();
    Open(BuyMiho);
}

void UILobbyLimitEventPopup::Init() {
    // Counts also the visits at which no window opens, for instance during the tutorial.
    ++Offer().firstLobby;
}

void UILobbyLimitEventPopup::Open(EventType offer) {
    engine::Object* window = TutorialManager::isPlayTutorial() ? nullptr : LoadPopupUI(offer);
    if (!window) return;
    // The old window goes only once the new one exists; a refused offer leaves everything as it
    // was.
    if (eventPopup) eventPopup->Destroy();
    eventPopup = window;
    curEvent = offer;
    object->SetVisible(true);
    Entrance::Show(window, true);
    if (const ProductData* package = ProductManager::Singleton()->getProduct(MihoPackage))
        SetText(FindPart<engine::Label>(window, "Board/Buy/Label"), UILobbyProductSlot::MoneyText(*package));
    // An owner reads a different text, and the stars are hidden from him, since the package brings
    // him stones instead. The number of stones is handed over for both texts.
    SetText(FindPart<engine::Label>(window, "Board/Text"),
            engine::Format(ZKLocalization::getString(IsOwned() ? "limit_owned" : "limit_text"),
                           ChampInfo::StonesForOwned(ProductData::GradeOfPackage)));
    ShowPart(FindPart(window, "Board/Stars"), !IsOwned());
}

engine::Object* UILobbyLimitEventPopup::LoadPopupUI(EventType offer) {
    const MyInfo& me = *MyInfo::Singleton();
    // Due when the count is exactly 1, or after a defeat: a third visit after a victory shows
    // nothing, after a defeat it does.
    const bool isDue = Offer().firstLobby == 1 || Offer().defeatGame;
    // Levels 3 to 30 are admitted, both ends included. The bit in `promotion` bars whoever has
    // already bought the package.
    if (offer != BuyMiho || me.user->level < 3 || me.user->level > 30 ||
        (me.promotion & ProductData::BoughtBit(MihoPackage)) || !isDue ||
        !PurchaseManager::Singleton()->IsSold(MihoPackage))
        return nullptr;
    engine::Object* window = engine::Instantiate("Lobby/LimtEventBuyMiho", object);
    auto* event = window ? window->Get<UILobbyLimitEvent>() : nullptr;
    if (!event) return nullptr;
    event->Init(this);
    return window;
}

void UILobbyLimitEventPopup::CallBackChild(const std::string& msg) {
    // The words must match exactly; others are ignored.
    if (msg == "Close") OnClickBack();
    if (msg == "BuyNow") OnClickBuy();
}

bool UILobbyLimitEventPopup::OnClickBack() {
    // False tells the caller that there was no window to close.
    if (!eventPopup) return false;
    eventPopup->Destroy();
    eventPopup = nullptr;
    object->SetVisible(false);
    return true;
}

void UILobbyLimitEventPopup::OnClickBuy() {
    // The lock is tested so that a tap during a locked moment does not start a purchase.
    if (eventPopup && curEvent == BuyMiho && !MessageBox::IsLock()) LobbyManager::Run(Buy());
}

engine::Task UILobbyLimitEventPopup::Buy() {
    // Must be read before the purchase, which can itself make the player an owner; asked later, a
    // new champion could be celebrated as stones.
    const bool wasOwned = IsOwned();
    const int result = co_await StorePurchase::Buy(MihoPackage);
    // After a cancelled or failed purchase the window stays for another try. With any other result
    // it closes, even when the test below does not count it as a success and no celebration
    // follows.
    if (result != StorePurchase::Cancelled && result != StorePurchase::Failed) OnClickBack();  // nobody pays twice
    if (!PurchaseSucceeded(result)) co_return;
    auto champion = std::make_shared<ItemInfo>();
    champion->type = ItemInfo::Champ;
    champion->code = Miho;
    champion->level = ProductData::GradeOfPackage;
    // Decides between poster and stones in the celebration.
    champion->equiped = wasOwned;
    co_await UILobbyGetChampEffectPopup::GetChampEffectProcess(champion);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUILobbyLimitEventPopup() {
    using L = UILobbyLimitEvent;
    engine::Describe<L>("UILobbyLimitEvent")
        .Fields<&L::cbMessage>()
        .Operations<&L::OnClick1, &L::OnClick2, &L::OnClick3, &L::OnClickClose>();
    engine::Describe<UILobbyLimitEventPopup>("UILobbyLimitEventPopup").Base<UILobbyPopup>();
}
