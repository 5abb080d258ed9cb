/*
 * Tests how a unit drives its components and what it shows to the player. Components register with
 * their unit when they are added, and are then initialized, stepped and told of events by it.
 * Probe components, or real ones with an overridden UpdateStep, write down what reaches them. The
 * bush tests keep apart two things that are easily confused: whether a unit is hidden, which is
 * part of the match state, and its visible state, which depends on the player's team and is
 * renewed by a step.
 */
#include <gtest/gtest.h>

#include "ai/ZKComponent_AI.h"
#include "combat/ZKComponent_BasisBuff.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/ZKComponent_Combat.h"
#include "engine/draw/Camera.h"
#include "map/Component_Fog.h"
#include "map/ZKComponent_MoveControl.h"
#include "map/ZKComponent_Pathfinder.h"
#include "map/ZKComponent_SelfTileUpdator.h"
#include "match/BushZone.h"
#include "sim/ProbeComponent.h"
#include "skills/ZKComponent_Skill.h"
#include "support/TestWorld.h"

using VisibleState = ZKUnitEntity::VisibleState;

namespace {

struct UnitEntityTest : testing::Test {
    TestWorld world;

    void SetBushes(int count) {
        for (int i = 0; i < count; ++i)
            world.world.bushZones.push_back(std::make_unique<BushZone>());
    }
    // A bush stay is kept in two places, the unit's bush number and the zone's list of units, so
    // both have to change together.
    void Enter(ZKUnitEntity* unit, int bush) {
        unit->EnterBush(bush);
        world.world.GetBush(bush)->includedUnits.push_back(unit);
    }
    void Leave(ZKUnitEntity* unit) {
        // Has to come before ExitBush, while the unit still knows its bush number.
        world.world.RemoveUnitOnBush(unit->BushNumber(), unit);
        unit->ExitBush();
    }
};

template <class T>
struct Counting : T {
    // Replaces the component's own step, so what is tested is when the unit calls it and not what
    // it does.
    void UpdateStep(float) override { steps.push_back(ZKFixedUpdator::Singleton()->CurrentStep()); }
    std::vector<int> steps;
};

}  // namespace

TEST_F(UnitEntityTest, InitializesAndResetsItsComponents) {
    auto* unit = engine::Object::Make("Unit")->Add<ZKUnitEntity>();
    auto* model = engine::Object::Make("AnimationModel", unit->object);
    // Sits on a child object and still finds its unit, but is not initialized before the unit is.
    auto* probe = model->Add<ProbeComponent>();
    EXPECT_EQ(probe->unitEntity, unit);
    EXPECT_EQ(probe->initialized, 0);
    unit->Initialize();
    EXPECT_EQ(probe->initialized, 1);
    unit->Activate(ZKEntityObject::ActivationType::Activated);
    unit->Activate(ZKEntityObject::ActivationType::WaitToDeactivate);
    unit->Activate(ZKEntityObject::ActivationType::Deactivated);
    // Three changes of activation lead to a single reset.
    EXPECT_EQ(probe->resets, 1);

    auto* late = unit->object->Add<ProbeComponent>();
    // The unit is initialized already, so a component added now is initialized at once.
    EXPECT_EQ(late->initialized, 1);
    EXPECT_EQ(unit->ComponentList()[ZKComponentBase::ITEM], late);
    unit->object->Remove(late);
    // The slot is checked after a frame, by which time the removal has taken effect.
    world.app.Frame(0.02f);
    EXPECT_EQ(unit->ComponentList()[ZKComponentBase::ITEM], nullptr);
}

/// A part of a unit that only notes its turn.
template <class T>
struct Listed : T {
    bool Initialize() override { return true; }
    void UpdateStep(float) override { order->push_back(this->type); }
    // There is one pointer per part type, set by AddListed to the test's local vector, which
    // therefore has to outlive the steps of these parts.
    static inline std::vector<int>* order = nullptr;
};

