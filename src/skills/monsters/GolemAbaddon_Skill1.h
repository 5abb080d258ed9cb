#pragma once

#include "skills/monsters/MonsterSkill.h"

/// Five blows on the ground around the golem.
class GolemAbaddon_Skill1 : public MonsterSkill {
public:
    float damageRadius = 6;  // of the mark on the ground

protected:
    Nature Describe() const override { return {SkillUseType::Self, 2, {"Boss_Golem_Skill"}}; }
    Task OnSkillSequence(Cast cast) override;
};

void RegisterGolemAbaddon_Skill1();
