#pragma once

#include <cstdint>
#include <string>

#include "server/Commands.h"

/// A mail in a player's box, until he takes what it brings.
struct Mail {
    static constexpr const char* Table = "mails";
    static constexpr int Keys = 1;
    static constexpr const char* Index = "usn";
    void Fields(Columns& row) {
        row("id", id);
        row("usn", usn);
        row("title", title);
        row("message", message);
        row("sender", sender);
        row("reward", reward);
        row("time", time);
        row("isNews", isNews);
    }

    /// A mail to the player who asks, with the texts of that occasion in his language.
    static void Send(Command& command, const std::string& occasion, const std::string& reward);

    uint32_t id = 0, usn = 0;
    std::string title{}, message{}, sender{};
    std::string reward{};  // "R:0:300,I:5:3"
    engine::Date time{};
    bool isNews = false;  // stands under its own tab
};
