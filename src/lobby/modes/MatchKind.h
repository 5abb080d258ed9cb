#pragma once

#include "data/GameInfo.h"

/// A match against other champions as the lobby begins one. Every way into a match says here which it is:
/// `if (MatchKind{Mode::PvE}.Begin()) StartMatching();`
struct MatchKind {
    GameInfo::Mode mode;                     // `NormalMatch`: alone; `PvE`: with others; `RankMatch`: against them
    GameInfo::Match size = GameInfo::Three;  // a search against others may name several
    bool isCustom = false;                   // in a room of friends
    GameInfo::Map map = GameInfo::Singleton()->map;

    int Energy() const;
    GameInfo::Rule Rule() const;
    /// Makes it the current game. False when the player can't play it now; then he has been told why.
    bool Begin() const;
};
