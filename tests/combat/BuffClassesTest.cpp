/*
 * Puts buffs of many classes on units in a running world and checks their effects step by step,
 * from start to end. Put applies a buff to the enemy with the hero as giver; MakerOf and With
 * produce a fresh buff per case for the tables. Effects are read from the basic states, the summed
 * modifiers, or the life lost. A second has 30 steps, and something due after a whole number of
 * seconds often shows one step later, so the step counts sit right around such borders. The recall
 * test at the end builds its own world with a home base.
 */
#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <functional>

#include "combat/BuffMaker.h"
#include "combat/FightWorld.h"
#include "combat/ZKAffect.h"
#include "combat/ZKBuffFactory.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "combat/buffs/BuffAirFly.h"
#include "combat/buffs/BuffAvoidColliding.h"
#include "combat/buffs/BuffBlueEffect.h"
#include "combat/buffs/BuffChangeDefence.h"
#include "combat/buffs/BuffChangeView.h"
#include "combat/buffs/BuffHealingZone.h"
#include "combat/buffs/BuffHitFly.h"
#include "combat/buffs/BuffPersistentDamage.h"
#include "combat/buffs/BuffRedEffect.h"
#include "combat/buffs/BuffRedEffectCurse.h"
#include "combat/buffs/BuffRidicule.h"
#include "combat/buffs/BuffSkadiFreeze.h"
#include "combat/buffs/BuffStun.h"
#include "combat/buffs/BuffTower.h"
#include "combat/buffs/ZKBuffAttackSpeed.h"
#include "combat/buffs/ZKBuffBaseBleeding.h"
#include "combat/buffs/ZKBuffBaseBurns.h"
#include "combat/buffs/ZKBuffBaseDamaging.h"
#include "combat/buffs/ZKBuffBaseHealing.h"
#include "combat/buffs/ZKBuffHide.h"
#include "combat/buffs/ZKBuffIgnoDamage.h"
#include "combat/buffs/ZKBuffMoveSpeed.h"
#include "combat/buffs/ZKBuffParalyze.h"
#include "combat/buffs/ZKBuffPhyInc.h"
#include "combat/buffs/ZKBuffSilenceTarget.h"
#include "combat/buffs/ZKBuffThreeHitDeath.h"
#include "combat/buffs/ZKBuffTownPortal.h"
#include "combat/buffs/ZKBuffUnableToMove.h"
#include "combat/buffs/ZKBuffVampiric.h"
#include "map/ZKComponent_MoveControl.h"
#include "map/ZKComponent_Pathfinder.h"
#include "map/ZKTileMapManager.h"
#include "match/ZKGameManager.h"
#include "sim/ZKGameWorld.h"
#include "skills/SkillPassiveDefault.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/heroes/Chiyou.h"
#include "skills/heroes/Hades.h"
#include "skills/heroes/Hel.h"
#include "skills/heroes/Isis.h"
#include "skills/heroes/Jiknyeo.h"
#include "skills/heroes/MasterWong.h"
#include "skills/heroes/Max.h"
#include "skills/heroes/Medusa.h"
#include "skills/heroes/MiHo.h"
#include "skills/heroes/Poseidon.h"
#include "skills/heroes/Robin.h"
#include "skills/heroes/SunWuKong.h"
#include "skills/heroes/Tao.h"
#include "skills/heroes/Xingtian.h"
#include "skills/heroes/Zhaoyun.h"

using Basis = ZKBasisBuffDefine;
using engine::Vector3;

namespace {

struct BuffClasses : testing::Test {
    FightWorld world;
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    ZKUnitEntity* enemy = world.Hero(GameTerms::Red, {2, 0, 0});

    // The tests begin in a world that has already run for five steps, so their own step counts
    // start from there.
    BuffClasses() { world.Step(5); }

    // With 0 seconds the buff keeps whatever duration it has by itself.
    template <class T>
    std::shared_ptr<T> Put(std::shared_ptr<T> buff, float seconds = 0) {
        if (seconds > 0) buff->totalDuration = seconds;
        enemy->Buff()->ApplyBuff(buff, 1, hero);
        return buff;
    }
    bool Is(Basis::Type state) const { return enemy->BasisBuff()->IsBuffActive(state); }
    // Measured from the maximum, so life that was missing before the buff counts as lost too.
    float Lost() const { return enemy->LifePointMax() - enemy->LifePoint(); }
};

/// For buffs whose creators write their amounts into them.
template <class T, class Set, class... A>
BuffMaker With(Set set, A... arguments) {
    // The setter and arguments are captured by value, because the maker is called long after With
    // has returned. The values are written before the buff is applied, so its start already sees
    // them.
    return [=] {
        auto buff = std::make_shared<T>(arguments...);
        set(*buff);
        return buff;
    };
}

}  // namespace

