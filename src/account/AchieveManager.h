#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Task.h"

/// One goal of a chain.
struct AchieveData {
    enum ATYPE : int {
        BestPlayer = 1,
        ChampionCollector,
        ChampionStar,
        ItemUpgrade,
        ItemMagicUpgrade,
        ItemSplit,
        ItemMake,
        Gachar,
        CampaignNormal,
        CampaignElite,
        Practice,
        HonorSquare,
        RubyDungeon,
        KillUpoPractice,
        KillUpoPVP,
        TreasureAdventure,
        WarSports,
        Arena,
    };
    enum class STATE : int { None, Process, Complete, Reward };

    std::string title() const, text() const;  // in the player's language

    int id = 0;
    int sort = 0, sorting = 0;  // its place in its chain, from 1; on the screen
    int atype = 0;
    int goal = 0;
    int openLv = 0;
    std::string items;            // "R:10020:20": kind, code, amount
    std::string googleId, apple;  // at the phones' game services
    int current = 0;
    STATE state = STATE::None;
};

/// The account's achievements, chain after chain.
class AchieveManager {
public:
    static AchieveManager* Singleton();
    static void Dispose();  // the next look loads them again
    AchieveManager();

    AchieveData* GetAchieveData(int id);  // null when there is none
    bool Check();                         // true when something has changed since the last time
    void Open(int id);
    std::shared_ptr<engine::Reply<int>> GetReward(int id);  // asks for it; null when there is none
    void ReCheck(int id);                                   // its reward has been received: the chain goes on
    void Reset();

    std::vector<AchieveData> achieveData;
    bool isUpdate = false;
};
