/*
 * Keeps the seats of a room and answers what its members ask for while they gather and choose
 * champions. A seat is free when its user number is 0, and the parity of its slot is its side, so
 * loops over one team go in steps of two. Requests are held against the phase and the sender's
 * seat or ownership; what passes changes the room and goes out through `Say` to whoever has a
 * connection. Of the phases, `Choosing` and `Over` are set here, by `BeginChoosing` and when the
 * last member is removed.
 */
#include "server/games/Room.h"

#include <algorithm>
#include <utility>

#include "net/game/stRoomAttr.h"
#include "server/games/GameRecord.h"
#include "server/games/Match.h"

Room::Room(int number, int32_t attributes, int32_t key) : number(number), attributes(attributes), key(key) {}
Room::~Room() = default;

bool Room::IsPvE() const {
    return Game::IsPvE(attributes);
}

bool Room::IsRanked() const {
    return attributes & stRoomAttr::ROOM_ATTR_RANK_PERSONAL;
}

// The flags count the players of both teams, the bits those of one: `ROOM_ATTR_USERCNT_2` gives 1,
// `ROOM_ATTR_USERCNT_4` gives 2 and `ROOM_ATTR_USERCNT_6` gives 4. A room with the first and the
// last yields 5: one or three a team.
int Room::Sizes() const {
    if (IsPvE()) return hasWaited ? 2 | 4 : 4;
    const int32_t counts[] = {stRoomAttr::ROOM_ATTR_USERCNT_2, stRoomAttr::ROOM_ATTR_USERCNT_4,
                              stRoomAttr::ROOM_ATTR_USERCNT_6};
    int sizes = 0;
    for (int i = 0; i < 3; ++i)
        if (attributes & counts[i]) sizes |= 1 << i;
    return sizes;
}

// Members ------------------------------------------------------------------------------------------------------------

int Room::Count() const {
    return Count(0) + Count(1);
}

// Somebody who is away still counts, for his seat keeps his number while `player` is null.
int Room::Count(int side) const {
    int count = 0;
    for (size_t slot = static_cast<size_t>(side); slot < seats.size(); slot += 2)
        count += seats[slot].IsTaken();
    return count;
}

// Free seats hold the number 0, so somebody who hasn't signed in must not match one.
int Room::SlotOf(uint32_t usn) const {
    for (int slot = 0; slot < Slots; ++slot)
        if (usn != 0 && seats[static_cast<size_t>(slot)].user.usn == usn) return slot;
    return -1;
}

// The number alone isn't enough, as a second connection of the same player would have it too. Only
// the connection that the seat points to gets it; `Choose` and `GetReady` ignore any other.
Room::Seat* Room::SeatOf(const Player& player) {
    const int slot = SlotOf(player.user.usn);
    return slot < 0 || seats[static_cast<size_t>(slot)].player != &player ? nullptr : &seats[static_cast<size_t>(slot)];
}

// Blue fills up before Red. Against the computer an odd slot comes up only when 0, 2 and 4 are
// taken, and that means full.
int Room::FreeSlot() const {
    for (const int slot : {0, 2, 4, 1, 3, 5})
        if (!seats[static_cast<size_t>(slot)].IsTaken()) return IsPvE() && slot % 2 ? -1 : slot;
    return -1;
}

void Room::Sit(int slot, Player& player) {
    seats[static_cast<size_t>(slot)] = {.user = player.user, .champ = {}, .player = &player};
    if (owner == 0) owner = player.user.usn;
}

// Needs a free slot, as `Sit` uses the number for an index. The others are told before he sits
// down, so the notice doesn't reach him; he gets the whole table instead, with himself in it.
void Room::Enter(Player& player) {
    const int slot = FreeSlot();
    MsgSC_GamePlayerJoinNotify notice;
    notice.slot = slot;
    notice.user = player.user;
    Say(notice);
    Sit(slot, player);
    player.room = this;
    TellMembers(player);
}

void Room::TellMembers(Player& player) {
    using Row = MsgSC_GameRoomUserTableAns;
    const int own = SlotOf(player.user.usn);
    player.Say(MsgSC_GameJoinAns{.m_bAdmin = IsOwner(player),
                                 .m_iPlayerIdx = own,
                                 .champ = own < 0 ? HeroData() : seats[static_cast<size_t>(own)].champ,
                                 .m_stRoomData = Data()});
    player.Say(Row{.m_dwOpcode = Row::Begin});
    for (int slot = 0; slot < Slots; ++slot) {
        const Seat& seat = seats[static_cast<size_t>(slot)];
        if (seat.IsTaken())
            player.Say(Row{.m_dwOpcode = Row::Member, .slot = slot, .champ = seat.champ, .user = seat.user});
    }
    player.Say(Row{.m_dwOpcode = Row::End});
}

// The seat is emptied first, so the notice goes to those who stay. `owner` keeps its number, by
// which the owner's leaving is still recognised at the end; `std::exchange` sends `Destroy` once,
// and not again when `Tell` has already passed it on.
void Room::Remove(Player& player, int32_t reason) {
    if (player.room == this) player.room = nullptr;
    const int slot = SlotOf(player.user.usn);
    if (slot < 0) return;
    seats[static_cast<size_t>(slot)] = {};
    Say(MsgSC_GamePlayerLeaveNotify{.m_dwReason = reason, .m_iPlayerIdx = slot, .m_stUserData = player.user});
    if (Count() == 0) phase = Phase::Over;
    if (isCustom && IsOwner(player) && !std::exchange(isClosed, true))
        Say(Msg_GameCustom{.type = Msg_GameCustom::Destroy});
}

