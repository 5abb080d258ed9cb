/*
 * Builds a scene in code that shows the drawing features side by side. Solids come from AddPart
 * and widgets from AddWidget, which both hang a new object below a parent and return the component
 * for further settings. Ground, effects and looks come before the interface, because that one
 * searches the root objects for puppets and puts a status bar over those it finds. Settings are
 * made before a mesh is built or an effect is played; a mesh changed afterwards is built again.
 */
#include "engine/SampleScene.h"
#include "engine/draw/Line.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Skin.h"
#include "engine/draw/Texture.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Effects.h"
#include "engine/draw/Renderer.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Scene.h"

using namespace engine;

// The place is relative to the parent, and size belongs to the mesh, so it does not scale objects
// hung below the part. The mesh is already built on return: whoever changes its look or arc calls
// Build again.
static Mesh* AddPart(Object* parent, const char* name, const char* shape, Vector3 place, Vector3 size, Color color,
                     float bevel = 0.15f, int sides = 0) {
    Object* object = Object::Make(name, parent);
    object->SetLocalPosition(place);
    Mesh* mesh = object->Add<Mesh>();
    mesh->shape = shape;
    mesh->size = size;
    mesh->color = color;
    mesh->bevel = bevel;
    mesh->sides = sides;
    mesh->Build();
    return mesh;
}

// Shifts the wanted byte down, keeps its 8 bits and divides by 255. 0xFFC94D gives 255, 201 and
// 77, so about 1, 0.79 and 0.3; alpha is 1.
static Color Hex(uint32_t rgb) {
    auto part = [rgb](int shift) { return static_cast<float>(rgb >> shift & 255) / 255; };
    return {part(16), part(8), part(0), 1};
}

// The parts are children and go along with the puppet's place and facing. The shadow is a root
// object of its own, so moving the returned puppet later leaves it behind.
Object* MakePuppet(Vector3 place, float facing, Color coat, Color hat) {
    Object* puppet = Object::Make("Puppet");
    puppet->SetPosition(place);
    puppet->SetLocalEuler({0, facing, 0});
    Color skin = Hex(0xE8B890), dark = Hex(0x3A2A28);
    AddPart(puppet, "Coat", "cylinder", {0, 0.55f, 0}, {0.62f, 0.8f, 0.5f}, coat, 0.3f);
    AddPart(puppet, "Belt", "cylinder", {0, 0.5f, 0}, {0.66f, 0.1f, 0.54f}, Hex(0xFFC94D));
    AddPart(puppet, "Head", "ball", {0, 1.22f, 0}, {0.62f, 0.58f, 0.6f}, skin);
    AddPart(puppet, "Brim", "cylinder", {0, 1.38f, 0}, {1.0f, 0.08f, 1.0f}, hat, 0.4f);
    AddPart(puppet, "Hat", "cone", {0, 1.66f, 0}, {0.6f, 0.55f, 0.6f}, hat);
    // Mirrors the paired parts: x is multiplied by -1 and 1, while height and depth stay the same.
    for (float side : {-1.0f, 1.0f}) {
        AddPart(puppet, "Arm", "capsule", {side * 0.42f, 0.66f, 0.04f}, {0.2f, 0.56f, 0.2f}, coat);
        AddPart(puppet, "Hand", "ball", {side * 0.42f, 0.38f, 0.06f}, {0.2f, 0.2f, 0.2f}, skin);
        AddPart(puppet, "Foot", "box", {side * 0.17f, 0.1f, 0.05f}, {0.22f, 0.2f, 0.36f}, dark, 0.3f);
        AddPart(puppet, "Eye", "ball", {side * 0.11f, 1.2f, 0.28f}, {0.07f, 0.1f, 0.05f}, dark);
    }
    Mesh* staff = AddPart(puppet, "Staff", "cylinder", {0.45f, 0.8f, 0.2f}, {0.07f, 1.7f, 0.07f}, Hex(0x7A5236));
    // Hangs on the staff, not on the puppet: 0.9 above the staff's own 0.8 puts it 1.7 above the
    // puppet's origin.
    AddPart(staff->object, "Gem", "ball", {0, 0.9f, 0}, {0.2f, 0.26f, 0.2f}, Hex(0x3FA7FF), 0, 6);
    // Added once the last part, the gem included, is in place below the puppet.
    puppet->Add<Skin>();
    Object* shadow = Object::Make("Shadow");
    // Slightly above the lane, whose top is at 0.02, so the two surfaces do not fight for the same
    // depth.
    shadow->SetPosition({place.x, 0.04f, place.z});
    Mesh* blob = shadow->Add<Mesh>();
    blob->shape = "plane";
    blob->size = {1.5f, 1, 1.5f};
    blob->texture = "Textures/Soft";
    blob->look = "Transparent/Alpha";
    blob->color = {0.05f, 0.07f, 0.2f, 0.6f};
    blob->Build();
    return puppet;
}

