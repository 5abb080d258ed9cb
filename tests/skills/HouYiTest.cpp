/*
 * Checks an archer's piercing arrow, a shield, a light that reveals, and a volley that is split
 * among the rivals before him. Expected damage is worked out from the champion's current strength,
 * not written as fixed totals, so the tests follow changes of his values. Hidden enemies serve as
 * probes: losing the Hide buff shows that a skill has found them. Tests that go through several
 * cases kill their enemies between rounds, as the number and place of living rivals decide the
 * outcome.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "combat/buffs/BuffReduceDamage.h"
#include "combat/buffs/BuffStun.h"
#include "skills/ChampionWorld.h"
#include "skills/heroes/HouYi.h"

using engine::Vector3;

namespace {

struct HouYi : testing::Test {
    static bool Has(const ZKUnitEntity* unit, ZKBuffDefine::Code code) { return unit->Buff()->IsBuffActive(code); }
    // A bare buff with the Hide code is enough, since the tests only ask whether it is still
    // there.
    static void Hide(ZKUnitEntity* unit) {
        unit->Buff()->ApplyBuff(std::make_shared<ZKBuffBase>(ZKBuffDefine::Hide), 1, unit);
    }
    float Strength(float share) const { return world.champion->PhysicalDamage() * share; }
    bool IsQuick() const { return Has(world.champion, ZKBuffDefine::ChangeAttackSpeed); }

    ChampionWorld world{14};
};

}  // namespace

TEST_F(HouYi, ArrowPiercesAndBurns) {
    ZKUnitEntity* near = world.Enemy({3, 0, 0});
    ZKUnitEntity* far = world.Enemy({9, 0, 0});
    ZKUnitEntity* beyond = world.Enemy({12.5f, 0, 0});
    EXPECT_TRUE(world.UseAlong(1, engine::Right));
    EXPECT_GT(world.StepsToHit(near), 15);
    // The arrow is through with near but not yet with far, and the skill has already let him go.
    EXPECT_FALSE(world.Skill<HouYi_Skill1>(1).IsSkillProcessing());
    EXPECT_TRUE(IsQuick());
    // Long enough for three burns on both victims. Each loses the arrow's 35 and half his strength
    // once, then three times 10 plus his magical damage.
    world.Step(110);
    for (const ZKUnitEntity* victim : {near, far})
        EXPECT_NEAR(ChampionWorld::Lost(victim), 35 + Strength(0.5f) + 3 * (10 + world.champion->MagicalDamage()),
                    0.01f);
    EXPECT_EQ(ChampionWorld::Lost(beyond), 0);
}

TEST_F(HouYi, ShieldTakesOneHit) {
    EXPECT_TRUE(world.Use(2, nullptr));
    world.Step();
    ZKUnitEntity* enemy = world.Enemy({3, 0, 0});
    // Losses add up over both rounds: 0 after the first blow means that the shield took it whole,
    // 50 after the second that nothing was left of it.
    for (const float lost : {0.0f, 50.0f}) {
        // Defence, critical hits and avoidance are switched off so that the 50 arrives exactly.
        ZKAffect::ApplyAffect("Test", enemy, world.champion,
                              ZKAffect::RESULT_PHYSICAL_DAMAGE | ZKAffect::RESULT_IGNORE_DEFENCE |
                                  ZKAffect::RESULT_IGNORE_CRITICAL | ZKAffect::RESULT_IGNORE_AVOIDANCE,
                              50);
        EXPECT_FLOAT_EQ(ChampionWorld::Lost(world.champion), lost);
    }
}

TEST_F(HouYi, LightBlindsSlowsAndFinds) {
    ZKUnitEntity* inside = world.Enemy({9, 0, 0});
    ZKUnitEntity* outside = world.Enemy({9.1f, 0, 0});
    Hide(inside);
    EXPECT_TRUE(world.Use(3, nullptr));
    world.Step();
    for (const auto code : {ZKBuffDefine::ChangeView, ZKBuffDefine::SlowTarget}) {
        EXPECT_TRUE(Has(inside, code));
        EXPECT_FALSE(Has(outside, code));
    }
    EXPECT_FALSE(Has(inside, ZKBuffDefine::Hide));
    world.Step(60);
    EXPECT_FALSE(Has(inside, ZKBuffDefine::SlowTarget));
}

TEST_F(HouYi, VolleyIsSharedByUpToThree) {
    // Row count - 1 tells how many arrows each enemy gets. Nine are shared out, with the odd one
    // going to the first: 9, then 5 and 4, then 3 each. Four rivals are too many and get none.
    constexpr std::array<int, 3> shares[] = {{9, 0, 0}, {5, 4, 0}, {3, 3, 3}, {0, 0, 0}};
    for (size_t count = 1; count <= 4; ++count) {
        std::vector<ZKUnitEntity*> enemies;
        for (size_t i = 0; i < count; ++i)
            enemies.push_back(world.Enemy({3 + static_cast<float>(i), 0, 0}));
        world.champion->SetFacingDirectionImm(engine::Right);
        EXPECT_EQ(world.Skill<HouYi_Skill4>(4).MakesSenseNow(), count <= 3);
        EXPECT_TRUE(world.Use(4, nullptr));
        world.Step(10);
        // The stun comes in the middle of the volley; he must neither keep it nor lose an arrow to
        // it.
        world.champion->Buff()->ApplyBuff(std::make_shared<BuffStun>(), 1, enemies[0]);  // he goes on
        world.Step(60);
        EXPECT_FALSE(Has(world.champion, ZKBuffDefine::Stun));
        const float each = 22 + (world.champion->PhysicalDamage() + world.champion->MagicalDamage()) * 0.08f;
        // Dividing the loss by the damage of one arrow and rounding gives the number of arrows.
        // The fourth enemy has no entry in the row, so the index is checked first and 0 expected.
        for (size_t i = 0; i < count; ++i)
            EXPECT_EQ(std::lround(ChampionWorld::Lost(enemies[i]) / each), i < 3 ? shares[count - 1][i] : 0)
                << count << " " << i;
        // Clears the field, or the next round would count these among its rivals.
        for (ZKUnitEntity* enemy : enemies)
            enemy->ChangeAliveState(false);
    }
}

TEST_F(HouYi, VolleyNeedsARivalInFront) {
    // Places a hidden rival, lets one step pass and tells whether it was revealed, which must
    // agree with the skill being available. The flag is read after the rival's death but before
    // another step, so it still speaks of the living one.
    const auto isReady = [&](Vector3 place) {
        ZKUnitEntity* enemy = world.Enemy(place);
        Hide(enemy);
        world.Step();
        const bool isFound = !Has(enemy, ZKBuffDefine::Hide);
        enemy->ChangeAliveState(false);
        EXPECT_EQ(isFound, world.Skill<HouYi_Skill4>(4).IsSkillAvailable);
        return isFound;
    };
    world.champion->SetFacingDirectionImm(engine::Right);
    EXPECT_TRUE(isReady({10, 0, 0}));
    EXPECT_FALSE(isReady({10.1f, 0, 0}));
    EXPECT_FALSE(isReady({-2, 0, 0}));
    // In a campaign the skill is available with no living rival about at all.
    GameTerms::Current()->mode = GameTerms::Mode::Campaign;
    world.Step();
    EXPECT_TRUE(world.Skill<HouYi_Skill4>(4).IsSkillAvailable);
}
