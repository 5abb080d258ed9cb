/*
 * Holds the connection to the game server and carries the sign-in over it. Connect() opens the
 * socket, the server's key notice is answered with the login, and OnRecvLogin() continues with
 * what `mode` asks for. Update() drives everything: it hands received packets to Dispatch(), ends
 * a silent line, sends pings and counts down to the next try. `mode` also decides what a closed
 * line means: while it is set the sign-in may begin again, and without it the session is reset.
 */
#include "net/GameServerRequest.h"

#include <utility>

#include "account/MyInfo.h"
#include "data/GameTerms.h"
#include "data/RoomInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "net/NetworkManager.h"
#include "net/WebServerRequest.h"
#include "net/game/Packets.h"
#include "net/game/UserToken.h"

using engine::Log;
using Event = NetworkManager::GS_Event;

GameServerRequest::GameServerRequest(NetworkManager& owner)
    : ownerManager(owner), socket(std::make_unique<UserToken>()) {
    socket->OnConnet = [this] {
        isConnect = true;
        // Silence is measured from here; with an older time a new line could look silent at once.
        heard = std::chrono::steady_clock::now();
    };
    socket->OnError = [this](const std::string& reason) {
        Log::Debug("Game server {0}:{1}: {2}", address, port, reason);
        OnError();
    };
    socket->OnClose = [this] { OnClose(); };
    socket->OnBroken = [this](const std::string& sizes) {
        ownerManager.webServer->ErrorLog("Send is broken !", sizes);
    };
}

GameServerRequest::~GameServerRequest() = default;

// The connection -----------------------------------------------------------------------------------------------------

bool GameServerRequest::Connect() {
    // Only a fresh start sets these back. Later tries go straight to Open(), so that the losses
    // add up and `way` is kept.
    losses = 0;
    way = Way::Door;
    return Open();
}

bool GameServerRequest::Open() {
    retryIn = 0;
    // Events left from an earlier session must not be taken for results of this one.
    ownerManager.clearEvent();
    if (socket->Connect(address, port)) return true;
    Fail(false);
    return false;
}

void GameServerRequest::Disconnect() {
    checkPing = false;
    retryIn = 0;
    // Set only while Close() runs. It lets OnClose() tell an end made here, after which it
    // connects again at once if a mode is set, from one made by the server.
    isClosing = true;
    socket->Close();
    isClosing = false;
}

void GameServerRequest::OnError() {
    // Without an established connection there is nothing to interrupt; failed attempts are dealt
    // with in Open() and OnClose().
    if (!isConnect) return;
    if (mode == Mode::None) ownerManager.setEvent(Event::Disconnect);  // else the sign-in begins again
    RoomInfo& room = *GameTerms::Current()->room;
    if (room.state == RoomInfo::GamePlay) room.state = RoomInfo::GamePause;
}

void GameServerRequest::OnClose() {
    constexpr int mostLosses = 3;
    const bool wasConnected = std::exchange(isConnect, false);
    if (mode == Mode::None) return Reset();
    if (!wasConnected) return Fail(false);
    // For Join and ReJoin these numbers name the room to enter, so they must survive the new
    // connection. The other modes get theirs from the server again.
    if (!IsEntering()) {
        channel = room = -1;
        evalue = 0;
    }
    if (isClosing) {
        // An end made here is no loss, so the next connection starts at once and the count begins
        // anew.
        Connect();
    } else if (++losses == mostLosses) {
        // The first and second loss each lead to a new try after one second; the third gives up.
        Fail(false);
    } else {
        retryIn = 1;
    }
}

void GameServerRequest::Fail(bool isRefused) {
    const bool isTold = isRefused || mode != Mode::ReJoin;  // who can't go back yet sees it by the mode
    // Must be cleared before SendLogOut(), because OnClose() would connect again if it still found
    // a mode. `isTold` is worked out first since it needs the old one.
    mode = Mode::None;
    SendLogOut();
    Reset();
    if (isTold) ownerManager.setEvent(isRefused ? Event::ReJoinFail : Event::Fail);
}

void GameServerRequest::Reset() {
    address.clear();
    serverCode = 0;
    channel = room = -1;
    evalue = 0;
    mode = Mode::None;
    checkPing = false;
    pingTimer = 0;
    ZKGlobalData::Singleton()->isRejoining = false;
}

void GameServerRequest::Update() {
    socket->Update();
    // Asked again for each packet, because a handler can end the connection, as a refused login
    // does through Fail().
    while (isConnect) {
        const std::vector<uint8_t> packet = socket->Next();
        if (packet.empty()) break;
        heard = std::chrono::steady_clock::now();
        Dispatch(packet);
    }
    if (isConnect && IsSilent()) {
        // Has to come before the close: once `isConnect` is false, OnError() returns without
        // telling anyone or pausing the room.
        OnError();
        socket->Close();
    }
    if (isConnect && checkPing) SendPings();
    // Open() sets the timer to 0, so one countdown gives one try.
    if (retryIn > 0 && (retryIn -= engine::Clock::FrameTime()) <= 0) Open();
}

/// A line may look sound and carry nothing any more. The server answers each ping, and a sign-in at once.
bool GameServerRequest::IsSilent() const {
    const auto silence = std::chrono::steady_clock::now() - heard;
    // With the default patience a sign-in may be silent for 20 s and a match for 80 s. With
    // neither a mode nor pings, silence means nothing and the line stays.
    return mode != Mode::None ? silence > patience / 4 : checkPing && silence > patience;
}

