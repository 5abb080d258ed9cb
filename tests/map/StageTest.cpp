/*
 * Loads each battlefield listed at the end, with its row, its scene and its tiles, and checks that
 * a match can be played there. The fixture brings them up in order: the tables, then the scene,
 * then the map built on an object of that scene, and last the tile layers. The tests compare row,
 * scene and tiles with each other and the field with itself turned by half a circle, then try out
 * sight and let minions walk across.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "RegisterRooms.h"
#include "ai/ZKComponent_AI.h"
#include "ai/ZKUnitBaseAI.h"
#include "data/ResourceInfoManager.h"
#include "data/ZKResInfo_TerrainMap.h"
#include "engine/scene/Physics.h"
#include "engine/scene/Scene.h"
#include "map/FOWSystem.h"
#include "map/ZKAStar.h"
#include "map/ZKPassageManager.h"
#include "map/ZKTerrainMap.h"
#include "sim/ZKGameWorld.h"
#include "support/TestWorld.h"

using engine::Vector3;
using TileMap = ZKTileMapBase;
constexpr int WallLayer = ZKTileMapManager::LAYER_TERRAIN_WALL;

namespace {

/// A battlefield of the game, by its map code, with its scene and its tiles.
struct Stage : testing::TestWithParam<int> {
    TestWorld world;
    std::shared_ptr<const ZKResInfo_TerrainMap> row;
    std::unique_ptr<ZKTerrainMap> map;

    void SetUp() override {
        RegisterRooms();
        ResourceInfoManager& tables = *ResourceInfoManager::Singleton();
        tables.Initialize();
        tables.StartLoadResourceInfo();
        row = tables.infoTable_TerrainMap->Find(GetParam());
        ASSERT_TRUE(row);
        const auto load = engine::AddScene(row->stageName);  // beside the one with the world's missiles
        // The load goes on while frames run; the objects of the scene are looked up only after it
        // is done.
        while (!load->Done())
            world.app.Frame(0.02f);
        map = std::make_unique<ZKTerrainMap>(row, engine::FindObject("SceneRoot/MapRoot"));
        ASSERT_TRUE(map->Initialize());
        world.world.TileMapManager()->Initialize(*row);
    }

    static bool IsOpen(Vector3 place) {
        ZKPointInt2 tile;
        TileMap::GetTileIndexByRealPos(place, tile);
        return !ZKTileUtil::GetTileValue(WallLayer, tile);
    }
    /// A unit gets from one place to the other.
    static bool Leads(Vector3 from, Vector3 to) {
        ZKPointInt2 start, end;
        TileMap::GetTileIndexByRealPos(from, start);
        TileMap::GetTileIndexByRealPos(to, end);
        // A search for a closed place succeeds too, ending at the closest tile, so the first
        // point, which is the end of the path, must be the wanted tile.
        return ZKAStar::AStarSearchLayer(start.x, start.y, end.x, end.y, WallLayer, 250, 100) &&
               ZKAStar::pathList[0] == end;
    }
};

}  // namespace

TEST_P(Stage, HasAPlaceThatUnitsReachForAllThatItsRowNames) {
    // All ways start at Blue's hero, even those to Red's places, so the field has to be connected
    // across its middle.
    const Vector3 home = map->GetBaseInfo(GameTerms::Blue)->posHero[0];
    const auto check = [&](const std::string& name) {
        const engine::Object* place = map->mapInitialPosContainer->Find(name);
        // Leaves only the lambda, so one missing name does not hide the others.
        ASSERT_TRUE(place) << name;
        EXPECT_TRUE(IsOpen(place->Position()) && Leads(home, place->Position())) << name;
    };
    for (const GameTerms::Team force : {GameTerms::Blue, GameTerms::Red}) {
        const ZKResInfo_TerrainMap::Base& base = *row->GetBaseInfo(force);
        // The numbered places are children of the hero's place, hence the name twice, as in
        // Hero/Hero1.
        for (const std::string& name :
             {base.posCitadelName, base.posHeroName, base.posHeroName + "/" + base.posHeroName + "1",
              base.posHeroName + "/" + base.posHeroName + "2"})
            check(name);
        for (const auto& spawn : base.contSpawnMinionInfo)
            check(spawn->positionName);
        for (const std::string& turret : base.contSpawnTurretInfo)
            check(turret);
    }
    for (const auto& unit : row->contNeutralUnitInfo)
        check(unit.positionName);
    ASSERT_EQ(map->contSupplyItemPosition.size(), 2u);
    EXPECT_GT(map->contSupplyItemPosition[0].z, 0);
    EXPECT_LT(map->contSupplyItemPosition[1].z, 0);
    EXPECT_TRUE(IsOpen({})) << "the Entking sleeps at the origin";
}

TEST_P(Stage, TilesAreBlockedWhereTheSceneHasWalls) {
    auto walls = std::make_unique<ZKTileLayer>();
    for (const auto* box : engine::FindObject("Walls")->GetAllBelow<engine::BoxCollider>()) {
        const engine::Bounds bounds = box->WorldBounds();
        EXPECT_GT(bounds.Max().y, 0.05f);
        for (int x = 0; x < TileMap::TILE_COLUMN_COUNT; ++x)
            for (int y = 0; y < TileMap::TILE_ROW_COUNT; ++y) {
                Vector3 center;
                TileMap::GetCenterOfTileFast(x, y, center);
                // A tile is a wall if its middle lies within the bounds of a box. The height is
                // taken from the box itself, so it does not decide.
                if (bounds.Contains({center.x, bounds.center.y, center.z})) walls->map[x][y] = 1;
            }
    }
    // Equality works in both directions: neither a wall without its tiles nor a blocked tile
    // without a wall passes.
    EXPECT_TRUE(walls->map == world.world.TileMapManager()->GetTileMapByLayer(WallLayer)->map);
}

/// Neither side has a shorter way, a turret a tile farther out or a bush more.
TEST_P(Stage, IsTheSameForBothSidesTurnedAboutItsMiddle) {
    const auto& walls = world.world.TileMapManager()->GetTileMapByLayer(WallLayer)->map;
    constexpr int lastX = TileMap::TILE_COLUMN_COUNT - 1, lastY = TileMap::TILE_ROW_COUNT - 1;
    int different = 0;
    // Tile (x, y) belongs to (249 - x, 99 - y), which turns the field by half a circle: (0, 0)
    // meets (249, 99). An unequal pair is counted twice, which does not matter against zero.
    for (int x = 0; x <= lastX; ++x)
        for (int y = 0; y <= lastY; ++y)
            different += walls[x][y] != walls[lastX - x][lastY - y];
    EXPECT_EQ(different, 0);

    std::vector<ZKPointInt2> places;
    const auto add = [&places](const engine::Object* place) {
        if (place->Position().x == 0) return;  // what stands in the middle is nobody's
        TileMap::GetTileIndexByRealPos(place->Position(), places.emplace_back());
    };
    for (const engine::Object* place : map->mapInitialPosContainer->Children()) {
        add(place);
        std::ranges::for_each(place->Children(), add);
    }
    for (const ZKPointInt2 tile : places)
        EXPECT_TRUE(std::ranges::count(places, ZKPointInt2{lastX - tile.x, lastY - tile.y}))
            << tile.x << ", " << tile.y;

    const auto bushes = engine::FindObject("BushZones")->GetAllBelow<engine::BoxCollider>();
    for (const auto* bush : bushes) {
        const engine::Bounds bounds = bush->WorldBounds();
        const auto isAcross = [&bounds](const auto* other) {
            const engine::Bounds theirs = other->WorldBounds();
            // Half a circle negates x and z, so the lower corner of one box comes from the upper
            // corner of the other: -5 to -2 faces 2 to 5, and -5 + 5 is 0. Heights are not negated
            // and add up to twice the middle.
            return engine::Distance(theirs.Min() + bounds.Max(), {0, 2 * bounds.center.y, 0}) < 0.01f;
        };
        EXPECT_TRUE(std::ranges::any_of(bushes, isAcross)) << bounds.center.x << ", " << bounds.center.z;
    }
}

TEST_P(Stage, HasWhatAMatchLooksFor) {
    for (const char* name : {"EntityContainer", "MissileFactory", "FieldEffectObjects", "SceneRoot/CameraManager",
                             "SceneRoot/LightManager", "Blue_HealingZone", "Red_HealingZone"})
        EXPECT_TRUE(engine::FindObject(name)) << name;
    for (const char* tag : {"MainCamera", "GameCamera", "MainLight", "Floor"})
        EXPECT_TRUE(engine::FindWithTag(tag)) << tag;
    EXPECT_TRUE(engine::FindWithTag("Floor")->Get<engine::BoxCollider>());
    EXPECT_GT(engine::FindObject("BushZones")->GetAllBelow<engine::BoxCollider>().size(), 3u);
    for (const auto& node : ZKPassageManager::Singleton()->contPassageNode)
        EXPECT_TRUE(IsOpen(node->selfPosition)) << node->object->name;

    const auto revealer = FOWSystem::CreateRevealer();  // sees over open ground, not through walls
    revealer->isActive = true;
    revealer->force = FOWSystem::Blue;
    revealer->los = FOWSystem::LOSChecks::Fast;
    revealer->inner = 1;
    revealer->outer = 13;
    revealer->pos = map->contNeutralUnitData[0].spawnPosition;
    world.Step(9);
    int seen = 0, hidden = 0;
    // The farthest of these 361 points, at (9, 9), is 12.7 from the revealer, less than its outer
    // radius of 13. What is hidden is therefore hidden by walls and not by distance.
    for (float x = -9; x < 10; ++x)
        for (float z = -9; z < 10; ++z)
            ++(FOWSystem::Singleton()->IsVisible(0, revealer->pos + Vector3{x, 0, z}) ? seen : hidden);
    EXPECT_GT(seen, 80);
    EXPECT_GT(hidden, 40);
}

TEST_P(Stage, MinionsFollowTheirLaneToTheEnemysBase) {
    constexpr uint32_t piker = 8 << 24 | 11 << 16;
    for (const GameTerms::Team force : {GameTerms::Blue, GameTerms::Red}) {
        const bool isBlue = force == GameTerms::Blue;
        const Vector3 goal = map->GetBaseInfo(isBlue ? GameTerms::Red : GameTerms::Blue)->posCitadel;
        std::vector<ZKUnitEntity*> minions;
        for (const auto& spawn : map->GetBaseInfo(force)->contSpawnMinionPosition) {
            // The negated flag adds 1 for Red and 0 for Blue, so each side has a code of its own.
            ZKUnitEntity* minion = world.world.GenerateNonPlayerCharacter(piker + !isBlue, force);
            minion->SetPosWithRenderer(spawn->position);
            world.world.EntityManager()->ActivateEntity(minion);
            minion->AI()->UnitAI()->currentRouteDirection =
                spawn->idxTargetRoute == 0 ? ZKUnitBaseAI::North : ZKUnitBaseAI::South;
            minions.push_back(minion);
        }
        // A minion that is not seen near the middle keeps 99 and fails the lane check below.
        std::vector<float> middle(minions.size(), 99);
        for (int seconds = 0; seconds < 90; ++seconds) {
            // One second passes between looks and the band around x = 0 is 6 wide, so a minion
            // slower than 6 a second cannot slip through it unseen.
            world.Step(30);
            for (size_t i = 0; i < minions.size(); ++i)
                if (std::abs(minions[i]->Position().x) < 3) middle[i] = minions[i]->Position().z;
        }
        for (size_t i = 0; i < minions.size(); ++i) {
            EXPECT_LT(engine::Distance(minions[i]->Position(), goal), 5) << i;
            // With one spawn the lane runs through the middle; with two, the first goes by z =
            // 26.5 and the second by -26.5.
            const float lane = minions.size() == 1 ? 0 : i == 0 ? 26.5f : -26.5f;
            EXPECT_NEAR(middle[i], lane, 4);
            // Clears the field, so that Red's minions do not meet Blue's.
            world.world.EntityManager()->DeactivateEntity(minions[i]);
        }
    }
}

// A map code added here gets all the tests of Stage. It needs a row in the terrain table, or SetUp
// ends before the scene is loaded.
INSTANTIATE_TEST_SUITE_P(Maps, Stage, testing::Values(100, 101));
