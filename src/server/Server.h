#pragma once

#include <memory>
#include <string>

/// The game's own server: answers commands and lets players meet. One thread does all of it.
class Server {
public:
    static constexpr int FirstPort = 7700;
    static constexpr const char* Name = "teambattle-server";  // the one that its certificate proves

    struct Options {
        std::string folder;                      // where it keeps everything; made when it is missing
        int port = FirstPort;                    // at home one of ten; 0 for any
        int turnLength = 200;                    // milliseconds of a match
        bool isHome = false;                     // a game has started it, and it ends when nobody plays on it any more
        std::string program = "/proc/self/exe";  // this one; see `Referee`
    };

    explicit Server(const Options& options);
    ~Server();

    int Port() const;
    int GamePort() const;  // where matches are played: the next one, at home the next one that is free
    void Run();

private:
    struct State;
    std::unique_ptr<State> state;
};
