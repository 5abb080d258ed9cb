#include "server/games/Match.h"

#include <algorithm>
#include <utility>

#include "data/ZKTurnEventDefine.h"
#include "engine/base/Cipher.h"
#include "net/game/stRoomAttr.h"
#include "server/games/Room.h"
#include "sim/ZKSlaveTurnClient.h"

namespace {

/// Keeps what the first of the players would hear.
struct Witness : Player {
    explicit Witness(std::vector<uint8_t> heard = {}) : heard(std::move(heard)) {}
    void Send(std::vector<uint8_t> packet) override { heard.insert(heard.end(), packet.begin(), packet.end()); }
    void HangUp() override {}

    std::vector<uint8_t> heard;
};

}  // namespace

static std::vector<uint8_t> DescriptionOf(Room& room) {
    Witness witness;
    witness.user = std::ranges::find_if(room.seats, &Room::Seat::IsTaken)->user;
    room.TellMembers(witness);
    return witness.heard;
}

Match::Match(Room& room, uint32_t number, int turnLength, int64_t now)
    : number(number), room(room), beginning(DescriptionOf(room)), turnLength(turnLength), nextTurn(now + LoadingTime) {
    // Clients number the champions in this order.
    int unit = 0;
    for (const size_t side : {0, 1})
        for (size_t slot = side; slot < parts.size(); slot += 2)
            if (room.seats[slot].IsTaken()) parts[slot] = {.state = State::Loading, .unit = unit++};
}

Match::Part* Match::PartOf(const Player& who) {
    const Room::Seat* seat = room.SeatOf(who);
    return seat ? &parts[static_cast<size_t>(seat - room.seats.data())] : nullptr;
}

bool Match::IsOver() const {
    return std::none_of(parts.begin(), parts.end(), [](const Part& part) { return part.state <= State::Away; });
}

void Match::Pass(int64_t now) {
    for (size_t slot = 0; slot < parts.size(); ++slot) {
        if (parts[slot].state == State::Away && now >= parts[slot].awaySince + AwayTime) Report(slot);
        // Whoever plays sends a ping each second, so who says nothing isn't there, whatever his line looks like.
        const Player* player = room.seats[slot].player;
        if (parts[slot].state == State::Playing && player && now >= player->heard + SilentTime) Drop(slot);
    }
    if (!hasBegun) {
        const bool isWaiting = std::any_of(parts.begin(), parts.end(), [](const Part& part) {
            return part.state == State::Loading && !part.isLoaded;
        });
        if (!isWaiting || now >= nextTurn) Begin(now);
        return;
    }
    for (const int side : {0, 1})
        if (ballots[static_cast<size_t>(side)].end != 0 && now >= ballots[static_cast<size_t>(side)].end)
            Decide(side, true);
    for (; nextTurn <= now; nextTurn += turnLength)
        SendTurn();
    if (turn >= LastTurn) Close();
}

void Match::Close() {
    for (size_t slot = 0; slot < parts.size(); ++slot) {
        parts[slot].state = State::Gone;
        if (room.seats[slot].player) room.seats[slot].player->HangUp();
    }
    hasNews = true;
}

// Loading ------------------------------------------------------------------------------------------------------------

void Match::Loaded(Player& who, int percent) {
    constexpr int all = 100;
    Part* part = PartOf(who);
    if (!part) return;
    part->isLoaded = part->isLoaded || percent >= all;
    room.Say(MsgSC_GameLoadingAns{.usn = who.user.usn, .loading = static_cast<uint8_t>(std::clamp(percent, 0, all))});
}

/// A match begins without players who still load: they may come back to it.
void Match::Begin(int64_t now) {
    hasBegun = true;
    nextTurn = now;
    for (size_t slot = 0; slot < parts.size(); ++slot) {
        Part& part = parts[slot];
        if (part.state != State::Loading) continue;
        if (part.isLoaded) {
            part.state = State::Playing;
            part.getsTurns = true;
            continue;
        }
        Drop(slot);
    }
    room.Say(MsgSC_GameStartNotify());
}

void Match::Drop(size_t slot) {
    Player* player = std::exchange(room.seats[slot].player, nullptr);
    player->room = nullptr;
    parts[slot].last = std::max(turn - static_cast<int>(SilentTime) / turnLength, 0);
    Report(slot);
    player->HangUp();
}

