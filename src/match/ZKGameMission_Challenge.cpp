/*
 * Runs a challenge battle in which fallen enemies drop shares of a reward. Initialize sets up a
 * squad of five, listens for unit deaths and takes the reward values from the dungeon manager.
 * OnWave adds a wave's shares to the pool, and OnEvent takes some out for a dead enemy, turning
 * them into rewardValue for the screen. OnMonster remembers the boss, which DrawShares and the
 * bonus depend on. ShowResult reports which heroes survived.
 */
#include "match/ZKGameMission_Challenge.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "match/DungeonManager.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "match/ZKScene_GamePlay.h"
#include "net/Web.h"
#include "sim/ZKGameWorld.h"

using Challenge = ZKGameMission_Challenge;

static constexpr int CoinDungeon = 7, StoneDungeon = 8;
static constexpr size_t BossShare = 3;  // among the rewards
// Both count from 0, so this is the third wave's second monster.
static constexpr int BossWave = 2, BossSlot = 1;

// Five places, one per squad member; for another dungeon the list is empty.
static std::vector<engine::Vector3> Places(int dungeon) {
    if (dungeon == CoinDungeon) return {{-7, 0, -6}, {-6, 0, -2}, {-4, 0, -6}, {-9, 0, -2}, {-5, 0, -8}};
    if (dungeon == StoneDungeon) return {{-2, 0, 5}, {-4, 0, 3}, {0, 0, 7}, {-5, 0, 6}, {-3, 0, 8}};
    return {};
}

bool Challenge::Initialize() {
    const DungeonManager* dungeons = DungeonManager::Singleton();
    initialized = true;
    ChangeStatus(Status::Activated);
    CreateSquad(5, Places(dungeons->Dungeon()));
    finalWave = WaveCount() - 1;
    // From here on OnEvent is told of deaths. It does nothing while the pool is empty, so it can
    // be registered before the first wave.
    ZKEventManager::Singleton()->AddToSpecificEventListener(ZKEventDefine::Global_OnUnitDeath, this);
    rewardValueByLevel = dungeons->RewardValue();
    rewardBonusValueByLevel = dungeons->RewardBonusValue();
    bossReward = dungeons->rewards[BossShare] != 0;
    return initialized;
}

void Challenge::OnWave() {
    const auto& rewards = DungeonManager::Singleton()->rewards;
    // Added to the pool, not assigned, so shares still left from an earlier wave carry over. A
    // wave beyond the list adds none.
    if (static_cast<size_t>(wave) < rewards.size())
        remainRewardCount += static_cast<int>(rewards[static_cast<size_t>(wave)]);
}

void Challenge::OnMonster(int slot, uint32_t, ZKUnitEntity* monster) {
    if (wave != BossWave || slot != BossSlot) return;
    bossUnit = monster;
    PlayBossMusic();
}

// Rewards ------------------------------------------------------------------------------------------------------------

/// Not from the simulation's numbers: this mode is played alone, and the shares change nothing in it.
static int Draw(int low, int high) {
    return engine::Random::Range(low, high + 1);
}

/// The last enemy brings everything that is left, and one share waits for the boss.
int Challenge::DrawShares(const ZKUnitEntity& victim) const {
    const auto& enemies = ZKGameWorld::Singleton()->GetTeamInfoByForce(GameTerms::Red)->ourUnitList;
    // Relies on the victim no longer counting as alive when its death is reported; otherwise the
    // last enemy would never get here.
    if (std::none_of(enemies.begin(), enemies.end(), [](const auto* unit) { return unit->IsAlive(); }))
        return remainRewardCount;
    const bool isBoss = &victim == bossUnit;
    // The lower bound is 1 so that the boss brings something: OnEvent leaves before the bonus when
    // there are no shares. With 5 left the call is Draw(1, 4).
    if (bossReward && isBoss) return std::min(remainRewardCount, Draw(1, remainRewardCount - 1));
    // With 5 left this is Draw(0, 4), and in the final wave with a boss reward Draw(0, 3).
    return Draw(0, (wave == finalWave && bossReward ? remainRewardCount - 1 : remainRewardCount) - 1);
}

void Challenge::OnEvent(ZKEventObject& event) {
    if (event.eventType != ZKEventDefine::Global_OnUnitDeath || remainRewardCount == 0) return;
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    ZKUnitEntity* victim = world->EntityManager()->GetEntityByID(event.intArg[ZKEventDefine::VICTIM]);
    if (!victim || victim->IsMyTeam()) return;
    const int shares = DrawShares(*victim);
    // Taken out of the pool at once, so the next death draws from what remains.
    remainRewardCount -= shares;
    if (shares == 0) return;
    rewardValue += rewardValueByLevel * shares;
    // The exchange runs only for the boss, and lets the bonus through once. With 50 per share and
    // a bonus of 200, a boss with 3 shares adds 3 * 50 + 200 = 350.
    if (bossReward && victim == bossUnit && !std::exchange(bossRewardGet, true)) rewardValue += rewardBonusValueByLevel;

    if (DungeonManager::Singleton()->Dungeon() == CoinDungeon)
        ZKGameWorldEvent::ChallengeCoinEffect(victim);
    else
        ZKGameWorldEvent::ChallengeStoneEffect(victim);
    if (ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen()) screen->SetRewardValue(rewardValue);
}

// Result -------------------------------------------------------------------------------------------------------------

std::array<int, 5> Challenge::Survivors() const {
    // Starts as zeros, so missing heroes are reported like dead ones.
    std::array<int, 5> alive{};
    const auto& heroes = ZKGameWorld::Singleton()->GetTeamInfoByForce(GameTerms::Blue)->contHero;
    for (size_t i = 0; i < std::min(heroes.size(), alive.size()); ++i)
        alive[i] = heroes[i]->IsAlive() ? 1 : 0;
    return alive;
}

engine::Task Challenge::ShowResult() {
    // The array is captured by value because this method returns its task at once, and the
    // survivors are those of this moment.
    return ReportSquad([alive = Survivors()] { return Web().ChallengeModeFinish(alive); });
}
