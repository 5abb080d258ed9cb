// Where the lobby's buttons lead.

#include "account/AdmobManager.h"
#include "account/GPGManager.h"
#include "account/MyInfo.h"
#include "account/Prices.h"
#include "account/ReviewManager.h"
#include "account/states/EventStates.h"
#include "account/states/ShopStates.h"
#include "account/states/SocialStates.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Text.h"
#include "engine/interface/Widgets.h"
#include "engine/system/Phone.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILobbyCommonRewardPopup.h"
#include "lobby/champions/UILobbyChamp.h"
#include "lobby/days/UILobbyAchievePopup.h"
#include "lobby/days/UILobbyDailyQuestPopup.h"
#include "lobby/days/UILobbyEventPopup.h"
#include "lobby/days/UILobbyExpedition.h"
#include "lobby/days/UILobbyLuckyPopup.h"
#include "lobby/days/UILobbyMonthlyEvent.h"
#include "lobby/days/UILobbySevenDaysPopup.h"
#include "lobby/items/UILobbyInven.h"
#include "lobby/items/UILobbyWorkshop.h"
#include "lobby/modes/UILobbyArena.h"
#include "lobby/modes/UILobbyCampaignMap.h"
#include "lobby/modes/UILobbyChallengeMode.h"
#include "lobby/modes/UILobbyQuickMatch.h"
#include "lobby/modes/UILobbyStage.h"
#include "lobby/modes/UILobbyTipPanel.h"
#include "lobby/shop/UILobbyGachar.h"
#include "lobby/shop/UILobbyShopChampPopup.h"
#include "lobby/shop/UILobbyVIPPopup.h"
#include "lobby/social/UILobbyCouponPopup.h"
#include "lobby/social/UILobbyPostPopup.h"
#include "lobby/social/UILobbyRankingPopup.h"
#include "lobby/social/UILobbySettingPopup.h"
#include "lobby/social/UILobbyUserInfoPopup.h"
#include "match/DungeonManager.h"
#include "match/ZKGameManager.h"
#include "net/Web.h"
#include "tutorial/TutorialManager.h"
#include "ui/MessageBox.h"
#include "ui/ZKSoundContainer.h"

// Panels opened through here may be followed by a full-screen advert for the place named by
// advert; handlers that call OpenPanel directly ask for none. The panel opens first, and no advert
// is asked for during a tutorial. With a null panel neither happens.
void LobbyManager::Open(UILobbyPanel* panel, const char* advert) {
    if (!panel) return;
    OpenPanel(panel);
    if (!TutorialManager::isPlayTutorial()) AdmobManager::Singleton()->ShowFull(advert);
}

// The number of arguments picks the overload: one means a popup, two a panel with an advert. If
// the layout lacks the popup, the button does nothing.
void LobbyManager::Open(UILobbyPopup* popup) {
    if (popup) popup->Open();
}

// Panels -------------------------------------------------------------------------------------------------------------

void LobbyManager::LeftMenuGacharClick() {
    OpenPanel(gacharPanel);
}
void LobbyManager::LeftMenuChampClick() {
    OnClickHome();
    // Refreshed before the panel opens, so that it doesn't come up with an old list.
    ChampState::Singleton()->Refresh();
    OpenPanel(champListPanel);
}
void LobbyManager::LeftMenuBlacksmithClick() {
    OpenPanel(workshopPanel);
}
void LobbyManager::LeftMenuExpeditionClick() {
    OpenPanel(expenditionPanel);
}
void LobbyManager::OnClickTip() {
    OpenPanel(tipPanel);
}
void LobbyManager::OnClickQuickMatch() {
    Open(quickMatchPanel, "Quick");
}
void LobbyManager::OnClickModeSelectCampaign() {
    Open(campaignPanel, "Campaign");
}
void LobbyManager::OnClickDungeon(engine::Object* row) {
    // The name of the row's object is the dungeon's number. Numbers from FirstChallenge on belong
    // to the challenge mode: its panel opens, and the chosen dungeon and stage stay as they were.
    // A missing row counts as 0.
    const int dungeon = row ? engine::IntOr(row->name) : 0;
    if (dungeon >= DungeonManager::FirstChallenge) return OnClickModeSelectChallenge();
    DungeonManager::Singleton()->SetDungeon(dungeon);
    // A stage number from the dungeon before must not be carried over. InitStage comes last, when
    // both choices are set; without a current panel, or a UILobbyStage below it, only the choices
    // are kept.
    DungeonManager::Singleton()->SetStage(0);
    if (auto* stages = curPanel ? curPanel->object->GetBelow<UILobbyStage>() : nullptr) stages->InitStage();
}
void LobbyManager::OnClickModeSelectChallenge() {
    Open(challengePanel, "Challenge");
}
void LobbyManager::OnClickModeSelectArena() {
    Open(arenaPanel, "Arena");
}

// Popups -------------------------------------------------------------------------------------------------------------

