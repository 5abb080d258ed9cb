// What changes from frame to frame at the head of the battle screen, and the countdowns over the battlefield.

#include <algorithm>
#include <cmath>

#include "account/MyInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Line.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Tween.h"
#include "hud/battle/BattleButton.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "match/DungeonManager.h"
#include "match/ZKGameMission_Arena.h"
#include "match/ZKGameMission_Waves.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKComponent_Achievement.h"
#include "sim/ZKComponent_Inventory.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::Clock;
using engine::Label;
using engine::Sprite;
using engine::ToText;
using Mode = GameTerms::Mode;

// Refreshes the clock, money, connection sign and turn graph through Process, which picks the work
// by game mode. The mission's class decides how time is written: as wave number and time left, as
// the arena's seconds with both sides' bars, or as plain match time. Respawn and recall share one
// panel, and the member progress says which of the two owns it; the setters for seconds are
// ignored unless their countdown is the one showing. InitializeTimeLabel has to run before time
// can appear, since it finds the label that the three ways of writing time share.
static void SetFill(Sprite* bar, float share) {
    if (bar) bar->fill = share;
}

// The mode tests are comparisons, so they rest on the order of the Mode values: those from
// NormalMatch on get map, money and score board, and those after it also get the countdown and the
// connection sign. Time is written in all modes, but not before the match has started and has a
// mission.
void ZKUIEvent_GamePlay::Process() {
    const Mode mode = GameTerms::Current()->mode;
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    if (world && world->isGamePlayStarted && world->Mission()) UpdateTime(*world->Mission());
    if (mode >= Mode::NormalMatch) {
        UpdateMiniMap();
        const ZKUnitEntity* hero = ownerScene->myCharacter;
        if (hero && hero->Inventory()) SetText(goldLabel, ToText(hero->Inventory()->Money(), "N0"));
        UpdateBattleInfo();
    }
    if (mode > Mode::NormalMatch) {
        UpdateCountdown();
        UpdatePing();
    }
    if (ZKBuildOptionDefine::displayTurn) UpdateTurnGraph();
}

// Time ---------------------------------------------------------------------------------------------------------------

void ZKUIEvent_GamePlay::InitializeTimeLabel() {
    // One member serves all modes, but the label sits elsewhere in each layout. Only the default
    // case writes a first text, because UpdateTime lets a second pass before it writes there;
    // waves and the arena are rewritten each frame.
    switch (GameTerms::Current()->mode) {
        case Mode::Campaign:
        case Mode::Challenge:
            inGameTime = FindPart<Label>(battleUI, "InfoBar3/Wave");
            return;
        case Mode::Arena:
            inGameTime = FindPart<Label>(battleUI, "InfoBar/Timer");
            return;
        default:
            inGameTime = FindPart<Label>(battleUI, "InfoBar2/Label - Time");
            SetText(inGameTime, "00 : 00");
            time_UpdateMissionPlayTimeInterval = 0;
    }
}

void ZKUIEvent_GamePlay::UpdateTime(const ZKGameMissionBase& mission) {
    // Waves and the arena leave here and are redrawn each frame. Other missions go on to the
    // interval below, which writes about once a second.
    if (const auto* stage = dynamic_cast<const ZKGameMission_Waves*>(&mission)) return ShowWave(*stage);
    if (const auto* arena = dynamic_cast<const ZKGameMission_Arena*>(&mission)) return ShowArena(*arena);
    if (time_UpdateMissionPlayTimeInterval < 1) {
        time_UpdateMissionPlayTimeInterval += Clock::FrameTime();
        return;
    }
    time_UpdateMissionPlayTimeInterval = 0;
    // Minutes are not wrapped into hours: 125 seconds give "02 : 05", and 3700 give "61 : 40".
    const int seconds = engine::ToInt(mission.time_ElapsedStartMission);
    SetText(inGameTime, engine::Format("{0:D2} : {1:D2}", seconds / 60, seconds % 60));
}

static void ShowTitle(engine::Object& title, bool on) {
    DungeonManager* dungeons = DungeonManager::Singleton();
    const DungeonData* area = dungeons->getDungeon();
    SetText(FindPart<Label>(&title, "Name"), (area ? area->name + " " : "") + ToText(dungeons->Stage() + 1));
    SetText(FindPart<Label>(&title, "Wave"), ZKLocalization::getString("Wave") + " 1");
    title.SetVisible(on);
}

