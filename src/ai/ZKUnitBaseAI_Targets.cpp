// Whom a unit sees, chooses and strikes.

#include <limits>

#include "ai/ZKComponent_AI.h"
#include "ai/ZKUnitBaseAI.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ZKUniqueCodeInfo.h"
#include "data/ZKUtility.h"
#include "engine/draw/Camera.h"
#include "map/Component_Fog.h"
#include "map/ZKAStar.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillMoves.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillRangeDefault.h"

using Basis = ZKBasisBuffDefine;
using Form = ZKGameDataDefine::EntityForm;
using Result = ZKAIBase::Result;
using Units = std::vector<ZKUnitEntity*>;

namespace {

constexpr float Farthest = 30;  // nobody beyond is ever chosen as the nearest
constexpr int TicksBetweenLooks = 5;
constexpr uint32_t SuperMinion = 200;

// A unit without a basis buff component has no states at all, so it passes each check below as
// neither invincible nor hidden.
bool Has(const ZKUnitEntity* unit, Basis::Type state) {
    return unit->BasisBuff() && unit->BasisBuff()->IsBuffActive(state);
}

// An invincible unit counts as absent, so no search that asks this will pick it, however near it
// stands.
bool IsThere(const ZKUnitEntity* unit) {
    return unit->CurrentActivation() == ZKEntityObject::ActivationType::Activated && unit->IsAlive() &&
           !Has(unit, Basis::Invincible);
}

bool IsSeen(const ZKUnitEntity* unit) {
    return !Has(unit, Basis::Hide) && !unit->IsHideBush() && !ZKUnitBaseAI::IsOutOfBlows(*unit);
}

uint32_t MiddleCode(const ZKUnitEntity* unit) {
    return ZKUniqueCodeInfo::GetMiddleCode(unit->entityCode);
}

}  // namespace

// Searches ask this through IsSeen, and the target checks ask it again later, so a unit that slips
// out of reach after being chosen is dropped as well.
bool ZKUnitBaseAI::IsOutOfBlows(const ZKUnitEntity& unit) {
    return unit.RoninSkill3_Hide || unit.isInSantuaryArea;
}

// Searches -----------------------------------------------------------------------------------------------------------

template <class Allowed>
ZKUnitEntity* ZKUnitBaseAI::Nearest(const Units& units, float distance, float& nearest, Allowed allowed) const {
    // `nearest` is both limit and result, and it carries over from one call to the next. A caller
    // with several lists can therefore overwrite its find with each non-null answer: a later list
    // yields a unit only if it beats all the earlier ones. The start value must be set by the
    // caller.
    ZKUnitEntity* found = nullptr;
    for (ZKUnitEntity* unit : units) {
        float edge = 0;
        if (!allowed(unit) || !ZKUtility::CheckTargetIsInRange(unitEntity, unit, distance, edge)) continue;
        // On equal distance the unit earlier in the list stays.
        if (edge >= nearest) continue;
        nearest = edge;
        found = unit;
    }
    return found;
}

// Takes the nearest enemy of every side, except that monsters with middle code 33 or 38 first look
// for the one with the least life. Neutral units are never taken here.
ZKUnitEntity* ZKUnitBaseAI::GetAll(float distance) {
    const auto allowed = [this](const ZKUnitEntity* unit) {
        return !unit->IsNeutral() && IsThere(unit) && IsSeen(unit) && Dares(*unit);
    };
    const auto& sides = unitEntity->GetEnemyList();
    if (unitEntity->formCode == Form::Monster && (MiddleCode(unitEntity) == 38 || MiddleCode(unitEntity) == 33)) {
        ZKUnitEntity* weakest = nullptr;  // some monsters fall upon the weak
        // Only units with less life than this can be the weakest. If all in range have 1000000 or
        // more, `weakest` stays null and the search for the nearest below decides.
        float least = 1000000;
        for (const Units& side : sides)
            for (ZKUnitEntity* unit : side)
                if (allowed(unit) && ZKUtility::CheckTargetIsInRange(unitEntity, unit, distance) &&
                    unit->LifePoint() < least) {
                    least = unit->LifePoint();
                    weakest = unit;
                }
        if (weakest) return weakest;
    }
    ZKUnitEntity* found = nullptr;
    float nearest = Farthest;
    for (const Units& side : sides)
        if (ZKUnitEntity* unit = Nearest(side, distance, nearest, allowed)) found = unit;
    return found;
}

