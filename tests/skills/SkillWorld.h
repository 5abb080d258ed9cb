/*
 * Provides a world in which tests make units with skills out of nothing but a few numbers, and a
 * probe skill that records what happens to it. The constructor registers the probe skills by name,
 * so that a SkillInfo can ask for them. Fighter() then writes table rows for a new unit code and
 * has the world generate the unit from them. Stats are read from the public members at that
 * moment, so tests change them before they make the unit.
 */
#pragma once

#include "RegisterRooms.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ResourceInfoManager.h"
#include "data/SkillIdentifiers.h"
#include "data/SkillInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKResInfo_UnitFeature.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "engine/scene/Values.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/SkillRegistry.h"
#include "skills/ZKComponent_Skill.h"
#include "support/TestWorld.h"

/// A special skill that a test aims and uses by hand.
struct ProbeSkill : ZKSkillScriptBase {
    void OnCreate() override {
        ZKSkillScriptBase::OnCreate();
        // Needs no target, so a button press uses it at once unless a test picks another type.
        useType = SkillUseType::Self;
        totalProcessTime = 0.5f;
    }
    // Counts only uses that the base class accepted. The increment is never 0 here, so it doesn't
    // change the result.
    bool StartSkillProcessing() override { return ZKSkillScriptBase::StartSkillProcessing() && ++uses; }
    // Without a condition set by the test the skill is allowed.
    bool CustomConditionCheck() override { return !condition || condition(); }
    void OnEvent(int event) override { lastEvent = event; }
    void OnFinishCoolTime() override { ++finished; }
    using ZKSkillScriptBase::AreaInfoCollect;
    using ZKSkillScriptBase::CheckAreaInDistance;
    using ZKSkillScriptBase::DirectionInfoCollect;
    using ZKSkillScriptBase::GoToDestinationUntilItsInDistance;
    using ZKSkillScriptBase::ReduceCoolTime;
    using ZKSkillScriptBase::SetSkillProcess;
    using ZKSkillScriptBase::SingleUnitInfoCollect;

    float power = 5;
    int shots = 1;
    bool pierces = false;
    std::function<bool()> condition;
    int uses = 0, finished = 0, lastEvent = 0;
};
// A type of its own, so that it can be registered under a second name and one unit can carry both.
struct SecondProbeSkill : ProbeSkill {};

/// A world of units with skills: 1000 life, 100 mana, 50 physical damage, one attack a second.
class SkillWorld : public TestWorld {
public:
    SkillWorld() {
        RegisterRooms();
        // Names the fields that level data may set. The names in a property list have to match
        // these; fields of the base class need no mention here.
        DescribeSkill<ProbeSkill>("ProbeSkill").Fields<&ProbeSkill::power, &ProbeSkill::shots, &ProbeSkill::pierces>();
        DescribeSkill<SecondProbeSkill>("SecondProbeSkill");
        status.SetLife(0, 1000);
        status.SetMagic(0, 100);
        status.SetPhysicalDamage(0, 50);
        status.SetAttackSpeed(0, 1);
        status.SetAttackRange(0, 2);
    }

    // Fills in the melee part alone and leaves the ranged one empty; Ranged() does the reverse.
    // The special skills stay empty for the caller to add.
    static SkillInfo Melee(float hitTime = 0.2f) {
        SkillInfo info;
        info.defaultMelee = std::make_shared<SkillInfo::DefaultMeleeInfo>();
        info.defaultMelee->damageHitTime = hitTime;
        return info;
    }
    static SkillInfo Ranged(float fireTime = 0.2f, float speed = 3) {
        SkillInfo info;
        info.defaultRange = std::make_shared<SkillInfo::DefaultRangeInfo>();
        info.defaultRange->fireTime = fireTime;
        info.defaultRange->speed = speed;
        return info;
    }

    /// Alive and active, with the stats that are in `status` now.
    ZKUnitEntity* Fighter(GameTerms::Team force, engine::Vector3 position, const SkillInfo& skills,
                          uint32_t type = ZKGameDataDefine::ENTITYTYPE_HERO) {
        // A new code for every unit, starting at 1001, keeps their rows apart, so fighters with
        // different stats can share a world.
        const uint32_t code = ++lastCode;
        auto* tables = ResourceInfoManager::Singleton();
        auto row = std::make_shared<ZKResInfo_UnitStatus>();
        row->Name = "Fighter";
        row->status = status;
        row->typeInfo = type | ZKGameDataDefine::ENTITYTYPE_PHYSICAL_ATTACKTYPE;
        // A copy, so the caller's skills may be a temporary.
        row->skillInfo = std::make_shared<SkillInfo>(skills);
        tables->infoTable_UnitStatus->Add(code, row);
        auto body = std::make_shared<ZKResInfo_UnitFeature>();
        body->formCode = form;
        tables->infoTable_UnitFeature->Add(code, body);
        // Gets nothing but the code and the team, so both rows must be in the tables before this
        // call.
        ZKUnitEntity* unit = world.GenerateNonPlayerCharacter(code, force);
        unit->SetPosWithRenderer(position);
        // Only heroes enter the team's list of heroes; a unit made with another type stays out of
        // it.
        if (unit->IsHero()) unit->TeamInfo()->contHero.push_back(unit);
        return unit;
    }

    ZKStatusData status;
    ZKGameDataDefine::EntityForm form = ZKGameDataDefine::Invalid;

private:
    uint32_t lastCode = 1000;
};
