/*
 * Gives the rider of the cloud more speed and lets him pass through others, both as modifiers that
 * come and go with the buff. An attack ends it, and the end of the visual part also stops the
 * riding clip.
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"

/// The mighty cloud: its rider is quick and passes through others, until he strikes.
class ZKBuffSunWuKongSkill2 : public ModifierBuff {
public:
    explicit ZKBuffSunWuKongSkill2(float addSpeed)
        : ModifierBuff(ZKBuffDefine::SunWuKong_MightyCloud), addSpeed(addSpeed) {}

    bool EndsWithAttack() const override { return true; }
    WalkLook LookOfWalk() const override { return {.goesOn = true}; }
    void OnBuffVisualEnd() override;

    // Set once by the constructor, which has no default, so whoever creates the buff has to choose
    // the speed.
    float addSpeed;  // percent

protected:
    std::vector<Modifier> Modifiers() const override {
        return {{Type::ChangeMoveSpeed, ValueType::AddPercent, addSpeed}, {Type::AvoidColliding}};
    }
    View Effect() const override { return {.effect = "Hero_Sunwukong_Skill2", .turns = true}; }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : ZKBuffSunWuKongSkill2\n{1} > {2}\nAddSpeed : {3}",
                "\nOnBuffAffectEnd : ZKBuffSunWuKongSkill2 : {2}", addSpeed};
    }
};
