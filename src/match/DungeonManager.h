#pragma once

/// The dungeons of the campaign and the player's progress in them.
class DungeonManager {
public:
    static void Dispose() {}  // the next look loads them again
};
