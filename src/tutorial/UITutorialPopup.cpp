/*
 * Shows the lessons and tips: it types out speech, lifts the part that matters above a board,
 * points a hand at it and waits for the player. SetSpeech and FocusAndWait are tasks to be
 * awaited, and both run until `step` changes, so that number drives a lesson forward. OnClickNext
 * raises it for taps on the speech, while a highlighted button reports its clicks through a
 * handler that FocusAndWait adds and removes. OpenPopup keeps one instance, so Rest has to put
 * back the depths, layers, handlers and blocks before the next use.
 */
#include "tutorial/UITutorialPopup.h"

#include <algorithm>

#include "data/ZKLocalization.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/draw/TextLayout.h"
#include "engine/interface/Controls.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "engine/system/Input.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"

using engine::Input;
using engine::NextFrame;
using engine::Object;
using engine::Ref;
using engine::Task;
using engine::TouchTarget;

// Comes and goes -----------------------------------------------------------------------------------------------------

UITutorialPopup* UITutorialPopup::OpenPopup() {
    // Returns null when there is no root outside the Loading layer, when nothing could be
    // instantiated or when what was made has no UITutorialPopup; callers have to check.
    if (!*instance) {
        const auto& roots = engine::Root::All();
        const auto root = std::ranges::find_if(roots, [](auto* each) { return each->object->Layer() != "Loading"; });
        if (root == roots.end()) {
            engine::Log::Warning("no interface for the tutorial");
            return nullptr;
        }
        Object* made = engine::Instantiate("TutorialPopup", (*root)->object);
        if (!made) return nullptr;
        // PointAt measures in this object's space against half the root's width and height, which
        // fits only while the popup sits at the root's origin, unscaled.
        made->SetLocalPosition({});
        made->SetLocalScale(engine::One);
        *instance = made->Get<UITutorialPopup>();
    }
    UITutorialPopup* popup = *instance;
    if (popup) popup->Open();
    return popup;
}

void UITutorialPopup::ClosePopup() {
    if (UITutorialPopup* popup = Instance()) popup->Close();
}

void UITutorialPopup::Loaded() {
    panelMain = object;
    panelSpeech = FindPart(object, "Text");
    touchIcon = FindPart(object, "Text/TouchIcon");
    labelSpeech = FindPart<engine::Label>(this, "Text/Speech");
    followBoard = FindPart(object, "FollowBoard");
    pointing = FindPart(object, "Pointing");
    touchBlock = FindPart(object, "TouchBlock");
    warningBaord = FindPart(object, "Warning");
    tipCard = FindPart(object, "Tip");
    skillGuideArrow = FindPart(object, "SkillGuide");
    tutorialCamera = FindPart(object, "Camera");
    openSystemEffect = FindPart(object, "Direct_New_system_open");
}

void UITutorialPopup::Open() {
    ShowPart(panelMain, true);
    ShowPart(touchIcon, false);
    noSpeechBlind = false;
}

void UITutorialPopup::Close() {
    ShowPart(panelMain, false);
}

// Also the clean-up after a lesson that broke off in the middle, so it can't rely on the script
// having undone its own changes. The popup itself stays open, with its parts hidden.
void UITutorialPopup::Rest() {
    RemoveClickNextEvent();
    RemoveFollowBoard();
    SetTaps(true);
    ShowSpeech("Blind", true);
    for (const auto& part : {panelSpeech, pointing, touchBlock, warningBaord, tutorialCamera})
        ShowPart(part, false);
    lockTextWindowTime = lockAfterTap = 0;
    hideLeaf = noSpeechBlind = false;
}

// Speech -------------------------------------------------------------------------------------------------------------

void UITutorialPopup::ShowSpeech(const char* part, bool on) {
    if (panelSpeech) ShowPart(panelSpeech->Find(part), on);
}

void UITutorialPopup::SetTaps(bool on) {
    Object* area = panelSpeech ? panelSpeech->Find("Tap") : nullptr;
    if (auto* taps = area ? area->Get<TouchTarget>() : nullptr) taps->areaEnabled = on;
}

Task UITutorialPopup::SetSpeech(int id, std::vector<std::string> customParamas) {
    return SetSpeech("Tutorial" + engine::ToText(id), std::move(customParamas));
}

Task UITutorialPopup::SetSpeechSO(UILobbySystemOpen::OpenSystem title, int id, std::vector<std::string> customParamas) {
    return SetSpeech(std::string("SO_") + UILobbySystemOpen::NameOf(title) + engine::ToText(id),
                     std::move(customParamas));
}