// Half a second is 15 steps: the state must be there before the first step, still hold after the
// fifteenth and be gone after the sixteenth. Several classes share a state, so each case also has
// to leave it cleared for the next one.
TEST_F(BuffClasses, HoldControlStatesFromStartToEnd) {
    struct Case {
        BuffMaker make;
        Basis::Type state;
    };
    const Case cases[] = {
        {MakerOf<BuffStun>(), Basis::Stunned},
        {MakerOf<BuffSkadiFreeze>(), Basis::Stunned},
        {MakerOf<ZKBuffUnableToMove>(), Basis::Stunned},
        {MakerOf<BuffAirFly>(), Basis::Stunned},
        {MakerOf<ZKBuffSilenceTarget>(), Basis::Silence},
        {MakerOf<BuffRidicule>(), Basis::Silence},
        {MakerOf<BuffHadesFear>(), Basis::Silence},
        {MakerOf<BuffAvoidColliding>(), Basis::AvoidColliding},
        {MakerOf<ZKBuffSunWuKongSkill2>(30.0f), Basis::AvoidColliding},
        {MakerOf<ZKBuffIgnoDamage>(ZKBuffIgnoDamage::ChangeType::Magic), Basis::ImmuneToMagicalDamage},
        {MakerOf<ZKBuffIgnoDamage>(ZKBuffIgnoDamage::ChangeType::Physic), Basis::ImmuneToPhysicalDamage},
        {MakerOf<BuffHelDarkFlow>(), Basis::LightningClub},
        {MakerOf<ZKBuffChiwooLightningClub>(), Basis::LightningClub},
        {MakerOf<ZKBuffVampiric>(), Basis::Vampiric},
        {MakerOf<ZKBuffHide>(), Basis::Hide},
    };
    for (const Case& c : cases) {
        const auto buff = Put(c.make(), 0.5f);
        EXPECT_TRUE(Is(c.state)) << buff->buffCode;
        world.Step(15);
        EXPECT_TRUE(Is(c.state)) << buff->buffCode;
        world.Step();
        EXPECT_FALSE(Is(c.state)) << buff->buffCode;
        EXPECT_FALSE(enemy->Buff()->IsBuffActive(buff->buffCode));
    }
}

// Lists the full effect of each buff on the stats. With 0.2 seconds the modifiers hold at once and
// after 6 steps, and the seventh takes them back without a remainder.
TEST_F(BuffClasses, HoldStatModifiersFromStartToEnd) {
    struct Change {
        int stat, part;  // 0 constant, 1 percent
        float value;
    };
    struct Case {
        BuffMaker make;
        std::vector<Change> changes;
    };
    using S = ZKStatusData;
    // Short names for the stats that occur several times in the table.
    constexpr auto magicDefence = S::STATUSTYPEINDEX_MAGICAL_DEFENCE, defence = S::STATUSTYPEINDEX_PHYSICAL_DEFENCE;
    constexpr auto speed = S::STATUSTYPEINDEX_MOVE_SPEED, damage = S::STATUSTYPEINDEX_PHYSICAL_DAMAGE;
    const Case cases[] = {
        {With<ZKBuffMoveSpeed>([](auto& b) { b.addSpeed = -30; }), {{speed, 1, -30}}},
        {With<ZKBuffAttackSpeed>([](auto& b) { b.addSpeed = 0.5f; }), {{S::STATUSTYPEINDEX_ATTACK_SPEED, 0, 0.5f}}},
        {With<ZKBuffAttackSpeed>([](auto& b) { b.addSpeed = 20, b.valueType = Basis::ValueType::AddPercent; }),
         {{S::STATUSTYPEINDEX_ATTACK_SPEED, 1, 20}}},
        {With<ZKBuffPhyInc>([](auto& b) { b.phyIncValue = 10; }), {{damage, 1, 10}}},
        {MakerOf<ZKBuffParalyze>(),
         {{S::STATUSTYPEINDEX_REGENERATE_LIFE, 1, -100}, {S::STATUSTYPEINDEX_REGENERATE_MAGIC, 1, -100}}},
        {With<ZKBuffHide>([](auto& b) { b.increaseMoveSpeedRate = 15; }), {{speed, 1, 15}}},
        {MakerOf<BuffChangeDefence>(BuffChangeDefence::ChangeType::Magic, 20.0f), {{magicDefence, 1, 20}}},
        {MakerOf<BuffChangeDefence>(BuffChangeDefence::ChangeType::Physic, -20.0f), {{defence, 1, -20}}},
        {MakerOf<BuffChangeDefence>(BuffChangeDefence::ChangeType::Both, 20.0f),
         {{defence, 1, 20}, {magicDefence, 1, 20}}},
        {With<BuffIsisStarlightShield>([](auto& b) { b.physicalDefence = 7, b.magicalDefence = 9; }),
         {{defence, 0, 7}, {magicDefence, 0, 9}}},
        {With<BuffMasterWongEndurance>([](auto& b) { b.increaseDefence = 8; }), {{defence, 0, 8}}},
        {With<BuffMasterWongMartialArts>([](auto& b) { b.attackSpeedRate = 25, b.attackDamageRate = 15; }),
         {{S::STATUSTYPEINDEX_ATTACK_SPEED, 1, 25}, {damage, 1, 15}}},
        {MakerOf<BuffMiHoFireAround>(12.0f), {{speed, 1, 12}}},
        {MakerOf<ZKBuffSunWuKongSkill2>(30.0f), {{speed, 1, 30}}},
        {MakerOf<ZKBuffChiwooStormPower>(100.0f, 10.0f, 20.0f, 30.0f),
         {{S::STATUSTYPEINDEX_LIFE, 0, 100},
          {S::STATUSTYPEINDEX_CRITICAL_STRIKE, 0, 10},
          {S::STATUSTYPEINDEX_ATTACK_RANGE, 1, 20},
          {damage, 0, 30}}},
        {With<BuffBlueEffect>([](auto& b) { b.coolTimeRate = 21, b.manaRegenRate = 200; }),
         {{S::STATUSTYPEINDEX_CONCENTRATION, 0, 21}, {S::STATUSTYPEINDEX_REGENERATE_MAGIC, 1, 200}}},
        {MakerOf<BuffHealingZone>(), {{speed, 1, 100}}},
    };
    // Collects each part of a stat that isn't zero. Comparing the count as well as the listed
    // values catches a modifier that the table doesn't name.
    const auto changes = [this] {
        std::vector<Change> found;
        for (int stat = 0; stat < S::STATUSTYPEINDEX_END; ++stat)
            for (int part : {0, 1})
                if (const float value = enemy->BasisBuff()->sumOfAffectStat.Item(stat, part); value != 0)
                    found.push_back({stat, part, value});
        return found;
    };
    for (const Case& c : cases) {
        const auto buff = Put(c.make(), 0.2f);
        SCOPED_TRACE(buff->buffCode);
        for (int steps : {0, 6}) {
            world.Step(steps);
            const auto now = changes();
            EXPECT_EQ(now.size(), c.changes.size());  // and nothing else
            for (const auto& [stat, part, value] : c.changes)
                EXPECT_FLOAT_EQ(enemy->BasisBuff()->sumOfAffectStat.Item(stat, part), value) << stat;
        }
        world.Step();
        EXPECT_TRUE(changes().empty());
    }
}