// Turns --------------------------------------------------------------------------------------------------------------

void Match::Command(Player& who, const MsgCS_TurnMsgReq& command) {
    constexpr size_t longest = 11, mostWaiting = 200;  // nobody clicks that fast
    Part* part = PartOf(who);
    const std::vector<uint8_t>& order = command.data;
    if (!part || !part->getsTurns || order.size() < 2 || order.size() > longest) return;  // its kind, then who does it
    if (order[1] != part->unit || part->orders.size() >= mostWaiting) return;
    if (order[0] == ZKTurnEventDefine::Ping) {  // his whole team sees and hears each one
        constexpr int pause = 8;                // turns; clients wait longer
        if (turn < part->nextPing) return;
        part->nextPing = turn + pause;
    }
    part->orders.push_back(order);
}

/// The orders of a turn: one of each player, and again while there is room, so that who sends many keeps nobody else
/// waiting. Who comes first changes from turn to turn. The server keeps them all, so nobody gives more than three a
/// turn for long. But after a stutter of his line everything that he has done meanwhile comes at once.
std::vector<uint8_t> Match::TakeOrders() {
    constexpr size_t longestTurn = 255;  // bytes
    constexpr int inTheLongRun = 3;
    for (Part& part : parts)
        part.mayGive = std::min(part.mayGive + inTheLongRun, Part::MostAtOnce);
    std::vector<uint8_t> taken;
    for (bool isMore = true; std::exchange(isMore, false);)
        for (size_t i = 0; i < parts.size(); ++i) {
            Part& part = parts[(static_cast<size_t>(turn) + i) % parts.size()];
            auto& orders = part.orders;
            if (orders.empty() || part.mayGive == 0) continue;
            if (taken.size() + 1 + orders.front().size() > longestTurn) continue;
            taken.push_back(static_cast<uint8_t>(orders.front().size()));
            taken.insert(taken.end(), orders.front().begin(), orders.front().end());
            orders.pop_front();
            --part.mayGive;
            isMore = true;
        }
    return taken;
}

void Match::SendTurn() {
    const Msg_GameTurnMsg message{.turn = turn, .data = TakeOrders()};
    ++turn;
    for (size_t slot = 0; slot < parts.size(); ++slot)
        if (parts[slot].getsTurns && room.seats[slot].player) room.seats[slot].player->Say(message);
    if (message.data.empty()) return;
    const std::vector<uint8_t> packet = MakePacket(message);
    stored.insert(stored.end(), packet.begin(), packet.end());
}

/// Clients go through the quiet turns between the stored ones by themselves, and take everybody for present.
void Match::SendStored(Player& who) {
    Part* part = PartOf(who);
    if (!part || part->getsTurns) return;
    const auto last = static_cast<uint32_t>(turn - 1);
    who.Say(MsgSC_StorageAns{.m_bStart = true, .m_nLastTurn = last});
    for (const auto packet : SplitPackets(stored))
        who.Send({packet.begin(), packet.end()});
    who.Say(MsgSC_StorageAns{.m_bStart = false, .m_nLastTurn = last});
    part->getsTurns = part->isLoaded = true;
    part->compared = GamePart::Still;
    for (size_t slot = 0; slot < parts.size(); ++slot)
        if ((parts[slot].state == State::Away || parts[slot].state == State::Gone) && room.seats[slot].IsTaken())
            who.Say(LeaveNotice(slot));
}

FoughtBattle Match::Record() const {
    const int last = lastTurn < 0 ? turn - 1 : lastTurn;
    Witness witness(beginning);
    witness.Say(MsgSC_StorageAns{.m_bStart = true, .m_nLastTurn = static_cast<uint32_t>(last)});
    for (const auto packet : SplitPackets(stored))
        if (ReadPacket<Msg_GameTurnMsg>(packet)->turn <= last) witness.Send({packet.begin(), packet.end()});
    witness.Say(MsgSC_StorageAns{.m_bStart = false, .m_nLastTurn = static_cast<uint32_t>(last)});

    const bool isByRank = room.isCustom ? room.isByRank.value_or(false) : room.IsRanked();
    const Battle battle{
        .mode = room.IsPvE() ? GameTerms::Mode::PvE : GameTerms::Mode::RankMatch,
        .rule = isByRank && !room.IsPvE() ? GameTerms::RankSolo : GameTerms::Normal,
        .map = room.attributes & stRoomAttr::ROOM_ATTR_BRIDGE ? GameTerms::Bridge : GameTerms::Arena,
        .turns = last + 1,
        .winner = winner,
        .number = static_cast<int>(number),
    };
    return {.battle = battle.Write().Write(),
            .record = engine::ToBase64(std::string(witness.heard.begin(), witness.heard.end()))};
}

