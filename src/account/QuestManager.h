#pragma once

/// The quests of the day.
class QuestManager {
public:
    static void Dispose() {}  // the next look loads them again
};
