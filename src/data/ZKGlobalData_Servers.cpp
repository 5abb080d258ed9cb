#include "account/MyInfo.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Date.h"
#include "engine/base/Ini.h"
#include "engine/base/Log.h"
#include "engine/system/Phone.h"
#include "engine/system/Settings.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/WebServerRequest.h"

using engine::Settings;

static constexpr const char* SavedAt = "time";

static std::string Server(std::string_view key, std::string_view otherwise) {
    const std::string configuration = engine::Host::Present() ? engine::Host::Configuration() : "";
    return engine::Ini(configuration).Get("Servers", key, otherwise);
}

std::string ZKGlobalData::WEBSERVER_URL() {
    return Server("Web", "127.0.0.1");
}
std::string ZKGlobalData::PATCH_URL() {
    return Server("Patch", "http://127.0.0.1/bundle/");
}
std::string ZKGlobalData::FACEBOOK_URL() {
    return Server("Page", "https://www.facebook.com/");
}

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

void ZKGlobalData::SaveGameTime() {
    Settings::SetText(SavedAt, engine::Date::Now().ToText());
}

void ZKGlobalData::DeleteRoomInfo() {
    if (!Settings::Has(PREFKEY_GAMEROOM)) return;
    for (const char* key :
         {PREFKEY_GAMEROOM, PREFKEY_GAMEROOM_USN, PREFKEY_GAMEROOM_ADRESS, PREFKEY_GAMEROOM_PORT, PREFKEY_GAMEROOM_CODE,
          PREFKEY_GAMEROOM_CHANNEL, PREFKEY_GAMEROOM_ROOM, PREFKEY_GAMEROOM_ROOMTIME, PREFKEY_GAMEROOM_GAMEID,
          PREFKEY_GAMEROOM_LOGID, PREFKEY_GAMEROOM_MODE, PREFKEY_GAMEROOM_RULE, PREFKEY_GAMEROOM_MAP,
          PREFKEY_GAMEROOM_MATCH, SavedAt})
        Settings::Delete(key);
    engine::Log::Debug("플레이한 게임에 대한 정보를 삭제");
}
