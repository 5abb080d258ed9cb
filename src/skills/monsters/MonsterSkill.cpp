#include "skills/monsters/MonsterSkill.h"

#include <cmath>

#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/BuffSkadiFreeze.h"
#include "combat/buffs/BuffStun.h"
#include "data/HeldEffect.h"
#include "data/ZKSoundContainer.h"
#include "data/ZKUtility.h"
#include "engine/Clips.h"
#include "map/ZKComponent_MoveControl.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKMeshEffectContainer.h"

using engine::Vector3;

static constexpr float Step = ZKFixedUpdator::currentStepDelta;

void MonsterSkill::OnCreate() {
    ZKSkillScriptBase::OnCreate();
    identifier = ZKSkillScriptDefine::MonsterSkill;
    const Nature nature = Describe();
    useType = nature.useType;
    totalProcessTime = nature.processTime;
    for (const std::string& effect : nature.effects)
        ZKMeshEffectContainer::CachingMeshEffect(effect);
}

bool MonsterSkill::StartSkillProcessing() {
    if (ZKSkillScriptBase::StartSkillProcessing()) ZKFixedUpdator::StartCoroutine(OnSkillSequence());
    return true;
}

engine::Task MonsterSkill::GetReady(float seconds, bool& isStopped) const {
    for (float time = Step;; time += Step) {
        isStopped = IsUnitDeadOrStunned();
        if (isStopped) co_return;
        co_await NextStep{};
        if (time >= seconds) co_return;
    }
}

// Shapes -------------------------------------------------------------------------------------------------------------

std::vector<ZKUnitEntity*> MonsterSkill::Enemies() const {
    std::vector<ZKUnitEntity*> all;  // a copy: hits change the world's lists
    for (const auto& side : Unit()->GetEnemyList())
        all.insert(all.end(), side.begin(), side.end());
    return all;
}

std::vector<ZKUnitEntity*> MonsterSkill::EnemiesWithin(Vector3 center, float radius) const {
    std::vector<ZKUnitEntity*> found = Enemies();
    std::erase_if(found,
                  [&](const ZKUnitEntity* unit) { return (unit->Position() - center).SqrLength() > radius * radius; });
    return found;
}

std::vector<ZKUnitEntity*> MonsterSkill::EnemiesInFan(float radius, float halfAngle) const {
    const Vector3 center = Unit()->Position(), facing = Unit()->FacingDirection();
    std::vector<ZKUnitEntity*> found = EnemiesWithin(center, radius);
    std::erase_if(found, [&](const ZKUnitEntity* unit) {
        const float cosine = engine::Dot((unit->Position() - center).Normalized(), facing);
        return std::acos(std::clamp(cosine, -1.0f, 1.0f)) > halfAngle;
    });
    return found;
}

// Hits ---------------------------------------------------------------------------------------------------------------

float MonsterSkill::PhysicalAmount() const {
    const float damage = Unit()->PhysicalDamage();
    return damage + damage * damagePercent * 0.01f;
}

void MonsterSkill::Strike(ZKUnitEntity* victim, uint32_t resultBits, float damage) const {
    if (damage > 0) ZKAffect::ApplyAffect(object->name, Unit(), victim, resultBits, damage);
}

void MonsterSkill::Stun(ZKUnitEntity* victim, float seconds, ZKMeshEffectWrapper* effect) const {
    auto buff = std::make_shared<BuffStun>();
    buff->totalDuration = seconds;
    buff->customEffect = effect;
    victim->Buff()->ApplyBuff(buff, 1, Unit());
}

void MonsterSkill::Freeze(ZKUnitEntity* victim, float seconds) const {
    auto buff = std::make_shared<BuffSkadiFreeze>();
    buff->totalDuration = seconds;
    victim->Buff()->ApplyBuff(buff, 1, Unit());
}

engine::Task MonsterSkill::GoingUp(ZKUnitEntity* victim, float upSpeed, bool stuns) const {
    constexpr float fall = 9.8f;
    victim->MoveControl()->Pause(true);
    const float start = victim->Position().y;
    float height = start;
    for (float time = 0; height >= 0; time += Step) {
        height = start + upSpeed * time - fall * time * time;
        victim->SetPosition({victim->Position().x, height, victim->Position().z});
        co_await NextStep{};
    }
    victim->SetPosition({victim->Position().x, 0, victim->Position().z});
    victim->MoveControl()->Pause(false);
    if (stuns) Stun(victim, 1);
}

// Presentation -------------------------------------------------------------------------------------------------------

void MonsterSkill::StopClips() const {
    if (engine::Clips* clips = parent->SelfAnimation()) clips->Stop();
}
void MonsterSkill::Play(const std::string& clip) const {
    if (engine::Clips* clips = parent->SelfAnimation()) clips->Play(clip);
}
void MonsterSkill::CrossFade(const std::string& clip) const {
    if (engine::Clips* clips = parent->SelfAnimation()) clips->CrossFade(clip);
}
void MonsterSkill::PlaySound(const std::string& name) const {
    ZKSoundContainer::PlaySound(name, Unit(), 0);
}

void MonsterSkill::MarkGround(Vector3 center, float radius, float seconds) {
    const HeldEffect mark = HeldEffect::At(center, "RedCircle", seconds);
    if (mark) mark.Object()->SetLocalScale(engine::One * (2 * radius));
}

Vector3 MonsterSkill::RenderPoint() const {
    return Unit()->object->Position();
}
bool MonsterSkill::IsOnCamera() const {
    return ZKUtility::IsPositionVisibleToCamera(Unit()->Position());
}
