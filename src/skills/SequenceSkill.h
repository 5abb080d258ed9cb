#pragma once

#include <memory>
#include <string>
#include <vector>

#include "combat/ZKAffect.h"
#include "data/ZKGameDataDefine.h"
#include "skills/ZKSkillScriptBase.h"
#include "ui/HeldEffect.h"

/// A special skill of a champion or monster: each use runs its sequence on the match's steps. What sequences have in
/// common is here.
class SequenceSkill : public ZKSkillScriptBase {
public:
    bool StartSkillProcessing() override;

protected:
    /// What had been chosen when the use began: later orders don't redirect it.
    struct Cast {
        ZKUnitEntity* target = nullptr;
        engine::Vector3 areaPos, dir;
        bool isAtHome = false;  // the target, in his sanctuary
    };
    Cast Chosen() const;
    virtual Task OnSkillSequence(Cast cast) = 0;

    static constexpr uint32_t Physical = ZKAffect::PlainPhysical, Magical = ZKAffect::PlainMagical;

    // Units of the other sides in the order of the world's lists, dead ones and structures too. Heights count.
    std::vector<ZKUnitEntity*> Enemies() const;
    std::vector<ZKUnitEntity*> EnemiesWithin(engine::Vector3 center, float radius) const;
    /// In front of the caster, or of a point, up to an angle to each side.
    std::vector<ZKUnitEntity*> EnemiesInFan(engine::Vector3 facing, float radius, float halfAngle) const;  // radians
    std::vector<ZKUnitEntity*> EnemiesInFan(engine::Vector3 center, engine::Vector3 facing, float radius,
                                            float halfAngle) const;

    /// The units that a blow leaps on to from the one it has struck: up to three, champions before the rest.
    std::vector<ZKUnitEntity*> NextOf(const ZKUnitEntity* struck, float reach) const;

    void Strike(ZKUnitEntity* victim, uint32_t resultBits, float damage) const;        // nothing unless above 0
    void StrikeAnyhow(ZKUnitEntity* victim, uint32_t resultBits, float damage) const;  // counts as a hit with 0 too
    static void Reveal(ZKUnitEntity* victim);                                          // it hides no longer

    void ChangeSpeed(ZKUnitEntity* unit, float percent, float seconds) const;  // of walking; below 0 it slows
    void ChangeAttackSpeed(ZKUnitEntity* unit, float percent, float seconds) const;

    // What is seen and heard. Nothing of it may decide anything.
    void Play(const std::string& clip) const;       // at once, in place of all others
    void CrossFade(const std::string& clip) const;  // over what plays
    void StopClips() const;                         // below a skill there is always the walk or the idle pose
    void StopClip(const std::string& clip) const;   // what plays below it shows again
    void PlaySound(const std::string& name) const;
    // Short effects, left out where no camera sees them. A direction turns them. Their part "Mark" is red on the ground
    // of the other side's skills and blue on that of our own.
    void ShowAt(engine::Vector3 point, const std::string& effect, float seconds, engine::Vector3 way = {}) const;
    void ShowOn(const ZKUnitEntity* unit, ZKGameDataDefine::SocketBoneType point, const std::string& effect,
                float seconds, engine::Vector3 way = {}) const;
    HeldEffect Marked(HeldEffect effect) const;  // colours the mark of one that lasts
    /// Around the champion, on the ground on which he stands, and marked likewise.
    HeldEffect Around(const std::string& effect, float seconds = 0) const;
    /// The same for what somebody will end, or what lasts: also where no camera sees it yet.
    HeldEffect ShowArea(engine::Vector3 center, const std::string& effect, float seconds = 0,
                        engine::Vector3 way = {}) const;
    /// A bolt that leaps from the first one on to each of the others.
    static void ShowLeaps(const ZKUnitEntity* from, const std::vector<ZKUnitEntity*>& others,
                          const std::string& effect);
    /// Where the skill will hit, until it does, in the same colours: a place, or around a unit.
    HeldEffect MarkGround(engine::Vector3 center, float radius, float seconds = 0) const;
    HeldEffect MarkGround(ZKUnitEntity* center, float radius, float seconds = 0) const;
};
