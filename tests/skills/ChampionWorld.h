#pragma once

#include "combat/ZKComponent_BasisBuff.h"
#include "data/UserInfo.h"
#include "skills/SkillWorld.h"

inline bool IsStunned(const ZKUnitEntity* unit) {
    return unit->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Stunned);
}

/// A champion out of the game's own tables, with every skill at its first level, 100 magical damage and all the mana
/// that he needs. The units around him don't fight back.
class ChampionWorld : public SkillWorld {
public:
    explicit ChampionWorld(uint32_t number) {
        ResourceInfoManager::Singleton()->Initialize();
        ResourceInfoManager::Singleton()->StartLoadResourceInfo();
        champion = Champion(number, GameTerms::Blue, {});
        champion->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::ChangeMagicalDamage,
                                              ZKBasisBuffDefine::ValueType::AddConstant, 100);
        for (ZKSkillScriptBase* skill : champion->Skill()->specialAttack)
            if (skill) skill->LevelUP();
    }

    /// As a player has him: he waits for orders.
    ZKUnitEntity* Champion(uint32_t number, GameTerms::Team force, engine::Vector3 position) {
        auto user = std::make_shared<UserInfo>();
        user->hero = number;
        ZKUnitEntity* unit = world.GenerateUserHero(user, force);
        unit->SetPosWithRenderer(position);
        return unit;
    }
    ZKUnitEntity* Enemy(engine::Vector3 position, uint32_t type = ZKGameDataDefine::ENTITYTYPE_HERO) {
        const bool isNeutral = type == ZKGameDataDefine::ENTITYTYPE_NEUTRAL;
        return Fighter(isNeutral ? GameTerms::Neutral : GameTerms::Red, position, Melee(), type);
    }

    template <class T>
    T& Skill(int slot) {
        return dynamic_cast<T&>(*champion->Skill()->GetSkillBySlotType(slot));
    }

    /// Whether the use began; it costs neither mana nor time.
    bool Use(ZKSkillScriptBase& skill) {
        champion->Combat()->SetCurrentMagicPoint(champion->MagicPointMax());
        skill.SetRemainingCoolTime(0);
        return skill.StartSkillProcessing();
    }
    bool Use(int slot, ZKUnitEntity* target) {
        Skill<ZKSkillScriptBase>(slot).target = target;
        return Use(Skill<ZKSkillScriptBase>(slot));
    }
    bool UseAt(int slot, engine::Vector3 areaPos) {
        Skill<ZKSkillScriptBase>(slot).areaPos = areaPos;
        return Use(Skill<ZKSkillScriptBase>(slot));
    }
    bool UseAlong(int slot, engine::Vector3 dir) {
        Skill<ZKSkillScriptBase>(slot).dir = dir;
        return Use(Skill<ZKSkillScriptBase>(slot));
    }

    /// A whole default attack; whether it began.
    bool Blow(ZKUnitEntity* at) {
        ZKSkillScriptBase* attack = champion->Skill()->normalAttack;
        attack->target = at;
        const bool begins = attack->StartSkillProcessing();
        Step(50);
        return begins;
    }

    static float Lost(const ZKUnitEntity* unit) { return unit->LifePointMax() - unit->LifePoint(); }
    static void Heal(const ZKUnitEntity* unit) { unit->Combat()->SetCurrentLifePoint(unit->LifePointMax()); }
    /// The step in which the unit is hurt next; 0 for never.
    int StepsToHit(const ZKUnitEntity* unit, int limit = 150) {
        const float before = unit->LifePoint();
        for (int step = 1; step <= limit; ++step) {
            Step();
            if (unit->LifePoint() < before) return step;
        }
        return 0;
    }

    ZKUnitEntity* champion = nullptr;
};
