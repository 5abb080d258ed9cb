/*
 * Moves the camera's rig once a frame, in LateFrame, by what currentState says: dragging shifts it
 * against the finger, following puts it over a unit plus an offset called lead. Lead is what makes
 * following smooth: LookAhead eases it towards the middle of the fight, and GlideTo fills it with
 * the present distance so that a new target causes no jump. A forced move runs as a task of its
 * own and keeps the other two out through the state. Zoom moves only the camera itself, along its
 * line to the rig.
 */
#include "hud/input/ZKCameraManager.h"

#include <algorithm>
#include <cmath>

#include "ai/ZKComponent_AI.h"
#include "ai/ZKMonsterAI.h"
#include "data/GameTerms.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/interface/Widgets.h"
#include "engine/scene/Physics.h"
#include "hud/battle/UIFeaturePopup.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/UIJoystick.h"
#include "hud/input/ZKCalculateScreenToWorldRatio.h"
#include "hud/input/ZKTouchMaster.h"
#include "map/ZKTerrainMap.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKGameWorld.h"
#include "ui/ScreenParts.h"

using engine::Object;
using engine::Vector2;
using engine::Vector3;

static constexpr float LeavesFollowing = 20;  // pixels that a finger moves in one frame

// For everybody ------------------------------------------------------------------------------------------------------

void ZKCameraManager::SetCameraType(State state) {
    if (*singleton) singleton->Get()->currentState = state;
}
// Changes only the target: the state stays, and so does lead. Unless the state is FollowTarget,
// LateFrame doesn't go after the new unit.
void ZKCameraManager::SetFollowingTarget(ZKUnitEntity* unit) {
    if (*singleton) singleton->Get()->followingTarget = unit;
}
void ZKCameraManager::SetBlockTouchForSkill(bool blocked) {
    if (*singleton) singleton->Get()->blockMoveEventForSkillTouch = blocked;
}
void ZKCameraManager::SetCameraToPosition(Vector3 position) {
    // The state stays as it is, so while a unit is followed the next LateFrame sets x and z again.
    if (*singleton) singleton->Get()->object->SetPosition(position);
}
void ZKCameraManager::ViewCameraToTargetCharacter() {
    ZKCameraManager* manager = Singleton();
    if (!manager) return;
    // Without lead the rig lands right over the unit instead of towards the fight.
    manager->lead = manager->leadSpeed = {};
    manager->Follow();
}

void ZKCameraManager::GlideTo(ZKUnitEntity* unit) {
    constexpr float farthest = 25;  // units; from farther away it is there at once
    ZKCameraManager* manager = Singleton();
    const Object* target = unit ? unit->GetRenderingTransform() : nullptr;
    if (!manager || !target) return;
    // The present distance becomes lead, so the first step leaves the rig almost where it is. With
    // the rig at x = 10 and the unit at x = 4, lead is 6 and Follow arrives at 4 + 6 = 10 again;
    // LookAhead then wears the 6 down. Height is left out, as Follow never changes it.
    const Vector3 way = manager->object->Position() - target->Position();
    const Vector3 onGround{way.x, 0, way.z};
    manager->currentState = State::FollowTarget;
    manager->followingTarget = unit;
    manager->lead = onGround.Length() < farthest ? onGround : Vector3{};
    manager->leadSpeed = {};
}

bool ZKCameraManager::SetCameraToPositionByVelocity(Vector3 start, Vector3 destination, float speed, State next) {
    constexpr float near = 0.1f;
    ZKCameraManager* manager = Singleton();
    if (!manager || speed <= 0) return false;
    // `start` serves only this test; the move itself begins wherever the rig is. When true is
    // returned the state isn't set to `next`, so that is left to the caller.
    if ((destination - start).SqrLength() <= near * near) return true;
    // An older move has to stop first: both tasks would see OnForcedMove and pull the rig to two
    // places.
    manager->forcedMove.Stop();
    manager->forcedMove = engine::Start(manager, manager->MoveTo(destination, speed, next));
    return false;
}

// Life ---------------------------------------------------------------------------------------------------------------

void ZKCameraManager::Loaded() {
    *singleton = this;
}

void ZKCameraManager::FirstFrame() {
    attachedCamera = FindPart<engine::Camera>(object, "Camera");
}

