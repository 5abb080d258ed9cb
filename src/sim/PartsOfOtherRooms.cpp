// What units need to link while the rooms of their parts are being filled. Whoever lands one of these classes deletes
// its lines here; the linker names what is defined twice.

#include "data/RoomInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKComponent_Skill.h"

// ZKComponent_Skill

bool ZKComponent_Skill::Initialize() {
    return true;
}
void ZKComponent_Skill::UpdateStep(float) {}
void ZKComponent_Skill::OnEvent(ZKEventObject&) {}

ZKSkillScriptBase* ZKComponent_Skill::GetSkillBySlotType(int slot) const {
    constexpr int normalSlot = 5;
    if (slot == 0) return passiveSkill;
    if (slot == normalSlot) return normalAttack;
    return slot > 0 && slot <= static_cast<int>(specialAttack.size()) ? specialAttack[static_cast<size_t>(slot) - 1]
                                                                      : nullptr;
}

// ZKSkillScriptBase

bool ZKSkillScriptBase::Initialize() {
    return true;
}
void ZKSkillScriptBase::UpdateStep(float) {}
void ZKSkillScriptBase::OnChangeLevel(int) {}
bool ZKSkillScriptBase::PrimaryConditionCheck() {
    return true;
}
void ZKSkillScriptBase::SkillPerfectlyPreparedWithPrimaryCheck() {
    if (PrimaryConditionCheck()) SkillPerfectlyPrepared();
}
void ZKSkillScriptBase::InfoCollectingStage() {}
bool ZKSkillScriptBase::StartSkillProcessing() {
    return true;
}

// SkillPassiveDefault

bool SkillPassiveDefault::Initialize() {
    return true;
}
void SkillPassiveDefault::UpdateStep(float) {}
bool SkillPassiveDefault::RegisterObserver(ZKComponent_Combat*) {
    return false;
}
void SkillPassiveDefault::OnLevelUp() {}
void SkillPassiveDefault::OnDeath(ZKUnitEntity*) {}

// ZKGameWorldEvent

void ZKGameWorldEvent::RewardInPlayMoney(ZKUnitEntity*, ZKUnitEntity* receiver, int gold) {
    if (receiver->Inventory()) receiver->Inventory()->AddMoney(static_cast<float>(gold));
}

engine::Task ZKGameWorldEvent::OnGameCompletedResult(GameInfo::Team, ResultSubType) {
    co_return;
}

// RoomInfo

bool RoomInfo::CheckForTeamPlayerAllRetired(GameInfo::Team& gone) const {
    gone = GameInfo::Neutral;
    return false;
}
