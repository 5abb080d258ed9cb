/*
 * Plays the skills of champion 17 against enemies placed at measured distances. Each test casts
 * one slot, advances the world and reads life, buffs and positions, partly through StepsToHit,
 * which tells after how many steps the unit was next hurt, or 0 if it wasn't. Several skills run
 * on for many steps after the cast, so the tests also interrupt them by death or stun and check
 * that no state is left on either side.
 */
#include <gtest/gtest.h>

#include "map/ZKComponent_MoveControl.h"
#include "skills/ChampionWorld.h"

using engine::Vector3;

namespace {

struct MiHo : testing::Test {
    // Runs after world and fox have been made, as members are initialised before the constructor's
    // body.
    MiHo() { world.status.SetMoveSpeed(0, 3); }

    using Basis = ZKBasisBuffDefine;

    static bool Is(const ZKUnitEntity* unit, Basis::Type state) { return unit->BasisBuff()->IsBuffActive(state); }
    static bool Has(const ZKUnitEntity* unit, ZKBuffDefine::Code buff) { return unit->Buff()->IsBuffActive(buff); }
    bool HasFires() const { return Has(fox, ZKBuffDefine::Miho_FireAround); }

    ChampionWorld world{17};
    ZKUnitEntity* fox = world.champion;
};

}  // namespace

TEST_F(MiHo, ClawsReachEverybodyAroundHer) {
    // The reach lies between 6.5 and 6.6, and the two stand in different directions because the
    // claws strike all around.
    ZKUnitEntity* edge = world.Enemy({-6.5f, 0, 0});
    ZKUnitEntity* outside = world.Enemy({0, 0, 6.6f});
    EXPECT_TRUE(world.Use(1, nullptr));
    EXPECT_EQ(world.StepsToHit(edge), 1);
    EXPECT_NEAR(ChampionWorld::Lost(edge), 50 + fox->PhysicalDamage() * 0.6f, 0.01f);
    EXPECT_EQ(ChampionWorld::Lost(outside), 0);
}

TEST_F(MiHo, CharmedEnemiesFollowHerAndAreWeaker) {
    world.status.SetPhysicalDefence(0, 100);
    world.status.SetMagicalDefence(0, 50);
    ZKUnitEntity* enemy = world.Enemy({5, 0, 0});
    // A tenth of a unit beyond a reach of about 5, and so not charmed.
    ZKUnitEntity* outside = world.Enemy({-5.1f, 0, 0});
    // The charm has to break off a town portal that is already under way.
    enemy->Buff()->ApplyBuff(ZKBuffDefine::TownPortalBuff, 1, enemy);
    const float speed = enemy->MoveSpeed();
    EXPECT_TRUE(world.Use(2, nullptr));
    world.Step(3);
    EXPECT_EQ(fox->MoveControl()->CurrentStatus(), ZKComponent_MoveControl::Status::Pause);
    EXPECT_TRUE(Has(enemy, ZKBuffDefine::Ridicule));
    EXPECT_FALSE(Has(enemy, ZKBuffDefine::TownPortalBuff) || Has(outside, ZKBuffDefine::Ridicule));
    EXPECT_NEAR(enemy->MoveSpeed(), speed * 0.6f, 0.01f);
    // Both defences lose a tenth: 100 becomes 90 and 50 becomes 45.
    EXPECT_NEAR(enemy->PhysicalDefence(), 90, 0.01f);
    EXPECT_NEAR(enemy->MagicalDefence(), 45, 0.01f);
    // Twenty steps after the cast she may move again, while the enemy has been walking towards her
    // from x = 5.
    world.Step(17);
    EXPECT_NE(fox->MoveControl()->CurrentStatus(), ZKComponent_MoveControl::Status::Pause);
    EXPECT_LT(enemy->Position().x, 4.5f);
    // By step 45 the charm is over and the defences must be back at exactly their old values.
    world.Step(25);
    EXPECT_FALSE(Has(enemy, ZKBuffDefine::Ridicule));
    EXPECT_EQ(enemy->PhysicalDefence(), 100);
    EXPECT_EQ(enemy->MagicalDefence(), 50);
}

