#pragma once

#include "match/ZKGameMission_Lanes.h"

/// The players of a room against champions of the computer, online.
class ZKGameMission_PvE : public ZKGameMission_Lanes {
public:
    explicit ZKGameMission_PvE(Information missionInfo)
        : ZKGameMission_Lanes(GameTerms::Mode::PvE, std::move(missionInfo)) {}

    bool Initialize() override;
};
