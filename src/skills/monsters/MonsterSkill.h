#pragma once

#include <string>
#include <vector>

#include "skills/SequenceSkill.h"

/// Base of the one skill that a monster has. Its AI decides when and at whom to cast; then a sequence runs on the
/// match's steps: it winds up, marks the ground, and hits everybody inside a shape at once.
class MonsterSkill : public SequenceSkill {
public:
    void OnCreate() override;

    float damagePercent = 0;  // added to the caster's physical damage

protected:
    struct Nature {
        SkillUseType useType;
        float processTime;                   // seconds that a cast keeps the monster busy
        std::vector<std::string> effects{};  // made ready with the skill
    };
    virtual Nature Describe() const = 0;

    /// Gathers strength for that many seconds; ends at once, and tells so, when the caster is stopped meanwhile.
    Task GetReady(float seconds, bool& isStopped) const;

    /// Marks the ground that the skill will hit, until it has, after so many seconds of the match, or is stopped.
    void Warn(engine::Vector3 center, float radius, float seconds) const;
    void Warn(float radius, float seconds) const;              // around the monster
    void Warn(const std::string& shape, float seconds) const;  // an effect in front of it

    float PhysicalAmount() const;
    void Freeze(ZKUnitEntity* victim, float seconds) const;
    /// Throws a unit up; it walks on after it has landed, or lies there for a moment if it is to be stunned.
    Task GoingUp(ZKUnitEntity* victim, float upSpeed, bool stuns) const;

    bool IsOnCamera() const;

private:
    Task Keep(HeldEffect mark, float seconds) const;
};

/// One that is aimed at a place.
class AreaMonsterSkill : public MonsterSkill {
public:
    void InfoCollectingStage() override { AreaInfoCollect(false); }
    void CancelInfoCollect() override;
    void SkillPerfectlyPrepared() override { GoToDestinationUntilItsInDistance(); }
};
