/*
 * Turns the command line into a running game: the switches are read first, then the app is made, a
 * server found if one is needed, and the title, a match or the chosen scenes opened. After two
 * frames of no length the app runs until it quits, for a fixed number of frames, or as an
 * unwatched match played to its end. Wrong switches end with code 2, a failed start with 1.
 */
#include <cstdio>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "RegisterRooms.h"
#include "data/GameInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Text.h"
#include "engine/draw/Shot.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "lobby/TrialLobby.h"
#include "match/TrialMatch.h"
#include "net/HomeServer.h"

/// What the command line asks for; `./play --help` tells the switches.
struct Switches {
    engine::AppOptions app;
    int frames = 0;                   // to run, 0 until the game quits
    std::vector<std::string> scenes;  // to begin with, beside each other
    bool isMatch = false;             // a match at once; else the title
    TrialMatch match;
    TrialLobby lobby;
    std::string picture;  // file for the last frame
    std::string server;   // somebody else's, or "here"; empty: the configured one, or the one of the last time
};

// Zero is refused like a negative number: "--headless=0" ends the program instead of meaning a run
// without limit.
static bool ReadNumber(std::string_view text, int& number) {
    return engine::ReadInt(text, number) && number > 0;
}

// Fills the slots from the first on; those that the list doesn't reach stay 0. More numbers than
// slots are refused, and so is a list that begins with 0, such as "0,5".
static bool ReadChampions(std::string_view text, TrialMatch& match) {
    const std::vector<std::string> numbers = engine::Split(text, ',');
    if (numbers.size() > match.champions.size()) return false;
    match.champions = {};
    for (size_t i = 0; i < numbers.size(); ++i) {
        int number = 0;
        // A plain "0" leaves its slot at 0; it needs its own test because ReadNumber takes only
        // numbers above 0.
        if (numbers[i] != "0" && !ReadNumber(numbers[i], number)) return false;
        match.champions[i] = static_cast<uint32_t>(number);
    }
    return match.champions[0] != 0;
}

// Any text but "2" sets the arena, yet only "1" and "2" are accepted; a refusal ends the program
// before the map is used.
static bool ReadMap(std::string_view text, TrialMatch& match) {
    match.map = text == "2" ? GameInfo::Bridge : GameInfo::Arena;
    return text == "1" || text == "2";
}

// "3,7" means stage 7 of area 3.
static bool ReadStage(std::string_view text, TrialMatch& match) {
    const std::vector<std::string> numbers = engine::Split(text, ',');
    return numbers.size() == 2 && ReadNumber(numbers[0], match.area) && ReadNumber(numbers[1], match.stage);
}

static bool ReadSize(std::string_view text, engine::AppOptions& app) {
    const size_t cross = text.find('x');
    return cross != text.npos && ReadNumber(text.substr(0, cross), app.width) &&
           ReadNumber(text.substr(cross + 1), app.height);
}

static bool ReadSwitch(std::string_view name, std::string_view value, Switches& switches) {
    // One of these three is enough to ask for a match, and no later switch takes that back.
    switches.isMatch |= name == "--map" || name == "--stage" || name == "--champions";
    if (name == "--map") return ReadMap(value, switches.match);
    if (name == "--stage") return ReadStage(value, switches.match);
    if (name == "--champions") return ReadChampions(value, switches.match);
    if (name == "--size") return ReadSize(value, switches.app);
    if (name == "--scenes") {
        switches.scenes = engine::Split(value, ',');
        return true;
    }
    for (const auto& [known, text] : {std::pair{"--content", &switches.app.contentFolder},
                                      {"--data", &switches.app.dataFolder},
                                      {"--account", &switches.lobby.account},
                                      {"--panel", &switches.lobby.panel},
                                      {"--picture", &switches.picture},
                                      {"--server", &switches.server}})
        if (name == known) return *text = value, true;
    return false;
}

// Only --headless carries its number in the same argument; the other switches take the next
// argument as their value. The index is raised and compared with the count before that argument is
// read, so a switch without a value fails instead of reading past the end.
static bool ReadSwitches(int count, char** arguments, Switches& switches) {
    constexpr std::string_view headless = "--headless", withFrames = "--headless=";
    for (int i = 1; i < count; ++i) {
        const std::string_view name = arguments[i];
        if (name == headless || name.starts_with(withFrames)) {
            switches.app.headless = true;
            if (name != headless && !ReadNumber(name.substr(withFrames.size()), switches.frames)) return false;
        } else if (++i == count || !ReadSwitch(name, arguments[i], switches)) {
            return false;
        }
    }
    return true;
}

