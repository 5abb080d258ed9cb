#pragma once

#include <cstdint>
#include <map>
#include <vector>

/// What the players of an online match commanded, at random but the same every time. Relays it to the match's turn
/// client as the game server does: first a turn's events, then the turn itself. Most turns have no event.
class RecordedTurns {
public:
    explicit RecordedTurns(int last);

    void Relay(int turn) const;
    void RelayUpTo(int turn, int& next) const;  // from `next` on, which moves on
    /// What the server sends to a player who returns into the running match: the turns that have events, up to `last`.
    void RelayStored(int last) const;

    const int last;

private:
    std::map<int, std::vector<std::vector<uint8_t>>> events;  // by turn
};
