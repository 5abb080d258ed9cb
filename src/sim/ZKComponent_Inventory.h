#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "data/ZKStatusData.h"
#include "sim/ZKComponentBase.h"

/// A champion's money in the match and the stats of its equipment.
class ZKComponent_Inventory : public ZKComponentBase {
public:
    using ChangedInventoryCallback = std::function<void(ZKComponent_Inventory&)>;

    void SetType() override { type = INVENTORY; }

    int AddObserver(ChangedInventoryCallback callback);  // answers a handle for removing it
    void RemoveObserver(int handle);
    void ProcessNotifyToObserver();
    bool AddMoney(float value);  // false for an amount outside the limits
    bool ConsumeMoney(float value);
    int Money() const { return static_cast<int>(money); }
    float MoneyReal() const { return money; }
    void SetMoneyReal(float value) { money = value; }

    std::shared_ptr<ZKStatusData> itemStatus = std::make_shared<ZKStatusData>();
    float money = 0;

private:
    struct Observer {
        int handle;
        std::shared_ptr<const ChangedInventoryCallback> callback;  // null: removed
    };
    std::vector<Observer> observerList;
    int lastHandle = 0;
    int notifying = 0;  // calls under way: observers may change the money
};
