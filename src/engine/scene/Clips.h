#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Object.h"

namespace engine {

enum class Wrap { Once, Loop, Hold, BackAndForth };

/// One clip as its file tells it. Its length is simulation data: every client and every headless run reads the same.
struct ClipData {
    struct Key {
        float time = 0;
        Vector3 value;        // a turn in Euler degrees
        Quaternion rotation;  // of a turn
    };
    struct Track {
        std::string bone;  // name of an object below the one that has the `Clips`; empty: that one itself
        std::vector<Key> turn, place, scale;
    };
    std::string name;
    float length = 0;  // seconds
    Wrap wrap = Wrap::Once;
    std::vector<Track> tracks;
};

/// The clips of one file, read once and shared.
struct ClipFile {
    std::vector<ClipData> clips;
    const ClipData* Find(std::string_view name) const;
};
std::shared_ptr<const ClipFile> LoadClips(const std::string& path);  // null when there is no such file
void DropUnusedClips();

/// One clip on one model: everything may be written at any time.
struct ClipState {
    const ClipData* clip = nullptr;
    float speed = 1;  // negative runs backwards
    float time = 0;
    float weight = 0;
    int layer = 0;  // a higher one covers lower ones by its weight
    bool enabled = false;
    Wrap wrap = Wrap::Once;

    const std::string& Name() const { return clip->name; }
    float Length() const { return clip->length; }
    float Fraction() const { return Length() > 0 ? time / Length() : 0; }
    void SetFraction(float f) { time = f * Length(); }

    // Kept by the player.
    float fadeTo = 1, fadeSpeed = 0;  // weight a second; 0: no fade
    float ending = 0;                 // seconds for which the last pose of a clip that is over still blends out
    bool wayBack = false;             // back and forth: on the way back
};

/// Plays the clips of a model by moving its bones. Time, weight and pose are presentation and never reach a step.
class Clips : public Component {
public:
    static constexpr bool Animates = true;
    static constexpr float DefaultFade = 0.3f;

    void CrossFade(std::string_view name, float seconds = DefaultFade);  // a running clip keeps its time
    void Play(std::string_view name = {});                               // at once, from its start; first clip if empty
    void Stop();                                                         // all clips; keeps the pose
    void Stop(std::string_view name);
    bool Playing() const;
    bool Playing(std::string_view name) const;

    ClipState* State(std::string_view name);    // null when there is no such clip
    std::vector<ClipState>& States();           // in the file's order
    float Length(std::string_view name) const;  // 0 when there is no such clip
    void SetFile(const std::string& path);
    const std::string& File() const { return file; }

    void Loaded() override;
    void Shown() override;
    void Advance(float seconds);  // stage 8 of the frame

    bool automatic = false;  // "auto" in data: the first clip starts anew whenever the object is shown

private:
    struct Bone;
    struct Part {
        int state = 0, layer = 0;
        float weight = 0;
    };
    void Bind();
    void Pose();
    void PoseBone(Bone& bone) const;

    std::string file;
    std::shared_ptr<const ClipFile> data;
    std::vector<ClipState> states;
    std::vector<std::shared_ptr<Bone>> bones;
    std::vector<Part> parts;  // what the present pose is made of, low layers first
    bool bound = false, posing = false;
};

}  // namespace engine
