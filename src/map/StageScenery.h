#pragma once

#include "engine/scene/Object.h"

/// Sits above a stage's still scenery. Once each piece is joined, its thousands of stones and leaves are let go: nobody
/// asks for them, and whoever searches the scene would have to pass them.
class StageScenery : public engine::Component {
public:
    static constexpr int Order = -100;  // before anybody searches

    void FirstFrame() override;
};
