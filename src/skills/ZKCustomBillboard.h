#pragma once

#include "engine/scene/Object.h"

/// Keeps its object turned to the camera.
class ZKCustomBillboard : public engine::Component {
public:
    void FirstShown() override;
    void LateFrame() override;

    engine::Ref<engine::Object> cameraTransform;
    bool isTowardsCamera = false;  // stands `scaleValue` units nearer to it
    float scaleValue = 0;
    engine::Vector3 beforePos;  // where it was when first shown
};

void RegisterZKCustomBillboard();
