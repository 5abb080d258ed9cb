#include "net/HomeServer.h"

#include <fcntl.h>
#include <netdb.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <memory>

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/system/Http.h"

using engine::Files;

static constexpr const char* Program = "teambattle-server";  // its certificate proves this name

/// A connection whose reads and writes give up after some seconds; -1 when nobody answers.
static int Dial(const std::string& host, int port) {
    addrinfo wanted{};
    wanted.ai_family = AF_INET;
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found) != 0) return -1;
    const std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> owner(found, freeaddrinfo);
    const int line = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const timeval patience{.tv_sec = 5, .tv_usec = 0};
    setsockopt(line, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    setsockopt(line, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
    if (connect(line, found->ai_addr, found->ai_addrlen) == 0) return line;
    close(line);
    return -1;
}

/// The certificate that the server answers with under that path; empty when it is no server of ours.
static std::string AskCertificate(int line, const char* path) {
    constexpr size_t longest = 10'000;
    constexpr std::string_view begin = "-----BEGIN CERTIFICATE-----", end = "-----END CERTIFICATE-----\n";
    const std::string question = engine::Format("GET {0} HTTP/1.1\r\nHost: {1}\r\n\r\n", path, Program);
    if (send(line, question.data(), question.size(), MSG_NOSIGNAL) < 0) return {};
    std::string answer;
    for (char next = 0; answer.size() < longest && !answer.ends_with(end) && recv(line, &next, 1, 0) == 1;)
        answer += next;
    const size_t at = answer.find(begin);
    return at == answer.npos || !answer.ends_with(end) ? "" : answer.substr(at);
}

static void Trust(const std::string& address, const std::string& file) {
    engine::TrustServer(address, Files::Folder() + "/" + file, Program);
}

// This machine's -----------------------------------------------------------------------------------------------------

/// Goes in and stays: the server sees when this process is gone. False when nobody is there, or no server of ours.
static bool Enter(int port) {
    const int line = Dial("127.0.0.1", port);
    if (line < 0) return false;
    const std::string certificate = AskCertificate(line, "/stay"), file = "servers/home.pem";
    if (certificate.empty() || !Files::Write(file, certificate)) {
        close(line);
        return false;
    }
    Trust("127.0.0.1:" + std::to_string(port), file);
    return true;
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

// Somebody else's ----------------------------------------------------------------------------------------------------

bool HomeServer::Meet(const std::string& address) {
    const size_t colon = address.find(':');
    const std::string file = "servers/" + engine::Replace(address, ":", "_") + ".pem";
    if (!Files::Exists(file)) {
        const int line = Dial(address.substr(0, colon), engine::IntOr(address.substr(colon + 1)));
        if (line < 0) return false;
        const std::string certificate = AskCertificate(line, "/certificate");
        close(line);
        if (certificate.empty() || !Files::Write(file, certificate)) return false;
    }
    Trust(address, file);
    return true;
}
