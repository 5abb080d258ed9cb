#pragma once

#include "engine/scene/Object.h"

namespace engine {

/// A shape that rays meet. A volume is asked for its bounds only; rays pass it.
class Collider : public Component {
public:
    void Shown() override;
    void Hidden() override;

    virtual Bounds WorldBounds() const = 0;  // axis-aligned, edges inside
    /// Distance at which a sphere that moves along the ray first touches; radius 0 is the ray itself. No hit from
    /// inside.
    virtual bool Hit(const Ray& ray, float radius, float& distance) const = 0;

    bool volume = false;
    Vector3 center;  // in the object's space
};

class BoxCollider : public Collider {
public:
    Bounds WorldBounds() const override;
    bool Hit(const Ray& ray, float radius, float& distance) const override;

    Vector3 size = One;
};

class SphereCollider : public Collider {
public:
    Bounds WorldBounds() const override;
    bool Hit(const Ray& ray, float radius, float& distance) const override;

    float radius = 0.5f;
};

/// Stands along the object's y axis; `height` includes both caps.
class CapsuleCollider : public Collider {
public:
    Bounds WorldBounds() const override;
    bool Hit(const Ray& ray, float radius, float& distance) const override;

    float radius = 0.5f, height = 2;
};

struct RayHit {
    Object* object = nullptr;
    Collider* collider = nullptr;
    Vector3 point;  // on the collider
    float distance = 0;
};

/// Rays against all shown, enabled colliders.
class Physics {
public:
    static bool Cast(const Ray& ray, RayHit& hit, float longest = 1e30f);
    static bool Cast(const Collider& one, const Ray& ray, RayHit& hit, float longest = 1e30f);
};

}  // namespace engine
