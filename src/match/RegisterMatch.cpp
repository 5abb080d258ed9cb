#include "match/RegisterMatch.h"

#include "data/EnumNames.h"
#include "engine/Values.h"
#include "match/ZKScene_GamePlay.h"
#include "match/ZKStageInitializer.h"

void RegisterMatch() {
    using Scene = ZKScene_GamePlay;
    engine::Describe<Scene>("ZKScene_GamePlay")
        .Field<&Scene::changeMinionFlag>("changeMinionFlag")
        .Field<&Scene::respawnTimeInterval>("respawnTimeInterval");

    using Start = ZKStageInitializer;
    engine::Describe<Start>("ZKStageInitializer")
        .Field<&Start::gameMode>("gameMode")
        .Field<&Start::Dungeon>("Dungeon")
        .Field<&Start::Stage>("Stage")
        .Field<&Start::Level>("Level")
        .Field<&Start::Champ1>("Champ1")
        .Field<&Start::Champ2>("Champ2")
        .Field<&Start::Champ3>("Champ3")
        .Field<&Start::missionCode_High>("missionCode_High")
        .Field<&Start::missionCode_Middle>("missionCode_Middle")
        .Field<&Start::missionCode_Low>("missionCode_Low")
        .Field<&Start::myForce>("myForce")
        .Field<&Start::myCharacterForm>("myCharacterForm")
        .Field<&Start::enemyCharacterForm>("enemyCharacterForm");
}