/// The match begins with the camera farthest away.
bool ZKCameraManager::Initialize() {
    const auto& data = *ZKGlobalData::Singleton()->gameData;
    if (!attachedCamera || !data.isLoaded) return false;
    cameraLocalCoordMin = ZoomLimit("CameraZoomMin", data.settings.cameraToTargetLengthMin);
    cameraLocalCoordMax = ZoomLimit("CameraZoomMax", data.settings.cameraToTargetLengthMax);
    col = Get<engine::BoxCollider>();
    attachedCamera->object->SetLocalPosition(cameraLocalCoordMax->LocalPosition());
    // A target that was set before the match's data was ready is kept.
    if (!followingTarget) followingTarget = ZKScene_GamePlay::OwnHero();
    return true;
}

// Puts a marker on the line from the rig through the camera, at the given distance. A camera at
// (0, 3, 4) is 5 away, so a distance of 10 gives (0, 6, 8). A marker that is already there under
// that name is used again, but moved.
Object* ZKCameraManager::ZoomLimit(const char* name, float distance) {
    Object* limit = object->Find(name);
    if (!limit) limit = Object::Make(name, object);
    const Object* camera = attachedCamera->object;
    limit->SetLocalRotation(camera->LocalRotation());
    limit->SetLocalPosition(camera->LocalPosition().Normalized() * distance);
    return limit;
}

void ZKCameraManager::LateFrame() {
    // Tried again in every frame until the camera is found and the settings are loaded.
    if (!initialized) initialized = Initialize();
    if (currentState == State::MoveWithDragging) MoveByDragging();
    if (currentState != State::FollowTarget) return;
    // The order matters: a change of target resets lead, LookAhead eases that lead, and Follow
    // places the rig with the result.
    LeaveTheDead();
    LookAhead();
    Follow();
}

Vector3 ZKCameraManager::CameraColiderSize() const {
    return col ? col->size : engine::Zero;
}

// Moving -------------------------------------------------------------------------------------------------------------

/// The ground goes with the finger.
void ZKCameraManager::MoveByDragging() {
    const ZKTouchMaster* touches = ZKTouchMaster::Singleton();
    if (blockMoveEventForSkillTouch || !touches) return;
    const ZKScreenTouchHandler& finger = touches->ScreenTouchHandler();
    if (finger.currentScreenTouchState != ZKScreenTouchHandler::SceenTouchState::Moving ||
        finger.CurrentMode() != ZKScreenTouchHandler::Mode::MoveCamera || !ZKCalculateScreenToWorldRatio::Measure())
        return;
    // The rig goes the opposite way to the finger. For 10 pixels to the right at 0.02 units a
    // pixel it moves 2 * 10 * 0.02 = 0.4 units to the left. The screen's y becomes the world's z.
    const Vector2 way = finger.DeltaValue(), ratio = ZKCalculateScreenToWorldRatio::raito();
    object->SetPosition(object->Position() -
                        Vector3{DRAGGING_SPEED_DELTA_X * way.x * ratio.x, 0, DRAGGING_SPEED_DELTA_Z * way.y * ratio.y});
    PerformNotOverMapBoundary();
}

// Clamps x and z to the boundary and keeps the height. Without a world, a terrain or a boundary
// the rig stays where it is. Following and forced moves don't pass through here.
void ZKCameraManager::PerformNotOverMapBoundary() {
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    const ZKTerrainMap* terrain = world ? world->TerrainMap() : nullptr;
    if (!terrain || !terrain->mapSightBoundary) return;
    const engine::Bounds edge = terrain->mapSightBoundary->WorldBounds();
    const Vector3 place = object->Position(), min = edge.Min(), max = edge.Max();
    object->SetPosition({engine::Clamp(place.x, min.x, max.x), place.y, engine::Clamp(place.z, min.z, max.z)});
}

/// With a pad a quick finger takes the camera away from its unit, unless it is the one that steers.
static bool IsTakenAway() {
    const UIJoystick* pad = ZKTouchMaster::Pad();
    const ZKTouchMaster* touches = ZKTouchMaster::Singleton();
    // Without a pad the camera is never taken away by a finger.
    if (!pad || pad->isDrag || !touches) return false;
    const Vector2 way = touches->ScreenTouchHandler().DeltaValue();
    return std::abs(way.x) > LeavesFollowing || std::abs(way.y) > LeavesFollowing;
}

