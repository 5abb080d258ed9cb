#pragma once

#include "data/GameTerms.h"
#include "engine/scene/Object.h"

/// Fills in the current game where a match scene is opened by itself, without title and lobby. What the game knows
/// already stays.
class ZKStageInitializer : public engine::Component {
public:
    static ZKStageInitializer* Singleton() { return *singleton; }  // null in scenes without one

    void Loaded() override { *singleton = this; }
    void Initialize();
    static void Leave(const std::string& next = {});  // to the scene after the match; without a lobby the program ends

    GameTerms::Mode gameMode = GameTerms::Mode::NormalMatch;
    int Dungeon = 0, Stage = 0, Level = 0;  // of a campaign or challenge
    int Champ1 = 0, Champ2 = 1, Champ3 = 2;
    int missionCode_High = 0, missionCode_Middle = 0, missionCode_Low = 0;  // of the other modes
    GameTerms::Team myForce = GameTerms::Neutral;
    int myCharacterForm = 0, enemyCharacterForm = 1;  // champions

private:
    static inline engine::Single<engine::Ref<ZKStageInitializer>> singleton;
};

void RegisterZKStageInitializer();
