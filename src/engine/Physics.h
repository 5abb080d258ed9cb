#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Object.h"

namespace engine {

/// A shape that rays meet. A volume is asked for its bounds only; rays pass it.
class Collider : public Component {
public:
    virtual Bounds WorldBounds() const = 0;  // axis-aligned, edges inside
    /// Distance to the first point where the ray enters; no hit from inside.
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
    Vector3 point;
    float distance = 0;  // of a thick ray: of the sphere's centre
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
