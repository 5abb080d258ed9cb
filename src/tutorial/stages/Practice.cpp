// The room before a match, and a match against weak opponents.

#include <algorithm>

#include "account/MyInfo.h"
#include "ai/ZKComponent_AI.h"
#include "ai/ZKUnitBaseAI.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/GameInfo.h"
#include "data/TutorialStep.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "hud/battle/UIFeaturePopup.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/ZKCameraManager.h"
#include "lobby/LobbyManager.h"
#include "lobby/MatchRoom.h"
#include "lobby/modes/UILobbyQuickMatch.h"
#include "match/ZKGameManager.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKGameWorldEvent.h"
#include "match/ZKScene_GamePlay.h"
#include "net/Web.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/ZKComponent_Skill.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/ScreenParts.h"

using engine::NextFrame;
using engine::Object;
using engine::Ref;
using engine::Task;
using engine::Vector3;
using engine::WaitForSeconds;

/// The player chooses as he likes; the hand only waits at the button that leads on, until he has gone.
static Task WaitAtStart(UITutorialPopup& lesson, Ref<UILobbyPanel> panel) {
    // The panel is tested each frame, as it may be closed or gone after any wait.
    while (panel && panel->IsOpen()) {
        const Object* start = panel->object->Find("Start");
        // As long as the button can't be touched, the hand is given nothing to point at.
        lesson.PointAt(UITutorialPopup::CanBeTouched(start) ? start : nullptr);
        co_await NextFrame{};
    }
    ShowPart(lesson.pointing, false);
}

Task UITutorialPopup::Tutorial6() {
    const LobbyManager* lobby = LobbyManager::Singleton();
    if (!lobby || !lobby->mainPanel) GiveUp("there is no way into a match");
    co_await Speech(401);
    HideSpeech();
    co_await Focus(lobby->mainPanel->object, "Menu1");
    SetTouchBlock(true);
    co_await WaitForSeconds{1};
    SetTouchBlock(false);
    // Started and not awaited: this lesson is over at once, while the hand goes on waiting beside
    // it until the panel closes.
    engine::Start(this, WaitAtStart(*this, lobby->quickMatchPanel.Get()));
}

// The room -----------------------------------------------------------------------------------------------------------

Task UITutorialPopup::Tutorial7() {
    Ref<MatchRoom> room = MatchRoom::Singleton();
    const GameInfo& game = *GameInfo::Singleton();
    // Leaves without GiveUp, since another kind of match is no failure.
    if (!room || game.mode != GameInfo::Mode::NormalMatch) co_return;  // with others there is no time for it
    ShowPart(tutorialCamera, true);
    SetTouchBlock(true);
    co_await WaitForSeconds{0.5f};
    SetTouchBlock(false);
    co_await Speech(501);
    co_await Speech(502);
    HideSpeech();
    // For champion 7 this is Room/Champions/List/7.
    const std::string champion = "Room/Champions/List/" + engine::ToText(TutorialManager::GetMainChamp());
    // Ends as soon as the first place holds any champion, not just the one pointed at. The entry
    // is looked up again each frame.
    for (ShowPart(pointing, true); game.champs[0] == 0; co_await NextFrame{})
        PointAt(FindPart(room->object, champion));  // he is free to take another one
    ShowPart(pointing, false);
    co_await Speech(503);
    co_await Speech(504);
    HideSpeech();
    co_await WaitForSeconds{0.1f};
    co_await Focus(room->object, "Room/Ready");
}

// The match ----------------------------------------------------------------------------------------------------------

namespace {

/// The champions of the computer stand still until the player has brought down a tower with his minions alone.
struct PracticeMatch {
    // References to objects of the running match. Tutorial8 fills the first five members by
    // position, so their order here must match the order there.
    UITutorialPopup& lesson;
    ZKUIEvent_GamePlay& view;
    ZKUnitEntity& hero;
    ZKGamePlay_TeamInfo &own, &enemy;
    // Counted when the struct is made, so it has to come after enemy. Fight compares the current
    // number with it to see that a tower has fallen.
    size_t towers = enemy.contTurret.size();
    // At 0 the first comparison can't look like a loss of life, so the match doesn't open with a
    // false warning.
    float life = 0;                                        // of the hero, a frame ago
    bool isWarned = false;                                 // of the towers
    // The number of each buff is kept because Release needs it to take away just that one.
    std::vector<std::pair<ZKUnitEntity*, int>> stunned{};  // with their buffs

