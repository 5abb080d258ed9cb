#include "hud/battle/UIButtonAuto.h"

#include "ai/ZKPlayerControlAI.h"
#include "combat/ZKComponent_Buff.h"
#include "data/GameTerms.h"
#include "engine/base/Clock.h"
#include "engine/scene/Values.h"
#include "engine/system/Settings.h"
#include "hud/battle/BattleButton.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Skill.h"

static constexpr float tempCommandSeconds = 1;

static bool IsStored() {
    return GameTerms::Current()->mode == GameTerms::Mode::Challenge;
}

static void HandOver(bool toComputer) {
    if (ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton()) match->SetAutomatic(toComputer);
}

void UIButtonAuto::FirstFrame() {
    if (IsStored()) isAuto = engine::Settings::Int(ChallengeModeAutoKey) == 1;
    ShowAuto();
    if (isAuto) HandOver(true);
}

void UIButtonAuto::ShowAuto() {
    if (autoEffect) autoEffect->SetVisible(isAuto);
}

void UIButtonAuto::OnClick() {
    isAuto = !isAuto;
    isTempCommand = false;
    ShowAuto();
    HandOver(isAuto);
    if (IsStored()) engine::Settings::SetInt(ChallengeModeAutoKey, isAuto ? 1 : 0);
}

void UIButtonAuto::SetTempCommand(bool forOneOrder) {
    if (!isAuto) return;
    tempCommandTime = 0;
    isForOneOrder = forOneOrder;
    if (isTempCommand) return;
    isTempCommand = true;
    HandOver(false);
}

bool UIButtonAuto::IsCommandOver() const {
    using Command = ZKPlayerControlAI::Command;
    const ZKUnitEntity* hero = BattleButton::OwnHero();
    const ZKPlayerControlAI* agent = hero && hero->IsAlive() ? hero->PlayerAgent() : nullptr;
    if (!agent) return true;
    const bool isCasting = hero->Skill() && (hero->Skill()->IsSkillInProcess() || hero->Skill()->IsOrderWaiting());
    if (agent->isMoving || isCasting || hero->Buff()->IsBuffActive(ZKBuffDefine::TownPortalBuff)) return false;
    const ZKUnitEntity* target = agent->onTargetUnit;
    const bool isFighting = agent->currentActiveCommand == Command::ChaseTarget && target && target->IsAlive();
    const bool isDone = agent->newCommand == Command::Invalid && !isFighting;
    return tempCommandTime >= tempCommandSeconds || (isForOneOrder && isDone);
}

void UIButtonAuto::Frame() {
    if (!isTempCommand || !isAuto) return;
    tempCommandTime += engine::Clock::FrameTime();
    if (!IsCommandOver()) return;
    tempCommandTime = 0;
    isTempCommand = false;
    HandOver(true);
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUIButtonAuto() {
    engine::Describe<UIButtonAuto>("UIButtonAuto")
        .Fields<&UIButtonAuto::isAuto, &UIButtonAuto::autoEffect>()
        .Operations<&UIButtonAuto::OnClick>();
}
