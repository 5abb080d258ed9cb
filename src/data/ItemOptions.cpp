/*
 * Keeps the ranges of equipment options as the texts that are shown, and takes the numeric limits
 * from the same texts, so the two can't drift apart. `Text` does the checking of stat and grade
 * for the other lookups by stat.
 */
#include "data/ItemOptions.h"

#include "data/ItemInfo.h"
#include "engine/base/Text.h"

using ItemStats = ZKStatusData;

// A row for each stat, with columns for Normal, Rare and Epic. Rows of empty texts are stats that
// no group below contains.
static constexpr const char* minMax[ItemStats::STATUSTYPEINDEX_END][3] = {
    {"50~100", "100~200", "200~350"},
    {"0.5~1", "1~2", "2~3"},
    {"20~30", "30~50", "50~80"},
    {"0.5~1", "1~2", "2~3"},
    {"20~30", "30~50", "50~80"},
    {"20~30", "30~50", "50~80"},
    {"1~2%", "2~4%", "4~6%"},
    {"20~30", "30~60", "60~90"},
    {"20~30", "30~60", "60~90"},
    {"2~4%", "4~6%", "4~6%"},
    {"0.5~1%", "1~2%", "2~3%"},
    {"0.5~1%", "1~2%", "2~3%"},
    {"0.5~1%", "1~1.5%", "1.5~2%"},
    {"", "", ""},
    {"0.5~1%", "1~1.5%", "1.5~2%"},
    {"", "", ""},
    {"", "", ""},
    {"", "", ""},
    {"0.5~1%", "1~1.5%", "1.5~2%"},
    {"0.5~1%", "1~1.5%", "1.5~2%"},
    {"1~2%", "2~4%", "4~6%"},
};

const char* ItemOptions::Text(int stat, int grade) {
    const bool isThere =
        stat >= 0 && stat < ItemStats::STATUSTYPEINDEX_END && grade >= ItemInfo::Normal && grade <= ItemInfo::Epic;
    // The columns start at Normal, which is 1, hence the shift; Piece is refused above because it
    // would give -1.
    return isThere ? minMax[stat][grade - 1] : "";
}

std::pair<float, float> ItemOptions::Limits(int stat, int grade) {
    // "2~4%" loses its sign and is split into 2 and 4.
    const std::vector<std::string> parts = engine::Split(engine::Trim(Text(stat, grade), '%'), '~');
    return {engine::FloatOr(parts.front()), engine::FloatOr(parts.back())};
}

bool ItemOptions::IsPercent(int stat) {
    // One column is enough, since a row has the sign in all its columns or in none.
    return std::string_view(Text(stat, ItemInfo::Normal)).ends_with('%');
}

std::span<const int> ItemOptions::Group(int group) {
    // Static, because the returned span only points at these numbers. An index outside, such as
    // the default `optid` of -1, gives an empty span.
    static const std::vector<int> groups[] = {
        {0, 3, 4, 6, 10, 11, 14, 18}, {0, 2, 3, 7, 8, 9, 14, 19}, {0, 1, 2, 4, 5, 7, 8, 14}, {5, 8, 9, 11, 12, 14},
        {0, 5, 6, 8, 9, 10, 11, 14},  {0, 2, 14, 18, 19, 20},     {1, 3, 10, 14, 18, 19, 20}};
    if (group < 0 || group >= static_cast<int>(std::size(groups))) return {};
    return groups[group];
}
