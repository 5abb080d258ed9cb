#pragma once

#include <array>
#include <memory>

#include "engine/base/Log.h"

/// What the pool below asks of its objects.
class ZKInitDestroy {
public:
    virtual ~ZKInitDestroy() = default;
    virtual void OnInit() = 0;     // each time it is handed out
    virtual void OnDestroy() = 0;  // each time it is given back
};

/// Hands out and takes back up to 2,000 objects; the lowest free slot comes first.
template <class T>
class ZKObjectManager {
public:
    static constexpr int MAX_COUNT = 2000;

    T* Get() {  // null when all are out
        for (int i = minimunNum; i < MAX_COUNT; ++i) {
            if (containerCheckList[i]) continue;
            containerCheckList[i] = true;
            minimunNum = i;
            if (!listOfObjects[i]) listOfObjects[i] = std::make_unique<T>();
            listOfObjects[i]->OnInit();
            ++totalUsedCount;
            return listOfObjects[i].get();
        }
        engine::Log::Debug("ReachedEnd");
        return nullptr;
    }

    void Dispose(T* object) {
        for (int i = 0; i < MAX_COUNT; ++i) {
            if (!object || listOfObjects[i].get() != object || !containerCheckList[i]) continue;
            containerCheckList[i] = false;
            listOfObjects[i]->OnDestroy();
            --totalUsedCount;
            if (i < minimunNum) minimunNum = i;
            return;
        }
        engine::Log::Debug("list에 없는 객체를 없애려고 하고 있습니다.");
    }

    std::array<std::unique_ptr<T>, MAX_COUNT> listOfObjects;
    std::array<bool, MAX_COUNT> containerCheckList{};  // true while handed out
    int minimunNum = 0;                                // no slot below it is free
    int totalUsedCount = 0;
};
