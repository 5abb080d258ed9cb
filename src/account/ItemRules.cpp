/*
 * Answers whether a champion may wear an item, whether the item may rise a level, and how many
 * stones that takes. It keeps no state: what it needs beyond its arguments comes from the item's
 * row in ItemManager.
 */
#include "account/ItemRules.h"

#include "data/ItemManager.h"

bool ItemRules::IsEquipment(uint32_t code) {
    const ItemData* row = ItemManager::Singleton()->item(code);
    return row && row->grade != ItemInfo::Piece && row->parts != ItemInfo::Material;
}

bool ItemRules::IsFor(uint32_t code, uint32_t bind, uint32_t champion) {
    const ItemData* row = ItemManager::Singleton()->item(code);
    // A reqChamp of 0 or less asks for nobody in particular. Both the row and the single item's
    // bind must agree to the champion; a code without a row is judged by bind alone.
    const bool isAnothers = row && row->reqChamp > 0 && static_cast<uint32_t>(row->reqChamp) != champion;
    return !isAnothers && (bind == 0 || bind == champion);
}

ItemRules::Wear ItemRules::CheckWear(uint32_t code, uint32_t bind, int level, uint32_t champion, int championLevel) {
    // Level is checked first, so an item that is also bound to another champion is reported as
    // LevelTooLow.
    if (championLevel < level) return Wear::LevelTooLow;
    return IsFor(code, bind, champion) ? Wear::Allowed : Wear::NotHis;
}

ItemRules::Raise ItemRules::CheckRaise(int toLevel, int wearer) {
    // Level 50 itself can be reached; 51 is refused. On a wearer of level 30 an item may rise to
    // 30 but not to 31.
    if (toLevel > HighestLevel) return Raise::IsHighest;
    return wearer > 0 && toLevel > wearer ? Raise::AboveWearer : Raise::Allowed;
}

/// By grade and by ten levels.
static constexpr int ReqEnchantStone[3][6] = {
    {1, 5, 10, 20, 40, 50}, {2, 10, 20, 40, 80, 160}, {5, 15, 25, 50, 100, 200}};

int ItemRules::StonesForLevels(uint32_t code, int from, int to) {
    const ItemData* row = ItemManager::Singleton()->item(code);
    int stones = 0;
    // Each step is priced by the level it reaches. At grade 1, going from 8 to 10 costs 1 for
    // level 9 and 5 for level 10, 6 in all. The table needs a grade from 1 to 3 and a target below
    // 60. Unknown codes and pieces cost 0.
    for (int level = from; row && row->grade != ItemInfo::Piece && level < to; ++level)
        stones += ReqEnchantStone[row->grade - 1][(level + 1) / 10];
    return stones;
}
