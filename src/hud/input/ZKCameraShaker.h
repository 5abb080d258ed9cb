#pragma once

#include "engine/scene/Object.h"

/// Shakes its object, most often a camera. The object stays where the last shake put it.
class ZKCameraShaker : public engine::Component {
public:
    static ZKCameraShaker* Singleton() { return *singleton; }  // the newest; null when there is none

    void Loaded() override;
    void Frame() override;

    void CameraShake(float STime, float Sfrequency);  // for that time, that far
    void Shake(float Decay, float Intensity);         // that far at first, less by `Decay` a second

    engine::Vector3 originPosition;
    engine::Quaternion originRotation;
    float shake_decay = 0, shake_intensity = 0;
    float shake_time = 0, shake_frequency = 0;

private:
    void RememberPlace();
    void MoveBy(float distance);
    static inline engine::Single<engine::Ref<ZKCameraShaker>> singleton;
};
