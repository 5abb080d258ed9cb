#pragma once

#include <functional>
#include <string>

#include "sim/ZKEntityObject.h"
#include "skills/ZKMissileEntityCollector.h"
#include "skills/ZKMissileMover.h"
#include "skills/ZKRangeChecker.h"
#include "ui/HeldEffect.h"

/// Gives a missile back when its time is over.
class ZKMissileDestroyingTimer {
public:
    explicit ZKMissileDestroyingTimer(ZKMissileObject* missile) : selfMissileObject(missile) {}

    void Init();
    void SetTimer(float seconds);  // nothing once it runs
    void StartTimer() { isTimerStarted = true; }
    void WorkProcess();

    float remainingTime = -1;  // seconds; -1: not set
    bool isTimerStarted = false;
    ZKMissileObject* selfMissileObject;
};

/// Eases what is drawn of a missile towards its place in the simulation.
class ZKMissileRenderUpdator {
public:
    explicit ZKMissileRenderUpdator(ZKMissileObject* missile) : selfMissile(missile) {}

    void OnActivate();
    void RenderUpdate();
    void CalculateRightNow();  // there at once

    ZKMissileObject* selfMissile;
};

/// A projectile. Its skill decides how it flies and what it does on arrival:
///
///     ZKMissileObject* missile = ZKMissileFactory::Singleton()->GetNewMissile();
///     missile->LaunchAfter(victim, unitEntity->WorldProjectileFirePos(), 15,
///                          [this](ZKRangeChecker&) { hasArrived = true; });
///     missile->SetLinkedEffect("Hero_Agni_Skill1", 0);
class ZKMissileObject : public ZKEntityObject {
public:
    using MissileUpdate = std::function<void(ZKMissileObject*)>;

    void OnCreate() override;
    void UpdateStep(float fixedTime) override;
    void Frame() override { renderUpdator.RenderUpdate(); }

    void InitMissile();
    void OnActivate();
    void OnDeactivate();
    void Launch();  // starts the mover; facing and picture are right from the first frame
    /// Flies after a unit, at a speed in units a second. The receiver hears when it has come near, or the unit has
    /// died.
    void LaunchAfter(ZKUnitEntity* victim, engine::Vector3 start, float speed,
                     ZKRangeChecker::CloseToTargetCallback receiver);
    void SetUpdateDelegate(MissileUpdate callback) { moDelegate = std::move(callback); }

    void SetLinkedEffect(ZKMeshEffectWrapper* effect);  // started already; keeps its place in the world
    /// Shows the missile. Null, and nothing else changes, when there is no such effect; without `effectTime` it stays
    /// until the missile is given back.
    ZKMeshEffectWrapper* SetLinkedEffect(const std::string& meshEffectName, float effectTime);

    ZKMissileRenderUpdator renderUpdator{this};
    ZKRangeChecker rangeChecker{this};
    ZKMissileMover mover{this};
    ZKMissileEntityCollector entityCollector{this};
    ZKMissileDestroyingTimer timer{this};
    MissileUpdate moDelegate;  // at the end of each step
    bool active = false;       // in flight
    HeldEffect linkedEffect;
};