// Goes through the enemies twice, first for units that aren't heroes and then for heroes, so a
// hero is chosen only when nothing else is in range, even if he stands closer. Without
// `sparesHeroes` the order doesn't matter and GetAll answers. The enemy list must hold at least
// `count` sides.
ZKUnitEntity* ZKUnitBaseAI::GetHeroLast(float distance) {
    if (!sparesHeroes) return GetAll(distance);
    const auto& sides = unitEntity->GetEnemyList();
    const size_t count = unitEntity->Summoner ? 2 : 1;  // whoever was summoned fights monsters too
    for (const bool heroes : {false, true}) {
        ZKUnitEntity* found = nullptr;
        float nearest = Farthest;
        for (size_t i = 0; i < count; ++i)
            if (ZKUnitEntity* unit = Nearest(sides[i], distance, nearest, [&](const ZKUnitEntity* each) {
                    return each->IsHero() == heroes && IsThere(each) && IsSeen(each) && Dares(*each);
                }))
                found = unit;
        if (found) return found;
    }
    return nullptr;
}

// Looks only at the first enemy side, and doesn't ask Dares as the other searches for heroes do.
ZKUnitEntity* ZKUnitBaseAI::GetHero(float distance) const {
    float nearest = Farthest;
    return Nearest(unitEntity->GetEnemyList()[0], distance, nearest,
                   [](const ZKUnitEntity* unit) { return unit->IsHero() && IsThere(unit) && IsSeen(unit); });
}

// Structures need not pass IsSeen. Instead the unit's own team must be able to attack them, so
// both team infos are needed and without either there is no target.
ZKUnitEntity* ZKUnitBaseAI::GetStructureOnly(float distance) {
    const ZKGamePlay_TeamInfo* enemies = unitEntity->EnemyInfo();
    const ZKGamePlay_TeamInfo* own = unitEntity->TeamInfo();
    float nearest = Farthest;
    if (!enemies || !own) return nullptr;
    return Nearest(enemies->ourUnitList, distance, nearest, [own](const ZKUnitEntity* unit) {
        return unit->IsStructure() && IsThere(unit) && own->IsAbleToAttack(unit);
    });
}

/// How far a unit has to walk over land to strike another. No end when the way leads only to the edge of a chasm.
static float WayTo(const ZKUnitEntity* unit, const ZKUnitEntity* victim) {
    ZKPointInt2 from, to;
    ZKTileLayer::GetTileIndexByRealPos(unit->Position(), from);
    ZKTileLayer::GetTileIndexByRealPos(victim->Position(), to);
    // The search leaves its path in the statics of ZKAStar, which the loop below reads. No other
    // search may run in between.
    ZKAStar::AStarSearchLayer(from.x, from.y, to.x, to.y, ZKTileMapManager::LAYER_TERRAIN_WALL,
                              ZKTileLayer::TILE_COLUMN_COUNT, ZKTileLayer::TILE_ROW_COUNT);
    const float reach = unit->AttackRange() + unit->ModelScale() + victim->ModelScale();
    const engine::Vector3 goal = OnGround(victim->Position());  // he may be thrown up just now
    // Positive while the victim is still out of reach, negative by as much as the last step went
    // too far.
    const auto missing = [&](engine::Vector3 point) { return engine::Distance(point, goal) - reach; };
    engine::Vector3 at = OnGround(unit->Position());
    float length = 0;
    // The path is walked from its last entry down to the first, and only until the victim can be
    // struck. A unit that is in reach already takes no step.
    for (int i = ZKAStar::totalLength - 1; i >= 0 && missing(at) > 0; --i) {
        engine::Vector3 next;
        ZKTileLayer::GetCenterOfTile(ZKAStar::pathList[static_cast<size_t>(i)], next);
        length += engine::Distance(at, next);
        at = next;
    }
    // The overshoot is taken off again. With a reach of 2, a victim 10 away on a straight line and
    // tiles 3 apart, the steps lead to 7, 4 and 1: the length is 9, 1 - 2 gives -1, and the way is
    // 8. For a unit in reach from the start the result is zero or negative, which passes any limit
    // in GetNearest.
    return missing(at) > 0 ? std::numeric_limits<float>::infinity() : length + missing(at);
}

