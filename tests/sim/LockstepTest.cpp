/*
 * Plays the same recorded turns through simulated clients and compares what they computed, turn by
 * turn. A Player builds a world of fighting units, starts the match and moves on by a clock that
 * the test sets; a hook in the world's update writes down one line of state per turn. These
 * histories must agree whatever the frame length, the lead of the server, the process or the time
 * of joining.
 */
#include <gtest/gtest.h>

#include <bit>

#include "combat/FightWorld.h"
#include "combat/ZKComponent_Combat.h"
#include "data/ZKGlobalData.h"
#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "match/ZKRandomGenerator.h"
#include "sim/ZKSlaveTurnClient.h"
#include "support/OtherProcess.h"
#include "support/RecordedTurns.h"

using engine::Vector3;

namespace {

constexpr int lastTurn = 400;

/// One client of the match. Its units hit each other, fall and come back.
class Player {
public:
    Player() {
        engine::Clock::SetMilliseconds(0);
        for (int i = 0; i < 30; ++i) {
            const GameTerms::Team force = i % 2 ? GameTerms::Red : GameTerms::Blue;
            const Vector3 position{static_cast<float>(i) * 0.7f, 0, static_cast<float>(i % 4)};
            ZKUnitEntity* unit = i < 6 ? world.Hero(force, position) : world.Minion(force, position);
            // The brawls share one generator, so the order in which they resume decides who draws
            // which number. A change in that order alters the states that follow.
            ZKFixedUpdator::StartCoroutine(Brawl(unit, &random));
        }
        world.world.watchUpdate.push_back([this](float) {
            // Steps count from 0, so this is the last one of the turn, and a turn leaves one
            // entry.
            if (world.updator.CurrentStep() == ZKFixedUpdator::stepsPerTurn - 1) history.push_back(State());
        });
        client.Initialize();
        client.SetReadyToReceiveTurnEvents();
        // No turn has begun yet: with a lead of 1, Play first relays up to turn 0.
        world.updator.currentTurn = -1;
        world.updator.SetNetworking(true);
        world.updator.StartGame();
    }

    void Frame(int milliseconds) {
        engine::Clock::SetMilliseconds(engine::Clock::Milliseconds() + milliseconds);
        world.updator.RenderUpdate();
        client.RenderUpdate();
    }
    /// Plays from the first turn to the last, with the server `ahead` turns before the player.
    const std::vector<std::string>& Play(const RecordedTurns& turns, int ahead, int frameLength) {
        for (int next = 0; Turn() < lastTurn; Frame(frameLength))
            turns.RelayUpTo(Turn() + ahead, next);
        // The loop ends once the last turn has begun; another second lets it finish and enter the
        // history.
        Frame(1000);
        return history;
    }
    int Turn() const { return world.updator.CurrentTurn(); }

    FightWorld world;
    ZKSlaveTurnClient client;
    ZKRandomGenerator random{5};
    std::vector<std::string> history;  // at the end of each turn

private:
    static engine::Task Brawl(ZKUnitEntity* unit, ZKRandomGenerator* random) {
        for (;;) {
            co_await engine::WaitForSeconds{static_cast<float>(random->Sample())};
            if (unit->IsDead()) {
                ZKEntityManager::Singleton()->ActivateEntity(unit);
                unit->ChangeAliveState(true);
                unit->Combat()->Reset();
            }
            const auto& enemies = unit->GetEnemyList()[0];
            ZKUnitEntity* enemy = enemies[static_cast<size_t>(random->Next(0, static_cast<int>(enemies.size())))];
            if (enemy->IsDead()) continue;
            // Covers 30% of the way, so a distance of 10 shrinks to 7.
            unit->SetPosition(unit->Position() + (enemy->Position() - unit->Position()) * 0.3f);
            enemy->Combat()->SetCurrentLifePoint(enemy->LifePoint() - static_cast<float>(random->Sample()) * 400);
            if (enemy->LifePoint() > 0) continue;
            enemy->ChangeAliveState(false);
            ZKEntityManager::Singleton()->DeactivateEntity(enemy, 0.5f);
        }
    }

    std::string State() const {
        uint32_t bits = 0;
        for (const ZKEntityObject* entity : world.world.EntityManager()->contEntityList) {
            const auto& unit = static_cast<const ZKUnitEntity&>(*entity);
            // Hashes the raw bits instead of rounded values, so a difference in the last bit of a
            // float counts. The multiplication comes before the xor, which makes the order of the
            // units matter too.
            for (const float value : {unit.position.x, unit.position.z, unit.LifePoint()})
                bits = bits * 16777619u ^ std::bit_cast<uint32_t>(value);
            bits = bits * 16777619u ^ unit.typeCode;
        }
        return engine::Format("{0}: {1} {2}", Turn(), ZKSlaveTurnClient::CheckSum(), bits);
    }
};

}  // namespace

TEST(LockstepTest, EveryClientComputesTheSame) {
    const RecordedTurns turns(lastTurn);
    // The copy is needed: Play returns a reference into a Player that is gone after this
    // statement.
    const std::vector<std::string> history = Player().Play(turns, 1, 17);
    // Turns 0 to 400 make 401 entries.
    ASSERT_EQ(history.size(), lastTurn + 1u);
    EXPECT_NE(history[lastTurn], history[lastTurn - 1]);
    // The process started below runs this test too; it hands over its history here and returns
    // before it would start another.
    if (OtherProcess::Leave(history)) return;
    EXPECT_EQ(Player().Play(turns, 20, 90), history) << "a slow one that has to catch up";
    EXPECT_EQ(OtherProcess::Start().get(), history) << "another process";
}

TEST(LockstepTest, WhoJoinsLateReplaysTheBacklogToTheSameState) {
    constexpr int stored = 350;
    const RecordedTurns turns(lastTurn);
    const std::vector<std::string> history = Player().Play(turns, 1, 17);

    Player late;
    ZKGlobalData::Singleton()->isRejoining = true;
    turns.RelayStored(stored);
    // Eight frames of 17 ms are 136 ms, less than a single turn at normal speed, so reaching turn
    // 350 shows that the backlog is rushed through.
    for (int frame = 0; frame < 8; ++frame)
        late.Frame(17);
    EXPECT_EQ(late.Turn(), stored);
    EXPECT_FALSE(ZKGlobalData::Singleton()->isRejoining);
    int next = stored + 1;
    turns.RelayUpTo(lastTurn, next);
    while (late.history.size() <= lastTurn)
        late.Frame(17);
    EXPECT_EQ(late.history, history);
}
