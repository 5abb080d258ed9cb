#pragma once

#include "RegisterRooms.h"
#include "account/MyInfo.h"
#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Input.h"
#include "match/TrialMatch.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKUnitEntity.h"
#include "support/TemporaryFolder.h"

/// The game itself, headless, with a finger on its battlefield. Taps on the ground walk.
struct PlayedMatch {
    TemporaryFolder stored;
    engine::App app{{.headless = true, .dataFolder = stored.path}};
    ZKUnitEntity* hero = nullptr;  // the player's

    explicit PlayedMatch(const TrialMatch& match = {}) {
        RegisterRooms();
        MyInfo::Singleton()->SetVirtualPad(false);
        match.Open();
        while (!app.Quitting() && !hero) {
            Run(0.1f);
            const ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton();
            hero = scene ? scene->myCharacter : nullptr;
        }
    }

    void Run(float seconds) { app.Run(static_cast<int>(seconds * 60 + 0.5f), 1.0f / 60); }

    static engine::Vector2 PixelOf(engine::Vector3 place) {
        const engine::Vector3 pixel = engine::Camera::Main()->ToScreen(place);
        return {pixel.x, pixel.y};
    }
    void Down(engine::Vector2 pixel) {
        engine::Input::FeedTouchDown(0, pixel);
        Run(1.0f / 60);
    }
    void Move(engine::Vector2 pixel) {
        engine::Input::FeedTouchMove(0, pixel);
        Run(1.0f / 60);
    }
    void Up() {
        engine::Input::FeedTouchUp(0);
        Run(1.0f / 60);
    }
    void Tap(engine::Vector3 place) {
        Down(PixelOf(place));
        Up();
    }
};
