/*
 * Gives the tween a step of its own that blends the angles first and makes the rotation from them:
 * as rotations, 0 and 360 degrees are the same, and nothing would turn.
 */
#include "ui/TweenRotation360.h"

#include "engine/scene/Values.h"

void TweenRotation360::Loaded() {
    kind = engine::TweenKind::Own;
    hasFrom = true;
    step = [this](float factor, bool isFinished) { TweenUpdate(factor, isFinished); };
}

void TweenRotation360::TweenUpdate(float factor, bool) {
    object->SetLocalRotation(engine::Quaternion::FromEuler(engine::Slerp(from, to, factor)));
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterTweenRotation360() {
    engine::Describe<TweenRotation360>("TweenRotation360").Base<engine::Tween>();
}
