/*
 * Holds the table of what each VIP level brings and the rule by which energy comes back. LeftToday
 * builds on OfVip; RegainEnergy changes the caller's own energy and due time.
 */
#include "account/Limits.h"

#include <algorithm>

#include "account/Prices.h"

// CheckIn, Ticket, Ruby, Shop, EventShop, Coin, Energy, Expedition, Campaign, Soul, SoulCount, Stone, Arena, Exp
static constexpr int vipBenefit[17][14] = {
    {0, 0, 0, 3, 3, 1, 3, 0, 0, 0, 0, 0, 0, 100},
    {1, 5, 5, 5, 5, 5, 5, 0, 0, 0, 0, 0, 0, 250},
    {3, 10, 5, 5, 5, 5, 5, 20, 0, 0, 0, 10, 0, 500},
    {5, 20, 5, 5, 5, 5, 5, 40, 1, 0, 0, 20, 3, 800},
    {6, 30, 10, 10, 10, 10, 10, 40, 3, 0, 0, 30, 3, 1300},
    {8, 40, 10, 10, 10, 10, 10, 60, 6, 0, 0, 40, 3, 2100},
    {10, 50, 10, 20, 15, 10, 10, 60, 9, 0, 0, 50, 6, 3500},
    {11, 60, 20, 30, 20, 20, 20, 80, 12, 0, 0, 70, 6, 5500},
    {13, 70, 20, 40, 25, 25, 30, 80, 15, 0, 0, 100, 9, 8600},
    {15, 80, 20, 60, 30, 30, 40, 100, 18, 0, 0, 150, 12, 13900},
    {16, 90, 30, 80, 40, 40, 50, 100, 21, 3, 10, 200, 15, 21900},
    {18, 100, 30, 100, 60, 60, 60, 150, 24, 0, 0, 250, 20, 35200},
    {20, 110, 30, 120, 80, 80, 70, 150, 27, 20, 20, 300, 30, 56500},
    {21, 120, 40, 140, 100, 100, 80, 200, 30, 0, 0, 350, 40, 90100},
    {23, 130, 40, 160, 120, 120, 90, 200, 33, 10, 30, 400, 50, 144100},
    {25, 140, 50, 180, 150, 150, 100, 250, 36, 8, 40, 450, 70, 230500},
    {26, 150, 100, 200, 200, 200, 150, 300, 40, 15, 50, 500, 100, 0},
};

int Limits::OfVip(int vip, Vip what) {
    // Rows are VIP levels 0 to 16 and columns follow the order of the enum Vip, so both must
    // change together. A level outside is clamped: 20 reads the row of 16.
    return vipBenefit[std::clamp(vip, 0, 16)][what];
}

int Limits::LeftToday(Vip what, int vip, int used) {
    // VIP 4 allows 10 for Ruby: after 12 uses the answer is 0, not -2.
    return std::max(OfVip(vip, what) - used, 0);
}

bool Limits::RegainEnergy(int& energy, int energyMax, engine::Date& recharge, engine::Date now) {
    if (energy >= energyMax || recharge > now) return false;
    ++energy;
    // The pause is added to the old due time, not to now, so time that has passed isn't lost. If
    // the point was due three pauses ago, calling until false gives four points, as far as
    // energyMax allows.
    recharge += engine::TimeSpan::Of(0, 0, 0, Prices::EnergyPause);
    return true;
}