// Chooses from the player's point of view: the team of his own hero decides who may be attacked,
// and the camera decides who is near enough to consider. Without a camera or a hero with a team
// there is no answer.
ZKUnitEntity* ZKUnitBaseAI::GetNearest() {
    constexpr float farthest = 100, shortWay = 4, preference = 5;
    const engine::Camera* camera = engine::Camera::Main();
    const ZKUnitEntity* hero = ZKScene_GamePlay::OwnHero();
    const ZKGamePlay_TeamInfo* mine = hero ? hero->TeamInfo() : nullptr;
    if (!camera || !mine) return nullptr;
    const bool isWatched = camera->Shows(unitEntity->Position());
    const float beside = unitEntity->AttackRange() + FewSteps;
    ZKUnitEntity* found = nullptr;
    float nearest = farthest;
    for (const Units& side : unitEntity->GetEnemyList())
        for (ZKUnitEntity* unit : side) {
            if (!IsThere(unit) || !IsSeen(unit) || !mine->IsAbleToAttack(unit)) continue;
            // A unit without a fog component counts as visible.
            if (unit->Fog() && !unit->Fog()->IsVisible(unitEntity->ForceCode())) continue;
            const bool isSeen = isWatched && camera->Shows(unit->Position());
            // Being on the screen counts only if both units are on it. Otherwise the enemy must
            // stand within attack range plus a few steps.
            if (!isSeen && !ZKUtility::CheckTargetIsInRange(unitEntity, unit, beside)) continue;
            // Nobody is led from his lane into the jungle: monsters must be at hand, and nearer than others by far.
            const float handicap = unit->IsNeutral() ? preference : 0;
            // A monster 3 away counts as 8, so it loses to a minion 7 away but wins over one 9
            // away.
            const float distance = engine::Distance(unit->Position(), unitEntity->Position()) + handicap;
            // The distance is compared first, so that the costly path search runs only for units
            // that would become the new best. An endless way exceeds either limit and rules the
            // unit out.
            if (distance >= nearest || WayTo(unitEntity, unit) > (unit->IsNeutral() ? shortWay : farthest)) continue;
            nearest = distance;
            found = unit;
        }
    return found;
}

// Stores the result even when it is null, so a search in vain also clears the former target.
// One-time checks pass Failure as `otherwise`, while nodes that wait pass Running.
Result ZKUnitBaseAI::Found(ZKUnitEntity* unit, Result otherwise) {
    onTargetUnit = unit;
    return unit ? Success : otherwise;
}

Result ZKUnitBaseAI::TickCheckEnemyOnSight_AllAction(BehaviourTree&) {
    return Found(GetAll(SenseRange()), Failure);
}
Result ZKUnitBaseAI::TickCheckEnemyOnAttackRange_AllAction(BehaviourTree&) {
    return Found(GetAll(unitEntity->AttackRange()), Failure);
}
Result ZKUnitBaseAI::TickCheckEnemyOnSight_HeroLastAction(BehaviourTree&) {
    return Found(GetHeroLast(SenseRange()), Failure);
}
Result ZKUnitBaseAI::TickCheckEnemyOnAttackRange_HeroLastAction(BehaviourTree&) {
    return Found(GetHeroLast(unitEntity->AttackRange()), Failure);
}
Result ZKUnitBaseAI::TickCheckEnemyOnSightStructureAction(BehaviourTree&) {
    return Found(GetStructureOnly(SenseRange()), Failure);
}

// Looking around costs, so it happens on every sixth tick.

bool ZKUnitBaseAI::IsDue(int& counter) {
    // From 0 the counter is raised on five ticks, and the sixth finds it at 5, sets it back and
    // says yes. A counter that starts at 5 says yes at once.
    if (counter < TicksBetweenLooks) return ++counter, false;
    counter = 0;
    return true;
}

Result ZKUnitBaseAI::InitSetTrueWhenEnemyOnSight_HeroLastAction(BehaviourTree&) {
    // Starts full, so the first tick looks immediately instead of five ticks later.
    rangeCheckUpdateCounter = TicksBetweenLooks;
    return Success;
}
Result ZKUnitBaseAI::TickSetTrueWhenEnemyOnSight_HeroLastAction(BehaviourTree&) {
    // Between looks the target stays as it was. Each look replaces it, with null too.
    return IsDue(rangeCheckUpdateCounter) ? Found(GetHeroLast(SenseRange()), Running) : Running;
}
Result ZKUnitBaseAI::InitSetTrueWhenEnemyOnSightStructureAction(BehaviourTree&) {
    rangeCheckUpdateCounter = TicksBetweenLooks;
    return Success;
}
Result ZKUnitBaseAI::TickSetTrueWhenEnemyOnSightStructureAction(BehaviourTree&) {
    return IsDue(rangeCheckUpdateCounter) ? Found(GetStructureOnly(SenseRange()), Running) : Running;
}
Result ZKUnitBaseAI::TickWhileEnemyNotOnAttackRange_HeroLastDecorator(BehaviourTree&) {
    if (!IsDue(rangeCheckUpdateCounter)) return Running;
    onTargetUnit = GetHeroLast(unitEntity->AttackRange());
    return FailureWhen(onTargetUnit != nullptr);
}

