/*
 * Runs a stage in which a squad faces numbered waves of monsters, and reports how it ended.
 * CreateSquad fetches the stage and places the heroes, EnterAccepted sets the clock, and
 * UpdateAccepted then counts the living, decides the outcome and releases waves. Wave numbers
 * start at 0, and -1 means that none has come. Entering success or failure stores the result in
 * DungeonManager before starting ShowResult, which derived classes supply and for which
 * ReportSquad does the sending and leaving.
 */
#include "match/ZKGameMission_Waves.h"

#include <algorithm>

#include "account/ChampInfo.h"
#include "account/ChampSkinManager.h"
#include "account/MyInfo.h"
#include "ai/ZKComponent_AI.h"
#include "ai/ZKUnitBaseAI.h"
#include "combat/ZKComponent_Combat.h"
#include "data/GameInfo.h"
#include "data/ZKHeroDataDefine.h"
#include "hud/battle/ZKComponent_InfoUI.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/ZKCameraManager.h"
#include "match/Dungeon.h"
#include "match/DungeonManager.h"
#include "match/ZKGameManager.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "match/ZKStageInitializer.h"
#include "net/Web.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKComponent_Skill.h"
#include "ui/ZKSoundContainer.h"

using engine::Vector3;
using Waves = ZKGameMission_Waves;

static constexpr float Pause = 3, Longest = 60;  // seconds between waves

static float Now() {
    return ZKFixedUpdator::currentTime();
}
static ZKGamePlay_TeamInfo& Team(GameInfo::Team force) {
    return *ZKGameWorld::Singleton()->GetTeamInfoByForce(force);
}

Waves::ZKGameMission_Waves(GameInfo::Mode mode, Information missionInfo) {
    type = mode;
    linkedInformation = std::move(missionInfo);
}

int Waves::WaveCount() const {
    // With no stage the count is 0, so UpdateAccepted fails the mission when the first wave is due
    // and SpawnWave is not reached with a null stage.
    return stage ? static_cast<int>(stage->waveList.size()) : 0;
}

// Set-up -------------------------------------------------------------------------------------------------------------

void Waves::CreateSquad(size_t size, const std::vector<Vector3>& places) {
    if (const Dungeon* dungeon = Dungeon::Current()) dungeon->Light();
    stage = DungeonManager::Singleton()->getStage();
    for (size_t slot = 0; slot < std::min(size, places.size()); ++slot) {
        const uint32_t champion = GameInfo::Singleton()->champs[slot];
        // An empty slot leaves its place vacant; later heroes do not move up.
        if (!champion) continue;
        auto user = std::make_shared<UserInfo>(0, ZKHeroDataDefine::HeroName(champion));
        user->hero = champion;
        user->skin = ChampSkinManager::Singleton()->GetSelectedSkin(champion);
        std::shared_ptr<ChampInfo> record = MyInfo::Singleton()->getChamp(champion);
        // A champion without a record on the account gets a fresh one.
        if (!record) record = std::make_shared<ChampInfo>(champion);
        PrepareSquadHero(user, GameInfo::Blue, *record, slot == 0, places[slot]);
    }
    ZKSoundContainer::PlayBGM("BGM_Campaign");
}

void Waves::EnterAccepted() {
    MarkStart(GameInfo::Blue);
    ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
    if (const ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton())
        ZKCameraManager::SetFollowingTarget(scene->myCharacter);
    wave = -1;
    // The clear time runs from startTime, so this first pause is not part of it.
    nextWaveTime = startTime = Now() + Pause;
    StartMission();
}

// Waves --------------------------------------------------------------------------------------------------------------

void Waves::CountUnits() {
    const auto count = [](const std::vector<ZKUnitEntity*>& units, auto counts) {
        return static_cast<int>(std::count_if(units.begin(), units.end(), counts));
    };
    // Blue counts living heroes alone, so other units cannot keep a beaten squad in the match; Red
    // counts whatever still lives.
    BlueCount = count(Team(GameInfo::Blue).contHero, [](auto* unit) { return unit->IsAlive() && unit->IsHero(); });
    RedCount = count(Team(GameInfo::Red).ourUnitList, [](auto* unit) { return unit->IsAlive(); });
}

void Waves::UpdateAccepted() {
    // Done before the check for IsHeld, so the counts stay current while waves are held back.
    if (wave >= 0) CountUnits();
    if (IsHeld()) return;
    const bool isLast = wave + 1 >= WaveCount();
    if (wave >= 0) {
        // Tested before Red, so a last hero and a last monster falling in the same step mean
        // defeat.
        if (BlueCount == 0) return ChangeStatus(Status::Failed);
        if (RedCount == 0) {
            if (isLast) return ChangeStatus(Status::Succeeded);
            // The minimum keeps the deadline from sliding while Red stays empty. A wave released
            // at 10 sets 70; beaten at 30, it brings the next to 33, and a step at 31 still yields
            // 33, not 34. Beaten at 69, the next stays at 70.
            nextWaveTime = std::min(nextWaveTime, Now() + Pause);
        }
    }
    if (Now() < nextWaveTime) return;
    // The last wave has run out its 60 seconds with monsters still alive, or there are no waves at
    // all.
    if (isLast) return ChangeStatus(Status::Failed);
    RefillMagic();
    ++wave;
    nextWaveTime = Now() + Longest;
    OnWave();
    SpawnWave();
}

