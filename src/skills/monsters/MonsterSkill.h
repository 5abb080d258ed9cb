#pragma once

#include <string>
#include <vector>

#include "combat/ZKAffect.h"
#include "skills/ZKSkillScriptBase.h"

class ZKMeshEffectWrapper;

/// Base of the one skill that a monster has. Its AI decides when and at whom to cast; then a sequence runs on the
/// match's steps: it winds up, marks the ground, and hits everybody inside a shape at once.
class MonsterSkill : public ZKSkillScriptBase {
public:
    void OnCreate() override;
    bool StartSkillProcessing() override;

    float damagePercent = 0;  // added to the caster's physical damage

protected:
    struct Nature {
        SkillUseType useType;
        float processTime;                   // seconds that a cast keeps the monster busy
        std::vector<std::string> effects{};  // made ready with the skill
    };
    virtual Nature Describe() const = 0;
    virtual Task OnSkillSequence() = 0;

    static constexpr uint32_t Physical =
        ZKAffect::RESULT_PHYSICAL_DAMAGE | ZKAffect::RESULT_IGNORE_CRITICAL | ZKAffect::RESULT_IGNORE_AVOIDANCE;
    static constexpr uint32_t Magical =
        ZKAffect::RESULT_MAGICAL_DAMAGE | ZKAffect::RESULT_IGNORE_CRITICAL | ZKAffect::RESULT_IGNORE_AVOIDANCE;

    /// Gathers strength for that many seconds; ends at once, and tells so, when the caster is stopped meanwhile.
    Task GetReady(float seconds, bool& isStopped) const;

    // Enemies in the order of the world's lists, dead ones too. A fan opens to both sides of the caster's facing.
    std::vector<ZKUnitEntity*> Enemies() const;
    std::vector<ZKUnitEntity*> EnemiesWithin(engine::Vector3 center, float radius) const;
    std::vector<ZKUnitEntity*> EnemiesInFan(float radius, float halfAngle) const;  // radians

    float PhysicalAmount() const;
    void Strike(ZKUnitEntity* victim, uint32_t resultBits) const { Strike(victim, resultBits, PhysicalAmount()); }
    void Strike(ZKUnitEntity* victim, uint32_t resultBits, float damage) const;  // nothing for 0
    void Stun(ZKUnitEntity* victim, float seconds, ZKMeshEffectWrapper* effect = nullptr) const;
    void Freeze(ZKUnitEntity* victim, float seconds) const;
    /// Throws a unit up; it lands where it stood, and lies there for a moment if it is to be stunned.
    Task GoingUp(ZKUnitEntity* victim, float upSpeed, bool stuns) const;

    // What is seen and heard.
    void Play(const std::string& clip) const;       // at once, in place of all others
    void CrossFade(const std::string& clip) const;  // over what plays
    void StopClips() const;
    void PlaySound(const std::string& name) const;
    static void MarkGround(engine::Vector3 center, float radius, float seconds);
    engine::Vector3 RenderPoint() const;
    bool IsOnCamera() const;
};