    // Tutorial8 calls these in the order Begin, ShowField, ExplainUpgrades, Fight; Fight calls
    // Release itself.
    void Begin();
    Task ShowField();
    Task ExplainUpgrades();
    Task Fight();
    void Release();

private:
    void Stun(ZKUnitEntity& unit) {
        stunned.emplace_back(&unit, unit.BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned));
    }
    void Protect() const;
    bool IsStruckByTower();
    Task NextMoment();
    Task Look(Vector3 at, float seconds);
    const ZKUnitEntity* NextTower() const;
    bool HasMinionsAhead(const ZKUnitEntity& tower) const;
    void ShowWay(float idle) const;
};

// Runs once, before the pause. Weakens the other side, takes the player's allies out of sight and
// leaves him without skill points until the fight.
void PracticeMatch::Begin() {
    constexpr float ruined = 0.3f;  // of their life
    lesson.followBoardSprite = false;
    lesson.noSpeechBlind = true;
    ShowPart(lesson.tutorialCamera, true);
    ShowPart(FindPart(view.GetBattleUI(), "OptionButton"), false);
    Protect();
    for (ZKUnitEntity* ally : own.contHero) {
        if (ally == &hero) continue;
        // Allies are stunned and hidden, opponents only stunned. Release tells the two apart by
        // their team.
        Stun(*ally);
        ally->AnimComponent()->SetInvisible();
        ally->isUIVisible = false;
    }
    for (ZKUnitEntity* opponent : enemy.contHero) {
        Stun(*opponent);
        opponent->Combat()->RecalculateStatus(true);  // he came before the lesson, which weakens him
    }
    // A copy, so that adding the citadel doesn't change the team's own list of towers.
    std::vector<ZKUnitEntity*> buildings = enemy.contTurret;
    if (enemy.citadel) buildings.push_back(enemy.citadel);
    // A building with 5000 life at most is left with 1500.
    for (const ZKUnitEntity* building : buildings)
        building->Combat()->SetCurrentLifePoint(building->LifePointMax() * ruined);
    // Tutorial8 gives him the first point when the fight begins.
    hero.Skill()->SetTotalSkillPoint(0);
}

/// Towers and some skills get through to him all the same, and who comes back from death has lost his protection.
void PracticeMatch::Protect() const {
    // Called again every moment, so a state that is still active must be passed over, or a new
    // buff would be added each frame.
    for (const auto state : {ZKBasisBuffDefine::ImmuneToPhysicalDamage, ZKBasisBuffDefine::ImmuneToMagicalDamage})
        if (hero.IsAlive() && !hero.BasisBuff()->IsBuffActive(state)) hero.BasisBuff()->ApplyBasicBuff(state);
}

// Lets the champions go once the tower is down, or once the match ends without that.
void PracticeMatch::Release() {
    // The list is emptied as it is read, so a second call would find nothing to undo.
    for (const auto& [unit, buff] : std::exchange(stunned, {})) {
        unit->BasisBuff()->RemoveBuff(buff);
        if (unit->TeamInfo() != &own) continue;
        unit->AnimComponent()->ResetRenderState();
        unit->isUIVisible = true;
        // Brings the ally level with the player: with 900 against 200 he is given 700.
        ZKGameWorldEvent::RewardExperience(unit, hero.experience - unit->experience);  // of use to him at once
    }
}

Task PracticeMatch::Look(Vector3 at, float seconds) {
    lesson.HideSpeech();
    lesson.SetTouchBlock(true);
    // Without a camera the view stays where it is and the speeches simply follow one another.
    if (const ZKCameraManager* camera = ZKCameraManager::Singleton()) {
        const Vector3 from = camera->object->Position();
        // The speed comes from the distance, so each flight takes the given time: 30 units in half
        // a second need 60 units a second.
        ZKCameraManager::SetCameraToPositionByVelocity(from, at, engine::Distance(from, at) / seconds,
                                                       ZKCameraManager::State::DoNothing);
        // The move goes on by itself, and only the camera's state tells when it has ended.
        while (camera->currentState == ZKCameraManager::State::OnForcedMove)
            co_await NextFrame{};
    }
    lesson.SetTouchBlock(false);
}

/// The tower that stands nearest to the middle.
static Vector3 Front(const ZKGamePlay_TeamInfo& side) {
    // The middle is the origin, so the length of the position is the distance; its square gives
    // the same order.
    const auto from = [](const ZKUnitEntity* tower) { return tower->Position().SqrLength(); };
    const auto first = std::ranges::min_element(side.contTurret, {}, from);
    // A side without towers yields the origin.
    return first == side.contTurret.end() ? Vector3{} : (*first)->Position();
}

