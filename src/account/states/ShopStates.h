#pragma once

// Shop, gacha, items and workshop.

#include <array>
#include <functional>
#include <memory>

#include "account/ProductManager.h"
#include "account/states/ScreenState.h"
#include "data/ItemInfo.h"
#include "engine/base/Date.h"

class UILobbyItemSlot;

struct ShopState : ScreenState<ShopState> {
    std::array<ProductData, 6> ItemProduct;                      // the rows that change; code 0: empty
    int sold = 0;                                                // bits of them
    engine::Date resetTime;                                      // when they change
    bool CanRequestShop = false;                                 // they may be asked for then
    int refreshNormal = 0, refreshGoblin = 0, RefreshCount = 0;  // today
    bool goblinTimeCheck = false;
    Signal<int> Open;    // 0 rubies, 1 items, 2 the goblin's offers
    bool check() const;  // the goblin is there; when his time is up, he may come again
};

/// The shop for champions.
struct ShopChampState : ScreenState<ShopChampState> {};

/// The offers that come only once.
struct LimitEventState : ScreenState<LimitEventState> {
    int firstLobby = 0;       // how often the lobby has been entered
    bool defeatGame = false;  // a lost match brings the offer again
    Signal<> Enter;           // the lobby has been entered
};

struct GacharState : ScreenState<GacharState> {
    bool isFree() const;  // a book has a free card
    Signal<> SetAlarm;
};

struct InvenState : ScreenState<InvenState> {
    Signal<UILobbyItemSlot*> OnSelectItemSlot;
};

/// One item.
struct ItemState : ScreenState<ItemState> {
    Signal<std::shared_ptr<ItemInfo>, int> Open;  // and for what: 0 worn by a champion
    Signal<UILobbyItemSlot*, bool> ShowToolTip;   // while a slot is held; it finds the place: `PlaceToolTip`
};

/// The list that an item is chosen from.
struct ItemListState : ScreenState<ItemListState> {
    enum Filter : int {
        PartsWeapon = 8,  // each part twice the one before
        PartsMaterial = 512,
        Champ = 1024,
        EquipmentOnly = 2048,
    };
    Signal<int> OpenNormal;  // with that filter, for the champion who is shown
};

/// The collection of champions.
struct ChampState : ScreenState<ChampState> {};

/// One champion of the collection.
struct ChampPopupState : ScreenState<ChampPopupState> {};

void RefreshCollection();  // draws anew what shows all champions or all items,
void RefreshEquipment();   // and what shows one of them