void GameServerRequest::SendPings() {
    if (pingTimer >= 1) {
        pingTimer = 0;
        Send(MakePacket(Msg_GamePing()));
    } else {
        MyInfo::Singleton()->user->ping = socket->Ping();
        pingTimer += engine::Clock::FrameTime();
    }
}

void GameServerRequest::Send(std::vector<uint8_t> packet) {
    socket->SendData(std::move(packet));
}

void GameServerRequest::Dispatch(std::span<const uint8_t> packet) {
    using Self = GameServerRequest;
    const GUPackMsg id = IdOf(packet);
    const auto hand = [&]<class Record>(void (Self::*handle)(const Record&)) {
        // False lets the search go on to the next handler. A damaged record still gives true: its
        // id is known, so it must not be reported as unknown too.
        if (id != Record::Id) return false;
        if (const auto record = ReadPacket<Record>(packet))
            (this->*handle)(*record);
        else
            Log::Debug("{0} is damaged", NameOf(id));
        return true;
    };
    const auto handToOneOf = [&](auto... handlers) { return (hand(handlers) || ...); };

    const bool isKnown = handToOneOf(
        &Self::OnRecvAuthKeyNotify, &Self::OnRecvLogin, &Self::OnRecvLogout, &Self::OnRecvGameCreate,
        &Self::OnRecvGameJoin, &Self::OnRecvGameLeave, &Self::OnRecvGamePlayerJoinNotify,
        &Self::OnRecvGamePlayerLeaveNotify, &Self::OnRecvGameRoomUserTable, &Self::OnRecvGameReady,
        &Self::OnRecvChangeTeamPos, &Self::OnRecvChangeTeamPosNotify, &Self::OnRecvChangeChamp, &Self::OnRecvGameEvent,
        &Self::OnRecvGameMatching, &Self::OnRecvGameMatchPlay, &Self::OnRecvStartLoading, &Self::OnRecvGameLoading,
        &Self::OnRecvGameStart, &Self::OnRecvGameTurnEvent, &Self::OnRecvSyncCheck, &Self::OnRecvGiveUp,
        &Self::OnRecvGiveUpVote, &Self::OnRecvStorage);
    // These need no handler; their arrival has already been noted in `heard` by Update().
    const bool isForNobody = id == Msg_GamePing::Id || id == MsgSC_GameMatchInfo_Tag;
    if (!isKnown && !isForNobody) Log::Debug("Unknown Server message ! : {0}", NameOf(id));
}

// Signing in and out -------------------------------------------------------------------------------------------------

void GameServerRequest::OnRecvAuthKeyNotify(const MsgSC_AuthKeyNotify& packet) {
    socket->SetPasswordKey(packet.GetAuthKey());
    SendLogin();
}

void GameServerRequest::SendLogin() {
    const UserInfo& user = *MyInfo::Singleton()->user;
    // Only a return names a match; 0 keeps the number of an earlier one out of a new sign-in.
    roomid = mode == Mode::ReJoin ? GameTerms::Current()->room->gameid : 0;
    Send(MakePacket(MsgCS_LoginReq{.m_lUSN = user.usn,
                                   .m_dwServerCode = serverCode,
                                   .m_nCSN = channel,
                                   .m_nRSN = room,
                                   .m_nLogId = roomid,
                                   .m_wIcon = static_cast<uint16_t>(user.icon),
                                   .m_nDataTime = roomtime,
                                   .m_nBundle = engine::IntOr(ZKBuildOptionDefine::bundle),
                                   .m_nLevel = user.level,
                                   .m_szUserNickname = user.nickname}));
}

void GameServerRequest::OnRecvLogin(const MsgSC_LoginAns& packet) {
    // Entering a room also needs the server's word that the player may come in: with error 0 and
    // m_byComeBack 0 a Join is refused, while a Create goes on.
    const bool isRefused = packet.m_dwErrCode != 0 || (IsEntering() && packet.m_byComeBack != 1);
    if (isRefused) return Fail(IsEntering());
    serverCode = packet.m_nServerCode;
    channel = packet.m_nCSN;
    if (IsEntering()) return;  // the server goes on with the room
    // The mode ends with the sign-in, so a connection lost from here on is reported and not
    // silently opened again.
    switch (std::exchange(mode, Mode::None)) {
        case Mode::Create:
            return SendGameCreate();
        case Mode::Matching:
            return SendGameMatching(true);
        default:
            return;
    }
}

void GameServerRequest::SendLogOut() {
    Send(MakePacket(MsgCS_LogoutReq()));
    // Left unread, these would still open a screen for a session that has ended.
    for (const Event opensScreen : {Event::EnterRoom, Event::Countdown, Event::StartLoading})
        ownerManager.isEvent(opensScreen);  // forgets it
    Disconnect();
}

void GameServerRequest::OnRecvLogout(const MsgSC_LogoutAns& packet) {
    Log::Debug("Signed out of the game server: {0}", packet.m_dwReason);
}

void GameServerRequest::cancelMatching() {
    // Before the logout, or closing the line would start the search's sign-in again.
    mode = Mode::None;
    SendLogOut();
}
