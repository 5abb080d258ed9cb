/*
 * Waits for the death of one camp monster and puts it back in its place once the respawn time is
 * over. OnEvent hears of the death and starts the wait, directly for a lone monster or through the
 * group manager; Process then watches the clock and does the respawn. The two halves share
 * lastDeadTime and allowedCheckRespawn.
 */
#include "match/ZKEventUpdator_ManageNeutralUnit.h"

#include "ai/MonsterGroupManager.h"
#include "data/ZKDebugTracer.h"
#include "engine/base/Log.h"
#include "sim/ZKGameWorld.h"

static constexpr auto Death = ZKEventDefine::Global_OnUnitDeath;

ZKEventUpdator_ManageNeutralUnit::~ZKEventUpdator_ManageNeutralUnit() {
    // Takes the listener out so that no event goes to a destroyed object. The event manager may be
    // gone first, hence the test.
    if (ZKEventManager* events = ZKEventManager::Singleton()) events->RemoveFromSpecificEventListener(Death, this);
}

void ZKEventUpdator_ManageNeutralUnit::Initialize(const Parameters& parameters) {
    lastDeadTime = currElapsedTime = 0;
    const auto values = Read<float, float, engine::Vector3, float, ZKUnitEntity*>(parameters);
    if (!values) return engine::Log::Debug("A camp needs five values, not {0}", parameters.size());
    std::tie(duration, respawnTimeInterval, spawnPosition, spawnAngleAxisY, target) = *values;
    ZKEventManager* events = ZKEventManager::Singleton();
    // A process that is used again may still be registered from its last run; removing it first
    // keeps it from being listed twice.
    events->RemoveFromSpecificEventListener(Death, this);
    events->AddToSpecificEventListener(Death, this);
    Activate();
}

void ZKEventUpdator_ManageNeutralUnit::OnEvent(ZKEventObject& event) {
    if (event.eventType != Death || !target || event.intArg[ZKEventDefine::VICTIM] != target->instanceID) return;
    // Groups count from 1, so a monster with a smaller number stands alone and its wait begins at
    // once.
    if (target->group < 1) return StartRespawn();
    MonsterGroupManager* groups = MonsterGroupManager::SingleTon();
    if (groups->IsAllDead(target->group)) groups->StartRespawn(target->group);
}

void ZKEventUpdator_ManageNeutralUnit::StartRespawn() {
    allowedCheckRespawn = true;
    lastDeadTime = currElapsedTime;
}

void ZKEventUpdator_ManageNeutralUnit::Process() {
    UpdateTime();
    if (!ValidUpdate() || !allowedCheckRespawn) return;
    if (target->IsAlive()) return ZKDebugTracer::Trace("\nNeutral : {0} is alive", target->object->name);
    // Both times are on this process's own clock: a death at 40 with an interval of 60 brings the
    // monster back from 100 on.
    if (currElapsedTime < lastDeadTime + respawnTimeInterval) return;
    ZKGameWorld::Singleton()->GenerateNonPlayerCharacter(target);
    target->SetPosWithRenderer(spawnPosition);
    target->LocalRotate(engine::Vector3{0, spawnAngleAxisY, 0});
    allowedCheckRespawn = false;
    lastDeadTime = 0;
    ZKDebugTracer::Trace("\nNeutral : {0} respawn {1}, {2}, {3}", target->object->name, spawnPosition.x,
                         spawnPosition.y, spawnPosition.z);
}
