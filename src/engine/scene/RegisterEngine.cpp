/*
 * Gives the engine's component classes and their fields the names under which data refers to them.
 * A description lists plain members directly and names a base to share the base's entries. Where a
 * value needs more than storing, `AddCustom` supplies two functions, one that reads it from text
 * and one that takes it over from another component. `RegisterEngine` runs all groups.
 */
#include "engine/scene/RegisterEngine.h"

#include "engine/base/Text.h"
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
    Describe<Collider>("Collider").Fields<&Collider::volume, &Collider::center>();
    Describe<BoxCollider>("BoxCollider").Base<Collider>().Fields<&BoxCollider::size>();
    Describe<SphereCollider>("SphereCollider").Base<Collider>().Fields<&SphereCollider::radius>();
    Describe<CapsuleCollider>("CapsuleCollider")
        .Base<Collider>()
        .Fields<&CapsuleCollider::radius, &CapsuleCollider::height>();
    // `auto` is a reserved word in C++, so member and data name differ.
    Describe<Clips>("Clips").Field<&Clips::automatic>("auto");
    AddCustom<Clips,
              [](Clips& clips, std::string_view text, ReadContext& context) {
                  clips.SetFile(std::string(text));
                  // An empty name is valid and loads nothing. Otherwise the file is loaded at
                  // once, so that a wrong name is reported while reading; the name stays set even
                  // then.
                  const bool isThere = text.empty() || LoadClips(clips.File());
                  if (!isThere) context.error = Format("there is no clip file {0}", text);
                  return isThere;
              },
              [](Clips& clips, const Clips& original) { clips.SetFile(original.File()); }>("file");

    Describe<Camera>("Camera")
        .Fields<&Camera::fov, &Camera::ortho, &Camera::depth, &Camera::grey, &Camera::only, &Camera::into>();
    AddCustom<Camera,
              [](Camera& camera, std::string_view text, ReadContext& context) {
                  // One text sets two members: "none" and "depth" leave the background alone,
                  // while other text means `Clear::Color` and must read as a colour.
                  camera.clear = text == "none" ? Clear::None : text == "depth" ? Clear::Depth : Clear::Color;
                  return camera.clear != Clear::Color || ValueTypeOf<Color>().Read(&camera.background, text, context);
              },
              [](Camera& camera, const Camera& original) {
                  camera.clear = original.clear;
                  camera.background = original.background;
              }>("clear");
    Describe<Light>("Light").Fields<&Light::color, &Light::strength, &Light::shadows>();
}

static void RegisterRenderers() {
    Describe<Renderer>("Renderer");
    // Reading always fails, so materials cannot be given as text; the entry serves copying alone.
    AddCustom<Renderer, [](Renderer&, std::string_view, ReadContext&) { return false; },
              [](Renderer& renderer, const Renderer& original) {
                  // The target may already hold materials, and the loop only appends. Empty slots
                  // stay empty to keep each index.
                  renderer.materials.clear();
                  for (const auto& material : original.materials)
                      renderer.materials.push_back(material ? std::make_shared<Material>(*material) : nullptr);
              }>("materials");  // of a copy: as they are now, but its own
    Describe<Mesh>("Mesh")
        .Base<Renderer>()
        .Fields<&Mesh::shape, &Mesh::size, &Mesh::color, &Mesh::texture, &Mesh::look, &Mesh::outline, &Mesh::bevel,
                &Mesh::sides, &Mesh::arc, &Mesh::band, &Mesh::path, &Mesh::tip, &Mesh::foot>();
    Describe<Skin>("Skin").Base<Renderer>().Fields<&Skin::look, &Skin::still>();
    Describe<Line>("Line")
        .Base<Renderer>()
        .Fields<&Line::points, &Line::world, &Line::startWidth, &Line::endWidth, &Line::startColor, &Line::endColor>();
}

// A group that is not called here leaves its classes without a description.
void RegisterEngine() {
    RegisterWorld();
    RegisterRenderers();
    RegisterEffects();
    RegisterInterface();
    RegisterSounds();
}

}  // namespace engine
