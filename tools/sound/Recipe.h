#pragma once

#include <filesystem>
#include <string>
#include <vector>

/// What sounds at one moment of a layer.
struct Chord {
    struct Tone {
        double hz, toHz;
    };
    std::vector<Tone> tones;  // none: a rest
    double steps = 1;         // held
    double loudness = 1;
};

/// One instrument, or another sound of the file, and what it plays.
struct Layer {
    std::string instrument;
    std::vector<Chord> chords;
    double at = 0, step = 0.1;  // seconds, or beats in a sound with a tempo
    int times = 1;              // how often all of it is played
    double volume = 1, pan = 0;
    double ring = 1, bright = 0.5, soft = 0;
    double up = 0;  // semitones
};

struct Recipe {
    std::string name;
    bool isPart = false;  // only used by others
    double tempo = 60;    // beats a minute
    double loop = 0;      // length of one round; 0: ends by itself
    double room = 0;      // how much of it comes back from the walls
    double loud = 1;      // against the others
    std::vector<Layer> layers;
};

/// Reads all sounds of a file; a mistake is thrown with file and line.
std::vector<Recipe> ReadRecipes(const std::filesystem::path& file);
