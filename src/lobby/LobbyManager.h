#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <tuple>
#include <utility>
#include <vector>

#include "engine/base/Task.h"
#include "lobby/UILobbyPanel.h"

class ItemInfo;
class UILobbyInfoMsg;
class UILobbyAchievePopup;
class UILobbyArena;
class UILobbyCampaignMap;
class UILobbyChallengeMode;
class UILobbyChamp;
class UILobbyChampPopup;
class UILobbyChampState;
class UILobbyChattingPopup;
class UILobbyCommonRewardPopup;
class UILobbyCouponPopup;
class UILobbyDailyQuestPopup;
class UILobbyEventPopup;
class UILobbyExpedition;
class UILobbyGachar;
class UILobbyGetChampEffectPopup;
class UILobbyInven;
class UILobbyItemListPopup;
class UILobbyItemMagicPopup;
class UILobbyItemPopup;
class UILobbyLimitEventPopup;
class UILobbyLuckyPopup;
class UILobbyMonthlyEvent;
class UILobbyPostPopup;
class UILobbyQuickMatch;
class UILobbyRankingPopup;
class UILobbySettingPopup;
class UILobbySevenDaysPopup;
class UILobbyShopChampPopup;
class UILobbyShopPopup;
class UILobbyTipPanel;
class UILobbyUserIconPopup;
class UILobbyUserInfoPopup;
class UILobbyVIPPopup;
class UILobbyWorkshop;

/// A screen under a name that others call it by: `lobby.shopPopup->Open()`, `LobbyManager::GetShopPopup()`. Only who
/// uses it needs its header.
template <class Screen>
struct ScreenName {
    Screen* Get() const;  // null when it isn't there
    Screen* operator()() const { return Get(); }
    Screen* operator->() const { return Get(); }
    operator Screen*() const { return Get(); }
};

/// The frame around all lobby screens, through which they reach each other. It knows them by where they are: every
/// `UILobbyPanel` and `UILobbyPopup` below its object is one, and the back key closes the topmost popup.
class LobbyManager : public engine::Component {
public:
    using CloseDelegate = std::function<void()>;

    static LobbyManager* Singleton() { return *current; }  // null outside the lobby

    /// Starts a task that goes on when its screen closes: whatever waits for the server. It ends with the lobby.
    static void Run(engine::Task task) { engine::Start(Singleton(), std::move(task)); }

    /// The lobby's screen of that class, hidden or not; null when there is none, or no lobby.
    template <class Screen>
    static Screen* Find();
    std::vector<LobbyScreen*> Screens() const;  // without those inside others
    /// Screens are named by their objects, in buttons too: `<Button click="LobbyManager.OpenScreen" text="Coupon"/>`.
    bool OpenScreen(std::string_view name);

    void Loaded() override { *current = this; }
    void FirstFrame() override;
    void Frame() override;
    void Pause() { isPause = true; }  // stops asking for answers, before another scene takes over

    void OpenPanel(UILobbyPanel* panel);
    void OnClickBack();
    void ShowGameCenterIcon();
    void ShowRewardPopup(const std::shared_ptr<ItemInfo>& item, CloseDelegate close);
    void ShowRewardPopup(const std::vector<std::shared_ptr<ItemInfo>>& items, CloseDelegate close);
    void ShowSummonEffect(const std::shared_ptr<ItemInfo>& item, CloseDelegate close);
    void OnLobbyMain();  // locks what his level hasn't opened