/// Lines end where they will end once all is typed, so that no word jumps down while it grows.
static std::string WithLineEnds(std::string text, const engine::Label& label) {
    // `begin` is where the current line starts, `gap` the last place where it could break. With
    // room for 7 letters, "one two three" still fits at "one two" and is too wide at its end, so
    // the space at 7 becomes a line end and `begin` moves to 8. A word too wide by itself stays
    // whole, as there is no gap before it.
    size_t begin = 0, gap = text.npos;
    for (size_t at = 0; at <= text.size(); ++at) {
        if (at < text.size() && text[at] != ' ' && text[at] != '\n') continue;
        const std::string_view line = std::string_view(text).substr(begin, at - begin);
        if (gap != text.npos && engine::MeasureText(line, label.font, 0, label.bold).x > label.wrap - 1) {
            text[gap] = '\n';
            begin = gap + 1;
        }
        gap = at;
        // A line end in the text itself starts afresh; the gap is forgotten so that no break lands
        // in the line before.
        if (at < text.size() && text[at] == '\n') begin = at + 1, gap = text.npos;
    }
    return text;
}

Task UITutorialPopup::SetSpeech(std::string speechID, std::vector<std::string> customParamas) {
    ShowPart(panelSpeech, true);
    // Kept in a local so that the end undoes just what the start did, even if noSpeechBlind has
    // changed meanwhile.
    const bool isBlocking = noSpeechBlind;
    if (isBlocking) {
        ShowSpeech("Blind", false);
        SetTouchBlock(true);
    }
    ShowSpeech("NPC", !hideLeaf);
    ShowPart(touchIcon, false);
    currentSpeech = ZKLocalization::getString(speechID);
    if (!customParamas.empty()) currentSpeech = engine::FormatAll(currentSpeech, customParamas);
    if (labelSpeech) currentSpeech = WithLineEnds(std::move(currentSpeech), *labelSpeech);
    currentSpeechLength = 0;
    // Despite its name speechSpeed is the time for one letter. Starting with a full one shows the
    // first letter in the first frame; at 0.05 a frame of 0.12 seconds then types two and keeps
    // 0.02 for the next.
    float time = speechSpeed;  // for letters
    for (const int own = step; step == own; time += engine::Clock::FrameTime()) {
        if (lockTextWindowTime > 0) lockTextWindowTime -= engine::Clock::FrameTime();
        lockAtMost -= engine::Clock::FrameTime();
        for (; currentSpeechLength < currentSpeech.size() && time >= speechSpeed; time -= speechSpeed) {
            // A code in the text is taken whole, for the price of one letter, so that no half of
            // it is shown.
            const int code = engine::CodeLength(currentSpeech, currentSpeechLength);
            if (code > 0)
                currentSpeechLength += static_cast<size_t>(code);
            else
                engine::NextChar(currentSpeech, currentSpeechLength);
        }
        SetText(labelSpeech, currentSpeech.substr(0, currentSpeechLength));
        ShowPart(touchIcon, currentSpeechLength == currentSpeech.size() && lockTextWindowTime <= 0);
        co_await NextFrame{};
    }
    seen = step;
    if (isBlocking) {
        ShowSpeech("Blind", true);
        SetTouchBlock(false);
    }
}

// For speech a tap does one of three things: during the lock it may lengthen the wait, while
// letters are missing it shows them all, and after that it ends the speech. From tipStep 1 on
// `step` stays as it is.
void UITutorialPopup::OnClickNext() {
    constexpr float pause = 0.5f;  // between two taps on a tip
    if (tipStep >= 1) {
        if (lockTextWindowTime != 0) return;
        ++tipStep;
        lockTextWindowTime = pause;
    } else if (lockTextWindowTime > 0) {
        // With 0.5 seconds left, lockAfterTap 2 and lockAtMost 5 the wait becomes 2; once
        // lockAtMost has run down to 0.2 it stays 0.5. SetSpeech lowers lockAtMost each frame, so
        // constant tapping can't hold the text for ever.
        lockTextWindowTime = std::max(lockTextWindowTime, std::min(lockAfterTap, lockAtMost));
    } else if (currentSpeechLength < currentSpeech.size()) {
        currentSpeechLength = currentSpeech.size();
    } else {
        ++step;
    }
}

