/*
 * Checks how a champion under a player's control takes up, interrupts and resumes orders. An order
 * goes into newCommand, becomes currentActiveCommand a step later, and can be put aside in
 * preservedCommand when a skill has to come first. Tests give orders through the agent or through
 * PlayerOrder, step the world and then look at these three slots, at positions, life and the
 * number of casts. The fixture's own tree serves as the argument when a test calls a single action
 * directly.
 */
#include <gtest/gtest.h>

#include "ai/AgentWorld.h"
#include "ai/BLUnitAI.h"
#include "ai/ZKPlayerControlAI.h"
#include "combat/ZKComponent_Buff.h"
#include "combat/buffs/BuffAirFly.h"
#include "combat/buffs/BuffHitFly.h"
#include "combat/buffs/BuffRidicule.h"
#include "combat/buffs/BuffStun.h"
#include "data/EnumNames.h"
#include "hud/input/PlayerOrder.h"
#include "skills/heroes/Hades.h"

using engine::Vector3;
using Command = ZKPlayerControlAI::Command;
using Result = ZKAIBase::Result;

namespace {

/// A player's champion, ready for orders.
struct PlayerControl : testing::Test {
    AgentWorld world;
    // Each of these members is built from the one before it, so their order has to stay: hero,
    // then agent, then tree.
    ZKUnitEntity* hero = world.Armed(world.Hero(GameTerms::Blue), AgentWorld::Type::Player);
    ZKPlayerControlAI* agent = hero->AI()->PlayerControlAI();
    std::unique_ptr<BehaviourTree> tree = BLUnitAI::InstantiateTree(BLUnitAI::AICollection_PlayerControl, agent);
    int casts = 0;
    // Stands in for the skill: the agent calls it when the champion has come into range, and the
    // tests count the calls.
    const ZKPlayerControlAI::OnSkillRange cast = [this] { ++casts; };

    // A life begins without orders, so this first step is taken before a test gives one.
    PlayerControl() { world.Step(); }
    ZKUnitEntity* Enemy(Vector3 place) { return world.Minion(GameTerms::Red, place); }
    void Expect(Command queued, Command current, Command remembered) const {
        EXPECT_EQ(agent->newCommand, queued);
        EXPECT_EQ(agent->currentActiveCommand, current);
        EXPECT_EQ(agent->preservedCommand, remembered);
    }
};

}  // namespace

TEST_F(PlayerControl, RemembersWhatASkillInterrupts) {
    // An approach for a skill is never remembered itself: it leaves what was put aside before it,
    // be that Move or nothing. A walk or an attack replaces the remembered order, and standing
    // idle wipes it.
    static constexpr struct {
        Command current, remembered, then;
    } cases[] = {
        {Command::Move, Command::Invalid, Command::Move},
        {Command::GoToSkillArea, Command::Move, Command::Move},
        {Command::ChaseSkillTarget, Command::Invalid, Command::Invalid},
        {Command::ChaseTarget, Command::Move, Command::ChaseTarget},
        {Command::Invalid, Command::Move, Command::Invalid},
    };
    for (const auto& each : cases) {
        agent->currentActiveCommand = each.current;
        agent->preservedCommand = each.remembered;
        agent->PushCurrentCommand();
        EXPECT_EQ(agent->preservedCommand, each.then);
    }
    agent->preservedCommand = Command::Move;
    agent->newCommand = Command::ChaseTarget;
    // Cleaning up puts the remembered walk back into the queue, here over the ChaseTarget that was
    // waiting, and empties the other two slots.
    agent->TickCleanCommandAction(*tree);
    Expect(Command::Move, Command::Invalid, Command::Invalid);
}

TEST_F(PlayerControl, TakesOrdersUpOneTickAfterSeeingThem) {
    agent->MoveCommand(Vector3{-9, 0, 0});
    agent->MoveCommand(Vector3{3, 0, 0});  // the latest counts
    world.Step();
    // The first step leaves the order in the queue, the second makes it current. Tests that need
    // an order to be in force therefore wait at least two steps.
    Expect(Command::Move, Command::Invalid, Command::Invalid);
    world.Step();
    Expect(Command::Invalid, Command::Move, Command::Invalid);
    world.Step(15);
    EXPECT_GT(hero->Position().x, 1);
    agent->MoveCommand(Vector3{0, 0, 4});
    world.Step(90);
    EXPECT_NEAR(hero->Position().x, 0, 0.6f);
    EXPECT_NEAR(hero->Position().z, 4, 0.6f);
    // Arriving ends the order, so no slot keeps the finished walk.
    Expect(Command::Invalid, Command::Invalid, Command::Invalid);
}

