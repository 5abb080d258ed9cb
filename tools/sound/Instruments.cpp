/*
 * Turns a note into samples by adding fading sines, running noise round a string, filtering
 * sawtooths or noise, or scattering many short sounds over time. FindInstrument gives the function
 * for a name, and calling it with a Note returns the finished buffer. The length is fixed first
 * through Silence, then the buffer is filled sample by sample, with phases, filters and fades held
 * as locals, so calls share no state. Chance comes from a Noise seeded by the note, so the same
 * note gives the same sound again. Loudness is not evened out at the end, and sums can go beyond
 * 1.
 */
#include "sound/Instruments.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>
#include <span>
#include <utility>

// What the recipes call instruments: small models of things that are struck, plucked, blown or torn.

namespace {

constexpr double Turn = 2 * std::numbers::pi;

// Gives 441 samples at least and 882000 at most, so a note without length still has a buffer and a
// huge ring cannot ask for more than 20 seconds.
Samples Silence(double seconds) {
    return Samples(static_cast<size_t>(std::clamp(seconds, 0.01, 20.0) * Rate));
}
double TimeOf(size_t sample) {
    return static_cast<double>(sample) / Rate;
}

/// The pitch at that time, on its way from the note's first to its second.
double PitchAt(const Note& note, double time) {
    if (note.hz == note.toHz) return note.hz;
    // Glides by equal ratios, not equal steps in hertz: from 220 to 440 in one second it is at 311
    // after half of it. Later than note.seconds it stays at toHz. Both pitches must be above zero.
    return note.hz * std::pow(note.toHz / note.hz, std::min(1.0, time / std::max(note.seconds, 0.01)));
}

/// Falls to a third in that time, and on and on.
class Fade {
public:
    explicit Fade(double seconds) : factor(std::exp(-1 / (seconds * Rate))) {}
    // Returns the value from before it shrinks, so the first call gives 1. Meant for one call per
    // sample: after seconds * Rate calls 1/e is left, about 0.37.
    double Next() { return std::exchange(value, value * factor); }

private:
    double factor, value = 1;
};

/// Lets through what is around a pitch, below or above it.
class Filter {
public:
    // Changes the coefficients but not the running state in first and second, so the pitch may
    // move in the middle of a sound. The upper clamp, 19845 Hz, holds the tangent away from its
    // pole at half of Rate. Must run before Feed: with a, b and c at 0 nothing reaches low or
    // band.
    void Set(double hz, double sharpness) {
        const double g = std::tan(Turn / 2 * std::clamp(hz, 20.0, Rate * 0.45) / Rate);
        damping = 1 / sharpness;
        a = 1 / (1 + g * (g + damping));
        b = g * a;
        c = g * b;
    }
    void Feed(double in) {
        const double v = in - second;
        band = a * first + b * v;
        low = second + b * first + c * v;
        first = 2 * band - first;
        second = 2 * low - second;
        high = in - damping * band - low;
        // Comes last because first and high need the band unscaled. Without it the peak at the set
        // pitch would grow with the sharpness; with it the peak is 1.
        band *= damping;
    }
    double low = 0, band = 0, high = 0;

private:
    double damping = 1, a = 0, b = 0, c = 0, first = 0, second = 0;
};

/// A sawtooth without the squeal of sharp corners.
class Saw {
public:
    explicit Saw(double phase = 0) : phase(phase) {}
    double Next(double hz) {
        const double step = hz / Rate;
        phase += step;
        if (phase >= 1) phase -= 1;
        double value = 2 * phase - 1;
        // Bends the jump within one step on either side so that both ends meet at 0. At 441 Hz
        // step is 0.01; phase 0.005 makes t 0.5 and lifts the value from -0.99 to -0.74.
        if (phase < step) {
            const double t = phase / step;
            value -= t + t - t * t - 1;
        } else if (phase > 1 - step) {
            const double t = (phase - 1) / step;
            value -= t * t + t + t + 1;
        }
        return value;
    }

private:
    double phase;
};

// Struck -------------------------------------------------------------------------------------------------------------

/// One of the ways in which a thing swings.
struct Mode {
    double ratio, loudness, seconds;  // pitch and loudness against the lowest; until it has faded to a third
};

// Adds to what is there, so modes can share a buffer. The fade follows the argument seconds;
// mode.seconds is not read, and Strike passes 0 for it.
void Swing(Samples& into, const Note& note, const Mode& mode, double seconds) {
    double phase = 0, loudness = mode.loudness, step = 0;
    const double fade = std::exp(-1 / (seconds * Rate));
    for (size_t i = 0; i < into.size() && loudness > 1e-5; ++i) {
        // A new pitch every 32 samples, about 0.7 ms, saves a pow on the others. Summing steps,
        // instead of multiplying pitch by time, keeps the wave unbroken while the pitch glides.
        if (i % 32 == 0) step = Turn * PitchAt(note, TimeOf(i)) * mode.ratio / Rate;
        into[i] += static_cast<float>(std::sin(phase) * loudness);
        phase += step;
        loudness *= fade;
    }
}

Samples Strike(const Note& note, std::span<const Mode> modes, double knock) {
    // High notes ring shorter: before note.ring the factor is 2 at 110 Hz, 1 at 440 and 0.5 at
    // 1760.
    const double shorter = std::clamp(std::sqrt(440 / note.hz), 0.45, 2.0) * note.ring;
    double longest = 0;
    for (const Mode& mode : modes)
        longest = std::max(longest, mode.seconds * shorter);
    // After eight fades e^-8 of the slowest mode is left, about 0.0003, so the end makes no click
    // unless Silence has capped the length.
    Samples out = Silence(longest * 8);
    double harder = 1;  // what is struck hard sounds more of its upper modes
    for (const Mode& mode : modes) {
        // What lies above half of Rate, 22050 Hz, would fold back as a false pitch, so modes from
        // 15000 Hz on are left out.
        if (note.hz * mode.ratio < 15000)
            Swing(out, note, {mode.ratio, mode.loudness * harder, 0}, mode.seconds * shorter);
        // With bright 0.5 this stays 1; with 1 it goes 1, 1.5, 1.8 and stays there; with 0 it
        // halves from mode to mode. It relies on the modes being listed from low to high.
        harder = std::min(1.8, harder * (0.5 + note.bright));
    }
    Noise noise(note.seed);
    Filter stick;
    stick.Set(1200 + 5000 * note.bright, 0.8);
    // The knock takes 735 samples, by which its 3 ms fade is down to 0.4 percent. The buffer may
    // hold just 441, hence the min.
    for (size_t i = 0; i < std::min<size_t>(out.size(), Rate / 60); ++i) {
        stick.Feed(noise.Next());
        out[i] += static_cast<float>(stick.band * knock * std::exp(-TimeOf(i) / 0.003));
    }
    return out;
}

Samples Wood(const Note& note) {  // a bar over a tube
    // At 440 Hz the second mode swings at 1729 Hz and falls from 0.3 to a third of that in 0.05 s.
    // The slowest sets the length: 0.16 * 8 = 1.28 s with a ring of 1.
    static constexpr Mode modes[] = {{1, 1, 0.16}, {3.93, 0.3, 0.05}, {9.2, 0.12, 0.02}};
    return Strike(note, modes, 0.5);
}
Samples Block(const Note& note) {  // hollow and short
    static constexpr Mode modes[] = {{1, 1, 0.03}, {2.41, 0.6, 0.022}, {4.13, 0.35, 0.012}};
    return Strike(note, modes, 0.9);
}
Samples Bell(const Note& note) {
    static constexpr Mode modes[] = {{1, 1, 0.55},      {2, 0.28, 0.4},     {3.01, 0.3, 0.3},
                                     {4.17, 0.14, 0.2}, {5.43, 0.13, 0.14}, {6.8, 0.06, 0.1}};
    return Strike(note, modes, 0.15);
}
Samples Glass(const Note& note) {
    static constexpr Mode modes[] = {{1, 1, 0.3}, {2.32, 0.45, 0.2}, {4.25, 0.3, 0.12}, {6.63, 0.2, 0.07}};
    return Strike(note, modes, 0.12);
}
Samples Gong(const Note& note) {
    static constexpr Mode modes[] = {{1, 1, 0.55},       {1.52, 0.5, 0.5},   {1.98, 0.42, 0.4}, {2.44, 0.34, 0.32},
                                     {3.06, 0.24, 0.22}, {3.91, 0.18, 0.15}, {5.1, 0.14, 0.1}};
    return Strike(note, modes, 0.25);
}
Samples Metal(const Note& note) {  // blade on blade
    // The third mode is the loudest at a bright of 0.5, so 2.09 times the pitch stands out more
    // than the pitch itself.
    static constexpr Mode modes[] = {{1, 0.5, 0.08},     {1.48, 0.7, 0.11}, {2.09, 1, 0.13},   {2.83, 0.7, 0.1},
                                     {3.77, 0.55, 0.07}, {5.12, 0.4, 0.05}, {6.93, 0.25, 0.03}};
    return Strike(note, modes, 0.8);
}

Samples Drum(const Note& note) {  // a skin gives way to the stick: its pitch falls
    const double seconds = 0.16 * note.ring * std::clamp(std::sqrt(110 / note.hz), 0.6, 1.6);
    Samples out = Silence(seconds * 6);
    Noise noise(note.seed);
    Filter slap;
    slap.Set(500 + 3500 * note.bright, 0.7);
    Fade whole(seconds), give(0.022), second(0.06), third(0.04), stick(0.012);
    double phase = 0;
    for (size_t i = 0; i < out.size(); ++i) {
        // A drum at 110 Hz starts at 209 and is at about 146 after 22 ms. The phase must not be
        // wrapped at a full Turn, or phase * 1.59 below would jump.
        phase += Turn * PitchAt(note, TimeOf(i)) * (1 + 0.9 * give.Next()) / Rate;
        double skin = std::sin(phase);
        // By then the louder of the two is down to 0.35 * e^(-0.25 / 0.06), about 0.005, and can
        // be dropped unheard.
        if (i < Rate / 4)
            skin += 0.35 * std::sin(phase * 1.59) * second.Next() + 0.2 * std::sin(phase * 2.3) * third.Next();
        slap.Feed(noise.Next());
        out[i] =
            static_cast<float>(std::tanh(1.3 * skin * whole.Next()) + slap.low * (0.4 + note.bright) * stick.Next());
    }
    return out;
}

Samples Pluck(const Note& note) {  // a string: noise that runs to and fro in it and wears off
    const double seconds = 1.6 * note.ring * std::pow(330 / note.hz, 0.4);
    Samples out = Silence(seconds);
    // One round must last Rate / hz samples, and averaging two neighbours below takes half a
    // sample of that. At 441 Hz length is 99.5, whole 99, rest 0.5, and the string has 101 places.
    const double length = Rate / note.hz - 0.5;
    const auto whole = static_cast<size_t>(length);
    const double rest = length - static_cast<double>(whole);
    std::vector<double> string(whole + 2);
    Noise noise(note.seed);
    Filter finger;
    finger.Set(note.hz * (3 + 12 * note.bright), 0.7);
    for (double& each : string) {
        finger.Feed(noise.Next());
        each = finger.low;
    }
    const double middle = std::accumulate(string.begin(), string.end(), 0.0) / static_cast<double>(string.size());
    for (double& each : string)
        each -= middle;  // or it would wear off last, unheard
    // In that many seconds the string makes hz * seconds rounds, and loss to that power is a
    // thousandth.
    const double loss = std::pow(10, -3 / (note.hz * seconds));
    size_t at = 0;
    double before = 0;
    for (size_t i = 0; i < out.size(); ++i) {
        // In the example these places were written 100 and 99 samples ago; weighted by rest they
        // make a delay of 99.5. With whole samples only, high notes would be out of tune.
        const size_t next = (at + 1) % string.size(), further = (at + 2) % string.size();
        const double now = string[next] * rest + string[further] * (1 - rest);
        out[i] = static_cast<float>(4 * now * std::min(1.0, TimeOf(i) / 0.001));
        // The mean takes more from high tones than from low ones in each round, so the string
        // grows duller as it fades.
        string[at] = loss * (0.5 * now + 0.5 * before);
        before = now;
        at = next;
    }
    return out;
}

// Held ---------------------------------------------------------------------------------------------------------------

/// How far a held note has risen, and sunk again after its end.
double Breath(const Note& note, double time, double rise, double fall) {
    // A soft note can lengthen the instrument's rise but not shorten it.
    rise = std::max(note.soft, rise);
    const double up = std::min(1.0, time / rise);
    // Squared below, so halfway through the fall a quarter is left. It reaches 0 at note.seconds +
    // fall, which is why callers make their buffers that long.
    const double down = time < note.seconds ? 1 : std::max(0.0, 1 - (time - note.seconds) / fall);
    return std::sin(up * Turn / 4) * down * down;
}
// A vibrato that takes 0.4 s to reach its full depth: 0.004 then moves 440 Hz by up to 1.76.
double Waver(double time, double depth) {
    return 1 + depth * std::min(1.0, time / 0.4) * std::sin(Turn * 5.3 * time);
}

Samples Flute(const Note& note) {
    const double fall = 0.09 * note.ring;
    Samples out = Silence(note.seconds + fall);
    Noise noise(note.seed);
    Filter air;
    double phase = 0;
    for (size_t i = 0; i < out.size(); ++i) {
        const double time = TimeOf(i), hz = PitchAt(note, time) * Waver(time, 0.004);
        phase += Turn * hz / Rate;
        if (i % 32 == 0) air.Set(hz * 2, 2);
        air.Feed(noise.Next());
        const double tone =
            std::sin(phase) + (0.1 + 0.4 * note.bright) * std::sin(2 * phase) + 0.2 * note.bright * std::sin(3 * phase);
        // The air is weighted 1.05 at the start and sinks towards 0.25, so the note begins with a
        // puff.
        out[i] = static_cast<float>((tone + air.band * (0.25 + 0.8 * std::exp(-time / 0.04))) *
                                    Breath(note, time, 0.04, fall));
    }
    return out;
}

/// Sawtooths beside each other, darkened: horns, strings and basses.
Samples Bowed(const Note& note, double apart, double rise, double fall, double waver, double darkest) {
    fall *= note.ring;
    Samples out = Silence(note.seconds + fall);
    // Different starting phases, or the three jumps would fall together at first and sound like
    // one loud saw.
    Saw saws[] = {Saw(0.1), Saw(0.43), Saw(0.77)};
    Filter dark;
    for (size_t i = 0; i < out.size(); ++i) {
        const double time = TimeOf(i), hz = PitchAt(note, time) * Waver(time, waver);
        const double loudness = Breath(note, time, rise, fall);
        // Louder is also brighter: with darkest 1 and bright 0.5 the filter opens to 5.5 times the
        // pitch at full loudness and closes to the pitch itself as the note dies.
        if (i % 32 == 0) dark.Set(hz * (darkest + 9 * note.bright * loudness), 0.8);
        // With apart at 0.005, 440 Hz gets 442.2 and 437.8 beside it, each beating against it
        // about twice a second.
        dark.Feed(saws[0].Next(hz) + saws[1].Next(hz * (1 + apart)) + saws[2].Next(hz * (1 - apart)));
        out[i] = static_cast<float>(0.6 * dark.low * loudness);
    }
    return out;
}
Samples Horn(const Note& note) {
    return Bowed(note, 0.0015, 0.035, 0.12, 0.003, 1);
}
Samples Strings(const Note& note) {
    return Bowed(note, 0.005, 0.22, 0.5, 0.003, 1.5);
}
Samples Bass(const Note& note) {
    return Bowed(note, 0.002, 0.006, 0.08, 0, 1.2);
}

Samples Growl(const Note& note) {  // a throat
    // The 0.15 here, in open and in the call of Breath belong together: change one alone and the
    // end is cut off or the mouth shuts at the wrong time.
    Samples out = Silence(note.seconds + 0.15);
    Noise noise(note.seed);
    Saw saw;
    Filter mouth, nose;
    double rough = 0;
    for (size_t i = 0; i < out.size(); ++i) {
        const double time = TimeOf(i), open = std::sin(Turn / 2 * std::min(1.0, time / (note.seconds + 0.15)));
        // Smoothed noise, a slow drift around 0. It shakes pitch and loudness together, so both
        // turn rough at the same moments.
        rough += (noise.Next() - rough) * 0.01;
        if (i % 32 == 0) {
            // Both resonances go up and come back once per note: at bright 0.5 from 280 to 780 Hz
            // here and from 900 to 1800 in the nose.
            mouth.Set(280 + 500 * open * (0.5 + note.bright), 4);
            nose.Set(900 + 900 * open * (0.5 + note.bright), 5);
        }
        const double in = saw.Next(PitchAt(note, time) * (1 + 2.5 * rough)) + 0.25 * noise.Next();
        mouth.Feed(in);
        nose.Feed(in);
        out[i] = static_cast<float>((2 * mouth.band + nose.band) * Breath(note, time, 0.03, 0.15) * (1 + 4 * rough));
    }
    return out;
}

// Noise --------------------------------------------------------------------------------------------------------------

/// Rises at once or softly, then dies away within the note.
double Puff(const Note& note, double time) {
    // At least 4 ms, or noise would start with a click. The quarter sine arrives at 1 just where
    // the fade starts from 1.
    const double rise = std::max(note.soft, 0.004);
    if (time < rise) return std::sin(time / rise * Turn / 4);
    return std::exp(-(time - rise) / (0.3 * note.seconds * note.ring));
}

Samples Air(const Note& note) {  // something quick passes
    Samples out = Silence((note.soft + note.seconds * note.ring) * 1.8);
    Noise noise(note.seed);
    Filter narrow, again;
    for (size_t i = 0; i < out.size(); ++i) {
        const double time = TimeOf(i);
        if (i % 32 == 0) {
            // The less bright, the narrower: sharpness runs from 1.2 at bright 1 to 3.2 at 0. The
            // second filter makes the slopes steeper.
            narrow.Set(PitchAt(note, time), 1.2 + 2 * (1 - note.bright));
            again.Set(PitchAt(note, time), 0.8);
        }
        narrow.Feed(noise.Next());
        again.Feed(narrow.band);
        out[i] = static_cast<float>(9 * again.band * Puff(note, time));
    }
    return out;
}

Samples Blast(const Note& note) {  // bursts and sinks into the ground
    Samples out = Silence(note.seconds * note.ring * 2.4);
    Noise noise(note.seed);
    Filter dull;
    for (size_t i = 0; i < out.size(); ++i) {
        const double time = TimeOf(i);
        // Here toHz is the floor to which the filter sinks, not the end of a glide. With hz 100,
        // toHz 40 and bright 0.5 it goes from 1000 Hz to about 393 in a fifth of note.seconds.
        if (i % 32 == 0)
            dull.Set(
                note.toHz + (note.hz * (4 + 12 * note.bright) - note.toHz) * std::exp(-time / (0.2 * note.seconds)),
                0.7);
        dull.Feed(noise.Next() * 2.5);
        out[i] = static_cast<float>(std::tanh(2 * dull.low) * Puff(note, time));
    }
    return out;
}

/// Many small sounds, dense at first and then fewer. `grain` adds one of them from a sample on.
template <class Grain>
Samples Scatter(const Note& note, double each, Grain grain) {  // `each`: seconds between two of them
    const double seconds = note.seconds * note.ring;
    // The extra 0.3 s leaves room for grains that start near the end. A grain has to stop at the
    // buffer's size by itself.
    Samples out = Silence(seconds + 0.3);
    Noise noise(note.seed);
    for (double time = 0; time < seconds;) {
        const double left = 1 - time / seconds;
        grain(out, static_cast<size_t>(time * Rate), noise, PitchAt(note, time), noise.Between(0.3, 1) * (0.2 + left));
        // As left goes from 1 to 0 the gaps grow to nearly three times, 1 / 0.35. `each` must be
        // above 0, or time would stand still and the loop never end. Grains draw from the same
        // noise, so one draw more in a grain shifts all that follows.
        time += each * noise.Between(0.3, 1.7) / (0.35 + 0.65 * left);
    }
    return out;
}

void AddAt(Samples& into, size_t from, const Samples& what, double loudness) {
    for (size_t i = 0; i < what.size() && from + i < into.size(); ++i)
        into[from + i] += what[i] * static_cast<float>(loudness);
}

Samples Fire(const Note& note) {  // a breath of flames with crackling in it
    Samples out = Scatter(note, 0.02, [](Samples& into, size_t from, Noise& noise, double, double loudness) {
        Filter snap;
        snap.Set(noise.Between(900, 4500), 2);
        for (size_t i = 0; i < 500 && from + i < into.size(); ++i) {
            // A burst of 30 samples sets the filter ringing, then zeros let it ring out, about 11
            // ms in all.
            snap.Feed(i < 30 ? noise.Next() * 4 : 0);
            into[from + i] += static_cast<float>(snap.band * loudness);
        }
    });
    // With the seed that Scatter uses, the roar would repeat the numbers that place and shape the
    // crackling.
    Noise noise(note.seed + 7);
    Filter roar;
    double flicker = 0;
    for (size_t i = 0; i < out.size(); ++i) {
        const double time = TimeOf(i);
        if (i % 32 == 0) roar.Set(PitchAt(note, time), 0.9);
        flicker += (noise.Next() - flicker) * 0.003;
        roar.Feed(noise.Next());
        out[i] += static_cast<float>(2.2 * roar.band * (1 + 9 * flicker) * Puff(note, time));
    }
    return out;
}

Samples Spark(const Note& note) {  // lightning that jumps
    return Scatter(note, 0.006, [&](Samples& into, size_t from, Noise& noise, double hz, double loudness) {
        Filter snap;
        snap.Set(hz * noise.Between(0.6, 2.2), 3);
        for (size_t i = 0; i < 700 && from + i < into.size(); ++i) {
            // Only 12 samples to set it ringing, so they are fed far stronger than in Fire.
            snap.Feed(i < 12 ? noise.Next() * 30 : 0);
            into[from + i] += static_cast<float>(snap.band * loudness);
        }
    });
}

Samples Water(const Note& note) {  // bubbles: each rises in pitch
    return Scatter(note, 0.028, [](Samples& into, size_t from, Noise& noise, double hz, double loudness) {
        const double first = hz * noise.Between(0.6, 1.7), seconds = noise.Between(0.012, 0.035);
        double phase = 0;
        for (size_t i = 0; i < Rate / 8 && from + i < into.size(); ++i) {
            const double time = TimeOf(i);
            // The pitch climbs by 6 percent in each 10 ms of the bubble.
            phase += Turn * first * (1 + 6 * time) / Rate;
            into[from + i] += static_cast<float>(std::sin(phase) * std::exp(-time / seconds) *
                                                 std::min(1.0, time / 0.002) * loudness);
        }
    });
}

/// A handful of notes of the game's own scale, around the one that is asked for.
template <Instrument one>
Samples Handful(const Note& note, double each) {
    return Scatter(note, each, [&](Samples& into, size_t from, Noise& noise, double hz, double loudness) {
        static constexpr double steps[] = {-5, -2, 0, 3, 5, 7, 10, 12};
        Note grain = note;
        const auto which = std::min<size_t>(7, static_cast<size_t>(noise.Between(0, 8)));
        // hz has already followed the glide, so the grain itself keeps one pitch. Step -5 turns
        // 440 into about 330 Hz.
        grain.hz = grain.toHz = hz * std::exp2(steps[which] / 12);
        // Replaces the note's own ring, which has already stretched the whole scattering, and
        // keeps each grain short.
        grain.ring = 0.35;
        AddAt(into, from, one(grain), loudness);
    });
}
Samples Ice(const Note& note) {
    return Handful<Glass>(note, 0.035);
}
Samples Rattle(const Note& note) {
    return Handful<Block>(note, 0.03);
}

}  // namespace

Instrument FindInstrument(std::string_view name) {
    static constexpr std::pair<std::string_view, Instrument> all[] = {
        {"wood", Wood},       {"block", Block}, {"bell", Bell},   {"glass", Glass}, {"gong", Gong},
        {"metal", Metal},     {"drum", Drum},   {"pluck", Pluck}, {"flute", Flute}, {"horn", Horn},
        {"strings", Strings}, {"bass", Bass},   {"growl", Growl}, {"air", Air},     {"blast", Blast},
        {"fire", Fire},       {"spark", Spark}, {"water", Water}, {"ice", Ice},     {"rattle", Rattle}};
    // The name must match exactly, case included. An instrument can be found only through its
    // entry in this table.
    for (const auto& [known, instrument] : all)
        if (known == name) return instrument;
    return nullptr;
}
