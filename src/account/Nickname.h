#pragma once

#include <string_view>

/// Whether a player can be called so, as long as nobody else is.
bool IsNickname(std::string_view name);
