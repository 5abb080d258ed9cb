#pragma once

/// What the player has switched on or off on this device.
class DeviceOptions {
public:
    static constexpr const char* PREFERENCEKEY_SOUND_BGM = "SoundBGM";
    static constexpr const char* PREFERENCEKEY_SOUND_FX = "SoundFX";
    static constexpr const char* PREFERENCEKEY_VIRTUALPAD = "VirtualPad";
    static constexpr const char* PREFERENCEKEY_ALARM = "Alarm";

    static DeviceOptions* Singleton();
    DeviceOptions() { Load(); }

    void Load();
    void SetMusic(bool on) { Store(PREFERENCEKEY_SOUND_BGM, music, on); }
    void SetEffects(bool on) { Store(PREFERENCEKEY_SOUND_FX, effects, on); }
    void SetVirtualPad(bool on) { Store(PREFERENCEKEY_VIRTUALPAD, virtualPad, on); }
    void SetAlarm(bool on) { Store(PREFERENCEKEY_ALARM, alarm, on); }

    bool music = true, effects = true;  // heard
    bool virtualPad = true;             // steers the champion
    bool alarm = true;                  // the phone tells what happens while nobody plays

private:
    static void Store(const char* key, bool& option, bool on);
};
