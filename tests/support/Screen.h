#pragma once

#include <memory>
#include <string>

#include "engine/interface/Widgets.h"
#include "engine/scene/App.h"
#include "engine/system/Input.h"

/// A headless run with an interface to build on. Fingers point in its units, from the centre of the screen.
struct Screen {
    std::unique_ptr<engine::App> own;  // none: it shows what another one runs
    engine::App& app;
    engine::Root* root;

    Screen() : Screen(std::make_unique<engine::App>(engine::AppOptions{.headless = true})) {}
    explicit Screen(engine::App& running) : app(running) { MakeRoot(); }

    void MakeRoot() {
        engine::Object* object = engine::Object::Make("UI Root");
        object->SetLayer("UI");
        root = object->Add<engine::Root>();
    }

    void Frame(float seconds = 0.02f) { app.Frame(seconds); }

    /// An object with a sprite of that size; its touch area is added by the control.
    engine::Object* Box(const std::string& name, engine::Vector2 place, engine::Vector2 size = {100, 50},
                        engine::Object* parent = nullptr) {
        engine::Object* object = engine::Object::Make(name, parent ? parent : root->object);
        object->SetLocalPosition({place.x, place.y, 0});
        object->Add<engine::Sprite>()->size = size;
        return object;
    }

    engine::Vector2 Pixel(engine::Vector2 units) const {
        const float pixels = 1 / root->UnitsPerPixel();
        return {static_cast<float>(app.Width()) / 2 + units.x * pixels,
                static_cast<float>(app.Height()) / 2 + units.y * pixels};
    }
    void Down(engine::Vector2 units, int finger = 0) {
        engine::Input::FeedTouchDown(finger, Pixel(units));
        Frame();
    }
    void Move(engine::Vector2 units, int finger = 0) {
        engine::Input::FeedTouchMove(finger, Pixel(units));
        Frame();
    }
    void Up(int finger = 0, bool canceled = false) {
        engine::Input::FeedTouchUp(finger, canceled);
        Frame();
    }
    void Tap(engine::Vector2 units) {
        Down(units);
        Up();
    }

private:
    explicit Screen(std::unique_ptr<engine::App> made) : own(std::move(made)), app(*own) { MakeRoot(); }
};
