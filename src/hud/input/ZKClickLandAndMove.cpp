/*
 * Turns what the touch handlers hit into orders for the player's champion, and keeps the marks for
 * the tapped ground and the next target. Tick repeats Initialize until it succeeds, then lets the
 * world settle its targets before the mark follows them. LateFrame looks at a picked unit first
 * and at the ground only when none was picked. The static switches, stored in the singleton,
 * decide which touches count. Attacks go out through ZKGameWorld, moves through PlayerOrder.
 */
#include "hud/input/ZKClickLandAndMove.h"

#include "account/MyInfo.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "data/GameTerms.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Values.h"
#include "hud/input/PlayerOrder.h"
#include "hud/input/ZKCameraManager.h"
#include "hud/input/ZKTouchMaster.h"
#include "map/Component_Fog.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKGameWorld.h"
#include "tutorial/TutorialManager.h"

using engine::Object;
using engine::Vector3;

static constexpr float AlreadyThere = 0.075f;  // from the champion to the tap

static engine::Single<engine::Ref<ZKUnitEntity>> ownUnit;

engine::Ref<ZKUnitEntity>& ZKClickLandAndMove::unitEntity() {
    return *ownUnit;
}

// Switches -----------------------------------------------------------------------------------------------------------

void ZKClickLandAndMove::SetPriorityTouchActive(bool on) {
    // Switching on again doesn't give land picking back to a pad player, because SetLandPicking
    // checks that setting itself.
    SetTargetSelecting(on);
    SetLandPicking(on);
    SetCameraDraggingTouch(on);
}

bool ZKClickLandAndMove::TargetSelecting() {
    // Without an instance this answers true, while the other three getters answer false.
    return !Singleton() || Singleton()->isTargetSelectingEnabled;
}
void ZKClickLandAndMove::SetTargetSelecting(bool on) {
    if (Singleton()) Singleton()->isTargetSelectingEnabled = on;
}
bool ZKClickLandAndMove::LandPicking() {
    return Singleton() && Singleton()->isLandPickingEnabled;
}
void ZKClickLandAndMove::SetLandPicking(bool on) {
    if (Singleton()) Singleton()->isLandPickingEnabled = on && !MyInfo::Singleton()->VirtualPad();
}
bool ZKClickLandAndMove::CameraDraggingTouch() {
    return Singleton() && Singleton()->isCameraDraggingEnabled;
}
void ZKClickLandAndMove::SetCameraDraggingTouch(bool on) {
    // Stands before the null check, so the camera manager is told even without an instance. The
    // flag is inverted: `on` lifts the block.
    ZKCameraManager::SetBlockTouchForSkill(!on);
    if (Singleton()) Singleton()->isCameraDraggingEnabled = on;
}
bool ZKClickLandAndMove::CameraZoomInOut() {
    return Singleton() && Singleton()->isCameraZoomInOut;
}
void ZKClickLandAndMove::SetCameraZoomInOut(bool on) {
    if (Singleton()) Singleton()->isCameraZoomInOut = on;
}

// Life ---------------------------------------------------------------------------------------------------------------

void ZKClickLandAndMove::Loaded() {
    *singleton = this;
}

bool ZKClickLandAndMove::Initialize() {
    const ZKScene_GamePlay* scene = ZKScene_GamePlay::Singleton();
    ZKTouchMaster* touches = ZKTouchMaster::Singleton();
    // Failing is no error here: Tick calls again until the scene, the touch master and a champion
    // are all present.
    if (!scene || !touches) return false;
    if (scene->myCharacter) unitEntity() = scene->myCharacter;
    if (!unitEntity()) return false;
    // The delegate may be called after this component is gone, so it holds a Ref and tests it;
    // without the component it answers false.
    touches->ObjectTouchHandler().SetCriteriaDelegate(
        [self = engine::Ref<ZKClickLandAndMove>(this)](ZKUnitEntity* unit) {
            return self && self->CheckInclusion(unit);
        });
    // The switch starts out true, so a pad player needs it turned off once here.
    if (MyInfo::Singleton()->VirtualPad()) SetLandPicking(false);
    return true;
}

void ZKClickLandAndMove::Tick() {
    if (!initialized) initialized = Initialize();
    if (GameTerms::Current()->mode == GameTerms::Mode::Arena || !unitEntity() || !ZKGameWorld::Singleton()) return;
    // KeepTarget may replace or clear Target and TargetNext, so it comes before the two methods
    // that read them. In the other order the mark would lag one tick behind.
    ZKGameWorld::Singleton()->KeepTarget(*unitEntity());
    DisplayTarget();
    DisplayTargetNext();
}

void ZKClickLandAndMove::LateFrame() {
    ZKTouchMaster* touches = ZKTouchMaster::Singleton();
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    if (!initialized || !unitEntity() || !touches || !world || !world->isGamePlayStarted) return;
    // While target selecting is off, picked units are passed over and the same touch can still
    // count as a tap on the ground.
    if (isTargetSelectingEnabled && AttackPickedUnit()) return;
    const ZKLandTouchHandler& land = touches->LandTouchHandler();
    if (!isLandPickingEnabled || !land.isHit) return;
    SendEvent_MoveToDestination(land);
    DisplayPointerOnGround(land.hittedPosition);
}

// Commands -----------------------------------------------------------------------------------------------------------

/// A tap on a unit doesn't mean the ground below it, even where there is nothing to attack.
bool ZKClickLandAndMove::AttackPickedUnit() {
    const ZKObjectTouchHandler& picked = ZKTouchMaster::Singleton()->ObjectTouchHandler();
    if (!picked.isHit) return false;
    ZKUnitEntity* unit = picked.currentSelectedUnit;
    // CheckInclusion also lets through sellers and, with some attack types, units of the
    // champion's own force, so a picked unit isn't yet one to attack.
    if (unit && unit->IsAlive() && unitEntity()->TeamInfo()->IsAbleToAttack(unit)) SendEvent_AttackTarget(unit);
    return true;
}

