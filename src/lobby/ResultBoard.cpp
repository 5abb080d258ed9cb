/*
 * Runs the end of a battle as a chain of coroutines that derived boards put together: surviving
 * heroes are posed before a new camera, a plate fades in, and a board grows below it. Waits go
 * through Pause, which a tap ends, and the shared flag isHurried then lets the following pauses of
 * the same sequence pass at once. ShowVictoryPose and ShowDefeat clear that flag, so a sequence
 * should begin with one of them. Buttons and the back key all leave through ZKGameManager, and the
 * back key counts only once isBack is set.
 */
#include "lobby/ResultBoard.h"

#include <algorithm>

#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "ai/ZKComponent_AI.h"
#include "data/GameInfo.h"
#include "data/ZKHeroDataDefine.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Tween.h"
#include "engine/scene/Values.h"
#include "engine/system/Input.h"
#include "lobby/ArenaResult.h"
#include "lobby/CampaignResult.h"
#include "lobby/UILevelUpPopup.h"
#include "map/ZKComponent_Pathfinder.h"
#include "match/ZKGameManager.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "sim/ZKEntityManager.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Animation.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::Object;
using engine::Task;
using engine::Tween;
using engine::TweenKind;

Object* ResultBoard::Part(std::string_view path) const {
    return FindPart(object, path);
}

// Time ---------------------------------------------------------------------------------------------------------------

Task ResultBoard::Pause(float seconds) {
    // A tap ends the loop before isHurried is assigned again, so the flag stays true and later
    // calls return without waiting a frame. The time is subtracted after each frame: at 0.05
    // seconds a frame, 0.4 seconds take about eight.
    for (float left = seconds; left > 0 && !isHurried; left -= engine::Clock::FrameTime()) {
        co_await engine::NextFrame{};
        isHurried = engine::Input::Primary().down;
    }
}

Task ResultBoard::ShowPlate(std::string name, float seconds) {
    object->SetVisible(true);
    ShowPart(Part(name), true);
    // The fade needs a start at zero, set after the object becomes visible and before the tween
    // begins.
    engine::SetAlpha(object, 0);
    Tween::Alpha(object, 1, 1);
    co_await Pause(seconds);
}

Task ResultBoard::ShowBoard(std::string plate, std::string board) {
    Object* title = Part(plate);
    // The plate moves for 0.7 seconds but the pause below lasts 0.4, so the plate is still moving
    // when this task ends.
    Tween::Run(title, TweenKind::Scale, {0.75f, 0.75f, 1}, 0.7f);
    Tween::Run(title, TweenKind::Position, {0, 32, 0}, 0.7f);
    Object* shown = Part(board);
    ShowPart(shown, true);
    Tween::RunFrom(shown, TweenKind::Scale, {0, 0, 1}, engine::One, 0.4f);
    co_await Pause(0.4f);
}

// The heroes ---------------------------------------------------------------------------------------------------------

static void Pose(ZKUnitEntity& hero, float x) {
    // AI and pathfinding are stopped before the hero is placed, or they could walk him out of the
    // picture again.
    if (hero.AI()) hero.AI()->StopAI(true);
    if (hero.PathAISystem()) hero.PathAISystem()->Stop();
    hero.isUIVisible = false;
    if (hero.AnimComponent()) hero.AnimComponent()->PlayAnimation("Win");
    hero.SetPosWithRenderer({x, 0, 0});
    // Negative z looks towards the result camera, which stands at z -12.
    hero.SetFacingDirectionImm({0, 0, -1});
}

/// Only the winners are in the picture: whoever else lies on the battlefield would hang in the sky.
static void HideOthers(const std::vector<ZKUnitEntity*>& winners) {
    for (ZKEntityObject* entity : ZKEntityManager::Singleton()->contEntityList)
        if (auto* unit = dynamic_cast<ZKUnitEntity*>(entity); unit && !std::ranges::count(winners, unit))
            unit->HideEntity();
}

static void MakeCamera() {
    auto* camera = Object::Make("ResultCamera")->Add<engine::Camera>();
    camera->object->SetPosition({0, 4.7f, -12});
    camera->object->SetLocalEuler({12.5f, 0, 0});
    camera->fov = 30;
    camera->depth = 1;
    camera->background = {0, 0, 0, 1};
    engine::Instantiate("Lobby/Place/VictorySky");
    // The interface is drawn after the result camera, whose depth is 1, so plate and board stay in
    // front of the heroes.
    if (engine::Camera* screen = engine::Camera::Interface()) screen->depth = 2;
}

