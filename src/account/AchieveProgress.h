#pragma once

#include <functional>

#include "account/AchieveManager.h"

/// What achievements are measured by, beside what an account counts.
struct Deeds {
    int level = 0;
    int stages = 0;                           // of the campaign that are done
    std::function<int(int stars)> champions;  // with so many and more
    std::function<bool(int stage)> isEliteBeaten;
};

/// How far a player is with a goal. Accounts count under the same names on the device and on the server.
template <class Account>
int Progress(const AchieveData& goal, const Account& account, const Deeds& deeds) {
    const int enchanted[] = {account.enchant1, account.enchant2, account.enchant3, account.enchant4, account.enchant5};
    switch (goal.atype) {
        case AchieveData::BestPlayer:
            return deeds.level;
        case AchieveData::ChampionCollector:
            return deeds.champions(1);
        case AchieveData::ChampionStar:
            return deeds.champions(goal.goal);
        case AchieveData::ItemUpgrade:
            return goal.sort >= 1 && goal.sort <= 5 ? enchanted[goal.sort - 1] : goal.current;
        case AchieveData::ItemMagicUpgrade:
            return account.grantmagic;
        case AchieveData::ItemSplit:
            return account.extract;
        case AchieveData::ItemMake:
            return account.produce;
        case AchieveData::Gachar:
            return account.gachar;
        case AchieveData::CampaignNormal:
            return deeds.stages;
        case AchieveData::CampaignElite:
            return deeds.isEliteBeaten(goal.goal) ? goal.goal : 0;
        case AchieveData::Practice:
            return account.practice;
        case AchieveData::HonorSquare:
            return account.glory;
        case AchieveData::RubyDungeon:
            return account.cave;
        case AchieveData::KillUpoPractice:
            return account.upoai;
        case AchieveData::KillUpoPVP:
            return account.upopvp;
        case AchieveData::TreasureAdventure:
            return account.explorer;
        case AchieveData::WarSports:
            return account.pvp;
        case AchieveData::Arena:
            return account.colosseum;
        default:
            return goal.current;
    }
}
