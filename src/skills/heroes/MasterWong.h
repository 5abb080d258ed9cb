#pragma once

#include "skills/heroes/HeroSkill.h"

// Master Wong needs no weapon: his enemies fly where he wants them.

/// A stance of quick and hard blows; each of them sends a shock wave around him.
class MasterWong_Skill1 : public HeroSkill {
public:
    void OnEvent(int) override;  // a blow has hit

    int attackSpeedRate = 0, incAdRate = 0;  // percent
    int adRate = 0;                          // percent of his physical damage that a wave does
    float buffDuration = 0;

protected:
    Nature Describe() const override {
        return {Aim::Self,
                0,
                {"Hero_MasterWong_Skill1_Aurora", "Hero_MasterWong_Skill1_Body", "Hero_MasterWong_Skill1_Wave"}};
    }
    Task OnSkillSequence(Cast cast) override;
};

/// He walks quickly, and between all others.
class MasterWong_Skill2 : public HeroSkill {
public:
    float moveSpeedRate = 0;  // percent
    float buffDuration = 0;

protected:
    Nature Describe() const override { return {Aim::Self, 0, {"Hero_MasterWong_Skill2"}}; }
    Task OnSkillSequence(Cast cast) override;
};

/// Both palms drive away whoever stands before him.
class MasterWong_Skill3 : public HeroSkill {
public:
    float physicalDamage = 0;

protected:
    Nature Describe() const override { return {Aim::Fan, 0.6f, {"Hero_MasterWong_Skill3"}}; }
    Task OnSkillSequence(Cast cast) override;

private:
    Task PushTarget(ZKUnitEntity* victim, engine::Vector3 way);
};

/// He stands beside his enemy at once, holds him and strikes six times.
class MasterWong_Skill4 : public HeroSkill {
public:
    bool MakesSenseNow() const override;

protected:
    Nature Describe() const override { return {Aim::Unit, 2.23f, {"Hero_MasterWong_Special"}, false}; }
    Task OnSkillSequence(Cast cast) override;

private:
    bool IsBroken(const ZKUnitEntity* victim) const;  // one of them cannot go on
};

void RegisterMasterWong();