// The target ---------------------------------------------------------------------------------------------------------

Result ZKUnitBaseAI::TickIsTargetAliveAction(BehaviourTree&) {
    if (!onTargetUnit) return Failure;
    const ZKComponent_Buff* buffs = onTargetUnit->Buff();
    // Hiding by a buff or getting out of blows loses the target for good, since the pointer is
    // cleared. A bush doesn't: it matters only when a target is chosen.
    const bool isGone = (buffs && buffs->IsBuffActive(ZKBuffDefine::Hide)) || IsOutOfBlows(*onTargetUnit);
    if (isGone) onTargetUnit = nullptr;
    // A dead target fails the check but stays in `onTargetUnit`.
    return SuccessIf(onTargetUnit && onTargetUnit->IsAlive());
}

Result ZKUnitBaseAI::TickIsTargetOnAttackRangeAction(BehaviourTree&) {
    if (ZKUtility::CheckTargetIsInRange(unitEntity, onTargetUnit, unitEntity->AttackRange())) return Success;
    // Only a structure whose normal attack is a ZKSkillRangeDefault has something to forget here.
    // The cast gives null for other kinds of attack, which are passed over.
    if (unitEntity->IsStructure() && unitEntity->Skill())
        if (auto* shots = dynamic_cast<ZKSkillRangeDefault*>(unitEntity->Skill()->normalAttack)) shots->ForgetTarget();
    return Failure;
}

Result ZKUnitBaseAI::InitSetTrueWhenTargetOnAttackRangeAction(BehaviourTree&) {
    // This wait has a counter of its own because the trees run it in parallel with the one for
    // sight. With a shared counter each would use up the other's ticks.
    targetAttackRangeCheckCounter = TicksBetweenLooks;
    return Success;
}
Result ZKUnitBaseAI::TickSetTrueWhenTargetOnAttackRangeAction(BehaviourTree&) {
    // The range is measured only when the look is due, as the counter is asked first.
    return SuccessWhen(IsDue(targetAttackRangeCheckCounter) &&
                       ZKUtility::CheckTargetIsInRange(unitEntity, onTargetUnit, unitEntity->AttackRange()));
}

Result ZKUnitBaseAI::TickIsTargetOnSightRangeAction(BehaviourTree&) {
    return SuccessIf(ZKUtility::CheckTargetIsInRange(unitEntity, onTargetUnit, SenseRange()));
}

Result ZKUnitBaseAI::InitSetTrueWhenTargetOutOfSightRangeAction(BehaviourTree&) {
    targetSightRangeCheckCounter = TicksBetweenLooks;
    return Success;
}
Result ZKUnitBaseAI::TickSetTrueWhenTargetOutOfSightRangeAction(BehaviourTree&) {
    if (!IsDue(targetSightRangeCheckCounter)) return Running;
    const bool isInSight = ZKUtility::CheckTargetIsInRange(unitEntity, onTargetUnit, SenseRange());
    // Anger at a champion ends when he leaves sight, or at the first look once 1 has passed on the
    // clock: begun at 10, it ends from 11 on. The second case doesn't end the wait, since only
    // sight decides the result.
    if (!isInSight || (isChampAggravation && ZKFixedUpdator::currentTime() - champAggravationTime >= 1)) EndAggro();
    return SuccessWhen(!isInSight);
}

Result ZKUnitBaseAI::TickSetTrueWhenTargetIsDeadAction(BehaviourTree&) {
    // A missing target counts as dead. The offender is forgotten along with it, or the unit would
    // turn back to a fight that is over.
    if (onTargetUnit && onTargetUnit->IsAlive()) return Running;
    abusedAllyHero = nullptr;
    EndAggro();
    return Success;
}

// Attacks ------------------------------------------------------------------------------------------------------------

