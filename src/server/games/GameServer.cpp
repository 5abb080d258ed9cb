#include "server/games/GameServer.h"

#include <algorithm>
#include <utility>

#include "account/ChampInfo.h"
#include "account/InvenInfo.h"
#include "account/OpenSystem.h"
#include "data/ItemInfo.h"
#include "engine/base/Date.h"
#include "engine/base/Log.h"
#include "net/game/stRoomAttr.h"
#include "server/Account.h"
#include "server/Blocks.h"
#include "server/Database.h"
#include "server/Goods.h"
#include "server/Purchases.h"
#include "server/games/GameRecord.h"
#include "server/games/Invitation.h"
#include "server/games/Teams.h"

using Phase = Room::Phase;

static constexpr int32_t Refused = 1;  // any error is the same to clients

/// A player's champion as the account has him, with what he wears. Number 0 when he doesn't own that one.
static HeroData OwnChampion(Database& database, uint32_t usn, const HeroData& wish) {
    const auto owned = database.Find<Champion>(usn, wish.hero);
    if (!owned || owned->grade == 0) return {};
    ChampInfo champion(owned->id);
    champion.inven = std::make_shared<InvenInfo>();
    for (const uint32_t key : owned->slots)
        if (const auto item = key ? database.Find<Item>(key) : std::nullopt)
            champion.inven->InsertItem(std::make_shared<ItemInfo>(item->Tell()));
    champion.updateInfo(owned->Tell());
    return {.hero = wish.hero,
            .skin = OwnedSkin::Worn(database, usn, wish.hero, wish.skin),
            .grade = champion.grade,
            .level = champion.level,
            .status = champion.statusItems};
}

/// A search is for one battlefield: players who name none, or both, would only meet their own kind, and win at will.
static int32_t OnOneMap(int32_t attributes) {
    const bool isBridge = attributes & stRoomAttr::ROOM_ATTR_BRIDGE;
    return (attributes & ~stRoomAttr::ROOM_ATTR_MAP_MASK) |
           (isBridge ? stRoomAttr::ROOM_ATTR_BRIDGE : stRoomAttr::ROOM_ATTR_ARENA);
}

/// The level of a player who may begin such a match, or a room for it.
static int LevelFor(int32_t attributes) {
    if (attributes & stRoomAttr::ROOM_ATTR_RANK_PERSONAL) return OpenLevel(OpenSystem::RankGame);
    return Game::IsPvE(attributes) ? LevelOfStrongComputers : LevelOfOnline;
}

/// Energy grows with time, and is paid when the match begins.
static bool HasEnergyFor(Database& database, uint32_t usn, int32_t attributes) {
    auto account = database.Find<Account>(usn);
    if (!account) return false;
    account->Refresh(engine::Date::Now());
    return account->energy >= Game::Energy(attributes);
}

/// A player whom a friend has called needs no level, unless the match is for the ranking.
static bool MayComeAlong(const Room& friends, int32_t attributes) {
    if (!(attributes & stRoomAttr::ROOM_ATTR_RANK_PERSONAL)) return true;
    return std::ranges::all_of(friends.seats, [level = LevelFor(attributes)](const Room::Seat& seat) {
        return !seat.IsTaken() || seat.user.level >= level;
    });
}

/// Nobody comes back to a match that ended with the server: what it has cost is given back. If somebody has seen its
/// end, others may have, too: whoever still tells of it is rewarded, and pays again. Rooms have ended, too.
GameServer::GameServer(Database& database, int turnLength) : turnLength(turnLength), database(database) {
    Database::Transaction transaction(database);
    database.Know<Invitation>();
    database.Run("UPDATE invitations SET isOver = 1");
    database.Know<FoughtMatch>();
    for (const Game& game : database.All<Game>("WHERE isRunning")) {
        const bool hasEnd = game.winner != Game::Nobody || database.Find<FoughtMatch>(game.id);
        for (GamePart& part : database.All<GamePart>("WHERE game = ? AND state = ?", game.id, int{GamePart::Playing})) {
            auto account = database.Find<Account>(part.usn);
            if (!account || part.energy < 0) continue;
            account->energy += part.energy;
            part.energy = -part.energy;
            if (!hasEnd) part.state = GamePart::Begun;
            database.Save(*account);
            database.Save(part);
        }
    }
    database.Run("UPDATE games SET isRunning = 0");
    transaction.Commit();
}

