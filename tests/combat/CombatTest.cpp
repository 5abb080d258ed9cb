/*
 * Checks the numbers a unit fights with: life, damage and speed computed from level, champion
 * grade, modifiers, upgrades and items, then regeneration, supplies, experience, leaving the field
 * after death, and notifications. Each test builds its own FightWorld, sets base values before the
 * hero is made where it needs them, and drives the combat component directly or by world steps.
 * Units have 1000 life unless a test sets another base, and many expected values build on that.
 */
#include "combat/ZKComponent_Combat.h"

#include <gtest/gtest.h>

#include "combat/FightWorld.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "match/ZKScene_GamePlay.h"
#include "sim/Component_Feature.h"
#include "sim/ZKComponent_Inventory.h"
#include "tutorial/TutorialManager.h"

using Define = ZKBasisBuffDefine;
using Value = Define::ValueType;

TEST(CombatTest, GrowsWithTheLevel) {
    FightWorld world;
    world.heroes->status.SetLife(0, 600);
    world.heroes->status.SetAttackSpeed(0, 0.8f);
    world.heroes->lvUpStatus.SetLife(0, 80);
    world.heroes->lvUpStatus.SetAttackSpeed(0, 2);
    ZKComponent_Combat& combat = *world.Hero(GameTerms::Blue)->Combat();
    EXPECT_EQ(combat.CurrentLifePoint(), 600);
    EXPECT_FLOAT_EQ(combat.DefaultSkillProcessTime(), 1.25f);
    // Level 5 is four rises above level 1: 600 + 4 * 80 = 920 life, and 0.8 * (1 + 4 * 2%) = 0.864
    // attack speed. The second pass shows that values are computed from the base again rather than
    // added up.
    for (int i = 0; i < 2; ++i) {
        combat.SetUnitStatus(5);
        EXPECT_EQ(combat.CurrentLifePoint(), 920);
        EXPECT_FLOAT_EQ(1 / combat.CurrentAttackSpeedRate(), 0.864f);
    }
}

TEST(CombatTest, ChampionsAddTheirGradeAndLevel) {
    // The same champion, grade 3 and level 11, gets 14 in the campaign, half of that in ranked
    // solo and an eighth in a normal match with an empty rule. Champion level 1 or grade 0 earns
    // nothing.
    const struct {
        GameTerms::Mode mode;
        GameTerms::Rule rule;
        int grade, champLevel;
        float bonus;
    } cases[] = {
        {GameTerms::Mode::NormalMatch, GameTerms::RankSolo, 3, 11, 7},
        {GameTerms::Mode::NormalMatch, {}, 3, 11, 1.75f},
        {GameTerms::Mode::Campaign, {}, 3, 11, 14},
        {GameTerms::Mode::Campaign, {}, 3, 1, 0},
        {GameTerms::Mode::Campaign, {}, 0, 11, 0},
        {GameTerms::Mode::Campaign, {}, 9, 11, 25},
        {GameTerms::Mode::Campaign, {}, -1, 11, 0},
    };
    FightWorld world;
    world.heroes->levelHP = 10;
    world.heroes->levelAD = 2;
    world.heroes->levelAP = 3;
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    // One hero runs through all rows, so each bonus must replace the last. With 14, life is 1000 +
    // 14 * 10 = 1140 and the damages are 28 and 42.
    for (const auto& each : cases) {
        GameTerms::Current()->mode = each.mode;
        GameTerms::Current()->rule = each.rule;
        hero->cGrade = each.grade;
        hero->cLevel = each.champLevel;
        hero->Combat()->SetUnitStatus(7);
        EXPECT_FLOAT_EQ(hero->LifePointMax(), 1000 + each.bonus * 10) << each.bonus;
        EXPECT_FLOAT_EQ(hero->PhysicalDamage(), each.bonus * 2) << each.bonus;
        EXPECT_FLOAT_EQ(hero->MagicalDamage(), each.bonus * 3) << each.bonus;
    }
}

