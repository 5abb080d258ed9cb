#pragma once

#include "combat/buffs/TickingBuff.h"
#include "skills/heroes/HeroSkill.h"

// Zhaoyun is wherever his spear is.

/// He throws the spear: it strikes the first enemy that it meets, and may hit critically.
class Zhaoyun_Skill1 : public LineShotSkill {
public:
    Zhaoyun_Skill1() { arrowDistVal = 4; }  // as far as the spear flies
    void UnitCollectorHasChanged(ZKMissileEntityCollector& collector) override;

    float physicalDamage = 0, adRatio = 0;
    float beyondRange = 3;  // units that the spear flies on

protected:
    Nature Describe() const override {
        return {Aim::Arrow, 0.36f, {"Hero_Zhaoyun_Skill1_Spear", "Hero_Zhaoyun_Skill1_Hit"}};
    }
    Task OnSkillSequence(Cast cast) override;
};

/// A sweep around an enemy, as strong as he has life.
class Zhaoyun_Skill2 : public HeroSkill {
public:
    float leastDamage = 80, hpRatio = 0.5f;
    int buffDuration = 0, damageDecrease = 0, moveSpeedUp = 0;  // in the data, but without effect

protected:
    Nature Describe() const override { return {Aim::Unit, 0.5f, {"Hero_Zhaoyun_Skill2"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// He charges at an enemy, through everything between them, and thrusts.
class Zhaoyun_Skill3 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetInTheOpen(); }

    float physicalDamage = 0, defRatio = 0;

protected:
    Nature Describe() const override {
        return {Aim::Unit, 0.2f, {"Hero_Zhaoyun_Skill3_Dash", "Hero_Zhaoyun_Skill3_Hit"}};
    }
    Task OnSkillSequence(Cast cast) override;
};

/// Three strikes, each from where its victim stands; nothing can hurt him meanwhile.
class Zhaoyun_Skill4 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt() && IsTargetInTheOpen(); }

    float physicalDamage = 0, adRatio = 0;

protected:
    Nature Describe() const override {
        return {Aim::Unit, 1.5f, {"Hero_Zhaoyun_Special_A", "Hero_Zhaoyun_Special_B", "Hero_Zhaoyun_Special_C"}};
    }
    Task OnSkillSequence(Cast cast) override;

private:
    ZKUnitEntity* Next(ZKUnitEntity* first, ZKUnitEntity* last) const;
};

/// A bleeding that grows with every hit.
class BuffZhaoyun_Bleeding : public TickingBuff {
public:
    explicit BuffZhaoyun_Bleeding(int count) : TickingBuff(ZKBuffDefine::Zhaoyun_Bleeding), overlapCount(count) {}

    int OverlapCount() const { return overlapCount; }

    int overlapCount;  // how often it was put on top of itself
};
