/*
 * Calls the registration function of one lobby class after another, so that the engine can find
 * these classes by name when it builds scenes and layouts. The function holds no state and makes
 * no decisions; what is exposed is settled in each class's own registration, beside its code.
 * Those shown here describe a class under a text name and list the fields a layout may fill and
 * the operations it may call. A new lobby class needs its header included above and its call added
 * below.
 */
#include "lobby/RegisterLobby.h"

#include "lobby/LobbyManager.h"
#include "lobby/LobbyTerrace.h"
#include "lobby/MatchRoom.h"
#include "lobby/ResultBoard.h"
#include "lobby/ResultManager.h"
#include "lobby/Title.h"
#include "lobby/UILevelUpPopup.h"
#include "lobby/UILobbyCommonRewardPopup.h"
#include "lobby/UILobbyItemSlot.h"
#include "lobby/UILobbyPanel.h"
#include "lobby/UILobbySystemOpen.h"
#include "lobby/UIRewardCard.h"
#include "lobby/champions/ModelViewControll.h"
#include "lobby/champions/UILobbyChamp.h"
#include "lobby/champions/UILobbyChampPopup.h"
#include "lobby/champions/UILobbyChampSlot.h"
#include "lobby/champions/UILobbyChampState.h"
#include "lobby/champions/UILobbySkillInfo.h"
#include "lobby/days/UILobbyAchievePopup.h"
#include "lobby/days/UILobbyAchieveSlot.h"
#include "lobby/days/UILobbyDailyQuestPopup.h"
#include "lobby/days/UILobbyEventPopup.h"
#include "lobby/days/UILobbyEventSlot.h"
#include "lobby/days/UILobbyExpedition.h"
#include "lobby/days/UILobbyLuckyPopup.h"
#include "lobby/days/UILobbyMonthlyEvent.h"
#include "lobby/days/UILobbyMonthlySlot.h"
#include "lobby/days/UILobbyQuestSlot.h"
#include "lobby/days/UILobbySevenDaysPopup.h"
#include "lobby/items/UILobbyInven.h"
#include "lobby/items/UILobbyItemInfoSlot.h"
#include "lobby/items/UILobbyItemListPopup.h"
#include "lobby/items/UILobbyItemMagicPopup.h"
#include "lobby/items/UILobbyItemPopup.h"
#include "lobby/items/UILobbyWorkshop.h"
#include "lobby/modes/UILobbyArena.h"
#include "lobby/modes/UILobbyCampaignMap.h"
#include "lobby/modes/UILobbyChallengeMode.h"
#include "lobby/modes/UILobbyGameMode.h"
#include "lobby/modes/UILobbyQuickMatch.h"
#include "lobby/modes/UILobbyStage.h"
#include "lobby/modes/UILobbyTipPanel.h"
#include "lobby/shop/UILobbyGachar.h"
#include "lobby/shop/UILobbyGetChampEffectPopup.h"
#include "lobby/shop/UILobbyLimitEventPopup.h"
#include "lobby/shop/UILobbyProductSlot.h"
#include "lobby/shop/UILobbyShopChampPopup.h"
#include "lobby/shop/UILobbyShopPopup.h"
#include "lobby/shop/UILobbyVIPPopup.h"
#include "lobby/social/UILobbyCallNotice.h"
#include "lobby/social/UILobbyChattingPopup.h"
#include "lobby/social/UILobbyCouponPopup.h"
#include "lobby/social/UILobbyFriendSlot.h"
#include "lobby/social/UILobbyPostPopup.h"
#include "lobby/social/UILobbyPostSlot.h"
#include "lobby/social/UILobbyRankingPopup.h"
#include "lobby/social/UILobbySettingPopup.h"
#include "lobby/social/UILobbyUserIconPopup.h"
#include "lobby/social/UILobbyUserInfoPopup.h"

// This has to run before a scene or layout that uses these classes is loaded. Title, for one, is
// registered here and is itself a scene's component, so the call can't wait until the title screen
// is up.
void RegisterLobby() {
    // One call covers three classes: ResultBoard, then CampaignResult and ArenaResult, which both
    // name it as their base. That order is kept inside the function, so the two derived boards
    // need no calls of their own here.
    RegisterResultBoards();
    RegisterUILobbyPanel();
    RegisterUILobbyItemSlot();
    RegisterUILobbySkillInfo();
    RegisterLobbyTerrace();
    // Exposes the buttons of the title screen and also ResponsePermission and SdkInitComplete,
    // which are reached by name like the buttons.
    RegisterTitle();
    RegisterLockIcon();
    RegisterUILobbyCommonRewardPopup();
    RegisterUILevelUpPopup();
    RegisterUIRewardCard();
    RegisterLobbyManager();
    RegisterMatchRoom();
    // This result screen is separate from the boards registered first: it derives directly from
    // the engine's component and shares no base with them.
    RegisterResultManager();
    RegisterUILobbyQuickMatch();
    RegisterUILobbyGameMode();
    RegisterUILobbyItemInfoSlot();
    RegisterUILobbyItemListPopup();
    RegisterUILobbyItemPopup();
    RegisterUILobbyItemMagicPopup();
    RegisterUILobbyInven();
    RegisterUILobbyWorkshop();
    RegisterUILobbyFriendSlot();
    RegisterUILobbyChamp();
    RegisterUILobbyChampSlot();
    RegisterUILobbyChampPopup();
    RegisterUILobbyChampState();
    RegisterUILobbyArena();
    RegisterUILobbyChallengeMode();
    RegisterUILobbyGetChampEffectPopup();
    RegisterUILobbyProductSlot();
    RegisterUILobbyShopPopup();
    RegisterUILobbyVIPPopup();
    RegisterUILobbyShopChampPopup();
    RegisterUILobbyLimitEventPopup();
    RegisterUILobbyGachar();
    RegisterUILobbyCallNotice();
    RegisterUILobbyChattingPopup();
    RegisterUILobbyCouponPopup();
    RegisterUILobbyPostPopup();
    RegisterUILobbyPostSlot();
    RegisterUILobbyRankingPopup();
    RegisterUILobbySettingPopup();
    RegisterUILobbyUserIconPopup();
    RegisterUILobbyUserInfoPopup();
    RegisterUILobbyCampaignMap();
    RegisterUILobbyStage();
    RegisterUILobbyTipPanel();
    RegisterModelViewControll();
    RegisterUILobbyAchievePopup();
    RegisterUILobbyAchieveSlot();
    RegisterUILobbyMonthlyEvent();
    RegisterUILobbyMonthlySlot();
    RegisterUILobbySevenDaysPopup();
    RegisterUILobbyLuckyPopup();
    RegisterUILobbyExpedition();
    RegisterUILobbyDailyQuestPopup();
    RegisterUILobbyQuestSlot();
    RegisterUILobbyEventPopup();
    RegisterUILobbyEventSlot();
}
