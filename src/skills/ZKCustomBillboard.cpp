/*
 * Copies the camera's rotation to its object after each frame's other work and, if asked, draws
 * the object nearer to the camera.
 */
#include "skills/ZKCustomBillboard.h"

#include "engine/draw/Camera.h"
#include "engine/scene/Values.h"

void ZKCustomBillboard::FirstShown() {
    beforePos = object->Position();
}

void ZKCustomBillboard::LateFrame() {
    if (!cameraTransform && engine::Camera::Main()) cameraTransform = engine::Camera::Main()->object;
    if (!cameraTransform) return;
    object->SetRotation(cameraTransform->Rotation());
    if (!isTowardsCamera) return;
    // Measured from `beforePos`, not from the present position, or the shift would add up frame by
    // frame.
    object->SetPosition(beforePos + (cameraTransform->Position() - beforePos).Normalized() * scaleValue);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKCustomBillboard() {
    engine::Describe<ZKCustomBillboard>("ZKCustomBillboard")
        .Fields<&ZKCustomBillboard::isTowardsCamera, &ZKCustomBillboard::scaleValue>();
}
