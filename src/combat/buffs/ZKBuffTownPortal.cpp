/*
 * Runs the recall from the first step to the arrival. Each simulation step lowers the clock and
 * reports it to Outside; once it falls below zero, GoHome moves the unit and ends the buff. Damage
 * or death takes the buff off before that, and OnTownPortalInterrupt ends it on request. The
 * visual methods keep the portal effect and the recall's begin and end in step with the buff.
 */
#include "combat/buffs/ZKBuffTownPortal.h"

#include "combat/ZKComponent_Buff.h"
#include "data/EnumNames.h"
#include "data/ZKDebugTracer.h"
#include "map/ZKTerrainMap.h"
#include "match/Outside.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKMeshEffectWrapper.h"
#include "ui/ZKSoundContainer.h"

using engine::Vector3;

static constexpr Vector3 AboveGround{0, 0.1f, 0};

void ZKBuffTownPortal::OnEvent(ZKEventObject& event) {
    if (event.eventType == ZKEventDefine::OnPhysicalDamage || event.eventType == ZKEventDefine::OnSkillDamage ||
        event.eventType == ZKEventDefine::OnDeath)
        parent->RemoveBuff(buffCode);
}

// Sets the clock anew, so a buff that is started again waits the full five seconds.
void ZKBuffTownPortal::OnBuffAffectStart() {
    currentLeftOverTime = PORTAL_WAITING_TIME;
    ZKDebugTracer::Trace("\nTownPortal Start : \nBuffID : {0}\n{1} > {2}\nCurrentLeftOverTime{3}", NameOf(buffCode),
                         ShooterName(), TargetName(), currentLeftOverTime);
}

void ZKBuffTownPortal::OnBuffVisualStart() {
    // A recall can't be made in hiding: the portal would show the place anyway.
    if (parent->IsBuffActive(ZKBuffDefine::Hide)) parent->RemoveBuff(ZKBuffDefine::Hide);
    buffEffect = HeldEffect::At(victim->Position() + AboveGround, "Global_TownPortal");
    buffEffect.Do([unit = victim](ZKMeshEffectWrapper& portal) { portal.SetEntity(unit); });
    Outside::RecallBegins(*victim);
    // Units out of the camera's view recall without a sound.
    if (victim->VisibleToCamera()) ZKSoundContainer::PlaySound("TownPortal", victim);
}

void ZKBuffTownPortal::OnBuffAffectProcess() {
    currentLeftOverTime -= ZKFixedUpdator::currentStepDelta;
    Outside::RecallGoesOn(*victim, currentLeftOverTime);
    // Zero itself is not enough: with steps of 0.5 seconds the tenth leaves 0 and the eleventh
    // goes home.
    if (currentLeftOverTime < 0) GoHome();
}

// Without a base for its side the unit stays where it is, but the buff still ends and
// ReturnComplete is still sent.
void ZKBuffTownPortal::GoHome() {
    if (const ZKTerrainMap::Base* base = ZKTerrainMap::CurrentBase(victim->ForceCode())) {
        victim->SetPosWithRenderer(base->posHero[0]);
        Outside::CameHome(*victim, base->posHero[0]);
    }
    // Follows the move, so that whatever runs at the end of the buff finds the unit at home.
    parent->BuffEnded(buffCode);
    ZKEventManager::Singleton()->SendToSelf(victim, ZKEventDefine::ReturnComplete);
}

void ZKBuffTownPortal::OnBuffAffectEnd() {
    ZKDebugTracer::Trace("\nTownPortal End : \nBuffID : {0}\n{1} > {2}", NameOf(buffCode), ShooterName(), TargetName());
}

void ZKBuffTownPortal::OnBuffVisualEnd() {
    // Reached after an arrival as well as after a break, so Outside hears of the end in both
    // cases.
    Outside::RecallEnds(*victim);
    buffEffect.Dispose();
    // Uses the position at this moment: the base after an arrival, otherwise the spot where the
    // recall was broken off.
    HeldEffect::At(victim->Position() + AboveGround, "Global_TownPortalEnd", 1);
}

void ZKBuffTownPortal::OnTownPortalInterrupt() {
    parent->BuffEnded(buffCode);
    ZKDebugTracer::Trace("\nTownPortal Interrupt : \nBuffID : {0}\n{1} > {2}\nCurrentLeftOverTime{3}", NameOf(buffCode),
                         ShooterName(), TargetName(), currentLeftOverTime);
}
