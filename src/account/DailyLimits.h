#pragma once

#include <algorithm>

#include "account/MyInfo.h"

/// How often a player can still buy it today: a higher VIP level allows more. Offers ask here, and so does the server.
inline int LeftToday(MyInfo::VIP_BENEFIT what, int vip, int used) {
    return std::max(MyInfo::getVipBenefit(vip, what) - used, 0);
}
