/*
 * Times one search for a path from x = 10 to x = 240 at y = 50, with three walls in between.
 */
#include <benchmark/benchmark.h>

#include "map/ZKAStar.h"
#include "support/TestWorld.h"

/// Across the whole battlefield, around three walls.
static void LongPath(benchmark::State& state) {
    TestWorld world;
    auto& walls = world.world.TileMapManager()->GetTileMapByLayer(ZKTileMapManager::LAYER_TERRAIN_WALL)->map;
    // The walls cover y from 20 to 79, 0 to 59 and 40 to 99. Each crosses y = 50, so the straight
    // line is blocked three times.
    for (const auto& [x, from] : {std::pair{60, 20}, {125, 0}, {190, 40}})
        for (int y = from; y < from + 60; ++y)
            walls[static_cast<size_t>(x)][static_cast<size_t>(y)] = 1;
    for (auto _ : state)
        ZKAStar::AStarSearchLayer(10, 50, 240, 50, ZKTileMapManager::LAYER_TERRAIN_WALL, 250, 100);
    state.counters["points"] = ZKAStar::totalLength;
}
BENCHMARK(LongPath)->Unit(benchmark::kMicrosecond);
