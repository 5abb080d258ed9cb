/*
 * Binds a buff type to copied arguments, so each call makes a fresh buff.
 */
#pragma once

#include <functional>
#include <memory>

#include "combat/ZKBuffBase.h"

using BuffMaker = std::function<std::shared_ptr<ZKBuffBase>()>;

template <class T, class... A>
BuffMaker MakerOf(A... arguments) {
    return [=] { return std::make_shared<T>(arguments...); };
}
