#pragma once

#include <functional>
#include <vector>

#include "data/ZKSkillScriptDefine.h"
#include "engine/base/Ref.h"
#include "sim/ZKComponentBase.h"

class SkillPassiveDefault;
class ZKSkillScriptBase;
namespace engine {
class Clips;
}

/// The skills of a unit: a default attack, the special skills and a passive. Sits on the unit's model.
class ZKComponent_Skill : public ZKComponentBase {
public:
    using DeathDelgate = std::function<void()>;

    void SetType() override { type = SKILL; }
    bool Initialize() override;
    void UpdateStep(float fixedTime) override;
    void OnEvent(ZKEventObject& event) override;

    // By slot of `ZKSkillScriptDefine`; null when there is none.
    ZKSkillScriptBase* GetSkillBySlotType(int slot) const;
    ZKSkillScriptBase* GetSkillByIdentifier(ZKSkillScriptDefine::Identifier identifier) const;
    int GetSkillSlotNumber(ZKSkillScriptDefine::Identifier identifier) const;  // -1: no special skill
    bool IsSkillInProcess() const;                                             // a special one
    bool isUsingSkill(int slot) const;                                         // the player is aiming it
    bool IsSkillUIActive() const;
    void TurnOffAllSkillUI();
    engine::Clips* SelfAnimation();  // of the model; null without one

    int AvailableSkillPoint() const { return totalSkillPoint - currentUsedUpSkillPoint; }
    int TotalSkillPoint() const { return totalSkillPoint; }
    void SetTotalSkillPoint(int points) { totalSkillPoint = points; }

    bool TryUsingSkill(int slot, bool onTarget);
    bool IsSkillUsable(int slot) const;       // but for its cool time
    bool IsSkillReady(int slot) const;        // to be ordered by the player
    bool IsHeldUp() const;                    // by another skill, a stun, a silence or a taunt
    void Postpone(ZKSkillScriptBase& skill);  // ordered while the unit is held up, or too early, it follows
    bool IsOrderWaiting() const { return !postponed.empty(); }
    void WalkAway();  // sent elsewhere, the unit doesn't come back for what waits
    void TryUsingScroll(ZKSkillScriptBase* skill);
    bool IsSkillUpAvailable(int slot) const;
    void RequestSkillUp(int slot);      // of the player: with the next step, if there is a point for it
    void IncreaseSkillLevel(int slot);  // without asking for points
    void LearnSpecials(int level);      // each to that level, whatever points there are
    void SendCustomMessage(ZKSkillScriptDefine::Message message);
    void SetOnDeath(DeathDelgate callback) { OnDeath = std::move(callback); }

    DeathDelgate OnDeath;
    ZKSkillScriptBase* normalAttack = nullptr;
    std::vector<ZKSkillScriptBase*> specialAttack = std::vector<ZKSkillScriptBase*>(4);  // some may be null
    SkillPassiveDefault* passiveSkill = nullptr;
    engine::Ref<engine::Clips> selfAnimation;
    std::vector<ZKSkillScriptBase*> onTheWay;  // the unit comes nearer for them; the latest is used first
    int currentUsedUpSkillPoint = 0;
    int totalSkillPoint = 1;

private:
    struct Postponed {
        ZKSkillScriptBase* skill;
        bool mayApproach = true;
        float patience = 1;  // seconds, for victims
    };

    void UsePostponed();
    void SpendSkillPoint(int slot);

    std::vector<Postponed> postponed;  // the earliest first
};
