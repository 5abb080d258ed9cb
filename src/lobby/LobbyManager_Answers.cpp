// What the lobby's screens are told of the server's answers.

#include <algorithm>

#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/scene/Object.h"
#include "lobby/LobbyManager.h"
#include "lobby/states/EventStates.h"
#include "lobby/states/ModeStates.h"
#include "lobby/states/ShopStates.h"
#include "lobby/states/SocialStates.h"
#include "net/NetworkManager.h"
#include "net/WebServerRequest.h"
#include "tutorial/TutorialManager.h"
#include "ui/MessageBox.h"
#include "ui/ZKSoundContainer.h"

using Web = WebServerRequest;

template <class State>
static void Refresh() {
    State::Singleton()->Refresh();
}
static void RefreshCollection(int) {
    Refresh<ChampState>();
    Refresh<InvenState>();
}
static void RefreshEquipment(int) {
    Refresh<ChampPopupState>();
    Refresh<ItemState>();
    Refresh<ItemListState>();
    InvenState::Singleton()->ShowItemTip();
}
// The parameter is not read and only makes the function fit tell in Routes, so a refused request
// refreshes the same screens as a granted one.
static void RefreshAfterPost(int) {
    Refresh<PostState>();
    Refresh<ChampPopupState>();
    RefreshCollection(0);
}

/// Hands the result to one screen.
template <class State, Signal<int> State::*Word>
static void Say(int result) {
    (State::Singleton()->*Word)(result);
}
/// The same, and what it may have given is shown.
template <class State, Signal<int> State::*Word>
static void SayAndRefresh(int result) {
    // The screen hears the result before the lists are refreshed. Both steps run on a refusal too,
    // so the screen itself has to tell Ok from the rest.
    Say<State, Word>(result);
    RefreshCollection(result);
}

/// A lesson may wait for it, whatever the result.
template <void (TutorialManager::*Report)()>
static void Teach() {
    if (TutorialManager::isPlayTutorial()) (TutorialManager::Singleton()->*Report)();
}

// The lists and the champion's popup are refreshed first, so that the lesson or checkLevelUpResult
// finds them up to date. During a tutorial the lesson alone is told, without the result, and the
// popup's own check is left out.
static void LevelsRaised(int result) {
    RefreshCollection(result);
    ChampPopupState& champion = *ChampPopupState::Singleton();
    champion.Refresh();
    champion.isUpgraded = true;
    if (TutorialManager::isPlayTutorial()) return TutorialManager::Singleton()->LevelUpChampResult();
    champion.checkLevelUpResult(result);
}

// A popup that the layout lacks counts as closed, so callers go on to their next choice.
static bool IsOpen(const UILobbyPopup* popup) {
    return popup && popup->IsOpen();
}

// The answer doesn't say which screen asked for the sale, so the open popup decides: an open
// inventory gets the result, otherwise ItemState does.
static void Sold(int result) {
    if (IsOpen(LobbyManager::Singleton()->invenPopup.AsBase()))
        return InvenState::Singleton()->ItemRelicSellResult(result);
    ItemState::Singleton()->ItemRelicSellResult(result);
}

/// Who asked is told, and nobody else.
static void Bought(int result) {
    // LuckyState hears of each purchase, whichever screen asked. After it the order decides: a
    // purchase under way in the champion's popup comes before an open inventory, and that before
    // the champion shop.
    LuckyState::Singleton()->BuyFinished();
    if (ChampPopupState::Singleton()->isBuyProcess) return ChampPopupState::Singleton()->BuySkinResult(0, result);
    if (IsOpen(LobbyManager::Singleton()->invenPopup.AsBase())) return InvenState::Singleton()->ExpendResult(result);
    if (ShopChampState::Singleton()->isBuyProcess) ShopChampState::Singleton()->OnReceiveBuy(result);
}

static void RubiesBought(int result) {
    LimitEventState& offer = *LimitEventState::Singleton();
    // The flag is cleared as it is read, so this answer uses up the offer's purchase and the next
    // one can go to the shop or the event. If the offer didn't ask, an open shop comes before the
    // event screen.
    if (std::exchange(offer.isBuyProcess, false))
        offer.OnReceiveBuy(result);
    else if (IsOpen(LobbyManager::Singleton()->shopPopup.AsBase()))
        ShopState::Singleton()->ProductBuyResult(result);
    else if (EventState::Singleton()->isBuyProcess)
        EventState::Singleton()->OnReceiveBuy(result);
    RefreshCollection(result);
    Refresh<ShopChampState>();  // more can be paid now
}

