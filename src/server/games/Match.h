#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <map>
#include <optional>
#include <vector>

#include "net/game/Packets.h"
#include "server/games/GameRecord.h"
#include "server/referee/Battle.h"

class Player;
class Room;

/// A room's match from the loading to its end: gathers the players' commands into turns and hands these to everybody.
class Match {
public:
    static constexpr int64_t LoadingTime = 60'000, VoteTime = 20'000;  // milliseconds
    static constexpr int64_t VotePause = 50'000;   // from one question to the next; clients wait longer
    static constexpr int64_t SilentTime = 60'000;  // of a line that looks sound
    static constexpr int64_t AwayTime = 120'000;   // for a new line, the way through the lobby and a question there
    static constexpr int LastTurn = 54'000;        // three hours: who isn't done by then keeps the server busy

    Match(Room& room, uint32_t number, int turnLength, int64_t now);

    void Pass(int64_t now);  // sends the turns that are due, ends what has lasted too long
    bool IsOver() const;     // nobody plays or can be waited for

    // What players say.
    void Loaded(Player& who, int percent);
    void Command(Player& who, const MsgCS_TurnMsgReq& command);
    void Compare(Player& who, const MsgCS_GameSyncReq& state);
    void AskToGiveUp(Player& who, int64_t now);
    void Vote(Player& who, bool yes);
    void Finish(Player& who);

    // Going and coming back.
    void Lost(Player& who);        // the line; he may come back
    void Leave(Player& who);       // he doesn't want to go on
    bool Return(Player& who);      // false: he is nobody's friend here
    void SendStored(Player& who);  // what was played without him, and from now on every turn

    int LastTurnOf(int slot) const { return parts[static_cast<size_t>(slot)].last; }  // see `GamePart`
    bool MayAgree() const;                                                            // see `GameServer`
    bool HasEnd() const;  // somebody says that he has seen it, or a side has given up or gone

    /// What the referee needs to play it again: all that a player hears who comes back. It ends where the server has
    /// seen a side give up or go.
    FoughtBattle Record() const;

    const uint32_t number;  // the game's log id
    bool hasNews = false;   // of who is there

private:
    enum class State { Loading, Playing, Away, Gone, Finished };
    struct Part {
        static constexpr int MostAtOnce = 100;  // orders
        State state = State::Gone;
        bool getsTurns = false;
        bool isLoaded = false;
        int unit = -1;  // number of his champion in the battle
        int64_t awaySince = 0;
        int last = GamePart::Still;
        int compared = GamePart::Still;             // the latest turn of which his client has told; or none yet
        int nextPing = 0;                           // turn
        std::deque<std::vector<uint8_t>> orders{};  // that wait for a turn with room for them
        int mayGive = MostAtOnce;                   // orders, by now
    };
    struct Ballot {
        int64_t end = 0;             // 0: there is none
        int64_t next = 0;            // when the team may be asked again
        std::array<int, 3> votes{};  // by row: 1 yes, -1 no
    };
    struct Comparison {
        std::array<std::optional<int32_t>, 6> checksums{};  // by slot
        bool isBroken = false;
    };

    Part* PartOf(const Player& who);
    void Begin(int64_t now);
    void Close();  // nobody has won
    void SendTurn();
    std::vector<uint8_t> TakeOrders();  // for one turn, each with its length before it
    void DoubtEnds(int reached);        // the turn that somebody is at
    void Report(size_t slot);           // that he has gone
    void Drop(size_t slot);             // likewise, and ends his line
    MsgSC_GamePlayerLeaveNotify LeaveNotice(size_t slot) const;
    void Decide(int side, bool isLate);
    void Lose(int side);

    Room& room;
    const std::vector<uint8_t> beginning;  // packets: the room as it was then
    const int turnLength;                  // milliseconds
    std::array<Part, 6> parts{};
    bool hasBegun = false;
    int64_t nextTurn = 0;                     // when it is due; before the beginning, when it begins in any case
    int turn = 0;                             // the next one
    int winner = Game::Nobody;                // the other side has given up or gone
    int lastTurn = -1;                        // by then
    std::vector<uint8_t> stored{};            // packets of the turns with commands
    std::map<int, Comparison> comparisons{};  // by turn
    std::array<Ballot, 2> ballots{};          // by side
};
