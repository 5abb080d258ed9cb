#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "data/GameTerms.h"
#include "engine/base/Math.h"
#include "engine/base/Task.h"
#include "sim/ZKEventObject.h"

class ChampInfo;
class ZKEventUpdator_SpawnMinion;
class ZKUnitEntity;
struct UserInfo;
struct ZKResInfo_Mission;

/// The rules of one match: builds its side of the battlefield, goes from state to state a step at a time, and follows
/// or decides the outcome. Every game mode has its own.
class ZKGameMissionBase : public ZKIEventListener {
public:
    class EntkingSpawn;
    using Information = std::shared_ptr<const ZKResInfo_Mission>;

    enum class Status : int {
        Invalid = -1,  // as the next one: no change is due
        Deactivated,
        Activated,
        Accepted,
        Succeeded,
        Failed,
        Draw,
        Completed,
        Impossible,
    };

    /// The rules of the current game's mode; null without a record, and when no mode is set.
    static std::unique_ptr<ZKGameMissionBase> Create(Information missionInfo);

    ZKGameMissionBase();
    ~ZKGameMissionBase() override;

    virtual bool Initialize() { return initialized; }  // builds the battlefield
    void OnEvent(ZKEventObject&) override {}

    // What a mode does in its states.
    virtual void EnterActivated() {}
    virtual void UpdateActivated() {}
    virtual void ExitActivated() {}
    virtual void EnterAccepted() {}
    virtual void UpdateAccepted() {}
    virtual void ExitAccepted() {}
    virtual void EnterCompleted() {}
    virtual void UpdateCompleted() {}
    virtual void ExitCompleted() {}
    virtual void EnterSucceeded() {}
    virtual void UpdateSucceeded() {}
    virtual void ExitSucceeded() {}
    virtual void EnterFailed() {}
    virtual void UpdateFailed() {}
    virtual void ExitFailed() {}
    virtual void EnterDraw() {}
    virtual void UpdateDraw() {}
    virtual void ExitDraw() {}

    virtual void Process();  // one step: an update, or half of a change of state
    virtual void EnterMission();
    virtual void UpdateMission();
    virtual void ExitMission();
    virtual void UpdateMissionTime();

    Status CurrentStatus() const { return currStatus; }
    void ChangeStatus(Status next) { nextStatus = next; }  // the last request before a step wins
    void StartMission();

    // The battlefield. Units that cannot be built are left out.
    void CreateCitadel(GameTerms::Team force, ZKUnitEntity*& citadel);
    void CreateTurret(GameTerms::Team force);
    void CreateNeutralMonster();
    void CreateSupplyItem();
    bool PrecacheMinion(GameTerms::Team force);

    // Every step while accepted: minions, then money.
    bool CheckStartSpawnMinion(GameTerms::Team force) const;
    void ProcessSpawningEntity();
    void CheckGainInPlayMoney();
    void GainInPlayMoneyByForce(GameTerms::Team force, float money);

    static void ChooseLane(const ZKUnitEntity& hero);  // for one that the computer plays
    static void TakeAsOwn(ZKUnitEntity& hero);         // the local player commands it and sees its money
    static void FollowWithCamera(ZKUnitEntity& hero);
    static void MarkStart(GameTerms::Team force);  // light on the places where its champions stand

    /// A champion of a squad, at the strength of its account's record, facing the battlefield's middle. The player's
    /// own one obeys the player, others play by themselves. Null when it cannot be built.
    static ZKUnitEntity* PrepareSquadHero(const std::shared_ptr<UserInfo>& user, GameTerms::Team force,
                                          const ChampInfo& record, bool isOwn, engine::Vector3 position);

    using Report = std::function<std::shared_ptr<engine::Reply<int>>()>;  // sends it
    /// Sends the result of a squad's battle and waits for the answer, the player's input locked. When the server
    /// refuses it the player has read so at the end.
    engine::Task ReportResult(Report send);

    GameTerms::Mode type = GameTerms::Mode::None;
    Information linkedInformation;
    Status currStatus = Status::Invalid, nextStatus = Status::Invalid;
    bool isMissionStarted = false;
    float time_StartMission = 0;         // match clock
    float time_ElapsedStartMission = 0;  // seconds of play
    float time_NextVote = 0;             // tick clock: the team may vote to give up from then on
    float maxLimitTimeForSolve = 0;      // seconds that minions keep coming
    std::vector<ZKEventUpdator_SpawnMinion*> contSpawner_Blue, contSpawner_Red;  // one for each point
    float accumulatedTime_GainInPlayMoney = 0;
    bool initialized = false;
    int Response = 0;                 // the server's to the result, 0: none yet
    int BlueCount = 0, RedCount = 0;  // alive, where enemies come in waves
};