// What clients say ---------------------------------------------------------------------------------------------------

void GameServer::Take(Player& player, std::span<const uint8_t> packet) {
    player.heard = now;
    using Self = GameServer;
    const GUPackMsg id = IdOf(packet);
    const auto hand = [&]<class Record>(void (Self::*handle)(Player&, const Record&)) {
        if (id != Record::Id) return false;
        if (const auto record = ReadPacket<Record>(packet)) (this->*handle)(player, *record);
        return true;
    };
    const auto handToOneOf = [&](auto... handlers) { return (hand(handlers) || ...); };
    if (player.user.usn == 0) {
        hand(&Self::Login);
    } else if (!handToOneOf(&Self::Command, &Self::Ping, &Self::Compare, &Self::Logout, &Self::Create, &Self::Join,
                            &Self::Leave, &Self::Swap, &Self::Choose, &Self::GetReady, &Self::Start, &Self::Tell,
                            &Self::Search, &Self::TakeOffer, &Self::Load, &Self::AskToGiveUp, &Self::Vote,
                            &Self::SendStored, &Self::Finish)) {
        engine::Log::Debug("Player {0} says {1}", player.user.usn, NameOf(id));
    }
}

void GameServer::Ping(Player& player, const Msg_GamePing& packet) {
    player.Say(packet);
}

// Signing in and out -------------------------------------------------------------------------------------------------

/// The number proves nothing, but the code that the web server gave him does.
void GameServer::Login(Player& player, const MsgCS_LoginReq& packet) {
    const auto account = database.Find<Account>(packet.m_lUSN);
    const bool isKnown = account && account->gameKey != 0 && account->gameKey == packet.m_dwServerCode &&
                         packet.m_wGUPacketVersion == MsgCS_LoginReq::GAME_USER_VERSION;
    const engine::Date today = engine::Date::Now();
    if (!isKnown || BlockedUntil(account->usn, Blocked::Play, today) > today)
        return player.Say(MsgSC_LoginAns{.m_dwErrCode = Refused, .m_stUserData = {}});
    if (const auto earlier = signedIn.find(account->usn); earlier != signedIn.end()) {
        Player& old = *earlier->second;  // of a client that has died, or on another device
        Lost(old);
        old.HangUp();
    }
    player.user = {.usn = account->usn,
                   .name = account->nickname,
                   .m_nBundleVersion = packet.m_nBundle,
                   .level = account->level,
                   .icon = static_cast<uint16_t>(account->icon)};
    player.code = account->gameKey;
    signedIn[account->usn] = &player;

    Room* room = FindRoom(packet.m_nRSN);
    const bool isMatch = room && room->match && room->match->number == packet.m_nLogId;
    const bool isInvited = room && !room->match && packet.m_nLogId == 0 && room->isCustom && !room->isClosed &&
                           room->key == packet.m_nDataTime && room->phase == Phase::Arranging && room->FreeSlot() >= 0;
    const bool comesIn = isMatch ? room->match->Return(player) : isInvited && MayEnter(*room, account->usn);
    player.Say(MsgSC_LoginAns{
        .m_byComeBack = comesIn, .m_nServerCode = player.code, .m_nCSN = Room::Channel, .m_stUserData = player.user});
    if (isMatch && comesIn) {
        room->TellMembers(player);
        Note(*room->match);
    }
    if (comesIn && !isMatch) room->Enter(player);
}

bool GameServer::MayBegin(const UserData& user, int32_t attributes) {
    return user.level >= LevelFor(attributes) && HasEnergyFor(database, user.usn, attributes);
}

