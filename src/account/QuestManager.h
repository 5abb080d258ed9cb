#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Task.h"

/// One task of the day.
struct QuestData {
    enum TYPE : int {
        CampaignNormal = 1,
        CampaignElite,
        ChampLevelUp,
        Gachar,
        Expedition,
        NormalMatchArena,
        ItemLevelUp,
        ItemMagic,
        RankMatchArena,
        Challenge,
        CoinCharge,
        EnergyTime1,
        EnergyTime2,
        EnergyTime3,
        EnergyTime4,
        DailyTicket,
        DailyRuby1,
        NormalMatchBridge,
        RankMatchBridge,
        ItemExtract,
        DailyRuby2,
        DailyRuby3,
        Arena,
        FirstVictory,
    };
    enum class RTYPE : int { Coin, Ruby, Energy, Ticket, Stone, Magic };
    enum class STATE : int { None, Process, Complete, Reward };
    static uint32_t RewardCode(RTYPE kind);  // the item that stands for it

    static constexpr int LevelOfStones = 50;  // from here on experience is paid in enchant stones
    int Stones(int level) const { return level >= LevelOfStones ? exp / 10 : 0; }
    std::string title() const, text() const;  // in the player's language

    int id = 0;
    int goal = 0;
    int exp = 0;               // for the player
    std::vector<int> reward;   // amounts,
    std::vector<RTYPE> rtype;  // and of what
    int openLv = 0;
    int keys = 0;
    int sort = 0;
    int current = 0;
    STATE state = STATE::None;
};

/// The quests of the day. A quest's id is its place in the list.
class QuestManager {
public:
    static QuestManager* Singleton();
    static void Dispose();  // the next look loads them again
    QuestManager();

    bool Check();  // opens and closes quests; true when something has changed since the last time
    void Open(int id);
    void Close(int id);
    void Set(int id, int process);         // as the server tells it; goal + 1: its reward has been taken
    void Update(int type, int count = 1);  // steps made just now
    void Reward(int id, bool levelUp);     // has been received
    std::shared_ptr<engine::Reply<int>> GetReward(int id);  // asks for it; null when there is none
    void Reset();                                           // a new day

    std::vector<QuestData> dailyQuest;
    bool isComplited = false;  // a reward waits
    bool isUpdate = false;
    bool isLevelUp = false;

private:
    void CheckMeals(int hour);
    QuestData* Find(int id);  // null when there is none
};
