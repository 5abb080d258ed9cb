// Walking, fighting, skills.

#include <algorithm>
#include <array>
#include <span>

#include "account/MyInfo.h"
#include "ai/ZKComponent_AI.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "data/TutorialStep.h"
#include "data/ZKLocalization.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Scene.h"
#include "engine/system/Phone.h"
#include "hud/battle/UIButtonSkill.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/UIJoystick.h"
#include "hud/input/ZKCameraManager.h"
#include "hud/input/ZKTouchMaster.h"
#include "map/ZKComponent_MoveControl.h"
#include "match/ZKGameManager.h"
#include "match/ZKGameMission_Campaign.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "net/Web.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "skills/SkillMoves.h"
#include "skills/ZKComponent_Skill.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/ScreenParts.h"

using engine::NextFrame;
using engine::Object;
using engine::Ref;
using engine::Task;
using engine::Vector3;
using engine::WaitForSeconds;
using engine::WaitUntil;

namespace {

// Leads the player through his first battle: walking, attacking, changing targets, using skills,
// and a last wave that ends it. `Tutorial3` checks that there is such a battle, hides the controls
// with `Begin` and then awaits the chapters in a fixed order, each of which relies on the state
// the one before has left. Chapters pause the match for most speeches and resume it for what he is
// to do. If one throws `LessonOver`, `LetGo` gives back the controls and the battle goes on;
// otherwise the progress is saved and he returns to the lobby.
constexpr const char *Pad = "VirtualPad", *Attack = "Skillbuttons/AttackButton",
                     *NextTarget = "Skillbuttons/TargetButton1", *FinalSkill = "Skillbuttons/SkillButton4";
constexpr std::array Aims{NextTarget, Attack};  // in the order in which they are pressed
constexpr std::array Skills{"Skillbuttons/SkillButton1", "Skillbuttons/SkillButton2", "Skillbuttons/SkillButton3",
                            FinalSkill, "Skillbuttons/SkillPassive"};

/// Waves come when the lesson wants them, and the match waits while it speaks.
struct FirstBattle {
    // These references aren't tested again later; `Tutorial3` makes sure of the mission, the hero
    // and the screen before it builds this.
    UITutorialPopup& lesson;
    ZKScene_GamePlay& match;
    ZKGameMission_Campaign& mission;
    ZKUnitEntity& hero;
    Ref<Object> screen;
    // What `ApplyBasicBuff` returned, kept for `RemoveBuff`; -1 until `Walk` has put the shields
    // on.
    std::array<int, 2> shields{-1, -1};

