#pragma once

#include <array>
#include <cstddef>
#include <optional>
#include <span>
#include <vector>

/// Players who look for a match together.
struct Party {
    int members = 1;
    int sizes = 7;  // players a team that they would take: bits 1, 2 and 4 stand for one, two and three
};

/// A match that some of the parties can have.
struct Pairing {
    int size = 0;                                // players a team
    std::array<std::vector<size_t>, 2> teams{};  // parties by their place in the list
};

/// The largest match that is possible, for those who have waited longest: the list is in that order. `teams` is 1 when
/// the opponents are the computer's. None when nobody fits.
std::optional<Pairing> FindMatch(std::span<const Party> waiting, int teams);