Task PracticeMatch::ShowField() {
    co_await lesson.Speech(601);
    co_await lesson.Speech(602);
    co_await Look(Front(own), 1);
    co_await lesson.Speech(603);
    // Halfway between the two front towers: with x at -20 and 30 the camera goes to x 5.
    co_await Look((Front(own) + Front(enemy)) / 2, 1);
    co_await lesson.Speech(604);
    co_await Look(enemy.citadel ? enemy.citadel->Position() : Front(enemy), 1);
    co_await lesson.Speech(605);
    co_await Look(hero.Position(), 0.5f);
    // Look leaves the camera in DoNothing, so it must be told to follow the player again.
    ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
}

Task PracticeMatch::ExplainUpgrades() {
    co_await lesson.Speech(606);
    co_await lesson.Speech(607);
    lesson.HideSpeech();
    // Both parts that are pressed here are looked for under this one object.
    Ref<Object> screen = view.GetBattleUI();
    co_await lesson.Focus(screen, "TrainSlot/Slot1");
    lesson.SetTouchBlock(true);
    co_await WaitForSeconds{0.5f};
    for (int text = 608; text <= 611; ++text)
        co_await lesson.Speech(text);
    lesson.HideSpeech();
    // Opens the first list from code, so that the entry pressed next is there.
    if (view.featureUpgradePopup) view.featureUpgradePopup->OnClickList1();
    co_await lesson.Focus(screen, "TrainSlot/UpgradePopup/List1");
    lesson.SetTouchBlock(true);
    co_await WaitForSeconds{0.5f};
    for (int text = 612; text <= 614; ++text)
        co_await lesson.Speech(text);
    lesson.HideSpeech();
}

/// The nearest one ahead, whosever it is: towers stand along the lanes.
const ZKUnitEntity* PracticeMatch::NextTower() const {
    constexpr float step = 4;
    // The line between the citadels tells which way is ahead; without both there is none.
    if (!own.citadel || !enemy.citadel) return nullptr;
    const Vector3 place = hero.Position(), forward = enemy.citadel->Position() - own.citadel->Position();
    const ZKUnitEntity* next = nullptr;
    for (const ZKGamePlay_TeamInfo* side : {&own, &enemy})
        for (const ZKUnitEntity* tower : side->contTurret) {
            const Vector3 way = tower->Position() - place;
            // The product is the way ahead times the length of forward, so the right side is
            // scaled likewise. With a length of 50 the limit is 200: a tower 3 units ahead gives
            // 150 and is skipped, one 5 units ahead gives 250 and counts. Height is left out.
            if (way.x * forward.x + way.z * forward.z < step * forward.Length()) continue;
            // Among those ahead the straight distance decides, not how far along the line they
            // stand.
            if (!next || way.SqrLength() < (next->Position() - place).SqrLength()) next = tower;
        }
    return next;
}

/// Without minions ahead the tower shoots at the player.
bool PracticeMatch::HasMinionsAhead(const ZKUnitEntity& tower) const {
    const auto distance = [&](const ZKUnitEntity& unit) { return (tower.Position() - unit.Position()).SqrLength(); };
    return std::ranges::any_of(own.ourUnitList, [&](const ZKUnitEntity* unit) {
        // Ahead means nearer to the tower than the player is; the other champions of his side
        // don't count.
        return unit->IsAlive() && !unit->IsHero() && distance(*unit) < distance(hero);
    });
}

/// The player spends his first point, then goes along a lane and strikes the first tower that isn't his, behind his
/// minions. When he stands about he is shown how.
void PracticeMatch::ShowWay(float idle) const {
    constexpr float patience = 4, near = 10, watched = 14;  // seconds, units
    const Object* screen = view.GetBattleUI();
    // Comes before the question of idleness, so an unspent first point is shown at once.
    if (hero.Skill()->TotalSkillPoint() == 1 && hero.Skill()->AvailableSkillPoint() == 1)
        return lesson.PointAt(FindPart(screen, "Skillbuttons/SkillButton1/SkillUp"));
    // No tower is sought until he has been idle for more than 4 seconds, nor while he is dead.
    const ZKUnitEntity* tower = idle > patience && hero.IsAlive() ? NextTower() : nullptr;
    if (!tower) return lesson.PointAt(nullptr);
    const Vector3 way = tower->Position() - hero.Position();
    const bool isHostile = tower->TeamInfo() == &enemy;
    // Within 14 units of a hostile tower and without minions he should wait, so the hand must not
    // urge him on.
    if (isHostile && way.Length() < watched && !HasMinionsAhead(*tower)) return lesson.PointAt(nullptr);
    // With minions ahead the hand shows the stick at 12 units and the attack button at 9. At his
    // own towers it is always the stick, which leads him past them.
    if (isHostile && way.Length() < near)
        lesson.PointAt(FindPart(screen, "Skillbuttons/AttackButton"));
    else
        lesson.PointPush(FindPart(screen, "VirtualPad/Knob"), {way.x, way.z}, idle - patience);
}