// Each pair is a step count since the start and the life missing by then. Many rows look at the
// step before a tick and at the tick itself, such as 30 and 31, and the last pair often shows that
// no further tick follows.
TEST_F(BuffClasses, HurtAndHealOnTheirSteps) {
    struct Case {
        const char* what;
        BuffMaker make;
        float duration;
        std::vector<std::pair<int, float>> lostAfterSteps;  // of 1000, 500 of them before
    };
    // These amounts are written into the buff after construction, so they stand for the damage of
    // one tick as it is.
    const auto poison = [](auto& b) { b.damage = 10; };
    const auto physical = [](auto& b) { b.type = BuffPersistentDamage::DemageType::PhysicsDamage; };
    // The persistent damage strikes at once and then at steps 31 and 62. The poisons wait for step
    // 31. Burns take 2% of the maximum life, 20 of 1000, and stop after three even though 5.1
    // seconds aren't over. The bullet's 60 is 30 + 0.3 x 100. Draining takes 30 a second as 1 a
    // step, and healing spreads 30% of the maximum over its second: 100 after 10 steps, 300 in the
    // end.
    const Case cases[] = {
        {"persistent",
         MakerOf<BuffPersistentDamage>(20.0f, 1.0f, nullptr),
         3,
         {{0, 520}, {30, 520}, {31, 540}, {61, 540}, {62, 560}, {95, 560}}},
        {"persistent, physical", With<BuffPersistentDamage>(physical, 20.0f, 1.0f, nullptr), 4, {{0, 510}, {125, 540}}},
        {"poison",
         With<BuffRobinPoison>(poison, BuffRobinPoison::BuffType::Poison1),
         4,
         {{30, 500}, {31, 510}, {62, 520}}},
        {"bleeding stacks",
         With<BuffZhaoyun_Bleeding>([](auto& b) { b.damage = 7.8f; }, 3),
         5,
         {{30, 500}, {31, 507.8f}, {156, 531.2f}}},
        {"burning stacks", MakerOf<BuffMedusaIgenition>(2), 3, {{30, 500}, {31, 506}, {62, 512}, {93, 512}}},
        {"burn", MakerOf<ZKBuffBaseBurns>(0.02f), 5.1f, {{30, 500}, {31, 520}, {62, 540}, {93, 560}, {160, 560}}},
        {"bullet",
         With<BuffMaxDevilBullet>([](auto& b) { b.apDamage = 30, b.adRatio = 0.3f; }),
         3.5f,
         {{30, 500}, {31, 560}, {61, 560}, {62, 620}, {91, 620}, {92, 680}, {110, 680}}},
        {"curse",
         MakerOf<BuffRedEffectCurse>(),
         0,
         {{30, 500}, {31, 510.05f}, {62, 520.1f}, {91, 520.1f}, {92, 530.15f}, {130, 530.15f}}},
        {"draining", MakerOf<ZKBuffBaseBleeding>(30.0f, 0.0f), 1, {{10, 510}, {30, 530}, {40, 530}}},
        {"taking", MakerOf<ZKBuffBaseDamaging>(10.0f, 0.0f, enemy), 1, {{0, 600}, {20, 600}}},
        {"healing", MakerOf<ZKBuffBaseHealing>(0.3f, 0.0f), 1, {{10, 400}, {40, 200}}},
    };
    // A physical defence of 100 halves physical damage, which turns the 20 of the physical row
    // into 10 and shows that the plain persistent damage isn't physical.
    enemy->Combat()->SetCurrentPhysicalDefence(100);
    enemy->Combat()->SetCurrentPhysicalDamage(100);
    for (const Case& c : cases) {
        enemy->Combat()->SetCurrentLifePoint(500);
        const auto buff = Put(c.make(), c.duration);
        int steps = 0;
        for (const auto& [at, lost] : c.lostAfterSteps) {
            // The counts in the table run from the start of the buff, so just the difference to
            // the last check is stepped.
            world.Step(at - steps);
            steps = at;
            EXPECT_NEAR(Lost(), lost, 0.01f) << c.what << " after " << at;
        }
        // Some buffs last longer than their last check and would otherwise go on hurting in the
        // next case.
        enemy->Buff()->RemoveAllBuff();
    }
}

// The damage is worked out when the buff is applied, from the giver's level: (level + 2) for each
// of the 2 layers. A hero of level 1 thus burns for 6.
TEST_F(BuffClasses, StackedPoisonsCountTheirLayers) {
    const auto burn = std::make_shared<BuffMedusaIgenition>(2);
    Put(burn, 3);
    EXPECT_FLOAT_EQ(burn->damage, static_cast<float>(hero->level + 2) * 2);
}

