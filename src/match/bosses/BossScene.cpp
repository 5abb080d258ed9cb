/*
 * Runs a boss's entrance as one coroutine and gives the classes of the bosses their helpers.
 * StartIntro hides the battle screen, notes the camera's pose, calls Open, glides to FirstView,
 * awaits Play, glides back, destroys the model and shows the screen again. Glide works through
 * MainCamera, which StartIntro sets beforehand. Without a main camera the whole show is skipped.
 */
#include "match/bosses/BossScene.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/App.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Tween.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/ZKCameraShaker.h"
#include "hud/input/ZKTouchMaster.h"
#include "match/ZKScene_GamePlay.h"
#include "ui/ScreenParts.h"
#include "ui/ZKSoundContainer.h"

using engine::Object;
using engine::Task;
using engine::Vector3;

/// The battle screen, and whether fingers and the wheel reach the battlefield and its camera.
static void ShowScreen(bool shown) {
    // Screen and touch input are looked up separately, and either may be missing.
    if (ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen()) screen->ShowBattleUI(shown);
    ZKTouchMaster* touches = ZKTouchMaster::Singleton();
    if (!touches) return;
    touches->StopTouch();
    touches->SetEnabled(shown);
}

Task BossScene::StartIntro() {
    ShowScreen(false);
    if (const engine::Camera* camera = engine::Camera::Main()) {
        MainCamera = camera->object;
        // The local pose is kept beside the world pose: Glide moves in world space, and going back
        // through the parent's transform could leave rounding errors.
        const Vector3 oldPos = MainCamera->LocalPosition();
        const engine::Quaternion oldRot = MainCamera->LocalRotation();
        const View start{MainCamera->Position(), MainCamera->Euler(), camera->fov};
        Open();
        co_await Glide(start, FirstView(), 1);
        co_await Play();
        if (bossNameObj) bossNameObj->Destroy();
        // Play may have moved the camera, so the way back starts where it is now.
        const View last{MainCamera->Position(), MainCamera->Euler(), camera->fov};
        // Speed 3 covers the whole way in about a third of a second.
        co_await Glide(last, start, 1, 3);
        MainCamera->SetLocalPosition(oldPos);
        MainCamera->SetLocalRotation(oldRot);
    }
    if (model) model->Destroy();
    ShowScreen(true);
    co_await engine::NextFrame{};
}

// The time is also the share of the way, which is full at 1. A limit of 1.2 lets the camera rest
// for the last 0.2; a limit of 0.5 ends the loop about halfway, and the lines after it put the
// camera at the goal at once.
Task BossScene::Glide(View from, View to, float limit, float speed) const {
    float& fov = MainCamera->Get<engine::Camera>()->fov;
    // Turns are blended as quaternions; Euler angles from 350 to 10 would sweep back through 340
    // degrees.
    const auto start = engine::Quaternion::FromEuler(from.euler), end = engine::Quaternion::FromEuler(to.euler);
    for (float time = 0; time <= limit;) {
        time += engine::Clock::FrameTime() * speed;
        const float share = std::clamp(time, 0.0f, 1.0f);
        MainCamera->SetPosition(engine::Lerp(from.position, to.position, share));
        MainCamera->SetRotation(engine::Slerp(start, end, share));
        fov = engine::Lerp(from.fov, to.fov, share);
        co_await engine::NextFrame{};
    }
    MainCamera->SetPosition(to.position);
    MainCamera->SetRotation(end);
    fov = to.fov;
}

// Props --------------------------------------------------------------------------------------------------------------

Object* BossScene::Make(const std::string& path, Vector3 position, float degrees) {
    return engine::Instantiate(path, position, engine::Quaternion::FromEuler({0, degrees, 0}));
}
Object* BossScene::MakeMonster(const std::string& name, Vector3 position, float degrees) {
    return Make("Base/Character/NonPlayer/Prefabs/Monster/" + name, position, degrees);
}
Object* BossScene::MakeEffect(const std::string& name, Vector3 position, float degrees) {
    return Make("Base/Effect/MeshPrefabs/" + name, position, degrees);
}

// Without effect, model or bone nothing is done, and the effect stays where it was made.
void BossScene::Hang(Object* effect, const Object* on, const char* bone, Vector3 euler) {
    Object* place = effect && on ? on->FindDeep(bone) : nullptr;
    if (!place) return;
    effect->SetVisible(false);
    effect->SetParent(place, false);
    effect->SetLocalPosition({});
    effect->SetLocalEuler(euler);
    effect->SetVisible(true);  // plays from its start, and from here
}

void BossScene::Play(const Object* on, const std::string& clip) {
    engine::Clips* clips = on ? on->GetBelow<engine::Clips>() : nullptr;
    if (clips) clips->Play(clip);
}

void BossScene::Flash() {
    engine::FadeScreen({1, 1, 1, 1}, 1, 0, 2);
}
void BossScene::Shake(float seconds, float distance) {
    if (ZKCameraShaker* shaker = ZKCameraShaker::Singleton()) shaker->CameraShake(seconds, distance);
}
void BossScene::Sound(const std::string& name) {
    ZKSoundContainer::PlaySound(name);
}

/// The banner slides in from the right, 500 pixels to the middle of the screen.
void BossScene::ShowBossName() {
    bossNameObj = engine::Instantiate("Battle/BossName");
    if (!bossNameObj) return;
    if (auto* name = FindPart<engine::Sprite>(bossNameObj, "Name")) {
        name->sprite = "boss_" + BannerName();
        // Needs the sprite set first, as the size comes from it.
        name->TakeNaturalSize();
    }
    // At a height of 1000 a pixel is 0.002, and the banner starts 1 unit to the right.
    const float pixel = 2 / static_cast<float>(engine::App::Current()->Height());  // the screen is two units high
    bossNameObj->SetLocalPosition({500 * pixel, 0, 0});
    engine::Tween::Run(bossNameObj, engine::TweenKind::Position, {}, 0.5f);
}
