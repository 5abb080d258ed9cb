#pragma once

#include "account/QuestManager.h"

/// Energy for whoever comes by at mealtimes.
struct Meal {
    int quest;
    int from, until;  // o'clock, both within
    int served;       // from here on it can be taken

    constexpr bool IsServed(int hour) const { return hour >= served && hour <= until; }
};
inline constexpr Meal Meals[] = {{QuestData::EnergyTime1, 5, 10, 9},
                                 {QuestData::EnergyTime2, 9, 13, 12},
                                 {QuestData::EnergyTime3, 12, 19, 18},
                                 {QuestData::EnergyTime4, 18, 22, 21}};
inline constexpr int LevelOfMeals = 11;
