/*
 * Plays through the tutorial as an obedient beginner. A test calls `Follow` again and again: it
 * looks at the popup and either taps the speech away, goes where the hand points, or lets a frame
 * pass. Input is fed to the engine and takes effect in the frames that `Wait` runs. Along the way
 * it expects speech, speaker and hand to lie within the window, and `done` counts the requests
 * met.
 */
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <string>

#include "data/ZKBuildOptionDefine.h"
#include "engine/draw/Shot.h"
#include "engine/interface/Controls.h"
#include "engine/interface/InterfaceTree.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "engine/system/Input.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKUnitEntity.h"
#include "support/Press.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/UITutorialPopup.h"

/// Somebody who has never seen the game: he reads what he is told, and touches what the hand points at. SHOTS names a
/// folder for a picture of each thing that he is shown.
struct Pupil {
    static constexpr float FrameTime = 0.1f;

    // The switch is global, so the tutorial is on for as long as a pupil lives and off afterwards,
    // whatever it was before.
    Pupil() { ZKBuildOptionDefine::useTutorial = true; }
    ~Pupil() { ZKBuildOptionDefine::useTutorial = false; }

    static void Wait(float seconds = FrameTime) {
        // Half a frame of tolerance absorbs the rounding of repeated subtraction: 0.3 s gives
        // three frames, not a fourth for a tiny remainder. Less than half a frame gives none.
        for (float left = seconds; left > FrameTime / 2; left -= FrameTime)
            engine::App::Current()->Frame(FrameTime);
    }
    static engine::Vector2 PixelOf(const engine::Object* part) { return ::PixelOf(part); }
    static void Tap(engine::Vector2 pixel) {
        engine::Input::FeedTouchDown(0, pixel);
        Wait();
        engine::Input::FeedTouchUp(0, false);
        Wait();
    }
    static bool IsTold() {
        const UITutorialPopup* popup = UITutorialPopup::Instance();
        return popup && popup->panelSpeech->Shown();
    }
    static bool IsShown() {
        const UITutorialPopup* popup = UITutorialPopup::Instance();
        return popup && popup->pointing->Shown();
    }
    /// Nothing of it is beyond the window's edge.
    static bool IsWhole(const engine::Object* part) {
        const engine::Root& root = *engine::SurroundingsOf(part).root;
        const engine::Rect rect = part->Get<engine::Widget>()->LocalRect();
        // Tests all four corners in the root's units, whose origin is the middle. In a root 1280
        // wide, a corner at x = 641 is beyond the edge at 640.
        for (const float x : {rect.x, rect.x + rect.width})
            for (const float y : {rect.y, rect.y + rect.height}) {
                const engine::Vector3 corner = root.object->ToWorld().Inverse().Point(part->ToWorldPoint({x, y, 0}));
                if (std::abs(corner.x) > root.Width() / 2 || std::abs(corner.y) > root.Height() / 2) return false;
            }
        return true;
    }
    /// Does what he is asked to, or waits a frame. False when nothing was asked.
    bool Follow() {
        const UITutorialPopup* popup = UITutorialPopup::Instance();
        if (IsTold()) {
            if (popup->touchIcon->Shown()) Keep();
            // While the text is locked a tap is held back. The result is still true, since he is
            // being told something, but `done` doesn't rise.
            if (popup->lockTextWindowTime > 0) return Wait(), true;
            const engine::Object* board = popup->panelSpeech->Find("Board");
            EXPECT_TRUE(IsWhole(board) && IsWhole(popup->panelSpeech->Find("NPC")));
            ++done;
            Tap(PixelOf(board));  // which may lead to another scene
            return true;
        }
        if (IsShown()) {
            Keep();
            EXPECT_TRUE(IsWhole(popup->pointing->Find("Hand"))) << done;
            ++done;
            // A mark in the scene means that the hand asks for a walk; otherwise it points at
            // something to tap.
            if (engine::FindObject("WayPointMark"))
                Walk();
            else
                Tap(PixelOf(popup->pointing));
            return true;
        }
        Wait();
        return false;
    }
    /// Pushes the pad towards the mark until he stands there.
    void Walk() {
        const ZKUnitEntity* hero = ZKScene_GamePlay::OwnHero();
        const engine::Vector2 thumb = PixelOf(ZKScene_GamePlay::Screen()->GetBattleUI()->Find("VirtualPad"));
        // The thumb is finger 1, apart from the finger 0 of `Tap`, and stays down until the walk
        // ends.
        engine::Input::FeedTouchDown(1, thumb);
        // The mark's disappearance ends the walk. Failing that, 200 frames of 0.1 s stop it after
        // 20 s.
        for (int frame = 0; frame < 200 && engine::FindObject("WayPointMark"); ++frame) {
            // The negated position is the way to the world's origin, which is where he is steered.
            const engine::Vector3 way = hero->Position() * -1;
            // The lower limit keeps the division below from blowing up when he stands at the
            // origin.
            const float length = std::max(0.1f, way.Length());
            if (frame == 10) Keep("walk");
            // Puts the thumb 40 pixels from the pad's middle, whatever the distance. From (3, 0,
            // -4) the way is (-3, 0, 4) with length 5, so the offset is (-24, 32).
            engine::Input::FeedTouchMove(1, thumb + engine::Vector2{way.x, way.z} * (40 / length));
            Wait();
        }
        engine::Input::FeedTouchUp(1, false);
        Wait();
    }
    void Keep(const std::string& name = "") {
        const char* folder = std::getenv("SHOTS");
        if (!folder) return;
        const auto lesson = static_cast<int>(TutorialManager::Singleton()->currentTutorial);
        // Counting from 100 keeps the names of a lesson in order when sorted as text: the first
        // picture of lesson 2 is "Lesson2-100.png", the eleventh "Lesson2-110.png".
        const std::string number = std::to_string(lesson) + "-" + std::to_string(100 + pictures++);
        const engine::App& app = *engine::App::Current();
        engine::Shot(std::string(folder) + "/Lesson" + number + name + ".png", app.Width(), app.Height());
    }

    int pictures = 0;
    int done = 0;  // what he has been asked to do
};