/// A player who was sent away knows the room's key, but comes back only when somebody in there calls him again. Each
/// call is good for once, unless another program writes just then: he doesn't wait outside for that.
bool GameServer::MayEnter(Room& room, uint32_t usn) {
    if (!HasEnergyFor(database, usn, room.attributes)) return false;
    const bool isLocked = database.IsLocked();
    bool isCalled = false;
    for (Invitation& call : Invitation::Open(database, usn, engine::Date::Now())) {
        if (call.room != room.number || call.made != room.key || room.SlotOf(call.host) < 0) continue;
        isCalled = call.isOver = true;
        if (!isLocked) database.Save(call);
    }
    return isCalled || !std::count(room.sentAway.begin(), room.sentAway.end(), usn);
}

void GameServer::Logout(Player& player, const MsgCS_LogoutReq& packet) {
    LeaveRoom(player, false);
    signedIn.erase(player.user.usn);
    player.user = {};
    player.Say(MsgSC_LogoutAns{.m_dwReason = packet.m_dwReason});
}

void GameServer::Lost(Player& player) {
    if (player.user.usn == 0) return;
    LeaveRoom(player, true);
    signedIn.erase(player.user.usn);
    player.user = {};
}

// Rooms --------------------------------------------------------------------------------------------------------------

Room& GameServer::MakeRoom(int32_t attributes) {
    do
        lastRoom = lastRoom % 1'000'000 + 1;
    while (rooms.contains(lastRoom));
    auto room = std::make_unique<Room>(lastRoom, attributes, NewGameKey());
    return *(rooms[lastRoom] = std::move(room));
}

Room* GameServer::FindRoom(int number) {
    const auto found = rooms.find(number);
    return found == rooms.end() || found->second->phase == Phase::Over ? nullptr : found->second.get();
}

/// The one way out of a search, an offer, a room or a match.
void GameServer::LeaveRoom(Player& player, bool isLost) {
    if (player.offer) Refuse(*player.offer, &player);
    Room* room = player.room;
    if (!room) return;
    if (room->match) {
        isLost ? room->match->Lost(player) : room->match->Leave(player);
        return Note(*room->match);
    }
    const bool wasChoosing = room->phase == Phase::Choosing;
    if (room->phase == Phase::Searching) StopSearch(*room, room->Count() > 1);
    room->Remove(player, 0);
    // A side without players can't play, nobody meets the computer alone, and who was matched has come for a whole
    // match.
    const bool isBroken = !room->isCustom || (room->IsPvE() ? room->Count() < 2 : !room->Count(0) || !room->Count(1));
    if (!wasChoosing) return;
    if (isBroken)
        Close(*room);
    else if (room->IsReady())
        StartMatch(*room);
}

void GameServer::Create(Player& player, const MsgCS_GameCreateReq& packet) {
    LeaveRoom(player, false);
    const int32_t attributes = packet.m_nRoomAttrBit | stRoomAttr::ROOM_ATTR_CUSTOM;
    if (!MayBegin(player.user, attributes))
        return player.Say(MsgSC_GameCreateAns{.m_dwErrCode = Refused, .m_stRoomData = {.iDataSize = 0}});
    Room& room = MakeRoom(attributes);
    if (room.IsPvE())  // a full room begins at once, against as many
        room.attributes = (room.attributes & ~stRoomAttr::ROOM_ATTR_USERCNT_MASK) | stRoomAttr::ROOM_ATTR_USERCNT_6;
    room.isCustom = true;
    room.Sit(0, player);
    player.room = &room;
    player.Say(MsgSC_GameCreateAns{.m_stRoomData = room.Data()});
}

/// A player joins only the room that he has made: the others come in with their sign-in.
void GameServer::Join(Player& player, const MsgCS_GameJoinReq& packet) {
    if (player.room && player.room->number == packet.m_nRSN) return player.room->TellMembers(player);
    player.Say(MsgSC_GameJoinAns{.m_dwErrCode = Refused, .m_stRoomData = {.iDataSize = 0}});
}

