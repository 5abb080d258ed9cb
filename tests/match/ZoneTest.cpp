/*
 * Checks the areas of the map that act on whoever stands in them: the sanctuary, which heals its
 * own side and kills intruders, and the bushes, which hide units. Both are boxes made by Area and
 * put into the lists of the world, which looks after them as the fixture steps. They look only at
 * intervals, the sanctuary once a second and the bushes once a turn, so the tests count single
 * steps around those moments.
 */
#include <gtest/gtest.h>

#include "combat/FightWorld.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ZKResInfo_TerrainMap.h"
#include "engine/scene/Physics.h"
#include "match/Battlefield.h"
#include "match/BushZone.h"
#include "match/ZKGamePlay_TeamInfo.h"
#include "match/ZKHealingZone.h"
#include "sim/ZKComponent_Achievement.h"

using engine::Vector3;

namespace {

struct ZoneTest : testing::Test {
    Battlefield field;
    TestWorld& fixture = field.fixture;
    ZKGameWorld& world = fixture.world;

    // Heroes walk at 3, which makes the 6 in a sanctuary twice their usual speed.
    ZoneTest() { FightWorld::Add(ZKGameDataDefine::ENTITYTYPE_HERO)->status.SetMoveSpeed(0, 3); }

    static engine::Object* Area(Vector3 place, Vector3 size) {
        engine::Object* area = engine::Object::Make("Area");
        area->SetPosition(place);
        // The box lies around the place: a size of 6 reaches 3 to each side, a size of 4 reaches
        // 2.
        area->Add<engine::BoxCollider>()->size = size;
        return area;
    }
    /// Around the origin, Blue's.
    ZKHealingZone& Sanctuary() {
        world.healingZones[0] = std::make_unique<ZKHealingZone>();
        world.healingZones[0]->Initialize(Area({}, {6, 4, 6}), GameTerms::Blue);
        return *world.healingZones[0];
    }
    BushZone& Bush(Vector3 place) {
        BushZone& bush = *world.bushZones.emplace_back(std::make_unique<BushZone>());
        // The number of a bush is its index in the list, taken after it has been added; units
        // carry it as their BushNumber.
        bush.Initialize(Area(place, {4, 4, 4}), static_cast<int>(world.bushZones.size()) - 1);
        return bush;
    }
    // A turn has six steps, in one of which the bushes are looked at.
    void Turn() { fixture.Step(6); }
    static bool IsHealed(const ZKUnitEntity* hero) { return hero->Buff()->IsBuffActive(ZKBuffDefine::HealingZone); }
};

}  // namespace

TEST_F(ZoneTest, ASanctuaryReceivesItsHeroesOnceASecond) {
    ZKHealingZone& zone = Sanctuary();
    ZKUnitEntity *hero = fixture.Hero(GameTerms::Blue), *minion = fixture.Minion(GameTerms::Blue);
    // Thirty steps are a second, and the zone receives nobody before the 31st.
    fixture.Step(30);
    EXPECT_FALSE(IsHealed(hero));
    fixture.Step(1);
    EXPECT_TRUE(IsHealed(hero) && hero->isInSantuaryArea);
    EXPECT_EQ(hero->MoveSpeed(), 6);
    EXPECT_FALSE(IsHealed(minion));

    // Far outside now, but he counts as inside until the next look, 30 steps on.
    hero->SetPosWithRenderer({9, 0, 0});
    fixture.Step(29);
    EXPECT_TRUE(hero->isInSantuaryArea);
    fixture.Step(1);
    EXPECT_FALSE(hero->isInSantuaryArea);
    EXPECT_TRUE(zone.enterUnitList.empty());
    // The speed lasts 60 steps after he has left: at 58 he still has it, at 63 it is gone.
    fixture.Step(58);
    EXPECT_EQ(hero->MoveSpeed(), 6) << "fast for two seconds more";
    fixture.Step(5);
    EXPECT_EQ(hero->MoveSpeed(), 3);

    hero->SetPosWithRenderer({});
    fixture.Step(30);
    EXPECT_TRUE(IsHealed(hero));
}

