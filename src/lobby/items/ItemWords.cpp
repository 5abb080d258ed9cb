/*
 * Puts items into words for the lobby: title, part, options, and how one item differs from
 * another. Two ways of comparing stand side by side: ItemDifferences lists the change of each stat
 * in its own unit, while CompareItems boils both items down to one number each. Colours are
 * written into the text as tags such as [00ff00], closed by [-].
 */
#include "lobby/items/ItemWords.h"

#include <array>
#include <cmath>

#include "data/ItemInfo.h"
#include "data/ItemOptions.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "ui/ScreenParts.h"

std::string ItemTitle(const ItemInfo& item) {
    // Materials and items of level 0 go without the "Lv." in front.
    const bool hasLevel = item.level >= 1 && item.parts() != ItemInfo::Material;
    return (hasLevel ? "Lv." + engine::ToText(item.level) + " " : "") + item.ToString(0);
}

std::string ItemPart(const ItemInfo& item) {
    // The order has to follow the values of parts(). A value outside the list, negative ones
    // included since they turn into huge sizes, gives an empty text.
    static constexpr const char* names[] = {"Weapon", "Armor", "Shoes", "Gloves", "Accessary", "Charm", "Material"};
    const size_t part = static_cast<size_t>(item.parts());
    return part < std::size(names) ? ZKLocalization::getString(names[part]) : "";
}

std::string ItemOptionLines(const ItemInfo& item) {
    std::string lines = item.getOption(0);
    // The first option opens the text uncoloured; the other two follow in green, and empty ones
    // add no line.
    for (int slot = 1; slot < 3; ++slot)
        if (const std::string text = item.getOption(slot); !text.empty()) lines += "\n[00ff00]" + text + "[-]";
    return lines;
}

void ShowBoundChampion(engine::Object* frame, uint32_t bind) {
    ShowPart(frame, bind != 0);
    if (auto* icon = bind != 0 ? FindPart<engine::Picture>(frame, "icon") : nullptr)
        icon->texture = ZKHeroDataDefine::HeroPortrait(bind);
}

using OptionSums = std::array<float, ZKStatusData::STATUSTYPEINDEX_END>;

static OptionSums SumOptions(const ItemInfo& item) {
    OptionSums sums{};
    for (int slot = 0; slot < 3; ++slot)
        if (const int stat = item.option[static_cast<size_t>(slot)]; stat >= 0)
            sums[static_cast<size_t>(stat)] += item.OptionValue(slot);
    return sums;
}

std::string ItemDifferences(const ItemInfo& item, const ItemInfo& worn) {
    const OptionSums now = SumOptions(worn), next = SumOptions(item);
    std::string lines;
    for (int stat = 0; stat < static_cast<int>(now.size()); ++stat) {
        const float change = next[static_cast<size_t>(stat)] - now[static_cast<size_t>(stat)];
        // Changes too small to matter are dropped, and with them the rounding noise of the sums.
        if (std::abs(change) < 0.005f) continue;
        // The sign is written apart from the amount, which is therefore passed without it: 10 worn
        // against 12 gives a green +2, the reverse a red -2.
        lines += engine::Format(
            "{0}{1} {2}{3}[-]", lines.empty() ? "" : "\n",
            (change > 0 ? "[7BE07B]" : "[FF6A5C]") + ZKLocalization::getString("status" + engine::ToText(stat)),
            change > 0 ? "+" : "-", ZKStatusData::GetStringForItem(stat, std::abs(change)));
    }
    return lines;
}

/// Each option as a share of the best that it can be, so that life and critical chance can be added.
static float Strength(const ItemInfo& item) {
    float sum = 0;
    for (int slot = 0; slot < 3; ++slot) {
        const int stat = item.option[static_cast<size_t>(slot)];
        const float best = ItemOptions::Limits(stat, ItemInfo::Epic).second;
        // An option at 30 of at most 60 adds 0.5, whatever its unit. Empty slots and stats without
        // a best value add nothing.
        if (stat >= 0 && best > 0) sum += item.OptionValue(slot) / best;
    }
    return sum;
}

int CompareItems(const ItemInfo& item, const ItemInfo& other) {
    // Sums closer than this count as equal: 1.50 against 1.49 gives 0, 1.55 against 1.50 gives 1.
    constexpr float clear = 0.02f;
    const float more = Strength(item) - Strength(other);
    return more > clear ? 1 : more < -clear ? -1 : 0;
}
