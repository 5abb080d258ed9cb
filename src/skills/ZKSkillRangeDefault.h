#pragma once

#include "skills/ZKSkillDefaultAttack.h"

class ZKMissileObject;

/// The default ranged attack, also that of turrets, whose shots at a hero get harder one after another.
class ZKSkillRangeDefault : public ZKSkillDefaultAttack {
public:
    void OnCreate() override;
    bool StartSkillProcessing() override;
    /// Takes its values from the table row and its place under the unit's "Skills".
    ZKSkillScriptBase* InitWithData(engine::Object* skills, const SkillInfo& info);

    float CalculateDamageToTarget(ZKUnitEntity* victim);  // of a structure's shot
    void ForgetTarget() {                                 // it left the range: the shots begin weak again
        attackCount = 0;
        prevTarget = nullptr;
    }

    std::vector<std::string> firingSound, hitSounds;
    float projectileSpeed = 3;     // units a second
    float projectileFireTime = 1;  // seconds into the clip at its own speed
    std::string meshProjectileName;
    std::vector<std::string> firingEffectNames, hitEffectNames;
    bool isLookAtTarget = true;
    int attackCount = 0;  // shots at the same target before this one, 2 at most
    ZKUnitEntity* prevTarget = nullptr;

private:
    Task Attack(ZKUnitEntity* victim);
    float PlayClip(int index);  // answers its speed, 0 without one
    ZKMissileObject* Fire(ZKUnitEntity* victim);
    void Hit(ZKUnitEntity* victim);
    void HitWithBuffs(ZKUnitEntity* victim);
    void ShowHit(ZKUnitEntity* victim);
};
