// How long it takes from the stick to the ground: milliseconds until a champion at rest is seen to move, online between
// two players of this machine. The line of the one who is measured can be uneven, and now and then his game stutters.
//     reaction [TRIES]
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <random>

#include "engine/draw/Camera.h"
#include "engine/system/Input.h"
#include "hud/input/UIJoystick.h"
#include "hud/input/ZKInputEvent_GamePlay.h"
#include "match/ZKScene_GamePlay.h"
#include "server/Database.h"
#include "server/Server.h"
#include "sim/ZKUnitEntity.h"
#include "support/OnlinePlayer.h"

using namespace std::chrono;

namespace {

// Both sides are such players: one is measured, the other only keeps the match going.
class Player : public OnlinePlayer {
public:
    using OnlinePlayer::OnlinePlayer;

    void Play(int tries) {
        Load();
        // The partner just draws his pictures, for an hour at most; main ends him earlier.
        if (tries == 0) return Wait(3600);
        constexpr int firstTurn = 26;  // before it nobody moves
        Until("the first turns", [] { return ZKFixedUpdator::Singleton()->CurrentTurn() >= firstTurn; });
        Measure("at first", tries);
        for (const int stutter : {500, 1000}) {
            // No picture is drawn during the sleep, which is the stutter. The five seconds after
            // it let the game recover.
            std::this_thread::sleep_for(milliseconds(stutter));
            Wait(5);
            Measure(("5 s after a stutter of " + std::to_string(stutter) + " ms").c_str(), tries);
        }
    }

private:
    /// As a screen with 60 pictures a second does it.
    void Frame() override {
        // After a delay it goes on from now instead of catching up on the missed pictures in a
        // rush.
        next = std::max(next + microseconds(16'667), steady_clock::now());
        std::this_thread::sleep_until(next);
        // The game is told the time since the last picture, a stutter included.
        app.Frame(duration<float>(next - std::exchange(last, next)).count());
    }
    void Wait(float seconds) {
        for (const auto end = steady_clock::now() + duration<float>(seconds); steady_clock::now() < end;)
            Frame();
    }

    void Measure(const char* when, int tries) {
        const engine::Object& picture = *ZKScene_GamePlay::OwnHero()->object;
        const UIJoystick& stick = *ZKScene_GamePlay::Singleton()->inputEvent->JoyStick();
        const engine::Vector3 pixel = engine::Camera::Interface()->ToScreen(stick.object->Position());
        int sum = 0, longest = 0;
        for (int i = 0; i < tries; ++i) {
            // He comes to rest, and the uneven pause keeps the touches from falling into step with
            // the turns.
            Wait(0.8f + std::uniform_real_distribution<float>(0, 0.4f)(random));
            const engine::Vector3 place = picture.Position();
            engine::Input::FeedTouchDown(0, {pixel.x, pixel.y});
            // Finger down and movement fall into separate pictures.
            Frame();
            // The direction changes with each try, so he stays near the same spot.
            engine::Input::FeedTouchMove(0, {pixel.x + (way = -way), pixel.y});
            const auto begin = steady_clock::now();
            Until("a step", [&] { return engine::Distance(picture.Position(), place) > 0.01f; });
            const auto took = static_cast<int>(duration_cast<milliseconds>(steady_clock::now() - begin).count());
            sum += took;
            longest = std::max(longest, took);
            engine::Input::FeedTouchUp(0);
        }
        std::printf("%-35s %3d on average, %3d at most\n", when, sum / tries, longest);
    }

    std::minstd_rand random;
    float way = 60;  // pixels, to and fro
    steady_clock::time_point next = steady_clock::now(), last = next;
};

// Returns only in the parent; the child plays and leaves through _exit.
pid_t Start(const std::string& folder, const std::string& nickname, const Server& server, int tries) {
    const pid_t pid = fork();
    if (pid != 0) return pid;
    // The child does not outlive its parent.
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    Player player(folder + "/" + nickname);
    player.SignIn(server.Port(), nickname);
    // After SignIn, when the account exists, and before the players meet.
    Database(folder + "/server/accounts.db").Run("UPDATE accounts SET level = 40");  // beginners meet nobody
    player.Meet(server.GamePort());
    player.Play(tries);
    std::fflush(stdout);
    _exit(0);
}

}  // namespace

int main(int count, char** arguments) {
    const std::string folder = std::filesystem::temp_directory_path() / ("reaction-" + std::to_string(getpid()));
    // Port 0 lets the system choose a free one; the players ask the server for it.
    Server server({.folder = folder + "/server", .port = 0});
    const pid_t measured = Start(folder, "Anna", server, count > 1 ? std::atoi(arguments[1]) : 20);
    const pid_t other = Start(folder, "Berta", server, 0);
    // Started after both forks, because a fork copies only the thread that calls it.
    std::thread([&] { server.Run(); }).detach();
    int result = 0;
    waitpid(measured, &result, 0);
    kill(other, SIGKILL);
    std::filesystem::remove_all(folder);
    _exit(result == 0 ? 0 : 1);  // the server still runs
}