void GameServer::Leave(Player& player, const MsgCS_GameLeaveReq&) {
    LeaveRoom(player, false);
    player.Say(MsgSC_GameLeaveAns());
}

void GameServer::Swap(Player& player, const MsgCS_ChangeTeamPosReq& packet) {
    if (player.room) player.room->Swap(player, packet);
}
void GameServer::Tell(Player& player, const Msg_GameCustom& packet) {
    const engine::Date today = engine::Date::Now();
    const bool isSilenced =
        packet.type == Msg_GameCustom::Chat && BlockedUntil(player.user.usn, Blocked::Chat, today) > today;
    if (player.room && !isSilenced) player.room->Tell(player, packet);
}
/// The player says which champion; how strong that one is, the server knows better.
void GameServer::Choose(Player& player, const MsgCS_ChangeHeroReq& packet) {
    if (player.room) player.room->Choose(player, OwnChampion(database, player.user.usn, packet.champ));
}
void GameServer::Start(Player& player, const MsgCS_GameRoomStartReq&) {
    if (player.room && player.room->Start(player)) player.room->BeginChoosing(now);
}
void GameServer::GetReady(Player& player, const MsgCS_GameReadyReq&) {
    if (player.room && player.room->GetReady(player) && player.room->IsReady()) StartMatch(*player.room);
}

// Finding a match ----------------------------------------------------------------------------------------------------

void GameServer::Search(Player& player, const MsgCS_GameMatchReq& packet) {
    Room* room = player.room;
    if (player.offer) Refuse(*player.offer, &player);
    if (!packet.m_bMatch) {
        if (room && room->phase == Phase::Searching && room->IsOwner(player)) StopSearch(*room, false);
        return;
    }
    if (room && room->isCustom) {
        const bool isTeam = room->Count(1) == 0 && room->phase == Phase::Arranging && room->IsOwner(player);
        const bool isSame = Game::IsPvE(packet.m_nRoomAttrBit) == room->IsPvE();  // as what his friends have come for
        if (!isTeam || !isSame) return;
        if (!MayComeAlong(*room, packet.m_nRoomAttrBit)) return player.Say(MsgSC_GameMatchAns{.m_dwErrCode = Refused});
    } else {
        LeaveRoom(player, false);
        if (!MayBegin(player.user, packet.m_nRoomAttrBit))
            return player.Say(MsgSC_GameMatchAns{.m_dwErrCode = Refused});
        room = &MakeRoom(0);
        room->Sit(0, player);
        player.room = room;
    }
    room->attributes = OnOneMap(packet.m_nRoomAttrBit);
    room->phase = Phase::Searching;
    room->deadline = now + Room::CompanyTime;
    room->hasWaited = false;
    searches.push_back(room);
    hasNewSearch = true;
}

/// `isTold`: the clients don't know yet.
void GameServer::StopSearch(Room& party, bool isTold) {
    std::erase(searches, &party);
    if (isTold) party.Say(MsgSC_GameMatchAns{.m_dwErrCode = Refused});
    party.phase = Phase::Arranging;
    if (party.isCustom) return;
    for (const Room::Seat& seat : party.seats)
        if (seat.player) seat.player->room = nullptr;
    party.phase = Phase::Over;
}

void GameServer::FindMatches() {
    using Kind = std::array<int, 3>;  // who plays against whom, where and for what
    constexpr int32_t maps = stRoomAttr::ROOM_ATTR_ARENA | stRoomAttr::ROOM_ATTR_BRIDGE;
    std::map<Kind, std::vector<Room*>> kinds;
    for (Room* party : searches)
        if (party->phase == Phase::Searching && party->restsUntil == 0)
            kinds[{party->IsPvE(), party->IsRanked(), party->attributes & maps}].push_back(party);
    for (auto& [kind, parties] : kinds)
        for (;;) {
            std::vector<Party> waiting;
            for (const Room* party : parties)
                waiting.push_back({.members = party->Count(), .sizes = party->Sizes()});
            const auto pairing = FindMatch(waiting, kind[0] ? 1 : 2);
            if (!pairing) break;
            Offer(parties, *pairing);
            std::erase_if(parties, [](const Room* party) { return party->phase != Phase::Searching; });
        }
}

