/*
 * The common part of a unit's normal attack. It keeps the attack's duration in step with the
 * combat component, sends a player's unit after its target, and pays for an attack when it begins.
 * The remaining methods help with the attack's course: waiting in simulation steps, breaking off,
 * and picking clips, names and pitch.
 */
#include "skills/ZKSkillDefaultAttack.h"

#include <algorithm>

#include "ai/ZKPlayerControlAI.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ZKUtility.h"
#include "engine/base/Random.h"
#include "engine/scene/Clips.h"
#include "match/ZKGameManager.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKMeshEffectContainer.h"

void ZKSkillDefaultAttack::OnCreate() {
    ZKSkillScriptBase::OnCreate();
    useType = SkillUseType::SingleTargeted;
    isDefaultSkill = true;
    currentSkillLevel = 1;
}

bool ZKSkillDefaultAttack::Initialize() {
    ZKComponent_Combat* combat = Unit()->Combat();
    // The order matters: without a combat component the registration fails and returns here,
    // before the pointer is used below.
    if (!ZKSkillScriptBase::Initialize() || !RegisterObserver(combat)) return false;
    // The observer hears only of later changes, so the current duration is fetched once by hand.
    OnEventChangedCombatStatus(*combat);
    return true;
}

bool ZKSkillDefaultAttack::RegisterObserver(ZKComponent_Combat* combat) {
    // The callback holds a plain `this`, so the skill must live for as long as the component may
    // call it.
    if (combat) combat->AddObserver([this](ZKComponent_Combat& changed) { OnEventChangedCombatStatus(changed); });
    return combat != nullptr;
}

void ZKSkillDefaultAttack::OnEventChangedCombatStatus(ZKComponent_Combat& combat) {
    const float time = combat.DefaultSkillProcessTime();
    // Kept between 0 and 10 seconds: a value of 12 is stored as 10.
    if (!ZKUtility::EqualEpsilon(totalProcessTime, time)) totalProcessTime = engine::Clamp(time, 0.0f, 10.0f);
}

void ZKSkillDefaultAttack::SkillPerfectlyPrepared() {
    if (ZKPlayerControlAI* agent = Unit()->PlayerAgent())
        agent->SkillChaseCommand(target, Unit()->AttackRange(), [this] { FinishedRequest(); });
}

ZKSkillScriptBase* ZKSkillDefaultAttack::TakePlace(engine::Object* skills) {
    object->name = "NormalSkill";
    object->SetParent(skills);
    return this;
}

bool ZKSkillDefaultAttack::Begin() {
    // All conditions are tested before cool time and MP are spent, so a refused attack costs
    // neither.
    if (isSkillProcessing || !PrimaryConditionCheck() || !CustomConditionCheck()) return false;
    Unit()->Buff()->AttackBegins();
    StartCoolTime();
    SetOnSkillProcessTime(totalProcessTime);
    ConsumeMP();
    forceStopSkill = false;
    return true;
}

int ZKSkillDefaultAttack::DrawClip() const {
    // Without clips the result is -1, which must be checked before it is used as an index.
    if (animationNames.empty()) return -1;
    return ZKGameManager::Singleton()->RandomInt(0, static_cast<int>(animationNames.size()));
}

// Tests attacker and victim before each step that it waits. A delay of 1 with steps of 0.25 waits
// four steps. With a delay of 0 nothing is tested and `isBroken` keeps its value, so the caller
// should set it to false first. It is a reference and has to outlive the task.
engine::Task ZKSkillDefaultAttack::Wait(ZKUnitEntity* victim, float delay, bool& isBroken) {
    forceStopSkill = false;
    for (float elapsed = 0; elapsed < delay; elapsed += ZKFixedUpdator::currentStepDelta) {
        isBroken = IsUnitDeadOrStunned() || !victim || !victim->IsAlive();
        if (isBroken) co_return;
        co_await NextStep{};
    }
    forceStopSkill = true;  // from here on its player may walk on
}

void ZKSkillDefaultAttack::BreakOff(const std::string& clip) {
    engine::Clips* clips = parent->SelfAnimation();
    if (engine::ClipState* state = clips ? clips->State(clip) : nullptr) state->enabled = false;
    // The skill ends even when there is no such clip to switch off.
    SetSkillProcess(false);
}

const std::string& ZKSkillDefaultAttack::Any(const std::vector<std::string>& names) {
    // Static, so that the reference returned for an empty list stays valid. Otherwise the result
    // points into `names` and lasts only as long as that list is unchanged.
    static const std::string none;
    return names.empty() ? none : names[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(names.size())))];
}

float ZKSkillDefaultAttack::Pitch(float speed) {
    // The random part comes after the limits and may go slightly past them: a speed of 2 becomes
    // 1.2, then something from about 1.16 to 1.24.
    return std::clamp(speed, 0.85f, 1.2f) * engine::Random::Range(0.97f, 1.03f);
}

// Asks for one effect per entry, so a name listed twice gets two made ready.
void ZKSkillDefaultAttack::Cache(const std::vector<std::string>& effects) {
    for (const std::string& effect : effects)
        ZKMeshEffectContainer::CachingMeshEffect(effect);
}
