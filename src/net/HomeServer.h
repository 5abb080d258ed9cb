#pragma once

#include <string>

/// Ways to a server of players.
struct HomeServer {
    static constexpr int FirstPort = 7700;

    /// The game plays on the server that it joined last, or else on one of this machine. Blocks for some seconds at
    /// most, like everything here.
    static void Find();
    /// The game plays there from now on, and the next time too: its certificate is kept, and later it must show the
    /// same. False when nobody answers.
    static bool Join(const std::string& address);  // such as "192.168.0.7:7700"
    /// On this machine, with a new account if need be. The next start of the game goes where he has joined.
    static void PlayHere();
    static void Leave();  // the one that he has joined, for good

    /// What the player has to be asked before he begins anew somewhere, a key of the languages; mostly empty. Yes is
    /// `PlayHere`, no is `Find`.
    static std::string Doubt();
    static std::string Silence();  // what he reads when no answer comes, a key of the languages
    static bool IsJoined();        // he plays on somebody else's
    static std::string Address();  // under which others join him
    static void Revive();          // starts this machine's again if it has died or never began

    /// The server of this machine that keeps this player's account; who has none yet takes any that runs. The first
    /// game starts it, from beside its own program, and it ends when nobody plays on it any more. Gives its port, the
    /// first one or soon after it; 0 when there is none.
    static int Start(int firstPort = FirstPort);
    /// Joins somebody else's server, without playing there the next time.
    static bool Meet(const std::string& address);
};
