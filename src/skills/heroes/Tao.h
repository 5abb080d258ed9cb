#pragma once

#include "combat/buffs/ModifierBuff.h"
#include "skills/heroes/HeroSkill.h"

// Tao plays with fireworks, and eats in between.

/// Fireworks over a place: three bursts, a second apart, that slow and blind.
class Tao_Skill1 : public HeroSkill {
public:
    void OnChangeLevel(int level) override;

    float magicalDamage = 0, apRatio = 0, adRatio = 0;  // of each burst
    float slowRate = 0, slowDuration = 1;               // percent, seconds
    float effectRadius = 1.75f;

protected:
    Nature Describe() const override;
    Task OnSkillSequence(Cast cast) override;

private:
    void Burst(engine::Vector3 center) const;
};

/// Faster attacks for a while; the other skills are ready sooner.
class Tao_Skill2 : public HeroSkill {
public:
    float buffDuration = 0, reduceCoolTime = 0;  // seconds
    float attackSpeedRate = 0;                   // percent

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Tao_Skill2"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// A snack heals and speeds Tao up. Once it is learned, bushes heal too.
class Tao_Skill3 : public HeroSkill {
public:
    bool MakesSenseNow() const override;
    void OnChangeLevel(int level) override;
    void OnUnitAlive() override;

    float healPoint = 0;
    float moveSpeedRate = 0, hpRegenRate = 0;  // percent
    float hpRatio = 0;                         // share of the greatest life
    float duration = 3;                        // seconds

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Tao_Skill3"}}; }
    Task OnSkillSequence(Cast cast) override;

private:
    void EatInBushes() const;
};

/// A rocket that bursts on the first enemy, or at the end of its way.
class Tao_Skill4 : public LineShotSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }
    void UnitCollectorHasChanged(ZKMissileEntityCollector& collector) override;

    float magicalDamage = 0, apRatio = 0, adRatio = 0;
    float blastShare = 0.5f;  // of the damage, for all around

protected:
    Nature Describe() const override;
    Task OnSkillSequence(Cast cast) override;

private:
    float GetHitDamage() const;
    void Explode(ZKMissileObject* rocket, engine::Vector3 center) const;  // and gives it back
};

/// Heals its carrier while it hides in a bush.
class BuffTaoCuteMuncher : public ModifierBuff {
public:
    BuffTaoCuteMuncher() : ModifierBuff(ZKBuffDefine::Tao_CuteMuncher) {}

    void OnBuffAffectStart() override;
    void OnBuffAffectProcess() override;
    void OnBuffAffectEnd() override { SwitchOff(); }

    float hpRegenRate = 0;  // percent; counts from the next bush on
    float hpRatio = 0;      // of the maximum life
    int buffID1 = -1, buffID2 = -1;
    bool buffOn = false;

private:
    void SwitchOff();
};
