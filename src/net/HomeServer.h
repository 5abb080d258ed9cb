#pragma once

#include <string>

/// Ways to a server of players.
struct HomeServer {
    static constexpr int FirstPort = 7700;

    /// The one that runs on this machine. The first game starts it, from beside its own program, and it ends with its
    /// last game, however that one ends. Gives its port, the first one or soon after it; 0 when there is none.
    static int Start(int firstPort = FirstPort);

    /// Somebody else's, such as "192.168.0.7:7700": its certificate is kept, and later it must show the same. False
    /// when nobody answers there. Blocks, at most for some seconds.
    static bool Meet(const std::string& address);
};
