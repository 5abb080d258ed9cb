#include "combat/buffs/BuffRidicule.h"

#include "engine/scene/Clips.h"
#include "map/ZKComponent_Pathfinder.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"

void BuffRidicule::Fade(std::string_view clip) const {
    if (engine::Clips* clips = ClipsOf(victim)) clips->CrossFade(clip);
}

void BuffRidicule::OnBuffAffectProcess() {
    ZKComponent_Pathfinder* pathfinder = victim->PathAISystem();
    const bool isHeld = victim->Position().y > 0 || IsCarrierStunned();
    Fade(isHeld ? "Idle" : "Run");
    if (!pathfinder) return;
    isHeld ? pathfinder->Stop() : pathfinder->SetChaseTarget(shooter);
}

void BuffRidicule::OnBuffAffectEnd() {
    ModifierBuff::OnBuffAffectEnd();
    if (victim->PathAISystem()) victim->PathAISystem()->Stop();
    Fade("Idle");
}
