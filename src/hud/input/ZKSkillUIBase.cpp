#include "hud/input/ZKSkillUIBase.h"

#include "hud/input/ZKClickLandAndMove.h"

void ZKSkillUIBase::StartGettingData() {
    ZKClickLandAndMove::SetPriorityTouchActive(false);
}

void ZKSkillUIBase::EndGettingData() {
    ZKClickLandAndMove::SetPriorityTouchActive(true);
}
