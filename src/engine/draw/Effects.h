#pragma once

#include <string>
#include <vector>

#include "engine/draw/Renderer.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Object.h"

namespace engine {

/// Where particles begin and which way they fly, in their object's space.
enum class EmitShape {
    Point,   // every way
    Sphere,  // in a ball, away from its middle
    Disc,    // on a flat disc, up
    Ring,    // on a flat ring, away from its middle
    Cone,    // near the middle, up and apart
    Box,     // in a cube, up
};

/// One value over the life of a particle or the length of a curve.
struct CurveKey {
    float time = 0;
    Vector3 value;
    float alpha = 1;
};

/// Small pictures that fly about. Starts anew whenever its object is shown and follows its object's scale.
class Particles : public Renderer {
public:
    static constexpr bool Animates = true;
    void Loaded() override;
    void Shown() override;
    void Advance(float seconds);  // stage 8 of the frame
    void Play();                  // from its start
    void Stop();                  // makes no more; those in flight end
    void Clear();
    float PlayTime() const { return time; }
    bool Playing() const;
    void Collect(WorldList& into) override;

    float delay = 0;   // seconds until the start
    int burst = 0;     // at the start
    float rate = 0;    // a second
    float length = 1;  // seconds that it makes particles
    bool loop = false;
    EmitShape shape = EmitShape::Point;
    float radius = 0.5f;
    Vector2 life{0.5f, 0.5f}, speed{1, 1};  // least and most
    float pull = 0;                         // downwards, units per second squared
    float spin = 0;
    std::vector<Vector2> size;  // pairs of share of the life and size; none: 0.3
    std::vector<Color> color;   // evenly over the life
    std::string texture, look;  // none: soft dots that cover what is behind
    bool local = false;         // moves with its object
    bool stretch = false;       // drawn along its way
    float nearer = 0;           // drawn so much nearer to the camera: over the body that it is in

    struct Particle {
        Vector3 position, velocity;
        float age = 0, life = 1, angle = 0;
    };
    std::vector<Particle> alive;

private:
    void Emit(int count);
    float time = 0, owed = 0, waiting = 0;
    bool playing = false;
};

enum class CurveOf { Scale, Position, Turn, Color, Alpha, Shift };

/// Leads one value of its object through keys. Starts anew whenever its object is shown.
class Curve : public Component {
public:
    static constexpr bool Animates = true;
    void Shown() override;
    void Play();
    void Advance(float seconds);
    static void SetLength(Object* tree, float seconds);  // of all curves in the tree

    CurveOf of = CurveOf::Scale;
    std::vector<CurveKey> keys;  // times as shares of the length
    float length = 1;            // seconds
    Wrap wrap = Wrap::Once;
    bool automatic = true;  // "auto" in data

private:
    void Apply(float share);
    float time = 0;
    bool playing = false;
};

/// The way that its object took, drawn for a while.
class Trail : public Renderer {
public:
    static constexpr bool Animates = true;
    void Shown() override;
    void Advance(float seconds);
    void Collect(WorldList& into) override;

    float width = 0.3f, seconds = 0.4f;
    Color color;
    struct Point {
        Vector3 position;
        float age = 0;
    };
    std::vector<Point> points;
};

/// Answers "OnCustomTriggerWithValue": for each value, what is shown, what is hidden, and which curves start.
class Trigger : public Component {
public:
    struct Case {
        std::string value;
        std::vector<Ref<Object>> show, hide, play;
    };
    void OnCustomTriggerWithValue(const std::string& value);
    std::vector<Case> cases;
};

/// Colours every effect below it, but for what has a `Tint` of its own: one white template makes a whole family.
class Tint : public Component {
public:
    void Shown() override;
    Color color;
};

/// An effect on an interface layer is drawn right after the widget that it covers.
class Cover : public Component {
public:
    static constexpr unsigned Roles = RoleCover;
    Ref<Object> widget;
};

}  // namespace engine
