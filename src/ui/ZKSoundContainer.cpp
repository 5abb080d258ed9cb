/*
 * Plays effects, voices and music through reusable wrappers, each around one engine sound.
 * `PlaySound` takes an idle wrapper from the pool of its name, or makes one, places it and starts
 * it, usually with a timer that gives it back. Music has one wrapper per name outside the pool,
 * and `swBGM` points to the current one. The delayed tasks rely on `start`: it goes up at each
 * beginning, stop and release, and a task that carries an older number does nothing. Loudness
 * falls with the distance from the point that `TopDownAudioListener` finds.
 */
#include "ui/ZKSoundContainer.h"

#include "data/DeviceOptions.h"
#include "data/ZKGameDataDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKIDGenerator.h"
#include "data/ZKUtility.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Task.h"
#include "engine/draw/Camera.h"
#include "engine/scene/App.h"
#include "engine/scene/Physics.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKUnitEntity.h"

using engine::Vector3;

namespace {

// About 17.3 units. As squares are compared, the volume falls slowly near the point and faster
// further out.
constexpr float SilentFromSqr = 300;  // squared distance from the listening point

float LoudnessOf(const std::string& name) {
    const auto has = [&](std::string_view part) { return name.find(part) != std::string::npos; };
    return has("Minion") || has("Monster") ? 0.4f : has("Voice") || has("BGM") ? 1.0f : 0.7f;
}

engine::Task ReleaseLater(engine::Ref<ZKSoundWrapper> sound, int start, float seconds) {
    co_await engine::WaitForSeconds{seconds};
    // The wrapper may have been stopped or started anew during the wait; releasing it then would
    // disturb its next use.
    if (sound && sound->start == start) sound->Dispose();
}

engine::Task PlayLater(engine::Ref<ZKSoundWrapper> sound, int start, float startDelay, float releaseDelay) {
    co_await engine::WaitForSeconds{startDelay};
    if (!sound || sound->start != start || !sound->source) co_return;
    sound->source->volume = sound->GetVolume();
    sound->source->Play();
    co_await ReleaseLater(sound, start, releaseDelay);
}

}  // namespace

// ZKSoundWrapper -----------------------------------------------------------------------------------------------------

bool ZKSoundWrapper::Begin() {
    // With effects off `inUse` stays false, so the wrapper can be handed out again at once.
    if (!DeviceOptions::Singleton()->effects || !source) return false;
    source->volume = GetVolume();
    source->Play();
    inUse = true;
    ++start;
    return true;
}

void ZKSoundWrapper::StartSound(float seconds) {
    if (Begin()) engine::Start(owner, ReleaseLater(this, start, seconds));
}

void ZKSoundWrapper::StartSound() {
    Begin();
}

void ZKSoundWrapper::StartSound(float startDelay, float releaseDelay) {
    if (!DeviceOptions::Singleton()->effects || !source) return;
    source->volume = GetVolume();
    // Taken from now on, not only after the delay, or `GetSound` would give the still silent
    // wrapper to another caller.
    inUse = true;
    engine::Start(owner, PlayLater(this, ++start, startDelay, releaseDelay));
}

// Obeys the music option, not that of the effects, and restores the volume that a fade has
// lowered.
void ZKSoundWrapper::StartMusic() {
    if (!DeviceOptions::Singleton()->music || !source) return;
    source->volume = GetVolume();
    source->Play();
    inUse = true;
    ++start;
}

void ZKSoundWrapper::Stop() {
    if (source) source->Stop();
    inUse = false;
    // Ends waiting tasks, too: a delayed start, a release or a fade finds another number and
    // quits.
    ++start;
}

void ZKSoundWrapper::Dispose() {
    // Brings the object back under the container in case it was attached elsewhere; music has no
    // owner and stays where it is.
    if (selfTransform && owner) selfTransform->SetParent(owner->object);
    inUse = false;
    ++start;
}

float ZKSoundWrapper::GetVolume() const {
    if (!hasPosition || !selfTransform) return defaultVolume;
    const float distance = (TopDownAudioListener::Position() - selfTransform->Position()).SqrLength();
    // With a default of 0.7 and a distance of 10 units, 100 / 300 leaves two thirds, about 0.47.
    return (1 - std::min(1.0f, distance / SilentFromSqr)) * defaultVolume;
}

void ZKSoundWrapper::SetVolumn(float share) {
    if (source) source->volume = defaultVolume * share;
}

void ZKSoundWrapper::SetMaker(const ZKUnitEntity* unit) {
    if (source) source->isNear = unit && unit == ZKScene_GamePlay::OwnHero();
}

