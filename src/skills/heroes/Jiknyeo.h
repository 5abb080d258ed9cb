#pragma once

#include "combat/ZKBuffBase.h"
#include "skills/heroes/HeroSkill.h"

// Jiknyeo weaves what holds her friends together.

/// Heals her side around her, and herself.
class Jiknyeo_Skill1 : public HeroSkill {
public:
    bool MakesSenseNow() const override;

    float addHealthPoint = 200;
    float manaRatio = 0.05f;  // of her greatest mana

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Jiknyeo_Skill1_Ready", "Hero_Jiknyeo_Skill1_HP"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// Makes her side around her faster. Who hides comes out of it.
class Jiknyeo_Skill2 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }

    float addSpeed = 30;    // percent
    float buffTime = 2.5f;  // seconds

protected:
    Nature Describe() const override {
        return {Aim::Self, 0, {"Hero_Jiknyeo_Skill2_Ready", "Hero_Jiknyeo_Skill2_Speed"}};
    }
    Task OnSkillSequence(Cast cast) override;
};

/// Her mana comes back faster, and every second threads cut the enemies near her. Only her death ends it early.
class Jiknyeo_Skill3 : public HeroSkill {
public:
    bool MakesSenseNow() const override;

    float mpRecoveryRate = 20;               // percent
    float buffTime = 6;                      // seconds
    float leastDamage = 15, apRatio = 0.3f;  // each second

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Jiknyeo_Skill3_Ready", "Hero_Jiknyeo_Skill3"}}; }
    Task OnSkillSequence(Cast cast) override;

private:
    void CalculateDamage() const;
};

/// Binds the enemies around her. On lanes it is for champions alone, and needs one near her.
class Jiknyeo_Skill4 : public HeroSkill {
public:
    void OnCreate() override;

    float magicDamage = 150, adRatio = 0.5f;
    float buffDuration = 2.5f;  // seconds

protected:
    Nature Describe() const override {
        return {
            Aim::Self, 1.5f, {"Hero_Jiknyeo_skill4_TrapReady", "Hero_Jiknyeo_skill4", "Hero_Jiknyeo_skill4_Restrain"}};
    }
    Task OnSkillSequence(Cast cast) override;

private:
    bool Check() const;
    void ProcessDamage(ZKUnitEntity* victim) const;
};

/// Quickens the regeneration of all heroes of a team: written into their passives' stats, where it stays.
class BuffJiknyeoHealCloth : public ZKBuffBase {
public:
    BuffJiknyeoHealCloth() : ZKBuffBase(ZKBuffDefine::JiknyeoHealCloth) {}

    void OnBuffAffectStart() override;

    float percentByLevel = 1;
};
