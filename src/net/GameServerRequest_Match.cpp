// An online match: loading, turns, and its end.

#include "account/MyInfo.h"
#include "data/GameTerms.h"
#include "data/RoomInfo.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Log.h"
#include "hud/battle/UIVotePopup.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "match/ZKCoroutineManager.h"
#include "match/ZKGameWorldEvent.h"
#include "match/ZKScene_GamePlay.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/RoomScreen.h"
#include "net/WebServerRequest.h"
#include "net/game/Packets.h"
#include "sim/ZKSlaveTurnClient.h"

using engine::Log;
using Event = NetworkManager::GS_Event;

// Beginning ----------------------------------------------------------------------------------------------------------

void GameServerRequest::OnRecvStartLoading(const MsgSC_GameReadyNotify& packet) {
    CurrentRoom().state = RoomInfo::Loading;
    // The match number and strength are stored before the web server is told of the start.
    CurrentRoom().gameid = packet.logid;
    evalue = packet.evalue;
    // What is still unread belongs to the room before the match.
    ownerManager.clearEvent();
    const auto answer = ownerManager.webServer->GameStartMulti();
    if (RoomScreen* screen = RoomScreen::Current()) screen->StartMatch(answer);
}

void GameServerRequest::SendGameLoading(int percent) {
    Log::Debug("Game Loading : {0}", percent);
    Send(MakePacket(MsgCS_GameLoadingReq{.m_Loading = static_cast<uint8_t>(percent)}));
}

void GameServerRequest::OnRecvGameLoading(const MsgSC_GameLoadingAns& packet) {
    constexpr int done = 100;
    const RoomInfo::User user = CurrentRoom().FindUser(packet.usn);
    // Progress of someone who isn't in the room is ignored.
    if (!user) return;
    user->loading = packet.loading;
    // Loading alone doesn't change the state; exactly 100 does.
    if (packet.loading == done) user->state = UserInfo::GamePlay;
}

void GameServerRequest::OnRecvGameStart(const MsgSC_GameStartNotify&) {
    CurrentRoom().state = RoomInfo::GamePlay;
    ownerManager.setEvent(Event::StartGame);
    ownerManager.setEvent(Event::StartTurn);
    // Starts the pings and with them the watch for a silent line in IsSilent().
    checkPing = true;
    turnTotalSize = 0;
    EndWithoutOpponents();  // a whole team may have left while the others loaded
}

// Turns --------------------------------------------------------------------------------------------------------------

void GameServerRequest::SendGameTurnEvent(const std::vector<uint8_t>& bytes, int size) {
    // Keeps the count between 0 and what is there: of 10 bytes, size 4 sends 4, size 20 sends 10
    // and size -1 sends none.
    const size_t count = std::min(bytes.size(), static_cast<size_t>(std::max(size, 0)));
    // Each command comes back in the turn data behind a single length byte, which can't hold more
    // than 255.
    if (count > 255) return Log::Error("A command of {0} bytes is too long", count);
    Send(MakePacket(MsgCS_TurnMsgReq{{bytes.begin(), bytes.begin() + static_cast<ptrdiff_t>(count)}}));
}

void GameServerRequest::OnRecvGameTurnEvent(const Msg_GameTurnMsg& packet) {
    // Turns that arrive outside of play are dropped and don't count towards the total either.
    if (ZKGlobalData::Singleton()->gameState != ZKGlobalData::GameState::GamePlaying) return;
    turnTotalSize += static_cast<int>(packet.data.size());
    ZKSlaveTurnClient* client = ZKSlaveTurnClient::Singleton();
    if (!client) return;
    DataTypeToByte items(packet.data);
    // The data is a row of commands, each a length byte and then that many bytes: 2, a, b, 1, c
    // gives the commands (a, b) and (c).
    while (items.Left() > 0) {
        uint8_t size = 0;
        std::vector<uint8_t> item;
        items(size);
        items.Bytes(item, size);
        // Tested before the command is handed on, so one that is cut short doesn't reach the
        // client. Those before it have been delivered, and the turn is still confirmed below.
        if (items.IsBroken()) {
            Log::Debug("Turn Data is broken!!!!!!");
            break;
        }
        client->OnTurnEvent(packet.turn, item);
    }
    // After the last command, since it closes the turn. A turn without commands is confirmed too,
    // so the client learns that nothing happened in it.
    client->ConfirmTurn(packet.turn);
}

void GameServerRequest::SendSyncCheck(int turn, int checksum) {
    Send(MakePacket(MsgCS_GameSyncReq{.m_nTurn = turn, .m_nCheckSum = checksum}));
}

