/*
 * Strikes enemies around the yeti after two seconds, then summons MonsterNum helpers that die with
 * it. Summon keeps them in entityArray, and OnDeath kills those in the list. The link between the
 * two is the handler that OnChangeLevel hands to the parent, so a level has to be set before a
 * death can reach the helpers.
 */
#include "skills/monsters/Yeti_Skill1.h"

#include "data/ZKUniqueCodeInfo.h"
#include "data/ZKUtility.h"
#include "engine/scene/Values.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/ZKGameWorld.h"
#include "skills/SkillMoves.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKComponent_Skill.h"
#include "ui/HeldEffect.h"

using engine::Vector3;

void Yeti_Skill1::OnChangeLevel(int nextLevel) {
    MonsterSkill::OnChangeLevel(nextLevel);
    // The handler holds this, so the skill must live as long as the parent may call it.
    if (parent) parent->SetOnDeath([this] { OnDeath(); });
}

engine::Task Yeti_Skill1::OnSkillSequence(Cast) {
    constexpr float radius = 5, windUp = 2;
    const ZKUnitEntity* unit = Unit();
    Play("Skill1");
    Warn(radius, windUp);
    bool isStopped = false;
    co_await GetReady(windUp, isStopped);
    // GetReady does not look again after its last step, hence the second test. A yeti stopped here
    // summons nobody.
    if (isStopped || IsUnitDeadOrStunned()) co_return SetSkillProcess(false);
    if (IsOnCamera()) HeldEffect::At(unit->Position(), unit->FacingDirection(), "Monster_Yeti_Skill", 4);
    for (ZKUnitEntity* victim : EnemiesWithin(unit->Position(), radius))
        if (ZKUtility::IsSpecialPhysicalAttackEffective(victim)) Strike(victim, Physical, PhysicalAmount());
    Summon();
}

/// Around the yeti, beginning at the field's middle.
void Yeti_Skill1::Summon() {
    static const uint32_t wisp = ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Monster, 29, 0);
    constexpr float stride = 30;  // degrees, more with each one
    const Vector3 center = Unit()->Position();
    // From the yeti to the origin, so the first helper appears at the origin itself, and the
    // others at the same distance from the yeti.
    Vector3 arm = engine::Zero - center;
    for (int i = 0; i < MonsterNum; ++i) {
        // The arm is turned further from where it was, so the angles add up: 0, 30, 90, 180, 300
        // degrees.
        arm = engine::Quaternion::FromEuler({0, stride * static_cast<float>(i), 0}) * arm;
        ZKUnitEntity* monster = SummonUnit(*Unit(), wisp, center + arm, level);
        // A helper that could not be built leaves its place empty and is not counted.
        if (!monster) continue;
        entityArray.push_back(monster);
        if (ZKGameMissionBase* mission = ZKGameWorld::Singleton()->Mission()) ++mission->RedCount;
    }
}

void Yeti_Skill1::OnDeath() {
    // The list is emptied before the first death, so a call that comes back here meanwhile finds
    // nobody to kill twice.
    for (ZKUnitEntity* monster : std::exchange(entityArray, {}))
        ZKGameWorldEvent::Die(monster, Unit());
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterYeti_Skill1() {
    DescribeSkill<Yeti_Skill1>("Yeti_Skill1")
        .Fields<&Yeti_Skill1::damagePercent, &Yeti_Skill1::level, &Yeti_Skill1::MonsterNum>();
}