/// On a desktop these keys are taps on the speech.
void UITutorialPopup::Frame() {
    const bool isPressed = Input::Down(engine::Key::Enter) || Input::Down(engine::Key::Space);
    if (isPressed && !Input::KeyboardTaken() && panelSpeech && CanBeTouched(panelSpeech->Find("Tap"))) OnClickNext();
}

// Touches ------------------------------------------------------------------------------------------------------------

void UITutorialPopup::SetTouchBlock(bool isShow) {
    ShowPart(touchBlock, isShow);
}

bool UITutorialPopup::IsTouchBlock() const {
    return touchBlock && touchBlock->Visible();
}

// One button at a time. The click belongs to the concrete type, so RemoveClickNextEvent needs the
// same three branches; a new kind of target has to be added to both.
void UITutorialPopup::AddClickNextEvent(TouchTarget* button) {
    RemoveClickNextEvent();
    const auto next = [this](auto...) { OnClickNextButton(); };
    oldClickButton = button;
    if (auto* plain = engine::As<engine::Button>(button))
        clickNextEvent = plain->click.Add(this, next);
    else if (auto* toggle = engine::As<engine::Toggle>(button))
        clickNextEvent = toggle->click.Add(this, next);
    else if (auto* area = engine::As<engine::TouchArea>(button))
        clickNextEvent = area->click.Add(this, next);
}

void UITutorialPopup::RemoveClickNextEvent() {
    TouchTarget* button = oldClickButton;
    oldClickButton = nullptr;
    if (!button) return;
    if (auto* plain = engine::As<engine::Button>(button))
        plain->click.Remove(clickNextEvent);
    else if (auto* toggle = engine::As<engine::Toggle>(button))
        toggle->click.Remove(clickNextEvent);
    else if (auto* area = engine::As<engine::TouchArea>(button))
        area->click.Remove(clickNextEvent);
}

void UITutorialPopup::AddFollowBoard(Object* part, bool isShow) {
    constexpr int lowest = 210;  // above the board, below the hand
    // Puts back what is lifted first: lifting the same part twice would otherwise store 210 as its
    // own depth.
    RemoveFollowBoard();
    if (!part) return;
    liftedPart = part;
    const bool isAdded = !part->Get<engine::Panel>();
    if (isAdded) part->Add<engine::Panel>();
    std::vector<engine::Panel*> panels = part->GetAllBelow<engine::Panel>();
    std::ranges::stable_sort(panels, {}, &engine::Panel::depth);
    // A part at depth 5 with inner panels at 9 and 7 gets 210, and the inner ones 212 and 211:
    // their order stays, and the part is lowest.
    int depth = lowest;
    for (engine::Panel* panel : panels) {
        const bool isOwn = panel->object == part;
        lifted.push_back({panel, panel->depth, panel->object->Layer(), isOwn && isAdded});
        panel->depth = isOwn ? lowest : ++depth;
        panel->object->SetLayer("UIMessageBox");
    }
    ShowPart(followBoard, isShow);
    if (followBoard && !followBoardSprite)
        if (auto* sprite = followBoard->Get<engine::Sprite>()) sprite->SetEnabled(false);
}

void UITutorialPopup::RemoveFollowBoard(bool isHide) {
    for (const Lifted& each : lifted) {
        if (!each.panel) continue;
        engine::Panel* panel = each.panel;
        panel->depth = each.depth;
        panel->object->SetLayer(each.layer);
        if (each.isAdded) panel->object->Remove(panel);
    }
    lifted.clear();
    liftedPart = nullptr;
    ShowPart(followBoard, !isHide);
}

