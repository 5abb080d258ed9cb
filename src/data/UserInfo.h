#pragma once

#include <cstdint>
#include <memory>
#include <string>

class ZKStatusData;

/// One player: the signed-in one and everybody in a room or list.
struct UserInfo {
    enum State : int { None, Invited, Ready, GamePlay };
    static constexpr int LEVEL_MAX = 60;

    UserInfo() = default;
    UserInfo(uint32_t id, std::string nickname) : usn(id), nickname(std::move(nickname)) {}

    bool IsThere() const { return state != None && !isAway; }  // in a match

    uint32_t usn = 0;
    int icon = 1;
    int level = 1;
    int levelInRoom = 0;  // as the game server tells it to everybody; one's own may have risen since
    std::string nickname = "Tester";
    uint32_t hero = 0;                     // chosen champion
    int skin = 0;                          // of it,
    int cGrade = 0, cLevel = 0;            // its stars and level,
    std::shared_ptr<ZKStatusData> status;  // and its stats
    State state = None;                    // in a match `None` has left it
    bool isAway = false;                   // from the match, without wanting to: he may come back
    int play = 0;                          // answer to a found match: 1 refused, 2 accepted
    int ping = 0;                          // milliseconds, there and back
    int loading = 0;                       // percent
};
