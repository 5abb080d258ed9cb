/*
 * Holds a champion's money and tells observers about changes. Adding and consuming check the
 * amount, keep the balance between 0 and the configured maximum and then notify. Observers may add
 * or remove others, or change the money again, while they are being called.
 */
#include "sim/ZKComponent_Inventory.h"

#include "data/ZKGlobalData.h"
#include "engine/base/Log.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKUnitEntity.h"

static float Most() {
    return ZKGlobalData::Singleton()->gameData->settings.inPlayMoneyRealMax;
}

static bool IsInLimits(float value) {
    if (value >= 0 && value <= Most()) return true;
    engine::Log::Debug(value > 0 ? "최대 금액보다 큰 돈이 입력됨!" : "최소 금액보다 작은 돈이 입력됨!");
    return false;
}

int ZKComponent_Inventory::AddObserver(ChangedInventoryCallback callback) {
    observerList.push_back({++lastHandle, std::make_shared<ChangedInventoryCallback>(std::move(callback))});
    return lastHandle;
}
void ZKComponent_Inventory::RemoveObserver(int handle) {
    // Only empties the entry, as a notification may be walking the list. The next one to finish
    // erases it.
    for (Observer& each : observerList)
        if (each.handle == handle) each.callback = nullptr;
}
void ZKComponent_Inventory::ProcessNotifyToObserver() {
    ++notifying;
    // The index survives a list that grows during a call, and the copied pointer keeps a callback
    // alive that removes itself.
    for (size_t i = 0; i < observerList.size(); ++i)
        if (const auto callback = observerList[i].callback) (*callback)(*this);
    // Only the outermost call erases; a nested one would shift entries under the loop that is
    // still running.
    if (--notifying == 0) std::erase_if(observerList, [](const Observer& each) { return !each.callback; });
}

bool ZKComponent_Inventory::AddMoney(float value) {
    if (!IsInLimits(value)) return false;
    money = engine::Clamp(money + value, 0.0f, Most());
    // Earned gold counts in full, without its fraction, even if the maximum cut the balance.
    if (value > 0 && unitEntity && unitEntity->IsPlayer() && unitEntity->Achievement())
        unitEntity->Achievement()->AddGold(static_cast<int>(value));
    ProcessNotifyToObserver();
    return true;
}

bool ZKComponent_Inventory::ConsumeMoney(float value) {
    if (!IsInLimits(value)) return false;
    money = engine::Clamp(money - value, 0.0f, Most());
    ProcessNotifyToObserver();
    return true;
}
