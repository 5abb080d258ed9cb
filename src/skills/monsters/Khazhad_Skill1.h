#pragma once

#include "skills/monsters/MonsterSkill.h"

/// Strikes, freezes and slows every enemy on the battlefield.
class Khazhad_Skill1 : public AreaMonsterSkill {
public:
    Khazhad_Skill1() { damagePercent = 1; }

    void InfoCollectingStage() override;

    float slowPercent = 10;

protected:
    Nature Describe() const override { return {SkillUseType::Self, 3.5f}; }
    Task OnSkillSequence(Cast cast) override;

private:
    void FreezeEnemy() const;
};

void RegisterKhazhad_Skill1();
