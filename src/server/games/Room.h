#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "net/game/Packets.h"
#include "server/games/Player.h"

class Match;

/// Up to six players who meet for a match. Slots with an even number are Blue, the others Red. A search for opponents
/// is a room too, for the friends in it or for one player alone.
class Room {
public:
    enum class Phase {
        Arranging,  // friends gather
        Searching,  // for opponents
        Offered,    // a match was found, and everybody has to take it
        Choosing,   // champions
        Match,
        Over,
    };
    static constexpr int Slots = 6, Channel = 1;
    static constexpr int64_t OfferTime = 25'000, ChoosingTime = 45'000;  // milliseconds; the clients' own are shorter
    static constexpr int64_t CompanyTime = 15'000;                       // in which a third friend may still come
    static constexpr int64_t AnswerTime = 1'000;  // in which an answer may still come to an offer that is over

    struct Seat {
        bool IsTaken() const { return user.usn != 0; }

        UserData user{};
        HeroData champ{};
        Player* player = nullptr;  // null while he is away
        bool isReady = false;      // has taken the offer, or is done with his choice
    };

    Room(int number, int32_t attributes, int32_t key);
    ~Room();

    bool IsPvE() const;
    bool IsRanked() const;
    int Sizes() const;  // players a team that its search takes: bits 1, 2 and 4

    // Members.
    int Count() const;
    int Count(int side) const;       // 0 Blue, 1 Red
    int SlotOf(uint32_t usn) const;  // -1: not here
    Seat* SeatOf(const Player& player);
    bool IsOwner(const Player& player) const { return player.user.usn == owner; }
    int FreeSlot() const;                                                 // -1: full
    bool IsOpen() const { return !isClosed && phase < Phase::Choosing; }  // friends may still come
    void Sit(int slot, Player& player);
    void Enter(Player& player);                   // tells everybody, and him who is here
    void TellMembers(Player& player);             // the room and who is in it
    void Remove(Player& player, int32_t reason);  // before the match; tells the others

    template <class Record>
    void Say(const Record& record) {
        for (const Seat& seat : seats)
            if (seat.player) seat.player->Say(record);
    }
    template <class Record>
    void SayToSide(int side, const Record& record) {
        for (size_t slot = static_cast<size_t>(side); slot < seats.size(); slot += 2)
            if (seats[slot].player) seats[slot].player->Say(record);
    }

    // Arranging.
    void Swap(const Player& who, const MsgCS_ChangeTeamPosReq& wish);
    void Tell(const Player& who, const Msg_GameCustom& event);
    bool Start(const Player& who);  // the members' own match

    // Choosing.
    void BeginChoosing(int64_t now);
    void Choose(Player& who, const HeroData& champ);
    bool GetReady(Player& who);  // false when he has no champion
    bool IsReady() const;        // everybody is

    RoomData Data() const;

    const int number;
    int32_t attributes;  // see stRoomAttr
    const int32_t key;   // lets in who was invited; clients take it for the time when the room was made
    uint32_t owner = 0;
    bool isCustom = false;           // friends have made it, and it stays when no match comes about
    std::optional<bool> isByRank{};  // friends play by the rules of ranked matches, as its owner has told their clients
    bool isClosed = false;           // its owner has sent everybody home
    bool hasEndedCalls = false;
    std::vector<uint32_t> sentAway{};  // players
    Phase phase = Phase::Arranging;
    int64_t deadline = 0;    // of the phase, milliseconds
    bool hasWaited = false;  // for a third player against the computer: two are enough
    int64_t restsUntil = 0;  // of a search after an offer: the next one comes later, milliseconds
    std::array<Seat, Slots> seats{};
    std::vector<Room*> origins{};  // of an offer: the searches that it would end
    std::unique_ptr<Match> match;  // from the loading on
};
