#pragma once

#include <string_view>

/// The 32 characters that open the enciphered resources: a setting of the build.
std::string_view DataKey();
