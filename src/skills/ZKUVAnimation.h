#pragma once

#include <vector>

#include "engine/scene/Object.h"

namespace engine {
class Renderer;
}

/// Shows the frames of a sheet of pictures one after another, row by row from the top.
class ZKUVAnimation : public engine::Component {
public:
    enum class LoopType {
        Normal,
        Clamp,  // stays on its last frame
        Pingpong,
    };

    void Loaded() override;
    void Shown() override;
    void Frame() override;
    void PlayAnimation();
    void StopAnimation();

    LoopType currentLoopType = LoopType::Normal;
    std::vector<engine::Ref<engine::Renderer>> mFilters;  // shown together; none: the own one
    int clipWidthCount = 4, clipHeightCount = 4;          // columns and rows
    int totalClipCount = 16;
    int fps = 60;
    int loopCount = -1;  // -1: for ever, 0: never plays
    bool isAutoStart = true;
    bool offRenderAfterAnimation = true;
    int startFrame = 0, endFrame = 0;  // `endFrame` 0: all of them
    float preloopDelay = -1;           // seconds before the first frame; -1: none

    int currentFrame = 0;
    bool isPlaying = false;

private:
    void NextFrame();
    bool CountLoop();  // false when it was the last one
    void Apply() const;

    bool forward = true, isFirstDelay = false;
    int loopsDone = 0;
    float sinceFrame = 0, sinceStart = 0;  // seconds
};

void RegisterZKUVAnimation();
