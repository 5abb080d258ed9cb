#pragma once

#include "skills/ZKSkillScriptBase.h"

/// The default melee attack.
class ZKSkillNormalDefault : public ZKSkillScriptBase {
public:
    /// Takes its values from the table row and its place under the unit's "Skills".
    ZKSkillScriptBase* InitWithData(engine::Object* skills, const SkillInfo&) {
        object->name = "NormalSkill";
        object->SetParent(skills);
        return this;
    }
};
