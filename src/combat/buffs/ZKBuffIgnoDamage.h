/*
 * Turns immunity to one kind of damage into a single modifier; the kind given at construction
 * picks both the buff code and the modifier.
 */
#pragma once

#include "combat/buffs/ModifierBuff.h"

/// Makes a unit immune to one kind of damage.
class ZKBuffIgnoDamage : public ModifierBuff {
public:
    enum class ChangeType { Magic, Physic };

    explicit ZKBuffIgnoDamage(ChangeType type)
        : ModifierBuff(type == ChangeType::Magic ? ZKBuffDefine::IgnoreMagDamage : ZKBuffDefine::IgnorePhyDamage),
          changeType(type) {}

    // The buff code is fixed from this at construction; a later change would switch only the
    // modifier.
    ChangeType changeType;

protected:
    std::vector<Modifier> Modifiers() const override {
        return {{changeType == ChangeType::Magic ? Type::ImmuneToMagicalDamage : Type::ImmuneToPhysicalDamage}};
    }
};