    void Begin();
    Task Walk();
    Task Strike();
    Task ChooseTarget();
    Task UseSkill();
    Task Fall();
    void LetGo();

private:
    void Show(const char* part, bool on) const { ShowPart(FindPart(screen, part), on); }
    void Enable(const char* button, bool on) const {
        if (auto* found = FindPart<engine::Button>(screen, button)) found->usable = on;
    }
    Task Present(std::span<const char* const> parts);
    Task WalkTo(Vector3 place);
    void KeepInSight(Vector3 place) const;
    Task Fight(int enemies);
    Task PressFinalSkill();
    static const std::vector<ZKUnitEntity*>& Enemies() { return ZKGameWorld::Singleton()->EnemyInfo()->ourUnitList; }
    // Counts the living alone, whatever else the list holds. An empty list gives 0, which ends a
    // `Fight` at once, so a wave has to be created before.
    static auto CountEnemies() { return std::ranges::count_if(Enemies(), &ZKUnitEntity::IsAlive); }
    static bool HasTarget() {
        const ZKUnitEntity* target = ZKGameWorld::Singleton()->Target;
        return target && target->IsAlive();
    }
};

/// A little at a time: what hasn't been explained isn't there yet.
void FirstBattle::Begin() {
    match.uiEvent->CloseSkillInfo();   // he was quick
    lesson.followBoardSprite = false;  // the battlefield stays bright
    ShowPart(lesson.tutorialCamera, true);
    if (Object* title = FindPart(screen, "StageTitle")) title->Destroy();  // lies over where he is to go
    for (const char* part : {"OptionButton", Pad, Attack, NextTarget})
        Show(part, false);
    for (const char* skill : Skills)
        Show(skill, false);
}

// The parts blink side by side, not in turn, so five take no longer than one. A blink lasts about
// a second (5 times 0.2), so all are done and visible when touches are let through after 1.5.
Task FirstBattle::Present(std::span<const char* const> parts) {
    lesson.SetTouchBlock(true);
    for (const char* part : parts)
        engine::Start(&lesson, lesson.Blink(FindPart(screen, part)));
    co_await WaitForSeconds{1.5f};
    lesson.SetTouchBlock(false);
}

/// A battlefield that the player has pushed away comes back.
void FirstBattle::KeepInSight(Vector3 place) const {
    constexpr float margin = -40;  // pixels
    const ZKCameraManager* rig = ZKCameraManager::Singleton();
    const engine::Camera* camera = engine::Camera::Main();
    // Both must hold: he has dragged the view himself, and the place has left it. The camera goes
    // back to the hero even when the place asked for is the waypoint.
    if (rig && camera && rig->currentState == ZKCameraManager::State::MoveWithDragging && !camera->Shows(place, margin))
        ZKCameraManager::GlideTo(&hero);
}

/// A player who stands still is shown how to walk.
Task FirstBattle::WalkTo(Vector3 place) {
    constexpr float near = 1.5f, patience = 1.5f;  // units, seconds
    const UIJoystick* pad = ZKTouchMaster::Pad();
    // Starts at the limit, so the hand shows from the first frames on. Once he has pushed the pad,
    // it comes back after 1.5 seconds of standing still.
    for (float idle = patience; hero.IsAlive();) {
        const Vector3 way = place - hero.Position();
        // Compares squares: he has arrived within 1.5 units, that is below 2.25 here.
        if (way.SqrLength() < near * near) break;
        const bool isPushed = pad && pad->position != engine::Vector2{};
        idle = isPushed ? 0 : idle + engine::Clock::FrameTime();
        if (idle > patience)
            lesson.PointPush(FindPart(screen, "VirtualPad/Knob"), {way.x, way.z}, idle - patience);
        else
            ShowPart(lesson.pointing, false);
        KeepInSight(place);
        KeepInSight(hero.Position());
        co_await NextFrame{};
    }
    ShowPart(lesson.pointing, false);
}

/// The fight lasts until no more enemies than these are left. A player who hesitates is shown how to attack.
Task FirstBattle::Fight(int enemies) {
    constexpr float patience = 2;  // seconds
    // Ends on the hero's death too, or the lesson would hang here. As in `WalkTo`, the first hint
    // comes without delay, and any action of his sets the wait back to 0.
    for (float idle = patience; CountEnemies() > enemies && hero.IsAlive();) {
        KeepInSight(hero.Position());
        idle = UITutorialPopup::IsBusy(hero) ? 0 : idle + engine::Clock::FrameTime();
        lesson.PointAt(FindPart(screen, Attack));
        ShowPart(lesson.pointing, idle > patience);
        co_await NextFrame{};
    }
    ShowPart(lesson.pointing, false);
}

Task FirstBattle::Walk() {
    constexpr float firstSecond = 1;
    const std::function<bool()> runs = [] { return ZKFixedUpdator::currentTime() > firstSecond; };
    co_await WaitUntil{runs};
    // With both on, neither physical nor magical damage hurts him while he learns. They stay until
    // `Fall` or `LetGo` removes them.
    shields = {hero.BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::ImmuneToPhysicalDamage),
               hero.BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::ImmuneToMagicalDamage)};
    match.SetPause();
    Ref<Object> waypoint = engine::Instantiate("Etc/WayPointMark", Vector3{0, 0.1f, 0});
    if (waypoint) waypoint->SetLocalScale(engine::One * 2);
    co_await lesson.Speech(201);
    co_await lesson.Speech(engine::Device::Handheld() ? 202 : 212, UITutorialPopup::Nickname());  // thumb or keys
    lesson.HideSpeech();
    if (const Object* pad = FindPart(screen, Pad))
        for (auto* sprite : pad->GetAllBelow<engine::Sprite>())
            sprite->color = {1, 1, 1, 1};
    co_await Present({&Pad, 1});
    match.SetResume();
    // The origin is where the waypoint was set, apart from its small height.
    co_await WalkTo({});
    if (UIJoystick* pad = ZKTouchMaster::Pad()) pad->SetActive(true);  // lets go: he is to stand still now
    hero.MoveControl()->Stop();
    if (waypoint) waypoint->Destroy();
}

