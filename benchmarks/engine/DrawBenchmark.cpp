/*
 * Times the processor's share of one frame in a crowded battle: the app's frame, then Frame::Fill,
 * which gathers what is to be drawn. The scene is built once before the loop by helpers that make
 * an object, place it and add one component. Inside the loop only the parts of the puppets are
 * turned by hand; the rest moves by its own components, if at all.
 */
#include <benchmark/benchmark.h>

#include "engine/draw/Camera.h"
#include "engine/draw/Effects.h"
#include "engine/draw/Frame.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Skin.h"
#include "engine/draw/Texture.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/App.h"

using namespace engine;

// Shape and size have to be set before Build. Without a parent, as for the props, the local place
// is the place in the world.
static Mesh* AddSolid(Object* parent, const char* shape, Vector3 place, Vector3 size) {
    Object* object = Object::Make(shape, parent);
    object->SetLocalPosition(place);
    Mesh* mesh = object->Add<Mesh>();
    mesh->shape = shape;
    mesh->size = size;
    mesh->Build();
    return mesh;
}

// T needs the members size and depth. The widget is returned so that the caller can set what only
// its own kind has, a texture or a text.
template <class T>
static T* AddWidget(Object* parent, Vector3 place, Vector2 size, int depth) {
    Object* object = Object::Make("Widget", parent);
    object->SetLocalPosition(place);
    T* widget = object->Add<T>();
    widget->size = size;
    widget->depth = depth;
    return widget;
}

/// Twenty parts on bones of their own, and a status bar over the head.
static Object* AddPuppet(Vector3 place, int kind, const std::shared_ptr<Texture>& white) {
    Object* puppet = Object::Make("Puppet");
    puppet->SetPosition(place);
    // Parts 0, 3, 6 and so on up to 18 are balls, the other 13 are boxes. The width grows with the
    // kind from 0.3 to 0.41, so that the 12 kinds need meshes of different sizes.
    for (int part = 0; part < 20; ++part)
        AddSolid(puppet, part % 3 ? "box" : "ball", {0, static_cast<float>(part) * 0.1f, 0},
                 {0.3f + static_cast<float>(kind) * 0.01f, 0.2f, 0.3f});
    puppet->Add<Skin>();
    // The bar stands beside the puppet, not below it: the timed loop turns all children of a
    // puppet and would turn the bar too.
    Object* bar = Object::Make("Bar");
    bar->SetPosition(place + Up * 2);
    // Brings the widgets' units down to those of the world: a picture 60 wide becomes 1.2 wide.
    bar->SetLocalScale(One * 0.02f);
    bar->Add<Panel>();
    for (int i = 0; i < 3; ++i)
        AddWidget<Picture>(bar, Zero, {60, 6}, i)->texture = white;
    AddWidget<Label>(bar, {0, 10, 0}, {60, 12}, 3)->text = "Champion";
    return puppet;
}

/// A full battle: 60 moving figures of 12 kinds with bars, 600 props, 40 effects, a battle screen with 150 widgets.
/// Everything on the main thread from the frame's hooks to what is handed to the graphics card: at most 4 ms.
static void FullBattleFrame(benchmark::State& state) {
    App app({.headless = true});
    auto white = Texture::Make(4, 4);
    white->Fill({});
    white->Send();
    Object* eye = Object::Make("Camera");
    eye->SetTag("MainCamera");
    eye->SetPosition({0, 16, -12});
    eye->SetLocalEuler({52, 0, 0});
    eye->Add<Camera>();

    std::vector<Object*> puppets;
    // Six rows of ten: puppet 37 stands at x = 7 * 1.5 - 7 = 3.5 and z = 3 * 1.5 - 5 = -0.5, and
    // is of kind 1.
    for (int i = 0; i < 60; ++i)
        puppets.push_back(AddPuppet({static_cast<float>(i % 10) * 1.5f - 7, 0, static_cast<float>(i / 10) * 1.5f - 5},
                                    i % 12, white));
    // Shape and size both follow from the last digit of the index, so the 600 props come in ten
    // variants only.
    for (int i = 0; i < 600; ++i)
        AddSolid(nullptr, i % 2 ? "cylinder" : "cone",
                 {static_cast<float>(i % 30) - 15, 0, static_cast<float>(i / 30) - 8},
                 One * (0.5f + static_cast<float>(i % 10) * 0.1f));
    for (int i = 0; i < 40; ++i) {
        Object* effect = Object::Make("Effect");
        effect->SetPosition({static_cast<float>(i % 8) - 4, 1, static_cast<float>(i / 8) - 3});
        auto* particles = effect->Add<Particles>();
        particles->rate = 30;
        particles->loop = true;
    }
    Object* root = Object::Make("UI Root");
    root->Add<Root>();
    // Ten rows of fifteen. Every third widget is a text, which makes 50 labels and 100 pictures.
    for (int i = 0; i < 150; ++i) {
        Vector3 place{static_cast<float>(i % 15) * 80 - 560, static_cast<float>(i / 15) * 60 - 300, 0};
        if (i % 3)
            AddWidget<Picture>(root, place, {60, 40}, i % 5)->texture = white;
        else
            AddWidget<Label>(root, place, {60, 40}, i % 5)->text = "1,250";
    }

    Frame frame;
    float turn = 0;
    // The angle grows with each round, so that no round finds the parts as the last one left them.
    for (auto _ : state) {
        turn += 3;
        for (Object* puppet : puppets)
            for (Object* bone : puppet->Children())
                bone->SetLocalEuler({turn, 0, 0});
        app.Frame(1 / 60.0f);
        frame.Fill(1280, 720);
    }
    state.counters["steps"] = static_cast<double>(frame.SightAt(0).list.steps.size());
}
BENCHMARK(FullBattleFrame)->Unit(benchmark::kMillisecond);
