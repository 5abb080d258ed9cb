/*
 * Holds the lightning club state and a weapon effect on the carrier, gives its default attacks
 * another hit sound and passes them on to the skill in the special attack slot.
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"
#include "data/ZKSkillScriptDefine.h"

/// While it lasts, the club strikes with lightning.
class ZKBuffChiwooLightningClub : public ModifierBuff {
public:
    ZKBuffChiwooLightningClub() : ModifierBuff(ZKBuffDefine::Chiwoo_LightningClub) {}

    // The skill receives the target first and then event 0; with no skill in that slot, nothing
    // happens.
    void OnDefaultAttack(ZKUnitEntity* target) override { TellSkill(ZKSkillScriptDefine::SLOT_SPECIAL_ATTACK, target); }
    DefaultAttackLook LookOfAttack() const override { return {.hitSound = "Chiyou_Skill1_Hit"}; }
    void OnBuffVisualEnd() override {
        // Has to come before the base call, which disposes of the effect.
        buffEffect.Tell("EndEvent");
        ModifierBuff::OnBuffVisualEnd();
    }

protected:
    std::vector<Modifier> Modifiers() const override { return {{Type::LightningClub}}; }
    View Effect() const override {
        return {.effect = "Hero_Chiwoo_LightningClub", .socket = Socket::Weapon1, .turns = true};
    }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : Chiwoo_LightningClub\nBuffID : {0}\n{1} > {2}",
                "\nOnBuffAffectEnd : Chiwoo_LightningClub\nBuffID : {0}\n{1} > {2}"};
    }
};
