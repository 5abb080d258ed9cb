#pragma once

#include "engine/scene/Object.h"

/// Marks a scene that has a sight map.
class ZKSightMapManager : public engine::Component {
public:
    static ZKSightMapManager* Singleton() { return *singleton; }  // the one made last

    void Loaded() override { *singleton = this; }

private:
    static inline engine::Single<engine::Ref<ZKSightMapManager>> singleton;
};