TEST_F(PlayerControl, StrikesABlowBeforeWalkingOn) {
    ZKUnitEntity* enemy = Enemy({1.5f, 0, 0});
    // Leaves the champion in the middle of a blow with a walk already ordered. The enemy must
    // stand within reach beforehand, since the loop ends when a blow begins. Life is refilled
    // last, so that a later loss can come just from the blow under way.
    const auto walkDuringABlow = [&] {
        agent->ChaseTargetCommand(enemy);
        while (!hero->Skill()->normalAttack->IsSkillProcessing())
            world.Step();
        agent->MoveCommand(Vector3{-5, 0, 0});
        world.Step(2);
        enemy->Combat()->SetCurrentLifePoint(1000);
    };
    walkDuringABlow();
    // Until the blow lands the champion mustn't move at all, although the walk was ordered two
    // steps or more ago.
    while (enemy->LifePoint() == 1000) {
        ASSERT_EQ(hero->Position(), Vector3()) << "it has begun";
        world.Step();
    }
    world.Step(10);
    EXPECT_LT(hero->Position().x, -0.5f) << "at once when it has landed";
    world.Step(60);
    EXPECT_NEAR(hero->Position().x, -5, 0.6f);

    // Both orders come while the walk to -5 is still waiting for the blow to end. Each has to
    // replace it, so the champion stays within 0.1 of where he stood.
    for (const auto order : {ZKTurnEventDefine::StopMoving, ZKTurnEventDefine::AttackTarget}) {
        enemy->SetPosition(hero->Position() + Vector3{1.5f, 0, 0});
        const float x = hero->Position().x;
        walkDuringABlow();
        PlayerOrder(*hero, order, enemy).Give();
        world.Step(60);
        EXPECT_NEAR(hero->Position().x, x, 0.1f) << "the latest order counts: " << order;
    }
}

TEST_F(PlayerControl, ObeysTheOrderThatTakesItFromTheComputer) {
    Enemy({7, 0, 0});
    hero->AI()->SetAIType(AgentWorld::Type::Hero, true);
    world.Step(15);
    ASSERT_GT(hero->Position().x, 0.5f) << "the computer attacks";
    hero->AI()->SetAIType(AgentWorld::Type::Player, true);
    // Given directly after the change of type with no step between, so it must survive the
    // handover.
    PlayerOrder::Move(*hero, {-5, 0, 0});
    const float from = hero->Position().x;
    world.Step(30);
    EXPECT_LT(hero->Position().x, from - 2);

    hero->AI()->SetAIType(AgentWorld::Type::Hero, true);
    world.Step(15);
    hero->AI()->SetAIType(AgentWorld::Type::Player, true);
    // This time no order follows the handover. The position must be exactly kept, which shows that
    // nothing of the computer's attack lives on.
    const Vector3 left = hero->Position();
    world.Step(30);
    EXPECT_EQ(hero->Position(), left) << "without an order he stands";
}

TEST_F(PlayerControl, StandsOnceItsTargetIsDead) {
    ZKUnitEntity* enemy = Enemy({1.5f, 0, 0});
    // Just as near as the first target, so a champion who looked for a new enemy himself would hit
    // this one.
    ZKUnitEntity* other = Enemy({-1.5f, 0, 0});
    agent->ChaseTargetCommand(enemy);
    world.Step(60);
    EXPECT_LT(enemy->LifePoint(), 1000);
    enemy->ChangeAliveState(false);
    world.Step(60);
    EXPECT_EQ(other->LifePoint(), 1000);
    // The order stays current after the target's death: the champion stands because he has nobody
    // to hit, not because the slot was emptied.
    EXPECT_EQ(agent->currentActiveCommand, Command::ChaseTarget);
}

