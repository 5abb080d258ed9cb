#pragma once

#include "engine/scene/Tween.h"

/// Turns an object by its angles, so that it can go all the way round: an ordinary turn takes the short way.
class TweenRotation360 : public engine::Tween {
public:
    void Loaded() override;
    void TweenUpdate(float factor, bool isFinished);  // 0 at the start, 1 at the end
};

void RegisterTweenRotation360();
