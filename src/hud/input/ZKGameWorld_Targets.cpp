// What the local player's champion attacks. Runs on frame time: in online play only turn events come of it.

#include <algorithm>

#include "account/MyInfo.h"
#include "ai/ZKComponent_AI.h"
#include "ai/ZKPlayerControlAI.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "data/GameTerms.h"
#include "data/ZKGlobalData.h"
#include "data/ZKUtility.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "hud/battle/ZKUIEvent_GamePlay.h"
#include "hud/input/PlayerOrder.h"
#include "hud/input/ZKTouchMaster.h"
#include "map/Component_Fog.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKHealingZone.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKGameWorld.h"
#include "skills/ZKSkillScriptBase.h"

using Command = ZKPlayerControlAI::Command;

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

// Whom the player means ----------------------------------------------------------------------------------------------

static bool IsThere(const ZKUnitEntity* unit) {
    return unit && unit->IsAlive() && unit->isUIVisible;
}

/// Nobody runs after the dead, or after somebody into his sanctuary.
static bool MayBeFollowed(const ZKUnitEntity* unit) {
    return IsThere(unit) && !unit->isInSantuaryArea && !ZKHealingZone::Shelters(*unit);
}

static bool IsOnScreen(const ZKUnitEntity& unit) {
    const engine::Camera* camera = engine::Camera::Main();
    return camera && camera->Shows(unit.position, ScreenMargin);
}

/// It may be a turret.
static ZKUnitEntity* NearestInSight(const ZKUnitEntity& hero) {
    ZKUnitBaseAI* agent = hero.AI() ? hero.AI()->UnitAI() : nullptr;
    return agent ? agent->GetNearest() : nullptr;
}

/// No structure, and only after all others monsters and who is at home: a leap there would be the last one.
static ZKUnitEntity* NearestWithin(const ZKUnitEntity& hero, float reach, bool isForBlow = false) {
    ZKUnitEntity* found = nullptr;
    float nearest = LastOfAll;
    for (const auto& side : hero.GetEnemyList())
        for (ZKUnitEntity* unit : side) {
            const float afterEnemies = unit->IsNeutral() || !MayBeFollowed(unit) ? 2 * reach : 0;
            const float distance = engine::Distance(unit->Position(), hero.Position()) + afterEnemies;
            const bool isOpen = IsThere(unit) && !unit->IsStructure() &&
                                !unit->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Invincible) &&
                                !(isForBlow && (unit->IsNeutral() || ZKUnitBaseAI::IsOutOfBlows(*unit)));
            if (distance >= nearest || !isOpen || !ZKUtility::CheckTargetIsInRange(&hero, unit, reach)) continue;
            nearest = distance;
            found = unit;
        }
    return found;
}

static bool IsBeside(const ZKUnitEntity& hero, const ZKUnitEntity* unit) {
    return ZKUtility::CheckTargetIsInRange(&hero, unit, hero.AttackRange() + ZKUnitBaseAI::FewSteps);
}

static Command OrderOf(const ZKUnitEntity& hero) {
    const ZKPlayerControlAI* agent = hero.PlayerAgent();
    return agent ? agent->LatestCommand() : Command::Invalid;
}

/// To walk, also after a skill, or to use a skill at a place.
static bool IsSent(const ZKUnitEntity& hero) {
    const ZKPlayerControlAI* agent = hero.PlayerAgent();
    const Command order = OrderOf(hero);
    return order == Command::Move || order == Command::GoToSkillArea ||
           (agent && agent->preservedCommand == Command::Move);
}

/// Whom a blow is for: the marked one or else the target, while he can be struck.
static ZKUnitEntity* MeantForBlow(const ZKGameWorld& world, const ZKUnitEntity& hero) {
    ZKUnitEntity* chosen = world.TargetNext ? world.TargetNext : world.Target;
    const bool mayTurn = world.AutoTarget && !world.TargetNext;
    const bool isNear = IsBeside(hero, chosen), isAfterHim = OrderOf(hero) > Command::Move;
    const bool hasLeft = mayTurn && !isNear && !isAfterHim;
    const bool isFound = MayBeFollowed(chosen) && !hasLeft && (isNear || IsOnScreen(*chosen));
    if (!isFound) return world.AutoTarget || !chosen ? NearestInSight(hero) : nullptr;

    ZKUnitEntity* other = nullptr;
    if (chosen->RoninSkill3_Hide)  // without another one he waits for the end of the smoke
        other = NearestWithin(hero, hero.AttackRange() + ZKUnitBaseAI::FewSteps, true);
    else if (chosen->IsStructure() && mayTurn)  // whoever has come to defend it
        other = NearestWithin(hero, hero.AttackRange(), true);
    return other ? other : chosen;
}

