#include "skills/AnimateAlpha.h"

#include "engine/draw/Renderer.h"

void AnimateAlpha::Frame() {
    if (auto* renderer = Get<engine::Renderer>()) renderer->FirstMaterial()->colors["_TintColor"] = {1, 1, 1, alpha};
}
