#pragma once

#include <string>
#include <vector>

#include "engine/scene/Object.h"

/// Plays clips on several models of a scene at once when asked.
class AnimationPlayer : public engine::Component {
public:
    struct ObjectClipPair {
        engine::Ref<engine::Object> model;
        std::string anim;
    };

    void Frame() override;

    std::vector<ObjectClipPair> objectList;
    bool isPlay = false;  // the request; taken back when they play
};

void RegisterAnimationPlayer();
