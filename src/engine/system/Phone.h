#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/Math.h"

namespace engine {

/// The program that started the game and speaks for the phone: configuration, country, permissions. Without it there is
/// no configuration, the country is "KR", the language "KO", and every permission counts as granted.
class Host {
public:
    /// What it answers. Tests and settings change it; an empty value means the answer of this machine.
    struct Answers {
        bool present = true;
        std::optional<std::string> configuration;  // else the resource "Config"
        std::optional<std::string> country;        // else from the environment, else "KR"
        std::optional<std::string> locale;         // "ko_KR"; else from the environment, else "KO"
        bool permissionGranted = true;
        std::string permissionAnswer = "true";  // to a request, in the next frame
    };
    static Answers& Set();

    static bool Present();
    static std::string Configuration();  // INI text; empty when there is none
    static std::string Country();
    static std::string Locale();
    static bool PermissionGranted();
    static void RequestPermission(std::function<void(const std::string&)> answer);
    static void OpenAppSettings();
    static void Greet(const std::string& object, const std::string& operation);  // answers a word, to try the way

    /// Hands a text to an object of that name, as the host does: nothing when there is none.
    static void SendTo(const std::string& object, const std::string& operation, const std::string& text);
};

/// The machine that the game runs on.
class Device {
public:
    static std::string Platform();  // "Linux"
    static bool Handheld();
    static std::string Id();  // random, made and stored at first use
    static std::string System();
    static std::string Model();
    static Rect SafeArea();                             // pixels from the bottom left: free of notches and corners
    static void SetSafeArea(std::optional<Rect> area);  // none: the whole window
};

/// Opens a web page, http and https only; headless it is a log line. False for any other address.
bool OpenUrl(const std::string& url);

}  // namespace engine
