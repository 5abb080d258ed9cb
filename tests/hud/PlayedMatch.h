/*
 * Starts a real match without a window and gives tests the means to play it: time that runs in
 * frames, fingers on parts of the screen, and a thumb on the pad. Building a fixture already plays
 * up to the point where the player's champion exists, so tests can use the hero at once. Parts are
 * found by path and turned into pixels, so that touches go through the same picture a player sees.
 */
#pragma once

#include "RegisterRooms.h"
#include "data/DeviceOptions.h"
#include "data/GameTerms.h"
#include "engine/scene/Scene.h"
#include "hud/Finger.h"
#include "hud/input/UIJoystick.h"
#include "hud/input/ZKCameraManager.h"
#include "hud/input/ZKTouchMaster.h"
#include "match/TrialMatch.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKUnitEntity.h"

/// The game itself, headless. Taps on the ground walk.
struct PlayedMatch : Finger {
    engine::App app{{.headless = true}};
    ZKUnitEntity* hero = nullptr;  // the player's

    explicit PlayedMatch(const TrialMatch& match = {}) {
        RegisterRooms();
        DeviceOptions::Singleton()->virtualPad = false;
        match.Open();
        // The stage is chosen again before every batch of frames until the scene has a champion.
        // If the app quits first, the loop ends and the hero stays null.
        while (!app.Quitting() && !hero) {
            match.ChooseStage();
            Frames();
            const ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton();
            hero = scene ? scene->myCharacter : nullptr;
        }
    }

    // Half a frame is added before the cut to a whole number, so a quotient just below 6 still
    // gives 6 frames and not 5.
    static void Run(float seconds) { Frames(static_cast<int>(seconds / FrameTime + 0.5f)); }
};

/// Fingers on the battle screen.
struct PlayedScreen : PlayedMatch {
    explicit PlayedScreen(GameTerms::Map map = GameTerms::Arena)
        : PlayedMatch({.map = map, .champions = {2, 1, 3, 4, 5, 6}}) {
        Run(1);
    }

    engine::Object* Part(const std::string& path) const {
        engine::Object* root = ZKScene_GamePlay::Singleton()->object_UIScreenSpace;
        // The battle's own parts come first, then the rest of the screen. An unknown path gives
        // null, which Press would pass on to be dereferenced.
        engine::Object* part = root->Find("BattleUI/" + path);
        return part ? part : root->Find(path);
    }
    static engine::Vector2 PixelOfPart(const engine::Object* part) {
        const engine::Vector3 pixel = engine::Camera::Interface()->ToScreen(part->Position());
        return {pixel.x, pixel.y};
    }
    void Press(const std::string& path, int finger = 0) {
        Down(PixelOfPart(Part(path)), finger);
        Up(finger);
        Run(0.1f);
    }

    /// From now on a thumb steers.
    void HoldPad(engine::Vector2 way, int finger = 0) {
        DeviceOptions::Singleton()->virtualPad = true;
        UIJoystick* pad = ZKTouchMaster::Pad();
        pad->SetActive(true);
        ZKCameraManager::SetCameraType(ZKCameraManager::State::FollowTarget);
        Run(0.1f);
        // The pad's place is read after the frames above. The finger stays down when this returns,
        // so the champion walks on until the test lifts it.
        const engine::Vector2 thumb = PixelOfPart(pad->object);
        Down(thumb, finger);
        Move(thumb + way * 40, finger);
    }
    static bool IsNoTargetShown() {
        const engine::Object* sign = engine::FindObject("BattleUINoTarget");
        return sign && sign->Shown();
    }
};
