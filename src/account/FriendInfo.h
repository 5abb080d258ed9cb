#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "data/GameTerms.h"
#include "engine/base/Date.h"

namespace engine {
class Json;
}

/// Another player as lists show him.
struct Friend {
    static constexpr int IconOfChampions = 100;  // 101 is the first one's

    virtual ~Friend() = default;
    virtual void Update(const engine::Json& data);  // the server's object

    uint32_t usn = 0;
    int level = 1;
    int icon = 1;
    std::string nickname;
    engine::Date time;  // of the request or invitation
    int bundle = 0;
    int server = 1;  // group of game servers
};

/// A call to somebody's room.
struct GameInvite : Friend {
    static constexpr engine::TimeSpan Life = engine::TimeSpan::Of(0, 0, 3, 0);

    void Update(const engine::Json& data) override;

    int index = 0;  // grows with every invitation
    std::string address;
    int port = 0;
    int servercode = 0, channel = 0, room = 0;
    int roomtime = 0;  // the room's game id
    GameTerms::Map map = GameTerms::Arena;
    int mode = 0;
    int join = 0;  // 1: the player has followed or declined it
};

/// A place in the ranking of players.
struct Rank : Friend {
    void Update(const engine::Json& data) override;

    uint32_t champ = 0;  // that he plays most
    int rank = 0, win = 0, count = 0, lose = 0;
};

/// A place in the arena's ranking.
struct RankArena : Friend {
    void Update(const engine::Json& data) override;

    int rank = 0, power = 0;
};

/// A player's profile: three champions of normal matches, three of ranked ones.
struct Master : Friend {
    void UpdateChamp(const engine::Json& list, int group);
    void UpdateRank(const std::string& text);  // "12,0,40"

    std::array<uint32_t, 6> champ{};
    std::array<int, 6> grade{}, lv{}, play{}, win{};
    std::array<float, 6> kill{}, death{}, assist{}, gold{}, rate{}, kda{};
    std::array<int, 5> rank{};
};

/// Friends, requests, invitations and rankings.
class FriendInfo {
public:
    static constexpr int MostFriends = 50;

    // Lists of the server's objects; none counts as an empty one, but for invitations.
    void Update(const engine::Json& list);            // friends
    void UpdateInvite(const engine::Json& list);      // requests
    void UpdateGameInvite(const engine::Json& list);  // those that are open; what was answered stays so
    void UpdateRank(const engine::Json& list);        // normal matches
    void UpdateRank2(const engine::Json& list);       // ranked matches
    void UpdateRank3(const engine::Json& list);       // arena
    bool IsFriend(uint32_t usn) const { return friendlist.contains(usn); }
    std::vector<std::shared_ptr<Friend>> OpenCalls();  // that wait for an answer, the newest first; forgets old ones

    std::map<uint32_t, std::shared_ptr<Friend>> friendlist, inviteList;
    std::map<uint32_t, std::shared_ptr<GameInvite>> gameList;  // one for each sender
    std::vector<std::shared_ptr<Rank>> rankList, rankList2;
    std::vector<std::shared_ptr<RankArena>> rankList3;
    engine::Date lastInvite, lastGameInvite;  // the newest ones seen
    std::set<uint32_t> told;                  // whose requests no screen need tell of any more
    std::set<uint32_t> declined;              // who doesn't come into the player's room
};