static void AddGround() {
    Object* eye = Object::Make("Main Camera");
    eye->SetTag("MainCamera");
    // From 12 up and 10 back, a view tilted down by 50 degrees meets the ground about 12 / tan 50°
    // = 10.1 further on, close to the origin.
    eye->SetPosition({0, 12, -10});
    eye->SetLocalEuler({50, 0, 0});
    Camera* camera = eye->Add<Camera>();
    camera->fov = 36;
    Object* sun = Object::Make("Light");
    sun->SetLocalEuler({50, 35, 0});
    sun->Add<Light>();

    // One unit high around -0.5, so the top is at 0. The lane's top is 0.02 higher, which is also
    // the height at which the puppets stand.
    AddPart(Object::Make("Ground"), "Grass", "box", {0, -0.5f, 0}, {40, 1, 40}, Hex(0x6FA36B), 0);
    AddPart(Object::Make("Lane"), "Stone", "box", {0, -0.48f, 0}, {40, 1, 4}, Hex(0xD9C9A3), 0.02f);
    for (int i = 0; i < 5; ++i) {
        const uint32_t coats[] = {0xC2413A, 0x2E6E8E, 0x6A4C93, 0x4E8B57, 0xD98E32};
        const uint32_t hats[] = {0x7A1F2B, 0x1D3B53, 0x3A2A5E, 0x8C6F56, 0xF4EFE4};
        // Puts the five at x = -3.6, -1.8, 0, 1.8 and 3.6, in turn at z = -0.7 and 0.9, and turns
        // them from 130 to 230 degrees. AddEffects repeats some of these places as plain numbers,
        // so they have to be changed together.
        MakePuppet({static_cast<float>(i) * 1.8f - 3.6f, 0.02f, i % 2 ? 0.9f : -0.7f},
                   180 + static_cast<float>(i - 2) * 25, Hex(coats[i]), Hex(hats[i]));
    }
    // The pieces overlap a little, which leaves no gaps: the base reaches up to 0.4, the shaft
    // goes from 0.3 to 2.7, and the top starts at 2.65.
    for (float x : {-5.5f, 5.5f}) {
        Object* pillar = Object::Make("Pillar");
        pillar->SetPosition({x, 0, 3.2f});
        AddPart(pillar, "Base", "box", {0, 0.2f, 0}, {1.3f, 0.4f, 1.3f}, Hex(0xA9AFBC));
        AddPart(pillar, "Shaft", "cylinder", {0, 1.5f, 0}, {0.8f, 2.4f, 0.8f}, Hex(0xA9AFBC), 0.05f, 8);
        AddPart(pillar, "Top", "box", {0, 2.8f, 0}, {1.2f, 0.3f, 1.2f}, Hex(0xC9CCD6));
        pillar->Add<Skin>()->still = true;
    }
}

