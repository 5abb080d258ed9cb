// Plays a match as somebody watches it, the computer leading his champion, and prints its longest frames: milliseconds
// that the main thread works, so that neither other programs nor a fast graphics card change much.
//     frames [FRAMES [AREA,STAGE]]
#include <GLES3/gl3.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <functional>
#include <vector>

#include "RegisterRooms.h"
#include "engine/draw/Frame.h"
#include "engine/draw/GlContext.h"
#include "engine/draw/GlPainter.h"
#include "engine/draw/Offscreen.h"
#include "engine/scene/App.h"
#include "match/TrialMatch.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKFixedUpdator.h"

namespace {

constexpr int width = 1280, height = 720;

// Processor time of the calling thread alone: while it sleeps or waits, this clock stands still.
double Milliseconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6;
}

// One frame in milliseconds, in the order of the work: playing on, filling the list of what to
// draw, and handing that to the graphics library.
struct Measured {
    float matchTime;  // seconds
    double game, list, card;

    double All() const { return game + list + card; }
};

}  // namespace

int main(int count, char** arguments) {
    const int frames = count > 1 ? std::atoi(arguments[1]) : 3600;
    TrialMatch match;
    // Both numbers have to be read; "3" alone ends the program with 2.
    if (count > 2 && std::sscanf(arguments[2], "%d,%d", &match.area, &match.stage) != 2) return 2;
    engine::App app({.headless = true});
    RegisterRooms();
    match.Open();
    engine::GlPainter* painter = engine::Painter();
    if (!painter) return 1;
    const engine::Offscreen place(width, height);
    engine::Frame frame;
    std::vector<Measured> measured;
    while (static_cast<int>(measured.size()) < frames && !app.Quitting()) {
        match.ChooseStage();
        const double began = Milliseconds();
        app.Frame(1 / 60.0f);
        const double played = Milliseconds();
        frame.Fill(width, height);
        const double listed = Milliseconds();
        painter->Paint(frame, place.Target());
        // Sends the commands off without waiting until they are carried out, so the last part
        // measures this thread's work and not the drawing itself.
        glFlush();
        const ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton();
        // Frames before the player's character exists are played but not measured, and do not
        // count towards the number asked for.
        if (!scene || !scene->myCharacter) continue;
        TrialMatch::LeaveToComputer();
        if (const float time = ZKFixedUpdator::currentTime(); time > 0)
            measured.push_back({time, played - began, listed - played, Milliseconds() - listed});
    }
    if (measured.empty()) return 1;
    // Longest first. The output relies on it: the middle entry is the median, and the first 20 are
    // the longest.
    std::ranges::sort(measured, std::greater{}, &Measured::All);
    const auto longer = std::ranges::count_if(measured, [](const Measured& each) { return each.All() > 16; });
    std::printf("%zu frames, half of them up to %.1f ms, %td longer than 16 ms\n", measured.size(),
                measured[measured.size() / 2].All(), longer);
    // The smaller of the two sizes, so a short run is not padded with empty entries.
    measured.resize(std::min<size_t>(measured.size(), 20));
    for (const Measured& each : measured)
        std::printf("%6.1f s: %5.1f ms (game %.1f, list %.1f, card %.1f)\n", each.matchTime, each.All(), each.game,
                    each.list, each.card);
    return 0;
}
