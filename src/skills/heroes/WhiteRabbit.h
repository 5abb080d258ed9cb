#pragma once

#include <optional>

#include "combat/buffs/ModifierBuff.h"
#include "engine/base/Ref.h"
#include "skills/heroes/HeroSkill.h"

class WhiteRabbit_Watch;

// The White Rabbit throws cards and his pocket watch, and is where it lies before anybody has seen him run.

/// Three cards, one after the other, each to another side.
class WhiteRabbit_Skill1 : public LineShotSkill {
public:
    void UnitCollectorHasChanged(ZKMissileEntityCollector& collector) override;

    float magicalDamage = 0, apToDamageRatio = 0;

protected:
    Nature Describe() const override {
        return {Aim::Arrow, 0.2f, {"Hero_Rabbit_Skill1_Body", "Hero_Rabbit_Skill1_Card", "Hero_Rabbit_Skill1_Hit"}};
    }
    Task OnSkillSequence(Cast cast) override;
};

/// Throws the watch onto a place. While it lies there, a second use takes him to it.
class WhiteRabbit_Skill2 : public Toggled<LineShotSkill> {
public:
    void InfoCollectingStage() override;
    bool StartSkillProcessing() override;
    void UnitCollectorHasChanged(ZKMissileEntityCollector& collector) override;
    void OnUnitDeath() override;

    std::optional<engine::Vector3> WatchPlace() const { return lying; }  // none while it doesn't lie anywhere
    float GetHitDamage() const;

    float magicalDamage = 0, adRatio = 0, apRatio = 0;
    float window = 3;  // seconds for the second use

protected:
    Nature Describe() const override {
        return {Aim::Area, 0, {"Hero_Rabbit_Skill2_Clock", "Hero_Rabbit_Skill2_Teleport"}, false};
    }
    Task SwitchOn(Cast cast) override;
    Task SwitchOff(Cast cast) override;

private:
    void Arrive(engine::Vector3 goal);
    void CloseWindow();

    int throws = 0;
    bool watchThrew = false;               // the second use may still come
    std::optional<engine::Vector3> lying;  // where the watch lies
};

/// A guard of cards that pays for hits and sends a part of them back.
class WhiteRabbit_Skill3 : public HeroSkill {
public:
    float damageResist = 0, mpRatio = 0.5f;
    float reflectDamageRatio = 0.3f;
    float skillTime = 3;  // seconds

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Rabbit_Skill3"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// Time runs fast for friends and slowly for enemies around the watch, or around him while he has it.
class WhiteRabbit_Skill4 : public HeroSkill {
public:
    bool MakesSenseNow() const override;

    int enemyBuff = 0, ourBuff = 0;  // percent
    int buffTime = 0;                // seconds

protected:
    Nature Describe() const override { return {Aim::Self, 1, {"Hero_Rabbit_Special", "SlowEffect", "DebuffSlow"}}; }
    Task OnSkillSequence(Cast cast) override;

private:
    static constexpr float radius = 4.5f;

    engine::Vector3 Center() const;
    void SetBuff(ZKUnitEntity* unit, int percent) const;
};

/// The watch that one sees. It floats after its owner, flies with its missile and lies on the ground, and decides
/// nothing.
class WhiteRabbit_Watch : public engine::Component {
public:
    enum class State { Idle, Run, Fly, Stay, Die, Win };

    static WhiteRabbit_Watch* Of(const ZKUnitEntity* rabbit);  // null without one

    void LateFrame() override;

    void StartThrow(engine::Object* missile);
    void EndThrow();
    void SetStand();
    void SetStay(engine::Vector3 position);
    void SetDead();
    void SetWin();

    engine::Ref<engine::Object> weaponSocket1;  // of its owner, where it floats
    engine::Ref<engine::Object> socketEffect;

private:
    bool Bind();
    void Follow(float seconds);
    void Enter(State next, const char* clip);
    void Place(engine::Vector3 position, engine::Quaternion turn);

    State state = State::Idle;
    engine::Ref<ZKUnitEntity> rabbit;
    engine::Ref<engine::Object> missileTransform;
    engine::Vector3 positionSelf;  // in the world, wherever its owner goes
    engine::Quaternion rotateSelf;
};

/// A joker that the next ranged attack throws: it stuns.
class BuffWhiteRabbitJockerCard : public ModifierBuff {
public:
    BuffWhiteRabbitJockerCard() : ModifierBuff(ZKBuffDefine::WhiteRabbit_JokerCard) {}

    void OnDefaultAttack(ZKUnitEntity* target) override;
    DefaultAttackLook LookOfAttack() const override { return {.projectile = projectileName}; }
    const std::string& ProjectileName() const { return projectileName; }

    float stunTime = 0;
    std::string projectileName = "Hero_Rabbit_PassiveCard", buffEffectName = "Hero_Rabbit_Passive";

protected:
    View Effect() const override { return {.effect = buffEffectName, .socket = Socket::Top}; }
};
