#pragma once

#include <string_view>

#include "data/ZKUtility.h"

/// Whether a player can be called so, as long as nobody else is.
inline bool IsNickname(std::string_view name) {
    const int width = ZKUtility::NameWidth(name);
    return width >= ZKUtility::ShortestName && width <= ZKUtility::LongestName && !ZKUtility::ContainsDirtyWord(name);
}
