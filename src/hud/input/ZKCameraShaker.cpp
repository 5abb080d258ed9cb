/*
 * Jolts its object about a remembered place: each start stores that place and a strength, and
 * every frame sets a fresh random offset from it, so offsets don't add up. The fading shake and
 * the timed one run independently.
 */
#include "hud/input/ZKCameraShaker.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"

void ZKCameraShaker::Loaded() {
    *singleton = this;
}

void ZKCameraShaker::RememberPlace() {
    originPosition = object->Position();
    originRotation = object->Rotation();
}

void ZKCameraShaker::CameraShake(float STime, float Sfrequency) {
    RememberPlace();
    shake_time = STime;
    shake_frequency = Sfrequency;
}

void ZKCameraShaker::Shake(float Decay, float Intensity) {
    RememberPlace();
    engine::Log::Debug("Decay={0} Intensity={1}", Decay, Intensity);
    shake_decay = Decay;
    shake_intensity = Intensity;
}

void ZKCameraShaker::MoveBy(float distance) {
    object->SetPosition(originPosition + engine::Random::InSphere() * distance);
}

void ZKCameraShaker::Frame() {
    if (shake_intensity > 0) {
        MoveBy(shake_intensity);
        // Scaled by frame time: Intensity 1 with Decay 2 fades out in half a second at any frame
        // rate.
        shake_intensity -= shake_decay * engine::Clock::FrameTime();
    }
    if (shake_time > 0) {
        MoveBy(shake_frequency);
        shake_time -= engine::Clock::FrameTime();
    }
}
