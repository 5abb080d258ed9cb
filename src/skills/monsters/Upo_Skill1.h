#pragma once

#include "skills/monsters/MonsterSkill.h"

/// A slam that hurts, stuns and throws up everybody around.
class Upo_Skill1 : public MonsterSkill {
public:
    float damageRadius = 6.5;  // of the mark on the ground

protected:
    Nature Describe() const override { return {SkillUseType::SingleTargeted, 2, {"Boss_Upo_Skill"}}; }
    Task OnSkillSequence(Cast cast) override;
};

void RegisterUpo_Skill1();