// Tell takes the first row that matches the code. tell is a plain function pointer, so lambdas in
// the table must capture nothing. A row with an empty lambda still matters: finding it is what
// makes Tell open the lock.
static constexpr struct {
    Web::Code code;
    void (*tell)(int result);
    bool isKept = false;  // the lock, until the screen opens it
} Routes[] = {
    {Web::login_name_change, Say<UserInfoState, &UserInfoState::ChangeNickNameResult>, true},
    {Web::login_nickname_change, Say<UserInfoState, &UserInfoState::ChangeNickNameResult>, true},
    {Web::login_coupon, SayAndRefresh<CouponState, &CouponState::UserCouponResult>},
    {Web::login_connect, Say<SettingState, &SettingState::ConnectAccountResult>, true},
    {Web::user_mission_reward, SayAndRefresh<DailyQuestState, &DailyQuestState::CheckQuestReceive>},
    {Web::user_mission_key_reward, Say<DailyQuestState, &DailyQuestState::CheckinReceive>},
    {Web::user_quest_list, Say<AchieveState, &AchieveState::CheckReceiveQuestList>},
    {Web::user_quest_reward, SayAndRefresh<AchieveState, &AchieveState::CheckReceiveQuestReward>},
    {Web::user_checkin_info, [](int) { Refresh<MonthlyState>(); }},
    {Web::user_checkin, SayAndRefresh<MonthlyState, &MonthlyState::CheckinReceive>},
    {Web::user_tutorial_choice,
     [](int result) {
         if (TutorialManager::isPlayTutorial()) TutorialManager::Singleton()->SelectChamp(result);
     }},
    {Web::user_postbox_list,
     [](int) {
         Refresh<PostState>();
         Teach<&TutorialManager::ReceivePostList>();
     }},
    {Web::user_postbox_accept, RefreshAfterPost},
    {Web::user_postbox_ad, RefreshAfterPost},
    {Web::user_event_list, [](int) {}},
    {Web::item_exchange, [](int) { Refresh<ShopState>(); }},  // more can be paid now
    {Web::item_champ_upgrade, [](int) {}},
    {Web::user_event_reward, Say<EventState, &EventState::CheckReceiveEventReward>},
    {Web::user_checkin7, SayAndRefresh<SevenDaysState, &SevenDaysState::CheckReceiveResult>},
    {Web::user_cm_install, [](int) { EventState::Singleton()->UpdateData(); }, true},
    {Web::user_cm_reward, [](int) { EventState::Singleton()->UpdateData(); }, true},
    {Web::game_campaign_start, Say<CampaignState, &CampaignState::StartStage>},
    {Web::game_campaign_loot, Say<CampaignState, &CampaignState::OpenSweepResult>},
    {Web::game_campaign_init, Say<CampaignState, &CampaignState::BuyChancesResult>},
    {Web::item_gachar, SayAndRefresh<GacharState, &GacharState::GachaResult>, true},
    {Web::item_relic_equip,
     [](int result) {
         RefreshEquipment(result);
         Teach<&TutorialManager::EquipItem>();
     }},
    {Web::item_relic_sell, Sold},
    {Web::item_relic_enchant,
     [](int result) {
         RefreshEquipment(result);
         Teach<&TutorialManager::UpgradeItemResult>();
     }},
    {Web::item_champ_lvup, LevelsRaised},
    {Web::item_champ_lvup_max, LevelsRaised},
    {Web::item_buy, Bought},
    {Web::item_ruby_buy, RubiesBought},
    {Web::item_shop_buy, SayAndRefresh<ShopState, &ShopState::ShopBuyResult>},
    {Web::item_extract, SayAndRefresh<WorkshopState, &WorkshopState::ExtractReceive>, true},
    {Web::item_craft, SayAndRefresh<WorkshopState, &WorkshopState::CraftReceive>, true},
};

