#pragma once

// Campaign, challenge, arena and quick match.

#include <array>

#include "account/states/ScreenState.h"

struct CampaignState : ScreenState<CampaignState> {
    bool goblinCheck = false;  // the map is to ask whether the goblin's shop opens
};

struct ChallengeState : ScreenState<ChallengeState> {
    int open = 0, event = 0;  // the dungeon of today: 1 the first one, 2 the second, 3 both
};

struct ArenaState : ScreenState<ArenaState> {};

struct QuickMatchState : ScreenState<QuickMatchState> {
    std::array<int, 2> gifts{};  // of today that have been paid, on the Arena and on the Bridge
};
