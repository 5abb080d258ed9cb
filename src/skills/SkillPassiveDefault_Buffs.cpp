// The buffs that passives give, each with the values that its owner's strength and the data make.

#include <algorithm>

#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/BuffAddAttackDamage.h"
#include "combat/buffs/BuffHadesDarkKingDescending.h"
#include "combat/buffs/BuffHelSign.h"
#include "combat/buffs/BuffJiknyeoHealCloth.h"
#include "combat/buffs/BuffMasterWongEndurance.h"
#include "combat/buffs/BuffMedusaIgenition.h"
#include "combat/buffs/BuffMiHoPearl.h"
#include "combat/buffs/BuffPersistentDamage.h"
#include "combat/buffs/BuffPoseidonPowerOfWater.h"
#include "combat/buffs/BuffReduceSkillCoolTime.h"
#include "combat/buffs/BuffWhiteRabbitJockerCard.h"
#include "combat/buffs/BuffXingtianTenaciousLife.h"
#include "combat/buffs/BuffZhaoyun_Bleeding.h"
#include "combat/buffs/ZKBuffAttackSpeed.h"
#include "combat/buffs/ZKBuffBaseBurns.h"
#include "combat/buffs/ZKBuffIgnoDamage.h"
#include "combat/buffs/ZKBuffMoveSpeed.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKMeshEffectContainer.h"
#include "ui/HeldEffect.h"

using Code = ZKBuffDefine::Code;

// The arguments go to the constructor of the buff, and the duration is written afterwards, so it
// replaces whatever the constructor set. `Lasting<ZKBuffMoveSpeed>(2)` makes the buff without
// arguments and lets it last 2 seconds.
template <class T, class... A>
static std::shared_ptr<T> Lasting(float seconds, A... arguments) {
    auto buff = std::make_shared<T>(arguments...);
    buff->totalDuration = seconds;
    return buff;
}

/// One layer more than the buff on the unit has, at most `most`.
template <class T>
static int NextLayer(const ZKUnitEntity& unit, Code code, int most) {
    // Without an active buff the count starts at 1. The clamp holds a full buff at its limit: with
    // `most` at 3, repeated hits ask for layers 1, 2, 3 and 3 again.
    const auto* active = unit.Buff()->Item<T>(code);
    return std::clamp(active ? active->OverlapCount() + 1 : 1, 0, most);
}

/// Ronin run faster for a moment.
static void SpeedUp(ZKUnitEntity& unit, float percent) {
    if (unit.formCode != ZKGameDataDefine::EntityForm::Hero_Ronin) return;
    auto speed = Lasting<ZKBuffMoveSpeed>(2);
    speed->addSpeed = percent;
    unit.Buff()->ApplyBuff(speed, 1, &unit);
    HeldEffect::On(&unit, unit.GetRenderingTransform(), "Hero_Jiknyeo_Skill2_Speed", 2, true);
}

// The first integer parameter is the buff's code and decides the way. Two codes act at once, then
// the owner's own buffs are tried, then harmful ones, then helpful ones. The first lookup that
// returns a buff ends the search.
void SkillPassiveDefault::ProcessBuffToTarget(ZKUnitEntity* victim) {
    if (!victim || !victim->Buff() || !Has(1, 0)) return;
    const Code code = Code(paramInt[0]);
    const auto level = static_cast<float>(victim->level);
    // Whatever the code is called, it leads to a gain in speed here: `level + 2`, thus 7 at level
    // 5, and nothing for units other than Hero_Ronin.
    if (code == Code::SlowTarget) return SpeedUp(*victim, level + 2);
    if (code == Code::ChangeMagicPoint) {
        // The return below stands outside this test, so data without the float end here too,
        // instead of going on to the buff lookups. With a maximum of 200, a ratio of 0.1 and level
        // 5, the unit gains 20 + 5 = 25 points.
        if (Has(1, 1))
            victim->Combat()->SetCurrentMagicPoint(victim->MagicPoint() + victim->MagicPointMax() * paramFloat[0] +
                                                   level);
        return;
    }
    // These buffs go on the passive's owner, even though the method was called for a victim.
    if (auto own = OwnBuff(code)) return Unit()->Buff()->ApplyBuff(own, 1, Unit());
    // Null can also mean that a known code was refused, as for a dead target or missing
    // parameters. The second lookup does not know those codes, so nothing is applied then.
    std::shared_ptr<ZKBuffBase> buff = HarmfulBuff(code, *victim);
    if (!buff) buff = HelpfulBuff(code, *victim);
    // The last argument is the passive's owner, except for this one code, where the target itself
    // is passed.
    if (buff) victim->Buff()->ApplyBuff(buff, 1, code == Code::Xingtian_TenaciousLife ? victim : Unit());
}

