/*
 * Finds the server addresses and clears the stored record of an online match. Addresses are read
 * from the host's configuration at each call; for the web server, one set at run time goes first.
 */
#include "data/ZKGlobalData.h"
#include "engine/base/Date.h"
#include "engine/base/Ini.h"
#include "engine/base/Log.h"
#include "engine/base/Ref.h"
#include "engine/system/Phone.h"
#include "engine/system/Settings.h"

using engine::Settings;

static constexpr const char* SavedAt = "time";

static std::string Server(std::string_view key, std::string_view otherwise) {
    const std::string configuration = engine::Host::Configuration();
    return engine::Ini(configuration).Get("Servers", key, otherwise);
}

static engine::Single<std::string> chosenServer;

std::string ZKGlobalData::WEBSERVER_URL() {
    // Once `SetWebServer` has stored an address, the configuration is no longer asked.
    return chosenServer.Made() ? *chosenServer : Server("Web", "");
}
void ZKGlobalData::SetWebServer(const std::string& address) {
    *chosenServer = address;
}
std::string ZKGlobalData::PATCH_URL() {
    return Server("Patch", "http://127.0.0.1/bundle/");
}
std::string ZKGlobalData::FACEBOOK_URL() {
    return Server("Page", "https://www.facebook.com/");
}

void ZKGlobalData::SaveGameTime() {
    Settings::SetText(SavedAt, engine::Date::Now().ToText());
}

void ZKGlobalData::DeleteRoomInfo() {
    // Without the main key nothing is deleted, not even a time that `SaveGameTime` wrote.
    if (!Settings::Has(PREFKEY_GAMEROOM)) return;
    // Each key stored for a room must stand in this list, or its value outlives the record.
    for (const char* key :
         {PREFKEY_GAMEROOM, PREFKEY_GAMEROOM_USN, PREFKEY_GAMEROOM_ADRESS, PREFKEY_GAMEROOM_PORT, PREFKEY_GAMEROOM_CODE,
          PREFKEY_GAMEROOM_CHANNEL, PREFKEY_GAMEROOM_ROOM, PREFKEY_GAMEROOM_ROOMTIME, PREFKEY_GAMEROOM_GAMEID,
          PREFKEY_GAMEROOM_LOGID, PREFKEY_GAMEROOM_MODE, PREFKEY_GAMEROOM_RULE, PREFKEY_GAMEROOM_MAP,
          PREFKEY_GAMEROOM_MATCH, SavedAt})
        Settings::Delete(key);
    engine::Log::Debug("플레이한 게임에 대한 정보를 삭제");
}
