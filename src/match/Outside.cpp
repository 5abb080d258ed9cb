/*
 * Passes what the battle has to tell or ask on to the screen, the game server and the player's
 * account, so that simulation code needs this class and none of theirs. The functions are static
 * and keep nothing of their own: each goes straight to a component of the unit, a singleton or a
 * static function. News of a recall or a return home is filtered here, so callers may report it
 * for any unit and only the player's own one has an effect.
 */
#include "match/Outside.h"

#include "account/ChampInfo.h"
#include "account/MyInfo.h"
#include "engine/base/Log.h"
#include "hud/battle/HitNumbers.h"
#include "hud/battle/ZKComponent_InfoUI.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/battle/ZKUILabel_PlayMessage.h"
#include "hud/input/ZKCameraManager.h"
#include "hud/input/ZKClickLandAndMove.h"
#include "hud/input/ZKSkillUIManager.h"
#include "match/ZKScene_GamePlay.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/Web.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKUnitEntity.h"
#include "tutorial/TutorialManager.h"

// The screen ---------------------------------------------------------------------------------------------------------

void Outside::AddStatusBar(ZKUnitEntity& unit) {
    unit.object->Add<ZKComponent_InfoUI>()->lengthScale = {0.8f, 0.8f};
}

engine::Vector3 Outside::PlaceForNumber(ZKUnitEntity& unit, engine::Vector2 size) {
    return HitNumbers::PlaceFor(unit, size);
}

bool Outside::TakePlaceOfSign(ZKUnitEntity& unit, engine::Vector3& place) {
    // Without a bar the answer is false and `place` stays as the caller passed it.
    auto* info = unit.object->Get<ZKComponent_InfoUI>();
    return info && info->TakePlaceOfSign(place);
}

void Outside::ChampionKilled(ZKUnitEntity* killer, ZKUnitEntity* victim, bool endsStreak) {
    using Banner = ZKUILabel_PlayMessage;
    Banner::Announce(Banner::Type::ChampionKill, {killer, victim});
    // A kill that ends a streak makes two announcements, the kill first and then the broken
    // streak, both with the pair in the order killer, victim.
    if (endsStreak) Banner::Announce(Banner::Type::Thwarted, {killer, victim});
}

void Outside::PlayerDied() {
    ZKSkillUIManager::TurnOffAll();
    ZKClickLandAndMove::SetPriorityTouchActive(true);
}

/// The battle screen of the unit's player; null for everybody else.
static ZKUIEvent_GamePlay* ScreenOf(const ZKUnitEntity& unit) {
    // A null from Screen() passes through as well, so the recall functions below test one pointer
    // for both cases.
    return unit.IsPlayer() ? ZKScene_GamePlay::Screen() : nullptr;
}

void Outside::RecallBegins(const ZKUnitEntity& unit) {
    if (ZKUIEvent_GamePlay* screen = ScreenOf(unit)) screen->SetRecallCounter(true);
}
void Outside::RecallGoesOn(const ZKUnitEntity& unit, float timeLeft) {
    if (ZKUIEvent_GamePlay* screen = ScreenOf(unit)) screen->SetRecallTime(timeLeft);
}
void Outside::RecallEnds(const ZKUnitEntity& unit) {
    if (ZKUIEvent_GamePlay* screen = ScreenOf(unit)) screen->SetRecallCounter(false);
}
void Outside::CameHome(const ZKUnitEntity& unit, engine::Vector3 place) {
    // Compares addresses: the camera jumps only for the very unit that the scene holds as its own
    // hero. While there is none yet, the comparison is simply false.
    if (&unit == ZKScene_GamePlay::OwnHero()) ZKCameraManager::SetCameraToPosition(place);
}

// The servers --------------------------------------------------------------------------------------------------------

bool Outside::FirstTurnIsDue() {
    return NetworkManager::Singleton()->isEvent(NetworkManager::GS_Event::StartTurn);
}
void Outside::SendTurnEvent(const std::vector<uint8_t>& bytes, int size) {
    NetworkManager::Singleton()->Game_SendTurnEvent(bytes, size);
}
void Outside::SendChecksum(int turn, int checksum) {
    NetworkManager::Singleton()->SendSync(turn, checksum);
}
void Outside::CaughtUp() {
    NetworkManager::Singleton()->gameServer->checkPing = true;
    ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
    // The target depends on a battle scene being there; the camera type set above applies in
    // either case.
    if (ZKScene_GamePlay::Singleton()) ZKCameraManager::SetFollowingTarget(ZKScene_GamePlay::OwnHero());
}
void Outside::RestoringEnded() {
    NetworkManager::Singleton()->setEvent(NetworkManager::GS_Event::StartGame);
}
void Outside::ReportFault(const std::string& error, const std::string& trace) {
    Web().ErrorLog(error, trace);
}

// The account --------------------------------------------------------------------------------------------------------

void Outside::TakeOwnStars(ZKUnitEntity& champion, uint32_t id) {
    const std::shared_ptr<ChampInfo> own = MyInfo::Singleton()->getChamp(id);
    // A champion that isn't owned, or has grade 0, keeps the grade, level and equipment that it
    // came with. The return hands on the void result of the log call and so skips the copying
    // below.
    if (!own || own->grade == 0) return engine::Log::Debug("TestMode");
    champion.cGrade = own->grade;
    champion.cLevel = own->level;
    champion.Inventory()->itemStatus = own->statusItems;
}
int Outside::PlayerLevel() {
    return MyInfo::Singleton()->user->level;
}
bool Outside::IsPractice() {
    // The singleton is reached only when a tutorial is being played; otherwise the first test
    // settles the answer.
    return TutorialManager::isPlayTutorial() && TutorialManager::Singleton()->IsPracticeMode();
}
