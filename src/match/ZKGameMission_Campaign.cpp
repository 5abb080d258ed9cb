/*
 * Adds to the wave battle what a campaign stage needs: its starting places, stronger monsters by
 * difficulty, tutorial hooks and boss entrances. When a wave brings one of three bosses, OnMonster
 * raises IsBossScene, and whoever spawned the wave then calls PlayEntrance. That pauses the scene
 * and starts StartBossScene, which hides the living units, plays the intro, shows them again and
 * resumes. ShowResult sends the end of the stage and lets a waiting lesson finish on the same
 * answer.
 */
#include "match/ZKGameMission_Campaign.h"

#include "account/MyInfo.h"
#include "combat/ZKComponent_Combat.h"
#include "data/TutorialStep.h"
#include "data/ZKResInfo_UnitStatus.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "match/DungeonManager.h"
#include "match/ZKScene_GamePlay.h"
#include "match/bosses/BossScene.h"
#include "net/Web.h"
#include "sim/ZKGameWorld.h"
#include "tutorial/TutorialManager.h"

using Campaign = ZKGameMission_Campaign;

bool Campaign::Initialize() {
    initialized = true;
    ChangeStatus(Status::Activated);
    std::vector<engine::Vector3> places;
    // Without a chosen stage the squad is created with an empty list of places.
    if (const StageData* chosen = DungeonManager::Singleton()->getStage())
        for (const auto& [x, z] : chosen->spawn)
            places.push_back({x, 0, z});
    CreateSquad(3, places);
    return initialized;
}

void Campaign::EnterAccepted() {
    ZKGameMission_Waves::EnterAccepted();
    TutorialManager::StartAt(TutorialManager::Battle);
}

void Campaign::UpdateAccepted() {
    if (IsBossScene) return;
    ZKGameMission_Waves::UpdateAccepted();
    // Looks again because the update above may have spawned a boss, and OnMonster only sets the
    // flag.
    if (IsBossScene) PlayEntrance();
}

bool Campaign::IsHeld() const {
    return TutorialManager::isPlayTutorial();
}

// Numbers start at 0: with 3 waves, 0 to 2 are accepted and others do nothing. This path does not
// pass through UpdateAccepted, so it starts a boss's entrance itself.
void Campaign::CreateMonsterForTutorial(int number) {
    if (!stage || number < 0 || number >= WaveCount()) return;
    wave = number;
    SpawnWave();
    if (IsBossScene) PlayEntrance();
}

void Campaign::OnMonster(int, uint32_t code, ZKUnitEntity* monster) {
    if (!monster) return;
    // Music depends on the monster's own row, so a monster can have it without an entrance.
    if (const auto& row = monster->Combat()->linkedInfo; row && row->hasBossMusic) PlayBossMusic();
    const uint32_t kind = ZKUniqueCodeInfo::GetMiddleCode(code);
    if (kind != DungeonOneBossCode && kind != DungeonTwoBossCode && kind != DungeonThreeBossCode) return;
    mosterCode = kind;
    IsBossScene = true;
}

// Level is an index into Factors and must be 0, 1 or 2. At level 2, a life of 1000 becomes 2000;
// at level 1 it becomes 1200. Level 0 leaves the numbers as they are.
void Campaign::Strengthen(ZKUnitEntity& monster) {
    static constexpr float Factors[] = {1, 1.2f, 2};
    const int level = DungeonManager::Singleton()->Level();
    if (level == 0) return;
    const float factor = Factors[level];
    ZKStatusData& base = *monster.Combat()->originalStatus;
    base.SetLife(ZKStatusData::VALUETYPE_CONSTANT, base.LifeReal() * factor);
    base.SetPhysicalDamage(ZKStatusData::VALUETYPE_CONSTANT, base.PhysicalDamageReal() * factor);
    // The changes above are made to the base values, and this brings them into the current ones.
    monster.Combat()->RecalculateStatus(true);
}

// Bosses -------------------------------------------------------------------------------------------------------------

void Campaign::PlayEntrance() {
    ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton();
    scene->SetPause();
    engine::Start(scene, StartBossScene());
}

// Gives a fresh list of its own, so hiding or showing units does not touch the one being walked.
static std::vector<ZKUnitEntity*> LivingUnits() {
    std::vector<ZKUnitEntity*> units;
    for (ZKEntityObject* entity : ZKGameWorld::Singleton()->EntityManager()->contEntityList)
        if (auto* unit = dynamic_cast<ZKUnitEntity*>(entity); unit && unit->IsAlive()) units.push_back(unit);
    return units;
}

engine::Task Campaign::StartBossScene() {
    for (ZKUnitEntity* unit : LivingUnits())
        unit->HideEntity();
    const engine::Object* place = engine::FindObject("BossScene");
    BossScene* entrance = nullptr;
    if (place)
        for (engine::Component* component : place->Components())
            if (auto* boss = engine::As<BossScene>(component); boss && boss->Boss() == mosterCode) entrance = boss;
    if (entrance)
        co_await entrance->StartIntro();
    else
        engine::Log::Debug("Boss {0} has no entrance here", mosterCode);
    // Collected anew, so pointers from before the intro are not reused.
    for (ZKUnitEntity* unit : LivingUnits())
        unit->UnhideEntity();
    // Cleared before the scene resumes; UpdateAccepted does nothing while it is set.
    IsBossScene = false;
    ZKScene_GamePlay::Singleton()->SetResume();
}

/// The lessons that are battles end with the server's answer.
static engine::Task TellLesson(WebServerRequest::Answer answer) {
    co_await answer;
    // The step is read after the answer has come, not when the request is sent.
    const int step = MyInfo::Singleton()->tutorial;
    if (step == TutorialStep::FirstChampion || step == TutorialStep::Practice)
        TutorialManager::Singleton()->FinishStage();
}

engine::Task Campaign::ShowResult() {
    return ReportSquad([] {
        const auto answer = Web().DungeonFinish();
        // Both TellLesson and the caller wait for this one reply, so the request goes out only
        // once.
        engine::Start(ZKScene_GamePlay::Singleton(), TellLesson(answer));
        return answer;
    });
}
