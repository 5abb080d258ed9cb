#pragma once

#include "engine/base/Task.h"
#include "engine/scene/Object.h"

/// The board at the end of an arena fight, on the battle screen's object "Result".
class ArenaResult : public engine::Component {
public:
    engine::Task ShowResult(int clear);  // 1 won, 0 lost; done when it has been seen
};
