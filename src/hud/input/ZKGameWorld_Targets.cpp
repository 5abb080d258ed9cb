// What the local player's champion attacks. Runs on frame time: in online play only turn events come of it.

#include <algorithm>

#include "ai/ZKComponent_AI.h"
#include "ai/ZKUnitBaseAI.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "data/GameTerms.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "hud/input/PlayerOrder.h"
#include "map/Component_Fog.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKGameWorld.h"

static constexpr float SqrReach = 160;
static constexpr float LastOfAll = 99999;
static constexpr float ScreenMargin = 50;  // pixels

int ZKGameWorld::SortByDistance(const ZKUnitEntity* a, const ZKUnitEntity* b) {
    return a->distance < b->distance ? -1 : a->distance > b->distance ? 1 : 0;
}

static bool IsOpenToAttack(const ZKUnitEntity& unit, const ZKUnitEntity& attacker) {
    return unit.CurrentActivation() == ZKEntityObject::ActivationType::Activated && unit.enableAnimation &&
           !unit.IsMyTeam() && unit.IsAlive() && !unit.IsHideBush() && !ZKUnitBaseAI::IsOutOfBlows(unit) &&
           unit.Fog()->IsVisible(GameTerms::Current()->team) && attacker.TeamInfo()->IsAbleToAttack(&unit);
}

void ZKGameWorld::ChangeTarget() {
    const ZKUnitEntity* hero = ZKScene_GamePlay::OwnHero();
    if (!hero) return;
    std::vector<ZKUnitEntity*> candidates;
    for (ZKEntityObject* entity : entityManager->contEntityList) {
        auto* unit = dynamic_cast<ZKUnitEntity*>(entity);
        if (!unit || !IsOpenToAttack(*unit, *hero)) continue;
        const float sqrDistance = (unit->position - hero->position).SqrLength();
        if (sqrDistance >= SqrReach) continue;
        unit->distance = unit == Target ? LastOfAll : unit->IsHero() ? sqrDistance : sqrDistance + SqrReach;
        candidates.push_back(unit);
    }
    if (candidates.empty()) {
        TargetNext = nullptr;
        return;
    }
    std::stable_sort(candidates.begin(), candidates.end(),
                     [](const auto* a, const auto* b) { return SortByDistance(a, b) < 0; });
    auto previous = std::find(candidates.begin(), candidates.end() - 1, TargetNext);
    TargetNext = previous == candidates.end() - 1 ? candidates.front() : *(previous + 1);
    lastTargetChange = engine::Clock::TickTime();
}

static bool IsOnScreen(const ZKUnitEntity& unit) {
    const engine::Camera* camera = engine::Camera::Main();
    return camera && camera->Shows(unit.position, ScreenMargin);
}

void ZKGameWorld::Attack(ZKUnitEntity* target) {
    ZKUnitEntity* hero = ZKScene_GamePlay::OwnHero();
    if (!hero || hero->IsDead() || hero->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Silence)) return;

    if (target) AutoTarget = true;
    if (!target) {
        target = TargetNext ? std::exchange(TargetNext, nullptr) : Target;
        if (target && ZKUnitBaseAI::IsOutOfBlows(*target)) target = nullptr;
    }
    if (target && (target->IsDead() || !target->isUIVisible || !IsOnScreen(*target))) {
        target = nullptr;
        if (!AutoTarget) {
            Target = nullptr;
            return;
        }
    }

    ZKUnitBaseAI* agent = hero->AI() ? hero->AI()->UnitAI() : nullptr;
    if (!target && agent) target = agent->GetNearest();
    Target = target;
    if (target) PlayerOrder(*hero, ZKTurnEventDefine::AttackTarget, target).Give();
}
