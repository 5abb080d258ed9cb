// Rooms, their members, and the way into a match.

#include <algorithm>
#include <utility>

#include "account/ChampInfo.h"
#include "account/ChampSkinManager.h"
#include "account/MyInfo.h"
#include "data/GameInfo.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Log.h"
#include "match/ZKGameManager.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/RoomScreen.h"
#include "net/game/Packets.h"
#include "net/game/stRoomAttr.h"

using engine::Log;
using Event = NetworkManager::GS_Event;

RoomInfo& CurrentRoom() {
    // The room object must exist whenever a handler runs; there is no check for null here.
    return *GameInfo::Singleton()->room;
}

static constexpr bool IsSlot(int slot) {
    // Slots come in packets from outside, so they are tested before they are used: 0 up to one
    // less than RoomInfo::Slots.
    return slot >= 0 && slot < RoomInfo::Slots;
}

/// Whether this client can show and play such a champion; 0 stands for one that is still to be chosen. A skin that is
/// not known here becomes the first.
static bool IsKnown(HeroData& champ) {
    // Both ends are included: with 40 champions, 0 and 40 pass while -1 and 41 don't.
    if (champ.hero < 0 || champ.hero > ZKGlobalData::Singleton()->maxChamp) return false;
    // Changes the caller's record, so whoever passes it on afterwards passes the corrected skin.
    if (!ChampSkinManager::Singleton()->GetSkinData(static_cast<uint32_t>(champ.hero), champ.skin)) champ.skin = 0;
    return true;
}

/// Someone in the room; nonsense is dropped.
static bool Add(int slot, const UserData& user, HeroData champ) {
    // IsKnown() works on the local copy of `champ`, and it is this copy, with its skin put right,
    // that enters the room. User number 0 marks an empty place.
    if (!IsSlot(slot) || user.usn == 0 || !IsKnown(champ)) return false;
    CurrentRoom().AddUser(slot, user, champ);
    return true;
}

// A room of the player's own -----------------------------------------------------------------------------------------

/// What the game that is being set up asks of a room.
static stRoomAttr Wanted(int32_t mode) {
    const GameInfo& game = *GameInfo::Singleton();
    // Indexed by `game.rule`, so the order must match the values of that enumeration, and a new
    // rule needs an entry here.
    constexpr int32_t kinds[] = {stRoomAttr::ROOM_ATTR_GENERAL, stRoomAttr::ROOM_ATTR_RANK_PERSONAL,
                                 stRoomAttr::ROOM_ATTR_BEGINNERS, stRoomAttr::ROOM_ATTR_MIDDLE};
    stRoomAttr wanted;
    wanted.SetRoomAttrMode(mode);
    wanted.SetRoomAttrKind(kinds[game.rule]);
    wanted.SetRoomAttrUserCnt(game.match);
    wanted.SetRoomAttrMap(game.map == GameInfo::Bridge  ? stRoomAttr::ROOM_ATTR_BRIDGE
                          : game.map == GameInfo::Arena ? stRoomAttr::ROOM_ATTR_ARENA
                                                        : stRoomAttr::ROOM_ATTR_NON);
    return wanted;
}

void GameServerRequest::SendGameCreate() {
    // The channel is the one that the login answer has just given, so this may only follow
    // OnRecvLogin().
    Send(MakePacket(MsgCS_GameCreateReq{.m_nReqChannel = channel,
                                        .m_nReqRSN = room,
                                        .m_nRoomAttrBit = Wanted(stRoomAttr::ROOM_ATTR_CUSTOM).GetRoomAttrBit()}));
}

void GameServerRequest::OnRecvGameCreate(const MsgSC_GameCreateAns& packet) {
    if (packet.m_dwErrCode != 0) {
        Log::Debug("No room was made: {0}", packet.m_dwErrCode);
        // The mode has been cleared by the login already, so Fail() reports the event and doesn't
        // connect again.
        return Fail(false);
    }
    // Stored first, because SendGameJoin() reads the number from the member. The player who makes
    // a room enters it like any other.
    room = packet.m_stRoomData.m_nRSN;
    SendGameJoin();
}

void GameServerRequest::SendGameJoin() {
    Send(MakePacket(MsgCS_GameJoinReq{.m_nRSN = room, .m_nLogId = roomid}));
}

