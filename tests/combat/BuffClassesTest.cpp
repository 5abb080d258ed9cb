#include <gtest/gtest.h>

#include <functional>

#include "combat/FightWorld.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/BuffAirFly.h"
#include "combat/buffs/BuffAvoidColliding.h"
#include "combat/buffs/BuffBlueEffect.h"
#include "combat/buffs/BuffChangeDefence.h"
#include "combat/buffs/BuffChangeView.h"
#include "combat/buffs/BuffHadesDarkKingDescending.h"
#include "combat/buffs/BuffHadesFear.h"
#include "combat/buffs/BuffHealingZone.h"
#include "combat/buffs/BuffHelDarkFlow.h"
#include "combat/buffs/BuffHitFly.h"
#include "combat/buffs/BuffIsisStarlightShield.h"
#include "combat/buffs/BuffMasterWongEndurance.h"
#include "combat/buffs/BuffMasterWongMartialArts.h"
#include "combat/buffs/BuffMaxDevilBullet.h"
#include "combat/buffs/BuffMedusaIgenition.h"
#include "combat/buffs/BuffMiHoFireAround.h"
#include "combat/buffs/BuffMiHoPearl.h"
#include "combat/buffs/BuffPersistentDamage.h"
#include "combat/buffs/BuffRedEffect.h"
#include "combat/buffs/BuffRidicule.h"
#include "combat/buffs/BuffRobinPoison.h"
#include "combat/buffs/BuffSkadiFreeze.h"
#include "combat/buffs/BuffStun.h"
#include "combat/buffs/BuffTaoCuteMuncher.h"
#include "combat/buffs/BuffTower.h"
#include "combat/buffs/BuffZhaoyun_Bleeding.h"
#include "combat/buffs/ZKBuffAttackSpeed.h"
#include "combat/buffs/ZKBuffBaseBleeding.h"
#include "combat/buffs/ZKBuffBaseBurns.h"
#include "combat/buffs/ZKBuffBaseDamaging.h"
#include "combat/buffs/ZKBuffBaseHealing.h"
#include "combat/buffs/ZKBuffChiwooStormPower.h"
#include "combat/buffs/ZKBuffHide.h"
#include "combat/buffs/ZKBuffIgnoDamage.h"
#include "combat/buffs/ZKBuffMoveSpeed.h"
#include "combat/buffs/ZKBuffParalyze.h"
#include "combat/buffs/ZKBuffPhyInc.h"
#include "combat/buffs/ZKBuffSilenceTarget.h"
#include "combat/buffs/ZKBuffSunWuKongSkill2.h"
#include "combat/buffs/ZKBuffTownPortal.h"
#include "combat/buffs/ZKBuffUnableToMove.h"
#include "combat/buffs/ZKBuffVampiric.h"
#include "map/ZKComponent_MoveControl.h"
#include "map/ZKTileMapManager.h"
#include "sim/ZKGameWorld.h"

using Basis = ZKBasisBuffDefine;
using engine::Vector3;

namespace {

struct BuffClasses : testing::Test {
    FightWorld world;
    ZKUnitEntity* hero = world.Hero(GameInfo::Blue);
    ZKUnitEntity* enemy = world.Hero(GameInfo::Red, {2, 0, 0});

    BuffClasses() { world.Step(5); }

    template <class T>
    std::shared_ptr<T> Put(std::shared_ptr<T> buff, float seconds = 0) {
        if (seconds > 0) buff->totalDuration = seconds;
        enemy->Buff()->ApplyBuff(buff, 1, hero);
        return buff;
    }
    bool Is(Basis::Type state) const { return enemy->BasisBuff()->IsBuffActive(state); }
    float Lost() const { return enemy->LifePointMax() - enemy->LifePoint(); }
};

template <class T, class... A>
std::function<std::shared_ptr<ZKBuffBase>()> Make(A... arguments) {
    return [=] { return std::make_shared<T>(arguments...); };
}

}  // namespace

