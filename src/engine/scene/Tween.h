#pragma once

#include <functional>
#include <string>

#include "engine/scene/Clips.h"
#include "engine/scene/Object.h"

namespace engine {

enum class TweenKind { Alpha, Scale, Position, Turn, Own };
enum class Ease { Linear, In, Out, Both, Bounce };

/// Moves one value of its object from here to there. A newer tween of a kind replaces the running one on that object
/// and keeps the receiver that the layout gave it. On a hidden object it stands still.
class Tween : public Component {
public:
    static constexpr bool Animates = true;
    /// Begins at once from the present value; `to.x` is the opacity of an alpha tween.
    static Tween* Run(Object* object, TweenKind kind, Vector3 to, float seconds, float delay = 0,
                      Ease curve = Ease::Linear);
    static Tween* RunFrom(Object* object, TweenKind kind, Vector3 from, Vector3 to, float seconds, float delay = 0,
                          Ease curve = Ease::Linear);
    /// `step` gets the factor, 0 to 1, and whether this is the last call.
    static Tween* RunOwn(Object* object, float seconds, std::function<void(float, bool)> step, float delay = 0,
                         Ease curve = Ease::Linear);
    static Tween* Alpha(Object* object, float to, float seconds, float delay = 0);
    static void PlayAll(Object* object);  // those that its layout gave it, from their start

    void Play(bool forward = true);  // from its start
    void Stop();
    bool Running() const { return running; }
    void Advance(float seconds);  // stage 8 of the frame
    void Shown() override;

    TweenKind kind = TweenKind::Alpha;
    Vector3 from, to;
    bool hasFrom = false;  // it starts there, at once; else at the present value
    float seconds = 0.3f, delay = 0;
    Ease curve = Ease::Linear;
    Wrap wrap = Wrap::Once;
    bool automatic = false;  // "auto" in data: plays whenever it is shown
    Ref<Object> receiver;    // at the end its operation `atEnd` is called
    std::string atEnd;
    std::function<void()> whenDone;  // called once
    std::function<void(float, bool)> step;

private:
    static Tween* Take(Object* object, TweenKind kind, float seconds, float delay, Ease curve);
    Vector3 Present() const;
    void Apply(float share, bool last);
    void Finish();
    bool running = false, backwards = false;
    bool own = false;   // made by code
    bool over = false;  // the end value is set, only the end has not been told
    float time = 0;
};

/// Closes the way to a local position by the share 1 - exp(-strength x frame time) each frame. A newer one replaces the
/// older; within 0.1 units it is there.
class Spring : public Component {
public:
    static constexpr bool Animates = true;
    static Spring* Run(Object* object, Vector3 to, float strength = 13);
    void Advance(float seconds);
    Vector3 to;
    float strength = 13;
    bool running = false;
    std::function<void()> whenDone;
};

}  // namespace engine
