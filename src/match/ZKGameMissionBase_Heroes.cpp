/*
 * Prepares heroes for a match and reports how a squad's battle ended. PrepareSquadHero builds a
 * champion from an account record, and for the player's own one also uses TakeAsOwn before placing
 * it and FollowWithCamera afterwards. ReportResult is a coroutine that sends the result, keeps the
 * answer in Response and holds its caller back until a refusal has been read.
 */
#include "account/ChampInfo.h"
#include "ai/ZKComponent_AI.h"
#include "ai/ZKUnitBaseAI.h"
#include "combat/ZKComponent_Combat.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/ZKCameraManager.h"
#include "hud/input/ZKClickLandAndMove.h"
#include "match/ZKGameManager.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "net/Web.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"
#include "ui/HeldEffect.h"
#include "ui/MessageBox.h"

using Mission = ZKGameMissionBase;

// A draw below 50 means North, so 49 goes north and 50 goes south. A hero without a unit AI is
// left alone.
void Mission::ChooseLane(const ZKUnitEntity& hero) {
    ZKUnitBaseAI* agent = hero.AI() ? hero.AI()->UnitAI() : nullptr;
    if (!agent) return;
    const bool isNorth = ZKGameManager::Singleton()->RandomInt(0, 100) < 50;
    agent->currentRouteDirection = isNorth ? ZKUnitBaseAI::North : ZKUnitBaseAI::South;
}

void Mission::TakeAsOwn(ZKUnitEntity& hero) {
    // Adds the flag and keeps the other type bits.
    hero.typeCode |= ZKGameDataDefine::ENTITYTYPE_MY_CHARACTER;
    ZKClickLandAndMove::unitEntity() = &hero;
    ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton();
    // Clicks already command the hero at this point; only the scene's part is left out when there
    // is no scene.
    if (!scene) return;
    scene->myCharacter = &hero;
    if (scene->uiEvent) scene->uiEvent->AddInventoryObserver(hero.Inventory());
}

void Mission::FollowWithCamera(ZKUnitEntity& hero) {
    ZKCameraManager::SetFollowingTarget(&hero);
    ZKCameraManager::ViewCameraToTargetCharacter();
}

// Goes by the team's hero list, so heroes must be placed and listed before this is called.
void Mission::MarkStart(GameTerms::Team force) {
    for (const ZKUnitEntity* hero : ZKGameWorld::Singleton()->GetTeamInfoByForce(force)->contHero)
        HeldEffect::At(hero->Position(), "StartPointEffect", 8);
}

// Squads -------------------------------------------------------------------------------------------------------------

/// Squads fight with everything that a champion can learn in a match.
static void LearnEverything(ZKComponent_Skill& skills) {
    // The levels below add up to 4 + 4 + 4 + 2 = 14. Setting both counters to that sum leaves no
    // points to spend.
    skills.totalSkillPoint = skills.currentUsedUpSkillPoint = 14;
    constexpr int levels[] = {4, 4, 4, 2};
    // Champions with fewer slots learn only what they have, and empty slots are skipped.
    for (size_t slot = 0; slot < std::min(std::size(levels), skills.specialAttack.size()); ++slot) {
        if (ZKSkillScriptBase* skill = skills.specialAttack[slot]) skill->Learn(levels[slot]);
    }
}

// The record must have a finalStatus, since it is cloned without a check.
ZKUnitEntity* Mission::PrepareSquadHero(const std::shared_ptr<UserInfo>& user, GameTerms::Team force,
                                        const ChampInfo& record, bool isOwn, engine::Vector3 position) {
    ZKGameWorld* world = ZKGameWorld::Singleton();
    ZKUnitEntity* hero = isOwn ? world->GenerateUserHero(user, force) : world->GenerateAIHero(user, force);
    if (!hero) return nullptr;
    if (isOwn) TakeAsOwn(*hero);
    hero->level = static_cast<int8_t>(record.level);
    // A copy: the match must not change the account's own numbers.
    hero->Combat()->originalStatus = record.finalStatus->Clone();
    // Changed on the copy before RecalculateStatus, so that the recalculation starts from the new
    // range.
    hero->Combat()->originalStatus->SetSenseEnemyRange(ZKStatusData::VALUETYPE_CONSTANT, 20);
    hero->Combat()->RecalculateStatus(true);
    LearnEverything(*hero->Skill());
    hero->SetPosWithRenderer(position);
    hero->LookAt({});
    hero->TeamInfo()->contHero.push_back(hero);
    // Comes after the placing, so the camera turns to where the hero really stands.
    if (isOwn) FollowWithCamera(*hero);
    return hero;
}

// Results ------------------------------------------------------------------------------------------------------------

engine::Task Mission::ReportResult(Report send) {
    co_await engine::WaitForSeconds{1};
    // The request is only made here, after the second has passed. Response keeps its 0 until the
    // answer is in.
    Response = co_await Locked(send());
    if (Response == WebServerRequest::Success) co_return;
    MessageBox::Create("Notice", "ResultRefused", "", MessageBox::MB_OK);
    // Waits until no message box is open at all, not for this particular one.
    const std::function<bool()> isRead = [] { return !MessageBox::Current(); };
    co_await engine::WaitUntil(isRead);
}
