#pragma once

#include <chrono>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

class RoomInfo;
class ChampInfo;
class NetworkManager;
class UserToken;
struct Msg_GameCustom;
struct Msg_GameTurnMsg;
struct MsgSC_AuthKeyNotify;
struct MsgSC_ChangeHeroAns;
struct MsgSC_ChangeTeamPosAns;
struct MsgSC_ChangeTeamPosNotify;
struct MsgSC_GameCreateAns;
struct MsgSC_GameJoinAns;
struct MsgSC_GameLeaveAns;
struct MsgSC_GameLoadingAns;
struct MsgSC_GameMatchAns;
struct MsgSC_GameMatchPlayAns;
struct MsgSC_GamePlayerJoinNotify;
struct MsgSC_GamePlayerLeaveNotify;
struct MsgSC_GameReadyAns;
struct MsgSC_GameReadyNotify;
struct MsgSC_GameRoomUserTableAns;
struct MsgSC_GameStartNotify;
struct MsgSC_GameSyncAns;
struct MsgSC_GiveUpAns;
struct MsgSC_GiveUpVoteAns;
struct MsgSC_LoginAns;
struct MsgSC_LogoutAns;
struct MsgSC_StorageAns;

/// The session with the game server: signs in, makes and enters rooms, finds matches and carries their turns. Screens
/// hear of it through the event bits of the network manager and see the room in `RoomInfo`.
class GameServerRequest {
public:
    /// What the next sign-in is for. It outlives a lost connection, and then the sign-in begins again.
    enum class Mode {
        None,
        Create,    // a room of the player's own
        Matching,  // a search for opponents
        Join,      // the room that `channel` and `room` name
        ReJoin,    // the running match that the player has left
    };

    explicit GameServerRequest(NetworkManager& owner);
    ~GameServerRequest();

    bool Connect();     // to `address` and `port`, for `mode`; false when that fails at once
    void Disconnect();  // when a mode is set, the session connects again in it
    void Reset();       // forgets the server and the room
    void Update();      // every frame
    void Dispatch(std::span<const uint8_t> packet);  // what one packet of the server says

    // Signing out.
    void SendLogOut();
    void cancelMatching();

    // Rooms.
    void SendGameLeave();
    void SendRoomStart();
    void SendChangeChamp(const ChampInfo& champ);
    void SendChangeTeamPos(int slot1, int usn1, int slot2, int usn2);  // -1 for nobody
    void SendGameReady(int count);                                     // players that the match waits for
    void SendGameEvent(int type, int value, std::vector<uint8_t> data = {});

    // Finding a match.
    void SendGameMatching(bool match);  // false: no more
    void SendGameMatchPlay(bool play);  // whether the player takes the match that was found

    // The match.
    void SendGameLoading(int percent);
    void SendGameTurnEvent(const std::vector<uint8_t>& bytes, int size);  // the first so many bytes
    void SendSyncCheck(int turn, int checksum);
    void SendGiveUp();                 // asks the own team to give up
    void SendGiveUpVote(bool giveup);  // what the player says to it
    void SendStorage();                // asks for the turns that were played without this player
    void SendGameResult();             // the match is over

    bool isConnect = false;
    std::string address;  // empty while unknown
    int port = 9000;
    int serverCode = 0;  // 0: the match is on another server
    int channel = -1, room = -1;
    uint32_t roomid = 0;  // of the match to come back to
    int roomtime = 0;     // when the room was made, as the server tells it
    double evalue = 0;    // how strong the players of the match are, for the web server
    Mode mode = Mode::None;
    int roomInfo = 0;        // what kind of match is looked for; see stRoomAttr
    bool checkPing = false;  // a ping every second
    int turnTotalSize = 0;   // bytes of turns received in this match
    /// With a silent server in a match. One that has stood still for a minute goes on.
    std::chrono::milliseconds patience{80'000};

private:
    /// What brings the player into the next room.
    enum class Way { Door, Match, MatchElsewhere };

    bool Open();
    /// Gives the sign-in up and tells the screen that waits for it, also whether it was the room that refused the
    /// player.
    void Fail(bool isRefused);
    bool IsEntering() const { return mode == Mode::Join || mode == Mode::ReJoin; }
    void OnError();
    void OnClose();
    bool IsSilent() const;
    void SendPings();
    void Send(std::vector<uint8_t> packet);

    void SendLogin();
    void SendGameCreate();
    void SendGameJoin();
    void HasEntered();
    void StartCountdown();
    void EndWithoutOpponents();

    void OnRecvAuthKeyNotify(const MsgSC_AuthKeyNotify& packet);
    void OnRecvLogin(const MsgSC_LoginAns& packet);
    void OnRecvLogout(const MsgSC_LogoutAns& packet);
    void OnRecvGameCreate(const MsgSC_GameCreateAns& packet);
    void OnRecvGameJoin(const MsgSC_GameJoinAns& packet);
    void OnRecvGameLeave(const MsgSC_GameLeaveAns& packet);
    void OnRecvGamePlayerJoinNotify(const MsgSC_GamePlayerJoinNotify& packet);
    void OnRecvGamePlayerLeaveNotify(const MsgSC_GamePlayerLeaveNotify& packet);
    void OnRecvGameRoomUserTable(const MsgSC_GameRoomUserTableAns& packet);
    void OnRecvGameReady(const MsgSC_GameReadyAns& packet);
    void OnRecvChangeTeamPos(const MsgSC_ChangeTeamPosAns& packet);
    void OnRecvChangeTeamPosNotify(const MsgSC_ChangeTeamPosNotify& packet);
    void OnRecvChangeChamp(const MsgSC_ChangeHeroAns& packet);
    void OnRecvGameEvent(const Msg_GameCustom& packet);
    void OnRecvGameMatching(const MsgSC_GameMatchAns& packet);
    void OnRecvGameMatchPlay(const MsgSC_GameMatchPlayAns& packet);

    void OnRecvStartLoading(const MsgSC_GameReadyNotify& packet);
    void OnRecvGameLoading(const MsgSC_GameLoadingAns& packet);
    void OnRecvGameStart(const MsgSC_GameStartNotify& packet);
    void OnRecvGameTurnEvent(const Msg_GameTurnMsg& packet);
    void OnRecvSyncCheck(const MsgSC_GameSyncAns& packet);
    void OnRecvGiveUp(const MsgSC_GiveUpAns& packet);
    void OnRecvGiveUpVote(const MsgSC_GiveUpVoteAns& packet);
    void OnRecvStorage(const MsgSC_StorageAns& packet);

    NetworkManager& ownerManager;
    std::unique_ptr<UserToken> socket;
    bool isClosing = false;  // the session itself ends the connection
    int losses = 0;          // connections in a row that the server has ended during a sign-in
    float retryIn = 0;       // seconds until the next try; 0: none is due
    float pingTimer = 0;     // seconds since the last one
    Way way = Way::Door;
    std::chrono::steady_clock::time_point heard{};  // the last packet, or the connection itself
};

RoomInfo& CurrentRoom();  // the one of this game
