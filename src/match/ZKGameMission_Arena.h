#pragma once

#include "match/ZKGameMissionBase.h"

/// An arena fight: the player's formation against an opponent's, nine places a side, all played by the computer, for 99
/// seconds at most.
class ZKGameMission_Arena : public ZKGameMissionBase {
public:
    explicit ZKGameMission_Arena(Information missionInfo);

    bool Initialize() override;
    void EnterActivated() override { ChangeStatus(Status::Accepted); }
    void EnterAccepted() override;
    void UpdateAccepted() override;
    void EnterSucceeded() override { End(1); }
    void EnterFailed() override { End(0); }

    float startTime = 0, endTime = 0;   // match clock
    float BlueHP = 0, RedHP = 0;        // of the living
    float BlueHPMax = 0, RedHPMax = 0;  // when they were placed
    int Result = 0;                     // 1 won
    int rank = 0, recode = 0;           // before the answer changes them

private:
    void Place(GameTerms::Team force);
    void End(int result);
    engine::Task ShowResult();
};