void GameServerRequest::OnRecvSyncCheck(const MsgSC_GameSyncAns& packet) {
    // Only a mismatch matters. It marks the room as out of step, and a later good answer doesn't
    // take that back.
    if (packet.m_bSync) return;
    CurrentRoom().sync = false;
    if (ZKBuildOptionDefine::useDebugTracer) ZKDebugTracer::WriteLogFile("SyncCheck Fail!!");
    Log::Debug("SyncCheck Fail!   Turn : {0}", packet.m_nTurn);
}

// Turns that were played without this player -------------------------------------------------------------------------

void GameServerRequest::SendStorage() {
    Send(MakePacket(MsgCS_StorageReq()));
}

void GameServerRequest::OnRecvStorage(const MsgSC_StorageAns& packet) {
    ZKSlaveTurnClient* client = ZKSlaveTurnClient::Singleton();
    if (!client) return;
    // The starting answer notes the last turn to catch up to and lets the turns run; the other one
    // confirms up to that noted turn, so it relies on the first having come before.
    if (packet.m_bStart) {
        client->restoreTurnEnd = static_cast<int>(packet.m_nLastTurn);
        ownerManager.setEvent(Event::StartTurn);
    } else {
        client->ConfirmTurn(client->restoreTurnEnd);
    }
}

// Giving up and other ends -------------------------------------------------------------------------------------------

static UIVotePopup* VotePopup() {
    const ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen();
    // Null while no battle screen is open; callers must check.
    return screen ? screen->votePopup.Get() : nullptr;
}

void GameServerRequest::SendGiveUp() {
    Log::Debug("SendGiveUp!!! ");
    Send(MakePacket(MsgCS_GiveUpReq()));
}

void GameServerRequest::SendGiveUpVote(bool giveup) {
    Log::Debug("SendGiveVote Up!!! ");
    Send(MakePacket(MsgCS_GiveUpVoteReq{.m_bGiveUp = giveup}));
}

void GameServerRequest::OnRecvGiveUp(const MsgSC_GiveUpAns& packet) {
    const bool isOwn = packet.m_nUsn == MyInfo::Singleton()->user->usn;
    // When HasTeam() says no, there is no popup: the player's own request is answered with a yes
    // at once, and requests of others are passed over.
    if (!CurrentRoom().HasTeam(GameTerms::Current()->team)) {
        if (isOwn) SendGiveUpVote(true);
    } else if (UIVotePopup* popup = VotePopup()) {
        popup->StartVote(isOwn);
    }
}

void GameServerRequest::OnRecvGiveUpVote(const MsgSC_GiveUpVoteAns& packet) {
    UIVotePopup* popup = VotePopup();
    // The same packet carries single votes and the result; the special number in place of a player
    // marks the result.
    if (packet.m_nUsn != MsgSC_GiveUpVoteAns::Outcome) {
        if (popup) popup->Vote(static_cast<uint32_t>(packet.m_nUsn), packet.m_bGiveUp);
        return;
    }
    // `side` is the team that voted. Its own members see their vote end, while the opponents are
    // only told if the popup exists.
    const GameTerms::Team side = packet.m_bRed ? GameTerms::Red : GameTerms::Blue, own = GameTerms::Current()->team;
    if (popup && side != own)
        popup->TellOthersGiveUp();
    else if (popup && CurrentRoom().HasTeam(own))
        popup->EndVote(packet.m_bGiveUp);
    // Independent of the popup, because the match must end even when no screen shows the vote. The
    // result names the enemy of the side that gave up: if Red surrenders, Red's enemy is passed
    // on.
    if (packet.m_bGiveUp)
        ZKCoroutineManager::PlayCoroutine(ZKGameWorldEvent::OnGameCompletedResult(
            ZKGlobalData::GetEnemyForce(side), ZKGameWorldEvent::ResultSubType::Surrender));
}

void GameServerRequest::EndWithoutOpponents() {
    ZKSlaveTurnClient* client = ZKSlaveTurnClient::Singleton();
    // Does nothing before play has begun; OnRecvGameStart() calls it again for those who left
    // during loading.
    if (client && CurrentRoom().state == RoomInfo::GamePlay) client->SomeoneGotOut();
}

void GameServerRequest::SendGameResult() {
    // The end of a match can be reached without a line to the server; then there is nobody to
    // tell.
    if (!isConnect) return;
    Log::Debug("Game Result");
    Send(MakePacket(MsgCS_GameResultReq()));
}
