#pragma once

#include "skills/monsters/MonsterSkill.h"

/// A shockwave that stuns everybody around the golem, or a spider's threads that do so.
class GolemMeth_Skill1 : public MonsterSkill {
public:
    float stunTime = 0;        // seconds
    float damageRadius = 6.5;  // of the mark on the ground
    std::string wave = "Boss_GolemMeth_Skill1";

protected:
    Nature Describe() const override {
        return {
            SkillUseType::Self, 2.66f, {"Boss_GolemMeth_Skill1", "Boss_Spider_Skill", "Boss_GolemMeth_Skill1_Buff"}};
    }
    Task OnSkillSequence(Cast cast) override;
};

void RegisterGolemMeth_Skill1();
