#include "net/NetworkManager.h"

#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "net/GameServerRequest.h"
#include "net/WebServerRequest.h"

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

bool NetworkManager::isEvent(GS_Event event) {
    const bool waits = eventMask & Bit(event);
    eventMask &= ~Bit(event);
    return waits;
}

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
