#pragma once

#include <string>

#include "account/OpenSystem.h"
#include "server/Database.h"

/// Lets a player who has just signed in play online, as if he had played for weeks. The server's folder is known.
inline void GrowUp(const std::string& server, const std::string& nickname) {
    Database(server + "/accounts.db").Run("UPDATE accounts SET level = ? WHERE nickname = ?", LevelOfOnline, nickname);
}
