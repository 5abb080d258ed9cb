#include <cstdio>
#include <exception>
#include <string>
#include <string_view>

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "server/Server.h"

static bool ReadSwitches(int count, char** arguments, Server::Options& options) {
    for (int i = 1; i < count; i += 2) {
        const std::string_view name = arguments[i];
        if (i + 1 == count) return false;
        if (name == "--data")
            options.folder = arguments[i + 1];
        else if (name != "--port" || !engine::ReadInt(arguments[i + 1], options.port))
            return false;
    }
    return true;
}

int main(int count, char** arguments) {
    Server::Options options{.folder = engine::Files::UserFolder("teambattle") + "/server"};
    if (!ReadSwitches(count, arguments, options)) {
        std::fputs("usage: teambattle-server [--port NUMBER] [--data FOLDER]\n", stderr);
        return 2;
    }
    try {
        Server server(options);
        std::printf("%d\n", server.Port());
        std::fflush(stdout);
        server.Run();
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "The server can't go on: %s\n", fault.what());
        return 1;
    }
    return 0;
}
