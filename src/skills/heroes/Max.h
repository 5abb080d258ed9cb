#pragma once

#include "combat/buffs/TickingBuff.h"
#include "skills/heroes/HeroSkill.h"

// Max shoots fast, far and hard.

/// He walks and shoots faster for a moment.
class Max_Skill1 : public HeroSkill {
public:
    float moveSpeed = 0, attackSpeed = 0;  // percent
    float duration = 3;                    // seconds

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Max_Skill1"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// A bullet that passes through everybody on its way and loses a tenth of its force with each.
class Max_Skill2 : public LineShotSkill {
public:
    void UnitCollectorHasChanged(ZKMissileEntityCollector& collector) override;

    float constant_PhysicalDamage = 0, strToDamageRatio = 0;

protected:
    Nature Describe() const override;
    Task OnSkillSequence(Cast cast) override;

private:
    void DamageProcess(ZKUnitEntity* victim);

    int hitCount = 0;  // since the last use
};

/// A shot that follows one unit and knocks it back; against a wall it is stunned for longer.
class Max_Skill3 : public HeroSkill {
public:
    float physicalDamage = 0, strToDamageRatio = 0;
    float longStun = 1.5f;  // seconds, at a wall

protected:
    Nature Describe() const override;
    Task OnSkillSequence(Cast cast) override;

private:
    Task KnockBack(ZKUnitEntity* victim, engine::Vector3 way) const;
};

/// He aims for a second, for all to see, and shoots a bullet that leaves a curse.
class Max_Skill4 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }

    float physicalDamage = 0, strToDamageRatio = 0;
    float buffTime = 3;                         // whole seconds of the curse
    float curseDamage = 30, curseRatio = 0.3f;  // each second; the share is of the victim's own physical damage

protected:
    Nature Describe() const override;
    Task OnSkillSequence(Cast cast) override;

private:
    void Hit(ZKUnitEntity* victim) const;
};

/// A curse that hurts on every whole second.
class BuffMaxDevilBullet : public TickingBuff {
public:
    BuffMaxDevilBullet() : TickingBuff(ZKBuffDefine::MaxDevilBullet) {}

    void OnBuffAffectStart() override { damageCount = 0; }
    void OnBuffAffectProcess() override;

    float apDamage = 0;
    float adRatio = 0;  // share of the carrier's own physical damage
    int damageCount = 0;
};
