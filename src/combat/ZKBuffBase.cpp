#include "combat/ZKBuffBase.h"

#include "combat/ZKComponent_Buff.h"
#include "sim/ZKEventObject.h"
#include "sim/ZKUnitEntity.h"

void ZKBuffBase::OnEvent(ZKEventObject& event) {
    if (event.eventType == ZKEventDefine::OnDeath) parent->RemoveBuff(buffCode);
}

void ZKBuffBase::Initialize(ZKComponent_Buff* newParent, int8_t newLevel, ZKUnitEntity* newShooter,
                            ZKUnitEntity* newVictim) {
    parent = newParent;
    level = newLevel;
    shooter = newShooter;
    victim = newVictim;
    Reset();
}

void ZKBuffBase::StartBuffing() {
    isActive = true;
    OnBuffAffectStart();
    if (isActive) OnBuffVisualStart();  // what ended at once has nothing to show
}

void ZKBuffBase::StopBuffing() {
    if (!isActive) return;  // is ending already: its hooks may ask for it again
    isActive = false;
    OnBuffAffectEnd();
    OnBuffVisualEnd();
}

void ZKBuffBase::Update(float deltaTime) {
    if (!isActive) return;
    const bool isTimed = totalDuration != std::numeric_limits<float>::infinity();
    if (isTimed && !(elapsedTime < totalDuration)) return parent->BuffEnded(buffCode);
    OnBuffAffectProcess();
    OnBuffVisualProcess();  // also when the buff has just ended itself
    if (isTimed) elapsedTime += deltaTime;
}

std::string_view ZKBuffBase::NameOfUnit(const ZKUnitEntity* unit) {
    return unit ? std::string_view(unit->object->name) : "EmptyEntity";
}
