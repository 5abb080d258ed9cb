/*
 * Sets up an offline-style match from the local account and the game's champion lists, with no use
 * of a room. The player's hero is created first, then companions and opponents are built as
 * UserInfo records and handed to the shared lane code. The result counts once the game is marked
 * as over.
 */
#include "match/ZKGameMission_Skirmish.h"

#include "account/ChampSkinManager.h"
#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/ZKGlobalData.h"
#include "hud/battle/ZKUILabel_PlayMessage.h"
#include "hud/input/ZKCameraManager.h"
#include "map/ZKTerrainMap.h"
#include "sim/ZKGameWorld.h"
#include "tutorial/TutorialManager.h"

/// The computer's champions of one side. `names`, `skins` and `icons` of the game hold three entries a side, the
/// player's own first.
static std::vector<std::shared_ptr<UserInfo>> Champions(bool areOpponents) {
    const GameInfo* game = GameInfo::Singleton();
    std::vector<std::shared_ptr<UserInfo>> users;
    // The own side starts at 1, because entry 0 is the player, whom CreateOwnHero makes.
    for (size_t i = areOpponents ? 0 : 1; i < 3; ++i) {
        // Opponents use entries 3 to 5 of the shared lists, but 0 to 2 of `enemy`: for i = 1 that
        // is names[4] and enemy[1].
        const size_t entry = areOpponents ? i + 3 : i;
        auto user = std::make_shared<UserInfo>(0, game->names[entry]);
        user->hero = areOpponents ? game->enemy[i] : game->champs[i];
        user->skin = game->skins[entry];
        user->icon = game->icons[entry];
        users.push_back(std::move(user));
    }
    return users;
}

bool ZKGameMission_Skirmish::Initialize() {
    ChangeStatus(Status::Activated);
    initialized = true;
    const GameInfo::Team own = GameInfo::Singleton()->team, other = ZKGlobalData::GetMyEnemyForce();
    // Comes before the companions, who are placed by the number of heroes already in the team and
    // so leave place 0 to the player.
    CreateOwnHero(own);
    CreateBase(own);
    CreateComputerHeroes(Champions(false), own);
    CreateComputerHeroes(Champions(true), other);
    CreateBase(other);
    CreateSurroundings();
    TutorialManager::StartAt(TutorialManager::Battle);
    return initialized;
}

void ZKGameMission_Skirmish::CreateOwnHero(GameInfo::Team force) {
    const std::shared_ptr<UserInfo>& user = MyInfo::Singleton()->user;
    // Written to the account's own record before the hero is generated from it.
    user->skin = ChampSkinManager::Singleton()->GetSelectedSkin(user->hero);
    ZKUnitEntity* hero = ZKGameWorld::Singleton()->GenerateUserHero(user, force);
    const ZKTerrainMap::Base* base = ZKTerrainMap::CurrentBase(force);
    if (!hero || !base) return;
    Join(*hero, base->posHero[0]);
    TakeAsOwn(*hero);
    ZKCameraManager::SetCameraToPosition(base->posHero[0]);
}

void ZKGameMission_Skirmish::EnterAccepted() {
    ZKGameMission_Lanes::EnterAccepted();
    ZKUILabel_PlayMessage::Announce(ZKUILabel_PlayMessage::Type::Start);
}

bool ZKGameMission_Skirmish::IsDecided() const {
    // Until this is true, UpdateAccepted ignores the stored victory value and keeps spawning.
    return GameInfo::Singleton()->result.isGameover;
}
