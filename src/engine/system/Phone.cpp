/*
 * Answers what the game asks of its host program and of the machine it runs on, here a Linux
 * desktop. Host looks first at the changeable answers behind Set, then at the environment or a
 * resource, and last at fixed defaults. Its replies to the game go through Post, so they come
 * after the asking call has returned. Device and OpenUrl ask the system, the settings, the app or
 * SDL.
 */
#include "engine/system/Phone.h"

#include <SDL.h>
#include <sys/utsname.h>

#include <cstdlib>
#include <fstream>
#include <random>

#include "engine/base/Log.h"
#include "engine/base/Post.h"
#include "engine/base/Task.h"
#include "engine/scene/App.h"
#include "engine/scene/Object.h"
#include "engine/scene/Resources.h"
#include "engine/scene/Scene.h"
#include "engine/system/Http.h"
#include "engine/system/Settings.h"

namespace engine {

static Single<Host::Answers> hostAnswers;

/// Language and country of the environment, such as "ko_KR"; empty when it names none.
static std::string EnvironmentLocale() {
    // In the order of precedence that POSIX gives them. The first one with a value decides, even
    // when it names no country.
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        if (!value || !*value) continue;  // an empty one counts as not set
        // "ko_KR.UTF-8" becomes "ko_KR". "C" fails the test below for its length, "POSIX" for its
        // third letter.
        const std::string locale = std::string(value).substr(0, std::string_view(value).find_first_of(".@"));
        return locale.size() == 5 && locale[2] == '_' ? locale : "";
    }
    return "";
}

Host::Answers& Host::Set() {
    return *hostAnswers;
}

bool Host::Present() {
    return Set().present;
}

std::string Host::Configuration() {
    if (!Present()) return "";
    // A configuration set to an empty text counts as an answer and keeps the resource from being
    // read.
    if (Set().configuration) return *Set().configuration;
    return Resources::Text("Config").value_or("");
}

std::string Host::Country() {
    if (!Present()) return "KR";
    if (Set().country) return *Set().country;
    const std::string locale = EnvironmentLocale();
    // "ko_KR" from its fourth letter on is "KR".
    return locale.empty() ? "KR" : locale.substr(3);
}

std::string Host::Locale() {
    if (!Present()) return "KO";
    if (Set().locale) return *Set().locale;
    const std::string locale = EnvironmentLocale();
    return locale.empty() ? "KO" : locale;
}

bool Host::PermissionGranted() {
    return !Present() || Set().permissionGranted;
}

void Host::RequestPermission(std::function<void(const std::string&)> answer) {
    // Without a host, permissions count as granted and `answer` is not called.
    if (!Present()) return;
    Post([answer = std::move(answer)] {
        const std::string text = Set().permissionAnswer;
        // Stored before the call, so that the handler already sees the new state in
        // PermissionGranted.
        Set().permissionGranted = text == "true";
        if (answer) answer(text);
    });
}

void Host::OpenAppSettings() {}

void Host::Greet(const std::string& object, const std::string& operation) {
    // The names are copied, as the caller's strings may be gone when this runs.
    if (Present()) Post([=] { SendTo(object, operation, "Hello"); });
}

void Host::SendTo(const std::string& object, const std::string& operation, const std::string& text) {
    if (Object* receiver = FindObject(object)) receiver->Send(operation, text);
}

// The machine --------------------------------------------------------------------------------------------------------

static Single<std::optional<Rect>> safeArea;

std::string Device::Platform() {
    return "Linux";
}

bool Device::Handheld() {
    return false;
}

std::string Device::Id() {
    constexpr const char* key = "DeviceId";
    std::string id = Settings::Text(key);
    if (!id.empty()) return id;
    std::random_device random;
    // 32 hexadecimal digits, 128 bits.
    for (int i = 0; i < 32; ++i)
        id += "0123456789abcdef"[random() % 16];
    return Settings::KeepText(key, id);
}

std::string Device::System() {
    utsname names{};
    if (uname(&names) != 0) return Platform();
    return std::string(names.sysname) + " " + names.release;
}

std::string Device::Model() {
    std::string model;
    // If the file can't be read, the text stays empty and "PC" is the answer.
    std::getline(std::ifstream("/sys/devices/virtual/dmi/id/product_name"), model);
    return model.empty() ? "PC" : model;
}

Rect Device::SafeArea() {
    // An area that was set wins even when there is no app.
    if (*safeArea) return **safeArea;
    const App* app = App::Current();
    if (!app) return {0, 0, 1280, 720};
    return {0, 0, static_cast<float>(app->Width()), static_cast<float>(app->Height())};
}

void Device::SetSafeArea(std::optional<Rect> area) {
    *safeArea = area;
}

bool OpenUrl(const std::string& url) {
    if (!IsWebAddress(url)) {
        Log::Warning("Not a web address: {0}", url);
        return false;
    }
    // Without an app it behaves as in a headless run: the address is logged and counts as opened.
    const App* app = App::Current();
    if (app && !app->Headless()) return SDL_OpenURL(url.c_str()) == 0;
    Log::Debug("Open {0}", url);
    return true;
}

}  // namespace engine
