#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "data/GameTerms.h"
#include "data/UserInfo.h"

struct HeroData;
struct RoomData;
struct UserData;

/// The online room that the player is in. Slots with an even number are Blue, the others Red.
class RoomInfo {
public:
    enum State : int {
        None,
        Join,
        Matching,
        SelectTeam,
        SelectHero,
        Loading,
        GamePlay,
        GamePause,
        GamePlayResult,
        GamePlayFinished,
    };
    using User = std::shared_ptr<UserInfo>;
    static constexpr int Slots = 6;

    // What the game server tells of the room; screens hear of it too.
    void SetInfo(const RoomData& data);  // a room without members yet
    User AddUser(int slot, const UserData& data, const HeroData& champ);
    void selectChamp(uint32_t usn, const HeroData& champ);  // no stats: the server refused the choice
    void readyUser(uint32_t usn);

    void RemoveUser(uint32_t usn);
    void SwapUser(int a, int b);
    void Clear() { userList.clear(); }
    void Reset();  // nobody has answered to a found match

    User FindUser(uint32_t usn) const;
    User GetUser(int slot) const;
    User GetUser(GameTerms::Team team, int index) const;  // among the team's present members
    int GetUserSlot(uint32_t usn) const;                  // 0 also for someone who is not here
    int GetUserLength() const { return static_cast<int>(userList.size()); }
    int TeamListLength(GameTerms::Team team) const;  // members present
    static bool IsPlayableTeamForce(GameTerms::Team team);
    bool CheckForTeamPlayerAllRetired(GameTerms::Team& gone) const;
    int Voters(GameTerms::Team side) const;                                // members who are in the match
    bool HasTeam(GameTerms::Team side) const { return Voters(side) > 1; }  // they decide together

    int userCount() const;  // members present

    int maxUserCount = 0;
    uint32_t masterUsn = 0;
    bool isMaster = false;       // the player made the room
    std::vector<User> userList;  // six slots, null ones are free; none at all outside of a room
    State state = None;
    uint32_t gameid = 0;  // the game's log id
    bool sync = true;     // every check so far has passed
};
