#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class GameServerRequest;
class WebServerRequest;

/// What the web server has to say to everybody before the sign-in.
struct Notice {
    int ID = 0;
    std::string type;  // "C": the game is closed, "N": news, "M": of an event
    std::string content, link;
};

/// The one door to both servers, made at first use.
class NetworkManager {
public:
    /// What happened on the connection to the game server, for screens to ask for once.
    enum class GS_Event {
        Fail,
        Login,
        EnterRoom,
        MatchingStart,
        MatchingConfirm,
        MatchingFail,
        ReMatching,
        ReJoinFail,
        UpdateRoom,
        SelectFail,
        ExitRoom,
        Disconnect,
        KickOut,
        Countdown,
        StartLoading,
        StartGame,
        StartTurn,
        EndGame,
    };

    static NetworkManager* Singleton();

    NetworkManager();
    ~NetworkManager();

    void Update();  // every frame: what the game server has sent

    void setEvent(GS_Event event) {
        eventMask |= Bit(event);
        entering = nullptr;
    }
    bool isEvent(GS_Event event);  // and forgets it
    void clearEvent() { eventMask = 0; }

    // Events tell what comes of these.
    void CreateRoom();
    void Matching();     // looks for opponents
    void JoinRoom();     // the one that the session's address, channel and room name; nothing can be touched meanwhile
    void ReJoin();       // the match that the player has left
    void ForgetGames();  // whatever of these was under way

    void Game_SendTurnEvent(const std::vector<uint8_t>& bytes, int size);  // the first `size` bytes
    void SendSync(int turn, int checksum);                                 // for the server to compare
    void Loading(int percent);                                             // how far this client is
    void Disconnect();                                                     // from the game server

    const std::unique_ptr<WebServerRequest> webServer;
    const std::unique_ptr<GameServerRequest> gameServer;
    uint32_t eventMask = 0;  // a bit for each event that waits
    std::vector<std::shared_ptr<Notice>> notices;

private:
    std::shared_ptr<const void> entering;  // a `MessageBox::Hold` until the next event
    void SignIn();
    static uint32_t Bit(GS_Event event) { return 1u << static_cast<int>(event); }
};
