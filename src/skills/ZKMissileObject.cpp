/*
 * Runs a missile's flight from activation to return. In each fixed step the range check comes
 * first, then the mover, the collector, the timer and the skill's own delegate. What is drawn is
 * handled apart from this, eased in each frame towards the simulated place. `InitMissile` resets
 * the parts on creation and after each flight, so a launch starts from a known state.
 */
#include "skills/ZKMissileObject.h"

#include <utility>

#include "sim/ZKFixedUpdator.h"
#include "skills/EasePicture.h"
#include "skills/ZKMeshEffectContainer.h"
#include "skills/ZKMissileFactory.h"

using engine::Vector3;

// ZKMissileDestroyingTimer -------------------------------------------------------------------------------------------

void ZKMissileDestroyingTimer::Init() {
    remainingTime = -1;
    isTimerStarted = false;
}

void ZKMissileDestroyingTimer::SetTimer(float seconds) {
    // A running countdown can't be prolonged or cut short this way; the value has to be set before
    // `StartTimer`.
    if (!isTimerStarted) remainingTime = seconds;
}

void ZKMissileDestroyingTimer::WorkProcess() {
    if (!isTimerStarted) return;
    // The time is tested before it is reduced. With 1 second and steps of 0.5 it goes to 0.5, 0
    // and -0.5, and the fourth pass gives the missile back. Started without a time, the initial -1
    // does so in the first pass.
    if (remainingTime < 0)
        ZKMissileFactory::Singleton()->DisposeMissile(selfMissileObject);
    else
        remainingTime -= ZKFixedUpdator::currentStepDelta;
}

// ZKMissileRenderUpdator ---------------------------------------------------------------------------------------------

void ZKMissileRenderUpdator::OnActivate() {
    EasePlace(*selfMissile);
    const Vector3 facing = selfMissile->FacingDirection();
    // The height is taken out of the direction, so the picture starts level.
    selfMissile->GetRenderingTransform()->SetForward({facing.x, 0, facing.z});
}

void ZKMissileRenderUpdator::RenderUpdate() {
    EasePicture(*selfMissile);
}

// Skips the easing, so a missile used again is not seen gliding from its last place to its new
// start. Unlike at activation, the full direction is used, with its height.
void ZKMissileRenderUpdator::CalculateRightNow() {
    engine::Object* picture = selfMissile->GetRenderingTransform();
    picture->SetPosition(selfMissile->Position());
    selfMissile->picturePath.Forget();
    picture->SetForward(selfMissile->FacingDirection());
}

// ZKMissileObject ----------------------------------------------------------------------------------------------------

void ZKMissileObject::OnCreate() {
    ZKEntityObject::OnCreate();
    InitMissile();
}

void ZKMissileObject::InitMissile() {
    rangeChecker.Init();
    mover.Init();
    entityCollector.Init();
    timer.Init();
    linkedEffect = {};
    // Also lets go of whatever the skill's callback had captured.
    moDelegate = nullptr;
    selfGameObject->SetVisible(false);
}

void ZKMissileObject::OnActivate() {
    active = true;
    selfGameObject->SetVisible(true);
    renderUpdator.OnActivate();
}

void ZKMissileObject::OnDeactivate() {
    active = false;
    // Pictures are a little behind: this one is still seen where the missile has got to.
    constexpr float lastSight = 0.03f;
    engine::Object* shown = linkedEffect.Object();
    if (!shown) return;
    // How far the transform is behind the simulation. With the missile at x = 10 and the transform
    // at 9.4, the effect is moved on by 0.6.
    const Vector3 left = Position() - selfTransform->Position();
    // The missile's own object is hidden when it is reset, and the effect would vanish with it if
    // it still hung there.
    shown->SetParent(selfTransform->Parent());
    shown->SetPosition(shown->Position() + left);
    linkedEffect.Get()->DisposeInDelay(lastSight);
}

void ZKMissileObject::Launch() {
    mover.StartMoving();
    // Facing comes before the picture, which copies it. The start position has to be set before
    // `Launch` for both to be right.
    mover.CalculateRotationRightNow();
    renderUpdator.CalculateRightNow();
}

void ZKMissileObject::LaunchAfter(ZKUnitEntity* victim, Vector3 start, float speed,
                                  ZKRangeChecker::CloseToTargetCallback receiver) {
    SetPosition(start);
    mover.InitializeWithFollowingType(victim, speed, true);
    rangeChecker.SetDistanceTolerance(0.25f);
    rangeChecker.SetDistCheckingTarget(victim, true);
    rangeChecker.SetReceiver(std::move(receiver));
    // Starts only if a receiver has been set, so it follows `SetReceiver`. With an empty receiver
    // the missile would follow its victim and report nothing.
    rangeChecker.StartDistChecking();
    Launch();
}

void ZKMissileObject::UpdateStep(float) {
    // Each part may stop the later ones, or send the missile on its next flight.
    if (rangeChecker.isActive) rangeChecker.WorkProcess();
    // The flag is read only now, after the range check. A receiver that gave the missile back has
    // cleared it, and the missile does not move again in this step.
    if (mover.isActive) mover.WorkProcess();
    entityCollector.WorkProcess();
    timer.WorkProcess();
    if (!moDelegate) return;
    // Called through a copy, because the callback may replace `moDelegate` or give the missile
    // back, which clears it. Either would destroy the function while it runs.
    const MissileUpdate update = moDelegate;
    update(this);
}

void ZKMissileObject::SetLinkedEffect(ZKMeshEffectWrapper* effect) {
    if (!effect || !effect->meshEffect) return;
    effect->meshEffect->SetParent(selfTransform);
    linkedEffect = effect;
}

ZKMeshEffectWrapper* ZKMissileObject::SetLinkedEffect(const std::string& meshEffectName, float effectTime) {
    ZKMeshEffectWrapper* effect = ZKMeshEffectContainer::GetMeshEffect(meshEffectName);
    if (!effect) return nullptr;
    engine::Object* shown = effect->meshEffect;
    shown->SetParent(selfTransform);
    // A pooled effect still has the place where it was parked. It is put onto the missile before
    // it starts, so that it does not appear elsewhere first.
    shown->SetLocalPosition(engine::Zero);
    shown->SetLocalRotation({});
    shown->SetLocalScale(engine::One);
    if (effectTime > 0)
        effect->StartEffect(effectTime);
    else
        effect->StartEffect();
    linkedEffect = effect;
    return effect;
}
