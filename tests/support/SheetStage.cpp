/*
 * Builds plain solids and lays coloured strips of ground from them, under a light and a slanted
 * orthographic camera.
 */
#include "support/SheetStage.h"
#include "engine/draw/Mesh.h"

#include "engine/draw/Camera.h"

using namespace engine;

Object* MakePart(Object* parent, Vector3 place, Vector3 size, Color color, const char* shape) {
    Object* object = Object::Make("Part", parent);
    object->SetLocalPosition(place);
    auto* mesh = object->Add<Mesh>();
    mesh->shape = shape;
    mesh->size = size;
    mesh->color = color;
    mesh->Build();
    return object;
}

void MakeStage(const SheetStage& stage) {
    Object* eye = Object::Make("Main Camera");
    eye->SetTag("MainCamera");
    eye->SetLocalEuler({stage.pitch, 0, 0});
    // The pitch has to be set first, since Forward follows from it: the eye backs off 40 units
    // along its own line of sight.
    eye->SetPosition(eye->Forward() * -40 + Up);
    eye->Add<Camera>()->ortho = stage.depth / 2;
    Object* sun = Object::Make("Light");
    sun->SetLocalEuler({50, 35, 0});
    sun->Add<Light>();
    const float across = stage.width / static_cast<float>(stage.strips);
    // For a width of 10 and two strips, each is 5 across and the centres lie at -2.5 and 2.5.
    for (int strip = 0; strip < stage.strips; ++strip)
        MakePart(nullptr, {(static_cast<float>(strip) + 0.5f) * across - stage.width / 2, -0.5f, 0}, {across, 1, 200},
                 strip % 2 ? Color{0.85f, 0.79f, 0.64f, 1} : Color{0.44f, 0.64f, 0.42f, 1}, "box");
}
