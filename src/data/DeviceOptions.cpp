/*
 * Keeps the player's switches in memory and in the device's settings.
 */
#include "data/DeviceOptions.h"

#include "engine/base/Ref.h"
#include "engine/system/Settings.h"

DeviceOptions* DeviceOptions::Singleton() {
    static engine::Single<DeviceOptions> options;
    return &*options;
}

void DeviceOptions::Load() {
    const auto load = [](const char* key, bool& option) {
        // A key never stored leaves the option at its default, which is on; reading it blindly
        // could not tell "off" from "not set".
        if (engine::Settings::Has(key)) option = engine::Settings::Int(key) != 0;
    };
    load(PREFERENCEKEY_SOUND_BGM, music);
    load(PREFERENCEKEY_SOUND_FX, effects);
    load(PREFERENCEKEY_VIRTUALPAD, virtualPad);
    load(PREFERENCEKEY_ALARM, alarm);
}

// Changes memory and settings together, so the next Load gives the same value.
void DeviceOptions::Store(const char* key, bool& option, bool on) {
    option = on;
    engine::Settings::SetInt(key, on ? 1 : 0);
}
