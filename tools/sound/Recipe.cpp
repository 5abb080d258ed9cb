/*
 * Parses the text form of sounds into Recipe structs, line by line. A line that begins in the
 * first column opens a sound, an indented one adds a layer to the latest sound, and an indented
 * one starting with '|' carries on the chords of the latest layer, so the order of lines matters.
 * The helpers report a mistake through Refuse; ReadRecipes catches it and throws it on with file
 * and line, so one mistake ends the reading of the file.
 */
#include "sound/Recipe.h"

#include <cmath>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace {

[[noreturn]] void Refuse(const std::string& what) {
    throw std::runtime_error(what);
}

double Number(const std::string& text) {
    size_t end = 0;
    double value = 0;
    try {
        value = std::stod(text, &end);
    } catch (const std::exception&) {
    }
    // When stod throws, end is still 0. Leftover text is refused too: for "1.5x" end is 3 of 4.
    if (end == 0 || end != text.size()) Refuse("'" + text + "' is no number");
    return value;
}

/// "D4", "F#3", "Bb2".
double Pitch(const std::string& text) {
    // Index 0 is A, but the values count semitones up from C, where a new octave number begins.
    static constexpr int steps[] = {9, 11, 0, 2, 4, 5, 7};  // from A
    if (text.size() < 2 || text[0] < 'A' || text[0] > 'G') Refuse("'" + text + "' is no note");
    const bool isSharp = text[1] == '#', isFlat = text[1] == 'b';
    const double octave = Number(text.substr(isSharp || isFlat ? 2 : 1));
    // "Bb2" gives 2 - 4 + (11 - 9 - 1) / 12, about -1.917 octaves from 440, so 116.5 Hz.
    return 440 * std::exp2(octave - 4 + (steps[text[0] - 'A'] - 9 + isSharp - isFlat) / 12.0);
}

/// "D4", "D4>A4" for a glide, "D4+F4" for a chord; "!" at the end is louder, "?" softer.
Chord ReadChord(std::string text) {
    Chord chord;
    if (text == ".") return chord;
    // Needs a text that is not empty, which words read with >> are. The mark goes before the split
    // at '+', so it counts for the whole chord.
    if (text.back() == '!' || text.back() == '?') {
        chord.loudness = text.back() == '!' ? 1.5 : 0.6;
        text.pop_back();
    }
    std::istringstream tones(text);
    for (std::string tone; std::getline(tones, tone, '+');) {
        const size_t glide = tone.find('>');
        const double hz = Pitch(tone.substr(0, glide));
        chord.tones.push_back({hz, glide == tone.npos ? hz : Pitch(tone.substr(glide + 1))});
    }
    return chord;
}

void ReadChords(std::istringstream& words, std::vector<Chord>& into) {
    for (std::string word; words >> word;) {
        if (word == "|") continue;
        // "D4 - - F4" leaves D4 with 3 steps. A '-' at the start of a further line lengthens the
        // last chord of the line before, as both fill the same vector.
        if (word != "-")
            into.push_back(ReadChord(word));
        else if (!into.empty())
            ++into.back().steps;
    }
}

/// The pieces between commas: the first by itself, then "key value" for all others.
template <class Set>
std::string ReadValues(const std::string& line, Set set) {
    std::istringstream pieces(line);
    std::string first, piece;
    std::getline(pieces, first, ',');
    while (std::getline(pieces, piece, ',')) {
        std::istringstream words(piece);
        std::string key, value;
        words >> key >> value;
        // set returns the address of the field for a key, or null, so each caller decides which
        // keys exist. A key without a value fails in Number, which gets an empty text.
        double* place = set(key);
        if (!place) Refuse("'" + key + "' is unknown");
        *place = Number(value);
    }
    return first;
}

Recipe ReadHead(const std::string& line) {
    Recipe recipe;
    const std::string name = ReadValues(line, [&](const std::string& key) {
        return key == "tempo"  ? &recipe.tempo
               : key == "loop" ? &recipe.loop
               : key == "room" ? &recipe.room
               : key == "loud" ? &recipe.loud
                               : nullptr;
    });
    std::istringstream(name) >> recipe.name;
    recipe.isPart = recipe.name.starts_with('(') && recipe.name.ends_with(')');
    if (recipe.isPart) recipe.name = recipe.name.substr(1, recipe.name.size() - 2);
    return recipe;
}

Layer ReadLayer(const std::string& line) {
    Layer layer;
    // Read as a double because set hands out only double places, then cut to a whole number: 2.9
    // becomes 2.
    double times = 1;
    std::istringstream words(ReadValues(line, [&](const std::string& key) {
        return key == "at"       ? &layer.at
               : key == "step"   ? &layer.step
               : key == "times"  ? &times
               : key == "volume" ? &layer.volume
               : key == "pan"    ? &layer.pan
               : key == "ring"   ? &layer.ring
               : key == "bright" ? &layer.bright
               : key == "soft"   ? &layer.soft
               : key == "up"     ? &layer.up
                                 : nullptr;
    }));
    layer.times = static_cast<int>(times);
    words >> layer.instrument;
    ReadChords(words, layer.chords);
    return layer;
}

}  // namespace

std::vector<Recipe> ReadRecipes(const std::filesystem::path& file) {
    std::ifstream text(file);
    if (!text) Refuse(file.string() + " cannot be read");
    std::vector<Recipe> recipes;
    int number = 0;
    for (std::string line; std::getline(text, line);) {
        // Counted before blank lines are skipped, or the number in a message would not fit the
        // file.
        ++number;
        line = line.substr(0, line.find("//"));
        const size_t first = line.find_first_not_of(" \t\r");
        if (first == line.npos) continue;
        try {
            if (first == 0) {
                recipes.push_back(ReadHead(line));
            } else if (recipes.empty()) {
                Refuse("a sound begins with its name, at the beginning of a line");
            } else if (line[first] != '|') {
                recipes.back().layers.push_back(ReadLayer(line));
            } else if (!recipes.back().layers.empty()) {
                std::istringstream words(line);
                ReadChords(words, recipes.back().layers.back().chords);
            }
        } catch (const std::exception& error) {
            // Thrown outside the try, so it is not caught a second time. The message ends like
            // ":12: 'H4' is no note".
            Refuse(file.string() + ":" + std::to_string(number) + ": " + error.what());
        }
    }
    return recipes;
}
