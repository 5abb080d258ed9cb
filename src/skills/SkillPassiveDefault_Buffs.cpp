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
#include "data/HeldEffect.h"
#include "sim/ZKUnitEntity.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKMeshEffectContainer.h"

using Code = ZKBuffDefine::Code;

template <class T, class... A>
static std::shared_ptr<T> Lasting(float seconds, A... arguments) {
    auto buff = std::make_shared<T>(arguments...);
    buff->totalDuration = seconds;
    return buff;
}

/// One layer more than the buff on the unit has, at most `most`.
template <class T>
static int NextLayer(const ZKUnitEntity* unit, Code code, int most) {
    const auto* active = unit->Buff()->Item<T>(code);
    return std::clamp(active ? active->OverlapCount() + 1 : 1, 0, most);
}

void SkillPassiveDefault::ProcessBuffToTarget(ZKUnitEntity* victim) {
    ZKUnitEntity* owner = Unit();
    if (!victim || !victim->Buff() || !Has(1, 0)) return;
    const auto level = static_cast<float>(victim->level);
    const auto give = [owner](ZKUnitEntity* to, std::shared_ptr<ZKBuffBase> buff, ZKUnitEntity* caster = nullptr) {
        to->Buff()->ApplyBuff(std::move(buff), 1, caster ? caster : owner);
    };

    switch (Code(paramInt[0])) {
        case Code::SlowTarget: {
            if (victim->formCode != ZKGameDataDefine::EntityForm::Hero_Ronin) return;
            auto speed = Lasting<ZKBuffMoveSpeed>(2);
            speed->addSpeed = level + 2;
            give(victim, speed, victim);
            HeldEffect::On(victim, victim->GetRenderingTransform(), "Hero_Jiknyeo_Skill2_Speed", 2, true);
            return;
        }
        case Code::ChangeMagicPoint:
            if (Has(1, 1))
                victim->Combat()->SetCurrentMagicPoint(victim->MagicPoint() + victim->MagicPointMax() * paramFloat[0] +
                                                       level);
            return;
        case Code::Agni_FlameIgnition:
            return give(victim, Lasting<ZKBuffBaseBurns>(5.1f, static_cast<float>(owner->level) * 0.0025f + 0.01f));
        case Code::MedusaIgnition: {
            if (!Has(1, 1)) return;
            auto burn =
                Lasting<BuffMedusaIgenition>(3, NextLayer<BuffMedusaIgenition>(victim, Code::MedusaIgnition, 4));
            burn->apRatio = paramFloat[0];
            return give(victim, burn);
        }
        case Code::Zhaoyun_Bleeding:
            return give(victim, Lasting<BuffZhaoyun_Bleeding>(
                                    5, NextLayer<BuffZhaoyun_Bleeding>(victim, Code::Zhaoyun_Bleeding, 3)));
        case Code::WhiteRabbit_JokerCard:
            return give(owner, std::make_shared<BuffWhiteRabbitJockerCard>());
        case Code::MiHoPearl: {
            if (!Has(1, 1)) return;
            auto pearl = std::make_shared<BuffMiHoPearl>();
            pearl->apRatio = paramFloat[0];
            return give(owner, pearl);
        }
        case Code::MasterWongEndurance: {
            auto endurance = Lasting<BuffMasterWongEndurance>(3);
            endurance->increaseDefence = level + 6;
            return give(victim, endurance);
        }
        case Code::Hel_Sign:
            if (victim->IsAlive() && !victim->IsStructure()) give(victim, Lasting<BuffHelSign>(4));
            return;
        case Code::JiknyeoHealCloth:
            return give(victim, Lasting<BuffJiknyeoHealCloth>(0.1f));
        case Code::AddAttackDamage:
            return give(victim, Lasting<BuffAddAttackDamage>(5, victim->MagicalDamage() * 0.1f + level + 3,
                                                             ZKAffect::DamageType::Magical));
        case Code::ChangeAttackSpeed: {
            if (!Has(1, 3)) return;
            auto speed = Lasting<ZKBuffAttackSpeed>(paramFloat[0]);
            speed->addSpeed = paramFloat[1];
            speed->valueType = paramFloat[2] == 0 ? ZKBuffAttackSpeed::ValueType::AddConstant
                                                  : ZKBuffAttackSpeed::ValueType::AddPercent;
            return give(victim, speed);
        }
        case Code::ReduceSkillCoolTime:
            if (Has(1, 1)) give(victim, std::make_shared<BuffReduceSkillCoolTime>(paramFloat[0]));
            return;
        case Code::PersistentDamage: {
            if (victim->Buff()->IsBuffActive(Code::PersistentDamage)) return;
            auto damage =
                Lasting<BuffPersistentDamage>(3, owner->MagicalDamage(), 1.0f, victim->GetRenderingTransform());
            damage->effect = ZKMeshEffectContainer::GetMeshEffect("Hero_Houyi_Skill1_Hit");
            return give(victim, damage);
        }
        case Code::Xingtian_TenaciousLife: {
            if (!Has(1, 1)) return;
            if (!passiveStatus) MakeStatus();
            auto life = std::make_shared<BuffXingtianTenaciousLife>();
            life->adRatio = paramFloat[0];
            return give(victim, life, victim);
        }
        case Code::Hades_DarkKingDescending:
            return give(victim, std::make_shared<BuffHadesDarkKingDescending>());
        case Code::Poseidon_PowerOfWater: {
            if (!Has(1, 2)) return;
            auto water = std::make_shared<BuffPoseidonPowerOfWater>();
            water->magicalDamagePerMaxLifeRate = paramFloat[0];
            water->healByDamageRate = paramFloat[1];
            return give(owner, water);
        }
        default:
            return;
    }
}

void SkillPassiveDefault::OnAlive() {
    if (!Has(1, 0)) return;
    const Code code = Code(paramInt[0]);
    if ((code != Code::IgnoreMagDamage && code != Code::IgnorePhyDamage) || Unit()->Buff()->IsBuffActive(code)) return;
    using Kind = ZKBuffIgnoDamage::ChangeType;
    Unit()->Buff()->ApplyBuff(
        std::make_shared<ZKBuffIgnoDamage>(code == Code::IgnoreMagDamage ? Kind::Magic : Kind::Physic), 1, Unit());
}