void LobbyManager::LeftMenuItemClick() {
    OnClickHome();
    Open(invenPopup);
}
void LobbyManager::LeftMenuShopClick() {
    // The number says where the shop opens: 0 is used for rubies, 1 here, and 2 for the right menu
    // and the mysterious shop.
    ShopState::Singleton()->Open(1);
}
void LobbyManager::RightMenuShopClick() {
    ShopState::Singleton()->Open(2);
}
void LobbyManager::OnClickMysteriousShop() {
    if (ShopState::Singleton()->check()) return RightMenuShopClick();
    MessageBox::Create("shop37", "shop40", "", MessageBox::MB_OK);
}
void LobbyManager::OnClickShopRuby() {
    // During a tutorial the buttons for rubies, coins and energy do nothing, so a tap on them
    // can't lead away from the lesson.
    if (!TutorialManager::isPlayTutorial()) ShopState::Singleton()->Open(0);
}
void LobbyManager::OnClickShopCoin() {
    if (!TutorialManager::isPlayTutorial()) MyInfo::Singleton()->CoinCharge();
}
void LobbyManager::OnClickShopEnergy() {
    if (!TutorialManager::isPlayTutorial()) MyInfo::Singleton()->EnergyCharge();
}
void LobbyManager::OnClickShopChamp() {
    Open(shopChampPopup);
}
void LobbyManager::OnClickVip() {
    Open(vipPopup);
    ZKSoundContainer::PlaySound("UI_Click");
}
void LobbyManager::OnClickRanking() {
    Open(rankingPopup);
}
void LobbyManager::OnClickMaster() {
    // Over any panel but the main one this button does nothing.
    if (curPanel == mainPanel) Open(userInfoPopup);
}
void LobbyManager::OnClickSpinEvent() {
    Open(luckyPopup);
}
void LobbyManager::RightMenuCheckIn30() {
    Open(monthlyPopup);
}
void LobbyManager::RightMenuEvent() {
    Open(eventPopup);
}
void LobbyManager::RightMenuSevenDays() {
    // After the last day only a notice is left. If Days were 7, a checkin7 of 6 would still open
    // the popup and 7 would give the notice.
    if (MyInfo::Singleton()->checkin7 >= UILobbySevenDaysPopup::Days) return RightMenuCheckIn7();
    Open(sevenDaysPopup);
}
void LobbyManager::RightMenuCheckIn7() {
    MessageBox::Create("RightMenu2", "Notice2", "", MessageBox::MB_OK);
}
void LobbyManager::RightMenuQuest() {
    // Checked before the main panel is hidden, as without the popup nothing would bring that panel
    // back.
    if (!dailyQuestPopup) return;
    mainPanel->object->SetVisible(false);  // the quests take its place, and bring it back
    Open(dailyQuestPopup);
}
void LobbyManager::RightMenuAchieve() {
    Open(achievePopup);
}
void LobbyManager::OnClickPost() {
    Open(postPopup);
}
void LobbyManager::OnclickSetting() {
    if (!TutorialManager::isPlayTutorial()) Open(settingPopup);
}
void LobbyManager::OnclickCoupon() {
    Open(couponPopup);
}

// Rewards ------------------------------------------------------------------------------------------------------------

void LobbyManager::ShowRewardPopup(const std::shared_ptr<ItemInfo>& item, CloseDelegate close) {
    // A single item becomes a list of one, so both forms end in the same popup call.
    ShowRewardPopup(std::vector{item}, std::move(close));
}
void LobbyManager::ShowRewardPopup(const std::vector<std::shared_ptr<ItemInfo>>& items, CloseDelegate close) {
    // close is moved on to the popup. If the layout has no such popup, close is dropped without
    // being called, so a caller can't rely on it for steps that must happen.
    if (commonRewardtPopup) commonRewardtPopup->Open(items, std::move(close));
}
void LobbyManager::ShowSummonEffect(const std::shared_ptr<ItemInfo>& item, CloseDelegate close) {
    if (commonRewardtPopup) commonRewardtPopup->OpenSummonResult(item, std::move(close));
}

/// A boost for an advert that was watched to its end.
static engine::Task Boost(std::string place, uint32_t product) {
    // place is taken by value because the task goes on after the call that started it has
    // returned; a reference to the caller's temporary string would be dead by then. An advert that
    // isn't earned leads to no purchase.
    const bool isEarned = co_await AdmobManager::Singleton()->Watch(place);
    if (isEarned) Locked(Web().ItemBuy(product));
}
void LobbyManager::OnClickExpBoost() {
    Run(Boost("ExpBoost", Prices::ExpBoost));
}
void LobbyManager::OnClickCoinBoost() {
    Run(Boost("CoinBoost", Prices::CoinBoost));
}

// Ways out -----------------------------------------------------------------------------------------------------------

void LobbyManager::OnClickExitPopup() {
    ZKGameManager::Singleton()->Quit();
}
void LobbyManager::OnClickCloseExitPopup() {
    Entrance::Show(exitPopup, false);
}
void LobbyManager::OnClickConfirmReviewPopup() {
    ReviewManager::Singletone()->ConfirmReview();
}
void LobbyManager::OnClickCloseReviewPopup() {
    ReviewManager::Singletone()->CancelReview();
}
void LobbyManager::OnClickCafe() {
    engine::OpenUrl(ZKGlobalData::FACEBOOK_URL());
}

void LobbyManager::OnClickGameCenter(engine::Button* button) {
    // One handler serves several buttons, told apart by the names of their objects. Login leads on
    // only while the player is signed out and the settings popup exists; otherwise its name
    // matches nothing below and the tap has no effect. Builds for the Test market stop here.
    if (!button || ZKBuildOptionDefine::market == ZKInAppPurchaseEvent::Test) return;
    const std::string& name = button->object->name;
    const GPGManager& service = *GPGManager::Singleton();
    if (name == "Login" && settingPopup && !service.isLogin()) return settingPopup->OnClickAccount();
    if (name == "Leaderboard") service.OpenLeaderBoard();
    if (name == "Achievements") service.OpenAchivement();
}
