#pragma once

#include <memory>

#include "combat/ZKBuffBase.h"

/// Makes the buffs that need no more than a code.
class ZKBuffFactory {
public:
    template <class T>
    static std::shared_ptr<T> CreateBuff() {
        return std::make_shared<T>();
    }
    static std::shared_ptr<ZKBuffBase> CreateBuffWithCode(ZKBuffDefine::Code code);  // null for most
};
