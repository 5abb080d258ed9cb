#pragma once

#include <cstdint>
#include <string>

#include "server/Database.h"

/// What the server knows of a player. A new field gets a line here and one in `Fields`.
struct Account {
    static constexpr const char* Table = "accounts";
    static constexpr int Keys = 1;
    static constexpr const char* Index = "nickname";
    void Fields(Columns& row);
    bool operator==(const Account&) const = default;

    uint32_t usn = 0;  // 0: nobody
    std::string nickname{};
    int icon = 1;
    int gameServer = 1;      // the group of game servers that he has chosen
    std::string loginKey{};  // of his latest look at the account; other ones have expired
    int gameKey = 0;         // proves to the game server who he is; never 0
    int channel = 0;         // of the chat
    int level = 1;
    engine::Date created{};
};

/// A way to sign in: a device or an account of a platform.
struct Identity {
    static constexpr const char* Table = "identities";
    static constexpr int Keys = 1;
    void Fields(Columns& row) {
        row("name", name);
        row("usn", usn);
    }

    std::string name{};  // the platform's letter and the number there
    uint32_t usn = 0;
};

/// One sign-in of a client. Commands that were queued under an earlier one still count.
struct SignIn {
    static constexpr const char* Table = "signins";
    static constexpr int Keys = 2;
    void Fields(Columns& row);

    std::string token{};       // stands in the addresses that the client was given
    std::string key{};         // of the cipher
    uint32_t usn = 0;          //
    int64_t lastNumber = 0;    // of the latest command that has changed something, as the client counts them
    std::string lastAnswer{};  // to it
};
