#include "hud/battle/ZKUIEvent_GamePlay.h"

#include "data/GameInfo.h"
#include "engine/Log.h"
#include "sim/ZKFixedUpdator.h"

ZKUIEvent_GamePlay::ZKUIEvent_GamePlay(ZKScene_GamePlay& scene) : ownerScene(&scene) {}
ZKUIEvent_GamePlay::~ZKUIEvent_GamePlay() = default;

bool ZKUIEvent_GamePlay::Initialize() {
    return true;
}
void ZKUIEvent_GamePlay::SetMiniMap() {}
void ZKUIEvent_GamePlay::SetInformation() {}
void ZKUIEvent_GamePlay::InitializeTimeLabel() {}
void ZKUIEvent_GamePlay::InitBattleInfo() {}
void ZKUIEvent_GamePlay::Process() {}

bool ZKUIEvent_GamePlay::IsAutoMode() const {
    return false;
}
void ZKUIEvent_GamePlay::RequestTempCommand() {}

void ZKUIEvent_GamePlay::SetRespawnCounter(bool) {}
void ZKUIEvent_GamePlay::SetRespawnCoolTimeValue(float) {}
void ZKUIEvent_GamePlay::SetRecallCounter(bool) {}
void ZKUIEvent_GamePlay::SetRecallTime(float) {}
void ZKUIEvent_GamePlay::SetRewardValue(int) {}
void ZKUIEvent_GamePlay::UpdateHeroKillCount() {}

void ZKUIEvent_GamePlay::AddInventoryObserver(ZKComponent_Inventory*) {}
void ZKUIEvent_GamePlay::UpdateFeatureSlotState() {}
void ZKUIEvent_GamePlay::UpdateFeatureSlot(int) {}
engine::Vector3 ZKUIEvent_GamePlay::GetFeatureSlotPosition(int) const {
    return {};
}
void ZKUIEvent_GamePlay::OpenFeatureUpgradePopup(int) {}
bool ZKUIEvent_GamePlay::CloseFeatureUpgradePopup() {
    return false;
}
bool ZKUIEvent_GamePlay::CloseSkillInfo() {
    return false;
}
void ZKUIEvent_GamePlay::OnClickBack() {}
void ZKUIEvent_GamePlay::ShowBattleUI(bool) {}

void ZKUIEvent_GamePlay::UpdateMiniMap() {}
void ZKUIEvent_GamePlay::GenerateMinimapIcon(ZKUnitEntity*) {}
void ZKUIEvent_GamePlay::InitializeMiniMap(ZKUnitEntity*) {}
void ZKUIEvent_GamePlay::PingMiniMap(ZKUnitEntity*, UIButtonPing::TYPE) {}
void ZKUIEvent_GamePlay::UpdateBattleInfo() {}
void ZKUIEvent_GamePlay::SetFeatureIcon(engine::Object*, int, int, const Component_Feature::HeroFeatureSlot&) {}
int ZKUIEvent_GamePlay::GetTurretCount(GameInfo::Team) const {
    return 0;
}

void ZKUIEvent_GamePlay::SetResultModal() {}
void ZKUIEvent_GamePlay::ClearAllModal() {}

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
