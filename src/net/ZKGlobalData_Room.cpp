// The record of a running online match, for coming back to it.

#include "account/MyInfo.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/system/Settings.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/WebServerRequest.h"

using engine::Settings;

void ZKGlobalData::SaveRoomInfo() {
    const GameInfo& game = *GameInfo::Singleton();
    const GameServerRequest& server = *NetworkManager::Singleton()->gameServer;
    Settings::SetInt(PREFKEY_GAMEROOM, 1);
    Settings::SetInt(PREFKEY_GAMEROOM_USN, static_cast<int>(MyInfo::Singleton()->user->usn));
    Settings::SetText(PREFKEY_GAMEROOM_ADRESS, server.address);
    Settings::SetInt(PREFKEY_GAMEROOM_PORT, server.port);
    Settings::SetInt(PREFKEY_GAMEROOM_CODE, server.serverCode);
    Settings::SetInt(PREFKEY_GAMEROOM_CHANNEL, server.channel);
    Settings::SetInt(PREFKEY_GAMEROOM_ROOM, server.room);
    Settings::SetInt(PREFKEY_GAMEROOM_ROOMTIME, server.roomtime);
    Settings::SetText(PREFKEY_GAMEROOM_GAMEID, NetworkManager::Singleton()->webServer->GameID);
    Settings::SetInt(PREFKEY_GAMEROOM_LOGID, static_cast<int>(game.room->gameid));
    Settings::SetInt(PREFKEY_GAMEROOM_MODE, static_cast<int>(game.mode));
    Settings::SetInt(PREFKEY_GAMEROOM_RULE, game.rule);
    Settings::SetInt(PREFKEY_GAMEROOM_MAP, game.map);
    Settings::SetInt(PREFKEY_GAMEROOM_MATCH, game.match);
    SaveGameTime();
}
