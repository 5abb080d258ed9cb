/*
 * Covers a moon caster's skills: a falling moon whose damage is split, a mirror, three crescents
 * and a full moon that bursts at its goal. These tests cast in a small world and compare step
 * counts and losses with sums worked out by hand. The last one needs no match; it builds a model
 * with a moon beneath it and watches how the moon turns as the animations change.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/scene/Clips.h"
#include "skills/ChampionWorld.h"
#include "skills/ZKComponent_Animation.h"
#include "skills/heroes/Selene.h"

using engine::Vector3;

namespace {

struct Selene : testing::Test {
    ChampionWorld world{19};
    ZKUnitEntity* selene = world.champion;
};

}  // namespace

TEST_F(Selene, MoonfallIsSharedByThoseThere) {
    ZKUnitEntity* edge = world.Enemy({8, 0, 0});
    ZKUnitEntity* middle = world.Enemy({5, 0, 0});
    ZKUnitEntity* outside = world.Enemy({5, 0, 3.1f});
    constexpr float damage = 120 + 80;
    EXPECT_EQ(world.Skill<ZKSkillScriptBase>(1).areaRad, 3) << "the aim shows what is hit";
    EXPECT_TRUE(world.UseAt(1, {5, 0, 0}));
    world.Step(2);
    // The stun comes between the cast and the fall. Once called, the moon drops regardless, five
    // steps after the use.
    selene->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    EXPECT_EQ(world.StepsToHit(edge), 5 - 2);
    // The total of 200 is split between the two units in the area, 100 each. The edge unit stands
    // exactly 3 from the middle and still counts; the one at 3.1 neither takes damage nor reduces
    // the shares.
    EXPECT_EQ(ChampionWorld::Lost(edge), damage / 2);
    EXPECT_EQ(ChampionWorld::Lost(middle), damage / 2);
    EXPECT_EQ(ChampionWorld::Lost(outside), 0);
    EXPECT_TRUE(edge->Buff()->IsBuffActive(ZKBuffDefine::SlowTarget));
    EXPECT_FALSE(world.Skill<ZKSkillScriptBase>(1).IsSkillProcessing());
}

TEST_F(Selene, MirrorBlocksOneSkillAndThrowsAPartBack) {
    ZKUnitEntity* enemy = world.Enemy({3, 0, 0});
    // Applies the skill damage directly, with the enemy as its source, so no second champion has
    // to cast and the thrown-back part has someone to hit.
    const auto strike = [&] { ZKAffect::ApplyAffect("Test", enemy, selene, ZKAffect::PlainMagical, 100); };
    const auto isMirrored = [&] { return selene->Buff()->IsBuffActive(ZKBuffDefine::Shield); };
    selene->Combat()->SetCurrentMagicalDefence(0);
    EXPECT_TRUE(world.Use(2, nullptr));
    world.Step(2);
    EXPECT_TRUE(isMirrored());
    strike();
    EXPECT_EQ(ChampionWorld::Lost(selene), 0);
    EXPECT_GT(ChampionWorld::Lost(enemy), 0);
    // The mirror is used up by the first blocked blow, well before its time is over, so the second
    // strike has to get through.
    world.Step(2);
    EXPECT_FALSE(isMirrored());
    strike();
    EXPECT_GT(ChampionWorld::Lost(selene), 0);

    EXPECT_TRUE(world.Use(2, nullptr));
    // Left alone, the mirror lasts 60 steps; six more give it room to end.
    world.Step(66);
    EXPECT_FALSE(isMirrored()) << "two seconds";
}

TEST_F(Selene, ThreeCrescentsShareTheDamage) {
    ZKUnitEntity* enemy = world.Enemy({5, 0, 0});
    constexpr float damage = 90 + 75;
    EXPECT_TRUE(world.Use(3, enemy));
    EXPECT_EQ(world.StepsToHit(enemy), 18);
    // Of 165 in total each crescent deals 55, and the last check makes sure that no fourth one
    // follows.
    EXPECT_NEAR(ChampionWorld::Lost(enemy), damage / 3, 0.01f);
    EXPECT_EQ(world.StepsToHit(enemy), 17);
    EXPECT_EQ(world.StepsToHit(enemy), 17);
    EXPECT_NEAR(ChampionWorld::Lost(enemy), damage, 0.01f);
    EXPECT_EQ(world.StepsToHit(enemy, 30), 0);
}

TEST_F(Selene, FullMoonBurstsWhereItWasSent) {
    // He stands on the moon's path but outside the burst. The moon has to fly past him without
    // harm and go off only at (6, 0, 0), where 4.2 is within reach and 4.3 is not.
    ZKUnitEntity* passed = world.Enemy({1.2f, 0, 0});
    ZKUnitEntity* near = world.Enemy({7, 0, 0});
    ZKUnitEntity* edge = world.Enemy({6, 0, 4.2f});
    ZKUnitEntity* outside = world.Enemy({6, 0, 4.3f});
    EXPECT_TRUE(world.UseAt(4, {6, 0, 0}));
    EXPECT_EQ(world.StepsToHit(near), 1 + 13 + 17);
    EXPECT_EQ(ChampionWorld::Lost(near), 180 + 70);
    EXPECT_EQ(ChampionWorld::Lost(edge), 180 + 70);
    EXPECT_EQ(ChampionWorld::Lost(passed) + ChampionWorld::Lost(outside), 0);
    world.Step(25);
    // The burst throws him five units outwards, from 7 to 12, and he has to come down to the
    // ground again.
    EXPECT_NEAR(near->Position().x, 12, 0.01f);
    EXPECT_NEAR(near->Position().y, 0, 0.01f);

    ZKUnitEntity* beside = world.Enemy({0, 0, 1});
    // Aimed at her own feet the moon has no distance to fly and no direction to take, but it must
    // burst all the same.
    EXPECT_TRUE(world.UseAt(4, selene->Position()));
    EXPECT_GT(world.StepsToHit(beside), 0) << "also where she stands";
}

TEST_F(Selene, HerMoonTurnsWithHerWhenSheWins) {
    engine::Object* model = engine::Object::Make("Model");
    auto* animation = model->Add<ZKComponent_Animation>();
    animation->animationObject = model;
    auto* moon = engine::Object::Make("Moon", model)->Add<Selene_Moon>();
    engine::Object::Make("Globe", moon->object)->Add<engine::Clips>()->SetFile("Base/Character/Player/Clips/Moon");
    moon->selene = model;
    animation->selfAnimation = model->Add<engine::Clips>();
    animation->selfAnimation->SetFile("Base/Character/Player/Clips/Selene");
    // Turned by 90 degrees, her forward points along x. The moon reads 10 when it turns with her
    // and 0 when it keeps its own direction in spite of being her child.
    model->SetEuler({0, 90, 0});
    const auto facing = [&] {
        // A frame has to pass before reading, since the moon takes up a change of animation only
        // while frames run.
        world.app.Frame(0.03f);
        return std::lround(moon->object->Forward().x * 10);
    };
    EXPECT_EQ(facing(), 0);
    animation->PlayAnimation("Win");
    EXPECT_EQ(facing(), 10);
    // The globe below the moon carries its own clips and has to play the same animation as she
    // does.
    EXPECT_TRUE(moon->object->Children()[0]->Get<engine::Clips>()->Playing("Win"));
    animation->PlayAnimation("Run");
    EXPECT_EQ(facing(), 0);
}
