/*
 * Keeps a sound's own clock beside the voice that the mixer gives it, so that playing, looping and
 * ending are decided here even when there is no voice.
 */
#include "engine/system/Audio.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/system/Mixer.h"

namespace engine {

void Sound::Shown() {
    if (automatic) Play();
}

void Sound::Hidden() {
    Stop();
}

void Sound::Play() {
    Stop();
    length = SoundLength(clip);
    if (length <= 0) {
        if (!clip.empty()) Log::Debug("No sound {0}", clip);
        return;
    }
    playing = true;
    time = 0;
    voice = Mixer::Play(*this);
}

void Sound::Stop() {
    // The voice may be held elsewhere too, so it is marked before this reference is dropped.
    if (voice) voice->stopped = true;
    voice = nullptr;
    playing = false;
}

void Sound::Advance(float seconds) {
    if (!playing) return;
    time += seconds * std::max(pitch, 0.0f);
    if (time >= length && !loop) return Stop();
    // With a length of 2, a time of 5.5 wraps to 1.5.
    if (loop) time = std::fmod(time, length);
    if (voice) {
        voice->volume = volume;
        voice->pitch = pitch;
    }
}

float Sound::Length() const {
    return SoundLength(clip);
}

float SoundLength(const std::string& path) {
    return Mixer::Length(path);
}

bool SoundExists(const std::string& path) {
    return SoundLength(path) > 0;
}

}  // namespace engine