// Sets the pointers before it adds the first part, so that no part can step without one.
template <class... Parts>
static void AddListed(engine::Object* unit, std::vector<int>& order) {
    ((Listed<Parts>::order = &order), ...);
    (unit->Add<Listed<Parts>>(), ...);
}

TEST_F(UnitEntityTest, PartsStepInAnOrderOfTheirOwn) {
    using Part = ZKComponentBase;
    std::vector<int> order;
    ZKUnitEntity* unit = world.Hero(GameTerms::Blue);
    // Added in the reverse of the expected order, so that the order of adding cannot pass for the
    // right one. Nine parts go in but eight entries come out: the two buff parts yield a single
    // BUFF.
    AddListed<Component_Fog, ZKComponent_Buff, ZKComponent_BasisBuff, ZKComponent_Skill, ZKComponent_Combat,
              ZKComponent_Pathfinder, ZKComponent_AI, ZKComponent_SelfTileUpdator, ZKComponent_MoveControl>(
        unit->object, order);
    world.Step();
    EXPECT_EQ(order, (std::vector{Part::MOVE_CONTROL, Part::SELF_TILE_UPDATOR, Part::AI, Part::PATHFINDING,
                                  Part::COMBAT, Part::SKILL, Part::BUFF, Part::FOG}));
}

TEST_F(UnitEntityTest, OnlyChampionsThinkInEveryStep) {
    auto* hero = world.Hero(GameTerms::Blue)->object->Add<Counting<ZKComponent_AI>>();
    auto* minion = world.Minion(GameTerms::Blue)->object->Add<Counting<ZKComponent_AI>>();
    world.Step(6);
    EXPECT_EQ(hero->steps, (std::vector{0, 1, 2, 3, 4, 5}));
    // Minions think in every third step, twice a turn, while champions think in all six.
    EXPECT_EQ(minion->steps, (std::vector{1, 4}));
}

TEST_F(UnitEntityTest, OnlySkillsGoOnWhileDeactivated) {
    ZKUnitEntity* unit = world.Hero(GameTerms::Blue);
    auto* ai = unit->object->Add<Counting<ZKComponent_AI>>();
    auto* skill = unit->object->Add<Counting<ZKComponent_Skill>>();
    world.world.EntityManager()->DeactivateEntity(unit);
    world.Step(2);
    EXPECT_EQ(skill->steps.size(), 2u);
    EXPECT_TRUE(ai->steps.empty());
    // A deactivated unit without a skill component must get through the step as well.
    world.world.EntityManager()->DeactivateEntity(world.Minion(GameTerms::Blue));  // has none
    world.Step();
}

TEST_F(UnitEntityTest, TellsItsComponentsOfLifeAndDeath) {
    ZKUnitEntity* unit = world.Minion(GameTerms::Blue);
    auto* probe = unit->object->Add<ProbeComponent>();
    world.Step();
    // The first argument of the event is the ID of the unit that came to life.
    EXPECT_EQ(probe->heard, std::vector{unit->instanceID});
    unit->ChangeAliveState(true);  // it lives already
    world.Step();
    EXPECT_EQ(probe->heard.size(), 1u);
    unit->ChangeAliveState(false);
    EXPECT_TRUE(unit->IsDead());
    EXPECT_TRUE(unit->IsMinion());
    // Repeating a state tells nothing: of the four calls and the birth, only the birth and the
    // first death are heard.
    unit->ChangeAliveState(false);
    world.Step();
    EXPECT_EQ(probe->heard.size(), 2u);
}

