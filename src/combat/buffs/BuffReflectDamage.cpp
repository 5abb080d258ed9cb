/*
 * Deals `reflectRate` of the damage as a magical hit from the carrier, marked with the
 * ignore-reflect bit.
 */
#include "combat/buffs/BuffReflectDamage.h"

#include "combat/ZKAffect.h"
#include "data/EnumNames.h"

void BuffReflectDamage::ApplyAffect(float damage, ZKUnitEntity* target) {
    ZKAffect::ApplyAffect(NameOf(buffCode), victim, target, ZKAffect::PlainMagical | ZKAffect::RESULT_IGNORE_REFLECT,
                          reflectRate * damage);
}
