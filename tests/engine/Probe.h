#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/scene/App.h"
#include "engine/scene/Object.h"

/// Writes down which hooks run, "A.Loaded A.Shown", and does inside of them what a test asks.
class Probe : public engine::Component {
public:
    static inline std::string heard;
    static inline std::map<std::string, std::function<void()>> inside;  // by "A.Loaded"; each runs once
    static inline bool frames = false;                                  // write frame hooks down too

    static std::string Take() { return std::exchange(heard, ""); }
    static void Reset() {
        heard.clear();
        inside.clear();
        frames = false;
    }

    void Loaded() override { Hear("Loaded"); }
    void FirstShown() override { Hear("FirstShown"); }
    void Shown() override { Hear("Shown"); }
    void Hidden() override { Hear("Hidden"); }
    void FirstFrame() override { Hear("FirstFrame"); }
    void Tick() override { HearFrame("Tick"); }
    void Frame() override { HearFrame("Frame"); }
    void LateFrame() override { HearFrame("LateFrame"); }
    void Destroyed() override { Hear("Destroyed"); }

private:
    void HearFrame(const char* hook) {
        if (frames) Hear(hook);
    }
    void Hear(const char* hook) {
        std::string line = object->name + "." + hook;
        heard += (heard.empty() ? "" : " ") + line;
        if (auto found = inside.find(line); found != inside.end()) {
            auto act = std::move(found->second);
            inside.erase(found);
            act();
        }
    }
};

/// A headless run that begins and ends clean.
struct HeadlessRun {
    HeadlessRun() { Probe::Reset(); }
    ~HeadlessRun() { Probe::Reset(); }
    engine::App app{{.headless = true}};
};
