/*
 * Gathers the registrations of the dungeon, boss, developer and gameplay parts of a match in one
 * call. Most of them bring a function of their own; the three boss scenes and the cheat are
 * described here directly.
 */
#include "match/RegisterMatch.h"

#include "engine/scene/Values.h"
#include "match/Dungeon.h"
#include "match/DungeonData.h"
#include "match/Loading.h"
#include "match/ZKScene_GamePlay.h"
#include "match/ZKStageInitializer.h"
#include "match/bosses/AbaddonScene.h"
#include "match/bosses/GargoyleScene.h"
#include "match/bosses/KhazhadScene.h"
#include "match/developer/AnimationTest.h"
#include "match/developer/Cheat.h"
#include "match/developer/Console.h"
#include "match/developer/EffectTestScene.h"

void RegisterMatch() {
    RegisterDungeonData();
    RegisterDungeon();
    // The string is passed apart from the type, so renaming the class doesn't change it.
    engine::Describe<AbaddonScene>("AbaddonScene");
    engine::Describe<GargoyleScene>("GargoyleScene");
    engine::Describe<KhazhadScene>("KhazhadScene");
    engine::Describe<Cheat>("Cheat");
    RegisterConsole();
    RegisterEffectTestScene();
    RegisterAnimationTest();
    RegisterZKScene_GamePlay();
    RegisterLoading();
    RegisterZKStageInitializer();
}