// Entering and leaving -----------------------------------------------------------------------------------------------

static void TakeSize(int32_t players) {
    constexpr std::pair<int32_t, GameInfo::Match> sizes[] = {{stRoomAttr::ROOM_ATTR_USERCNT_2, GameInfo::One},
                                                             {stRoomAttr::ROOM_ATTR_USERCNT_4, GameInfo::Two},
                                                             {stRoomAttr::ROOM_ATTR_USERCNT_6, GameInfo::Three}};
    // A size that isn't in the table leaves the match as it was set up.
    for (const auto& [bit, match] : sizes)
        if (players == bit) GameInfo::Singleton()->match = match;
}

/// The computer's champions, as many as players and the same for every member of the room.
static void ChooseEnemies(const RoomData& data) {
    GameInfo& game = *GameInfo::Singleton();
    // Comes before players() is asked below, so that the room's size counts and not what this
    // client had set up earlier.
    TakeSize(data.m_RoomAttrBit & stRoomAttr::ROOM_ATTR_USERCNT_MASK);
    game.enemy = {};
    const int champions = ZKGlobalData::Singleton()->maxChamp;
    ZKGameManager& random = *ZKGameManager::Singleton();
    // Both parts of the seed come from the room, so each member draws the same champions. Unsigned
    // addition wraps where signed would overflow: 4,000,000,000 + 500,000,000 gives 205,032,704.
    random.InitializeRandomNumber(
        static_cast<int32_t>(static_cast<uint32_t>(data.m_lCreatorUSN) + static_cast<uint32_t>(data.m_nDateTime)));
    // Without this limit the search for unused champions could not end: with 3 players and 2
    // champions the third draw would repeat for good. Places beyond `end` keep the 0 set above.
    const auto end = game.enemy.begin() + std::min(game.players(), champions);
    for (auto enemy = game.enemy.begin(); enemy != end; ++enemy) {
        // Draws again while the number is among the earlier enemies: 5, 5, 2 fills two places with
        // 5 and 2. Repeats use up random numbers, but in the same way for everyone with the same
        // seed and number of champions.
        do
            *enemy = static_cast<uint32_t>(random.RandomInt(1, champions + 1));
        while (std::find(game.enemy.begin(), enemy, *enemy) != enemy);
    }
}

void GameServerRequest::OnRecvGameJoin(const MsgSC_GameJoinAns& packet) {
    // Reported as a refusal by the room, whichever way led here.
    if (packet.m_dwErrCode != 0) return Fail(true);
    const RoomData& data = packet.m_stRoomData;
    // The answer has the last word on where the player is; these numbers are sent again with a
    // later login.
    room = data.m_nRSN;
    channel = data.m_nCSN;
    roomtime = data.m_nDateTime;
    CurrentRoom().SetInfo(data);
    // Who comes back finds a match: nobody's champion is missing there when that one's line breaks meanwhile.
    CurrentRoom().state = mode == Mode::ReJoin ? RoomInfo::Loading : RoomInfo::Join;
    if (GameInfo::Singleton()->mode == GameInfo::Mode::PvE) ChooseEnemies(data);
    HeroData champ = packet.champ;
    // Someone who comes back plays the champion the server remembers, not the one selected now.
    // IsKnown() keeps out a number this client has no champion for.
    if (mode == Mode::ReJoin && IsKnown(champ)) MyInfo::Singleton()->user->hero = static_cast<uint32_t>(champ.hero);
}

void GameServerRequest::OnRecvGameRoomUserTable(const MsgSC_GameRoomUserTableAns& packet) {
    // The members arrive one by one between Begin and End. `mode` stays set during that time, and
    // HasEntered() clears it at the end.
    switch (packet.m_dwOpcode) {
        case MsgSC_GameRoomUserTableAns::Begin:
            // Known from the first packet on, before members are added; Reset() takes it back when
            // the session ends.
            if (mode == Mode::ReJoin) ZKGlobalData::Singleton()->isRejoining = true;
            return;
        case MsgSC_GameRoomUserTableAns::Member:
            Add(packet.slot, packet.user, packet.champ);
            return;
        case MsgSC_GameRoomUserTableAns::End:
            return HasEntered();
        default:
            return;
    }
}

