/*
 * Puts one champion into a simulated world and checks, step by step, whom each of his skills
 * reaches, when, for how much and what it leaves behind. A test places units, casts by slot number
 * through Use, UseAt or UseAlong, moves time on with Step or StepsToHit, and then reads lost life,
 * buffs and positions. StepsToHit itself advances the world, so counts that follow start from the
 * hit it found. The fixture gives each test its own world, while casts within a test share one.
 */
#include <gtest/gtest.h>

#include "ai/ZKPlayerControlAI.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Effects.h"
#include "engine/scene/Clips.h"
#include "engine/scene/Scene.h"
#include "skills/ChampionWorld.h"
#include "skills/ZKMeshEffectContainer.h"

using engine::Vector3;

namespace {

struct Hades : testing::Test {
    /// Who fights for him now.
    std::vector<ZKUnitEntity*> Servants() const {
        // Works on a copy, so that erasing from it leaves the team's own list whole.
        std::vector<ZKUnitEntity*> found = hades->TeamInfo()->ourUnitList;
        // Other units of the team drop out because their Summoner differs, and fallen servants
        // because they are dead; an expired servant therefore vanishes from the result.
        std::erase_if(found, [&](const ZKUnitEntity* unit) { return unit->Summoner != hades || unit->IsDead(); });
        return found;
    }

    // Must stand before hades, which is initialised from it: members are built in the order of
    // their declaration.
    ChampionWorld world{16};
    ZKUnitEntity* hades = world.champion;
};

}  // namespace

// first and besideFirst share x = 3 on either side of the line of flight, so the bolt meets them
// together and may take just one. It then still has to reach last at 11, but not beyond at 13.5.
// The neutral unit right on the line must not stop it.
TEST_F(Hades, BoltHitsOneAtATimeAndFliesOn) {
    ZKUnitEntity* camp = world.Enemy({3, 0, 0}, ZKGameDataDefine::ENTITYTYPE_NEUTRAL);
    ZKUnitEntity* first = world.Enemy({3, 0, 1});
    ZKUnitEntity* besideFirst = world.Enemy({3, 0, -1});
    ZKUnitEntity* last = world.Enemy({11, 0, 0});
    ZKUnitEntity* beyond = world.Enemy({13.5f, 0, 0});
    ZKUnitEntity* behind = world.Enemy({-3, 0, 0});
    first->Combat()->SetCurrentLifePoint(500);
    EXPECT_TRUE(world.UseAlong(1, engine::Right));
    world.Step();
    // The cast is over after a single step while the bolt is still on its way; the hits below come
    // without the skill being in process.
    EXPECT_FALSE(world.Skill<ZKSkillScriptBase>(1).IsSkillProcessing());
    world.Step(40);
    // From the 500 set above, one hit of 70 + 50 leaves 380; a second hit on the same unit would
    // show here.
    EXPECT_EQ(first->LifePoint(), 500 - 70 - 50);
    EXPECT_EQ(ChampionWorld::Lost(last), 70 + 50);
    for (const ZKUnitEntity* unit : {camp, besideFirst, beyond, behind})
        EXPECT_EQ(ChampionWorld::Lost(unit), 0) << unit->Position().x;
    EXPECT_TRUE(first->Buff()->IsBuffActive(ZKBuffDefine::SlowTarget));
    EXPECT_FALSE(besideFirst->Buff()->IsBuffActive(ZKBuffDefine::SlowTarget));
}

TEST_F(Hades, FearMakesAnEnemyRun) {
    ZKUnitEntity* enemy = world.Champion(2, GameTerms::Red, {4, 0, 0});
    EXPECT_TRUE(world.Use(2, enemy));
    world.Step(3);
    // Either buff component may carry the silence; the test accepts both.
    EXPECT_TRUE(enemy->Buff()->IsBuffActive(ZKBuffDefine::Silence) ||
                enemy->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::Silence));
    EXPECT_TRUE(enemy->Buff()->IsBuffActive(ZKBuffDefine::SlowTarget));
    world.Step(30);
    // Only the distance from the starting place counts, since the direction of flight is left
    // open.
    EXPECT_GT(engine::Distance(enemy->Position(), {4, 0, 0}), 0.5f);
    world.Step(10);
    EXPECT_FALSE(enemy->Buff()->IsBuffActive(ZKBuffDefine::Hades_Fear));
}

