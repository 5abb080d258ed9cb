/*
 * Hands out the aiming shapes, making each from its template at the first request and keeping it
 * in uiDic for later ones. The result is null without a manager or a usable template, so callers
 * have to check it.
 */
#include "hud/input/ZKSkillUIManager.h"

#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"

// Indexed by the number of a TypeOfUI, so the order must match that enum. Each name must also
// equal the last part of a template's path.
static constexpr const char* Names[] = {
    "", "GlobalArea", "GlobalUnitSelect", "GlobalDirection", "FlareCurtain", "FanShaped", "Quadrangle"};

ZKSkillUIBase* ZKSkillUIManager::GetSkillUI(TypeOfUI type) {
    ZKSkillUIManager* manager = Singleton();
    if (!manager) return nullptr;
    // A reference into the dictionary, so the assignment below stores the shape. After a failure
    // the entry stays empty and the next request tries again.
    engine::Ref<ZKSkillUIBase>& shape = manager->uiDic[type];
    if (shape) return shape;
    const std::string name = Names[static_cast<size_t>(type)];
    for (const std::string& path : manager->templates) {
        // Compares what follows the last slash: "ui/aim/FanShaped" gives "FanShaped". Without a
        // slash, npos + 1 wraps to 0 and the whole path is compared.
        if (path.substr(path.rfind('/') + 1) != name) continue;
        engine::Object* object = engine::Instantiate(path, manager->object);
        if (object) object->SetLocalPosition(engine::Zero);
        shape = object ? object->Get<ZKSkillUIBase>() : nullptr;
    }
    if (!shape) engine::Log::Error("There is no aiming shape {0}", name);
    return shape;
}

void ZKSkillUIManager::TurnOffAll() {
    if (!Singleton()) return;
    // Entries of failed requests are empty and have to be skipped.
    for (const auto& [type, shape] : Singleton()->uiDic)
        if (shape) shape->EndGettingData();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKSkillUIManager() {
    engine::Describe<ZKSkillUIManager>("ZKSkillUIManager").Fields<&ZKSkillUIManager::templates>();
}