/// The room is complete: the screen that it leads to may open.
void GameServerRequest::HasEntered() {
    // From here on a lost line is no longer a failed sign-in, so the mode is cleared and its old
    // value decides the next screen.
    const Mode was = std::exchange(mode, Mode::None);
    // Must come before the choice below, since StartCountdown() switches the pings on again for a
    // match on another server. A plain room does without them.
    checkPing = was == Mode::ReJoin;
    if (was == Mode::ReJoin)
        ownerManager.setEvent(Event::StartLoading);
    else if (way == Way::MatchElsewhere)
        StartCountdown();
    else if (way == Way::Door && (was == Mode::Join || GameInfo::Singleton()->isCustom))
        ownerManager.setEvent(Event::EnterRoom);
}

void GameServerRequest::StartCountdown() {
    checkPing = true;
    // The countdown also moves the room to SelectHero, the last state in which
    // OnRecvGamePlayerLeaveNotify() still takes a leaver out of the room.
    ownerManager.setEvent(Event::Countdown);
    CurrentRoom().state = RoomInfo::SelectHero;
}

void GameServerRequest::SendGameLeave() {
    Send(MakePacket(MsgCS_GameLeaveReq()));
}

void GameServerRequest::OnRecvGameLeave(const MsgSC_GameLeaveAns& packet) {
    // A refusal leaves the room and its members untouched.
    if (packet.m_dwErrCode != 0) return Log::Debug("The room keeps the player: {0}", packet.m_dwErrCode);
    room = -1;
    CurrentRoom().Clear();
    // With a mode set, signing out would only make the session connect again for it, so the line
    // is left to that sign-in.
    if (mode == Mode::None) SendLogOut();
    ownerManager.setEvent(Event::ExitRoom);
}

// Members ------------------------------------------------------------------------------------------------------------

void GameServerRequest::OnRecvGamePlayerJoinNotify(const MsgSC_GamePlayerJoinNotify& packet) {
    // A member that Add() drops causes no redraw.
    if (Add(packet.slot, packet.user, packet.champ)) ownerManager.setEvent(Event::UpdateRoom);
}

void GameServerRequest::OnRecvGamePlayerLeaveNotify(const MsgSC_GamePlayerLeaveNotify& packet) {
    const uint32_t usn = packet.m_stUserData.usn;
    // Relies on the order of the states. Up to the choice of heroes a leaver frees the slot; later
    // the entry stays and is only marked, as the running match still refers to it.
    if (CurrentRoom().state <= RoomInfo::SelectHero) {
        RoomScreen* screen = RoomScreen::Current();
        // Someone who was sent away isn't announced as having left.
        if (screen && packet.m_dwReason != MsgSC_GamePlayerLeaveNotify::SentAway)
            screen->HasLeft(packet.m_stUserData.name);
        CurrentRoom().RemoveUser(usn);
    } else if (const RoomInfo::User user = CurrentRoom().FindUser(usn)) {
        // A lost line may come back, so that player keeps the state and is just away. For other
        // reasons the state is cleared as well.
        user->isAway = packet.m_dwReason == MsgSC_GamePlayerLeaveNotify::LineLost;
        if (!user->isAway) user->state = UserInfo::None;
        EndWithoutOpponents();
    }
    ownerManager.setEvent(Event::UpdateRoom);
}

void GameServerRequest::SendChangeTeamPos(int slot1, int usn1, int slot2, int usn2) {
    Send(MakePacket(MsgCS_ChangeTeamPosReq{.m_nUsn1 = usn1, .m_nUsn2 = usn2, .m_nSlot1 = slot1, .m_nSlot2 = slot2}));
}

void GameServerRequest::OnRecvChangeTeamPos(const MsgSC_ChangeTeamPosAns& packet) {
    CurrentRoom().SwapUser(packet.slot1, packet.slot2);
    ownerManager.setEvent(Event::UpdateRoom);
}

