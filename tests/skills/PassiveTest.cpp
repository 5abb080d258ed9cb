/*
 * Checks the passive skills that are described by data: a trigger, an effect, a value and two
 * lists of numbers. Owner builds a fighter with such a passive and returns it; the tests then
 * either call its trigger methods directly or let the world's steps and status changes set it off.
 * The result is read from the buffs and stats of the owner or the enemy. The last two tests run
 * the push that a passive can give as a coroutine, which advances with the world's steps.
 */
#include <gtest/gtest.h>

#include "combat/buffs/BuffAirFly.h"
#include "map/ZKTileMapManager.h"
#include "skills/SkillWorld.h"
#include "skills/StatPassive.h"
#include "skills/heroes/Medusa.h"

using Code = ZKBuffDefine::Code;
using Trigger = SkillPassiveDefault::Trigger;
using Effect = SkillPassiveDefault::Effect;
using engine::Vector3;

namespace {

struct Passives : testing::Test {
    // The passive belongs to the new fighter, to which unit points from now on. What the numbers
    // mean depends on the effect. Status values that the fighter is to have are set in
    // world.status before the call.
    SkillPassiveDefault& Owner(Trigger trigger, Effect effect, float value, std::vector<int> ints,
                               std::vector<float> floats = {}, uint32_t type = ZKGameDataDefine::ENTITYTYPE_HERO) {
        SkillInfo info = SkillWorld::Melee();
        info.passiveSkill = std::make_shared<SkillInfo::PassiveInfo>();
        *info.passiveSkill = {trigger, effect, value, std::move(ints), std::move(floats)};
        unit = world.Fighter(GameTerms::Blue, {}, info, type);
        return *unit->Skill()->passiveSkill;
    }

    SkillWorld world;
    ZKUnitEntity* unit = nullptr;
    ZKUnitEntity* enemy = world.Fighter(GameTerms::Red, {2, 0, 0}, SkillWorld::Melee());
};

}  // namespace

TEST_F(Passives, CountsBlowsAndForgetsThemInDeath) {
    SkillPassiveDefault& passive =
        Owner(Trigger::CountNormalAttack, Effect::BuffToTarget, 3, {Code::Hel_Sign}, {10, 0.1f, 4});
    const auto strike = [&](int times) {
        // Takes the sign of an earlier call away, so the answer tells about these blows alone.
        enemy->Buff()->RemoveBuff(Code::Hel_Sign);
        while (times-- > 0)
            passive.OnDefaultAttack(enemy);
        return enemy->Buff()->IsBuffActive(Code::Hel_Sign);
    };
    EXPECT_FALSE(strike(2));
    EXPECT_TRUE(strike(1));
    // The count began again after the third blow, so two are too few.
    EXPECT_FALSE(strike(2));
    ZKEventObject death;
    death.eventType = ZKEventDefine::OnDeath;
    unit->Skill()->OnEvent(death);
    // Two blows were counted before the death. Had they been kept, the first of these would have
    // been the third and given the sign.
    EXPECT_FALSE(strike(2));
    EXPECT_TRUE(strike(1));
}

TEST_F(Passives, TimerStandsStillWhileTheOwnerHasTheBuff) {
    SkillPassiveDefault& passive = Owner(Trigger::CoolTime, Effect::BuffToMe, 1, {Code::WhiteRabbit_JokerCard}, {1});
    const auto hasCard = [&] { return unit->Buff()->IsBuffActive(Code::WhiteRabbit_JokerCard); };
    // One second is 30 steps, and the card comes with the one after.
    world.Step(30);
    EXPECT_FALSE(hasCard());
    world.Step();
    EXPECT_TRUE(hasCard());
    world.Step(50);
    // The time starts from zero only when the card has gone.
    EXPECT_EQ(passive.ElapsedCoolTime(), 0);
    unit->Buff()->RemoveBuff(Code::WhiteRabbit_JokerCard);
    // 20 steps now and 10 after the revival make 30, and one more brings the card. Death halts the
    // timer but doesn't reset it.
    world.Step(20);
    unit->ChangeAliveState(false);
    world.Step(50);  // nor in death
    unit->ChangeAliveState(true);
    world.Step(10);
    EXPECT_FALSE(hasCard());
    world.Step();
    EXPECT_TRUE(hasCard());
}

