#pragma once

// Friends, chat, profiles, rankings and coupons.

#include <memory>
#include <string>
#include <vector>

#include "account/FriendInfo.h"
#include "account/states/ScreenState.h"
#include "data/ItemInfo.h"

struct ChattingState : ScreenState<ChattingState> {
    std::vector<std::shared_ptr<Friend>> FindFriend;  // who was found
    bool hasSearched = false;                         // the server has said whom
    int channel = 0;                                  // the last one that was entered
    Signal<bool> Matching;                            // opponents are being looked for
    Signal<int, int> SetChannel;                      // its number, the newest message there
    Signal<const engine::Json&> UpdateChat;           // the server's list of messages
    Signal<uint32_t, int> SendBroadcast;              // tells everybody of a champion and his grade
};

/// The profile of a player.
struct UserInfoState : ScreenState<UserInfoState> {
    Master master;
};

struct RankingState : ScreenState<RankingState> {
    bool hasPlayers = false, hasArena = false;  // the server has told them
};
