#include <gtest/gtest.h>

#include <cstdlib>

#include "RegisterRooms.h"
#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "ai/ZKComponent_AI.h"
#include "data/GameInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "engine/App.h"
#include "engine/Scene.h"
#include "match/DungeonManager.h"
#include "match/TrialMatch.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"

namespace {

constexpr int Areas = 6, StagesOfArea = 15;

/// A squad without equipment, played by the computer, whose level and grade rise with the campaign. `share` of them is
/// what it has reached. Answers the stars.
int Play(int area, int stage, int difficulty, float share) {
    engine::App app{{.headless = true}};
    RegisterRooms();
    TrialMatch{}.PrepareAccount();
    ZKHeroDataDefine::Init();
    ZKGlobalData::Singleton()->isStartedFromIntro = true;
    GameInfo& game = *GameInfo::Singleton();
    game.mode = GameInfo::Mode::Campaign;
    game.team = GameInfo::Blue;
    game.champs = {2, 5, 8};
    const float way = share * static_cast<float>(area * StagesOfArea + stage) / (Areas * StagesOfArea);
    for (size_t i = 0; i < 3; ++i) {
        ChampInfo& champion = *MyInfo::Singleton()->getChamp(game.champs[i]);
        champion.level = 1 + static_cast<int>(way * 59);
        champion.grade = 1 + static_cast<int>(way * 4);
        champion.SetOriginalStatus();
    }
    MyInfo::Singleton()->user->hero = game.champs[0];
    DungeonManager& dungeons = *DungeonManager::Singleton();
    dungeons.SetDungeon(area);
    dungeons.SetStage(stage);
    dungeons.SetLevel(difficulty);
    engine::LoadScene("Campaign");

    bool isLeftToComputer = false;
    constexpr int longest = 2000;  // frames of a turn each, more than four waves last
    for (int frame = 0; frame < longest && dungeons.Result() < 0; ++frame) {
        app.Frame(ZKFixedUpdator::TICKTIME_PER_TURN);
        const ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton();
        if (isLeftToComputer || !scene || !scene->myCharacter) continue;
        scene->myCharacter->AI()->SetAIType(ZKComponent_AI::AIType::Hero, true);
        isLeftToComputer = true;
    }
    return dungeons.Result();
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
