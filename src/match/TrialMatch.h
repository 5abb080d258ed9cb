#pragma once

#include <array>
#include <cstdint>

#include "data/GameTerms.h"

/// A match against champions of the computer that begins at once, without title and lobby. The program, tests and
/// benchmarks play it.
struct TrialMatch {
    GameTerms::Map map = GameTerms::Arena;
    int area = 0, stage = 1;                              // of the campaign, both from 1; area 0: a match on lanes
    std::array<uint32_t, 6> champions{2, 1, 3, 4, 5, 6};  // the player's own one first, from the fourth on opponents
    GameTerms::Team team = GameTerms::Blue;               // the player's

    void Open() const;              // chooses this game and asks for its scene
    void ChooseStage() const;       // of a campaign's scene, before it has had its first frame
    void PrepareAccount() const;    // tables and an account with all champions, for scenes that begin by themselves
    static void LeaveToComputer();  // the player's champion too, once he is there
    /// Loads a match that was opened, and gives it random numbers of its own: those that nobody watches would all begin
    /// with the same ones, and so with the same champions in the same lanes. False when it can't start.
    static bool BeginWith(int number);
    /// For matches that nobody watches: one frame and about two seconds of play.
    static void Hurry();
    static void Advance();  // likewise, the computer leading the player's champion too
    /// Does so until that much match time in seconds has passed or the game has ended. True when it has ended well.
    static bool PlayUntil(float time);
};
