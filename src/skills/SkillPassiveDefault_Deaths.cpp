// Monsters that do not simply die: an exploding slime, a rock that rises once more, wisps that split.

#include "combat/ZKAffect.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/ZKBuffAttackSpeed.h"
#include "combat/buffs/ZKBuffMoveSpeed.h"
#include "data/ZKUniqueCodeInfo.h"
#include "engine/scene/Clips.h"
#include "match/ZKGameMissionBase.h"
#include "match/ZKGameWorldEvent.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "skills/SkillMoves.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKComponent_Skill.h"
#include "ui/HeldEffect.h"

using engine::Vector3;

// These are middle codes of monsters. `OnDeath` uses 0 for units of another form, which matches
// none of them.
static constexpr uint8_t Slime = 3, Rocketeer = 20, Wisp = 29, WispKing = 30;

// A branch that breaks out of the switch ends in `Die`. A branch that returns has put death off:
// the slime's coroutine calls `Die` itself later, and the rocketeer lives on.
void SkillPassiveDefault::OnDeath(ZKUnitEntity* killer) {
    const bool isMonster = Unit()->formCode == ZKGameDataDefine::Monster;
    switch (isMonster ? ZKUniqueCodeInfo::GetMiddleCode(Unit()->entityCode) : 0) {
        case Slime:
            if (isSkillProcessing) return;
            SetSkillProcess(true);  // at once: several may strike it down in the same step
            return ZKFixedUpdator::StartCoroutine(Monster_SwampSlime_PassiveSkill(killer));
        case Rocketeer:
            // The first fall sets the flag and returns, so `Die` is not reached. At the second
            // fall the flag is set and the unit dies like others.
            if (!HasRevive()) return Monster_The3RockteersB_PassiveSkill();
            break;
        case Wisp:
            Unit()->Combat()->SetCurrentLifePoint(1);
            LeaveWisps({Unit()->Position(), BesideUnit()}, 0.8f);
            break;
        case WispKing:
            LeaveWisps({Unit()->Position()}, 1);
            break;
        default:
            break;
    }
    ZKGameWorldEvent::Die(Unit(), killer);
}

/// A place to the right of where the unit looks in the simulation.
Vector3 SkillPassiveDefault::BesideUnit() const {
    // This turns the facing a quarter on the ground: (0, 0, 1) becomes (1, 0, 0), and the place
    // lies 2 units that way if the facing has length 1.
    const Vector3 facing = Unit()->FacingDirection();
    return Unit()->Position() + Vector3{facing.z, 0, -facing.x} * 2;
}

// The slime swells for 1.5 seconds, vanishes for half a second, is shown again and dies; only then
// does the blast strike. The unit must therefore still be readable after `Die`, since its position
// and enemies are asked for.
engine::Task SkillPassiveDefault::Monster_SwampSlime_PassiveSkill(ZKUnitEntity* killer) {
    constexpr float swelling = 1.5f, radius = 4, damage = 100;
    ZKUnitEntity* unit = Unit();
    for (auto state : {ZKBasisBuffDefine::Stunned, ZKBasisBuffDefine::Invincible})
        unit->BasisBuff()->ApplyBasicBuff(state);
    if (engine::Clips* clips = parent->SelfAnimation()) clips->Play("Skill1");
    HeldEffect::On(unit, unit->Top(), "Monster_Swamp_Slime_Death_fantanhao", swelling);
    // Time is counted in simulation steps, not in drawn frames: steps of 0.5 seconds would make
    // three rounds.
    for (float elapsed = 0; elapsed < swelling; elapsed += ZKFixedUpdator::currentStepDelta)
        co_await NextStep{};
    unit->HideEntity();
    HeldEffect::At(unit->Position(), unit->FacingDirection(), "Monster_Swamp_Slime_Death", 6);
    co_await WaitForSeconds{0.5f};
    unit->UnhideEntity();
    ZKGameWorldEvent::Die(unit, killer);
    // The flag falls only after `Die`, so calls of `OnDeath` during the swelling start no second
    // explosion.
    SetSkillProcess(false);

    const auto enemies = unit->GetEnemyList();  // a copy: hits change the world's lists
    for (const auto& side : enemies)
        for (ZKUnitEntity* victim : side)
            if (victim->IsAlive() && (victim->Position() - unit->Position()).SqrLength() <= radius * radius)
                Splash(*victim, damage);
}

void SkillPassiveDefault::Splash(ZKUnitEntity& victim, float damage) {
    ZKAffect::ApplyAffect(object->name, Unit(), &victim, ZKAffect::PlainPhysical, damage);
    // The damage may have killed the victim, and the dead get no slowing buffs.
    if (!victim.IsAlive()) return;
    // The parameter is `auto` because two different buff types are given the same duration and
    // amount.
    const auto slow = [&](auto buff) {
        buff->totalDuration = 3;
        buff->addSpeed = -30;
        victim.Buff()->ApplyBuff(buff, 1, Unit());
    };
    slow(std::make_shared<ZKBuffMoveSpeed>());
    auto attack = std::make_shared<ZKBuffAttackSpeed>();
    attack->valueType = ZKBasisBuffDefine::ValueType::AddPercent;
    slow(attack);
}

/// Falls to pieces and puts itself together again, at half its life.
void SkillPassiveDefault::Monster_The3RockteersB_PassiveSkill() {
    constexpr std::string_view fall = "Die";
    SetHasRevive(true);
    if (engine::Clips* clips = parent->SelfAnimation()) {
        clips->Stop();
        clips->CrossFade(fall);
        if (engine::ClipState* state = clips->State(fall)) {
            // The clip is set to its end and runs backwards, so the fall turns into a rising.
            state->SetFraction(1);
            state->speed = -1;
            clips->CrossFade(fall);
        }
    }
    Unit()->Combat()->SetCurrentLifePoint(Unit()->LifePointMax() * 0.5f);
}

void SkillPassiveDefault::LeaveWisps(const std::vector<Vector3>& places, float size) {
    const uint32_t code = ZKUniqueCodeInfo::MakeUniqueCode(ZKUniqueCodeDefine::HighCode_Monster, Wisp, 0);
    std::vector<ZKUnitEntity*> wisps;
    for (const Vector3 place : places) {
        ZKUnitEntity* wisp = SummonUnit(*Unit(), code, place, Unit()->level);
        // A failed summon is left out of the list, so it is neither counted nor shown later.
        if (!wisp) continue;
        wisp->object->SetLocalScale(engine::One * size);
        if (wisp->Skill() && wisp->Skill()->passiveSkill)
            wisp->Skill()->passiveSkill->triggerType = Trigger::Invalid;  // it does not split again
        wisp->HideEntity();
        wisps.push_back(wisp);
    }
    // `OnDeath` calls this before `Die`, so the newcomers are counted before the old wisp's death
    // is handled. The size must also be read before the list is moved away below.
    if (ZKGameMissionBase* mission = ZKGameWorld::Singleton()->Mission())
        mission->RedCount += static_cast<int>(wisps.size());
    ZKFixedUpdator::StartCoroutine(ShowSoon(std::move(wisps)));
}

// The list is taken by value, because the coroutine runs on after the caller's own list is gone.
engine::Task SkillPassiveDefault::ShowSoon(std::vector<ZKUnitEntity*> units) {
    co_await WaitForSeconds{0.1f};
    for (ZKUnitEntity* unit : units)
        unit->UnhideEntity();
}
