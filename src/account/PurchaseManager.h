#pragma once

#include "engine/base/Ref.h"
#include "engine/system/Services.h"

/// Buys things with real money.
class PurchaseManager {
public:
    static PurchaseManager* Instance() { return &*manager; }

    void Init() {  // once
        if (!initialized) engine::Store::Start();
        initialized = true;
    }

    bool initialized = false;

private:
    static inline engine::Single<PurchaseManager> manager;
};
