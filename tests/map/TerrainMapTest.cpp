/*
 * Builds small scenes by hand and checks what a terrain map, its passage manager and a group of
 * nodes make of them. Places are looked up by the names in the row, below an object of their own
 * and not below the map root, and a name that is not found leaves its slot empty without moving
 * the others. The fixture supplies the least that Initialize needs: a root with a ground below it,
 * and the object that holds the places.
 */
#include <gtest/gtest.h>

#include "data/GameTerms.h"
#include "data/ZKResInfo_TerrainMap.h"
#include "engine/base/Log.h"
#include "engine/scene/App.h"
#include "engine/scene/Physics.h"
#include "map/ZKPassageManager.h"
#include "map/ZKTerrainMap.h"

using engine::Object;
using engine::Vector3;

namespace {

struct Terrain : testing::Test {
    // Declared first, so that it exists before the members below make their objects, and outlives
    // them.
    engine::App app{{.headless = true}};
    std::shared_ptr<ZKResInfo_TerrainMap> row = std::make_shared<ZKResInfo_TerrainMap>();
    Object* root = Object::Make("MapRoot");
    Object* places = Object::Make("InitialPosInfomation");

    Terrain() { Object::Make("Plane", root); }

    static Object* Place(const char* name, Vector3 position, Object* parent) {
        Object* place = Object::Make(name, parent);
        place->SetPosition(position);
        return place;
    }
    static ZKPassageNode* Node(const char* name, Vector3 position, Object* parent) {
        return Place(name, position, parent)->Add<ZKPassageNode>();
    }
};

}  // namespace

TEST_F(Terrain, FindsWhatTheRowNamesAndKeepsThePlacesOfWhatIsMissing) {
    auto blue = std::make_shared<ZKResInfo_TerrainMap::Base>(GameTerms::Blue);
    blue->posCitadelName = "Base/Citadel";
    blue->posHeroName = "Hero";
    // Slot 0 has an unknown name and slot 1 no entry at all; Gate has to stay in slot 2 with its
    // route 7.
    blue->contSpawnMinionInfo = {{{"Nowhere", 0}}, {}, {{"Gate", 7}}};
    blue->contSpawnTurretInfo = {"Nowhere", "Tower"};
    row->SetBaseInfo(GameTerms::Blue, blue);
    row->contNeutralUnitInfo = {{"", 90}, {"Camp", 45}};
    Place("Citadel", {1, 0, 1}, Place("Base", {}, places));
    Object* hero = Place("Hero", {2, 0, 2}, places);
    Place("Hero2", {3, 0, 3}, hero);
    Place("Gate", {4, 0, 4}, places);
    Place("Tower", {5, 0, 5}, places);
    Place("Camp", {6, 0, 6}, places);
    Place("SupplyItem_South", {7, 0, 7}, places);

    ZKTerrainMap map(row, root);
    ASSERT_TRUE(map.Initialize());
    const ZKTerrainMap::Base& base = *map.GetBaseInfo(GameTerms::Blue);
    EXPECT_EQ(base.posCitadel, (Vector3{1, 0, 1}));
    EXPECT_EQ(base.posHero[0], (Vector3{2, 0, 2}));
    EXPECT_EQ(base.posHero[1], Vector3());
    EXPECT_EQ(base.posHero[2], (Vector3{3, 0, 3}));
    ASSERT_EQ(base.contSpawnMinionPosition.size(), 3u);
    EXPECT_FALSE(base.contSpawnMinionPosition[0] || base.contSpawnMinionPosition[1]);
    EXPECT_EQ(base.contSpawnMinionPosition[2]->position, (Vector3{4, 0, 4}));
    EXPECT_EQ(base.contSpawnMinionPosition[2]->idxTargetRoute, 7);
    EXPECT_EQ(base.contSpawnTurretPosition, (std::vector{Vector3(), Vector3{5, 0, 5}}));
    // The nameless entry keeps its slot but not its 90 degrees.
    EXPECT_EQ(map.contNeutralUnitData[0].startDegree_Y, 0);
    EXPECT_EQ(map.contNeutralUnitData[1].spawnPosition, (Vector3{6, 0, 6}));
    EXPECT_EQ(map.contNeutralUnitData[1].startDegree_Y, 45);
    EXPECT_TRUE(map.contSupplyItemPosition.empty()) << "none without the northern one";
    EXPECT_EQ(map.GetBaseInfo(GameTerms::Red), nullptr);
    EXPECT_EQ(map.GetBaseInfo(GameTerms::Neutral), nullptr);
}