TEST_F(BuffClasses, HoldControlStatesFromStartToEnd) {
    struct Case {
        std::function<std::shared_ptr<ZKBuffBase>()> make;
        Basis::Type state;
    };
    const Case cases[] = {
        {Make<BuffStun>(), Basis::Stunned},
        {Make<BuffSkadiFreeze>(), Basis::Stunned},
        {Make<ZKBuffUnableToMove>(), Basis::Stunned},
        {Make<BuffAirFly>(), Basis::Stunned},
        {Make<ZKBuffSilenceTarget>(), Basis::Silence},
        {Make<BuffRidicule>(), Basis::Silence},
        {Make<BuffHadesFear>(), Basis::Silence},
        {Make<BuffAvoidColliding>(), Basis::AvoidColliding},
        {Make<ZKBuffSunWuKongSkill2>(30.0f), Basis::AvoidColliding},
        {Make<ZKBuffIgnoDamage>(ZKBuffIgnoDamage::ChangeType::Magic), Basis::ImmuneToMagicalDamage},
        {Make<ZKBuffIgnoDamage>(ZKBuffIgnoDamage::ChangeType::Physic), Basis::ImmuneToPhysicalDamage},
        {Make<BuffHelDarkFlow>(), Basis::LightningClub},
        {Make<ZKBuffVampiric>(), Basis::Vampiric},
        {Make<ZKBuffHide>(), Basis::Hide},
    };
    for (const Case& c : cases) {
        const auto buff = Put(c.make(), 0.5f);
        EXPECT_TRUE(Is(c.state)) << buff->buffCode;
        world.Step(10);
        EXPECT_TRUE(Is(c.state)) << buff->buffCode;
        world.Step(10);
        EXPECT_FALSE(Is(c.state)) << buff->buffCode;
        EXPECT_FALSE(enemy->Buff()->IsBuffActive(buff->buffCode));
    }
}

TEST_F(BuffClasses, HoldStatModifiersFromStartToEnd) {
    struct Case {
        std::function<std::shared_ptr<ZKBuffBase>()> make;
        std::vector<std::tuple<int, int, float>> changes;  // stat, part, value
    };
    const auto with = [](auto make, auto set) {
        return [=]() -> std::shared_ptr<ZKBuffBase> {
            auto buff = make();
            set(*buff);
            return buff;
        };
    };
    using S = ZKStatusData;
    const Case cases[] = {
        {with([] { return std::make_shared<ZKBuffMoveSpeed>(); }, [](auto& b) { b.addSpeed = -30; }),
         {{S::STATUSTYPEINDEX_MOVE_SPEED, 1, -30}}},
        {with([] { return std::make_shared<ZKBuffPhyInc>(); }, [](auto& b) { b.phyIncValue = 10; }),
         {{S::STATUSTYPEINDEX_PHYSICAL_DAMAGE, 1, 10}}},
        {Make<ZKBuffParalyze>(),
         {{S::STATUSTYPEINDEX_REGENERATE_LIFE, 1, -100}, {S::STATUSTYPEINDEX_REGENERATE_MAGIC, 1, -100}}},
        {Make<BuffChangeDefence>(BuffChangeDefence::ChangeType::Both, 20.0f),
         {{S::STATUSTYPEINDEX_PHYSICAL_DEFENCE, 1, 20}, {S::STATUSTYPEINDEX_MAGICAL_DEFENCE, 1, 20}}},
        {with([] { return std::make_shared<BuffIsisStarlightShield>(); },
              [](auto& b) { b.physicalDefence = 7, b.magicalDefence = 9; }),
         {{S::STATUSTYPEINDEX_PHYSICAL_DEFENCE, 0, 7}, {S::STATUSTYPEINDEX_MAGICAL_DEFENCE, 0, 9}}},
        {with([] { return std::make_shared<BuffMasterWongEndurance>(); }, [](auto& b) { b.increaseDefence = 8; }),
         {{S::STATUSTYPEINDEX_PHYSICAL_DEFENCE, 0, 8}}},
        {with([] { return std::make_shared<BuffMasterWongMartialArts>(); }, [](auto& b) { b.attackDamageRate = 15; }),
         {{S::STATUSTYPEINDEX_PHYSICAL_DAMAGE, 1, 15}}},
        {Make<BuffMiHoFireAround>(12.0f), {{S::STATUSTYPEINDEX_MOVE_SPEED, 1, 12}}},
        {Make<ZKBuffChiwooStormPower>(100.0f, 10.0f, 20.0f, 30.0f),
         {{S::STATUSTYPEINDEX_LIFE, 0, 100}, {S::STATUSTYPEINDEX_PHYSICAL_DAMAGE, 0, 30}}},
        {with([] { return std::make_shared<BuffBlueEffect>(); },
              [](auto& b) { b.coolTimeRate = 21, b.manaRegenRate = 200; }),
         {{S::STATUSTYPEINDEX_REGENERATE_MAGIC, 1, 200}}},
    };
    const ZKStatusData& sum = enemy->BasisBuff()->sumOfAffectStat;
    for (const Case& c : cases) {
        const auto buff = Put(c.make(), 0.2f);
        for (const auto& [stat, part, value] : c.changes)
            EXPECT_FLOAT_EQ(sum.Item(stat, part), value) << buff->buffCode;
        world.Step(10);
        for (const auto& [stat, part, value] : c.changes)
            EXPECT_FLOAT_EQ(sum.Item(stat, part), 0) << buff->buffCode;
    }
}

