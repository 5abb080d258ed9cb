/*
 * Checks the helpers of ZKUtility that depend on the scene: what the camera is near enough to
 * show, which object holds the world's interface, and how far a straight way stays free. The first
 * two tests run in a headless app and find their objects by tag; the last one marks tiles in the
 * layers of a TestWorld's map.
 */
#include <gtest/gtest.h>

#include "data/ZKGlobalData.h"
#include "data/ZKUtility.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "map/ZKTileMapManager.h"
#include "support/TestWorld.h"

using engine::Object;
using engine::Vector3;

TEST(UtilityView, OnlyWhatIsNearTheCameraIsWorthShowing) {
    engine::App app{{.headless = true}};
    EXPECT_FALSE(ZKUtility::IsPositionVisibleToCamera({})) << "without a camera";
    EXPECT_EQ(ZKUtility::TowardsCamera({1, 2, 3}, 5), (Vector3{1, 2, 3}));

    Object* eye = Object::Make("Camera");
    eye->SetTag("MainCamera");
    eye->SetPosition({0, 54, 0});
    eye->Add<engine::Camera>();
    // The camera is 54 above the origin, which is just too far; a point 0.01 higher is near
    // enough.
    EXPECT_FALSE(ZKUtility::IsPositionVisibleToCamera({}));
    EXPECT_TRUE(ZKUtility::IsPositionVisibleToCamera({0, 0.01f, 0}));
    // The point moves 5 towards the camera, from height 4 to 9. Without a camera, as above, it
    // stays where it is.
    EXPECT_EQ(ZKUtility::TowardsCamera({0, 4, 0}, 5), (Vector3{0, 9, 0}));
    // While rejoining nothing counts as visible, even 4 away from the camera.
    ZKGlobalData::Singleton()->isRejoining = true;
    EXPECT_FALSE(ZKUtility::IsPositionVisibleToCamera({0, 50, 0}));
}

TEST(UtilityView, RemembersTheContainerOfTheWorldsInterface) {
    engine::App app{{.headless = true}};
    EXPECT_EQ(ZKUtility::GetWorldUITransform(), nullptr);
    for (const char* name : {"Bars", "Later"}) {
        Object* container = Object::Make(name);
        container->SetTag("WorldUIContainer");
        // The first container found is kept, so a second one with the same tag changes nothing
        // until the first is destroyed.
        EXPECT_EQ(ZKUtility::GetWorldUITransform()->name, "Bars");
    }
    engine::FindObject("Bars")->Destroy();
    EXPECT_EQ(ZKUtility::GetWorldUITransform()->name, "Later") << "the next match has its own";
}

TEST(UtilityGround, AStraightWayEndsBeforeWallsAndStructures) {
    TestWorld world;
    const Vector3 start{0.375f, 2, -0.375f}, end{7.5f, 2, -0.375f};
    Vector3 result;
    bool isBlocked = true;
    ZKUtility::CalcBlockingPoint(start, end, result, isBlocked);
    EXPECT_FALSE(isBlocked);
    EXPECT_EQ(result, end);

    ZKPointInt2 tile;
    ZKTileMapBase::GetTileIndexByRealPos(start, tile);
    const auto block = [&](int layer, int away) {
        // The map holds counts, so a tile is blocked by raising its number.
        ++ZKTileMapManager::Singleton()->GetTileMapByLayer(layer)->map[tile.x + away][tile.y];
    };
    const auto free = [&](int away) {  // the centre of that tile
        Vector3 center;
        ZKTileMapBase::GetCenterOfTile(ZKPointInt2{tile.x + away, tile.y}, center);
        return center;
    };
    // A unit on the next tile does not end the way; the wall on tile 6 does, which leaves tile 5
    // as the last free one.
    block(ZKTileMapManager::LAYER_UNIT, 1);
    block(ZKTileMapManager::LAYER_TERRAIN_WALL, 6);
    // Layer 0 means that nothing is added in this round. The second round puts a structure on tile
    // 3, nearer than the wall, and the way then ends on tile 2.
    for (const auto& [layer, away] : {std::pair{0, 5}, {ZKTileMapManager::LAYER_STRUCTURE, 2}}) {
        if (layer) block(layer, away + 1);
        ZKUtility::CalcBlockingPoint(start, end, result, isBlocked);
        EXPECT_TRUE(isBlocked);
        EXPECT_EQ(result, free(away)) << "the last free tile";
    }
    EXPECT_TRUE(ZKUtility::IsPositionBlockedTile(free(6)));
    // The plain check knows the wall but not the structure on tile 3; the other one sees it.
    EXPECT_FALSE(ZKUtility::IsPositionBlockedTile(free(3)));
    EXPECT_TRUE(ZKUtility::IsPositionBlockedWithStructureTile(free(3)));
}
