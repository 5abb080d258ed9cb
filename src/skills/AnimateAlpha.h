#pragma once

#include "engine/scene/Object.h"

/// Makes its renderer as clear as `alpha` says, which a clip or the scene may lead.
class AnimateAlpha : public engine::Component {
public:
    void Frame() override;

    float alpha = 1;
};

void RegisterAnimateAlpha();