    // What the menus open; other screens lead there too.
    void OnClickHome();
    void LeftMenuGacharClick();
    void LeftMenuChampClick();
    void LeftMenuItemClick();
    void LeftMenuBlacksmithClick();
    void LeftMenuExpeditionClick();
    void LeftMenuShopClick();
    void RightMenuShopClick();
    void OnClickQuickMatch();
    void OnClickModeSelectCampaign();
    void OnClickDungeon(engine::Object* row);  // of the list of dungeons, named by its number
    void OnClickModeSelectChallenge();
    void OnClickModeSelectArena();
    void OnClickRanking();
    void OnClickMaster();
    void OnClickTip();
    void OnClickVip();
    void OnClickShopRuby();
    void OnClickShopCoin();
    void OnClickShopChamp();
    void OnClickMysteriousShop();
    void OnClickShopEnergy();
    void OnClickSpinEvent();
    void RightMenuCheckIn30();
    void RightMenuEvent();
    void RightMenuSevenDays();
    void RightMenuCheckIn7();  // in its place once all seven gifts are taken
    void RightMenuQuest();
    void RightMenuAchieve();
    void OnClickPost();
    void OnclickSetting();
    void OnclickCoupon();
    void OnClickCafe();
    void OnClickGameCenter(engine::Button* button);
    void OnClickExitPopup();
    void OnClickCloseExitPopup();
    void OnClickExpBoost();
    void OnClickCoinBoost();
    void OnClickConfirmReviewPopup();
    void OnClickCloseReviewPopup();

    static UILobbyInfoMsg* GetInfoMsg() { return Singleton() ? Singleton()->infoMsg.Get() : nullptr; }

    bool isPause = false;

    // From the layout.
    engine::Ref<engine::Object> topMenu, leftMenu, rightMenu;
    engine::Ref<UILobbyPanel> mainPanel;
    engine::Ref<UILobbyInfoMsg> infoMsg;
    engine::Ref<engine::Object> backButton, homeButton, exitPopup, touchLock, UpgradeEffect;
    engine::Ref<engine::Label> energy, energyTime, userName, vipLevel, expPercent, Notice;
    engine::Ref<Counter> coin, ruby;
    engine::Ref<engine::Sprite> userIcon;
    engine::Ref<engine::Bar> expBar;
    engine::Ref<engine::Object> IconCheckin, IconEvent, IconAchieve, IconQuest, IconGachar, IconPostbox, IconSevenDays,
        IconExpedition, IconGoblin;
    engine::Ref<engine::Object> ExpBoost, CoinBoost;  // four marks each, for half an hour
    engine::Ref<engine::Label> ExpBoostTime, CoinBoostTime;
    engine::Ref<engine::Button> ExpBoostCharge, CoinBoostCharge;

    engine::Ref<UILobbyPanel> curPanel;
    float startTime = 0;  // seconds since the lobby is there, up to the end of its first lock

    // Panels fill the screen.
    static constexpr ScreenName<UILobbyGachar> gacharPanel{}, GetGacharPanel{};
    static constexpr ScreenName<UILobbyQuickMatch> quickMatchPanel{};
    static constexpr ScreenName<UILobbyCampaignMap> campaignPanel{};
    static constexpr ScreenName<UILobbyExpedition> expenditionPanel{}, GetExpendition{};
    static constexpr ScreenName<UILobbyChamp> champListPanel{}, GetChampListPanel{};
    static constexpr ScreenName<UILobbyChampPopup> champPanel{}, GetChampPanel{};
    static constexpr ScreenName<UILobbyTipPanel> tipPanel{}, GetTipPanle{};
    static constexpr ScreenName<UILobbyArena> arenaPanel{}, GetAranePanle{};
    static constexpr ScreenName<UILobbyWorkshop> workshopPanel{};
    static constexpr ScreenName<UILobbyChallengeMode> challengePanel{}, GetChallengePanel{};

