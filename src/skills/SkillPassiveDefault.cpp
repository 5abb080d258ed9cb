/*
 * Runs a passive skill that is described by data: a trigger type says when it fires, an effect
 * type what it does, and paramInt and paramFloat hold its numbers. Initialize must come first, as
 * it prepares the buff code and the status that the effects use. Events then reach one of two
 * OnTrigger forms: the one without a victim changes stats or gives the owner a buff, the one with
 * a victim gives buffs or runs a monster's custom push. OnAlive stands apart and gives its buff
 * directly.
 */
#include "skills/SkillPassiveDefault.h"

#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/ZKBuffIgnoDamage.h"
#include "data/ZKUniqueCodeInfo.h"
#include "data/ZKUtility.h"
#include "engine/base/Log.h"
#include "engine/scene/Clips.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKComponent_Skill.h"

using engine::Vector3;

bool SkillPassiveDefault::Initialize() {
    if (!ZKSkillScriptBase::Initialize()) return false;
    elapsedCoolTime = 0;
    buffCode = ZKBuffDefine::Invalid;
    normalAttackCount = 0;
    usedStatus = false;
    // From now on the owner's combat component calls the form without a victim, through a lambda
    // that holds this object, so the passive has to live as long as it can be called.
    if (triggerType == Trigger::ChangedStatus) RegisterObserver(Unit()->Combat());
    if (effectType == Effect::ChangeStatus || effectType == Effect::DefToAD) MakeStatus();
    const bool isBuff = effectType == Effect::BuffToTarget || effectType == Effect::BuffToRandomTarget ||
                        effectType == Effect::BuffToMe;
    // Missing parameters are logged but don't fail the start: buffCode just stays Invalid.
    if (!isBuff || !Has(1, 0)) return true;
    buffCode = ZKBuffDefine::Code(paramInt[0]);
    // Passives of the Alive trigger are exempt because OnAlive builds its buff without that table.
    if (triggerType != Trigger::Alive && !FindPassive(buffCode))
        engine::Log::Error("The passive of {0} gives {1}, which nobody describes", Unit()->object->name, paramInt[0]);
    return true;
}

void SkillPassiveDefault::MakeStatus() {
    passiveStatus = std::make_shared<ZKStatusData>();
    usedStatus = true;
}

bool SkillPassiveDefault::RegisterObserver(ZKComponent_Combat* combat) {
    if (combat) combat->AddObserverForPassive([this](ZKComponent_Combat&) { OnTrigger(); });
    return combat != nullptr;
}

// Both numbers are minimums, so extra parameters do no harm. Callers leave their work undone on
// false.
bool SkillPassiveDefault::Has(size_t ints, size_t floats) const {
    if (paramInt.size() >= ints && paramFloat.size() >= floats) return true;
    engine::Log::Error("The passive of {0} lacks parameters", Unit()->object->name);
    return false;
}

// When it fires ------------------------------------------------------------------------------------------------------

void SkillPassiveDefault::UpdateStep(float) {
    if (triggerType != Trigger::CoolTime || !Unit()->IsAlive()) return;
    // Returning before the time is added means that the cooldown begins only when the buff has
    // ended.
    if (effectType == Effect::BuffToMe && Unit()->Buff()->IsBuffActive(buffCode)) return;  // stands still meanwhile
    // The time is tested before it grows: with a value of 5, it fires in the first step that finds
    // at least 5 s gathered, and starts again from 0.
    if (triggerConditionValue <= elapsedCoolTime) {
        elapsedCoolTime = 0;
        OnTrigger(Unit());
    } else {
        elapsedCoolTime += Step;
    }
}

// A value of 3 fires on the third hit; OnTrigger then sets the count back to 0, so the next is the
// sixth.
void SkillPassiveDefault::CountAttack(ZKUnitEntity* victim) {
    ++normalAttackCount;
    if (triggerConditionValue <= static_cast<float>(normalAttackCount)) OnTrigger(victim);
}

void SkillPassiveDefault::OnDefaultAttack(ZKUnitEntity* victim) {
    if (triggerType == Trigger::AfterNormalAttack) OnTrigger(victim);
    if (triggerType == Trigger::CountNormalAttack) CountAttack(victim);
}

// The caster takes the victim's place, so a BuffToTarget passive gives its buff to him.
void SkillPassiveDefault::OnSkillAttack(ZKUnitEntity* caster) {
    CountAttack(caster);
}

void SkillPassiveDefault::OnCustomTrigger(ZKUnitEntity* victim) {
    if (victim)
        OnTrigger(victim);
    else
        OnTrigger();
}
void SkillPassiveDefault::OnCustomTrigger() {
    OnTrigger();
}

void SkillPassiveDefault::OnLevelUp() {
    if (triggerType == Trigger::LevelUP) OnTrigger();
}

void SkillPassiveDefault::OnTrigger() {
    if (effectType == Effect::ChangeStatus) ProcessChangeStatus();
    if (effectType == Effect::DefToAD) ProcessDefToAD();
    if (effectType == Effect::BuffToMe) ProcessBuffToTarget(Unit());
}

