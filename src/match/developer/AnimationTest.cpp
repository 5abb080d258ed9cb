/*
 * Turns a camera rig with the pointer and draws a panel on which a unit can be chosen and its
 * clips played, weighted and layered. DrawPicker makes the unit and calls InitUnit, which lists
 * the clip names; DebugGui then has DrawClip draw a row for each name. The widgets hand back the
 * new value at once, so a row reads and writes the clip's state directly, without a copy of its
 * own.
 */
#include "match/developer/AnimationTest.h"

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/interface/DebugGui.h"
#include "engine/scene/Clips.h"
#include "engine/scene/EnumNames.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "engine/system/Input.h"
#include "match/ZKGameManager.h"

namespace gui = engine::gui;
using engine::Format;

// The camera ---------------------------------------------------------------------------------------------------------

void AnimationTest::Frame() {
    engine::Object* rig = object->Parent();
    if (!rig || gui::HasPointer()) return;
    const engine::Input::Pressing pointer = engine::Input::Primary();
    if (pointer.down) {
        // Notes a press that began off the panel; the drag below asks for it.
        clicked = true;
        oldPos = pointer.position;
    } else if (pointer.held && clicked) {
        // A drag of 30 pixels in a frame of 0.02 seconds gives 30 * 10 * 0.02 = 6.
        const engine::Vector2 way = (oldPos - pointer.position) * (10 * engine::Clock::FrameTime());
        rig->TurnAbout({}, engine::Up, way.x);
        // Uses the rig's right side after the first turn, so the tilt follows the new heading.
        rig->TurnAbout({}, rig->Right(), way.y);
        oldPos = pointer.position;
    } else if (pointer.up) {
        clicked = false;
    }
    rig->Move(engine::Forward * (engine::Input::Wheel() * 5));
}

// The clips ----------------------------------------------------------------------------------------------------------

static bool Has(const std::string& name, const char* part) {
    return name.find(part) != std::string::npos;
}

void AnimationTest::InitUnit() {
    auto* clips = unit ? unit->GetBelow<engine::Clips>() : nullptr;
    if (!clips) return;
    aniNameList.clear();
    for (engine::ClipState& state : clips->States()) {
        const std::string& name = state.Name();
        aniNameList.push_back(name);
        // The first match decides: a name with both Attack and Skill goes to layer 1. The test
        // heeds upper and lower case, and names that match nothing keep their layer.
        if (Has(name, "Attack")) {
            state.layer = 1;
            state.weight = 1;
        } else if (Has(name, "Skill") || Has(name, "Special")) {
            state.layer = 2;
        }
    }
    if (engine::ClipState* idle = clips->State("Idle")) {
        idle->enabled = true;
        idle->weight = 1;
    }
    clips->CrossFade("Idle");
}

void AnimationTest::DebugGui() {
    // A newly chosen unit gets its rows from the next call on.
    if (DrawPicker() || !unit) return;
    for (const std::string& name : aniNameList)
        DrawClip(name);
    auto* clips = unit->GetBelow<engine::Clips>();
    if (!clips) return;
    if (gui::Button("Open")) {
        clips->CrossFade("Idle_Open");
        clips->Play("Open");
    }
    if (gui::Button("Close")) {
        clips->CrossFade("Idle");
        clips->CrossFade("Close");
    }
}

bool AnimationTest::DrawPicker() {
    gui::BeginRow();
    if (gui::Button(selectChamp, 200)) openPopup = !openPopup;
    showDetail = gui::Toggle(showDetail, "ShowDetail");
    gui::EndRow();
    if (!openPopup) return false;
    for (const std::string& path : prefabs) {
        // A path without a template gets no button, as the first test already skips it.
        if (!engine::TemplateExists(path) || !gui::Button(ZKGameManager::GetPrefabName(path))) continue;
        openPopup = false;
        if (unit) unit->Destroy();
        selectChamp = ZKGameManager::GetPrefabName(path);
        unit = engine::Instantiate(path);
        // InitUnit returns early for a unit without clips, and the names of the old unit would
        // remain.
        aniNameList.clear();
        InitUnit();
        return true;
    }
    return false;
}

static std::string NameOf(engine::Wrap wrap) {
    for (const auto& [name, value] : engine::EnumNames<engine::Wrap>::all)
        if (value == wrap) return std::string(name);
    // A value without a name gives an empty label.
    return {};
}

void AnimationTest::DrawClip(const std::string& name) {
    auto* clips = unit->GetBelow<engine::Clips>();
    engine::ClipState* state = clips ? clips->State(name) : nullptr;
    if (!state) return;
    gui::BeginRow();
    state->enabled = gui::Toggle(state->enabled, "");
    if (gui::Button(name)) clips->CrossFade(name);
    state->weight = gui::Slider(state->weight, 0, 1, 100);
    gui::Label(Format("Weight {0:000}", state->weight * 100));
    // The slider works in fractions and the cast cuts them off: 3.9 becomes layer 3.
    state->layer = static_cast<int>(gui::Slider(static_cast<float>(state->layer), 0, 20, 100));
    gui::Label(Format("Layer {0:00}", state->layer));
    if (showDetail) {
        gui::Label(Format("Time {0:000.00}", state->time));
        gui::Label(Format("Length {0:000.00}", state->Length()));
        gui::Label(Format("Speed {0:000.00}", state->speed));
        gui::Label(NameOf(state->wrap));
    }
    gui::EndRow();
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterAnimationTest() {
    engine::Describe<AnimationTest>("AnimationTest").Fields<&AnimationTest::prefabs>();
}
