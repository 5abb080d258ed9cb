/*
 * Runs an arena fight from placing the two formations to showing the result. Initialize places the
 * fighters with their AI stopped, and EnterAccepted fixes the start and end on the match clock.
 * UpdateAccepted releases the AI once the start is reached, then sums up each side's life at every
 * step to find the outcome. The resulting state calls End, which starts ShowResult on the scene to
 * report to the server, show the result and leave.
 */
#include "match/ZKGameMission_Arena.h"

#include "account/ArenaInfo.h"
#include "account/MyInfo.h"
#include "ai/ZKComponent_AI.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/ZKCameraManager.h"
#include "match/Dungeon.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "match/ZKStageInitializer.h"
#include "net/Web.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKComponent_Animation.h"
#include "ui/ZKSoundContainer.h"

using Arena = ZKGameMission_Arena;

static const ZKGamePlay_TeamInfo& Team(GameTerms::Team force) {
    return *ZKGameWorld::Singleton()->GetTeamInfoByForce(force);
}

Arena::ZKGameMission_Arena(Information missionInfo) {
    type = GameTerms::Mode::Arena;
    linkedInformation = std::move(missionInfo);
}

// Set-up -------------------------------------------------------------------------------------------------------------

bool Arena::Initialize() {
    initialized = true;
    ChangeStatus(Status::Activated);
    if (const Dungeon* dungeon = Dungeon::Current()) dungeon->Light();
    // Without arena data no one is placed and both maximums stay 0.
    if (MyInfo::Singleton()->arena)
        for (GameTerms::Team force : {GameTerms::Blue, GameTerms::Red})
            Place(force);
    // Must follow Place, which adds up the maximums.
    BlueHP = BlueHPMax;
    RedHP = RedHPMax;
    ZKSoundContainer::PlayBGM("BGM_Arena");
    return initialized;
}

void Arena::Place(GameTerms::Team force) {
    constexpr int skinStep = 1000;
    const bool isBlue = force == GameTerms::Blue;
    ArenaInfo& arena = *MyInfo::Singleton()->arena;
    // The player's side comes from the second stored formation, the opponent's from the opponent's
    // own data.
    const ArenaInfo::Formation& formation = isBlue ? arena.formation[1] : arena.getOpponent().formation;
    const Dungeon* dungeon = Dungeon::Current();
    if (!dungeon) return;
    const auto& places = isBlue ? dungeon->PositionA : dungeon->PositionB;
    // Entries beyond the dungeon's places are ignored, as are places beyond the formation's end.
    for (size_t i = 0; i < std::min(formation.size(), places.size()); ++i) {
        // An entry holds skin and champion in one number: 2014 is champion 14 with skin 2, as 2014
        // % 1000 = 14 and 2014 / 1000 = 2. Zero or less is an empty place.
        if (formation[i] <= 0) continue;
        const auto champion = static_cast<uint32_t>(formation[i] % skinStep);
        const auto record = isBlue ? MyInfo::Singleton()->getChamp(champion) : arena.getOpponent().getChamp(champion);
        if (!record) continue;
        auto user = std::make_shared<UserInfo>(0, record->name());
        user->hero = champion;
        user->skin = formation[i] / skinStep;
        ZKUnitEntity* hero = PrepareSquadHero(user, force, *record, false, {places[i].x, 0, places[i].y});
        if (!hero) continue;
        // The hero is prepared with isOwn false, so TakeAsOwn does not run and the scene's
        // character is set here. Nothing sets it when the first place yields no hero.
        if (isBlue && i == 0)
            if (ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton()) scene->myCharacter = hero;
        (isBlue ? BlueHPMax : RedHPMax) += hero->LifePointMax();
        // Holds the fighter still until the first step of the fight in UpdateAccepted.
        hero->AI()->StopAI(true);
        hero->AnimComponent()->PlayAnimation("Idle");
    }
}

void Arena::EnterAccepted() {
    constexpr float standing = 2, fighting = 99;  // seconds
    MarkStart(GameTerms::Blue);
    // The camera's own behaviour is switched off before it is put over the middle.
    ZKCameraManager::SetCameraType(ZKCameraManager::State::DoNothing);
    ZKCameraManager::SetCameraToPosition({});
    // Entered at clock time 10, the fight starts at 12 and ends after 111.
    startTime = ZKFixedUpdator::currentTime() + standing;
    endTime = startTime + fighting;
}

// The fight ----------------------------------------------------------------------------------------------------------

void Arena::UpdateAccepted() {
    const float now = ZKFixedUpdator::currentTime();
    // Read before StartMission, so that this one step still counts as the first and wakes the
    // units.
    const bool isFirstStep = !isMissionStarted;
    if (isFirstStep) {
        if (now < startTime) return;
        StartMission();
    }
    // Does two jobs in one pass: it adds up the life of the living and, on the first step, lets
    // the AI go.
    const auto sumUp = [isFirstStep](const std::vector<ZKUnitEntity*>& units, bool heroesOnly) {
        float life = 0;
        for (const ZKUnitEntity* unit : units) {
            if (isFirstStep && unit->AI()) unit->AI()->StopAI(false);
            if (unit->IsAlive() && (!heroesOnly || unit->IsHero())) life += unit->LifePoint();
        }
        return life;
    };
    // Blue counts heroes alone, while Red counts every unit on its list, so Red is beaten only
    // when its other units are dead too.
    BlueHP = sumUp(Team(GameTerms::Blue).contHero, true);
    RedHP = sumUp(Team(GameTerms::Red).ourUnitList, false);
    // Checked before Red, so a step in which both sides fall is a defeat, and so is running out of
    // time.
    if (BlueHP == 0 || endTime < now) return ChangeStatus(Status::Failed);
    if (RedHP == 0) ChangeStatus(Status::Succeeded);
}

// Result -------------------------------------------------------------------------------------------------------------

void Arena::End(int result) {
    Result = result;
    engine::Start(ZKScene_GamePlay::Singleton(), ShowResult());  // ends with the battle
}

/// Who is still alive: "1,0,1".
static std::string ListSurvivors(const std::vector<ZKUnitEntity*>& units) {
    std::string list;
    // Heroes only, because Red's list may hold other units, which would shift the positions in the
    // string.
    for (const ZKUnitEntity* unit : units)
        if (unit->IsHero()) list += std::string(list.empty() ? "" : ",") + (unit->IsAlive() ? "1" : "0");
    return list;
}

engine::Task Arena::ShowResult() {
    if (const auto& arena = MyInfo::Singleton()->arena) {
        rank = arena->rank;
        recode = arena->recode;
    }
    const std::string blue = ListSurvivors(Team(GameTerms::Blue).contHero);
    const std::string red = ListSurvivors(Team(GameTerms::Red).ourUnitList);
    // The references are good for as long as they are used: both strings live in this coroutine's
    // frame, which is suspended until ReportResult is done.
    const Report send = [this, &blue, &red] {
        return Web().ArenaFinish(Result, engine::ToInt(time_ElapsedStartMission), blue, red);
    };
    co_await ReportResult(send);
    if (ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen()) co_await screen->ShowResultArena(Result);
    // Last, since the result screen belongs to the battle's scene.
    ZKStageInitializer::Leave();
}
