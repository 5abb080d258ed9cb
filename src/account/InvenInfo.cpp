/*
 * Keeps an account's items in a map by key, counts and finds them by code, and takes away what is
 * used. Items are shared pointers, so a caller gets the held object itself and sees later changes
 * to it. Several keys can have the same code: GetCount and UseItemByCode go to the lowest such
 * key, while GetCountAll and FindItems look across the keys and pass over worn items.
 */
#include "account/InvenInfo.h"

#include <algorithm>

#include "account/ChampInfo.h"
#include "account/MyInfo.h"

int InvenInfo::Count() const {
    return static_cast<int>(
        std::count_if(items.begin(), items.end(), [](const auto& held) { return !held.second->equiped; }));
}

std::vector<InvenInfo::Item> InvenInfo::getItems() const {
    std::vector<Item> all;
    for (const auto& [key, item] : items)
        all.push_back(item);
    return all;
}

void InvenInfo::InsertItem(Item item) {
    if (item->code == 0) return;
    if (item->count <= 0) return RemoveItem(item->key);  // the last one was used
    // A new key stores the given object, and the next line ends the work. A known key keeps its
    // old object, which then takes over the new values through update, so pointers handed out
    // earlier stay valid.
    const Item held = items.try_emplace(item->key, item).first->second;
    if (held == item) return;
    held->update(*item);
    // Asked after the update, so it is the held item's present state that counts. Each champion is
    // then given the key, and empty places in the list are skipped.
    if (!held->equiped) return;
    for (const auto& champ : MyInfo::Singleton()->champs)
        if (champ) champ->updateItem(held->key);
}

InvenInfo::Item InvenInfo::GetItem(uint32_t key) const {
    const auto found = items.find(key);
    return found == items.end() ? nullptr : found->second;
}

static InvenInfo::Item First(const InvenInfo& inventory, uint32_t code) {
    for (const auto& [key, item] : inventory.items)
        if (item->code == code) return item;
    return nullptr;
}

int InvenInfo::GetCount(uint32_t code) const {
    const Item item = First(*this, code);
    return item ? item->count : 0;
}

static bool IsFree(const ItemInfo& item, uint32_t code, bool isDitchable) {
    // With isDitchable false any unworn item of the code will do; with true IsDitchable must agree
    // as well.
    return item.code == code && !item.equiped && (!isDitchable || item.IsDitchable());
}

int InvenInfo::GetCountAll(uint32_t code, bool isDitchable) const {
    int sum = 0;
    for (const auto& [key, item] : items)
        if (IsFree(*item, code, isDitchable)) sum += item->count;
    return sum;
}

InvenInfo::Item InvenInfo::FindItem(uint32_t code, bool isDitchable) const {
    const std::vector<Item> found = FindItems(code, isDitchable, 1);
    return found.empty() ? nullptr : found.front();
}

std::vector<InvenInfo::Item> InvenInfo::FindItems(uint32_t code, bool isDitchable, int count) const {
    std::vector<Item> found;
    int sum = 0;
    for (const auto& [key, item] : items) {
        if (sum >= count) break;
        if (!IsFree(*item, code, isDitchable)) continue;
        found.push_back(item);
        // What isn't a stack counts as one. Asked for 4, stacks of 3 and 5 are both returned,
        // since 3 is too few and 8 ends the search. The sum may thus exceed what was asked, and a
        // count of 0 finds nothing.
        sum += item->IsStack() ? item->count : 1;
    }
    return found;
}

void InvenInfo::UseItem(uint32_t key, int count) {
    const Item item = GetItem(key);
    // The count goes down on the shared object, so other holders see it too. Using 5 of 3 removes
    // the item just as using 3 does.
    if (item && (item->count -= count) <= 0) items.erase(key);
}

void InvenInfo::UseItemByCode(uint32_t code, int count) {
    if (const Item item = First(*this, code)) UseItem(item->key, count);
}

int InvenInfo::GetExpandPrice(int size) {
    // Only these exact sizes have a price of their own; 85 costs 200, just like 140.
    switch (size) {
        case 80:
            return 30;
        case 90:
            return 50;
        case 100:
        case 110:
            return 100;
        case 120:
        case 130:
            return 150;
        default:
            return 200;
    }
}
