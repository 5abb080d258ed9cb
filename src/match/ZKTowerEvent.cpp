/*
 * Swaps a turret's living model for its ruins once its life is used up, and fades coloured range
 * circles in for the local player's hero. FirstFrame finds the owner and makes the props; Frame
 * then waits until the combat component can be had and from there on runs UpdateFeature. While the
 * turret lives, that leads to CheckRangeByUserHero. Both hand the wanted circle to CircleOn, which
 * remembers the last request and touches the scene only on a change.
 */
#include "match/ZKTowerEvent.h"

#include "ai/ZKComponent_AI.h"
#include "ai/ZKUnitBaseAI.h"
#include "combat/ZKComponent_Combat.h"
#include "data/GameTerms.h"
#include "data/ZKGlobalData.h"
#include "data/ZKUtility.h"
#include "engine/base/Clock.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Scene.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKUnitEntity.h"
#include "skills/ZKMeshEffectWrapper.h"

using engine::Object;

static constexpr const char* Folder = "Base/Character/NonPlayer/Prefabs/Structure/";
static constexpr float FadeWidth = 50;     // squared distance over which the warning fades in
static constexpr float FullCircle = 0.5f;  // its opacity inside the range

static Object* MakeStructure(const std::string& name, Object* parent) {
    return engine::Instantiate(Folder + name, parent);
}
static void Show(Object* object, bool on) {
    if (object && object->Visible() != on) object->SetVisible(on);
}

// Start --------------------------------------------------------------------------------------------------------------

void ZKTowerEvent::FirstFrame() {
    owner = Get<ZKUnitEntity>();
    if (!aliveModel) aliveModel = object->Find(ZKGlobalData::GAMEOBJECTNAME_ANIMATIONMODEL);
    if (!deadModel) MakeRuins();
    // Compared with squared distances, so no root is needed. A range of 8 gives 64 + 20 = 84.
    sqrAttackRange = owner->AttackRange() * owner->AttackRange() + 20;
    MakeRangeMarker();
    Light();
    started = true;
}

void ZKTowerEvent::MakeRuins() {
    const bool isBlue = owner->forceCode == GameTerms::Blue;
    deadModel = MakeStructure(isBlue ? "TurretDeadBlue" : "TurretDeadRed", object);
    if (!deadModel) return;
    deadModel->SetLocalPosition({});
    deadModel->SetLocalEuler({0, isBlue ? 90.0f : -90.0f, 0});
}

void ZKTowerEvent::MakeRangeMarker() {
    Object* marker = MakeStructure("TowerRange", object);
    if (!marker) return;
    marker->SetLocalPosition({0, 0.1f, 0});
    marker->SetLocalScale(engine::One * (owner->AttackRange() + 1));
    redCircle = marker->Find(OBJECTNAME_RED_CIRCLE);
    yellowCircle = marker->Find(OBJECTNAME_YELLOW_CIRCLE);
    greenCircle = marker->Find(OBJECTNAME_GREEN_CIRCLE);
    for (Object* circle : {redCircle.Get(), yellowCircle.Get(), greenCircle.Get()})
        Show(circle, false);
}

void ZKTowerEvent::Light() {
    Object* top = owner->GetSocket(ZKGameDataDefine::SocketBoneType::AttackEffect);
    aliveEffect =
        HeldEffect::On(nullptr, top, owner->forceCode == GameTerms::Blue ? "TurretLight_Blue" : "TurretLight_Red");
    aliveEffect.Do([top](ZKMeshEffectWrapper& light) { light.SetToAttachOnTarget(top, 1.0f); });
}

// Fails until FirstFrame has set the owner and the owner has a combat component; Frame tries again
// each time. Once found, the component is kept and not looked up again.
bool ZKTowerEvent::Initialize() {
    combatComponent = started ? owner->Combat() : nullptr;
    return Initialized = combatComponent != nullptr;
}

// Frames -------------------------------------------------------------------------------------------------------------

void ZKTowerEvent::Frame() {
    if (Initialized || Initialize()) UpdateFeature();
}

void ZKTowerEvent::UpdateFeature() {
    if (combatComponent->CurrentLifePoint() > 0) {
        Show(aliveModel, true);
        Show(deadModel, false);
        // Refilled in each living frame, so the countdown starts in full whenever the turret
        // falls.
        delayedDeath = DELAYTIME_TO_DIE;
        return CheckRangeByUserHero();
    }
    CircleOn(CircleColor::none, 0);
    if (delayedDeath > 0) {
        delayedDeath -= engine::Clock::FrameTime();
        return;
    }
    if (!deadModel) return;  // without ruins the turret stays as it was
    Show(aliveModel, false);
    Show(deadModel, true);
    aliveEffect.Dispose();
}

void ZKTowerEvent::CheckRangeByUserHero() {
    const ZKUnitEntity* hero = ZKScene_GamePlay::OwnHero();
    if (owner->IsMyTeam() || !hero) return;

    const ZKUnitBaseAI* agent = owner->AI() ? owner->AI()->UnitAI() : nullptr;
    const ZKUnitEntity* aim = agent ? agent->onTargetUnit : nullptr;
    const bool aimsAtOther = aim && aim != hero;
    float distance;
    if (ZKUtility::CheckTargetIsInSqrRange(owner, hero, sqrAttackRange, distance)) {
        // Green means that it aims at someone else, red at the player's hero. With no target the
        // circle stays as it was.
        if (aim) CircleOn(aimsAtOther ? CircleColor::green : CircleColor::red, FullCircle);
        return;
    }
    // With 84 as the squared range the warning starts at 134. At 109 inside is 25, and the opacity
    // 25 / 50 * 0.5 = 0.25.
    const float inside = sqrAttackRange + FadeWidth - distance;
    if (inside <= 0) return CircleOn(CircleColor::none, 0);
    // Yellow also covers a turret without a target.
    CircleOn(aimsAtOther ? CircleColor::green : CircleColor::yellow, inside / FadeWidth * FullCircle);
}

void ZKTowerEvent::CircleOn(CircleColor color, float alpha) {
    // The initial alpha of -1 matches no request, so the first call gets through and sets all
    // three circles.
    if (color == curCircleColor && alpha == curCircelAlpha) return;
    curCircleColor = color;
    curCircelAlpha = alpha;
    const std::pair<Object*, CircleColor> circles[] = {
        {redCircle, CircleColor::red}, {yellowCircle, CircleColor::yellow}, {greenCircle, CircleColor::green}};
    for (const auto& [circle, ownColor] : circles) {
        // At most one circle matches; with CircleColor::none all three are hidden.
        Show(circle, ownColor == color);
        if (!circle || ownColor != color) continue;
        if (auto* renderer = circle->Get<engine::Renderer>())
            renderer->FirstMaterial()->colors["_TintColor"] = {1, 1, 1, alpha};
    }
}
