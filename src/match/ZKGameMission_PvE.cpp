/*
 * Sets up a match in which the room's players hold Blue and three champions from the game's enemy
 * list hold Red.
 */
#include "match/ZKGameMission_PvE.h"

#include "data/GameInfo.h"
#include "data/UserInfo.h"
#include "data/ZKHeroDataDefine.h"
#include "engine/base/Log.h"

static constexpr int TeamSize = 3;

bool ZKGameMission_PvE::Initialize() {
    ChangeStatus(Status::Activated);
    initialized = true;
    engine::Log::Debug("PvE_Mission_Initialize");
    CreateUserHero(GameInfo::Blue);
    CreateBase(GameInfo::Blue);

    std::vector<std::shared_ptr<UserInfo>> opponents;
    for (int i = 0; i < TeamSize; ++i) {
        // A 0 here also shuts out the entries after it, since CreateComputerHeroes stops at the
        // first opponent without a champion.
        const uint32_t champion = GameInfo::Singleton()->enemy[static_cast<size_t>(i)];
        opponents.push_back(std::make_shared<UserInfo>(0, ZKHeroDataDefine::HeroName(champion)));
        opponents.back()->hero = champion;
        opponents.back()->state = UserInfo::GamePlay;  // or he would look as if he had left
    }
    CreateComputerHeroes(opponents, GameInfo::Red);
    CreateBase(GameInfo::Red);
    CreateSurroundings();
    return initialized;
}