void Match::Compare(Player& who, const MsgCS_GameSyncReq& state) {
    constexpr size_t most = 20;  // turns; nobody is further behind
    Part* part = PartOf(who);
    if (!part || !part->getsTurns || part->state != State::Playing) return;
    if (state.m_nTurn < 0 || state.m_nTurn >= turn) return;
    part->compared = state.m_nTurn;
    Comparison& comparison = comparisons[state.m_nTurn];
    std::optional<int32_t>& own = comparison.checksums[static_cast<size_t>(part - parts.data())];
    if (own) return;
    own = state.m_nCheckSum;
    const auto& all = comparison.checksums;
    const auto players = std::count_if(parts.begin(), parts.end(), [](const Part& one) { return one.getsTurns; });
    const bool isWhole = std::count(all.begin(), all.end(), std::nullopt) == std::ssize(all) - players;
    const bool isSame = std::all_of(all.begin(), all.end(), [&](const auto& one) { return !one || one == own; });
    if ((!isSame || isWhole) && !comparison.isBroken)
        room.Say(MsgSC_GameSyncAns{.m_bSync = isSame, .m_nTurn = state.m_nTurn});
    comparison.isBroken |= !isSame;
    if (comparisons.size() > most) comparisons.erase(comparisons.begin());
    DoubtEnds(state.m_nTurn);
}

// Giving up ----------------------------------------------------------------------------------------------------------

void Match::AskToGiveUp(Player& who, int64_t now) {
    const Part* part = PartOf(who);
    if (!part || part->state != State::Playing) return;
    const int side = room.SlotOf(who.user.usn) % 2;
    Ballot& ballot = ballots[static_cast<size_t>(side)];
    if (ballot.end != 0 || now < ballot.next) return;
    ballot = {.end = now + VoteTime, .next = now + VotePause};
    room.SayToSide(side, MsgSC_GiveUpAns{.m_nUsn = who.user.usn});
}

void Match::Vote(Player& who, bool yes) {
    const Part* part = PartOf(who);
    if (!part || part->state != State::Playing) return;
    const int slot = room.SlotOf(who.user.usn), side = slot % 2;
    Ballot& ballot = ballots[static_cast<size_t>(side)];
    int& vote = ballot.votes[static_cast<size_t>(slot / 2)];
    if (ballot.end == 0 || vote != 0) return;
    vote = yes ? 1 : -1;
    room.SayToSide(
        side, MsgSC_GiveUpVoteAns{.m_nUsn = static_cast<int32_t>(who.user.usn), .m_bGiveUp = yes, .m_bRed = side == 1});
    Decide(side, false);
}

/// A side gives up when more than half of those who still play want it.
void Match::Decide(int side, bool isLate) {
    Ballot& ballot = ballots[static_cast<size_t>(side)];
    int players = 0, yes = 0, no = 0;
    for (size_t row = 0; row < ballot.votes.size(); ++row) {
        if (parts[row * 2 + static_cast<size_t>(side)].state != State::Playing) continue;
        ++players;
        yes += ballot.votes[row] > 0;
        no += ballot.votes[row] < 0;
    }
    const bool isAccepted = yes * 2 > players;
    if (!isAccepted && !isLate && no * 2 < players) return;
    ballot = {.next = ballot.next};
    if (isAccepted) Lose(side);
    const MsgSC_GiveUpVoteAns outcome{.m_bGiveUp = isAccepted, .m_bRed = side == 1};
    isAccepted ? room.Say(outcome) : room.SayToSide(side, outcome);
}

// Ends ---------------------------------------------------------------------------------------------------------------

