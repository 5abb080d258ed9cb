/*
 * Tests the client side of a lockstep match, with the test playing the server. Commands are either
 * relayed as bytes for a numbered turn, which begins after it has been confirmed and the clock has
 * moved on, or given straight to the evaluator when timing doesn't matter. Probe skills record
 * what reaches them. Other tests watch how the game speed follows the number of waiting turns, how
 * stored turns are replayed after rejoining, and what the checksum makes of the units.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <limits>

#include "combat/ZKComponent_Combat.h"
#include "data/ZKDebugTracer.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Clock.h"
#include "sim/CTCTurnData.h"
#include "sim/ZKSlaveTurnClient.h"
#include "sim/ZKTurnEvaluator.h"
#include "skills/ZKComponent_Skill.h"
#include "skills/ZKSkillScriptBase.h"
#include "support/TestWorld.h"

using TurnEvents = ZKTurnEventDefine;
using engine::Vector3;

namespace {

// Stands in for a real skill: isReady decides whether a cast passes its condition check, and casts
// counts those that got through.
struct TurnProbeSkill : ZKSkillScriptBase {
    bool PrimaryConditionCheck() override { return isReady; }
    void SkillPerfectlyPrepared() override { ++casts; }
    bool isReady = true;
    int casts = 0;
};

struct TurnProbeSkills : ZKComponent_Skill {
    void Take(ZKSkillScriptBase* skill, size_t slot) {
        // Slots count from 0 but skill numbers in commands from 1, so a command for skill 2
        // reaches what was taken into slot 1.
        specialAttack[slot] = skill;
        skill->parent = this;
    }
    void OnEvent(ZKEventObject& event) override {
        if (event.eventType != ZKEventDefine::IncreaseSkillLevel) return;
        levelled.push_back(event.intArg[ZKEventDefine::SKILL_NUMBER]);
        // Noted to show at which step of the turn the event was delivered.
        steps.push_back(ZKFixedUpdator::Singleton()->CurrentStep());
    }
    std::vector<int> levelled, steps;
};

/// An online match whose server is the test.
struct TurnClientTest : testing::Test {
    TurnClientTest() {
        // The clock is global, so it is set back for each test; RunTurn moves on from whatever
        // time it shows.
        engine::Clock::SetMilliseconds(0);
        world.updator.Initialize();
        world.updator.SetNetworking(true);
        client.Initialize();
        client.SetReadyToReceiveTurnEvents();
        world.updator.StartGame();
    }

    CTCTurnData Command(TurnEvents::TurnEvent code, const ZKUnitEntity* sender, uint8_t skill = 0) const {
        CTCTurnData command;
        command.SetEvent(code);
        // An instance ID travels as one byte, so it has to stay below 256 to come through
        // unchanged.
        command.sender = static_cast<uint8_t>(sender->instanceID);
        command.skill = skill;
        return command;
    }
    void Relay(int turn, CTCTurnData command) {
        // Encoding first makes a relayed command pass through the wire format as well, unlike one
        // given directly to PerformTurnEvent.
        command.ToBytes();
        client.OnTurnEvent(turn, command.byteData);
    }
    void RunTurn() {
        for (int frame = 0; frame < 3; ++frame) {  // noticed, started, done
            engine::Clock::SetMilliseconds(engine::Clock::Milliseconds() + 200);
            world.updator.RenderUpdate();
        }
    }

    TestWorld world;
    ZKSlaveTurnClient client;
};

}  // namespace

TEST_F(TurnClientTest, CommandsTakeEffectInOrderBeforeTheFirstStepOfTheirTurn) {
    const ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    auto* skill = engine::Object::Make("Skill")->Add<TurnProbeSkill>();
    skill->areaPos = {};
    hero->object->Add<TurnProbeSkills>()->Take(skill, 0);
    std::vector<float> x;
    // Takes one sample per step, so a turn adds six.
    world.world.watchUpdate.push_back([&](float) { x.push_back(skill->areaPos.x); });

    CTCTurnData command = Command(TurnEvents::UseSkillOnGround, hero, 1);
    for (const float to : {3.0f, 5.0f}) {
        command.destnation = {to, 0, 1};
        Relay(1, command);
    }
    client.OnTurnEvent(1, {1, 0, 0});  // damaged
    client.ConfirmTurn(0);
    client.ConfirmTurn(1);
    command.destnation = {7, 0, 1};
    Relay(1, command);
    // The turn is closed by its first confirmation. Neither the command to 7 nor this repetition
    // may change it.
    client.ConfirmTurn(1);  // again: too late for more
    RunTurn();
    RunTurn();
    // Turn 0 has no commands and leaves six zeros. Both valid commands of turn 1 are carried out
    // before its step 0, so its first sample is already 5, the later of the two.
    EXPECT_EQ(x, (std::vector<float>{0, 0, 0, 0, 0, 0, 5, 5, 5, 5, 5, 5}));
    // The late command must not stay behind in the evaluator either.
    EXPECT_TRUE(client.Evaluator()->turnContainedList.empty());
}

TEST_F(TurnClientTest, SkillCommandsAimAndCast) {
    const ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    const ZKUnitEntity* enemy = world.Hero(GameTerms::Red);
    auto* skills = hero->object->Add<TurnProbeSkills>();
    auto* skill = engine::Object::Make("Skill")->Add<TurnProbeSkill>();
    skills->Take(skill, 1);

    // The same command is reused with another event code each time; every code reads its own
    // field: target, destnation, direction or none. Four casts follow.
    CTCTurnData command = Command(TurnEvents::UseSkillOnTarget, hero, 2);
    command.target = static_cast<uint8_t>(enemy->instanceID);
    ZKTurnEvaluator::PerformTurnEvent(command);
    EXPECT_EQ(skill->target, enemy);
    command.SetEvent(TurnEvents::UseSkillOnGround);
    command.destnation = {1, 0, 2};
    ZKTurnEvaluator::PerformTurnEvent(command);
    EXPECT_EQ(skill->areaPos, Vector3(1, 0, 2));
    command.SetEvent(TurnEvents::UseSkillToDirection);
    command.direction = {0, 0, -1};
    ZKTurnEvaluator::PerformTurnEvent(command);
    EXPECT_EQ(skill->dir, Vector3(0, 0, -1));
    command.SetEvent(TurnEvents::UseSkillOnSelf);
    ZKTurnEvaluator::PerformTurnEvent(command);
    EXPECT_EQ(skill->casts, 4);

    // A command for a skill that fails its condition check is dropped without a cast.
    skill->isReady = false;
    ZKTurnEvaluator::PerformTurnEvent(command);
    EXPECT_EQ(skill->casts, 4);

    Relay(0, Command(TurnEvents::SkillUpButtonPressed, hero, 2));
    client.ConfirmTurn(0);
    RunTurn();
    // The event carries the number as it was sent, 2, not the slot index 1.
    EXPECT_EQ(skills->levelled, std::vector{2});
    EXPECT_EQ(skills->steps, std::vector{0});
}

TEST_F(TurnClientTest, TracesCommandsSoThatClientsCanBeCompared) {
    // This switch is global: it has to be off again at the end, or later tests in the process
    // would trace too.
    ZKBuildOptionDefine::useDebugTracer = true;
    ZKUnitEntity* hero = world.Hero(GameTerms::Blue, {1.5f, 0, 2});
    hero->object->name = "Hero_A";
    auto* skill = engine::Object::Make("Agni_Skill1")->Add<TurnProbeSkill>();
    hero->object->Add<TurnProbeSkills>()->Take(skill, 0);
    CTCTurnData command = Command(TurnEvents::Invalid, hero, 1);
    // The hero is its own target, so one name fills both places in the texts.
    command.target = command.sender;
    command.destnation = command.direction = {3, 0, -4.25f};
    command.slot = 2;
    // The texts are compared to the character, uneven blanks included. The coordinates stay at
    // (1.5, 2) throughout because the world makes no step in between.
    const std::pair<TurnEvents::TurnEvent, const char*> cases[] = {
        {TurnEvents::MoveToDestination,
         "\nTurnEvent - MoveToDestination : \nTarget : Hero_A\nCurrentCoord : (1.5, 2) => ( 3, -4.25 )"},
        {TurnEvents::StopMoving, "\nTurnEvent - StopMoving : \nTarget : Hero_A\nCurrentCoord : (1.5, 2)"},
        {TurnEvents::AttackTarget, "\nTurnEvent - AttackTarget : \nHero_A >> Hero_A"},
        {TurnEvents::UseSkillOnSelf, "\nTurnEvent - UseSkillOnSelf \nUser : Hero_A\nSkill : Agni_Skill1"},
        {TurnEvents::UseSkillOnTarget,
         "\nTurnEvent - UseSkillOnTarget\nUser : Hero_A\nSkill : Agni_Skill1\nTarget : Hero_A"},
        {TurnEvents::UseSkillToDirection,
         "\nTurnEvent - UseSkillToDirection\nUser : Hero_A\nSkill : Agni_Skill1\nDirection : (3, 0, -4.25)"},
        {TurnEvents::TownPortalButtonPressed, "\nTurnEvent - TownPortalButtonPressed User : Hero_A"},
        {TurnEvents::ResetFeature, "\nTurnEvent - TurnEvent_ResetFeature\nSlot : 2"},
        {TurnEvents::Ping, ""},
    };
    for (const auto& [code, text] : cases) {
        ZKDebugTracer::logBuilder().clear();
        command.SetEvent(code);
        ZKTurnEvaluator::PerformTurnEvent(command);
        const std::string& log = ZKDebugTracer::logBuilder();  // a skill goes on with lines of its own
        // Cuts the log where the skill's own lines begin. Without that mark, find returns npos and
        // the whole log is compared; for Ping it has to be empty.
        EXPECT_EQ(log.substr(0, log.find("\nCheck Ok!")), *text ? text + std::string("\n") : "");
    }
    ZKBuildOptionDefine::useDebugTracer = false;
}

TEST_F(TurnClientTest, CommandsThatAddressNothingDoNothing) {
    const ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    const ZKUnitEntity* minion = world.Minion(GameTerms::Red);
    // 19 codes, three senders and three slots make 171 commands. They include codes at both ends
    // of the range, a sender ID that no unit here has, and skill numbers below the first (0) and
    // far beyond the last (255).
    for (int code = -1; code <= 17; ++code) {
        for (const int sender : {hero->instanceID, minion->instanceID, 49}) {
            for (const uint8_t slot : {0, 4, 255}) {
                CTCTurnData command = Command(static_cast<TurnEvents::TurnEvent>(code), hero, slot);
                command.sender = static_cast<uint8_t>(sender);
                command.target = slot;
                command.slot = command.feature = slot;
                // A destination away from the origin, so that a unit that did move would fail the
                // position checks below.
                if (code == TurnEvents::TranlateToDestination) command.destnation = {9, 0, 9};
                ZKTurnEvaluator::PerformTurnEvent(command);
            }
        }
    }
    world.Step(2);
    EXPECT_EQ(hero->Position(), Vector3());
    EXPECT_EQ(minion->Position(), Vector3());
}

TEST_F(TurnClientTest, SpeedsUpWhileTurnsPileUp) {
    // Reads the value anew at each call, as the client changes it while turns come and go.
    const auto speed = [&] { return world.updator.customTime->timeSpeed; };
    for (int turn = 0; turn <= 4; ++turn) {
        client.ConfirmTurn(turn);
        RunTurn();
    }
    EXPECT_EQ(client.currentTurn, 4);
    EXPECT_EQ(speed(), 1);
    client.ConfirmTurn(5);
    client.ConfirmTurn(6);
    EXPECT_EQ(speed(), 1);
    // Turn 4 is running: with 5 and 6 waiting the speed stays normal, and the third waiting turn
    // raises it to 4.
    client.ConfirmTurn(7);
    EXPECT_EQ(speed(), 4);
    // The boost does not end at the point where it began. It lasts until turn 6 is reached, with
    // one turn left to play.
    while (client.currentTurn < 6) {
        EXPECT_EQ(speed(), 4);
        RunTurn();
    }
    EXPECT_EQ(speed(), 1);
}

/// What a turn waits comes on top of what the player's orders take.
TEST_F(TurnClientTest, AfterAStutterTurnsSoonBeginWhenTheyArrive) {
    constexpr int turnLength = 200;  // milliseconds
    int now = 0, arrived = 0, late = 0;
    // Plays one frame: moves the clock, confirms the turns due by then and notes how late a turn
    // began. Turn 3 is due at 600 ms, so if it begins at 633 ms it is 33 ms late.
    const auto pass = [&](int length) {
        engine::Clock::SetMilliseconds(now += length);
        for (; arrived * turnLength <= now; ++arrived)
            client.ConfirmTurn(arrived);
        const int before = client.currentTurn;
        world.updator.RenderUpdate();
        if (client.currentTurn != before) late = std::max(late, now - client.currentTurn * turnLength);
    };
    const std::pair<int, int> frames[] = {{7, 60}, {17, 70}, {33, 130}};  // milliseconds, and how late turns may begin
    for (const auto& [frame, latest] : frames)
        for (const int stutter : {0, 300, 500, 2000}) {
            // The stutter is a single long frame. After 2000 ms, ten turns arrive at once.
            pass(stutter);
            float fastest = 1;
            for (const int end = now + 5000; now < end;) {
                pass(frame);
                // The boost for piled-up turns is left out; outside it the game may run at most a
                // fifth faster than normal.
                if (!client.isOnBoost) fastest = std::max(fastest, world.updator.customTime->timeSpeed);
            }
            EXPECT_LE(fastest, 1.2f);
            // The first five seconds are for recovery. Lateness counts from here on, so what the
            // stutter itself caused is forgotten.
            late = 0;
            for (const int end = now + 5000; now < end;)
                pass(frame);
            EXPECT_LT(late, latest) << "frames of " << frame << " ms, a stutter of " << stutter;
        }
}

TEST_F(TurnClientTest, IgnoresTurnNumbersThatMakeNoSense) {
    const ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
    // One below the first turn, one far ahead of what is expected, and the largest int, where
    // adding one would overflow. None may leave a trace in the client, the evaluator or the
    // updator.
    for (const int turn : {-1, 100000, 2147483647}) {
        Relay(turn, Command(TurnEvents::StopMoving, hero));
        client.ConfirmTurn(turn);
    }
    EXPECT_EQ(client.receivedTurnMax, -1);
    EXPECT_TRUE(client.Evaluator()->tempContainer.empty());
    EXPECT_TRUE(world.updator.turnList.empty());
}

TEST_F(TurnClientTest, FillsTheGapsBetweenStoredTurns) {
    // A reference, so it shows what later confirmations add.
    const auto& ready = world.updator.turnList;
    ZKGlobalData::Singleton()->isRejoining = true;
    client.restoreTurnMax = 10;
    client.restoreTurnEnd = 40;
    // The stored turns are known up to 10, so confirming 14 also makes 11, 12 and 13 ready.
    client.ConfirmTurn(14);
    EXPECT_EQ(ready, (std::unordered_set{11, 12, 13, 14}));
    EXPECT_EQ(client.restoreTurnMax, 14);
    // 41 lies beyond the last stored turn, 40, so it is a live one: the gap from 15 to 40 stays
    // open until the stored turns arrive.
    client.ConfirmTurn(41);
    EXPECT_EQ(ready, (std::unordered_set{11, 12, 13, 14, 41}));
    EXPECT_EQ(world.updator.customTime->timeSpeed, 400);
}

TEST_F(TurnClientTest, StoredTurnsMayArriveBitByBit) {
    // The assignment yields the member itself, so this is a live view of the flag and not a copy
    // of true.
    const bool& isRejoining = ZKGlobalData::Singleton()->isRejoining = true;
    client.restoreTurnEnd = 40;
    const struct {
        int confirmed, reached;
        bool stillRejoining;
    } cases[] = {{0, 0, true}, {10, 10, true}, {41, 10, true}, {30, 30, true}, {40, 41, false}, {42, 42, false}};
    // Live turn 41 comes early and has to wait, as 11 to 40 are missing: the client stays at 10.
    // When 40 is confirmed, 31 to 40 are filled in, 41 follows at once and rejoining ends.
    for (const auto& each : cases) {
        client.ConfirmTurn(each.confirmed);
        RunTurn();
        RunTurn();
        EXPECT_EQ(client.currentTurn, each.reached);
        EXPECT_EQ(isRejoining, each.stillRejoining) << "after turn " << each.confirmed;
    }
}

TEST_F(TurnClientTest, ChecksumAddsUpTheLiving) {
    struct {
        float life;
        Vector3 position;
    } const units[] = {{100, {1, 0, 2}}, {200, {3, 0, 4}}, {50, {0.5f, 0, 0.5f}}, {70, {9, 9, 9}}};
    ZKUnitEntity* unit = nullptr;
    for (const auto& [life, position] : units) {
        unit = world.Minion(GameTerms::Red, position);
        unit->object->Add<ZKComponent_Combat>()->currentLifePoint = life;
    }
    // After the loop, unit is the last one made, with 70 life. Being dead, it must not count.
    unit->ChangeAliveState(false);
    // Life, x and z of the living: 103 + 207 + 51 = 361, times 1000.
    EXPECT_EQ(ZKSlaveTurnClient::CheckSum(), 361000);
    unit->ChangeAliveState(true);
    unit->SetPosition({1e30f, 0, 0});
    // A sum too large for an int ends at the largest int, since converting it directly would be
    // undefined.
    EXPECT_EQ(ZKSlaveTurnClient::CheckSum(), 2147483647);
    unit->SetPosition({std::numeric_limits<float>::quiet_NaN(), 0, 0});
    // Not a number has no place in an int either, and yields 0.
    EXPECT_EQ(ZKSlaveTurnClient::CheckSum(), 0);
}