// ZKSoundContainer ---------------------------------------------------------------------------------------------------

void ZKSoundContainer::Loaded() {
    if (!engine::App::Unseen()) *singleton = this;  // nor is it heard
    object->SetPosition(engine::Zero);
}

std::unique_ptr<ZKSoundWrapper> ZKSoundContainer::CreateNewSound(const std::string& name, ZKSoundContainer* owner) {
    const std::string path = "Base/Sound/" + name;
    if (!engine::SoundExists(path)) {
        engine::Log::Debug("Cannot create sound resource type={0}", name);
        return nullptr;
    }
    auto sound = std::make_unique<ZKSoundWrapper>();
    sound->ID = ZKIDGenerator::Presentation()->GenerateID(ZKGameDataDefine::ENTITYTYPE_SOUND);
    sound->soundType = name;
    sound->defaultVolume = LoudnessOf(name);
    sound->owner = owner;
    sound->selfTransform = engine::Object::Make(name, owner ? owner->object : nullptr);
    sound->source = sound->selfTransform->Add<engine::Sound>();
    sound->source->clip = path;
    sound->source->isCall = name.starts_with("Voice/") || name.starts_with("Sign_") || name == "Destruction";
    return sound;
}

ZKSoundWrapper* ZKSoundContainer::GetSound(const std::string& name) {
    ZKSoundContainer* container = Singleton();
    if (!container || name.empty()) return nullptr;
    // A new name gets an empty list. The list grows when all its players are in use, so the same
    // sound can overlap itself.
    auto& players = container->contSoundObject[name];
    for (const auto& player : players)
        if (!player->inUse) return player.get();
    auto player = CreateNewSound(name, container);
    return player ? players.emplace_back(std::move(player)).get() : nullptr;
}

void ZKSoundContainer::Start(ZKSoundWrapper& sound, float duration, bool loop) {
    sound.source->loop = loop;
    // A positive duration counts even for a loop; a loop without one has no timer and plays until
    // it is stopped; anything else is released after the clip's length.
    if (duration > 0)
        sound.StartSound(duration);
    else if (loop)
        sound.StartSound();
    else
        sound.StartSound(sound.source->Length());
}

ZKSoundWrapper* ZKSoundContainer::PlaySound(const std::string& name) {
    return PlaySound(name, nullptr, 0, false, 0);
}

ZKSoundWrapper* ZKSoundContainer::PlaySound(const std::string& name, ZKUnitEntity* unit, float pitch) {
    return PlaySound(name, unit, 0, false, pitch);
}

// A unit that the camera doesn't see makes no sound, and the result is null. Without a unit no
// distance counts, and the sound has its default volume.
ZKSoundWrapper* ZKSoundContainer::PlaySound(const std::string& name, ZKUnitEntity* unit, float duration, bool loop,
                                            float pitch) {
    if (!Singleton()) return nullptr;
    ZKSoundWrapper* sound = GetSound(name);
    if (!sound) {
        engine::Log::Error("Not found sound file : {0}", name);
        return nullptr;
    }
    if (unit && !unit->VisibleToCamera()) {
        sound->Dispose();
        return nullptr;
    }
    // Place and `hasPosition` must be set before `Start`, which works out the volume from them.
    sound->selfTransform->SetPosition(unit ? unit->Position() : engine::Zero);
    sound->hasPosition = unit != nullptr;
    sound->SetMaker(unit);
    if (pitch > 0) sound->source->pitch = pitch;
    Start(*sound, duration, loop);
    return sound;
}

ZKSoundWrapper* ZKSoundContainer::PlaySound(const std::string& name, Vector3 point, const ZKUnitEntity* maker) {
    return PlaySound(name, point, 0, false, maker);
}

ZKSoundWrapper* ZKSoundContainer::PlaySound(const std::string& name, Vector3 point, float duration, bool loop,
                                            const ZKUnitEntity* maker) {
    if (!Singleton() || ZKGlobalData::Singleton()->isRejoining) return nullptr;
    ZKSoundWrapper* sound = GetSound(name);
    if (!sound) {
        engine::Log::Error("Not found sound file {0}", name);
        return nullptr;
    }
    if (!ZKUtility::IsPositionVisibleToCamera(point)) {
        sound->Dispose();
        return nullptr;
    }
    sound->selfTransform->SetPosition(point);
    sound->hasPosition = true;
    sound->SetMaker(maker);
    Start(*sound, duration, loop);
    return sound;
}

