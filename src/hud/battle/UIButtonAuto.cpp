#include "hud/battle/UIButtonAuto.h"

#include "ai/ZKComponent_AI.h"
#include "data/GameInfo.h"
#include "engine/base/Clock.h"
#include "engine/scene/Values.h"
#include "engine/system/Settings.h"
#include "hud/battle/BattleButton.h"
#include "sim/ZKUnitEntity.h"

static constexpr float tempCommandSeconds = 1;

static bool IsStored() {
    return GameInfo::Singleton()->mode == GameInfo::Mode::Challenge;
}

void UIButtonAuto::FirstFrame() {
    if (IsStored()) isAuto = engine::Settings::Int(ChallengeModeAutoKey) == 1;
    ShowAuto();
    if (isAuto) HandOver(true);
}

void UIButtonAuto::ShowAuto() {
    if (autoEffect) autoEffect->SetVisible(isAuto);
}

void UIButtonAuto::HandOver(bool toComputer) {
    using enum ZKComponent_AI::AIType;
    const ZKUnitEntity* hero = BattleButton::OwnHero();
    if (hero && hero->AI()) hero->AI()->SetAIType(toComputer ? Hero : Player, true);
}

void UIButtonAuto::OnClick() {
    isAuto = !isAuto;
    isTempCommand = false;
    ShowAuto();
    HandOver(isAuto);
    if (IsStored()) engine::Settings::SetInt(ChallengeModeAutoKey, isAuto ? 1 : 0);
}

void UIButtonAuto::SetTempCommand() {
    if (!isAuto) return;
    tempCommandTime = 0;
    if (isTempCommand) return;
    isTempCommand = true;
    HandOver(false);
}

void UIButtonAuto::Frame() {
    if (!isTempCommand || !isAuto) return;
    tempCommandTime += engine::Clock::FrameTime();
    if (tempCommandTime < tempCommandSeconds) return;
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
