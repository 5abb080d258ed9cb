/*
 * Steps particles, curves and trails forward by the seconds of a frame, and recolours or switches
 * objects when they are shown or triggered. Shown clears a trail and restarts particles and
 * automatic curves; Advance then ages what they hold. Live particles and trail points wait in
 * their lists for Collect to draw them, while a curve writes its value straight into its object,
 * material or widget.
 */
#include "engine/draw/Effects.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"
#include "engine/draw/Texture.h"
#include "engine/interface/Widget.h"

namespace engine {

// Particles ----------------------------------------------------------------------------------------------------------

static constexpr size_t MostParticles = 500;  // of one source

void Particles::Loaded() {
    Material* material = FirstMaterial();
    material->SetLook(look.empty() ? "Alpha" : look);
    material->texture = Texture::Load(texture.empty() ? "Textures/Soft" : texture);
}

void Particles::Shown() {
    Play();
}

void Particles::Play() {
    Clear();
    time = owed = 0;
    playing = true;
    waiting = delay;
    // With a delay the burst is left to Advance, which emits it when the wait runs out.
    if (waiting <= 0) Emit(burst);
}

void Particles::Stop() {
    playing = false;
}

void Particles::Clear() {
    alive.clear();
}

bool Particles::Playing() const {
    return playing || !alive.empty();
}

struct Start {
    Vector3 position, direction;
};

static Start StartOf(EmitShape shape, float radius) {
    // The root spreads starts evenly over the disc: a fraction of 0.25 gives 0.5, so a quarter of
    // them fall within half the radius, which holds a quarter of the area.
    float angle = Random::Fraction() * 2 * Pi, out = std::sqrt(Random::Fraction());
    Vector3 around{Sin(angle), 0, Cos(angle)};
    Vector3 ball = Random::InSphere(), way = ball.SqrLength() > 0 ? ball.Normalized() : Up;
    switch (shape) {
        case EmitShape::Point:
            return {Zero, way};
        case EmitShape::Sphere:
            return {ball * radius, way};
        case EmitShape::Disc:
            return {around * (out * radius), Up};
        case EmitShape::Ring:
            return {around * radius, around};
        case EmitShape::Cone:
            // The way leans out with the distance from the middle: straight up there, about 27
            // degrees off at the rim.
            return {around * (out * radius), (Up + around * (out * 0.5f)).Normalized()};
        case EmitShape::Box:
            break;
    }
    auto place = [radius] { return Random::Range(-radius, radius); };
    float x = place(), y = place(), z = place();
    return {{x, y, z}, Up};
}

void Particles::Emit(int count) {
    const Matrix& toWorld = object->ToWorld();
    // Particles beyond the limit are dropped, not made up for later.
    for (int i = 0; i < count && alive.size() < MostParticles; ++i) {
        Start start = StartOf(shape, radius);
        Particle particle;
        particle.velocity = start.direction * Random::Range(speed.x, speed.y);
        particle.position = start.position;
        // World particles are placed once, here, and stay behind when the object moves; local ones
        // are placed anew by Collect.
        if (!local) {
            particle.position = toWorld.Point(particle.position);
            particle.velocity = toWorld.Direction(particle.velocity);
        }
        // The floor keeps Collect from dividing an age by a life of zero.
        particle.life = std::max(Random::Range(life.x, life.y), 0.01f);
        particle.angle = spin != 0 ? Random::Range(0.0f, 360.0f) : 0;
        alive.push_back(particle);
    }
}

void Particles::Advance(float seconds) {
    // Local particles get the object's scale when drawn, world ones need it here. At scale 2, a
    // pull of 10 over 0.1 seconds takes 2 from a world velocity and 1 from a local one.
    float fall = pull * seconds * (local ? 1 : object->ToWorld().Direction(Up).Length());
    for (Particle& particle : alive) {
        particle.age += seconds;
        particle.velocity.y -= fall;
        particle.position += particle.velocity * seconds;
        particle.angle += spin * seconds;
    }
    std::erase_if(alive, [](const Particle& particle) { return particle.age >= particle.life; });
    if (!playing) return;
    if (waiting > 0) {
        waiting -= seconds;
        if (waiting <= 0) Emit(burst);
        return;
    }
    // Time past the length makes no particles. Fractions are carried over: at a rate of 10 and
    // frames of 0.25 seconds, 2.5 emits 2 and keeps 0.5, so the next frame emits 3.
    owed += rate * std::min(seconds, std::max(length - time, 0.0f));
    int due = static_cast<int>(owed);
    owed -= static_cast<float>(due);
    Emit(due);
    time += seconds;
    if (time < length) return;
    playing = loop && length > 0;
    if (!playing) return;
    // The overshoot is kept, so loops don't drift; the delay is not repeated.
    time = std::fmod(time, length);
    Emit(burst);
}

// Curves -------------------------------------------------------------------------------------------------------------

void Curve::Shown() {
    if (automatic) Play();
}

void Curve::Play() {
    time = 0;
    playing = true;
    Apply(0);
}

void Curve::Advance(float seconds) {
    if (!playing) return;
    time += seconds;
    float share = length > 0 ? time / length : 1;
    switch (wrap) {
        case Wrap::Once:
        case Wrap::Hold:
            // Apply still runs below in the frame that ends the curve, so it lands on share 1.
            playing = share < 1;
            break;
        case Wrap::Loop:
            share -= std::floor(share);
            break;
        case Wrap::BackAndForth:
            // Runs there and back over two lengths: a share of 1 stays 1, and 1.5 gives 0.5.
            share = 1 - std::abs(std::fmod(share, 2.0f) - 1);
            break;
    }
    Apply(Clamp01(share));
}

void Curve::SetLength(Object* tree, float seconds) {
    if (!tree) return;
    for (Curve* curve : tree->GetAllBelow<Curve>())
        curve->length = seconds;
}

// Needs at least one key, in order of time. The search passes keys that lie at the share itself,
// so b is later than a and the divisor is above zero; of two keys with one time, the second wins.
static CurveKey Between(const std::vector<CurveKey>& keys, float share) {
    size_t next = 0;
    while (next < keys.size() && keys[next].time <= share)
        ++next;
    if (next == 0) return keys.front();
    if (next == keys.size()) return keys.back();
    const CurveKey &a = keys[next - 1], &b = keys[next];
    float way = (share - a.time) / (b.time - a.time);
    return {share, Lerp(a.value, b.value, way), Lerp(a.alpha, b.alpha, way)};
}

void Curve::Apply(float share) {
    if (keys.empty()) return;
    CurveKey now = Between(keys, share);
    auto* renderer = Get<Renderer>();
    auto* widget = Get<Widget>();
    switch (of) {
        case CurveOf::Scale:
            return object->SetLocalScale(now.value);
        case CurveOf::Position:
            return object->SetLocalPosition(now.value);
        case CurveOf::Turn:
            return object->SetLocalEuler(now.value);
        case CurveOf::Color:
            if (renderer)
                renderer->FirstMaterial()->colors["_Color"] = {now.value.x, now.value.y, now.value.z, now.alpha};
            if (widget) widget->color = {now.value.x, now.value.y, now.value.z, now.alpha};
            return;
        case CurveOf::Alpha:
            if (renderer) {
                Color color = renderer->FirstMaterial()->GetColor("_Color");
                color.a = now.alpha;
                renderer->FirstMaterial()->colors["_Color"] = color;
            } else
                SetAlpha(object, now.alpha);
            return;
        case CurveOf::Shift:
            if (renderer) renderer->FirstMaterial()->textureShift = {now.value.x, now.value.y};
            return;
    }
}

// Trails and triggers ------------------------------------------------------------------------------------------------

void Trail::Shown() {
    points.clear();
}

void Trail::Advance(float passed) {
    for (Point& point : points)
        point.age += passed;
    std::erase_if(points, [this](const Point& point) { return point.age >= seconds; });
    Vector3 here = object->Position();
    // The newest point stands at the back, which Collect relies on. At the default width a new one
    // needs a move of more than 0.06 units.
    if (points.empty() || Distance(points.back().position, here) > width * 0.2f) points.push_back({here, 0});
}

void Tint::Shown() {
    for (Renderer* renderer : object->GetAllBelow<Renderer>())
        if (renderer->object->GetAbove<Tint>() == this) renderer->FirstMaterial()->colors["_TintColor"] = color;
}

// Every case with this value runs, in list order. Hiding follows showing, so an object in both
// lists ends up hidden.
void Trigger::OnCustomTriggerWithValue(const std::string& value) {
    for (const Case& each : cases) {
        if (each.value != value) continue;
        for (Object* shown : each.show)
            if (shown) shown->SetVisible(true);
        for (Object* hidden : each.hide)
            if (hidden) hidden->SetVisible(false);
        for (Object* tree : each.play)
            for (Curve* curve : tree ? tree->GetAllBelow<Curve>() : std::vector<Curve*>())
                curve->Play();
    }
}

}  // namespace engine
