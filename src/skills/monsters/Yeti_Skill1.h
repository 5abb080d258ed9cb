#pragma once

#include "skills/monsters/MonsterSkill.h"

/// A slam, and a ring of small monsters that live no longer than their yeti.
class Yeti_Skill1 : public MonsterSkill {
public:
    Yeti_Skill1() { damagePercent = 1; }

    void OnChangeLevel(int nextLevel) override;

    int level = 1;       // of the summoned
    int MonsterNum = 8;  // a cast
    std::vector<ZKUnitEntity*> entityArray;

protected:
    Nature Describe() const override { return {SkillUseType::Self, 2.93f}; }
    Task OnSkillSequence(Cast cast) override;

private:
    void Summon();
    void OnDeath();
};

void RegisterYeti_Skill1();
