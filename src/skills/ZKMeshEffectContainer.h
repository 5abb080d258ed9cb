#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Object.h"
#include "sim/ZKEventObject.h"
#include "skills/ZKMeshEffectWrapper.h"

/// The effects of a match by name, made once and used again. Without a container, in headless worlds, there is no
/// effect and every caller goes on without.
class ZKMeshEffectContainer : public engine::Component, public ZKIEventListener {
public:
    static ZKMeshEffectContainer* Singleton() { return *singleton; }  // null outside a match scene

    /// A free effect of that name, or null. It stays free until it is started: start it before asking for another.
    static ZKMeshEffectWrapper* GetMeshEffect(const std::string& name);
    static void CachingMeshEffect(const std::string& name);  // has one more ready
    static void DisposeAll();

    std::unique_ptr<ZKMeshEffectWrapper> CreateNewMeshEffect(const std::string& name);

    void Loaded() override;
    void Destroyed() override;
    void OnEvent(ZKEventObject&) override {}

    std::map<std::string, std::vector<std::unique_ptr<ZKMeshEffectWrapper>>, std::less<>> createdListByName;
    engine::Ref<engine::Object> selfTransform;  // idle effects hang here

private:
    static inline engine::Single<engine::Ref<ZKMeshEffectContainer>> singleton;
};
