/*
 * Plays champion 2 of the tables against units at chosen places and checks, step by step, what his
 * four skills do to them. He stands at the origin; a test starts a skill through Use, UseAt or
 * UseAlong, which refill the mana and clear the cool time, or through TryUsingSkill, which takes
 * the way of a player's order. Units just inside and just outside a limit pin down reach and
 * width.
 */
#include <gtest/gtest.h>

#include "combat/ZKComponent_BasisBuff.h"
#include "combat/buffs/ZKBuffBaseBurns.h"
#include "skills/ChampionWorld.h"

using engine::Vector3;

namespace {

struct Agni : testing::Test {
    static bool IsBurning(const ZKUnitEntity* unit) { return unit->Buff()->IsBuffActive(ZKBuffDefine::Burns); }
    // Sets a unit on fire without a fireball, whose 130 damage would otherwise count in Lost.
    void Burn(ZKUnitEntity* unit) {
        auto burns = std::make_shared<ZKBuffBaseBurns>();
        burns->totalDuration = 60;  // without damage
        unit->Buff()->ApplyBuff(burns, 1, world.champion);
    }
    // Gives back the number by which RemoveBuff can end the stun early.
    int StunChampion() { return world.champion->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned); }

    ChampionWorld world{2};
};

}  // namespace

TEST_F(Agni, FireballFollowsBurnsAndStunsWhoBurnsAlready) {
    ZKUnitEntity* enemy = world.Enemy({6, 0, 0});
    ZKUnitEntity* other = world.Enemy({-6, 0, 0});
    EXPECT_TRUE(world.Use(1, enemy));
    // The ball must keep the target it was started with, so this one loses nothing.
    world.Skill<ZKSkillScriptBase>(1).target = other;  // a later order
    EXPECT_EQ(world.StepsToHit(enemy), 15 + 15);       // wind-up and flight
    EXPECT_EQ(ChampionWorld::Lost(enemy), 70 + 60);
    EXPECT_EQ(ChampionWorld::Lost(other), 0);
    EXPECT_TRUE(IsBurning(enemy));
    world.Step();
    EXPECT_FALSE(IsStunned(enemy));

    EXPECT_TRUE(world.Use(1, enemy));
    // The hit comes at step 30, and the stun shows one step later; 31 further steps outlast it.
    world.Step(31);
    EXPECT_TRUE(IsStunned(enemy));
    world.Step(31);
    EXPECT_FALSE(IsStunned(enemy));
}

TEST_F(Agni, FireballsArriveEachForItself) {
    ZKUnitEntity* far = world.Enemy({7, 0, 0});
    ZKUnitEntity* near = world.Enemy({0, 0, 1.5f});
    world.Use(1, far);
    world.Step(14);
    // Begun while the first ball is still on its way. It neither redirects nor replaces that one:
    // the far unit loses 130 exactly once.
    world.Use(1, near);
    EXPECT_GT(world.StepsToHit(near), 15);
    EXPECT_EQ(ChampionWorld::Lost(far), 130);  // it was there before
    EXPECT_FALSE(world.Use(1, world.Enemy({9.5f, 0, 0})));
    EXPECT_FALSE(world.Use(1, world.Enemy({3, 0, 0}, ZKGameDataDefine::ENTITYTYPE_STRUCTURE)));
}

TEST_F(Agni, DetonationTakesTheFireOfThoseInReach) {
    ZKUnitEntity* burning = world.Enemy({6, 0, 0});
    ZKUnitEntity* camp = world.Enemy({0, 0, 3}, ZKGameDataDefine::ENTITYTYPE_NEUTRAL);
    // Just beyond the reach: the unit at 6 is still taken, this one at 6.1 is not.
    ZKUnitEntity* far = world.Enemy({6.1f, 0, 0});
    ZKUnitEntity* cold = world.Enemy({1, 0, 0});
    for (ZKUnitEntity* unit : {burning, camp, far})
        Burn(unit);
    EXPECT_TRUE(world.Use(2, nullptr));
    EXPECT_FALSE(world.Skill<ZKSkillScriptBase>(2).IsSkillProcessing());
    world.Step();
    EXPECT_EQ(ChampionWorld::Lost(burning), 60 + 50);
    EXPECT_EQ(ChampionWorld::Lost(camp), 60 + 50);
    EXPECT_EQ(ChampionWorld::Lost(far) + ChampionWorld::Lost(cold), 0);
    EXPECT_FALSE(IsBurning(burning) || IsBurning(camp));
    EXPECT_TRUE(IsBurning(far));

    EXPECT_FALSE(world.Use(2, nullptr)) << "nobody near burns any more";
    // Use fills the mana before it tries, so full mana here means that the refused use cost none.
    EXPECT_EQ(world.champion->MagicPoint(), world.champion->MagicPointMax());
}

