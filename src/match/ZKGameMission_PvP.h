/*
 * Declares a lane match that differs from its base in mode and set-up alone.
 */
#pragma once

#include "match/ZKGameMission_Lanes.h"

/// Players against players, online.
class ZKGameMission_PvP : public ZKGameMission_Lanes {
public:
    explicit ZKGameMission_PvP(Information missionInfo)
        : ZKGameMission_Lanes(GameTerms::Mode::RankMatch, std::move(missionInfo)) {}

    bool Initialize() override;
};
