/*
 * Starts a list of clips in the frame after or in which `isPlay` is set, then waits for the next
 * request.
 */
#include "skills/AnimationPlayer.h"

#include "engine/scene/Clips.h"
#include "engine/scene/Values.h"

void AnimationPlayer::Frame() {
    if (!isPlay) return;
    // Cleared first, so one request starts the clips once.
    isPlay = false;
    for (const ObjectClipPair& pair : objectList) {
        auto* clips = pair.model ? pair.model->Get<engine::Clips>() : nullptr;
        // A pair without a model or clips is skipped, and the others still play.
        if (clips) clips->Play(pair.anim);
    }
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterAnimationPlayer() {
    engine::Describe<AnimationPlayer::ObjectClipPair>("ObjectClipPair")
        .Fields<&AnimationPlayer::ObjectClipPair::model, &AnimationPlayer::ObjectClipPair::anim>();
    engine::Describe<AnimationPlayer>("AnimationPlayer")
        .Fields<&AnimationPlayer::objectList, &AnimationPlayer::isPlay>();
}
