#pragma once

#include <functional>
#include <memory>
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

/// Where the frame keeps a screen: it knows it as a panel or popup, others as what it is.
template <class Screen, class Base>
class ScreenPlace {
public:
    ScreenPlace& operator=(Screen* next) {
        base = next;
        screen = next;
        return *this;
    }
    Base* AsBase() const { return base; }
    Screen* Get() const { return base ? screen : nullptr; }
    Screen* operator->() const { return Get(); }
    operator Screen*() const { return Get(); }

private:
    engine::Ref<Base> base;
    Screen* screen = nullptr;
};

/// The frame around all lobby screens, through which they reach each other. A screen that isn't there is null.
class LobbyManager : public engine::Component {
public:
    using CloseDelegate = std::function<void()>;

    static LobbyManager* Singleton() { return *current; }  // null outside the lobby

    /// Starts a task that goes on when its screen closes: whatever waits for the server. It ends with the lobby.
    static void Run(engine::Task task) { engine::Start(Singleton(), std::move(task)); }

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
    void ContinueGame(int yes);  // the match that the player has left
    void OnLobbyMain();          // locks what his level hasn't opened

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

    static UILobbyGachar* GetGacharPanel() { return Of(&LobbyManager::gacharPanel); }
    static UILobbyExpedition* GetExpendition() { return Of(&LobbyManager::expenditionPanel); }
    static UILobbyChamp* GetChampListPanel() { return Of(&LobbyManager::champListPanel); }
    static UILobbyChampPopup* GetChampPanel() { return Of(&LobbyManager::champPanel); }
    static UILobbyTipPanel* GetTipPanle() { return Of(&LobbyManager::tipPanel); }
    static UILobbyArena* GetAranePanle() { return Of(&LobbyManager::arenaPanel); }
    static UILobbyChallengeMode* GetChallengePanel() { return Of(&LobbyManager::challengePanel); }
    static UILobbyChampState* GetChampStatePopup() { return Of(&LobbyManager::champStatePopup); }
    static UILobbyItemPopup* GetItemPopup() { return Of(&LobbyManager::itemPopup); }
    static UILobbyItemListPopup* GetItemListPopup() { return Of(&LobbyManager::itemListPopup); }
    static UILobbyItemMagicPopup* GetItemMagicPopup() { return Of(&LobbyManager::itemMagicPopup); }
    static UILobbyInven* GetInvenPopup() { return Of(&LobbyManager::invenPopup); }
    static UILobbyShopPopup* GetShopPopup() { return Of(&LobbyManager::shopPopup); }
    static UILobbyVIPPopup* GetVipPopup() { return Of(&LobbyManager::vipPopup); }
    static UILobbyMonthlyEvent* GetMonthlyPopup() { return Of(&LobbyManager::monthlyPopup); }
    static UILobbyDailyQuestPopup* GetQuestPopup() { return Of(&LobbyManager::dailyQuestPopup); }
    static UILobbyAchievePopup* GetAchievePopup() { return Of(&LobbyManager::achievePopup); }
    static UILobbyPostPopup* GetPostPopup() { return Of(&LobbyManager::postPopup); }
    static UILobbyGetChampEffectPopup* GetChampEffectPopup() { return Of(&LobbyManager::getChampEffectPopup); }
    static UILobbySettingPopup* GetSettingPopup() { return Of(&LobbyManager::settingPopup); }
    static UILobbyCouponPopup* GetCouponPopup() { return Of(&LobbyManager::couponPopup); }
    static UILobbyEventPopup* GetEventPopup() { return Of(&LobbyManager::eventPopup); }
    static UILobbyShopChampPopup* GetShopChampPopup() { return Of(&LobbyManager::shopChampPopup); }
    static UILobbySevenDaysPopup* GetSevenDaysPopup() { return Of(&LobbyManager::sevenDaysPopup); }
    static UILobbyChattingPopup* GetChattingPopup() { return Of(&LobbyManager::chattingPopup); }
    static UILobbyUserInfoPopup* GetUserInfoPopup() { return Of(&LobbyManager::userInfoPopup); }
    static UILobbyUserIconPopup* GetUserIconPopup() { return Of(&LobbyManager::userIconPopup); }
    static UILobbyRankingPopup* GetRankingPopup() { return Of(&LobbyManager::rankingPopup); }
    static UILobbyCommonRewardPopup* GetCommonRewardPopup() { return Of(&LobbyManager::commonRewardtPopup); }
    static UILobbyLuckyPopup* GetLuckyPopup() { return Of(&LobbyManager::luckyPopup); }
    static UILobbyInfoMsg* GetInfoMsg() { return Singleton() ? Singleton()->infoMsg.Get() : nullptr; }

