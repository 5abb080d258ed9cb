/*
 * Screens ask here for a way into a game and later poll `isEvent` for what came of it. The ways in
 * set the session's mode before they connect, or before they close an open connection, since the
 * session comes back in that mode. Events wait as bits in `eventMask` until somebody asks for them
 * or they are cleared.
 */
#include "net/NetworkManager.h"

#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "net/GameServerRequest.h"
#include "net/WebServerRequest.h"
#include "ui/MessageBox.h"

NetworkManager* NetworkManager::Singleton() {
    static engine::Single<NetworkManager> manager;
    return &*manager;
}

NetworkManager::NetworkManager()
    : webServer(std::make_unique<WebServerRequest>()), gameServer(std::make_unique<GameServerRequest>(*this)) {}

NetworkManager::~NetworkManager() = default;

void NetworkManager::Update() {
    gameServer->Update();
}

// Asking takes the event's bit away, so only the first to ask gets true; other events keep
// waiting. With `eventMask` 6, asking for `Login` (bit 2) gives true and leaves 4, which is
// `EnterRoom`.
bool NetworkManager::isEvent(GS_Event event) {
    const bool waits = eventMask & Bit(event);
    eventMask &= ~Bit(event);
    return waits;
}

// Ways to the game server. What became of an earlier one doesn't count for the next. ---------------------------------

void NetworkManager::CreateRoom() {
    clearEvent();
    gameServer->mode = GameServerRequest::Mode::Create;
    SignIn();
}
void NetworkManager::Matching() {
    clearEvent();
    gameServer->mode = GameServerRequest::Mode::Matching;
    SignIn();
}

/// An open connection is closed, and the session comes back in its new mode.
void NetworkManager::SignIn() {
    if (gameServer->isConnect) {
        engine::Log::Debug("Net yet closed");
        gameServer->Disconnect();
    } else if (!gameServer->address.empty()) {
        gameServer->Connect();
    } else {
        webServer->GameLogin();  // the answer names the server
    }
}

void NetworkManager::JoinRoom() {
    clearEvent();
    // Taken before the connection is touched, so that an event raised on the way already finds the
    // hold and releases it.
    entering = std::make_shared<MessageBox::Hold>();
    gameServer->mode = GameServerRequest::Mode::Join;
    if (gameServer->isConnect)
        gameServer->Disconnect();
    else
        gameServer->Connect();
}

void NetworkManager::ReJoin() {
    // An open connection stays as it is, with its mode and the waiting events unchanged.
    if (gameServer->isConnect) return;
    gameServer->mode = GameServerRequest::Mode::ReJoin;
    gameServer->Connect();
}

void NetworkManager::ForgetGames() {
    gameServer->cancelMatching();
    MessageBox::EndSearch();
    // No event has to follow a cancelled try, so the hold is let go here.
    entering = nullptr;
}

// The match ----------------------------------------------------------------------------------------------------------

void NetworkManager::Game_SendTurnEvent(const std::vector<uint8_t>& bytes, int size) {
    gameServer->SendGameTurnEvent(bytes, size);
}
void NetworkManager::SendSync(int turn, int checksum) {
    gameServer->SendSyncCheck(turn, checksum);
}
void NetworkManager::Loading(int percent) {
    if (!gameServer->isConnect) return engine::Log::Debug("GameServer is not connected !!!!!");
    gameServer->SendGameLoading(percent);
}
void NetworkManager::Disconnect() {
    if (gameServer->isConnect) gameServer->SendLogOut();
}