/// The hand comes from where there is room for it, and leaves the middle free: what is written there can be read. While
/// the part is still on its way the hand waits.
void UITutorialPopup::PointAt(const Object* part) {
    pointed = part;
    const auto* root = object->GetAbove<engine::Root>();
    if (!part || !pointing || !root) return ShowPart(pointing, false);
    constexpr float width = 110, height = 130;  // of the hand, with its movement
    constexpr float fast = 6, ring = 42;        // units a frame; its half, which stays on the part
    const engine::Bounds box = engine::WidgetBounds(part);
    const auto placeOf = [&](engine::Vector3 local) {
        return object->ToLocalPoint(part->ToWorldPoint(box.center + local));
    };
    const engine::Vector3 middle = placeOf({});
    // What a long button costs stands to the right of its words.
    const bool isLong = box.extents.x > 2 * box.extents.y && middle.x - box.extents.x > width - root->Width() / 2;
    // With half sizes of 150 by 30 a long button is pointed at 150 - 21 = 129 left of its middle.
    // One of 60 by 60 isn't long: the hand goes 60 - 42 = 18 aside and 18 below.
    const float aside = isLong ? box.extents.x - ring / 2 : engine::Clamp(box.extents.x - ring, 0.0f, 80.0f);
    const float below = engine::Clamp(box.extents.y - ring, 0.0f, 20.0f);
    const float right = isLong || middle.x + aside > root->Width() / 2 - width ? -1.0f : 1.0f;
    const float low = middle.y - below < height - root->Height() / 2 ? -1.0f : 1.0f;
    const engine::Vector3 place = placeOf({right * aside, low * -below, 0});
    // Compared with where the hand stood before, so after a jump it stays hidden for at least one
    // frame.
    const bool rests = (place - pointing->LocalPosition()).Length() < fast;
    pointing->SetLocalPosition(place);
    pointing->SetLocalScale({right, low, 1});
    ShowPart(pointing, rests && part->Shown());
}

bool UITutorialPopup::CanBeTouched(const Object* part) {
    if (!part) return false;
    std::vector<TouchTarget*> targets = part->GetAllBelow<TouchTarget>();
    // The part may be a picture inside a button, so with no target below it the nearest one above
    // counts; that may be null.
    if (targets.empty()) targets = {part->GetAbove<TouchTarget>()};
    return std::ranges::any_of(targets, [](const TouchTarget* each) { return each && engine::Touches::Reach(*each); });
}

/// Something may have opened over the part since the lesson has looked, and the end of a match covers all buttons.
void UITutorialPopup::LateFrame() {
    if (pointing && pointing->Visible() && !CanBeTouched(pointed)) ShowPart(pointing, false);
}

static bool CanBePressed(const Object* part, const TouchTarget* button) {
    if (!part || !part->Shown() || !button || !button->Active()) return false;
    const auto* plain = dynamic_cast<const engine::Button*>(button);
    const auto* toggle = dynamic_cast<const engine::Toggle*>(button);
    return (!plain || plain->usable) && (!toggle || toggle->usable) && engine::Touches::Reach(*button);
}

namespace {

/// The lists around a button show it and stand still: neither finger nor wheel takes it away from the hand.
class HeldLists {
public:
    explicit HeldLists(const TouchTarget* button) {
        for (const Object* place = button ? button->object : nullptr; place; place = place->Parent()) {
            auto* list = place->Get<engine::ScrollList>();
            if (!list || !list->drag) continue;
            list->Reveal(button->object);
            list->drag = false;
            lists.emplace_back(list);
        }
    }
    // Runs however the wait ends, by an exception too; a list may be gone by then.
    ~HeldLists() {
        for (const auto& list : lists)
            if (list) list->drag = true;
    }
    HeldLists(const HeldLists&) = delete;

private:
    std::vector<Ref<engine::ScrollList>> lists;
};

}  // namespace

// Returns when `step` is no longer checkStep; if it differs from the start, all is undone without
// waiting. If the wait is left by an exception the lines after the loop don't run, and Rest does
// their work.
Task UITutorialPopup::FocusAndWait(Ref<Object> part, Ref<TouchTarget> button, int checkStep, int pointingPos) {
    constexpr float patience = 3;  // seconds
    AddFollowBoard(part, true);
    AddClickNextEvent(button);
    const HeldLists still(button);
    SetTaps(false);
    for (float missing = 0; step == checkStep;) {
        PointAt(pointingPos != 0 && button ? button->object : part.Get());
        // Counts only time without a break: one frame in which the button can be pressed, or an
        // open message box, sets it back to 0.
        missing = CanBePressed(part, button) || MessageBox::Current() ? 0 : missing + engine::Clock::FrameTime();
        if (missing > patience) GiveUp((part ? part->name : "what was shown") + " can't be pressed");
        co_await NextFrame{};
    }
    ShowPart(pointing, false);
    SetTaps(true);
    RemoveClickNextEvent();
    RemoveFollowBoard();
}

Task UITutorialPopup::warningBoardProcess() {
    // If the task ends early the board stays up until Rest hides it.
    ShowPart(warningBaord, true);
    co_await engine::WaitForSeconds{1};
    ShowPart(warningBaord, false);
}

void RegisterTutorial() {
    engine::Describe<UITutorialPopup>("UITutorialPopup").Operations<&UITutorialPopup::OnClickNext>();
}
