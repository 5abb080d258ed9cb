/*
 * Plays the same trial match three times in one app and compares the runs: units must stand and
 * live exactly alike, and memory must not keep growing. PlayShortly opens a match, waits for its
 * world, hangs a recorder on the world's updates and plays up to turn 120.
 */
#include <gtest/gtest.h>

#include "RegisterRooms.h"
#include "engine/App.h"
#include "match/TrialMatch.h"
#include "sim/ZKEntityManager.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKUnitEntity.h"

// Supplied by the sanitizer's runtime, so the test links only in builds that use one.
extern "C" size_t __sanitizer_get_current_allocated_bytes();

namespace {

struct Played {
    std::vector<float> units;  // places and lives at the end of each turn
    size_t memory = 0;         // in use after the last one
};

Played PlayShortly(engine::App& app) {
    constexpr int lastTurn = 120;
    Played played;
    TrialMatch{}.Open();
    app.Frame(0);  // the match before is gone
    // Bounded, so a match that never loads gives an empty record instead of an endless loop.
    for (int i = 0; i < 5000 && !ZKGameWorld::Singleton(); ++i)
        app.Frame(0.02f);
    if (!ZKGameWorld::Singleton()) return played;
    ZKGameWorld::Singleton()->watchUpdate.push_back([&played](float) {
        // Turns have several steps; only the last one is recorded.
        if (ZKFixedUpdator::Singleton()->CurrentStep() != ZKFixedUpdator::stepsPerTurn - 1) return;
        for (const ZKEntityObject* entity : ZKGameWorld::Singleton()->EntityManager()->contEntityList) {
            const auto& unit = static_cast<const ZKUnitEntity&>(*entity);
            played.units.insert(played.units.end(), {unit.position.x, unit.position.z, unit.LifePoint()});
        }
    });
    for (int i = 0; i < 1000 && ZKFixedUpdator::Singleton()->CurrentTurn() < lastTurn; ++i)
        app.Frame(ZKFixedUpdator::TICKTIME_PER_TURN);
    // The recorder refers to the local played, so it must be gone before this function returns.
    ZKGameWorld::Singleton()->watchUpdate.clear();
    played.memory = __sanitizer_get_current_allocated_bytes();
    return played;
}

}  // namespace

TEST(ManyMatches, AreAllAlikeAndLeaveNothingBehind) {
    engine::App app{{.headless = true}};
    RegisterRooms();
    const Played first = PlayShortly(app), second = PlayShortly(app), third = PlayShortly(app);
    // Three empty records would be equal as well.
    ASSERT_GT(first.units.size(), 10'000u);
    EXPECT_TRUE(second.units == first.units && third.units == first.units);
    // Measured against the second match, as the first may load things that are kept.
    EXPECT_LT(third.memory, second.memory + 200'000);
}
