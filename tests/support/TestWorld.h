#pragma once

#include <memory>

#include "data/GameTerms.h"
#include "engine/base/Math.h"
#include "engine/scene/App.h"
#include "map/ZKTerrainMap.h"
#include "match/ZKGameMissionBase.h"
#include "sim/ZKFixedUpdator.h"
#include "sim/ZKGameWorld.h"
#include "sim/ZKIFixedUpdatee.h"

/// A match world without a screen, and without a map or rules unless they are given. The local player is Blue.
///     TestWorld world;
///     ZKUnitEntity* hero = world.Hero(GameTerms::Blue);
///     ZKUnitEntity* minion = world.Minion(GameTerms::Red, {3, 0, 0});
///     world.Step(30);  // a second
class TestWorld : ZKIFixedUpdatee {
public:
    explicit TestWorld(std::unique_ptr<ZKGameMissionBase> mission = nullptr,
                       std::unique_ptr<ZKTerrainMap> terrain = nullptr);

    // Alive and active; units of one kind share their code.
    ZKUnitEntity* Hero(GameTerms::Team force, engine::Vector3 position = {});
    ZKUnitEntity* Minion(GameTerms::Team force, engine::Vector3 position = {});
    ZKUnitEntity* Structure(GameTerms::Team force, engine::Vector3 position = {});
    ZKUnitEntity* Monster(engine::Vector3 position = {});  // neutral
    ZKUnitEntity* Player(engine::Vector3 position = {});   // the local player's own hero, in a match scene
    ZKUnitEntity* Unit(uint32_t typeCode, GameTerms::Team force, engine::Vector3 position = {});

    void Step(int count = 1);

    engine::App app{{.headless = true}};
    ZKGameWorld world;
    ZKFixedUpdator updator;  // its tasks end before the world does

private:
    std::string NameOfUpdatee() const override { return "TestWorld"; }
    void TurnStarting(ZKFixedUpdator&) override;
    void FixedStep(ZKFixedUpdator&) override { world.UpdateStep(ZKFixedUpdator::currentStepDelta); }
    void LateFixedStep(ZKFixedUpdator&) override { world.LateUpdateStep(ZKFixedUpdator::currentStepDelta); }
    void UpdateeDestroyed(ZKFixedUpdator&) override {}
};
