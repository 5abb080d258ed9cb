#pragma once

#include <functional>
#include <limits>
#include <memory>
#include <string>
#include <string_view>

#include "data/SkillInfo.h"
#include "data/ZKSkillScriptDefine.h"
#include "engine/base/Task.h"
#include "engine/scene/Object.h"
#include "sim/ZKFixedUpdator.h"

class ZKBuffBase;
class ZKComponent_Combat;
class ZKComponent_Skill;
class ZKMeshEffectWrapper;
class ZKPlayerControlAI;
class ZKSkillUIBase;
class ZKUnitEntity;

inline constexpr float Step = ZKFixedUpdator::currentStepDelta;  // seconds, for what a skill does step by step

/// Base of every skill of every unit: when it may be used, how it is aimed, its costs and its waits. The public fields
/// that a skill describes to the registry are its tuning values: its level data set them by name. A skill of a champion
/// is written as a `HeroSkill`, one of a monster as a `MonsterSkill`, a passive as a `SkillPassiveDefault`.
///
/// When a player uses one, `InfoCollectingStage` lets him aim on his own client, and what he chooses becomes an order.
/// With its turn the order comes to every client: it sets the aim and calls `SkillPerfectlyPreparedWithPrimaryCheck`.
/// `SkillPerfectlyPrepared` leads the champion near enough, and `StartSkillProcessing` pays and begins. What is held up
/// on the way waits in `ZKComponent_Skill`. The computer sets the aim by itself and begins at once.
class ZKSkillScriptBase : public engine::Component {
public:
    using Task = engine::Task;
    using WaitForSeconds = engine::WaitForSeconds;
    using NextStep = engine::NextFrame;
    using Identifier = ZKSkillScriptDefine::Identifier;
    using SkillUseType = ZKSkillScriptDefine::SkillUseType;
    using Message = ZKSkillScriptDefine::Message;
    using CheckSkillAvailable = std::function<bool()>;
    enum class TargetHitType { Invalid = -1, Enemy, Ally, Both };

    virtual void OnCreate() { hitType = TargetHitType::Enemy; }
    virtual bool Initialize();
    virtual void UpdateStep(float fixedTime);
    virtual void OnMessage(Message) {}
    virtual void OnEvent(int) {}
    virtual void OnChangeLevel(int level);
    virtual bool PrimaryConditionCheck();
    virtual void InfoCollectingStage();
    virtual void CancelInfoCollect() { isSkillUIOnCollectingStage = false; }
    virtual void SkillPerfectlyPrepared() { StartSkillProcessing(); }
    virtual bool CustomConditionCheck() { return true; }
    virtual bool StartSkillProcessing();
    virtual void OnUnitAlive() {}
    virtual void OnUnitDeath() {}
    virtual void OnFinishCoolTime() {}
    virtual void OnUnitLevelUp() {}

    /// The computer asks before each use, with `target`, `dir` and `areaPos` set as the use would have them. A skill
    /// says no to what no player would do: a heal at full life, a jump under a turret (`EnemyTurretNear`).
    virtual bool MakesSenseNow() const { return !toggleState; }  // the next use would only switch it off
    virtual bool IsOnlyForPlayers() const { return false; }      // the computer tries the slot before it instead

protected:
    virtual bool RegisterObserver(ZKComponent_Combat*) { return false; }

public:
    virtual void TurnOffSkill() {}

    void Loaded() override { OnCreate(); }

    void LevelUP();
    void Learn(int level);
    void SetSkillInfoData(std::shared_ptr<const SkillInfo::SpecialSkillInfo> data) { skillInfoData = std::move(data); }
    void SkillPerfectlyPreparedWithPrimaryCheck();  // goes on once the target is known
    void UseFromHere();                             // the same without a step towards it
    bool LacksVictims();                            // needs no target, but somebody near whom it would hit
    void ForceStopSkill() { forceStopSkill = true; }
    void LockOtherSkills(bool isLock);
    /// Puts a timed buff on a unit, in place of the one of its kind:
    ///     Give(victim, std::make_shared<BuffChangeView>(0.5f), 2);
    void Give(ZKUnitEntity* unit, std::shared_ptr<ZKBuffBase> buff, float seconds = Infinity) const;

    ZKUnitEntity* Unit() const;  // the owner of the skill
    int CurrentSkillLevel() const { return currentSkillLevel; }
    float RemainingCoolTime() const { return remainingCoolTime; }
    void SetRemainingCoolTime(float seconds) { remainingCoolTime = seconds; }
    bool IsSkillProcessing() const { return isSkillProcessing; }
    int CurrentRequiredMinimumSkillPoint() const { return requiredMinimumSkillPoint; }
    float RemainingProcessTime() const { return totalProcessTime - elapsedTime; }
    float AimReach() const;  // from its owner to the end of its aim
    engine::Vector3 DirectionTo(
        const ZKUnitEntity& victim) const;  // along the ground; ahead, if both stand on one spot
    float SqrtDist() const { return distance * distance; }

