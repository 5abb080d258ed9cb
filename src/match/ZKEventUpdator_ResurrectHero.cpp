/*
 * Runs the wait between a champion's death and its return. Initialize stores the champion and
 * calls Activate, which notes the start on the process's own clock. Process then refreshes the
 * time left until the wait is over or the champion is alive again. Both ways end in Deactivate,
 * which takes the countdown off the local player's screen.
 */
#include "match/ZKEventUpdator_ResurrectHero.h"

#include <limits>

#include "data/ZKDebugTracer.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/ZKCameraManager.h"
#include "map/ZKTerrainMap.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKGameWorld.h"

void ZKEventUpdator_ResurrectHero::Initialize(const Parameters& parameters) {
    // The process has no fixed length: Process decides the end from the wait itself.
    duration = std::numeric_limits<float>::infinity();
    currElapsedTime = 0;
    const auto values = Read<ZKUnitEntity*, float, bool>(parameters);
    if (!values || !std::get<0>(*values)) return;
    std::tie(target, time_WaitForResurrect, isMyCharacter) = *values;
    // The target must be set by now, because Activate writes the respawn timer into it.
    Activate();
}

ZKUIEvent_GamePlay* ZKEventUpdator_ResurrectHero::Screen() const {
    return isMyCharacter ? ZKScene_GamePlay::Screen() : nullptr;
}

void ZKEventUpdator_ResurrectHero::Activate() {
    time_StartWaiting = currElapsedTime;
    target->respawnTimer = TimeLeft();
    // A wait of one second or less shows no countdown. With a wait of 8 the time left is 0 + 8 - 0
    // = 8, so it appears.
    if (ZKUIEvent_GamePlay* screen = Screen(); screen && target->respawnTimer > 1) {
        screen->SetRespawnCounter(true);
        screen->SetDisplayDeathScreenEffect(true);
    }
    activated = true;
}

void ZKEventUpdator_ResurrectHero::Deactivate() {
    if (ZKUIEvent_GamePlay* screen = Screen()) {
        screen->SetRespawnCounter(false);
        screen->SetDisplayDeathScreenEffect(false);
    }
    activated = false;
}

void ZKEventUpdator_ResurrectHero::Process() {
    UpdateTime();
    if (target->IsAlive()) return Deactivate();  // somebody else has revived it
    if (currElapsedTime >= time_StartWaiting + time_WaitForResurrect) {
        Resurrect();
        return Deactivate();
    }
    target->respawnTimer = TimeLeft();
    if (ZKUIEvent_GamePlay* screen = Screen()) screen->SetRespawnCoolTimeValue(target->respawnTimer);
}

void ZKEventUpdator_ResurrectHero::Resurrect() {
    // This can also be called directly, so it checks for itself that the champion is still dead.
    if (!ZKScene_GamePlay::Singleton() || target->IsAlive()) return;
    // Without a base the champion comes back where it is.
    if (const ZKTerrainMap::Base* base = ZKTerrainMap::CurrentBase(target->forceCode))
        target->SetPosWithRenderer(base->posHero[0]);
    ZKEntityManager::Singleton()->ActivateEntity(target);
    target->ChangeAliveState(true);
    if (isMyCharacter) {
        ZKCameraManager::SetFollowingTarget(target);
        ZKCameraManager::ViewCameraToTargetCharacter();
    }
    if (target->Is(ZKGameDataDefine::ENTITYTYPE_NONPLAYER_CHARACTER)) ZKGameMissionBase::ChooseLane(*target);
    const engine::Vector3 place = target->Position();
    ZKDebugTracer::Trace("\nResurrect : {0} {1}, {2}, {3}", target->object->name, place.x, place.y, place.z);
}
