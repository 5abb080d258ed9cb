#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Object.h"

namespace engine {

class Texture;
struct WorldList;

/// How a surface looks: a look by name and named properties. Each renderer has its own.
struct Material {
    std::string look = "Diffuse";
    std::map<std::string, Color, std::less<>> colors;   // "_Color", "_TintColor", "_OutlineColor"
    std::map<std::string, float, std::less<>> numbers;  // "_Outline"
    std::shared_ptr<Texture> texture;                   // "_MainTex"
    Vector2 textureScale{1, 1}, textureShift;

    Color GetColor(std::string_view name) const;   // white; "_OutlineColor" black
    float GetNumber(std::string_view name) const;  // "_Outline" 0.00075
    void SetLook(std::string_view name) { look = name; }
};

/// Base of what draws something in the world.
class Renderer : public Component {
public:
    static constexpr unsigned Roles = RoleRenderer;
    Renderer();
    ~Renderer() override;
    static const std::vector<Renderer*>& All();  // the older first, hidden ones too; gaps are null

    std::vector<std::shared_ptr<Material>> materials;  // own and in order; slots may be empty
    Material* FirstMaterial();                         // made when there is none
    virtual Bounds WorldBounds() const { return {object->Position(), {}}; }
    virtual void Collect(WorldList&) {}  // adds what a camera sees of it
};

}  // namespace engine
