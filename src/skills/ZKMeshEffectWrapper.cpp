/*
 * Takes one pooled visual effect through a use and back again. A start marks it in use, shows it
 * and turns on its particle objects and renderers; a return clears the particles and later parks
 * the effect under its container, or at once when asked to. Each start and each return raises
 * `start`, and a delayed task acts only while that number is still the one it was given. The
 * delays can therefore be left to run out and need no cancelling.
 */
#include "skills/ZKMeshEffectWrapper.h"

#include "engine/base/Log.h"
#include "engine/base/Task.h"
#include "engine/draw/Effects.h"
#include "engine/draw/Renderer.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKMeshEffectContainer.h"
#include "skills/ZKTransformMover.h"

using engine::Task;
using Effect = engine::Ref<ZKMeshEffectWrapper>;

namespace {

constexpr engine::Vector3 Parked{100, 100, 100};
constexpr float TrailTime = 1;  // seconds until the last trail has faded

/// All delays run on frame time and end with the use that they were meant for.
Task DisposeLater(Effect effect, int start, float seconds) {
    co_await engine::WaitForSeconds{seconds};
    // A use started as number 5 and returned early makes the count 6, and the next start makes it
    // 7. When the old delay wakes with its 5, it leaves the new use alone.
    if (effect && effect->start == start) effect->Dispose();
}

Task ParkLater(Effect effect, int start) {
    co_await engine::NextFrame{};
    // Checked after each wait, because the effect may have been destroyed or started again in the
    // meantime.
    if (!effect || effect->start != start) co_return;
    if (effect->meshEffect) {
        effect->meshEffect->SetVisible(false);
        effect->meshEffect->SetParent(effect->parent->object);
        effect->meshEffect->SetPosition(Parked);
    }
    // With trails, `inUse` stays true for another `TrailTime`, so the effect does not count as
    // free while they fade.
    if (!effect->trailRenderList.empty()) {
        co_await engine::WaitForSeconds{TrailTime};
        if (!effect || effect->start != start) co_return;
    }
    effect->Park();
}

}  // namespace

// Needs `meshEffect` set beforehand. The lists are only appended to, so a second call would enter
// every part twice.
void ZKMeshEffectWrapper::Initialize() {
    isHide = false;
    InitShader();
    for (engine::Particles* each : meshEffect->GetAllBelow<engine::Particles>())
        particleSystemList.emplace_back(each);
    for (engine::Trail* each : meshEffect->GetAllBelow<engine::Trail>())
        trailRenderList.emplace_back(each);
    Clear();
}

void ZKMeshEffectWrapper::InitShader() {
    for (engine::Renderer* each : meshEffect->GetAllBelow<engine::Renderer>())
        rendererList.emplace_back(each);
}

// Hides the objects that carry particles, which `StartParticleSystemObjects` shows again. The root
// is left out, since its visibility belongs to the start and the parking of the whole effect.
void ZKMeshEffectWrapper::Clear() {
    for (const auto& particles : particleSystemList) {
        if (!particles) {
            engine::Log::Warning("ParitcleSystem이 삭제되었습니다 - {0}", meshEffect ? meshEffect->name : "");
            continue;
        }
        particles->Clear();
        if (particles->object != meshEffect) particles->object->SetVisible(false);
    }
}

void ZKMeshEffectWrapper::StartParticleSystemObjects() {
    for (const auto& particles : particleSystemList)
        if (particles) particles->object->SetVisible(true);
}

void ZKMeshEffectWrapper::Hide(bool shown, bool forced) {
    // `forced` is for when `isHide` may not match what the renderers really show; they are then
    // set even if the value is the same.
    if (shown == isHide && !forced) return;
    isHide = shown;
    for (const auto& renderer : rendererList)
        if (renderer) renderer->SetEnabled(shown);
}

// Call this before `StartEffect`, which reads the unit's visibility to decide whether the
// renderers begin switched on. The unit keeps the effect listed until `Park` takes it off.
void ZKMeshEffectWrapper::SetEntity(ZKUnitEntity* unit) {
    linkedEntity = unit;
    if (unit) unit->AddUsedEffect(this);
}

// The new number also makes a return that is still waiting from the use before give up.
void ZKMeshEffectWrapper::Use() {
    inUse = true;
    ++start;
}

void ZKMeshEffectWrapper::StartEffect() {
    if (!meshEffect) return;
    Use();
    if (attacher) attacher->Follow();  // in its place in the first frame already
    meshEffect->SetVisible(true);
    StartParticleSystemObjects();
    Hide(!linkedEntity || linkedEntity->isUIVisible, true);  // whoever had it before may have been hidden
}

void ZKMeshEffectWrapper::StartEffect(float disposeDelay) {
    StartEffect();
    DisposeInDelay(disposeDelay);
}

// Takes the number of the current use, so it belongs after the start. Called before it, the delay
// would be stale by the time it woke.
void ZKMeshEffectWrapper::DisposeInDelay(float seconds) {
    engine::Start(parent, DisposeLater(this, start, seconds));
}

void ZKMeshEffectWrapper::Dispose() {
    // An effect that is already free is not parked twice. One still waiting to be parked is in
    // use, so a second call just begins that wait anew.
    if (!inUse) return;
    ++start;
    Clear();
    engine::Start(parent, ParkLater(this, start));
}

// Does the work of `ParkLater` without its waits, and does it even for an effect that is not in
// use. Raising `start` first stops a parking that is still under way.
void ZKMeshEffectWrapper::DisposeNow() {
    ++start;
    Clear();
    if (meshEffect) {
        meshEffect->SetVisible(false);
        meshEffect->SetParent(parent->object);
        meshEffect->SetPosition(Parked);
    }
    Park();
}

// Undoes what a use may have left behind: the unit's entry, the followed target and the scale.
// Otherwise the next user would inherit them.
void ZKMeshEffectWrapper::Park() {
    if (linkedEntity) linkedEntity->RemoveUsedEffect(this);
    linkedEntity = nullptr;
    if (attacher) attacher->SetTargetWithRotate(nullptr, false);
    if (meshEffect) meshEffect->SetLocalScale(engine::One);
    inUse = false;
}

ZKTransformMover& ZKMeshEffectWrapper::Attacher() {
    // Made on the first request and kept for later uses. It is added to `meshEffect`, so callers
    // check that first.
    if (!attacher) attacher = meshEffect->Add<ZKTransformMover>();
    return *attacher;
}

void ZKMeshEffectWrapper::SetToAttachOnTarget(engine::Object* target) {
    if (meshEffect) Attacher().SetTarget(target);
}
void ZKMeshEffectWrapper::SetToAttachOnTarget(engine::Object* target, float towardCamera) {
    if (meshEffect) Attacher().SetTarget(target, engine::Zero, towardCamera);
}
void ZKMeshEffectWrapper::SetToAttachOnTarget(engine::Object* target, engine::Vector3 offset) {
    if (meshEffect) Attacher().SetTarget(target, offset, 0);
}
void ZKMeshEffectWrapper::SetToAttachOnTargetWithRotate(engine::Object* target, bool rotate) {
    if (meshEffect) Attacher().SetTargetWithRotate(target, rotate);
}
void ZKMeshEffectWrapper::SetToGroundOf(ZKUnitEntity* unit, bool turns) {
    if (meshEffect) Attacher().SetGroundOf(unit, turns);
}

void ZKMeshEffectWrapper::SetNcCurveAnimationTime(float seconds) {
    if (meshEffect) engine::Curve::SetLength(meshEffect, seconds);
}