// Null stands for a code of another group as well as for missing parameters. Neither of the later
// lookups handles these three codes, so missing parameters end without a buff.
std::shared_ptr<ZKBuffBase> SkillPassiveDefault::OwnBuff(Code code) const {
    if (code == Code::WhiteRabbit_JokerCard) return std::make_shared<BuffWhiteRabbitJockerCard>();
    if (code == Code::MiHoPearl && Has(1, 1)) {
        auto pearl = std::make_shared<BuffMiHoPearl>();
        pearl->apRatio = paramFloat[0];
        return pearl;
    }
    if (code == Code::Poseidon_PowerOfWater && Has(1, 2)) {
        auto water = std::make_shared<BuffPoseidonPowerOfWater>();
        water->magicalDamagePerMaxLifeRate = paramFloat[0];
        water->healByDamageRate = paramFloat[1];
        return water;
    }
    return nullptr;
}

std::shared_ptr<ZKBuffBase> SkillPassiveDefault::HarmfulBuff(Code code, const ZKUnitEntity& victim) const {
    const ZKUnitEntity* owner = Unit();
    switch (code) {
        case Code::Agni_FlameIgnition:
            // The strength follows the owner's level, not the victim's: at level 10 it is 0.025 +
            // 0.01 = 0.035.
            return Lasting<ZKBuffBaseBurns>(5.1f, static_cast<float>(owner->level) * 0.0025f + 0.01f);
        case Code::MedusaIgnition: {
            if (!Has(1, 1)) return nullptr;
            // Each hit makes a new buff one layer higher, up to 4, with its full 3 seconds. The
            // layer must be read from the victim before the new buff is applied.
            auto burn = Lasting<BuffMedusaIgenition>(3, NextLayer<BuffMedusaIgenition>(victim, code, 4));
            burn->apRatio = paramFloat[0];
            return burn;
        }
        case Code::Zhaoyun_Bleeding:
            return Lasting<BuffZhaoyun_Bleeding>(5, NextLayer<BuffZhaoyun_Bleeding>(victim, code, 3));
        case Code::Hel_Sign:
            return victim.IsAlive() && !victim.IsStructure() ? Lasting<BuffHelSign>(4) : nullptr;
        case Code::PersistentDamage: {
            // While one is active, a further hit neither renews nor replaces it. The next can
            // start only after it has ended.
            if (victim.Buff()->IsBuffActive(code)) return nullptr;
            auto damage =
                Lasting<BuffPersistentDamage>(3, owner->MagicalDamage(), 1.0f, victim.GetRenderingTransform());
            damage->effect = ZKMeshEffectContainer::GetMeshEffect("Hero_Houyi_Skill1_Hit");
            return damage;
        }
        default:
            return nullptr;
    }
}

std::shared_ptr<ZKBuffBase> SkillPassiveDefault::HelpfulBuff(Code code, const ZKUnitEntity& target) {
    const auto level = static_cast<float>(target.level);
    switch (code) {
        case Code::MasterWongEndurance: {
            auto endurance = Lasting<BuffMasterWongEndurance>(3);
            endurance->increaseDefence = level + 6;
            return endurance;
        }
        case Code::JiknyeoHealCloth:
            return Lasting<BuffJiknyeoHealCloth>(0.1f);
        case Code::AddAttackDamage:
            // At 200 magical damage and level 5 this gives 20 + 5 + 3 = 28.
            return Lasting<BuffAddAttackDamage>(5, target.MagicalDamage() * 0.1f + level + 3,
                                                ZKAffect::DamageType::Magical);
        case Code::ChangeAttackSpeed: {
            if (!Has(1, 3)) return nullptr;
            using Kind = ZKBuffAttackSpeed::ValueType;
            // The floats are, in order, the duration, the amount and the kind: exactly 0 adds a
            // constant, every other value a percentage.
            auto speed = Lasting<ZKBuffAttackSpeed>(paramFloat[0]);
            speed->addSpeed = paramFloat[1];
            speed->valueType = paramFloat[2] == 0 ? Kind::AddConstant : Kind::AddPercent;
            return speed;
        }
        case Code::ReduceSkillCoolTime:
            return Has(1, 1) ? std::make_shared<BuffReduceSkillCoolTime>(paramFloat[0]) : nullptr;
        case Code::Xingtian_TenaciousLife: {
            if (!Has(1, 1)) return nullptr;
            // The stats are made on first need and kept afterwards. This is why the method, unlike
            // the two lookups before it, is not const.
            if (!passiveStatus) MakeStatus();
            auto life = std::make_shared<BuffXingtianTenaciousLife>();
            life->adRatio = paramFloat[0];
            return life;
        }
        case Code::Hades_DarkKingDescending:
            return std::make_shared<BuffHadesDarkKingDescending>();
        default:
            return nullptr;
    }
}

void SkillPassiveDefault::OnAlive() {
    if (!Has(1, 0)) return;
    const Code code = Code(paramInt[0]);
    // Only the two immunity codes matter here, and an active one is left alone, so repeated calls
    // do not apply it again.
    if ((code != Code::IgnoreMagDamage && code != Code::IgnorePhyDamage) || Unit()->Buff()->IsBuffActive(code)) return;
    using Kind = ZKBuffIgnoDamage::ChangeType;
    Unit()->Buff()->ApplyBuff(
        std::make_shared<ZKBuffIgnoDamage>(code == Code::IgnoreMagDamage ? Kind::Magic : Kind::Physic), 1, Unit());
}
