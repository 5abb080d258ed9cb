#pragma once

#include "skills/heroes/HeroSkill.h"

// HouYi shoots faster after each of his skills.

/// An arrow that passes through everybody and sets them on fire.
class HouYi_Skill1 : public LineShotSkill {
public:
    void UnitCollectorHasChanged(ZKMissileEntityCollector& collector) override;

    float physicalDamage = 80, adRatio = 0.5f;
    float magicDamage = 40, apRatio = 1;  // of the fire, once a second
    float fireTime = 3;                   // seconds

protected:
    Nature Describe() const override;
    Task OnSkillSequence(Cast cast) override;

private:
    void DamageProcess(ZKUnitEntity* victim) const;
};

/// A shield that takes the whole of the next hit.
class HouYi_Skill2 : public HeroSkill {
public:
    float buffTime = 3;  // seconds

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_HouYi_skill2"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// Light that blinds and slows everybody around him.
class HouYi_Skill3 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }

    float buffTime = 2.5f;            // seconds
    float reduceMoveSpeedRatio = 50;  // percent

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_HouYi_skill3"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// Nine arrows for up to three enemies in front of him. They all hit, whatever becomes of him and them.
class HouYi_Skill4 : public HeroSkill {
public:
    void OnCreate() override;
    bool MakesSenseNow() const override;

    float physicalDamage = 160, adRate = 0.2f, apRate = 0.2f;  // of each arrow

protected:
    Nature Describe() const override;
    Task OnSkillSequence(Cast cast) override;

private:
    static constexpr int Most = 3;  // targets: he cannot choose among more

    bool Check() const;
    bool IsInFront(const ZKUnitEntity* enemy) const;
    std::vector<ZKUnitEntity*> ChooseTargets() const;
    Task ProcessDamage(ZKUnitEntity* victim) const;
};
