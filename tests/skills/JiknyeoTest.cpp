/*
 * Checks a champion who heals and hastens those around her, spins threads that cut at intervals,
 * and binds enemies with a web. Friends and enemies are placed just inside and just outside each
 * reach, so a change of radius shows at once. The tests also cover what ends a lasting skill and
 * what does not, and how the mode of the game changes who may be bound.
 */
#include <gtest/gtest.h>

#include "combat/buffs/ZKBuffHide.h"
#include "skills/ChampionWorld.h"

using engine::Vector3;

namespace {

struct Jiknyeo : testing::Test {
    Jiknyeo() { world.status.SetMoveSpeed(0, 3); }

    ZKUnitEntity* Friend(Vector3 position, uint32_t type = ZKGameDataDefine::ENTITYTYPE_HERO) {
        return world.Fighter(GameTerms::Blue, position, SkillWorld::Melee(), type);
    }
    static void Hide(ZKUnitEntity* unit) { unit->Buff()->ApplyBuff(std::make_shared<ZKBuffHide>(), 1, unit); }
    static bool Hides(const ZKUnitEntity* unit) { return unit->Buff()->IsBuffActive(ZKBuffDefine::Hide); }

    ChampionWorld world{15};
    ZKUnitEntity* weaver = world.champion;
};

}  // namespace

TEST_F(Jiknyeo, HealsHerSideAroundHer) {
    ZKUnitEntity* near = Friend({6.5f, 0, 0});
    ZKUnitEntity* scratched = Friend({1, 0, 0});
    ZKUnitEntity* far = Friend({6.6f, 0, 0});
    ZKUnitEntity* tower = Friend({2, 0, 0}, ZKGameDataDefine::ENTITYTYPE_STRUCTURE);
    // All but scratched start from 100. That one lacks only 5, so the healing of more than 60 must
    // stop at its maximum.
    for (ZKUnitEntity* unit : {near, far, tower, weaver})
        unit->Combat()->SetCurrentLifePoint(100);
    scratched->Combat()->SetCurrentLifePoint(scratched->LifePointMax() - 5);
    EXPECT_TRUE(world.Use(1, nullptr));
    world.Step();
    const float life = 100 + 60 + weaver->MagicPointMax() * 0.05f;
    EXPECT_NEAR(near->LifePoint(), life, 0.1f);
    EXPECT_NEAR(weaver->LifePoint(), life, 0.1f);
    EXPECT_EQ(scratched->LifePoint(), scratched->LifePointMax());
    // Allows for a little life gained otherwise within the step, while still ruling out the
    // healing itself.
    EXPECT_LT(far->LifePoint(), 101);
    EXPECT_LT(tower->LifePoint(), 101);
}

TEST_F(Jiknyeo, HastensHerSideAndBringsItOutOfHiding) {
    ZKUnitEntity* near = Friend({5, 0, 0});
    ZKUnitEntity* far = Friend({5.1f, 0, 0});
    const float speed = near->MoveSpeed();
    Hide(near);
    EXPECT_TRUE(world.Use(2, nullptr));
    // The haste is there after 2 steps and gone after 79, when the speed must be exactly what it
    // was before.
    world.Step(2);
    EXPECT_FALSE(Hides(near));
    EXPECT_NEAR(near->MoveSpeed(), speed * 1.2f, 0.01f);
    EXPECT_EQ(far->MoveSpeed(), speed);
    world.Step(77);
    EXPECT_EQ(near->MoveSpeed(), speed);
}

TEST_F(Jiknyeo, ThreadsCutEverySecondWhateverStunsHer) {
    ZKUnitEntity* enemy = world.Enemy({5.2f, 0, 0});
    const float pulse = weaver->MagicalDamage() * 0.3f + 15;
    EXPECT_TRUE(world.Use(3, nullptr));
    world.Step();
    EXPECT_NEAR(ChampionWorld::Lost(enemy), pulse, 0.01f);
    weaver->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    // Cuts fall on steps 1, 31, 61, 91, 121, 151 and 181, which makes seven by step 201; the stun
    // set after the first changes nothing.
    world.Step(200);
    EXPECT_NEAR(ChampionWorld::Lost(enemy), 7 * pulse, 0.01f);
    // The change to her mana recovery lasts only as long as the wheel and must not be left on her.
    EXPECT_FALSE(weaver->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::ChangeMPRecoveryRate));
}

TEST_F(Jiknyeo, WheelStopsWithHerDeath) {
    ZKUnitEntity* enemy = world.Enemy({3, 0, 0});
    EXPECT_TRUE(world.Use(3, nullptr));
    world.Step(5);
    weaver->ChangeAliveState(false);
    world.Step();
    EXPECT_FALSE(weaver->BasisBuff()->IsBuffActive(ZKBasisBuffDefine::ChangeMPRecoveryRate));
    // Sixty steps would hold two more cuts, 30 steps apart; her death, unlike a stun, stops them.
    EXPECT_EQ(world.StepsToHit(enemy, 60), 0);
}

TEST_F(Jiknyeo, WebIsForChampionsButOnCampaigns) {
    ZKSkillScriptBase& web = world.Skill<ZKSkillScriptBase>(4);
    ZKUnitEntity* minion = world.Enemy({3, 0, 0}, ZKGameDataDefine::ENTITYTYPE_MINION);
    ZKUnitEntity* enemy = world.Enemy({7.1f, 0, 0});
    GameTerms::Current()->mode = GameTerms::Mode::NormalMatch;
    Hide(enemy);
    world.Step();
    // The minion at 3 is well within reach but does not count here, and the champion at 7.1 is
    // just outside. At 7 the same champion makes the web available and is revealed in that step.
    EXPECT_FALSE(web.IsSkillAvailable);
    EXPECT_TRUE(Hides(enemy));
    enemy->SetPosition({7, 0, 0});
    world.Step();
    EXPECT_TRUE(web.IsSkillAvailable);
    EXPECT_FALSE(Hides(enemy));

    const float damage = 150 + weaver->PhysicalDamage() * 0.5f;
    // The minion stays in reach throughout, so only the mode can make the difference: it goes free
    // in the match and is bound in the campaign.
    for (const auto& [mode, bindsMinions] :
         {std::pair(GameTerms::Mode::NormalMatch, false), {GameTerms::Mode::Campaign, true}}) {
        GameTerms::Current()->mode = mode;
        // Restores the enemy so that the second round does not add to the loss of the first.
        ChampionWorld::Heal(enemy);
        EXPECT_TRUE(world.Use(web));
        world.Step();
        EXPECT_NEAR(ChampionWorld::Lost(enemy), damage, 0.01f);
        EXPECT_TRUE(IsStunned(enemy));
        EXPECT_EQ(IsStunned(minion), bindsMinions);
        // Waits out the stun, so the next round can tell its own from this one.
        world.Step(50);
        EXPECT_FALSE(IsStunned(enemy));
    }
}