TEST_F(ZoneTest, SanctuariesOfTheBridgeOnlyHeal) {
    // Set before the zone is made. The map information is const to its users, hence the cast.
    std::const_pointer_cast<ZKResInfo_TerrainMap>(world.TerrainMap()->mapInformation)->code = 101;
    Sanctuary();
    const ZKUnitEntity* hero = fixture.Hero(GameTerms::Blue);
    fixture.Step(31);
    EXPECT_TRUE(IsHealed(hero));
    EXPECT_EQ(hero->MoveSpeed(), 3);
}

TEST_F(ZoneTest, IntrudersDieByTheCitadel) {
    Sanctuary();
    ZKUnitEntity *intruder = fixture.Hero(GameTerms::Red), *other = fixture.Hero(GameTerms::Red, {9, 0, 0});
    // Long enough for one look of the zone and a few steps more.
    fixture.Step(33);
    EXPECT_TRUE(intruder->IsDead()) << "without a citadel too";
    EXPECT_TRUE(other->IsAlive());
    EXPECT_EQ(world.GetTeamInfoByForce(GameTerms::Blue)->killCount, 0);

    // A death by the zone counts as Blue's kill only when there is a citadel to take the credit.
    world.GetTeamInfoByForce(GameTerms::Blue)->citadel = fixture.Structure(GameTerms::Blue, {20, 0, 0});
    other->SetPosWithRenderer({2, 0, 2});
    fixture.Step(33);
    EXPECT_TRUE(other->IsDead());
    EXPECT_EQ(world.GetTeamInfoByForce(GameTerms::Blue)->killCount, 1);
}

TEST_F(ZoneTest, BushesHideUntilBothSidesStandInThem) {
    BushZone& bush = Bush({});
    ZKUnitEntity *own = fixture.Hero(GameTerms::Blue), *ally = fixture.Minion(GameTerms::Blue, {1, 0, 0});
    ZKUnitEntity *enemy = fixture.Hero(GameTerms::Red, {5, 0, 0}), *monster = fixture.Monster();
    // One letter for each unit, in the order own, ally, enemy, monster: a dot outside, h hidden in
    // a bush, s in a bush but seen.
    const auto hidden = [&] {
        std::string text;
        for (const ZKUnitEntity* unit : {own, ally, enemy, monster})
            text += unit->BushNumber() == -1 ? '.' : unit->IsHideBush() ? 'h' : 's';
        return text;
    };
    fixture.Step(3);
    EXPECT_EQ(hidden(), "....");
    fixture.Step(1);
    EXPECT_EQ(hidden(), "hh..") << "looked at in the fourth step of a turn; monsters are always seen";
    enemy->SetPosWithRenderer({1, 0, 1});
    Turn();
    EXPECT_EQ(hidden(), "sss.");
    own->SetPosWithRenderer({5, 0, 0});
    Turn();
    EXPECT_EQ(hidden(), ".ss.") << "the ally still looks at the enemy";
    ally->SetPosWithRenderer({5, 0, 0});
    Turn();
    EXPECT_EQ(hidden(), "..h.");
    // The others have left, so he is the only one the bush still holds, and hidden since nobody
    // hostile is with him.
    EXPECT_EQ(bush.IncludedUnits(), std::vector{enemy});
}

TEST_F(ZoneTest, WhoStandsInTwoBushesBelongsToTheFirst) {
    // The left bush covers x from -2 to 2, the right one from 1 to 5. So 1.5 lies in both, 4 only
    // in the right one and 0 only in the left.
    const BushZone &left = Bush({}), &right = Bush({3, 0, 0});
    ZKUnitEntity *both = fixture.Hero(GameTerms::Blue, {1.5f, 0, 0}), *late = fixture.Hero(GameTerms::Blue, {4, 0, 0});
    Turn();
    EXPECT_EQ(left.IncludedUnits(), std::vector{both});
    EXPECT_EQ(right.IncludedUnits(), std::vector{late});
    late->SetPosWithRenderer({1.5f, 0, 0});
    Turn();
    EXPECT_EQ(late->BushNumber(), 1) << "it has not left the other one";
    late->SetPosWithRenderer({0, 0, 0});
    Turn();
    // Two turns give him time to leave the one bush and be taken in by the other.
    Turn();
    EXPECT_EQ(late->BushNumber(), 0);
    EXPECT_TRUE(right.IncludedUnits().empty());
}
