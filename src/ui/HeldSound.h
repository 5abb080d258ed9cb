#pragma once

#include <string>

#include "engine/base/Ref.h"
#include "ui/ZKSoundContainer.h"

/// A sound that goes on at a unit until somebody ends it. Empty where nothing can be heard.
class HeldSound {
public:
    HeldSound() = default;
    HeldSound(const std::string& name, ZKUnitEntity* unit)
        : sound(ZKSoundContainer::PlaySound(name, unit, 0, true, 0)) {}

    void End() {
        if (sound) {
            sound->Stop();
            sound->Dispose();
        }
        sound = nullptr;
    }

private:
    engine::Ref<ZKSoundWrapper> sound;
};
