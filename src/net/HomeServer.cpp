#include "net/HomeServer.h"

#include <fcntl.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/Files.h"
#include "engine/base/Text.h"

using engine::Files;

static constexpr const char* Program = "teambattle-server";

/// A connection to this machine whose reads and writes give up after some seconds; -1 when nobody answers.
static int Dial(int port) {
    const int line = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const timeval patience{.tv_sec = 5, .tv_usec = 0};
    setsockopt(line, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    setsockopt(line, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<uint16_t>(port));
    if (connect(line, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0) return line;
    close(line);
    return -1;
}

/// Goes in and stays: the server sees when this process is gone. False when nobody is there, or no server of ours.
static bool Enter(int port) {
    constexpr std::string_view welcome = "HTTP/1.1 200 OK\r\nServer: teambattle-server\r\n";
    const std::string question = engine::Format("GET /stay HTTP/1.1\r\nHost: {0}\r\n\r\n", Program);
    const int line = Dial(port);
    if (line < 0) return false;
    std::string answer(welcome.size(), '\0');
    const bool isOurs = send(line, question.data(), question.size(), MSG_NOSIGNAL) > 0 &&
                        recv(line, answer.data(), answer.size(), MSG_WAITALL) > 0 && answer == welcome;
    if (!isOurs) close(line);
    return isOurs;
}

/// Runs the server, which goes on by itself, and gives the port that it names.
static int Launch(const std::string& firstPort) {
    std::error_code problem;
    const std::string program = std::filesystem::read_symlink("/proc/self/exe", problem).replace_filename(Program),
                      folder = Files::Folder() + "/server";
    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) return 0;
    const pid_t child = fork();
    if (child == 0) {
        dup2(ends[1], STDOUT_FILENO);
        setsid();  // what ends this game's terminal must not end the others' server
        if (fork() == 0)
            execl(program.c_str(), program.c_str(), "--home", "--data", folder.c_str(), "--port", firstPort.c_str(),
                  nullptr);
        _exit(0);
    }
    close(ends[1]);
    std::string line;
    for (char next = 0; read(ends[0], &next, 1) == 1 && next != '\n';)
        line += next;
    close(ends[0]);
    if (child > 0) waitpid(child, nullptr, 0);
    return engine::IntOr(line);
}

int HomeServer::Start(int firstPort) {
    constexpr int ports = 10, tries = 5;
    for (int port = firstPort; port < firstPort + ports; ++port)
        if (Enter(port)) return port;
    for (int i = 0; i < tries; ++i) {
        const int port = Launch(std::to_string(firstPort));
        if (port == 0 || Enter(port)) return port;
        usleep(200'000);  // one that was just ending
    }
    return 0;
}
