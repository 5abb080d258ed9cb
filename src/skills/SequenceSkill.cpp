#include "skills/SequenceSkill.h"

#include "combat/ZKComponent_Buff.h"
#include "engine/scene/Clips.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Skill.h"
#include "ui/ZKSoundContainer.h"

using engine::Vector3;

bool SequenceSkill::StartSkillProcessing() {
    if (!ZKSkillScriptBase::StartSkillProcessing()) return false;
    ZKFixedUpdator::StartCoroutine(OnSkillSequence(Chosen()));
    return true;
}

// Shapes -------------------------------------------------------------------------------------------------------------

std::vector<ZKUnitEntity*> SequenceSkill::Enemies() const {
    std::vector<ZKUnitEntity*> all;  // a copy: hits change the world's lists
    for (const auto& side : Unit()->GetEnemyList())
        all.insert(all.end(), side.begin(), side.end());
    return all;
}

std::vector<ZKUnitEntity*> SequenceSkill::EnemiesWithin(Vector3 center, float radius) const {
    std::vector<ZKUnitEntity*> found = Enemies();
    std::erase_if(found,
                  [&](const ZKUnitEntity* unit) { return (unit->Position() - center).SqrLength() > radius * radius; });
    return found;
}

std::vector<ZKUnitEntity*> SequenceSkill::EnemiesInFan(Vector3 facing, float radius, float halfAngle) const {
    const Vector3 center = Unit()->Position(), axis = facing.Normalized();
    std::vector<ZKUnitEntity*> found = EnemiesWithin(center, radius);
    std::erase_if(found, [&](const ZKUnitEntity* unit) {
        return engine::Acos(engine::Dot((unit->Position() - center).Normalized(), axis)) > halfAngle;
    });
    return found;
}

// Hits ---------------------------------------------------------------------------------------------------------------

void SequenceSkill::Strike(ZKUnitEntity* victim, uint32_t resultBits, float damage) const {
    if (damage > 0) StrikeAnyhow(victim, resultBits, damage);
}
void SequenceSkill::StrikeAnyhow(ZKUnitEntity* victim, uint32_t resultBits, float damage) const {
    ZKAffect::ApplyAffect(object->name, Unit(), victim, resultBits, damage);
}

void SequenceSkill::Reveal(ZKUnitEntity* victim) {
    if (victim->Buff()->IsBuffActive(ZKBuffDefine::Hide)) victim->Buff()->RemoveBuff(ZKBuffDefine::Hide);
}

// Presentation -------------------------------------------------------------------------------------------------------

void SequenceSkill::StopClips() const {
    if (engine::Clips* clips = parent->SelfAnimation()) clips->Stop();
}
void SequenceSkill::Play(const std::string& clip) const {
    if (engine::Clips* clips = parent->SelfAnimation()) clips->Play(clip);
}
void SequenceSkill::CrossFade(const std::string& clip) const {
    if (engine::Clips* clips = parent->SelfAnimation()) clips->CrossFade(clip);
}
void SequenceSkill::PlaySound(const std::string& name) const {
    ZKSoundContainer::PlaySound(name, Unit(), 0);
}