void ZKCameraManager::Follow() {
    if (!ZKScene_GamePlay::Singleton())
        return engine::Log::Error("ViewCameraToTargetCharacter() 호출 전에 GamePlay 장면이 활성화되지 않음!");
    if (!followingTarget) return engine::Log::Debug("메인 카메라가 따라다닐 대상이 존재하지 않음!");
    const Object* target = followingTarget->GetRenderingTransform();
    if (!target) return engine::Log::Debug("메인 카메라가 따라다닐 대상은 있는데, Rendering Transform이 없다!");
    // The rig keeps its place in this call, and from the next LateFrame on dragging moves it.
    if (IsTakenAway()) {
        currentState = State::MoveWithDragging;
        return;
    }
    const Vector3 place = target->Position() + lead;
    object->SetPosition({place.x, object->Position().y, place.z});
}

/// Where the fallen don't come back it goes over to the nearest one who still fights.
void ZKCameraManager::LeaveTheDead() {
    if (!followingTarget || followingTarget->IsAlive() || !GameTerms::Current()->isStage()) return;
    const auto distance = [this](const ZKUnitEntity* unit) {
        return (unit->Position() - followingTarget->Position()).SqrLength();
    };
    // Distances count from the fallen unit, not from the camera. If no ally is alive, GlideTo gets
    // null and does nothing, so the camera stays with the fallen one and the search is repeated in
    // the next frame.
    ZKUnitEntity* nearest = nullptr;
    for (ZKUnitEntity* ally : ZKGameWorld::Singleton()->TeamInfo()->contHero)
        if (ally->IsAlive() && (!nearest || distance(ally) < distance(nearest))) nearest = ally;
    GlideTo(nearest);
}

/// A camp that nobody has attacked.
static bool IsPeaceful(const ZKUnitEntity& unit) {
    // Anything that isn't neutral, or has no monster AI, is never peaceful. A camp also stops
    // being so once it is the world's current Target.
    const ZKMonsterAI* agent = unit.forceCode == GameTerms::Neutral && unit.AI() ? unit.AI()->MonsterAI() : nullptr;
    return agent && !agent->hittedTarget && ZKGameWorld::Singleton()->Target != &unit;
}

/// Upgrades lie to the right of the followed unit while he chooses. The narrower the screen, the further he makes room.
float ZKCameraManager::RoomForUpgrades() const {
    // A lower limit for lead's x. The value -100 stands for no limit, as std::max then takes the
    // middle of the fight.
    constexpr float none = -100, clear = 1.2f;  // units
    const ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen();
    const UIFeaturePopup* board = screen ? screen->featureUpgradePopup.Get() : nullptr;
    const engine::Camera *world = engine::Camera::Main(), *interface = engine::Camera::Interface();
    const auto* frame = board && board->IsOpened() ? board->object->Get<engine::Widget>() : nullptr;
    if (!frame || !world || !interface) return none;
    const float edge = interface->ToScreen(board->object->ToWorldPoint({frame->LocalRect().x, 0, 0})).x;
    const float middle = world->ToScreen(object->Position()).x;
    // Pixels that one unit of the world covers at the rig.
    const float unit = world->ToScreen(object->Position() + Vector3{1, 0, 0}).x - middle;
    // With the rig at pixel 640, the board's edge at 600 and 50 pixels a unit, this gives 40 / 50
    // + 1.2 = 2. The rig then stands 2 units to the right of the unit, which appears at about
    // pixel 540, 1.2 units clear of the board.
    return (middle - edge) / unit + clear;
}

