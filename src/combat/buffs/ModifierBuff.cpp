/*
 * Carries out what a derived class describes in Modifiers, Effect and Lines. The start puts the
 * modifiers on the carrier and keeps their ids, the end takes them off by those ids, and the
 * visual start and end do the same for one held effect. The other methods are helpers that derived
 * classes call from their own hooks, for example to stun or steer a unit.
 */
#include "combat/buffs/ModifierBuff.h"

#include <utility>

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/BuffStun.h"
#include "data/EnumNames.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKUtility.h"
#include "engine/scene/Clips.h"
#include "map/ZKComponent_MoveControl.h"
#include "map/ZKComponent_Pathfinder.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKMeshEffectWrapper.h"
#include "skills/ZKSkillScriptBase.h"

// Gives -1 when the carrier has no basis buff component; Remove takes that as nothing to do.
int ModifierBuff::Apply(const Modifier& modifier) const {
    ZKComponent_BasisBuff* basis = victim->BasisBuff();
    return basis ? basis->ApplyBasicBuff(modifier.type, modifier.valueType, modifier.value) : -1;
}

// The id is set to -1 before the removal, so a second call with the same variable does nothing.
void ModifierBuff::Remove(int& id) const {
    const int removed = std::exchange(id, -1);
    if (removed != -1 && victim->BasisBuff()) victim->BasisBuff()->RemoveBuff(removed);
}

void ModifierBuff::OnBuffAffectStart() {
    // An id of -1 is stored as well, which keeps the ids in step with the list of modifiers.
    for (const Modifier& modifier : Modifiers())
        buffIDs.push_back(Apply(modifier));
    WriteTrace(Lines().start);
}

void ModifierBuff::OnBuffAffectEnd() {
    for (int& id : buffIDs)
        Remove(id);
    buffIDs.clear();
    WriteTrace(Lines().end);
}

void ModifierBuff::OnBuffVisualStart() {
    const View view = Effect();
    if (view.effect.empty()) return;
    buffEffect = HeldEffect::On(victim, Point(view.socket), view.effect, view.seconds, view.turns);
    if (!view.asLargeAsUnit) return;
    buffEffect.Do([size = victim->shadowScale](ZKMeshEffectWrapper& shown) {
        shown.meshEffect->SetLocalScale(engine::One * size);
    });
}

engine::Object* ModifierBuff::Point(Socket socket) const {
    if (socket == Socket::Invalid) return victim->GetRenderingTransform();
    return ZKUtility::GetSocketBone(victim, socket);
}

bool ModifierBuff::IsCarrierStunned() const {
    return victim->BasisBuff() && victim->BasisBuff()->IsBuffActive(Type::Stunned);
}

// Does nothing when the slot holds no skill. The target is set before the event, so that the skill
// finds it there.
void ModifierBuff::TellSkill(int slot, ZKUnitEntity* target) const {
    ZKSkillScriptBase* skill = victim->Skill() ? victim->Skill()->GetSkillBySlotType(slot) : nullptr;
    if (!skill) return;
    if (target) skill->target = target;
    skill->OnEvent(0);
}

// Names the carrier of this buff, not its shooter, in the call that applies the stun.
void ModifierBuff::Stun(ZKUnitEntity* target, float seconds) const {
    auto buff = std::make_shared<BuffStun>();
    buff->totalDuration = seconds;
    target->Buff()->ApplyBuff(buff, 1, victim);
}

void ModifierBuff::Drive(bool drives) const {
    ZKComponent_Pathfinder* way = victim->PathAISystem();
    if (!way) return;
    way->SetForced(drives);
    victim->MoveControl()->Pause(drives);
    // Idle is played only on release, and only for a living carrier that has nowhere to go; it
    // would otherwise replace the clip of a running or dead unit.
    const bool isGoing = way->IsGoToDestination() || way->IsFollowTarget();
    if (engine::Clips* clips = drives || isGoing || victim->IsDead() ? nullptr : ClipsOf(victim))
        clips->CrossFade("Idle");
}

void ModifierBuff::PlayIdle() const {
    ::PlayIdle(victim);
}

void ModifierBuff::WriteTrace(std::string_view pattern) const {
    if (pattern.empty()) return;
    const Trace lines = Lines();
    ZKDebugTracer::Trace(pattern, NameOf(buffCode), ShooterName(), TargetName(), lines.value, lines.second);
}
