#pragma once

#include <optional>
#include <string_view>

#include "data/ItemInfo.h"

/// A player's attendance of the month: each day that he comes brings the next gift in the row. The screen asks here
/// what he may take, and so does the server.
struct Attendance {
    // Gifts count from 0.
    static std::optional<ItemInfo> GiftOf(int day, int champion);  // the month's; none behind the last one
    static int VipOf(int day);  // from that level on it comes twice; 0: it never does
    static bool IsTwice(int day, int vip);

    int Missed() const;      // days that he can make up for; today comes first
    bool PaysAgain() const;  // the latest gift, once he reaches its level

    /// "D" for today, "V" for the rest of a gift that comes twice, "R" for a day that was missed.
    bool Allows(std::string_view type, int vip) const;

    bool isHere = false;  // has come today
    int attended = 0;     // gifts that he has got
    int today = 1;        // of the month
    bool isPaid = false;  // the latest gift has come twice
};
