#pragma once

#include "RegisterRooms.h"
#include "data/DeviceOptions.h"
#include "hud/Finger.h"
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
        while (!app.Quitting() && !hero) {
            match.ChooseStage();
            Frames();
            const ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton();
            hero = scene ? scene->myCharacter : nullptr;
        }
    }

    static void Run(float seconds) { Frames(static_cast<int>(seconds / FrameTime + 0.5f)); }
};
