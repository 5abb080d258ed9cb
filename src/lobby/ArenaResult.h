#pragma once

#include "lobby/ResultBoard.h"

/// The board at the end of an arena fight: who stood in it, and the place that the player has reached.
class ArenaResult : public ResultBoard {
public:
    engine::Task ShowResult(int clear);  // 1 won, 0 lost; done when all of it is there

private:
    engine::Task ShowVictory();
    void ShowRank();
};
