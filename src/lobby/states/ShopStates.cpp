/*
 * Tells from the account's data whether the goblin's shop is open right now and whether some book
 * can be pulled for free.
 */
#include "lobby/states/ShopStates.h"

#include "account/MyInfo.h"

bool ShopState::check() const {
    const MyInfo& me = *MyInfo::Singleton();
    return me.goblin == 1 && me.goblinCloseTime > engine::Date::Now();
}

bool GacharState::isFree() const {
    const MyInfo& me = *MyInfo::Singleton();
    for (int book = 0; book < static_cast<int>(me.freeGacharTime.size()); ++book)
        if (engine::TimeSpan left; me.checkFreeGachar(left, book)) return true;
    return false;
}
