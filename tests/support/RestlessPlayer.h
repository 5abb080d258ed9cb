/*
 * Feeds random touches and keys to the running app, one frame per call. The seed decides every
 * draw, so the same seed against the same behaviour of the game repeats a run. `isTouching`
 * remembers whether finger 0 is down, so that touches and releases alternate.
 */
#pragma once

#include <cstdint>
#include <random>
#include <vector>

#include "engine/interface/InterfaceTree.h"
#include "engine/interface/Touches.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "engine/system/Input.h"
#include "support/Press.h"

/// Somebody who presses whatever a battle's screen shows, in frames of any length. But he never gives up.
class RestlessPlayer {
public:
    explicit RestlessPlayer(uint32_t seed) : random(seed) {}

    void Frame() {
        // A finger that is down lifts in one frame of three, a lifted one comes down in one of
        // eight.
        if (isTouching ? Draw(3) == 0 : Draw(8) == 0) isTouching ? LetGo() : Touch();
        // Presses and releases are drawn independently, so a key may be held for long or released
        // without having been pressed.
        if (Draw(12) == 0) engine::Input::FeedKey(AnyOf(ways), Draw(2) == 0);
        if (Draw(20) == 0) engine::Input::FeedKey(AnyOf(keys), Draw(2) == 0);
        static const std::vector<float> lengths{0.004f, 0.016f, 0.017f, 0.033f, 0.05f, 0.09f, 0.25f};
        engine::App::Current()->Frame(AnyOf(lengths));
    }

private:
    // Gives 0 to `count` - 1; `count` must be above zero, so `AnyOf` needs a list that isn't
    // empty.
    int Draw(int count) { return static_cast<int>(random() % static_cast<uint32_t>(count)); }
    template <class Value>
    const Value& AnyOf(const std::vector<Value>& values) {
        return values[static_cast<size_t>(Draw(static_cast<int>(values.size())))];
    }

    void Touch() {
        std::vector<const engine::Object*> parts;
        for (const engine::Object* root : engine::ShownRoots())
            for (const engine::TouchTarget* target : root->GetAllBelow<engine::TouchTarget>())
                if (target->object->Shown() && engine::SurroundingsOf(target->object).root)
                    parts.push_back(target->object);
        engine::Vector2 place{static_cast<float>(Draw(1280)), static_cast<float>(Draw(720))};
        // Two times in three he aims at a part that is shown, otherwise at any pixel of a 1280 by
        // 720 screen.
        if (!parts.empty() && Draw(3) != 0) place = PixelOf(AnyOf(parts));
        const engine::Object* there = engine::Touches::ObjectUnder(place);
        // Checked by what really lies under the finger, so a random pixel can't surrender either.
        // `isTouching` stays false, and a later frame tries again.
        if (there && there->name == "Surrender") return;
        engine::Input::FeedTouchDown(0, place);
        isTouching = true;
    }
    void LetGo() {
        engine::Input::FeedTouchUp(0);
        isTouching = false;
    }

    std::mt19937 random;
    bool isTouching = false;
    const std::vector<engine::Key> ways{engine::Key::W, engine::Key::A, engine::Key::S, engine::Key::D},
        keys{engine::Key::Q,   engine::Key::W,    engine::Key::E,    engine::Key::R,
             engine::Key::Tab, engine::Key::Num1, engine::Key::Num2, engine::Key::Escape};
};
