#pragma once

#include "skills/monsters/MonsterSkill.h"

/// A leap that lands in front of the silver mane and throws up whoever is there.
class SilverManeMonster_Skill1 : public AreaMonsterSkill {
public:
    SilverManeMonster_Skill1() { damagePercent = 1; }

    void InfoCollectingStage() override;

    float upSpeed = 12;

protected:
    Nature Describe() const override { return {SkillUseType::Self, 6}; }
    Task OnSkillSequence(Cast cast) override;

private:
    engine::Vector3 LandingPlace() const;
    void Land() const;
};

void RegisterSilverManeMonster_Skill1();
