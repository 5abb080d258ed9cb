#pragma once

#include "combat/ZKBuffBase.h"
#include "skills/heroes/HeroSkill.h"

// Xingtian lost his head, and fights on.

/// His axe comes down on a spot within reach, and stuns whom it hits.
class Xingtian_Skill1 : public HeroSkill {
public:
    void OnChangeLevel(int level) override;

    float physicalDamage = 100, adRatio = 0.5f;
    float stunTime = 0.5f;  // seconds

protected:
    Nature Describe() const override {
        return {Aim::Area, 0.6f, {"Hero_Xingtian_Skill1_Trail", "Hero_Xingtian_Skill1_Explosion"}};
    }
    Task OnSkillSequence(Cast cast) override;

private:
    static constexpr float Radius = 2;
};

/// Behind his shield he takes less damage, and its din slows the enemies around him.
class Xingtian_Skill2 : public HeroSkill {
public:
    float reduceSpeedRatio = 40, reduceDamageRatio = 25;  // percent
    float duration = 4;                                   // seconds

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Xingtian_Skill2"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// He jumps to a place, not over walls, and throws up the enemies there. Nothing can hurt him in the air.
class Xingtian_Skill3 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetInTheOpen(); }
    void OnChangeLevel(int level) override;

    float physicalDamage = 0, hpRatio = 0;

protected:
    Nature Describe() const override { return {Aim::Area, 1, {"Hero_Xingtian_Skill3"}}; }
    Task OnSkillSequence(Cast cast) override;

private:
    Task JumpToPos(engine::Vector3 destination);
    void Land() const;

    static constexpr float Radius = 4.5f;
};

/// He whirls through his enemies, and can do nothing else meanwhile.
class Xingtian_Skill4 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }

    float physicalDamage = 0, hpRatio = 0;
    float addSpeedRatio = 0;  // percent
    float wheelTime = 0;      // seconds

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Xingtian_Skill4"}}; }
    Task OnSkillSequence(Cast cast) override;

private:
    void CalculateDamage() const;
};

/// Turns its carrier's defence into regeneration: written into his passive's stats, where it stays.
class BuffXingtianTenaciousLife : public ZKBuffBase {
public:
    BuffXingtianTenaciousLife() : ZKBuffBase(ZKBuffDefine::Xingtian_TenaciousLife) {}

    void OnBuffAffectStart() override;

    float adRatio = 0;
};
