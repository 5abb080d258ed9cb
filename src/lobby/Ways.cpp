/*
 * Takes the player to the lobby screen that belongs to a Way by calling the LobbyManager method
 * listed for it in Screens. Go() first checks the feature's lock and, for the elite campaign, the
 * player's progress; a refusal shows a short message and returns false.
 */
#include "lobby/Ways.h"

#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "lobby/LobbyManager.h"
#include "lobby/UILobbySystemOpen.h"
#include "match/DungeonManager.h"
#include "ui/UILobbyInfoMsg.h"

using Feature = UILobbySystemOpen::OpenSystem;

// The enumerator's value is the row number, so the rows must keep the order of Way: Workshop is 3
// and finds LeftMenuBlacksmithClick.
static constexpr struct {
    void (LobbyManager::*open)();
    Feature feature = Feature::None;  // that must be open
} Screens[] = {
    {nullptr},
    {&LobbyManager::LeftMenuChampClick},
    {&LobbyManager::LeftMenuItemClick},
    {&LobbyManager::LeftMenuBlacksmithClick, Feature::ItemExtract},
    {&LobbyManager::LeftMenuGacharClick},
    {&LobbyManager::OnClickModeSelectCampaign},
    {&LobbyManager::OnClickModeSelectCampaign},
    {&LobbyManager::OnClickQuickMatch},
    {&LobbyManager::OnClickModeSelectChallenge, Feature::Challenge},
    {&LobbyManager::LeftMenuExpeditionClick, Feature::TreasureHunt},
    {&LobbyManager::OnClickModeSelectArena, Feature::Arena},
    {&LobbyManager::OnClickShopCoin},
};

bool Go(Way way) {
    LobbyManager* lobby = LobbyManager::Singleton();
    const auto& screen = Screens[static_cast<int>(way)];
    // Way::None has a null method, which must not be called.
    if (!lobby || !screen.open) return false;
    if (!UILobbySystemOpen::IsOpen(screen.feature)) {
        const std::string lock = ZKLocalization::getString("SO_LockMessage");
        UILobbyInfoMsg::Popup(engine::Format(lock, OpenLevel(screen.feature)), 0);
        return false;
    }
    if (way == Way::CampaignElite) {
        DungeonManager& dungeons = *DungeonManager::Singleton();
        if (dungeons.MaxStage() < DungeonManager::StagesPerDungeon) {
            UILobbyInfoMsg::Popup("way_noelite", 0);
            return false;
        }
        // Both campaign rows open the same screen, so the level has to be set before the call
        // below.
        dungeons.SetLevel(1);
    }
    (lobby->*screen.open)();
    return true;
}
