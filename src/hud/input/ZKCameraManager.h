#pragma once

#include "engine/base/Task.h"
#include "engine/scene/Object.h"

class ZKUnitEntity;
namespace engine {
class BoxCollider;
class Camera;
}  // namespace engine

/// Moves the match's camera over the battlefield: dragged by the player, after a unit, or to a point. Sits on the rig,
/// which slides over the ground; the camera is its child. Runs on frame time.
class ZKCameraManager : public engine::Component {
public:
    enum class State { DoNothing, MoveWithDragging, FollowTarget, OnForcedMove };

    static constexpr int Order = -20;  // whatever is placed on the screen over a thing in the world comes later
    static constexpr float DRAGGING_SPEED_DELTA_X = 2, DRAGGING_SPEED_DELTA_Z = 2;
    static constexpr float ZOOM_SPEED = 15;  // units a second

    static ZKCameraManager* Singleton() { return *singleton; }  // null outside a match

    // Without a camera they do nothing.
    static void SetCameraType(State state);
    static void SetFollowingTarget(ZKUnitEntity* unit);
    static void SetBlockTouchForSkill(bool blocked);  // no dragging while a skill is aimed
    static void SetCameraToPosition(engine::Vector3 position);
    static void ViewCameraToTargetCharacter();  // goes to whom it follows, at once
    static void GlideTo(ZKUnitEntity* unit);    // and follows it
    /// Begins to move there at that speed and goes on in the `next` state. True when it need not move at all.
    static bool SetCameraToPositionByVelocity(engine::Vector3 start, engine::Vector3 destination, float speed,
                                              State next);

    void Loaded() override;
    void FirstFrame() override;
    void LateFrame() override;

    State CurrentState() const { return currentState; }
    void SetCurrentState(State state) { currentState = state; }
    engine::Object* TransformOnMap() const { return object; }
    engine::Vector3 CameraColiderSize() const;
    void PerformNotOverMapBoundary();  // back inside the battlefield's edge
    void ZoomIn();                     // one step each
    void ZoomOut();
    void ShowIllEffect();

    State currentState = State::MoveWithDragging;
    engine::Ref<ZKUnitEntity> followingTarget;
    bool blockMoveEventForSkillTouch = false;
    engine::Ref<engine::Camera> attachedCamera;
    engine::Ref<engine::Object> cameraLocalCoordMin, cameraLocalCoordMax;  // where the camera is nearest and farthest
    engine::Ref<engine::BoxCollider> col;                                  // what is near enough to be seen
    bool initialized = false;

private:
    bool Initialize();
    engine::Object* ZoomLimit(const char* name, float distance);
    void MoveByDragging();
    void Follow();
    void LeaveTheDead();
    void LookAhead();
    float RoomForUpgrades() const;
    engine::Vector3 MiddleOfTheFight() const;
    void Zoom(float way);
    engine::Vector3 BetweenLimits(engine::Vector3 place) const;
    engine::Task MoveTo(engine::Vector3 destination, float speed, State next);

    engine::TaskHandle forcedMove;
    engine::Vector3 lead, leadSpeed;  // from the followed unit to where it looks; a second
    static inline engine::Single<engine::Ref<ZKCameraManager>> singleton;
};
