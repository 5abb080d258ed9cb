#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Object.h"
#include "engine/system/Audio.h"

class ZKSoundContainer;
class ZKUnitEntity;

/// One pooled player of one sound.
class ZKSoundWrapper : public engine::Referable {
public:
    void StartSound(float seconds);  // free again after that time of the engine's clock
    void StartSound();               // until it is stopped
    void StartSound(float startDelay, float releaseDelay);
    void StartMusic();
    void Stop();
    void Dispose();  // free, and back under its container; what is heard goes on to its end
    float GetVolume() const;
    float Volumn() const { return source ? source->volume : 0; }
    void SetVolumn(float share);
    void SetMaker(const ZKUnitEntity* unit);  // before it starts; the own champion's sounds stand out

    int ID = -1;
    std::string soundType;  // its sound's name
    engine::Ref<engine::Sound> source;
    engine::Ref<engine::Object> selfTransform;
    ZKSoundContainer* owner = nullptr;
    bool hasPosition = true;  // quieter with the distance from the listening point
    float defaultVolume = 1;
    bool inUse = false;
    int start = 0;  // counts its uses, so that a late release spares the next one

private:
    bool Begin();
};

/// Plays every sound of a scene by name, through players that are made once and used again. Presentation only.
class ZKSoundContainer : public engine::Component {
public:
    static ZKSoundContainer* Singleton() { return *singleton; }  // the newest; null without one

    // All answer null when nothing can be played.
    static ZKSoundWrapper* PlaySound(const std::string& name);
    static ZKSoundWrapper* PlaySound(const std::string& name, ZKUnitEntity* unit, float pitch = 0);
    static ZKSoundWrapper* PlaySound(const std::string& name, ZKUnitEntity* unit, float duration, bool loop,
                                     float pitch);
    static ZKSoundWrapper* PlaySound(const std::string& name, engine::Vector3 point,
                                     const ZKUnitEntity* maker = nullptr);
    static ZKSoundWrapper* PlaySound(const std::string& name, engine::Vector3 point, float duration, bool loop,
                                     const ZKUnitEntity* maker = nullptr);
    static ZKSoundWrapper* PlayVoice(const std::string& name);
    static ZKSoundWrapper* PlayBGM(const std::string& name);
    static ZKSoundWrapper* PlayBGM(const char* name) { return PlayBGM(std::string(name)); }  // or it would be a bool
    static void PlayBGM(bool on);
    static void EndBGM();  // fades out
    /// Ends a battle: its music gives way to this call, and the call to the music of the lobby.
    static void PlayFanfare(const std::string& name);
    static ZKSoundWrapper* GetSound(const std::string& name);  // a free player
    static void SetVolumn(float share);

    void Loaded() override;

    std::map<std::string, std::vector<std::unique_ptr<ZKSoundWrapper>>, std::less<>> contSoundObject;
    static inline engine::Single<engine::Ref<ZKSoundWrapper>> swBGM;  // the music, which goes on from scene to scene

private:
    static std::unique_ptr<ZKSoundWrapper> CreateNewSound(const std::string& name, ZKSoundContainer* owner);
    static ZKSoundWrapper* GetMusic(const std::string& name);
    static void Start(ZKSoundWrapper& sound, float duration, bool loop);
    static inline engine::Single<engine::Ref<ZKSoundContainer>> singleton;
    static inline engine::Single<std::map<std::string, std::unique_ptr<ZKSoundWrapper>>> music;  // belongs to no scene
};

/// Where the player listens: the ground that the camera looks at.
class TopDownAudioListener : public engine::Component {
public:
    static engine::Vector3 Position() { return *instance ? (*instance)->listenPosition : engine::Zero; }

    void Loaded() override { *instance = this; }
    void Frame() override;

    engine::Ref<engine::Object> mainCamera;
    engine::Vector3 listenPosition;

private:
    static inline engine::Single<engine::Ref<TopDownAudioListener>> instance;
};

/// Shows the objects that carry a scene's music while the player wants music.
class ZKBackgroundSoundSystem : public engine::Component {
public:
    void Frame() override;

    std::vector<engine::Ref<engine::Object>> BGMList;
    bool mute = true;  // the setting that it followed last
};

void RegisterZKSoundContainer();