TEST_F(PlayerControl, ComesNearEnoughForASkillAtAPlace) {
    const Vector3 goal{-2, 0, 4};
    // The five steps make the walk current. It has to be put aside before the skill order is
    // given, or there would be nothing to return to after the cast.
    const auto interruptWalk = [&] {
        agent->MoveCommand(goal);
        world.Step(5);
        agent->PushCurrentCommand();
        agent->SkillAreaCommand({8, 0, 0}, 4, cast);
    };
    interruptWalk();
    for (int step = 0; casts == 0 && step < 100; ++step)
        world.Step();
    EXPECT_EQ(casts, 1);
    // He stops at the edge of the range: the place is at x 8 and the range is 4, so he casts about
    // 4 away from it.
    EXPECT_NEAR(engine::Distance(hero->Position(), {8, 0, 0}), 4, 0.3f);
    world.Step(120);
    EXPECT_EQ(casts, 1);
    EXPECT_LT(engine::Distance(hero->Position(), goal), 0.7f) << "the walk goes on to its own place";

    hero->SetPosition({});
    interruptWalk();
    world.Step(5);
    // Given during the approach. The remembered walk is dropped but the skill is still cast, and
    // the champion stays where he cast it.
    agent->StopCommand();
    world.Step(120);
    EXPECT_EQ(casts, 2) << "a stop ends the walk alone";
    EXPECT_NEAR(engine::Distance(hero->Position(), {8, 0, 0}), 4, 0.3f);
}

TEST_F(PlayerControl, GoesOnWithNothingThatALaterOrderHasReplaced) {
    ZKUnitEntity* enemy = Enemy({1.5f, 0, 0});
    agent->ChaseTargetCommand(enemy);
    world.Step(5);
    agent->PushCurrentCommand();
    // The place is 20 away with a range of 4, so after 30 steps he is still on his way when the
    // next order comes. That order must wipe both the skill and the remembered fight.
    agent->SkillAreaCommand({0, 0, 20}, 4, cast);
    world.Step(30);
    agent->MoveCommand({-4, 0, 0});
    world.Step(120);
    EXPECT_LT(engine::Distance(hero->Position(), {-4, 0, 0}), 0.7f) << "he doesn't run back to the fight";
    EXPECT_EQ(casts, 0);
}

TEST_F(PlayerControl, ChasesForASkillAndFightsOn) {
    ZKUnitEntity* first = Enemy({0, 0, 30});
    ZKUnitEntity* second = Enemy({9, 0, 0});
    agent->ChaseTargetCommand(first);
    world.Step(5);
    agent->PushCurrentCommand();
    agent->SkillChaseCommand(second, 5, cast);
    for (int step = 0; casts == 0 && step < 100; ++step)
        world.Step();
    EXPECT_EQ(casts, 1);
    // The cast came from range, near 5, and not from beside the target.
    EXPECT_GT(second->Position().x - hero->Position().x, 4);
    world.Step(150);
    EXPECT_EQ(casts, 1);
    // The fight with the first enemy was put aside, yet after the cast he goes on with the skill's
    // target and leaves the first unhurt.
    EXPECT_EQ(first->LifePoint(), 1000);
    EXPECT_LT(second->LifePoint(), 1000);
}

TEST_F(PlayerControl, AnotherOrderCallsTheSkillOff) {
    ZKUnitEntity* enemy = Enemy({9, 0, 0});
    agent->SkillChaseCommand(enemy, 5, cast);
    // From 9 down to a range of 5 there are 4 units to walk, so after five steps the skill hasn't
    // been cast yet.
    world.Step(5);
    agent->MoveCommand(Vector3{0, 0, 5});
    world.Step(120);
    EXPECT_EQ(casts, 0);
    EXPECT_NEAR(hero->Position().z, 5, 0.6f);
}

TEST_F(PlayerControl, RecallsUntilItWalks) {
    const auto isRecalling = [this] { return hero->Buff()->IsBuffActive(ZKBuffDefine::TownPortalBuff); };
    agent->TownPortalCommand();
    world.Step(30);
    EXPECT_TRUE(isRecalling());
    agent->MoveCommand(Vector3{5, 0, 0});
    // Two steps take the walk up, the third leaves room for the recall to end.
    world.Step(3);
    EXPECT_FALSE(isRecalling());
}