TEST_F(Terrain, IsNoBattlefieldWithoutItsParts) {
    EXPECT_FALSE(ZKTerrainMap(row, nullptr).Initialize());
    EXPECT_FALSE(ZKTerrainMap(row, places).Initialize());  // no ground below it
    // A missing row does not stop it, in contrast to a missing root, ground or places.
    EXPECT_TRUE(ZKTerrainMap(nullptr, root).Initialize());
    places->Destroy();
    EXPECT_FALSE(ZKTerrainMap(row, root).Initialize());
}

TEST_F(Terrain, SizeIsThatOfTheBoxOnTheRoot) {
    // Both start at 1 to show that a failed query sets them to 0.
    float width = 1, depth = 1;
    ZKTerrainMap bare(row, root);
    bare.Initialize();
    EXPECT_FALSE(bare.GetMapSize(width, depth));
    EXPECT_EQ(width + depth, 0);
    EXPECT_FALSE(bare.CollideSightBoundary({}));

    root->Add<engine::BoxCollider>()->size = {20, 4, 10};
    ZKTerrainMap map(row, root);
    map.Initialize();
    EXPECT_TRUE(map.GetMapSize(width, depth));
    EXPECT_EQ(width, 20);
    EXPECT_EQ(depth, 10);
    // The box of 20 by 10 reaches 10 and 5 from its middle; a point right on the corner still
    // counts, one at 10.1 does not.
    EXPECT_TRUE(map.CollideSightBoundary({10, 0, -5}));
    EXPECT_FALSE(map.CollideSightBoundary({10.1f, 0, 0}));
}

TEST_F(Terrain, RoutesGetTheNodesOfTheScene) {
    Object* lanes = Object::Make("PassageManager");
    ZKPassageNode *first = Node("A", {}, lanes), *second = Node("B", {}, lanes), *twin = Node("B", {}, lanes);
    auto path = std::make_shared<ZKPathData>(ZKPathData::Minion_Attack, 4);
    // Three odd names: two nodes are called B, the empty one is a gap, and no node is called Lost.
    path->pathNameList = {"B", "", "Lost", "A"};
    path->pathNodeList[2] = twin;  // of the match before
    row->CreateRoute(GameTerms::Red, 2);
    row->SetRoute(GameTerms::Red, 1, std::make_shared<ZKRoute>(GameTerms::Red));
    row->GetRoute(GameTerms::Red, 1)->AddPath(path);

    auto* manager = lanes->Add<ZKPassageManager>();
    manager->contPassageNode = {first, nullptr, second, twin};
    // Numbers the nodes by their place in the list, gaps included, and therefore comes after the
    // list is filled.
    manager->Loaded();
    EXPECT_EQ(second->index, 2);
    EXPECT_EQ(manager->GetPassageNode(1), nullptr);
    EXPECT_EQ(manager->GetPassageNode(4), nullptr);

    int warnings = 0;
    engine::Log::SetDebugLines(true);
    engine::Log::SetHook([&](const engine::LogEntry& entry) { warnings += entry.level == engine::LogLevel::Warning; });
    ZKTerrainMap(row, root).Initialize();
    app.Frame(0.02f);
    engine::Log::SetDebugLines(false);
    // Only Lost warns; the empty name passes silently.
    EXPECT_EQ(warnings, 1);
    // Of the two nodes called B, the earlier one in the manager's list wins.
    EXPECT_EQ(path->pathNodeList[0].Get(), second);
    EXPECT_EQ(path->pathNodeList[1].Get(), nullptr);
    // Lost has no node, so the old pointer is cleared instead of being carried into this match.
    EXPECT_EQ(path->pathNodeList[2].Get(), nullptr);
    EXPECT_EQ(path->pathNodeList[3].Get(), first);

    // Set by hand, so that the false below can only come from the end of the manager.
    ZKPassageManager::isPathSearched() = true;
    lanes->Destroy();
    app.Frame(0.02f);
    EXPECT_FALSE(ZKPassageManager::isPathSearched()) << "the next battlefield's lanes are read anew";
    EXPECT_EQ(ZKPassageManager::Singleton(), nullptr);
}

TEST_F(Terrain, NearestNodeIsTheFirstOfEquallyNearOnes) {
    auto* group = Object::Make("Group")->Add<ZKPassageGroup>();
    EXPECT_EQ(group->FindNearstPassageNode({}), nullptr);
    // A child without the component is passed over.
    Place("No node", {}, group->object);
    Node("Far", {9, 0, 0}, group->object);
    // Left and Right are both 2 away; a later child would have to be nearer to win, so Left stays.
    ZKPassageNode* left = Node("Left", {-2, 0, 0}, group->object);
    Node("Right", {2, 0, 0}, group->object);
    EXPECT_EQ(group->FindNearstPassageNode(0, 0, 0), left);
}
