#pragma once

#include <vector>

#include "engine/scene/Object.h"

/// On the map root of battles without lanes: their light, and where the sides of an arena fight stand.
class Dungeon : public engine::Component {
public:
    static Dungeon* Current();  // of the match that runs; null without one

    void FirstFrame() override { Light(); }
    void Light() const;

    engine::Color ambientLight{0.6f, 0.6f, 0.65f, 1};
    engine::Color sunLight{1, 0.96f, 0.88f, 1};
    engine::Vector3 sunTurn{50, 35, 0};
    engine::Color sky{0.08f, 0.1f, 0.18f, 1};           // what is far away fades into it
    std::vector<engine::Vector2> PositionA, PositionB;  // Blue, Red: on the ground, x and z
};

void RegisterDungeon();
