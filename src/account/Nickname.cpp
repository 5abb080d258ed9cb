/*
 * Decides whether a typed name may be used, by its width, its edges, characters that can't be seen
 * and forbidden words.
 */
#include "account/Nickname.h"

#include <algorithm>
#include <utility>

#include "data/ZKUtility.h"
#include "engine/base/Text.h"

/// Characters that leave no mark, or turn the others around: with them two names look alike.
static bool HasHidden(std::string_view name) {
    // Both ends of a range belong to it, so a single character is written twice.
    static constexpr std::pair<char32_t, char32_t> hidden[] = {
        {0, 0x1F},        {0x7F, 0x9F},     {0xAD, 0xAD},     {0x115F, 0x1160}, {0x200B, 0x200F},  {0x2028, 0x202E},
        {0x2060, 0x206F}, {0x3164, 0x3164}, {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0}, {0xE0000, 0xE0FFF}};
    for (size_t at = 0; at < name.size();) {
        // `NextChar` moves `at` past the character, which is why the loop has no step of its own.
        const char32_t character = engine::NextChar(name, at);
        if (std::ranges::any_of(hidden, [character](const auto& range) {
                return character >= range.first && character <= range.second;
            }))
            return true;
    }
    return false;
}

bool IsNickname(std::string_view name) {
    const int width = ZKUtility::NameWidth(name);
    // Blanks at the edges are refused, not cut off, so callers have to trim first.
    return width >= ZKUtility::ShortestName && width <= ZKUtility::LongestName && engine::TrimTyped(name) == name &&
           !HasHidden(name) && !ZKUtility::ContainsDirtyWord(name);
}