    bool isPause = false;

    // From the layout.
    engine::Ref<engine::Object> topMenu, leftMenu, rightMenu;
    engine::Ref<UILobbyPanel> mainPanel;
    engine::Ref<UILobbyInfoMsg> infoMsg;
    engine::Ref<engine::Object> backButton, exitPopup, touchLock, UpgradeEffect;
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

    template <class Screen>
    using Panel = ScreenPlace<Screen, UILobbyPanel>;
    template <class Screen>
    using Popup = ScreenPlace<Screen, UILobbyPopup>;

    /// A screen makes itself known, in its `Loaded`, to the frame that it hangs under.
    template <class Place, class Screen>
    static void Join(Place LobbyManager::*place, Screen* screen) {
        if (auto* lobby = screen->object->template GetAbove<LobbyManager>()) lobby->*place = screen;
    }

    // Panels fill the screen.
    Panel<UILobbyGachar> gacharPanel;
    Panel<UILobbyQuickMatch> quickMatchPanel;
    Panel<UILobbyCampaignMap> campaignPanel;
    Panel<UILobbyExpedition> expenditionPanel;
    Panel<UILobbyChamp> champListPanel;
    Panel<UILobbyChampPopup> champPanel;
    Panel<UILobbyTipPanel> tipPanel;
    Panel<UILobbyArena> arenaPanel;
    Panel<UILobbyWorkshop> workshopPanel;
    Panel<UILobbyChallengeMode> challengePanel;

    // Popups open over them.
    Popup<UILobbyChampState> champStatePopup;
    Popup<UILobbyItemPopup> itemPopup;
    Popup<UILobbyItemListPopup> itemListPopup;
    Popup<UILobbyItemMagicPopup> itemMagicPopup;
    Popup<UILobbyInven> invenPopup;
    Popup<UILobbyShopPopup> shopPopup;
    Popup<UILobbyVIPPopup> vipPopup;
    Popup<UILobbyMonthlyEvent> monthlyPopup;
    Popup<UILobbyDailyQuestPopup> dailyQuestPopup;
    Popup<UILobbyAchievePopup> achievePopup;
    Popup<UILobbyPostPopup> postPopup;
    Popup<UILobbyGetChampEffectPopup> getChampEffectPopup;
    Popup<UILobbySettingPopup> settingPopup;
    Popup<UILobbyCouponPopup> couponPopup;
    Popup<UILobbyEventPopup> eventPopup;
    Popup<UILobbyShopChampPopup> shopChampPopup;
    Popup<UILobbyLimitEventPopup> limitEventPopup;
    Popup<UILobbySevenDaysPopup> sevenDaysPopup;
    Popup<UILobbyChattingPopup> chattingPopup;
    Popup<UILobbyUserInfoPopup> userInfoPopup;
    Popup<UILobbyUserIconPopup> userIconPopup;
    Popup<UILobbyRankingPopup> rankingPopup;
    Popup<UILobbyCommonRewardPopup> commonRewardtPopup;
    Popup<UILobbyLuckyPopup> luckyPopup;

private:
    void OpenFirstPanel();
    bool IsAtRest() const;
    void Greet();
    void AskForLists();
    void ShowTopBar();
    void ShowBadges();
    bool FollowGameServer();  // true when another scene takes over
    void LoadMatchRoom();
    static void WebServerResult();
    void Open(UILobbyPanel* panel, const char* advert);
    static void Open(UILobbyPopup* popup);
    bool CloseTopmost();

    template <class Screen, class Base>
    static Screen* Of(ScreenPlace<Screen, Base> LobbyManager::*place) {
        const LobbyManager* lobby = Singleton();
        return lobby ? (lobby->*place).Get() : nullptr;
    }

    std::pair<int, float> locksStandFor;  // the player's level, the width of the screen
    bool isWelcomeDue = false;            // the wheel, and the run's first advert

    static inline engine::Single<engine::Ref<LobbyManager>> current;
};

void RegisterLobbyManager();
