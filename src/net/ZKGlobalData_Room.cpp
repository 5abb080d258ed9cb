// The record of a running online match, for coming back to it.

#include <algorithm>

#include "account/MyInfo.h"
#include "data/GameTerms.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/system/Settings.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/WebServerRequest.h"

using engine::Settings;

static bool IsOneOf(int value, std::initializer_list<int> values) {
    return std::find(values.begin(), values.end(), value) != values.end();
}

// Gives false, with the current terms and connection untouched, unless the record is marked,
// belongs to this player and holds values that pass the checks. Only then does it write anything.
bool ZKGlobalData::LoadRoomInfo() {
    const int usn = static_cast<int>(MyInfo::Singleton()->user->usn);
    if (Settings::Int(PREFKEY_GAMEROOM) != 1 || Settings::Int(PREFKEY_GAMEROOM_USN) != usn) return false;
    const int mode = Settings::Int(PREFKEY_GAMEROOM_MODE), rule = Settings::Int(PREFKEY_GAMEROOM_RULE),
              map = Settings::Int(PREFKEY_GAMEROOM_MAP), match = Settings::Int(PREFKEY_GAMEROOM_MATCH);
    using Mode = GameTerms::Mode;
    // Both ends are excluded: NormalMatch itself is not online, and None is no mode.
    const bool isOnline = mode > static_cast<int>(Mode::NormalMatch) && mode < static_cast<int>(Mode::None);
    // The numbers are cast to enums further down, so one outside the known values has to be
    // stopped here.
    if (!isOnline || rule < GameTerms::Normal || rule > GameTerms::Intermediate ||
        !IsOneOf(map, {GameTerms::Arena, GameTerms::Bridge}) ||
        !IsOneOf(match, {GameTerms::One, GameTerms::Two, GameTerms::Three}))
        return false;

    GameTerms& game = *GameTerms::Current();
    game.mode = static_cast<Mode>(mode);
    game.rule = static_cast<GameTerms::Rule>(rule);
    game.map = static_cast<GameTerms::Map>(map);
    game.match = static_cast<GameTerms::Match>(match);
    // Worked out rather than saved; called after mode, rule, map and match are in place, since
    // nothing is passed to it.
    game.mission = ConvertGameModeToMission();
    // Settings hold signed numbers: an id of 3000000000 is saved as -1294967296, and this cast
    // restores it. It is separate from the textual GameID restored below, which has its own key.
    game.room->gameid = static_cast<uint32_t>(Settings::Int(PREFKEY_GAMEROOM_LOGID));

    GameServerRequest& server = *NetworkManager::Singleton()->gameServer;
    server.address = Settings::Text(PREFKEY_GAMEROOM_ADRESS);
    server.port = Settings::Int(PREFKEY_GAMEROOM_PORT);
    server.serverCode = Settings::Int(PREFKEY_GAMEROOM_CODE);
    server.channel = Settings::Int(PREFKEY_GAMEROOM_CHANNEL);
    server.room = Settings::Int(PREFKEY_GAMEROOM_ROOM);
    server.roomtime = Settings::Int(PREFKEY_GAMEROOM_ROOMTIME);
    NetworkManager::Singleton()->webServer->GameID = Settings::Text(PREFKEY_GAMEROOM_GAMEID);
    return true;
}

// Writes the same keys that LoadRoomInfo reads, so a field added to one belongs in the other.
// Nothing is checked here: a record with a mode that isn't online is saved all the same, and
// refused on loading.
void ZKGlobalData::SaveRoomInfo() {
    const GameTerms& game = *GameTerms::Current();
    const GameServerRequest& server = *NetworkManager::Singleton()->gameServer;
    Settings::SetInt(PREFKEY_GAMEROOM, 1);
    // Ties the record to the account, so another player on this device doesn't enter the match.
    // Both sides of the comparison use the same cast to int.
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
