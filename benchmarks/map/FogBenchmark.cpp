/*
 * Times one update of the fog of war among 60 walls and 60 revealers. The walls are colliders, and
 * a frame passes after they are placed and before the revealers are made. Each round then sets the
 * state to NeedUpdate and calls the step itself, as otherwise a round could find nothing to do.
 */
#include <benchmark/benchmark.h>

#include "engine/scene/Physics.h"
#include "map/FOWSystem.h"
#include "support/TestWorld.h"

/// One judgement for both sides on the grid of the stages: champions, towers and minions, 60 in all, among walls.
static void FogJudgement(benchmark::State& state) {
    TestWorld world;
    auto* fog = engine::Object::Make("Fog")->Add<FOWSystem>();
    fog->worldSizeX = fog->textureSize = 192;
    fog->worldSizeY = 76;
    for (int i = 0; i < 60; ++i) {
        engine::Object* wall = engine::Object::Make("Wall");
        // Steps of 7 within 60 scatter the walls: wall 10 stands at x = -60 and z = 70 % 60 - 30 =
        // -20.
        wall->SetPosition({static_cast<float>(i * 3 - 90), 1, static_cast<float>(i * 7 % 60 - 30)});
        wall->Add<engine::BoxCollider>()->size = {3, 2, 2};
    }
    world.app.Frame(0.02f);
    for (int i = 0; i < 60; ++i) {
        const auto revealer = FOWSystem::CreateRevealer();
        // Ten champions, ten towers and 40 minions. As sides go by odd and even, all champions are
        // red and all towers blue.
        const bool champion = i % 6 == 0, tower = i % 6 == 1;
        revealer->isActive = true;
        revealer->force = i % 2 ? FOWSystem::Blue : FOWSystem::Red;
        revealer->los = tower ? FOWSystem::LOSChecks::OnlyOnce : FOWSystem::LOSChecks::Fast;
        revealer->inner = 1;
        revealer->outer = tower ? 20 : champion ? 13 : 5;
        revealer->pos = {static_cast<float>(i * 3 - 88), 0, static_cast<float>(i * 11 % 64 - 32)};
    }
    for (auto _ : state) {
        fog->mState = FOWSystem::State::NeedUpdate;
        fog->LateUpdateStep(0);
    }
}
BENCHMARK(FogJudgement)->Unit(benchmark::kMicrosecond);
