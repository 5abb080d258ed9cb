#pragma once

#include "combat/buffs/ModifierBuff.h"
#include "skills/heroes/HeroSkill.h"

// Hades takes their courage, their life, and calls the dead.

/// A bolt that flies on through those it hits, one at a time, and slows them.
class Hades_Skill1 : public LineShotSkill {
public:
    void UnitCollectorHasChanged(ZKMissileEntityCollector& collector) override;

    float magicDamage = 120, apRatio = 0.5f;
    float reduceMoveSpeedRatio = 35, slowDuration = 2;  // percent, seconds

protected:
    Nature Describe() const override { return {Aim::Rectangle, 1, {"Hero_Hades_Skill1"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// An enemy runs about in fear.
class Hades_Skill2 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }

    float buffTime = 2;  // seconds
    float slow = 40;     // percent

protected:
    Nature Describe() const override {
        return {.aim = Aim::Unit, .effects = {"Hero_Hades_Skill2"}, .keepsRange = false};
    }
    Task OnSkillSequence(Cast cast) override;
};

/// He draws the life out of an enemy, second by second, while it stays near.
class Hades_Skill3 : public HeroSkill {
public:
    float magicDamage = 70, apRate = 0.5f;  // each second
    float damageRatio = 45;                 // percent of it that heal him

protected:
    Nature Describe() const override {
        return {.aim = Aim::Unit,
                .processTime = 4,
                .effects = {"Hero_Hades_Skill3_Line", "Hero_Hades_Skill3_Absorb", "Hero_Hades_Skill3_Absorbed",
                            "Hero_Jiknyeo_Skill1_HP"},
                .keepsRange = false};
    }
    Task OnSkillSequence(Cast cast) override;

private:
    bool Holds(const ZKUnitEntity* victim) const;
    void Drink(ZKUnitEntity* victim) const;
};

/// The ground breaks open and throws everybody up. A servant climbs out and fights for him.
class Hades_Skill4 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }

    float magicDamage = 160, apRatio = 0.3f;
    float existTime = 12;  // seconds

protected:
    Nature Describe() const override { return {Aim::Area, 1, {"Hero_Hades_Skill4", "Hero_Sunwukong_Special"}}; }
    Task OnSkillSequence(Cast cast) override;

private:
    ZKUnitEntity* Summon(engine::Vector3 place) const;
    void Slam(engine::Vector3 place) const;
};

/// Makes a unit run about in fear.
class BuffHadesFear : public ModifierBuff {
public:
    BuffHadesFear() : ModifierBuff(ZKBuffDefine::Hades_Fear) {}

    void OnBuffAffectStart() override;
    void OnBuffAffectProcess() override;
    void OnBuffAffectEnd() override;

    float randTime = 0;  // when it picks its next goal

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::Silence}}; }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : BuffHadesFear\nBuffID : {0}\n{1} > {2}",
                "\nOnBuffAffectEnd : BuffHadesFear\nBuffID : {0}\n{1} > {2}"};
    }
};

/// Lowers the magical defence of the enemies around its carrier.
class BuffHadesDarkKingDescending : public ModifierBuff {
public:
    struct TargetUnit {
        bool isUsed = false;
        ZKUnitEntity* unit = nullptr;
        int buffId = -1;
        HeldEffect effect;
    };

    BuffHadesDarkKingDescending() : ModifierBuff(ZKBuffDefine::Hades_DarkKingDescending) {}

    void OnBuffAffectStart() override;
    void OnBuffAffectProcess() override;
    void OnBuffAffectEnd() override { ClearAllBuff(); }

    void ApplyAffect();  // to whoever is near now
    void ClearAllBuff();

    float radius = 0;                        // squared
    float buffValue = 0;                     // of magical defence
    float processTime = 0;                   // seconds since it looked last
    std::vector<TargetUnit> targetUnitList;  // used again from the front
};
