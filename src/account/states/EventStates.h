#pragma once

// Mail, events, attendance and rewards.

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "account/PostData.h"
#include "account/states/ScreenState.h"
#include "data/ItemInfo.h"

class UILobbyItemSlot;

struct PostState : ScreenState<PostState> {
    int noticeCount = 0, postCount = 0;               // not read yet
    std::vector<std::shared_ptr<PostData>> PostList;  // notices first
    std::optional<std::string> tmpIds;                // of all of them: ",12,15"; none before the server has told
};

struct EventState : ScreenState<EventState> {
    std::shared_ptr<EventData> getEvent(int id) const;  // null when it isn't running
    static int Progress(const EventData& event);
    bool IsReached(const RewardData& goal) const;  // and may be claimed
    bool HasNews() const;                          // one that the player hasn't seen

    std::vector<std::shared_ptr<EventData>> EventList;
    Signal<> UpdateData;
    bool isCheck = false;  // a reward waits
};

struct AchieveState : ScreenState<AchieveState> {
    bool isTold = false;   // which ones are open; until then an empty list means nothing
    bool isCheck = false;  // one has been reached and not been claimed
    int rewardCheck = 0;   // rewards that wait
};

/// The attendance of the month.
struct MonthlyState : ScreenState<MonthlyState> {
    enum CheckInType : int { Daily, VIP, Ruby };

    int curCnt = 0, overCnt = 0, maxCnt = 0;  // days: attended, made up for, of the month
    int monthlyChamp = 0;
    bool isCheck = false, isVIPCheck = false;  // done today
    bool DoubleCheckin = false;
    Signal<UILobbyItemSlot*> Open;  // a day was tapped
};
