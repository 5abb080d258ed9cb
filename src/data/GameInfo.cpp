/*
 * Keeps the one GameInfo of the program and resets or checks what belongs to a match.
 */
#include "data/GameInfo.h"

#include <algorithm>

#include "data/RoomInfo.h"
#include "engine/base/Ref.h"

GameInfo* GameInfo::Singleton() {
    static engine::Single<GameInfo> game;
    return &*game;
}

// Returns the same object as GameInfo::Singleton, seen as its base class, so changes through
// either are shared.
GameTerms* GameTerms::Current() {
    return GameInfo::Singleton();
}

GameTerms::GameTerms() : room(std::make_unique<RoomInfo>()) {}
GameTerms::~GameTerms() = default;

int GameTerms::players() const {
    switch (match) {
        case One:
            return 1;
        case Two:
            return 2;
        case Three:
            return 3;
        // Any other match kind counts as no players.
        default:
            return 0;
    }
}

void GameInfo::Result::Clear() {
    isGameover = isLevelup = isExpEvent = isGoldEvent = false;
    rewardExp = rewardGold = boostExp = boostGold = bonusGold = bonusRuby = gameTime = 0;
    // Starts at -2, not at 0 like the numbers above.
    victory = -2;
}

// True when the name is not among the first count names; with a count of 0 it is always true.
// count must not exceed the size of names.
bool GameInfo::nameCheck(const std::string& name, int count) const {
    return std::find(names.begin(), names.begin() + count, name) == names.begin() + count;
}
