/*
 * Plays generated WAV files and checks them in two ways: by the game's clock, asking whether a
 * sound still plays, and by the mixed samples. The files hold one constant value, so the expected
 * output is plain arithmetic: sample / 32768 × volume. Tests that read samples call
 * `Mixer::Pretend` first and then draw frames themselves, and each draw moves the playing sounds
 * on.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <vector>

#include "engine/system/Audio.h"
#include "engine/system/Mixer.h"
#include "support/TestContent.h"

using namespace engine;

namespace {

/// A WAV file of a constant tone's value, mono, 16 bits.
std::string Wav(float seconds, int rate, int16_t value) {
    const auto frames = static_cast<uint32_t>(seconds * static_cast<float>(rate));
    std::string file;
    // Appends the raw bytes of a number, so its type decides the field's width. WAV is
    // little-endian, as the machine must be too.
    const auto add = [&file](auto number) { file.append(reinterpret_cast<const char*>(&number), sizeof number); };
    file += "RIFF";
    // The RIFF size leaves out its own first 8 bytes, so 36 of the 44 header bytes count. A tenth
    // of a second at 22050 has 2205 frames: 4410 bytes of data, 4446 here.
    add(uint32_t{36 + frames * 2});
    file += "WAVEfmt ";
    add(uint32_t{16});
    add(uint16_t{1});
    add(uint16_t{1});
    add(static_cast<uint32_t>(rate));
    add(static_cast<uint32_t>(rate * 2));
    add(uint16_t{2});
    add(uint16_t{16});
    file += "data";
    add(uint32_t{frames * 2});
    for (uint32_t i = 0; i < frames; ++i)
        add(value);
    return file;
}

Sound* Make(const std::string& clip) {
    auto* sound = Object::Make("Sound")->Add<Sound>();
    sound->clip = clip;
    return sound;
}

std::vector<float> Mixed(int frames) {
    // Two floats a frame, left and right in turn: index 50 is the left side of frame 25.
    std::vector<float> out(static_cast<size_t>(frames) * 2);
    Mixer::Mix(out.data(), frames);
    return out;
}

}  // namespace

TEST(Sound, RunsOnTheClockWithoutADevice) {
    TestContent content{{"Beep.wav", Wav(0.5f, 22050, 8000)}, {"Broken.wav", "RIFFnothing"}};
    EXPECT_NEAR(SoundLength("Beep"), 0.5f, 1e-4f);
    EXPECT_EQ(SoundLength("Broken"), 0);
    EXPECT_FALSE(SoundExists("Missing"));

    Sound* sound = Make("Beep");
    sound->Play();
    // The clip lasts 0.5 seconds: 0.4 have passed here, 0.6 after one more frame.
    content.app.Run(2, 0.2f);
    EXPECT_TRUE(sound->Playing());
    content.app.Run(1, 0.2f);
    EXPECT_FALSE(sound->Playing());

    sound->pitch = 2;  // twice as fast: over in a quarter of a second
    sound->Play();
    content.app.Run(2, 0.15f);
    EXPECT_FALSE(sound->Playing());

    sound->loop = true;
    sound->Play();
    content.app.Run(20, 0.2f);
    EXPECT_TRUE(sound->Playing());
    sound->object->SetVisible(false);
    EXPECT_FALSE(sound->Playing());
}

TEST(Sound, IsMixedWithItsVolumeAndEnds) {
    TestContent content{{"Beep.wav", Wav(0.1f, 22050, 16384)}};
    Mixer::Pretend();
    Sound* sound = Make("Beep");
    sound->volume = 0.5f;
    sound->Play();
    // 16384 / 32768 is 0.5, and half the volume makes 0.25.
    EXPECT_NEAR(Mixed(100)[50], 0.25f, 1e-3f);

    Sound* second = Make("Beep");
    second->Play();
    EXPECT_NEAR(Mixed(3000).back(), 0.5f, 1e-3f) << "what begins at once is one sound, as loud as the louder";
    second->Play();
    EXPECT_NEAR(Mixed(100)[50], 0.9f, 0.05f) << "denser, not cut off";
    second->Stop();
    sound->Stop();
    // A stopped sound fades, so these frames are drawn before silence is expected.
    Mixed(4000);  // fades out
    EXPECT_EQ(Mixed(10)[5], 0);

    // The loud one starts first, so dropping simply the oldest voice would lose it.
    for (int i = 0; i < Mixer::MostVoices + 10; ++i) {  // the quiet ones give way to the loud one
        Sound* quiet = Make("Beep");
        quiet->volume = i == 0 ? 1.0f : 0.0f;
        quiet->loop = true;
        quiet->Play();
    }
    EXPECT_NEAR(Mixed(100)[50], 0.5f, 1e-3f);
}

TEST(Sound, GivesWayToACall) {
    TestContent content{{"Beep.wav", Wav(3, 22050, 8192)}, {"Call.wav", Wav(0.5f, 22050, 0)}};
    Mixer::Pretend();
    Make("Beep")->Play();
    EXPECT_NEAR(Mixed(100)[50], 0.25f, 1e-3f);
    Sound* call = Make("Call");
    call->isCall = true;
    call->Play();
    // The call's own samples are zero, so this is the beep alone, lowered from 0.25 to 0.35 of
    // that. A quarter second in, the half-second call still runs.
    EXPECT_NEAR(Mixed(Mixer::Rate / 4).back(), 0.0875f, 1e-3f);
    Mixed(Mixer::Rate / 2);  // until the call has ended
    // Two more seconds bring the volume back, and the three-second beep is not over yet.
    EXPECT_NEAR(Mixed(Mixer::Rate * 2).back(), 0.25f, 2e-3f);
}

TEST(Sound, StandsOutWhenItIsNear) {
    TestContent content{{"Beep.wav", Wav(3, 22050, 8192)}};
    Mixer::Pretend();
    Make("Beep")->Play();
    EXPECT_NEAR(Mixed(1000).back(), 0.25f, 1e-3f);
    Sound* near = Make("Beep");
    near->isNear = true;
    near->Play();
    EXPECT_GT(Mixed(1000).back(), 0.26f) << "also when it has become one with another";
}
