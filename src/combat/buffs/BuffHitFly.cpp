/*
 * Moves a unit along a straight line at constant speed, to a point measured from damageCenter. The
 * start works out the reachable end and the duration, each step places the unit by the share of
 * time passed, and the end puts it on the ground. Arriving at a blocked point also stuns it for a
 * second.
 */
#include "combat/buffs/BuffHitFly.h"

#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/BuffStun.h"
#include "data/ZKUtility.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"

using engine::Vector3;

void BuffHitFly::OnBuffVisualStart() {
    const Vector3 position = victim->Position();
    const Vector3 away = Vector3{position.x - damageCenter.x, 0, position.z - damageCenter.z}.Normalized();
    // The distance counts from the centre, not from the unit: with pushDist 6 a unit standing 2
    // away moves 4, and a pulled one stops 1 from the centre on its own side.
    goalDestination = damageCenter + away * (isPull ? 1 : pushDist);
    ZKUtility::CalcBlockingPoint(position, goalDestination, finalDestination, isBlocked);
    // Levelled with the unit for the next line only, so that height adds nothing to the travel
    // time: 4 units at speed 10 take 0.4 seconds.
    finalDestination.y = position.y;
    arrivalTime = (finalDestination - position).Length() / pushSpeed;
    finalDestination.y = 0;  // also from the air
    totalDuration = arrivalTime;
    startPos = position;
    PlayIdle();
}

void BuffHitFly::OnBuffVisualProcess() {
    const float share = eTime / arrivalTime;
    temPos.x = engine::Lerp(startPos.x, finalDestination.x, share);
    temPos.z = engine::Lerp(startPos.z, finalDestination.z, share);
    if (temPos.y < 2 && !locker) {
        locker = true;
        temPos.y = engine::Lerp(0.0f, 2.0f, share * 1.1f);
    } else {
        // The factor 1.1 brings the height to 0 at a share of about 0.91, shortly before the
        // ground move is done.
        temPos.y = engine::Lerp(2.0f, 0.0f, share * 1.1f);
    }
    victim->SetPosition(temPos);
    eTime += ZKFixedUpdator::currentStepDelta;
}

void BuffHitFly::OnBuffVisualEnd() {
    const bool hasArrived = elapsedTime >= totalDuration;
    const Vector3 position = victim->Position();
    // If the buff is cut short, the unit comes down where it is instead of jumping to the goal.
    victim->SetPosition(hasArrived ? finalDestination : Vector3{position.x, 0, position.z});
    if (!hasArrived || !isBlocked || victim->IsDead()) return;
    auto stun = std::make_shared<BuffStun>();
    stun->totalDuration = 1;
    parent->ApplyBuff(stun, 1, shooter);
}