Result ZKUnitBaseAI::InitNormalAttackAction(BehaviourTree&) {
    const Form form = unitEntity->formCode;
    // Relies on the order of the enum: every form between these two counts as neutral.
    const bool isNeutral = form >= Form::Neutral_Elemental && form <= Form::Neutral_SoulEnt;
    const ZKComponent_Skill* skills = unitEntity->Skill();
    ZKSkillScriptBase* special = skills ? skills->GetSkillBySlotType(1) : nullptr;
    const bool isDue =
        special && (form == Form::Monster ? IsAvailableMonsterSkill() : isNeutral && IsAvailableNeutralSkill());
    skillAttackBoolean = isDue && !skills->IsSkillInProcess();
    normalAttackingBoolean = false;
    if (skillAttackBoolean && onTargetUnit) {
        Aim(*special, *onTargetUnit);
        special->StartSkillProcessing();
    }
    return Success;
}

Result ZKUnitBaseAI::TickNormalAttackAction(BehaviourTree&) {
    ZKComponent_Skill* skills = unitEntity->Skill();
    // The special skill was chosen, so nothing more is started and the action lasts as long as the
    // skill.
    if (skillAttackBoolean) return SuccessWhen(!skills->IsSkillInProcess());
    ZKSkillScriptBase* attack = skills ? skills->normalAttack : nullptr;
    // Comes before the check for silence, so that a blow already begun is waited for. `attack`
    // can't be null here, because the flag is set only after that was checked.
    if (normalAttackingBoolean) return SuccessWhen(!attack->IsSkillProcessing());
    // A silenced unit ends the action without a blow, so the tree isn't held up.
    if (IsSilenced()) return Success;
    if (!attack || attack->IsSkillProcessing()) return Running;
    normalAttackingBoolean = true;
    attack->target = onTargetUnit;
    attack->StartSkillProcessing();
    // Counts blows begun, not blows that hit. HasCome measures `attacks` against this.
    ++normalAttackCount;
    return Running;
}

// Direction and place are taken once, at the moment of the call. A victim who moves afterwards
// doesn't change them here.
void ZKUnitBaseAI::Aim(ZKSkillScriptBase& skill, ZKUnitEntity& victim) const {
    skill.target = &victim;
    skill.dir = skill.DirectionTo(victim);
    skill.areaPos = OnGround(victim.Position());
}

/// Whether the time for the special skill has come: `usual` holds when the monster's row doesn't tell it.
bool ZKUnitBaseAI::HasCome(SkillInfo::Occasion usual) {
    // The skill component and the skill in slot 1 must exist. InitNormalAttackAction makes sure of
    // that before it asks.
    const auto& info = unitEntity->Skill()->GetSkillBySlotType(1)->skillInfoData;
    const SkillInfo::Occasion own = info ? info->usedAfter : SkillInfo::Occasion{};
    // The monster's row replaces `usual` as a whole if any of its three values is set. A row with
    // only 500 damage against a usual 6 attacks leaves `attacks` at 0, so damage alone decides.
    const auto [attacks, damage, lifePercent] = own.attacks || own.damage || own.lifePercent ? own : usual;
    if (attacks > 0) {
        // With 6 attacks, six normal blows are begun and the next attack is the special one.
        if (normalAttackCount < attacks) return false;
        normalAttackCount = 0;
        return true;
    }
    ZKComponent_Combat& combat = *unitEntity->Combat();
    // A share of life takes precedence over a fixed amount: 15 percent of 4000 life points means
    // 600 damage.
    const double needed =
        lifePercent > 0 ? static_cast<double>(combat.CurrentLifePointMax()) * (lifePercent / 100.0) : damage;
    if (needed > static_cast<double>(combat.AccuDamage)) return false;
    // Damage beyond the need isn't saved up. If 650 had gathered where 600 were needed, the other
    // 50 are lost.
    combat.AccuDamage = 0;
    return true;
}

bool ZKUnitBaseAI::IsAvailableMonsterSkill() {
    // Must come before HasCome, or a stunned monster would use up its tally for a skill it can't
    // perform.
    if (!unitEntity->IsAlive() || Has(unitEntity, Basis::Stunned)) return false;
    switch (MiddleCode(unitEntity)) {  // content/README.md names them
        case 11:
        case 13:
            return HasCome({.attacks = 6});
        case 26:
            return HasCome({.attacks = 7});
        case 12:
            return HasCome({.damage = 700});
        case 14:
            return HasCome({.damage = 800});
        case 28:
        case 39:
            return HasCome({.lifePercent = 15});
        case 40:
        case 41:
            return HasCome({.lifePercent = 30});
        default:
            return HasCome({.lifePercent = 20});
    }
}