    Identifier identifier{-1};                     // Invalid: its class has none
    int slot = ZKSkillScriptDefine::SLOT_INVALID;  // of a special skill: 1 to 4, as on its button and in orders
    SkillUseType useType = SkillUseType::Invalid;
    bool isEnable = true;        // false: locked, whoever wants to use it
    float mpCost = 0;            // of the level
    float totalProcessTime = 0;  // seconds that a use keeps the unit busy
    float totalCoolTime = 0;     // seconds, of the level
    int currentSkillLevel = 0;   // 0: not learned
    int requiredMinimumSkillPoint = 0;
    float areaRad = 1;
    float distance = 1;  // how far it reaches, of the level
    float arrowDistVal = 3;
    TargetHitType hitType = TargetHitType::Invalid;
    float elapsedTime = 0;
    ZKUnitEntity* target = nullptr;
    engine::Vector3 areaPos = Nowhere;  // the chosen ground point
    engine::Vector3 dir = Nowhere;      // the chosen direction
    bool isDefaultSkill = false;
    int lastPlayedAnimationClip = -1;
    float remainingCoolTime = 0;
    bool isSkillProcessing = false;
    ZKComponent_Skill* parent = nullptr;
    bool isSkillUIOnCollectingStage = false;  // the player is aiming
    bool isDirect = false;                    // take the world's current target instead of aiming
    bool toggleState = false;                 // switched on: needs no mana
    std::shared_ptr<const SkillInfo::SpecialSkillInfo> skillInfoData;
    engine::Ref<ZKSkillUIBase> skillUI;  // the aiming interface last opened
    CheckSkillAvailable SkillAvailable;
    bool IsSkillAvailable = true;
    bool forceStopSkill = false;  // a running sequence shall stop

protected:
    static constexpr float Infinity = std::numeric_limits<float>::infinity();
    static constexpr engine::Vector3 Nowhere{Infinity, Infinity, Infinity};

    bool MayStart();  // all that a use asks for
    void StartCoolTime();
    void ConsumeMP();
    void SetOnSkillProcessTime(float seconds);
    void SetSkillProcess(bool on) { isSkillProcessing = on; }
    void ReduceCoolTime(float seconds);  // of the unit's other skills
    bool IsUnitDeadOrStunned() const;    // sequences ask after every wait
    /// With a buff, which a later one ends. Shows stars, or an effect that has been placed but not started.
    void Stun(ZKUnitEntity* victim, float seconds, ZKMeshEffectWrapper* effect = nullptr) const;
    /// What the data tell of a level, of the last one that they have for higher ones; null for none.
    const SkillInfo::LevelInfo* LevelData(int level) const;

    // Collecting the target: one of these in `InfoCollectingStage`, its counterpart in `CancelInfoCollect`.
    void JustUseSkillRightNow();
    void SayNoTarget() const;  // on its button
    void SingleUnitInfoCollect();
    void AreaInfoCollect(bool blockCheck);
    void DirectionInfoCollect();
    void FanShapedDirectionInfoCollect();
    void QuadrangleDirectionInfoCollect();
    void CancelGettingSingleUnitInfoCollect() { EndAiming(); }
    void CancelAreaInfoCollect() { EndAiming(); }
    void CancelDirectionInfoCollect() { EndAiming(); }
    void CancelFanShapedDirectionInfoCollect() { EndAiming(); }
    void CancelQuadrangleDirectionInfoCollect() { EndAiming(); }

    // Coming near enough: one of these in `SkillPerfectlyPrepared`.
    void FollowTargetUntilItsInDistance();
    void GoToDestinationUntilItsInDistance();
    void FinishedRequest();

    // For `CustomConditionCheck`.
    bool CheckTargetInDistance() const;
    bool CheckTargetIsStructure() const;  // true when the target is none
    bool CheckAreaInDistance() const { return IsInReach(areaPos); }

    // For trace lines.
    std::string_view TargetEntityName() const;
    std::string TargetGroundCoordString() const;
    std::string TargetDirectionString() const;

private:
    std::function<void()> OnArrival(const ZKPlayerControlAI& agent);
    bool IsInReach(engine::Vector3 point) const;
    bool PullIntoReach(engine::Vector3& point) const;
    bool TakeDirectTarget(ZKUnitEntity*& unit);
    bool UseDirectDirection();
    ZKSkillUIBase* OpenAiming(int shape);
    void EndAiming();
    bool MayBeOrdered(ZKUnitEntity* unit = nullptr);
    void GotUnit(ZKUnitEntity* unit);
    void GotArea(engine::Vector3 point, bool cancelled);
    void GotDirection(engine::Vector3 direction);
    Task KeepBusy(float seconds, int use);

    int busyUse = 0;  // the latest one that keeps its unit busy
};