/// The number of the wave, and below it the time until the next one, if a clock sends it.
void ZKUIEvent_GamePlay::ShowWave(const ZKGameMission_Waves& mission) {
    // Waves count from 0, and a negative number means that none has come yet.
    const bool hasWave = mission.wave >= 0;
    // The title belongs on screen exactly while there is no wave. Equality of the two flags
    // therefore means that it is in the wrong state, so its texts are looked up and written only
    // on a change and not in each frame.
    if (stageTitle && stageTitle->Visible() == hasWave) ShowTitle(*stageTitle, !hasWave);
    if (!hasWave || !inGameTime) return;
    // The next wave can be overdue, so the time stops at 0 instead of turning negative.
    const int seconds = std::max(engine::ToInt(mission.nextWaveTime - ZKFixedUpdator::currentTime()), 0);
    const size_t count = mission.stage ? mission.stage->waveList.size() : 0;
    inGameTime->object->Parent()->SetVisible(true);
    // With wave 2 of a stage of 10 and 75 seconds left, the label reads "3/10" after the word for
    // wave, and "01:15" on the line below. A held mission gets no second line.
    inGameTime->text = ZKLocalization::getString("Wave") + engine::Format(" {0}/{1}", mission.wave + 1, count);
    if (!mission.IsHeld()) inGameTime->text += engine::Format("\n{0:D2}:{1:D2}", seconds / 60, seconds % 60);
}

void ZKUIEvent_GamePlay::ShowArena(const ZKGameMission_Arena& mission) {
    constexpr int wholeFight = 99;  // seconds
    const float left = mission.endTime - ZKFixedUpdator::currentTime();
    // Until the fight starts the label stands at the full 99. Once the time has run out nothing is
    // written, so the last number stays instead of a negative one.
    if (!mission.isMissionStarted)
        SetText(inGameTime, ToText(wholeFight));
    else if (left >= 0)
        SetText(inGameTime, ToText(engine::ToInt(left)));

    SetFill(blueHP, BattleButton::Share(mission.BlueHP, mission.BlueHPMax));
    SetFill(redHP, BattleButton::Share(mission.RedHP, mission.RedHPMax));
    // Lets the second bar glide to the first within a second. While both agree, the start is kept
    // up to date and the time stays at 0. If the first falls from 1 to 0.6, the second is at 0.8
    // after half a second. A further hit on the way moves the goal but restarts neither start nor
    // time.
    const auto trail = [](const Sprite* bar, Sprite* trailing, float& start, float& time) {
        if (!bar || !trailing) return;
        if (trailing->fill == bar->fill) {
            time = 0;
            start = bar->fill;
            return;
        }
        time += Clock::FrameTime();
        trailing->fill = engine::Lerp(start, bar->fill, std::min(time, 1.0f));
    };
    trail(blueHP, blueHP2, blueValue, blueTime);
    trail(redHP, redHP2, redValue, redTime);
}

// Online matches -----------------------------------------------------------------------------------------------------

void ZKUIEvent_GamePlay::UpdateCountdown() {
    // Nothing here shows the countdown again: once hidden, it ends this method at its first test.
    if (!Countdown || !Countdown->Visible()) return;
    // Counts simulation turns, not frame time. The whole division keeps 5 through the first
    // second's turns, then gives 4 down to 1, and hides the countdown after five seconds' worth of
    // turns.
    const int left = 5 - ownerScene->FixedUpdator()->CurrentTurn() / ZKFixedUpdator::TURN_COUNT_EVERY_SECOND;
    if (left <= 0) return Countdown->SetVisible(false);
    if (CountdownSprite) CountdownSprite->sprite = "countdown_0" + ToText(left);
}

void ZKUIEvent_GamePlay::UpdatePing() {
    const auto& user = MyInfo::Singleton()->user;
    if (!pingMark || !user) return;
    // The limits belong to the better step: 50 still gives three bars, 51 gives two, 150 gives one
    // and 151 none.
    const int bars = user->ping <= 50 ? 3 : user->ping <= 100 ? 2 : user->ping <= 150 ? 1 : 0;
    pingMark->sprite = "Ui_icon_network_" + ToText(bars);
}

void ZKUIEvent_GamePlay::UpdateTurnGraph() {
    constexpr int count = 20;
    const ZKFixedUpdator* updator = ownerScene->FixedUpdator();
    if (!updator) return;
    const auto draw = [&](engine::Line* line, const float(&seconds)[count]) {
        if (!line) return;
        line->points.resize(count);
        for (int k = 0; k < count; ++k) {
            // The intervals lie in a ring of 20, and points run from the oldest turn to the latest
            // finished one. At turn 25, point 0 reads turn 5 from place 5, and point 19 reads turn
            // 24 from place 4.
            const int turn = updator->CurrentTurn() - count + k;
            // Turns before the match are drawn flat, which also keeps the index from going
            // negative. An interval of 0.1 is 20 high, and from 0.5 on the line stays at 100.
            const float height = turn < 0 ? 0 : std::min(seconds[turn % count] * 200, 100.0f);
            line->points[static_cast<size_t>(k)] = {static_cast<float>(5 * k - 600), height, -20};
        }
    };
    draw(lineRender, updator->trunInterval);
    draw(lineRender2, updator->trunInterval2);
}

