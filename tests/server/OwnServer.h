#pragma once

#include <filesystem>
#include <string>
#include <thread>

#include "server/Server.h"
#include "support/TemporaryFolder.h"

inline std::string OwnServerFolder() {
    static const TemporaryFolder folder;
    return folder.path;
}

/// The port of the game's own server, which runs in a thread of this test until the process ends.
inline int OwnServer() {
    static const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    static Server* server =
        new Server({.folder = OwnServerFolder(), .port = 0, .program = folder / "teambattle-server"});
    static std::thread thread([] { server->Run(); });
    static const bool isAlone = (thread.detach(), true);
    return isAlone ? server->Port() : 0;
}