TEST(CombatTest, SumsModifiersUpgradesAndItems) {
    FightWorld world;
    world.heroes->status.SetMoveSpeed(0, 4);
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    hero->Combat()->SetCurrentLifePoint(500);
    hero->Inventory()->itemStatus->SetLife(0, 140);
    hero->Feature()->featureStatus.SetLife(0, 50);
    hero->level = 7;
    // Maximum life is 1000 + 50 + 140 / 2 = 1120. The hero was at half, and that share is kept:
    // 560. Speed is 4 * 0.7 = 2.8.
    const int slow = hero->BasisBuff()->ApplyBasicBuff(Define::ChangeMoveSpeed, Value::AddPercent, -30);
    EXPECT_EQ(hero->LifePointMax(), 1120);  // half of the items at level 7
    EXPECT_EQ(hero->LifePoint(), 560);
    EXPECT_FLOAT_EQ(hero->MoveSpeed(), 2.8f);

    // In the campaign the items count in full: 1000 + 50 + 140 = 1190.
    GameTerms::Current()->mode = GameTerms::Mode::Campaign;
    hero->BasisBuff()->RemoveBuff(slow);
    EXPECT_EQ(hero->LifePointMax(), 1190);
    EXPECT_EQ(hero->MoveSpeed(), 4);

    // 0 of 0 stays 0 until the unit is reset.
    hero->Combat()->SetCurrentLifePointMax(0);
    hero->Combat()->SetCurrentLifePoint(0);
    // The share of life to keep would be 0 divided by 0 here.
    hero->Combat()->RecalculateStatus(false);
    EXPECT_EQ(hero->LifePoint(), 0);
    hero->Combat()->Reset();
    EXPECT_EQ(hero->LifePoint(), 1190);
}

TEST(CombatTest, RegeneratesOnEvery31stStepWithoutAChange) {
    FightWorld world;
    world.heroes->status.SetLife(0, 100);
    world.heroes->status.SetRegenerateLife(0, 5);
    world.heroes->status.SetRegenerateMagic(0, 80);
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    hero->Combat()->SetCurrentLifePoint(90);
    hero->Combat()->SetCurrentMagicPoint(10);
    world.Step(30);
    EXPECT_EQ(hero->LifePoint(), 90);
    world.Step();
    EXPECT_EQ(hero->LifePoint(), 95);
    EXPECT_EQ(hero->MagicPoint(), 90);
    world.Step(20);
    hero->Combat()->SetCurrentLifePoint(94);  // a hit starts the count again, the same value doesn't
    world.Step(5);
    hero->Combat()->SetCurrentLifePoint(94);
    // That makes 30 steps since the hit, one short of the next life. Magic kept its own count,
    // came due within these 50 steps, and 90 + 80 stopped at the maximum of 100.
    world.Step(25);
    EXPECT_EQ(hero->LifePoint(), 94);
    EXPECT_EQ(hero->MagicPoint(), 100);
    world.Step();
    EXPECT_EQ(hero->LifePoint(), 99);

    hero->Combat()->SetCurrentLifePoint(50);
    hero->ChangeAliveState(false);
    world.Step(40);
    EXPECT_EQ(hero->LifePoint(), 50);
}

TEST(CombatTest, HeroesPickUpSupplies) {
    FightWorld world;
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    world.Minion(GameTerms::Red, {9, 0, 0});
    auto& items = world.world.supplyItems;
    // Slot 0 is just out of reach, which ends between 1.4 and 1.42. Slot 1 lies right under the
    // minion, which must not take it.
    items[0] = {nullptr, {1.42f, 0, 0}};
    items[1] = {nullptr, {9, 0, 0}};
    hero->Combat()->SetCurrentLifePoint(100);
    world.Step();
    EXPECT_EQ(hero->LifePoint(), 100);
    EXPECT_TRUE(items[0] && items[1]);

    items[0]->position = {1.4f, 0, 0};
    items[1]->position = {};
    // Both are now in reach, but a step takes just one, here the lower slot, for 300 life.
    world.Step();
    EXPECT_EQ(hero->LifePoint(), 400);
    EXPECT_TRUE(!items[0] && items[1]);
    hero->Combat()->SetCurrentLifePoint(900);
    world.Step();
    EXPECT_EQ(hero->LifePoint(), 1000);
    EXPECT_EQ(hero->Combat()->usedSupplyItemCount, 2);
}