static void AddEffects() {
    Object* burst = Object::Make("Burst");
    // The place of the first puppet, at the height of its chest.
    burst->SetPosition({-3.6f, 1, -0.7f});
    auto* sparks = burst->Add<Particles>();
    sparks->burst = 30;
    sparks->speed = {2, 4};
    sparks->life = {0.5f, 0.9f};
    // Pairs of a moment, from 0 to 1, and a size: the sparks shrink from 0.35 to nothing.
    sparks->size = {{0, 0.35f}, {1, 0}};
    sparks->color = {Hex(0xFFF3C4), Hex(0xFFB13D), Hex(0xFF5A4D)};
    sparks->texture = "Textures/Spark";
    sparks->look = "Particles/Additive";
    // Called by hand once the settings are made, and before Play.
    sparks->Loaded();
    sparks->Play();
    Object* fire = Object::Make("Fire");
    fire->SetPosition({2.7f, 0, -2.2f});
    auto* flames = fire->Add<Particles>();
    flames->rate = 40;
    flames->loop = true;
    flames->shape = EmitShape::Cone;
    flames->radius = 0.25f;
    flames->speed = {1.2f, 2};
    flames->life = {0.4f, 0.8f};
    flames->size = {{0, 0.3f}, {0.3f, 0.5f}, {1, 0.05f}};
    // The last colour has alpha 0, so the flames fade out instead of vanishing at once.
    flames->color = {Hex(0xFFE9A0), Hex(0xFF9A2E), Hex(0xE0402A), {0.3f, 0.1f, 0.15f, 0}};
    flames->look = "Particles/Additive";
    flames->Loaded();
    flames->Play();
    Mesh* ring = AddPart(Object::Make("Range"), "Circle", "ring", {0, 0.05f, -0.7f}, {1.6f, 1, 1.6f}, Hex(0x3FA7FF));
    ring->look = "Transparent/Alpha";
    // AddPart has built the mesh with its default look already, so it is built again after the
    // change; the same goes for the fan and its arc.
    ring->Build();
    Mesh* fan =
        AddPart(Object::Make("Fan"), "Shape", "disc", {-1.5f, 0.05f, -3.2f}, {2.4f, 1, 2.4f}, {1, 0.35f, 0.3f, 0.4f});
    fan->arc = 70;
    fan->look = "Transparent/Alpha";
    fan->Build();
    auto* line = Object::Make("Beam")->Add<Line>();
    // Runs from the fifth puppet to the pillar on the right, whose x and z are 5.5 and 3.2.
    line->points = {{3.6f, 1.2f, -0.7f}, {4.4f, 1.6f, 0.4f}, {4.9f, 1.2f, 1.4f}, {5.5f, 2.6f, 3.2f}};
    line->endWidth = 0.3f;
    line->startColor = Hex(0x7FE0FF);
    line->endColor = Hex(0xFFFFFF);
    line->FirstMaterial()->SetLook("Particles/Additive");
    Object* dart = Object::Make("Dart");
    auto* trail = dart->Add<Trail>();
    trail->color = Hex(0x7CFFB0);
    // Moves the dart along its keys, which gives the trail a path to follow.
    auto* way = dart->Add<Curve>();
    way->of = CurveOf::Position;
    way->keys = {{0, {-4, 1.4f, -3}}, {0.3f, {-3, 2, -3}}, {0.7f, {-1.5f, 2.2f, -3}}, {1, {0, 1.5f, -3}}};
    way->length = 0.35f;
    way->Play();
}

// Works for any T that is a component with size, depth and color. Returning T lets the caller set
// what belongs to that widget, such as texture or text.
template <class T>
static T* AddWidget(Object* parent, const char* name, Vector3 place, Vector2 size, int depth, Color color = {}) {
    Object* object = Object::Make(name, parent);
    object->SetLocalPosition(place);
    T* widget = object->Add<T>();
    widget->size = size;
    widget->depth = depth;
    widget->color = color;
    return widget;
}

