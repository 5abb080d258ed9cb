#pragma once

#include <array>
#include <cstddef>

#include "engine/base/Math.h"

/// The moment of the match that pictures show, counted in steps. Steps come in bunches, as frames, turns and the
/// network allow; this runs evenly, a little behind them.
class PictureTime {
public:
    /// A frame has passed: that much time of the match, which by now has done `done` steps and has `due` ones to do.
    void Advance(float seconds, int done, float due);
    void SetTo(int step);  // nobody watches the way there
    double Moment() const { return moment; }

private:
    double moment = 0;
    double pace = 1;  // steps for each that would fit into the time
};

/// Where a unit or missile stood after its last steps: its picture moves in between.
class PicturePath {
public:
    void Note(int step, engine::Vector3 place);
    void Forget() { count = 0; }  // it is set elsewhere
    engine::Vector3 At(double moment) const;

private:
    struct Stop {
        int step = 0;
        engine::Vector3 place;
    };
    size_t LastStop() const { return static_cast<size_t>(count - 1); }

    std::array<Stop, 4> stops;  // oldest first
    int count = 0;
};
