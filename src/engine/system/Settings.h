#pragma once

#include <string>
#include <string_view>

namespace engine {

/// Small values that the device keeps between runs, by key. Each change is on disk when the call returns.
class Settings {
public:
    static int Int(std::string_view key);           // 0 when absent or a text
    static std::string Text(std::string_view key);  // "" when absent or a number
    static void SetInt(std::string_view key, int value);
    static void SetText(std::string_view key, std::string_view value);
    /// The stored text. Where there is none it is this one from now on, also for other copies of the game that come at
    /// the same time.
    static std::string KeepText(std::string_view key, std::string_view first);
    static bool Has(std::string_view key);
    static void Delete(std::string_view key);
};

}  // namespace engine
