#pragma once

#include <string>
#include <string_view>
#include <vector>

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
    virtual Vector3 Nearest(Vector3 point) const = 0;  // the point of the shape that is closest to a point in the world

    bool volume = false;
    Vector3 center;  // in the object's space
};

class BoxCollider : public Collider {
public:
    Bounds WorldBounds() const override;
    bool Hit(const Ray& ray, float radius, float& distance) const override;
    Vector3 Nearest(Vector3 point) const override;

    Vector3 size = One;
};

class SphereCollider : public Collider {
public:
    Bounds WorldBounds() const override;
    bool Hit(const Ray& ray, float radius, float& distance) const override;
    Vector3 Nearest(Vector3 point) const override;

    float radius = 0.5f;
};

/// Stands along the object's y axis; `height` includes both caps.
class CapsuleCollider : public Collider {
public:
    Bounds WorldBounds() const override;
    bool Hit(const Ray& ray, float radius, float& distance) const override;
    Vector3 Nearest(Vector3 point) const override;

    float radius = 0.5f, height = 2;
};

struct RayHit {
    Object* object = nullptr;
    Collider* collider = nullptr;
    Vector3 point;       // on the collider
    float distance = 0;  // that a thick ray's centre went
};

/// Rays against all shown, enabled colliders on the named layers (none: all layers).
class Physics {
public:
    static bool Cast(const Ray& ray, RayHit& hit, float longest = 1e30f, const std::vector<std::string>& layers = {});
    static std::vector<RayHit> CastAll(const Ray& ray, float longest = 1e30f,
                                       const std::vector<std::string>& layers = {});  // nearest first
    static bool CastSphere(const Ray& ray, float radius, RayHit& hit, float longest = 1e30f,
                           const std::vector<std::string>& layers = {});
    static bool Cast(const Collider& one, const Ray& ray, RayHit& hit, float longest = 1e30f);
};

}  // namespace engine
