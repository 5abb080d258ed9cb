/*
 * Places colliders in a headless world and checks what rays and moving spheres meet, and at what
 * distance. Rays go through Physics::Cast, which picks the nearest hit among the colliders, while
 * spheres are put to each collider's own Hit. The later tests cover which colliders take part at
 * all and how world bounds follow scale and turn.
 */
#include "engine/scene/Physics.h"

#include <gtest/gtest.h>

#include "engine/scene/App.h"
#include "support/ExpectNear.h"

using namespace engine;

namespace {

class PhysicsTest : public testing::Test {
protected:
    App app{{.headless = true}};

    template <class T>
    static T* Put(const char* name, Vector3 position) {
        Object* object = Object::Make(name);
        object->SetPosition(position);
        return object->Add<T>();
    }
};

TEST_F(PhysicsTest, RaysAndSpheresMeetEveryShape) {
    // The quarter turn lays the length of 4 along x, and the scale doubles the height. The box
    // then reaches from -2 to 2 in x and y, and from -1 to 1 in z.
    auto* box = Put<BoxCollider>("Box", {0, 0, 0});
    box->size = {2, 2, 4};
    box->object->SetLocalEuler({0, 90, 0});  // now 4 wide
    box->object->SetLocalScale({1, 2, 1});   // and 4 high
    auto* ball = Put<SphereCollider>("Ball", {10, 0, 0});
    ball->object->SetLocalScale({2, 1, 1});
    auto* capsule = Put<CapsuleCollider>("Capsule", {20, 0, 0});
    // The total height, caps included: the top lies at y = 2.
    capsule->height = 4;

    struct Case {
        Vector3 from, way;
        float radius;
        const char* object;  // null: nothing is hit
        float distance;
        Vector3 point;
    };
    // In the edge case the sphere's middle stops sqrt(0.25 - 0.09) = 0.4 above the top at y = 2,
    // so it has gone 10 - 2.4 = 7.6. The corner case misses by 0.4 both ways, which is 0.57 away
    // and more than the radius.
    const Case cases[] = {
        {{1.9f, 10, 0}, -Up, 0, "Box", 8, {1.9f, 2, 0}},
        {{2.1f, 10, 0}, -Up, 0, nullptr, 0, {}},
        {{2.3f, 10, 0}, -Up, 0.5f, "Box", 7.6f, {}},    // its side touches the edge: 0.3 beside, 0.4 above
        {{2.4f, 10, 1.4f}, -Up, 0.5f, nullptr, 0, {}},  // passes the corner
        {{0, 0, 0}, Up, 0, nullptr, 0, {}},             // from inside
        {{0, 2.3f, 0}, Up, 0.5f, nullptr, 0, {}},       // a sphere that touches from the start
        {{10, 10, 0}, -Up, 0, "Ball", 9, {10, 1, 0}},
        {{10, 10, 0}, -Up, 0.5f, "Ball", 8.5f, {}},
        {{20, 10, 0}, -Up, 0, "Capsule", 8, {20, 2, 0}},
        {{20, 1, 5}, -Forward, 0, "Capsule", 4.5f, {20, 1, 0.5f}},
        {{20, 1, 5}, -Forward, 0.25f, "Capsule", 4.25f, {}},
        {{20, 1, 5}, Forward, 0, nullptr, 0, {}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << &c - cases);
        RayHit hit;
        bool found = c.radius == 0 && Physics::Cast({c.from, c.way}, hit);
        // The last collider hit would win here, not the nearest. That is enough because the shapes
        // stand 10 apart and no case reaches two of them.
        for (const Collider* each : std::initializer_list<Collider*>{box, ball, capsule})
            if (float distance = 0; c.radius > 0 && each->Hit({c.from, c.way}, c.radius, distance)) {
                hit.object = each->object;
                hit.distance = distance;
                found = true;
            }
        ASSERT_EQ(found, c.object != nullptr);
        if (!found) continue;
        EXPECT_EQ(hit.object->name, c.object);
        EXPECT_NEAR(hit.distance, c.distance, 0.001f);
        // Collider::Hit gives a distance but no point, so only rays have one to compare.
        if (c.radius == 0) ExpectNear(hit.point, c.point);
    }
}

TEST_F(PhysicsTest, OnlyWhatIsThereCounts) {
    auto* near = Put<BoxCollider>("Near", {0, 5, 0});
    auto* far = Put<BoxCollider>("Far", {0, 0, 0});
    const Ray down{{0, 10, 0}, -Up};
    // Names what the ray down meets within the given length, or gives an empty text if it meets
    // nothing.
    auto name = [&](float longest = 100) {
        RayHit hit;
        return Physics::Cast(down, hit, longest) ? hit.object->name : "";
    };

    EXPECT_EQ(name(), "Near");
    // The near box begins just beyond 4.4, so the ray ends before it.
    EXPECT_EQ(name(4.4f), "");
    // Rays pass through a volume and reach what lies behind it.
    near->volume = true;
    EXPECT_EQ(name(), "Far");
    near->volume = false;
    near->SetEnabled(false);
    EXPECT_EQ(name(), "Far");
    near->SetEnabled(true);
    near->object->SetVisible(false);
    EXPECT_EQ(name(), "Far");
    far->object->Destroy();
    // The destroyed box stops counting at once, without a frame in between.
    EXPECT_EQ(name(), "");
}

TEST_F(PhysicsTest, BoundsLieAlongTheWorldsAxesWithTheirEdges) {
    auto* box = Put<BoxCollider>("Zone", {10, 0, 0});
    box->volume = true;
    box->size = {2, 4, 6};
    box->center = {1, 0, 0};
    box->object->SetLocalScale({2, 1, 1});
    Bounds bounds = box->WorldBounds();
    // The scale applies to the offset too: 10 + 1 * 2 = 12. Half of 2 * 2 gives the extent of 2 in
    // x.
    ExpectNear(bounds.center, {12, 0, 0});
    ExpectNear(bounds.extents, {2, 2, 3});
    // A point exactly on the corner counts as inside.
    EXPECT_TRUE(bounds.Contains({14, 2, 3}));
    EXPECT_FALSE(bounds.Contains({14.01f, 0, 0}));

    box->object->SetLocalEuler({0, 90, 0});
    // A quarter turn about y swaps the extents along x and z.
    ExpectNear(box->WorldBounds().extents, {3, 2, 2});
}

}  // namespace
