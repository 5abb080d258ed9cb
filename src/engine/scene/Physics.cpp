/*
 * Finds where a ray, or a sphere moved along it, first meets a box, ball or capsule. Colliders
 * join one shared list in `Shown` and leave it in `Hidden`; the cast over the scene walks that
 * list and keeps the nearest hit. Each `Hit` takes the object's present transform, works out the
 * shape in world units and lets a free function give the distance, negative for a miss. A moving
 * sphere is treated as a ray against the shape grown by the sphere's radius. A start inside the
 * shape is a miss.
 */
#include "engine/scene/Physics.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

Single<std::vector<Ref<Collider>>> shownColliders;

constexpr float None = -1;  // of distances: nothing is hit

/// The shorter of two distances.
float First(float a, float b) {
    // A negative distance is a miss and loses to a real one: First(-1, 3) is 3, and two misses
    // stay a miss.
    return a < 0 ? b : b < 0 ? a : std::min(a, b);
}

Vector3 Absolute(Vector3 v) {
    return {std::abs(v.x), std::abs(v.y), std::abs(v.z)};
}

Vector3 NearestOnSegment(Vector3 a, Vector3 b, Vector3 point) {
    float squared = (b - a).SqrLength();
    // A segment without length would divide by zero, so its one point is the answer.
    return squared > 0 ? a + (b - a) * Clamp01(Dot(point - a, b - a) / squared) : a;
}

Vector3 NearestInBox(Vector3 half, Vector3 point) {  // the box is around the origin
    return {Clamp(point.x, -half.x, half.x), Clamp(point.y, -half.y, half.y), Clamp(point.z, -half.z, half.z)};
}

// Solves the quadratic for the nearer crossing, which takes a direction of length 1. From 5 in
// front of a ball of radius 1: along -5, outside 24, root 1, so the distance is 5 - 1 = 4.
float HitBall(const Ray& ray, Vector3 center, float radius) {
    Vector3 from = ray.origin - center;
    float along = Dot(from, ray.direction), outside = from.SqrLength() - radius * radius;
    float root = along * along - outside;
    if (outside < 0 || along > 0 || root < 0) return None;
    return std::max(0.0f, -along - std::sqrt(root));
}

/// A tube with round ends about the line from a to b.
float HitTube(const Ray& ray, Vector3 a, Vector3 b, float radius) {
    // Must come first: from inside the tube but outside an end ball, the ray would otherwise hit
    // that ball from within.
    if (Distance(NearestOnSegment(a, b, ray.origin), ray.origin) < radius) return None;
    float first = First(HitBall(ray, a, radius), HitBall(ray, b, radius));

    Vector3 axis = (b - a).Normalized(), from = ray.origin - a;
    // With the parts along the axis removed, the side becomes a circle in a plane, solved as a
    // quadratic in the distance.
    Vector3 fromAcross = from - axis * Dot(from, axis);
    Vector3 wayAcross = ray.direction - axis * Dot(ray.direction, axis);
    float squared = wayAcross.SqrLength(), half = Dot(fromAcross, wayAcross);
    float root = half * half - squared * (fromAcross.SqrLength() - radius * radius);
    // Along the axis, moving away from it or passing it by, the ray can meet only the end balls.
    if (squared < 1e-10f || half >= 0 || root < 0) return first;
    float side = (-half - std::sqrt(root)) / squared;
    float height = Dot(from + ray.direction * side, axis);
    // The side counts only between the two ends; beyond them the end balls decide.
    return side >= 0 && height >= 0 && height <= Distance(a, b) ? First(first, side) : first;
}

/// A box around the origin.
float HitBox(const Ray& ray, Vector3 half) {
    const float origin[] = {ray.origin.x, ray.origin.y, ray.origin.z};
    const float way[] = {ray.direction.x, ray.direction.y, ray.direction.z};
    const float edge[] = {half.x, half.y, half.z};
    float enter = -1e30f, leave = 1e30f;
    for (int i = 0; i < 3; ++i) {
        // A ray parallel to this pair of faces never crosses them: it is between them all the way
        // or misses the box. This also avoids dividing by almost zero.
        if (std::abs(way[i]) < 1e-9f) {
            if (std::abs(origin[i]) > edge[i]) return None;
            continue;
        }
        // The face where the ray leaves this pair; the opposite one is where it enters. With edge
        // 1, origin -5 and way 1, it enters at 4 and leaves at 6.
        float side = way[i] > 0 ? edge[i] : -edge[i];
        enter = std::max(enter, (-side - origin[i]) / way[i]);
        leave = std::min(leave, (side - origin[i]) / way[i]);
    }
    // The ray is in the box once it has entered all pairs and left none. A negative entry means
    // that it starts inside or the box lies behind.
    return enter >= 0 && enter <= leave ? enter : None;
}

