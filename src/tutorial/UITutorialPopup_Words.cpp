// The words in which lessons are written.

#include <algorithm>
#include <cmath>

#include "account/MyInfo.h"
#include "data/UserInfo.h"
#include "engine/base/Clock.h"
#include "engine/draw/TextLayout.h"
#include "engine/interface/Controls.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/UIJoystick.h"
#include "hud/input/ZKTouchMaster.h"
#include "match/ZKScene_GamePlay.h"
#include "net/Web.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"
#include "tutorial/UITutorialPopup.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"

using engine::NextFrame;
using engine::Object;
using engine::Ref;
using engine::Task;

// Gives lessons their steps as tasks: speak, lift a part until it is pressed, wait for a report,
// point with the hand. `step` counts presses and reports, `seen` those already dealt with, and a
// report is waiting while `step` is greater. `Focus` finds the part and hands over to
// `FocusAndWait`; `Answer` then takes the report that the press has led to. Where `Focus` finds
// nothing, `GiveUp` throws `LessonOver` through the waiting lesson.
Task UITutorialPopup::Interrupt(int id) {
    constexpr float pause = 0.5f, longest = 2;
    if (ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen()) screen->CloseSkillInfo();
    lockTextWindowTime = lockAfterTap = pause;
    lockAtMost = longest;
    co_await Speech(id);
    lockAfterTap = 0;
}

void UITutorialPopup::HideSpeech() {
    ShowPart(panelSpeech, false);
    // Undoes `RaiseSpeech`, so that the next speech stands in its usual place.
    if (panelSpeech) panelSpeech->SetLocalPosition({});
}

void UITutorialPopup::RaiseSpeech() {
    constexpr float units = 404;  // from the screen's lower edge to its upper one
    if (panelSpeech) panelSpeech->SetLocalPosition({0, units, 0});
}

std::string UITutorialPopup::Nickname() {
    return engine::PlainText(MyInfo::Singleton()->user->nickname);
}

void UITutorialPopup::GiveUp(const std::string& why) {
    throw LessonOver{why};
}

// The order matters where a part holds several: a button wins over a toggle, and a bare touch
// target counts when neither is there.
static engine::TouchTarget* ButtonOf(const Object* part) {
    if (!part) return nullptr;
    if (auto* button = part->GetBelow<engine::Button>()) return button;
    if (auto* toggle = part->GetBelow<engine::Toggle>()) return toggle;
    return part->GetBelow<engine::TouchTarget>();
}

Task UITutorialPopup::Focus(Finder find, std::string hand) {
    constexpr float patience = 5;  // seconds: panels open, lists are filled
    const bool wasBlocked = IsTouchBlock();
    Ref<Object> part;
    Ref<engine::TouchTarget> button;
    SetTouchBlock(true);
    // `find` is asked anew in every frame, as the part may be created or replaced while a panel
    // opens. Touches are blocked meanwhile, and an open message box stops the clock.
    for (float waited = 0;;) {
        part = find();
        button = ButtonOf(part && !hand.empty() ? part->Find(hand) : part.Get());
        if (button && button->object->Shown()) break;
        if (waited > patience) GiveUp("nothing to point at" + (part ? ": " + part->name : ""));
        if (!MessageBox::Current()) waited += engine::Clock::FrameTime();
        co_await NextFrame{};
    }
    SetTouchBlock(wasBlocked);
    const int before = step;
    co_await FocusAndWait(part, button, before, hand.empty() ? 0 : 1);
    // One report is used up, not all: if `step` went from 4 to 6 because the answer came along
    // with the press, `seen` becomes 5 and `Answer` returns at once.
    seen = before + 1;
}

Task UITutorialPopup::Focus(Ref<Object> screen, std::string path, std::string hand) {
    return Focus([screen, path] { return screen ? screen->Find(path) : nullptr; }, hand);
}

Task UITutorialPopup::Focus(Ref<Object> part) {
    return Focus([part] { return part.Get(); });
}

Task UITutorialPopup::Advance() {
    for (const int before = step; step == before;)
        co_await NextFrame{};
    // Unlike `Focus` and `Answer`, this takes everything that has come so far.
    seen = step;
}

Task UITutorialPopup::Answer() {
    return Answer([] { return false; });
}

Task UITutorialPopup::Answer(std::function<bool()> isComing) {
    constexpr float patience = 1;  // seconds without anything on the way
    const bool wasBlocked = IsTouchBlock();
    for (float quiet = 0; !HasReport() && quiet < patience;) {
        // An open box or an expected report starts the second of quiet again from zero.
        quiet = MessageBox::Current() || isComing() ? 0 : quiet + engine::Clock::FrameTime();
        SetTouchBlock(wasBlocked || !isComing());  // a stray tap leads nowhere else meanwhile
        co_await NextFrame{};
    }
    SetTouchBlock(wasBlocked);
    if (HasReport()) ++seen;
}

/// A chosen target alone is none to him: he may have walked away from it.
bool UITutorialPopup::IsBusy(const ZKUnitEntity& hero) {
    const UIJoystick* pad = ZKTouchMaster::Pad();
    const ZKSkillScriptBase* attack = hero.Skill()->normalAttack;
    return (pad && pad->position != engine::Vector2{}) || hero.Skill()->IsSkillInProcess() ||
           (attack && attack->IsSkillProcessing());
}

void UITutorialPopup::Learned(int progress) {
    Web().TutorialStateUpdate(progress);
}

void UITutorialPopup::PointPush(const Object* part, engine::Vector2 way, float time) {
    constexpr float length = 90, stroke = 1, pause = 0.5f;  // units of the interface; seconds
    PointAt(part);
    if (!part || !pointing) return;
    // One round lasts 1.5 seconds: at 0.25 the hand is 22.5 units along, from 1 to 1.5 it rests at
    // 90, then it starts over.
    const float share = std::min(std::fmod(time, stroke + pause) / stroke, 1.0f);
    // Back to the part first, or the offset would add up from frame to frame.
    pointing->SetPosition(part->Position());
    pointing->SetLocalPosition(pointing->LocalPosition() +
                               engine::Vector3{way.x, way.y, 0}.Normalized() * (length * share));
    ShowPart(pointing, part->Shown());
}

Task UITutorialPopup::Blink(Ref<Object> part) {
    ShowPart(part, true);
    for (int pass = 0; pass < 5; ++pass) {
        // Passes 0, 2 and 4 are opaque, so the part is left visible.
        if (part) engine::SetAlpha(part, pass % 2 == 0 ? 1 : 0);
        co_await engine::WaitForSeconds{0.2f};
    }
}
