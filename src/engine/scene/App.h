#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

/// How a run is set up. Empty folders mean the ones that the build knows.
struct AppOptions {
    bool headless = false;
    bool unseen = false;  // no picture of this run will ever be taken, so nothing is made ready for one
    int width = 1280, height = 720;
    std::string title = "Team Battle";
    std::string contentFolder{}, generatedFolder{}, dataFolder{};
};

/// The running program: owns the window, the clocks and all scenes. One at a time; when it ends, everything that
/// outlived the scenes goes too, so the next one starts clean.
class App {
public:
    explicit App(const AppOptions& options = {});
    ~App();
    App(const App&) = delete;

    static App* Current();  // null when none runs

    void Run();                           // until `Quit`, at most 60 frames a second
    void Run(int frames, float seconds);  // that many frames of that length, without sleeping
    void Frame(float seconds);            // one frame
    void Quit(int code = 0);              // after this frame; other codes than 0 tell of a failure
    bool Quitting() const;
    int ExitCode() const;

    bool Headless() const;
    static bool Unseen();
    int Width() const;  // of the screen, whole pixels; may change at run time
    int Height() const;
    void SetSize(int width, int height);

    void KeepAwake(bool on);
    static int64_t MemoryInUse();  // bytes

private:
    struct State;
    State* state;
};

}  // namespace engine
