/*
 * Decides how the local player sees a unit and brings the model, the effects and the UI flag in
 * line with it. `UpdateVisible` compares the state from `SeenState` with the last one and acts
 * only on a change. Sockets and the camera test are cached on the unit.
 */
#include <algorithm>

#include "combat/ZKComponent_Buff.h"
#include "data/GameTerms.h"
#include "data/ZKUtility.h"
#include "map/Component_Fog.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/ZKMeshEffectWrapper.h"

using Socket = ZKGameDataDefine::SocketBoneType;

engine::Object* ZKUnitEntity::GetSocket(Socket type) const {
    return ZKUtility::GetSocketBone(this, type);
}
engine::Object* ZKUnitEntity::Top() {
    // A socket once found is kept; a failed lookup is tried again at the next call.
    if (!top) top = GetSocket(Socket::Top);
    return top;
}
engine::Object* ZKUnitEntity::Center() {
    if (!center) center = GetSocket(Socket::Center);
    return center;
}
engine::Object* ZKUnitEntity::Hitted() {
    if (!hitted) hitted = GetSocket(Socket::HittedEffect);
    return hitted;
}

bool ZKUnitEntity::VisibleToCamera() {
    const int turn = ZKFixedUpdator::Singleton()->CurrentTurn();
    // Tested once a turn, so a move within the turn shows only in the next. The initial -1 makes
    // the first call test.
    if (cachedVisibleToCameraTurn != turn) {
        cachedVisibleToCameraTurn = turn;
        isVisibleToCamera = ZKUtility::IsPositionVisibleToCamera(position);
    }
    return isVisibleToCamera;
}

void ZKUnitEntity::HideEntity() {
    if (slots.animation) slots.animation->SetInvisible();
    isUIVisible = false;
    HideUsedEffect(false);
}
void ZKUnitEntity::UnhideEntity() {
    if (slots.animation) slots.animation->ResetRenderState();
    isUIVisible = true;
    HideUsedEffect(true);
}

void ZKUnitEntity::AddUsedEffect(ZKMeshEffectWrapper* effect) {
    // The pointers are not owned and are used later by `HideUsedEffect`, so an effect must be
    // removed before it is destroyed.
    effectContainer.push_back(effect);
}
void ZKUnitEntity::RemoveUsedEffect(ZKMeshEffectWrapper* effect) {
    auto found = std::find(effectContainer.begin(), effectContainer.end(), effect);
    if (found != effectContainer.end()) effectContainer.erase(found);
}
void ZKUnitEntity::HideUsedEffect(bool shown) {
    for (ZKMeshEffectWrapper* effect : effectContainer)
        effect->Hide(shown);
}

/// How the local player sees the unit.
ZKUnitEntity::VisibleState ZKUnitEntity::SeenState() const {
    if (IsDead()) return VisibleState::Normal;
    const bool isOurs = IsMyTeam();
    // For the other side this also covers a unit in the fog outside any bush.
    const bool isInBush = bushNumber != -1 || (!isOurs && !slots.fog->IsVisible(GameTerms::Current()->team));
    const bool hasHideBuff = slots.buff->IsBuffActive(ZKBuffDefine::Hide);
    // An enemy in bush 3 that both teams share has `isHideBush` false and is not hidden by the
    // bush; one with bush number -1 gets here only through the fog and is hidden.
    if (!isOurs && (hasHideBuff || (isInBush && (isHideBush || bushNumber == -1)))) return VisibleState::Hide;
    if (ZKGameWorld::Singleton()->Target == this) return VisibleState::Seleted;
    return isInBush && !hasHideBuff ? VisibleState::Transparent : VisibleState::Normal;
}

void ZKUnitEntity::UpdateVisible() {
    const VisibleState next = SeenState();
    if (next == visibleState) return;
    visibleState = next;
    switch (next) {
        case VisibleState::Normal:
            UnhideEntity();
            break;
        case VisibleState::Hide:
            HideEntity();
            break;
        case VisibleState::Transparent:
            if (slots.animation) slots.animation->SetTransparent();
            break;
        case VisibleState::Seleted:
            if (slots.animation) slots.animation->SetSeleted();
            break;
    }
    // The transparent and selected cases touch only the animation, so these two lines bring the UI
    // flag and effects back after Hide.
    isUIVisible = next != VisibleState::Hide;
    HideUsedEffect(isUIVisible);
}