TEST_F(Hades, OrdersWaitUntilTheFearIsOver) {
    enum class When { Never, Before, Meanwhile };
    // Each round brings a new enemy at the same place, and the cast names it explicitly, because
    // those of earlier rounds are still standing there.
    for (const When when : {When::Never, When::Before, When::Meanwhile}) {
        ZKUnitEntity* enemy = world.Champion(2, GameTerms::Red, {4, 0, 0});
        const auto order = [&] { enemy->PlayerAgent()->MoveCommand({4, 0, -8}); };
        world.Step(3);
        if (when == When::Before) order();
        world.Step(3);
        EXPECT_TRUE(world.Use(2, enemy));
        world.Step(15);
        if (when == When::Meanwhile) order();
        world.Step(150);
        // The order leads to z = -8, so passing -6 shows that it was carried out. Without an order
        // the fear alone must not take the enemy that far; given before or during the fear, the
        // order must outlive it.
        EXPECT_EQ(enemy->Position().z < -6, when != When::Never);
        // Lets the application pass a frame before the animation is read. Run must have stopped in
        // all three rounds, whether the enemy had somewhere to go or not.
        world.app.Frame(1);
        EXPECT_FALSE(enemy->Skill()->SelfAnimation()->Playing("Run")) << "on the spot";
    }
}

TEST_F(Hades, DrainsFiveTimesAndHealsHimself) {
    ZKUnitEntity* enemy = world.Enemy({4, 0, 0});
    constexpr float damage = 30 + 25;
    hades->Combat()->SetCurrentLifePoint(100);
    EXPECT_TRUE(world.Use(3, enemy));
    // The drain has to keep hold of its victim by itself: with the target cleared straight after
    // the cast, all five hits must still come.
    world.Skill<ZKSkillScriptBase>(3).target = nullptr;  // a later order
    std::vector<int> steps;
    // StepsToHit gives the steps up to the next loss of life, or 0 when none comes, which ends the
    // loop. Counting starts at 1, so the returned 1, 29, 30, 30, 30 add up to 2, 31, 61, 91, 121.
    for (int step = 1, next = 0; (next = world.StepsToHit(enemy)) > 0;)
        steps.push_back(step += next);
    EXPECT_EQ(steps, (std::vector{2, 31, 61, 91, 121}));
    EXPECT_EQ(ChampionWorld::Lost(enemy), damage * 5);
    // Five hits of 55 make 275, of which 0.4 is 110, so he must stand at 210 or more. A lower
    // bound leaves room for life gained in other ways.
    EXPECT_GE(hades->LifePoint(), 100 + damage * 5 * 0.4f);
    EXPECT_FALSE(world.Skill<ZKSkillScriptBase>(3).IsSkillProcessing());
}

TEST_F(Hades, DrainEndsWithWhatHoldsIt) {
    ZKUnitEntity* enemy = world.Enemy({4, 0, 0});
    // The stun has to come last: it is not taken off again, and he could not be expected to cast
    // in a round after it.
    const std::function<void()> ends[] = {
        [&] {
            enemy->SetPosition({12, 0, 0});
        },
        [&] { hades->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned); },
    };
    for (const auto& end : ends) {
        // Brings the enemy back within reach, since the first ending moves it away to 12.
        enemy->SetPosition({4, 0, 0});
        EXPECT_TRUE(world.Use(3, enemy));
        world.Step(10);
        EXPECT_TRUE(world.Skill<ZKSkillScriptBase>(3).IsSkillProcessing());
        end();
        world.Step();
        EXPECT_FALSE(world.Skill<ZKSkillScriptBase>(3).IsSkillProcessing());
        // Sixty steps would hold two further hits of a living drain, which come 30 apart; 0 means
        // that none came.
        EXPECT_EQ(world.StepsToHit(enemy, 60), 0);
    }
}

