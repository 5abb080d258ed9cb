#pragma once

#include "skills/heroes/HeroSkill.h"

class ZKComponent_Animation;
namespace engine {
class Clips;
}

// Selene shares moonlight among her enemies.

/// Moonlight strikes a place. Those who stand there share the damage, and all of them slow down.
class Selene_Skill1 : public HeroSkill {
public:
    float effectRadius = 3;
    float magicalDamage = 0, strToDamageRatio = 0;  // in all
    float reduceMoveSpeedRatio = 0;                 // percent
    float slowDuration = 3;                         // seconds

protected:
    Nature Describe() const override {
        return {.aim = Aim::Area, .processTime = 1, .effects = {"Hero_Selene_Skill1"}, .keepsRange = false};
    }
    Task OnSkillSequence(Cast cast) override;
};

/// For two seconds she blocks one skill and throws a part of it back.
class Selene_Skill2 : public HeroSkill {
public:
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }

    float defenceIncreaseRate = 0.5f;  // the part
    float duration = 2;                // seconds

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_Selene_Skill2"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// Three crescents strike one enemy, half a second apart.
class Selene_Skill3 : public HeroSkill {
public:
    int magicDamage = 0;        // of all three
    float adToDamageRatio = 0;  // of her magical damage

protected:
    Nature Describe() const override {
        return {.aim = Aim::Unit,
                .effects = {"Hero_Selene_Skill3", "Hero_Selene_Skill3", "Hero_Selene_Skill3"},
                .keepsRange = false};
    }
    Task OnSkillSequence(Cast cast) override;
};

/// The full moon flies to a place, rests there and bursts: everybody near is hurled away.
class Selene_Skill4 : public LineShotSkill {
public:
    void UnitCollectorHasChanged(ZKMissileEntityCollector&) override {}  // it passes everybody
    bool MakesSenseNow() const override { return IsTargetWorthIt(); }

    float effectRadius = 6;  // in the data, but without effect
    float magicalDamage = 180, strToDamageRatio = 0.3f;

protected:
    Nature Describe() const override {
        return {.aim = Aim::Area,
                .processTime = 1,
                .effects = {"Hero_Selene_Special_Explosion", "Hero_Selene_Special_Missile"},
                .keepsRange = false};
    }
    Task OnSkillSequence(Cast cast) override;

private:
    Task Burst(engine::Vector3 center) const;
};

/// The small moon beside her. It does as she does, and turns with her only when she wins or falls.
class Selene_Moon : public engine::Component {
public:
    void FirstFrame() override;
    void LateFrame() override;

    engine::Ref<engine::Object> selene;  // her model
    bool lockRotation = true;

private:
    void PlayAnimation(std::string_view clip);

    engine::Ref<engine::Clips> moonAnimation;
};
