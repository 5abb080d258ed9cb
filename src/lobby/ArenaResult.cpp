#include "lobby/ArenaResult.h"

#include "lobby/ResultPlate.h"

engine::Task ArenaResult::ShowResult(int clear) {
    return ShowResultPlate(object, clear != 0);
}
