/*
 * Writes the values set on the component into the current game when Initialize runs, and decides
 * in Leave what follows a match. The mode, and in stages the dungeon and the champions, are
 * overwritten each time; mission, team, the player's hero and the enemy's hero are filled in only
 * while they still hold 0 or Neutral. The mode is written first, before the game is asked whether
 * it is a stage.
 */
#include "match/ZKStageInitializer.h"

#include "account/MyInfo.h"
#include "data/EnumNames.h"
#include "data/GameInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Log.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "match/DungeonManager.h"

using engine::Log;

void ZKStageInitializer::Leave(const std::string& next) {
    const bool waits = next.empty() && !engine::App::Current()->Headless();  // a button leads on
    if (waits) return;
    // A game that did not come through the intro quits here even when a next scene was named.
    // Headless, started from the intro and with no name, nothing happens.
    if (!ZKGlobalData::Singleton()->isStartedFromIntro) return engine::App::Current()->Quit();
    if (!next.empty()) engine::LoadScene(next);
}

void ZKStageInitializer::Initialize() {
    Log::Debug("Setting Stage Initializer");
    GameInfo& game = *GameInfo::Singleton();
    game.mode = gameMode;
    if (gameMode == GameInfo::Mode::Campaign || gameMode == GameInfo::Mode::Arena) game.team = GameInfo::Blue;
    if (game.isStage()) {
        DungeonManager* dungeons = DungeonManager::Singleton();
        dungeons->SetDungeon(Dungeon);
        dungeons->SetStage(Stage);
        dungeons->SetLevel(Level);
        // Fills champs[0] to champs[2] in this order; the defaults give 0, 1 and 2.
        for (size_t i = 0; const int champion : {Champ1, Champ2, Champ3})
            game.champs[i++] = static_cast<uint32_t>(champion);
    }
    // Depends on the order of the enumerators: modes with a value above Arena need a mission and a
    // team.
    if (gameMode > GameInfo::Mode::Arena) {
        if (game.mission == 0) {
            // The casts cut each part to its width: a middle part of 300 would arrive as 300 - 256
            // = 44.
            game.mission = ZKUniqueCodeInfo::MakeUniqueCode(static_cast<int8_t>(missionCode_High),
                                                            static_cast<uint8_t>(missionCode_Middle),
                                                            static_cast<uint16_t>(missionCode_Low));
            if (Log::DebugLines()) Log::Warning("The mission is {0}", game.mission);
        }
        if (game.team == GameInfo::Neutral) {
            game.team = myForce;
            if (Log::DebugLines()) Log::Warning("The player's team is {0}", static_cast<int>(game.team));
        }
    }
    // A reference, so the assignment below changes the user's own record.
    uint32_t& own = MyInfo::Singleton()->user->hero;
    if (own == 0) {
        own = static_cast<uint32_t>(myCharacterForm);
        if (Log::DebugLines()) Log::Warning("The player's hero is {0}", own);
    }
    if (gameMode == GameInfo::Mode::NormalMatch && game.enemy[0] == 0) {
        game.enemy[0] = static_cast<uint32_t>(enemyCharacterForm);
        if (Log::DebugLines()) Log::Warning("The enemy's hero is {0}", game.enemy[0]);
    }
    ZKHeroDataDefine::Init();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKStageInitializer() {
    engine::Describe<ZKStageInitializer>("ZKStageInitializer")
        .Fields<&ZKStageInitializer::gameMode, &ZKStageInitializer::Dungeon, &ZKStageInitializer::Stage,
                &ZKStageInitializer::Level, &ZKStageInitializer::Champ1, &ZKStageInitializer::Champ2,
                &ZKStageInitializer::Champ3, &ZKStageInitializer::missionCode_High,
                &ZKStageInitializer::missionCode_Middle, &ZKStageInitializer::missionCode_Low,
                &ZKStageInitializer::myForce, &ZKStageInitializer::myCharacterForm,
                &ZKStageInitializer::enemyCharacterForm>();
}