/// A box with its faces moved out by a radius and its edges and corners rounded: where a sphere's centre touches.
float HitRoundBox(const Ray& ray, Vector3 half, float radius) {
    if (Distance(NearestInBox(half, ray.origin), ray.origin) < radius) return None;
    // Cheap way out, as the square-cornered box encloses the round one. A start in one of its
    // corners, outside the rounding, also reads as a miss in `HitBox` and has to go on.
    if (HitBox(ray, half + One * radius) < 0 && !Bounds{Zero, half + One * radius}.Contains(ray.origin)) return None;
    float first = None;
    // Three boxes, each grown along one axis, supply the flat faces; the twelve tubes below supply
    // edges and corners.
    for (Vector3 out : {Vector3{radius, 0, 0}, Vector3{0, radius, 0}, Vector3{0, 0, radius}})
        first = First(first, HitBox(ray, half + out));
    for (float u : {-1.0f, 1.0f})
        for (float v : {-1.0f, 1.0f})
            for (auto [a, b] : {std::pair{Vector3{-1, u, v}, Vector3{1, u, v}},
                                {Vector3{u, -1, v}, Vector3{u, 1, v}},
                                {Vector3{u, v, -1}, Vector3{u, v, 1}}})
                first = First(first, HitTube(ray, Scaled(a, half), Scaled(b, half), radius));
    return first;
}

/// A collider's own space without scale: sizes are in world units there.
struct OwnSpace {
    explicit OwnSpace(const Collider& c)
        : center(c.object->ToWorldPoint(c.center)),
          rotation(c.object->Rotation()),
          scale(Absolute(c.object->Scale())) {}

    Vector3 In(Vector3 world) const { return rotation.Inverse() * (world - center); }
    Vector3 Out(Vector3 own) const { return center + rotation * own; }

    Vector3 center;
    Quaternion rotation;
    Vector3 scale;
};

struct Ball {
    explicit Ball(const SphereCollider& c) : center(c.object->ToWorldPoint(c.center)) {
        Vector3 scale = Absolute(c.object->Scale());
        // A ball stays a ball under uneven scale, by the largest factor: radius 0.5 at scale (1,
        // 3, 1) becomes 1.5.
        radius = c.radius * std::max({scale.x, scale.y, scale.z});
    }
    Vector3 center;
    float radius;
};

struct Tube {
    explicit Tube(const CapsuleCollider& c) {
        OwnSpace own(c);
        radius = c.radius * std::max(own.scale.x, own.scale.z);
        // The line ends one radius short of each tip: height 2 and radius 0.5 give 0.5 up and
        // down. A capsule lower than its own width shrinks to a ball.
        Vector3 half{0, std::max(0.0f, c.height * own.scale.y / 2 - radius), 0};
        low = own.Out(-half);
        high = own.Out(half);
    }
    Vector3 low, high;
    float radius;
};

}  // namespace

void Collider::Shown() {
    auto& all = *shownColliders;
    std::erase_if(all, [](const Ref<Collider>& c) { return !c; });
    all.push_back(this);
}

void Collider::Hidden() {
    // Empty references go too, since a collider that is already destroyed no longer equals its own
    // entry.
    std::erase_if(*shownColliders, [this](const Ref<Collider>& c) { return !c || c.Get() == this; });
}

// Shapes -------------------------------------------------------------------------------------------------------------

Bounds BoxCollider::WorldBounds() const {
    const Matrix& m = object->ToWorld();
    Vector3 x = m.Direction({size.x / 2, 0, 0}), y = m.Direction({0, size.y / 2, 0}),
            z = m.Direction({0, 0, size.z / 2});
    // Summing the absolute half edges encloses any turn: a cube of size 2 turned by 45° about y
    // reaches 1.41 along x and z.
    return {m.Point(center), Absolute(x) + Absolute(y) + Absolute(z)};
}

bool BoxCollider::Hit(const Ray& ray, float thickness, float& distance) const {
    OwnSpace own(*this);
    // Only moved and turned, not scaled, so the distance found here holds in the world as well.
    Ray inside{own.In(ray.origin), own.rotation.Inverse() * ray.direction};
    Vector3 half = Absolute(Scaled(size, own.scale)) * 0.5f;
    distance = thickness > 0 ? HitRoundBox(inside, half, thickness) : HitBox(inside, half);
    return distance >= 0;
}

Bounds SphereCollider::WorldBounds() const {
    Ball ball(*this);
    return {ball.center, One * ball.radius};
}

bool SphereCollider::Hit(const Ray& ray, float thickness, float& distance) const {
    Ball ball(*this);
    distance = HitBall(ray, ball.center, ball.radius + thickness);
    return distance >= 0;
}

Bounds CapsuleCollider::WorldBounds() const {
    Tube tube(*this);
    return {(tube.low + tube.high) * 0.5f, Absolute(tube.high - tube.low) * 0.5f + One * tube.radius};
}

bool CapsuleCollider::Hit(const Ray& ray, float thickness, float& distance) const {
    Tube tube(*this);
    distance = HitTube(ray, tube.low, tube.high, tube.radius + thickness);
    return distance >= 0;
}

// Rays ---------------------------------------------------------------------------------------------------------------

bool Physics::Cast(const Collider& one, const Ray& ray, RayHit& hit, float longest) {
    float distance = 0;
    // `distance` is set by `Hit`, so it may be compared only after that. A hit at exactly
    // `longest` counts; on a miss `hit` stays as it was.
    if (one.volume || !one.Alive() || !one.Active() || !one.Hit(ray, 0, distance) || distance > longest) return false;
    hit = {one.object, const_cast<Collider*>(&one), ray.At(distance), distance};
    return true;
}

bool Physics::Cast(const Ray& ray, RayHit& hit, float longest) {
    bool isHit = false;
    for (const Ref<Collider>& each : *shownColliders) {
        RayHit found;
        // At equal distance the collider that was shown earlier wins.
        if (!each || !Cast(*each, ray, found, longest) || (isHit && found.distance >= hit.distance)) continue;
        hit = found;
        isHit = true;
    }
    return isHit;
}

}  // namespace engine
