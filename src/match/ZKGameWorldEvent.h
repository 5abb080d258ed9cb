#pragma once

#include <cstdint>
#include <string>

#include "data/GameTerms.h"
#include "engine/base/Task.h"

class ZKGamePlay_TeamInfo;
class ZKUnitEntity;

/// The rules of a match that no unit or mission owns: deaths and what they pay, levels, upgrades, pings, and the end of
/// the game. Everything but its pictures and sounds runs inside the steps, alike on every client.
class ZKGameWorldEvent {
public:
    enum class ResultMainType { Lose = -1, DontCount, Win };     // for the local player
    enum class ResultSubType { Normal, Disconnect, Surrender };  // how the game ended

    // Deaths. Without a killer nobody is credited.
    static void Die(ZKUnitEntity* victim, ZKUnitEntity* killer);       // now
    static void ForceDie(ZKUnitEntity* victim, ZKUnitEntity* killer);  // in the next step
    static void Vanish(ZKUnitEntity* unit);                            // now, without a body, and nobody has killed it
    static void ForceKill(ZKUnitEntity* victim, ZKUnitEntity* killer) { ForceDie(victim, killer); }
    static ZKUnitEntity* SpawnSuperMinion(GameTerms::Team force, int point);  // null when the base has no such point

    // Rewards.
    static void RewardForKill(ZKUnitEntity* victim, ZKUnitEntity* killer);  // of everyone but champions
    static void RewardExperience(ZKUnitEntity* receiver, int experience);
    static void RewardInPlayMoney(ZKUnitEntity* victim, ZKUnitEntity* receiver, int gold);
    static void CoinRewardEffect(ZKUnitEntity* unit);
    static void CoinRewardlabelAni(float amount);
    static void ChallengeCoinEffect(ZKUnitEntity* unit);
    static void ChallengeStoneEffect(ZKUnitEntity* unit);

    // Levels.
    static void LevelUp(ZKUnitEntity* hero);                      // as far as its experience goes
    static void LevelUp(ZKUnitEntity* unit, int8_t targetLevel);  // whatever it is
    static void DisplayEffectLevelUp(ZKUnitEntity* unit);

    // Commands of players.
    static void UpgradeFeature(ZKUnitEntity* hero, int slot, int index);
    static void ResetFeature(ZKUnitEntity* hero, int slot);
    static void Ping(ZKUnitEntity* sender, ZKUnitEntity* target, int type);

    // For developers.
    static void ConsoleLevelUp();
    static void ConsoleEnemyLevelUp();
    static void ResetMySkill();

    // The end of a game between two teams.
    static engine::Task OnGameCompletedResult(GameTerms::Team winner, ResultSubType kind);

private:
    static engine::Task OnGameCompletedResultTutorial();
    static engine::Task SendResultServer(ResultMainType outcome, ResultSubType kind);
    static engine::Task PresentTerminateMission(ZKGamePlay_TeamInfo* loser);
};
