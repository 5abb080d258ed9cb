#pragma once

#include "match/ZKGameMissionBase.h"

/// What all matches on lanes have in common: citadels, turrets, waves of minions, camps, supply items, and on the arena
/// the Entking. Who won is decided elsewhere; the rules follow the game's result.
class ZKGameMission_Lanes : public ZKGameMissionBase {
public:
    ZKGameMission_Lanes(GameTerms::Mode mode, Information missionInfo);
    ~ZKGameMission_Lanes() override;

    void EnterActivated() override { ChangeStatus(Status::Accepted); }
    void EnterAccepted() override;
    void UpdateAccepted() override;
    void Process() override;
    void UpdateMission() override;

    std::unique_ptr<EntkingSpawn> entkingManager;  // null: this map has none
    bool isNearEnd = false;                        // other music plays

protected:
    virtual bool IsDecided() const;  // the game has its result

    void CreateUserHero(GameTerms::Team force);  // of the room's players
    /// One for each champion up to the first 0, on the places that the player has left.
    void CreateComputerHeroes(const std::vector<std::shared_ptr<UserInfo>>& users, GameTerms::Team force);
    void Join(ZKUnitEntity& hero, engine::Vector3 position);  // its team, with the money to start with
    void CreateBase(GameTerms::Team force);
    void CreateSurroundings();  // what belongs to neither side

private:
    static bool IsNearEnd();  // a citadel is open to attack or has one turret left
    void CreateEntking();
    void CreateZones();
};
