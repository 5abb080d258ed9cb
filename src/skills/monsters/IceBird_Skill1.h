#pragma once

#include "skills/monsters/MonsterSkill.h"

/// An ice storm around the bird, then frost where its victim stood when the cast began.
class IceBird_Skill1 : public MonsterSkill {
public:
    IceBird_Skill1() { damagePercent = 1; }

protected:
    Nature Describe() const override { return {SkillUseType::Self, 6.56f}; }
    Task OnSkillSequence(Cast cast) override;

private:
    void FreezeEnemy(engine::Vector3 center) const;
};

void RegisterIceBird_Skill1();
