#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Object.h"
#include "engine/system/Input.h"

/// A window with the lines of the log that the app root keeps, for developers' builds.
class Console : public engine::Component {
public:
    Console();
    void Frame() override;
    void DebugGui() override;
    void OnClick();  // of a button: shows the last lines, or hides the window

    engine::Key toggleKey = engine::Key::BackQuote;
    engine::Vector2 scrollPos;
    bool show = false;
    bool collapse = false;    // repeated lines are hidden
    engine::Rect windowRect;  // pixels from the top left

private:
    void ConsoleWindow();
};

void RegisterConsole();
