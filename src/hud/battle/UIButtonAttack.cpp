#include "hud/battle/UIButtonAttack.h"

#include "combat/ZKComponent_BasisBuff.h"
#include "engine/scene/Values.h"
#include "hud/battle/BattleButton.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKGameWorld.h"

void UIButtonAttack::FirstFrame() {
    lockSprite = object->Find("Lock");
    if (lockSprite) lockSprite->SetVisible(false);
}

void UIButtonAttack::Frame() {
    const ZKUnitEntity* hero = BattleButton::OwnHero();
    if (hero && hero->BasisBuff()) SetLock(hero->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Silence));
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

void UIButtonAttack::OnClick() {
    ZKGameWorld* world = ZKGameWorld::Singleton();
    if (!world || !BattleButton::OwnHero()) return;
    if (type == ChangeTarget) {
        world->ChangeTarget();
    } else {
        world->AutoTarget = true;
        world->Attack(nullptr);
    }
    BattleButton::ShowTouch(object);
}

// --------------------------------------------------------------------------------------------------------------------

template <>
struct engine::EnumNames<UIButtonAttack::Type> {
    static constexpr std::pair<std::string_view, UIButtonAttack::Type> all[] = {
        {"Attack", UIButtonAttack::Attack}, {"ChangeTarget", UIButtonAttack::ChangeTarget}};
};

void RegisterUIButtonAttack() {
    engine::Describe<UIButtonAttack>("UIButtonAttack")
        .Fields<&UIButtonAttack::type>()
        .Operations<&UIButtonAttack::OnClick>();
}
