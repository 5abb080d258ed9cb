#include <charconv>
#include <cstdio>
#include <string>
#include <string_view>
#include <vector>

#include "RegisterRooms.h"
#include "engine/App.h"
#include "engine/Scene.h"
#include "engine/Text.h"

/// What the command line asks for; `./play --help` tells the switches.
struct Switches {
    engine::AppOptions app;
    int frames = 0;                            // to run, 0 until the game quits
    std::vector<std::string> scenes{"Title"};  // to begin with, beside each other
};

static bool ReadNumber(std::string_view text, int& number) {
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() && number > 0;
}

static bool ReadSwitches(int count, char** arguments, Switches& switches) {
    for (int i = 1; i < count; ++i) {
        std::string_view name = arguments[i];
        if (name == "--headless") {
            switches.app.headless = true;
            continue;
        }
        if (name.starts_with("--headless=")) {
            switches.app.headless = true;
            if (!ReadNumber(name.substr(11), switches.frames)) return false;
            continue;
        }
        if (++i == count) return false;
        std::string_view value = arguments[i];
        if (name == "--content")
            switches.app.contentFolder = value;
        else if (name == "--data")
            switches.app.dataFolder = value;
        else if (name == "--scenes")
            switches.scenes = engine::Split(value, ',');
        else if (name == "--size") {
            size_t cross = value.find('x');
            if (cross == value.npos || !ReadNumber(value.substr(0, cross), switches.app.width) ||
                !ReadNumber(value.substr(cross + 1), switches.app.height))
                return false;
        } else
            return false;
    }
    return true;
}

int main(int count, char** arguments) {
    Switches switches;
    if (!ReadSwitches(count, arguments, switches)) {
        std::fputs("The switches are wrong; ./play --help lists them.\n", stderr);
        return 2;
    }
    engine::App app(switches.app);
    RegisterRooms();
    engine::LoadScene(switches.scenes[0]);
    for (size_t i = 1; i < switches.scenes.size(); ++i)
        engine::AddScene(switches.scenes[i]);
    if (switches.frames)
        app.Run(switches.frames, 1.0f / 60);
    else
        app.Run();
    return 0;
}