void LobbyManager::WebServerResult() {
    Web& web = *NetworkManager::Singleton()->webServer;
    const int code = web.isResponse();
    // Zero or less means that no answer is there, and then no packet may be read.
    if (code <= 0) return;
    const int result = web.ReceivePacket();
    if (result == 0) return;  // the sign-in has ended
    // A granted upgrade skips Tell and its unlocking, because UpgradeChampion holds the lock until
    // its effect has been shown. A refused one goes on to Tell, where its row opens the lock and
    // the general message follows.
    if (code == Web::item_champ_upgrade && result == Web::Result::Ok)
        return void(engine::Start(this, UpgradeChampion()));
    Tell(code, result);
}

/// Asked without the player's doing, such as what becomes of an old receipt, or its screen has words of its own.
static bool IsToldElsewhere(int code) {
    // Refusals of these codes get no general message. The two name changes and the ruby purchase
    // have rows in Routes as well, so their screens still receive the result; the others have none
    // and pass through Tell without a word.
    static constexpr Web::Code codes[] = {Web::login_friend_list,
                                          Web::login_friend_invite_list,
                                          Web::game_invite_list,
                                          Web::chat_enter,
                                          Web::chat_list,
                                          Web::chat_msg,
                                          Web::login_friend_request,
                                          Web::login_friend_select,
                                          Web::login_name_change,
                                          Web::login_nickname_change,
                                          Web::item_ruby_buy};
    return std::ranges::find(codes, code, [](Web::Code each) { return static_cast<int>(each); }) != std::end(codes);
}

void LobbyManager::Tell(int code, int result) {
    const auto* route = std::ranges::find(Routes, code, [](const auto& each) { return static_cast<int>(each.code); });
    if (route != std::end(Routes)) {
        // A kept lock stays shut only on Ok; after a refusal it opens here for every row. This
        // comes before tell, so that a lock taken by the screen while it is told isn't undone.
        // Codes without a row leave the lock alone.
        if (!route->isKept || result != Web::Result::Ok) NetworkManager::Singleton()->webServer->Unlock();
        route->tell(result);
    }
    // Judged after tell, so that a box the screen has just put up replaces the general one. A
    // refusal numbered 7, of a code that isn't told elsewhere, reads "code : 7".
    const bool isRefused = result != Web::Result::Ok && result != 0 && !IsToldElsewhere(code);
    if (isRefused && !MessageBox::Current())  // its screen has said nothing
        MessageBox::Create("Error", "code : " + engine::ToText(result), "", MessageBox::MB_OK);
}

/// A champion has gained a star: two seconds of effect, then a welcome or a word.
engine::Task LobbyManager::UpgradeChampion() {
    struct Lock {  // also when the lobby ends before
        ~Lock() { NetworkManager::Singleton()->webServer->Unlock(); }
    };
    // Held by pointer so that it can be released before the end. If the task is destroyed during
    // the wait, the same destructor runs; after reset it has nothing left to open.
    auto lock = std::make_unique<Lock>();
    Entrance::Show(UpgradeEffect, true);
    ZKSoundContainer::PlaySound("UI_ChampUpgrade");
    co_await engine::WaitForSeconds{2};
    Entrance::Show(UpgradeEffect, false);
    RefreshCollection(0);
    Refresh<ChampPopupState>();
    lock.reset();
    const auto champion = MyInfo::Singleton()->getChamp(ChampState::Singleton()->summonChampID);
    // Grade 1 means that the champion has just been won: he gets the full welcome if the layout
    // has its popup, else only its text. A higher grade, or no champion found, gets the other
    // text. Answering the box plays GradeUpEffect.
    if (!champion || champion->grade != 1 || !getChampEffectPopup.AsBase()) {
        const char* word = champion && champion->grade == 1 ? "shop29" : "shop41";
        MessageBox::Create("Champ", word, "", MessageBox::MB_OK,
                           [](int) { ChampPopupState::Singleton()->GradeUpEffect(); });
        co_return;
    }
    auto item = std::make_shared<ItemInfo>();
    item->type = ItemInfo::Champ;
    item->code = champion->id;
    item->level = 1;
    const std::function<void()> welcomed = [] { MessageBox::Create("Champ", "shop29", "", MessageBox::MB_OK); };
    GetChampEffectState::Singleton()->GetChampEffectProcess(item, welcomed);
}
