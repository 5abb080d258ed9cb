#pragma once

#include "ai/ZKComponent_AI.h"
#include "ai/ZKUnitBaseAI.h"
#include "combat/FightWorld.h"
#include "combat/ZKComponent_Combat.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Scene.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillNormalDefault.h"

/// Counts how often it is cast.
class Special : public ZKSkillScriptBase {
public:
    bool StartSkillProcessing() override { return ++casts; }
    bool MakesSenseNow() const override { return isSensible; }
    bool IsOnlyForPlayers() const override { return isForPlayers; }

    int casts = 0;
    bool isSensible = true, isForPlayers = false;
};

/// Units that see 8 units far, strike 2 units far with 50 damage, and walk 3 units a second.
class AgentWorld : public FightWorld {
public:
    using Type = ZKComponent_AI::AIType;

    explicit AgentWorld(std::unique_ptr<ZKTerrainMap> terrain = nullptr) : FightWorld(nullptr, std::move(terrain)) {
        for (const auto& row : {heroes, minions, structures, monsters}) {
            row->status.SetMoveSpeed(0, 3);
            row->status.SetSenseEnemyRange(0, 8);
            row->status.SetAttackRange(0, 2);
            row->status.SetPhysicalDamage(0, 50);
        }
    }

    /// Gives a unit a default attack and the agents of its kind.
    static ZKUnitEntity* Armed(ZKUnitEntity* unit, Type type) {
        SkillInfo info;
        info.defaultMelee = std::make_shared<SkillInfo::DefaultMeleeInfo>();
        info.defaultMelee->damageHitTime = 0.2f;
        engine::Object* place = engine::Object::Make("Skills", unit->object);
        auto* skills = engine::Object::Make("AnimationModel", unit->object)->Add<ZKComponent_Skill>();
        auto* attack = engine::Object::Make("Attack", place)->Add<ZKSkillNormalDefault>();
        skills->normalAttack = attack;
        attack->InitWithData(place, info);
        unit->typeCode |= ZKGameDataDefine::ENTITYTYPE_PHYSICAL_ATTACKTYPE;
        unit->SetComponent(ZKComponentBase::SKILL, skills);
        skills->unitEntity = unit;
        skills->Initialize();
        unit->AI()->SetAIType(type);
        return unit;
    }
    /// Gives a unit clips to play: "Idle", "Run", "Attack1" and others of a champion.
    static engine::Clips* Animated(ZKUnitEntity* unit) {
        auto* clips = unit->object->Add<engine::Clips>();
        clips->SetFile("Base/Character/Player/Clips/Agni");
        auto* animation = unit->object->Add<ZKComponent_Animation>();
        animation->Initialize();
        unit->SetComponent(ZKComponentBase::ANIMATION, animation);
        return clips;
    }
    static const ZKUnitEntity* TargetOf(const ZKUnitEntity* unit) { return unit->AI()->UnitAI()->onTargetUnit; }

    /// Goes on to the end of the next step in which units other than champions decide.
    void Tick(int count = 1) {
        for (; count > 0; --count)
            do
                Step();
            while (updator.currentStep % 3 != 2);
    }
};
