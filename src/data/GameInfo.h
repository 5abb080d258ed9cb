#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>

#include "data/GameTerms.h"

class ChampInfo;
namespace engine {
class Json;
}

/// The game that is being set up, played or shown as a result. Outlives scenes.
class GameInfo : public GameTerms {
public:
    /// How the last game went. Rows 0 to 2 of the arrays are Blue, 3 to 5 Red.
    struct Result {
        static constexpr int Win = 1, Draw = 0, Lose = -1;

        void Clear();  // flags, rewards and the outcome; counts and rows stay

        int victory = -2;  // -2 while no result is set
        int gameTime = 0;  // whole seconds
        int killCount = 0, deathCount = 0, assistCount = 0;
        int mkillCount = 0;  // minions and neutral monsters
        int goldCount = 0;
        std::string resultType;
        int killCountUpo = 0;  // super minions
        bool isGameover = false, isLevelup = false, isExpEvent = false, isGoldEvent = false;
        int rewardExp = 0, rewardGold = 0, rewardItem = 0;
        int boostExp = 0, boostGold = 0;
        int bonusGold = 0, bonusRuby = 0;
        int currentLevel = 0, currentExp = 0, currentNExp = 0;  // of the account, when the result was taken
        std::string blueTeamScore = "//", redTeamScore = "//";
        int userCount = 0;    // rows filled
        int myChampSlot = 0;  // row of the player's own hero
        std::array<uint32_t, 6> champId{};
        std::array<int, 6> skin{};
        std::array<int, 6> userIcon{};
        std::array<std::string, 6> userName;
        std::array<int, 6> champLevel{};
        std::array<std::string, 6> userScore;  // "kills / deaths / assists"
    };

    static GameInfo* Singleton();

    int OpenTip() const { return openTip; }
    void SetOpenTip(int tip) { openTip = tip; }

    void Reset();           // prepares for the next game
    Result& BeginResult();  // empty but for how far the account has come before
    std::shared_ptr<ChampInfo> GetChamp(int team, int slot) const;
    void SetOthers(const engine::Json& others);                // names for the computer's players; none changes nothing
    bool nameCheck(const std::string& name, int count) const;  // differs from the first `count` names

    int campainCompleteCount = 0;  // stages finished since the shop last opened
    bool isCustom = false;
    int floor = 0;
    std::array<uint32_t, 5> champs{0, 0, 0, 1, 2};  // champion ids of the player's side, the own one first; 0: empty
    std::array<uint32_t, 5> enemy{};
    std::array<std::string, 6> names;  // 0 the player, 1 and 2 the team-mates, 3 to 5 the opponents
    std::array<int, 6> skins{};
    std::array<int, 6> icons{1, 1, 1, 1, 1, 1};
    Result result;
    int openTip = 0;  // what the lobby opens after a result: 1 gacha, 2 champions
    std::string notice;
};
