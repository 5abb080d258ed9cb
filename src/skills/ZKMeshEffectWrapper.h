#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Ref.h"

class ZKMeshEffectContainer;
class ZKTransformMover;
class ZKUnitEntity;
namespace engine {
class Label;
class Object;
class Particles;
class Renderer;
class Trail;
}  // namespace engine

/// One effect of the cache. Presentation only: the simulation places and starts it and never reads it back.
class ZKMeshEffectWrapper : public engine::Referable {
public:
    void Initialize();
    void InitShader();
    void Clear();
    void Hide(bool shown, bool forced = false);  // true shows
    void SetEntity(ZKUnitEntity* unit);          // shows and hides with the unit

    void StartEffect();                    // until it is given back
    void StartEffect(float disposeDelay);  // seconds of frame time
    void Dispose();                        // back to the pool once its last pictures are gone
    void DisposeNow();
    void DisposeInDelay(float seconds);

    // Follows a point.
    void SetToAttachOnTarget(engine::Object* target);
    void SetToAttachOnTarget(engine::Object* target, float towardCamera);
    void SetToAttachOnTarget(engine::Object* target, engine::Vector3 offset);
    void SetToAttachOnTargetWithRotate(engine::Object* target, bool rotate);
    void SetToGroundOf(ZKUnitEntity* unit, bool turns);
    void SetNcCurveAnimationTime(float seconds);

    void Park();  // free again, under the container

    std::vector<engine::Ref<engine::Renderer>> rendererList;
    std::vector<engine::Ref<engine::Particles>> particleSystemList;
    std::vector<engine::Ref<engine::Trail>> trailRenderList;
    bool isHide = false;  // the last value given to `Hide`
    int uid = -1;
    engine::Ref<engine::Object> meshEffect;  // what is seen
    bool inUse = false;
    int start = 0;  // counts its uses, so that a late return never takes it from the next one
    ZKMeshEffectContainer* parent = nullptr;
    engine::Ref<ZKTransformMover> attacher;
    engine::Ref<ZKUnitEntity> linkedEntity;
    engine::Ref<engine::Label> storage;  // of an effect that shows a number

private:
    void Use();
    void StartParticleSystemObjects();
    ZKTransformMover& Attacher();
};
