/*
 * Turns the state of the scene into a plan for drawing: an ordered list of steps, each with the
 * index of a sight or a layer. `Fill` first sorts out which renderers belong to the world, then
 * walks the cameras in order and lets each append its steps. Widgets that show a view or an effect
 * take further sights while their layer is filled, so a sight needn't have a step of its own.
 * Sights and layers come from pools that start again at zero with each `Fill`, so an index holds
 * until the next one.
 */
#include "engine/draw/Frame.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/draw/Atlas.h"
#include "engine/draw/Renderer.h"
#include "engine/interface/Widget.h"
#include "engine/scene/Scene.h"

namespace engine {

// Counts the object itself as well as its ancestors; null is under nothing.
static bool UnderAny(const Object* object, const std::vector<const Object*>& trees) {
    for (; object; object = object->Parent())
        if (std::find(trees.begin(), trees.end(), object) != trees.end()) return true;
    return false;
}

static bool Draws(const Renderer* renderer) {
    return renderer && renderer->Alive() && renderer->Active();
}

static Single<DrawList> onTop;

DrawList& Frame::OnTop() {
    return *onTop;
}

int Frame::TakeSight(const Camera& camera, int sightWidth, int sightHeight) {
    // The pool grows when each entry is taken. Entries sit behind pointers, so references to
    // earlier sights outlast the growth.
    if (static_cast<size_t>(usedSights) == sights.size()) sights.push_back(std::make_unique<Sight>());
    Sight& sight = *sights[static_cast<size_t>(usedSights)];
    sight.list.Begin(camera, static_cast<float>(sightWidth) / static_cast<float>(std::max(sightHeight, 1)));
    sight.width = sightWidth;
    sight.height = sightHeight;
    // Measured by the height of the frame, not of the sight: 1080 rows give 1.5 pixels, in a small
    // view too.
    sight.line = static_cast<float>(height) / 720;
    sight.clear = camera.clear;
    sight.background = camera.background;
    sight.grey = camera.grey;
    if (sight.grey) {
        // The weights add up to 1, so white stays white, while pure green becomes a grey of 0.59.
        float brightness = camera.background.r * 0.3f + camera.background.g * 0.59f + camera.background.b * 0.11f;
        sight.background = {brightness, brightness, brightness, camera.background.a};
    }
    sight.ground = !camera.only && camera.ortho <= 0;
    Scene* scene = Scene::Current();
    sight.ambient = scene ? scene->ambient : Color{0.6f, 0.6f, 0.65f, 1};
    if (Light* light = Light::First()) {
        sight.toLight = -light->object->Forward();
        sight.light = light->color * Color{light->strength, light->strength, light->strength, 1};
    } else {  // from the upper left, wherever the camera stands
        // Reads the axes of the camera from the list, which is why `Begin` comes first.
        sight.toLight = (sight.list.up * 0.75f - sight.list.right * 0.5f - sight.list.forward * 0.45f).Normalized();
        sight.light = {1, 0.96f, 0.88f, 1};
    }
    return usedSights++;
}

void Frame::Collect(const Camera& camera, WorldList& into) const {
    if (!camera.only) {
        // `FindWorld` has already left out what doesn't draw; the branch below has to ask for
        // itself.
        for (Renderer* each : world)
            each->Collect(into);
        CollectDebugLines(into);
        return;
    }
    for (Renderer* each : camera.only->GetAllBelow<Renderer>())
        if (Draws(each)) each->Collect(into);
}

int Frame::TakeLayer(const Matrix& toScreen) {
    if (static_cast<size_t>(usedLayers) == layers.size()) layers.push_back(std::make_unique<Layer>());
    Layer& layer = *layers[static_cast<size_t>(usedLayers)];
    // Commands and sights are emptied together, because they are matched by index later.
    layer.list.Clear();
    layer.list.height = height;
    layer.sights.clear();
    layer.toScreen = toScreen;
    return usedLayers++;
}

/// Either of both may name the other.
static const Camera* CameraOf(const View* view) {
    if (!view) return nullptr;
    // A camera that the view names decides alone: if it is inactive, the view stays empty and no
    // other is looked for.
    if (view->camera) return view->camera->Active() ? view->camera.Get() : nullptr;
    for (const Camera* each : Camera::InOrder())
        if (each->into == view) return each;
    return nullptr;
}

/// Views and effects among the widgets are seen by cameras of their own.
void Frame::FillLayer(int index, const Camera* camera) {
    Layer& layer = *layers[static_cast<size_t>(index)];
    for (const DrawCommand& command : layer.list.commands) {
        int sight = -1;
        // An effect is seen by the camera of its layer, at the size of the whole frame. Without
        // such a camera it gets -1 and isn't drawn.
        if (command.kind == DrawCommand::Effect && Draws(command.effect) && camera) {
            sight = TakeSight(*camera, width, height);
            command.effect->Collect(sights[static_cast<size_t>(sight)]->list);
        }
        const Camera* other = command.kind == DrawCommand::View ? CameraOf(command.view) : nullptr;
        // Three corners are read below, and a quad has four.
        if (other && command.count >= 4) {
            const DrawVertex* corners = &layer.list.vertices[static_cast<size_t>(command.first)];
            auto pixels = [&](int from, int to) {
                // The screen is two units wide after the matrix, hence the half: an edge of 0.5
                // units in a frame of 1280 pixels is 320 long.
                Vector3 way = layer.toScreen.Direction(corners[to].position - corners[from].position);
                float x = way.x * static_cast<float>(width) / 2, y = way.y * static_cast<float>(height) / 2;
                return Clamp(RoundToInt(std::sqrt(x * x + y * y)), 1, 4096);
            };
            int across = pixels(0, 1), up = pixels(1, 2);
            // If u hardly changes from the first corner to the second, that edge is the picture's
            // height. A quad that starts with (0, 0) and (0, 1) is such a case.
            if (std::abs(corners[1].uv.x - corners[0].uv.x) < 0.5f)
                std::swap(across, up);  // begins along the other edge
            sight = TakeSight(*other, across, up);
            Collect(*other, sights[static_cast<size_t>(sight)]->list);
        }
        if (sight >= 0) sights[static_cast<size_t>(sight)]->list.Finish();
        // Pushed for -1 too, or later commands would find the wrong sight.
        layer.sights.push_back(sight);
    }
    steps.push_back({Step::Flat, index});
}

float Frame::Aspect() const {
    return static_cast<float>(width) / static_cast<float>(std::max(height, 1));
}
Matrix Frame::Lens(const Camera& camera) const {
    return camera.Projection(Aspect()) * camera.ViewMatrix();
}

void Frame::FindWorld(const std::vector<const Object*>& interfaces) {
    std::vector<const Object*> apart = interfaces;  // trees that world cameras don't draw
    // What a camera shows by itself stays out of the world of the others.
    for (const Camera* camera : Camera::All())
        if (camera && camera->only) apart.push_back(camera->only);
    world.clear();
    loose.clear();
    for (Renderer* each : Renderer::All())
        if (Draws(each) && !UnderAny(each->object, apart))
            (InterfaceLayer(each->object->Layer()) < 0 ? world : loose).push_back(each);
}

void Frame::AddWorld(const Camera& camera) {
    const int sight = TakeSight(camera, width, height);
    WorldList& list = sights[static_cast<size_t>(sight)]->list;
    Collect(camera, list);
    list.Finish();
    // The step of the world goes in before `FillLayer` adds that of the panels, so they land on
    // top.
    steps.push_back({Step::World, sight});
    if (&camera != Camera::Main()) return;
    const int panels = TakeLayer(Lens(camera));  // status bars; a later camera may cover them
    layers[static_cast<size_t>(panels)]->list.AddWorldPanels();
    FillLayer(panels, &camera);
}

void Frame::AddInterface(const Camera* camera) {
    Matrix toScreen;  // without a camera: the screen is two units high
    // Divides x by the aspect: at 16 to 9, an x of 1.78 reaches the right edge.
    toScreen.m[0] = 1 / Aspect();
    const int layer = TakeLayer(camera ? Lens(*camera) : toScreen);
    layers[static_cast<size_t>(layer)]->list.AddInterface(loose);
    FillLayer(layer, camera);
}

void Frame::AddOnTop() {
    if (!onTop.Made() || onTop->commands.empty()) return;
    Matrix pixels;
    // Maps 0 to -1 and the full width to 1, so pixel 640 of 1280 lands in the middle.
    pixels.m[0] = 2 / static_cast<float>(width);
    pixels.m[5] = 2 / static_cast<float>(height);
    pixels.m[12] = pixels.m[13] = -1;
    const int layer = TakeLayer(pixels);
    // A copy, so the pieces stay for the next frame unless someone empties them.
    layers[static_cast<size_t>(layer)]->list = *onTop;
    FillLayer(layer, nullptr);
}

void Frame::Fill(int screenWidth, int screenHeight) {
    width = screenWidth;
    height = screenHeight;
    usedSights = usedLayers = 0;
    steps.clear();
    // `Tidy` stands first so that it runs in each frame, whether or not there is a list on top.
    if (Atlas::Tidy() && onTop.Made()) onTop->Clear();  // it was drawn with the old pages
    fade = FadeNow();

    std::vector<const Object*> interfaces;
    for (const Root* root : Root::All())
        interfaces.push_back(root->object);
    FindWorld(interfaces);
    bool isInterfaceDrawn = false;
    for (const Camera* camera : Camera::InOrder()) {
        // Such a camera draws into a view and gets its sight in `FillLayer`.
        if (camera->into) continue;
        if (camera->object->Tag() == "UICamera") {
            // The first of these cameras draws the interface; others are passed over.
            if (!std::exchange(isInterfaceDrawn, true)) AddInterface(camera);
        } else if (!UnderAny(camera->object, interfaces)) {
            AddWorld(*camera);
        }
    }
    if (!isInterfaceDrawn && !interfaces.empty()) AddInterface(nullptr);
    AddOnTop();
}

}  // namespace engine
