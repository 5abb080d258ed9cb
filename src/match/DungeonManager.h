#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "data/ItemInfo.h"
#include "match/DungeonData.h"

/// The dungeons of campaign and challenge mode, the player's progress in them, the stage that was chosen and how its
/// last play ended.
class DungeonManager {
public:
    static constexpr int StagesPerDungeon = 15;  // as the server numbers them
    static constexpr int Levels = 3;             // of difficulty
    static constexpr int Areas = 6;              // of the campaign
    static constexpr int FirstBattle = Areas, FirstChallenge = 7;

    struct SweepResult {
        int exp = 0, coin = 0;
        std::vector<ItemInfo> rewards;
        int champCode = 0;
    };

    static DungeonManager* Singleton();
    static void Dispose();  // the next look loads the tables again
    DungeonManager();

    // The choice. Numbers outside of the table are ignored.
    int Count() const { return static_cast<int>(dungeonList.size()); }
    int Dungeon() const { return dungeon; }
    int Stage() const { return stage; }
    int Level() const { return level; }
    void SetDungeon(int index);
    void SetStage(int index);
    void SetLevel(int index);
    int StageID() const { return dungeon * StagesPerDungeon + stage + 1; }
    DungeonData* getDungeon(int index);  // null outside
    DungeonData* getDungeon() { return getDungeon(dungeon); }
    StageData* getStage();              // null when the dungeon has no such stage
    StageData* FindStage(int stageID);  // null outside
    int Clear();

    int Result() const { return result; }
    void SetResult(int stars);  // the stage keeps its best
    void TakeBackResult();      // the server has refused it: the stage is what it was before
    bool IsRetry() const { return isRetry; }
    void SetIsRetry(bool on) { isRetry = on; }
    int MaxStage() const { return maxStage; }
    int RewardValue() const;  // of a challenge stage; 0 when there is none
    int RewardBonusValue() const;

    // What the server tells.
    void UpdateMaxStage(int value);
    void UpdateCampaignInfo(const engine::Json& entry);
    void UpdateSweepResult(const engine::Json& entries);
    void UpdateInfo(const engine::Json& info);
    void setClear(int did, int sid, int n, int e, int r);
    void RequestInfo() { isUpdated = false; }
    void FindStageListForRewardItem(uint32_t itemCode);

    std::vector<DungeonData> dungeonList;
    std::vector<ChallengeDungeonRewardData> challengeDungeonReward;
    bool isUpdated = false;
    std::array<uint32_t, 10> rewards{};     // shares that the waves of a challenge stage release
    std::array<ItemInfo, 10> rewardItem{};  // won in the last stage
    uint32_t champReward = 0;
    int dungeon = 0, stage = 0, level = 0;
    int result = -1;  // -1 none, 0 lost, else stars
    bool isRetry = false;
    std::string clearTime;  // seconds; after a defeat why and in which wave
    int maxStage = 0;       // highest stage ID reached
    std::vector<SweepResult> sweepResultList;

private:
    void LoadDungeons();
    void LoadRewards();
    StageData* FindStage(int dungeonIndex, int stageIndex);
    const ChallengeDungeonRewardData* Reward() const;
    int clearBefore = 0;  // of the stage, when it got its last result
};