/// From the followed unit: halfway to whoever it could fight, and nobody as low on the screen as the buttons. A citadel
/// strikes nobody, and is seen well enough from its foot.
Vector3 ZKCameraManager::MiddleOfTheFight() const {
    constexpr float farthest = 8, clearBelow = 5.5f;  // units
    if (!followingTarget || followingTarget->IsDead()) return {};
    // A unit with a long attack range looks further than 8 units, one beyond its range.
    const float reach = std::max(farthest, followingTarget->AttackRange() + 1);
    const ZKGamePlay_TeamInfo* enemies = followingTarget->EnemyInfo();
    // Both start at zero, the followed unit's own place, so the box always includes it. Foes at x
    // = -2 and x = 6 give a middle of 2; without foes it is zero and the camera returns to the
    // unit.
    Vector3 least, most;
    for (const auto& side : followingTarget->GetEnemyList())
        for (const ZKUnitEntity* foe : side) {
            const Vector3 way = foe->Position() - followingTarget->Position();
            const bool isCitadel = enemies && foe == enemies->citadel;
            if (isCitadel || foe->IsDead() || !foe->isUIVisible || IsPeaceful(*foe)) continue;
            // Measured to the foe's edge: one of radius 1 that stands 8.5 units away counts as 7.5
            // and is within 8.
            if (way.Length() - foe->ModelRadius() > reach) continue;
            least = {std::min(least.x, way.x), 0, std::min(least.z, way.z)};
            most = {std::max(most.x, way.x), 0, std::max(most.z, way.z)};
        }
    const Vector3 middle = (least + most) * 0.5f;
    // The lowest one stays at most 5.5 units below the middle. With z from -6 to 8 the middle
    // would be 1, but -6 + 5.5 = -0.5 is taken.
    return {std::max(middle.x, RoomForUpgrades()), 0, std::min(middle.z, least.z + clearBelow)};
}

/// Like a spring that never swings.
void ZKCameraManager::LookAhead() {
    constexpr float stiffness = 3;  // a second
    // The exact solution of a critically damped spring rather than a step by step sum, so a long
    // frame can't make it overshoot wildly or blow up.
    const float time = engine::Clock::FrameTime(), rest = std::exp(-stiffness * time);
    // All three are taken from the old lead and leadSpeed and must be computed before either
    // changes. From rest, 4 units off and with a frame of 0.1 seconds, pull is 1.2 and rest about
    // 0.74, which leaves about 3.85 units to go.
    const Vector3 goal = MiddleOfTheFight(), off = lead - goal, pull = (leadSpeed + off * stiffness) * time;
    lead = goal + (off + pull) * rest;
    leadSpeed = (leadSpeed - pull * stiffness) * rest;
}

/// Ends early when somebody gives the camera another state.
engine::Task ZKCameraManager::MoveTo(Vector3 destination, float speed, State next) {
    // While this state lasts LateFrame neither drags nor follows. `next` has to be another state,
    // or the loop would not end on arrival.
    currentState = State::OnForcedMove;
    while (currentState == State::OnForcedMove) {
        const Vector3 place = engine::MoveTowards(object->Position(), destination, speed * engine::Clock::FrameTime());
        object->SetPosition(place);
        // Relies on MoveTowards giving exactly the destination in its last step, not a point close
        // by.
        if (place == destination) currentState = next;
        co_await engine::NextFrame{};
    }
}

// Zoom ---------------------------------------------------------------------------------------------------------------

void ZKCameraManager::ZoomIn() {
    Zoom(-1);
}
void ZKCameraManager::ZoomOut() {
    Zoom(1);
}

void ZKCameraManager::ShowIllEffect() {
    object->Send("OnCustomTriggerWithValue", "ShowBloodScreen");
}

void ZKCameraManager::Zoom(float way) {
    if (!cameraLocalCoordMin || !cameraLocalCoordMax || !attachedCamera) return;
    Object* camera = attachedCamera->object;
    // Brought between the limits before the step as well, so a camera that was put elsewhere
    // starts from a valid place. At 60 frames a second one step is 15 / 60 = 0.25 units.
    const Vector3 place = BetweenLimits(camera->LocalPosition());
    const Vector3 step = place.Normalized() * (ZOOM_SPEED * engine::Clock::FrameTime());
    camera->SetLocalPosition(BetweenLimits(place + step * way));
}

Vector3 ZKCameraManager::BetweenLimits(Vector3 place) const {
    const Vector3 nearest = cameraLocalCoordMin->LocalPosition(), farthest = cameraLocalCoordMax->LocalPosition();
    // Comparing heights is enough because both markers lie on one line from the rig, the farther
    // one higher. Past a limit the marker's whole position is taken, so the camera doesn't leave
    // that line.
    return place.y < nearest.y ? nearest : place.y > farthest.y ? farthest : place;
}