// Waiting to come back, and going home -------------------------------------------------------------------------------

void ZKUIEvent_GamePlay::ShowProgress(Progress next) {
    // Without a panel progress stays at None, so SetRespawnCoolTimeValue and SetRecallTime do
    // nothing either.
    if (!progressPanel) return;
    progress = next;
    progressPanel->SetVisible(progress != Progress::None);
    // Set before the early return, so that closing the panel or changing to recall also takes the
    // grey away.
    if (mainGameGrayScale) mainGameGrayScale->grey = progress == Progress::Respawn;
    if (progress == Progress::None) return;

    // Forgets the length of the last countdown; the next call of SetProgressTime sets the new one.
    progressMax = 0;
    const bool isRespawn = progress == Progress::Respawn;
    SetText(progressMsg, ZKLocalization::getString(isRespawn ? "play17" : "play18"));
    SetText(progressCount, "");  // that of the last time, until the match tells the new one
    for (Sprite* bar : {progressBar1.Get(), progressBar2.Get()})
        if (bar) bar->sprite = isRespawn ? "return_bar_guage" : "return_bar_guage02";
}

void ZKUIEvent_GamePlay::SetRespawnCounter(bool value) {
    // Acts on changes only, so repeated calls do not repeat the sound. Respawn may take the panel
    // from a recall, while a false during a recall leaves that recall alone.
    if (value == (progress == Progress::Respawn)) return;
    ShowProgress(value ? Progress::Respawn : Progress::None);
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    // While a rejoining player catches up, the panel still changes but the sounds are left out.
    if (world && world->isGamePlayStarted && !ZKGlobalData::Singleton()->isRejoining)
        ZKSoundContainer::PlaySound(value ? "Sign_Fallen" : "Sign_Back");
}
void ZKUIEvent_GamePlay::SetRecallCounter(bool value) {
    // Recall opens only on a free panel and closes only its own display, so it can neither replace
    // nor end the wait for respawn.
    if (progress == (value ? Progress::None : Progress::Recall))
        ShowProgress(value ? Progress::Recall : Progress::None);
}

void ZKUIEvent_GamePlay::SetProgressTime(float seconds) {
    // Rounded up, so 4.2 reads as 5 and the count shows 0 only when no time is left.
    SetText(progressCount, ToText(static_cast<int>(std::ceil(seconds))));
    // The first value stands for the full bar: after a start at 8, a later 2 is measured against
    // 8.
    if (progressMax == 0) progressMax = seconds;
    for (Sprite* bar : {progressBar1.Get(), progressBar2.Get()})
        SetFill(bar, BattleButton::Share(seconds, progressMax));
}
void ZKUIEvent_GamePlay::SetRespawnCoolTimeValue(float coolTime) {
    if (progress == Progress::Respawn) SetProgressTime(coolTime);
}
void ZKUIEvent_GamePlay::SetRecallTime(float time) {
    if (progress == Progress::Recall) SetProgressTime(time);
}

// Counters -----------------------------------------------------------------------------------------------------------

void ZKUIEvent_GamePlay::SetRewardValue(int value) {
    if (!getItemSlotLabel) return;
    engine::Tween::PlayAll(getItemSlotLabel->object);
    // Turned off and on again, because showing alone would change nothing on an effect that is
    // still visible from the last reward.
    ShowPart(getItemSlotEffct, false);
    ShowPart(getItemSlotEffct, true);
    getItemSlotLabel->text = ToText(value, "N0");
}

void ZKUIEvent_GamePlay::UpdateHeroKillCount() {
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    if (!world || !GameTerms::Current()->isLaneMatch()) return;
    SetText(bluekillCount, ToText(world->GetTeamInfoByForce(GameTerms::Blue)->killCount));
    SetText(redKillCount, ToText(world->GetTeamInfoByForce(GameTerms::Red)->killCount));
    const ZKUnitEntity* hero = ownerScene->myCharacter;
    // The scores of both sides are already written by now; only the player's own three numbers
    // need a champion with a record.
    if (!hero || !hero->Achievement()) return;
    SetText(myKillCount, ToText(hero->Achievement()->KillCount));
    SetText(myDeathCount, ToText(hero->Achievement()->DeathCount));
    SetText(mySupportCount, ToText(hero->Achievement()->AssistCount));
}