TEST_F(Hades, GateThrowsUpAndLetsAServantOut) {
    // Seen from the gate at x = 5, edge is 3.5 away and outside 3.6, so the radius is pinned
    // between the two.
    ZKUnitEntity* edge = world.Enemy({8.5f, 0, 0});
    ZKUnitEntity* outside = world.Enemy({5, 0, 3.6f});
    ZKUnitEntity* dying = world.Enemy({5, 0, 1});
    dying->Combat()->SetCurrentLifePoint(1);
    // A place at 7.5 is refused outright, and the refused attempt must not hinder the cast at 5
    // that follows.
    EXPECT_FALSE(world.UseAt(4, {7.5f, 0, 0}));
    EXPECT_TRUE(world.UseAt(4, {5, 0, 0}));
    EXPECT_EQ(world.StepsToHit(edge), 28);
    EXPECT_EQ(ChampionWorld::Lost(edge), 150 + 30);
    EXPECT_EQ(ChampionWorld::Lost(outside), 0);
    EXPECT_TRUE(IsStunned(edge));
    EXPECT_FALSE(IsStunned(dying)) << "the dead fly no more";
    ASSERT_EQ(Servants().size(), 1u);
    // The pointer is kept because Servants() leaves out the dead, and the last check needs this
    // very unit after its end.
    const ZKUnitEntity* servant = Servants()[0];
    // Read in the same step as the hit, before the servant has had time to walk off.
    EXPECT_EQ(servant->Position(), (Vector3{5, 0, 0}));
    EXPECT_EQ(servant->level, 1);
    // Leaves a single living enemy, far off at 15, so that moving past x = 10 can only mean going
    // after that one.
    edge->ChangeAliveState(false);
    outside->SetPosition({15, 0, 0});
    // The servant appears with the hit and lives 360 steps from there: alive after 359, dead one
    // step later.
    world.Step(359);
    EXPECT_TRUE(servant->IsAlive());
    EXPECT_GT(servant->Position().x, 10) << "it goes after those it sees";
    world.Step();
    EXPECT_TRUE(servant->IsDead());
}

TEST_F(Hades, EachGateKeepsItsServant) {
    world.UseAt(4, {5, 0, 0});
    // With a servant coming 28 steps after its cast, the first dates from step 28 and the second
    // from 208. At step 410 they are 382 and 202 steps old, so only the first is past its 360.
    world.Step(180);
    world.UseAt(4, {0, 0, 5});
    world.Step(30);
    ASSERT_EQ(Servants().size(), 2u);
    const ZKUnitEntity* second = Servants()[1];
    world.Step(200);
    // The cast takes away const because Servants() returns pointers to non-const units and the two
    // vectors must have the same type.
    EXPECT_EQ(Servants(), std::vector{const_cast<ZKUnitEntity*>(second)}) << "the first one's time is over";
    hades->ChangeAliveState(false);
    world.Step();
    EXPECT_TRUE(Servants().empty());
}

TEST_F(Hades, HisGateIsRedOnlyToHisEnemies) {
    // The mark is a visible effect, so this test sets up a main camera and the effect container
    // before the first cast.
    engine::Object* eye = engine::Object::Make("Camera");
    eye->SetTag("MainCamera");
    eye->SetPosition({0, 12, -10});
    eye->Add<engine::Camera>();
    engine::Object::Make("Effects")->Add<ZKMeshEffectContainer>();
    const auto color = [&] {
        EXPECT_TRUE(world.UseAt(4, {3, 0, 0}));
        world.Step(20);
        const engine::Object* mark = engine::FindObject("Mark");
        return mark ? mark->Get<engine::Tint>()->color : engine::Color{};
    };
    EXPECT_GT(color().b, 0.9f);
    // The viewer changes sides while the caster stays the same, so the second gate is an enemy's
    // in the viewer's eyes and its mark must turn from blue to red.
    GameTerms::Current()->team = GameTerms::Red;
    for (int frame = 0; frame < 120; ++frame)  // until it is free again
        world.app.Frame(0.05f);
    EXPECT_GT(color().r, 0.9f);
}