TEST_F(Passives, StatsGrowWithTheLevel) {
    constexpr int physicalDamage = 4;
    SkillPassiveDefault& passive = Owner(Trigger::LevelUP, Effect::ChangeStatus, 0, {physicalDamage, 0, 1}, {10, 2});
    unit->level = 3;
    // At level 3 the gain is 10 + 2 * 2 = 14. The second pass shows that a repeated call replaces
    // the gain and doesn't add to it.
    for (int times = 0; times < 2; ++times) {
        passive.OnLevelUp();
        EXPECT_EQ(unit->PhysicalDamage(), 50 + 14);
    }
}

TEST_F(Passives, GiveBackNoMoreManaThanThereIsRoomForInAMatch) {
    SkillPassiveDefault& passive = Owner(Trigger::Custom, Effect::BuffToMe, 0, {Code::ChangeMagicPoint}, {0.6f});
    unit->level = 0;
    for (const auto& [mode, mana] :
         {std::pair{GameTerms::Mode::NormalMatch, 100.0f}, {GameTerms::Mode::Campaign, 120}}) {
        GameTerms::Current()->mode = mode;
        unit->Combat()->SetCurrentMagicPoint(0);
        // Each call gives 60 mana. In a match the second is cut to the 40 that still fit, while
        // the campaign lets it rise to 120.
        for (int times = 0; times < 2; ++times)
            passive.OnCustomTrigger();
        EXPECT_FLOAT_EQ(unit->MagicPoint(), mana);
    }
}

TEST_F(Passives, TwoChampionsGainByNature) {
    // A tenth of 40, and below a hundredth for each of 14 levels.
    EXPECT_FLOAT_EQ(StatPassive::PassiveChiwoo(40), 4);
    enemy->level = 14;
    EXPECT_FLOAT_EQ(StatPassive::PassiveRobin(enemy), 0.14f);
}

TEST_F(Passives, DefenceBecomesDamageWheneverStatsChange) {
    world.status.SetPhysicalDefence(0, 30);
    world.status.SetMagicalDefence(0, 10);
    Owner(Trigger::ChangedStatus, Effect::DefToAD, 0, {}, {0.5f});
    // The recalculation sets off the passive: half of 30 + 10 defence adds 20 damage.
    unit->Combat()->RecalculateStatus(true);
    EXPECT_EQ(unit->PhysicalDamage(), 50 + 20);
}

TEST_F(Passives, LayersOfABuffHaveALimit) {
    SkillPassiveDefault& passive =
        Owner(Trigger::AfterNormalAttack, Effect::BuffToTarget, 0, {Code::MedusaIgnition}, {0.1f, 2, 3});
    // Each blow adds a layer to the same buff until there are four; the fifth leaves it at that.
    for (const int layers : {1, 2, 3, 4, 4}) {
        passive.OnDefaultAttack(enemy);
        EXPECT_EQ(enemy->Buff()->Item<BuffMedusaIgenition>(Code::MedusaIgnition)->OverlapCount(), layers);
    }
}

TEST_F(Passives, ANewChampionGivesABuffThatNobodyLists) {
    // Static, so that the lambda below can use it without capturing; a lambda with captures
    // wouldn't convert to a plain function pointer.
    static constexpr Code own = ZKBuffDefine::Own(99);
    DescribePassive(
        own,
        [](SkillPassiveDefault& passive, ZKUnitEntity& target) {
            passive.Give(&target, std::make_shared<ZKBuffBase>(own), passive.paramFloat[0]);
        },
        1);
    SkillPassiveDefault& passive = Owner(Trigger::AfterNormalAttack, Effect::BuffToTarget, 0, {own}, {1});
    passive.OnDefaultAttack(enemy);
    EXPECT_TRUE(enemy->Buff()->IsBuffActive(own));
    // Just over the one second that the list of floats gives as duration.
    world.Step(32);
    EXPECT_FALSE(enemy->Buff()->IsBuffActive(own));
}

