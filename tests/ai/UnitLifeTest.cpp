/*
 * Checks when a unit's life begins and ends for its agent, under stuns, death and activation. An
 * outer agent with the basic unit tree holds an inner role, and both write what happens into one
 * shared string. Each tick runs the outer agent once and returns what was heard, so a test reads
 * as a list of ticks. The last test looks at a real hero's clips instead.
 */
#include <gtest/gtest.h>

#include "ai/AgentWorld.h"
#include "ai/BLUnitAI.h"
#include "ai/HandlersByName.h"
#include "combat/ZKComponent_BasisBuff.h"

using Activation = ZKEntityObject::ActivationType;

namespace {

// Shared by the role, the outer agent and the fixture, so the text shows the order of events
// between the two agents within one tick.
std::string heard;

/// A role that tells when it begins ("+") and when it is ticked ("r").
class Role : public ZKUnitBaseAI {
public:
    explicit Role(ZKUnitEntity* unit) : ZKUnitBaseAI(unit) {
        // Static, so that the design outlives the trees made from it.
        static const BTDesign design{"role", "0 SuperChecker"};
        SetTree(std::make_unique<BehaviourTree>(design, this));
    }
    Handlers FindHandlers(int id) const override { return HandlersByName<Role>(id); }
    void OnUnitAliveProcess() override { heard += "alive "; }
    Result InitSuperCheckerAction(BehaviourTree&) {
        heard += "+";
        return Success;
    }
    // Running keeps the node active, so later ticks give "r " alone. A new "+" means that the role
    // was started again.
    Result TickSuperCheckerAction(BehaviourTree&) {
        heard += "r ";
        return Running;
    }
};

/// An outer agent that tells which clips it plays.
class Outer : public ZKUnitBaseAI {
public:
    explicit Outer(ZKUnitEntity* unit) : ZKUnitBaseAI(unit) {
        SetTree(BLUnitAI::InstantiateTree(BLUnitAI::AICollection_UnitBase, this));
        SetUnitTree(std::make_unique<Role>(unit));
    }
    Handlers FindHandlers(int id) const override { return HandlersByName<Outer>(id); }
    Result TickPlayAnimAction(BehaviourTree& sender) {
        heard += std::string(sender.activeString) + " ";
        // Success at once, so a clip takes no time and the tree goes on in the same tick.
        return Success;
    }
};

struct UnitLife : testing::Test {
    AgentWorld world;
    ZKUnitEntity* unit = world.Minion(GameTerms::Blue);
    Outer agent{unit};

    // The string outlives a test, so leftovers have to be cleared before the next one.
    UnitLife() { heard.clear(); }
    // Runs the agent by hand, without the world, and empties the string so that each call returns
    // the events of one tick.
    std::string Tick() {
        agent.Process();
        return std::exchange(heard, "");
    }
};

}  // namespace

TEST_F(UnitLife, AStunEndsTheLifeAndAnotherBegins) {
    EXPECT_EQ(Tick(), "alive +r ");
    EXPECT_EQ(Tick(), "r ");
    const int stun = unit->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    // The role rests silently while the stun lasts. The end of the old life is heard on the first
    // tick after it, the new beginning on the second.
    for (int i = 0; i < 10; ++i)
        EXPECT_EQ(Tick(), "");
    unit->BasisBuff()->RemoveBuff(stun);
    EXPECT_EQ(Tick(), "Die ");
    EXPECT_EQ(Tick(), "alive +r ");
    EXPECT_EQ(Tick(), "r ");
}

TEST_F(UnitLife, WhoIsStunnedFromTheStartWaits) {
    const int stun = unit->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    // The life begins in spite of the stun, but the role isn't started. One silent tick passes
    // after the stun before it is.
    EXPECT_EQ(Tick(), "alive ");
    EXPECT_EQ(Tick(), "");
    unit->BasisBuff()->RemoveBuff(stun);
    EXPECT_EQ(Tick(), "");
    EXPECT_EQ(Tick(), "+r ");  // without another beginning
    EXPECT_EQ(Tick(), "r ");
    const int second = unit->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
    // Unlike in the test above, the end comes on the first tick of this stun, and the next life
    // begins while it still lasts.
    EXPECT_EQ(Tick(), "Die ");
    EXPECT_EQ(Tick(), "alive ");
    unit->BasisBuff()->RemoveBuff(second);
}

TEST_F(UnitLife, DeathIsSeenAtTheNextTickAndPlaysOnce) {
    Tick();
    unit->ChangeAliveState(false);
    unit->SetCurrentActivation(Activation::WaitToDeactivate);
    // The old role still gets this tick. On the next it is started once more and the death clip
    // plays, then nothing follows however long the unit stays dead.
    EXPECT_EQ(Tick(), "r ");
    EXPECT_EQ(Tick(), "+r Die ");
    EXPECT_EQ(Tick(), "");
    EXPECT_EQ(Tick(), "");

    unit->ChangeAliveState(true);
    unit->SetCurrentActivation(Activation::Activated);
    EXPECT_EQ(Tick(), "");
    EXPECT_EQ(Tick(), "alive +r ");
}

TEST_F(UnitLife, WhoIsAliveButNotActiveStaysOut) {
    unit->SetCurrentActivation(Activation::WaitToActivate);
    // Here the clip comes again on each tick, unlike after a death, and activation lets the life
    // begin on the very next tick.
    EXPECT_EQ(Tick(), "Die ");
    EXPECT_EQ(Tick(), "Die ");
    unit->SetCurrentActivation(Activation::Activated);
    EXPECT_EQ(Tick(), "alive +r ");
}

TEST_F(UnitLife, NobodyAliveLooksDead) {
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    const engine::Clips* clips = world.Animated(hero);
    world.Armed(hero, AgentWorld::Type::Hero);
    world.Step(3);
    for (int times = 0; times < 2; ++times) {
        const int stun = hero->BasisBuff()->ApplyBasicBuff(ZKBasisBuffDefine::Stunned);
        for (int step = 0; step < 20; ++step) {
            // The stun ends halfway, so ten steps under it and ten after it are watched, among
            // them the moment when the old life ends and a new one begins.
            if (step == 10) hero->BasisBuff()->RemoveBuff(stun);
            world.Step();
            ASSERT_FALSE(clips->Playing("Die")) << step;
        }
    }
    hero->ChangeAliveState(false);
    world.Step(5);
    // A real death does play the clip, which shows that the checks above would have noticed it.
    EXPECT_TRUE(clips->Playing("Die"));
}
