#pragma once

#include <string>

/// The lobby without title and server, for looking at its screens.
struct TrialLobby {
    std::string account{};  // a file with what the server answers to "user_info_get"; empty: all champions, no money
    std::string panel{};    // the screen to open, by the name of its object

    bool TakeAccount() const;  // false when the file is none
    bool OpenPanel() const;    // once the scene has had its first frame; false when there is no such screen
};
