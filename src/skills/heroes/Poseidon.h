#pragma once

#include <array>

#include "combat/buffs/ModifierBuff.h"
#include "skills/heroes/HeroSkill.h"

// Poseidon fights where the water is, and brings it along.

/// A sea dragon that stands in its puddle and bites whoever comes near. Two can fight at once: a third one sends the
/// oldest away.
class Poseidon_Skill1 : public HeroSkill {
public:
    void OnUnitDeath() override;

    float petMagicalDamage = 0, petApRatio = 0;  // of each bite
    float petRange = 0;
    float petTime = 0;  // seconds of life, but for those that its bites take
    float petHP = 0;    // in the data, but without effect

protected:
    Nature Describe() const override {
        return {Aim::FreeArea,
                0.2f,
                {"Hero_Poseidon_Skill1_Body", "Hero_Poseidon_Skill1_Body", "Hero_Poseidon_Skill1_Die"}};
    }
    Task OnSkillSequence(Cast cast) override;

private:
    enum class State { Free, Searching, Recovering };
    struct SeaDragon {
        ZKUnitEntity* unit = nullptr;
        State state = State::Free;
        float time = 0;         // seconds that it has lived
        float sinceAttack = 0;  // seconds
    };
    SeaDragon* TakeDragon();
    ZKUnitEntity* Summon(engine::Vector3 place) const;
    Task Live(SeaDragon* dragon);
    Task Hunt(SeaDragon* dragon);
    ZKUnitEntity* Prey(const SeaDragon& dragon, size_t side) const;
    void Leave(ZKUnitEntity* dragon) const;

    std::array<SeaDragon, 3> dragons;  // one more than fight: the third may still be biting its last
    float sqrPetRange = 0;             // of the last use
    float sinceSearch = 0;             // seconds; they take turns
};

/// He rides a wave to an enemy, unhurt, and stuns it.
class Poseidon_Skill2 : public HeroSkill {
public:
    bool MakesSenseNow() const override;

    float magicalDamage = 0, apRatio = 0;
    float stunTime = 0;  // seconds

protected:
    Nature Describe() const override {
        constexpr float untilItsEnd = 999;
        return {
            Aim::Unit, untilItsEnd, {"Hero_Poseidon_Skill2", "Hero_Poseidon_Skill2_Up", "Hero_Poseidon_Skill2_Stun"}};
    }
    Task OnSkillSequence(Cast cast) override;

private:
    void Gush() const;
    static Task Stun(ZKUnitEntity* victim, float seconds);
};

/// Water throws up to three enemies near him into the air. The fall hurts the strong most.
class Poseidon_Skill3 : public HeroSkill {
public:
    bool CustomConditionCheck() override { return MakesSenseNow(); }
    bool MakesSenseNow() const override { return !Victims().empty(); }

    float magicalDamage = 0, apRatio = 0;
    float damagePerLife = 0;  // percent of the victim's life, when it comes down

protected:
    Nature Describe() const override {
        return {Aim::Self,
                0,
                {"Hero_Poseidon_Skill3_Floor", "Hero_Poseidon_Skill3_Water", "Hero_Poseidon_Skill3_Water",
                 "Hero_Poseidon_Skill3_Water"}};
    }
    Task OnSkillSequence(Cast cast) override;

private:
    std::vector<ZKUnitEntity*> Victims() const;
    Task Throw(ZKUnitEntity* victim);
};

/// A whirl around him slows enemies and shields his side. At its end it pulls the enemies in.
class Poseidon_Skill4 : public ToggleSkill {
public:
    Poseidon_Skill4() { endingTime = 0.4f; }
    bool MakesSenseNow() const override;

    float skillTime = 0;     // seconds at most
    float damageResist = 0;  // percent
    float slowRatio = 0;     // percent, of walks and attacks
    float magicalDamage = 0, apRatio = 0;

protected:
    Nature Describe() const override {
        return {Aim::Self, 0, {"Hero_Poseidon_Special", "Hero_Poseidon_Special_Explosion"}};
    }
    Task SwitchOn(Cast cast) override;
    Task SwitchOff(Cast) override { co_return; }  // the whirl sees it

private:
    std::vector<ZKUnitEntity*> EnemiesInWhirl() const;
    void Churn() const;
    void PullIn() const;
};

class ZKRangeChecker;

/// A charge of water that the next melee attack lets fly: it hurts by the target's life and heals its owner.
class BuffPoseidonPowerOfWater : public ModifierBuff {
public:
    BuffPoseidonPowerOfWater() : ModifierBuff(ZKBuffDefine::Poseidon_PowerOfWater) {}

    void OnBuffAffectStart() override { isFired = false; }
    void OnBuffAffectEnd() override;
    void OnDefaultAttack(ZKUnitEntity* target) override { AttackTarget(target); }

    void AttackTarget(ZKUnitEntity* target);
    void CloseToTarget(ZKRangeChecker& checker);  // the missile has arrived

    std::string projectileName = "Hero_Poseidon_Passive_Missile", buffEffectName = "Hero_Poseidon_Passive";
    float magicalDamagePerMaxLifeRate = 0;  // percent
    float healByDamageRate = 0;             // percent
    bool isFired = false;

protected:
    View Effect() const override { return {.effect = buffEffectName, .socket = Socket::Top}; }

private:
    void Strike(ZKUnitEntity* target);
};
