#pragma once

#include <vector>

#include "engine/scene/Object.h"

class ZKUnitEntity;

/// Finds room for what a hit has cost, on the object that holds all status bars: beside the bar of whoever was hit,
/// clear of other bars and of numbers that are still read.
class HitNumbers : public engine::Component {
public:
    /// A part of the screen, in units of a bar.
    struct Box {
        engine::Vector2 at, half;  // its middle, and from there to its sides
    };
    /// The middle of a number beside a bar that covers least of what is taken already.
    static engine::Vector2 FindRoom(const Box& bar, engine::Vector2 half, const std::vector<Box>& taken);

    /// Where in the world a number of that size belongs; above its head for a unit without a bar.
    static engine::Vector3 PlaceFor(ZKUnitEntity& unit, engine::Vector2 size);

private:
    struct Number {
        engine::Vector3 place;
        engine::Vector2 size;
        float until;  // on the clock of the frames
    };
    engine::Vector3 PlaceBeside(const engine::Object& bar, engine::Vector2 size);
    std::vector<Number> numbers;
    std::vector<Box> taken;
};

void RegisterHitNumbers();