TEST_F(UnitEntityTest, BushesHideUntilBothTeamsStandInThem) {
    SetBushes(2);
    ZKUnitEntity* blue = world.Hero(GameTerms::Blue);
    ZKUnitEntity* friendOfBlue = world.Minion(GameTerms::Blue);
    ZKUnitEntity* red = world.Hero(GameTerms::Red);
    ZKUnitEntity* elsewhere = world.Hero(GameTerms::Red);
    auto hidden = [&] { return std::vector{blue->IsHideBush(), friendOfBlue->IsHideBush(), red->IsHideBush()}; };
    // The visible state is worked out during a step, so one is made before reading it.
    auto seen = [&] {
        world.Step();
        return std::vector{blue->visibleState, red->visibleState};
    };
    // Stands alone in the other bush throughout, to show that what happens in bush 1 does not
    // reveal it.
    Enter(elsewhere, 0);
    Enter(blue, 1);
    Enter(friendOfBlue, 1);
    // Blue units alone in the bush are hidden, yet their own team sees them as transparent.
    EXPECT_EQ(hidden(), (std::vector{true, true, false}));
    EXPECT_EQ(seen(), (std::vector{VisibleState::Transparent, VisibleState::Normal}));

    // Each round ends with the units where they began. Blue comes last because the checks after
    // the loop look at a Red unit from Blue's side.
    for (GameTerms::Team team : {GameTerms::Red, GameTerms::Blue}) {  // whoever plays: the state is the same
        GameTerms::Current()->team = team;
        Enter(red, 1);
        EXPECT_EQ(hidden(), (std::vector{false, false, false}));
        EXPECT_EQ(seen(), (std::vector{VisibleState::Transparent, VisibleState::Transparent}));
        Leave(blue);
        // One unit per team is enough: the minion and red still reveal each other.
        EXPECT_EQ(hidden(), (std::vector{false, false, false}));
        Leave(friendOfBlue);
        // Left alone in the bush, red is now the hidden one.
        EXPECT_EQ(hidden(), (std::vector{false, false, true}));
        Enter(blue, 1);
        Enter(friendOfBlue, 1);
        Leave(red);
        EXPECT_EQ(hidden(), (std::vector{true, true, false}));
    }
    EXPECT_TRUE(elsewhere->IsHideBush());
    EXPECT_EQ(elsewhere->visibleState, VisibleState::Hide);
    EXPECT_FALSE(elsewhere->isUIVisible);
}

TEST_F(UnitEntityTest, TheTargetStandsOutUnlessItIsHidden) {
    SetBushes(1);
    ZKUnitEntity* blue = world.Hero(GameTerms::Blue);
    ZKUnitEntity* red = world.Hero(GameTerms::Red);
    world.world.Target = red;
    Enter(red, 0);
    world.Step();
    // Being hidden outranks being the target, so a selection does not betray a unit in a bush.
    EXPECT_EQ(red->visibleState, VisibleState::Hide);
    Enter(blue, 0);
    world.Step();
    // With both teams in the bush red is revealed, and being the target outranks the transparent
    // look.
    EXPECT_EQ(red->visibleState, VisibleState::Seleted);
    Leave(red);
    Leave(blue);
    world.Step();
    EXPECT_EQ(red->visibleState, VisibleState::Seleted) << "in the open";
    EXPECT_EQ(blue->visibleState, VisibleState::Normal);
    // A dead target loses its highlight although Target still points to it.
    red->ChangeAliveState(false);
    world.Step();
    EXPECT_EQ(red->visibleState, VisibleState::Normal);
}

TEST_F(UnitEntityTest, AsksTheCameraOnceATurn) {
    engine::Object* camera = engine::Object::Make("Camera");
    camera->SetTag("MainCamera");
    camera->Add<engine::Camera>();
    ZKUnitEntity* unit = world.Minion(GameTerms::Blue);
    EXPECT_TRUE(unit->VisibleToCamera());
    unit->SetPosition({100, 0, 0});
    // The unit is far away by now, but the answer from before is kept.
    EXPECT_TRUE(unit->VisibleToCamera());
    // Six steps are a full turn, after which the camera is asked again and the new position
    // counts.
    world.Step(6);
    EXPECT_FALSE(unit->VisibleToCamera());
}