TEST(CombatTest, CountsExperienceWithinTheLevel) {
    FightWorld world;
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    ZKComponent_Combat& combat = *hero->Combat();
    const auto expect = [&](int required, int accumulated, int level, int experience) {
        EXPECT_EQ(combat.RequiredExperienceToNextLevel(), required);
        EXPECT_EQ(combat.AccumulatedCurrentLevelExperience(), accumulated);
        EXPECT_EQ(hero->level, level);
        EXPECT_EQ(hero->experience, experience);
    };
    // Half of 980 is 490, so level 13 begins at 7450 - 490 = 6960 in total. A total of 7000 then
    // leaves 40.
    combat.SetLevel(13, 0.5f);
    expect(980, 490, 13, 7450);
    hero->experience = 7000;
    combat.SetLevel(13);
    expect(980, 40, 13, 7000);
    // Level 14 is reached at 6960 + 980 = 7940. Setting it leaves the figures of level 13 in
    // place, and even a given share changes nothing.
    hero->level = 14;
    hero->experience = 7940;
    combat.SetLevel(14);
    combat.SetLevel(14, 0.5f);
    expect(980, 40, 14, 7940);
    // A total below the start of the level counts as 0 within it, not as a negative amount.
    hero->experience = 0;
    combat.SetLevel(5);
    EXPECT_EQ(combat.AccumulatedCurrentLevelExperience(), 0);
}

TEST(CombatTest, TheDeadLeaveTheFieldAfterAWhile) {
    FightWorld world;
    ZKUnitEntity* entking = world.Structure(GameTerms::Red);
    entking->formCode = ZKGameDataDefine::Entking;
    const std::pair<ZKUnitEntity*, float> cases[] = {
        {world.Hero(GameTerms::Blue), 3}, {world.Minion(GameTerms::Blue), 1.5f}, {entking, 2}, {world.Monster(), 3}};
    auto& waiting = world.world.EntityManager()->contActivationInfo;
    ZKEventObject death;
    death.eventType = ZKEventDefine::OnDeath;
    for (const auto& [unit, delay] : cases) {
        // Death puts the unit in a queue to be switched off after its delay. The queue is cleared
        // after each case, so waiting[0] belongs to the unit at hand.
        unit->Combat()->OnEvent(death);
        ASSERT_EQ(waiting.size(), 1u) << delay;
        EXPECT_EQ(waiting[0].entityID, unit->instanceID);
        EXPECT_EQ(waiting[0].delayTime, delay);
        EXPECT_FALSE(waiting[0].enable);
        waiting.clear();
    }
    // Neither of these is queued: an ordinary structure stays activated, while the seller is
    // deactivated at once.
    ZKUnitEntity* turret = world.Structure(GameTerms::Red);
    ZKUnitEntity* seller = world.Unit(ZKGameDataDefine::ENTITYTYPE_HEROITEM_SELLER, GameTerms::Neutral, {});
    for (ZKUnitEntity* unit : {turret, seller})
        unit->Combat()->OnEvent(death);
    EXPECT_TRUE(waiting.empty());
    EXPECT_EQ(turret->CurrentActivation(), ZKEntityObject::ActivationType::Activated);
    EXPECT_EQ(seller->CurrentActivation(), ZKEntityObject::ActivationType::Deactivated);
}

TEST(CombatTest, TellsObserversOnceAStep) {
    FightWorld world;
    ZKComponent_Combat& combat = *world.Hero(GameTerms::Blue)->Combat();
    int changes = 0, recalculations = 0;
    combat.AddObserver([&](ZKComponent_Combat&) { ++changes; });
    combat.AddObserverForPassive([&](ZKComponent_Combat&) { ++recalculations; });
    world.Step();
    // Of these three calls, one reaches the passive observers, and at once. The other observers
    // wait for a step and then get a single call for all the changes together.
    combat.SetCurrentLifePoint(500);
    combat.BuffStatChanged();
    combat.RecalculateStatus(false);
    EXPECT_EQ(recalculations, 1);
    EXPECT_EQ(changes, 0);
    world.Step(3);
    EXPECT_EQ(changes, 1);
}

TEST(CombatTest, OpponentsInPracticeHaveHalfTheLife) {
    FightWorld world;
    ZKUnitEntity* player = world.Player();
    ZKUnitEntity* enemy = world.Minion(GameTerms::Red);
    TutorialManager::isPlayTutorial() = true;
    TutorialManager::Singleton()->currentTutorial = TutorialManager::TutorialType::Tutorial8;
    // The second pass shows that halving starts from the full value; halving the result again
    // would leave 250.
    for (int i = 0; i < 2; ++i)
        for (ZKUnitEntity* unit : {player, enemy})
            unit->Combat()->BuffStatChanged();
    EXPECT_EQ(player->LifePoint(), 1000);
    EXPECT_EQ(enemy->LifePoint(), 500);
    EXPECT_EQ(enemy->LifePointMax(), 500);
}
