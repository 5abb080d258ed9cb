#pragma once

#include <memory>

#include "match/BattleRecord.h"
#include "match/ZKSceneBase.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKIFixedUpdatee.h"
#include "sim/ZKSlaveTurnClient.h"

class ZKGameMissionBase;
class ZKGameWorld;
class ZKInputEvent_GamePlay;
class ZKTerrainMap;
class ZKUIEvent_GamePlay;
class ZKUIEvent_GamePlay_InGameShop;
class ZKUnitEntity;
struct ZKResInfo_Mission;

/// The match scene: sets a match up and drives it, every frame and every step.
class ZKScene_GamePlay : public ZKSceneBase, public ZKIFixedUpdatee {
public:
    static constexpr const char* stringNameOfUpdatee = "ZKScene_GamePlay";

    static ZKScene_GamePlay* Singleton() { return *current; }  // null outside a match scene
    static bool LoadingIsComplete();                           // the first turns have been played
    static ZKUnitEntity* OwnHero() { return *current ? (*current)->myCharacter : nullptr; }
    static ZKUIEvent_GamePlay* Screen() { return *current ? (*current)->uiEvent.get() : nullptr; }

    ZKScene_GamePlay();
    ~ZKScene_GamePlay() override;

    void Loaded() override;
    void FirstFrame() override;
    void Frame() override;
    void DebugGui() override;
    void Destroyed() override;

    ZKGameWorld* GameWorld() const { return gameWorld.get(); }
    ZKFixedUpdator* FixedUpdator() const { return ZKFixedUpdator::Singleton(); }
    ZKSlaveTurnClient* SlaveTurnClient() const { return ZKSlaveTurnClient::Singleton(); }  // null in single play
    ZKGameMissionBase* GetMissionObject() const;

    // Called by the scheduler.
    std::string NameOfUpdatee() const override { return stringNameOfUpdatee; }
    void TurnStarting(ZKFixedUpdator& updator) override;
    void StepStarting(ZKFixedUpdator& updator) override;
    void FixedStep(ZKFixedUpdator& updator) override;
    void LateFixedStep(ZKFixedUpdator& updator) override;
    void UpdateeDestroyed(ZKFixedUpdator&) override { object->Destroy(); }

    // Commands of the battle screen: at once in single play, else when they come back in a turn.
    void UpgradeFeature(ZKUnitEntity* target, int slotNum, int selIndex);
    void ResetFeature(ZKUnitEntity* target, int slotNum);
    void SetPause();  // single play only
    void SetResume();
    void SetAutomatic(bool isOn);  // the computer leads the player's champion; in challenges only

    /// What a match's random numbers begin with. Alone it is the number that the server has given to it, so that nobody
    /// picks his luck; without one each match is another, unless it is to be repeated. Online all players have the
    /// room's number.
    static int32_t FirstNumber(bool isOnline, bool isHeadless);

    void Restart(int yes);  // back to the lobby
    /// A match that cannot start leads back, with a message to the player, or ends the program.
    static void GiveUp(const std::string& reason, const char* text = "noMatch");
    void spawnDataInit();  // lets the scene's own settings decide when minions come

    std::unique_ptr<ZKUIEvent_GamePlay> uiEvent;  // null until the match is set up
    std::shared_ptr<ZKInputEvent_GamePlay> inputEvent;
    std::unique_ptr<ZKUIEvent_GamePlay_InGameShop> uiShopEvent;
    ZKUnitEntity* myCharacter = nullptr;  // the local player's hero
    BattleRecord record;                  // of what he does, in single play
    bool isPlayedAgain = false;           // from a record: nobody's hand is here
    bool changeMinionFlag = false;        // set by the scene's data: waves come in another interval
    float respawnTimeInterval = 0;        // seconds
    int route = 0;                        // lanes that waves have been sent along, in turn

private:
    engine::Task StartingStage();
    engine::Task LoadMap();  // the stage's own scene, beside this one
    bool PreparePrimitiveStuff();
    std::shared_ptr<const ZKResInfo_Mission> FindMission() const;
    std::unique_ptr<ZKTerrainMap> GetTerrainMap(const ZKResInfo_Mission& mission);
    void InitializeEvent();
    void StartPlay();
    void OnNetworkStart();
    void OnSinglePlayStart();
    void SendGameIsReady();
    void SendRestoreGame();

    // What a step needs ends in the opposite order: tasks first, then the world.
    std::unique_ptr<ZKGameWorld> gameWorld;
    std::unique_ptr<ZKFixedUpdator> fixedUpdator;
    std::unique_ptr<ZKSlaveTurnClient> slaveTurnClient;  // online only
    bool isSpawnDataTaken = false;

    static inline engine::Single<engine::Ref<ZKScene_GamePlay>> current;
};

void RegisterZKScene_GamePlay();
