#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "server/games/Match.h"
#include "server/games/Player.h"
#include "server/games/Room.h"

class Database;
struct Pairing;

/// Lets players meet: signs them in, keeps their rooms, finds opponents and carries matches on. It knows connections as
/// `Player` and the time as what `Pass` is told.
class GameServer {
public:
    explicit GameServer(Database& database, int turnLength = 200);

    void Take(Player& player, std::span<const uint8_t> packet);
    void Lost(Player& player);        // the connection has ended
    void Pass(int64_t milliseconds);  // the steady clock
    /// Somebody is here, or a match waits for him, or he may still tell how it has ended: his line may have broken
    /// there.
    bool IsUsed() const { return !signedIn.empty() || !rooms.empty() || now < reportsUntil; }
    void AwaitReports() { reportsUntil = now + ReportTime; }

    /// What the referee needs to play that match again. None when it is too late.
    std::optional<FoughtBattle> RecordOf(uint32_t match);
    /// Somebody hasn't come to its end, maybe because his machine is slow. Against the computer no word counts, so
    /// there nobody waits for him.
    bool MayAgree(uint32_t match) const;

    const int turnLength;  // milliseconds

private:
    static constexpr int64_t ReportTime = 60'000;  // milliseconds

    // What clients say.
    void Login(Player& player, const MsgCS_LoginReq& packet);
    void Logout(Player& player, const MsgCS_LogoutReq& packet);
    void Create(Player& player, const MsgCS_GameCreateReq& packet);
    void Join(Player& player, const MsgCS_GameJoinReq& packet);
    void Leave(Player& player, const MsgCS_GameLeaveReq& packet);
    void Swap(Player& player, const MsgCS_ChangeTeamPosReq& packet);
    void Choose(Player& player, const MsgCS_ChangeHeroReq& packet);
    void GetReady(Player& player, const MsgCS_GameReadyReq& packet);
    void Start(Player& player, const MsgCS_GameRoomStartReq& packet);
    void Tell(Player& player, const Msg_GameCustom& packet);
    void Search(Player& player, const MsgCS_GameMatchReq& packet);
    void TakeOffer(Player& player, const MsgCS_GameMatchPlayReq& packet);
    void Ping(Player& player, const Msg_GamePing& packet);
    void Load(Player& player, const MsgCS_GameLoadingReq& packet);
    void Command(Player& player, const MsgCS_TurnMsgReq& packet);
    void Compare(Player& player, const MsgCS_GameSyncReq& packet);
    void AskToGiveUp(Player& player, const MsgCS_GiveUpReq& packet);
    void Vote(Player& player, const MsgCS_GiveUpVoteReq& packet);
    void SendStored(Player& player, const MsgCS_StorageReq& packet);
    void Finish(Player& player, const MsgCS_GameResultReq& packet);

    void LeaveRoom(Player& player, bool isLost);
    Room& MakeRoom(int32_t attributes);
    Room* FindRoom(int number);
    bool MayBegin(const UserData& user, int32_t attributes);  // such a match, or a room for it
    bool MayEnter(Room& room, uint32_t usn);

    // Finding a match.
    void FindMatches();
    void Offer(const std::vector<Room*>& parties, const Pairing& pairing);
    void Accept(Room& offer);
    void Refuse(Room& offer, const Player* who);  // null: time is up
    void StopSearch(Room& party, bool isTold);
    void StartMatch(Room& room);
    const Match* MatchOf(uint32_t number) const;
    void Note(Match& match);  // for the web server
    static Match* MatchOf(const Player& player) { return player.room ? player.room->match.get() : nullptr; }
    void PassRoom(Room& room);
    void EndCalls();
    void Close(Room& room);

    Database& database;
    int64_t now = 0;
    std::map<uint32_t, Player*> signedIn{};  // by their number
    std::map<int, std::unique_ptr<Room>> rooms{};
    std::vector<Room*> searches{};  // the oldest first
    bool hasNewSearch = false;      // else there is nothing to find
    bool haveCallsEnded = false;    // a room of friends has closed
    int lastRoom = 0;
    int64_t reportsUntil = 0;
    int64_t notesAgain = 0;  // when there may be room on the disk
};
