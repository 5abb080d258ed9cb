/*
 * Plays effect templates in the scene on touch. The buttons in DebugGui() choose a template, and
 * Frame() turns a press and its release into two ground points and starts Tap() or Fly() with
 * them. Both are tasks that create the effect, keep it for a few seconds and destroy it, so
 * several can run at the same time. CountFrames() runs beside them from the first frame on and
 * feeds the frame rate label.
 */
#include "match/developer/EffectTestScene.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/draw/Camera.h"
#include "engine/interface/DebugGui.h"
#include "engine/scene/App.h"
#include "engine/scene/Physics.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "engine/system/Input.h"
#include "match/ZKGameManager.h"

namespace gui = engine::gui;
using engine::Vector3;

constexpr const char* Sample = "Base/Effect/MeshPrefabs/Hero_Chiwoo_RageBlow";
constexpr float ShownFor = 5;       // seconds
constexpr Vector3 Raised{0, 1, 0};  // from the ground to the middle of a body

void EffectTestScene::FirstFrame() {
    selectPrefab.clear();
    engine::Start(this, CountFrames());
}

engine::Task EffectTestScene::CountFrames() {
    int frames = 0;
    float seconds = 0;
    while (true) {
        ++frames;
        seconds += engine::Clock::FrameTime();
        // With frames of 0.3 s the fourth one reaches 1.2 s and the label says 4; the count then
        // starts again from zero.
        if (seconds >= 1) {
            fps = engine::Format("FPS : {0}", frames);
            frames = 0;
            seconds = 0;
        }
        co_await engine::NextFrame{};
    }
}

static bool PointOnGround(engine::Vector2 pointer, Vector3& point) {
    const engine::Camera* camera = engine::Camera::Main();
    engine::RayHit hit;
    // On a miss `point` keeps its value, so callers go on with the last place that was hit.
    if (!camera || !engine::Physics::Cast(camera->ThroughScreen(pointer), hit)) return false;
    point = hit.point;
    return true;
}

void EffectTestScene::Frame() {
    const engine::Input::Pressing pointer = engine::Input::Primary();
    const bool isFree = !gui::HasPointer();
    if (pointer.down && isFree) {
        isTouched = true;
        if (PointOnGround(pointer.position, startPos)) endPos = startPos;
    } else if (pointer.up && isFree && isTouched) {
        PointOnGround(pointer.position, endPos);
        // More than one unit between press and release counts as a drag; anything shorter is a
        // tap.
        engine::Start(this, (endPos - startPos).Length() > 1 ? Fly() : Tap(endPos));
    } else if (pointer.held && isTouched) {
        PointOnGround(pointer.position, endPos);
    }
}

engine::Task EffectTestScene::Tap(Vector3 place) {
    if (selectPrefab.empty()) co_return;
    effectPrefab = selectPrefab;
    engine::Ref<engine::Object> effect = engine::Instantiate(effectPrefab, place + Raised);
    if (!effect) co_return;
    isAliveObject = true;
    curPS = GetParticleSystem(effect.Get());
    co_await engine::WaitForSeconds{ShownFor};
    // The object may have gone during the wait, for instance with its scene, so the reference is
    // tested again.
    if (effect) effect->Destroy();
    isAliveObject = false;
}

engine::Task EffectTestScene::Fly() {
    if (selectPrefab.empty()) co_return;
    effectPrefab = selectPrefab;
    // It appears where it starts: trails and particles must not remember another place.
    engine::Ref<engine::Object> effect = engine::Instantiate(effectPrefab, startPos + Raised);
    if (!effect) co_return;
    isAliveObject = true;
    // Taken once, so a new touch doesn't turn an effect that is already flying. Frame() starts
    // this task only for distances above 1, so there is a length to normalize.
    const Vector3 direction = (endPos - startPos).Normalized();
    for (float seconds = 0; seconds < ShownFor && effect;) {
        const float delta = engine::Clock::FrameTime();
        seconds += delta;
        // Scaled by the frame time: speed 4 and a frame of 0.05 s give a step of 0.2 units. The
        // speed is read in each frame, so the slider also acts on effects in flight.
        effect->SetPosition(effect->Position() + direction * (projectileSpeed * delta));
        effect->SetForward(direction);
        co_await engine::NextFrame{};
    }
    if (effect) effect->Destroy();
    isAliveObject = false;
}

// Searches below the given object, not the object itself; a child's own particles are preferred to
// those further down.
engine::Particles* EffectTestScene::GetParticleSystem(const engine::Object* effectTransform) {
    for (const engine::Object* child : effectTransform->Children()) {
        if (auto* particles = child->Get<engine::Particles>()) return particles;
        if (child->ChildCount() > 0) return GetParticleSystem(child);
    }
    return nullptr;
}

void EffectTestScene::LoadCaching() {
    engine::TemplateExists(Sample);
}
void EffectTestScene::ShowEffect() {
    engine::Instantiate(Sample);
}

void EffectTestScene::DebugGui() {
    gui::Label({10, 10, 100, 50}, engine::Format("Alive Object {0}", isAliveObject));
    gui::Label({static_cast<float>(engine::App::Current()->Width()) - 100, 10, 100, 50}, fps);
    float y = 100;
    for (const std::string& path : effectPrefabs) {
        if (gui::Button({10, y, 100, 40}, ZKGameManager::GetPrefabName(path))) selectPrefab = path;
        y += 50;
    }
    // The controls sit below the buttons: with three templates y ends at 250, so the slider is at
    // 300, its number at 320 and the play time at 390.
    const float end = y + 140;
    // Cuts the fraction off, so 7.8 becomes 7 and the speed stays whole.
    projectileSpeed = std::trunc(gui::Slider({10, end - 90, 100, 100}, projectileSpeed, 1, 20));
    gui::Label({10, end - 70, 100, 50}, engine::ToText(projectileSpeed));
    if (curPS) gui::Label({10, end, 100, 50}, engine::Format("PlayTime {0}", curPS->PlayTime()));
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterEffectTestScene() {
    engine::Describe<EffectTestScene>("EffectTestScene")
        .Fields<&EffectTestScene::effectPrefabs>()
        .Operations<&EffectTestScene::LoadCaching, &EffectTestScene::ShowEffect>();
}