TEST_F(Agni, DetonationWaitsForTheFireballBeforeIt) {
    ZKUnitEntity* enemy = world.Enemy({6, 0, 0});
    const auto tap = [&](int slot) { return world.champion->Skill()->TryUsingSkill(slot, true); };
    world.world.Target = enemy;
    world.Step(3);  // he takes orders from now on
    // The second order is accepted although nobody burns yet. It waits until the fireball has set
    // its target on fire, then adds its 110 to the 130.
    EXPECT_TRUE(tap(1) && tap(2));
    EXPECT_EQ(world.StepsToHit(enemy), 15 + 15);
    world.Step(2);
    EXPECT_EQ(ChampionWorld::Lost(enemy), 130 + 110);
    EXPECT_FALSE(IsBurning(enemy));

    // Tapping, unlike Use, doesn't reset the cool time. This order finds nobody burning and lapses
    // within the 31 steps, so a later fire stays untouched.
    world.Skill<ZKSkillScriptBase>(2).SetRemainingCoolTime(0);
    EXPECT_TRUE(tap(2));
    world.Step(31);
    Burn(enemy);
    world.Step(3);
    EXPECT_TRUE(IsBurning(enemy)) << "nobody means those who burn much later";
    EXPECT_FALSE(world.champion->Skill()->IsOrderWaiting());
}

TEST_F(Agni, MeteorFallsWhateverBecomesOfHim) {
    ZKUnitEntity* burning = world.Enemy({5, 0, 2.5f});
    ZKUnitEntity* cold = world.Enemy({5, 0, 0});
    ZKUnitEntity* outside = world.Enemy({5, 0, -2.6f});
    Burn(burning);
    EXPECT_EQ(world.Skill<ZKSkillScriptBase>(3).areaRad, 2.5f);
    EXPECT_FALSE(world.UseAt(3, {8.1f, 0, 0}));
    EXPECT_TRUE(world.UseAt(3, {5, 0, 0}));
    world.Step(3);
    StunChampion();
    // The stun at step 3 neither stops nor delays the fall: it hurts at step 12 after the use, 9
    // steps from here.
    EXPECT_EQ(world.StepsToHit(burning), 12 - 3);
    world.Step();
    EXPECT_EQ(ChampionWorld::Lost(burning), 80 + 70);
    EXPECT_EQ(ChampionWorld::Lost(outside), 0);
    EXPECT_TRUE(IsStunned(burning) && IsBurning(burning));
    EXPECT_TRUE(!IsStunned(cold) && IsBurning(cold));
}

TEST_F(Agni, PhoenixFliesThroughEverybodyOnItsWay) {
    ZKUnitEntity* beside = world.Enemy({0.5f, 0, 1});
    ZKUnitEntity* camp = world.Enemy({6, 0, -1.7f}, ZKGameDataDefine::ENTITYTYPE_NEUTRAL);
    ZKUnitEntity* last = world.Enemy({14.6f, 0, 0});
    ZKUnitEntity* outside = world.Enemy({6, 0, 1.8f});
    ZKUnitEntity* beyond = world.Enemy({15.5f, 0, 0});
    // Fire would add its own damage to the 290 expected of the flight alone.
    world.champion->Skill()->passiveSkill->effectType = SkillPassiveDefault::Effect::Invalid;  // nobody burns
    EXPECT_TRUE(world.UseAlong(4, engine::Right));
    EXPECT_EQ(world.StepsToHit(beside), 30);  // wind-up, charge, first move
    EXPECT_FALSE(world.Skill<ZKSkillScriptBase>(4).IsSkillProcessing());
    world.Step(90);
    for (const ZKUnitEntity* unit : {beside, camp, last})
        EXPECT_EQ(ChampionWorld::Lost(unit), 200 + 90) << unit->Position().x;
    EXPECT_EQ(ChampionWorld::Lost(outside) + ChampionWorld::Lost(beyond), 0);
}

TEST_F(Agni, PhoenixIsStoppedOnlyWhileItIsCalled) {
    ZKUnitEntity* enemy = world.Enemy({3, 0, 0});
    // Stunned after 5 steps he loses the skill; after 15 it goes on, although the enemy is not
    // hurt yet.
    for (const auto& [stunnedAfter, flies] : {std::pair(5, false), std::pair(15, true)}) {
        ChampionWorld::Heal(enemy);
        EXPECT_TRUE(world.UseAlong(4, engine::Right));
        world.Step(stunnedAfter);
        const int stun = StunChampion();
        world.Step(8);
        EXPECT_EQ(world.Skill<ZKSkillScriptBase>(4).IsSkillProcessing(), flies);
        EXPECT_EQ(world.StepsToHit(enemy) > 0, flies);
        // Otherwise the stun could reach into the next round and keep the skill from starting.
        world.champion->BasisBuff()->RemoveBuff(stun);
    }
}

TEST_F(Agni, WalksUpToWhomHeShallBurn) {
    ZKUnitEntity* enemy = world.Enemy({12, 0, 0});
    world.world.Target = enemy;
    world.Step(3);  // he takes orders from now on
    EXPECT_TRUE(world.champion->Skill()->TryUsingSkill(1, true));
    EXPECT_GT(world.StepsToHit(enemy), 60);
    // The enemy stands at 12, so he casts from between 6 and 8 away instead of walking all the way
    // up.
    EXPECT_GT(world.champion->Position().x, 4);
    EXPECT_LT(world.champion->Position().x, 6);
}