// The bearer's magical damage is read once at the start: 0.5 x 100 makes up 50 of the 68. Setting
// it to 0 afterwards must not weaken the pearl.
TEST_F(BuffClasses, PearlsKeepTheStrengthOfTheirStart) {
    enemy->level = 8;
    enemy->Combat()->SetCurrentMagicalDamage(100);
    const auto pearl = std::make_shared<BuffMiHoPearl>();
    pearl->apRatio = 0.5f;
    Put(pearl);
    enemy->Combat()->SetCurrentMagicalDamage(0);
    EXPECT_EQ(pearl->BuffDamage(), 68);
}

// The rate is added straight to the combat values and not through the modifier sums, so the buff
// itself has to take the 15 away when it ends.
TEST_F(BuffClasses, VampiresGiveTheirRateBack) {
    Put(With<ZKBuffVampiric>([](auto& b) { b.vampiricRate = 15; })(), 0.1f);
    EXPECT_EQ(enemy->Combat()->CurrentVampiric(), 15);
    world.Step(10);
    EXPECT_EQ(enemy->Combat()->CurrentVampiric(), 0);
}

// The push leads away from damageCenter. From x = 2 it goes 4 further to 6 within 0.4 seconds,
// which the buff writes into its own duration at the start.
TEST_F(BuffClasses, KnockBackEndsWhereTheWayIsFree) {
    const auto push = std::make_shared<BuffHitFly>();
    push->damageCenter = {0, 0, 0};
    Put(push);
    EXPECT_NEAR(push->totalDuration, 0.4f, 1e-3f);
    world.Step(5);
    // The unit rises on its way, so its height is checked in the middle of the flight.
    EXPECT_GT(enemy->Position().y, 0.5f);
    world.Step(15);
    EXPECT_NEAR(enemy->Position().x, 6, 1e-3f);
    EXPECT_FALSE(Is(Basis::Stunned));

    auto& walls = world.world.TileMapManager()->GetTileMapByLayer(ZKTileMapManager::LAYER_TERRAIN_WALL)->map;
    for (size_t y = 0; y < 100; ++y)
        walls[135][y] = 1;  // from x = 7.5 on
    // Now the way from 6 leads into the wall. The unit stops before it and is stunned for a while,
    // which a free flight doesn't do.
    const auto second = std::make_shared<BuffHitFly>();
    second->damageCenter = {4, 0, 0};
    Put(second);
    world.Step(20);
    EXPECT_LT(enemy->Position().x, 7.5f);
    EXPECT_TRUE(Is(Basis::Stunned));  // against the wall
    world.Step(31);
    EXPECT_FALSE(Is(Basis::Stunned));
}

// A flight that starts in the air ends at height 0 and not at the height it began with.
TEST_F(BuffClasses, KnockBackEndsOnTheGroundAndWhereItIsBroken) {
    auto& walls = world.world.TileMapManager()->GetTileMapByLayer(ZKTileMapManager::LAYER_TERRAIN_WALL)->map;
    for (size_t y = 0; y < 100; ++y)
        walls[135][y] = 1;  // from x = 7.5 on
    enemy->SetPosition({2, 1.5f, 0});
    const auto push = std::make_shared<BuffHitFly>();
    Put(push);
    world.Step(20);
    EXPECT_NEAR(enemy->Position().x, 6, 1e-3f);
    EXPECT_EQ(enemy->Position().y, 0);

    enemy->SetPosition({2, 0, 0});
    const auto broken = std::make_shared<BuffHitFly>();
    // The flight would end at the wall with a stun. Removing the buff halfway must leave that stun
    // out.
    broken->pushDist = 20;  // into the wall
    Put(broken);
    world.Step(5);
    Vector3 below = enemy->Position();
    // Checks the height and sets it to 0 in one go, so below becomes the point on the ground under
    // the unit. That is exactly where the broken flight has to put it.
    ASSERT_GT(std::exchange(below.y, 0), 0.5f);
    enemy->Buff()->RemoveBuff(ZKBuffDefine::BuffHitFly);
    EXPECT_EQ(enemy->Position(), below);
    EXPECT_FALSE(Is(Basis::Stunned));
}

// A range of 10 with 20% on top is effectively 12. While blinded the constant part is 0.5, and at
// the end it receives the effective 12 and not the 10 it held before.
TEST_F(BuffClasses, BlindingGivesTheEffectiveSightBack) {
    ZKStatusData& status = *enemy->Combat()->originalStatus;
    status.SetSenseEnemyRange(0, 10);
    status.SetSenseEnemyRange(1, 20);
    Put(std::make_shared<BuffChangeView>(0.5f), 0.2f);
    EXPECT_FLOAT_EQ(status.Item(ZKStatusData::STATUSTYPEINDEX_SENSE_ENEMY_RANGE, 0), 0.5f);
    world.Step(10);
    EXPECT_FLOAT_EQ(status.Item(ZKStatusData::STATUSTYPEINDEX_SENSE_ENEMY_RANGE, 0), 12);
}

// The wound is made by setting the life directly, without a hit. The buff therefore has to notice
// the loss by itself while the world steps.
TEST_F(BuffClasses, HidingEndsWithTheFirstWound) {
    Put(std::make_shared<ZKBuffHide>());
    world.Step(5);
    EXPECT_TRUE(Is(Basis::Hide));
    enemy->Combat()->SetCurrentLifePoint(500);
    world.Step(2);
    EXPECT_FALSE(Is(Basis::Hide));
}

