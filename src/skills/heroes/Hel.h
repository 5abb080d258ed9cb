#pragma once

#include "combat/buffs/ModifierBuff.h"
#include "data/ZKSkillScriptDefine.h"
#include "skills/heroes/HeroSkill.h"
#include "ui/HeldEffect.h"

// Hel marks her victims, strikes the marked from afar, and waits under the floor.

/// A blast on a place that marks whom it hits.
class Hel_Skill1 : public HeroSkill {
public:
    Hel_Skill1() { areaRad = effectRadius; }

    float magicalDamage = 0, apRate = 0;
    float markTime = 4;  // seconds

protected:
    Nature Describe() const override { return {Aim::Area, 0.4f, {"Hero_Hel_Skill1"}, false}; }
    Task OnSkillSequence(Cast cast) override;

private:
    static constexpr float effectRadius = 2;
};

/// Strikes every marked enemy near her and uses up the marks.
class Hel_Skill2 : public HeroSkill {
public:
    bool CustomConditionCheck() override { return MakesSenseNow(); }
    bool MakesSenseNow() const override { return !Marked().empty(); }

    float physicalDamage = 0, adRate = 0;
    float slowPercent = 0, slowDuration = 1.5f;  // percent, seconds

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Hel_Skill2_Line", "Hero_Hel_Skill_Hit"}}; }
    Task OnSkillSequence(Cast cast) override;

private:
    std::vector<ZKUnitEntity*> Marked() const;
    Task EffectPorcess(ZKUnitEntity* victim);
    void Hit(ZKUnitEntity* victim) const;
};

/// She sinks into the floor: faster, healing, and without any attack until she comes up again.
class Hel_Skill3 : public ToggleSkill {
public:
    void UpdateStep(float fixedTime) override;
    void OnUnitDeath() override;
    bool IsOnlyForPlayers() const override { return true; }

    float hpRegenMultiply = 0;                     // 1.5: half as much again
    float moveSpeedRate = 0, attackSpeedRate = 0;  // percent; this one once she is back
    float rageTime = 3;                            // seconds

protected:
    Nature Describe() const override { return {Aim::Self, 0.4f, {"Hero_Hel_Skill3_Smoke", "Hero_Hel_Skill3_Floor"}}; }
    Task SwitchOn(Cast cast) override;
    Task SwitchOff(Cast cast) override;

private:
    void Sink();
    void Rise();
    void ShowModel(bool isShown) const;

    HeldEffect groundEffect;
    int buffHPRegen = -1, buffMoveSpeed = -1, buffSilence = -1;
};

/// For a while her attacks leap on to further enemies.
class Hel_Skill4 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }
    void OnEvent(int EventID) override;  // an attack has reached `target`

    float magicalDamage = 0, adRate = 0, apRate = 0;
    float buffDuration = 0;  // seconds

protected:
    Nature Describe() const override {
        return {Aim::Self,
                0,
                {"Hero_Hel_Special_Aura_Lv1", "Hero_Hel_Special_Aura_Lv2", "Hero_Hel_Special_Line",
                 "Hero_Hel_Special_Line", "Hero_Hel_Special_Line", "Hero_Hel_Skill_Hit"}};
    }
    Task OnSkillSequence(Cast cast) override;

private:
    void DamageProcess(ZKUnitEntity* victim) const;
    static void DarkWave(const ZKUnitEntity* from, const std::vector<ZKUnitEntity*>& targetList) {
        ShowLeaps(from, targetList, "Hero_Hel_Special_Line");
    }
};

/// A mark: the next default attack of a hero hurts its carrier more and uses it up.
class BuffHelSign : public ModifierBuff {
public:
    BuffHelSign() : ModifierBuff(ZKBuffDefine::Hel_Sign) {}

    float OnHit(const ZKUnitEntity* shooter, uint32_t result, float damage) override;

    float extraDamage = 0, adRatio = 0;  // the striker's level comes on top

protected:
    View Effect() const override { return {.effect = "Hero_Hel_Passive", .socket = Socket::Top}; }
};

/// While it lasts, default attacks call their owner's final skill.
class BuffHelDarkFlow : public ModifierBuff {
public:
    BuffHelDarkFlow() : ModifierBuff(ZKBuffDefine::Hel_DarkFlow) {}

    void OnDefaultAttack(ZKUnitEntity* target) override { TellSkill(ZKSkillScriptDefine::SLOT_GUNG, target); }

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::LightningClub}}; }
};