/// Clients see the new room at once, but it becomes theirs only when all of them take the match.
void GameServer::Offer(const std::vector<Room*>& parties, const Pairing& pairing) {
    constexpr int32_t sizes[] = {stRoomAttr::ROOM_ATTR_USERCNT_2, stRoomAttr::ROOM_ATTR_USERCNT_4,
                                 stRoomAttr::ROOM_ATTR_USERCNT_6};
    const int32_t size = sizes[pairing.size - 1];
    const std::vector<size_t>& first = pairing.teams[0];
    Room& offer = MakeRoom((parties[first[0]]->attributes & ~stRoomAttr::ROOM_ATTR_USERCNT_MASK) | size);
    for (size_t team = 0; team < pairing.teams.size(); ++team) {
        int slot = static_cast<int>(team);
        for (const size_t place : pairing.teams[team]) {
            Room& party = *parties[place];
            party.phase = Phase::Offered;
            offer.origins.push_back(&party);
            for (const Room::Seat& seat : party.seats) {
                if (!seat.player) continue;
                offer.Sit(slot, *seat.player);
                seat.player->offer = &offer;
                slot += 2;
            }
        }
    }
    offer.phase = Phase::Offered;
    offer.deadline = now + Room::OfferTime;
    for (const Room::Seat& seat : offer.seats) {
        if (!seat.player) continue;
        seat.player->Say(MsgSC_GameMatchAns{.code = seat.player->code,
                                            .usn = seat.user.usn,
                                            .channel = Room::Channel,
                                            .room = offer.number,
                                            .players = size});
        offer.TellMembers(*seat.player);
    }
}

void GameServer::TakeOffer(Player& player, const MsgCS_GameMatchPlayReq& packet) {
    if (!player.offer) return;
    Room& offer = *player.offer;
    offer.SeatOf(player)->isReady = packet.isPlay;
    offer.Say(MsgSC_GameMatchPlayAns{.usn = player.user.usn, .isPlay = packet.isPlay});
    if (!packet.isPlay) return Refuse(offer, &player);
    if (std::all_of(offer.seats.begin(), offer.seats.end(),
                    [](const Room::Seat& seat) { return !seat.IsTaken() || seat.isReady; }))
        Accept(offer);
}

void GameServer::Accept(Room& offer) {
    for (Room* party : offer.origins) {
        std::erase(searches, party);
        party->phase = Phase::Over;
        party->seats = {};
    }
    offer.origins.clear();
    for (const Room::Seat& seat : offer.seats)
        if (seat.player) {
            seat.player->room = &offer;
            seat.player->offer = nullptr;
        }
    offer.Say(MsgSC_GameMatchPlayAns{.isPlay = true});
    offer.BeginChoosing(now);
}

/// Players who were ready go on searching, friends together. Whoever has refused knows it; his friends and those who
/// have said nothing hear that their search is over. Often several refuse at once: the others' answers mustn't count
/// for a new offer.
void GameServer::Refuse(Room& offer, const Player* who) {
    offer.phase = Phase::Over;
    for (const Room::Seat& seat : offer.seats)
        if (seat.player) seat.player->offer = nullptr;
    for (Room* party : std::exchange(offer.origins, {})) {
        const auto isMissing = [&](const Room::Seat& seat) {
            return seat.player && (who ? seat.player == who : !offer.SeatOf(*seat.player)->isReady);
        };
        party->phase = Phase::Searching;
        party->restsUntil = now + Room::AnswerTime;
        const bool goesOn = std::none_of(party->seats.begin(), party->seats.end(), isMissing);
        if (!goesOn) StopSearch(*party, party->isCustom || !who);
        for (const Room::Seat& seat : party->seats) {
            if (!seat.player || !(goesOn || party->isCustom)) continue;
            if (party->isCustom) party->TellMembers(*seat.player);  // what the offer's took the place of
            if (goesOn) seat.player->Say(MsgSC_GameMatchPlayAns{.isPlay = false});
        }
    }
}

