#include "net/WebServerRequest.h"

int WebServerRequest::ReceivePacket() {
    if (!queue.empty()) queue.pop_front();
    return Success;
}

void WebServerRequest::GameFinish() {
    GameID.clear();
    queue.push_back(game_finish);
}
