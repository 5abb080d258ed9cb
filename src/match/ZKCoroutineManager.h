#pragma once

#include "engine/base/Task.h"
#include "engine/scene/Object.h"

/// Runs tasks on frame time for whoever is no component. They end with the scene that they were started in.
class ZKCoroutineManager : public engine::Component {
public:
    static engine::TaskHandle PlayCoroutine(engine::Task task);

private:
    static inline engine::Single<engine::Ref<ZKCoroutineManager>> singleton;
};