// Matches ------------------------------------------------------------------------------------------------------------

/// Another program that writes is waited for while other matches go on.
void GameServer::StartMatch(Room& room) try {
    if (database.IsLocked()) return;
    Database::Transaction transaction(database);
    database.Know<GamePart>();
    const int32_t training = room.IsPvE() ? stRoomAttr::ROOM_ATTR_TRAINING : 0;  // wherever its players have met
    Game game{.attributes = room.attributes | training,
              .begun = engine::Date::Now(),
              .isAmongFriends = room.isCustom,
              .isRunning = true};
    database.Save(game);
    // Nobody reports older ones any more. A single player may begin many within an hour.
    constexpr uint32_t remembered = 10'000;
    constexpr auto day = engine::TimeSpan::Of(1, 0, 0, 0);
    if (game.id > remembered) {
        const uint32_t last = game.id - remembered;
        database.Run("DELETE FROM games WHERE id <= ? AND begun < ?", last, game.begun - day);
        database.Run("DELETE FROM gameparts WHERE game <= ?1 AND game NOT IN (SELECT id FROM games WHERE id <= ?1)",
                     last);
    }
    int levels = 0;
    for (size_t slot = 0; slot < room.seats.size(); ++slot) {
        const Room::Seat& seat = room.seats[slot];
        if (!seat.IsTaken()) continue;
        levels += seat.user.level;
        GamePart part{.game = game.id, .usn = seat.user.usn, .slot = static_cast<int>(slot), .hero = seat.champ.hero};
        database.Save(part);
    }
    transaction.Commit();
    room.phase = Phase::Match;
    room.match = std::make_unique<Match>(room, game.id, turnLength, now);
    room.Say(MsgSC_GameReadyNotify{.logid = game.id, .evalue = static_cast<double>(levels) / room.Count()});
} catch (const std::exception&) {  // the disk may be full
    Close(room);
}

/// The match is kept for the referee as soon as it has an end: the server may be gone in the next moment. While the
/// disk is full, or another program writes, matches go on, and are noted later.
void GameServer::Note(Match& match) try {
    if (now < notesAgain || !match.hasNews || database.IsLocked()) return;
    match.hasNews = false;
    const engine::Date today = engine::Date::Now();
    Database::Transaction transaction(database);
    auto game = database.Find<Game>(match.number);
    if (!game) return;
    for (GamePart& part : database.All<GamePart>("WHERE game = ?", game->id)) {
        part.last = match.LastTurnOf(part.slot);
        database.Save(part);
    }
    game->isRunning = !match.IsOver();
    database.Save(*game);
    database.Know<FoughtMatch>();
    database.Run("DELETE FROM foughtmatches WHERE ended < ?", today - FoughtMatch::Life);
    if (game->winner == Game::Nobody && (match.HasEnd() || match.IsOver())) {
        FoughtBattle fought = match.Record();
        FoughtMatch kept{.game = match.number,
                         .ended = today,
                         .battle = std::move(fought.battle),
                         .record = std::move(fought.record)};
        database.Save(kept);
    }
    transaction.Commit();
} catch (const std::exception&) {
    constexpr int64_t pause = 1000;  // milliseconds
    match.hasNews = true;
    notesAgain = now + pause;
}

const Match* GameServer::MatchOf(uint32_t number) const {
    for (const auto& [key, room] : rooms)
        if (room->phase == Phase::Match && room->match->number == number) return room->match.get();
    return nullptr;
}

