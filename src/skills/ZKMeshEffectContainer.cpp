/*
 * Keeps pools of mesh effects by name, so that copies are used again instead of being made anew.
 * GetMeshEffect hands out an idle copy or makes one, and CachingMeshEffect fills a pool
 * beforehand. The container owns the wrappers; callers only borrow them.
 */
#include "skills/ZKMeshEffectContainer.h"

#include "data/ZKGameDataDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKIDGenerator.h"
#include "engine/base/Log.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"

void ZKMeshEffectContainer::Loaded() {
    if (!engine::App::Unseen()) *singleton = this;
    selfTransform = object;
    object->SetPosition({100, 100, 100});
}

void ZKMeshEffectContainer::Destroyed() {
    for (auto& [name, pool] : createdListByName)
        for (auto& effect : pool)
            effect->EndLife();
}

// Null without a container, during a rejoin or when there is no such template, so callers must
// check. Nothing here marks the effect as in use: until that happens, the next call returns the
// same one.
ZKMeshEffectWrapper* ZKMeshEffectContainer::GetMeshEffect(const std::string& name) {
    ZKMeshEffectContainer* container = Singleton();
    if (!container || ZKGlobalData::Singleton()->isRejoining) return nullptr;
    auto& pool = container->createdListByName[name];
    for (const auto& effect : pool)
        if (!effect->inUse) return effect.get();
    auto effect = container->CreateNewMeshEffect(name);
    return effect ? pool.emplace_back(std::move(effect)).get() : nullptr;
}

std::unique_ptr<ZKMeshEffectWrapper> ZKMeshEffectContainer::CreateNewMeshEffect(const std::string& name) {
    const std::string path = "Base/Effect/MeshPrefabs/" + name;
    engine::Object* copy = engine::TemplateExists(path) ? engine::Instantiate(path, object) : nullptr;
    if (!copy) {
        engine::Log::Debug("There is no effect {0}", name);
        return nullptr;
    }
    auto effect = std::make_unique<ZKMeshEffectWrapper>();
    effect->parent = this;
    effect->meshEffect = copy;
    effect->uid = ZKIDGenerator::Presentation()->GenerateID(ZKGameDataDefine::ENTITYTYPE_EFFECT);
    effect->Initialize();
    copy->SetVisible(false);
    return effect;
}

// Adds a copy on each call without looking for idle ones: three calls prepare three.
void ZKMeshEffectContainer::CachingMeshEffect(const std::string& name) {
    ZKMeshEffectContainer* container = Singleton();
    if (!container || name.empty()) return;
    auto& pool = container->createdListByName[name];
    if (auto effect = container->CreateNewMeshEffect(name)) pool.emplace_back(std::move(effect))->DisposeNow();
}

// The wrappers stay in their pools; only those in use are disposed of.
void ZKMeshEffectContainer::DisposeAll() {
    if (!Singleton()) return;
    for (auto& [name, pool] : Singleton()->createdListByName)
        for (auto& effect : pool)
            if (effect->inUse) effect->DisposeNow();
}
