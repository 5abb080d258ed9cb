#pragma once

/// The account's achievements.
class AchieveManager {
public:
    static void Dispose() {}  // the next look loads them again
};
