#pragma once

#include <memory>
#include <vector>

#include "data/ZKBuffDefine.h"
#include "data/ZKStatusData.h"
#include "skills/ZKSkillScriptBase.h"

/// The one passive skill of a unit: data tell when it fires and what it does. What those of champions give stands in
/// their files: see `DescribePassive`.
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
    void MakeStatus();  // stats of its own, which count with the unit's
    ZKStatusData* PassiveStatus() const { return passiveStatus.get(); }  // null without one
    bool HasRevive() const { return _hasRevive; }
    void SetHasRevive(bool used) { _hasRevive = used; }
    /// Parameters; a log line when the data lack them. Skills that read them ask first: others may borrow them.
    bool Has(size_t ints, size_t floats) const;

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
    void CountAttack(ZKUnitEntity* victim);
    void OnTrigger();
    void OnTrigger(ZKUnitEntity* victim);
    void ProcessChangeStatus();
    void ProcessDefToAD();
    void ProcessBuffToTarget(ZKUnitEntity* victim);
    void ProcessCustomEffect(ZKUnitEntity* victim);
    Task Monster_SilverMane_PassiveSkill(ZKUnitEntity* victim, engine::Vector3 direction);
    Task Monster_SwampSlime_PassiveSkill(ZKUnitEntity* killer);
    void Splash(ZKUnitEntity& victim, float damage);
    void Monster_The3RockteersB_PassiveSkill();
    void LeaveWisps(const std::vector<engine::Vector3>& places, float size);
    static Task ShowSoon(std::vector<ZKUnitEntity*> units);
    engine::Vector3 BesideUnit() const;
};
