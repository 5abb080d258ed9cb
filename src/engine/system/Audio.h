#pragma once

#include <memory>
#include <string>

#include "engine/scene/Object.h"

namespace engine {

/// Plays one clip, the same loudness everywhere: the game computes what distance takes. Without a device all of it
/// runs on the clock, silently.
class Sound : public Component {
public:
    static constexpr bool Animates = true;

    void Shown() override;
    void Hidden() override;
    void Advance(float seconds);

    void Play();  // from the start
    void Stop();
    bool Playing() const { return playing; }
    float Length() const;  // of the clip, seconds; 0 when there is none

    std::string clip;  // path without extension
    float volume = 1;
    float pitch = 1;
    bool loop = false;
    bool automatic = false;  // "auto" in data: plays when shown
    bool isCall = false;     // everything else is quieter while it sounds
    bool isNear = false;     // stands out a little from all others

private:
    bool playing = false;
    float time = 0, length = 0;  // of the playing clip, in its own seconds
    std::shared_ptr<struct Voice> voice;
};

float SoundLength(const std::string& path);  // 0 when there is no such sound
bool SoundExists(const std::string& path);

}  // namespace engine
