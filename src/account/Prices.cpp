/*
 * Works out the prices and extras that depend on a count, a level or a code, while the fixed ones
 * stand in the header. Counts and levels are clamped to their tables, so the last price holds for
 * all later ones. An expedition's area and an item's grade are plain indexes and must be in range.
 */
#include "account/Prices.h"

#include <algorithm>
#include <map>

#include "account/ChampInfo.h"
#include "account/Limits.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Text.h"

int Prices::MissedCheckin(int made) {
    // None made costs 50, two cost 150, and from three on it stays at 200.
    return std::clamp(made, 0, 3) * 50 + 50;
}

int Prices::ShopRefresh(bool isGoblin, int used) {
    static constexpr int rubies[2][5] = {{50, 50, 100, 100, 200}, {300, 400, 500, 600, 700}};
    // `isGoblin` picks the row: false is 0, true is 1.
    return rubies[isGoblin][std::clamp(used, 0, 4)];
}

int Prices::EliteReset(int made) {
    static constexpr int rubies[] = {20, 50, 100, 200};
    return rubies[std::clamp(made, 0, 3)];
}

int Prices::EnergyForLevel(int level) {
    static constexpr int energy[] = {10, 10, 20, 20, 30, 30, 40, 40, 50, 50, 60};
    // The table begins at level 2: level 4 gives 20, and from level 12 on it is 60.
    return energy[std::clamp(level - 2, 0, 10)];
}

int Prices::ExpeditionCoinsFor(int area, int vip) {
    const int coins = ExpeditionCoins[area];
    // Multiplying before dividing keeps the percentage whole: 15 percent of 30000 is 4500, while
    // 15 / 100 alone would be 0.
    return coins + coins * Limits::OfVip(vip, Limits::Expedition) / 100;
}

int Prices::Nickname(const std::string& now, uint32_t usn) {
    return now == "User#" + engine::ToText(usn) ? 0 : 2000;
}

int Prices::Champion(int grade) {
    static constexpr int rubies[] = {0, 1000, 5000, 10000};
    return grade >= 1 && grade <= 3 ? rubies[grade] : 0;
}

/// The first twenty have their codes star by star, and each later one three of his own.
uint32_t Prices::ChampionCode(uint32_t champ, int grade) {
    constexpr uint32_t first = 20, grades = 3;
    const auto stars = static_cast<uint32_t>(grade);
    // Champion 20 at three stars is 396 + 20 + 60 = 476, and champion 21 at one star is 501, so
    // the two schemes don't overlap.
    return champ <= first ? 396 + champ + first * stars : 500 + grades * (champ - first - 1) + stars;
}

bool Prices::IsChampion(uint32_t code, uint32_t& champ, int& grade) {
    const auto newest = static_cast<uint32_t>(ZKGlobalData::Singleton()->maxChamp);
    // `ChampionCode` is tried for each pair, so the two can't drift apart. Without a match `champ`
    // and `grade` stay untouched.
    for (int stars = 1; stars <= 3; ++stars)
        for (uint32_t id = 1; id <= newest; ++id)
            if (ChampionCode(id, stars) == code) {
                champ = id;
                grade = stars;
                return true;
            }
    return false;
}

Prices::Stars Prices::ForStars(int grade) {
    Stars sum;
    // Each step is paid from the star below: grade 2 sums the steps from 0 and from 1.
    for (int star = 0; star < grade; ++star) {
        sum.stones += ChampInfo::StonesForGrade(star);
        sum.coins += ChampInfo::CoinsForGrade(star);
    }
    return sum;
}

int Prices::VipRubies(int bought, int vip) {
    return bought * Limits::OfVip(vip, Limits::Ruby) / 100;
}

std::vector<Prices::Scrolls> Prices::ScrollsOf(uint32_t pack) {
    static const std::map<uint32_t, std::vector<Scrolls>> scrolls{{3, {{10012, 1}}},
                                                                  {4, {{10011, 1}, {10012, 1}}},
                                                                  {5, {{10011, 2}, {10012, 2}}},
                                                                  {6, {{10015, 1}, {10011, 1}, {10012, 1}}},
                                                                  {7, {{10013, 1}, {10014, 1}, {10011, 1}}},
                                                                  {8, {{10013, 2}, {10014, 2}, {10015, 2}}}};
    const auto found = scrolls.find(pack);
    // A pack without scrolls gives an empty list.
    return found == scrolls.end() ? std::vector<Scrolls>() : found->second;
}

int Prices::Extract(ItemInfo::Grade grade) {
    static constexpr int coins[] = {25000, 500, 2500, 5000};
    return coins[grade];
}
