/*
 * Sets up a match without title or lobby and drives it by feeding frames to the app by hand. Open
 * fills the account and the game's settings and asks for a scene; BeginWith then runs frames until
 * the own hero exists and seeds the random numbers; after that Hurry, Advance or PlayUntil push
 * the match forward. The static functions hold no state here but work on the current app, scene
 * and world, so the order of these calls matters.
 */
#include "match/TrialMatch.h"

#include <algorithm>

#include "account/ArenaInfo.h"
#include "account/MyInfo.h"
#include "ai/ZKComponent_AI.h"
#include "ai/ZKHeroAI.h"
#include "data/GameInfo.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "match/ZKGameManager.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "match/ZKStageInitializer.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"

// Bounds two waits: the frames until the own hero appears in BeginWith, and the frames in a row
// without progress in PlayUntil.
static constexpr int patience = 5000;  // frames in which the match doesn't go on: there is none to play

void TrialMatch::PrepareAccount() const {
    ResourceInfoManager* tables = ResourceInfoManager::Singleton();
    tables->Initialize();
    tables->StartLoadResourceInfo();
    MyInfo* account = MyInfo::Singleton();
    account->Initialize();
    // Opponents of beginners take no upgrades: from this level on both sides play alike.
    constexpr int level = 10, grade = 2;
    account->user->level = level;
    account->user->nickname = ZKLocalization::getString("own_name");
    for (int id = 1; id <= ZKGlobalData::Singleton()->maxChamp; ++id) {
        auto champion = std::make_shared<ChampInfo>(static_cast<uint32_t>(id));
        champion->grade = grade;
        champion->level = level;
        account->setChamp(std::move(champion));
    }
    account->arena = std::make_shared<ArenaInfo>();
    account->arena->opponents[0].name = "Rival";
    // Splits the six into two formations of three that use places 0, 2 and 4. For i = 4 the place
    // is 4 % 3 * 2 = 2, in the opponent's formation.
    for (size_t i = 0; i < champions.size(); ++i)
        (i < 3 ? account->arena->formation[1] : account->arena->opponents[0].formation)[i % 3 * 2] =
            static_cast<int>(champions[i]);
}

void TrialMatch::Open() const {
    PrepareAccount();
    // A campaign needs only the account and its scene here, as ChooseStage sets the stage later.
    // The settings below are for a match on lanes.
    if (area > 0) return engine::LoadScene("Campaign");
    GameInfo& game = *GameInfo::Singleton();
    game.mode = GameInfo::Mode::NormalMatch;
    game.team = team;
    game.map = map;
    game.match = GameInfo::Three;
    game.mission =
        ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Mission,
                                         ZKUniqueCodeDefine::MiddleCode_Mission_Skirmish, static_cast<uint16_t>(map));
    std::copy_n(champions.begin(), 3, game.champs.begin());
    std::copy_n(champions.begin() + 3, 3, game.enemy.begin());
    MyInfo::Singleton()->user->hero = champions[0];
    game.names[0] = MyInfo::Singleton()->user->nickname;
    // Place 0 already holds the nickname. An id of 0 means an empty place, which gets an empty
    // name instead of a lookup.
    for (size_t i = 1; i < champions.size(); ++i)
        game.names[i] = champions[i] != 0 ? ZKHeroDataDefine::HeroName(champions[i]) : "";
    engine::LoadScene("Loading");
}

void TrialMatch::ChooseStage() const {
    ZKStageInitializer* initializer = ZKStageInitializer::Singleton();
    if (area <= 0 || !initializer) return;
    // Area and stage count from 1 here and from 0 there: area 2, stage 1 becomes Dungeon 1, Stage
    // 0.
    initializer->Dungeon = area - 1;
    initializer->Stage = stage - 1;
    initializer->Champ1 = static_cast<int>(champions[0]);
    initializer->Champ2 = static_cast<int>(champions[1]);
    initializer->Champ3 = static_cast<int>(champions[2]);
}

void TrialMatch::LeaveToComputer() {
    const ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton();
    ZKUnitEntity* hero = scene ? scene->myCharacter : nullptr;
    // Leaves early without a scene, before the hero exists, or when there is no player's control
    // to take away, so Advance can call this after each frame.
    if (!hero || !hero->AI()->PlayerControlAI()) return;
    // The type is switched first because the next line relies on the hero AI being there.
    hero->AI()->SetAIType(ZKComponent_AI::AIType::Hero, true);
    hero->AI()->HeroAI()->UseUpAllSkillPoint();
    hero->typeCode |= ZKGameDataDefine::ENTITYTYPE_NONPLAYER_CHARACTER;  // he chooses a lane again after each death
    ZKGameMissionBase::ChooseLane(*hero);
}

bool TrialMatch::BeginWith(int number) {
    constexpr float frame = 0.001f;  // too short for a step: in the first one champions take their lanes
    engine::App* app = engine::App::Current();
    for (int frames = 0; !ZKScene_GamePlay::OwnHero(); ++frames) {
        if (app->Quitting() || frames == patience) return false;
        app->Frame(frame);
    }
    LeaveToComputer();
    // The seed comes before the loop so that lanes are chosen anew from it. The other way round,
    // they would still depend on the random numbers used while loading.
    ZKGameManager::Singleton()->InitializeRandomNumber(number);
    for (const GameTerms::Team side : {GameTerms::Blue, GameTerms::Red})
        for (const ZKUnitEntity* hero : ZKGameWorld::Singleton()->GetTeamInfoByForce(side)->contHero)
            ZKGameMissionBase::ChooseLane(*hero);
    return true;
}

static void PlayFrame() {
    engine::App::Current()->Frame(0.25f);  // the longest that clocks count
}
static void PlayExtraTurns() {
    constexpr int extraTurns = 9;
    ZKFixedUpdator* updator = ZKFixedUpdator::Singleton();
    for (int turn = 0; updator && turn < extraTurns; ++turn) {
        updator->FinishTurn();
        updator->RenderUpdate();
    }
}

void TrialMatch::Hurry() {
    PlayFrame();
    PlayExtraTurns();
}

void TrialMatch::Advance() {
    PlayFrame();
    // Stands between the frame and the extra turns, so that a hero who appeared in this frame is
    // already led by the computer during those turns.
    LeaveToComputer();
    PlayExtraTurns();
}

bool TrialMatch::PlayUntil(float time) {
    const engine::App* app = engine::App::Current();
    int idle = 0;
    while (!app->Quitting() && ZKFixedUpdator::currentTime() <= time && idle < patience) {
        const float before = ZKFixedUpdator::currentTime();
        Advance();
        // Any progress sets the count back to 0, so only an unbroken standstill of 5000 frames
        // ends the loop, not several short ones added up.
        idle = ZKFixedUpdator::currentTime() == before ? idle + 1 : 0;
    }
    // Reaching the time or running out of patience gives false; it takes an app that is quitting
    // with exit code 0 to give true.
    return app->Quitting() && app->ExitCode() == 0;
}