RoomData Room::Data() const {
    return {.m_nRSN = number,
            .m_nCSN = Channel,
            .m_lCreatorUSN = static_cast<int32_t>(owner),
            .m_iCurrentPlayerCnt = Count(),
            .m_iMaxPlayerCnt = IsPvE() ? Slots / 2 : Slots,
            .m_RoomState = static_cast<int32_t>(phase),
            .m_RoomAttrBit = attributes,
            .m_nDateTime = key};
}

// Arranging ----------------------------------------------------------------------------------------------------------

void Room::Swap(const Player& who, const MsgCS_ChangeTeamPosReq& wish) {
    const auto isSlot = [](int slot) { return slot > 0 && slot < Slots; };  // the owner's stays
    if (phase != Phase::Arranging || !IsOwner(who) || IsPvE() || !isSlot(wish.m_nSlot1) || !isSlot(wish.m_nSlot2))
        return;
    // Who was meant may have left meanwhile.
    const auto isThere = [this](int slot, int usn) {
        // A free seat has the number 0, and a negative number in the wish counts as that. So a
        // player can be moved to a free place: -1 for slot 3 fits as long as nobody sits there.
        return seats[static_cast<size_t>(slot)].user.usn == static_cast<uint32_t>(std::max(usn, 0));
    };
    if (!isThere(wish.m_nSlot1, wish.m_nUsn1) || !isThere(wish.m_nSlot2, wish.m_nUsn2)) return;
    std::swap(seats[static_cast<size_t>(wish.m_nSlot1)], seats[static_cast<size_t>(wish.m_nSlot2)]);
    Say(MsgSC_ChangeTeamPosAns{
        .m_nUsn1 = wish.m_nUsn1, .m_nUsn2 = wish.m_nUsn2, .slot1 = wish.m_nSlot1, .slot2 = wish.m_nSlot2});
}

void Room::Tell(const Player& who, const Msg_GameCustom& event) {
    const bool isChat = event.type == Msg_GameCustom::Chat;
    // From the match on nobody can send the others home: they would have given up.
    const bool isRight =
        isChat ? SlotOf(who.user.usn) == event.value : isCustom && IsOwner(who) && phase < Phase::Match;
    if (!isRight || event.type < Msg_GameCustom::Chat || event.type > Msg_GameCustom::Rule) return;
    // What the server has refused doesn't begin on the clients either.
    if (event.type == Msg_GameCustom::Matching && phase != Phase::Searching) return;
    if (event.type == Msg_GameCustom::Countdown && phase != Phase::Choosing) return;
    if (event.type == Msg_GameCustom::Destroy) isClosed = true;
    if (event.type == Msg_GameCustom::Countdown && !isByRank) isByRank = event.value == 1;  // clients heed the first
    // Comes before the removal: whoever is sent away still has his seat and hears it too.
    Say(event);
    // A kind client goes by itself.
    if (event.type != Msg_GameCustom::Kick || phase != Phase::Arranging || event.value >= Slots) return;
    Player* sent = seats[event.value].player;
    if (!sent || sent == &who) return;
    sentAway.push_back(sent->user.usn);
    Remove(*sent, MsgSC_GamePlayerLeaveNotify::SentAway);
}

// The teams needn't be equal: one against three may start.
bool Room::Start(const Player& who) {
    // Two who meet the computer look for a third one first.
    const bool isReady = IsPvE() ? Count() == Slots / 2 : Count(0) > 0 && Count(1) > 0;
    return isCustom && phase == Phase::Arranging && IsOwner(who) && isReady;
}

// Choosing -----------------------------------------------------------------------------------------------------------

void Room::BeginChoosing(int64_t now) {
    // `isReady` also says who has taken an offer. Left set, it would make `IsReady` true before
    // anybody had chosen.
    phase = Phase::Choosing;
    deadline = now + ChoosingTime;
    for (Seat& seat : seats)
        seat.isReady = false;
}

// A team can't have the same champion twice, but both teams may have it. From slot 3 the loop
// starts at 3 % 2 = 1 and compares with 1 and 5. A refusal, code 1, goes to the asker alone, a
// success to everybody. Whoever is ready can't change any more.
void Room::Choose(Player& who, const HeroData& champ) {
    Seat* own = SeatOf(who);
    if (!own || phase != Phase::Choosing) return;
    bool isFree = champ.hero > 0 && !own->isReady;
    for (size_t slot = static_cast<size_t>(own - seats.data()) % 2; slot < seats.size(); slot += 2)
        if (&seats[slot] != own && seats[slot].champ.hero == champ.hero) isFree = false;
    MsgSC_ChangeHeroAns answer{.usn = who.user.usn, .m_nCode = isFree ? 0 : 1, .champ = champ};
    if (!isFree) return who.Say(answer);
    own->champ = champ;
    Say(answer);
}

bool Room::GetReady(Player& who) {
    Seat* own = SeatOf(who);
    if (!own || phase != Phase::Choosing || own->champ.hero == 0) return false;
    own->isReady = true;
    Say(MsgSC_GameReadyAns{.usn = who.user.usn, .isReady = true});
    return true;
}

// Free seats hold nobody up. A member who is away does, unless he was ready before.
bool Room::IsReady() const {
    return std::all_of(seats.begin(), seats.end(), [](const Seat& seat) { return !seat.IsTaken() || seat.isReady; });
}
