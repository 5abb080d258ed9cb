#pragma once

#include <cstdint>
#include <memory>

class RoomInfo;

/// What every room calls the kinds, fields and sides of a game, and those of the current one: what a match knows of it.
/// `GameInfo` adds what is chosen before and told afterwards.
struct GameTerms {
    enum class Mode { Campaign, Arena, Challenge, NormalMatch, RankMatch, PvE, Custom, None };
    enum Rule : int { Normal, RankSolo, Novice, Intermediate };
    enum Map : int { Arena = 1, Bridge };
    enum Match : int { None = 0, One = 1, Two = 2, Three = 4 };  // players a team, as bits
    enum Team : int { Neutral, Blue, Red, Max };

    static GameTerms* Current();
    GameTerms();
    ~GameTerms();

    int players() const;  // a team; 0 unless `match` is a single size
    bool isStage() const { return mode == Mode::Campaign || mode == Mode::Challenge; }  // waves of monsters
    bool isLaneMatch() const { return mode >= Mode::NormalMatch; }  // against other champions; also for `None`
    bool isMultiPlay() const { return mode > Mode::NormalMatch; }   // also for `None`

    Mode mode = Mode::None;
    Rule rule = Normal;
    Map map = Map(0);  // 0 until a screen chooses one
    Match match = None;
    Team team = Neutral;   // the player's own
    uint32_t mission = 0;  // unique code
    std::unique_ptr<RoomInfo> room;
};
