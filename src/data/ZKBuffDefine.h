#pragma once

/// The timed buffs. A code is both a buff's identity and its slot on a unit.
struct ZKBuffDefine {
    enum Code : int {
        Invalid = -1,
#define CODE(name) name,
#include "data/BuffCodes.def"
#undef CODE
        MaxBuffCount,
    };
};
