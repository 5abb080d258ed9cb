#pragma once

#include "combat/buffs/ModifierBuff.h"
#include "skills/heroes/HeroSkill.h"

// MiHo plays with her prey.

/// Her claws reach everybody around her.
class MiHo_Skill1 : public HeroSkill {
public:
    float physicalDamage = 0, adToDamageRatio = 0;

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Miho_Skill1"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// The enemies around her forget everything else and run after her, slowly.
class MiHo_Skill2 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }

    float buffDuration = 0;         // seconds
    float defenceIncreaseRate = 0;  // percent; below 0 they are easier to hurt
    float sqrtDistance = 0;         // how far it reaches, squared
    float slow = 40;                // percent

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Miho_Skill2", "Hero_Miho_Skill2_Hit"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// Fires circle her and make her faster, until she sends them after an enemy. They are back when she could do it again.
class MiHo_Skill3 : public HeroSkill {
public:
    void OnChangeLevel(int level) override;
    void OnUnitAlive() override;
    void OnFinishCoolTime() override;

    float magicalDamage = 0, apRatio = 0.5f;  // of each fire
    float speedAdd = 0;                       // percent
    int fireCount = 0;
    float buffLastTime = 0;  // in the data, but without effect

protected:
    Nature Describe() const override;
    Task OnSkillSequence(Cast cast) override;

private:
    void LightFires() const;
    void SendFire(ZKUnitEntity* victim);
    void CloseToTarget(ZKRangeChecker& checker) const;
};

/// She darts to an enemy from side to side, strikes, drinks his life and is back where she was.
class MiHo_Skill4 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt() && IsTargetInTheOpen(); }

    int physicalDamage = 0;
    int extralDamage = 120;  // each second afterwards
    float adToDamageRatio = 0;
    float healPoint = 0.15f;            // share of her life
    float stunTime = 1, woundTime = 4;  // seconds

protected:
    Nature Describe() const override;
    Task OnSkillSequence(Cast cast) override;

private:
    struct Path {
        engine::Vector3 left, right, behind;  // to one side of the straight way, to the other, and past the victim
    };
    Path PathTo(const ZKUnitEntity* victim) const;
    void Dart(const Path& path, const ZKUnitEntity* victim, float elapsed) const;
    void MoveTo(engine::Vector3 point, float share) const;
    void Drink() const;
    void Burn(ZKUnitEntity* victim) const;
};

/// Fires that circle their carrier and make it quick.
class BuffMiHoFireAround : public ModifierBuff {
public:
    explicit BuffMiHoFireAround(float moveSpeed)
        : ModifierBuff(ZKBuffDefine::Miho_FireAround), moveSpeedValue(moveSpeed) {}

    float moveSpeedValue;  // percent

protected:
    std::vector<Modifier> Modifiers() const override {
        return {{Type::ChangeMoveSpeed, ValueType::AddPercent, moveSpeedValue}};
    }
    View Effect() const override { return {.effect = "Hero_Miho_Skill3_Fire"}; }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : BuffMiHoFireAround\n{1} > {2}\nAddSpeed : {3}",
                "\nOnBuffAffectEnd : BuffMiHoFireAround : {2}", moveSpeedValue};
    }
};

/// A pearl that the next melee attack throws: it hurts and stuns.
class BuffMiHoPearl : public ModifierBuff {
public:
    BuffMiHoPearl() : ModifierBuff(ZKBuffDefine::MiHoPearl) {}

    void OnBuffAffectStart() override;
    void OnDefaultAttack(ZKUnitEntity* target) override;
    float BuffDamage() const { return damage; }

    float baseDamage = 10, apRatio = 0;  // and her level
    float stunTime = 1;                  // seconds
    float damage = 0;                    // fixed at the start
    std::string buffEffectName = "Hero_Miho_Passive";

protected:
    View Effect() const override { return {.effect = buffEffectName, .socket = Socket::Top}; }
};
