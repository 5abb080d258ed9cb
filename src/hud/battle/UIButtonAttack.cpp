#include "hud/battle/UIButtonAttack.h"

#include <utility>

#include "ai/ZKPlayerControlAI.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "engine/base/Clock.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Values.h"
#include "hud/battle/BattleButton.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/ZKTouchMaster.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"

using Command = ZKPlayerControlAI::Command;

/// From now on he finds his targets himself.
static void Fight(ZKGameWorld& world) {
    world.AutoTarget = true;
    world.Attack(nullptr);
}

void UIButtonAttack::FirstFrame() {
    if (lockSprite) lockSprite->SetVisible(false);
}

void UIButtonAttack::Frame() {
    const ZKUnitEntity* hero = BattleButton::OwnHero();
    if (!hero) return;
    if (hero->BasisBuff()) SetLock(hero->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Silence));
    if (auto* sprite = Get<engine::Sprite>()) sprite->grey = hero->IsDead();
    if (isPressed) GoOnAttacking();
}

void UIButtonAttack::SetLock(bool setlock) {
    if (setlock == isLock) return;
    isLock = setlock;
    if (lockSprite) lockSprite->SetVisible(setlock);

    const ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton();
    if (!match || !match->uiEvent) return;
    for (const size_t place : {3, 4, 5})
        if (UIButton_Player* portrait = match->uiEvent->PlayerInfo[place]; portrait && portrait->object->Shown())
            portrait->SetLock(setlock);
}

void UIButtonAttack::OnPress() {
    isPressed = true;
    isHeld = false;
    heldTime = 0;
}

/// The champion was told to stop, or has got to where he was sent.
static bool IsIdle(const ZKUnitEntity& hero) {
    const ZKPlayerControlAI* agent = hero.PlayerAgent();
    return agent && agent->newCommand == Command::Invalid && agent->currentActiveCommand == Command::Invalid;
}

/// A held button is an order to fight: at once, again when there is nobody left to strike, and after each walk.
void UIButtonAttack::GoOnAttacking() {
    constexpr float tapTime = 0.2f;
    heldTime += engine::Clock::FrameTime();
    ZKGameWorld* world = ZKGameWorld::Singleton();
    const ZKFixedUpdator* steps = ZKFixedUpdator::Singleton();
    if (heldTime < tapTime || !world || !steps || ZKTouchMaster::IsPadHeld()) return;
    const bool hasTarget = isHeld && world->Target && world->Target->IsAlive();
    if (hasTarget && !IsIdle(*BattleButton::OwnHero())) return;
    constexpr int answerTurns = 5;  // until an order has come back from the server
    if (steps->CurrentTurn() < orderTurn + (hasTarget ? answerTurns : 1)) return;
    isHeld = true;
    orderTurn = steps->CurrentTurn();
    Fight(*world);
}

void UIButtonAttack::OnClick() {
    ZKGameWorld* world = ZKGameWorld::Singleton();
    const ZKUnitEntity* hero = BattleButton::OwnHero();
    if (!world || !hero || std::exchange(isHeld, false)) return;
    if (type == ChangeTarget)
        world->ChangeTarget();
    else
        Fight(*world);
    const bool hasTarget = type == ChangeTarget ? world->TargetNext : world->Target;
    if (hasTarget || hero->IsDead())
        BattleButton::ShowTouch(object);
    else
        BattleButton::ShowNoTarget(object);
}

// --------------------------------------------------------------------------------------------------------------------

template <>
struct engine::EnumNames<UIButtonAttack::Type> {
    static constexpr std::pair<std::string_view, UIButtonAttack::Type> all[] = {
        {"Attack", UIButtonAttack::Attack}, {"ChangeTarget", UIButtonAttack::ChangeTarget}};
};

void RegisterUIButtonAttack() {
    engine::Describe<UIButtonAttack>("UIButtonAttack")
        .Fields<&UIButtonAttack::type, &UIButtonAttack::lockSprite>()
        .Operations<&UIButtonAttack::OnPress, &UIButtonAttack::OnRelease, &UIButtonAttack::OnClick>();
}
