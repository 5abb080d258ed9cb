#pragma once

#include "engine/scene/Object.h"

class ZKLandTouchHandler;
class ZKUnitEntity;

/// Taps on the battlefield as commands: where the player's champion walks and whom it attacks. Also marks the tapped
/// ground and the next target. What belongs to the one of the running match does nothing without it.
class ZKClickLandAndMove : public engine::Component {
public:
    static constexpr int Order = -10;  // before open aims: the release that answers one is no order as well
    static constexpr engine::Vector3 OUT_OF_VIEW{100, 100, 100};

    static ZKClickLandAndMove* Singleton() { return *singleton; }  // null outside a match
    static engine::Ref<ZKUnitEntity>& unitEntity();                // the local player's champion

    /// Off while a skill is being aimed: touches then neither move, nor attack, nor drag the camera.
    static void SetPriorityTouchActive(bool on);
    static bool TargetSelecting();  // touches pick units
    static void SetTargetSelecting(bool on);
    static bool LandPicking();            // taps on the ground move the champion
    static void SetLandPicking(bool on);  // never on while the player steers with the pad
    static bool CameraDraggingTouch();
    static void SetCameraDraggingTouch(bool on);
    static bool CameraZoomInOut();
    static void SetCameraZoomInOut(bool on);

    void Loaded() override;
    void Tick() override;
    void LateFrame() override;

    bool CheckInclusion(ZKUnitEntity* unit) const;  // whether it can be picked

    engine::Ref<engine::Object> pointerObject;       // on the tapped ground: two children with a clip each
    engine::Ref<engine::Object> targetSelectedMark;  // on the next target
    engine::Ref<ZKUnitEntity> selectedTarget;        // that has the mark
    bool initialized = false;

private:
    bool Initialize();
    bool AttackPickedUnit();  // true when any unit was picked
    void SendEvent_AttackTarget(ZKUnitEntity* target);
    void SendEvent_MoveToDestination(const ZKLandTouchHandler& land);
    void DisplayPointerOnGround(engine::Vector3 place);
    void DisplayTarget();
    void DisplayTargetNext();

    bool isTargetSelectingEnabled = true;
    bool isLandPickingEnabled = true;
    bool isCameraDraggingEnabled = false;
    bool isCameraZoomInOut = true;
    static inline engine::Single<engine::Ref<ZKClickLandAndMove>> singleton;
};

void RegisterZKClickLandAndMove();
