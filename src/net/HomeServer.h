#pragma once

/// The server that runs on this machine. The first game starts it, from beside its own program, and it ends with its
/// last game, however that one ends.
struct HomeServer {
    static constexpr int FirstPort = 7700;

    static int Start(int firstPort = FirstPort);  // gives its port, that one or soon after it; 0 when there is none
};
