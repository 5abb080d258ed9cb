#pragma once

#include <string>

namespace engine {

/// The window, its input and what is drawn into it; SDL and OpenGL stay behind it. Only the application object calls
/// it; without a window, as in a headless run, everything but `Open` does nothing.
class Display {
public:
    static bool Open(const std::string& title, int width, int height);  // false and a log line without a screen
    static void Close();

    static void PollEvents();  // feeds `Input`; tells `App::SetSize` and `App::Quit`
    static void DrawFrame();   // all cameras, the interface, the debug interface; then shows the picture
    static void KeepAwake(bool on);
};

}  // namespace engine
