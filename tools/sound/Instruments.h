#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

constexpr int Rate = 44100;
using Samples = std::vector<float>;

/// One note as an instrument is asked for it.
struct Note {
    double hz = 440, toHz = 440;  // glides from the one to the other while it is held
    double seconds = 0.1;         // held; what is struck or plucked rings by itself
    double ring = 1;              // times as long as the instrument's own
    double bright = 0.5;          // 0 to 1
    double soft = 0;              // seconds until it is fully there
    uint32_t seed = 1;            // of its noise
};

using Instrument = Samples (*)(const Note&);
Instrument FindInstrument(std::string_view name);  // null when there is none

/// The same numbers on every machine.
class Noise {
public:
    explicit Noise(uint32_t seed) : state(seed * 2654435761u | 1) {}
    double Next() {  // -1 to 1
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return state / 2147483648.0 - 1;
    }
    double Between(double least, double most) { return least + (most - least) * (Next() + 1) / 2; }

private:
    uint32_t state;
};
