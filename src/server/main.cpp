/*
 * Starts the server for one data folder, or tells the port of the one that already has it. Either
 * way the port is the line on standard output, so whoever launches it needn't know which case it
 * was. The folder's lock comes before the log and the rules, so a second start leaves the running
 * server's files alone. With `--referee` the process judges a battle instead and touches no folder
 * here.
 */
#include <fcntl.h>
#include <sys/file.h>
#include <sys/resource.h>
#include <unistd.h>

#include <cstdint>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>

#include "data/ZKBuildOptionDefine.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "server/Commands.h"
#include "server/Server.h"
#include "server/referee/Replay.h"

static constexpr const char* help = R"(usage: teambattle-server [--port NUMBER] [--data FOLDER]

Keeps the players' accounts and carries their matches until it is stopped. They join with ./play --server HOST:PORT.

  --port NUMBER   where players come in (7700); matches go through the next one, so both must be open to them
  --data FOLDER   where it keeps everything (~/.local/share/teambattle/server). While the server is stopped, a copy of
                  this folder saves it or moves it to another machine. Keys are in it: show it to nobody

The log goes to the terminal and names players by their numbers. A number in content/Base/DataScript/BlockData.txt is
kept out; README.md shows how.
)";

// `--home` stands alone, the others take the next argument. An unknown switch, a missing value or
// a number out of range gives false, and `main` answers with the help and code 2.
static bool ReadSwitches(int count, char** arguments, Server::Options& options) {
    for (int i = 1; i < count; ++i) {
        const std::string_view name = arguments[i];
        if (name == "--home") {
            options.isHome = true;
            continue;
        }
        if (++i == count) return false;
        if (name == "--data")
            options.folder = arguments[i];
        else if (name != "--port" && name != "--turn")
            return false;
        else if (!engine::ReadInt(arguments[i], name == "--port" ? options.port : options.turnLength))
            return false;
    }
    return options.turnLength > 0 && options.port >= 0 && options.port <= UINT16_MAX;
}

/// One server for a folder. The file holds the port of the one that runs.
static bool TakeFolder(const std::string& port) {
    // Never closed, since the lock lasts as long as this descriptor. The file is emptied only
    // under the lock: `O_TRUNC` would wipe the running server's port before it was known that
    // there is one.
    static const int file = open(port.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    return file >= 0 && flock(file, LOCK_EX | LOCK_NB) == 0 && ftruncate(file, 0) == 0;
}

/// Each connection takes one, and the usual thousand is soon gone.
static void OpenManyFiles() {
    rlimit limit{};
    if (getrlimit(RLIMIT_NOFILE, &limit) != 0) return;
    limit.rlim_cur = limit.rlim_max;
    setrlimit(RLIMIT_NOFILE, &limit);
}

// Waits up to 50 times 100 ms, five seconds, because the file is empty between the lock and the
// moment the server has its port. Reads the first of the two numbers; 0 when none has come.
static int PortOf(const std::string& file) {
    constexpr int tries = 50;
    int port = 0;
    for (int i = 0; i < tries && !(std::ifstream(file) >> port); ++i)
        usleep(100'000);  // it is just starting
    return port;
}

int main(int count, char** arguments) {
    const std::string_view first = count > 1 ? arguments[1] : "";
    if (first == "--referee") return JudgeBattle();
    if (first == "--help" || first == "-h") return std::fputs(help, stdout), 0;
    Server::Options options{.folder = engine::Files::UserFolder("teambattle") + "/server"};
    if (!ReadSwitches(count, arguments, options)) {
        std::fputs(help, stderr);
        return 2;
    }
    try {
        std::filesystem::create_directories(options.folder);
        const std::string port = options.folder + "/port";
        if (!TakeFolder(port)) {
            std::printf("%d\n", PortOf(port));
            return 0;
        }
        const std::string log = options.folder + "/log";
        if (options.isHome && !std::freopen(log.c_str(), "w", stderr)) return 1;  // the terminal is the game's
        OpenManyFiles();
        ZKBuildOptionDefine::Config();
        LoadRules();
        Server server(options);
        // Written once the server exists and its ports are known. The stream closes at the end of
        // the statement, so the numbers are there for `PortOf`; the lock stays, as it belongs to
        // the other descriptor.
        std::ofstream(port) << server.Port() << " " << server.GamePort();
        std::printf("%d\n", server.Port());
        // Also flushes the port to a pipe. Nothing may be printed there afterwards; messages go to
        // `stderr`.
        std::fclose(stdout);  // a game waits for its end
        server.Run();
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "The server can't go on: %s\n", fault.what());
        return 1;
    }
    return 0;
}
