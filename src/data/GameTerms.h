#pragma once

/// What every room calls the kinds, fields and sides of a game. `GameInfo` has these names too.
struct GameTerms {
    enum class Mode { Campaign, Arena, Challenge, NormalMatch, RankMatch, PvE, Custom, None };
    enum Rule : int { Normal, RankSolo, Novice, Intermediate };
    enum Map : int { Arena = 1, Bridge };
    enum Match : int { None = 0, One = 1, Two = 2, Three = 4 };  // players a team, as bits
    enum Team : int { Neutral, Blue, Red, Max };
};