void ZKClickLandAndMove::SendEvent_AttackTarget(ZKUnitEntity* target) {
    if (!unitEntity()->IsEnemy(target) || target->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Invincible)) return;
    ZKGameWorld::Singleton()->Attack(target);
}

/// The camera goes along with a champion whom it shows; a player who looks at another place goes on looking there.
static void FollowWhoIsSeen(ZKUnitEntity* hero) {
    const auto* rig = ZKCameraManager::Singleton();
    const engine::Camera* camera = engine::Camera::Main();
    const bool isDragged = rig && rig->currentState == ZKCameraManager::State::MoveWithDragging;
    if (isDragged && camera && camera->Shows(hero->Position()) && !TutorialManager::isPlayTutorial())
        ZKCameraManager::GlideTo(hero);
}

void ZKClickLandAndMove::SendEvent_MoveToDestination(const ZKLandTouchHandler& land) {
    ZKUnitEntity* hero = unitEntity();
    FollowWhoIsSeen(hero);
    // The camera and AutoTarget are dealt with before the distance check, so a tap on the
    // champion's own spot still ends automatic targeting although no move is ordered. Distances
    // are compared squared: 0.05 away gives 0.0025, which is below 0.005625 and counts as there.
    ZKGameWorld::Singleton()->AutoTarget = false;
    if ((hero->Position() - land.hittedPosition).SqrLength() <= AlreadyThere * AlreadyThere) return;
    PlayerOrder::Move(*hero, land.hittedPosition);
}

// Marks --------------------------------------------------------------------------------------------------------------

void ZKClickLandAndMove::DisplayPointerOnGround(Vector3 place) {
    if (!pointerObject) return;
    const auto replay = [this](int child, const char* clip) {
        const Object* part = pointerObject->Child(child);
        auto* clips = part ? part->Get<engine::Clips>() : nullptr;
        if (!clips) return;
        // Stopped first, so that a second tap during a running clip starts it anew.
        clips->Stop(clip);
        clips->Play(clip);
    };
    replay(1, "touch_point_knife");
    replay(0, "LandClicked");
    pointerObject->SetPosition(place);
}

static bool IsInSight(const ZKUnitEntity* unit) {
    // A unit without a fog component counts as in sight.
    return !unit->Fog() || unit->Fog()->IsVisible(GameTerms::Current()->team);
}
static bool HidesByBuff(const ZKUnitEntity* unit) {
    return unit->Buff() && unit->Buff()->IsBuffActive(ZKBuffDefine::Hide);
}

void ZKClickLandAndMove::DisplayTarget() {
    // A reference to the world's own pointer: clearing it takes the target away from ZKGameWorld,
    // not just from a local copy.
    ZKUnitEntity*& target = ZKGameWorld::Singleton()->Target;
    if (target && (HidesByBuff(target) || target->IsHideBush() || !IsInSight(target))) target = nullptr;
}

void ZKClickLandAndMove::DisplayTargetNext() {
    constexpr float height = 0.1f, size = 10;
    if (!targetSelectedMark) return;
    ZKUnitEntity* next = ZKGameWorld::Singleton()->TargetNext;
    // Goes on only when the target changes; otherwise the animation would begin anew every tick.
    if (next == selectedTarget) return;
    selectedTarget = next;
    if (!next) {
        // Detached before it is moved away, since as a child it would go on following the unit.
        targetSelectedMark->SetParent(nullptr);
        targetSelectedMark->SetPosition(OUT_OF_VIEW);
        return;
    }
    targetSelectedMark->SetParent(next->GetRenderingTransform(), false);
    targetSelectedMark->SetLocalPosition({0, height, 0});
    // An indicatorScale of 1.5 gives 15 by 15; the third axis stays at 1.
    targetSelectedMark->SetLocalScale({size * next->indicatorScale, size * next->indicatorScale, 1});
    targetSelectedMark->SetVisible(false);  // begins its animation anew
    targetSelectedMark->SetVisible(true);
}

// Picking ------------------------------------------------------------------------------------------------------------

bool ZKClickLandAndMove::CheckInclusion(ZKUnitEntity* unit) const {
    using TargetType = ZKUnitEntity::TargetType;
    const ZKUnitEntity* hero = unitEntity();
    if (!hero) return false;
    // Comes before the tests for fog, hiding, death and force, so none of them keeps a seller from
    // being picked.
    if (unit->Is(ZKGameDataDefine::ENTITYTYPE_HEROITEM_SELLER)) return true;
    if (unit == hero && hero->attackType == TargetType::UnitIncludeOwn) return false;
    // Hiding by buff or bush matters only for units of other teams, whereas the fog test below
    // applies to the player's own team as well.
    if (HidesByBuff(unit) && !unit->IsMyTeam()) return false;
    if (!IsInSight(unit) || (unit->IsHideBush() && !unit->IsMyTeam())) return false;
    if (hero->forceCode == GameTerms::Neutral || unit->IsDead()) return false;
    // A different force is enough by itself. If both have forceCode 1, the first test fails and
    // the champion's attackType decides.
    return unit->forceCode != hero->forceCode || hero->attackType == TargetType::Unit ||
           hero->attackType == TargetType::UnitIncludeOwn;
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterZKClickLandAndMove() {
    // Both objects are optional: the methods that use them return early when they are missing.
    engine::Describe<ZKClickLandAndMove>("ZKClickLandAndMove")
        .Fields<&ZKClickLandAndMove::pointerObject, &ZKClickLandAndMove::targetSelectedMark>();
}
