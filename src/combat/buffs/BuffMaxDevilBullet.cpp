/*
 * Deals magical damage to the carrier once for each whole second the buff has lasted, with
 * damageCount holding the hits already dealt.
 */
#include "combat/buffs/BuffMaxDevilBullet.h"

#include "combat/ZKAffect.h"
#include "data/ZKUtility.h"
#include "sim/ZKUnitEntity.h"

void BuffMaxDevilBullet::OnBuffAffectProcess() {
    // At 2.4 seconds with two hits done this returns; with one done, the second is dealt now.
    if (damageCount >= static_cast<int>(elapsedTime)) return;
    ++damageCount;
    const float hit = apDamage + adRatio * victim->PhysicalDamage();
    if (hit > 0)
        Hit(hit, ZKAffect::RESULT_MAGICAL_DAMAGE | ZKAffect::RESULT_IGNORE_AVOIDANCE | ZKAffect::RESULT_IGNORE_REFLECT);
    if (ZKUtility::IsPositionVisibleToCamera(victim->Position()))
        HeldEffect::On(nullptr, Point(Socket::Top), "Hero_Max_Special_Tic", 1.5f);
}
