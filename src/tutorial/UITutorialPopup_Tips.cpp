// Tips during a match.

#include <algorithm>

#include "data/GameTerms.h"
#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKGameWorld.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/Kit.h"
#include "ui/ScreenParts.h"

// Shows one tip during a running match and waits until it is tapped away, the match ends or, in
// multiplayer, it has stood long enough or no longer holds. `InstanceTip` drives it: it sets
// `tipStep` to 1 and loops while that value stays, so a tap ends the tip by changing it. `ShowTip`
// picks the side card or the speech panel by the kind of match, and `CloseTip` passes the back key
// on as a tap.
static bool IsPlaying() {
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    return world && world->isGamePlayStarted;
}

/// A player who hammers on the attack or a skill when a tip comes doesn't mean to close it: at first only taps on the
/// middle of its board count, which covers no such button.
static void TakeTapsEverywhere(const engine::Object* speech, bool on) {
    const auto* taps = FindPart(speech, "Tap");
    auto* area = taps ? taps->Get<engine::TouchTarget>() : nullptr;
    constexpr float middle = 0.7f;
    const auto* board = FindPart<engine::Widget>(speech, "Board");
    if (!area || !board) return;
    const engine::Vector3 place = board->object->LocalPosition() - taps->LocalPosition();
    // A board 300 wide leaves a strip 210 wide at its full height, centred on the board. Zero
    // vectors take this limit away again.
    area->area = on ? engine::Vector2{} : engine::Vector2{board->size.x * middle, board->size.y};
    area->areaCenter = on ? engine::Vector2{} : engine::Vector2{place.x, place.y};
}

// In multiplayer nothing but the card moves, so touches stay free. Otherwise the call with false
// also restores what lessons need from the same panel: its dark backdrop and its full tap area.
void UITutorialPopup::ShowTip(bool on) {
    if (GameTerms::Current()->isMultiPlay()) return Entrance::Show(tipCard, on);
    ShowPart(panelSpeech, on);
    ShowSpeech("Blind", !on);
    ShowSpeech("NPC", true);
    TakeTapsEverywhere(panelSpeech, !on);
    SetTouchBlock(on);
}

engine::Task UITutorialPopup::InstanceTip(int type, int tip, std::function<bool()> holds) {
    constexpr float least = 1, calm = 3, longest = 12;  // seconds
    const bool goesOn = GameTerms::Current()->isMultiPlay();
    const std::string text = ZKLocalization::getString(engine::Format("InstanceTip{0}{1:D2}", type == 0 ? 0 : 1, tip));
    SetText(goesOn ? FindPart<engine::Label>(tipCard, "Side/Board/Text") : labelSpeech.Get(), text);
    tipStep = 1;
    lockTextWindowTime = least;
    if (ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton()) match->SetPause();
    ShowTip(true);
    // Time under a covering screen isn't added to `shown`: a card covered for 5 seconds can stay
    // for 17.
    for (float shown = 0; tipStep == 1 && (!goesOn || (shown < longest && holds())) && IsPlaying();) {
        co_await engine::NextFrame{};
        lockTextWindowTime = std::max(0.0f, lockTextWindowTime - engine::Clock::FrameTime());
        const ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen();
        const bool isCovered = goesOn && screen && screen->IsCovered();
        if (!isCovered) shown += engine::Clock::FrameTime();
        if (goesOn) {
            Entrance::Show(tipCard, !isCovered);
        } else if (shown > calm) {
            TakeTapsEverywhere(panelSpeech, true);
            ShowPart(touchIcon, true);
        }
    }
    ShowTip(false);
    tipStep = 0;
    // A match that has ended meanwhile isn't set going again.
    if (ZKScene_GamePlay* match = ZKScene_GamePlay::Singleton(); match && IsPlaying()) match->SetResume();
}

bool UITutorialPopup::CloseTip() {
    UITutorialPopup* popup = Instance();
    if (!popup || popup->tipStep == 0 || GameTerms::Current()->isMultiPlay()) return false;
    popup->OnClickNext();
    return true;
}