// At 100 defence the 130 damage becomes 65. An enemy minion within the turret's range of 5 brings
// the defence down to 30, since 130 x 100 / 130 = 100.
TEST_F(BuffClasses, TurretsAreWeakerWhileMinionsStandBelow) {
    world.structures->status.SetPhysicalDefence(0, 100);
    world.structures->status.SetAttackRange(0, 5);
    ZKUnitEntity* turret = world.Structure(GameTerms::Red, {20, 0, 0});
    turret->Buff()->ApplyBuff(std::make_shared<BuffTower>(), 1, turret);
    const auto hit = [&] {
        // Fills the life up first, so the returned loss belongs to this hit alone and repeated
        // hits can't kill the turret.
        turret->Combat()->SetCurrentLifePoint(1000);
        ZKAffect::ApplyAffect("Test", hero, turret, ZKAffect::RESULT_PHYSICAL_DAMAGE, 130);
        return 1000 - turret->LifePoint();
    };
    EXPECT_NEAR(hit(), 65, 1e-3f);
    ZKUnitEntity* minion = world.Minion(GameTerms::Blue, {18, 0, 0});
    EXPECT_NEAR(hit(), 100, 1e-3f);  // this very hit
    // The hit can start the weakness but doesn't end it: after 29 steps the turret is still weak
    // with nobody near, and the thirtieth restores it.
    minion->SetPosition({0, 0, 0});
    world.Step(29);
    EXPECT_NEAR(hit(), 100, 1e-3f);
    world.Step();
    EXPECT_NEAR(hit(), 65, 1e-3f);
}

// Going in, out and in again shows that the modifier is removed outside the bush and isn't added
// twice: the second entry gives 50 and not 100.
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

// The two types have to run side by side, although they are the same class; if one replaced the
// other, 10 would be lost and not 20. Writing the damage after Put is early enough, because the
// first tick comes at step 31.
TEST_F(BuffClasses, TwoPoisonsHurtTogether) {
    for (auto type : {BuffRobinPoison::BuffType::Poison1, BuffRobinPoison::BuffType::Poison2})
        Put(std::make_shared<BuffRobinPoison>(type), 4)->damage = 10;
    world.Step(31);
    EXPECT_FLOAT_EQ(Lost(), 20);
}

// At 30 a second each step drains 1: 2.5 falls to 1.5 and 0.5, and then the rest is less than a
// step's share and goes by a real hit. The mana pays 60 a second, 2 a step, so three steps take 6.
TEST_F(BuffClasses, DrainingKillsByAHit) {
    enemy->Combat()->SetCurrentLifePoint(2.5f);
    enemy->Combat()->SetCurrentPhysicalDefence(100);  // halves the last hit
    Put(std::make_shared<ZKBuffBaseBleeding>(30.0f, 60.0f));
    world.Step(3);
    EXPECT_NEAR(enemy->LifePoint(), 0, 1e-4f);
    EXPECT_NEAR(enemy->MagicPoint(), 94, 1e-3f);
}

// The height follows 10t - 9.8t², where the first step still shows t = 0.
TEST_F(BuffClasses, ThrownUpUnitsLandWhereTheyStood) {
    Put(std::make_shared<BuffAirFly>());
    for (int step = 0; step < 30; ++step) {
        world.Step();
        const float t = static_cast<float>(step) / 30;
        ASSERT_NEAR(enemy->Position().y, 10 * t - 9.8f * t * t, 1e-4f);
    }
    // At t = 1 the formula would give 0.2, so the landing isn't a result of the curve. The unit is
    // put back exactly where it stood.
    world.Step();
    EXPECT_EQ(enemy->Position(), (Vector3{2, 0, 0}));
}

// From 2 to the centre at -3 the way is 5 long, and the unit comes to rest at -2, 1 short of it.
TEST_F(BuffClasses, PullingEndsBeforeTheCentre) {
    const auto pull = std::make_shared<BuffHitFly>();
    pull->isPull = true;
    pull->damageCenter = {-3, 0, 0};
    Put(pull);
    world.Step(14);
    EXPECT_NEAR(enemy->Position().x, -2, 1e-4f);
    EXPECT_FALSE(Is(Basis::Stunned));

    pull->damageCenter = {-3, 0, 0};  // there already
    // At that distance there is nothing left to pull, so the second buff has to end with its first
    // step. It is a copy and so keeps isPull.
    Put(std::make_shared<BuffHitFly>(*pull));
    world.Step();
    EXPECT_FALSE(enemy->Buff()->IsBuffActive(ZKBuffDefine::BuffHitFly));
}

// The wall matters: a free flight would end without a stun for the living as well, and the test
// would prove nothing. Death comes before the first step of the flight.
TEST_F(BuffClasses, WhoDiesInFlightIsNotStunned) {
    auto& walls = world.world.TileMapManager()->GetTileMapByLayer(ZKTileMapManager::LAYER_TERRAIN_WALL)->map;
    for (size_t y = 0; y < 100; ++y)
        walls[130][y] = 1;
    Put(std::make_shared<BuffHitFly>());
    enemy->ChangeAliveState(false);
    world.Step(2);
    EXPECT_FALSE(enemy->Buff()->IsBuffActive(ZKBuffDefine::BuffHitFly) || Is(Basis::Stunned));
}

// At a speed of 3 one second brings the runner about 3 nearer, from 8 to 5. The tolerance leaves
// room for starting and stopping.
TEST_F(BuffClasses, TauntedUnitsRunToWhoTauntsThem) {
    world.heroes->status.SetMoveSpeed(0, 3);
    ZKUnitEntity* runner = world.Hero(GameTerms::Red, {8, 0, 0});
    auto taunt = std::make_shared<BuffRidicule>();
    taunt->totalDuration = 1;
    runner->Buff()->ApplyBuff(taunt, 1, hero);
    world.Step(31);
    const float x = runner->Position().x;
    EXPECT_NEAR(x, 5, 0.7f);
    world.Step(20);
    EXPECT_NEAR(runner->Position().x, x, 0.15f);  // and stand afterwards
}