bool ZKUnitBaseAI::IsAvailableNeutralSkill() {
    if (unitEntity->formCode == Form::Neutral_Elemental) return HasCome({.attacks = 6});
    if (unitEntity->formCode == Form::Neutral_SoulEnt) return HasCome({.damage = 700});
    return HasCome({.lifePercent = 20});
}

Result ZKUnitBaseAI::TickIsSelfAttackAvailableAction(BehaviourTree&) {
    return SuccessIf(!IsSilenced());
}
Result ZKUnitBaseAI::TickSetTrueWhenSelfAttackAvailableAction(BehaviourTree&) {
    return SuccessWhen(!IsSilenced());
}
Result ZKUnitBaseAI::TickSetTrueWhenSelfAttackNotAvailableAction(BehaviourTree&) {
    return SuccessWhen(IsSilenced());
}

// Helping a champion -------------------------------------------------------------------------------------------------

/// Nobody leaves his fight for an offender whom no blow finds.
void ZKUnitBaseAI::HeroAbused(ZKUnitEntity* shooter) {
    // The latest offender replaces an earlier one. Super minions never take sides, so they keep to
    // their own targets.
    if (MiddleCode(unitEntity) != SuperMinion && !IsOutOfBlows(*shooter)) abusedAllyHero = shooter;
}

// With `again` the clock restarts even if the unit is angry already, otherwise it runs on from the
// first time. The sign is shown only when the anger is new, which is why the old flag is read
// before it is set.
void ZKUnitBaseAI::BeginAggro(bool again) {
    const bool isNew = !isChampAggravation;
    isChampAggravation = true;
    if (isNew || again) champAggravationTime = ZKFixedUpdator::currentTime();
    if (isNew && unitEntity->AI()) unitEntity->AI()->ShowAggro();
}

void ZKUnitBaseAI::EndAggro() {
    isChampAggravation = false;
    champAggravationTime = 0;
}

// Clears what would carry over into a new life: old targets, anger, and blows counted towards the
// next special skill.
void ZKUnitBaseAI::ForgetLastLife() {
    onTargetUnit = abusedAllyHero = nullptr;
    normalAttackCount = 0;
    EndAggro();
}

Result ZKUnitBaseAI::TickIsNearHeroAbusedAction(BehaviourTree&) {
    if (abusedAllyHero && IsOutOfBlows(*abusedAllyHero)) abusedAllyHero = nullptr;
    return SuccessIf(abusedAllyHero != nullptr);
}
Result ZKUnitBaseAI::TickSetTrueWhenNearHeroBeenAbusedAction(BehaviourTree&) {
    // A dead offender is dropped before the answer, or the wait would call the unit to a fight
    // with nobody.
    if (abusedAllyHero && abusedAllyHero->IsDead()) abusedAllyHero = nullptr;
    return SuccessWhen(abusedAllyHero != nullptr);
}
Result ZKUnitBaseAI::TickWhileHeroNotAbusedDecorator(BehaviourTree&) {
    return FailureWhen(abusedAllyHero != nullptr);
}

Result ZKUnitBaseAI::TickSetAbusingHeroAsTargetAction(BehaviourTree&) {
    onTargetUnit = abusedAllyHero;
    // Leaves a running clock alone. The chase that follows restarts it if a minion goes after a
    // hero.
    BeginAggro(false);
    return Success;
}

Result ZKUnitBaseAI::TickFinishHelpingHeroAction(BehaviourTree&) {
    // The time may stay as it is, because BeginAggro sets it anew whenever the flag was down.
    isChampAggravation = false;
    abusedAllyHero = nullptr;
    return Success;
}

// Chasing ------------------------------------------------------------------------------------------------------------

Result ZKUnitBaseAI::InitChaseTargetAction(BehaviourTree&) {
    // The first call passes true, the ones on each tick false.
    pathfindingControlMachine.FollowTarget(onTargetUnit, true);
    isMoving = true;
    PlayClip("Run");
    InterruptTownPortal();
    // Only a minion after a hero is angry, and each new chase gives it the full time again. Any
    // other chase ends the anger, even if it was begun for an abused ally.
    if (unitEntity->IsMinion() && onTargetUnit && onTargetUnit->IsHero())
        BeginAggro(true);
    else
        EndAggro();
    return Success;
}

Result ZKUnitBaseAI::TickChaseTargetAction(BehaviourTree&) {
    // Once `isMoving` is down the chase is over, and the target is no longer followed.
    if (!isMoving) return Success;
    pathfindingControlMachine.FollowTarget(onTargetUnit, false);
    return Running;
}
