#pragma once

#include "skills/heroes/HeroSkill.h"

// Agni burns whom he strikes, and strikes harder whom he has burnt.

/// A fireball that follows one unit, and stuns it if it burns.
class Agni_Skill1 : public HeroSkill {
public:
    int constantMagicalDamage = 0;
    float apToDamageRatio = 0;
    float stunTime = 1;  // seconds

protected:
    Nature Describe() const override { return {Aim::Unit, 0.43f, {"Hero_Agni_Skill1", "Hero_Agni_Skill1_Hit"}}; }
    Task OnSkillSequence(Cast cast) override;

private:
    void Hit(ZKUnitEntity* victim) const;
};

/// Everybody nearby who burns explodes, and burns no longer.
class Agni_Skill2 : public HeroSkill {
public:
    bool CustomConditionCheck() override { return MakesSenseNow(); }
    bool MakesSenseNow() const override;

    float magicalDamage = 0, apToDamageRatio = 0;
    float effectRadius = 0;

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Agni_Skill2_Active", "Hero_Agni_Skill2_Ring"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// A meteor. It comes down whatever has become of Agni, and stuns those who burn.
class Agni_Skill3 : public HeroSkill {
public:
    void OnChangeLevel(int level) override;

    float effectRadius = 0;
    float magicalDamage = 0, apRatio = 0;
    float burns = 0;     // in the data, but without effect
    float stunTime = 1;  // seconds

protected:
    Nature Describe() const override { return {Aim::Area, 0.3f, {"Hero_Agni_Meteor"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// A phoenix that flies through everybody on a line, and stuns those who burn.
class Agni_Skill4 : public LineShotSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }
    void UnitCollectorHasChanged(ZKMissileEntityCollector& collector) override;

    float projectileMoveSpeed = 0, radiusOfAffect = 0;
    float constant_MagicalDamage = 0, strToDamageRatio1 = 0, stunTime = 1;
    float strToDamageRatio2 = 0, slowRate = 0, slowDuration = 0, bleedingAmount = 5;  // in the data, but without effect

protected:
    Nature Describe() const override { return {Aim::Rectangle, 0.8f, {"Hero_Agni_Phoenix"}}; }
    Task OnSkillSequence(Cast cast) override;

private:
    void DamageProcess(ZKUnitEntity* victim) const;
};
