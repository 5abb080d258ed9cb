/*
 * Checks how the entity manager keeps units: finding them by ID, switching them on and off at once
 * or after a delay, picking a switched-off one for reuse, and stepping them. Delayed switches wait
 * in the manager and are carried out by world.Step(), which passes 1/30 s, so the tests count
 * steps to see when one falls due. The last test covers which teams a unit takes for enemies.
 */
#include <gtest/gtest.h>

#include "support/TestWorld.h"

using ActivationType = ZKEntityObject::ActivationType;

namespace {

struct EntityManagerTest : testing::Test {
    TestWorld world;
    // Refers into world, so it has to be declared after it.
    ZKEntityManager& manager = *world.world.EntityManager();
};

}  // namespace

TEST_F(EntityManagerTest, FindsWhatItIsAskedFor) {
    ZKUnitEntity* minion = world.Minion(GameTerms::Red);
    auto* other = engine::Object::Make("Other")->Add<ZKEntityObject>();
    EXPECT_TRUE(manager.AddEntity(7, other));
    EXPECT_FALSE(manager.AddEntity(8, nullptr));
    EXPECT_EQ(manager.GetEntityByID(minion->instanceID), minion);
    // The plain lookup returns units only; the entity is there, as the typed lookup on the next
    // line shows.
    EXPECT_EQ(manager.GetEntityByID(7), nullptr);  // no unit
    EXPECT_EQ(manager.GetEntityByID<ZKEntityObject>(7), other);
    EXPECT_EQ(manager.GetEntityByID(-1), nullptr);
}

TEST_F(EntityManagerTest, CarriesOutOneActivationAStep) {
    ZKUnitEntity* first = world.Minion(GameTerms::Red);
    ZKUnitEntity* second = world.Minion(GameTerms::Red);
    ZKUnitEntity* later = world.Minion(GameTerms::Red);
    manager.EnableEntity(99, 0.01f, true);  // no such unit: it waits and holds up nobody
    manager.DeactivateEntity(later, 10);
    // Both are due in the second step, as 1/30 s is less than 0.05 s and 2/30 s is more. Only one
    // is carried out in a step, so second has to wait for the third. The entry of 10 s was made
    // earlier and must not block them.
    manager.DeactivateEntity(first, 0.05f);
    manager.DeactivateEntity(second, 0.05f);
    EXPECT_EQ(first->CurrentActivation(), ActivationType::WaitToDeactivate);
    EXPECT_TRUE(first->object->Visible());
    world.Step();
    EXPECT_EQ(first->CurrentActivation(), ActivationType::WaitToDeactivate);
    world.Step();
    EXPECT_EQ(first->CurrentActivation(), ActivationType::Deactivated);
    EXPECT_FALSE(first->object->Visible());
    EXPECT_EQ(second->CurrentActivation(), ActivationType::WaitToDeactivate);
    world.Step();
    EXPECT_EQ(second->CurrentActivation(), ActivationType::Deactivated);
    EXPECT_EQ(later->CurrentActivation(), ActivationType::WaitToDeactivate);
}

TEST_F(EntityManagerTest, ActivatingAtOnceForgetsWhatWaits) {
    ZKUnitEntity* unit = world.Minion(GameTerms::Red);
    manager.DeactivateEntity(unit, 0.05f);
    manager.ActivateEntity(unit);
    // Five steps are about 0.17 s, well past the 0.05 s of the dropped deactivation.
    world.Step(5);
    EXPECT_EQ(unit->CurrentActivation(), ActivationType::Activated);

    manager.ActivateEntity(unit, 0.05f);
    // A delayed activation hides the unit at once and shows it again when the time is up.
    EXPECT_FALSE(unit->object->Visible());
    world.Step(2);
    EXPECT_TRUE(unit->object->Visible());
    manager.DeactivateEntity(unit, 0);
    EXPECT_EQ(unit->CurrentActivation(), ActivationType::Deactivated);
}

TEST_F(EntityManagerTest, ReusesTheOldestOfItsKind) {
    ZKUnitEntity* blue = world.Minion(GameTerms::Blue);
    ZKUnitEntity* dying = world.Minion(GameTerms::Red);
    ZKUnitEntity* first = world.Minion(GameTerms::Red);
    ZKUnitEntity* second = world.Minion(GameTerms::Red);
    EXPECT_EQ(manager.FindDeactivatedEntity(first->entityCode, GameTerms::Red), nullptr);
    // Switched off in the reverse order of their creation, so the result shows that age decides
    // and not the time of switching off. The two older units must be passed over: blue is of the
    // other team, and dying is still waiting.
    manager.DeactivateEntity(second);
    manager.DeactivateEntity(first);
    manager.DeactivateEntity(blue);
    manager.DeactivateEntity(dying, 3);
    EXPECT_EQ(manager.FindDeactivatedEntity(first->entityCode, GameTerms::Red), first);
}

TEST_F(EntityManagerTest, StepsUnitsThatJoinMeanwhile) {
    struct Summoner : ZKEntityObject {
        void UpdateStep(float) override {
            ++steps;
            if (!child) manager->AddEntity(2, child = engine::Object::Make("Child")->Add<Summoner>());
            // The child counts as its own child, so it summons nothing when it is stepped; its
            // manager is null.
            child->child = child;
        }
        ZKEntityManager* manager = nullptr;
        Summoner* child = nullptr;
        int steps = 0;
    };
    auto* parent = engine::Object::Make("Parent")->Add<Summoner>();
    parent->manager = &manager;
    manager.AddEntity(1, parent);
    world.Step();
    // The child joined while the manager was going through its entities, and it was stepped in
    // that same step.
    EXPECT_EQ(parent->child->steps, 1);
}

TEST_F(EntityManagerTest, TellsFriendFromFoe) {
    ZKUnitEntity* blue = world.Hero(GameTerms::Blue);
    ZKUnitEntity* red = world.Hero(GameTerms::Red);
    ZKUnitEntity* monster = world.Monster();
    EXPECT_TRUE(blue->IsEnemy(red));
    EXPECT_FALSE(blue->IsEnemy(blue));
    EXPECT_FALSE(blue->IsEnemy(nullptr));
    EXPECT_TRUE(blue->IsEnemy(monster));
    // Enmity is not mutual: a hero may take a monster for an enemy while the monster does not
    // return it.
    EXPECT_FALSE(monster->IsEnemy(blue));
    for (auto* each : {blue, red, monster})
        EXPECT_FALSE(each->IsEnemy(GameTerms::Neutral));
    EXPECT_TRUE(red->IsEnemy(GameTerms::Blue));
}
