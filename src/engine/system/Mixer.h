#pragma once

#include <atomic>
#include <memory>
#include <string>

namespace engine {

class Sound;
struct SoundClip;

/// A clip that is being heard. The main thread sets what is atomic, the sound device's thread keeps the rest.
struct Voice {
    std::atomic<float> volume = 1, pitch = 1;
    std::atomic<float> joined = 0;  // the loudest of those that have become one with it
    std::atomic<bool> stopped = false;

    std::shared_ptr<const SoundClip> clip;
    std::shared_ptr<class SoundStream> stream;  // of long clips, which are read while they play
    bool loop = false;
    bool isCall = false, isNear = false;
    float loudness = 1;         // goes after the volume little by little, so that nothing clicks
    double place = 0;           // in frames of the clip, or of what the stream has read last
    float left = 0, right = 0;  // what was sent last: fades out when the voice ends, for the same reason
};

/// Mixes all voices for the sound device. Nothing is heard in a headless run or without a device.
class Mixer {
public:
    static constexpr int MostVoices = 64;  // the quietest give way

    /// Begins to play; null when nothing can be heard.
    static std::shared_ptr<Voice> Play(const Sound& sound);
    static float Length(const std::string& path);
    /// Writes that many stereo frames of all voices: the device's own way of asking, also open to tests.
    static void Mix(float* out, int frames);
    /// Plays as if there were a device, which only `Mix` drives.
    static void Pretend();

    static constexpr int Rate = 44100;
};

}  // namespace engine
