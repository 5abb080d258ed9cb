/*
 * Drives the options that can be opened during a match. The switches take their first values from
 * the account and write each change straight back to it. Opening pauses a single-player match and
 * closing resumes it, while an online match isn't touched. Giving up closes the popup first and
 * then asks in a task of its own; a yes sends a request online, and leaves for the lobby
 * otherwise. Each frame turns the mission's time for the next vote into a countdown that blocks
 * the surrender button.
 */
#include "hud/battle/UIOptionPopup.h"

#include "account/MyInfo.h"
#include "data/GameTerms.h"
#include "data/RoomInfo.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Values.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/UIJoystick.h"
#include "hud/input/ZKClickLandAndMove.h"
#include "hud/input/ZKInputEvent_GamePlay.h"
#include "match/ZKGameManager.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKScene_GamePlay.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "sim/ZKGameWorld.h"
#include "tutorial/TutorialManager.h"
#include "ui/MessageBox.h"

void UIOptionPopup::FirstFrame() {
    const MyInfo* account = MyInfo::Singleton();
    if (vpad) vpad->SetQuiet(account->VirtualPad());
    if (music) music->SetQuiet(account->PlaySoundBGM());
    if (effect) effect->SetQuiet(account->PlaySoundFX());
    if (console) console->SetVisible(engine::Log::DebugLines());
}

void UIOptionPopup::Frame() {
    // Starts from 0 in each frame, so in single play, or before there is a mission, the button
    // stays usable and the timer hidden.
    time = 0;
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    // Both times are on the tick clock; UIVotePopup sets time_NextVote from it.
    if (GameTerms::Current()->isMultiPlay() && world && world->Mission())
        time = engine::ToInt(world->Mission()->time_NextVote - engine::Clock::TickTime());
    const bool isWaiting = time >= 1;
    if (surrender) surrender->usable = !isWaiting;
    if (!timer) return;
    timer->object->SetVisible(isWaiting);
    // 75 seconds read "01 : 15": 75 / 60 is 1 and 75 % 60 is 15.
    if (isWaiting) timer->text = engine::Format("{0:D2} : {1:D2}", time / 60, time % 60);
}

// Opening and closing ------------------------------------------------------------------------------------------------

static bool HasMatchEnded() {
    return ZKGlobalData::Singleton()->gameState == ZKGlobalData::GameState::GameEnd;
}

/// An online match goes on while somebody looks at the options, and one that has ended stands still.
static void Pause(bool on) {
    ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton();
    if (!match || GameTerms::Current()->isMultiPlay() || HasMatchEnded()) return;
    on ? match->SetPause() : match->SetResume();
}

void UIOptionPopup::OnClick() {
    if (TutorialManager::isPlayTutorial()) return;
    const bool opens = !object->Visible();
    // Once the match has ended the popup can't be opened any more, but one that is still open can
    // be closed.
    if (opens && HasMatchEnded()) return;
    object->SetVisible(opens);
    const ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton();
    if (match && match->uiEvent) {
        // Both go on opening as well as on closing, so neither is left beside or behind the
        // options.
        match->uiEvent->CloseFeatureUpgradePopup();
        match->uiEvent->CloseSkillInfo();
    }
    Pause(opens);
}

void UIOptionPopup::OnClickClose() {
    // Also reached while the popup is closed, as from ClearAllModal; a single-player match is then
    // told to resume all the same.
    object->SetVisible(false);
    Pause(false);
}

// Switches -----------------------------------------------------------------------------------------------------------

void UIOptionPopup::OnClickEffect() {
    if (effect) MyInfo::Singleton()->SetPlaySoundFX(effect->On());
}
void UIOptionPopup::OnClickMusic() {
    if (music) MyInfo::Singleton()->SetPlaySoundBGM(music->On());
}

void UIOptionPopup::OnChangeValue() {
    if (!vpad) return;
    const bool on = vpad->On();
    MyInfo::Singleton()->SetVirtualPad(on);
    const ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton();
    // Pad and taps on the ground are alternatives: switching one on switches the other off, so a
    // thumb on the pad doesn't also send the champion to that spot.
    if (match && match->inputEvent && match->inputEvent->JoyStick()) match->inputEvent->JoyStick()->SetActive(on);
    ZKClickLandAndMove::SetLandPicking(!on);
}

// Giving up ----------------------------------------------------------------------------------------------------------

static engine::Task Surrender() {
    const GameTerms& game = *GameTerms::Current();
    // `room` is read only in an online match: the && stops before it in single play.
    const bool isVote = game.isMultiPlay(), hasTeam = isVote && game.room->HasTeam(game.team);
    const int yes = co_await MessageBox::Ask("Surrender", hasTeam ? "Surrender2" : "Surrender1", "", MessageBox::MB_OK);
    if (yes != 1) co_return;
    // Online the client only sends its wish and stays in the match; the connection and the room
    // data are kept.
    if (isVote) co_return NetworkManager::Singleton()->gameServer->SendGiveUp();
    NetworkManager::Singleton()->Disconnect();
    ZKGlobalData::Singleton()->DeleteRoomInfo();
    ZKGameManager::Singleton()->ReturnToLobby(true);
}

void UIOptionPopup::OnClickSurrender() {
    OnClickClose();
    // The task hangs on the root object because OnClickClose has just hidden the popup, while the
    // question has yet to be answered.
    engine::Start(object->Root(), Surrender());  // the popup has gone
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterUIOptionPopup() {
    engine::Describe<UIOptionPopup>("UIOptionPopup")
        .Fields<&UIOptionPopup::music, &UIOptionPopup::effect, &UIOptionPopup::vpad, &UIOptionPopup::surrender,
                &UIOptionPopup::timer, &UIOptionPopup::console>()
        .Operations<&UIOptionPopup::OnClick, &UIOptionPopup::OnClickClose, &UIOptionPopup::OnClickEffect,
                    &UIOptionPopup::OnClickMusic, &UIOptionPopup::OnChangeValue, &UIOptionPopup::OnClickSurrender>();
}
