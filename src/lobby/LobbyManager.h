#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/Object.h"

class ItemInfo;
class UILobbyInfoMsg;
class UILobbyPanel;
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

/// The frame around all lobby screens, through which they reach each other. A screen that isn't there is null.
class LobbyManager : public engine::Component {
public:
    using CloseDelegate = std::function<void()>;

    static LobbyManager* Singleton() { return *current; }  // null outside the lobby

    void Loaded() override { *current = this; }
    void Pause() { isPause = true; }  // stops asking for answers, before another scene takes over

    void OpenPanel(UILobbyPanel* panel);
    void OnClickBack();
    void ShowGameCenterIcon();
    void ShowRewardPopup(const std::shared_ptr<ItemInfo>& item, CloseDelegate close);
    void ShowRewardPopup(const std::vector<std::shared_ptr<ItemInfo>>& items, CloseDelegate close);
    void ShowSummonEffect(const std::shared_ptr<ItemInfo>& item, CloseDelegate close);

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
    static UILobbyInfoMsg* GetInfoMsg() { return Of(&LobbyManager::infoMsg); }

    bool isPause = false;
    engine::Ref<engine::Object> topMenu, leftMenu, rightMenu;
    engine::Ref<UILobbyPanel> mainPanel, curPanel;
    engine::Ref<UILobbyInfoMsg> infoMsg;

    // Panels fill the screen.
    engine::Ref<UILobbyGachar> gacharPanel;
    engine::Ref<UILobbyQuickMatch> quickMatchPanel;
    engine::Ref<UILobbyCampaignMap> campaignPanel;
    engine::Ref<UILobbyExpedition> expenditionPanel;
    engine::Ref<UILobbyChamp> champListPanel;
    engine::Ref<UILobbyChampPopup> champPanel;
    engine::Ref<UILobbyTipPanel> tipPanel;
    engine::Ref<UILobbyArena> arenaPanel;
    engine::Ref<UILobbyWorkshop> workshopPanel;
    engine::Ref<UILobbyChallengeMode> challengePanel;

    // Popups open over them.
    engine::Ref<UILobbyChampState> champStatePopup;
    engine::Ref<UILobbyItemPopup> itemPopup;
    engine::Ref<UILobbyItemListPopup> itemListPopup;
    engine::Ref<UILobbyItemMagicPopup> itemMagicPopup;
    engine::Ref<UILobbyInven> invenPopup;
    engine::Ref<UILobbyShopPopup> shopPopup;
    engine::Ref<UILobbyVIPPopup> vipPopup;
    engine::Ref<UILobbyMonthlyEvent> monthlyPopup;
    engine::Ref<UILobbyDailyQuestPopup> dailyQuestPopup;
    engine::Ref<UILobbyAchievePopup> achievePopup;
    engine::Ref<UILobbyPostPopup> postPopup;
    engine::Ref<UILobbyGetChampEffectPopup> getChampEffectPopup;
    engine::Ref<UILobbySettingPopup> settingPopup;
    engine::Ref<UILobbyCouponPopup> couponPopup;
    engine::Ref<UILobbyEventPopup> eventPopup;
    engine::Ref<UILobbyShopChampPopup> shopChampPopup;
    engine::Ref<UILobbySevenDaysPopup> sevenDaysPopup;
    engine::Ref<UILobbyChattingPopup> chattingPopup;
    engine::Ref<UILobbyUserInfoPopup> userInfoPopup;
    engine::Ref<UILobbyUserIconPopup> userIconPopup;
    engine::Ref<UILobbyRankingPopup> rankingPopup;
    engine::Ref<UILobbyCommonRewardPopup> commonRewardtPopup;
    engine::Ref<UILobbyLuckyPopup> luckyPopup;

private:
    template <class Screen>
    static Screen* Of(engine::Ref<Screen> LobbyManager::*screen) {
        const LobbyManager* lobby = Singleton();
        return lobby ? (lobby->*screen).Get() : nullptr;
    }

    static inline engine::Single<engine::Ref<LobbyManager>> current;
};
