#pragma once

#include <array>

#include "combat/buffs/TickingBuff.h"
#include "skills/heroes/HeroSkill.h"

// Robin poisons from afar, and strikes harder whom she has poisoned.

/// An arrow that follows one unit and poisons it.
class Robin_Skill1 : public HeroSkill {
public:
    float constant_PhysicalDamage = 0, strToDamageRatio = 0;
    float buffDuration = 1;                      // seconds of poison
    float poisonDamage = 0, poisonAP_Ratio = 0;  // about once a second

protected:
    Nature Describe() const override;
    Task OnSkillSequence(Cast cast) override;
};

/// A trap for the first champion or monster that steps in; minions walk over it, except where nothing else comes. While
/// she has learned it she also shoots faster.
class Robin_Skill2 : public HeroSkill {
public:
    void OnChangeLevel(int level) override;
    bool MakesSenseNow() const override { return target && IsCatchable(target); }

    float effectRadius = 0;
    float magicalDamage = 0, strToDamageRatio = 0;
    float poisonDamage = 0, poisonAP_Ratio = 0;
    float passiveAttackSpeedRate = 0;  // percent
    float trapStunTime = 1;
    float getGold = 0;     // in the data, but without effect
    float poisonTime = 4;  // seconds

protected:
    Nature Describe() const override;
    Task OnSkillSequence(Cast cast) override;

private:
    static constexpr float TrapLifeTime = 240;  // seconds

    struct RobinTrap {
        bool isLaid = false;
        float time = 0;  // seconds since it was armed; it shuts when they are over
    };

    static bool IsCatchable(const ZKUnitEntity* unit);
    RobinTrap* TakeTrap();
    bool Catch(engine::Vector3 position) const;  // whether anybody stepped in
    void Shut(ZKUnitEntity* victim) const;

    std::array<RobinTrap, 3> traps;  // two can stand; the third is free while the oldest shuts
    int rapidBuffID = -1;
};

/// Five arrows side by side that pass through everybody and slow them. Who stands close is struck by several.
class Robin_Skill3 : public LineShotSkill {
public:
    Robin_Skill3() { arrowDistVal = Reach; }

    void UnitCollectorHasChanged(ZKMissileEntityCollector& collector) override;

    float physicalDamage = 0, strToDamageRatio = 0;
    float slowRate = 0, slowDuration = 0;  // percent, seconds

protected:
    Nature Describe() const override;
    Task OnSkillSequence(Cast cast) override;

private:
    static constexpr float Reach = 10;

    void DamageProcess(ZKUnitEntity* victim) const;
};

/// A heavy arrow that follows one unit, and takes a share of its life if Robin has poisoned it.
class Robin_Skill4 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }

    float physicalDamage = 0, strToDamageRatio = 0;
    float bonusDamage = 0;  // share of the greatest life

protected:
    Nature Describe() const override;
    Task OnSkillSequence(Cast cast) override;
};

/// One of two poisons, which a unit may carry together.
class BuffRobinPoison : public TickingBuff {
public:
    enum class BuffType { Poison1, Poison2 };

    explicit BuffRobinPoison(BuffType type)
        : TickingBuff(type == BuffType::Poison1 ? ZKBuffDefine::Robin_Poison : ZKBuffDefine::Robin_Poison2) {}

protected:
    View Effect() const override { return {.effect = "Hero_Robin_Skill1_Poison", .socket = Socket::Center}; }
};
