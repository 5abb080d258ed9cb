/*
 * Moves a value of an object over time and tells when it has arrived. The static starters get a
 * component from `Take`, fill in its goal and call `Play`, which notes the start value and sets
 * the clock to zero. `Advance` then turns the time gone by into a share of the way, `Apply` eases
 * that share and writes the value, and `Finish` tells the end. Callbacks are moved out of their
 * fields before they are called, because they may start the same component again. `Spring` has no
 * duration and stops by nearness instead.
 */
#include "engine/scene/Tween.h"

#include <cmath>
#include <utility>

#include "engine/interface/Widgets.h"

namespace engine {

namespace {

constexpr float nearlyOver = 0.0001f;  // seconds: frame times add up to a little less than their sum
constexpr float thereWithin = 0.1f;    // interface units

// Parabolas of one steepness that meet at height 1. The steepness is 2.75 squared, so at t = 1 /
// 2.75 the first piece gives 1, and at t = 1 the last one gives 0.015625 + 0.984375 = 1.
float Bounce(float t) {
    constexpr float steepness = 7.5625f;
    constexpr struct {
        float until, middle, depth;
    } hops[] = {{1 / 2.75f, 0, 0}, {2 / 2.75f, 1.5f / 2.75f, 0.75f}, {2.5f / 2.75f, 2.25f / 2.75f, 0.9375f}};
    for (const auto& hop : hops)
        if (t < hop.until) return steepness * (t - hop.middle) * (t - hop.middle) + hop.depth;
    return steepness * (t - 2.625f / 2.75f) * (t - 2.625f / 2.75f) + 0.984375f;
}

float Eased(Ease curve, float t) {
    switch (curve) {
        case Ease::Linear:
            return t;
        case Ease::In:
            return t * t;
        case Ease::Out:
            return t * (2 - t);
        case Ease::Both:
            return t * t * (3 - 2 * t);
        case Ease::Bounce:
            return Bounce(t);
    }
    return t;
}

}  // namespace

/// The tween that a new one of that kind takes the place of, or a fresh one.
Tween* Tween::Take(Object* object, TweenKind kind, float seconds, float delay, Ease curve) {
    Tween* tween = nullptr;
    for (Component* component : object->Components()) {
        auto* each = dynamic_cast<Tween*>(component);
        if (!each || each->kind != kind) continue;
        // The first that fits is kept, though all of the kind are stopped. One of kind `Own` fits
        // only when code made it.
        if (!tween && (kind != TweenKind::Own || each->own)) tween = each;
        each->Stop();
    }
    if (!tween) {
        tween = object->Add<Tween>();
        tween->own = true;
    }
    tween->kind = kind;
    tween->hasFrom = false;
    tween->seconds = seconds;
    tween->delay = delay;
    tween->curve = curve;
    tween->wrap = Wrap::Once;
    // A callback of the replaced run is dropped without being called; `receiver`, `atEnd` and
    // `automatic` stay as they were.
    tween->whenDone = nullptr;
    return tween;
}

Tween* Tween::Run(Object* object, TweenKind kind, Vector3 to, float seconds, float delay, Ease curve) {
    Tween* tween = Take(object, kind, seconds, delay, curve);
    tween->to = to;
    tween->Play();
    return tween;
}

Tween* Tween::RunFrom(Object* object, TweenKind kind, Vector3 from, Vector3 to, float seconds, float delay,
                      Ease curve) {
    Tween* tween = Take(object, kind, seconds, delay, curve);
    tween->hasFrom = true;
    tween->from = from;
    tween->to = to;
    tween->Play();
    return tween;
}

Tween* Tween::RunOwn(Object* object, float seconds, std::function<void(float, bool)> step, float delay, Ease curve) {
    Tween* tween = Take(object, TweenKind::Own, seconds, delay, curve);
    tween->step = std::move(step);
    tween->Play();
    return tween;
}

Tween* Tween::Alpha(Object* object, float to, float seconds, float delay) {
    return Run(object, TweenKind::Alpha, {to, 0, 0}, seconds, delay);
}

void Tween::PlayAll(Object* object) {
    for (Component* component : object->Components())
        if (auto* tween = dynamic_cast<Tween*>(component); tween && !tween->own) tween->Play();
}

void Tween::Play(bool forward) {
    // Taken before the delay, not after it. On the way back `from` is left alone, since it is the
    // goal.
    if (!hasFrom && forward) from = Present();
    backwards = !forward;
    running = true;
    over = false;
    time = 0;
    // With no time to pass the value is set now, but the end is told by the next `Advance`, so the
    // caller of `Run` can still set `whenDone`.
    if (seconds <= 0 && delay <= 0) {
        over = true;
        Apply(1, true);
    } else if (hasFrom || backwards) {
        Apply(0, false);
    }
}

void Tween::Stop() {
    running = false;
}

void Tween::Shown() {
    if (automatic) Play();
}

void Tween::Advance(float frame) {
    if (!running) return;
    if (over) return Finish();
    time += frame;
    const float past = time - delay;
    if (past < 0) return;

    const bool endless = seconds > 0 && (wrap == Wrap::Loop || wrap == Wrap::BackAndForth);
    if (!endless) {
        // Also true when `seconds` is 0, which keeps the division below from a zero.
        const bool last = past >= seconds - nearlyOver;
        over = last;
        Apply(last ? 1 : past / seconds, last);
        // A step called by `Apply` may have stopped the tween, which clears `running`, or started
        // it again with a duration, which clears `over`.
        if (over && running) Finish();
        return;
    }
    // Folds the time into two rounds, so that it stays small. With 2 seconds a round and 6.5 gone
    // by, `within` is 2.5 and `rounds` 1.25: a loop stands at 0.25, back and forth at 0.75.
    const float within = std::fmod(past, 2 * seconds), rounds = within / seconds, round = std::floor(rounds);
    time = delay + within;
    const bool wayBack = wrap == Wrap::BackAndForth && round == 1;
    Apply(wayBack ? 1 - (rounds - round) : rounds - round, false);
}

/// Tells the end, once. Whoever hears of it may start the same tween again.
void Tween::Finish() {
    running = over = false;
    // Taken out before the receiver is told, so a callback set in answer belongs to the next run
    // and is not called here.
    const std::function<void()> done = std::exchange(whenDone, nullptr);
    if (receiver && !atEnd.empty()) receiver->Send(atEnd, Message{.text = {}, .object = object, .sender = this});
    if (done) done();
}

Vector3 Tween::Present() const {
    switch (kind) {
        case TweenKind::Alpha:
            return {GetAlpha(object), 0, 0};
        case TweenKind::Scale:
            return object->LocalScale();
        case TweenKind::Position:
            return object->LocalPosition();
        case TweenKind::Turn:
            return object->LocalEuler();
        case TweenKind::Own:
            break;
    }
    return {};
}

void Tween::Apply(float share, bool last) {
    // Mirrored before easing, so the way back retraces the curve: `In` at share 0.25 gives 0.75
    // squared, 0.5625.
    const float factor = Eased(curve, backwards ? 1 - share : share);
    if (kind == TweenKind::Own) {
        std::function<void(float, bool)> now = std::exchange(step, nullptr);  // it may start another in its place
        if (now) now(factor, last);
        if (!step) step = std::move(now);
        return;
    }
    const bool atTo = last && !backwards, atFrom = last && backwards;
    const Vector3 value = atTo ? to : atFrom ? from : from + (to - from) * factor;
    switch (kind) {
        case TweenKind::Alpha:
            return SetAlpha(object, value.x);
        case TweenKind::Scale:
            return object->SetLocalScale(value);
        case TweenKind::Position:
            return object->SetLocalPosition(value);
        case TweenKind::Turn:
            return object->SetLocalEuler(value);
        case TweenKind::Own:
            return;
    }
}

Spring* Spring::Run(Object* object, Vector3 to, float strength) {
    Spring* spring = object->Get<Spring>();
    if (!spring) spring = object->Add<Spring>();
    spring->to = to;
    spring->strength = strength;
    spring->whenDone = nullptr;
    spring->running = true;
    return spring;
}

void Spring::Advance(float seconds) {
    if (!running) return;
    const Vector3 from = object->LocalPosition();
    // Two short frames leave the same rest as one long frame. At strength 13 a frame of 1/60
    // second closes about 19 percent of the way.
    const Vector3 next = from + (to - from) * (1 - std::exp(-strength * seconds));
    const bool there = Distance(next, to) <= thereWithin;
    object->SetLocalPosition(there ? to : next);
    if (!there) return;
    running = false;
    const std::function<void()> done = std::exchange(whenDone, nullptr);
    if (done) done();
}

}  // namespace engine
