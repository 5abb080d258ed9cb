#pragma once

#include "combat/buffs/ModifierBuff.h"
#include "skills/heroes/HeroSkill.h"

// The monkey king never fights alone for long.

/// His staff whirls ahead for a second, and throws up everybody it catches.
class SunWuKong_Skill1 : public HeroSkill {
public:
    float physicalDamage = 0;
    float apToDamageRatio = 0;  // of his physical damage
    float stunTime = 1;         // seconds

protected:
    Nature Describe() const override { return {Aim::Fan, 1.36f, {"Hero_Sunwukong_Skill1"}}; }
    Task OnSkillSequence(Cast cast) override;

private:
    void Sweep(std::vector<ZKUnitEntity*>& caught);
    Task Throw(ZKUnitEntity* victim);

    bool isHitFlying = false;  // while somebody is in the air, others are only hurt
};

/// He rides a cloud until he strikes.
class SunWuKong_Skill2 : public HeroSkill {
public:
    bool IsOnlyForPlayers() const override { return true; }  // who is on the way to a fight needs it, not who fights

    float addSpeedRatio = 0;  // percent
    float buffDuration = 0;   // seconds

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Sunwukong_Skill2"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// A blow that leaves one enemy with weaker defences.
class SunWuKong_Skill3 : public HeroSkill {
public:
    float adRatio = 1, addDamage = 0;
    float hpRatio = 0;             // of his own life
    float reduceDefenseRatio = 0;  // percent
    float reduceDefenseTime = 0;   // seconds

protected:
    Nature Describe() const override {
        return {.aim = Aim::Unit, .processTime = 0.7f, .effects = {"Hero_Sunwukong_Skill3"}, .keepsRange = false};
    }
    Task OnSkillSequence(Cast cast) override;
};

/// Doubles of himself fight beside him for ten seconds. The life that they have left heals him.
class SunWuKong_Skill4 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }

    float cloneNum = 0;   // 3 at most
    float lifetime = 10;  // seconds

protected:
    Nature Describe() const override { return {Aim::Self, 0.2f, {"Hero_Sunwukong_Special"}}; }
    Task OnSkillSequence(Cast cast) override;

private:
    std::vector<ZKUnitEntity*> CallDoubles() const;
};

/// The mighty cloud: its rider is quick and passes through others, until he strikes.
class ZKBuffSunWuKongSkill2 : public ModifierBuff {
public:
    explicit ZKBuffSunWuKongSkill2(float addSpeed)
        : ModifierBuff(ZKBuffDefine::SunWuKong_MightyCloud), addSpeed(addSpeed) {}

    bool EndsWithAttack() const override { return true; }
    WalkLook LookOfWalk() const override { return {.goesOn = true}; }
    void OnBuffVisualEnd() override;

    float addSpeed;  // percent

protected:
    std::vector<Modifier> Modifiers() const override {
        return {{Type::ChangeMoveSpeed, ValueType::AddPercent, addSpeed}, {Type::AvoidColliding}};
    }
    View Effect() const override { return {.effect = "Hero_Sunwukong_Skill2", .turns = true}; }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : ZKBuffSunWuKongSkill2\n{1} > {2}\nAddSpeed : {3}",
                "\nOnBuffAffectEnd : ZKBuffSunWuKongSkill2 : {2}", addSpeed};
    }
};
