#pragma once

#include <array>

#include "match/ZKGameMission_Waves.h"

/// A challenge stage: five heroes against its waves, and every kill may bring a part of the reward.
class ZKGameMission_Challenge : public ZKGameMission_Waves {
public:
    explicit ZKGameMission_Challenge(Information missionInfo)
        : ZKGameMission_Waves(GameTerms::Mode::Challenge, std::move(missionInfo)) {}

    bool Initialize() override;
    void OnEvent(ZKEventObject& event) override;

    int finalWave = -1;
    int rewardValue = 0;              // collected so far
    int rewardValueByLevel = 0;       // of one share
    int rewardBonusValueByLevel = 0;  // for the boss
    int remainRewardCount = 0;        // shares that have been released and not handed out
    bool bossReward = false, bossRewardGet = false;
    ZKUnitEntity* bossUnit = nullptr;

protected:
    void OnWave() override;
    void OnMonster(int slot, uint32_t code, ZKUnitEntity* monster) override;
    int Stars() const override { return 1; }
    engine::Task ShowResult() override;

private:
    int DrawShares(const ZKUnitEntity& victim) const;
    std::array<int, 5> Survivors() const;
};
