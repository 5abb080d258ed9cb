#pragma once

#include <functional>

#include "RegisterRooms.h"
#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "ai/ZKComponent_AI.h"
#include "data/EnumNames.h"
#include "data/GameInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKHeroDataDefine.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "match/DungeonManager.h"
#include "match/TrialMatch.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"

/// A campaign, challenge or arena battle in its own scene, without a window. Every champion is on the account.
class SquadBattle {
public:
    using Mode = GameInfo::Mode;
    using Status = ZKGameMissionBase::Status;

    explicit SquadBattle(Mode mode) : app({.headless = true}), mode(mode) {
        RegisterRooms();
        TrialMatch{}.PrepareAccount();
        ZKHeroDataDefine::Init();
        ZKGlobalData::Singleton()->isStartedFromIntro = true;
        GameInfo::Singleton()->mode = mode;
        GameInfo::Singleton()->team = GameInfo::Blue;
    }

    /// `way` is how far its champions have come, 0 to 1: their levels and grades rise with it.
    void TakeSquad(const std::vector<uint32_t>& squad, float way) {
        GameInfo::Singleton()->champs = {};
        std::copy(squad.begin(), squad.end(), GameInfo::Singleton()->champs.begin());
        MyInfo::Singleton()->user->hero = squad[0];
        for (const uint32_t id : squad) {
            ChampInfo& champion = *MyInfo::Singleton()->getChamp(id);
            champion.level = 1 + static_cast<int>(way * 59);
            champion.grade = 1 + static_cast<int>(way * 4);
            champion.SetOriginalStatus();
        }
    }
    static void Choose(int dungeon, int stage, int difficulty = 0) {
        DungeonManager& dungeons = *DungeonManager::Singleton();
        dungeons.SetDungeon(dungeon);
        dungeons.SetStage(stage);
        dungeons.SetLevel(difficulty);
    }

    void Open() {
        engine::LoadScene(mode == Mode::Arena ? "Arena" : mode == Mode::Challenge ? "Challenge" : "Campaign");
        Enter();
    }
    /// Until the match runs.
    static void Enter() {
        for (int frame = 0; frame < 1000 && !Mission(); ++frame)
            engine::App::Current()->Frame(0.01f);
    }
    static ZKGameMissionBase* Mission() {
        const ZKGameWorld* world = ZKGameWorld::Singleton();
        return world ? world->Mission() : nullptr;
    }

    /// With the player's own hero left to the computer; answers how it ended, `Accepted` when it did not.
    Status Play() {
        Open();
        ZKUnitEntity* own = ZKScene_GamePlay::Singleton()->myCharacter;
        if (own) own->AI()->SetAIType(ZKComponent_AI::AIType::Hero, true);
        return PlayOn([] {});
    }
    /// The same once it is open, with whoever leads the own hero; `eachTurn` may watch.
    static Status PlayOn(const std::function<void()>& eachTurn) {
        engine::App& app = *engine::App::Current();
        constexpr int longest = 2000;  // frames of a turn each: more than four waves last
        for (int frame = 0; frame < longest && Mission()->CurrentStatus() < Status::Succeeded; ++frame) {
            app.Frame(ZKFixedUpdator::TICKTIME_PER_TURN);
            eachTurn();
        }
        app.Frame(ZKFixedUpdator::TICKTIME_PER_TURN);  // the result is noted once the new state is entered
        return Mission()->CurrentStatus();
    }

    engine::App app;

private:
    Mode mode;
};
