/*
 * Tells whether the goblin or a free card is there, and passes one redraw on to several screens.
 */
#include "account/states/ShopStates.h"

#include "account/MyInfo.h"

bool ShopState::check() const {
    MyInfo& me = *MyInfo::Singleton();
    // Asking also changes the player's data: once the closing time is reached, the 1 becomes 0 and
    // later calls skip the clock.
    if (me.goblin == 1 && me.goblinCloseTime <= engine::Date::Now()) me.goblin = 0;
    return me.goblin == 1;
}

void RefreshCollection() {
    ChampState::Singleton()->Refresh();
    InvenState::Singleton()->Refresh();
}
void RefreshEquipment() {
    ChampPopupState::Singleton()->Refresh();
    ItemState::Singleton()->Refresh();
    ItemListState::Singleton()->Refresh();
    InvenState::Singleton()->Refresh();
}

bool GacharState::isFree() const {
    const MyInfo& me = *MyInfo::Singleton();
    for (int book = 0; book < static_cast<int>(me.freeGacharTime.size()); ++book)
        if (engine::TimeSpan left; me.checkFreeGachar(left, book)) return true;
    return false;
}
