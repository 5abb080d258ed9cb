#include "skills/AnimationPlayer.h"

#include "engine/scene/Clips.h"

void AnimationPlayer::Frame() {
    if (!isPlay) return;
    isPlay = false;
    for (const ObjectClipPair& pair : objectList) {
        auto* clips = pair.model ? pair.model->Get<engine::Clips>() : nullptr;
        if (clips) clips->Play(pair.anim);
    }
}
