#pragma once

#include "skills/monsters/MonsterSkill.h"

/// A charged breath over everybody in front of the gargoyle.
class Gargoyle_Skill1 : public MonsterSkill {
public:
    float magicalDamage = 0;  // in the data, but without effect

protected:
    Nature Describe() const override { return {SkillUseType::Self, 1.83f}; }
    Task OnSkillSequence(Cast cast) override;
};

void RegisterGargoyle_Skill1();
