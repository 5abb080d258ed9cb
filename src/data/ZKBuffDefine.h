#pragma once

/// The timed buffs. A code is a buff's identity and its place: a unit carries one of each, and they act in their order.
struct ZKBuffDefine {
    enum Code : int {
        Invalid = -1,
#define CODE(name, value) name = value,
#include "data/BuffCodes.def"
#undef CODE
        MaxBuffCount,
    };

    /// Champions from the 22nd on have codes of their own, which nobody lists: ten times his number is what his passive
    /// gives, as in the names of its texts.
    static constexpr Code Own(int champion, int index = 0) {
        return Code(champion * 10 + index);
    }
};
