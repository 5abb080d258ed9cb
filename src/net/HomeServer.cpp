#include "net/HomeServer.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netdb.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <memory>

#include "data/ZKGlobalData.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/base/Text.h"
#include "engine/system/BundleCache.h"
#include "engine/system/Http.h"
#include "engine/system/Settings.h"

using engine::Files;
using engine::Settings;

static constexpr const char* Program = "teambattle-server";  // its certificate proves this name
static constexpr const char* Home = "servers/home.pem";      // the certificate of the one that keeps the account
static constexpr const char* Other = "servers/other.pem";    // of one that runs here and doesn't know the player
static constexpr const char* Joined = "server";              // setting: somebody else's
static constexpr std::chrono::seconds Patience{5};

namespace {

struct Place {
    std::string joined{};    // somebody else's; else it is this machine's
    bool isHere = false;     // he plays on this machine's
    int port = 0;            // of this machine's; 0: it doesn't start
    bool isSilent = false;   // somebody else's doesn't answer
    bool isStrange = false;  // this machine's keeps no account of this player, and another one does
};

}  // namespace

static engine::Single<Place> place;

/// A connection whose reads and writes give up after some seconds; -1 when nobody answers.
static int Dial(const std::string& host, int port) {
    addrinfo wanted{};
    wanted.ai_family = AF_INET;
    wanted.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found) != 0) return -1;
    const std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> owner(found, freeaddrinfo);
    const int line = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const timeval patience{.tv_sec = Patience.count(), .tv_usec = 0};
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
    const auto latest = std::chrono::steady_clock::now() + Patience;  // however often a stranger sends a little more
    const auto goesOn = [&] { return answer.size() < longest && std::chrono::steady_clock::now() < latest; };
    for (char next = 0; goesOn() && !answer.ends_with(end) && recv(line, &next, 1, 0) == 1;)
        answer += next;
    const size_t at = answer.find(begin);
    return at == answer.npos || !answer.ends_with(end) ? "" : answer.substr(at);
}

static void Trust(const std::string& address, const std::string& file) {
    engine::TrustServer(address, Files::Folder() + "/" + file, Program);
}

// This machine's -----------------------------------------------------------------------------------------------------

/// Goes in and stays: the server sees when this process is gone. False when nobody is there, no server of ours, or one
/// that doesn't keep this player's account, unless `isAny`.
static bool Enter(int port, bool isAny) {
    const int line = Dial("127.0.0.1", port);
    if (line < 0) return false;
    const std::string certificate = AskCertificate(line, "/certificate"), home = Files::Read(Home).value_or("");
    const bool isHome = home.empty() || home == certificate;
    const char* file = isHome ? Home : Other;
    if (certificate.empty() || !(isHome || isAny) || AskCertificate(line, "/stay") != certificate ||
        !Files::Write(file, certificate)) {
        close(line);
        return false;
    }
    Trust("127.0.0.1:" + std::to_string(port), file);
    place->isStrange = !isHome;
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
        if (Enter(port, false)) return port;
    for (int i = 0; i < tries; ++i) {
        const int port = Launch(std::to_string(firstPort));
        if (port == 0 || Enter(port, true)) return port;
        usleep(200'000);  // one that was just ending
    }
    return 0;
}

static void StartHere(int firstPort) {
    *place = {.isHere = true};
    const int port = HomeServer::Start(firstPort);
    place->port = port;
    if (port == 0) engine::Log::Error("No server starts with {0}/server", Files::Folder());
    ZKGlobalData::SetWebServer("127.0.0.1:" + std::to_string(port));
}

void HomeServer::Revive() {
    if (!place->isHere) return;
    if (const int line = Dial("127.0.0.1", place->port); line >= 0)
        close(line);
    else
        StartHere(place->port == 0 ? FirstPort : place->port);
}

/// This machine's address as the others of the house see it: that of the way out. Nothing is sent.
static std::string OwnAddress() {
    sockaddr_in outside{}, own{};
    outside.sin_family = AF_INET;
    outside.sin_port = htons(9);
    inet_pton(AF_INET, "192.0.2.1", &outside.sin_addr);
    const int line = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    socklen_t size = sizeof own;
    const bool isKnown = connect(line, reinterpret_cast<const sockaddr*>(&outside), sizeof outside) == 0 &&
                         getsockname(line, reinterpret_cast<sockaddr*>(&own), &size) == 0;
    close(line);
    char text[INET_ADDRSTRLEN] = "127.0.0.1";
    if (isKnown) inet_ntop(AF_INET, &own.sin_addr, text, sizeof text);
    return text;
}

// Where to play ------------------------------------------------------------------------------------------------------

void HomeServer::Find() {
    const std::string joined = Settings::Text(Joined);
    if (joined.empty()) return StartHere(FirstPort);
    *place = {.joined = joined, .isSilent = !Meet(joined)};
    ZKGlobalData::SetWebServer(joined);
}

bool HomeServer::Join(const std::string& address) {
    if (!Meet(address)) return false;
    Settings::SetText(Joined, address);
    *place = {.joined = address};
    ZKGlobalData::SetWebServer(address);
    return true;
}

void HomeServer::Leave() {
    Settings::Delete(Joined);
    Find();
}

void HomeServer::PlayHere() {
    if (!place->isStrange) return StartHere(FirstPort);
    Files::Write(Home, Files::Read(Other).value_or(""));
    place->isStrange = false;
}

std::string HomeServer::Doubt() {
    return place->isSilent ? "server_silent" : place->isStrange ? "server_strange" : "";
}

std::string HomeServer::Silence() {
    constexpr int64_t enough = 1 << 20;  // bytes
    return place->isHere && engine::BundleCache::FreeSpace() < enough ? "server_full" : "msg11";
}

bool HomeServer::IsJoined() {
    return !place->joined.empty();
}

std::string HomeServer::Address() {
    if (IsJoined()) return place->joined;
    return place->port == 0 ? "" : OwnAddress() + ":" + std::to_string(place->port);
}

// Somebody else's ----------------------------------------------------------------------------------------------------

bool HomeServer::Meet(const std::string& address) {
    const size_t colon = address.find(':');
    const int line = Dial(address.substr(0, colon), engine::IntOr(address.substr(colon + 1)));
    if (line < 0) return false;
    const std::string file = "servers/" + engine::Replace(address, ":", "_") + ".pem";
    const std::string certificate = AskCertificate(line, "/certificate");
    close(line);
    if (certificate.empty() || (!Files::Exists(file) && !Files::Write(file, certificate))) return false;
    if (certificate != Files::Read(file)) {
        engine::Log::Error("Another server than before answers at {0}. If its host has begun anew, delete {1}", address,
                           Files::Folder() + "/" + file);
        return false;
    }
    Trust(address, file);
    return true;
}
