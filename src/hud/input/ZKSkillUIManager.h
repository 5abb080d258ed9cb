#pragma once

#include <map>
#include <string>
#include <vector>

#include "hud/input/ZKSkillUIBase.h"

/// Keeps one aiming shape of each kind, made at its first use.
class ZKSkillUIManager : public engine::Component {
public:
    enum class TypeOfUI { Invalid, GlobalArea, GlobalUnitSelect, GlobalDirection, FlareCurtain, FanShaped, Quadrangle };

    static ZKSkillUIManager* Singleton() { return *singleton; }  // null outside a match scene
    static ZKSkillUIBase* GetSkillUI(TypeOfUI type);             // null when there is none
    static void TurnOffAll();

    void Loaded() override { *singleton = this; }

    std::map<TypeOfUI, engine::Ref<ZKSkillUIBase>> uiDic;
    std::vector<std::string> templates;  // paths; the last part is the kind's name

private:
    static inline engine::Single<engine::Ref<ZKSkillUIManager>> singleton;
};

void RegisterZKSkillUIManager();