bool GameServer::MayAgree(uint32_t match) const {
    const Match* running = MatchOf(match);
    return running && running->MayAgree();
}

std::optional<FoughtBattle> GameServer::RecordOf(uint32_t match) {
    if (const Match* running = MatchOf(match)) return running->Record();
    const auto kept = database.Find<FoughtMatch>(match);
    return kept ? std::optional(FoughtBattle{kept->battle, kept->record}) : std::nullopt;
}

void GameServer::Load(Player& player, const MsgCS_GameLoadingReq& packet) {
    if (Match* match = MatchOf(player)) match->Loaded(player, packet.m_Loading);
}
void GameServer::Command(Player& player, const MsgCS_TurnMsgReq& packet) {
    if (Match* match = MatchOf(player)) match->Command(player, packet);
}
void GameServer::Compare(Player& player, const MsgCS_GameSyncReq& packet) {
    Match* match = MatchOf(player);
    if (!match) return;
    match->Compare(player, packet);
    Note(*match);
}
void GameServer::AskToGiveUp(Player& player, const MsgCS_GiveUpReq&) {
    if (Match* match = MatchOf(player)) match->AskToGiveUp(player, now);
}
void GameServer::Vote(Player& player, const MsgCS_GiveUpVoteReq& packet) {
    Match* match = MatchOf(player);
    if (!match) return;
    match->Vote(player, packet.m_bGiveUp);
    Note(*match);
}
void GameServer::SendStored(Player& player, const MsgCS_StorageReq&) {
    if (Match* match = MatchOf(player)) match->SendStored(player);
}
void GameServer::Finish(Player& player, const MsgCS_GameResultReq&) {
    Match* match = MatchOf(player);
    if (!match) return;
    match->Finish(player);
    Note(*match);
}

// Time ---------------------------------------------------------------------------------------------------------------

void GameServer::Pass(int64_t milliseconds) {
    now = milliseconds;
    for (const auto& [number, room] : rooms)
        PassRoom(*room);
    if (haveCallsEnded && !database.IsLocked()) EndCalls();
    if (std::exchange(hasNewSearch, false)) FindMatches();
    std::erase_if(rooms, [](const auto& entry) { return entry.second->phase == Phase::Over; });
}

/// Calls end with their rooms. All at once, for somebody may open and close rooms without end.
void GameServer::EndCalls() {
    haveCallsEnded = false;
    for (Invitation& call : database.All<Invitation>("WHERE NOT isOver")) {
        const Room* room = FindRoom(call.room);
        if (room && room->key == call.made && room->IsOpen()) continue;
        call.isOver = true;
        database.Save(call);
    }
}

void GameServer::PassRoom(Room& room) {
    if (room.isCustom && !room.IsOpen() && !std::exchange(room.hasEndedCalls, true)) haveCallsEnded = true;
    if (room.phase == Phase::Searching && now >= room.deadline && !std::exchange(room.hasWaited, true))
        hasNewSearch = true;
    if (room.restsUntil != 0 && now >= room.restsUntil) {
        room.restsUntil = 0;
        hasNewSearch = true;
    }
    if (room.phase == Phase::Offered && !room.origins.empty() && now >= room.deadline) Refuse(room, nullptr);
    if (room.phase == Phase::Choosing && now >= room.deadline) Close(room);
    if (room.phase == Phase::Choosing && room.IsReady()) StartMatch(room);
    if (room.phase != Phase::Match) return;
    room.match->Pass(now);
    Note(*room.match);
    if (!room.match->IsOver() || room.match->hasNews) return;
    AwaitReports();
    room.phase = Phase::Over;
    for (const Room::Seat& seat : room.seats)
        if (seat.player) seat.player->room = nullptr;
}

/// Sends everybody home.
void GameServer::Close(Room& room) {
    room.phase = Phase::Over;
    for (Room::Seat& seat : room.seats)
        if (Player* player = std::exchange(seat.player, nullptr)) {
            player->room = nullptr;
            player->HangUp();
        }
}
