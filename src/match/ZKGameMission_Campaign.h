#pragma once

#include "match/ZKGameMission_Waves.h"

class BossScene;

/// A campaign stage: up to three heroes against its waves. Three bosses make an entrance of their own, for which the
/// match stands still.
class ZKGameMission_Campaign : public ZKGameMission_Waves {
public:
    static constexpr uint32_t DungeonOneBossCode = 14, DungeonTwoBossCode = 28, DungeonThreeBossCode = 41;

    explicit ZKGameMission_Campaign(Information missionInfo)
        : ZKGameMission_Waves(GameTerms::Mode::Campaign, std::move(missionInfo)) {}

    bool Initialize() override;
    void EnterAccepted() override;
    void UpdateAccepted() override;
    void CreateMonsterForTutorial(int number);  // that wave at once
    bool IsHeld() const override;

    bool IsBossScene = false;  // an entrance runs: no waves meanwhile
    uint32_t mosterCode = 0;   // whose

protected:
    void OnMonster(int slot, uint32_t code, ZKUnitEntity* monster) override;
    void Strengthen(ZKUnitEntity& monster) override;
    int Stars() const override { return BlueCount; }
    engine::Task ShowResult() override;

private:
    void PlayEntrance();
    engine::Task StartBossScene();
};
