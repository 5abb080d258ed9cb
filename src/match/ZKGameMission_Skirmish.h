#pragma once

#include "match/ZKGameMission_Lanes.h"

/// One player against the computer, with champions of the computer on both sides.
class ZKGameMission_Skirmish : public ZKGameMission_Lanes {
public:
    explicit ZKGameMission_Skirmish(Information missionInfo)
        : ZKGameMission_Lanes(GameTerms::Mode::NormalMatch, std::move(missionInfo)) {}

    bool Initialize() override;
    void EnterAccepted() override;

protected:
    bool IsDecided() const override;

private:
    void CreateOwnHero(GameTerms::Team force);
};
