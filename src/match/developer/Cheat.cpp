/*
 * Holds a panel of test commands for a match, a view of the hero's status, and coroutines that
 * stun or silence a unit for a while. DebugGui draws the main button and goes on to DrawCommands
 * while isCheat is on; DrawState follows in either case. The player's hero is fetched anew at each
 * drawing and may be null. FirstFrame clears useCheat and destroys the object, which takes the
 * panel away with it.
 */
#include "match/developer/Cheat.h"

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Combat.h"
#include "engine/base/Text.h"
#include "engine/interface/DebugGui.h"
#include "engine/scene/App.h"
#include "engine/scene/Clips.h"
#include "match/ZKGameWorldEvent.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKEntityManager.h"
#include "sim/ZKEntityObject.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/ZKComponent_Animation.h"

namespace gui = engine::gui;

void Cheat::FirstFrame() {
    useCheat = false;
    // Takes the whole object, with whatever else sits on it.
    object->Destroy();
}

void Cheat::DebugGui() {
    gui::SetFontSize(30, 30, 30);
    if (gui::Button({200, 200, 200, 100}, "CHEAT")) isCheat = !isCheat;
    if (isCheat) DrawCommands();
    DrawState({10, static_cast<float>(engine::App::Current()->Height() / 2), 400, 700}, ZKScene_GamePlay::OwnHero());
}

void Cheat::DrawCommands() {
    const auto changeSpeed = [](float speed) {
        if (ZKFixedUpdator* updator = ZKFixedUpdator::Singleton()) updator->ChangeTimeSpeed(speed);
    };
    if (gui::Button({200, 310, 200, 100}, "LevelUp")) ZKGameWorldEvent::ConsoleLevelUp();
    if (gui::Button({200, 420, 200, 100}, "Super")) isSuper = !isSuper;
    if (gui::Button({200, 530, 200, 100}, "Time Max")) changeSpeed(20);
    if (gui::Button({200, 640, 200, 100}, "Time Normal")) changeSpeed(1);
    if (gui::Button({200, 750, 200, 100}, "Skill Reset")) ZKGameWorldEvent::ResetMySkill();

    ZKUnitEntity* hero = ZKScene_GamePlay::OwnHero();
    // Tested after the buttons, so a press on Super counts at once. The values below are renewed
    // at each drawing while the panel is open; switching Super off puts none of them back here.
    if (!isSuper || !hero) return;
    ZKComponent_Combat& combat = *hero->Combat();
    combat.SetCurrentPhysicalDamage(100000);
    combat.SetCurrentMagicalDamage(100000);
    combat.SetCurrentLifePoint(combat.CurrentLifePointMax());
    combat.SetCurrentMagicPoint(combat.CurrentMagicPointMax());
}

void Cheat::DrawState(const engine::Rect& place, ZKUnitEntity* entity) {
    // The entity may be null, but one that is given needs a combat component and a final status.
    if (entity) gui::Label(place, entity->Combat()->finalStatus->ToString());
}

void Cheat::UnitEntityState() {
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    if (!world || !world->isGamePlayStarted) return;
    if (gui::Button("Select Entity")) openPopup = !openPopup;
    if (openPopup) {
        gui::BeginScroll({}, 300, 300);
        // An entity without an object gets a button with no text.
        for (const ZKEntityObject* entity : world->EntityManager()->contEntityList)
            gui::Button(entity->object ? entity->object->name : "");
        gui::EndScroll();
    }
    const ZKUnitEntity* hero = ZKScene_GamePlay::OwnHero();
    const ZKComponent_Animation* animation = hero ? hero->AnimComponent() : nullptr;
    if (!animation || !animation->selfAnimation) return;
    float y = 400;
    for (const engine::ClipState& state : animation->selfAnimation->States()) {
        gui::Label({0, y, 300, 20},
                   engine::Format("{0} {1} layer {2}", state.enabled ? "●" : " ", state.Name(), state.layer));
        // Rows are 20 high with a gap of 1, so they start at 400, 421, 442.
        y += 21;
    }
}

engine::Task Cheat::unitStun(ZKUnitEntity* unit) {
    ZKComponent_BasisBuff* buffs = unit->BasisBuff();
    // The number is kept for RemoveBuff. The unit must outlast the two seconds, as buffs is used
    // again after the wait.
    const int buff = buffs->ApplyBasicBuff(ZKBasisBuffDefine::Type::Stunned);
    co_await engine::WaitForSeconds{2};
    buffs->RemoveBuff(buff);
}

engine::Task Cheat::SilenceTime(ZKUnitEntity* targetUnit, float silenceTime) {
    // No coroutine of its own: it hands on the task of SilenceUnit.
    return SilenceUnit(targetUnit, silenceTime);
}