// The fear or taunt goes on running underneath the stun. The unit must stand still while stunned
// and run again by itself afterwards, without a new order.
TEST_F(BuffClasses, TheStunnedRunNeitherInFearNorInAnger) {
    world.heroes->status.SetMoveSpeed(0, 3);
    for (const BuffMaker& make : {MakerOf<BuffHadesFear>(), MakerOf<BuffRidicule>()}) {
        ZKUnitEntity* runner = world.Hero(GameTerms::Red, {8, 0, 8});
        runner->Buff()->ApplyBuff(make(), 1, hero);
        world.Step(10);
        EXPECT_GT(engine::Distance(runner->Position(), {8, 0, 8}), 0.5f);
        const auto stun = std::make_shared<BuffStun>();
        stun->totalDuration = 1;
        runner->Buff()->ApplyBuff(stun, 1, hero);
        // The two steps let a move that is under way come to rest before the place is noted; from
        // then on it must match exactly.
        world.Step(2);
        const Vector3 place = runner->Position();
        world.Step(28);
        EXPECT_EQ(runner->Position(), place);
        world.Step(12);
        EXPECT_GT(engine::Distance(runner->Position(), place), 0.5f);
    }
}

// Replays the fear's random numbers. expected is copied from the match's generator before the buff
// is applied, so it yields the same numbers in the same order. Where the runner ends up depends on
// the seed of 5.
TEST_F(BuffClasses, FearDrivesAUnitAbout) {
    world.heroes->status.SetMoveSpeed(0, 3);
    ZKUnitEntity* runner = world.Hero(GameTerms::Red, {8, 0, 0});
    ZKGameManager::Singleton()->InitializeRandomNumber(5);
    ZKRandomGenerator expected = ZKGameManager::Singleton()->randomGenerator;
    auto fear = std::make_shared<BuffHadesFear>();
    fear->totalDuration = 2;
    runner->Buff()->ApplyBuff(fear, 1, hero);
    world.Step();
    std::array<double, 4> draws;  // direction, distance, time
    for (double& draw : draws)
        draw = expected.Sample();
    // The fourth number becomes a running time from 0.5 up to 1 second. At least 15 steps
    // therefore pass before the next draw, and the 13 steps up to the next check stay below that.
    EXPECT_NEAR(fear->randTime, std::fmod(draws[3], 0.5) + 0.5, 1e-5f);
    runner->PathAISystem()->SetGoToDestination({-20, 0, -20});  // an order that changes nothing
    world.Step(12);
    // Equal next numbers prove that four were drawn and no more, even though an order came in
    // between. The match's generator is copied, so the check itself uses nothing up.
    EXPECT_EQ(expected.Sample(), ZKRandomGenerator(ZKGameManager::Singleton()->randomGenerator).Sample());
    world.Step(48);
    EXPECT_GT(runner->Position().x, 8.5f);
    EXPECT_GT(runner->Position().z, 0.5f);

    // Once the fear is over the unit must not stay paused, and orders have to work again.
    world.Step(2);
    EXPECT_NE(runner->MoveControl()->CurrentStatus(), ZKComponent_MoveControl::Status::Pause);
    runner->PathAISystem()->SetGoToDestination({8, 0, 0});
    world.Step(90);
    EXPECT_LT(engine::Distance(runner->Position(), {8, 0, 0}), 0.7f);
}

// A fifth of the missing life is fixed at the start and cut to a whole number: 499 / 5 gives 99.
// Five parts lead to 996, so the life isn't quite full, whereas the mana is filled at once.
TEST_F(BuffClasses, HealingZoneFillsUpInFiveParts) {
    for (const bool isQuick : {false, true}) {
        enemy->Combat()->SetCurrentLifePoint(501);
        enemy->Combat()->SetCurrentMagicPoint(0);
        const auto zone = std::make_shared<BuffHealingZone>();
        zone->NoSpeedBuff(!isQuick);
        Put(zone);
        EXPECT_EQ(enemy->MagicPoint(), enemy->MagicPointMax());
        for (int heals = 1; heals <= 5; ++heals) {
            // The parts come 31 steps apart, so nothing may change during the first 30.
            world.Step(30);
            EXPECT_EQ(enemy->LifePoint(), static_cast<float>(501 + 99 * (heals - 1)));
            world.Step();
            EXPECT_EQ(enemy->LifePoint(), static_cast<float>(501 + 99 * heals));
        }
        // Without the speed the zone ends together with its fifth part. With it the buff waits
        // until it is told that the unit has left.
        EXPECT_EQ(enemy->Buff()->IsBuffActive(ZKBuffDefine::HealingZone), isQuick);
        if (!isQuick) continue;

        const ZKStatusData& sum = enemy->BasisBuff()->sumOfAffectStat;
        world.Step(100);
        // From here the speed lasts two more seconds: it still holds after 60 steps and goes with
        // the next.
        zone->StartMoveSpeedTime();  // the hero leaves
        world.Step(60);
        EXPECT_EQ(sum.Item(ZKStatusData::STATUSTYPEINDEX_MOVE_SPEED, 1), 100);
        world.Step();
        EXPECT_EQ(sum.Item(ZKStatusData::STATUSTYPEINDEX_MOVE_SPEED, 1), 0);
        EXPECT_FALSE(enemy->Buff()->IsBuffActive(ZKBuffDefine::HealingZone));
    }
}

