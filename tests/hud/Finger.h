/*
 * Feeds touches into the engine's input and runs the app after each, so that a press, a move and a
 * lift fall into separate frames.
 */
#pragma once

#include "engine/draw/Camera.h"
#include "engine/scene/App.h"
#include "engine/system/Input.h"

/// Fingers on the battlefield, in pixels of the screen. Each thing that they do takes a frame.
struct Finger {
    static constexpr float FrameTime = 1.0f / 60;

    // The pixel holds only for the camera as it stands now, so take it anew once the camera has
    // moved.
    static engine::Vector2 PixelOf(engine::Vector3 place) {
        const engine::Vector3 pixel = engine::Camera::Main()->ToScreen(place);
        return {pixel.x, pixel.y};
    }
    static void Frames(int count = 1) { engine::App::Current()->Run(count, FrameTime); }
    static void Down(engine::Vector2 pixel, int finger = 0) {
        engine::Input::FeedTouchDown(finger, pixel);
        Frames();
    }
    static void Move(engine::Vector2 pixel, int finger = 0) {
        engine::Input::FeedTouchMove(finger, pixel);
        Frames();
    }
    static void Up(int finger = 0, bool canceled = false) {
        engine::Input::FeedTouchUp(finger, canceled);
        Frames();
    }
    static void Tap(engine::Vector3 place, int finger = 0) {
        Down(PixelOf(place), finger);
        Up(finger);
    }
};
