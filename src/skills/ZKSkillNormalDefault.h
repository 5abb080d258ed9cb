#pragma once

#include "skills/ZKSkillDefaultAttack.h"
#include "ui/HeldEffect.h"

/// The default melee attack.
class ZKSkillNormalDefault : public ZKSkillDefaultAttack {
public:
    void OnCreate() override;
    bool StartSkillProcessing() override;
    /// Takes its values from the table row and its place under the unit's "Skills".
    ZKSkillScriptBase* InitWithData(engine::Object* skills, const SkillInfo& info);

    std::vector<std::string> attackSounds, hitSounds;
    float damageHitTime = 1;  // seconds into the clip at its own speed
    std::vector<std::string> hitEffectNames, attackEffectNames;
    bool hasHitEffect = false;

private:
    Task Attack(ZKUnitEntity* victim);
    float PlayClip(int index);  // answers its speed
    HeldEffect Swing(ZKUnitEntity* victim, int& index);
    void Hit(ZKUnitEntity* victim);
    void OnAffectResult(ZKUnitEntity* shooter, ZKUnitEntity* victim, uint32_t resultBitValue, float finalDamage);
};