TEST_F(BuffClasses, HurtOnTheirSteps) {
    struct Case {
        const char* what;
        std::function<std::shared_ptr<ZKBuffBase>()> make;
        float duration;
        std::vector<std::pair<int, float>> lostAfterSteps;
    };
    const auto poison = [] {
        auto buff = std::make_shared<BuffRobinPoison>(BuffRobinPoison::BuffType::Poison1);
        buff->damage = 10;
        return buff;
    };
    const auto bullet = [] {
        auto buff = std::make_shared<BuffMaxDevilBullet>();
        buff->apDamage = 30;
        return buff;
    };
    const Case cases[] = {
        {"persistent",
         [] { return std::make_shared<BuffPersistentDamage>(20.0f, 1.0f, nullptr); },
         3,
         {{0, 20}, {30, 20}, {31, 40}, {62, 60}, {95, 60}}},
        {"poison", poison, 4, {{30, 0}, {31, 10}, {62, 20}}},
        {"burn", Make<ZKBuffBaseBurns>(0.02f), 5.1f, {{30, 0}, {31, 20}, {62, 40}, {93, 60}, {160, 60}}},
        {"bullet", bullet, 3.5f, {{30, 0}, {31, 30}, {62, 60}, {92, 90}}},
        {"bleeding", Make<ZKBuffBaseBleeding>(30.0f, 0.0f), 1, {{10, 10}, {40, 30}}},
        {"damaging",
         [&] { return std::make_shared<ZKBuffBaseDamaging>(10.0f, 0.0f, enemy); },
         1,
         {{0, 100}, {20, 100}}},
    };
    for (const Case& c : cases) {
        enemy->Combat()->Reset();
        const auto buff = c.make();
        Put(buff, c.duration);
        int steps = 0;
        for (const auto& [at, lost] : c.lostAfterSteps) {
            world.Step(at - steps);
            steps = at;
            EXPECT_NEAR(Lost(), lost, 0.6f) << c.what << " after " << at;
        }
        enemy->Buff()->RemoveAllBuff();
    }
}

TEST_F(BuffClasses, StackedPoisonsCountTheirLayers) {
    const auto bleeding = std::make_shared<BuffZhaoyun_Bleeding>(3);
    Put(bleeding, 5);
    EXPECT_FLOAT_EQ(bleeding->damage, (hero->PhysicalDamage() * 0.1f + static_cast<float>(hero->level + 12)) * 3 / 5);
    const auto burn = std::make_shared<BuffMedusaIgenition>(2);
    Put(burn, 3);
    EXPECT_FLOAT_EQ(burn->damage, static_cast<float>(hero->level + 2) * 2);
}