TEST_F(Passives, DataWithoutWhatAnEffectNeedsDoesNothing) {
    // Too few ints, a stat number above and below the range, missing floats, no buff code, too few
    // floats for a buff, and an unknown buff code. None may change a stat or give the buff.
    const struct {
        Effect effect;
        std::vector<int> ints;
        std::vector<float> floats;
    } cases[] = {
        {Effect::ChangeStatus, {4, 0}, {10, 2}},
        {Effect::ChangeStatus, {99, 0, 1}, {10, 2}},
        {Effect::ChangeStatus, {-1, 0, 1}, {10, 2}},
        {Effect::DefToAD, {}, {}},
        {Effect::BuffToMe, {}, {}},
        {Effect::BuffToMe, {Code::ChangeAttackSpeed}, {1}},
        {Effect::BuffToMe, {500}, {}},
    };
    for (const auto& [effect, ints, floats] : cases) {
        // Makes a new owner for each case, so no result carries over to the next.
        Owner(Trigger::Custom, effect, 0, ints, floats).OnCustomTrigger();
        EXPECT_EQ(unit->PhysicalDamage(), 50);
        EXPECT_FALSE(unit->Buff()->IsBuffActive(Code::ChangeAttackSpeed));
    }
}

TEST_F(Passives, PushesAlongTheGroundAlsoWhoIsInTheAir) {
    SkillPassiveDefault& passive = Owner(Trigger::Custom, Effect::Custom, 0, {});
    const Vector3 from = enemy->Position();
    enemy->Buff()->ApplyBuff(std::make_shared<BuffAirFly>(), 1, unit);
    world.Step(10);
    ASSERT_GT(enemy->Position().y, 1);
    // Points upwards as well, since the enemy is in the air. At a height of 1 and 2 units away, a
    // push of 1.5 along it would move the enemy only 1.34 along the ground; the full 1.5 is
    // expected.
    const Vector3 away = (enemy->Position() - unit->Position()).Normalized();
    ZKFixedUpdator::StartCoroutine(passive.PushTarget(enemy, away, 1.5f));
    world.Step(30);
    EXPECT_NEAR(enemy->Position().x, from.x + 1.5f, 1e-3f);
    EXPECT_EQ(enemy->Position().y, 0);
}

TEST_F(Passives, PushesAsFarAsTheWayIsFree) {
    SkillPassiveDefault& passive = Owner(Trigger::Custom, Effect::Custom, 0, {});
    const auto push = [&](float distance, int steps) {
        // The direction is five units long on purpose: neither speed nor distance may depend on
        // its length.
        ZKFixedUpdator::StartCoroutine(passive.PushTarget(enemy, engine::Right * 5, distance));
        world.Step(steps);
        return enemy->Position().x;
    };
    // Two steps bring one step's worth of way, a third of a unit.
    EXPECT_NEAR(push(1, 2), 2.333f, 0.001f);  // 10 units a second
    world.Step(3);
    // Ends exactly at the distance asked for, and a push of zero moves nothing.
    EXPECT_EQ(enemy->Position().x, 3);
    EXPECT_EQ(push(0, 1), 3);

    ZKPointInt2 wall;
    ZKTileMapBase::GetTileIndexByRealPos({6, 0, 0}, wall);
    // Blocks the tile around x = 6, which lies in the way of a push from 3 towards 11.
    ZKTileMapManager::Singleton()->GetTileMapByLayer(1)->map[wall.x][wall.y] = 1;
    Vector3 before;
    ZKTileMapBase::GetCenterOfTile(wall.x - 1, wall.y, before);
    // 30 steps would be enough for all 8 units, but the enemy stops at the middle of the last free
    // tile.
    EXPECT_EQ(push(8, 30), before.x);
}