// The curse hurts for longer than it slows: the slowing ends at step 62, while the curse itself is
// still active at 91. The strike is reported to the buff by hand here.
TEST_F(BuffClasses, RedMightCursesWhoIsStruck) {
    const auto red = std::make_shared<BuffRedEffect>();
    hero->Buff()->ApplyBuff(red, 1, hero);
    hero->level = 10;
    red->OnBuffDefaultAttack(enemy);
    const ZKStatusData& sum = enemy->BasisBuff()->sumOfAffectStat;
    world.Step(61);
    EXPECT_EQ(sum.Item(ZKStatusData::STATUSTYPEINDEX_MOVE_SPEED, 1), -26);
    EXPECT_NEAR(Lost(), 31.2f, 1e-3f);
    world.Step();
    EXPECT_EQ(sum.Item(ZKStatusData::STATUSTYPEINDEX_MOVE_SPEED, 1), 0);
    world.Step(29);
    EXPECT_TRUE(enemy->Buff()->IsBuffActive(ZKBuffDefine::RedEffectCurse));
    red->OnBuffDefaultAttack(enemy);  // begins anew
    EXPECT_EQ(sum.Item(ZKStatusData::STATUSTYPEINDEX_MOVE_SPEED, 1), -26);
    // A renewed curse counts its time from zero, so it holds for 91 more steps and ends with the
    // one after.
    world.Step(91);
    EXPECT_TRUE(enemy->Buff()->IsBuffActive(ZKBuffDefine::RedEffectCurse));
    world.Step();
    EXPECT_FALSE(enemy->Buff()->IsBuffActive(ZKBuffDefine::RedEffectCurse));
    // The first curse got to two ticks before it was replaced, at steps 31 and 62, and the second
    // gives three.
    EXPECT_NEAR(Lost(), 5 * 31.2f, 1e-2f);
}

// The aura weakens enemies within 7, but neither structures nor its own bearer, however near they
// are.
TEST_F(BuffClasses, AuraWeakensWhoIsNear) {
    ZKUnitEntity* far = world.Minion(GameTerms::Red, {20, 0, 0});
    ZKUnitEntity* turret = world.Structure(GameTerms::Red, {0, 0, 2});
    const auto defence = [](const ZKUnitEntity* unit) {
        return unit->BasisBuff()->sumOfAffectStat.Item(ZKStatusData::STATUSTYPEINDEX_MAGICAL_DEFENCE, 0);
    };
    const auto aura = std::make_shared<BuffHadesDarkKingDescending>();
    aura->buffValue = 11;
    // The radius is given squared, so it can be compared with squared distances.
    aura->radius = 7 * 7;
    hero->Buff()->ApplyBuff(aura, 1, hero);
    EXPECT_EQ(defence(enemy), -11);
    EXPECT_EQ(defence(far), 0);
    EXPECT_EQ(defence(turret), 0);
    EXPECT_EQ(defence(hero), 0);
    enemy->SetPosition({30, 0, 0});
    far->SetPosition({3, 0, 0});
    // The aura looks for units at its start and again about once a second. Until then whoever has
    // left keeps the loss, and whoever has come is spared.
    world.Step(30);
    EXPECT_EQ(defence(enemy), -11);  // until it looks again
    world.Step();
    EXPECT_EQ(defence(enemy), 0);
    EXPECT_EQ(defence(far), -11);
    // Ending the aura gives the defence back at once, without waiting for a step.
    hero->Buff()->RemoveAllBuff();
    EXPECT_EQ(defence(far), 0);
}

// A charge is spent by its first valid target. A unit immune to magical damage and a structure
// don't count, so isFired stays false after both.
TEST_F(BuffClasses, AChargeOfWaterFliesOnce) {
    hero->level = 10;
    hero->Combat()->SetCurrentLifePoint(500);
    const auto give = [this] {
        const auto charge = std::make_shared<BuffPoseidonPowerOfWater>();
        charge->magicalDamagePerMaxLifeRate = 5;
        charge->healByDamageRate = 20;
        hero->Buff()->ApplyBuff(charge, 1, hero);
        return charge;
    };
    const auto charge = give();
    const int immune = enemy->BasisBuff()->ApplyBasicBuff(Basis::ImmuneToMagicalDamage);
    charge->AttackTarget(enemy);
    charge->AttackTarget(world.Structure(GameTerms::Red));
    EXPECT_FALSE(charge->isFired);
    enemy->BasisBuff()->RemoveBuff(immune);

    // Two calls in a row must produce one flight: 5% of 1000 life is lost once, so 50 and not 100.
    // The buff stays on the hero until the charge has arrived.
    charge->AttackTarget(enemy);
    charge->AttackTarget(enemy);  // has flown
    EXPECT_TRUE(hero->Buff()->IsBuffActive(ZKBuffDefine::Poseidon_PowerOfWater));
    world.Step(10);
    EXPECT_FLOAT_EQ(Lost(), 50);
    EXPECT_FLOAT_EQ(hero->LifePoint(), 515);
    EXPECT_FALSE(hero->Buff()->IsBuffActive(ZKBuffDefine::Poseidon_PowerOfWater));

    give()->AttackTarget(enemy);  // arrives although its buff has ended
    // The flight doesn't depend on the buff any more, so the second 50 arrive even though it was
    // removed on the way.
    hero->Buff()->RemoveAllBuff();
    world.Step(10);
    EXPECT_FLOAT_EQ(Lost(), 100);
}

