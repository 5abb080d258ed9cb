/*
 * Shows the kept log messages in a debug window that starts out over the lower left quarter of the
 * screen. Frame() and OnClick() flip `show`, and while it is set DebugGui() draws the window
 * through ConsoleWindow(). The messages belong to ZKGameManager and are used by reference, so
 * "Clear" empties the shared list itself.
 */
#include "match/developer/Console.h"

#include <vector>

#include "data/ZKBuildOptionDefine.h"
#include "engine/base/Log.h"
#include "engine/interface/DebugGui.h"
#include "engine/scene/App.h"
#include "engine/scene/Values.h"
#include "match/ZKGameManager.h"

namespace gui = engine::gui;
using engine::Color;
using engine::LogLevel;

constexpr int WindowNumber = 123456;
constexpr Color White{1, 1, 1, 1};

Console::Console() {
    const engine::App& app = *engine::App::Current();
    const auto width = static_cast<float>(app.Width() / 2), height = static_cast<float>(app.Height() / 2);
    windowRect = {0, height, width, height};
}

void Console::Frame() {
    if (ZKBuildOptionDefine::useDebugLog && engine::Input::Down(toggleKey)) show = !show;
}

void Console::OnClick() {
    if (!ZKBuildOptionDefine::useDebugLog) return;
    show = !show;
    // Far beyond the content, so that the newest lines are in view when the window opens.
    scrollPos = {0, 1000000};
}

void Console::DebugGui() {
    if (show) windowRect = gui::Window(WindowNumber, windowRect, "Console", [this] { ConsoleWindow(); });
}

static Color ColorOf(LogLevel type) {
    if (type == LogLevel::Error || type == LogLevel::Exception) return {1, 0, 0, 1};
    return type == LogLevel::Warning ? Color{1, 0.92f, 0.016f, 1} : White;
}

void Console::ConsoleWindow() {
    std::vector<ZKGameManager::DebugMessage>& lines = ZKGameManager::Singleton()->debugMsgList;
    constexpr float title = 24, buttons = 40;
    scrollPos = gui::BeginScroll(scrollPos, windowRect.width - 8, windowRect.height - title - buttons);
    for (size_t i = 0; i < lines.size(); ++i) {
        // Compares with the line before in the list, so only direct repeats go: A, A, B, A is
        // shown as A, B, A.
        if (collapse && i > 0 && lines[i].message == lines[i - 1].message) continue;
        gui::SetTextColor(ColorOf(lines[i].type));
        gui::Label(lines[i].message);
    }
    // Otherwise the buttons would take the colour of the last message.
    gui::SetTextColor(White);
    gui::EndScroll();
    gui::BeginRow();
    if (gui::Button("Clear")) lines.clear();
    collapse = gui::Toggle(collapse, "Collapse");
    gui::EndRow();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterConsole() {
    engine::Describe<Console>("Console").Operations<&Console::OnClick>();
}
