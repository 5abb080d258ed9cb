#pragma once

#include "skills/ZKSkillScriptBase.h"

/// The default ranged attack.
class ZKSkillRangeDefault : public ZKSkillScriptBase {
public:
    /// Takes its values from the table row and its place under the unit's "Skills".
    ZKSkillScriptBase* InitWithData(engine::Object* skills, const SkillInfo&) {
        object->name = "NormalSkill";
        object->SetParent(skills);
        return this;
    }
};