/// Since the last time.
bool PracticeMatch::IsStruckByTower() {
    // Stores the present life and takes the old one in one step. This has to come before the early
    // returns, or the next call would compare with an outdated value.
    const float before = std::exchange(life, hero.LifePoint());
    if (life >= before || hero.IsDead() || !ZKGameWorld::Singleton()->isGamePlayStarted) return false;
    // The loss alone doesn't tell who struck, so a hostile tower that has him as its target is
    // taken for the cause.
    return std::ranges::any_of(enemy.contTurret, [this](const ZKUnitEntity* tower) {
        const ZKUnitBaseAI* agent = tower->AI() ? tower->AI()->UnitAI() : nullptr;
        return agent && agent->onTargetUnit == &hero;
    });
}

/// A tower leaves him two or three seconds. The first time he is told in the middle of them how to get away.
Task PracticeMatch::NextMoment() {
    Protect();
    // The test for a blow stands first because it also keeps the remembered life up to date, even
    // when the warning has been given. isWarned is set only when he is really struck.
    if (IsStruckByTower() && !std::exchange(isWarned, true)) {
        lesson.PointAt(nullptr);
        // The match stands still while he reads, or the tower would go on shooting.
        view.GameStop();
        co_await lesson.Interrupt(616);
        lesson.HideSpeech();
        view.GameResume();
    }
    co_await NextFrame{};
}

/// Until the match is over.
Task PracticeMatch::Fight() {
    // Ends with a report or with the first tower lost: if it began with 6, at 5.
    for (float idle = 0; !lesson.HasReport() && enemy.contTurret.size() >= towers;) {
        // Idle time adds up in seconds and starts again at 0 whenever he does something.
        idle = UITutorialPopup::IsBusy(hero) ? 0 : idle + engine::Clock::FrameTime();
        ShowWay(idle);
        co_await NextMoment();
    }
    ShowPart(lesson.pointing, false);
    // Reached by both ways out of the loop, so nobody stays stunned.
    Release();
    // The hand is gone, but protection and the one warning go on to the end.
    while (!lesson.HasReport())
        co_await NextMoment();
}

}  // namespace

Task UITutorialPopup::Tutorial8() {
    // The match's objects are fetched only after loading, since they are used at once.
    while (!ZKScene_GamePlay::LoadingIsComplete())
        co_await NextFrame{};
    ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton();
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    if (!match->myCharacter || !match->uiEvent) GiveUp("there is no match");
    // Own team first, then the enemy's; swapped, the lesson would weaken the player's side.
    PracticeMatch practice{*this, *match->uiEvent, *match->myCharacter, *world->TeamInfo(), *world->EnemyInfo()};
    practice.Begin();
    // Hidden so that the camera's flight shows the whole field, and shown again before play
    // begins.
    Ref<Object> fog = engine::FindObject("Fog/Shroud");
    ShowPart(fog, false);
    SetTouchBlock(true);
    co_await WaitForSeconds{1};
    match->SetPause();
    SetTouchBlock(false);
    co_await practice.ShowField();
    try {
        co_await practice.ExplainUpgrades();
    } catch (const LessonOver& over) {  // the match is worth more than the rest of the words
        engine::Log::Warning("upgrades stay unexplained: {0}", over.why);
        Rest();
    }
    // Both outcomes of the explanation come through here, so a popup left open by an early end is
    // closed too.
    match->uiEvent->CloseFeatureUpgradePopup();
    match->SetResume();
    ShowPart(fog, true);
    // The match runs for up to 5 seconds before the fight is explained. A step that changes in
    // that time means the lesson has moved on, and the fight is left out.
    const int before = step;
    for (float waited = 0; waited < 5 && step == before; waited += engine::Clock::FrameTime())
        co_await NextFrame{};
    if (step == before) {
        // This single point is what makes ShowWay start with the skill button.
        match->myCharacter->Skill()->SetTotalSkillPoint(1);
        match->SetPause();
        noSpeechBlind = true;
        co_await Interrupt(615);
        HideSpeech();
        match->SetResume();
        co_await practice.Fight();
    }

    // The account and the server are given the same step before the lobby is called up.
    MyInfo::Singleton()->tutorial = TutorialStep::Practice;
    Web().TutorialStateUpdate(TutorialStep::Practice);
    ZKGameManager::Singleton()->ReturnToLobby(false);
}