Task FirstBattle::Strike() {
    mission.CreateMonsterForTutorial(0);
    for (const ZKUnitEntity* enemy : Enemies()) {
        // The match isn't paused during the next speech; stopping their AI is what holds the
        // enemies back until it has been read.
        enemy->AI()->StopAI(true);
        PlayIdle(enemy);
    }
    co_await lesson.Speech(203);
    lesson.HideSpeech();
    for (const ZKUnitEntity* enemy : Enemies())
        enemy->AI()->StopAI(false);
    co_await WaitForSeconds{1};
    match.SetPause();
    co_await lesson.Interrupt(204);
    lesson.HideSpeech();
    co_await Present({&Attack, 1});
    match.SetResume();
    // Returns with up to two enemies alive, for `ChooseTarget` to practise on; its own `Fight(0)`
    // waits for the rest.
    co_await Fight(2);
}

Task FirstBattle::ChooseTarget() {
    constexpr float pause = 0.5f;
    lesson.SetTouchBlock(true);
    co_await WaitForSeconds{1};
    match.SetPause();
    co_await lesson.Interrupt(205);
    lesson.HideSpeech();
    lesson.SetTouchBlock(false);
    // If `Focus` gives up while this is off, `LetGo` turns it on again.
    Enable(Attack, false);  // until its turn
    engine::Start(&lesson, lesson.Blink(FindPart(screen, NextTarget)));
    for (const char* button : Aims) {
        co_await lesson.Focus(screen, button);
        lesson.SetTouchBlock(true);
        co_await WaitForSeconds{pause};
        lesson.SetTouchBlock(false);
        // Takes effect after the first pass: the target button has been pressed, and the attack
        // button comes next, which couldn't be pressed otherwise.
        Enable(Attack, true);
    }
    match.SetResume();
    co_await Fight(0);
}

Task FirstBattle::UseSkill() {
    lesson.SetTouchBlock(true);
    co_await WaitForSeconds{1.5f};
    mission.CreateMonsterForTutorial(1);
    // Gives the new wave half a second of running match before the pause.
    co_await WaitForSeconds{0.5f};
    match.SetPause();
    lesson.SetTouchBlock(false);
    co_await lesson.Interrupt(206);
    lesson.HideSpeech();
    match.SetResume();
    // The match runs here until an attack has given him a living target, since the skills are
    // explained next. It also ends when the wave or the hero is dead, as no target would come
    // then.
    while (!HasTarget() && CountEnemies() > 0 && hero.IsAlive()) {
        lesson.PointAt(FindPart(screen, Attack));
        ShowPart(lesson.pointing, true);
        co_await NextFrame{};
    }
    ShowPart(lesson.pointing, false);

    match.SetPause();
    co_await Present(Skills);
    // The skill buttons just shown lie at the place of the speech; `HideSpeech` below moves it
    // back.
    lesson.RaiseSpeech();
    co_await lesson.Interrupt(207);
    const uint32_t champion = ZKUniqueCodeInfo::GetMiddleCode(hero.entityCode);
    co_await lesson.Speech(208);
    // The key is the champion's code with a 4 behind it: 12 gives "skillName124", the name of the
    // skill he is about to press.
    co_await lesson.Speech(209, ZKLocalization::getString("skillName" + engine::ToText(champion * 10 + 4)));
    lesson.HideSpeech();
    co_await PressFinalSkill();
    match.SetResume();
    co_await WaitForSeconds{2};
    match.SetPause();
    co_await lesson.Interrupt(210);
    lesson.HideSpeech();
    match.SetResume();
    co_await Fight(0);
    co_await lesson.Interrupt(211);
}

