#include <gtest/gtest.h>

#include <cstdlib>

#include "match/SquadBattle.h"

namespace {

constexpr int Areas = 6, StagesOfArea = 15;

/// A squad without equipment, played by the computer, whose level and grade rise with the campaign. `share` of them is
/// what it has reached. Answers the stars.
int Play(int area, int stage, int difficulty, float share) {
    SquadBattle battle(GameTerms::Mode::Campaign);
    battle.TakeSquad({2, 5, 8}, share * static_cast<float>(area * StagesOfArea + stage) / (Areas * StagesOfArea));
    battle.Choose(area, stage, difficulty);
    battle.Play();
    return DungeonManager::Singleton()->Result();
}

}  // namespace

TEST(CampaignBalance, BossesFallToASquadOfTheirLevel) {
    for (int area = 0; area < Areas; ++area)
        EXPECT_GT(Play(area, StagesOfArea - 1, 0, 1), 0) << "area " << area + 1;
}

/// For tuning monsters: SHARES="1;0.6" prints the stars of every stage, a row for each area and difficulty.
TEST(CampaignBalance, ShowsTheStarsOfEveryStage) {
    const char* shares = std::getenv("SHARES");
    for (const char* at = shares; at && *at; ++at) {
        char* end = nullptr;
        const float share = std::strtof(at, &end);
        for (int row = 0; row < Areas * 3; ++row) {
            std::printf("STARS %.2g, difficulty %d, area %d:", static_cast<double>(share), row / Areas,
                        row % Areas + 1);
            for (int stage = 0; stage < StagesOfArea; ++stage)
                std::printf(" %d", Play(row % Areas, stage, row / Areas, share));
            std::printf("\n");
        }
        if (!*end) break;
        at = end;
    }
}
