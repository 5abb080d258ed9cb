#pragma once

#include <functional>

struct StageData;

/// What a player may do in the campaign. The map that offers it asks here, and so does the server. Stages count from 0
/// over all areas.
class CampaignRules {
public:
    enum Level : int { Normal, Elite };
    static constexpr int SweepsAtOnce = 10;
    static constexpr int LevelOfGoblin = 17, StagesBetweenGoblins = 10;

    /// Stars that he has won on a stage, 0 to 3, at a level of difficulty.
    using Stars = std::function<int(int stage, int level)>;

    static int NextStage(int level, const Stars& stars);  // behind the last one when all are done
    /// Bosses can be fought again; the elite campaign has nobody else.
    static bool MayEnter(int stage, int level, const Stars& stars);
    static int Energy(const StageData& stage, int level);

    // The spoils of a boss without a fight.
    enum class Sweep { Allowed, NoChances, NeedsStars, NeedsVip };
    static Sweep CheckSweep(const StageData& stage, int level, int stars, int chances, int times, int vip);
    static bool IsMastered(const StageData& stage, int stars);
    static int VipForMany(int level);  // sweeps at once

    // Challenges, by difficulty from 0, and with so many tries left today.
    enum class Challenge { Allowed, LevelTooLow, NoTries };
    static Challenge CheckChallenge(int difficulty, int playerLevel, int tries);

    /// The goblin visits players who play a lot, with his shop.
    static bool IsGoblinDue(int playerLevel, int stages) {
        return playerLevel >= LevelOfGoblin && stages >= StagesBetweenGoblins;
    }
};
