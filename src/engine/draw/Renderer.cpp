/*
 * Answers for material properties, with defaults where none are set, and keeps the roster of
 * renderers, which each one joins in its constructor and leaves in its destructor.
 */
#include "engine/draw/Renderer.h"

#include "engine/scene/Roster.h"

namespace engine {

Color Material::GetColor(std::string_view name) const {
    if (colors.empty() && name != "_OutlineColor") return {};
    auto found = colors.find(name);
    if (found != colors.end()) return found->second;
    return name == "_OutlineColor" ? Color{0, 0, 0, 1} : Color{};
}

float Material::GetNumber(std::string_view name) const {
    auto found = numbers.find(name);
    if (found != numbers.end()) return found->second;
    return name == "_Outline" ? 0.00075f : 0;
}

static Roster<Renderer>& Renderers() {
    // Made at the first call, so it is there for the first renderer whenever that is built.
    static Roster<Renderer> all;
    return all;
}

Renderer::Renderer() {
    Renderers().Add(this);
}

Renderer::~Renderer() {
    Renderers().Remove(this);
}

const std::vector<Renderer*>& Renderer::All() {
    return Renderers().All();
}

Material* Renderer::FirstMaterial() {
    if (materials.empty()) materials.emplace_back();
    // A slot may exist and still be null.
    if (!materials[0]) materials[0] = std::make_shared<Material>();
    return materials[0].get();
}

}  // namespace engine