void GameServerRequest::OnRecvChangeTeamPosNotify(const MsgSC_ChangeTeamPosNotify& packet) {
    // Puts the named player into each slot by a swap, from the first slot on. With 7, 8, 9 in the
    // room and 9, 7, 8 wanted, slot 0 swaps with slot 2 (9, 8, 7), then slot 1 with slot 2 (9, 7,
    // 8), and slot 2 is right already.
    for (int slot = 0; slot < RoomInfo::Slots; ++slot) {
        const int32_t number = packet.m_nUsn[static_cast<size_t>(slot)];
        const auto usn = static_cast<uint32_t>(number);
        // Negative numbers and players who aren't in the room leave the slot as it is.
        if (number >= 0 && CurrentRoom().FindUser(usn)) CurrentRoom().SwapUser(slot, CurrentRoom().GetUserSlot(usn));
    }
    ownerManager.setEvent(Event::UpdateRoom);
}

void GameServerRequest::SendChangeChamp(const ChampInfo& champ) {
    // The skin is looked up separately, because it is the player's selection and not read from the
    // champion record.
    Send(MakePacket(MsgCS_ChangeHeroReq{{.hero = static_cast<int32_t>(champ.id),
                                         .skin = ChampSkinManager::Singleton()->GetSelectedSkin(champ.id),
                                         .grade = champ.grade,
                                         .level = champ.level,
                                         .status = champ.statusItems}}));
}

void GameServerRequest::OnRecvChangeChamp(const MsgSC_ChangeHeroAns& packet) {
    HeroData champ = packet.champ;
    const bool isRefused = packet.m_nCode != 0;
    if (isRefused || IsKnown(champ)) CurrentRoom().selectChamp(packet.usn, champ);
}

void GameServerRequest::SendGameReady(int count) {
    Send(MakePacket(MsgCS_GameReadyReq{.m_nMaxUserCnt = count}));
}

void GameServerRequest::OnRecvGameReady(const MsgSC_GameReadyAns& packet) {
    // An answer without readiness changes nothing; it doesn't take back an earlier one.
    if (packet.isReady) CurrentRoom().readyUser(packet.usn);
}

void GameServerRequest::SendRoomStart() {
    Send(MakePacket(MsgCS_GameRoomStartReq()));
}

// What members tell each other ---------------------------------------------------------------------------------------

void GameServerRequest::SendGameEvent(int type, int value, std::vector<uint8_t> data) {
    // Type and value travel as 16 bits each, so callers must stay within 0 to 65535; larger
    // contents belong in `data`.
    Send(MakePacket(Msg_GameCustom{
        .type = static_cast<uint16_t>(type), .value = static_cast<uint16_t>(value), .data = std::move(data)}));
}

void GameServerRequest::OnRecvGameEvent(const Msg_GameCustom& packet) {
    RoomScreen* screen = RoomScreen::Current();
    GameInfo& game = *GameInfo::Singleton();
    switch (packet.type) {
        case Msg_GameCustom::Chat:
            // `value` is the speaker's slot. The text comes as UTF-16, and zero characters at its
            // ends are cut off before it is shown.
            if (screen && IsSlot(packet.value))
                screen->UpdateChat(packet.value, std::string(engine::Trim(engine::FromUtf16(packet.data), '\0')));
            return;
        case Msg_GameCustom::Matching: {
            DataTypeToByte data(packet.data);
            int32_t wanted = 0;
            data(wanted);
            // Too few bytes for the number: the message is dropped before any setting has changed.
            if (data.IsBroken()) return;
            roomInfo = wanted;
            // The low three bits carry the size of the match: 3 sets 3, 10 gives 2, and 8 gives 0
            // and so leaves the size alone.
            if (packet.value & 7) game.match = static_cast<GameInfo::Match>(packet.value & 7);  // else it stays
            if (screen) screen->Matching(true);
            return;
        }
        case Msg_GameCustom::Cancel:
            if (screen) screen->Matching(false);
            return;
        case Msg_GameCustom::Countdown:
            // Set even when no room screen is open, so the line is watched from the countdown on.
            checkPing = true;
            // A ranked search goes on as a custom game whose rule comes from the message: 1 for
            // solo ranking, anything else for normal. Other modes keep their rule.
            if (game.mode == GameInfo::Mode::RankMatch) {
                game.mode = GameInfo::Mode::Custom;
                game.rule = packet.value == 1 ? GameInfo::RankSolo : GameInfo::Normal;
            }
            if (screen) screen->Countdown();
            return;
        case Msg_GameCustom::Kick:
            if (screen && IsSlot(packet.value)) screen->KickOut(packet.value);
            return;
        case Msg_GameCustom::Destroy:
            if (screen) screen->DestroyRoom();
            return;
        case Msg_GameCustom::Rule:
            if (screen) screen->AddMessage(ZKLocalization::getString(packet.value == 1 ? "Match29" : "Match28"));
            return;
        default:
            return;
    }
}

