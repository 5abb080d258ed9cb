/*
 * Keeps a champion's score and settles who gets what for a death. Hits and help write the current
 * turn into `attacker`, and at a death this record tells who is credited and who assisted. `Death`
 * of the victim drives the rest: it calls `Kill` on the killer and then `Assist` on the helpers,
 * which count for themselves and their team and pay the reward. Outside lane matches none of these
 * calls has an effect.
 */
#include "sim/ZKComponent_Achievement.h"

#include <algorithm>

#include "data/GameTerms.h"
#include "data/ZKGlobalData.h"
#include "match/Outside.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"

// Time is counted in turns.
static constexpr int Memory = 50;  // how long a hit counts towards a kill, and a kill towards the next of a streak
static constexpr int EarlyGame = 600;
static constexpr int AssistReward = 100;
static constexpr int LongestStreak = 3, LongestUnluckyStreak = 7;
static constexpr int RemarkableStreak = 5;  // kills and assists since the last death: ending it pays and is announced

static bool IsCounting() {
    return GameTerms::Current()->isLaneMatch();
}
static int Now() {
    return ZKFixedUpdator::Singleton()->CurrentTurn();
}
// Adds tenths of the reward in whole numbers: 300 with 5 tenths gives 300 * 15 / 10 = 450.
// Multiplying first keeps the division from losing the tenths.
static int Raised(int reward, int tenths) {
    return reward * (10 + tenths) / 10;
}

bool ZKComponent_Achievement::Initialize() {
    // Forgets hits and help only; the counts and streaks stay as they are.
    attacker = {};
    return true;
}

// Instance IDs index `attacker`, so whatever has an ID outside 0 to 9 must be turned away before
// it is used there.
bool ZKComponent_Achievement::IsTracked(const ZKUnitEntity* unit) const {
    return unit && unit->instanceID >= 0 && unit->instanceID < static_cast<int>(attacker.size());
}

// Null for the own team too. This is what keeps allies, whose help is in the same array, from
// being credited with a death.
ZKUnitEntity* ZKComponent_Achievement::EnemyChampion(int id) const {
    ZKUnitEntity* hero = ZKGameWorld::Singleton()->GetHero(id);
    return hero && hero->forceCode != unitEntity->forceCode ? hero : nullptr;
}

void ZKComponent_Achievement::setAttack(ZKUnitEntity* by) {
    if (!IsCounting() || !IsTracked(by)) return;
    attacker[by->instanceID] = Now();
    const ZKComponent_Achievement* helped = by->Achievement();
    if (!helped) return;
    // Whoever helped the attacker shares in the hit, but with the turn of the help, not of the
    // hit: help in turn 80 counts until the same turn as a hit in turn 80 would. The attacker's
    // record also holds the hits it took from this side, which `EnemyChampion` leaves out.
    for (int id = 0; id < static_cast<int>(attacker.size()); ++id)
        if (EnemyChampion(id)) attacker[id] = std::max(attacker[id], helped->attacker[id]);
}

void ZKComponent_Achievement::setAssist(ZKUnitEntity* assistor) {
    // The help is noted on the one who receives it. It reaches a victim only when that champion
    // attacks, through `setAttack`.
    if (IsCounting() && IsTracked(assistor) && assistor != unitEntity) attacker[assistor->instanceID] = Now();
}

void ZKComponent_Achievement::Kill(ZKUnitEntity* victim) {
    if (!IsCounting() || !victim) return;
    if (victim->IsHero()) return KillChampion(*victim);
    if (victim->IsMinion()) {
        ++KillCountMinion;
    } else if (victim->IsStructure()) {
        ++KillCountStructure;
    } else if (victim->IsNeutral()) {
        ++KillCountMonster;
    }
}

void ZKComponent_Achievement::KillChampion(ZKUnitEntity& victim) {
    ++KillCount;
    const int teamKills = ++unitEntity->TeamInfo()->killCount;
    comboDeath = 0;
    // Runs from 1 to 3 and then starts again. Kills in turns 100, 130, 170 and 200 give 1, 2, 3
    // and 1; a gap of 50 turns or more also gives 1.
    comboKill = Now() < killTime + Memory && comboKill < LongestStreak ? comboKill + 1 : 1;
    killTime = Now();

    int reward = ZKGlobalData::Singleton()->gameData->settings.champRewardGold;
    // The own team's count already includes this kill, so 1 means its first. Kills that `Death`
    // gives to a team without a champion count as well and use up the bonus.
    if (teamKills == 1 && victim.TeamInfo()->killCount == 0) reward += Now() < EarlyGame ? 100 : 200;  // first blood
    const ZKComponent_Achievement& other = *victim.Achievement();
    // Reads the victim's streak, which `Death` must not have cleared yet. A streak of 6 turns 300
    // into 480.
    if (other.Streak() >= RemarkableStreak) reward = Raised(reward, other.Streak());
    if (other.comboDeath >= 2) reward = Raised(reward, other.comboDeath);
    ZKGameWorldEvent::RewardInPlayMoney(&victim, unitEntity, reward);
}

void ZKComponent_Achievement::Assist(ZKUnitEntity* victim) {
    if (!IsCounting()) return;
    ++AssistCount;
    ++unitEntity->TeamInfo()->assistCount;
    ++comboAssist;
    comboDeath = 0;
    ZKGameWorldEvent::RewardInPlayMoney(victim, unitEntity, AssistReward);
}

// Moving `since` up to each find leaves the latest hit after one pass. Null if no enemy champion
// has a turn after `since`.
ZKUnitEntity* ZKComponent_Achievement::LastAttacker(int since) const {
    ZKUnitEntity* last = nullptr;
    for (int id = 0; id < static_cast<int>(attacker.size()); ++id) {
        ZKUnitEntity* enemy = attacker[id] > since ? EnemyChampion(id) : nullptr;
        if (!enemy) continue;
        since = attacker[id];
        last = enemy;
    }
    return last;
}

void ZKComponent_Achievement::Death(ZKUnitEntity* killer) {
    if (!IsCounting()) return;
    // Turns must be greater than this: in turn 120, a hit in turn 71 counts and one in turn 70
    // doesn't. The floor of 0 keeps untouched entries, which are 0, from counting early in the
    // match.
    const int since = std::max(Now() - Memory, 0);
    // If something other than a champion lands the last hit, the kill goes to the enemy champion
    // who hit last. Without one, only the killer's team counts it, and no champion is paid.
    if (!killer || !killer->IsHero()) {
        if (ZKUnitEntity* credited = LastAttacker(since)) {
            killer = credited;
        } else if (killer) {
            ++killer->TeamInfo()->killCount;
        }
    }
    const bool isChampionKill = killer && killer->IsHero();
    // Has to run before the counts and streaks below change, since the reward depends on them.
    if (isChampionKill) killer->Achievement()->Kill(unitEntity);

    ++DeathCount;
    ++unitEntity->TeamInfo()->deathCount;
    comboDeath = std::min(comboDeath + 1, LongestUnluckyStreak);
    for (int id = 0; id < static_cast<int>(attacker.size()); ++id) {
        ZKUnitEntity* helper = attacker[id] > since ? EnemyChampion(id) : nullptr;
        if (helper && helper != killer) helper->Achievement()->Assist(unitEntity);
    }
    if (isChampionKill) Outside::ChampionKilled(killer, unitEntity, Streak() >= RemarkableStreak);
    // Last, because the reward and the announcement both need the streak that ends here.
    comboKill = comboAssist = 0;
}
