#pragma once

#include "combat/buffs/ModifierBuff.h"
#include "skills/heroes/HeroSkill.h"
#include "ui/HeldEffect.h"
#include "ui/HeldSound.h"

class Isis_Skill4;

// Isis strikes with starlight and shields with it. Her Aurora strengthens whichever of her other skills comes next.

/// A bolt that slows the first on its way, or stuns him under the Aurora, and springs on to others near him.
class Isis_Skill1 : public LineShotSkill {
public:
    void OnChangeLevel(int level) override;
    void UnitCollectorHasChanged(ZKMissileEntityCollector& collector) override;

    float constant_MagicalDamage = 0, AP_Ratio = 0;
    float slowBuffDuration = 0;
    int slowBuffRate = 0;      // percent
    float overshoot = 3;       // units that the bolt flies beyond its range
    float springShare = 0.5f;  // of the damage, for those that it springs on to

protected:
    Nature Describe() const override {
        return {Aim::Arrow, 0, {"Hero_Isis_Skill1", "Hero_Isis_Skill1Aurora", "Hero_Isis_Skill1Hit"}};
    }
    Task OnSkillSequence(Cast cast) override;

private:
    void Shine(ZKMissileObject* bolt) const;
    void ReflectedStarlightProcess(const ZKUnitEntity* from, ZKUnitEntity* victim);
    void DamageProcess(ZKUnitEntity* victim, float share) const;

    const Isis_Skill4* aurora = nullptr;  // of the latest bolt; null without
};

/// Light ties up to two allies to her. Meanwhile it shields them and heals them every second.
class Isis_Skill2 : public HeroSkill {
public:
    bool MakesSenseNow() const override;
    void LateFrame() override;

    int healPoint = 0;  // of all heals together
    float physicalDefence = 0, magicalDefence = 0;
    float mpRatio = 0.1f;  // share of her greatest mana that each heal gives besides
    float reach = 10;      // units

protected:
    Nature Describe() const override {
        return {Aim::Self,
                0,
                {"Hero_Isis_Skill2", "Hero_Isis_Skill2", "Hero_Isis_Skill2Aurora", "Hero_Isis_Skill2Aurora",
                 "Hero_Isis_Skill2_Shield"}};
    }
    Task OnSkillSequence(Cast cast) override;

private:
    struct Link {
        ZKUnitEntity* ally;
        HeldEffect light;
    };
    std::vector<ZKUnitEntity*> Friends() const;  // those whom she would tie now
    void Tie(ZKUnitEntity* ally, const Isis_Skill4* aurora);
    void Heal(const Isis_Skill4* aurora) const;
    void Untie(bool all);  // or those that are dead or too far away

    std::vector<Link> links;
    HeldSound sound;
    int casts = 0;  // an earlier one ends when the next begins
};

/// Stars fall three times onto a place; who is hit cannot attack for a moment.
class Isis_Skill3 : public HeroSkill {
public:
    void InfoCollectingStage() override;
    void OnChangeLevel(int level) override;

    int magicalDamage = 0;  // of all three waves together
    float apRatio = 0.3f;
    float silenceTime = 1.5f;  // seconds

protected:
    Nature Describe() const override { return {Aim::Area, 0, {"Hero_Isis_Skill3", "Hero_Isis_Skill3Aurora"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// The Aurora: better defences, and a stronger next skill.
class Isis_Skill4 : public HeroSkill {
public:
    /// The Aurora for a skill that begins, which uses it up. Null when there is none.
    static const Isis_Skill4* Spend(const ZKComponent_Skill& skills);
    static bool EnableAurora(const ZKComponent_Skill& skills);
    bool MakesSenseNow() const override;  // only with another skill ready for it

    float defenceIncreaseRate = 0;  // percent, as all that follow
    int magicalDamageRate_starlightflow = 0, magicalDamageRate_shootingstar = 0;
    int healingPointRate = 0;
    int shieldRate = 0;      // of the shields without it
    float stunDuration = 0;  // in the data, but without effect
    float buffDuration = 7;  // seconds

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Isis_Skill4"}}; }
    Task OnSkillSequence(Cast cast) override;

private:
    void RemoveSkillEffect();

    bool enabledAurora = false;
    int buffID1 = -1, buffID2 = -1;
    HeldEffect buffEffect;
    int casts = 0;
};

/// Starlight that strengthens both defences.
class BuffIsisStarlightShield : public ModifierBuff {
public:
    BuffIsisStarlightShield() : ModifierBuff(ZKBuffDefine::Isis_StarlightShield) {}

    float physicalDefence = 0, magicalDefence = 0;

protected:
    std::vector<Modifier> Modifiers() const override {
        return {{Type::ChangePhysicalDefence, ValueType::AddConstant, physicalDefence},
                {Type::ChangeMagicalDefence, ValueType::AddConstant, magicalDefence}};
    }
    View Effect() const override { return {.effect = "Hero_Isis_Skill2_Shield", .socket = Socket::Center}; }
};
