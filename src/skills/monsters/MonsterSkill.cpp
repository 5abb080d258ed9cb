/*
 * Gives the monsters' skills their common parts: setup from Describe, a wind-up that can be
 * broken, marks on the ground, the damage amount and the throw. A sequence awaits GetReady but not
 * Warn, whose mark lives in a task of its own. Both watch the caster, so a stop ends the wind-up
 * and clears the mark without the skill's help.
 */
#include "skills/monsters/MonsterSkill.h"

#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/BuffSkadiFreeze.h"
#include "data/SkillIdentifiers.h"
#include "data/ZKUtility.h"
#include "map/ZKComponent_MoveControl.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/ZKMeshEffectContainer.h"
#include "ui/HeldEffect.h"

using engine::Vector3;

void MonsterSkill::OnCreate() {
    ZKSkillScriptBase::OnCreate();
    identifier = ZKSkillScriptDefine::MonsterSkill;
    // Asked here and not in a constructor, where a virtual call would not reach the derived skill
    // yet.
    const Nature nature = Describe();
    useType = nature.useType;
    totalProcessTime = nature.processTime;
    for (const std::string& effect : nature.effects)
        ZKMeshEffectContainer::CachingMeshEffect(effect);
}

// Counts in steps and checks the caster before each: with a step of 0.25, one second takes four.
// Zero seconds still take one step. The caster is not checked after the last step. isStopped
// refers to the caller's variable, so the caller has to await this task.
engine::Task MonsterSkill::GetReady(float seconds, bool& isStopped) const {
    for (float time = Step;; time += Step) {
        isStopped = IsUnitDeadOrStunned();
        if (isStopped) co_return;
        co_await NextStep{};
        if (time >= seconds) co_return;
    }
}

/// On frame time, by the match's clock: the ground is safe when the mark has gone, however slowly the match runs.
engine::Task MonsterSkill::Keep(HeldEffect mark, float seconds) const {
    const float end = ZKFixedUpdator::currentTime() + seconds;
    while (ZKFixedUpdator::currentTime() < end && !IsUnitDeadOrStunned())
        co_await engine::NextFrame{};
    // Reached when the time is up as well as when the caster is stopped.
    mark.Dispose();
}
void MonsterSkill::Warn(Vector3 center, float radius, float seconds) const {
    engine::Start(Unit()->object, Keep(MarkGround(center, radius), seconds));
}
void MonsterSkill::Warn(float radius, float seconds) const {
    engine::Start(Unit()->object, Keep(MarkGround(Unit(), radius), seconds));
}
void MonsterSkill::Warn(const std::string& shape, float seconds) const {
    engine::Start(Unit()->object, Keep(HeldEffect::Below(Unit(), shape, 0, true), seconds));
}

// damagePercent is a bonus in whole percent: 200 damage with 25 gives 250, and 0 leaves 200.
float MonsterSkill::PhysicalAmount() const {
    const float damage = Unit()->PhysicalDamage();
    return damage + damage * damagePercent * 0.01f;
}

void MonsterSkill::Freeze(ZKUnitEntity* victim, float seconds) const {
    Give(victim, std::make_shared<BuffSkadiFreeze>(), seconds);
}

// Movement is paused for the whole flight and given back before the stun, so the stun alone holds
// the victim afterwards.
engine::Task MonsterSkill::GoingUp(ZKUnitEntity* victim, float upSpeed, bool stuns) const {
    victim->MoveControl()->Pause(true);
    co_await ThrowUnitUp(victim, upSpeed);
    victim->MoveControl()->Pause(false);
    if (stuns) Stun(victim, 1);
}

bool MonsterSkill::IsOnCamera() const {
    return ZKUtility::IsPositionVisibleToCamera(Unit()->Position());
}

// Undoes what InfoCollectingStage began: first the common part, then the area.
void AreaMonsterSkill::CancelInfoCollect() {
    MonsterSkill::CancelInfoCollect();
    CancelAreaInfoCollect();
}
