/*
 * Judges each frame by its length: a surplus of slow ones raises the level, up to 4, and a quick
 * stretch lowers it by one on trial.
 */
#include "engine/draw/Sharpness.h"

#include <algorithm>

namespace engine {

bool Sharpness::Change(int by) {
    level += by;
    slowFrames = 0;
    quick = 0;
    isTrial = by < 0;
    return true;
}

bool Sharpness::Took(float seconds) {
    constexpr float longest = 0.025f;
    constexpr int harmless = 5, most = 45, mostInTrial = 10;  // slow frames more than quick ones
    slowFrames = std::max(slowFrames + (seconds > longest ? 1 : -1), 0);
    quick = slowFrames > harmless ? 0 : quick + seconds;
    if (slowFrames >= (isTrial ? mostInTrial : most)) {
        if (level == Levels - 1) return false;
        // A failed trial doubles the wait: 8 seconds become 16, then 32, up to 240.
        if (isTrial) wait = std::min(wait * 2, LongestWait);
        return Change(1);
    }
    if (isTrial && quick > FirstWait) {
        isTrial = false;
        wait = FirstWait;
    }
    return level > 0 && quick > wait && Change(-1);
}

}  // namespace engine