/// False when somebody else's server was chosen and doesn't answer. Without one the game goes on: a match against the
/// computer needs none.
static bool FindServer(std::string chosen) {
    if (chosen == "here") {
        HomeServer::Leave();
    } else if (!chosen.empty()) {
        // An address with a colon is taken to name its port already; others get FirstPort.
        if (chosen.find(':') == chosen.npos) chosen += ":" + std::to_string(HomeServer::FirstPort);
        return HomeServer::Join(chosen);
    } else if (ZKGlobalData::WEBSERVER_URL().empty()) {
        HomeServer::Find();
    }
    return true;
}

static void TellServer() {
    const std::string address = HomeServer::Address();
    if (!address.empty())
        std::printf("You play on %s. Others join with: ./play --server %s\n", address.c_str(), address.c_str());
    // A pipe would otherwise hold the line back while the game runs.
    std::fflush(stdout);
}

// Needs at least one scene: the first is loaded, the others are added to it.
static void OpenScenes(const std::vector<std::string>& scenes) {
    engine::LoadScene(scenes[0]);
    for (size_t i = 1; i < scenes.size(); ++i)
        engine::AddScene(scenes[i]);
}

/// Plays a whole match as fast as it can be computed and tells who has won.
static int PlayUnwatched() {
    constexpr float longest = 60 * 60;  // seconds of match time
    if (!TrialMatch::PlayUntil(longest)) {
        std::fputs("The match has no winner.\n", stderr);
        return 1;
    }
    const GameInfo& game = *GameInfo::Singleton();
    if (!game.isLaneMatch()) {
        std::puts("The battle is over.");
        return 0;
    }
    // Blue has won if a Blue player won or a Red one didn't: for a Red player who lost, both
    // comparisons are false and therefore equal.
    const bool isBlue = (game.result.victory == GameInfo::Result::Win) == (game.team == GameInfo::Blue);
    std::printf("%s has won after %d:%02d.\n", isBlue ? "Blue" : "Red", game.result.gameTime / 60,
                game.result.gameTime % 60);
    return 0;
}

int main(int count, char** arguments) {
    Switches switches;
    if (!ReadSwitches(count, arguments, switches)) {
        std::fputs("The switches are wrong; ./play --help lists them.\n", stderr);
        return 2;
    }
    // Must be settled before the app is made from these options. A headless run with a number of
    // frames doesn't count as unseen, as --picture may want its last frame.
    switches.app.unseen = switches.app.headless && !switches.frames;
    engine::App app(switches.app);
    if (app.Quitting()) return 1;  // there is no screen
    RegisterRooms();
    // A headless run looks for a server only if one was named.
    const bool needsServer = !switches.app.headless || !switches.server.empty();
    if (needsServer && !FindServer(switches.server)) {
        std::fprintf(stderr, "There is no way to %s.\n", switches.server.c_str());
        return 1;
    }
    // A headless run without scenes opens a match even if no switch asked for one.
    if (switches.scenes.empty() && (switches.isMatch || switches.app.headless)) {
        switches.match.Open();
    } else if (switches.scenes.empty()) {
        ZKBuildOptionDefine::useTutorial = true;
        engine::LoadScene("Title");
    } else {
        switches.match.PrepareAccount();
        if (!switches.lobby.TakeAccount()) {
            std::fputs("That account cannot be read.\n", stderr);
            return 1;
        }
        OpenScenes(switches.scenes);
    }
    app.Frame(0);
    if (needsServer) TellServer();  // after all that a start writes
    switches.match.ChooseStage();
    if (!engine::Scene::Current()) {
        std::fputs("There is no such scene.\n", stderr);
        return 1;
    }
    app.Frame(0);  // the lobby begins on its main panel
    if (!switches.lobby.OpenPanel()) {
        std::fputs("The lobby has no such screen.\n", stderr);
        return 1;
    }
    // Each frame is given 1/60 second however long it takes to compute, so "--headless=600" covers
    // 10 seconds of the game. The picture is taken on this path only.
    if (switches.frames) {
        app.Run(switches.frames, 1.0f / 60);
        if (!switches.picture.empty() && !engine::Shot(switches.picture, app.Width(), app.Height())) return 1;
    } else if (switches.app.headless) {
        return PlayUnwatched();
    } else {
        app.Run();
    }
    return app.ExitCode();
}
