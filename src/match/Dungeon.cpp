/*
 * Applies the light of a battle without lanes to the current scene and describes its settings to
 * the engine by field name. FirstFrame calls Light, while Current finds the component from
 * outside, by way of the world's terrain and its map root.
 */
#include "match/Dungeon.h"

#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Values.h"
#include "map/ZKTerrainMap.h"
#include "sim/ZKGameWorld.h"

Dungeon* Dungeon::Current() {
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    const ZKTerrainMap* terrain = world ? world->TerrainMap() : nullptr;
    return terrain && terrain->mapRoot ? terrain->mapRoot->GetBelow<Dungeon>() : nullptr;
}

void Dungeon::Light() const {
    // Scene, light and camera are looked up separately, so when one is missing the others still
    // get their settings.
    if (engine::Scene* scene = engine::Scene::Current()) scene->ambient = ambientLight;
    if (engine::Object* light = engine::FindWithTag("MainLight")) {
        light->SetLocalEuler(sunTurn);
        if (auto* sun = light->Get<engine::Light>()) sun->color = sunLight;
    }
    if (engine::Camera* camera = engine::Camera::Main()) camera->background = sky;
}

// --------------------------------------------------------------------------------------------------------------------

void RegisterDungeon() {
    engine::Describe<Dungeon>("Dungeon")
        .Fields<&Dungeon::ambientLight, &Dungeon::sunLight, &Dungeon::sunTurn, &Dungeon::sky, &Dungeon::PositionA,
                &Dungeon::PositionB>();
}