TEST_F(BuffClasses, KnockBackEndsWhereTheWayIsFree) {
    const auto push = std::make_shared<BuffHitFly>();
    push->damageCenter = {0, 0, 0};
    Put(push);
    EXPECT_NEAR(push->totalDuration, 0.4f, 1e-3f);
    world.Step(5);
    EXPECT_GT(enemy->Position().y, 0.5f);
    world.Step(15);
    EXPECT_NEAR(enemy->Position().x, 6, 1e-3f);
    EXPECT_FALSE(Is(Basis::Stunned));

    auto& walls = world.world.TileMapManager()->GetTileMapByLayer(ZKTileMapManager::LAYER_TERRAIN_WALL)->map;
    for (size_t y = 0; y < 100; ++y)
        walls[135][y] = 1;  // from x = 7.5 on
    const auto second = std::make_shared<BuffHitFly>();
    second->damageCenter = {4, 0, 0};
    Put(second);
    world.Step(20);
    EXPECT_LT(enemy->Position().x, 7.5f);
    EXPECT_TRUE(Is(Basis::Stunned));  // against the wall
    world.Step(31);
    EXPECT_FALSE(Is(Basis::Stunned));
}

TEST_F(BuffClasses, ThrownUpUnitsLandWhereTheyStood) {
    Put(std::make_shared<BuffAirFly>());
    world.Step(15);
    EXPECT_GT(enemy->Position().y, 2);
    world.Step(20);
    EXPECT_EQ(enemy->Position(), (Vector3{2, 0, 0}));
}

TEST_F(BuffClasses, FearDrivesAUnitAbout) {
    Put(std::make_shared<BuffHadesFear>(), 2);
    for (int i = 0; i < 45; ++i) {
        world.Step();
        enemy->MoveControl()->walkSpeed = 3;
    }
    EXPECT_GT(enemy->Position().x, 2.5f);
}

TEST_F(BuffClasses, BlindingGivesTheEffectiveSightBack) {
    ZKStatusData& status = *enemy->Combat()->originalStatus;
    status.SetSenseEnemyRange(0, 10);
    status.SetSenseEnemyRange(1, 20);
    Put(std::make_shared<BuffChangeView>(0.5f), 0.2f);
    EXPECT_FLOAT_EQ(status.Item(ZKStatusData::STATUSTYPEINDEX_SENSE_ENEMY_RANGE, 0), 0.5f);
    world.Step(10);
    EXPECT_FLOAT_EQ(status.Item(ZKStatusData::STATUSTYPEINDEX_SENSE_ENEMY_RANGE, 0), 12);
}

TEST_F(BuffClasses, HidingEndsWithTheFirstWound) {
    Put(std::make_shared<ZKBuffHide>());
    world.Step(5);
    EXPECT_TRUE(Is(Basis::Hide));
    enemy->Combat()->SetCurrentLifePoint(500);
    world.Step(2);
    EXPECT_FALSE(Is(Basis::Hide));
}

TEST_F(BuffClasses, HealingZoneFillsUpInFiveParts) {
    enemy->Combat()->SetCurrentLifePoint(501);
    enemy->Combat()->SetCurrentMagicPoint(0);
    const auto zone = std::make_shared<BuffHealingZone>();
    zone->NoSpeedBuff(true);
    Put(zone);
    EXPECT_FLOAT_EQ(enemy->MagicPoint(), enemy->MagicPointMax());
    world.Step(30);
    EXPECT_NEAR(enemy->LifePoint(), 501, 0.01f);
    world.Step(1);
    EXPECT_NEAR(enemy->LifePoint(), 600, 0.01f);
    world.Step(125);
    EXPECT_NEAR(enemy->LifePoint(), 996, 0.01f);
    EXPECT_FALSE(enemy->Buff()->IsBuffActive(ZKBuffDefine::HealingZone));
}

