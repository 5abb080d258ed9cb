#include "lobby/states/ShopStates.h"

#include "account/MyInfo.h"

bool ShopState::check() const {
    const MyInfo& me = *MyInfo::Singleton();
    return me.goblin == 1 && me.goblinCloseTime > engine::Date::Now();
}