// Finding a match ----------------------------------------------------------------------------------------------------

void GameServerRequest::SendGameMatching(bool match) {
    const GameInfo& game = *GameInfo::Singleton();
    // A custom room comes before the mode, so a custom game in RankMatch still asks for CUSTOM.
    // The bits are kept in `roomInfo` because SendGameMatchPlay() sends them again with the
    // player's answer.
    roomInfo = Wanted(game.isCustom                            ? stRoomAttr::ROOM_ATTR_CUSTOM
                      : game.mode == GameInfo::Mode::PvE       ? stRoomAttr::ROOM_ATTR_TRAINING
                      : game.mode == GameInfo::Mode::RankMatch ? stRoomAttr::ROOM_ATTR_PVP
                                                               : stRoomAttr::ROOM_ATTR_NON)
                   .GetRoomAttrBit();
    Send(MakePacket(MsgCS_GameMatchReq{.m_nRoomAttrBit = roomInfo, .m_bMatch = match}));
}

void GameServerRequest::OnRecvGameMatching(const MsgSC_GameMatchAns& packet) {
    GameInfo& game = *GameInfo::Singleton();
    if (packet.m_dwErrCode != 0) {
        // A custom game stays signed in when its search fails, since its room lives on this
        // connection. Otherwise the session served only the search and ends with it.
        if (!game.isCustom) SendLogOut();
        return ownerManager.setEvent(Event::MatchingFail);
    }
    way = Way::Match;
    // Kept until everybody has accepted; they name the room to enter if the match is on another
    // server.
    channel = packet.channel;
    room = packet.room;
    TakeSize(packet.players);
    // Signed in with code 3, a match with code 3 stays on this connection. With code 5 the new
    // address is stored and the code becomes 0, by which OnRecvGameMatchPlay() later knows that it
    // has to move.
    if (packet.code != serverCode) {
        address = packet.adrress;
        port = packet.port;
        serverCode = 0;
    }
    ownerManager.isEvent(Event::ReMatching);  // after a long frame: the search has ended again
    ownerManager.setEvent(Event::MatchingConfirm);
}

void GameServerRequest::SendGameMatchPlay(bool play) {
    if (!play) mode = Mode::None;
    Send(MakePacket(MsgCS_GameMatchPlayReq{.isPlay = play, .attr = roomInfo}));
}

void GameServerRequest::OnRecvGameMatchPlay(const MsgSC_GameMatchPlayAns& packet) {
    if (packet.m_dwErrCode != 0) return Log::Debug("The answer to the match was refused: {0}", packet.m_dwErrCode);
    // One player's answer is noted as 2 for yes or 1 for no. The special number for everybody
    // carries the decision on the whole match instead.
    if (packet.usn != MsgSC_GameMatchPlayAns::Everybody) {
        if (const RoomInfo::User user = CurrentRoom().FindUser(packet.usn)) user->play = packet.isPlay ? 2 : 1;
    } else if (!packet.isPlay) {
        CurrentRoom().Reset();
        // Reading an event also removes it, so a question that is still unread can't appear after
        // the search has begun again.
        ownerManager.isEvent(Event::MatchingConfirm);  // that game is gone, asked about or not
        ownerManager.setEvent(Event::ReMatching);
    } else if (serverCode == 0) {
        // Set before the logout: OnClose() then finds a mode and connects to the stored address,
        // and as Join counts as entering, it keeps the channel and room.
        mode = Mode::Join;
        SendLogOut();  // the session connects again, to the other server
        // Only after the logout, because the Connect() it can lead to sets `way` to Door.
        // HasEntered() needs this value to start the countdown on the other server.
        way = Way::MatchElsewhere;
    } else {
        // On the same server no new sign-in is needed.
        StartCountdown();
    }
}
