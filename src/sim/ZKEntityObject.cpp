/*
 * Gives every entity its place, facing, visibility and side. Activation goes through `ShowFor`,
 * which sets the scene object, and is recorded only if there is one. Questions about teams start
 * from `forceCode` and are answered by the global data or the current world.
 */
#include "sim/ZKEntityObject.h"

#include "data/GameTerms.h"
#include "data/ZKGlobalData.h"
#include "sim/ZKGameWorld.h"

using engine::Quaternion;
using engine::Vector3;

void ZKEntityObject::OnCreate() {
    initialized = false;
    typeCode = 0;
    selfGameObject = selfTransform = object;
}

// The waiting states look like the state before the switch: `WaitToDeactivate` is still shown and
// `WaitToActivate` still hidden. False means that there is no object; `Invalid` changes nothing on
// screen but still answers true, so `Activate` records it.
bool ZKEntityObject::ShowFor(ActivationType type) {
    if (!selfGameObject) return false;
    switch (type) {
        case ActivationType::Activated:
        case ActivationType::WaitToDeactivate:
            SetEnabled(true);
            selfGameObject->SetVisible(true);
            break;
        case ActivationType::Deactivated:
        case ActivationType::WaitToActivate:
            SetEnabled(false);
            selfGameObject->SetVisible(false);
            break;
        case ActivationType::Invalid:
            break;
    }
    return true;
}

void ZKEntityObject::Activate(ActivationType type) {
    if (ShowFor(type)) currentActivation = type;
}

void ZKEntityObject::SetPosWithRenderer(Vector3 next) {
    position = next;
    selfTransform->SetPosition(next);
    // The old stops would otherwise make the picture glide to the new place instead of appearing
    // there.
    picturePath.Forget();
}

void ZKEntityObject::SetFacingDirectionImm(Vector3 next) {
    facingDirection = next;
    const Vector3 facing = FacingDirection();
    // Without the height the model stays upright, even if the direction points up or down.
    selfTransform->SetForward({facing.x, 0, facing.z});
}

void ZKEntityObject::LookAt(Vector3 point) {
    const Vector3 way = point - selfTransform->Position();
    selfTransform->SetLocalRotation(Quaternion::Look(way, selfTransform->LocalRotation()));
}
void ZKEntityObject::LocalRotate(Quaternion rotation) {
    selfTransform->SetLocalRotation(rotation);
}
void ZKEntityObject::LocalRotate(Vector3 degrees) {
    selfTransform->SetLocalEuler(degrees);
}
void ZKEntityObject::WorldRotate(Vector3 degrees) {
    selfTransform->SetEuler(degrees);
}

GameTerms::Team ZKEntityObject::GetEnemyForce() const {
    return ZKGlobalData::GetEnemyForce(forceCode);
}
// A neutral target is an enemy to everyone, even to another neutral unit. Null is nobody's enemy.
bool ZKEntityObject::IsEnemy(const ZKEntityObject* target) const {
    return target && (target->forceCode == GameTerms::Neutral || IsEnemy(target->forceCode));
}
// It doesn't work both ways: a neutral unit has no enemy team, so it doesn't regard a champion of
// either team as an enemy.
bool ZKEntityObject::IsEnemy(GameTerms::Team force) const {
    return forceCode != GameTerms::Neutral && force == GetEnemyForce();
}

// This and the two methods below need a current world, as they use it unchecked.
ZKGamePlay_TeamInfo* ZKEntityObject::TeamInfo() const {
    return ZKGameWorld::Singleton()->GetTeamInfoByForce(forceCode);
}
ZKGamePlay_TeamInfo* ZKEntityObject::EnemyInfo() const {
    return ZKGameWorld::Singleton()->GetTeamInfoByForce(GetEnemyForce());
}
// Hands out a reference, not a copy, so changes by the caller reach the list itself.
std::array<std::vector<ZKUnitEntity*>, 2>& ZKEntityObject::GetEnemyList() const {
    return ZKGameWorld::Singleton()->GetEnemyList(forceCode);
}
