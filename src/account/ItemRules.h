#pragma once

#include <cstdint>

#include "data/ItemInfo.h"

/// Who may wear a piece of equipment, and how it grows. The screens that offer it ask here, and so does the server.
struct ItemRules {
    static constexpr int HighestLevel = 50, MostExtracted = 10;  // at once

    static bool IsEquipment(uint32_t code);  // neither material nor a part of something
    static constexpr bool IsForSale(uint32_t code) { return code != ItemInfo::Ticket; }

    enum class Wear { Allowed, LevelTooLow, NotHis };
    static bool IsFor(uint32_t code, uint32_t bind, uint32_t champion);
    static Wear CheckWear(uint32_t code, uint32_t bind, int level, uint32_t champion, int championLevel);

    enum class Raise { Allowed, IsHighest, AboveWearer };
    static Raise CheckRaise(int toLevel, int wearer);  // his level; 0: nobody wears it
    static int StonesForLevels(uint32_t code, int from, int to);
};