/// As much as the heroes have life.
void Waves::RefillMagic() {
    for (const ZKUnitEntity* hero : ZKGameWorld::Singleton()->TeamInfo()->contHero)
        if (hero->IsAlive()) hero->Combat()->SetCurrentMagicPoint(hero->LifePointMax());
}

void Waves::SpawnWave() {
    const auto number = static_cast<size_t>(wave);
    const auto& levels = stage->Levels();
    for (int slot = 0; slot < StageData::Slots; ++slot) {
        const auto i = static_cast<size_t>(slot);
        const int code = stage->waveList[number][i];
        // -1 marks an empty slot. A wave without levels or positions spawns nothing and so counts
        // as beaten in the next step, unless other Red units live.
        if (code == -1 || number >= levels.size() || number >= stage->spawnList.size()) continue;
        const auto [x, z] = stage->spawnList[number][i];
        ZKUnitEntity* monster = SpawnMonster(static_cast<uint32_t>(code), levels[number][i], {x, 0, z});
        if (monster && stage->isBoss && wave + 1 == WaveCount() && slot == StageData::BossSlot) MakeBoss(*monster);
        // Called even when the monster could not be built, so overrides have to expect null.
        OnMonster(slot, static_cast<uint32_t>(code), monster);
    }
}

void Waves::MakeBoss(ZKUnitEntity& monster) {
    constexpr int blows = 5;  // as if dealt before: else he falls before they have brought him to his skill
    if (auto* bar = monster.object->Get<ZKComponent_InfoUI>()) bar->BecomeBoss();
    if (ZKUnitBaseAI* agent = monster.AI()->UnitAI()) agent->normalAttackCount = blows;
}

void Waves::PlayBossMusic() {
    ZKSoundContainer::PlayBGM("BGM_Boss");
}

ZKUnitEntity* Waves::SpawnMonster(uint32_t EntityCode, int level, Vector3 pos) {
    ZKUnitEntity* monster = ZKGameWorld::Singleton()->GenerateNonPlayerCharacter(EntityCode, GameInfo::Red);
    if (!monster) return nullptr;
    // Held in eight signed bits, so stage levels must not exceed 127.
    monster->level = static_cast<int8_t>(level);
    monster->Combat()->SetUnitStatus(monster->level);
    monster->Combat()->SetLevel(monster->level);
    if (monster->Skill()) monster->Skill()->LearnSpecials(DungeonManager::Singleton()->Level() + 1);
    // Comes after level, status and skills, so that an override finds them already set.
    Strengthen(*monster);
    if (ZKUnitBaseAI* agent = monster->AI()->UnitAI()) agent->sparesHeroes = false;  // else a servant is a wall
    monster->SetPosWithRenderer(pos);
    monster->LookAt({});
    monster->Activate(ZKEntityObject::ActivationType::Activated);
    return monster;
}

// The outcome --------------------------------------------------------------------------------------------------------

void Waves::EnterSucceeded() {
    DungeonManager* dungeons = DungeonManager::Singleton();
    dungeons->SetResult(Stars());
    // Seconds as text: a first wave at 13 and a victory at 95 give "82".
    dungeons->clearTime = std::to_string(engine::ToInt(Now() - startTime));
    engine::Start(ZKScene_GamePlay::Singleton(), ShowResult());  // ends with the battle
}

void Waves::EnterFailed() {
    DungeonManager* dungeons = DungeonManager::Singleton();
    dungeons->SetResult(0);
    // The letter tells a fallen squad from time run out, and the number is the zero-based wave:
    // "D2" means that the squad died in the third wave.
    dungeons->clearTime = (BlueCount < 1 ? "D" : "T") + std::to_string(wave);
    engine::Start(ZKScene_GamePlay::Singleton(), ShowResult());  // ends with the battle
}

engine::Task Waves::ReportSquad(Report send) {
    GameInfo::Singleton()->BeginResult().gameTime = engine::ToInt(time_ElapsedStartMission);
    co_await ReportResult(std::move(send));
    if (Response != WebServerRequest::Success) {
        // Undoes the result stored on entering success or failure, since the server has not
        // confirmed it.
        DungeonManager::Singleton()->TakeBackResult();  // else he can enter neither this stage nor the next one
        co_return ZKGameManager::Singleton()->ReturnToLobby(false);
    }
    // Without a screen the results are skipped, but the stage is still left; otherwise leaving
    // waits until the screen's task is done.
    if (ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen())
        co_await screen->ShowResultCampaign(DungeonManager::Singleton()->Result());
    ZKStageInitializer::Leave();
}
