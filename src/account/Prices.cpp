#include "account/Prices.h"

#include <algorithm>

int Prices::MissedCheckin(int made) {
    return std::clamp(made, 0, 3) * 50 + 50;
}

int Prices::ShopRefresh(bool isGoblin, int used) {
    static constexpr int rubies[2][5] = {{50, 50, 100, 100, 200}, {300, 400, 500, 600, 700}};
    return rubies[isGoblin][std::clamp(used, 0, 4)];
}

int Prices::Champion(int grade) {
    static constexpr int rubies[] = {0, 1000, 5000, 10000};
    return grade >= 1 && grade <= 3 ? rubies[grade] : 0;
}

// The newest champion has codes of his own.
static constexpr uint32_t Newest = 21, OfNewest = 500, OfOthers = 396, PerGrade = 20;

uint32_t Prices::ChampionCode(uint32_t champ, int grade) {
    const auto stars = static_cast<uint32_t>(grade);
    return champ == Newest ? OfNewest + stars : OfOthers + champ + PerGrade * stars;
}

bool Prices::IsChampion(uint32_t code, uint32_t& champ, int& grade) {
    for (int stars = 1; stars <= 3; ++stars)
        for (uint32_t id = 1; id <= Newest; ++id)
            if (ChampionCode(id, stars) == code) {
                champ = id;
                grade = stars;
                return true;
            }
    return false;
}

int Prices::Extract(ItemInfo::Grade grade) {
    static constexpr int coins[] = {25000, 500, 2500, 5000};
    return coins[grade];
}