/// Whom a skill is for. Smoke hides nobody from it, and it hurts no structure.
static ZKUnitEntity* MeantForSkill(const ZKGameWorld& world, const ZKSkillScriptBase& skill, bool mayAim,
                                   bool isLeaving) {
    const ZKUnitEntity& hero = *skill.Unit();
    ZKUnitEntity *target = world.Target, *marked = world.TargetNext;
    const float reach = skill.AimReach() + (isLeaving ? 0 : ZKUnitBaseAI::FewSteps);
    for (ZKUnitEntity* chosen : {target, marked})
        if (IsThere(chosen) && !chosen->IsStructure() && ZKUtility::CheckTargetIsInRange(&hero, chosen, reach))
            return chosen;

    const bool isFree = !MayBeFollowed(target) && !isLeaving;  // to go to whoever is meant
    if (isFree && MayBeFollowed(marked) && IsOnScreen(*marked)) return marked;
    if (isFree && !target && mayAim) return nullptr;
    ZKUnitEntity* nearest = NearestWithin(hero, skill.AimReach());
    if (isFree && MyInfo::Singleton()->VirtualPad() && (!nearest || nearest->IsNeutral())) {
        ZKUnitEntity* seen = NearestInSight(hero);
        if (seen && !seen->IsStructure()) return seen;
    }
    return nearest || isFree || isLeaving ? nearest : target;
}

static bool IsSilenced(const ZKUnitEntity& hero) {
    return hero.BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Silence);
}

void ZKGameWorld::Attack(ZKUnitEntity* target) {
    const ZKUnitEntity* hero = ZKScene_GamePlay::OwnHero();
    if (!hero || hero->IsDead() || ZKGlobalData::Singleton()->isRejoining) return;
    if (target) AutoTarget = true;
    ZKUnitEntity* meant = target ? target : MeantForBlow(*this, *hero);
    if (!target || target == TargetNext) TargetNext = nullptr;
    Target = IsThere(meant) ? meant : nullptr;
    isAttackOwed = Target && IsSilenced(*hero);
    if (Target && !isAttackOwed) PlayerOrder(*hero, ZKTurnEventDefine::AttackTarget, Target).Give();
}

/// The dead aim at nobody, and nobody aims at the dead or at who isn't shown. Whoever fights goes on with the next one,
/// also when his target stands in smoke or is at home; but he runs to no turret unasked, and whoever has been sent
/// somewhere gets there first. In automatic play the computer chooses.
void ZKGameWorld::KeepTarget(const ZKUnitEntity& hero) {
    const ZKUIEvent_GamePlay* screen = ZKScene_GamePlay::Screen();
    const bool isAuto = screen && screen->IsAutoMode();
    const bool goesOn = AutoTarget && !isAuto && !IsSent(hero);
    if (hero.IsDead() || !IsThere(TargetNext)) TargetNext = nullptr;
    if (hero.IsDead() || (!goesOn && !IsThere(Target))) Target = nullptr;
    isAttackOwed = isAttackOwed && AutoTarget && IsThere(Target);
    if (isAttackOwed && OrderOf(hero) != Command::GoToSkillArea && !IsSilenced(hero)) return Attack(Target);

    const bool isHidden = Target && Target->RoninSkill3_Hide;
    const bool isSafe = (isHidden || !MayBeFollowed(Target)) && OrderOf(hero) == Command::ChaseTarget;
    if (!goesOn || !Target || (IsThere(Target) && !isSafe)) return;
    ZKUnitEntity* next = MeantForBlow(*this, hero);
    if (next == Target) return;  // he waits
    const bool isUnasked = next && next->IsStructure() && next != TargetNext && !IsBeside(hero, next);
    if (next && !isUnasked)
        Attack(next);
    else
        Target = nullptr;
}

/// Who stands, and had no target yet or has pulled back from one that is still beside him, attacks him at once, too.
ZKUnitEntity* ZKGameWorld::TakeTarget(const ZKSkillScriptBase& skill, bool mayAim, bool isLeaving) {
    const ZKUnitEntity& hero = *skill.Unit();
    isLeaving |= ZKTouchMaster::IsPadHeld();
    ZKUnitEntity* meant = MeantForSkill(*this, skill, mayAim, isLeaving);
    if (meant == TargetNext) TargetNext = nullptr;
    const bool isIdle = hero.PlayerAgent() && OrderOf(hero) == Command::Invalid;
    const bool begins = !Target || (isIdle && IsBeside(hero, meant) && !meant->IsStructure());
    if (meant && begins && !isLeaving && !IsSent(hero)) Attack(meant);
    return Target = meant;
}
