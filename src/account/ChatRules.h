#pragma once

#include <cstdint>

/// What the lobby's chat and the server agree on.
struct ChatRules {
    static constexpr int LastChannel = 100;
    static constexpr uint32_t System = 1;  // as an author
};
