#pragma once

// Mail, events, attendance and rewards.

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "account/PostData.h"
#include "data/ItemInfo.h"
#include "lobby/states/ScreenState.h"

class UILobbyItemSlot;

struct PostState : ScreenState<PostState> {
    /// The open one leaves the list, which may have been read anew meanwhile.
    void removePost() {
        if (const auto post = std::exchange(CurrentPost, nullptr))
            std::erase_if(PostList,
                          [&](const auto& one) { return one->id == post->id && one->tabType == post->tabType; });
    }

    int noticeCount = 0, postCount = 0;               // not read yet
    std::vector<std::shared_ptr<PostData>> PostList;  // notices first
    std::optional<std::string> tmpIds;                // of all of them: ",12,15"; none before the server has told
    std::shared_ptr<PostData> CurrentPost;            // the open one
    Signal<> PostRewardAccept;                        // its rewards have been seen
};

struct EventState : ScreenState<EventState> {
    std::shared_ptr<EventData> getEvent(int id) const;  // null when it isn't running
    static int Progress(const EventData& event);
    bool IsReached(const RewardData& goal) const;  // and may be claimed

    std::vector<std::shared_ptr<EventData>> EventList;
    Signal<> UpdateData;
    bool isCheck = false;       // a reward waits
    bool isBuyProcess = false;  // a purchase is under way
    Signal<int> CheckReceiveEventReward, OnReceiveBuy;
};

/// The quests of the day and their chests.
struct DailyQuestState : ScreenState<DailyQuestState> {
    Signal<int> CheckQuestReceive, CheckinReceive;
};

struct AchieveState : ScreenState<AchieveState> {
    Signal<int> CheckReceiveQuestList, CheckReceiveQuestReward;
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
    std::string checkinType;  // the last one's letter
    Signal<int> CheckinReceive;
    Signal<UILobbyItemSlot*> Open;  // a day was tapped
};

/// The attendance of the first seven days.
struct SevenDaysState : ScreenState<SevenDaysState> {
    std::shared_ptr<ItemInfo> rewardItem;  // of today
    Signal<int> CheckReceiveResult;
};

/// The lucky spin.
struct LuckyState : ScreenState<LuckyState> {
    std::shared_ptr<ItemInfo> item;  // what it gave
    Signal<int, uint32_t> Result;    // the spot, and a champion
    Signal<> BuyFinished;            // a purchase is over, whatever came of it
};

struct ExpeditionState : ScreenState<ExpeditionState> {
    Signal<int, int> CompleteResult;  // coins, rubies
};

/// The board that shows what one has been given.
struct RewardState : ScreenState<RewardState> {
    using CloseDelegate = std::function<void()>;

    Signal<const std::vector<std::shared_ptr<ItemInfo>>&, CloseDelegate> ShowRewardPopup;
    Signal<std::shared_ptr<ItemInfo>, CloseDelegate> ShowSummonEffect;
};
