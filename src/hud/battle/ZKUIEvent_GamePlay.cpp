#include "hud/battle/ZKUIEvent_GamePlay.h"

#include "data/GameInfo.h"
#include "engine/Log.h"
#include "sim/ZKFixedUpdator.h"

static void SetSpeed(float speed) {
    ZKFixedUpdator* updator = ZKFixedUpdator::Singleton();
    if (updator && !GameInfo::Singleton()->isMultiPlay()) updator->ChangeTimeSpeed(speed);
}

void ZKUIEvent_GamePlay::GameStop() {
    engine::Log::Debug("ZKUIEvent_GamePlay - GameStop");
    SetSpeed(0);
}
void ZKUIEvent_GamePlay::GameResume() {
    engine::Log::Debug("ZKUIEvent_GamePlay - GameResume");
    SetSpeed(1);
}

engine::Task ZKUIEvent_GamePlay::ShowResult(int) {
    co_await engine::WaitForSeconds{4.5f};
}
engine::Task ZKUIEvent_GamePlay::ShowResultCampaign(int clear) {
    return ShowResult(clear);
}
engine::Task ZKUIEvent_GamePlay::ShowResultArena(int clear) {
    return ShowResult(clear);
}