TEST_F(MiHo, FiresCircleHerUntilSheSendsThem) {
    ZKUnitEntity* enemy = world.Enemy({5, 0, 0});
    ZKUnitEntity* other = world.Enemy({-5, 0, 0});
    ZKSkillScriptBase& skill = world.Skill<ZKSkillScriptBase>(3);
    // Damage of a single fire; three of them make 225.
    const float fire = 25 + 50;
    EXPECT_TRUE(HasFires());
    EXPECT_TRUE(world.Use(3, enemy));
    world.Step();
    EXPECT_FALSE(HasFires());
    // The fires must keep the target they were sent at, even if the skill's own target changes
    // while they are on their way.
    skill.target = other;  // a later order
    // Takes the first hit without checking its time; the next two must follow 9 steps apart.
    world.StepsToHit(enemy);
    EXPECT_EQ(world.StepsToHit(enemy), 9);
    EXPECT_EQ(world.StepsToHit(enemy), 9);
    // No fourth fire comes within 60 steps.
    EXPECT_EQ(world.StepsToHit(enemy, 60), 0);
    EXPECT_EQ(ChampionWorld::Lost(enemy), 3 * fire);
    EXPECT_EQ(ChampionWorld::Lost(other), 0);

    EXPECT_FALSE(HasFires());
    // A tenth of a second is three steps, so after five the skill is ready and the fires are back.
    skill.SetRemainingCoolTime(0.1f);
    world.Step(5);
    EXPECT_TRUE(HasFires());
    // Death takes the fires away although the skill is ready, and the next life brings them back.
    fox->ChangeAliveState(false);
    world.Step(2);
    EXPECT_FALSE(HasFires());
    fox->ChangeAliveState(true);
    world.Step(2);
    EXPECT_TRUE(HasFires());
}

TEST_F(MiHo, FiresStopWithTheirTarget) {
    ZKUnitEntity* enemy = world.Enemy({5, 0, 0});
    EXPECT_TRUE(world.Use(3, enemy));
    world.StepsToHit(enemy);
    // Dies after the first hit, so the remaining fires have nobody left to strike.
    enemy->ChangeAliveState(false);
    EXPECT_EQ(world.StepsToHit(enemy, 60), 0);
}

TEST_F(MiHo, DartsThereAndBackAndDrinks) {
    ZKUnitEntity* enemy = world.Enemy({6, 0, 0});
    // Leaves room for the healing that is measured below.
    fox->Combat()->SetCurrentLifePoint(100);
    EXPECT_TRUE(world.Use(4, enemy));
    // Steps for each leg and the point where it ends: after 4, 8 and 14 steps. The last point is
    // one unit beyond the enemy.
    const std::pair<int, Vector3> path[] = {{4, {2, 0, -2}}, {4, {4, 0, 2}}, {6, {7, 0, 0}}};
    for (const auto& [steps, point] : path) {
        world.Step(steps);
        EXPECT_NEAR(fox->Position().x, point.x, 0.01f);
        // Compares the size of z alone, so she may swerve to either side.
        EXPECT_NEAR(std::abs(fox->Position().z), std::abs(point.z), 0.01f);
        EXPECT_TRUE(Is(fox, Basis::Invincible) && Is(enemy, Basis::Stunned));
    }
    EXPECT_EQ(world.StepsToHit(enemy), 1);
    EXPECT_NEAR(ChampionWorld::Lost(enemy), 150 + fox->PhysicalDamage() * 0.8f, 0.01f);
    EXPECT_FALSE(Is(fox, Basis::Invincible) || Is(enemy, Basis::Stunned));
    // The healing of 15 percent of her full life arrives on the way back, not with the blow.
    world.Step(11);
    EXPECT_NEAR(fox->LifePoint(), 100 + fox->LifePointMax() * 0.15f, 1);
    world.Step(11);
    EXPECT_NEAR(fox->Position().x, 0, 0.01f);
    // One step after she is back, 23 after the blow, the enemy is stunned again and goes on losing
    // life, and the skill ends.
    world.Step();
    EXPECT_TRUE(Is(enemy, Basis::Stunned));
    EXPECT_TRUE(Has(enemy, ZKBuffDefine::PersistentDamage));
    EXPECT_FALSE(world.Skill<ZKSkillScriptBase>(4).IsSkillProcessing());
}

TEST_F(MiHo, DrinksNoLifeWhenSheIsDead) {
    ZKUnitEntity* enemy = world.Enemy({6, 0, 0});
    EXPECT_TRUE(world.Use(4, enemy));
    world.StepsToHit(enemy);
    // Set after the blow and before the healing, which must not bring her back to life.
    fox->Combat()->SetCurrentLifePoint(0);
    world.Step(30);
    EXPECT_EQ(fox->LifePoint(), 0);
    EXPECT_FALSE(Is(enemy, Basis::Stunned));
}

TEST_F(MiHo, StunnedOnHerWaySheLetsGo) {
    ZKUnitEntity* enemy = world.Enemy({6, 0, 0});
    EXPECT_TRUE(world.Use(4, enemy));
    // Step 5 is on the second leg, before the blow at step 15.
    world.Step(5);
    fox->BasisBuff()->ApplyBasicBuff(Basis::Stunned);
    // A single step has to release both units and end the skill; otherwise she would stay
    // invincible and the enemy stunned.
    world.Step();
    EXPECT_FALSE(Is(fox, Basis::Invincible) || Is(enemy, Basis::Stunned));
    EXPECT_FALSE(world.Skill<ZKSkillScriptBase>(4).IsSkillProcessing());
    EXPECT_EQ(world.StepsToHit(enemy), 0);
}
