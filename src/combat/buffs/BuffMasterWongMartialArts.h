/*
 * Changes attack speed and physical damage by percentages and tells the special attack slot of
 * each default attack. It also supplies the hit effect for those attacks and holds the effects
 * worn on the carrier's body.
 */
#pragma once

#include <array>

#include "combat/buffs/ModifierBuff.h"
#include "data/ZKSkillScriptDefine.h"

/// A stance of quick and hard blows.
class BuffMasterWongMartialArts : public ModifierBuff {
public:
    BuffMasterWongMartialArts() : ModifierBuff(ZKBuffDefine::MasterWong_MartialArts) {}

    // Passes no target on: the skill is told only that an attack took place.
    void OnDefaultAttack(ZKUnitEntity*) override { TellSkill(ZKSkillScriptDefine::SLOT_SPECIAL_ATTACK); }
    DefaultAttackLook LookOfAttack() const override { return {.hitEffect = "Hero_MasterWong_Skill1_Hit"}; }
    void OnBuffVisualStart() override;
    void OnBuffVisualEnd() override;

    float attackSpeedRate = 0;             // percent
    int attackDamageRate = 0;              // percent
    // The visual start walks this array beside its own list of sockets, so a change of size here
    // needs one there.
    std::array<HeldEffect, 5> meshEffect;  // body, hands and feet

protected:
    std::vector<Modifier> Modifiers() const override {
        // The cast is needed because brace initialization does not let an int variable narrow to
        // float.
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