ZKSoundWrapper* ZKSoundContainer::PlayVoice(const std::string& name) {
    return PlaySound("Voice/" + name);
}

// Reaches the pooled effects and voices that exist now, but not the music, which is kept apart
// from them.
void ZKSoundContainer::SetVolumn(float share) {
    if (!Singleton()) return;
    for (const auto& [name, players] : Singleton()->contSoundObject)
        for (const auto& player : players)
            player->SetVolumn(share);
}

// Music --------------------------------------------------------------------------------------------------------------

ZKSoundWrapper* ZKSoundContainer::GetMusic(const std::string& name) {
    auto& player = (*music)[name];
    if (player) return player.get();
    player = CreateNewSound("BGM/" + name, nullptr);
    if (!player) return nullptr;
    player->hasPosition = false;
    player->source->loop = true;
    engine::Survive(player->selfTransform);
    return player.get();
}

ZKSoundWrapper* ZKSoundContainer::PlayBGM(const std::string& name) {
    if (!Singleton()) return nullptr;
    ZKSoundWrapper* next = GetMusic(name);
    if (!next) {
        engine::Log::Error("Not found sound file {0}", name);
        return nullptr;
    }
    // Music that plays already isn't restarted. One that is fading out is no longer `swBGM`, so it
    // goes on to `StartMusic`, which raises its number and thereby ends the fade if music is
    // switched on.
    if (next == *swBGM && next->inUse) return next;
    EndBGM();
    next->StartMusic();
    *swBGM = next;
    return next;
}

void ZKSoundContainer::PlayBGM(bool on) {
    // `swBGM` stays set after a stop, so the same music can return. The option must be on before
    // this is called with true, since `StartMusic` checks it.
    if (ZKSoundWrapper* playing = *swBGM) on ? playing->StartMusic() : playing->Stop();
}

static engine::Task FadeOut(engine::Ref<ZKSoundWrapper> music, int start) {
    constexpr float seconds = 1.5f;
    for (float left = seconds; left > 0; left -= engine::Clock::FrameTime()) {
        if (!music || music->start != start) co_return;
        // Falls in a straight line: after 0.5 of the 1.5 seconds, 1.0 / 1.5 or about 0.67 of the
        // volume is left.
        music->SetVolumn(left / seconds);
        co_await engine::NextFrame{};
    }
    if (music && music->start == start) music->Stop();
}

// The music is forgotten at once while its fade runs on, so the next one can begin meanwhile.
void ZKSoundContainer::EndBGM() {
    if (ZKSoundWrapper* playing = *swBGM) engine::Start(playing->source, FadeOut(playing, playing->start));
    *swBGM = nullptr;
}

static engine::Task PlayLobbyMusicAfter(float seconds) {
    co_await engine::WaitForSeconds{seconds};
    ZKSoundContainer::PlayBGM("BGM_Main");
}

void ZKSoundContainer::PlayFanfare(const std::string& name) {
    EndBGM();
    const ZKSoundWrapper* fanfare = PlayVoice(name);
    if (fanfare) engine::Start(Singleton(), PlayLobbyMusicAfter(fanfare->source->Length()));
}

// The listener and the music's objects -------------------------------------------------------------------------------

void TopDownAudioListener::Frame() {
    if (!ZKSoundContainer::Singleton()) return;
    const engine::Object* camera = mainCamera;
    if (!camera && engine::Camera::Main()) camera = engine::Camera::Main()->object;
    engine::RayHit hit;
    // The listening point is where the camera's view meets something, not the camera's own place.
    // When the ray hits nothing within 1000 units, it is the origin.
    listenPosition = engine::Zero;
    if (camera && engine::Physics::Cast({camera->Position(), camera->Forward()}, hit, 1000)) listenPosition = hit.point;
}

void ZKBackgroundSoundSystem::Frame() {
    const bool music = DeviceOptions::Singleton()->music;
    // `mute` holds the setting applied last, true while music is on, so the objects are switched
    // only when it changes.
    if (music == mute) return;
    mute = music;
    for (const auto& each : BGMList)
        if (each) each->SetVisible(music);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKSoundContainer() {
    engine::Describe<ZKSoundContainer>("ZKSoundContainer");
    engine::Describe<TopDownAudioListener>("TopDownAudioListener").Fields<&TopDownAudioListener::mainCamera>();
    engine::Describe<ZKBackgroundSoundSystem>("ZKBackgroundSoundSystem").Fields<&ZKBackgroundSoundSystem::BGMList>();
}
