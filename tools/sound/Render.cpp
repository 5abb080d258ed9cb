/*
 * Mixes a recipe down to two ears of samples and brings it to a common loudness. Play and
 * PlayLayer call each other to unfold layers, whose names mean either an instrument or another
 * recipe, and Add mixes every note into one Stereo that grows as needed. Render then adds the
 * room, folds a loop or trims the tail, and only after that measures peak and loudness, since
 * these steps change both.
 */
#include "sound/Render.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>

namespace {

constexpr double UsualLoudness = 0.16;  // of the loudest twentieth of a second
constexpr float Highest = 0.89f;        // of any sample
constexpr float Inaudible = 0.008f;     // against the highest
constexpr size_t FadeOut = Rate / 12;   // samples

/// How all of a recipe is moved when another one uses it.
struct Shift {
    // Seconds, up and pan are added to those of a layer, loudness and ring are multiplied, so
    // these defaults change nothing.
    double seconds = 0, loudness = 1, up = 0, pan = 0, ring = 1;
    int depth = 0;
};

// Rounds to the nearest sample; a time before the start counts as 0, which keeps the index from
// wrapping round.
size_t SampleAt(double seconds) {
    return static_cast<size_t>(std::max(0.0, seconds) * Rate + 0.5);
}

// Both ears grow together and keep one length, which Trim and Loudness rely on when they index
// both by the same number.
void Add(Stereo& into, const Samples& what, double seconds, double loudness, double pan) {
    const size_t from = SampleAt(seconds);
    if (into.left.size() < from + what.size()) {
        into.left.resize(from + what.size());
        into.right.resize(from + what.size());
    }
    // Pan only lowers the far ear: at 0.5 the left one gets half, the right one still all.
    const auto left = static_cast<float>(loudness * std::min(1.0, 1 - pan));
    const auto right = static_cast<float>(loudness * std::min(1.0, 1 + pan));
    for (size_t i = 0; i < what.size(); ++i) {
        into.left[from + i] += what[i] * left;
        into.right[from + i] += what[i] * right;
    }
}

void Play(const Recipe& recipe, const std::vector<Recipe>& all, const Shift& shift, Stereo& into);

void PlayLayer(const Layer& layer, double beat, const std::vector<Recipe>& all, const Shift& shift, Stereo& into) {
    const double start = shift.seconds + layer.at * beat, loudness = shift.loudness * layer.volume;
    const Instrument instrument = FindInstrument(layer.instrument);
    // An instrument wins over a recipe of the same name.
    if (!instrument) {
        const auto part = std::ranges::find(all, layer.instrument, &Recipe::name);
        // The depth ends recipes that use each other in a circle: Render starts at 0, and a layer
        // at depth 9 may no longer name a recipe.
        if (part == all.end() || shift.depth > 8)
            throw std::runtime_error("'" + layer.instrument + "' is neither an instrument nor a sound of this file");
        // Repeats are spaced by the beat of this recipe, while the part plays inside at its own
        // tempo.
        for (int time = 0; time < layer.times; ++time)
            Play(*part, all,
                 {start + time * layer.step * beat, loudness, shift.up + layer.up, shift.pan + layer.pan,
                  shift.ring * layer.ring, shift.depth + 1},
                 into);
        return;
    }
    // Twelve steps up double the frequency.
    const double up = std::exp2((shift.up + layer.up) / 12);
    // Runs on through all repeats: chords of 1 and 3 steps, played twice, start at steps 0, 1, 4
    // and 5.
    double step = 0;
    // Seeded by the name alone, so that a layer sounds the same in each run; the unsigned cast
    // keeps this so where char is signed.
    uint32_t seed = 1;
    for (const char letter : layer.instrument)
        seed = seed * 31 + static_cast<unsigned char>(letter);
    for (int time = 0; time < layer.times; ++time)
        for (const Chord& chord : layer.chords) {
            for (const auto& [hz, toHz] : chord.tones) {
                Noise hand(++seed);  // no two strokes are quite alike
                const Note note{
                    hz * up,    toHz * up, chord.steps * layer.step * beat, shift.ring * layer.ring, layer.bright,
                    layer.soft, seed};
                Add(into, instrument(note), start + step * layer.step * beat,
                    loudness * chord.loudness * hand.Between(0.92, 1.08), shift.pan + layer.pan);
            }
            step += chord.steps;
        }
}

void Play(const Recipe& recipe, const std::vector<Recipe>& all, const Shift& shift, Stereo& into) {
    for (const Layer& layer : recipe.layers)
        PlayLayer(layer, 60 / recipe.tempo, all, shift, into);
}

/// The walls of a small hall: eight ways for the sound to come back, four to each ear.
void AddRoom(Stereo& sound, double share) {
    static constexpr std::array<size_t, 8> ways = {1557, 1617, 1491, 1422, 1277, 1356, 1188, 1116};
    const size_t length = sound.left.size();
    sound.left.resize(length + Rate);
    sound.right.resize(length + Rate);
    // Each way is fed from this copy; without it, later ways would echo the echoes of earlier
    // ones.
    const Stereo dry = sound;
    for (size_t way = 0; way < ways.size(); ++way) {
        // Lines to the right ear are 23 samples longer, so that the two ears never get the same
        // echo.
        Samples line(ways[way] + (way % 2 ? 23 : 0));
        Samples& ear = way % 2 ? sound.right : sound.left;
        size_t at = 0;
        float dull = 0;
        for (size_t i = 0; i < ear.size(); ++i) {
            // The line is a ring: what is read here went in one full length ago. The running mean
            // dulls it and 0.8 weakens it before it goes round again.
            const float back = line[at];
            dull += (back - dull) * 0.55f;
            line[at] = (dry.left[i] + dry.right[i]) * 0.5f + dull * 0.8f;
            at = (at + 1) % line.size();
            ear[i] += back * static_cast<float>(share * 0.25);
        }
    }
}

/// What rings on after the end of a round belongs to the beginning of the next.
void Close(Samples& ear, size_t length) {
    // The remainder also folds tails longer than a whole round: with a length of 100, sample 250
    // lands on 50.
    for (size_t i = length; i < ear.size(); ++i)
        ear[i % length] += ear[i];
    ear.resize(length);
}

float Peak(const Stereo& sound) {
    float peak = 0;
    for (const Samples* ear : {&sound.left, &sound.right})
        for (const float sample : *ear)
            peak = std::max(peak, std::abs(sample));
    return peak;
}

/// Ends the sound where nothing is heard any more.
void Trim(Stereo& sound) {
    // For a silent sound this is 0 and nothing is cut; Render refuses such a sound afterwards.
    const float least = Peak(sound) * Inaudible;
    size_t length = sound.left.size();
    while (length > Rate / 50 && std::abs(sound.left[length - 1]) < least && std::abs(sound.right[length - 1]) < least)
        --length;
    for (Samples* ear : {&sound.left, &sound.right}) {
        ear->resize(length);
        // Goes backwards from the last sample, which becomes 0, and touches at most half of a
        // short sound.
        for (size_t i = 0; i < std::min(length / 2, FadeOut); ++i)
            (*ear)[length - 1 - i] *= static_cast<float>(i) / static_cast<float>(std::min(length / 2, FadeOut));
    }
}

/// Loudness of the loudest twentieth of a second; deep tones count less, as they do for ears and small loudspeakers.
double Loudness(const Stereo& sound) {
    constexpr size_t window = Rate / 20;
    double loudest = 0, sum = 0, low = 0;
    for (size_t i = 0; i < sound.left.size(); ++i) {
        const double now = (sound.left[i] + sound.right[i]) / 2.0;
        // Follows only slow movement; taking it away leaves the higher tones to be counted.
        low += (now - low) * 0.025;
        sum += (now - low) * (now - low);
        if ((i + 1) % window) continue;
        loudest = std::max(loudest, sum / window);
        sum = 0;
    }
    // The rest that fills no window still counts, spread over a whole one; a very short sound has
    // nothing else.
    return std::sqrt(std::max(loudest, sum / window));
}

}  // namespace

Stereo Render(const Recipe& recipe, const std::vector<Recipe>& all) {
    Stereo sound;
    Play(recipe, all, {}, sound);
    if (recipe.room > 0) AddRoom(sound, recipe.room);
    if (recipe.loop > 0) {
        // Loops are given in beats: 8 of them at tempo 120 last 4 seconds.
        const size_t length = SampleAt(recipe.loop * 60 / recipe.tempo);
        sound.left.resize(std::max(length, sound.left.size()));
        sound.right.resize(sound.left.size());
        Close(sound.left, length);
        Close(sound.right, length);
    } else {
        Trim(sound);
    }
    const float peak = Peak(sound);
    if (peak <= 0) throw std::runtime_error(recipe.name + " is silent");
    // The smaller factor wins: a loudness of 0.08 asks for 2, but a peak of 0.6 allows only about
    // 1.48.
    const float scale = std::min(static_cast<float>(UsualLoudness * recipe.loud / Loudness(sound)), Highest / peak);
    for (Samples* ear : {&sound.left, &sound.right})
        for (float& sample : *ear)
            sample *= scale;
    return sound;
}
