#pragma once

#include <cstdint>

#include "engine/base/Date.h"

/// What the host has taken from a player for a while. The table may change while the server runs.
enum class Blocked { Play, Chat };
engine::Date BlockedUntil(uint32_t usn, Blocked what, engine::Date now);  // long ago when he isn't
