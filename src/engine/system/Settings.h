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
    static bool Has(std::string_view key);
    static void Delete(std::string_view key);
};

}  // namespace engine