void SkillPassiveDefault::OnTrigger(ZKUnitEntity* victim) {
    if (effectType == Effect::Custom) ProcessCustomEffect(victim);
    if (effectType == Effect::BuffToMe) ProcessBuffToTarget(Unit());
    if (effectType == Effect::BuffToTarget) ProcessBuffToTarget(victim);
    normalAttackCount = 0;
}

// What it does -------------------------------------------------------------------------------------------------------

void SkillPassiveDefault::ProcessChangeStatus() {
    // Wholly empty lists end this quietly; lists that are merely too short are logged by Has.
    if (paramInt.empty() || paramFloat.empty() || !Has(3, 2)) return;
    if (paramInt[0] < 0 || paramInt[0] >= ZKStatusData::STATUSTYPEINDEX_END)
        return engine::Log::Error("The passive of {0} names no stat: {1}", Unit()->object->name, paramInt[0]);
    // The value grows in a line from a base level: floats 10 and 2 with a third int of 1 give 10 +
    // 2 * (5 - 1) = 18 at level 5.
    passiveStatus->SetStatus(paramInt[0], paramInt[1],
                             paramFloat[0] + paramFloat[1] * static_cast<float>(Unit()->level - paramInt[2]));
    Unit()->Combat()->RecalculateStatus(false);
}

void SkillPassiveDefault::ProcessDefToAD() {
    if (!Has(0, 1)) return;
    // Defences of 40 and 30 with a factor of 0.1 give 7 physical damage.
    passiveStatus->SetPhysicalDamage(0, (Unit()->PhysicalDefence() + Unit()->MagicalDefence()) * paramFloat[0]);
    Unit()->Combat()->RecalculateStatus(false);
}

void SkillPassiveDefault::ProcessBuffToTarget(ZKUnitEntity* victim) {
    if (!victim || !victim->Buff() || !Has(1, 0)) return;
    const PassiveGift* gift = FindPassive(buffCode);
    // The table says how many floats each gift reads, so they are checked before it is called. An
    // undescribed code does nothing here.
    if (gift && Has(1, gift->numbers)) gift->give(*this, *victim);
}

void SkillPassiveDefault::OnAlive() {
    if (!Has(1, 0)) return;
    // Reads the parameter itself rather than buffCode, which is set only for the buff effects.
    // Codes other than the two immunities are ignored, and one that is still active isn't given
    // twice.
    const auto code = ZKBuffDefine::Code(paramInt[0]);
    if (code != ZKBuffDefine::IgnoreMagDamage && code != ZKBuffDefine::IgnorePhyDamage) return;
    if (Unit()->Buff()->IsBuffActive(code)) return;
    using Kind = ZKBuffIgnoDamage::ChangeType;
    Give(Unit(),
         std::make_shared<ZKBuffIgnoDamage>(code == ZKBuffDefine::IgnoreMagDamage ? Kind::Magic : Kind::Physic));
}

/// Some monsters throw back whom they strike.
void SkillPassiveDefault::ProcessCustomEffect(ZKUnitEntity* victim) {
    // The middle code picks the monster: 14 pushes 1.5 units and 32 pushes 2, both straight away
    // from it, while 39 strikes along its own facing after a delay.
    if (Unit()->formCode != ZKGameDataDefine::EntityForm::Monster || !victim) return;
    const Vector3 away = (victim->Position() - Unit()->Position()).Normalized();
    switch (ZKUniqueCodeInfo::GetMiddleCode(Unit()->entityCode)) {
        case 14:
            return ZKFixedUpdator::StartCoroutine(PushTarget(victim, away, 1.5f));
        case 32:
            return ZKFixedUpdator::StartCoroutine(PushTarget(victim, away, 2));
        case 39:
            return ZKFixedUpdator::StartCoroutine(Monster_SilverMane_PassiveSkill(victim, Unit()->FacingDirection()));
        default:
            return;
    }
}

engine::Task SkillPassiveDefault::PushTarget(ZKUnitEntity* victim, Vector3 direction, float distance) {
    // At a speed of 10, a push of 1.5 units lasts 0.15 s if nothing blocks it.
    return PushUnit(victim, direction, distance, 10);
}

// The direction is the facing when the hit landed; turning during the delay doesn't change it.
engine::Task SkillPassiveDefault::Monster_SilverMane_PassiveSkill(ZKUnitEntity* victim, Vector3 direction) {
    if (engine::Clips* clips = parent->SelfAnimation()) {
        clips->Stop();
        clips->Play("Skill_Strike");
    }
    SetSkillProcess(true);
    co_await WaitForSeconds{0.8f};
    // Started as a coroutine of its own, so the skill process ends now and not after the 0.3 s
    // that 3 units take.
    ZKFixedUpdator::StartCoroutine(PushTarget(victim, direction, 3));
    SetSkillProcess(false);
}
