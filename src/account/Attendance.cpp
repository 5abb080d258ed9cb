/*
 * Tells which gift a day of the month brings and what a player may still take. Gifts count from 0
 * but `attended` is a number of gifts, so the latest one is `attended - 1`.
 */
#include "account/Attendance.h"

#include <algorithm>

#include "data/ItemManager.h"

std::optional<ItemInfo> Attendance::GiftOf(int day, int champion) {
    const ItemInfo* row = ItemManager::Singleton()->getMonthlyItem(day);
    if (!row) return std::nullopt;
    ItemInfo gift = *row;
    if (gift.type == ItemInfo::Champ || gift.type == ItemInfo::Stone) gift.code = static_cast<uint32_t>(champion);
    return gift;
}

int Attendance::VipOf(int day) {
    const ItemInfo* row = ItemManager::Singleton()->getMonthlyItem(day);
    return row ? row->level : 0;
}

bool Attendance::IsTwice(int day, int vip) {
    // Without the first test a gift of level 0 would come twice, as 0 >= 0.
    return VipOf(day) >= 1 && vip >= VipOf(day);
}

int Attendance::Missed() const {
    return isHere ? std::max(today - attended, 0) : 0;
}

bool Attendance::PaysAgain() const {
    return isHere && !isPaid && VipOf(attended - 1) >= 1;
}

bool Attendance::Allows(std::string_view type, int vip) const {
    if (type == "D") return !isHere;
    if (type == "V") return PaysAgain() && IsTwice(attended - 1, vip);
    return type == "R" && Missed() > 0;
}
