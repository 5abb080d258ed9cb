#pragma once

#include "engine/base/Date.h"

/// How far a player comes, and how often he may do something. Screens ask here before they offer it, and so does the
/// server before it gives it.
struct Limits {
    static constexpr int PlayerLevel = 60;

    /// What a VIP level brings.
    enum Vip : int {
        CheckIn,
        Ticket,
        Ruby,
        Shop,
        EventShop,
        Coin,
        Energy,
        Expedition,
        Campaign,
        Soul,
        SoulCount,
        Stone,
        Arena,
        Exp,
    };
    static int OfVip(int vip, Vip what);
    static int LeftToday(Vip what, int vip, int used);  // how often he can still buy it

    static constexpr bool CanBoost(engine::TimeSpan left) { return left <= engine::TimeSpan::Of(0, 1, 30, 0); }
    /// One point more when it is due, none at the limit.
    static bool RegainEnergy(int& energy, int energyMax, engine::Date& recharge, engine::Date now);
};