/// A tap, or a drag that aims. Who aims at nobody tries again: whether the skill is used shows once the match goes on.
Task FirstBattle::PressFinalSkill() {
    constexpr int mostTries = 3;
    Ref<UIButtonSkill> button = FindPart<UIButtonSkill>(screen, FinalSkill);
    for (int tries = 0; button && tries < mostTries && hero.Skill()->IsSkillUsable(button->slot); ++tries) {
        match.SetPause();
        lesson.AddFollowBoard(button->object, true);
        lesson.PointAt(button->object);
        ShowPart(lesson.pointing, true);
        // First the finger goes down, then it lifts; waiting for both lets him drag to aim before
        // the match goes on.
        while (!button->isPressed)
            co_await NextFrame{};
        while (button->isPressed)
            co_await NextFrame{};
        ShowPart(lesson.pointing, false);
        lesson.RemoveFollowBoard();
        match.SetResume();
        // The match needs a moment to carry out the skill before the loop asks again whether it is
        // still usable. After the third try the lesson goes on either way.
        co_await WaitForSeconds{0.3f};
    }
}

/// The last wave is too strong for him; a champion who beats it all the same has learned enough, too.
Task FirstBattle::Fall() {
    match.SetPause();
    lesson.HideSpeech();
    // Taken off before the wave comes, so that its blows count.
    for (const int shield : shields)
        hero.BasisBuff()->RemoveBuff(shield);
    match.SetResume();
    mission.CreateMonsterForTutorial(2);
    const std::function<bool()> isOver = [this] { return hero.LifePoint() <= 0 || CountEnemies() == 0; };
    co_await WaitUntil{isOver};
}

/// The battle goes on by its own rules, with everything at hand.
void FirstBattle::LetGo() {
    for (const char* part : {"OptionButton", Pad, Attack, NextTarget})
        Show(part, true);
    for (const char* skill : Skills)
        Show(skill, true);
    Enable(Attack, true);
    for (const int shield : shields)
        hero.BasisBuff()->RemoveBuff(shield);
    match.SetResume();
}

}  // namespace

Task UITutorialPopup::Tutorial3() {
    ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton();
    auto* mission = dynamic_cast<ZKGameMission_Campaign*>(match ? match->GetMissionObject() : nullptr);
    const ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen();
    if (!mission || !match->myCharacter || !screen) GiveUp("there is no battle");
    FirstBattle battle{*this, *match, *mission, *match->myCharacter, screen->GetBattleUI()};
    battle.Begin();
    try {
        co_await battle.Walk();
        co_await battle.Strike();
        co_await battle.ChooseTarget();
        co_await battle.UseSkill();
        co_await battle.Fall();
    } catch (const LessonOver&) {
        battle.LetGo();
        throw;
    }

    ShowPart(FindPart(object, "Night"), true);
    Web().TutorialStateUpdate(TutorialStep::FirstBattle);
    // The local copy is set along with the message to the server, so the lobby finds the new
    // progress without asking for it.
    MyInfo::Singleton()->tutorial = TutorialStep::FirstBattle;
    co_await WaitForSeconds{2};
    match->SetPause();  // the battle is not to be lost by its own rules, too
    ZKGameManager::Singleton()->ReturnToLobby(false);
}