TEST_F(BuffClasses, SomeWriteIntoPassivesForGood) {
    const auto givePassive = [](ZKUnitEntity* unit) {
        auto* skills = unit->object->Add<ZKComponent_Skill>();
        skills->passiveSkill = unit->object->Add<SkillPassiveDefault>();
        skills->passiveSkill->parent = skills;
        return skills->passiveSkill;
    };
    ZKUnitEntity* without = world.Hero(GameTerms::Red);
    ZKUnitEntity* mate = world.Hero(GameTerms::Red);
    SkillPassiveDefault *own = givePassive(enemy), *other = givePassive(mate), *foe = givePassive(hero);
    own->MakeStatus();
    enemy->level = 7;
    enemy->Combat()->SetCurrentPhysicalDefence(40);
    // Half of the 40 defence gives 20 regeneration, and level 7 adds 7%.
    Put(With<BuffXingtianTenaciousLife>([](auto& b) { b.adRatio = 0.5f; })(), 0.1f);
    world.Step(10);
    EXPECT_FLOAT_EQ(enemy->Combat()->CurrentRegenerateLife(), 20 * 1.07f);
    enemy->level = 9;
    // At level 9 the percentage is replaced and not added to: the factor is 1.09, not 1.16. The
    // same 9 reaches the passive of a mate, but not that of a foe.
    Put(std::make_shared<BuffJiknyeoHealCloth>(), 0.1f);
    world.Step(10);
    EXPECT_FLOAT_EQ(enemy->Combat()->CurrentRegenerateLife(), 20 * 1.09f);
    ASSERT_TRUE(other->PassiveStatus()) << "whatever their passives are";
    EXPECT_EQ(other->PassiveStatus()->Item(ZKStatusData::STATUSTYPEINDEX_REGENERATE_LIFE, 1), 9);
    EXPECT_FALSE(foe->PassiveStatus());
    EXPECT_EQ(without->Combat()->CurrentRegenerateLife(), 0);
}

// Despite its name the buff counts nine hits. They do 1 damage each, so the crystal dies from the
// count and not from lost life.
TEST_F(BuffClasses, CrystalsBreakWithTheNinthHit) {
    ZKUnitEntity* crystal = world.Structure(GameTerms::Red);
    crystal->Buff()->ApplyBuff(ZKBuffDefine::ThreeHitDeath, 1, crystal);
    const auto hit = [&] {
        ZKAffect::ApplyAffect("Test", hero, crystal, ZKAffect::RESULT_PHYSICAL_DAMAGE, 1);
        world.Step(2);
    };
    for (int i = 0; i < 8; ++i)
        hit();
    EXPECT_TRUE(crystal->Buff()->IsBuffActive(ZKBuffDefine::ThreeHitDeath));
    EXPECT_TRUE(crystal->IsAlive());
    hit();
    EXPECT_FALSE(crystal->Buff()->IsBuffActive(ZKBuffDefine::ThreeHitDeath));
    // The buff ends with the ninth hit, and the death is checked one step later.
    world.Step();
    EXPECT_TRUE(crystal->IsDead());
}

namespace {

/// Counts the recalls of its unit that were completed.
struct ReturnCounter : ZKBuffBase {
    ReturnCounter() : ZKBuffBase(ZKBuffDefine::Sign) {}
    void OnEvent(ZKEventObject& event) override { returns += event.eventType == ZKEventDefine::ReturnComplete; }
    int returns = 0;
};

}  // namespace

// Needs a terrain with a home place, which the fixture doesn't provide, so it sets up a world of
// its own.
TEST(Recall, BringsAHeroHomeUnlessHeIsHit) {
    const Vector3 home{-70, 0, 5};
    auto terrain = std::make_unique<ZKTerrainMap>();
    terrain->baseInfo_Blue = std::make_unique<ZKTerrainMap::Base>();
    terrain->baseInfo_Blue->posHero[0] = home;
    TestWorld world(nullptr, std::move(terrain));
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue, {1, 0, 0});
    ZKComponent_Buff& buffs = *hero->Buff();
    const auto counter = std::make_shared<ReturnCounter>();
    buffs.ApplyBuff(counter, 1, nullptr);

    // Each of these events has to break a recall. They are handed to the buff component directly,
    // so the hero is neither hurt nor really dead, and the next round can start from the same
    // place.
    for (const auto type : {ZKEventDefine::OnPhysicalDamage, ZKEventDefine::OnSkillDamage, ZKEventDefine::OnDeath}) {
        buffs.ApplyBuff(std::make_shared<ZKBuffHide>(), 1, nullptr);
        buffs.ApplyBuff(ZKBuffFactory::CreateBuff<ZKBuffTownPortal>(), 1, nullptr);
        // Starting a recall ends hiding at once.
        EXPECT_FALSE(buffs.IsBuffActive(ZKBuffDefine::Hide));
        world.Step(10);
        ZKEventObject event;
        event.eventType = type;
        buffs.OnEvent(event);
        EXPECT_FALSE(buffs.IsBuffActive(ZKBuffDefine::TownPortalBuff));
        EXPECT_EQ(hero->Position().x, 1);
    }

    buffs.ApplyBuff(ZKBuffFactory::CreateBuff<ZKBuffTownPortal>(), 1, nullptr);
    // Undisturbed, the recall takes five seconds: after 150 steps the hero still stands at x = 1,
    // and the next step takes him home.
    world.Step(150);
    EXPECT_EQ(hero->Position().x, 1);
    world.Step();
    EXPECT_EQ(hero->Position(), home);
    EXPECT_FALSE(buffs.IsBuffActive(ZKBuffDefine::TownPortalBuff));
    world.Step(2);
    // The three broken recalls must not have reported a return, so the count is 1. The two extra
    // steps give the event time to arrive.
    EXPECT_EQ(counter->returns, 1);
}
