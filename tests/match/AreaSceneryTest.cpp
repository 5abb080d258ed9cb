/*
 * Measures the scenery of the game's maps after loading their scenes in a headless app. The first
 * test runs for each area and limits the triangles, the height of what stands on the free ground,
 * and how far scenery in front hides that ground from the camera. The second test looks at the
 * paving of two stages. Both go through the points of the Skins below MapRoot and bring them into
 * the world, since the limits are heights and distances there.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "RegisterRooms.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Skin.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace {

constexpr float FreeRadius = 10;  // where units walk

class AreaSceneryTest : public testing::TestWithParam<const char*> {
protected:
    AreaSceneryTest() { RegisterRooms(); }

    App app{{.headless = true}};
};

// A Mesh with the same materials as a Skin above it counts as joined into that Skin, whose
// triangles are already in the sum. The others are added by themselves.
size_t Triangles(const Object& root) {
    size_t corners = 0;
    for (const Skin* piece : root.GetAllBelow<Skin>())
        if (piece->data) corners += piece->data->triangles.size();
    for (const Mesh* mesh : root.GetAllBelow<Mesh>()) {
        const Skin* piece = mesh->object->GetAbove<Skin>();
        const bool isJoined = piece && mesh->materials == piece->materials;
        if (mesh->data && !isJoined) corners += mesh->data->triangles.size();
    }
    return corners / 3;
}

}  // namespace

TEST_P(AreaSceneryTest, IsLightAndLeavesTheFightInSight) {
    LoadScene(GetParam());
    for (int frame = 0; frame < 3; ++frame)
        app.Frame(0.01f);
    const Object* map = FindObject("MapRoot");
    ASSERT_TRUE(map);
    const size_t triangles = Triangles(*map);
    // Puts the number into the test report, also when it is within the limit.
    RecordProperty("triangles", static_cast<int>(triangles));
    EXPECT_LT(triangles, 60000u);

    constexpr float knee = 0.6f, cotangent = 0.84f;  // of the camera's 50 degrees
    float highest = 0, hidden = 0;                   // on the free ground; how far its edge is covered from the front
    for (const Skin* piece : map->GetAllBelow<Skin>()) {
        if (!piece->data) continue;
        for (const Vector3 point : piece->data->points) {
            const Vector3 at = piece->object->ToWorld().Point(point);
            if (Vector2::SqrLength({at.x, at.z}) < FreeRadius * FreeRadius) highest = std::max(highest, at.y);
            // Moves the point along the camera's view down to knee height, where it covers
            // something. A point at height 5.6 and z = -14 covers z = -14 + 5 * 0.84 = -9.8, which
            // hides 0.2 of the free ground. Scenery behind the fight moves further out and hides
            // nothing.
            const Vector2 covered{at.x, at.z + (at.y - knee) * cotangent};
            if (at.y > knee) hidden = std::max(hidden, FreeRadius - std::sqrt(Vector2::SqrLength(covered)));
        }
    }
    EXPECT_LT(highest, knee);
    EXPECT_LT(hidden, 0.5f);
}

// An area is tested when its scene is listed here. Its name ends the name of the test, so it may
// have only letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(, AreaSceneryTest,
                         testing::Values("Area1", "Area2", "Area3", "Area4", "Area5", "Area6", "AreaAbaddon",
                                         "AreaGargoyle", "AreaKhazhad", "Arena"),
                         [](const auto& each) { return std::string(each.param); });

/// Rings and danger areas lie on the ground: slabs that are higher would hide them.
TEST(LanePaving, IsLowerThanWhatLiesOnIt) {
    RegisterRooms();
    constexpr float lowest = 0.04f;  // of all effects
    for (const auto& [stage, laneZ] : {std::pair{"Stage1", 26.5f}, {"Stage2", 0.0f}}) {
        App app{{.headless = true}};
        LoadScene(stage);
        app.Frame(0.01f);
        // Starts below the ground, so a stage without a point in the strip fails instead of
        // passing unseen.
        float highest = -1;
        for (const Skin* piece : FindObject("MapRoot")->GetAllBelow<Skin>()) {
            if (!piece->data) continue;
            for (const Vector3 point : piece->data->points) {
                const Vector3 at = piece->object->ToWorld().Point(point);
                if (std::abs(at.x) < 15 && std::abs(at.z - laneZ) < 3.2f) highest = std::max(highest, at.y);
            }
        }
        EXPECT_GT(highest, 0) << stage << " has no paving there";
        EXPECT_LT(highest, lowest) << stage;
    }
}
