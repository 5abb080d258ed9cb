/*
 * Slows the victim, hurts it at seconds 1, 2 and 3, and then ends itself.
 */
#include "combat/buffs/BuffRedEffectCurse.h"

#include "combat/ZKAffect.h"
#include "combat/ZKComponent_Buff.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"

void BuffRedEffectCurse::OnBuffAffectStart() {
    const int level = shooter ? shooter->level : 0;
    // Grows with the shooter's level: level 4 slows by 20 percent, and without a shooter it is 16.
    slowMoveSpeed = static_cast<float>(-level - 16);
    slowMoveInstance = Apply({Type::ChangeMoveSpeed, ValueType::AddPercent, slowMoveSpeed});
    dotDamageCount = 1;
    elapsedTime = 0;
    WriteTrace(Lines().start);
}

void BuffRedEffectCurse::OnBuffAffectProcess() {
    const float time = elapsedTime;  // the curse counts for itself: it comes without a duration
    if (time >= slowMoveTime) Remove(slowMoveInstance);
    if (static_cast<int>(time) >= dotDamageCount) {
        ++dotDamageCount;
        // A shooter of level 10 deals 23.5 + 7.7 = 31.2 each time.
        Hit(static_cast<float>(shooter ? shooter->level : 0) * 2.35f + 7.7f, ZKAffect::PlainMagical);
        HeldEffect::On(nullptr, Point(Socket::Center), "Hero_Houyi_Skill1_Hit", 1);
    }
    // Stands after the hit, so the third one still lands in the step that ends the curse.
    if (time >= 3) parent->BuffEnded(buffCode);
    elapsedTime = time + ZKFixedUpdator::currentStepDelta;
}

void BuffRedEffectCurse::OnBuffAffectEnd() {
    // Needed here too, since the curse can be taken away before slowMoveTime is reached.
    Remove(slowMoveInstance);
    WriteTrace(Lines().end);
}
