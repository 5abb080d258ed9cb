#pragma once

#include "engine/base/Ref.h"
#include "skills/heroes/HeroSkill.h"

class BodyLook;
class SnapShot;

// The Ronin is beside his enemy before one has seen him come, and gone in smoke.

/// One fast cut.
class Ronin_Skill1 : public HeroSkill {
public:
    float physicalDamage = 100, adRatio = 0.5f;

protected:
    Nature Describe() const override { return {Aim::Unit, 1, {"Hero_Ronin_Skill1", "Hero_Ronin_Special_Hit"}, false}; }
    Task OnSkillSequence(Cast cast) override;
};

/// A dash at an enemy that cuts everybody on the way.
class Ronin_Skill2 : public HeroSkill {
public:
    void OnChangeLevel(int level) override;
    bool MakesSenseNow() const override { return IsTargetInTheOpen(); }

    float physicalDamage = 0, adRatio = 1;

protected:
    Nature Describe() const override { return {Aim::Unit, 1, {"Hero_Ronin_Skill2"}, false}; }
    Task OnSkillSequence(Cast cast) override;

private:
    Task SpeedMoveToTarget(float speed, ZKUnitEntity* victim, engine::Vector3 way);
    void CutAround(float damage) const;
    void LeaveImages(bool on) const;

    engine::Ref<SnapShot> _snapshot;
};

/// Smoke that hides him while he stands in it, and slows the enemies there.
class Ronin_Skill3 : public HeroSkill {
public:
    Ronin_Skill3() { areaRad = radius; }

    float physicalDamage = 0, mrRatio = 0.5f;
    float reduceMoveSpeedRatio = 0;  // percent
    float duration = 3;              // seconds

protected:
    Nature Describe() const override { return {Aim::Area, 1, {"Hero_Ronin_Skill3"}, false}; }
    Task OnSkillSequence(Cast cast) override;

private:
    static constexpr float radius = 3;
    void Burst(engine::Vector3 center) const;
    void Spread(engine::Vector3 center) const;
    void Hide(BodyLook& look) const;
    void UnHide(BodyLook& look) const;
};

/// Four waves of throwing stars ahead. The first one stuns.
class Ronin_Skill4 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }

    float physicalDamage = 0, adRatio = 0.8f;  // of all four waves together
    float stunTime = 1.5f;                     // seconds

protected:
    Nature Describe() const override {
        return {Aim::Fan,
                1.5f,
                {"Hero_Ronin_Special_Shuriken", "Hero_Ronin_Special_Shuriken", "Hero_Ronin_Special_Shuriken",
                 "Hero_Ronin_Special_Shuriken", "Hero_Ronin_Special_Hit"}};
    }
    Task OnSkillSequence(Cast cast) override;

private:
    void ProcessDamage(int wave) const;
};
