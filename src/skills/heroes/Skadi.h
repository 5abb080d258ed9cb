#pragma once

#include "skills/heroes/HeroSkill.h"

// Skadi slows with her cold, bars the way with ice and freezes who stays too long.

/// A breath of frost ahead that slows.
class Skadi_Skill1 : public HeroSkill {
public:
    float magicalDamage = 0, apRate = 0.5f;
    float slowPercent = 0;
    float slowDuration = 1;  // seconds

protected:
    Nature Describe() const override { return {Aim::Arrow, 0.3f, {"Hero_Skadi_Skill1", "Hero_Skadi_Skill1_Slow"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// An iceberg that stands in everybody's way and slows the enemies around it.
class Skadi_Skill2 : public HeroSkill {
public:
    Skadi_Skill2() { areaRad = 1.25f; }

    float icebergTime = 0;  // seconds
    float slowPercent = 0;

protected:
    Nature Describe() const override {
        return {Aim::Area,
                0.33f,
                {"Hero_Skadi_Skill2_Lv1", "Hero_Skadi_Skill2_Lv2", "Hero_Skadi_Skill2_Lv3", "Hero_Skadi_Skill2_Lv4",
                 "Hero_Skadi_Skill1_Slow"},
                false};
    }
    Task OnSkillSequence(Cast cast) override;

private:
    Task OnIceBerg(engine::Vector3 point);
    void PushOut(engine::Vector3 center) const;
    void SlowAroundEnemy(engine::Vector3 center) const;
};

/// A spear that freezes the first enemy in its way; its splinters hit those beside him.
class Skadi_Skill3 : public LineShotSkill {
public:
    void UnitCollectorHasChanged(ZKMissileEntityCollector& collector) override;
    float GetHitDamage() const;

    float magicalDamage = 0, apRate = 0.5f;
    float splashDamagePercent = 0;
    float freezeTime = 1;  // seconds

protected:
    Nature Describe() const override {
        return {Aim::Arrow, 0.2f, {"Hero_Skadi_Skill3_Hit", "Hero_Skadi_Skill3_Spear"}};
    }
    Task OnSkillSequence(Cast cast) override;

private:
    void ExplosionEffect(const ZKUnitEntity* struck) const;
};

/// A blizzard over a place. Who is in it at its end is frozen.
class Skadi_Skill4 : public HeroSkill {
public:
    Skadi_Skill4() { areaRad = radius; }
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }

    float magicalDamage = 0, apRate = 0;
    float slowPercent = 0;
    float freezeTime = 1;  // seconds

protected:
    Nature Describe() const override {
        return {Aim::Area, 0.5f, {"Hero_Skadi_Special", "Hero_Skadi_Special_Ice"}, false};
    }
    Task OnSkillSequence(Cast cast) override;

private:
    static constexpr float radius = 4;
    void Pulse(engine::Vector3 center) const;
    void FreezeEnemy(engine::Vector3 center) const;
};
