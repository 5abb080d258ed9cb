#pragma once

#include "skills/monsters/MonsterSkill.h"

/// Stuns everybody in front of the elemental.
class BlueHole_Skill1 : public MonsterSkill {
public:
    float stunTime = 0;  // seconds

protected:
    Nature Describe() const override { return {SkillUseType::DirectionGiven, 1, {"Monster_Elemental_Skill"}}; }
    Task OnSkillSequence(Cast cast) override;
};

void RegisterBlueHole_Skill1();