TEST_F(PlayerControl, GoesOnWithTheLastOrderWhenFreeAgain) {
    ZKUnitEntity* enemy = world.Hero(GameTerms::Red, {0, 0, 9});
    // Puts a buff on the champion with the enemy as its source. Half a second is short enough for
    // the walk to be finished in the steps that follow. BuffHitFly is also set to pull, so it
    // drags him instead of leaving him on his line.
    const auto hold = [&](std::shared_ptr<ZKBuffBase> buff) {
        if (const auto pull = std::dynamic_pointer_cast<BuffHitFly>(buff)) pull->isPull = true;
        buff->totalDuration = 0.5f;
        hero->Buff()->ApplyBuff(buff, 1, enemy);
        world.Step(5);
    };
    // Functions and not finished buffs, because each kind is needed four times and a buff that has
    // run out can't serve again as a fresh one.
    for (const auto& make : std::initializer_list<std::shared_ptr<ZKBuffBase> (*)()>{
             [] { return std::shared_ptr<ZKBuffBase>(std::make_shared<BuffStun>()); },
             [] { return std::shared_ptr<ZKBuffBase>(std::make_shared<BuffRidicule>()); },
             [] { return std::shared_ptr<ZKBuffBase>(std::make_shared<BuffHadesFear>()); },
             [] { return std::shared_ptr<ZKBuffBase>(std::make_shared<BuffHitFly>()); },
             [] { return std::shared_ptr<ZKBuffBase>(std::make_shared<BuffAirFly>()); }}) {
        const std::string_view held = NameOf(make()->buffCode);
        for (const bool isOrderedMeanwhile : {false, true}) {
            hero->SetPosition({});
            // Without a new order he must still reach the old goal at 6. With one given while he
            // is held, he must end at -6, so the later order wins.
            const Vector3 goal{isOrderedMeanwhile ? -6.0f : 6.0f, 0, 0};
            agent->MoveCommand({6, 0, 0});
            world.Step(5);
            hold(make());
            if (isOrderedMeanwhile) agent->MoveCommand(goal);
            world.Step(120);
            EXPECT_LT(engine::Distance(hero->Position(), goal), 0.7f) << held << isOrderedMeanwhile;
        }
        agent->MoveCommand({6, 0, 0});
        world.Step(5);
        hold(make());
        agent->StopCommand();
        world.Step(20);
        // Measured after 20 steps, when the hold is over, so that being pushed about by the buff
        // isn't taken for walking.
        const Vector3 free = hero->Position();
        world.Step(30);
        EXPECT_LT(engine::Distance(hero->Position(), free), 0.1f) << held << ": a stop ends the walk";
    }

    agent->MoveCommand({20, 0, 0});
    world.Step(5);
    hero->ChangeAliveState(false);
    world.Step(5);
    hero->ChangeAliveState(true);
    // The walk to 20 was far from done when he died, so any trace of it would move him now.
    const Vector3 left = hero->Position();
    world.Step(30);
    EXPECT_EQ(hero->Position(), left) << "a new life begins without orders";
}

TEST_F(PlayerControl, SelectsTargetsForTheLocalPlayerAlone) {
    ZKUnitEntity* enemy = agent->onTargetUnit = Enemy({5, 0, 0});
    agent->TickSetIndicatorOnTargetAction(*tree);
    EXPECT_EQ(world.world.Target, nullptr);
    // With these two flags the champion counts as the local player's own, and the same call now
    // sets the selection.
    hero->typeCode |= ZKGameDataDefine::ENTITYTYPE_PLAYER_CHARACTER | ZKGameDataDefine::ENTITYTYPE_MY_CHARACTER;
    agent->TickSetIndicatorOnTargetAction(*tree);
    EXPECT_EQ(world.world.Target, enemy);

    // Neutral units count as enemies too, just his own force doesn't.
    for (const auto& [force, isEnemy] :
         {std::pair{GameTerms::Red, true}, {GameTerms::Neutral, true}, {GameTerms::Blue, false}}) {
        enemy->forceCode = force;
        EXPECT_EQ(agent->TickIsTargetEnemyAction(*tree), isEnemy ? Result::Success : Result::Failure);
    }
}
