/*
 * Writes `alpha` into the first material's tint each frame, with white as its colour, so a tint
 * set elsewhere is overwritten. Without a renderer nothing happens.
 */
#include "skills/AnimateAlpha.h"

#include "engine/draw/Renderer.h"
#include "engine/scene/Values.h"

void AnimateAlpha::Frame() {
    if (auto* renderer = Get<engine::Renderer>()) renderer->FirstMaterial()->colors["_TintColor"] = {1, 1, 1, alpha};
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterAnimateAlpha() {
    engine::Describe<AnimateAlpha>("AnimateAlpha").Fields<&AnimateAlpha::alpha>();
}
