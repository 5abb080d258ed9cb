/*
 * Changes four stats of the carrier while the buff lasts. The base applies the list from Modifiers
 * at the start and takes it off at the end, while glow and sound are held from the visual start to
 * the visual end.
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"
#include "skills/BodyLook.h"
#include "ui/HeldSound.h"

/// The power of the storm: life, reach, strength and luck.
class ZKBuffChiwooStormPower : public ModifierBuff {
public:
    ZKBuffChiwooStormPower() : ModifierBuff(ZKBuffDefine::Chiwoo_StormPower) {}
    // The parameters share their names with members; inside the brackets the name means the
    // parameter.
    ZKBuffChiwooStormPower(float healthPoint, float critical, float attackRange, float ad)
        : ModifierBuff(ZKBuffDefine::Chiwoo_StormPower),
          healthPoint(healthPoint),
          critical(critical),
          attackRange(attackRange),
          attackDamage(ad) {}
    ~ZKBuffChiwooStormPower() override;

    void OnBuffVisualStart() override;
    void OnBuffVisualEnd() override;

    BodyLook glow;
    HeldSound buffSound;
    // Read at the start of the buff, so later changes do not reach the modifiers already applied.
    float healthPoint = 0, critical = 0, attackRange = 0, attackDamage = 0;

protected:
    std::vector<Modifier> Modifiers() const override {
        // Only the attack range is a percentage: 20 means 20 percent there, but plain 20 in the
        // others.
        return {{Type::ChangeHealthPoint, ValueType::AddConstant, healthPoint},
                {Type::ChangeCritical, ValueType::AddConstant, critical},
                {Type::ChangeAttackRange, ValueType::AddPercent, attackRange},
                {Type::ChangePhysicalDamage, ValueType::AddConstant, attackDamage}};
    }
    View Effect() const override { return {.effect = "Hero_Chiwoo_StormPower"}; }
    Trace Lines() const override {
        return {"\nOnBuffAffectStart : Chiwoo_StormPower\nBuffID : {0}\n{1} > {2}",
                "\nOnBuffAffectEnd : Chiwoo_StormPower\nBuffID : {0}\n{1} > {2}"};
    }
};