Task ResultBoard::ShowVictoryPose() {
    // Places from the middle outwards, so each count stands evenly: three heroes get 0, -2.5 and
    // 2.5, two get -2 and 2. The odd row has five places, which is also the limit for heroes
    // taken; the even row needs only four.
    static constexpr float odd[] = {0, -2.5f, 2.5f, -5, 5}, even[] = {-2, 2, -4, 4};
    std::vector<ZKUnitEntity*> alive;
    for (ZKUnitEntity* hero : ZKGameWorld::Singleton()->TeamInfo()->contHero)
        if (hero->IsAlive() && alive.size() < std::size(odd)) alive.push_back(hero);
    const float* places = alive.size() % 2 == 1 ? odd : even;
    for (size_t i = 0; i < alive.size(); ++i)
        Pose(*alive[i], places[i]);
    HideOthers(alive);
    MakeCamera();
    isHurried = false;
    // This wait ignores taps, unlike the Pause after it, so a tap left over from the battle
    // doesn't skip the pose.
    co_await engine::WaitForSeconds{1};  // in which fingers still fight
    co_await Pause(2);
}

static void ShowHero(const Object* row, const ZKUnitEntity* hero) {
    ShowPart(FindPart(row, "Empty"), !hero);
    ShowPart(FindPart(row, "Icon"), hero != nullptr);
    if (!hero) return;
    const uint32_t id = ZKUniqueCodeInfo::GetMiddleCode(hero->entityCode);
    if (auto* icon = FindPart<engine::Picture>(row, "Icon")) {
        icon->texture = ZKHeroDataDefine::HeroPortrait(id);
        icon->grey = hero->IsDead();
    }
    // The portrait comes from the hero in the battle, but grade and level from the player's own
    // champion. Without one the two labels keep their text.
    const auto champ = MyInfo::Singleton()->getChamp(id);
    if (!champ) return;
    SetText(FindPart<engine::Label>(row, "Icon/Star/Label"), engine::ToText(champ->grade));
    SetText(FindPart<engine::Label>(row, "Icon/Level/Label"), engine::Format("lv.{0}", champ->level));
}

void ResultBoard::ShowChampList(const Object* block) {
    const Object* table = FindPart(block, "Table");
    if (!table) return;
    const auto& heroes = ZKGameWorld::Singleton()->TeamInfo()->contHero;
    for (int i = 0; i < table->ChildCount(); ++i) {
        // The rows set the count: those beyond the last hero are shown empty, and heroes beyond
        // the last row aren't listed.
        const auto at = static_cast<size_t>(i);
        ShowHero(table->Child(i), at < heroes.size() ? heroes[at] : nullptr);
    }
}

// Defeat -------------------------------------------------------------------------------------------------------------

Task ResultBoard::ShowDefeat() {
    isHurried = false;
    // Hidden first, because ShowPlate makes the whole object visible. The button is hidden by
    // itself so that it doesn't appear together with its board.
    for (const char* part : {"Board", "BoardDefeat", "BoardDefeat/ButtonNext"})
        ShowPart(Part(part), false);
    ZKSoundContainer::PlayFanfare("VC_Defeat");
    co_await ShowPlate("Lose", 1);
    co_await ShowBoard("Lose", "BoardDefeat");
    ShowPart(Part("BoardDefeat/ButtonNext"), true);
}

// Leaving ------------------------------------------------------------------------------------------------------------

void ResultBoard::Frame() {
    if (engine::Input::Down(engine::Key::Escape)) OnClickBack();
}

void ResultBoard::OnClickNext() {
    ZKGameManager::Singleton()->ReturnToLobby(true);
}

void ResultBoard::OpenTip(int tip) {
    // The tip is stored before leaving, so that it is already there when the lobby opens.
    GameInfo::Singleton()->SetOpenTip(tip);
    ZKGameManager::Singleton()->ReturnToLobby(HaveTipsAnAd());
}

void ResultBoard::OnClickBack() {
    // The order decides who gets the key: a lock swallows it, then an open message box takes it,
    // then the level-up popup. Only when none of them does may the board close.
    if (MessageBox::IsLock() || MessageBox::OnClickBack() || UILevelUpPopup::OnClickBack() || !isBack) return;
    // Cleared first, so a second press can't leave twice. OnClickNext is virtual, so a derived
    // board's own way out is used.
    isBack = false;
    OnClickNext();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterResultBoards() {
    engine::Describe<ResultBoard>("ResultBoard")
        .Operations<&ResultBoard::OnClickNext, &ResultBoard::OnClickTip1, &ResultBoard::OnClickTip2>();
    engine::Describe<CampaignResult>("CampaignResult").Base<ResultBoard>().Operations<&CampaignResult::OnClickRetry>();
    engine::Describe<ArenaResult>("ArenaResult").Base<ResultBoard>();
}
