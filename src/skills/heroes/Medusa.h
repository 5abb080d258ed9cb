#pragma once

#include "combat/buffs/TickingBuff.h"
#include "skills/heroes/HeroSkill.h"
#include "ui/HeldEffect.h"

class ZKBuffMoveSpeed;

// Medusa's venom burns deeper with every dose, and her look turns to stone.

/// A snake that follows one unit. Who has her venom in him loses magical defence.
class Medusa_Skill1 : public HeroSkill {
public:
    float magicDamage = 0, apRatio = 1;
    float magicRatio = 0;  // percent of his magical defence
    float weakTime = 4;    // seconds

protected:
    Nature Describe() const override {
        return {
            Aim::Unit, 1, {"Hero_Meidusa_Skill1_Attack", "Hero_Meidusa_Skill1_Hit", "Hero_meidusa_Skill1_TrapReady"}};
    }
    Task OnSkillSequence(Cast cast) override;
};

/// A breath of venom: half a second later it slows whom it met, and adds two doses.
class Medusa_Skill2 : public HeroSkill {
public:
    float magicDamage = 20;  // percent of walking speed
    float slowDuration = 2;  // seconds

protected:
    Nature Describe() const override { return {Aim::Fan, 1, {"Hero_Meidusa_Skill2"}}; }
    Task OnSkillSequence(Cast cast) override;

private:
    Task PoisonTarget(ZKUnitEntity* victim) const;
};

/// She is quick as long as nobody hits her. Used, it speeds up her attacks.
class Medusa_Skill3 : public HeroSkill {
public:
    void OnChangeLevel(int level) override;
    void UpdateStep(float fixedTime) override;

    float moveSpeed = 0, attackSpeed = 0;  // percent
    float attackUpTime = 3;                // seconds

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Medusa_San_Skill3"}}; }
    Task OnSkillSequence(Cast cast) override;

private:
    void StartHaste();
    void EndHaste();

    std::shared_ptr<ZKBuffMoveSpeed> haste;  // also when another buff has taken its place: until she is hit
    HeldEffect aura;
    bool isLearned = false;
    float sinceHit = 0;  // seconds of her life
};

/// Her look: whoever stands before her turns to stone for a while.
class Medusa_Skill4 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }

    float magicDamage = 20, apRate = 0.5f;
    float petrified = 2;  // seconds; it looks so a little shorter

protected:
    Nature Describe() const override {
        return {Aim::Fan, 1, {"Hero_Meidusa_Skill4_Attack", "Hero_Meidusa_Skill4_Attack2", "Hero_Meidusa_Skill4_Hit"}};
    }
    Task OnSkillSequence(Cast cast) override;

private:
    Task DamageProcess(ZKUnitEntity* victim) const;
};

/// A poisonous burn that grows with every hit.
class BuffMedusaIgenition : public TickingBuff {
public:
    explicit BuffMedusaIgenition(int count) : TickingBuff(ZKBuffDefine::MedusaIgnition), overlapCount(count) {}

    void OnBuffAffectStart() override;
    void OnBuffAffectProcess() override;
    void OnBuffAffectEnd() override { isDinson = false; }

    int OverlapCount() const { return overlapCount; }
    void SetOverlapCount(int count) { overlapCount = count; }

    float baseDamage = 2;   // of each layer, and the caster's level
    float apRatio = 0;      // share of the caster's magical damage
    bool isDinson = false;  // has burned
    std::string buff = "Hero_Meidusa_Hit_2";
    int overlapCount;

protected:
    View Effect() const override;
};
