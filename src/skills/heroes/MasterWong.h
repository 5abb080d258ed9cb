#pragma once

#include <array>

#include "combat/buffs/ModifierBuff.h"
#include "data/ZKSkillScriptDefine.h"
#include "skills/heroes/HeroSkill.h"

// Master Wong needs no weapon: his enemies fly where he wants them.

/// A stance of quick and hard blows; each of them sends a shock wave around him.
class MasterWong_Skill1 : public HeroSkill {
public:
    void OnEvent(int) override;  // a blow has hit

    int attackSpeedRate = 0, incAdRate = 0;  // percent
    int adRate = 0;                          // percent of his physical damage that a wave does
    float buffDuration = 0;

protected:
    Nature Describe() const override {
        return {Aim::Self,
                0,
                {"Hero_MasterWong_Skill1_Aurora", "Hero_MasterWong_Skill1_Body", "Hero_MasterWong_Skill1_Wave"}};
    }
    Task OnSkillSequence(Cast cast) override;
};

/// He walks quickly, and between all others.
class MasterWong_Skill2 : public HeroSkill {
public:
    float moveSpeedRate = 0;  // percent
    float buffDuration = 0;

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_MasterWong_Skill2"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// Both palms drive away whoever stands before him.
class MasterWong_Skill3 : public HeroSkill {
public:
    float physicalDamage = 0, adToDamageRatio = 0.5f;
    float stunTime = 1;  // seconds

protected:
    Nature Describe() const override { return {Aim::Fan, 0.6f, {"Hero_MasterWong_Skill3"}}; }
    Task OnSkillSequence(Cast cast) override;

private:
    Task PushTarget(ZKUnitEntity* victim, engine::Vector3 way);
};

/// He stands beside his enemy at once, holds him and strikes six times.
class MasterWong_Skill4 : public HeroSkill {
public:
    bool MakesSenseNow() const override;

    float adRatio = 0.5f;  // of each blow

protected:
    Nature Describe() const override { return {Aim::Unit, 2.23f, {"Hero_MasterWong_Special"}, false}; }
    Task OnSkillSequence(Cast cast) override;

private:
    bool IsBroken(const ZKUnitEntity* victim) const;  // one of them cannot go on
};

/// A stance of quick and hard blows.
class BuffMasterWongMartialArts : public ModifierBuff {
public:
    BuffMasterWongMartialArts() : ModifierBuff(ZKBuffDefine::MasterWong_MartialArts) {}

    void OnDefaultAttack(ZKUnitEntity*) override { TellSkill(ZKSkillScriptDefine::SLOT_SPECIAL_ATTACK); }
    DefaultAttackLook LookOfAttack() const override { return {.hitEffect = "Hero_MasterWong_Skill1_Hit"}; }
    void OnBuffVisualStart() override;
    void OnBuffVisualEnd() override;

    float attackSpeedRate = 0;             // percent
    int attackDamageRate = 0;              // percent
    std::array<HeldEffect, 5> meshEffect;  // body, hands and feet

protected:
    std::vector<Modifier> Modifiers() const override {
        return {{Type::ChangeAttackSpeed, ValueType::AddPercent, attackSpeedRate},
                {Type::ChangePhysicalDamage, ValueType::AddPercent, static_cast<float>(attackDamageRate)}};
    }
    Trace Lines() const override {
        return {
            "\nOnBuffAffectStart : BuffMasterWongMartialArts\nBuffID : {0}\n{1} > {2}\nattackSpeedRate : {3}"
            "\nattackDamageRate : {4}",
            "\nOnBuffAffectEnd : BuffMasterWongMartialArts\nBuffID : {0}\n{1} > {2}", attackSpeedRate,
            static_cast<float>(attackDamageRate)};
    }
};

/// Hardens its carrier for a while.
class BuffMasterWongEndurance : public ModifierBuff {
public:
    BuffMasterWongEndurance() : ModifierBuff(ZKBuffDefine::MasterWongEndurance) {}

    float increaseDefence = 0;

protected:
    std::vector<Modifier> Modifiers() const override {
        return {{Type::ChangePhysicalDefence, ValueType::AddConstant, increaseDefence}};
    }
    View Effect() const override { return {.effect = "Hero_MasterWong_Passive"}; }
};
