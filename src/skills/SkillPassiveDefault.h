#pragma once

#include <memory>
#include <vector>

#include "data/ZKBuffDefine.h"
#include "data/ZKStatusData.h"
#include "skills/ZKSkillScriptBase.h"

class ZKBuffBase;

/// The one passive skill of a unit: data tell when it fires and what it does.
class SkillPassiveDefault : public ZKSkillScriptBase {
public:
    using Trigger = ZKSkillScriptDefine::SkillPassiveTrigger;
    using Effect = ZKSkillScriptDefine::SkillPassiveEffect;

    bool Initialize() override;
    void UpdateStep(float fixedTime) override;

    void OnDefaultAttack(ZKUnitEntity* victim);
    void OnSkillAttack(ZKUnitEntity* caster);
    void OnCustomTrigger(ZKUnitEntity* victim);
    void OnCustomTrigger();
    void OnLevelUp();
    void OnAlive();
    void OnDeath(ZKUnitEntity* killer);  // takes the place of the unit's death when the trigger is `Death`
    void SkillCountReset() { normalAttackCount = 0; }
    Task PushTarget(ZKUnitEntity* victim, engine::Vector3 direction, float distance);

    float ElapsedCoolTime() const { return elapsedCoolTime; }
    ZKStatusData* PassiveStatus() const { return passiveStatus.get(); }  // null without one
    bool HasRevive() const { return _hasRevive; }
    void SetHasRevive(bool used) { _hasRevive = used; }

    Trigger triggerType = Trigger::Invalid;
    Effect effectType = Effect::Invalid;
    float triggerConditionValue = 0;  // a count or seconds
    bool usedStatus = false;          // its stats count
    std::vector<int> paramInt;
    std::vector<float> paramFloat;
    std::shared_ptr<ZKStatusData> passiveStatus;
    float elapsedCoolTime = 0;
    ZKBuffDefine::Code buffCode = ZKBuffDefine::Invalid;
    int normalAttackCount = 0;
    bool _hasRevive = false;  // the one revival is used up

protected:
    bool RegisterObserver(ZKComponent_Combat* combat) override;

private:
    bool Has(size_t ints, size_t floats) const;  // parameters; a log line when the data lack them
    void MakeStatus();
    void CountAttack(ZKUnitEntity* victim);
    void OnTrigger();
    void OnTrigger(ZKUnitEntity* victim);
    void ProcessChangeStatus();
    void ProcessDefToAD();
    void ProcessBuffToTarget(ZKUnitEntity* victim);
    // What that gives, null when it is none of these: to the owner itself, to an enemy, and to the owner or an ally.
    std::shared_ptr<ZKBuffBase> OwnBuff(ZKBuffDefine::Code code) const;
    std::shared_ptr<ZKBuffBase> HarmfulBuff(ZKBuffDefine::Code code, const ZKUnitEntity& victim) const;
    std::shared_ptr<ZKBuffBase> HelpfulBuff(ZKBuffDefine::Code code, const ZKUnitEntity& target);
    void ProcessCustomEffect(ZKUnitEntity* victim);
    Task Monster_SilverMane_PassiveSkill(ZKUnitEntity* victim, engine::Vector3 direction);
    Task Monster_SwampSlime_PassiveSkill(ZKUnitEntity* killer);
    void Splash(ZKUnitEntity& victim, float damage);
    void Monster_The3RockteersB_PassiveSkill();
    void LeaveWisps(const std::vector<engine::Vector3>& places, float size);
    static Task ShowSoon(std::vector<ZKUnitEntity*> units);
    engine::Vector3 BesideUnit() const;
};