TEST_F(BuffClasses, TurretsAreWeakerWhileMinionsStandBelow) {
    ZKUnitEntity* turret = world.Structure(GameInfo::Red, {20, 0, 0});
    const auto tower = std::make_shared<BuffTower>();
    turret->Buff()->ApplyBuff(tower, 1, turret);
    turret->Combat()->SetCurrentAttackRealRange(5);
    tower->CheckBuff();
    EXPECT_FALSE(tower->isOnBuff);
    world.Minion(GameInfo::Blue, {18, 0, 0});
    tower->CheckBuff();
    const float& defence =
        *(turret->BasisBuff()->sumOfAffectStat.Item(ZKStatusData::STATUSTYPEINDEX_PHYSICAL_DEFENCE) + 1);
    EXPECT_EQ(defence, -70);
    world.Step(31);
    EXPECT_EQ(defence, 0);
}

TEST_F(BuffClasses, RecallEndsWithAnyHit) {
    const auto recall = std::make_shared<ZKBuffTownPortal>();
    Put(recall);
    world.Step(150);
    EXPECT_TRUE(enemy->Buff()->IsBuffActive(ZKBuffDefine::TownPortalBuff));
    world.Step(1);
    EXPECT_FALSE(enemy->Buff()->IsBuffActive(ZKBuffDefine::TownPortalBuff));

    Put(std::make_shared<ZKBuffTownPortal>());
    Put(std::make_shared<BuffPersistentDamage>(5.0f, 9.0f, nullptr), 0.1f);
    world.Step(3);
    EXPECT_FALSE(enemy->Buff()->IsBuffActive(ZKBuffDefine::TownPortalBuff));
}

TEST_F(BuffClasses, BushRegenerationComesAndGoesWithTheBush) {
    const auto tao = std::make_shared<BuffTaoCuteMuncher>();
    tao->hpRegenRate = 50;
    tao->hpRatio = 0.01f;
    Put(tao);
    const ZKStatusData& sum = enemy->BasisBuff()->sumOfAffectStat;
    for (const bool hidden : {true, false, true}) {
        enemy->SetIsHideBush(hidden);
        world.Step(2);
        EXPECT_EQ(sum.Item(ZKStatusData::STATUSTYPEINDEX_REGENERATE_LIFE, 1), hidden ? 50 : 0);
        enemy->SetIsHideBush(hidden);
    }
}

TEST_F(BuffClasses, RedMightSlowsAndHurts) {
    const auto red = std::make_shared<BuffRedEffect>();
    hero->Buff()->ApplyBuff(red, 1, hero);
    red->OnBuffDefaultAttack(enemy);
    EXPECT_EQ(enemy->BasisBuff()->sumOfAffectStat.Item(ZKStatusData::STATUSTYPEINDEX_MOVE_SPEED, 1), -17);
    world.Step(62);
    EXPECT_EQ(enemy->BasisBuff()->sumOfAffectStat.Item(ZKStatusData::STATUSTYPEINDEX_MOVE_SPEED, 1), 0);
    EXPECT_NEAR(Lost(), 2 * (2.35f + 7.7f), 0.1f);
    world.Step(40);
    EXPECT_FALSE(enemy->Buff()->IsBuffActive(ZKBuffDefine::RedEffectCurse));
}

TEST_F(BuffClasses, AuraFollowsItsCarrier) {
    const auto aura = std::make_shared<BuffHadesDarkKingDescending>();
    hero->Buff()->ApplyBuff(aura, 1, hero);
    const float& defence = *enemy->BasisBuff()->sumOfAffectStat.Item(ZKStatusData::STATUSTYPEINDEX_MAGICAL_DEFENCE);
    EXPECT_EQ(defence, -7);
    enemy->SetPosition({30, 0, 0});
    world.Step(32);
    EXPECT_EQ(defence, 0);
}
