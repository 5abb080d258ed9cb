/*
 * Takes over the carrier's movement while the buff lasts and makes it chase the shooter, but holds
 * it in place while it is in the air or stunned.
 */
#include "combat/buffs/BuffRidicule.h"

#include "engine/scene/Clips.h"
#include "map/ZKComponent_MoveControl.h"
#include "map/ZKComponent_Pathfinder.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"

void BuffRidicule::OnBuffAffectStart() {
    ModifierBuff::OnBuffAffectStart();
    Drive(true);
}

void BuffRidicule::OnBuffAffectProcess() {
    const bool isHeld = victim->Position().y > 0 || IsCarrierStunned();
    if (engine::Clips* clips = ClipsOf(victim)) clips->CrossFade(isHeld ? "Idle" : "Run");
    ZKComponent_Pathfinder* way = victim->PathAISystem();
    if (!way) return;
    if (isHeld) return victim->MoveControl()->Pause(true);
    // Asked only when no target is being followed, so that a running chase is not ordered anew on
    // every step.
    if (!way->IsFollowTarget()) way->ChaseForced(shooter);
}

void BuffRidicule::OnBuffAffectEnd() {
    Drive(false);
    ModifierBuff::OnBuffAffectEnd();
}