static void AddInterface() {
    // One small plain texture is shared by the pictures, which differ in their own colour and
    // size.
    auto white = Texture::Make(4, 4);
    white->Fill({});
    white->Send();
    Object* root = Object::Make("UI Root");
    root->SetLayer("UI");
    root->Add<Root>();
    Object* eye = Object::Make("Camera", root);
    eye->SetTag("UICamera");
    Camera* camera = eye->Add<Camera>();
    camera->ortho = 1;
    camera->depth = 1;
    // Clears depth but not colour, so the interface is drawn over what the main camera has left.
    camera->clear = Clear::Depth;
    AddWidget<Picture>(root, "Board", {0, -300, 0}, {560, 96}, 0, {0.08f, 0.106f, 0.18f, 0.88f})->texture = white;
    const char* texts[] = {"Champions", "챔피언", "冠军", "チャンピオン", "[FFC94D]1,250[-] gold"};
    // Places the labels 108 apart around the middle, from -216 to 216. At 100 wide they leave gaps
    // of 8 and reach 266 to either side, within the board's 280.
    for (int i = 0; i < 5; ++i) {
        auto* label =
            AddWidget<Label>(root, "Text", {static_cast<float>(i - 2) * 108, -300, 0}, {100, 30}, 1, Hex(0xF4EFE4));
        label->text = texts[i];
        label->font = 20;
    }
    auto* title = AddWidget<Label>(root, "Title", {0, 320, 0}, {400, 40}, 1, Hex(0xFFC94D));
    title->text = "[b]The temple garden";
    title->font = 34;
    title->outline = {0, 0, 0, 1};

    Object* seen = Object::Make("Portrait model");
    // Far off to the side, out of the main camera's sight.
    seen->SetPosition({500, 0, 0});
    Object* puppet = MakePuppet({500, 0, 0}, 160, Hex(0x6A4C93), Hex(0xC2413A));
    // Below seen, the puppet is part of what the portrait camera shows, and as it is no longer a
    // root object the loop below gives it no status bar. Its shadow stays outside.
    puppet->SetParent(seen);
    Object* portraitEye = Object::Make("Portrait camera");
    portraitEye->SetPosition({500, 1.9f, -3.2f});
    portraitEye->SetLocalEuler({18, 0, 0});
    Camera* portrait = portraitEye->Add<Camera>();
    portrait->fov = 35;
    portrait->only = seen;
    portrait->clear = Clear::Depth;
    AddWidget<Picture>(root, "Frame", {-520, 230, 0}, {200, 220}, 0, {0.08f, 0.106f, 0.18f, 0.88f})->texture = white;
    View* view = AddWidget<View>(root, "View", {-520, 230, 0}, {200, 220}, 1);
    view->camera = portrait;
    // View and camera have to know each other: one names its source, the other its target.
    portrait->into = view;

    Object* bars = Object::Make("StatusBarContainer");
    // Finds puppets by name among the root objects: five from AddGround and four from AddLooks. A
    // root object made later gets no bar.
    for (Object* each : ShownRoots()) {
        if (each->name != "Puppet") continue;
        Object* bar = Object::Make("Bar", bars);
        bar->SetPosition(each->Position() + Vector3{0, 2.2f, 0});
        // Widget sizes are far larger than the figures, so they are scaled down: a bar 60 wide
        // becomes 1.2 units. The tilt of 50 degrees is that of the main camera, so the bar faces
        // it.
        bar->SetLocalScale(One * 0.02f);
        bar->SetLocalEuler({50, 0, 0});
        bar->Add<Panel>();
        AddWidget<Picture>(bar, "Back", {0, 0, 0}, {60, 9}, 0, Hex(0x141B2E))->texture = white;
        auto* name = AddWidget<Label>(bar, "Name", {0, 12, 0}, {60, 12}, 1, Hex(0xF4EFE4));
        name->text = "Robin";
        name->font = 14;
        // 40 wide around -8, it goes from -28 to 12. That leaves a margin of 2 at the left end of
        // the background, which starts at -30, and shows the bar partly empty.
        AddWidget<Picture>(bar, "Life", {-8, 0, 0}, {40, 5}, 1, Hex(0x5BC46B))->texture = white;
    }
}

static void AddLooks() {
    Object* ghost = MakePuppet({1.8f, 0.02f, -2.8f}, 200, Hex(0x4E8B57), Hex(0x2F5E3A));
    // The skin's material covers the joined figure, so one change reaches its parts together.
    Material* clear = ghost->Get<Skin>()->FirstMaterial();
    clear->SetLook("Transparent/Diffuse");
    clear->colors["_Color"] = {1, 1, 1, 0.3f};
    MakePuppet({-0.2f, 0.02f, -3.2f}, 170, Hex(0x7A5236), Hex(0x2E4A7A))
        ->Get<Skin>()
        ->FirstMaterial()
        ->SetLook("Custom/ChiwooRim");
    MakePuppet({-3.4f, 0.02f, -3.4f}, 190, Hex(0xD98E32), Hex(0x2E4A7A))
        ->Get<Skin>()
        ->FirstMaterial()
        ->SetLook("Custom/Stone");
    // Keeps its look and gets just another outline colour and width.
    Material* chosen =
        MakePuppet({3.9f, 0.02f, -2.6f}, 170, Hex(0x9C2F2F), Hex(0x3A2A28))->Get<Skin>()->FirstMaterial();
    chosen->colors["_OutlineColor"] = {1, 0.97f, 0.55f, 1};
    chosen->numbers["_Outline"] = 0.003f;
}

void MakeSampleScene() {
    AddGround();
    AddEffects();
    AddLooks();
    AddInterface();
}
