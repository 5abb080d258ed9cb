/*
 * Plays a sheet of pictures by shifting the texture of its renderers from cell to cell. Loaded
 * makes the counts usable and shows a first cell, and PlayAnimation resets the running state. From
 * then on Frame measures the time and calls NextFrame, which picks the cell, asks CountLoop at the
 * end of a round and has Apply write the cell to the materials.
 */
#include "skills/ZKUVAnimation.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Values.h"

static constexpr float AtOnce = 1000;  // longer than any frame

void ZKUVAnimation::Loaded() {
    if (mFilters.empty()) mFilters.emplace_back(Get<engine::Renderer>());
    // At least 1 each, since Apply divides by both counts and Frame by `fps`.
    clipWidthCount = std::max(clipWidthCount, 1);
    clipHeightCount = std::max(clipHeightCount, 1);
    fps = std::max(fps, 1);
    Apply();
}

void ZKUVAnimation::Shown() {
    if (isAutoStart && !isPlaying) PlayAnimation();
}

void ZKUVAnimation::PlayAnimation() {
    if (loopCount == 0) return;
    // `endFrame` is exclusive: 16 ends on frame 15.
    if (endFrame < 1 || endFrame > totalClipCount) endFrame = totalClipCount;
    sinceFrame = AtOnce;
    sinceStart = 0;
    isFirstDelay = preloopDelay != -1;
    isPlaying = forward = true;
    loopsDone = 0;
    // NextFrame steps before it shows, so this leads to frame 0.
    currentFrame = -1;
    for (const auto& mesh : mFilters)
        if (mesh) mesh->SetEnabled(true);
}

void ZKUVAnimation::StopAnimation() {
    isPlaying = false;
    if (currentLoopType == LoopType::Clamp || !offRenderAfterAnimation) return;
    for (const auto& mesh : mFilters)
        if (mesh) mesh->SetEnabled(false);
}

void ZKUVAnimation::Frame() {
    if (!isPlaying) return;
    const float passed = engine::Clock::FrameTime();
    if (isFirstDelay) {
        sinceStart += passed;
        isFirstDelay = sinceStart <= preloopDelay;
        return;
    }
    // One step at most per call, and the rest of the time is dropped: at 25 fps (0.04 s) and calls
    // 0.016 s apart, every third call steps.
    if (sinceFrame >= 1 / static_cast<float>(fps)) {
        NextFrame();
        sinceFrame = 0;
    }
    sinceFrame += passed;
}

bool ZKUVAnimation::CountLoop() {
    // With `loopCount` 2, the first round gives 1 < 2 and goes on, the second 2 < 2 and stops.
    if (loopCount == -1 || ++loopsDone < loopCount) return true;
    StopAnimation();
    return false;
}

void ZKUVAnimation::NextFrame() {
    if (currentLoopType == LoopType::Pingpong) {
        currentFrame += forward ? 1 : -1;
        // With frames 0 to 3 this shows 0 1 2 3 3 2 1 0 1: a round counts on the way back at
        // `startFrame`.
        if (forward && currentFrame >= endFrame) {
            currentFrame = endFrame - 1;
            forward = false;
        } else if (!forward && currentFrame <= startFrame) {
            currentFrame = startFrame;
            forward = true;
            if (!CountLoop()) return;
        }
    } else if (++currentFrame >= endFrame) {
        // Leaves before Apply, so the materials keep the last picture, which is how Clamp stays on
        // it.
        if (!CountLoop()) return;
        currentFrame = startFrame;
    }
    Apply();
}

void ZKUVAnimation::Apply() const {
    const engine::Vector2 cell{1 / static_cast<float>(clipWidthCount), 1 / static_cast<float>(clipHeightCount)};
    const auto column = static_cast<float>(currentFrame % clipWidthCount);
    const auto row = static_cast<float>(currentFrame / clipWidthCount);
    for (const auto& mesh : mFilters) {
        if (!mesh) continue;
        mesh->FirstMaterial()->textureScale = cell;
        // The shift counts from the bottom, rows from the top: frame 6 of a 4 by 4 sheet is column
        // 2, row 1, so {0.5, 0.5}.
        mesh->FirstMaterial()->textureShift = {column * cell.x, 1 - (row + 1) * cell.y};
    }
}

// --------------------------------------------------------------------------------------------------------------------

template <>
struct engine::EnumNames<ZKUVAnimation::LoopType> {
    using Type = ZKUVAnimation::LoopType;
    static constexpr std::pair<std::string_view, Type> all[] = {
        {"Normal", Type::Normal}, {"Clamp", Type::Clamp}, {"Pingpong", Type::Pingpong}};
};

void RegisterZKUVAnimation() {
    engine::Describe<ZKUVAnimation>("ZKUVAnimation")
        .Fields<&ZKUVAnimation::currentLoopType, &ZKUVAnimation::mFilters, &ZKUVAnimation::clipWidthCount,
                &ZKUVAnimation::clipHeightCount, &ZKUVAnimation::totalClipCount, &ZKUVAnimation::fps,
                &ZKUVAnimation::loopCount, &ZKUVAnimation::isAutoStart, &ZKUVAnimation::offRenderAfterAnimation,
                &ZKUVAnimation::startFrame, &ZKUVAnimation::endFrame, &ZKUVAnimation::preloopDelay>();
}
