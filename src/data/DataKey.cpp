/*
 * Hands out DATA_KEY and checks its length at compile time.
 */
#include "data/DataKey.h"

// The literal's closing zero makes it 33.
static_assert(sizeof(DATA_KEY) == 33, "DATA_KEY has 32 characters");

std::string_view DataKey() {
    return DATA_KEY;
}
