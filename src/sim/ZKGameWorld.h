#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "data/GameTerms.h"
#include "data/UserInfo.h"
#include "engine/base/Math.h"
#include "sim/ZKEntityManager.h"
#include "sim/ZKEventManager.h"
#include "sim/ZKUnitEntity.h"
#include "ui/HeldEffect.h"

class BushZone;
class ZKEventUpdatorManager;
class ZKGameMissionBase;
class ZKGamePlay_TeamInfo;
class ZKHealingZone;
class ZKMissileFactory;
class ZKSkillScriptBase;
class ZKTerrainMap;
class ZKTileMapManager;

/// The world of one match: its services, teams and units, stepped by the match scene.
class ZKGameWorld : public ZKIEventListener {
public:
    struct SupplyItem {
        HeldEffect effect;
        engine::Vector3 position;
    };
    using WatchUpdate = std::function<void(float fixedTime)>;
    using User = std::shared_ptr<UserInfo>;

    static ZKGameWorld* Singleton();  // null outside a match
    ZKGameWorld();
    ~ZKGameWorld() override;

    void Initialize(std::unique_ptr<ZKTerrainMap> terrainMap, std::unique_ptr<ZKGameMissionBase> mission);
    void Init_CreateTeam();
    void Destroy();
    void UpdateStep(float fixedTime);
    void LateUpdateStep(float fixedTime);
    void OnEvent(ZKEventObject& event) override;

    ZKEntityManager* EntityManager() const { return entityManager.get(); }
    ZKMissileFactory* MissileFactory() const { return missileFactory.get(); }
    ZKTerrainMap* TerrainMap() const { return terrainMap.get(); }
    ZKTileMapManager* TileMapManager() const { return tileMapManager.get(); }
    ZKEventUpdatorManager* EventUpdatorManager() const { return eventUpdatorManager.get(); }
    ZKEventManager* EventManager() const { return eventManager.get(); }
    ZKGameMissionBase* Mission() const { return mission.get(); }

    ZKGamePlay_TeamInfo* GetTeamInfoByForce(GameTerms::Team force) const;  // null outside the three
    ZKGamePlay_TeamInfo* TeamInfo() const;                                 // the local player's
    ZKGamePlay_TeamInfo* EnemyInfo() const;
    ZKGamePlay_TeamInfo* NeutralTeamInfo() const { return GetTeamInfoByForce(GameTerms::Neutral); }
    /// Units of the two other sides; overwritten by the next call.
    std::array<std::vector<ZKUnitEntity*>, 2>& GetEnemyList(GameTerms::Team force);
    ZKUnitEntity* GetHero(int id) const;
    BushZone* GetBush(int bushNum) const;  // null outside
    void RemoveUnitOnBush(int bushNum, ZKUnitEntity* unit);

    // Units. Null when one cannot be built.
    ZKUnitEntity* CreateChampion(User user, GameTerms::Team force);
    ZKUnitEntity* GenerateUserHero(User user, GameTerms::Team force);
    ZKUnitEntity* GenerateAIHero(User user, GameTerms::Team force);
    ZKUnitEntity* CreateNonPlayerCharacter(uint32_t entityCode, GameTerms::Team force);
    ZKUnitEntity* GenerateNonPlayerCharacter(uint32_t entityCode, GameTerms::Team force);
    ZKUnitEntity* GenerateNonPlayerCharacter(ZKUnitEntity* target);
    void InitializeTypeCode(ZKUnitEntity* unit);

    // The local player's attack, on frame time.
    void ChangeTarget();
    void Attack(ZKUnitEntity* target);  // null: whom he means; the silenced do it afterwards
    void KeepTarget(const ZKUnitEntity& hero);
    /// For a skill; null for nobody, or where he may aim. Whoever is leaving, or holds the pad, doesn't turn back.
    ZKUnitEntity* TakeTarget(const ZKSkillScriptBase& skill, bool mayAim, bool isLeaving = false);
    static int SortByDistance(const ZKUnitEntity* a, const ZKUnitEntity* b);

    bool isGamePlayStarted = false;  // nothing steps before
    int aliveSuperMinionCount = 0;
    bool allowSpawnSuperMinion = false;
    float gameWorldTime = 0;  // seconds of play
    float lastTargetChange = 0;
    std::array<std::unique_ptr<ZKHealingZone>, 2> healingZones;  // Blue, Red
    std::vector<std::unique_ptr<BushZone>> bushZones;
    std::array<std::optional<SupplyItem>, 2> supplyItems;  // none: not there now
    ZKUnitEntity* Target = nullptr;                        // the local player's
    ZKUnitEntity* TargetNext = nullptr;                    // for the next attack
    ZKUnitEntity* SkillTarget = nullptr;
    bool AutoTarget = false;               // he fights: the next one follows by itself
    bool isAttackOwed = false;             // until a silence is over
    std::vector<WatchUpdate> watchUpdate;  // at the end of every step, in the order added; never removed

private:
    std::unique_ptr<ZKEntityManager> entityManager;
    std::unique_ptr<ZKMissileFactory> missileFactory;
    std::unique_ptr<ZKTerrainMap> terrainMap;
    std::unique_ptr<ZKTileMapManager> tileMapManager;
    std::unique_ptr<ZKEventUpdatorManager> eventUpdatorManager;
    std::unique_ptr<ZKEventManager> eventManager;
    std::unique_ptr<ZKGameMissionBase> mission;
    std::array<std::unique_ptr<ZKGamePlay_TeamInfo>, 3> teamInfo;  // by force
    std::array<std::vector<ZKUnitEntity*>, 2> tempUnitList;
};
