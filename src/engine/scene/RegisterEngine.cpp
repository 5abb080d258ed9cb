#include "engine/scene/RegisterEngine.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Line.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Skin.h"
#include "engine/scene/Clips.h"
#include "engine/scene/EnumNames.h"
#include "engine/scene/Physics.h"
#include "engine/scene/Values.h"

namespace engine {

static void RegisterWorld() {
    Describe<Collider>("Collider").Field<&Collider::volume>("volume").Field<&Collider::center>("center");
    Describe<BoxCollider>("BoxCollider").Base<Collider>().Field<&BoxCollider::size>("size");
    Describe<SphereCollider>("SphereCollider").Base<Collider>().Field<&SphereCollider::radius>("radius");
    Describe<CapsuleCollider>("CapsuleCollider")
        .Base<Collider>()
        .Field<&CapsuleCollider::radius>("radius")
        .Field<&CapsuleCollider::height>("height");
    Describe<Clips>("Clips").Property<&Clips::File, &Clips::SetFile>("file").Field<&Clips::automatic>("auto");

    Describe<Camera>("Camera")
        .Field<&Camera::fov>("fov")
        .Field<&Camera::ortho>("ortho")
        .Field<&Camera::depth>("depth")
        .Field<&Camera::grey>("grey")
        .Field<&Camera::only>("only")
        .Field<&Camera::into>("into");
    AddCustom<Camera,
              [](Camera& camera, std::string_view text, ReadContext& context) {
                  camera.clear = text == "none" ? Clear::None : text == "depth" ? Clear::Depth : Clear::Color;
                  return camera.clear != Clear::Color || ValueTypeOf<Color>().Read(&camera.background, text, context);
              },
              [](Camera& camera, const Camera& original) {
                  camera.clear = original.clear;
                  camera.background = original.background;
              }>("clear");
    Describe<Light>("Light")
        .Field<&Light::color>("color")
        .Field<&Light::strength>("strength")
        .Field<&Light::shadows>("shadows");
}

static void RegisterRenderers() {
    Describe<Renderer>("Renderer");
    AddCustom<Renderer, [](Renderer&, std::string_view, ReadContext&) { return false; },
              [](Renderer& renderer, const Renderer& original) {
                  renderer.materials.clear();
                  for (const auto& material : original.materials)
                      renderer.materials.push_back(material ? std::make_shared<Material>(*material) : nullptr);
              }>("materials");  // of a copy: as they are now, but its own
    Describe<Mesh>("Mesh")
        .Base<Renderer>()
        .Field<&Mesh::shape>("shape")
        .Field<&Mesh::size>("size")
        .Field<&Mesh::color>("color")
        .Field<&Mesh::texture>("texture")
        .Field<&Mesh::look>("look")
        .Field<&Mesh::outline>("outline")
        .Field<&Mesh::bevel>("bevel")
        .Field<&Mesh::sides>("sides")
        .Field<&Mesh::arc>("arc")
        .Field<&Mesh::band>("band")
        .Field<&Mesh::path>("path")
        .Field<&Mesh::tip>("tip")
        .Field<&Mesh::foot>("foot");
    Describe<Skin>("Skin").Base<Renderer>().Field<&Skin::look>("look").Field<&Skin::still>("still");
    Describe<Line>("Line")
        .Base<Renderer>()
        .Field<&Line::points>("points")
        .Field<&Line::world>("world")
        .Field<&Line::startWidth>("startWidth")
        .Field<&Line::endWidth>("endWidth")
        .Field<&Line::startColor>("startColor")
        .Field<&Line::endColor>("endColor");
}

void RegisterEngine() {
    RegisterWorld();
    RegisterRenderers();
    RegisterEffects();
    RegisterInterface();
    RegisterSounds();
}

}  // namespace engine
