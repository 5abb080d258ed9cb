#pragma once

#include "combat/buffs/ModifierBuff.h"
#include "data/ZKSkillScriptDefine.h"
#include "skills/BodyLook.h"
#include "skills/heroes/HeroSkill.h"
#include "ui/HeldSound.h"

// Chiyou strengthens himself, and the fuller his life, the harder he strikes.

/// His club is charged: each of his blows calls lightning onto the enemy and those around it.
class Chiyou_Skill1 : public HeroSkill {
public:
    void OnEvent(int) override;  // a blow of the charged club has hit the target

    int constant_MagicalDamage = 0;
    float hpRatio = 0.01f;  // of his greatest life
    float buffDuration = 1;
    float slowRate = 0, slowDuration = 0;

protected:
    Nature Describe() const override {
        return {Aim::Self,
                0,
                {"Hero_Chiwoo_LightningClubCast", "Hero_Chiwoo_LightningClub", "Hero_Chiwoo_LightningHit",
                 "Hero_Chiwoo_LightningWave", "Hero_Chiwoo_LightningWave"}};
    }
    Task OnSkillSequence(Cast cast) override;

private:
    void ChiwooLightningClub(ZKUnitEntity* victim) const;
    static void LightningWave(const ZKUnitEntity* from, const std::vector<ZKUnitEntity*>& struck) {
        ShowLeaps(from, struck, "Hero_Chiwoo_LightningWave");
    }
};

/// For a moment he is quick and hard to hurt.
class Chiyou_Skill2 : public HeroSkill {
public:
    float buffDuration = 0;
    int moveSpeedUp = 0, damageDecrease = 0;  // percent

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Chiwoo_StratusCloud"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// A blow on the ground that throws up whoever stands there.
class Chiyou_Skill3 : public HeroSkill {
public:
    void OnChangeLevel(int level) override;

    float effectRadius = 0;
    float physicalDamage = 0, adRatio = 0;
    float upSpeed = 0;
    float stunTime = 1;  // seconds

protected:
    Nature Describe() const override { return {Aim::Area, 1, {"Hero_Chiwoo_RageBlow"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// The storm enters him: more life, reach, strength and luck for a time.
class Chiyou_Skill4 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }

    float buffDuration = 1;
    float healthPoint = 0, critical = 0, attackRange = 0;  // the range in percent
    float attackDamage = 30, hpRatio = 0.02f;
    int constant_MagicalDamage = 0;  // in the data, but without effect
    float slowRate = 0;              // likewise

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Chiwoo_StormPower"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// While it lasts, the club strikes with lightning.
class ZKBuffChiwooLightningClub : public ModifierBuff {
public:
    ZKBuffChiwooLightningClub() : ModifierBuff(ZKBuffDefine::Chiwoo_LightningClub) {}

    void OnDefaultAttack(ZKUnitEntity* target) override { TellSkill(ZKSkillScriptDefine::SLOT_SPECIAL_ATTACK, target); }
    DefaultAttackLook LookOfAttack() const override { return {.hitSound = "Chiyou_Skill1_Hit"}; }
    void OnBuffVisualEnd() override {
        buffEffect.Tell("EndEvent");
        ModifierBuff::OnBuffVisualEnd();
    }

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::LightningClub}}; }
    View Effect() const override {
        return {.effect = "Hero_Chiwoo_LightningClub", .socket = Socket::Weapon1, .turns = true};
    }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : Chiwoo_LightningClub\nBuffID : {0}\n{1} > {2}",
                "\nOnBuffAffectEnd : Chiwoo_LightningClub\nBuffID : {0}\n{1} > {2}"};
    }
};

/// The power of the storm: life, reach, strength and luck.
class ZKBuffChiwooStormPower : public ModifierBuff {
public:
    ZKBuffChiwooStormPower() : ModifierBuff(ZKBuffDefine::Chiwoo_StormPower) {}
    ZKBuffChiwooStormPower(float healthPoint, float critical, float attackRange, float ad)
        : ModifierBuff(ZKBuffDefine::Chiwoo_StormPower),
          healthPoint(healthPoint),
          critical(critical),
          attackRange(attackRange),
          attackDamage(ad) {}
    ~ZKBuffChiwooStormPower() override;

    void OnBuffVisualStart() override;
    void OnBuffVisualEnd() override;

    BodyLook glow;
    HeldSound buffSound;
    float healthPoint = 0, critical = 0, attackRange = 0, attackDamage = 0;

protected:
    std::vector<Modifier> Modifiers() const override {
        return {{Type::ChangeHealthPoint, ValueType::AddConstant, healthPoint},
                {Type::ChangeCritical, ValueType::AddConstant, critical},
                {Type::ChangeAttackRange, ValueType::AddPercent, attackRange},
                {Type::ChangePhysicalDamage, ValueType::AddConstant, attackDamage}};
    }
    View Effect() const override { return {.effect = "Hero_Chiwoo_StormPower"}; }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : Chiwoo_StormPower\nBuffID : {0}\n{1} > {2}",
                "\nOnBuffAffectEnd : Chiwoo_StormPower\nBuffID : {0}\n{1} > {2}"};
    }
};
