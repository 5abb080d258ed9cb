#pragma once

#include "ai/ZKAIBase.h"

/// The handlers that an agent's class, or a base of it, has for an action or decorator. They are found by their names:
/// public operations such as `TickChaseTargetAction`, `InitChaseTargetAction` and `TickWhileLoopDecorator`.
template <class Agent>
ZKAIBase::Handlers HandlersByName(int id) {
    using Handler = ZKAIBase::Handler;
    using ResetHandler = ZKAIBase::ResetHandler;
    ZKAIBase::Handlers found;
    switch (id) {
#define TAKE(Type, place, handler) \
    if constexpr (requires { static_cast<Type>(&Agent::handler); }) place = static_cast<Type>(&Agent::handler);
#define HANDLERS(name, id)                           \
    case id:                                         \
        TAKE(Handler, found.init, Init##name)        \
        TAKE(Handler, found.tick, Tick##name)        \
        TAKE(ResetHandler, found.reset, Reset##name) \
        break;
#define ACTION(name, id) HANDLERS(name##Action, id)
#define DECORATOR(name, id) HANDLERS(name##Decorator, id)
#include "ai/ActionTypes.def"
#undef DECORATOR
#undef ACTION
#undef HANDLERS
#undef TAKE
        default:
            break;
    }
    return found;
}