    // Popups open over them.
    static constexpr ScreenName<UILobbyChampState> champStatePopup{}, GetChampStatePopup{};
    static constexpr ScreenName<UILobbyItemPopup> itemPopup{}, GetItemPopup{};
    static constexpr ScreenName<UILobbyItemListPopup> itemListPopup{}, GetItemListPopup{};
    static constexpr ScreenName<UILobbyItemMagicPopup> itemMagicPopup{}, GetItemMagicPopup{};
    static constexpr ScreenName<UILobbyInven> invenPopup{}, GetInvenPopup{};
    static constexpr ScreenName<UILobbyShopPopup> shopPopup{}, GetShopPopup{};
    static constexpr ScreenName<UILobbyVIPPopup> vipPopup{}, GetVipPopup{};
    static constexpr ScreenName<UILobbyMonthlyEvent> monthlyPopup{}, GetMonthlyPopup{};
    static constexpr ScreenName<UILobbyDailyQuestPopup> dailyQuestPopup{}, GetQuestPopup{};
    static constexpr ScreenName<UILobbyAchievePopup> achievePopup{}, GetAchievePopup{};
    static constexpr ScreenName<UILobbyPostPopup> postPopup{}, GetPostPopup{};
    static constexpr ScreenName<UILobbyGetChampEffectPopup> getChampEffectPopup{}, GetChampEffectPopup{};
    static constexpr ScreenName<UILobbySettingPopup> settingPopup{}, GetSettingPopup{};
    static constexpr ScreenName<UILobbyCouponPopup> couponPopup{}, GetCouponPopup{};
    static constexpr ScreenName<UILobbyEventPopup> eventPopup{}, GetEventPopup{};
    static constexpr ScreenName<UILobbyShopChampPopup> shopChampPopup{}, GetShopChampPopup{};
    static constexpr ScreenName<UILobbyLimitEventPopup> limitEventPopup{};
    static constexpr ScreenName<UILobbySevenDaysPopup> sevenDaysPopup{}, GetSevenDaysPopup{};
    static constexpr ScreenName<UILobbyChattingPopup> chattingPopup{}, GetChattingPopup{};
    static constexpr ScreenName<UILobbyUserInfoPopup> userInfoPopup{}, GetUserInfoPopup{};
    static constexpr ScreenName<UILobbyUserIconPopup> userIconPopup{}, GetUserIconPopup{};
    static constexpr ScreenName<UILobbyRankingPopup> rankingPopup{}, GetRankingPopup{};
    static constexpr ScreenName<UILobbyCommonRewardPopup> commonRewardtPopup{}, GetCommonRewardPopup{};
    static constexpr ScreenName<UILobbyLuckyPopup> luckyPopup{}, GetLuckyPopup{};

private:
    void OpenFirstPanel();
    bool IsAtRest() const;
    void Greet();
    void AskForLists();
    void ShowFestival();
    void ShowTopBar();
    void PlaceUserInfo();
    void FadeSigns();
    void ShowBadges();
    bool FollowGameServer();  // true when another scene takes over
    void LoadMatchRoom();
    static void WebServerResult();
    void Open(UILobbyPanel* panel, const char* advert);
    static void Open(UILobbyPopup* popup);
    std::vector<UILobbyPopup*> Popups() const;
    bool CloseTopmost();

    std::tuple<int, float, float> locksStandFor;  // the player's level, the screen's width and height
    std::pair<int, int> eventsStandFor;           // the player's rubies and his first purchases
    float signs = 1;                              // how much of them is seen
    bool isWelcomeDue = false;                    // the wheel, and the run's first advert
    bool isNewsDue = false;                       // the events
    engine::TaskHandle wayBack;                   // into a match that the player has left

    static inline engine::Single<engine::Ref<LobbyManager>> current;
};

template <class Screen>
Screen* LobbyManager::Find() {
    static_assert(sizeof(Screen) > 0, "Whoever asks for a screen includes its header.");
    const LobbyManager* lobby = Singleton();
    for (LobbyScreen* screen : lobby ? lobby->Screens() : std::vector<LobbyScreen*>())
        if (auto* found = engine::As<Screen>(screen)) return found;
    return nullptr;
}

template <class Screen>
Screen* ScreenName<Screen>::Get() const {
    return LobbyManager::Find<Screen>();
}

void RegisterLobbyManager();