void Match::Lose(int side) {
    if (winner != Game::Nobody) return;
    winner = side == 0 ? Game::Red : Game::Blue;
    lastTurn = std::max(turn - 1, 0);
    hasNews = true;
}

/// A slow client comes to the end long after the others, but at the same turn. That others have given up or gone it
/// hears at once, however far behind it is.
void Match::Finish(Player& who) {
    Part* part = PartOf(who);
    if (!part || part->state != State::Playing) return;
    part->state = State::Finished;
    const int reached = part->compared + ZKSlaveTurnClient::UNIT_SYNC_CHECK_COUNT;
    part->last = winner == Game::Nobody ? std::min(turn, reached) : turn;
    hasNews = true;
}

bool Match::MayAgree() const {
    return !room.IsPvE() && std::ranges::count(parts, State::Playing, &Part::state) > 0;
}

bool Match::HasEnd() const {
    return winner != Game::Nobody || std::ranges::count(parts, State::Finished, &Part::state) > 0;
}

/// Everybody sees the end at the same turn and computes none after it. So when others have come much further, who had
/// seen it has only left; unless more have seen it than go on. When he says that he has won, the referee decides.
void Match::DoubtEnds(int reached) {
    constexpr int grace = 100;  // turns
    const auto ended = std::ranges::count(parts, State::Finished, &Part::state);
    const auto playing = std::count_if(parts.begin(), parts.end(),
                                       [](const Part& part) { return part.state == State::Playing && part.getsTurns; });
    if (playing < ended) return;
    for (size_t slot = 0; slot < parts.size(); ++slot) {
        if (parts[slot].state != State::Finished || reached <= parts[slot].last + grace) continue;
        Report(slot);
    }
}

void Match::Lost(Player& who) {
    Part* part = PartOf(who);
    if (!part) return;
    room.SeatOf(who)->player = nullptr;
    who.room = nullptr;
    part->getsTurns = false;
    if (part->state > State::Away) return;
    part->state = State::Away;
    part->last = turn;
    part->awaySince = who.heard;
    hasNews = true;
    room.Say(LeaveNotice(static_cast<size_t>(part - parts.data())));
}

void Match::Leave(Player& who) {
    const int slot = room.SlotOf(who.user.usn);
    Part* part = PartOf(who);
    if (!part) return;
    room.SeatOf(who)->player = nullptr;
    who.room = nullptr;
    part->getsTurns = false;
    if (part->state > State::Away) return;
    part->last = 0;
    Report(static_cast<size_t>(slot));
}

/// A player who has left is told to the others as somebody who isn't there. One who has finished goes without a word:
/// others may still be on the way to the same end. A side of which nobody is left has lost, unless the end has been
/// there already.
void Match::Report(size_t slot) {
    parts[slot].state = State::Gone;
    parts[slot].getsTurns = false;
    hasNews = true;
    room.Say(LeaveNotice(slot));
    bool isEmpty = !room.IsPvE();
    for (size_t other = 0; other < parts.size(); ++other)
        if (parts[other].state == State::Finished || (other % 2 == slot % 2 && parts[other].state != State::Gone))
            isEmpty = false;
    if (isEmpty) Lose(static_cast<int>(slot % 2));
}

MsgSC_GamePlayerLeaveNotify Match::LeaveNotice(size_t slot) const {
    return {.m_dwReason = parts[slot].state == State::Away ? MsgSC_GamePlayerLeaveNotify::LineLost : 0,
            .m_iPlayerIdx = static_cast<int32_t>(slot),
            .turn = turn,
            .m_stUserData = room.seats[slot].user};
}

bool Match::Return(Player& who) {
    const int slot = room.SlotOf(who.user.usn);
    if (slot < 0 || parts[static_cast<size_t>(slot)].state == State::Finished) return false;
    Part& part = parts[static_cast<size_t>(slot)];
    Room::Seat& seat = room.seats[static_cast<size_t>(slot)];
    room.Say(MsgSC_GamePlayerJoinNotify{.slot = slot, .champ = seat.champ, .user = seat.user});
    hasNews = true;
    part.last = GamePart::Still;
    part.state = hasBegun ? State::Playing : State::Loading;
    part.getsTurns = part.isLoaded = false;
    seat.player = &who;
    who.room = &room;
    return true;
}
