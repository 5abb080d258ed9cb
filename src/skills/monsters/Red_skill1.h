#pragma once

#include "skills/monsters/MonsterSkill.h"

/// The red devil's burst under its victim: throws up whoever stands there.
class Red_skill1 : public AreaMonsterSkill {
public:
    float upSpeed = 0, magicDamage = 0;
    float damageRadius = 2;  // of the mark on the ground; the hit reaches further

protected:
    Nature Describe() const override { return {SkillUseType::Self, 1.833f, {"Monster_RedDevil_Skill"}}; }
    Task OnSkillSequence(Cast cast) override;
};

void RegisterRed_skill1();
