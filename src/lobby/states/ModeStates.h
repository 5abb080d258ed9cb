#pragma once

// Campaign, challenge and arena.

#include "lobby/states/ScreenState.h"

struct CampaignState : ScreenState<CampaignState> {
    bool goblinCheck = false;  // the map is to ask whether the goblin's shop opens
    Signal<int> StartStage, OpenSweepResult, BuyChancesResult;
};

struct ChallengeState : ScreenState<ChallengeState> {
    Signal<int, int> OpenSelectMode;  // the open dungeon, the event
    Signal<int> ReceiveStart;         // the answer's code
};

struct ArenaState : ScreenState<ArenaState> {
    Signal<> OpenBattlePopup;  // the chosen opponent's team is known
    Signal<> GameStart;
    Signal<int> DefenceSaved;  // the answer's code
};
