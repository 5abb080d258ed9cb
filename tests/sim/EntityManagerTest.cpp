#include <gtest/gtest.h>

#include "support/TestWorld.h"

using ActivationType = ZKEntityObject::ActivationType;

TEST(EntityManager, StepsOnceAliveUnits) {
    TestWorld world;
    ZKUnitEntity* hero = world.Hero(GameInfo::Blue);
    ZKUnitEntity* minion = world.Minion(GameInfo::Red);
    world.Step(7);
    EXPECT_TRUE(hero->IsAlive());
    EXPECT_TRUE(hero->IsEnemy(minion));
}
